#pragma once
// The lucky-star week: seven gift boxes, and three tasks a day that boost the next box. This client does not have the
// returning player's week.

#include "src/Event/EventGroup.h"
#include "src/Hosts/FeatureController.h"
#include "src/Systems/LuckyStar/LuckyStarRecord.h"

namespace ravo {

namespace EVENTNAMES {
EVENTS(LUCKY_STAR, COLLECT_FAILED)
}

enum class LuckyStarMission;

class WelcomeBackWeekController : public FeatureController, public SlotHooks, public Single<WelcomeBackWeekController> {
public:
    WelcomeBackWeekController() : FeatureController({DOWNLOAD_TYPE::SYSTEM, "lucky_star"}) {}
    void load();
    void reset() override { _luckyStar = _beforeSpin = {}; }

    // The week.
    const LuckyStarRecord& getLuckyStarData() const { return _luckyStar; }
    const LuckyStarRecord& beforeSpin() const { return _beforeSpin; }  ///< what the last spin's progress began with
    bool canPlayLuckyStar() const;
    bool isSignDue() const;                    ///< today's gift waits, and he hasn't tapped COLLECT yet
    double getLuckyStarLeftTime() const;       ///< seconds
    double getLuckyStarTodayLeftTime() const;  ///< seconds
    bool luckyStarLastDayCompleted() const;
    LuckyStarMission getLuckyStarNowMissionType() const;

    // Its screens.
    void showLuckyStarDialog(Once<> closed = {});
    void showLuckyStarRuleDialog();
    void showLuckyStarSignBoxDialog();
    void showLuckyStarSignRewardDialog();
    void showLuckyStarRewardDialog();

    // Collecting. The prize flies from the button, then the command goes out. Both return the flight's seconds.
    float sendLuckyStarSignRewardCollect(int day, const Value& prize, const Node* button);
    float sendLuckyStarTaskRewardCollect(int day, const LuckyStarRecord::Claim& claim, const Node* button);

    // The returning player's week.
    virtual Value getWeekSign() const { return {}; }  ///< seven days' states: 0 still to sign, 1 signed
    virtual int getTodayIndex() const { return 0; }   ///< from 1
    virtual bool isFirstShowSpinGuide() const { return false; }

private:
    void actionOnEnterTheme(int themeId) override;
    void actionOnFinishSpin(int themeId, const Value& result) override;

    void takeRecord(const Value& reply);
    void onEnterLobby(const Value& reply);
    void onSpin(const Value& result);
    void onSignCollected(const Value& reply);
    void onTaskCollected(const Value& reply);
    void onCollected(const Value& reply, std::string_view event);
    float collect(std::string command, Value payload, const Value& prize, const Node* button);

    LuckyStarRecord _luckyStar, _beforeSpin;
};

inline WelcomeBackWeekController& luckyStar() { return WelcomeBackWeekController::getInstance(); }

}
