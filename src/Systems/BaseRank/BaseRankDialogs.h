#pragma once
// The popups that show what the player has just received. Both close by themselves.

#include "engine/scene/Sprite.h"
#include "src/Systems/BaseRank/BaseRankConfig.h"
#include "src/UI/CreatorNode.h"

#include <array>

namespace ravo {

/// A title, and the item's large icon on a glow.
class ReceivedItemDialog : public CreatorNode {
protected:
    ReceivedItemDialog(std::string_view layout, const BaseRankConfig::ItemEntry& entry, Value data);
    void showItem();
    void centreLine(Node& line, float gap) const;

    const BaseRankConfig::ItemEntry& _entry;
    const Value _data;
};

/// A booster or coupon: {name, add_time | add_num | ratio, up_exp, end_time, hide2}.
class CollectCommonRewardDialog : public ReceivedItemDialog {
public:
    CollectCommonRewardDialog(const BaseRankConfig::ItemEntry& entry, Value data);
    void loadControls() override;
    void place() override;
    void show(double delay) override;

private:
    void updateDescribe1();
    void updateDescribe2();
    void updateTime();
};

/// False for a time that the popup would round down: it names the largest unit only.
bool isShownInFull(double seconds);

/// VIP points that run into the level bar: {name, add_num, level, cur_num, maxLevel}.
class CollectCommonRewardJDTDialog : public ReceivedItemDialog {
public:
    CollectCommonRewardJDTDialog(const BaseRankConfig::ItemEntry& entry, Value data);
    void loadControls() override;
    void show(double delay) override;

private:
    /// The badges of the levels, or their titles.
    struct LevelMarks {
        BaseRankConfig::LevelArt (*art)(int level);
        Sprite* current;
        Sprite* next;
        Sprite* afterNext;  // grows in at the place of `next`
    };
    void playIntro();
    void configDescribe();
    void configJDTNode();
    void startAnimation();
    void fillFrom(double points);
    void levelUp(double points);
    void slideMarks();
    void updateJDTIcon();
    void showPoints(double points);
    float percentOf(double points) const;
    double target() const { return BaseRankConfig::getCurLevelTolteNum(_level); }

    const int _maxLevel;
    int _level;
    const double _before, _after;
    std::array<LevelMarks, 2> _marks{};
};

}
