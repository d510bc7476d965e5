// What the candle challenge's popups show.

#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"
#include "src/Systems/ActComps/Spooky/ActivityComponent_Spooky.h"
#include "src/Systems/ActComps/Spooky/CandlePopups.h"

namespace ravo::candles {

namespace {

ActivityComponent_Spooky& spooky() { return activity<ActivityComponent_Spooky>(); }

// The bar runs over the whole challenge, such as 12 of 50, and not to the next milestone.
PlainProgress candleProgress() {
    return {static_cast<double>(spooky().getSpookyChallengeCurrentStep()),
            static_cast<double>(ActivityComponent_Spooky::getSpookyChallengeTotalStep()), "PLAIN_POPUP.bar_candles"};
}

void collectAllPrizes() {
    // The callback runs after the reply has been merged and the prize collected, so the milestone
    // check compares the new step with the last shown one.
    spooky().sendCollectAllPrizeCandleChallenge([] {
        if (spooky().isShowSpookyChallengeGameByIndex()) showSpookyCollectPassPop();
    });
}

void thankForUpgrade() {
    // Remembers for which game the upgrade was bought, in a setting that outlasts the session.
    ActivityComponent_Spooky::setAmazingChallengeBuyTag(spooky().getSpookyChallengeTargetGameUUID());
    showSpookyBuySuccessfulPop();
}

void offerUpgrade(PlainPage& page) {
    // Adds nothing when the upgrade is owned or the store has no offer. Callers must have set
    // page.buttons before, as this appends to them.
    if (spooky().isSpookyChallengeUnluckStatus() || !spooky().upgrade()) return;
    page.buttons.push_back(spooky().upgrade().button([] { spooky().buyAmazingChalllengePurchase(thankForUpgrade); }));
}

/// The game shows all that the popup check would announce.
void noteGameSeen() {
    // Both marks are lowered when the game popup closes, so the next check does not announce what
    // was just on view.
    spooky().setSpookyChallengeNeedShow(false);
    spooky().setSpookyChallengeTipShow({});
}

PlainButton collectButton() {
    // Only opens the collect popup. The request is sent from there, by collectAllPrizes().
    return plain::collect([] { showSpookyCollectPop(); });
}

void fillGame(PlainPage& page) {
    // Without a record the page is left unfilled.
    if (!spooky().track().record()) return;
    const bool isFinished = spooky().isSpookyChallengeFinish();
    page.text = spooky().isSpookyChallengeUnluckStatus()
                    ? LanguageText{isFinished ? "FESTIVAL.candles_finished" : "FESTIVAL.candles_about"}
                    : LanguageText{"FESTIVAL.candles_upgrade", {isFinished ? 2 : 1}};
    page.progress = candleProgress();
    page.lines = spooky().track().lines([](int64_t, PrizeLane) { return collectButton(); });
    page.buttons = {
        plain::button("btn_milestones", {"FESTIVAL.milestones"}, [] { showSpookyChallengeRewardPop({}, {}, true); })};
    offerUpgrade(page);
    // The milestones button is always there, so a second button can only be the upgrade.
    const bool isUpgradeOffered = page.buttons.size() > 1;
    // The page is finished only when nothing is left to do: the steps are complete, no prize waits
    // and no upgrade is for sale.
    if (isFinished && !spooky().hasSpookyChallengeAvailablePrize() && !isUpgradeOffered) page.finish();
}

void fillMilestones(PlainPage& page) {
    page.text = {spooky().isSpookyChallengeFinish() ? "FESTIVAL.candles_finished" : "FESTIVAL.candles_about"};
    for (int index = 1; index <= std::ssize(spooky().getSpookyChallengeTargetList()); ++index) {
        const int64_t target = spooky().getSpookyChallengeTarget(index);
        // Each bar runs to its own target: at step 9 the target 15 shows 9 of 15, while a target
        // of 8 shows 8 of 8. The collect button depends on the free lane only.
        page.lines.push_back({.text = {"FESTIVAL.x_candles", {target}},
                              .progress = {static_cast<double>(spooky().getSpookyChallengeTargetByStep(target)),
                                           static_cast<double>(target)},
                              .prize = spooky().getSpookyChallengeReward(index),
                              .button = collectButton().onlyIf(spooky().track().isAvailable(target, PrizeLane::Free)),
                              .done = spooky().getSpookyChallengeTargetCollectedByIndex(index)});
    }
}

void fillCollect(PlainPage& page) {
    page.prize = spooky().getSpookyChallengeCurrentAvailablePrizes();
    // With nothing to collect the page is marked closed instead of showing an empty prize.
    page.closed = page.prize.empty();
    page.headline = {"PLAIN_POPUP.you_won"};
    page.buttons = {plain::collect(collectAllPrizes).closing()};
}

void fillLockedCollect(PlainPage& page) {
    // Comes first because it sets the buttons to which the upgrade is added below.
    fillCollect(page);
    // High prizes already reached are shown as a locked line to a player without the upgrade. If
    // there are none, or he owns it, the page stays the plain collect page.
    const MergedPrizes high = spooky().track().availablePrizes(PrizeLane::High);
    if (spooky().isSpookyChallengeUnluckStatus() || high.count == 0) return;
    page.lines = {{.text = {"FESTIVAL.with_upgrade"}, .prize = high.prize, .locked = true, .lit = true}};
    offerUpgrade(page);
}

void fillThanks(PlainPage& page) {
    page.headline = {"FESTIVAL.upgraded"};
    page.text = {"FESTIVAL.upgrade_bonus"};
    page.prize = spooky().getSpookyChallengeBuyRewardLevelPrize();
}

void fillMilestonePassed(PlainPage& page) {
    page.headline = {"PLAIN_POPUP.congratulations"};
    page.text = {spooky().isSpookyChallengeFinish() ? "FESTIVAL.candles_finished" : "FESTIVAL.milestone_passed"};
    page.progress = candleProgress();
}

void noteMilestoneShown() {
    // Noting the step on opening keeps the same milestone from showing twice. The second call
    // stores the step until the popup closes; if the session breaks off before that, the next
    // login finds the mark and shows the popup again.
    spooky().noteStepShown();
    setSpookyChallengeCollectPassDisconnected(spooky().getSpookyChallengeCurrentStep());
}

void fillTip(PlainPage& page) {
    // The headline appears only for a real gain; a missing or zero count leaves the text and the
    // bar.
    if (const int64_t gained = page.data["diff_count"].asInt(); gained > 0)
        page.headline = {"FESTIVAL.candles_gained", {gained}};
    page.text = {"FESTIVAL.candles_about"};
    page.progress = candleProgress();
}

}

void loadPages() {
    const std::vector<std::string> skins = {kSpookyChallenge, kNewYearChallenge};
    // The event is pushed once the collected prize has been credited, so open game and milestone
    // pages refill from the updated record.
    const auto afterCollect = festival::events({EVENTNAMES::SPOOKY_CHALLENGE::COLLECT_REWARD_END});
    addPlainPopups({"spooky_challenge_popup", "spooky_challenge_game_popup", "new_year_challenge_popup",
                    "new_year_challenge_game_popup"},
                   {.fill = fillGame, .refreshOn = afterCollect, .onClose = noteGameSeen});
    addPlainPopups({"spooky_challenge_reward_popup", "new_year_challenge_reward_popup"},
                   {.fill = fillMilestones, .refreshOn = afterCollect});
    // The popups that take the skins have one key for both challenges, whereas the game and reward
    // popups above have a key for each.
    addPlainPopup({.key = "spooky_challenge_collect_popup", .activities = skins, .fill = fillCollect});
    addPlainPopup({.key = "spooky_challenge_collect_lock_popup", .activities = skins, .fill = fillLockedCollect});
    addPlainPopup({.key = "spooky_challenge_buy_successful_popup", .activities = skins, .fill = fillThanks});
    addPlainPopup({.key = "spooky_challenge_collect_pass_popup",
                   .activities = skins,
                   .fill = fillMilestonePassed,
                   .onOpen = noteMilestoneShown,
                   .onClose = [] { setSpookyChallengeCollectPassDisconnected(); }});
    addPlainPopups({"spooky_challenge_tip_popup", "spooky_challenge_level_up_party_popup"},
                   {.fill = fillTip, .extra = [](ActivityBaseDialog&) { return getSpookyChallengeTipCandleNode(); }});
    addPlainPopup({.key = "new_year_challenge_level_up_party_popup", .fill = fillTip, .extra = [](ActivityBaseDialog&) {
                       return getNewYearChallengeTipCandleNode(true);
                   }});
}

}
