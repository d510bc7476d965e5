/*
 * Decides by campaign what the gift of a link shows, and hooks gifts that came with the login into
 * the lobby. loadGiftsFromOutside registers the two popups and two enter handlers. One handler
 * feeds the login's link data to onCollectRewardCoin; the other passes a pushed pair to the gift
 * control and then forgets it.
 */
#include "src/Controllers/DeepLinkControl.h"

#include "src/Common/Native.h"
#include "src/Controllers/Download/DownloadTypes.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Model/User.h"
#include "src/Systems/Gift/GiftControl.h"
#include "src/Systems/Gift/GiftDialogs.h"
#include "src/Systems/LuckyStar/WelcomeBackWeekController.h"
#include "src/UI/PopupController.h"

namespace ravo {

Value DeepLinkControl::getNotificationData(bool force) {
    // The device is asked only when nothing is kept and force is set; the answer is then kept for
    // later calls.
    if (!_notification && force) _notification = getSDKNotificationData();
    return _notification;
}

void DeepLinkControl::onCollectRewardCoin(const Value& data, bool showPop) {
    if (isMac() || isWindows()) return;
    const auto popup = [&data] { popups().addDialogToPopupFront("deep_link", data); };
    // Without the field this is -1, so a LUCKY or NORMAL gift opens a popup only for an explicit
    // 0, 1 or 2.
    const int64_t invalid = data["invalid_type"].asInt(-1);
    const bool refused = invalid == 1 || invalid == 2;
    switch (static_cast<RewardGiftType>(data["gift_type"].asInt())) {
        using enum RewardGiftType;
        case WelcomBackWeek:
            if (const Value& back = data["old_user_welcome_back"])
                WelcomeBackWeekController::getInstance().setWelcomeBackData(back);
            WelcomeBackWeekController::getInstance().showWelcomeBackPopup();
            break;
        case CALLBACK:
            if (refused)
                popup();
            else if (data.has("prize"))
                WelcomeBackWeekController::getInstance().showWelcomeBackPopup(data);
            break;
        case VipDeeplink:
        case Deeplink:
        case INS:
            if (data.has("gift_coins")) popup();
            break;
        case LUCKY:
        case NORMAL:
            if (!showPop)
                setLuckyRewardData(data);
            else if (refused || invalid == 0)
                popup();
            break;
    }
}

void loadGiftsFromOutside() {
    const PopupPackage package{static_cast<int>(DOWNLOAD_TYPE::SYSTEM), "deeplink"};
    // onCollectRewardCoin opens its popup by the name "deep_link", so the two names must stay the
    // same.
    popups().mergePopupConfig({{"broadcast", {pushedGift, package}}, {"deep_link", {linkGift, package}}});
    auto& lobby = LobbyThemeControl::getInstance();
    lobby.addEnterHandler("deeplink_gift", [](const Value&, Once<> next) {
        // The exchange empties the login's data, so entering the lobby again does not show the
        // same gift twice.
        DeepLinkControl::getInstance().onCollectRewardCoin(std::exchange(User::getInstance().deeplink_data, {}), true);
        next();
    });
    lobby.addEnterHandler("broadcast_gift", [](const Value& pair, Once<> next) {
        GiftControl::getInstance().collectBroadcastCoins(pair);
        // Comes after the collect, so the pair is handed over before the kept message is emptied.
        DeepLinkControl::getInstance().clearNotificationData();
        next();
    });
}

}
