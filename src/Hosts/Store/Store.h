#pragma once

namespace ravo {

/// Sets up the store when the game starts.
void loadStore();

}
