/*
 * Reads the records of the blast wheels and judges what they owe: the result that waits, its
 * stars, and whether a prize is due. Results count from 1, so a list that counts from 0 has to
 * pass through withResultsFromOne before nextResult reads it. In the checks of the bar and of the
 * big prize a missing `collected` reads as 1, so an incomplete record owes nothing.
 */
#include "src/Systems/ActComps/BlastDeluxe/BlastRules.h"

namespace ravo::blast {

int64_t nextResult(const Value& record) { return record["win_idx"].asInt(record["win_idx_list"][0].asInt()); }

int64_t starsOfResult(const Value& record) {
    const int64_t result = nextResult(record);
    return result > 0 ? record["star_list"][result - 1].asInt() : 0;
}

bool isBarPrizeDue(const Value& record) {
    return record["star"].asInt() >= kBarStars && record["collected"].asInt(1) == 0;
}

bool willFillBar(const Value& record) {
    const int64_t result = nextResult(record);
    if (result <= 0 || !record["star_list"].has(result - 1) || !record.has("star")) return false;
    return record["star"].asInt() + starsOfResult(record) >= kBarStars && record["collected"].asInt(1) == 0;
}

std::optional<int> nextStarTarget(const Value& multi) {
    const int64_t taken = multi["star_collected"].asInt();
    // `star_collected` is the index of the next target: 1 gives 5 stars, and 3 is past the end.
    if (taken < 0 || taken >= std::ssize(kMultiStarTargets)) return std::nullopt;
    return kMultiStarTargets[taken];
}

bool isStarPrizeDue(const Value& multi) {
    const std::optional<int> target = nextStarTarget(multi);
    return target && multi["star"].asInt() >= *target;
}

bool isBigPrizeDue(const Value& pickGame) {
    return pickGame["collected"].asInt(1) == 0 && pickGame.has("star") && pickGame["star"] == pickGame["star_target"];
}

Value withResultsFromOne(Value multi) {
    if (!multi.has("win_idx_list")) return multi;
    Value results = Value::list();
    for (const Value& result : multi["win_idx_list"].items()) results.push(result.asNumber() + 1);
    return multi.set("win_idx_list", results);
}

void settleResult(Value& record) {
    if (!record.has("win_idx")) return;
    // The stars are added before win_idx is erased, because starsOfResult needs it: 8 stars and a
    // result worth 2 make 10.
    if (record.has("star")) record.set("star", record["star"].asInt() + starsOfResult(record));
    record.erase("win_idx");
}

}
