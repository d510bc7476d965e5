#pragma once

namespace ravo {

/// Registers the tapping game.
void loadPowerBar();

}
