#pragma once

namespace ravo {

/// Registers the replies, popups and lobby entries of the player's birthday.
void loadBirthday();

}
