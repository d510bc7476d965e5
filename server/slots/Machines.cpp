// All machines: a line each.

#include "server/slots/Machine.h"

#include <algorithm>

// Each name is expanded twice, as a declaration and as a call, so it needs a matching function or
// the program does not link.
#define MACHINES(MACHINE) MACHINE(goldenReels) MACHINE(nightCircus) MACHINE(dragonPearls)

namespace ravo::server {

#define DECLARE(name) Machine name();
MACHINES(DECLARE)

const std::vector<Machine>& machines() {
#define MAKE(name) name(),
    static const std::vector<Machine> all{MACHINES(MAKE)};
    return all;
}

const Machine* machineOf(int theme) {
    const auto found = std::ranges::find(machines(), theme, &Machine::theme);
    // The pointer stays good after the call, as the list is static and const.
    return found == machines().end() ? nullptr : &*found;
}

}
