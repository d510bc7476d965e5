// Halloween's popups and sidebar icons.

#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/WheelBoard.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/Halloween/ActivityComponent_Halloween.h"
#include "src/Systems/ActComps/Holidays/HolidayPages.h"

#include <algorithm>

namespace ravo {

namespace {

ActivityComponent_Halloween& halloween() { return activity<ActivityComponent_Halloween>(); }

// Without a record the day is 0, so no gift is announced before the data has come.
bool shadowGiftWaits() {
    const MissShadowSignIn& signIn = halloween().signIn;
    return signIn.getShadowContinuousDay() > 0 && !signIn.isMissShadowTodayCollected();
}

int heldChests() { return halloween().lottery.getHalloweenLotteryNum().value_or(0); }

// The waiting gift adds 1: three pass prizes, a gift and two chests make 6. Finished challenge
// tasks are left out, as they are counted on a sidebar icon of their own.
int countHalloweenNews() {
    return halloween().pass.getHalloweenPassUncollectCount() + shadowGiftWaits() + heldChests();
}

void fillHauntedHouse(PlainPage& page) {
    page.text = {"PLAIN_POPUP.about_holiday"};
    holidays::addLink(page, "halloween_pass", halloween().pass.canCollectHalloweenPass());
    holidays::addLink(page, "halloween_miss_shadow", shadowGiftWaits());
    holidays::addLink(page, "halloween_lottery_draw", heldChests() > 0);
    holidays::addLink(page, "halloween_spin_challenge", halloween().getHalloweenTaskCompleteNum() > 0);
    holidays::addLink(page, "halloween_coupon_blast");
    // The link disappears once the purchase limit is reached, matching the popup, which closes on
    // the same check.
    if (halloween().isHalloweenTokenSaleNotOver()) holidays::addLink(page, "halloween_token_hotdeal");
}

int64_t halloweenTimeLeft() {
    const Value& end = halloween().getActivity60017Data()["end_ts"];
    // Without an end time in the countdown record, the activity's own remaining time is shown.
    return end ? activities::leftUntil(end) : activityCenter().getActivityLeftTime("halloween_collection");
}

bool isLotteryOn() { return activities::canPlay("halloween_lottery_draw"); }
LanguageText whereChestsOpen() { return {isLotteryOn() ? "HOLIDAYS.chests_today" : "HOLIDAYS.chests_later"}; }

void fillMissShadow(PlainPage& page) {
    const MissShadowSignIn& signIn = halloween().signIn;
    // The list of prizes decides how many days are shown; without one the page has no items.
    const int days = static_cast<int>(signIn.getMissShadowPrizeData()["continuous_prize"].size());
    for (int day = 1; day <= days; ++day) {
        Value prize = signIn.getMissShadowRewardByindex(day);
        // The base prize is added to the day's own, so that an item shows all that its day pays.
        mergeCommonReward(signIn.getMissShadowBasePrize(), prize);
        const bool isToday = signIn.shouldShadowItemShowLightByIndex(day);
        // Today's item stays lit after collecting, so being lit can't tell whether it is signed;
        // the waiting gift does. With day 3 lit, days 1 and 2 are signed, day 3 depends on the
        // gift and day 4 is open.
        const bool isSigned = isToday ? !shadowGiftWaits() : signIn.shouldShadowItemShowCollectedBoardByIndex(day);
        page.choices.push_back(holidays::dayChoice(day, prize, isSigned, isToday));
    }
    // With nothing left to collect the page only informs. A running lottery goes first, then the
    // end of the sign-in, and otherwise the promise of another gift tomorrow.
    if (!shadowGiftWaits()) {
        if (isLotteryOn())
            page.text = whereChestsOpen();
        else if (signIn.isLastDayCollectShadowPrize())
            page.text = {"HOLIDAYS.all_collected"};
        else
            page.text = plain::moreTomorrow(page.activity, whereChestsOpen());
        return;
    }
    page.text = {signIn.isShadowFirstDay() ? "HOLIDAYS.sign_in" : "PLAIN_POPUP.day_x",
                 {signIn.getShadowContinuousDay()}};
    page.buttons = {plain::collect([] { halloween().signIn.sendCollectShadowChallengePrize(); })};
}

// ---- The lottery ----

void fillOpenedChests(PlainPage& page) {
    const Value& unseen = halloween().lottery.getHalloweenLotterRewardList();
    Value sum = Value::map();
    // Several chests may have been drawn, and their prizes are shown and collected as one sum.
    for (const Value& prize : unseen.items()) mergeCommonReward(prize, sum);
    holidays::showDrawn(page, sum, [] { halloween().lottery.sendHalloweenLotteryCollect(); });
    // With nothing drawn there is nothing to show, so the page counts as closed.
    page.closed = unseen.empty();
}

void fillHalloweenLottery(PlainPage& page) {
    const HalloweenLottery& lottery = halloween().lottery;
    const double progress = lottery.getHalloweenLotteryProgress().value_or(0);
    const int gained = lottery.getHalloweenLotteryNumChage();
    page.text = {gained > 0 ? "HOLIDAYS.new_chests" : "HOLIDAYS.chests", {heldChests(), gained}};
    // Comes last because it must win over both texts above when no chest is held.
    if (heldChests() == 0) page.text = {"HOLIDAYS.no_chests"};
    int index = 0;
    for (const Value& target : lottery.getHalloweenLotteryData()["target_list"].items()) {
        // The command counts targets from 0 and the getters below count from 1. The capture takes
        // the old value and the increment leaves the new one: for the first target the button
        // sends 0 while the getters are asked for 1.
        const auto collect = [idx = index++] { halloween().lottery.sendCollectHalloweenLotteryTarget(idx); };
        page.lines.push_back(holidays::prizeLine({"HOLIDAYS.find_chests"}, {progress, target.asNumber()},
                                                 lottery.getHalloweenLotteryRewardDataByIndex(index),
                                                 lottery.isHalloweenLotteryTargetCollectedByIndex(index), collect));
    }
    const auto open = [] { halloween().lottery.sendHalloweenLotterySpin(); };
    if (heldChests() > 0) page.buttons = {plain::button("btn_open", {"COMMON_BUTTON.open"}, open)};
    // Added to the open button and not in place of it, as chests may still be held while earlier
    // prizes wait.
    if (!lottery.getHalloweenLotterRewardList().empty())
        page.buttons.push_back(plain::collect([] { halloween().lottery.sendHalloweenLotteryCollect(); }));
}

void showOpenedChests(const Value&, Once<> next) {
    // `next` must be passed on either way, at once or through the popup, or whatever waits behind
    // this handler would not go on.
    if (halloween().lottery.getHalloweenLotterRewardList().empty()) return next();
    activities::openPopup(HalloweenLottery::kChestPopup, false, {}, std::move(next));
}

// ---- The challenge, the pass and the offers ----

void fillSpinChallenge(PlainPage& page) {
    const Value& record = halloween().getHalloweenSpinChallengeData();
    page.text = record["chests"].asInt() > 0 ? whereChestsOpen() : LanguageText{"PLAIN_POPUP.complete_missions"};
    // The string is built here so that the suffix can be appended below, and the button's callback
    // keeps its own copy after the loop has ended.
    for (const std::string type : {"normal", "challenge"}) {
        const Value& task = record[type + "_task"];
        if (!task) continue;
        // A task has no field for being collected, so false stands where a lottery target passes
        // its flag.
        PlainLine line = holidays::prizeLine({"PLAIN_POPUP.spin_x_times", {task[2].asInt()}},
                                             {task[1].asNumber(), task[2].asNumber()}, task[3], false,
                                             [type] { halloween().sendHalloweenSpinChallengeCollect(type); });
        line.lit = type == "challenge";
        // The price in unlock_chips is also the sign of the lock: while the record has it, the
        // challenge line is locked and the page sells the unlocking.
        line.locked = line.lit && record.has("unlock_chips");
        page.lines.push_back(std::move(line));
    }
    if (!record.has("unlock_chips")) return;
    // Replaces the text chosen at the top, since nothing else matters to the player while the
    // challenge is for sale.
    page.text = {"HOLIDAYS.unlock_challenge"};
    page.buttons = {plain::emeralds("btn_unlock", record["unlock_chips"], [] {
        // The reply comes back as consumed chips, upon which takeSpinChallenge sends the event of
        // this same name and the popup refreshes.
        PurchaseControl::getInstance().sendConsumeChips(Value::map({{"type", "halloween_challenge_unlock"}}));
    })};
}

void fillHalloweenPass(PlainPage& page) {
    const HalloweenPass& pass = halloween().pass;
    const auto next = pass.getHalloweenPassNextInfo();
    // Before the first record there are no levels to draw, and the page stays empty.
    if (!next) return;
    const Value& record = pass.getHalloweenPassData();
    // Progress reaches its maximum only on a full track, as the span otherwise ends at a target
    // above the thriller. Levels count from 1 here and from 0 in the command, hence the `level -
    // 1`.
    const holidays::PassPage view{
        .isBought = next->is_pay,
        .waiting = next->reward_count,
        .isFull = next->cur_progress >= next->max_progress,
        .offer = record["pay_item"],
        .collect = [](int level, PassLane lane) { halloween().pass.sendCollectHalloweenPass(lane, level - 1); },
        .collectAll = [] { halloween().pass.sendCollectHalloweenPassAll(); }};
    // Holds from the record in which `pay` turns from 0 to 1 until the next full record, which
    // carries 1 as last_pay.
    const bool isJustBought = next->is_pay && record["last_pay"] == 0;
    page.text = isJustBought ? LanguageText{"HOLIDAYS.pass_unlocked"}
                             : holidays::spinTowardsLevel(next->stage, next->cur_progress >= next->max_progress);
    page.progress = {next->cur_progress, next->max_progress, "PLAIN_POPUP.bar_tokens"};
    int level = 0;
    for (const Value& target : record["target_list"].items()) {
        // Raised before use, because prizeOf counts from 1.
        ++level;
        view.addLevel(page, level, {record["thriller"].asNumber(), target.asNumber()},
                      pass.prizeOf(level, PassLane::Free), pass.prizeOf(level, PassLane::Paid));
    }
    // Before the lottery nobody tells how many chests he holds: there is one in each prize.
    const bool hasChests = isLotteryOn() ? heldChests() > 0 : std::ranges::any_of(page.lines, &PlainLine::done);
    // Replaces the text about the next level, but leaves the news of a fresh purchase standing.
    if (hasChests && !isJustBought) page.text = whereChestsOpen();
    view.addButtons(page);
}

void fillCouponBlast(PlainPage& page) {
    const Value& record = halloween().getHalloweenCouponBlastData();
    if (record.empty()) return;
    page.addDraw(record["prize_list"], record["result"]);
    // A result in the record means that the spin is paid and its prize still waits, so the page
    // offers collecting it and no further spin.
    if (record.has("result"))
        return holidays::showDrawn(page, record["result"], [] { halloween().sendCollectHalloweenPromotion(); });
    page.text = {"HOLIDAYS.about_blast"};
    page.buttons = {plain::emeralds("btn_spin", record["spin_chips"], [] {
        halloween().sendHalloweenPromotionSpin(Value::map({{"type", "halloween_promotion"}}));
    })};
}

void fillTokenDeal(PlainPage& page) {
    // Also closes while no deal record is there, since a missing purchase count is read as the
    // limit.
    page.closed = !halloween().isHalloweenTokenSaleNotOver();
    page.headline = {"PLAIN_POPUP.special_offer"};
    page.sell(halloween().getHalloweenTokenHotdealData());
}

}

// Ties the fill functions to their popups and to the events that call for a refill. The pages hold
// no data of their own: the fill functions read the component, which has stored the new record by
// the time such an event arrives.
void loadHalloweenScreens() {
    using festival::events;
    namespace CHALLENGE = EVENTNAMES::HALLOWEEN_SPIN_CHALLENGE;
    namespace LOTTERY = EVENTNAMES::HALLOWEEN_LOTTERY;
    namespace PASS = EVENTNAMES::HALLOWEEN_PASS;
    constexpr std::string_view kSigned = EVENTNAMES::HALLOWEEN_MISS_SHADOW::COLLECT_PRIZE;

    addPlainPopup({.key = "halloween_collection_popup", .fill = fillHauntedHouse, .timeLeft = halloweenTimeLeft});
    addPlainPopup({.key = "halloween_miss_shadow_popup", .fill = fillMissShadow, .refreshOn = events({kSigned})});
    // UPDATE_STATUS follows a stored status block, so opening chests and collecting them refresh
    // this page too.
    addPlainPopup({.key = "halloween_lottery_draw_popup",
                   .fill = fillHalloweenLottery,
                   .refreshOn = events({LOTTERY::UPDATE_STATUS, LOTTERY::COLLECT_TARGET_PRIZE})});
    // The key is not an activity's name with `_popup` behind it, as the other keys are, so the
    // activity is named here.
    addPlainPopup({.key = HalloweenLottery::kChestPopup,
                   .activities = {"halloween_lottery_draw"},
                   .fill = fillOpenedChests,
                   .closeOn = events({LOTTERY::COLLECT_PRIZE}),
                   .outlasts = true});
    addPlainPopup({.key = "halloween_spin_challenge_popup",
                   .fill = fillSpinChallenge,
                   .refreshOn = events({CHALLENGE::COLLECT_PRIZE, "halloween_challenge_unlock"})});
    // UPDATE_THRILLER is not among these events: a batch of spins updates the sidebar count below
    // but does not refill an open pass page.
    addPlainPopup({.key = "halloween_pass_popup",
                   .fill = fillHalloweenPass,
                   .refreshOn = events({PASS::BUY_PASS, PASS::COLLECT_REWARDS})});
    addPlainPopup({.key = "halloween_coupon_blast_popup", .fill = fillCouponBlast, .board = [] {
                       return std::make_unique<WheelBoard>();
                   }});
    addPlainPopup({.key = "halloween_token_hotdeal_popup", .fill = fillTokenDeal});
    // This is the key that setHalloweenLotteryData queues on login when drawn prizes are left.
    activities::addEnterHandler(HalloweenLottery::kLobbyEntry, showOpenedChests);

    sideIcons().add({.activity = "halloween_spin_challenge",
                     .needsBuild = true,
                     .count = [] { return halloween().getHalloweenTaskCompleteNum(); },
                     .events = {CHALLENGE::UPDATE_STATUS, CHALLENGE::ON_KEEP_ALIVE, CHALLENGE::COLLECT_PRIZE}});
    // The events have to cover what countHalloweenNews adds up, namely the pass, the lottery and
    // the sign-in; another source in the sum needs its event here, or the badge goes stale.
    sideIcons().add(
        {.activity = "halloween_collection",
         .needsBuild = true,
         .count = countHalloweenNews,
         .events = {PASS::UPDATE_THRILLER, PASS::BUY_PASS, PASS::COLLECT_REWARDS, LOTTERY::UPDATE_STATUS, kSigned}});
}

}
