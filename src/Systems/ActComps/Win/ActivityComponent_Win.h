#pragma once
// What a win sets off: jackpot again and its wheel, boosted wins, rocket up, the balloon challenge.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Win : public ActivityComponent, public Single<ActivityComponent_Win> {
public:
    void load() override;
    void reset() override { _state = {}; }
    void setData(const Value& data, std::string_view from) override;
    void afterLoginSchedule(const Value& data) override { setData(data, FROM::LOGIN); }
    void actionOnFinishSpin(const Value& data) override { updateBalloonChallengeThemeNode(data["activity20108"]); }
    void onCollectCoins(const Value& data) override { actionOnFinishSpin(data); }
    void onOutFree() override { showBoostedWinsBigWin(); }

    // Jackpot again.
    bool isJackpotAgainEnabled() const { return static_cast<bool>(_state.jackpotAgain); }
    const Value& getJackpotAgain() const { return _state.jackpotAgain; }
    std::pair<double, double> getJackpotAgainLimit() const;  ///< in coins, and in bets
    double getJackpotAgainData() const { return _state.jackpotAgainData.asNumber(); }

    // Its wheel: {wheel_list, limit_times, total_win, max_times, display_list, max_bet, first_play, win_index}.
    const Value& getJackpotWheelData() const { return _state.jackpotWheelData; }
    std::optional<int> getJackpotWheelFirstPlay() const;
    bool isJackpotAgainWheelEnabled() const { return _state.jackpotWheelData["limit_times"].asNumber() > 0; }
    void showJackpotWheelGameDialog(bool overlap = false, const Value& data = {}, Once<> callback = {});
    void showJackpotWheelRewardDialog(bool overlap = false, const Value& data = {}, Once<> callback = {});
    static void showJackpotWheelMaxDialog(const Value& data, Once<> callback = {});
    static void showJackpotWheelInfoDialog(const Value& data, Once<> callback = {});
    static void sendCollectJackpotWheel() { activities::send("collect_jackpot_wheel"); }

    // Boosted wins.
    const Value& getBoostedWinsData() const { return _state.boostedWins; }
    bool isBoostedWinsEnabled() const { return _state.boostedWins.has("ratio"); }
    static double getBoostedWinsMaxRatio();
    void showBoostedWinsBigWin();  ///< when a reply has asked for it, once
    void sendBoostedWinsBigWinFlag(bool flag);

    // Rocket up.
    const Value& getRocketUp() const { return _state.rocketUp; }
    bool isRocketUpEnabled() const { return _state.rocketUp["multi"].asNumber() != 0; }

    // The balloon challenge.
    const Value& getBalloonChallengeData() const { return _state.activity20108; }
    bool canShowBalloonChallenge() const {
        return activities::canPlay("balloon_challenge") && activities::isInstalled("balloon_challenge");
    }
    void showBalloonChallengeOverLap(bool overlap, Once<> callback);
    void showBalloonChallengeBuy(bool overlap, Once<> callback);
    static void sendBalloonChallengeCollect() { activities::send("collect_activity20108"); }

private:
    void keepJackpotWheel(const Value& record);
    void showWonWheel(const Value& record);  ///< when a result waits
    void setBoostedWins(const Value& record);
    void updateBalloonChallengeThemeNode(const Value& record);
    /// The given fields, and for the others the wheel's.
    Value wheelPopupData(const Value& data, std::initializer_list<const char*> fields) const;

    struct State {
        Value jackpotAgain, jackpotAgain_limit, jackpotAgainData;
        Value jackpotWheelData = Value::map();
        Value boostedWins, rocketUp;
        Value activity20108 = Value::map();
        bool boosted_win_flag = false;
        std::optional<double> first_boosted_win;  // its popup is pending
    } _state;
};

void loadWinPopups();

}
