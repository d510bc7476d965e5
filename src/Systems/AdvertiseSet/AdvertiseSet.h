#pragma once

namespace ravo {

/// Sets up the ad multiplier reel when the game starts.
void loadAdvertiseSet();

}
