/*
 * Runs one draw at a time as a chain of callbacks. toSpin() has the screen start the reel, the
 * result comes from the record, at once if draws are held there or else after the server's reply,
 * and the screen brakes the reel and reports back to finshSpin(). Separately, the feed at the end
 * names the reward for each cell that the reel brings in.
 */
#include "src/Systems/ChristmasRaffle/RaffleDraw.h"

#include "engine/base/Clock.h"
#include "src/Common/Reports.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/ChristmasRaffle/c60036Controller.h"

namespace ravo {

namespace {

double drawClock() { return app().clock().monotonic(); }

/// Any whole number as a place on the reel, 1 to the number of rewards.
int placeOnReel(int place) {
    // At least 1, since an empty list would make the modulo divide by zero. With 12 rewards, place
    // 0 becomes 12 and place 13 becomes 1.
    const int count = std::max(christmasRaffle().getAllRewardNums(), 1);
    return ((place - 1) % count + count) % count + 1;
}

}

void RaffleDraw::reset() {
    forceStopSpin();
    _requestTime.reset();
    _result.reset();
    _feedsResult = false;
    _nextCell = 0;
}

void RaffleDraw::clearRaffleManchineDialog(const RaffleScreen& screen) {
    // A dialog that closes late must not detach the one that has since taken its place.
    if (_screen != &screen) return;
    _screen = nullptr;
    forceStopSpin();
}

void RaffleDraw::forceStopSpin() {
    _spinning = false;
    _processing = false;
}

// ---- The start ----

void RaffleDraw::toSpin(int spinCount, bool skip) {
    if (isBusy()) return;
    _processing = true;
    if (_screen) _screen->spinControl([=, this] { spin(spinCount, skip); });
}

void RaffleDraw::spin(int spinCount, bool skip) {
    if (!_screen) return;
    _isSkip = skip && spinCount == kTenDraw;
    _result.reset();
    _stopAccepted = false;
    _feedsResult = false;
    _screen->cleanStatus();
    _spinning = true;
    if (!_isSkip) _screen->spinBoard(spinCount);

    if (christmasRaffle().getDisconnectSpin()) {
        // Nothing is requested for held draws, so the start is set 0.1 s back, as if a reply had
        // taken that long.
        _requestTime = drawClock() - 0.1;
        onDrawn();
    } else {
        _requestTime = drawClock();
        christmasRaffle().sendChristmasLotterySpin(spinCount);
    }
}

// ---- The stop ----

void RaffleDraw::onDrawn() {
    EventCenter::getInstance().pushEvent(EVENTNAMES::CHRISTMAS_RAFFLE::RECV_SPIN);
    dealRequestSpinResult();
}

void RaffleDraw::onError(const std::string& code) {
    libDebug::reportClientError(
        REPORT_CLIENT_ERROR::ACTIVITY_C_ERROR,
        Value::map({{"pid", c60036Controller::kId}, {"msg", "christmas_lottery_spin:err_code:" + code}}));
    forceStopSpin();
    EventCenter::getInstance().pushEvent(EVENTNAMES::CHRISTMAS_RAFFLE::ERROR);
}

void RaffleDraw::dealRequestSpinResult() {
    // A repeated reply must not take a second held draw; spin() clears the result for the next
    // one.
    if (_result) return;
    if (_isSkip) return forceStopSpin();
    _result = christmasRaffle().takeHeldDraw();
    if (!_screen) return;
    _screen->stopControl(*_result, [this] {
        const double interval = drawClock() - _requestTime.value_or(0);
        timers().addCallFunc(
            "raffle_stop", 0, [=, this] { normalStop(interval); }, this);
    });
}

void RaffleDraw::normalStop(double interval) {
    // The exchange stands last, so a call without a result or a screen does not use up the one
    // stop a spin has.
    if (!_result || !_screen || std::exchange(_stopAccepted, true)) return;
    _screen->stopBoard(
        *_result, [this] { finshSpin(); }, interval);
}

void RaffleDraw::finshSpin() {
    _spinning = false;
    if (_screen) _screen->onAllReelStop();
    // Cleared only after the screen was told, so no draw can start from inside onAllReelStop().
    _processing = false;
}

// ---- The reel's feed ----

int RaffleDraw::firstCell(int rowIndex) {
    _nextCell = placeOnReel(rowIndex - 3);
    return _nextCell;
}

int RaffleDraw::getNextSprite(bool isGetResult) {
    // Only the first result cell jumps, and the tenth is then the drawn reward. With 12 rewards
    // and reward 5 drawn, the ten cells show 8 to 12 and then 1 to 5.
    if (isGetResult && _result && !std::exchange(_feedsResult, true)) _nextCell = _result->reward_idx - kCellsToResult;
    _nextCell = placeOnReel(_nextCell + 1);
    return _nextCell;
}

}
