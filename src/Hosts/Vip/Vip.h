#pragma once

namespace ravo {

/// Sets up the VIP tiers when the game starts.
void loadVip();

}
