#pragma once
// A draw of the Christmas raffle, from the tap to the standing reel. The server holds what was drawn until it is
// collected: as long as it does, a draw shows the next held entry and sends nothing.

#include "engine/base/Value.h"
#include "engine/scene/Node.h"

#include <functional>
#include <optional>

namespace ravo {

struct RaffleResult {
    int idx;         ///< in the held list, from 1
    int reward_idx;  ///< on the reel, from 1
};

/// The screen that a draw drives.
class RaffleScreen {
public:
    virtual ~RaffleScreen() = default;
    virtual void spinControl(std::function<void()> goOn) = 0;
    virtual void cleanStatus() = 0;
    virtual void spinBoard(int spinCount) = 0;  ///< the reel starts
    virtual void stopControl(RaffleResult result, std::function<void()> stopNow) = 0;
    /// `interval`: seconds since the request.
    virtual void stopBoard(RaffleResult result, std::function<void()> onStopped, double interval) = 0;
    virtual void onAllReelStop() = 0;
};

class RaffleDraw : public Tracked {
public:
    static constexpr int kTenDraw = 10;
    static constexpr int kCellsToResult = 10;  ///< the last of so many result cells is the drawn reward

    void reset();
    void setRaffleManchineDialog(RaffleScreen& screen) { _screen = &screen; }
    void clearRaffleManchineDialog(const RaffleScreen& screen);  ///< also ends its draw

    void toSpin(int spinCount, bool skip);  ///< ignored while a draw is under way
    void forceStopSpin();
    bool isBusy() const { return _spinning || _processing; }
    bool isSkip() const { return _isSkip; }

    // For the controller.
    bool hasRequested() const { return _requestTime.has_value(); }
    void onDrawn();  ///< the record holds the results
    void onError(const std::string& code);

    // The reel's feed: places in the list of rewards, from 1.
    int firstCell(int rowIndex);  ///< row 4 shows the first reward
    int getNextSprite(bool isGetResult);

private:
    void spin(int spinCount, bool skip);
    void dealRequestSpinResult();
    void normalStop(double interval);
    void finshSpin();

    RaffleScreen* _screen = nullptr;
    bool _spinning = false;    // the reel runs
    bool _processing = false;  // from the tap to the end
    bool _isSkip = false;
    bool _stopAccepted = false;
    bool _feedsResult = false;
    int _nextCell = 0;
    std::optional<double> _requestTime;
    std::optional<RaffleResult> _result;
};

}
