#include "src/Common/Views.h"
#include "src/UI/Theme/SlotMachine.h"

namespace ravo {

namespace {
/// Three reels, five lines, nothing else: all of it is what every slot has.
class GoldenReels : public SlotMachine {};
}

extern const ViewClass kGoldenReels{"theme101", "Theme", view<GoldenReels>};

}
