#pragma once

namespace ravo {

/// Sets up the ad wheel when the game starts.
void loadAdMarquee();

}
