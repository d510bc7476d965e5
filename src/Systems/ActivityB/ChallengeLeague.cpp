/*
 * Keeps the league's table and the player's current and last records as replies bring them, and
 * works out markers, places and prizes from these. A request goes out through
 * sendGetRankingData(); a reply that isn't empty replaces the whole table, ends the wait and
 * raises GET_RANK_DATA. The player's records come by other replies, and checkSeasonResult() needs
 * both sides, as it compares the table's level with the last record's.
 */
#include "src/Systems/ActivityB/ChallengeLeague.h"

#include "src/Common/libMM.h"
#include "src/Event/EventCenter.h"
#include "src/Model/ReplyFields.h"
#include "src/Network/Socket.h"
#include "src/Systems/ActivityB/ActivityBConfig.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/BaseRank/RankZones.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

constexpr int kLowestRoom = 1, kHighestRoom = 5;
constexpr int kSecondsBetweenTables = 6;
constexpr int kLongestClimb = 5;  // places that the table slides up

/// The rows of a table, from 1.
struct BoardRows {
    const Value& rows;
    int count() const { return static_cast<int>(rows.size()); }
    const Value& field(int row, std::string_view name) const { return rows[row - 1][name]; }
    // Walks down through equal values and stops at the last row: with scores 90, 80, 80, 50, row 2
    // gives 3.
    int lastSharing(int row, std::string_view name) const {
        while (row < count() && field(row + 1, name) == field(row, name)) ++row;
        return row;
    }
};

bool tierHolds(const Value& tier, int place) { return tier["min"].asInt() <= place && place <= tier["max"].asInt(); }

}

RankMarkers rankMarkers(const Value& leader_board, int roomLevel) {
    const BoardRows board{leader_board};
    const auto [promoted, demoted] = rankZones(leader_board, roomLevel);
    RankMarkers markers;
    // Players with equal scores are not parted by the marker. With two promoted and scores 90, 80,
    // 80, 50, the tie reaches row 3 and the marker goes to row 4. The highest room has nowhere to
    // move up to, so it gets none.
    if (promoted > 0 && roomLevel != kHighestRoom) markers.up = board.lastSharing(promoted, "score") + 1;
    // When the tie runs to the last row, nobody is left below it and there is no marker.
    if (const int row = board.lastSharing(demoted, "score"); row < board.count()) markers.down = row;
    return markers;
}

void ChallengeLeague::reset() {
    _table = {};
    _current = {};
    _last = {};
}

void ChallengeLeague::showBRankDialog(const Value& data, Once<> callback) {
    if (checkSendGetRank()) sendGetRankingData();
    popups().popupDialogDirectly("b_zone_rank", data, std::move(callback));
}

bool ChallengeLeague::checkSendGetRank() {
    const auto now = static_cast<int64_t>(app().clock().now());
    // The first call passes, as nothing was asked yet. After a request at second 100, second 105
    // is refused and 106 passes; a refusal doesn't move the time, so it can't prolong the wait.
    if (_askedAt && now - *_askedAt < kSecondsBetweenTables) return false;
    _askedAt = now;
    return true;
}

void ChallengeLeague::sendGetRankingData() {
    _waiting = true;
    potp().send("get_b_ranking", Value::map(), true);
}

void ChallengeLeague::onGetBRanking(const Value& reply) {
    if (reply.empty()) return;
    _waiting = false;
    _table = reply;
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_B::GET_RANK_DATA);
}

std::optional<int> ChallengeLeague::getRoomLevel() const {
    if (!_table.has("ranking_level")) return {};
    // A level above 5 counts as 5. Without a level the result is none, and callers choose their
    // own default.
    return std::min(smallNumber(_table["ranking_level"], kLowestRoom, kLowestRoom), kHighestRoom);
}

double ChallengeLeague::getRankPool() const { return amount(_table["rewards"]); }

int ChallengeLeague::getRankSelfIndex() const { return smallNumber(_table["focus"]["index"]) + 1; }

RankMarkers ChallengeLeague::getRankUpDownIndex() const {
    return rankMarkers(_table["leader_board"], getRoomLevel().value_or(kLowestRoom));
}

std::optional<RankSlide> ChallengeLeague::getCurrentRankingOffset() {
    if (!getSelfRankData().has("placing")) return {};
    const int place = smallNumber(getSelfRankData()["placing"]) + 1;
    // The place is remembered even when the table then jumps, so a second call with the same place
    // always jumps.
    const int lastPlace = std::exchange(_shownPlace, place);
    // In a table of 20 rows, a climb from 8 to 5 slides from offset 12, while one from 12 to 5 is
    // seven places and jumps. A fall makes the difference negative, so it slides however long it
    // is.
    if (place == lastPlace || lastPlace - place > kLongestClimb) return RankSlide{};
    return RankSlide{std::max(0, getRankCount() - lastPlace), lastPlace};
}

void ChallengeLeague::checkSeasonResult() {
    constexpr std::string_view kToldInSeason = "b_zone_season_flag";
    const auto level = getRoomLevel();
    const Value& lastLevel = _last["ranking_level"];
    // An unchanged level returns before the season is noted, so a later call in the same season
    // can still tell of a change.
    if (!level || !lastLevel || *level == lastLevel.asInt()) return;
    const int season = challengeHub().getCurrentSeason();
    if (libMM::getIntegerForKey(kToldInSeason) == season) return;
    libMM::setIntegerForKey(kToldInSeason, season);
    popups().popupDialogDirectly("b_zone_season_result",
                                 Value::map({{"up", *level > lastLevel.asInt()}, {"rank_level", *level}}));
}

std::optional<int> ChallengeLeague::getBRankRewardTypeByRanknum(int place) const {
    const Value& tiers = challengeConfig().rank_reward[getRoomLevel().value_or(0)];
    for (size_t i = 0; i < tiers.size(); ++i)
        if (tierHolds(tiers[i], place)) return static_cast<int>(i) + 1;
    return {};
}

double ChallengeLeague::getRankRewardPrize(int tier) const { return amount(_table["reward_list"][tier - 1]); }

const Value& ChallengeLeague::getRankRewardConfig(int roomLevel, int place, int tier) {
    const Value& tiers = challengeConfig().PrizeConfig[roomLevel];
    // Runs only when no tier was given, and a hit ends it by making tier non-zero. It searches
    // from the last tier, so where tiers overlap the later one wins, unlike in
    // getBRankRewardTypeByRanknum(): with 2 to 5 as tier 2 and 4 to 10 as tier 3, place 4 gives 3
    // here and 2 there.
    for (int later = static_cast<int>(tiers.size()); tier == 0 && later > 0; --later)
        if (tierHolds(tiers[later - 1], place)) tier = later;
    return tiers[tier - 1]["prize"];
}

void ChallengeLeague::setCommonRankingInfo(const Value& reply) {
    if (const Value& current = reply["current_b_ranking"]) _current = current;
    if (const Value& last = reply["last_b_ranking"]) _last = last;
}

void ChallengeLeague::onStatusSync(const Value& reply) {
    if (!reply.has("current_b_ranking")) return;
    _current = reply["current_b_ranking"];
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_B::UPDATE_RANK);
}

std::optional<int> ChallengeLeague::getCurrentSelfRankPlace() const {
    // A missing rank must not turn into 0, which is the first place.
    if (!_current["rank"].isNumber()) return {};
    return smallNumber(_current["rank"]);
}

}
