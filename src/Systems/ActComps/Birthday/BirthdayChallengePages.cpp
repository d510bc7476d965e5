// What the birthday challenge's popups show.

#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/ThemeATip.h"
#include "src/Systems/ActComps/Birthday/BirthdayChallenge.h"
#include "src/Systems/ActComps/Birthday/BirthdayMissions.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

namespace challengePages {
namespace {

// Fills the birthday challenge's popup pages from its candle track and registers them. The game
// page lists the track's prizes, whose buttons open a collect popup with a step and a lane; that
// popup sends the collect command, and the reply's events refresh the game page. Gains are told by
// a tip popup or, within a theme, by a popup rule that leaves a notice instead of a dialog. The
// callbacks hold the challenge by reference, so it has to outlive them.
constexpr int kGuideSteps = 2;

PlainProgress progressOf(const BirthdayChallenge& challenge) {
    // A track without a last step gives a target of 0.
    return {static_cast<double>(challenge.getBirthdayChallengeCurrentStep()),
            static_cast<double>(challenge.getBirthdayChallengeMaxCount().value_or(0)), "PLAIN_POPUP.bar_candles"};
}

bool isUpgradeForSale(const BirthdayChallenge& challenge) {
    return BirthdayChallenge::upgrade() && !challenge.isBirthdayChallengeUnluckStatus();
}

// Appends, so it belongs after the page's buttons have been assigned.
void offerUpgrade(const BirthdayChallenge& challenge, PlainPage& page) {
    const auto buy = [] { BirthdayChallenge::buyBirthdayChalllengePurchase(); };
    if (isUpgradeForSale(challenge)) page.buttons.push_back(BirthdayChallenge::upgrade().button(buy));
}

void fillGame(BirthdayChallenge& challenge, PlainPage& page) {
    const Value& record = challenge.getBirthdayChallengeData();
    if (!record) return;
    page.progress = progressOf(challenge);
    // The track builds the lines and calls back for the button of a step and lane. The data is
    // copied into each button, so every one opens its own prize.
    page.lines = challenge.track().lines([&challenge](int64_t step, PrizeLane lane) {
        const Value data = Value::map({{"index", step}, {"type", lane == PrizeLane::Free ? "free" : "high"}});
        return plain::collect([&challenge, data] { challenge.showBirthdayCollectPop(data); });
    });
    addBirthdayMissionLines(record, page);

    // The index is 0 before any record and passes 2 once the guide is over, so only 1 and 2 show
    // guide text. The early return keeps the daily gift and the upgrade off the page meanwhile,
    // while the progress and prize lines filled above stay.
    if (const int64_t guide = challenge.getBirthdayChallengeGuideIndex(); guide >= 1 && guide <= kGuideSteps) {
        page.text = {"FESTIVAL.birthday_guide", {guide}};
        page.buttons = {
            plain::button("btn_next", {"FESTIVAL.next"}, [&challenge] { challenge.nextBirthdayChallengeGuide(); })};
        return;
    }
    const bool isFinished = !challenge.isBirthdayChallengeNeedShow();
    page.text = isUpgradeForSale(challenge)
                    ? LanguageText{"FESTIVAL.candles_upgrade", {isFinished ? 2 : 1}}
                    : LanguageText{isFinished ? "FESTIVAL.candles_finished" : "FESTIVAL.candles_about"};
    page.buttons = {
        plain::button("btn_daily", {"FESTIVAL.daily_gift"}, BirthdayChallenge::sendCollectBirthdayChallengeDailyPrize)
            .onlyIf(record["daily_prize_due"] == 1)};
    offerUpgrade(challenge, page);
    // Only enabled buttons count: a daily gift that isn't due doesn't keep the page open, but an
    // upgrade on offer can. The page finishes when the track is done, no prize is left and no
    // button can be used.
    const bool hasButton = std::ranges::any_of(page.buttons, &PlainButton::enabled);
    if (isFinished && !challenge.track().hasAvailablePrize() && !hasButton) page.finish({"FESTIVAL.candles_finished"});
}

PlainCall collectPrize(BirthdayChallenge& challenge, int64_t step, std::string_view type) {
    return [&challenge, data = Value::map({{"index", step}, {"type", type}})] {
        challenge.sendCollectAllPrizeBirthdayChallenge(data);
    };
}

void fillCollect(BirthdayChallenge& challenge, PlainPage& page) {
    const int64_t step = page.data["index"].asInt();
    const std::string type = page.data["type"].asText();
    const LanePrizes prizes = challenge.getBirthdayChallengePrizeByIndex(step);
    // Checked on each fill, so a popup whose prize has been collected in the meantime closes.
    page.closed = !challenge.canBirthdayChallengeCollectedPrizeByIndexAndType(step, type);
    page.headline = {"PLAIN_POPUP.you_won"};
    page.prize = laneOfType(type) == PrizeLane::Free ? prizes.free : prizes.high;
    page.buttons = {plain::collect(collectPrize(challenge, step, type)).closing()};
    // Only a free prize goes on to show the high prize of its step, and only while that one is
    // collectable.
    if (laneOfType(type) == PrizeLane::High || !challenge.track().isAvailable(step, PrizeLane::High)) return;
    page.lines = {festival::upgradePrizeLine(prizes.high, challenge.isBirthdayChallengeUnluckStatus(),
                                             collectPrize(challenge, step, "high"))};
    offerUpgrade(challenge, page);
}

void fillTip(BirthdayChallenge& challenge, PlainPage& page) {
    // The tip is also opened when the count goes down, and then the headline stays unset instead
    // of announcing a negative gain.
    if (const int64_t gained = page.data["diff_count"].asInt(); gained > 0)
        page.headline = {"FESTIVAL.candles_gained", {gained}};
    page.text = {"FESTIVAL.candles_about"};
    page.progress = progressOf(challenge);
}

// Makes the theme's notice for a gain; a tap on it opens the game popup.
Own<Node> makeGainNotice(const Value& tip) {
    return std::make_unique<ThemeATip>(
        PlainNoticeSettings{.picture = festival::kCandlePicture,
                            .title = {"FESTIVAL.candles_gained", {tip["diff_count"]}},
                            .text = {"FESTIVAL.birthday_challenge"},
                            .onTap = [] { activities::openPopup(BirthdayChallenge::kGamePopup, true); }});
}

/// In a slot a gain waits its turn among the popups, but is told without one: by the icon and a notice.
Popup gainInSlot(std::string_view key) {
    // The empty result leaves other keys to the usual popup handling.
    if (key != "birthday_challenge_nil_popup") return {};
    return {[](const PopupData& tip) -> Own<Dialog> {
        festival::updateSideIcon(BirthdayChallenge::kActivity);
        // The icon is updated for any change, but the notice is pushed only for a real gain.
        if (tip["diff_count"].asInt() > 0)
            sidebar().pushThemeATipData({.from = BirthdayChallenge::kActivity, .show = tip, .cls = makeGainNotice});
        // No dialog is made: the work is done by the time the popup's turn has come.
        return nullptr;
    }};
}

void load(BirthdayChallenge& challenge) {
    const auto pageOf = [&challenge](void (*fill)(BirthdayChallenge&, PlainPage&)) {
        return [&challenge, fill](PlainPage& page) { fill(challenge, page); };
    };
    // The handle set on opening lets the challenge see that this popup is up, and drop a queued
    // opening of it. Closing has to clear it again.
    addPlainPopups(
        {"birthday_challenge_popup", BirthdayChallenge::kGamePopup},
        {.fill = pageOf(fillGame),
         .refreshOn = festival::events(
             {EVENTNAMES::BIRTHDAY_CHALLENGE::COLLECT_REWARD_END, EVENTNAMES::BIRTHDAY_CHALLENGE::REFRESH_DAILY}),
         .onOpen =
             [&challenge](ActivityBaseDialog& popup) { challenge.setBirthdayChallengeDialog(NodeHandle(&popup)); },
         .onClose = [&challenge] { challenge.setBirthdayChallengeDialog({}); }});
    addPlainPopups({"birthday_challenge_collect_lock_popup", "birthday_challenge_collect_unLock_popup"},
                   {.fill = pageOf(fillCollect)});
    addPlainPopup({.key = "birthday_challenge_tip_popup", .fill = pageOf(fillTip)});
    // The nil popup has no page of its own; this rule is what answers its key.
    popups().addPopupRule(gainInSlot);
}

}
}

void loadBirthdayChallengePages(BirthdayChallenge& challenge) { challengePages::load(challenge); }

}
