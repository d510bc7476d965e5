#pragma once

namespace ravo {

/// Sets up the Christmas raffle when the game starts.
void loadChristmasRaffle();

}
