#pragma once
// One row of a league's board, 837 wide around its own place: rank, arrow, picture, name, score and gift.

#include "src/Systems/BaseRank/BaseRankRewardItem.h"

namespace ravo {

class BaseRankLeaderboardItem : public Node {
public:
    struct Standing {
        bool up = false, down = false;  ///< the arrows
        std::optional<int> rewardLevel;
        std::optional<int> upIndex, index;  ///< from 1; without both the gift stays as it is
        bool is_self = false;
        bool isServerReward = false;
    };

    explicit BaseRankLeaderboardItem(LeaderboardItemConfig config = {});
    void updateNode(const Value& data, const Standing& standing, const RankRowPlace& place);
    /// For the pinned row: its tooltip opens toward the list.
    void updateSelfPosTop(bool is_up);

private:
    void showRankNumber(int rank);
    void showPlayer(const Value& data);
    void showGift(int rank, const Standing& standing, const RankRowPlace& place);
    void applyLook(bool is_self);
    void styleScoreGround(const std::string& frame, bool invisible);
    Node* part(std::string_view name) const { return _root->item(name); }

    const LeaderboardItemConfig _config;
    NodeHandle _root;
    Handle<BaseRankRewardItem> _gift;
};

}
