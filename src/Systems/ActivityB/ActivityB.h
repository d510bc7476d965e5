#pragma once

namespace ravo {

/// Sets up the seasonal challenge when the game starts.
void loadActivityB();

}
