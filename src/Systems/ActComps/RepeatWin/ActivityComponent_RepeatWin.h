#pragma once
// Repeat win, with its plus and deluxe forms: offers that follow a big win. The spin's result comes first; the end of
// the big win's show and the reply to "collect_coins" follow in either order.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_RepeatWin : public ActivityComponent, public Single<ActivityComponent_RepeatWin> {
public:
    void load() override;
    void reset() override { _state = {}; }
    void setData(const Value& data, std::string_view from) override;
    void actionOnFinishSpin(const Value& data) override;
    void onStopBigWin() override;
    void onCollectCoins(const Value& data) override;

    bool isRepeatWinEnabled() const { return _state.repeatWin.has_value(); }
    double getRepeatWin() const { return _state.repeatWin.value_or(0); }
    double getrepeatWinMuti() const { return repeatWinMuiti; }
    double getRepeatWinLimit() const { return _state.repeatWinLimit; }
    void updateRepeatWinLimit(double bet) { _state.repeatWinLimit = bet * repeatWinMuiti; }
    const Value& getRepeatWinDealInfo() const { return _state.repeat_win_deal_info; }

    bool isRepeatWinPlusEnabled() const { return _state.repeatWinPlus.has_value(); }
    double getRepeatWinPlus() const { return _state.repeatWinPlus.value_or(0); }
    double getRepeatWinPlusLimit() const { return _state.repeatWinPlusLimit; }

    const Value& getRepeatWinDeluxeData() const { return _state.repeatWinDeluxe; }
    bool isRepeatWinDeluxeEnabled() const { return _state.repeatWinDeluxe["flag"] == 1; }
    /// The callback replaces an earlier one, and runs after every reply that has the record.
    void sendRepeatWinDeluxePickCollect(std::function<void()> callback = {});

private:
    void addPopups();
    void setRepeatWinPlus(double amount);
    void setRepeatWinPlusDeluxe(Value record);
    void showWhatBigWinBrings();
    void showRepeatWinPlusBigWinDialog();
    void onRepeatWinDeluxeCollect(const Value& data);

    struct State {
        std::optional<double> repeatWin, repeatWinPlus;
        double repeatWinLimit = 0, repeatWinPlusLimit = 0;
        Value repeatWinDeluxe, repeat_win_deal_info;
        Value repeat_win_plus_deal_info;  ///< until its popup opens, at the end of the big win
        Value plusOffer;                  ///< the same as its page sells it
        bool bigWinStopFlag = false;
    } _state;
    // These outlast a login.
    double repeatWinMuiti = 100;
    std::function<void()> repeatWinDeluxeCallback;
};

}
