#pragma once
// A spin from the button to the server's answer: it is paid for, asked for, and its reply looked over.
//
//   slot.spin().toSpin();

#include "engine/base/Value.h"
#include "src/Hosts/Theme/SlotPart.h"

#include <string_view>

namespace ravo {

class SlotSpin : public SlotPart {
public:
    using SlotPart::SlotPart;

    void beginVisit();
    void toSpin(std::string_view status = {});    ///< the one way to a new spin: for the button, auto spin, free games
    int spinCounter() const { return _started; }  ///< spins that have begun
    bool inSpinProcessing() const { return _isProcessing; }  ///< one is under way, and not fully handled
    void onBatchSpin(const Value& reply);
    void release();  ///< all of its result has been shown
    void reset();    ///< gives it up

    // --- Only the time that the player spends in the game counts for the server's answer
    void onEnterBackground();
    void onEnterForeground();

    void showOutOfCoins();  ///< the offers when the next bet can't be paid

private:
    void spin();
    bool payForSpin();
    bool removeBetCoins();  ///< false: he can't pay, and has been told
    void out_of_coins();
    void checkCoinDrift();
    void releaseRefusedSpin();
    void cleanStatusWithSpin();
    void requestSpin();
    void dealRequestSpinResult(const Value& reply);
    void failSpin(std::string_view why);

    bool _isProcessing = false;
    double _stake = 0;  ///< what the running spin has cost
    int _started = 0;
    int _requests = 0, _replies = 0;  ///< of this visit
    bool _mayReportDrift = true;
    int _driftedSpins = 0;
};

}
