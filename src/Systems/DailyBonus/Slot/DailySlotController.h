#pragma once
// The daily slot: which spins the player has, their results, and the way through sale and loading screen to the
// machine. The server draws a result once and keeps it until it is collected.

#include "src/Hosts/FeatureController.h"
#include "src/Systems/DailyBonus/Slot/DailySlotRules.h"

#include <set>

namespace ravo {

namespace EVENTNAMES {
EVENTS(FREE_BONUS, WHEEL_CLOSED)  // a good moment to ask for notifications
}

class DailySlotController : public FeatureController, public Single<DailySlotController> {
public:
    void load();
    void reset() override { _state = {}; }

    // The way in. Data: {from_login, from_click, from_uncollect_store, from, ...}.
    bool isReady() const;
    bool owesPaidSpin() const { return _state.paidSpins > 0; }
    double getTimeLeft() const;  ///< seconds until the next free spin
    void play(Value data, Once<> closed = {});
    void showLoadingWheelDialog(const Value& data, Once<> closed = {});
    bool getSocGeSpecialLoading() const;
    bool getSocFromGameCenter() const { return false; }  ///< this game has no mini-game centre

    // The sale of slot blast.
    const Value& getBoosterSale() const;  ///< {item_id, price, time}; none without an offer
    bool getSocBoosterPurchaseFlag() const { return _state.awaitsBooster; }
    void setSocBoosterPurchaseFlag(bool awaits) { _state.awaitsBooster = awaits; }

    // The machine.
    const Value& getReelConfig() const { return machine()["reels"]; }
    const Value& getReelItemConfig() const { return machine()["items"]; }
    const Value& daily_bonus_paytable() const { return machine()["paytable"]; }
    dailySlotRules::Factors getFactors(bool isDeluxe) const;  ///< those that the server counts for this spin
    double getDeluxeWheelMul() const;  ///< of the deluxe spin that is paid, else of the one that is offered now
    void refreshJackpot() const;       ///< hands the pool to the jackpot meters

    // The records of the free and the paid spin: `win_info` is the result, and the free one holds the deluxe offer.
    const Value& getSocData() const { return _state.free.data; }
    const Value& getNewSocPremiumData() const { return _state.paid.data; }
    void setNewSocData(Value data) { _state.free = {std::move(data)}; }
    void setNewSocPremiumData(Value data) { _state.paid = {std::move(data)}; }

    // Results.
    void collectDailyBonus();   ///< asks for the free spin's
    void collectSocPurchase();  ///< asks for the paid spin's
    std::optional<dailySlotRules::SpinResult> getSocWinInfo(bool isDeluxe) const;
    bool hasFailed(bool isDeluxe) const { return spin(isDeluxe).hasFailed; }  ///< the last request brought none
    /// Calls back whenever a request for a result has ended, for as long as the view lives.
    void listenDailyBonusWinInfo(const Tracked* view, std::function<void()> call);

    // Collecting. The coins fly from the button; returns the seconds of their flight.
    float collectSOC(bool isDeluxe, const dailySlotRules::SpinResult& result, const Node* button);
    void handleWheelCollect(bool isAfterLogin, bool isClickReward) const;

    // The deluxe spin.
    bool isCanPlayHeightSoc() const;
    void buySpin(const Value& offer);
    bool onSpinBought(const Value& purchase);  ///< true: a screen of the slot is open, and sees to it
    bool isSocShowAdsUI() const;
    void tryShowSOCAds(std::function<void()> ended);

    Value tempLog = Value::map();  ///< how the screen came to its values

private:
    struct Spin {
        Value data;
        bool hasFailed = false;
    };
    struct State {
        Value block;  // the server's `daily_slot`
        int64_t paidSpins = 0;
        Spin free, paid;
        std::set<int64_t> collected;
        bool awaitsBooster = false;
        std::function<void()> videoEnded;
    };
    const Value& machine() const;
    const Spin& spin(bool isDeluxe) const { return isDeluxe ? _state.paid : _state.free; }
    Spin& spin(bool isDeluxe) { return isDeluxe ? _state.paid : _state.free; }
    void onLogin(const Value& reply);
    void onReply(const Value& reply);
    void requestResult(bool isDeluxe, std::string_view command, Value payload);
    void loadVideos();
    void endVideo();
    void onVideoPaid(const Value& reply);

    State _state;
    mutable Value _machine;
};

inline DailySlotController& dailySlot() { return DailySlotController::getInstance(); }

}
