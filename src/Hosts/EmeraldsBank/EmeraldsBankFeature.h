#pragma once

namespace ravo {

/// Sets up the emeralds bank when the game starts.
void loadEmeraldsBank();

}
