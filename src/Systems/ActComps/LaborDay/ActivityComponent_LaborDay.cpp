/*
 * Runs the labor day event on the client: it stores what the server says about punch-ins,
 * buildings and club stages, sends the requests, and tells open screens by events that something
 * changed. setData() spreads an update over the set record, the pass and the warm-up. Collecting a
 * prize and asking for a ranking each leave a note in the state, which the reply handler compares
 * with the reply, so one of each is tracked at a time. The building poll renews only the progress
 * within the set record. Ranking request times and the club's reward numbers are kept on the
 * device.
 */
#include "src/Systems/ActComps/LaborDay/ActivityComponent_LaborDay.h"

#include "engine/base/Log.h"
#include "src/Absent/CashClubController.h"
#include "src/Common/RavoState.h"
#include "src/Common/Reports.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

namespace COLLECTION = EVENTNAMES::LABOR_DAY_COLLECTION;

constexpr std::string_view kGetBuildings = "get_labor_day_building_progress";
constexpr std::string_view kCollectSetPrize = "collect_labor_day_set_prize";
constexpr std::string_view kGetBuildingRanking = "get_labor_day_ranking_list";
constexpr std::string_view kSetLaborGuide = "set_labor_day_guide";
constexpr double kBuildingPollInterval = 1800;
constexpr int64_t kBuildingRankingInterval = 10;
constexpr int kClubStages = 4;

std::string rankingAskedKey(int building) { return "get_labor_day_ranking_list_ts" + std::to_string(building); }
std::string clubRewardKey(int stage) { return "set_new_labor_challenge_reward" + std::to_string(stage); }
std::string clubRewardShownKey(int stage) { return "set_new_labor_challenge_reward_show" + std::to_string(stage); }

void showBuildingRanking(int building) {
    activities::openPopup("labor_day_rank_popup", true, Value::map({{"building_idx", building}}));
}

// Reports a mismatch and nothing more: the caller goes on with the type it remembered. In debug
// mode the message only goes to the log.
void reportWrongPrizeType() {
    if (state().appDebugMode) return log::debug("error: data_type can not mate");
    libDebug::reportClientError(REPORT_CLIENT_ERROR::DATA_ERROR,
                                Value::map({{"msg", "collect_labor_day_set_prize data_type error"}}));
}

// The type's own event comes first, then the red dots, and the prize dialog is hidden last. A type
// not named here gets just the last two.
void announceSetPrize(std::string_view type) {
    if (type == "check_in_prize") activities::pushEvent(COLLECTION::PUNCH_IN_ANIM);
    if (type == "check_in_final_prize") activities::pushEvent(COLLECTION::PUNCH_IN_FINAL);
    if (type == "building_finish_prize")
        activities::pushEvent(COLLECTION::UPDATE_MAIN_BUILDING, Value::map({{"need_guide", true}}));
    activities::pushEvent(COLLECTION::UPDATE_MAIN_RED);
    activities::pushEvent(COLLECTION::HIDE_PRIZE_DIALOG);
}

}

ActivityComponent& components::LaborDay() { return activity<ActivityComponent_LaborDay>(); }

void ActivityComponent_LaborDay::load() {
    route(kGetBuildings, &ActivityComponent_LaborDay::onSendGetLaborDayBuildingProgress);
    route(kCollectSetPrize, &ActivityComponent_LaborDay::onCollectLaborDaySetPrize);
    route(kGetBuildingRanking, &ActivityComponent_LaborDay::onSendGetLaborDayRankingList);
    route(kSetLaborGuide, &ActivityComponent_LaborDay::onSendSetLaborDayGuide);
    pass.load();
    loadLaborDayScreens();
}

void ActivityComponent_LaborDay::reset() {
    _state = {};
    // Assigning keeps the pass at the same address, which the reply handlers from
    // LaborDayPass::load() hold.
    pass = {};
}

void ActivityComponent_LaborDay::setData(const Value& data, std::string_view from) {
    // The set record goes first, because the pass pushes UPDATE_MAIN_RED and the red dots count as
    // zero without that record.
    setLaborDaySetData(data["labor_day_set_status"], from);
    pass.setLaborDayPassData(data["labor_day_pass_status"]);
    pass.setLaborDayPassBenefitData(data["store_info"]["labor_day_pass_upgrade_item"]);
    setActivity60007Data(data["labor_day_warm_up"]);
}

// ---- The collection ----

void ActivityComponent_LaborDay::setLaborDaySetData(const Value& record, std::string_view from) {
    if (!keepBlock(record, _state.laborDaySetData)) return;
    // Only a login renews this copy of the progress, so later growth of a building can be measured
    // against it.
    if (from == FROM::LOGIN) keepBlock(record["building_progress"], _state.laborDayBuildingProgress);
    if (from == FROM::KEEP_ALIVE) activities::pushEvent(COLLECTION::UPDATE_MAIN_RED);
}

ActivityComponent_LaborDay::RedDots ActivityComponent_LaborDay::getLaborMainRedCfg() const {
    if (!_state.laborDaySetData) return {};
    // punchIn is 1 while today's punch-in is open. With that, two waiting pass prizes and one
    // collectable club stage, sum() gives 4.
    RedDots dots{.punchIn = _state.laborDaySetData["today_check_in_flag"].asInt() == 0,
                 .pass = pass.getLaborDayPassAvailablePrizeNum()};
    for (int stage = 1; stage <= kCountedClubStages; ++stage)
        dots.club += CashClubController::getInstance().isChallengeStageCollectable(stage);
    return dots;
}

void ActivityComponent_LaborDay::showLaborMain() const {
    if (activities::canPlay("labor_day_collection")) activities::openPopup("labor_day_main_popup", true);
}

void ActivityComponent_LaborDay::sendGetLaborDayBuildingProgress() {
    const auto again = [this] { sendGetLaborDayBuildingProgress(); };
    // Clearing the group first leaves one timer however often this is called; a second call merely
    // starts the half hour anew.
    timers().clearGroup(kPollGroup);
    timers().addCallFunc("poll", kBuildingPollInterval, again, kPollGroup, this);
    activities::ask(kGetBuildings);
}

void ActivityComponent_LaborDay::onSendGetLaborDayBuildingProgress(const Value& reply) {
    // A reply is dropped if the kept record has no progress to replace. The copy from the login
    // stays as it was.
    if (!reply.has("building_progress") || !_state.laborDaySetData.has("building_progress")) return;
    _state.laborDaySetData.set("building_progress", reply["building_progress"]);
    activities::pushEvent(COLLECTION::UPDATE_MAIN_BUILDING);
}

void ActivityComponent_LaborDay::sendCollectLaborDaySetPrize(std::string_view prize_type, int building) {
    _state.collect_type_labor = prize_type;
    Value payload = Value::map({{"collect_type", prize_type}});
    // 0 stands for a prize that belongs to no building, and the key is then left out.
    if (building != 0) payload.set("building_idx", building);
    activities::send(kCollectSetPrize, std::move(payload));
}

void ActivityComponent_LaborDay::onCollectLaborDaySetPrize(const Value& reply) {
    if (!reply) return;
    // Takes the type and clears the note at once. The callback below works on its own copy, since
    // the state may hold the next request's type by the time it runs.
    const std::string type = std::exchange(_state.collect_type_labor, {});
    if (reply["collect_type"].text() != type) reportWrongPrizeType();
    setLaborDaySetData(reply["labor_day_set_status"]);
    // Its tokens may reach a level of the pass, whose popup is then queued: that waits for this prize.
    popups().setShowKey(kCollectSetPrize);
    collectCommonReward(reply["prize_info"], {.update_chips = true}, [type] {
        announceSetPrize(type);
        popups().setHideKey(kCollectSetPrize);
    });
}

void ActivityComponent_LaborDay::sendSetLaborDayGuide(int position) {
    activities::send(kSetLaborGuide, Value::map({{"guide", position}}));
}

void ActivityComponent_LaborDay::onSendSetLaborDayGuide(const Value& reply) {
    if (const Value& guide = reply["labor_day_guide"]) _state.laborDaySetData.set("labor_day_guide", guide);
}

// ---- Rankings ----

void ActivityComponent_LaborDay::checkLaborRank(int building) {
    const int64_t now = serverSeconds();
    // Asked at second 100, a ranking is shown from memory up to 110 and asked for again from 111.
    // Without data for the building the age does not matter.
    const bool isOld = now - libMM::getIntegerForKey(rankingAskedKey(building)) > kBuildingRankingInterval;
    if (!getLaborRankData(building) || isOld)
        sendGetLaborDayRankingList(building, now);
    else
        showBuildingRanking(building);
}

void ActivityComponent_LaborDay::sendGetLaborDayRankingList(int building, int64_t now) {
    libMM::setIntegerForKey(rankingAskedKey(building), now);
    _state.labor_building_idx = building;
    activities::send(kGetBuildingRanking, Value::map({{"building_idx", building}}));
}

/// The reply to an earlier request leaves the latest one pending.
void ActivityComponent_LaborDay::onSendGetLaborDayRankingList(const Value& reply) {
    const std::optional<int> building = _state.labor_building_idx;
    if (!building || reply["building_idx"] != *building) return;
    _state.labor_rank_ls.set(std::to_string(*building), reply);
    // Clearing the note makes a repeated reply fall out at the check above, so the popup is not
    // opened twice for one request.
    _state.labor_building_idx.reset();
    showBuildingRanking(*building);
}

// ---- The club's challenge ----

std::optional<int> ActivityComponent_LaborDay::getLaborDayClubStageIndex() const {
    for (int stage = 1; stage <= kClubStages; ++stage)
        if (activities::canPlay("labor_day_club_" + std::to_string(stage))) return stage;
    return std::nullopt;
}

bool ActivityComponent_LaborDay::haveNewLaborChallengeReward() const {
    const std::optional<int> stage = getLaborDayClubStageIndex();
    // Both numbers live under keys of the stage itself: reached 2 and shown 1 means new, 2 against
    // 2 does not.
    return stage &&
           libMM::getIntegerForKey(clubRewardKey(*stage)) > libMM::getIntegerForKey(clubRewardShownKey(*stage));
}

bool ActivityComponent_LaborDay::setNewLaborChallengeReward(int64_t index) const {
    const std::optional<int> stage = getLaborDayClubStageIndex();
    if (stage) libMM::setIntegerForKey(clubRewardKey(*stage), index);
    return stage.has_value();
}

bool ActivityComponent_LaborDay::setNewLaborChallengeRewardShow(int64_t index) const {
    const std::optional<int> stage = getLaborDayClubStageIndex();
    if (stage) libMM::setIntegerForKey(clubRewardShownKey(*stage), index);
    return stage.has_value();
}

void ActivityComponent_LaborDay::markLaborChallengeRewardShown() const {
    // Copies the reached number to the shown one, which turns haveNewLaborChallengeReward() false
    // until a higher number is stored.
    if (const std::optional<int> stage = getLaborDayClubStageIndex())
        setNewLaborChallengeRewardShow(libMM::getIntegerForKey(clubRewardKey(*stage)));
}

}
