/*
 * The start-up step of the emeralds bank; it does nothing.
 */
#include "src/Hosts/EmeraldsBank/EmeraldsBankFeature.h"

namespace ravo {

void loadEmeraldsBank() {}

}
