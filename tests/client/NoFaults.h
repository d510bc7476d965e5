#pragma once
// A fixture's member that fails the test on every error line that was not announced with `faults.expect("part")`.

#include "rig/FaultWatch.h"

#include <gtest/gtest.h>

namespace ravo {

struct NoFaults : FaultWatch {
    ~NoFaults() {
        if (const std::string report = verdict(); !report.empty()) ADD_FAILURE() << report;
    }
};

}
