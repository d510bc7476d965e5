// The popups and icons of the pinata, the pick-one offer, the road of love, the daily gift and the love tasks.

#include "src/Common/Views.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/Holidays/HolidayPages.h"
#include "src/Systems/ActComps/VersionFestival/ActivityComponent_VersionFestival.h"

#include <algorithm>

namespace ravo {

namespace {

// The side icon is registered under this key and refreshFestivalIcon updates it by the same key,
// so both must go on using this one constant.
constexpr char kFestivalCollection[] = "independence_day_collection";
constexpr int kRoadGuide = 1;

ActivityComponent_VersionFestival& versionFestival() { return activity<ActivityComponent_VersionFestival>(); }

// ---- The pinata, and the way to the other festivals ----

Value pinataRecord(std::string_view key) {
    return activityCenter().getActivityDataById(ActivityComponent_VersionFestival::kIndependenceId, key);
}

void refreshFestivalIcon() { festival::updateSideIcon(kFestivalCollection); }

// Adds up three yes-or-no answers, so the icon shows 0 to 3. A full pinata not yet collected and a
// daily gift that is due, without news from the pass, make 2.
int countFestivalNews() {
    const Value game = pinataRecord("data");
    // Progress may run past the target, hence >= and not ==; once collect_bonus is no longer 0 the
    // pinata stops counting.
    const bool pinataWaits = game["collect_bonus"] == 0 && game["progress"].asNumber() >= game["target"].asNumber();
    const bool passHasNews = activities::canPlay("valentine_pass") && versionFestival().pass.needShowValentinePassRed();
    return pinataWaits + passHasNews + versionFestival().isValentinesDailyNotCollected();
}

// Puts the pinata's prize line first, if there is a pinata record, and then the links to the other
// festivals, each with its own red mark. The links do not depend on the pinata's data.
void fillFestivalCollection(PlainPage& page) {
    page.text = {"PLAIN_POPUP.about_holiday"};
    if (const Value game = pinataRecord("data")) {
        // What was really won replaces the announced prize as soon as there is a record of it.
        const Value won = pinataRecord("pinata_prize")["prize_info"];
        // The request is handed refreshFestivalIcon, because collecting changes the collect_bonus
        // that countFestivalNews reads, and no event of the side icon stands for the pinata.
        page.lines.push_back(holidays::prizeLine(
            {"HOLIDAYS.pinata"}, {game["progress"].asNumber(), game["target"].asNumber()}, won ? won : game["prize"],
            game["collect_bonus"] == 1, [] { versionFestival().reqCollectIndependenceGame(refreshFestivalIcon); }));
    }
    holidays::addLink(page, "valentine_pass", versionFestival().pass.needShowValentinePassRed());
    holidays::addLink(page, "road_of_love", versionFestival().canShow60040RedDot(),
                      [] { versionFestival().show60040Dialog({}, true); });
    holidays::addLink(page, "daily_gift", versionFestival().isValentinesDailyNotCollected());
    holidays::addLink(page, "love_task", versionFestival().loveTask.hasRedNode60042(),
                      [] { versionFestival().loveTask.show60042Dialog(0, {}, true); });
    // Asked last, when the prize line and all links are on the page; asked earlier, it would judge
    // an unfinished list.
    if (page.hasAllDone()) page.finish();
}

void fillPickOne(PlainPage& page) {
    page.closed = versionFestival().getActivity60033HavePurchased();
    page.text = {"PLAIN_POPUP.pick_one"};
    // Raised before it is used, so the first offer is number 1.
    int number = 0;
    for (const Value& offer : versionFestival().getActivity60033ItemData()["item_list"].items())
        page.lines.push_back({.text = {"HOLIDAYS.offer_x", {++number}}, .prize = offer, .button = plain::buy(offer)});
}

// ---- The road of love ----

void fillRoadOfLove(PlainPage& page) {
    // The page has three stages: nothing without a record, the guide until it has been started,
    // and then the levels.
    const Value& record = versionFestival().getActivity60040Data();
    if (record.empty()) return;
    // Reads the field "guide_1". Until it is 1 the page holds only the introduction and its start
    // button, and the return keeps the levels off it.
    if (record["guide_" + std::to_string(kRoadGuide)] != 1) {
        const auto start = [] { versionFestival().sendGuideValentineMinigame(kRoadGuide); };
        page.text = {"HOLIDAYS.about_road"};
        page.buttons = {plain::button("btn_guide", {"COMMON_BUTTON.lets_start"}, start)};
        return;
    }
    // Levels count from 1 and the lists from 0, so level 3 reads entry 2 of prize_list and of
    // collected.
    for (int level = 1; level <= static_cast<int>(record["prize_list"].size()); ++level) {
        // The level is captured by value, since the button is pressed long after the loop variable
        // is gone.
        const auto collect = [level] { versionFestival().sendCollectValentineMinigame(level, PassLane::Free); };
        page.lines.push_back(holidays::prizeLine({"PLAIN_POPUP.day_x", {level}}, {}, record["prize_list"][level - 1],
                                                 record["collected"][level - 1] == 1, collect));
        // With 2 as the highest open level, level 2 can be collected and level 3 is locked.
        page.lines.back().locked = level > versionFestival().highestOpenLevel();
    }
    // A line is left when the player can still do something with it now: it is neither collected
    // nor locked.
    const auto isLeft = [](const PlainLine& line) { return !line.done && !line.locked; };
    // The order of the two checks matters, because with everything collected no line is left
    // either. Of five levels with two open and both collected, three are locked and not done, so
    // the page ends with the hint at tomorrow.
    if (page.hasAllDone())
        page.finish();
    else if (std::ranges::none_of(page.lines, isLeft))
        page.finish(plain::moreTomorrow(page.activity));
}

// ---- The daily gift ----

const Value& missedBoosterPrize() { return versionFestival().getValentinesDailySignData()["miss_booster_prize"]; }

// Shows the days as choices, then a collect button if something waits, then the booster's offer to
// those who have not bought it. A player without the booster can therefore see both buttons at
// once.
void fillDailyGift(PlainPage& page) {
    const Value& record = versionFestival().getValentinesDailySignData();
    if (record.empty()) return;
    // Day 1 is entry 0 of sign_record, and any value but 0 there counts as signed.
    for (int day = 1; day <= static_cast<int>(record["sign_record"].size()); ++day)
        page.choices.push_back(holidays::dayChoice(day, versionFestival().getValentinesDailyConfigIndex(day),
                                                   record["sign_record"][day - 1] != 0,
                                                   day == versionFestival().getValentinesDailyCurrentDay()));
    const bool isDue = versionFestival().isValentinesDailyNotCollected();
    // Today's gift goes first here; the missed booster prize is offered only when no gift is due.
    // fillBoosterGift does it the other way round.
    const bool isBonus = !isDue && missedBoosterPrize();
    const bool isBought = versionFestival().hasValentinesDailyPurchased();
    if (isDue || isBonus) {
        page.text = {"HOLIDAYS.sign_in"};
        // The flag tells the request which of the two prizes is meant, and is captured as it was
        // when the page was filled.
        page.buttons = {plain::collect([isBonus] { versionFestival().sendCollectValentinesDailyPrize(isBonus); })};
    } else if (isBought) {
        // Only buyers get this ending, as the others still have the booster's offer to see below.
        page.finish(plain::moreTomorrow(page.activity));
    }
    if (isBought) return;
    // The booster's text replaces the sign-in text, while its button is added behind a collect
    // button that may already be there.
    page.text = {"HOLIDAYS.about_gift_booster"};
    page.buttons.push_back(plain::buy(record["pay_item"], {.stays = true}));
}

/// After the booster's purchase: what the days already signed have missed, then today's gift.
void fillBoosterGift(PlainPage& page) {
    const auto isBonus = static_cast<bool>(missedBoosterPrize());
    // The popup is refilled whenever a gift is taken: the missed prize comes first, then today's
    // gift, and when neither waits it closes.
    page.closed = !isBonus && !versionFestival().isValentinesDailyNotCollected();
    if (page.closed) return;
    const Value today =
        versionFestival().getValentinesDailyConfigIndex(versionFestival().getValentinesDailyCurrentDay());
    // The prize shown and the flag sent both hang on isBonus, so the button asks for the very
    // prize on the page.
    holidays::showDrawn(page, isBonus ? missedBoosterPrize() : today,
                        [isBonus] { versionFestival().sendCollectValentinesDailyPrize(isBonus); });
    page.text = {"HOLIDAYS.gift_booster_on"};
}

/// Who has paid for the booster is led to each day's gift.
void showBoostedGift(const Value&, Once<> next) {
    // The entry chain goes on only through next: it is called at once when no gift is due, and
    // otherwise travels with the dialog.
    if (!versionFestival().isValentinesDailyNotCollected()) return next();
    activityPopups().showActivityDialog(ActivityComponent_VersionFestival::kDailyGift, 0, std::move(next));
}

// ---- The love tasks ----

void collectLoveTask(const Value& type) {
    LoveTask& tasks = versionFestival().loveTask;
    // The type is stored first and then read back for the request, so the stored type and the one
    // sent are the same.
    tasks.set60042TaskType(type);
    tasks.collect60042Reward(Value::map({{"task_type", tasks.get60042TaskType()}}));
}

void fillLoveTasks(PlainPage& page) {
    const Value& record = versionFestival().loveTask.get60042Data();
    if (record.empty()) return;
    // Each button keeps its own copy of the task's type, as the loop's reference does not live
    // until the press.
    for (const Value& task : record["task_list"].items())
        page.lines.push_back(holidays::prizeLine({"PLAIN_POPUP.spin_x_times", {task["target"].asInt()}},
                                                 {task["progress"].asNumber(), task["target"].asNumber()},
                                                 task["prize"], task["collected"] == 1,
                                                 [type = task["type"]] { collectLoveTask(type); }));
    if (const int64_t left = versionFestival().loveTask.get60042BoosterTime(); left > 0) {
        // Minutes are rounded up: 61 seconds show as 2 and the last 10 seconds as 1, so a running
        // booster never shows 0. The return keeps a second booster from being offered meanwhile.
        page.text = {"HOLIDAYS.task_booster_on", {(left + 59) / 60}};
        return;
    }
    // It ends with the activity, and brings nothing when the day's tasks are done.
    const int64_t seconds =
        std::min(record["booster_seconds"].asInt(), activityCenter().getActivityLeftTime("love_task"));
    // One task below its target is enough to make the booster worth offering.
    const bool isUseful = std::ranges::any_of(record["task_list"].items(), [](const Value& task) {
        return task["progress"].asNumber() < task["target"].asNumber();
    });
    // Below 60 seconds the division for the text would give 0 minutes. It rounds down, unlike the
    // running time above: 119 seconds are offered as 1 minute.
    if (seconds < 60 || !isUseful) return;
    const auto buy = [] {
        versionFestival().loveTask.sendBuy60042Booster(Value::map({{"type", "valentine_task_booster"}}));
    };
    page.text = {"HOLIDAYS.about_task_booster", {seconds / 60}};
    page.buttons = {plain::emeralds("btn_booster", record["booster_chips"], buy)};
}

// The mark has to change before the event goes out, because the icon counts anew on that event and
// reads the mark.
void markLoveTasksSeen() {
    versionFestival().loveTask.setRedNode60042();
    activities::pushEvent(EVENTNAMES::LOVE_TASK::REFRESH_RED_NODE);
}

int64_t countLoveTaskNews() {
    int64_t waiting = 0;
    for (const Value& task : versionFestival().loveTask.get60042Data()["task_list"].items())
        waiting += task["collected"] == 0 && task["progress"].asNumber() >= task["target"].asNumber();
    // The mark lifts the count to at least 1 but is not added: two waiting prizes with the mark
    // give 2, no prize with the mark gives 1.
    return std::max<int64_t>(waiting, versionFestival().loveTask.hasRedNode60042());
}

Own<Node> makeLoveTaskIcon(const Value&) {
    using namespace EVENTNAMES::LOVE_TASK;
    const auto open = [] { versionFestival().loveTask.show60042Dialog(0, {}, true); };
    // The events listed are those after which countLoveTaskNews may give another number.
    return festival::makeSideIcon("love_task", "heart", countLoveTaskNews, open,
                                  {REFRESH_RED_NODE, SYNC, ON_BATCH_SPIN, COLLECT_REWARD});
}

constexpr ViewClass kLoveTaskViews[] = {{"love_task", "LoveTaskThemeIcon", makeLoveTaskIcon}};

}

void loadVersionFestivalScreens() {
    using festival::events;
    constexpr std::string_view kGiftTaken = EVENTNAMES::VALENTINES_DAILY_GIFT::COLLECT_PRIZE;
    // Refreshing on close brings the icon up to date with whatever was collected or opened from
    // the page.
    addPlainPopup(
        {.key = "independence_day_collection_popup", .fill = fillFestivalCollection, .onClose = refreshFestivalIcon});
    addPlainPopup({.key = "pick_one_promotion_popup", .fill = fillPickOne});
    addPlainPopup({.key = "road_of_love_popup",
                   .fill = fillRoadOfLove,
                   .refreshOn = events({EVENTNAMES::ROAD_OF_LOVE::COLLECT_PRIZE})});
    addPlainPopup({.key = "daily_gift_popup", .fill = fillDailyGift, .refreshOn = events({kGiftTaken})});
    addPlainPopup(
        {.key = "daily_gift_collect", .fill = fillBoosterGift, .refreshOn = events({kGiftTaken}), .outlasts = true});
    activities::addEnterHandler(ActivityComponent_VersionFestival::kDailyGift, showBoostedGift);
    // Both keys share one page, so opening either of them marks the tasks as seen.
    addPlainPopups({"love_task_popup", "love_task_levelup"},
                   {.fill = fillLoveTasks,
                    .refreshOn = events({EVENTNAMES::LOVE_TASK::BUY_BOOSTER, EVENTNAMES::LOVE_TASK::COLLECT_REWARD}),
                    .onOpen = markLoveTasksSeen});

    Views::getInstance().add(kLoveTaskViews);
    // These events cover the pass and the daily gift; the pinata reaches the icon through
    // refreshFestivalIcon.
    sideIcons().add({.activity = kFestivalCollection,
                     .count = countFestivalNews,
                     .events = {EVENTNAMES::VALENTINE_PASS::RELOAD_DATA, kGiftTaken}});
}

}
