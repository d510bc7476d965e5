#pragma once
// The small dialogs of the lucky star: its rules, today's box opening, and the two rewards.

#include "src/Systems/LuckyStar/LuckyStarRecord.h"
#include "src/UI/CreatorNode.h"

namespace ravo {

/// Opens and closes without a sound, and reads the week once.
class LuckyStarPopup : public CreatorNode {
public:
    void show(double delay) override;

protected:
    explicit LuckyStarPopup(std::string_view name);
    virtual void onOpened() {}
    void onClosing() override {}

    const LuckyStarRecord week;
};

class LuckyStarRuleDialog : public LuckyStarPopup {
public:
    LuckyStarRuleDialog() : LuckyStarPopup("lucky_star_rule") {}
    void loadControls() override;
    void place() override;
    void onClose() override;
};

/// Plays by itself, opens the sign-in's reward and closes.
class LuckyStarSignBoxDialog : public LuckyStarPopup {
public:
    LuckyStarSignBoxDialog();
    void loadControls() override;
};

/// A prize and its collect button, the only way out. At midnight it closes: that day's prize is no longer paid.
class LuckyStarPrizePopup : public LuckyStarPopup {
protected:
    using LuckyStarPopup::LuckyStarPopup;
    /// `collect` starts the flight from the button, and returns its seconds.
    void offer(const Value& prize, std::function<float(const Node* button)> collect);

private:
    void showPrize(const Value& prize);
};

class LuckyStarSignRewardDialog : public LuckyStarPrizePopup {
public:
    LuckyStarSignRewardDialog() : LuckyStarPrizePopup("lucky_star_gifts") {}
    void loadControls() override;
};

class LuckyStarRewardDialog : public LuckyStarPrizePopup {
public:
    LuckyStarRewardDialog() : LuckyStarPrizePopup("lucky_star_prize") {}
    void loadControls() override;

private:
    void onOpened() override;
};

}
