#pragma once
// From the first frame to the open connection: takes the steps of the start, then chooses the server and connects. What
// follows is the login's.

#include "engine/base/Value.h"
#include "src/Entrance/StartSteps.h"

#include <memory>

namespace ravo {

class Entrance : public Single<Entrance>, public Tracked {
public:
    void loadEntranceCode(std::span<const StartStep> steps = startList());
    bool onGameEntered() const { return _entered; }

    /// A low-memory device may be in the group that waits after slow frames: 1. Drawn once an install; 0: not such a
    /// device.
    static int requireTestGroup();

private:
    void enterGame();
    void connect();
    void stop(const std::string& step);

    std::unique_ptr<StartSteps> _steps;
    bool _entered = false;
};

/// One step of the launch, kept over a crash and reported.
void launchStep(std::string_view step, Value fields = {});

}
