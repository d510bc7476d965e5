/*
 * Answers questions about one merged record: which steps have prizes, which of those are reached,
 * waiting or collected, and what they add up to. New data enters through merge() alone, and the
 * other methods derive their answers from the record when asked, so no second state has to be kept
 * in step.
 */
#include "src/Systems/ActComps/Spooky/CandleTrack.h"

#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityRecords.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"

#include <algorithm>

namespace ravo {

PrizeLane laneOfType(std::string_view type) { return type == "free" ? PrizeLane::Free : PrizeLane::High; }

// `count` rises by one for each prize block added, however many rewards the block holds.
void MergedPrizes::add(const Value& more) {
    if (!more) return;
    mergeCommonReward(more, prize);
    ++count;
}

int64_t CandleTrack::merge(const Value& record) {
    const bool hadCandles = _record.has("current_candle");
    // This must be read before the merge overwrites it. Going from 5 to 8 candles returns 3;
    // falling from 8 to 2 returns 0, and so does the first record.
    const int64_t before = currentStep();
    mergeBlock(record, _record);
    return hadCandles ? std::max<int64_t>(currentStep() - before, 0) : 0;
}

const Value& CandleTrack::config(PrizeLane lane) const {
    return _record[lane == PrizeLane::Free ? "free_prize_config" : "high_prize_config"];
}

const Value& CandleTrack::available(PrizeLane lane) const {
    return _record[lane == PrizeLane::Free ? "available_free_prize" : "available_high_prize"];
}

// The keys are text and are sorted as numbers, since as text "16" would come before "8". Only
// steps with a free prize are listed.
std::vector<int64_t> CandleTrack::steps() const {
    std::vector<int64_t> steps;
    for (const auto& [key, prize] : config(PrizeLane::Free).fields()) steps.push_back(Value(key).asInt());
    std::ranges::sort(steps);
    return steps;
}

std::optional<int64_t> CandleTrack::lastStep() const {
    const std::vector<int64_t> all = steps();
    return all.empty() ? std::nullopt : std::optional(all.back());
}

// A reached step that no longer waits counts as collected, and the highest one wins. With steps 8,
// 16 and 24, 20 candles and 16 still waiting, the result is 8.
int64_t CandleTrack::lastCollectedStep() const {
    int64_t last = 0;
    for (const int64_t step : steps())
        if (step <= currentStep() && !isAvailable(step, PrizeLane::Free)) last = step;
    return last;
}

LanePrizes CandleTrack::prizesAt(int64_t step) const {
    return {config(PrizeLane::Free)[step], config(PrizeLane::High)[step]};
}

bool CandleTrack::hasAvailablePrize() const {
    return !available(PrizeLane::Free).empty() || !available(PrizeLane::High).empty();
}

bool CandleTrack::isAvailable(int64_t step, PrizeLane lane) const {
    for (const Value& each : available(lane).items())
        if (each == step) return true;
    return false;
}

// The purchase is not checked here, so the high lane can return prizes that collectablePrizes()
// would leave out.
MergedPrizes CandleTrack::availablePrizes(PrizeLane lane) const {
    MergedPrizes merged;
    for (const Value& step : available(lane).items()) merged.add(config(lane)[step.asInt()]);
    return merged;
}

MergedPrizes CandleTrack::collectablePrizes(bool only_need_free) const {
    MergedPrizes merged = availablePrizes(PrizeLane::Free);
    if (only_need_free || !isUnlocked()) return merged;
    for (const Value& step : available(PrizeLane::High).items()) merged.add(prizesAt(step.asInt()).high);
    return merged;
}

std::vector<PlainLine> CandleTrack::lines(const std::function<PlainButton(int64_t, PrizeLane)>& collect) const {
    std::vector<PlainLine> lines;
    for (const int64_t step : steps())
        for (const PrizeLane lane : {PrizeLane::Free, PrizeLane::High}) {
            const Value& prize = config(lane)[step];
            if (!prize) continue;
            const bool isHigh = lane == PrizeLane::High;
            // A reached high prize stays locked until the purchase. Being open is also required
            // for `done`, or a step not yet reached would look collected because it isn't waiting.
            const bool isOpen = step <= currentStep() && (!isHigh || isUnlocked());
            lines.push_back({.text = {isHigh ? "FESTIVAL.x_candles_high" : "FESTIVAL.x_candles", {step}},
                             .prize = prize,
                             .button = collect(step, lane),
                             .done = isOpen && !isAvailable(step, lane),
                             .locked = !isOpen,
                             .lit = isHigh});
        }
    return lines;
}

}
