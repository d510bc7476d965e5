#pragma once
// The start, step by step: each feature's load function, from one visible list (StartList.cpp). The steps are spread
// over frames, so that the loading screen keeps moving. One that fails is reported and left out; when it is essential,
// the start ends there.

#include "engine/App.h"
#include "engine/base/Handle.h"
#include "engine/base/Once.h"

#include <span>
#include <string>

namespace ravo {

struct StartStep {
    /// On which builds it is taken.
    enum Kind { normal, debug, facebook, ios, winrt, win32, mac };

    const char* name;
    void (*load)();
    bool essential = false;
    Kind kind = normal;
    int version = 0;  ///< installs up to this build take the older load function
    void (*oldLoad)() = nullptr;
};

std::span<const StartStep> startList();

class StartSteps : public Tracked {
public:
    struct Pace {
        double perFrame = 0.01;  ///< seconds: a frame that has spent them begins no further step
        bool atOnce = false;     ///< all in one frame
        double slowFrame = 0;    ///< after a longer frame than this it waits for one more; 0: never
    };
    /// Gets the name of the essential step that failed; empty when the start may go on.
    using Done = Once<std::string>;
    StartSteps(std::span<const StartStep> steps, Pace pace, Done done);
    ~StartSteps() override { _done.drop(); }

private:
    void frame();
    bool run(const StartStep& step);
    void finish(std::string failed);

    std::span<const StartStep> _left;
    Pace _pace;
    Done _done;
    Scheduler::Id _timer = 0;
    double _lastFrame = 0;
};

}
