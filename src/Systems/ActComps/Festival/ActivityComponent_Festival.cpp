/*
 * Passes each server reply to the festival classes, picking out the block that each one reads.
 * setData serves full replies, setStoreInfo refreshes only store offers, and the purchase,
 * dashboard and spin hooks update just the features they concern. Popups owed at a login are
 * queued later, in afterLoginSchedule. A purchase runs in two steps: showCollectStorePrize hands
 * over the new records, and afterCollectCommonReward lets two of the features follow up once the
 * reward is collected.
 */
#include "src/Systems/ActComps/Festival/ActivityComponent_Festival.h"

#include "src/Controllers/Download/DownloadController.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Systems/ActComps/ActivityComponents.h"

namespace ravo {

namespace {

constexpr int kLobbyStyleId = 21074;
constexpr int kIndependenceGameId = 60010;

/// Its offer belongs to the endless deals.
bool showsFestivalEndlessDeal() {
    // The skin is part of the resource key: theme 3 gives "f3", and a missing theme id gives "f0".
    // The icon needs both a playable activity and that skin on the device.
    const std::string skin = "f" + std::to_string(activityCenter().getActivityThemeID("c_21096").value_or(0));
    return activities::canPlay("c_21096") && downloads().isResExist({DOWNLOAD_TYPE::C_21096, skin});
}

}

ActivityComponent& components::Festival() { return activity<ActivityComponent_Festival>(); }

void ActivityComponent_Festival::load() {
    prizeHunt.load();
    threeBuyThreeFree.load();
    combination.load();
    collectChallenge.load();
    coinRush.load();
    markDown.load();
    birthdayMission.load();
    coupon.load();
    independencePush.load();
    onePlusOne.load();
    onePlusTwo.load();
    halloweenStore.load();
    santasGift.load();
    salePick.load();
    sideIcons().add({.activity = "c_21096", .shows = showsFestivalEndlessDeal});
}

// The parts are assigned in place and so keep their addresses, which matters because handlers
// registered in load capture a pointer to their part. The independence push and the turkey
// counters are not touched here; setData replaces them when the account changes.
void ActivityComponent_Festival::reset() {
    prizeHunt.reset();
    threeBuyThreeFree.reset();
    combination = {};
    collectChallenge = {};
    coinRush = {};
    markDown = {};
    birthdayMission = {};
    coupon = {};
    onePlusOne.reset();
    onePlusTwo.reset();
    halloweenStore = {};
    santasGift = {};
    salePick = {};
}

void ActivityComponent_Festival::setData(const Value& data, std::string_view from) {
    // The account is checked only at a login, since the first test cuts the second one short. The
    // clearing has to come before the blocks are taken below, or it would wipe the new account's
    // data.
    if (from == FROM::LOGIN && _account.hasChanged()) {
        threeBuyThreeFree = {};
        independencePush = {};
        turkey = {};
        onePlusTwo = {};
    }
    const Value& store_info = data["store_info"];

    HalloweenStore::announceTokens(data, false);
    prizeHunt.take(store_info["prize_hunt"], from);
    threeBuyThreeFree.setThreeBuyThreeFreeData(data["three_buy_three_free_status"]);
    combination.take(data["black_friday_promotion_info"], from);
    collectChallenge.take(data["hearty_party_challenge_status"], from);
    coinRush.take(data, from);
    markDown.setMarkDownData(data);
    birthdayMission.setBirthdayMissionData(data);
    coupon.setActivity21002Data(data);
    IndependencePush::take(data["independence_challenge"], from);
    turkey.setTurkeyData(data["turkey_zorlex"]);
    // This deal and the next one are fed twice: their state comes from the reply itself, and their
    // offer from store_info. setStoreInfo repeats only the second half.
    onePlusOne.setOnePlusOneFreeData(data);
    onePlusOne.setOnePlusOneFreeStoreInfo(store_info["one_plus_one_deal"]);
    onePlusTwo.take(data["labor_day"], from);
    onePlusTwo.setOnePlusTwoFreeStoreInfo(store_info["labor_day"]);
    halloweenStore.take(data, from);
    santasGift.take(data["christmas_gift_status"], from);
    salePick.setCollectSalePickData(data["21059_status"]);
    // These two blocks have no class here, so they are stored with the activity centre under their
    // activity ids.
    activityCenter().setActivityDataById(kLobbyStyleId, "data", data["offer_purchase_ui_id"]);
    activityCenter().setActivityDataById(kIndependenceGameId, "data", data["independence_game"]);
}

/// What is owed depends on what can play, which setData does not know yet at a login.
void ActivityComponent_Festival::afterLoginSchedule(const Value&) {
    birthdayMission.queueLoginPopup();
    halloweenStore.queueLoginPopup();
    onePlusOne.queueLoginPopup();
}

void ActivityComponent_Festival::setStoreInfo(const Value& store_info) {
    prizeHunt.setPrizeHuntData(store_info["prize_hunt"]);
    collectChallenge.setCollectChallengeStoreInfo(store_info["hearty_party_challenge_upgrade_item"]);
    onePlusOne.setOnePlusOneFreeStoreInfo(store_info["one_plus_one_deal"]);
    onePlusTwo.setOnePlusTwoFreeStoreInfo(store_info["labor_day"]);
}

void ActivityComponent_Festival::showCollectStorePrize(const Value& prize) {
    // A purchase without a further prize has nothing to show, and its popups open before setData is called.
    threeBuyThreeFree.setThreeBuyThreeFreeData(prize["three_buy_three_free_status"]);
    collectChallenge.setCollectChallengeData(prize["hearty_party_challenge_status"]);
    // With COLLECT_STORE the coin rush only keeps its record; it queues nothing for the lobby, as
    // it would at a login.
    coinRush.take(prize, FROM::COLLECT_STORE);
    onePlusOne.setOnePlusOneFreeData(prize);
    // The deal hears of a purchase twice: here with its block of the reply, and in
    // afterCollectCommonReward without data.
    onePlusTwo.notePurchase(prize["labor_day"]);
}

void ActivityComponent_Festival::afterCollectCommonReward() {
    collectChallenge.afterPurchase();
    onePlusTwo.afterPurchase();
}

void ActivityComponent_Festival::onCollectDashboard(const Value& data) {
    turkey.setTurkeyData(data["turkey_zorlex"]);
    halloweenStore.setHalloweenStoreData(data["halloween_store"]);
    HalloweenStore::announceTokens(data, false);
}

void ActivityComponent_Festival::actionOnFinishSpin(const Value& data) {
    halloweenStore.setHalloweenStoreData(data["halloween_store"]);
    // The flag is true only here, after a spin; the dashboard and setData pass false.
    HalloweenStore::announceTokens(data, true);
}

void ActivityComponent_Festival::setBlackFridayPromotionInfoData(const Value& record) {
    combination.setBlackFridayPromotionInfoData(record);
}

}
