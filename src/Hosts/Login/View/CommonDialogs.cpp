/*
 * Builds the small dialogs that the popup queue opens by key, and carries the coins for a Facebook
 * login from the server's reply to the player. The login reply fills FacebookReward; on entering
 * the lobby showFacebookReward takes the coins out and opens the dialog that collects them. The
 * offer kept beside them feeds the popup that invites the player to connect. loadCommonDialogs
 * ties all this to the popup table, the reply routes, the failure events and the lobby's entry
 * steps, so it has to run before any of these keys is used.
 */
#include "src/Hosts/Login/View/CommonDialogs.h"

#include "src/Common/GameScene.h"
#include "src/Common/Packages.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/TapCollect.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivityRecords.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Ads/RewardedVideos.h"
#include "src/Hosts/EmeraldsBank/EmeraldsBank.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/Login/View/FacebookGuide.h"
#include "src/Model/ReplyFields.h"
#include "src/Network/Protocols.h"
#include "src/UI/CoinsDialog.h"
#include "src/UI/CommonPopController.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

LoginControl& login() { return LoginControl::getInstance(); }
void quit() { login().exitGame(); }
void connectFacebook() { login().accounts().loginPlatform(ACCOUNT_PLATFORM::FACEBOOK); }
void leaveFacebook() { login().accounts().leavePlatform(ACCOUNT_PLATFORM::FACEBOOK); }

// ---- Questions and notices ----

constexpr Tip kExit{.layout = "commontips/exit/ui/exit",
                    .texts = {{{"label_title", "COMMON_POP.title_sure"}}},
                    .content = "COMMON_POP.content_exit",
                    .buttons = {{{"btn_1", "COMMON_BUTTON.quit_now", quit}, {"btn_2", "COMMON_BUTTON.btn_str_stay"}}}};

constexpr Tip kFacebook{.layout = "commontips/facebooktips/ui/facebooktips_sign",
                        .texts = {{{"title", "COMMON_POP.title_fb_connect", 620},
                                   {"icon1.label1", "COMMON_POP.content_fb_1_1", 222},
                                   {"icon1.label2", "COMMON_POP.content_fb_1_2", 222},
                                   {"icon2.label1", "COMMON_POP.content_fb_2_1", 222},
                                   {"icon2.label2", "COMMON_POP.content_fb_2_2", 222},
                                   {"icon3.label1", "COMMON_POP.content_fb_3_1", 222},
                                   {"icon3.label2", "COMMON_POP.content_fb_3_2", 222},
                                   {"btn_connect.label", "COMMON_BUTTON.connect", 230}}},
                        .buttons = {{{"btn_connect", {}, connectFacebook}}}};

constexpr Tip kFacebookConnected{
    .layout = "commontips/facebooktips/ui/facebooktips_successful",
    .texts = {{{"label1", "COMMON_POP.content_fb_success_1", 660}, {"label2", "COMMON_POP.content_fb_success_2", 660}}},
    .buttons = {{{"btn_collect", "COMMON_BUTTON.collect"}}}};

constexpr Tip kFacebookFailed{
    .layout = "commontips/tips_oopconnectionfacebook/ui/tips_oopconnectionfacebook",
    .texts = {{{"label_title", "COMMON_POP.title_oops"}, {"content", "COMMON_POP.content_fb_failed", 580}}},
    .buttons = {{{"btn_1", "COMMON_BUTTON.retry", connectFacebook}}}};

constexpr Tip kFacebookLogout{
    .layout = "commontips/tip/ui/tips_facebooklogout",
    .texts = {{{"label_title", "COMMON_POP.title_sure"}}},
    .content = "COMMON_POP.content_logout",
    .buttons = {{{"btn_left", "COMMON_BUTTON.log_out", leaveFacebook}, {"btn_right", "COMMON_BUTTON.cancel"}}}};

// The tip is a template argument, so each use becomes a plain function without a capture that fits
// the popup table. This needs tips with static storage, which the constants above have.
template <const Tip& tip>
Own<Dialog> ask(const Value&) {
    return makeCreatorNode<TipDialog>(tip);
}

// ---- Coins ----

constexpr const char* kFacebookCoins = "fb_login_free_coins";  // in the login's reply, until they are collected

// Pays the coins of a first Facebook login. The base class gets the names of the layout's items
// and the sum; only the way of paying differs here.
class FacebookRewardDialog : public CoinsDialog {
public:
    explicit FacebookRewardDialog(double coins)
        : CoinsDialog(kFacebookConnected, {"icon", "label_coins", "btn_collect"}, coins) {}

private:
    float pay() override {
        // Without coins nothing is sent to the server, and no time is asked for an animation.
        if (coins() <= 0) return 0;
        return collectAtTap(
            {.command = "collect_fb_login_free_coins", .coins = coins(), .button = root()->item("label_coins")},
            [](const Answer&) { EventCenter::getInstance().pushEvent(EVENTNAMES::EVT_FACEBOOK_FIRST_LOGIN_COIN); });
    }
};

Own<Dialog> facebookReward(const Value& data) {
    return makeCreatorNode<FacebookRewardDialog>(data["coins"].asNumber());
}

// Shared between the reply routes, which write it, and the dialogs, which read it. The coins are
// used up by showing them, while the offer stays until a later reply changes it.
struct FacebookReward : Single<FacebookReward> {
    double coins = 0;  ///< that the last login brought
    Value offer;       ///< {coins}: what connecting would bring
};

void showFacebookReward(const Value&, Once<> next) {
    // The coins are taken out before the dialog opens, so entering the lobby again doesn't show
    // them twice. With 5000 waiting, the first entry opens the dialog with 5000; the second finds
    // 0 and goes straight on.
    const double coins = std::exchange(FacebookReward::getInstance().coins, 0);
    if (coins <= 0) return next();
    // The dialog takes over `next`, so the remaining entry steps wait for it. Each way out of this
    // function must either call `next` or hand it on, or the entry would stop here.
    popups().popupDialogDirectly("facebooktips_successful", Value::map({{"coins", coins}}), std::move(next));
}

constexpr Tip kVideoThanks{.layout = "ad_collect/ui/ad_collect",
                           .texts = {{{"title", "COMMON_POP.title_ad_collect"}}},
                           .buttons = {{{"btn_ok", "COMMON_BUTTON.collect"}}}};

// Thanks for a watched video. It pays as any coin dialog does and then reports the collected sum
// to the rewarded videos.
class VideoThanksDialog : public CoinsDialog {
public:
    explicit VideoThanksDialog(double coins)
        : CoinsDialog(kVideoThanks, {"node_coin.img_coins", "node_coin.label_coins", "btn_ok"}, coins) {}

private:
    float pay() override {
        // The base pays first, and its duration is kept and returned, so the report in between
        // doesn't change how long the dialog waits.
        const float seconds = CoinsDialog::pay();
        rewardedVideos().onThanksCollected(coins());
        return seconds;
    }
};

/// Who opens it says which offer the video came from, and claims the coins when it has closed.
Own<Dialog> videoThanks(const Value& data) {
    const std::string from = data["from"].asText();
    const ADSControl& ads = ADSControl::getInstance();
    // The sum depends on the offer that led to the video: "ooc_pop" reads the out of coins sum,
    // for example. A missing or unknown origin falls to the plain reward.
    const double coins = from == "bigwin_pop"    ? ads.getBigwinCoins()
                         : from == "ooc_pop"     ? ads.getOOCcoins()
                         : from == "restore_pop" ? ads.getRestoreCoins()
                                                 : ads.getRewardCoin();
    return makeCreatorNode<VideoThanksDialog>(amount(data["coins"], coins));
}

/// The loading screen says it by itself.
void tellConnectFailed(const Value& platform) {
    // A failed Facebook login has a dialog of its own with a retry button. For the other platforms
    // a short note is enough, and only in the lobby or in a slot.
    if (platform.text() == platformName(ACCOUNT_PLATFORM::FACEBOOK))
        popups().popupDialogDirectly("tips_oopconnectionfacebook");
    else if (isInLobby() || inTheme())
        CommonPopController::getInstance().showNote({"LOGIN.sign_in_failed"});
}

// The key names the package a popup's layout lies in, not the popup. Several popups may share one,
// as both emeralds dialogs do.
PopupPackage system(const char* key) { return {static_cast<int>(DOWNLOAD_TYPE::SYSTEM), key}; }

}

// The keys of this table are what other code passes to the popup queue, and kFacebookGuide is also
// the key of an entry step below. Renaming one means changing its openers too.
void loadCommonDialogs() {
    popups().mergePopupConfig({
        {"ad_collect", {videoThanks, system("ad_collect")}},
        {"emeralds_dialog", {popup<EmeraldsBankDialog>, system("emeralds_bank")}},
        {"emeralds_info_dialog", {popup<EmeraldsInfoDialog>, system("emeralds_bank")}},
        {"exit", {ask<kExit>, system("exit")}},
        {"facebooktips_sign", {ask<kFacebook>, system("facebooktips")}},
        {"facebooktips_successful", {facebookReward, system("facebooktips")}},
        {"tips_facebooklogout", {ask<kFacebookLogout>, system("tip")}},
        {"tips_oopconnectionfacebook", {ask<kFacebookFailed>, system("tips_oopconnectionfacebook")}},
        {kFacebookGuide, {popup<FacebookGuide>, system(kFacebookGuide)}},
    });
    addPlainPopup({.key = "connect_facebook_popup", .fill = [](PlainPage& page) {
                       page.text = {"LOGIN.choose"};
                       // The offer is read when the page is filled, so it is the one from the
                       // latest reply. Without coins in it the page keeps only its text and the
                       // button, with no headline and no prize.
                       if (const Value& offer = FacebookReward::getInstance().offer; offer["coins"].asInt() > 0) {
                           page.headline = {"ADS.free_coins"};
                           page.prize = offer;
                       }
                       page.buttons = {
                           plain::button("btn_connect", {"COMMON_BUTTON.connect"}, connectFacebook).closing()};
                   }});
    for (const std::string_view failed :
         {EVENTNAMES::ACCOUNT_PLATFORM::LOGIN_FAILED, EVENTNAMES::ACCOUNT_PLATFORM::CONNECT_FAILED})
        EventCenter::getInstance().registerEvent(failed, "CommonDialogs", tellConnectFailed);
    // A login reply sets both the coins and the offer anew, even if it brings none. A keep-alive
    // reply touches only the offer, so it can't wipe out coins that still wait for the lobby.
    systems().addRoutes({{std::string(LOGIN),
                          [](const Value& reply) {
                              FacebookReward::getInstance().coins = amount(reply[kFacebookCoins]);
                              FacebookReward::getInstance().offer = reply["connect_facebook"];
                          }},
                         {std::string(KEEP_ALIVE), [](const Value& reply) {
                              keepBlock(reply["connect_facebook"], FacebookReward::getInstance().offer);
                          }}});
    LobbyThemeControl::getInstance().addEnterHandler(kFacebookCoins, showFacebookReward);
    // Unlike the reward above, the guide only joins the end of the popup queue, and `next` is
    // called at once. The steps after it don't wait until the player has closed the guide.
    LobbyThemeControl::getInstance().addEnterHandler(
        kFacebookGuide,
        [](const Value&, Once<> next) {
            popups().addDialogToPopupTail(kFacebookGuide);
            next();
        },
        EnterOrder::Offers);
}

}
