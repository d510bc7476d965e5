#pragma once

namespace ravo {

/// Registers the replies, popups and lobby entries of the store's deals.
void loadPromotion();

}
