#pragma once

namespace ravo {

/// Sets up the offers for a player without coins when the game starts.
void loadOutOfCoins();

}
