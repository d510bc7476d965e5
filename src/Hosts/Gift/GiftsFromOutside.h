#pragma once

namespace ravo {

/// What a link or a pushed message brought at the login shows in the lobby.
void loadGiftsFromOutside();

}
