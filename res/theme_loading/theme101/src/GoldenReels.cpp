#include "src/Hosts/Theme/View/SlotMachine.h"

namespace ravo {

namespace {
/// Three reels, five lines, nothing else: all of it is what every slot has.
class GoldenReels : public SlotMachine {};
}

Own<Theme> makeGoldenReels() { return std::make_unique<GoldenReels>(); }

}
