/*
 * Holds the pass record and turns it into prize states, requests and popups. A reply to a collect
 * request brings a status, which goes through setLaborDayPassData() like any other update; there,
 * growth of the waiting lists is noticed, the fields are taken over and the events are sent. The
 * new-reward flag is raised on such growth and lowered through its setter.
 */
#include "src/Systems/ActComps/LaborDay/LaborDayPass.h"

#include "src/Controllers/Reward/CommonReward.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr char kCollectLaborLevel[] = "collect_labor_day_pass_prize";
constexpr char kCollectLaborChests[] = "collect_labor_day_pass_chest_prize";
// Searched as text, so a source such as "3" is found in it; "7" is left out and has a popup of its
// own.
constexpr std::string_view kLobbyTokenSources = "1,2,3,4,5,6,8";
constexpr std::string_view kSlotTokenSource = "7";

}

void LaborDayPass::load() {
    systems().addRoutes({
        {kCollectLaborLevel, [this](const Value& reply) { collectLaborDayPassPrize(reply); }},
        {kCollectLaborChests, [this](const Value& reply) { collectLaborDayPassChestPrize(reply); }},
    });
    // Level prizes are registered as a payment here, while the chest handler pays through
    // collectCommonReward() itself.
    addPlainPayment({kCollectLaborLevel, "prize_info"});
}

void LaborDayPass::setLaborDayPassData(const Value& record) {
    if (!record) return;
    // Compares lengths, and must run before takeFields() overwrites the old lists. Going from one
    // waiting prize to two counts as a new reward; one prize swapped for another does not.
    const auto hasGrown = [&](std::string_view list) { return record[list].size() > _record[list].size(); };
    const bool bringsReward = hasGrown("available_free_prize") || hasGrown("available_high_prize");
    takeFields(record, _record,
               {"mission_config", "current_daily_limit_mission", "daily_limit_mission", "free_prize_config",
                "high_prize_config", "high_prize_target", "free_collected_dict", "high_collected_dict", "unlock_chest",
                "unlock", "available_free_prize", "available_high_prize", "labor_day_token", "all_labor_day_token"});
    if (bringsReward && record.has("token_from")) announceNewReward(record["token_from"].asText());
    activities::pushEvent(EVENTNAMES::LABOR_DAY_MASSION::RELOAD_DATA);
    activities::pushEvent(EVENTNAMES::LABOR_DAY_COLLECTION::UPDATE_MAIN_RED);
}

void LaborDayPass::announceNewReward(std::string_view token_from) {
    // Set for whatever source, so one that opens no popup still marks the pass as having something
    // new.
    _hasNewReward = true;
    if (token_from == kSlotTokenSource)
        activities::openPopup("labor_day_mission_theme_pop", false);
    else if (kLobbyTokenSources.find(token_from) != std::string_view::npos)
        activities::openPopup("labor_day_mission_popup", false, {}, {}, activities::Queue::Front);
}

void LaborDayPass::setLaborDayPassBenefitData(const Value& offer) { keepBlock(offer, _offer); }

int LaborDayPass::getLaborDayPassAvailablePrizeNum() const {
    return static_cast<int>(_record["available_free_prize"].size() + _record["available_high_prize"].size());
}

PassPrize LaborDayPass::prizeOf(int index, PassLane lane) const {
    const std::string track = lane == PassLane::Free ? "free" : "high";
    const Value& reward = _record[track + "_prize_config"][index];
    // Collected is tested first and wins even if the index is still listed as waiting. For index 2
    // on the free track, a 2 in `available_free_prize` then gives Ready, and its absence Locked.
    if (_record[track + "_collected_dict"][index] == 1) return {reward, PassPrizeState::Collected};
    const auto waiting = _record["available_" + track + "_prize"].items();
    const bool waits = std::find(waiting.begin(), waiting.end(), Value(index)) != waiting.end();
    return {reward, waits ? PassPrizeState::Ready : PassPrizeState::Locked};
}

bool LaborDayPass::showLaborDayPass() const {
    return activities::canPlay("labor_day_mission") && activities::isInstalled("labor_day_mission");
}

// ---- Commands ----

void LaborDayPass::onCollectLaborDayPassPrize(bool all, int index, PassLane type) {
    activities::send(kCollectLaborLevel,
                     all ? Value::map({{"collect_all", 1}}) : Value::map({{"index", index}, {"type", type}}));
}

void LaborDayPass::onCollectLaborDayPassChestPrize(int64_t count) {
    activities::send(kCollectLaborChests, Value::map({{"chest_num", count}}));
}

void LaborDayPass::collectLaborDayPassPrize(const Value& reply) {
    setLaborDayPassData(reply["labor_day_pass_status"]);
    // Listeners get a map even for an empty reply, and by then a status in the reply is already
    // stored.
    activities::pushEvent(EVENTNAMES::LABOR_DAY_MASSION::ON_COLLECT_DATA, reply ? reply : Value::map());
}

/// The popup names the sum `prize` and the single chests `total_prize`: the reply's names, crossed. It only shows.
void LaborDayPass::collectLaborDayPassChestPrize(const Value& reply) {
    setLaborDayPassData(reply["labor_day_pass_status"]);
    // The sum is paid whether or not single prizes are listed; its own dialog is muted because the
    // popup below shows it.
    collectCommonReward(reply["total_prize"], {.update_chips = true, .mute_dialog = true});
    if (!reply.has("prize_info")) return;
    activities::openPopup(
        "labor_day_mission_prize", true,
        Value::map({{"prize", reply["total_prize"]}, {"total_prize", reply["prize_info"]}, {"type", "chest_box"}}));
}

}
