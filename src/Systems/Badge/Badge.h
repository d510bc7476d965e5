#pragma once

namespace ravo {

/// Sets up the badges when the game starts.
void loadBadge();

}
