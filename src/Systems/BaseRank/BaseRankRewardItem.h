#pragma once
// The gift in a league's row. A tap shows what its band of ranks wins.

#include "engine/scene/Node.h"
#include "src/Systems/BaseRank/RankConfig.h"

namespace ravo {

class BaseRankController;
class Skeleton;
class TableView;

/// Where a row stands. Cell and table are absent for the pinned row.
struct RankRowPlace {
    Handle<BaseRankController> ctl;
    NodeHandle cellNode;
    Handle<TableView> tableView;
};

class BaseRankRewardItem : public Node {
public:
    BaseRankRewardItem(RewardItemConfig config, RankRowPlace place, bool is_self = false);

    virtual void updateNode(double coins, const RewardBand& band, std::optional<int> rewardLevel, bool is_self);
    /// The look of a board whose prizes the server names. Without a reward level there is no gift.
    void updateCommonTip(double coins, const RewardBand& band, std::optional<int> rewardLevel);
    /// The tooltip's content as a fixed line: {interval = [first place from 0, last rank], prize}.
    void updateCommon(double coins, const Value& data);
    void updateSelfPos(bool is_up) { _isPinnedOnTop = is_up; }

protected:
    const RewardItemConfig _config;

private:
    void configNode();
    void toggleTooltip();
    void closeTooltip();
    void updateItemDirection();
    void openUpward();
    void openDownward();
    void playGift(const char* skeleton, const std::string& animation, Vec2 position);
    void showBand(double coins, const RewardBand& band);
    void chooseBackground(bool hasExtras);
    Node* inTooltip(std::string_view name) const { return _tooltip ? _tooltip->item(name) : nullptr; }

    const RankRowPlace _place;
    bool _isSelf;
    bool _isPinnedOnTop = false;
    NodeHandle _tooltip;
    Handle<Skeleton> _gift;
};

/// For the seasonal challenge: the coins stand beside the gift, and a tap opens the challenge's prizes.
class BSystemRankRewardItem : public BaseRankRewardItem {
public:
    BSystemRankRewardItem(RewardItemConfig config, RankRowPlace place, bool is_self = false);
    void updateNode(double coins, const RewardBand& band, std::optional<int> rewardLevel, bool is_self) override;
};

}
