#pragma once

namespace ravo {

/// Registers the replies, popups and lobby entries of the offers for a player without coins.
void loadOutOfCoins();

}
