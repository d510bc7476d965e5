// Who hears of a collected purchase, before its prize shows and when that is taken, and in which order.

#include "src/Absent/LevelUpPartyController.h"
#include "src/Absent/LittleGameController.h"
#include "src/Absent/LuckySmashController.h"
#include "src/Absent/MissionPassNewController.h"
#include "src/Common/Reports.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Entrance/FeatureLists.h"
#include "src/Entrance/HookRow.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/ActivitySchedule.h"
#include "src/Hosts/ActivityCenter/PurchaseChain.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Hosts/ZorlexVault/ZorlexVaultControl.h"
#include "src/Systems/ActComps/ACommon/ActivityComponent_ACommon.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/Systems/ActComps/Festival/ActivityComponent_Festival.h"
#include "src/Systems/ActComps/Independence/ActivityComponent_Independence.h"
#include "src/Systems/ActComps/MB/ActivityComponent_MB.h"
#include "src/Systems/ActComps/Theme/ActivityComponent_Theme.h"
#include "src/Systems/DailyBonus/Slot/DailySlotController.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace components {
namespace {

/// Marks a prize whose money bank challenge was still on before it showed.
constexpr std::string_view kRunningBankChallenge = "is_money_bank_challenge";

// Runs after every prize without looking at its fields; the listeners learn from refresh_ad
// whether the ad is concerned.
void unlockPartyChallenge(const Value&) {
    const bool refreshAd = LevelUpPartyController::getInstance().getChallengeBuyInAdTag();
    activities::pushEvent(EVENTNAMES::LEVEL_UP_PARTY::REFRESH_CHALLENGE_PLUS_SHOW,
                          Value::map({{"refresh_ad", refreshAd}, {"unlock", true}}));
}

void tellMissionPass(const Value& prize) { MissionPassNewController::getInstance().onEventCollectBuy(prize); }

void giveSmashEggs(const Value& prize) {
    auto& smash = LuckySmashController::getInstance();
    // The flag tells the two kinds apart: false for gold, true for silver. A prize with both sends
    // two events, gold first.
    if (prize.has("gold")) smash.updateEvent("collect_store", Value::list({false}));
    if (prize.has("silver")) smash.updateEvent("collect_store", Value::list({true}));
}

void playPinball(const Value& prize) {
    const Value& pinball = prize["pinball_premium_status"];
    // An absent status ends it here, before anything is reported or opened.
    if (!pinball) return;
    send_codeInfo(Splunk_Type::ACTION, Value::map({{"data", json::write(pinball)}, {"type", "collect_pinball"}}));
    LittleGameController::getInstance().showLuckyPinballGameDialog(Value::map({{"pinball_premium_status", pinball}}));
}

void showNewLobbyStyle(const Value& prize) {
    if (prize.has("new_lobby_id"))
        ZorlexVaultControl::getInstance().showLobbyStyleGetDialog(Value::map({{"index", prize["new_lobby_id"]}}));
}

void showThreeStagePrize(const Value& prize) {
    if (!prize.has("three_buy_three_free_status")) return;
    // The popup gets the stored index plus one: with idx 1 it is opened for index 2.
    const int64_t bought = activity<ActivityComponent_Festival>().getThreeBuyThreeFreeData()["idx"].asInt();
    popups().popupDialogDirectly("three_stage_promotion_prize_popup", Value::map({{"index", bought + 1}}));
}

void showValentinesBonus(const Value& prize) {
    if (!prize.has("valentines_daily_sign")) return;
    popups().popupDialogDirectly("daily_gift_collect");
}

void showBankChallenge(const Value& prize) {
    using activities::firstPlayable, activities::Queue;
    // The mark is set by showCollectStorePrize before the prize shows. Asking for the challenge's
    // state now could give another answer than at the time of the purchase.
    if (!prize.has(kRunningBankChallenge)) return;
    const std::string name(firstPlayable({"mb_challenge_stamp", "mb_challenge_byd", "mb_challenge_atw"}));
    // The component shows the prize itself when the piggy dialog is open or none of the three
    // challenges can be played.
    if (popups().getDialog("piggy") || name.empty()) return activity<ActivityComponent_MB>().showMbChallengePrize();
    // The popup is named after the activity: mb_challenge_stamp opens mb_challenge_stamp_popup at
    // the front of the queue. mb_challenge_atw is the exception and goes to the tail.
    activities::openPopup(name + "_popup", false, Value::map({{"show", true}}), {},
                          name == "mb_challenge_atw" ? Queue::Tail : Queue::Front);
}

void showRisingOfferPrize(const Value&) {
    if (activity<ActivityComponent_Independence>().isRisingOfferUncollected())
        popups().popupDialogDirectly("rising_offer_prize_popup");
}

void hideBoosterSale(const Value&) {
    if (!dailySlot().getSocBoosterPurchaseFlag()) return;
    // Taken back before the event, so one booster purchase hides the sale once and a later prize
    // does not repeat it.
    dailySlot().setSocBoosterPurchaseFlag(false);
    activities::pushEvent(EVENTNAMES::FREE_BONUS::HIDE_BOOSTER_SALE);
}

void playArcherDealAnimation(const Value&) {
    auto& store = StoreControl::getInstance();
    if (!store.getBuyArcherLimitDealAnim()) return;
    // The same pattern as for the booster: the flag is used up first, then the animation is asked
    // for.
    store.setBuyArcherLimitDealAnim(false);
    activities::pushEvent(EVENTNAMES::ARCHER::LIMIT_DEAL_ANIM);
}

void offerTimeLimitedDeal(const Value&) {
    // An end time of 0 means no popup here. takeTimeLimitedDeal has passed on the deal before the
    // prize began to show.
    if (StoreControl::getInstance().getTimeLimtedDealEndTime() > 0)
        activityPopups().showActivityDialog("limited_time_promotion", 0.5);
}

void playWildBagGame(const Value&) {
    auto& common = activity<ActivityComponent_ACommon>();
    // The stored game is played before the wild prizes that were bought are shown.
    common.onPlayAtwWildBagGame(common.getAtwWildBagGameData());
    common.showBoughtWildPrizes();
}

void announcePurchasePrize(const Value& prize) {
    activities::pushEvent(EVENTNAMES::PURCHASE::COLLECT_STORE, Value::map({{"collect_data", prize}}));
}

void showBuyOneGetTwoPrize(const Value& prize) {
    constexpr int kBuyOneGetTwoId = 24009;
    // Any other activity id under labor_day shows nothing here.
    if (prize["labor_day"]["activity_id"].asInt() == kBuyOneGetTwoId)
        activity<ActivityComponent_Independence>().showBuyOneGetTwoFreeCollect(true);
}

void advanceEndlessDeal(const Value& prize) {
    if (prize.has("endless_deal_status")) activities::pushEvent(EVENTNAMES::ENDLESS_DEAL::NEXT);
}

void addMatrixSpins(const Value&) { activity<ActivityComponent_Independence>().checkZorlexMatrixAdd(); }
// Last in kAfterPurchasePrize, so handlers waiting for the lobby come after the prize's own
// follow-ups.
void runEnterHandlers(const Value&) { LobbyThemeControl::getInstance().handleEnterLobby(); }

// Runs before the common reward is shown. The pairs receive the prize alone; Halloween, as a bare
// component, also gets the tag FROM::COLLECT_STORE_PRIZE in its setData.
constexpr HookRow kBeforePurchasePrize[] = {
    {Independence, &ActivityComponent::showCollectStorePrize},
    {WelcomeBack, &ActivityComponent::showCollectStorePrize},
    {Festival, &ActivityComponent::showCollectStorePrize},
    {EndlessDeal, &ActivityComponent::showCollectStorePrize},
    {VersionFestival, &ActivityComponent::showCollectStorePrize},
    Halloween,
};

// Runs when the prize has been taken and nothing else holds the turn. The steps test the prize or
// their own flags, so for a given purchase many of them do nothing. No tag is passed, so a bare
// component here would get an empty `from`.
constexpr HookRow kAfterPurchasePrize[] = {
    unlockPartyChallenge,
    tellMissionPass,
    playWildBagGame,
    giveSmashEggs,
    playPinball,
    showNewLobbyStyle,
    {Independence, &ActivityComponent::afterCollectCommonReward},
    {WelcomeBack, &ActivityComponent::afterCollectCommonReward},
    announcePurchasePrize,
    showThreeStagePrize,
    showValentinesBonus,
    showBankChallenge,
    showRisingOfferPrize,
    showBuyOneGetTwoPrize,
    {Spooky, &ActivityComponent::afterCollectCommonReward},
    {Festival, &ActivityComponent::afterCollectCommonReward},
    {EndlessDeal, &ActivityComponent::afterCollectCommonReward},
    {EndlessTrain, &ActivityComponent::afterCollectCommonReward},
    advanceEndlessDeal,
    playArcherDealAnimation,
    {CActivityInB, &ActivityComponent::afterCollectCommonReward},
    hideBoosterSale,
    offerTimeLimitedDeal,
    {BlindBox, &ActivityComponent::afterCollectCommonReward},
    {Birthday, &ActivityComponent::afterCollectCommonReward},
    addMatrixSpins,
    {UserGuide, &ActivityComponent::afterCollectCommonReward},
    {Coupon, &ActivityComponent::afterCollectCommonReward},
    runEnterHandlers,
};

void showCollectStorePrize(const Value& data) {
    // A copy, since marks are added to it and the rows after this one in kOnCollectStore must
    // still receive the reply unchanged.
    Value prize = data;
    prize.set("is_collect_store", true);
    if (!prize.has("win")) prize.set("win", 0);  // the balance alone is no prize
    // Recorded now, because the challenge may be over by the time showBankChallenge runs. When it
    // already is, the mark is left out and that step does nothing.
    if (prize.has("money_bank_challenge") && !activity<ActivityComponent_MB>().hadMbChallengeOver())
        prize.set(kRunningBankChallenge, true);
    runHooks(kBeforePurchasePrize, prize, FROM::COLLECT_STORE_PRIZE);
    // Chips alone are no prize to show, but he may still be looking at the VIP tier that they have brought.
    const auto goOn = [prize](bool) { purchaseChain().startAfter([&] { runHooks(kAfterPurchasePrize, prize); }); };
    // Three waits follow one another: the common reward calls back, popups give the turn, and the
    // purchase chain then starts kAfterPurchasePrize. goOn holds its own copy of the prize, as
    // this function has long returned by then.
    collectCommonReward(prize, {.show_lounge_points = true}, [goOn] { popups().takeTurn(goOn); });
}

void giveThemeACPurchase(const Value& data) {
    activity<ActivityComponent_Theme>().setThemeACData(data, FROM::COLLECT_STORE);
}

void noteSpinupAdvice(const Value& data) {
    constexpr int kFullBoost = 6;
    auto& store = StoreControl::getInstance();
    // A boost of 5 or 7 ends it here; the advice needs exactly 6.
    if (data["store_info"]["spinup_data"]["spin_up_boost_progress"].asInt() != kFullBoost) return;
    if (!store.haveShowSpinup()) return;
    // Used up together with giving the advice, so the next purchase needs haveShowSpinup to hold
    // anew.
    store.resetHaveShow();
    activityCenter().rets.set("spinup_advice", true);
}

// Its row stands before showCollectStorePrize, whose follow-up offerTimeLimitedDeal asks the store
// for the deal's end time.
void takeTimeLimitedDeal(const Value& data) {
    if (const Value& deal = data["store_info"]["time_limited_deal_info"])
        StoreControl::getInstance().setTimeLimtedDealData(deal);
}

// A purchase without daily_config leaves the footer alone.
void takePurchaseFooter(const Value& data) {
    if (data.has("daily_config")) ActivitySchedule::updateFooterForLL(data["daily_config"]);
}

// Placed after WelcomeBack in the order, so the lobby is refreshed when that component has taken
// the purchase.
void refreshLobbyDeals(const Value&) { LobbyThemeControl::getInstance().updateThemeData(); }
void refreshBuyButton(const Value&) { activities::pushEvent(EVENTNAMES::HEADER::BUY_BTN_REFRESH); }

// clang-format off
constexpr HookRow kOnCollectStore[] = {
    Coupon, ACommon, Stamp, BYD, ATW, RepeatWin, Operation, Spooky, Birthday, Win, VersionFestival, BlastDeluxe,
    giveThemeACPurchase,
    CBO, Independence, BlindBox, MB, GameMaster, UserGuide,
    noteSpinupAdvice,
    {Independence, &ActivityComponent::onCollectStore},
    {EndlessDeal, &ActivityComponent::onCollectStore},
    {EndlessTrain, &ActivityComponent::onCollectStore},
    takeTimeLimitedDeal,
    showCollectStorePrize,
    {LuckyWinner, &ActivityComponent::onCollectStore},
    Theme,
    takePurchaseFooter,
    WelcomeBack,
    refreshLobbyDeals,
    {MiniGame, &ActivityComponent::onCollectStore},
    Festival, HourPromotion, LupSpeed, LaborDay, ThanksGiving,
    refreshBuyButton,
};
// clang-format on

void onCollectStore(const Value& data) {
    // Goes through the purchase chain like the steps after the prize, and passes
    // FROM::COLLECT_STORE, which the bare components in the list get with their setData.
    purchaseChain().startAfter([&] { runHooks(kOnCollectStore, data, FROM::COLLECT_STORE); });
}

}
}

// One route starts it all: collectStoreSteps sends the reply to the systems, and this route passes
// it to kOnCollectStore, whose row showCollectStorePrize begins the two lists around the prize.
void loadPurchaseHooks() { systems().addRoutes({{"collect_store", components::onCollectStore}}); }

}
