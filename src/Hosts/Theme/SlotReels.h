#pragma once
// The reels of a slot turn, come to rest on the server's result, and may turn again inside it.
//
//   slot.reels().respin(std::move(next));

#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "src/Hosts/Theme/SlotPart.h"

namespace ravo {

class SlotReels : public SlotPart {
public:
    using SlotPart::SlotPart;

    // --- A spin
    void start();
    bool isSpinning() const { return _isSpinning; }
    bool awaitsResult() const { return _isSpinning && !_spinRet; }
    void stopOn(const Value& result);  ///< when no popup is open, and the slot is ready
    void fastStop();
    bool mayStopNow() const;  ///< false at once after the start: the second half of a double tap stops nothing
    void reset() { _isSpinning = false; }
    /// The next stop of the board calls this before the steps begin.
    void setStopEndFunc(Function<void(Once<> next)> call) { _stopEndFunc = std::move(call); }

    // --- Respins
    /// Turns the same board once more inside one result. `next` is the turn of the step that asks for it: the steps go
    /// on with it when the reels have stopped, and `stopEnd` has let them.
    void respin(Once<> next, double canStopDelay = 1, Function<void(Once<> next)> stopEnd = {});
    bool isRespin() const { return _isRespin; }  ///< from the first one until the result has been shown
    void fastStopRespin();
    void onRespinOver();
    void endRespins() { _isRespin = false; }

private:
    void stopWhenPopupsAreDone();
    void normalStop();
    void stop(double interval);  ///< seconds since the request
    void onStop_at_firstTime(Value& result);
    void stopReels(double interval);
    void boardStopped();
    void stopRespin();
    void setFooterStopBtn();

    bool _isSpinning = false;
    double _startTime = 0;  ///< engine clock
    Value _spinRet;         ///< the reply's result, as it came
    Function<void(Once<> next)> _stopEndFunc;

    bool _isRespin = false;
    bool _mayStopRespin = false;
    uint64_t _respins = 0;
    Once<> _respinNext;
    Function<void(Once<> next)> _respinStopEndFunc;
};

}
