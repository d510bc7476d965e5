#pragma once

namespace ravo {

/// Sets up the rating prompt when the game starts.
void loadRateUs();

}
