/*
 * Connects the seasonal challenge to the rest of the game at start-up. Server replies, events,
 * lobby entry, rewards, season keys and ads are each registered with a handler, and most handlers
 * just pass the call to the challenge hub or one of its parts. They fetch the hub when they run
 * and hold no pointer to it. loadActivityB does all the registering.
 */
#include "src/Systems/ActivityB/ActivityB.h"

#include "src/Controllers/Download/SeasonKeys.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/Ads/AdSources.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/ActivityB/ActivityBConfig.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/BActivityCtl.h"
#include "src/Systems/ActivityB/BallFaces.h"
#include "src/Systems/ActivityB/ChallengeAds.h"
#include "src/Systems/ActivityB/ChallengeDownloads.h"
#include "src/Systems/ActivityB/ChallengeEvents.h"
#include "src/Systems/ActivityB/ChallengeGames.h"
#include "src/Systems/ActivityB/ChallengeLeague.h"
#include "src/Systems/ActivityB/ChallengePopups.h"
#include "src/Systems/ActivityB/CookingRebates.h"
#include "src/Systems/ActivityB/LuckyLootStore.h"
#include "src/Systems/ActivityB/PlainChallenge.h"
#include "src/Systems/ActivityB/PowerBarState.h"
#include "src/UI/Language/LanguageController.h"

namespace ravo {

namespace {

void addHubRoutes() {
    // Keys are the names of the requests whose replies are handled. General replies such as login
    // go to the controller itself, the others to the part that owns the feature.
    // b_activity_set_guide has an empty handler, as its reply calls for no work.
    systems().addRoutes({
        {"login", reply(&ActivityBController::onLogin)},
        {"keepalive", reply(&ActivityBController::onKeepAlive)},
        {"collect_store", reply(&ActivityBController::onCollectStore)},
        {"batch_spin", reply(&ActivityBController::onBatchSpin)},
        {"collect_gift_coin", reply(&ActivityBController::onCollectGiftCoin)},
        {"select_b_activity", reply(&ActivityBController::onSelectBActivity)},
        {"b_activity_set_guide", [](const Value&) {}},
        {"status_sync", [](const Value& data) { challengeHub().league().onStatusSync(data); }},
        {"get_b_ranking", [](const Value& data) { challengeHub().league().onGetBRanking(data); }},
        {"collect_b_system_ranking_prize",
         [](const Value& data) { challengeHub().popupProcess().onCollectBPrize(data); }},
        {"consume_b_store_point", [](const Value& data) { challengeHub().store().onCollectBStorePrize(data); }},
        {"collect_power_bar", [](const Value& data) { challengeHub().powerBar().onCollectPowerBarPrize(data); }},
        {"collect_cooking_rebates", [](const Value& data) { challengeHub().rebates().onCollectCookingRebates(data); }},
    });
    systems().listenToSlots<ActivityBController>();
}

void onChallengeDownloadFinish(const Value& download) {
    EventCenter& events = EventCenter::getInstance();
    // Sent for every report, even of an unfinished download, since it comes before the check
    // below.
    events.pushEvent(EVENTNAMES::ACTIVITY_B::UPDATE_RED);
    // Only a report of 1 received out of 1 goes on. With 0 of 1 or 1 of 2 the function ends here.
    if (download["received"].asInt() != 1 || download["total"].asInt() != 1) return;
    if (download.has("name")) {
        // The games handle the resource first, so whoever hears LOAD_CTL_FINISH finds that done.
        challengeHub().games().onResourceDownloaded(download["name"].text());
        events.pushEvent(EVENTNAMES::ACTIVITY_B::LOAD_CTL_FINISH);
    }
    // The sidebar is refreshed whether or not the report had a name.
    sidebar().updateActivityB();
}

void addHubListeners() {
    // One tag marks all these listeners as belonging to the same owner.
    constexpr std::string_view kTag = "ActivityBController";
    EventCenter& events = EventCenter::getInstance();
    events.registerEvent(EVENTNAMES::ACTIVITY_B::DOWNLOAD_FINISH, kTag, onChallengeDownloadFinish);
    events.registerEvent(EVENTNAMES::ACTIVITY_B::UPDATE_ROUND, kTag, [](const Value& data) {
        // A report without a round counts as round 1.
        challengeHub().updateRound(data["bTag"].text(), smallNumber(data["round"], 1));
    });
    events.registerEvent(EVENTNAMES::USER::LANGUAGE_CHANGED, kTag, [] {
        const std::string& language = LanguageController::getInstance().getLanguageKey();
        // The texts and pictures of a challenge depend on the language, so a switch fetches the
        // resources for the new one.
        challengeHub().packages().downloadAllLanguageRes(language);
    });
}

void addHubLobbyHandlers() {
    LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    // The handlers pass next on to the hub's part, which must call it for the lobby to go on to
    // its next step.
    lobby.addEnterHandler(
        "b_dialog", [](const Value&, Once<> next) { challengeHub().popupProcess().handleBDialog(std::move(next)); });
    lobby.addEnterHandler("power_bar", [](const Value& data, Once<> next) {
        challengeHub().powerBar().showCrazyClickDialog(data, std::move(next));
    });
}

/// A collected prize says the new stock in `all_token` and `all_b_store`.
void addHubRewardKinds() {
    const auto creditTokens = [](const Value& count, const Value& prize) {
        ActivityBController& hub = challengeHub();
        const std::string& tag = hub.getOpenBTag();
        // The stock stated in the reply wins over our own sum. With 40 in stock and 5 won,
        // all_token of 50 gives 50, and without all_token it is 45.
        const int stock = smallNumber(prize["all_token"], hub.getTokenStock() + smallNumber(count));
        // The hub's stock is set first and the open game told after. The tag may have no game,
        // hence the check.
        hub.setTokenStock(stock);
        if (BActivityCtl* game = hub.game(tag)) game->updateToken(stock, {});
    };
    const auto creditPoints = [](const Value& count, const Value& prize) {
        LuckyLootStore& store = challengeHub().store();
        // The same rule as for tokens: the total in the reply if there is one, else the points
        // held plus those won.
        store.setBStorePropsNum(amount(prize["all_b_store"], store.getPoints() + amount(count)));
    };
    // double_token has no credit function here, and its amount is a length of time, not a count.
    addRewardKinds({
        {.name = "b_token", .icon = "b_system_common/nopack/token.png", .credit = creditTokens},
        {.name = "double_token", .amount = RewardKind::Amount::Time},
        {.name = "b_store", .icon = "b_system_common/nopack/store_token.png", .credit = creditPoints},
    });
}

// Lets the downloader turn plain keys into those of the current season through this interface,
// without knowing the hub.
struct ChallengeSeasonKeys : SeasonKeys {
    bool isSeasonal(std::string_view key) const override { return challengeHub().isBConnectKey(key); }
    std::string inSeason(std::string_view key) const override { return challengeHub().ConvertKeyWithBSeason(key); }
    std::string suffixOf(std::string_view game) const override { return challengeHub().getSeasonSuffixByBTag(game); }
    bool isGameFolder(std::string_view folder) const override {
        // Looks for a package key followed by "_s" anywhere in the folder's name: the key "tower"
        // fits "tower_s3". The first package that fits decides, and the answer is true only if its
        // type is BACTIVITY.
        for (const auto& [tag, game] : challengeConfig().bTags)
            for (const auto& [package, priority] : game.resource)
                if (folder.find(package.key + "_s") != folder.npos) return package.type == DOWNLOAD_TYPE::BACTIVITY;
        return false;
    }
};

}

void loadActivityB() {
    // Signed in before the other steps, so that season keys can be resolved from then on.
    app().single<ChallengeSeasonKeys>().signIn();
    addHubRoutes();
    addHubListeners();
    addHubLobbyHandlers();
    addHubRewardKinds();
    addBallFaces();
    // A failed ad and a completed one both go to the hub's ads part; only the completed one brings
    // a reply.
    setAdReceiver(ADSource::BToken,
                  {.failure = [] { challengeHub().ads().tryAdCallback(); },
                   .success = [](const Value& reply) { challengeHub().ads().onAdsCompleted(reply); }});
    loadPlainChallenges();
}

}
