#pragma once

namespace ravo {

/// Sets up the player's birthday when the game starts.
void loadBirthday();

}
