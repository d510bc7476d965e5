// Thanksgiving's popups, sidebar icons and notice.

#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Fonts.h"
#include "src/Common/GameScene.h"
#include "src/Common/Music.h"
#include "src/Common/Nodes.h"
#include "src/Common/Views.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/WheelBoard.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Hosts/ActivityTheme/ActivityThemeEntryNode.h"
#include "src/Systems/ActComps/Holidays/HolidayPages.h"
#include "src/Systems/ActComps/ThanksGiving/ActivityComponent_ThanksGiving.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr char kThanksMissionsPopup[] = "thanksgiving_pass_missions";
constexpr char kThanksDrawPopup[] = "thanksgiving_lottery_prize";

ActivityComponent_ThanksGiving& thanksgiving() { return activity<ActivityComponent_ThanksGiving>(); }

// ---- The challenge ----

PlainLine challengeLine(LanguageText text, double progress, const Value& stage, int64_t index) {
    // The callback holds just the index, by value, so it stays usable after the record that
    // `stage` belongs to is gone. A stage without a target counts as 1 point.
    return holidays::prizeLine(std::move(text), {progress, stage["target_point"].asNumber(1)}, stage["prize"],
                               stage["collected"] == 1,
                               [index] { thanksgiving().sendCollectThanksChallengePrize(index); });
}

// Lists the numbered stages first and the endless one last, all against the same progress. Outside
// a slot the multiplier is told as 1, because the record's value depends on a slot's bet.
void fillTurkeyChallenge(PlainPage& page) {
    const Value record = thanksgiving().getThanksGivingThemeChallengeData();
    const double progress = record["progress"].asNumber();
    const int64_t multiplier = inTheme() ? record["multiplier"].asInt() : 1;  // by the slot's bet
    page.text = plain::spinRules(page.activity, {"HOLIDAYS.about_challenge", {multiplier}});
    int64_t index = 0;
    for (const Value& stage : record["prize_map"].items()) {
        // Raised before use, so the first stage is 1. Both the collect request and `curr_idx`
        // count that way; counting from 0 would collect and light the wrong line.
        ++index;
        page.lines.push_back(challengeLine({"PLAIN_POPUP.x_points", {COIN_PARSER(stage["target_point"].asNumber(1))}},
                                           progress, stage, index));
        page.lines.back().lit = record["curr_idx"] == index;
    }
    // The endless stage stands outside `prize_map`, so it sends the index it carries and not its
    // position on the page.
    if (const Value& endless = record["endless_stage"])
        page.lines.push_back(challengeLine({"HOLIDAYS.endless_prize"}, progress, endless, endless["index"].asInt()));
    if (activityCenter().getActivityThemeID(page.activity)) page.buttons = {plain::play()};
}

// True when at least one uncollected stage has been reached. With 250 points, a collected stage at
// 100 and an open one at 200 give true; if the open one stood at 300 the answer would be false.
bool isChallengePrizeDue(const Value& record) {
    const auto isDue = [progress = record["progress"].asNumber()](const Value& stage) {
        return stage["collected"] != 1 && progress >= stage["target_point"].asNumber(1);
    };
    const Value& endless = record["endless_stage"];
    // The endless stage must exist before it is tested: an absent one would read as uncollected
    // with a target of 1, and a single point would make it due.
    return std::ranges::any_of(record["prize_map"].items(), isDue) || (endless && isDue(endless));
}

/// Beside the reels: a prize that waits, else the way to the next stage; and what the bet multiplies the points by.
class InGameBar : public ActivityThemeEntryNode {
public:
    InGameBar() : ActivityThemeEntryNode("thanksgiving_theme", "festival_kit/ui/in_game_bar") {
        // After a spin the challenge is told first, so that `updateNode` reads the record as that
        // call leaves it.
        const auto showSpin = [this] {
            thanksgiving().showNextChallengeProgress();
            updateNode();
        };
        updateOn(EVENTNAMES::THANKSGIVING_THEME_CHALLENGE::THEME_BET_CHANGE);
        updateOn(EVENTNAMES::THANKSGIVING_THEME_CHALLENGE::ON_COLLECT_PRIZE);
        EventCenter::getInstance().registerObjectEvent(EVENTNAMES::THEME::FINISH_SPIN, showSpin, this);
    }
    void onShow() override { updateNode(); }
    void onTouchIcon() override {
        playMusic("game2");
        activityPopups().showActivityDialog(
            activities::firstPlayable({"thanksgiving_theme_1", "thanksgiving_theme_2", "thanksgiving_theme_3"}), 0, {},
            true);
    }
    void updateNode() override {
        const Value record = thanksgiving().getThanksGivingThemeChallengeData();
        // `curr_idx` counts from 1 and the list from 0. Where the list has no such stage, as after
        // the last one, the target comes from the endless stage.
        const Value& next = record["prize_map"][record["curr_idx"].asInt() - 1];
        const double target = (next ? next : record["endless_stage"])["target_point"].asNumber(1);
        const bool isDue = isChallengePrizeDue(record);
        // A due prize fills the bar whichever stage it belongs to, even one before `curr_idx`.
        // Otherwise progress is capped at the target: 300 of 400 gives 75 percent, and 500 of 400
        // gives 100. The default target of 1 keeps a missing one from dividing by 0.
        const double progress = isDue ? target : std::min(record["progress"].asNumber(), target);
        at<ProgressBar>("progress.bar").setPercentage(static_cast<float>(100 * progress / target));
        Label& label = at<Label>("label_pro");
        label.setText(isDue ? LanguageText{"COMMON_BUTTON.collect"}.text()
                            : FONTS::formatByCount4(progress, 4) + "/" + FONTS::formatByCount4(target, 4));
        shrinkLabel(&label, 86, 1);
        at("multiplier").setVisible(record["multiplier"].asInt() > 1);
        at<Label>("multiplier.label").setText("X" + record["multiplier"].asText());
    }
};

constexpr ViewClass kThanksgivingViews[] = {{"thanksgiving_theme", "InGameBar", view<InGameBar>}};

// ---- The lottery ----

const Value& drawnGift() { return thanksgiving().getThanksGivingLotteryData()["disconnection"]["prize"]; }

// Serves the popup of its own and, while a gift waits, the wheel's popup too. Once the record
// holds no gift, the next fill marks the page closed.
void fillDrawnGift(PlainPage& page) {
    holidays::showDrawn(page, drawnGift(), [] { thanksgiving().sendThanksGivingLotteryCollect(); });
    page.closed = !drawnGift();
}

void fillGiftLottery(PlainPage& page) {
    page.addDraw(thanksgiving().getThanksGivingLotteryData()["prize_list"], drawnGift());
    // The waiting gift is looked at before the daily limit, so that a prize already drawn can
    // still be collected. Only with neither of them does the page offer a spin.
    if (drawnGift()) return fillDrawnGift(page);
    if (thanksgiving().isThanksGivingLotteryTodayCollected()) return page.finish(plain::moreTomorrow(page.activity));
    page.text = {"HOLIDAYS.free_draw"};
    page.buttons = {
        plain::button("btn_spin", {"PLAIN_POPUP.spin"}, [] { thanksgiving().sendThanksGivingLotterySpin(); })};
}

// Lobby-entry step that must pass control on: without a gift `next` runs at once, otherwise the
// popup receives it. Dropping it on either path would hold up whatever follows.
void showDrawnGift(const Value&, Once<> next) {
    if (!drawnGift()) return next();
    activities::openPopup(kThanksDrawPopup, false, {}, std::move(next));
}

bool giftLotteryShows() {
    return activities::canPlay(ActivityComponent_ThanksGiving::kLottery) &&
           !thanksgiving().isThanksGivingLotteryTodayCollected();
}

// ---- The pass ----

/// Tokens serve for nothing once the last level is reached.
int countThanksMissions() {
    const ThanksgivingPass& pass = thanksgiving().pass;
    return pass.levels().isFull() ? 0 : pass.missionCounts().all_collect_mission_num;
}

// Without level data the page is left unfilled. Otherwise the missions line comes first, then the
// levels and the buttons, all from the same pass record.
void fillThanksPass(PlainPage& page) {
    const ThanksgivingPass& pass = thanksgiving().pass;
    if (pass.levels().passData.empty()) return;
    const holidays::PassPage view{
        .isBought = pass.getThanksgivingPassUnlock(),
        .waiting = pass.levels().all_collect_prize_num,
        .isFull = pass.levels().isFull(),
        .offer = thanksgiving().getThanksgivingPassBenefitData(),
        .collect = [](int level,
                      PassLane lane) { thanksgiving().pass.onCollectThanksgivingPassPrize(false, level, lane); },
        .collectAll = [] { thanksgiving().pass.onCollectThanksgivingPassPrize(true); }};
    const Value nearest = pass.getThanksgivingPassThemeProgress();
    const auto showMissions = [] { activities::openPopup(kThanksMissionsPopup, true); };
    page.text = holidays::towardsLevel(pass.levels().nextLevel, pass.levels().isFull());
    // At the last level the missions line is left out, as further tokens would buy nothing.
    if (!pass.levels().isFull())
        page.lines.push_back({.text = {"HOLIDAYS.missions"},
                              .progress = {nearest["current"].asNumber(), nearest["target"].asNumber()},
                              .button = plain::button("btn", {"COMMON_BUTTON.go"}, showMissions),
                              .lit = countThanksMissions() > 0});
    view.addLevels(page, pass.levels());
    view.addButtons(page);
}

void fillThanksMissions(PlainPage& page) {
    const ThanksgivingPass& pass = thanksgiving().pass;
    const ThanksgivingPass::MissionCounts& missions = pass.missionCounts();
    // Missions done are the collected ones plus those whose tokens wait: with 3 collected and 2
    // waiting out of 10, the text gets 5 and 10.
    page.text = {"HOLIDAYS.missions_today",
                 {missions.all_finish_mission_num + missions.all_collect_mission_num, missions.all_mission_num}};
    int index = 0;
    for (const Value& mission : pass.getThanksgivingPassData()["mission_config"].items()) {
        // The capture raises the outer counter and keeps its own copy, so the first mission sends
        // 1, the second 2. Capturing the counter by reference would outlive this function.
        const auto collect = [index = ++index] { thanksgiving().pass.onCollectThanksgivingPassTask(index); };
        page.lines.push_back(
            holidays::prizeLine({"HOLIDAYS.spins_for_tokens", {mission[2].asInt(), mission[3].asInt()}},
                                {mission[1].asNumber(), mission[2].asNumber()}, {}, mission[4] == 1, collect));
    }
}

// Stays silent for an empty mission, for one marked `keep_alive`, and once the pass is full.
void tellCompletedMission(const Value& mission) {
    if (!mission.empty() && !mission.has("keep_alive") && !thanksgiving().pass.levels().isFull())
        holidays::showSlotNotice("thanksgiving_pass", "missions", "HOLIDAYS.mission_complete");
}

// The badge adds level prizes and missions to collect: 2 and 3 show 5. On a full pass the missions
// count as 0, which leaves 2.
int countThanksPassNews() { return thanksgiving().pass.levels().all_collect_prize_num + countThanksMissions(); }

}

// Ties the fill functions above to popup keys and to the events that redraw them. Icons, the entry
// handler and the notice are registered here as well, so none of them works before this call.
void loadThanksgivingScreens() {
    using festival::events;
    namespace LOTTERY = EVENTNAMES::THANKSGIVEING_LOTTERY;
    namespace PASS = EVENTNAMES::ThanksgivingPass;
    constexpr const char* kLottery = ActivityComponent_ThanksGiving::kLottery;

    // One fill function serves the three keys; it tells them apart by `page.activity`.
    addPlainPopups({"thanksgiving_theme_1_popup", "thanksgiving_theme_2_popup", "thanksgiving_theme_3_popup"},
                   {.fill = fillTurkeyChallenge,
                    .refreshOn = events({EVENTNAMES::THANKSGIVING_THEME_CHALLENGE::ON_COLLECT_PRIZE,
                                         EVENTNAMES::THANKSGIVING_THEME_CHALLENGE::THEME_BET_CHANGE}),
                    .onOpen = [] { thanksgiving().showNextChallengeProgress(); }});
    addPlainPopup({.key = "thanksgiving_lottery_popup",
                   .fill = fillGiftLottery,
                   .refreshOn = events({LOTTERY::GET_NUM, LOTTERY::COLLECT_PRIZE, LOTTERY::UPDATE_STATUS}),
                   .board = [] { return std::make_unique<WheelBoard>(); }});
    // The same event that redraws the wheel's popup closes this one, since its only content is the
    // gift just collected.
    addPlainPopup({.key = kThanksDrawPopup,
                   .fill = fillDrawnGift,
                   .closeOn = events({LOTTERY::COLLECT_PRIZE}),
                   .outlasts = true});
    addPlainPopup({.key = "thanksgiving_pass_popup",
                   .fill = fillThanksPass,
                   .refreshOn = events({PASS::RELOAD_DATA, PASS::ON_COLLECT_DATA})});
    addPlainPopup({.key = kThanksMissionsPopup, .fill = fillThanksMissions, .refreshOn = events({PASS::RELOAD_DATA})});
    activities::addEnterHandler(kLottery, showDrawnGift);

    Views::getInstance().add(kThanksgivingViews);
    sideIcons().add({.activity = "thanksgiving_pass",
                     .needsBuild = true,
                     .count = countThanksPassNews,
                     .events = {PASS::RELOAD_DATA}});
    // This icon names no events of its own. The COLLECT_PRIZE handler below refreshes it, so that
    // `giftLotteryShows` is asked again and the icon can go once the day's gift is collected.
    sideIcons().add({.activity = kLottery, .shows = giftLotteryShows, .needsBuild = true});
    EventCenter& center = EventCenter::getInstance();
    center.registerEvent(PASS::NEW_MISSION_COLLECT, "Thanksgiving", tellCompletedMission);
    center.registerEvent(LOTTERY::COLLECT_PRIZE, "Thanksgiving", [] { sideIcons().refresh(kLottery); });
}

}
