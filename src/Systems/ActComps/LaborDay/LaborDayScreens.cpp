// Labor day's popups and its icon beside the reels.

#include "src/Common/TimerCallFunc.h"
#include "src/Common/Views.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/ActComps/Holidays/HolidayPages.h"
#include "src/Systems/ActComps/LaborDay/ActivityComponent_LaborDay.h"

namespace ravo {

namespace {

constexpr char kLaborCollection[] = "labor_day_collection";
constexpr char kLaborMissionsPopup[] = "labor_day_mission_list";

ActivityComponent_LaborDay& laborDay() { return activity<ActivityComponent_LaborDay>(); }

// ---- The collection ----

void fillLaborPoster(PlainPage& page) {
    page.text = {"HOLIDAYS.about_labor_day"};
    page.prize = laborDay().getActivity60007Data()["prize"];
    page.buttons = {plain::button("btn_go", {"COMMON_BUTTON.lets_go"}, [] { laborDay().showLaborMain(); }).closing()};
}

// The closure copies the view, not its characters, so `type` has to be a literal or something else
// that outlives the button.
PlainCall collectSetPrize(std::string_view type, int building = 0) {
    return [type, building] { laborDay().sendCollectLaborDaySetPrize(type, building); };
}

void addPunchInLines(PlainPage& page, const Value& record) {
    // The dot count is 1 while today's punch-in is open, so 0 means this line is done. It would
    // also be 0 without a record, but fillLaborMain() has returned by then.
    page.lines.push_back(holidays::prizeLine({"HOLIDAYS.punch_in"}, {}, record["check_in_prize"],
                                             laborDay().getLaborMainRedCfg().punchIn == 0,
                                             collectSetPrize("check_in_prize")));
    if (!record["check_in_final_prize"]) return;
    page.lines.push_back(holidays::prizeLine(
        {"HOLIDAYS.punch_in_days"}, {record["check_in_days"].asNumber(), record["check_in_target"].asNumber()},
        record["check_in_final_prize"], record["check_in_final_flag"] == 1, collectSetPrize("check_in_final_prize")));
}

/// A building that has grown since the login is lit. Until it is finished its button shows its ranking.
void addBuildingLines(PlainPage& page, const Value& record) {
    // Lists count from 0 and buildings from 1, so place 0 is building 1, the number sent with
    // requests and shown in the headline.
    for (int place = 0; place < static_cast<int>(record["building_target"].size()); ++place) {
        const int building = place + 1;
        const PlainProgress progress{record["building_progress"][place].asNumber(),
                                     record["building_target"][place].asNumber()};
        PlainLine line = holidays::prizeLine({"HOLIDAYS.building_x", {building}}, progress,
                                             record["building_prize"][place], record["building_collected"][place] == 1,
                                             collectSetPrize("building_finish_prize", building));
        // With 3 of 10 now and 2 at login the line is lit and offers the ranking; at 10 of 10 it
        // keeps the collect button that prizeLine() was given.
        line.lit = progress.value > laborDay().getProgressAtLogin()[place].asNumber();
        if (progress.value < progress.target)
            line.button =
                plain::button("btn", {"HOLIDAYS.ranking"}, [building] { laborDay().checkLaborRank(building); });
        page.lines.push_back(std::move(line));
    }
}

void fillLaborMain(PlainPage& page) {
    const Value record = laborDay().getLaborDaySetData();
    if (record.empty()) return;
    if (record["labor_day_guide"].asInt() == 0) {
        page.text = {"HOLIDAYS.about_labor_day"};
        page.buttons = {
            plain::button("btn_guide", {"COMMON_BUTTON.lets_start"}, [] { laborDay().sendSetLaborDayGuide(1); })};
        return;
    }
    addPunchInLines(page, record);
    addBuildingLines(page, record);
    // The link is marked either by the flag of a new reward, which opening the pass clears, or by
    // prizes that still wait, so a look at the pass alone does not unmark it while any are left.
    if (laborDay().pass.showLaborDayPass())
        holidays::addLink(page, "labor_day_mission",
                          laborDay().pass.getLaborDayPassNewReward() || laborDay().getLaborMainRedCfg().pass > 0);
    if (const std::optional<int> stage = laborDay().getLaborDayClubStageIndex())
        holidays::addLink(page, "labor_day_club_" + std::to_string(*stage), laborDay().haveNewLaborChallengeReward());
}

void openLaborMain() {
    // Asks for fresh progress at once and starts the half-hourly poll, which the popup's onClose
    // ends.
    if (activities::canPlay(kLaborCollection)) laborDay().sendGetLaborDayBuildingProgress();
    // Stores how many club stages can be collected as the reached number;
    // haveNewLaborChallengeReward() compares it with the number last shown. Zero is not stored, so
    // a count that drops to none leaves the earlier number in place.
    if (const int reached = laborDay().getLaborMainRedCfg().club; reached > 0)
        laborDay().setNewLaborChallengeReward(reached);
}

// The page only reads the ranking that is held; checkLaborRank() sees to asking for it before it
// opens the popup.
void fillBuildingRanking(PlainPage& page) {
    const int building = smallNumber(page.data["building_idx"]);
    page.headline = {"HOLIDAYS.building_x", {building}};
    holidays::addRanking(page, laborDay().getLaborRankData(building)["ranking"]);
}

Own<Node> makeLaborDayIcon(const Value&) {
    // The count is a function, not a number, so that it can be taken again when UPDATE_MAIN_RED
    // reports a change.
    const auto count = [] { return laborDay().getLaborMainRedCfg().sum(); };
    const auto open = [] { laborDay().showLaborMain(); };
    return festival::makeSideIcon(kLaborCollection, "cards", count, open,
                                  {EVENTNAMES::LABOR_DAY_COLLECTION::UPDATE_MAIN_RED});
}

constexpr ViewClass kLaborDayViews[] = {{kLaborCollection, "LaborDayThemeIcon", makeLaborDayIcon}};

// ---- The pass ----

void fillLaborMissions(PlainPage& page) {
    const Value& missions = laborDay().pass.getLaborDayPassData()["mission_config"];
    int done = 0;
    for (const Value& mission : missions.items()) {
        PlainLine line = festival::missionLine(mission["mission_type"], mission["current"], mission["target"]);
        line.prize = mission["prize"];
        // `done` of a line adds 0 or 1: two finished missions out of five give the text the
        // numbers 2 and 5.
        done += line.done;
        page.lines.push_back(std::move(line));
    }
    page.text = {"HOLIDAYS.missions_today", {done, missions.size()}};
}

/// `unlock_chest` is the number of chests that the tokens beyond the last level have filled.
void fillLaborPass(PlainPage& page) {
    const LaborDayPass& pass = laborDay().pass;
    const Value& record = pass.getLaborDayPassData();
    if (record.empty()) return;
    // The page counts levels from 1 and the pass from 0, hence `level - 1`: collecting level 3
    // sends index 2.
    const holidays::PassPage view{
        .isBought = record["unlock"] == 1,
        .waiting = pass.getLaborDayPassAvailablePrizeNum(),
        .offer = pass.getLaborDayPassBenefitData(),
        .collect = [](int level, PassLane lane) { laborDay().pass.onCollectLaborDayPassPrize(false, level - 1, lane); },
        .collectAll = [] { laborDay().pass.onCollectLaborDayPassPrize(true); }};
    page.text = {"HOLIDAYS.tokens_today",
                 {record["current_daily_limit_mission"].asInt(), record["daily_limit_mission"].asInt()}};
    const auto showMissions = [] { activities::openPopup(kLaborMissionsPopup, true); };
    page.lines.push_back(
        {.text = {"HOLIDAYS.missions"}, .button = plain::button("btn", {"COMMON_BUTTON.go"}, showMissions)});
    // The high track's targets set the number of levels, and both tracks share each target and the
    // token total.
    for (int index = 0; index < static_cast<int>(record["high_prize_target"].size()); ++index)
        view.addLevel(page, index + 1,
                      {record["all_labor_day_token"].asNumber(), record["high_prize_target"][index].asNumber()},
                      pass.prizeOf(index, PassLane::Free), pass.prizeOf(index, PassLane::Paid));
    view.addButtons(page);
    // The number is captured when the page is filled, so the button asks for exactly the chests it
    // names, even if the record changes before the press.
    if (const int64_t chests = record["unlock_chest"].asInt(); chests > 0)
        page.buttons.push_back(plain::button("btn_chests", {"HOLIDAYS.open_chests", {chests}},
                                             [chests] { laborDay().pass.onCollectLaborDayPassChestPrize(chests); }));
}

void fillNewPassPrize(PlainPage& page) {
    const auto open = [] { activities::openPopup("labor_day_mission_popup", false); };
    page.headline = {"PLAIN_POPUP.congratulations"};
    page.text = {"HOLIDAYS.new_pass_prize"};
    page.buttons = {plain::button("btn_go", {"COMMON_BUTTON.get_prizes"}, open).closing()};
}

}

void loadLaborDayScreens() {
    using festival::events;
    using namespace EVENTNAMES::LABOR_DAY_COLLECTION;
    using namespace EVENTNAMES::LABOR_DAY_MASSION;
    addRewardKinds({{.name = "labor_day_token", .icon = "poster/nopack/labor_day_token.png"}});
    Views::getInstance().add(kLaborDayViews);

    addPlainPopups({"labor_day_collection_popup", "labor_day_collection_levelup"}, {.fill = fillLaborPoster});
    // The poll goes on for as long as its group exists, so closing the popup has to clear it.
    // UPDATE_MAIN_BUILDING is how its replies reach the page.
    addPlainPopup(
        {.key = "labor_day_main_popup",
         .activities = {kLaborCollection},
         .fill = fillLaborMain,
         .refreshOn = events({UPDATE_MAIN_BUILDING, UPDATE_MAIN_RED, PUNCH_IN_ANIM, PUNCH_IN_FINAL, HIDE_PRIZE_DIALOG}),
         .onOpen = openLaborMain,
         .onClose = [] { timers().clearGroup(ActivityComponent_LaborDay::kPollGroup); }});
    addPlainPopup({.key = "labor_day_rank_popup", .activities = {kLaborCollection}, .fill = fillBuildingRanking});
    // These rows bring no fill, only a reaction to opening: the stage's reward number then counts
    // as seen, and the main popup's link is unmarked when it is next filled.
    addPlainPopups(
        {"labor_day_club_1_popup", "labor_day_club_2_popup", "labor_day_club_3_popup", "labor_day_club_4_popup"},
        {.onOpen = [] { laborDay().markLaborChallengeRewardShown(); }});
    // RELOAD_DATA follows each pass record that is taken over and ON_COLLECT_DATA each reply for a
    // level prize; both refill the page from the record.
    addPlainPopup({.key = "labor_day_mission_popup",
                   .fill = fillLaborPass,
                   .refreshOn = events({RELOAD_DATA, ON_COLLECT_DATA}),
                   .onOpen = [] { laborDay().pass.setLaborDayPassNewReward(false); }});
    addPlainPopup({.key = kLaborMissionsPopup, .fill = fillLaborMissions, .refreshOn = events({RELOAD_DATA})});
    addPlainPopup({.key = "labor_day_mission_theme_pop", .fill = fillNewPassPrize});
    // The sum has been handed to collectCommonReward() before this popup opens; `prize` here is
    // that sum, not the list of single chests.
    addPlainPopup({.key = "labor_day_mission_prize", .fill = plain::showPrize("prize"), .outlasts = true});
}

}
