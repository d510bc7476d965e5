#pragma once

namespace ravo {

/// Sets up the daily bonus when the game starts.
void loadDailyBonus();

}
