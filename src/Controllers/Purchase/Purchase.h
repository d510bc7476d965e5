#pragma once

namespace ravo {

/// Sets up the purchase flow when the game starts.
void loadPurchase();

}
