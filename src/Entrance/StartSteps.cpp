/*
 * Works through a list of load functions in a scheduler callback, as many per frame as the pace
 * allows. The constructor starts the timer, frame() takes steps off the front of _left, and run()
 * calls each through guard(). All ends in finish(), which cancels the timer and passes on the
 * failed name or an empty string.
 */
#include "src/Entrance/StartSteps.h"

#include "engine/base/Guard.h"
#include "src/Common/Config.h"
#include "src/Common/Native.h"
#include "src/Common/RavoState.h"

#include <utility>

namespace ravo {

namespace {

bool isTaken(StartStep::Kind kind) {
    switch (kind) {
        case StartStep::debug:
            return state().appDebugMode;
        case StartStep::facebook:
            return isFacebook();
        case StartStep::ios:
            return isIOS();
        case StartStep::winrt:
            return isWinRT();
        case StartStep::win32:
            return isWin32();
        case StartStep::mac:
            return isMac();
        case StartStep::normal:
            break;
    }
    return true;
}

}

StartSteps::StartSteps(std::span<const StartStep> steps, Pace pace, Done done)
    : _left(steps), _pace(pace), _done(std::move(done)) {
    _timer = app().scheduler().every(this, 0, [this] { frame(); });
}

void StartSteps::frame() {
    if (_left.empty()) return finish({});
    const double start = app().clock().monotonic();
    const double lastFrame = std::exchange(_lastFrame, start);
    if (_pace.slowFrame > 0 && lastFrame > 0 && start - lastFrame > _pace.slowFrame) {
        _lastFrame = 0;  // one frame more, whatever that one takes
        return;
    }
    // The time is checked only between steps: with 0.01 s, one begun at 0.009 s still runs to its
    // end. When the list runs out here, finish() waits for the next frame.
    while (!_left.empty() && (_pace.atOnce || app().clock().monotonic() - start < _pace.perFrame)) {
        const StartStep& step = _left.front();
        _left = _left.subspan(1);
        if (isTaken(step.kind) && !run(step) && step.essential) return finish(step.name);
    }
}

bool StartSteps::run(const StartStep& step) {
    // With version 120, an install at 120 takes oldLoad and one at 121 takes load.
    const bool old = step.oldLoad && Config::getInstance().versionCode() <= step.version;
    return guard(step.name, old ? step.oldLoad : step.load);
}

void StartSteps::finish(std::string failed) {
    app().scheduler().cancel(std::exchange(_timer, 0));
    std::exchange(_done, {})(std::move(failed));
}

}
