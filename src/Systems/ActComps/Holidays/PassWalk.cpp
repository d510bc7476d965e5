/*
 * Works out a pass's levels from its record in a single walk from the first level to the last.
 * Each step compares the tokens with the level's target, settles the state of both prizes, merges
 * the waiting ones into one reward and notes the first level worth showing. The three lists are
 * filled together and stay parallel.
 */
#include "src/Systems/ActComps/Holidays/PassWalk.h"

#include "src/Controllers/Reward/CommonReward.h"

namespace ravo {

namespace {

PassPrizeState passPrizeState(bool isReached, const Value& flag) {
    if (isReached && flag == 0) return PassPrizeState::Ready;
    return isReached && flag == 1 ? PassPrizeState::Collected : PassPrizeState::Locked;
}

// From 100 to 200, 150 tokens give 50, 250 give 150 and 50 give -50. Equal targets are handled
// first, to avoid dividing by zero.
double percentOfSpan(double tokens, double from, double to) {
    if (to == from) return tokens >= to ? 100 : 0;
    return (tokens - from) / (to - from) * 100;
}

}

void PassWalk::rebuild(const Value& record, size_t leastFreeFields) {
    *this = {.nextLevel = nextLevel};
    // A record without these lists leaves an empty walk, with only nextLevel kept.
    if (!record.has("target_list") || !record.has("high_prize_config") || !record.has("free_prize_config")) return;

    const double tokens = record["all_token"].asNumber();
    const int levels = static_cast<int>(record["target_list"].size());
    double previous = 0;
    for (int level = 1; level <= levels; ++level) {
        const int place = level - 1;
        const double target = record["target_list"][place].asNumber();
        const bool isReached = tokens >= target;
        if (isReached && nextLevel < levels) nextLevel = level + 1;

        const double percent = percentOfSpan(tokens, previous, target);
        const PassPrize high{record["high_prize_config"][place],
                             passPrizeState(isReached, record["high_collected_dict"][place])};
        const PassPrize free{record["free_prize_config"][place],
                             passPrizeState(isReached, record["free_collected_dict"][place])};
        // A paid prize counts as waiting only once the pass is unlocked, though its state is Ready
        // before that.
        const bool highWaits = high.state == PassPrizeState::Ready && record["unlock"] == 1;
        const bool freeWaits = free.state == PassPrizeState::Ready && free.reward.size() >= leastFreeFields;
        if (highWaits) mergeCommonReward(high.reward, all_collect_prize);
        if (freeWaits) mergeCommonReward(free.reward, all_collect_prize);
        all_collect_prize_num += highWaits + freeWaits;
        if (show_pass_number == 0 && (percent < 100 || highWaits || freeWaits)) show_pass_number = level;

        passData.push_back({level, percent, tokens, target});
        highPrizeData.push_back(high);
        freePrizeData.push_back(free);
        previous = target;
    }
}

}
