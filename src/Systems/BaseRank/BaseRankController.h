#pragma once
// The data of a league with five levels. A feature derives from it or owns one: it asks the server for the ranking,
// stores the reply with setRankData and hands the controller to its rows (BaseRankLeaderboardItem).
//
// The server's record: {leader_board, focus = {info, index}, ranking_level, last_ranking_level, reward_list,
// reward_type, rewards}. A row: {placing (from 0), score, nick_name, facebook_name, head_id, user_icon_id, head_size}.
// Rows, ranks and reward levels count from 1 in every call.

#include "engine/base/Once.h"
#include "engine/scene/Node.h"
#include "src/Systems/BaseRank/RankConfig.h"
#include "src/Systems/BaseRank/RankZones.h"

namespace ravo {

class BaseRankController : public Tracked {
public:
    explicit BaseRankController(RankConfig config = {}) : _config(std::move(config)) {}
    static BaseRankController& getInstance();
    virtual void reset();  ///< the configuration stays
    void setRankConfig(RankConfig config) { _config = std::move(config); }
    void setRankData(Value record) { _record = std::move(record); }

    // The board.
    const Value& getRankLeaderboardList() const { return _record["leader_board"]; }
    const Value& getRankLeaderboardData(int index) const { return getRankLeaderboardList()[index - 1]; }
    int getRankLeaderboardCount() const { return static_cast<int>(getRankLeaderboardList().size()); }
    std::optional<RankZones> getRankUpDownIndex() const;

    // The player.
    const Value& getSelfRankLeaderboardData() const { return _record["focus"]["info"]; }
    int getSelfRankLeaderboardDataIndex() const;  ///< as the server counts: from 0
    std::optional<int> getSelfRankValue() const;
    std::optional<int> getSelfRankLevel() const;
    std::optional<int> getSelfLastRankLevel() const;
    bool isHighestRewardLevel() const;  ///< despite its name: there is a higher league to rise to

    // Prizes.
    std::optional<int> getRankRewardLevel(int level, int rank) const;
    std::optional<double> getRankRewardPrize(int level, int rewardLevel) const;  ///< coins; the same in every league
    const RewardBand* getRankRewardData(int level, int rewardLevel) const;
    int getRankRewardCount(int level) const;
    const Value& getRankPrizePool() const { return _record["rewards"]; }
    /// Takes a notice {name, place (from 0), ranking_level, coins} into the record and shows its prize.
    void checkRankPrize(const Value& notice, Once<> callback = {});
    virtual void showRankPrizeDialog(const Value& /*config*/, Once<> callback) { callback(); }

    const RewardItemConfig& getRankRewardItemConfig() const { return _config.reward_item; }
    const LeaderboardItemConfig& getRankLeaderboardItemConfig() const { return _config.leaderboard_item; }
    const LeaderboardItemConfig& getRankLeaderboardSelfConfig() const { return _config.leaderboard_self; }
    const Value& getRankPrizeConfig() const { return _config.prize; }

    // Requests.
    bool checkSendGetRank();  ///< true when the last accepted one is more than five seconds ago
    void setStateGetRank(bool waiting) { _isRequesting = waiting; }
    bool getStateGetRank() const { return _isRequesting; }

    // Tooltips: one shows at a time.
    void addPrizeNode(Node& tooltip, Node* cell);  ///< lifts the cell over its neighbours
    void hideOtherPrizeNode();

private:
    struct OpenTooltip {
        NodeHandle tooltip, cell;
    };
    RankConfig _config;
    Value _record;
    int64_t _lastRequest = 0;
    bool _isRequesting = false;
    std::vector<OpenTooltip> _tooltips;
};

}
