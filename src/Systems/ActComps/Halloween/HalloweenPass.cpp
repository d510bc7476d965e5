/*
 * Works out from the thriller and the target list how many levels are reached, and from that which
 * prizes are locked, ready or collected. A full record comes in through setHalloweenPassData,
 * while a batch_spin reply only moves the thriller. Both end in findSpan, because prizeOf, the
 * count of waiting prizes and the next-level info read _span and would lag behind a changed
 * _record without it.
 */
#include "src/Systems/ActComps/Halloween/HalloweenPass.h"

#include "src/Controllers/SystemController.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr char kCollectHauntLevel[] = "collect_halloween_pass";
constexpr char kCollectHauntLevels[] = "collect_halloween_pass_all";

}

void HalloweenPass::load() {
    for (const char* command : {kCollectHauntLevel, kCollectHauntLevels}) {
        systems().addRoutes({{command, [this](const Value& data) { onCollectHalloweenPass(data); }}});
        addPlainPayment({command, "prize_info"});
    }
    systems().addRoutes(
        {{"batch_spin", [this](const Value& spin) { updateHalloweenPassThriller(spin["halloween_pass_thriller"]); }}});
}

HalloweenPass::Span HalloweenPass::findSpan(int firstLevel) const {
    const Value& targets = _record["target_list"];
    const int levels = static_cast<int>(targets.size());
    const double thriller = _record["thriller"].asNumber();
    const auto targetOf = [&](int level) { return targets[level - 1].asNumber(); };
    // Finds the first target above the thriller, so the targets must ascend, and a target that is
    // met exactly counts as reached. With targets 10, 30 and 60, a thriller of 30 gives stage 2
    // and the span 30 to 60; 75 falls through to stage 3 with the same span.
    for (int level = firstLevel; level <= levels; ++level)
        if (targetOf(level) > thriller) return {level - 1, targetOf(level - 1), targetOf(level)};
    return {levels, targetOf(levels - 1), targetOf(levels)};
}

void HalloweenPass::setHalloweenPassData(const Value& data) {
    // Has to be read before keepBlock replaces the record, since it is what shows that the pass
    // has just been bought.
    const Value last_pay = _record["pay"];
    if (!keepBlock(data, _record)) return;
    _record.set("last_pay", last_pay);
    _span = findSpan(1);
}

void HalloweenPass::updateHalloweenPassThriller(const Value& data) {
    if (!_record.has("target_list") || !data.has("thriller")) return;
    _record.set("thriller", data["thriller"]);
    // Resumes at the stage already reached instead of walking the track again; max starts a player
    // without a level at 1. A fall of more than one level would only be noticed by a full record.
    _span = findSpan(std::max(_span.stage, 1));
    activities::pushEvent(EVENTNAMES::HALLOWEEN_PASS::UPDATE_THRILLER);
}

PassPrize HalloweenPass::prizeOf(int level, PassLane lane) const {
    const bool isFree = lane == PassLane::Free;
    const Value& reward = _record[isFree ? "free_reward" : "haunt_pass"][level - 1];
    // Ready says nothing about payment: a paid prize is Ready at a reached level even if the pass
    // is not bought, so callers check `pay` themselves.
    if (level > _span.stage) return {reward, PassPrizeState::Locked};
    const bool isCollected = _record[isFree ? "free_collected" : "haunt_collected"][level - 1] == 1;
    return {reward, isCollected ? PassPrizeState::Collected : PassPrizeState::Ready};
}

int HalloweenPass::getHalloweenPassUncollectCount() const {
    int count = 0;
    for (int level = 1; level <= _span.stage; ++level) {
        count += prizeOf(level, PassLane::Free).state == PassPrizeState::Ready;
        count += _record["pay"] == 1 && prizeOf(level, PassLane::Paid).state == PassPrizeState::Ready;
    }
    return count;
}

std::optional<HalloweenPass::NextInfo> HalloweenPass::getHalloweenPassNextInfo() const {
    if (!_record) return std::nullopt;
    // On a full track the last level stands in for the next one. With targets 10, 30 and 60, a
    // thriller of 40 gives 10 of 30 towards level 3, and 75 gives 45 of 30.
    const bool isFull = _span.stage == static_cast<int>(_record["free_reward"].size());
    const int level = isFull ? _span.stage : _span.stage + 1;
    return NextInfo{.stage = level,
                    .cur_progress = _record["thriller"].asNumber() - _span.min_thriller,
                    .max_progress = _span.max_thriller - _span.min_thriller,
                    .free_reward = prizeOf(level, PassLane::Free).reward,
                    .pass_reward = prizeOf(level, PassLane::Paid).reward,
                    .is_pay = _record["pay"] == 1,
                    .reward_count = getHalloweenPassUncollectCount()};
}

void HalloweenPass::sendCollectHalloweenPass(PassLane prize_type, int idx) {
    activities::send(kCollectHauntLevel, Value::map({{"prize_type", prize_type}, {"idx", idx}}));
}

void HalloweenPass::sendCollectHalloweenPassAll() { activities::send(kCollectHauntLevels); }

void HalloweenPass::onCollectHalloweenPass(const Value& data) {
    setHalloweenPassData(data["halloween_pass_status"]);
    activities::pushEvent(EVENTNAMES::HALLOWEEN_PASS::COLLECT_REWARDS, data);
}

}
