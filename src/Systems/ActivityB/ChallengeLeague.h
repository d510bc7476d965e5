#pragma once
// The league of the challenge players: rooms of five levels. At a season's end the best of a room move up and the last
// move down. Rows, places and tiers count from 1, unless it says otherwise.

#include "engine/base/Handle.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <optional>

namespace ravo {

/// The rows that carry the promotion and the demotion marker. The first may lie one past the last row.
struct RankMarkers {
    std::optional<int> up, down;
    bool operator==(const RankMarkers&) const = default;
};
RankMarkers rankMarkers(const Value& leader_board, int roomLevel);

/// Where the table starts its slide to the player's row.
struct RankSlide {
    int offset = -1;  ///< rows from the table's end; -1: it jumps
    int lastPlace = 0;
    bool operator==(const RankSlide&) const = default;
};

class ChallengeLeague : public Tracked {
public:
    void reset();

    // --- Fetching the table. GET_RANK_DATA tells that it has come.
    void showBRankDialog(const Value& data = {}, Once<> callback = {});
    bool checkSendGetRank();  ///< true at most once in six seconds
    void sendGetRankingData();
    bool getStateGetRank() const { return _waiting; }
    void onGetBRanking(const Value& reply);

    // --- The table. A row: {placing (from 0), score, nick_name, user_icon_id, facebook_id}.
    std::optional<int> getRoomLevel() const;
    double getRankPool() const;
    int getRankCount() const { return static_cast<int>(_table["leader_board"].size()); }
    const Value& getRankDataByIndex(int row) const { return _table["leader_board"][row - 1]; }
    const Value& getSelfRankData() const { return _table["focus"]["info"]; }
    int getRankSelfIndex() const;
    bool isRankSelf(int row) const { return _table["focus"].has("index") && row == getRankSelfIndex(); }
    RankMarkers getRankUpDownIndex() const;
    std::optional<RankSlide> getCurrentRankingOffset();  ///< remembers the place for the next call
    void checkSeasonResult();                            ///< tells of a promotion or demotion, once a season

    // --- Prizes
    std::optional<int> getBRankRewardTypeByRanknum(int place) const;  ///< the tier
    double getRankRewardPrize(int tier) const;                        ///< its coins
    /// {stamp, byd, atw} of a tier; with tier 0, of the tier that holds the place. None when there is no such tier.
    static const Value& getRankRewardConfig(int roomLevel, int place, int tier = 0);

    // --- The player's own records
    void setCommonRankingInfo(const Value& reply);
    void onStatusSync(const Value& reply);
    std::optional<int> getCurrentSelfRankPlace() const;  ///< from 0; none: he is not on the board
    const Value& getLastRankingInfo() const { return _last; }

private:
    Value _table, _current, _last;
    std::optional<int64_t> _askedAt;  // whole seconds of the device's clock
    bool _waiting = false;
    int _shownPlace = 0;
};

}
