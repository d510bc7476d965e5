/*
 * Runs what follows a store purchase as tables of hook rows, where a row names a component, a
 * component with one of its methods, or a plain function that takes the reply. onCollectStore
 * starts the outer table, and its showCollectStorePrize row opens a nested sequence: the "before"
 * table, the common reward, then the "after" table from the reward's callback. The rows below
 * showCollectStorePrize belong to the outer table, so they are not part of that callback.
 */
#include "src/Systems/ActivityCenter/PurchaseChain.h"

#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Systems/ActComps/ACommon/ActivityComponent_ACommon.h"
#include "src/Systems/ActComps/Independence/ActivityComponent_Independence.h"
#include "src/Systems/ActComps/Theme/ActivityComponent_Theme.h"
#include "src/Systems/ActivityCenter/ActivitySchedule.h"
#include "src/Systems/ActivityCenter/Rules/HookRow.h"
#include "src/Systems/Reward/CommonReward.h"

namespace ravo {

namespace components {
namespace {

void playWildBagGame(const Value&) {
    auto& common = activity<ActivityComponent_ACommon>();
    common.onPlayAtwWildBagGame(common.getAtwWildBagGameData());
}

void announcePurchasePrize(const Value& prize) {
    activities::pushEvent(EVENTNAMES::PURCHASE::COLLECT_STORE, Value::map({{"collect_data", prize}}));
}

// Acts only when the id under "labor_day" is 24009; with another id the row has no effect.
void showBuyOneGetTwoPrize(const Value& prize) {
    constexpr int kBuyOneGetTwoId = 24009;
    if (prize["labor_day"]["activity_id"].asInt() == kBuyOneGetTwoId)
        activity<ActivityComponent_Independence>().showBuyOneGetTwoFreeCollect(true);
}

// The presence of "endless_deal_status" decides; its value is not read here.
void advanceEndlessDeal(const Value& prize) {
    if (prize.has("endless_deal_status")) activities::pushEvent(EVENTNAMES::ENDLESS_DEAL::NEXT);
}

void addMatrixSpins(const Value&) { activity<ActivityComponent_Independence>().checkZorlexMatrixAdd(); }
void runEnterHandlers(const Value&) { LobbyThemeControl::getInstance().handleEnterLobby(); }

// Gets the marked prize ahead of the common reward. Halloween stands without a method, while the
// other rows name showCollectStorePrize.
constexpr HookRow kBeforePurchasePrize[] = {
    {Independence, &ActivityComponent::showCollectStorePrize},
    {WelcomeBack, &ActivityComponent::showCollectStorePrize},
    {Festival, &ActivityComponent::showCollectStorePrize},
    {EndlessDeal, &ActivityComponent::showCollectStorePrize},
    {VersionFestival, &ActivityComponent::showCollectStorePrize},
    Halloween,
};

// Gets the same prize as the "before" table, but from the reward's callback. Plain functions sit
// between the component rows where a step has its place in the sequence.
constexpr HookRow kAfterPurchasePrize[] = {
    playWildBagGame,
    {Independence, &ActivityComponent::afterCollectCommonReward},
    {WelcomeBack, &ActivityComponent::afterCollectCommonReward},
    announcePurchasePrize,
    showBuyOneGetTwoPrize,
    {Spooky, &ActivityComponent::afterCollectCommonReward},
    {Festival, &ActivityComponent::afterCollectCommonReward},
    {EndlessDeal, &ActivityComponent::afterCollectCommonReward},
    {EndlessTrain, &ActivityComponent::afterCollectCommonReward},
    advanceEndlessDeal,
    {CActivityInB, &ActivityComponent::afterCollectCommonReward},
    {BlindBox, &ActivityComponent::afterCollectCommonReward},
    {Birthday, &ActivityComponent::afterCollectCommonReward},
    addMatrixSpins,
    {UserGuide, &ActivityComponent::afterCollectCommonReward},
    {Coupon, &ActivityComponent::afterCollectCommonReward},
    runEnterHandlers,
};

void showCollectStorePrize(const Value& data) {
    // The marks go on a separate Value because data is const and the other rows of the outer table
    // take the plain reply.
    Value prize = data;
    prize.set("is_collect_store", true);
    if (!prize.has("win")) prize.set("win", 0);  // the balance alone is no prize
    runHooks(kBeforePurchasePrize, prize, FROM::COLLECT_STORE_PRIZE);
    // The callback holds prize by value, so it can still run after this function has returned.
    collectCommonReward(prize, {.show_lounge_points = true}, [prize] { runHooks(kAfterPurchasePrize, prize); });
}

void giveThemeACPurchase(const Value& data) {
    activity<ActivityComponent_Theme>().setThemeACData(data, FROM::COLLECT_STORE);
}

// A reply without "daily_config" leaves the footer as it stands.
void takePurchaseFooter(const Value& data) {
    if (data.has("daily_config")) ActivitySchedule::updateFooterForLL(data["daily_config"]);
}

void refreshLobbyDeals(const Value&) { LobbyThemeControl::getInstance().updateThemeData(); }
void refreshBuyButton(const Value&) { activities::pushEvent(EVENTNAMES::HEADER::BUY_BTN_REFRESH); }

// clang-format off
constexpr HookRow kOnCollectStore[] = {
    Coupon, ACommon, Stamp, BYD, ATW, RepeatWin, Operation, Spooky, Birthday, Win, VersionFestival, BlastDeluxe,
    giveThemeACPurchase,
    CBO, Independence, BlindBox, MB, GameMaster, UserGuide,
    {Independence, &ActivityComponent::onCollectStore},
    {EndlessDeal, &ActivityComponent::onCollectStore},
    {EndlessTrain, &ActivityComponent::onCollectStore},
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

}
}

void PurchaseChain::onCollectStore(const Value& data) {
    runHooks(components::kOnCollectStore, data, FROM::COLLECT_STORE);
}

}
