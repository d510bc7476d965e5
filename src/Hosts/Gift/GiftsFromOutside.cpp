/*
 * Connects links and push messages to the lobby. It registers their two popups, the handlers for
 * entering the lobby, the routes for replies about link rewards, and two journey steps that
 * deliver a link or a message by hand. Each enter handler starts its requests and then calls
 * next() without waiting for an answer.
 */
#include "src/Hosts/Gift/GiftsFromOutside.h"

#include "src/Common/DownloadTypes.h"
#include "src/Common/LaunchData.h"
#include "src/Controllers/DeepLink/DeepLinkControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/Gift/GiftControl.h"
#include "src/Hosts/Gift/GiftDialogs.h"
#include "src/Journey/FeatureSteps.h"
#include "src/Model/User.h"
#include "src/UI/PopupController.h"

namespace ravo {

void loadGiftsFromOutside() {
    const PopupPackage package{static_cast<int>(DOWNLOAD_TYPE::SYSTEM), "deeplink"};
    popups().mergePopupConfig({{"broadcast", {pushedGift, package}}, {"deep_link", {linkGift, package}}});
    auto& lobby = LobbyThemeControl::getInstance();
    lobby.addEnterHandler("deeplink_gift", [](const Value&, Once<> next) {
        DeepLinkControl& links = DeepLinkControl::getInstance();
        // Taking the data out empties it, so a later entry to the lobby does not handle the same
        // gift again and goes to checkoutReward instead.
        const Value gift = std::exchange(User::getInstance().deeplink_data, {});
        if (gift.has("gift_type")) links.sendGetRewardCmd(false, RewardGiftType(gift["gift_type"].asInt()));
        links.onCollectRewardCoin(gift, true);
        if (!gift) links.checkoutReward();  // of a link that was tapped while the game loaded
        next();
    });
    lobby.addEnterHandler("broadcast_gift", [](const Value& pair, Once<> next) {
        GiftControl::getInstance().collectBroadcastCoins(pair);
        next();
    });
    lobby.addEnterHandler("regression_notification", [](const Value& pair, Once<> next) {
        GiftControl::getInstance().collectRecallCoins(pair);
        next();
    });
    lobby.addEnterHandler("waiting_push_gifts", [](const Value&, Once<> next) {
        GiftControl::getInstance().collectWaitingCoins();
        next();
    });
    systems().addRoutes({{"online_get_deeplink_reward", reply(&DeepLinkControl::onOnlineGetDeeplinkReward)},
                         {std::string(COLLECT_REWARD_COIN), reply(&DeepLinkControl::onGiftBooked)}});

    addJourneyStep("link", [](const StepWords& words) -> std::string {
        // The first word is the step's own name, so one parameter makes two words. A returned text
        // tells what is wrong; an empty one means success.
        if (words.size() != 2) return "link wants its parameter";
        launchData::deliverLink(words[1]);
        return "";
    });
    addJourneyStep("notification", [](const StepWords& words) -> std::string {
        if (words.size() != 3) return "notification wants an id and a key";
        // The id and the key travel as one text: 12 and abc become "12#abc".
        launchData::deliverPush(words[1] + "#" + words[2]);
        return "";
    });
}

}
