#pragma once
// Fails a test or a journey on every error line, and so on every reportFault, that it has not announced.

#include "engine/base/Log.h"

#include <string>
#include <vector>

namespace ravo {

class FaultWatch {
public:
    /// Errors that contain this text are allowed, and at least one must come.
    void expect(std::string part) { _expected.push_back(std::move(part)); }

    std::string unexpected() const;  ///< the errors that were not announced, one a line; empty when there are none
    std::string verdict() const;     ///< at the end: those, and the announced ones that never came

private:
    log::Capture _log;
    std::vector<std::string> _expected;
};

}
