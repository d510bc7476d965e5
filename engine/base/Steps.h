#pragma once
// "Do this, wait, do that, when the popup is done go on", as a flat chain that its owner runs and that dies with it:
//
//   steps(this).wait(0.5)
//              .then([this] { show(); })
//              .until([this](Once<> next) { popups().popupDialogDirectly("badge_get", _data, std::move(next)); })
//              .then([this] { checkPrizeCollectable(); });

#include "engine/base/Once.h"

#include <memory>
#include <string>

namespace ravo {

/// The chain starts when the expression that builds it ends, and runs on until the first step that waits. It is run
/// from a loop: the stack stays flat however many steps hand on at once. A step that throws is reported and ends it.
/// Names are literals: they show in the log and in stepsReport().
class Steps {
public:
    explicit Steps(Owner owner, const char* name = "steps");
    Steps(Steps&&) noexcept;
    ~Steps();

    Steps& wait(double seconds);  ///< game time; 0 waits for the next frame; stands still while the owner is paused
    Steps& then(Function<void()> call, const char* name = "call");
    Steps& until(Function<void(Once<> next)> call, const char* name = "continuation");
    /// Leaves the rest of the chain out unless `go` answers true.
    Steps& onlyIf(Function<bool()> go, const char* name = "condition");

private:
    struct Chain;
    std::shared_ptr<Chain> _chain;
    friend std::string stepsReport();
};

inline Steps steps(Owner owner, const char* name = "steps") { return Steps(owner, name); }
/// Where every running chain waits, one a line: "lobby entry: 3 of 7, popup queue". For the log and for tests.
std::string stepsReport();

}
