/*
 * Keeps the last ranking record from the server and answers questions about it, reading the fields
 * afresh on each call instead of copying them into members. Prize bands come from the
 * configuration, while the coins and an optional fixed reward level come from the record. A prize
 * notice is merged into the same record before the prize is shown, so the getters then describe
 * the notice. Request pacing and the open tooltips are separate state, cleared together with the
 * record by a reset.
 */
#include "src/Systems/BaseRank/BaseRankController.h"

#include "engine/App.h"
#include "engine/base/Clock.h"
#include "src/Model/ReplyFields.h"

namespace ravo {

namespace {

constexpr int kTopLeague = 5;
constexpr int kRequestPause = 5;
constexpr int kLiftedCell = 100;

// Keeps a missing field apart from a zero, which matters for placings because 0 is the first
// place.
std::optional<int> optionalInt(const Value& field) {
    if (!field) return {};
    return smallNumber(field, 0);
}

}

BaseRankController& BaseRankController::getInstance() { return app().single<BaseRankController>(); }

void BaseRankController::reset() {
    _record = {};
    _lastRequest = 0;
    _isRequesting = false;
    _tooltips.clear();
}

std::optional<RankZones> BaseRankController::getRankUpDownIndex() const {
    if (!getRankLeaderboardList()) return {};
    return rankZones(getRankLeaderboardList(), getSelfRankLevel().value_or(0));
}

int BaseRankController::getSelfRankLeaderboardDataIndex() const { return smallNumber(_record["focus"]["index"], 0); }

std::optional<int> BaseRankController::getSelfRankValue() const {
    const auto placing = optionalInt(getSelfRankLeaderboardData()["placing"]);
    if (!placing) return {};
    return *placing + 1;
}

std::optional<int> BaseRankController::getSelfRankLevel() const { return optionalInt(_record["ranking_level"]); }

std::optional<int> BaseRankController::getSelfLastRankLevel() const {
    return optionalInt(_record["last_ranking_level"]);
}

// An unknown level counts as the top league, so no rise is offered before a record has arrived.
bool BaseRankController::isHighestRewardLevel() const { return getSelfRankLevel().value_or(kTopLeague) < kTopLeague; }

// A reward type sent by the server overrides the bands. Otherwise the first band that holds the
// rank wins, both ends included: with bands 1 to 1 and 2 to 5, rank 5 gives reward level 2.
std::optional<int> BaseRankController::getRankRewardLevel(int level, int rank) const {
    if (const auto given = optionalInt(_record["reward_type"])) return given;
    for (int rewardLevel = 1; rewardLevel <= getRankRewardCount(level); ++rewardLevel) {
        const RewardBand& band = *getRankRewardData(level, rewardLevel);
        if (band.min <= rank && rank <= band.max) return rewardLevel;
    }
    return {};
}

std::optional<double> BaseRankController::getRankRewardPrize(int, int rewardLevel) const {
    const Value& list = _record["reward_list"];
    // A list counts from 0 and a map is keyed by the reward level itself, so level 2 is entry 1 of
    // a list but key 2 of a map.
    const Value& coins = list[list.isList() ? rewardLevel - 1 : rewardLevel];
    if (!coins) return {};
    return amount(coins);
}

const RewardBand* BaseRankController::getRankRewardData(int level, int rewardLevel) const {
    if (rewardLevel < 1 || rewardLevel > getRankRewardCount(level)) return nullptr;
    return &_config.rank_reward.at(level)[static_cast<size_t>(rewardLevel - 1)];
}

int BaseRankController::getRankRewardCount(int level) const {
    const auto bands = _config.rank_reward.find(level);
    return bands == _config.rank_reward.end() ? 0 : static_cast<int>(bands->second.size());
}

void BaseRankController::checkRankPrize(const Value& notice, Once<> callback) {
    for (const char* field : {"name", "place", "ranking_level", "coins"})
        if (!notice.has(field)) return callback();
    const int place = smallNumber(notice["place"], 0);
    // The notice counts places from 0 and the bands count from 1, so place 0 is looked up as rank
    // 1.
    const auto rewardLevel = getRankRewardLevel(smallNumber(notice["ranking_level"], 0), place + 1);
    if (!rewardLevel) return callback();

    // Read before the edit and written back, so the focus has an index even when the record
    // brought none.
    const int index = getSelfRankLeaderboardDataIndex();
    _record.set("ranking_level", notice["ranking_level"]);
    _record.edit("focus").set("index", index).edit("info").set("placing", place);
    // Keyed by level from here on: the level is the server's word, and need not lie inside its list.
    Value coins = _record["reward_list"].isMap() ? _record["reward_list"] : Value::map();
    // The first list entry goes under key 1, in step with getRankRewardPrize, which subtracts one
    // only for a list.
    if (const Value& list = _record["reward_list"]; list.isList())
        for (size_t i = 0; i < list.size(); ++i) coins.set(static_cast<int64_t>(i + 1), list[i]);
    _record.set("reward_list", coins.set(*rewardLevel, notice["coins"]));
    showRankPrizeDialog(getRankPrizeConfig(), std::move(callback));
}

bool BaseRankController::checkSendGetRank() {
    const auto now = static_cast<int64_t>(app().clock().now());
    // A refused call leaves the time alone, so repeated calls do not prolong the pause. After a
    // request at 100, one at 105 is refused and one at 106 is accepted.
    if (now - _lastRequest <= kRequestPause) return false;
    _lastRequest = now;
    return true;
}

void BaseRankController::addPrizeNode(Node& tooltip, Node* cell) {
    _tooltips.push_back({&tooltip, cell});
    if (cell) cell->setZOrder(kLiftedCell);
}

void BaseRankController::hideOtherPrizeNode() {
    // The list is emptied before the walk, so a later call does not touch the same tooltips again.
    for (const auto& [tooltip, cell] : std::exchange(_tooltips, {})) {
        if (cell) cell->setZOrder(0);
        if (!tooltip) continue;
        tooltip->setVisible(false);
        tooltip->stopActions();
    }
}

}
