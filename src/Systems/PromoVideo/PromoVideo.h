#pragma once

namespace ravo {

/// Registers the replies, popups and lobby entries of the promo videos.
void loadPromoVideo();

}
