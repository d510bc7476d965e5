// What the replies of login, keep-alive and store pass through on their way to everybody. The order is fixed: later
// receivers read what earlier ones stored.

#include "src/Absent/AmazingStampController.h"
#include "src/Absent/Facebook.h"
#include "src/Absent/Helpshift.h"
#include "src/Absent/ThemePubControl.h"
#include "src/Controllers/Download/CacheRepair.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Record/RecordControl.h"
#include "src/Controllers/Reward/BalanceRepair.h"
#include "src/Controllers/SystemController.h"
#include "src/Entrance/FeatureLists.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Promotion/PromotionControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Hosts/Vip/VipDetailControl.h"
#include "src/Model/Attribution.h"
#include "src/Model/User.h"
#include "src/Network/Protocols.h"
#include "src/Systems/ActComps/Festival/ActivityComponent_Festival.h"
#include "src/Systems/ActComps/Independence/ActivityComponent_Independence.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/DailyBonus/DailyBonusController.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

// Makes a step from a method without arguments. The instance is fetched when the step runs, not
// when the list is built, and a returned value is dropped.
template <class Module, class Result>
ReplyStep call(Result (Module::*operation)()) {
    return [operation](User&, const Value&) { (Module::getInstance().*operation)(); };
}

/// Left out when the reply lacks the field.
template <class Module>
ReplyStep part(std::string_view field, void (Module::*operation)(const Value&)) {
    // The name is held as a view, so pass a literal or a constant; a temporary string would be
    // gone before the first reply.
    return [field, operation](User&, const Value& reply) {
        if (reply.has(field)) (Module::getInstance().*operation)(reply[field]);
    };
}

/// Every system that has a route for the command.
ReplyStep systemsTake(std::string_view command) {
    // This is where a reply enters the routes, among them those that loadActivityHooks and
    // loadPurchaseHooks add. Steps before it in a list prepare what those receivers read, steps
    // after it see what they have done.
    return [command](User&, const Value& reply) { systems().oncmd(command, reply); };
}

/// The season and the open challenge game, which the store and the systems ask for.
ReplyStep challengeTakes(std::string_view command) {
    // In the login and keep-alive lists it comes before systemsTake for the same command, so the
    // systems find the new season already set.
    return [command](User&, const Value& reply) { challengeHub().setPreData(reply, command); };
}

// The tag is set before the two refreshes that follow it. Besides the use in collectStoreSteps,
// User gets this function as its rebuildLobby call.
void rebuildLobby(std::string_view tag) {
    LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    lobby.setLobbyViewRefreshTag(tag);
    lobby.refreshLobbyThemeView();
    lobby.refreshActivityView();
}

// Account, store and clock come first because the later steps build on them: Helpshift, for
// instance, signs in with user.user_id, which takeAccount must have filled. Store items and the
// challenge season are in place before systemsTake(LOGIN) tells the systems, and Attribution hears
// of the user at the very end.
std::vector<ReplyStep> loginSteps() {
    return {
        &User::takeAccount,
        &User::takeVisit,
        [](User&, const Value& reply) { VipDetailControl::getInstance().setVipNewValue(reply); },
        [](User&, const Value&) {
            LobbyThemeControl::getInstance().setHotTodayData(Value::map({{"is_login", true}}));
        },
        &User::takeVipAndTests,
        &User::takeStore,
        &User::takeClock,
        challengeTakes(LOGIN),
        [](User& user, const Value&) { user.refreshHeader(); },
        part("store_info", &StoreControl::updatePurchaseItems),
        part("endless_deal_status", &StoreControl::updateEndlessDeal),
        [](User&, const Value&) { PromotionControl::getInstance().resetPromotionLeftTime(true); },
        [](User& user, const Value&) { Helpshift::getInstance().login(std::to_string(user.user_id)); },
        call(&Helpshift::getUnreadMessagesCount),
        part("last_b_ranking", &ActivityBController::addCheckRankPrizeData),
        [](User&, const Value& reply) {
            // The inner value is tested, so a reply that lacks either level adds no handler for
            // the lobby.
            const Value& lounge = reply["byd_end_season_send_lounge_pass"]["lounge"];
            if (lounge) LobbyThemeControl::getInstance().addEnterHandleData("lounge_end", lounge);
        },
        [](User&, const Value& reply) {
            // Comes before repairCache further down, so resources that the server names are
            // cleared before the cache is repaired.
            if (const Value& broken = reply["client_resources_flag"]) downloads().clearErrorRes(broken);
        },
        part("client_theme_progress_flag", &ThemePubControl::checkThemeSaveData),
        [](User&, const Value&) { repairCache(); },
        &User::takeDeeplink,
        systemsTake(LOGIN),
        call(&AmazingStampController::initEasyStampList),
        [](User&, const Value& reply) {
            // The presence of the field is the signal; its value is not read.
            if (reply.has("retained2")) Attribution::getInstance().retained2();
        },
        &User::onFBEventLog,
        part("client_fb_relogin_tag", &Facebook::setReloginFlag),
        [](User&, const Value& reply) { Facebook::getInstance().setDefaultFriend(reply["client_fb_friend_ls"]); },
        &User::takeDeeplink,  // again: a system may have used it up
        &User::takePass,
        [](User& user, const Value&) { Attribution::getInstance().login(user); },
    };
}

// The heartbeat comes first and the balance checks follow the systems. The store's refresh event
// is pushed after systemsTake, so its listeners find both the new products and the systems' new
// state. Fields handled by part are optional: a keep-alive without store_info leaves the items as
// they were.
std::vector<ReplyStep> keepAliveSteps() {
    return {
        &User::takeHeartbeat,
        [](User&, const Value& reply) { JackpotControl::getInstance().onKeepAlive(reply); },
        &User::showConflict,
        &User::takeDay,
        challengeTakes(KEEP_ALIVE),
        part("store_info", &StoreControl::updatePurchaseItems),  // before the systems, which read the new products
        part("endless_deal_status", &StoreControl::updateEndlessDeal),
        part("last_b_ranking", &ActivityBController::addCheckRankPrizeData),
        systemsTake(KEEP_ALIVE),
        [](User&, const Value&) { EventCenter::getInstance().pushEvent(EVENTNAMES::STORE::REFRESH_KEEPALIVE_SHOW); },
        call(&DailyBonusController::refreshDailyBonusCount),
        [](User&, const Value& reply) { BalanceRepair::getInstance().onKeepAlive(reply); },
        &User::checkBalances,
        part("adjust", &RecordControl::record_KEEP_ALIVE),
        part("fb_purchase_tag", &RecordControl::record_FACEBOOK),
    };
}

/// Asked before the reply is applied, which may end the promotion.
struct OfferBefore : Single<OfferBefore> {
    // Overwritten at the start of each collect_store, so the answer for an earlier purchase can't
    // be taken for this one.
    bool ran = false;
};

// Here the systems hear the reply before store_info is applied, the reverse of the keep-alive. The
// purchase hooks therefore run while the store still has its previous items, and must read new
// ones from the reply itself.
std::vector<ReplyStep> collectStoreSteps() {
    return {
        [](User&, const Value&) { libUI::hideLoading(); },
        [](User&, const Value&) { OfferBefore::getInstance().ran = StoreControl::getInstance().isOfferPromotion(); },
        part("black_friday_promotion_info", &ActivityComponent_Festival::setBlackFridayPromotionInfoData),
        part("choose_one_deal", &ActivityComponent_Independence::setChooseOneDealData),
        systemsTake("collect_store"),
        part("store_info", &StoreControl::updatePurchaseItems),
        part("endless_deal_status", &StoreControl::updateEndlessDeal),
        [](User&, const Value&) {
            // Goes by the answer from before the reply. If the promotion was running then and has
            // ended since, asking the store now would give false and the lobby would keep showing
            // it.
            if (OfferBefore::getInstance().ran) rebuildLobby("cs_promotion");
        },
        part("cashback", &StoreControl::setCashbackData),
        &User::takeCollected,
    };
}

}

// Fills User with lists and functions, so that the model itself need not know the receivers. The
// lists are built at this point; the receivers are looked up as the steps run.
void loadPlayerReplies() {
    User::getInstance().replySteps = {.login = loginSteps(),
                                      .keepAlive = keepAliveSteps(),
                                      .collectStore = collectStoreSteps(),
                                      .showPurchase = showPurchase,
                                      .rebuildLobby = rebuildLobby};
}

}
