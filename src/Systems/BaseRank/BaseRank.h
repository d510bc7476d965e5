#pragma once

namespace ravo {

/// Registers the popups of received items, and the journey steps of the sample board.
void loadBaseRank();

}
