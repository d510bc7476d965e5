#pragma once
// What stands on the reward track: a level's header, a reward, and at the end the jackpot with the best three players.
// A drag over one of their buttons, or a tap on its clipped part, presses nothing: the list sees to that.

#include "src/Systems/Razodod/Main/BCLayoutNode.h"
#include "src/Systems/Razodod/Main/BCScrollRules.h"

namespace ravo {

class BC_Main_Dialog;

class BCRewardCell : public BCLayoutNode {
public:
    using BCLayoutNode::BCLayoutNode;
    virtual BCRewardTrack::ITEMTYPE type() const = 0;
    virtual void show(const BCRewardTrack::Entry& entry) = 0;
    virtual void stopActionCollectRewardItem() {}  ///< before it shows another entry
};

Own<BCRewardCell> makeBCRewardCell(BCRewardTrack::ITEMTYPE type, BC_Main_Dialog& dialog, bool isPortrait);

class BC_Reward_Level_Item_Node : public BCRewardCell {
public:
    explicit BC_Reward_Level_Item_Node(bool isPortrait) : BCRewardCell("level_item", isPortrait) {}
    BCRewardTrack::ITEMTYPE type() const override { return BCRewardTrack::ITEMTYPE::LEVEL; }
    void show(const BCRewardTrack::Entry& entry) override { updateRewardLevel(entry.levelIndex, false); }
    void updateRewardLevel(int levelIndex, bool playsUnlock);
};

class BC_Reward_Item_Node : public BCRewardCell {
public:
    BC_Reward_Item_Node(BC_Main_Dialog& dialog, bool isPortrait);
    BCRewardTrack::ITEMTYPE type() const override { return BCRewardTrack::ITEMTYPE::ITEM; }
    void show(const BCRewardTrack::Entry& entry) override { updateRewardItem(entry.levelIndex, entry.itemIndex); }
    void stopActionCollectRewardItem() override;

private:
    void updateRewardItem(int levelIndex, int itemIndex);
    void updatePrize(const BCRewardItem& reward, bool isCollectable);
    void updateButtons(const BCRewardItem& reward, bool isCollectable);
    void showCollected();
    void collect();
    void playActionCollectRewardItem();
    void release();

    BC_Main_Dialog& _dialog;
    BCRewardNumber _number;
    double _coins = 0;
    bool _isCollecting = false;
};

class BC_Reward_Rank_Item_Node : public BCRewardCell {
public:
    BC_Reward_Rank_Item_Node(BC_Main_Dialog& dialog, bool isPortrait);
    BCRewardTrack::ITEMTYPE type() const override { return BCRewardTrack::ITEMTYPE::RANK; }
    void show(const BCRewardTrack::Entry&) override { updateRewardRank(); }

private:
    void updateRewardRank();
    void updateRewardRankJackpot();
    void enterJackpotTheme();

    BC_Main_Dialog& _dialog;
};

}
