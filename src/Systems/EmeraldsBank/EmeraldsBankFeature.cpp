/*
 * Defines the emeralds bank's start-up step, which does nothing.
 */
#include "src/Systems/EmeraldsBank/EmeraldsBankFeature.h"

namespace ravo {

void loadEmeraldsBank() {}

}
