#pragma once

namespace ravo {

/// Registers the replies, popups and lobby entries of the videos for coins.
void loadAds();

}
