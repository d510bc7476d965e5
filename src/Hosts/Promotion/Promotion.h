#pragma once

namespace ravo {

/// Sets up the store's deals when the game starts.
void loadPromotion();

}
