#pragma once

namespace ravo {

/// Sets up the inbox when the game starts.
void loadGift();

}
