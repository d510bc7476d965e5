#pragma once
// The dialog that shows a promo video.

namespace ravo {

/// Closes it, if it is open.
inline void hideVideoDialog() {}

}
