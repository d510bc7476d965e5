#pragma once

namespace ravo {

/// Registers the replies, popups and lobby entries of the purchase flow.
void loadPurchase();

}
