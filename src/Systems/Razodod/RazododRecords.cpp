/*
 * Turns the server's blocks into typed records, so that the rest of the challenge need not deal
 * with raw values. `readBCSeason` and `readBCRanking` are the entry points, and the helpers above
 * them read one mission, reward, season result or rank row. Missing fields get defaults, while
 * records that may be absent as a whole stay empty optionals. Prizes, games and offers are passed
 * on as raw values.
 */
#include "src/Systems/Razodod/RazododRecords.h"

#include "src/Model/ReplyFields.h"

namespace ravo {

namespace {

// A block without a type is an empty slot. A missing `current` takes the progress, and a missing
// `origin_exp` takes `exp`: with exp 50 alone, both become 50.
std::optional<BCMissionState> readMission(const Value& mission) {
    if (!mission.has("type")) return std::nullopt;
    const double exp = amount(mission["exp"]);
    return BCMissionState{.type = smallNumber(mission["type"]),
                          .theme_id = smallNumber(mission["theme_id"]),
                          .progress = amount(mission["progress"]),
                          .target = amount(mission["target"]),
                          .current = amount(mission["current"], amount(mission["progress"])),
                          .min_bet = amount(mission["min_bet"]),
                          .exp = exp,
                          .origin_exp = amount(mission["origin_exp"], exp),
                          .grade = smallNumber(mission["grade"]),
                          .equal_chip = amount(mission["equal_chip"])};
}

BCRewardItem readReward(const Value& reward) {
    BCRewardItem item;
    item.exp = amount(reward["exp"]);
    item.collected = isOn(reward["collected"]);
    item.coins = amount(reward["details"]["coins"]);
    if (const Value& game = reward["details"]["bonus_game"]) {
        // Types above 2 are capped to the last known game, so 5 is read as ReachTheTop and the
        // cast does not leave the enum at its upper end.
        const auto type = static_cast<BCGameType>(std::min(smallNumber(game["type"]), 2));
        item.bonus_game = {type, smallNumber(game["pick_count"], smallNumber(game["removal_chances"]))};
    }
    return item;
}

BCSeasonFinishData readFinish(const Value& finish) {
    return {.season = smallNumber(finish["season"]),
            .level = smallNumber(finish["level"]),
            .rank_placing = smallNumber(finish["rank_placing"], -1, -1),
            .prize = finish["prize"],
            .exp_inheritance_table = amounts(finish["exp_inheritance_table"])};
}

BCRankRow readRankRow(const Value& row) {
    // Placings count from 0 and the medals take 0 to 2, so a row without a placing lands just
    // behind them instead of in first place.
    constexpr int kWithoutMedal = 3;
    return {.placing = smallNumber(row["placing"], kWithoutMedal),
            .score = amount(row["score"]),
            .facebook_name = row["facebook_name"].asText(),
            .head_id = row["head_id"].asText(),
            .facebook_id = row["facebook_id"].asText(),
            .user_icon_id = row["user_icon_id"].asText()};
}

}

bool BCRankRow::isSamePlayer(const BCRankRow& other) const {
    // Pictures and ids are left out of the comparison. The same person with a new score counts as
    // different.
    return placing == other.placing && score == other.score && facebook_name == other.facebook_name;
}

BCSeason readBCSeason(const Value& block) {
    BCSeason read;
    read.closed = isOn(block["closed"]);
    read.season = smallNumber(block["season"], 1, 1);
    read.endsAt = amount(block["season_end"]);
    read.missionsResetAt = amount(block["mission_reset"]);
    read.boosterEndsAt = amount(block["booster_end"]);
    read.jackpotAt = amount(block["jackpot_at"]);
    read.exp = amount(block["exp"]);
    read.levelExp = amounts(block["level_exp"]);
    // Reads seven slots, for the missions before the premium one. Empty slots are kept as well,
    // because a mission is found at its index - 1; skipping one would shift those behind it.
    for (int i = 0; i < kBCPremiumIndex; ++i) read.missions.push_back(readMission(block["missions"][i]));
    if (const Value& premium = block["premium"])
        read.premium = {premium["prize"], isOn(premium["locked"]), isOn(premium["can_unlock"])};
    read.challenge = {amount(block["challenge"]["count"]), amount(block["challenge"]["target"])};
    for (const Value& level : block["rewards"].items()) {
        // Added before its rewards are read, so that a level without rewards still holds its place
        // and level 3 stays at position 2.
        read.rewards.emplace_back();
        for (const Value& reward : level.items()) read.rewards.back().push_back(readReward(reward));
    }
    if (block.has("finish")) read.finish = readFinish(block["finish"]);
    // A ratio of 1 leaves amounts unchanged when multiplied, unlike a default of 0.
    read.preSaleRatio = amount(block["pre_sale_ratio"], 1);
    read.averageBet = amount(block["avg_bet"], 1);
    read.games = block["games"];
    read.clubBooster = block["club_booster"];
    read.boosterOffer = block["booster_offer"];
    return read;
}

BCRanking readBCRanking(const Value& reply) {
    BCRanking read;
    for (const Value& row : reply["ranks"].items()) read.rows.push_back(readRankRow(row));
    // Without a placing the player has no row of their own, and `self` stays empty.
    if (reply["self"].has("placing")) read.self = readRankRow(reply["self"]);
    for (const Value& band : reply["bands"].items()) read.bands.push_back({amount(band["coins"]), band["prize"]});
    for (const Value& past : reply["hall_of_fame"].items())
        read.hallOfFame.push_back({smallNumber(past[0], 1), smallNumber(past[1], 1000)});
    return read;
}

}
