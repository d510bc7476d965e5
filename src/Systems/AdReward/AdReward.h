#pragma once

namespace ravo {

/// Sets up the ad progress map when the game starts.
void loadAdReward();

}
