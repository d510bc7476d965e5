#pragma once

namespace ravo {

/// Registers the replies, popups and lobby entries of the ad progress map.
void loadAdReward();

}
