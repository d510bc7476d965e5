#pragma once

namespace ravo {

/// Sets up the videos for coins when the game starts.
void loadAds();

}
