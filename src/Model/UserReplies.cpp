// The replies that pass through the player model on their way to everybody. The order of the steps is fixed: later
// receivers read what earlier ones stored.

#include "engine/base/Guard.h"
#include "src/Absent/AmazingStampController.h"
#include "src/Absent/Facebook.h"
#include "src/Absent/Helpshift.h"
#include "src/Absent/ThemePubControl.h"
#include "src/Common/DebugTips.h"
#include "src/Common/Fonts.h"
#include "src/Common/LoginHook.h"
#include "src/Common/RavoState.h"
#include "src/Common/Reports.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Record/RecordControl.h"
#include "src/Controllers/Reward/BalanceRepair.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Promotion/PromotionControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Hosts/Vip/VipDetailControl.h"
#include "src/Model/Attribution.h"
#include "src/Model/CacheRepair.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Network/Protocols.h"
#include "src/Systems/ActComps/Festival/ActivityComponent_Festival.h"
#include "src/Systems/ActComps/Independence/ActivityComponent_Independence.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/DailyBonus/DailyBonusController.h"
#include "src/UI/CommonPopController.h"
#include "src/UI/PopupController.h"
#include "src/UI/libUI.h"

namespace ravo {

/// In each step the model takes its own part of the reply, or another module is handed its part.
struct ReplyStep {
    std::function<void(User&, const Value& reply)> run;
};

namespace {

ReplyStep own(std::function<void(User&, const Value&)> step) { return {std::move(step)}; }

template <class Module, class Result>
ReplyStep call(Result (Module::*operation)()) {
    return own([operation](User&, const Value&) { (Module::getInstance().*operation)(); });
}

/// Left out when the reply lacks the field.
template <class Module>
ReplyStep part(std::string_view field, void (Module::*operation)(const Value&)) {
    return own([field, operation](User&, const Value& reply) {
        if (reply.has(field)) (Module::getInstance().*operation)(reply[field]);
    });
}

/// Every system that has a route for the command.
ReplyStep systemsTake(std::string_view command) {
    return own([command](User&, const Value& reply) { systems().oncmd(command, reply); });
}

/// The season and the open challenge game, which the store and the systems ask for.
ReplyStep challengeTakes(std::string_view command) {
    return own([command](User&, const Value& reply) { challengeHub().setPreData(reply, command); });
}

void run(User& user, const std::vector<ReplyStep>& steps, const Value& reply) {
    for (const ReplyStep& step : steps) guard("User::oncmd", [&] { step.run(user, reply); });
}

/// Tells the player that he has logged in on another device.
struct ConflictNote : Single<ConflictNote> {
    Handle<CommonPopDialog> dialog;
};

}

const std::vector<ReplyStep>& User::loginSteps() {
    static const std::vector<ReplyStep> steps{
        own(&User::takeAccount),
        own(&User::takeVisit),
        own([](User&, const Value& reply) { VipDetailControl::getInstance().setVipNewValue(reply); }),
        own([](User&, const Value&) {
            LobbyThemeControl::getInstance().setHotTodayData(Value::map({{"is_login", true}}));
        }),
        own(&User::takeVipAndTests),
        own(&User::takeStore),
        own(&User::takeClock),
        challengeTakes(LOGIN),
        own([](User& user, const Value&) { user.refreshHeader(); }),
        part("store_info", &StoreControl::updatePurchaseItems),
        part("endless_deal_status", &StoreControl::updateEndlessDeal),
        own([](User&, const Value&) { PromotionControl::getInstance().resetPromotionLeftTime(true); }),
        own([](User& user, const Value&) { Helpshift::getInstance().login(std::to_string(user.user_id)); }),
        call(&Helpshift::getUnreadMessagesCount),
        part("last_b_ranking", &ActivityBController::addCheckRankPrizeData),
        own([](User&, const Value& reply) {
            const Value& lounge = reply["byd_end_season_send_lounge_pass"]["lounge"];
            if (lounge) LobbyThemeControl::getInstance().addEnterHandleData("lounge_end", lounge);
        }),
        own([](User&, const Value& reply) {
            if (const Value& broken = reply["client_resources_flag"]) downloads().clearErrorRes(broken);
        }),
        part("client_theme_progress_flag", &ThemePubControl::checkThemeSaveData),
        own([](User&, const Value&) { repairCache(); }),
        own(&User::takeDeeplink),
        systemsTake(LOGIN),
        call(&AmazingStampController::initEasyStampList),
        own([](User&, const Value& reply) {
            if (reply.has("retained2")) Attribution::getInstance().retained2();
        }),
        own(&User::onFBEventLog),
        part("client_fb_relogin_tag", &Facebook::setReloginFlag),
        own([](User&, const Value& reply) { Facebook::getInstance().setDefaultFriend(reply["client_fb_friend_ls"]); }),
        own(&User::takeDeeplink),  // again: a system may have used it up
        own(&User::takePass),
        own([](User& user, const Value&) { Attribution::getInstance().login(user); }),
    };
    return steps;
}

const std::vector<ReplyStep>& User::keepAliveSteps() {
    static const std::vector<ReplyStep> steps{
        own(&User::takeHeartbeat),
        own([](User&, const Value& reply) { JackpotControl::getInstance().onKeepAlive(reply); }),
        own(&User::showConflict),
        own(&User::takeDay),
        challengeTakes(KEEP_ALIVE),
        part("store_info", &StoreControl::updatePurchaseItems),  // before the systems, which read the new products
        part("endless_deal_status", &StoreControl::updateEndlessDeal),
        part("last_b_ranking", &ActivityBController::addCheckRankPrizeData),
        systemsTake(KEEP_ALIVE),
        own([](User&, const Value&) {
            EventCenter::getInstance().pushEvent(EVENTNAMES::STORE::REFRESH_KEEPALIVE_SHOW);
        }),
        call(&DailyBonusController::refreshDailyBonusCount),
        own([](User&, const Value& reply) { BalanceRepair::getInstance().onKeepAlive(reply); }),
        own(&User::checkBalances),
        part("adjust", &RecordControl::record_KEEP_ALIVE),
        part("fb_purchase_tag", &RecordControl::record_FACEBOOK),
    };
    return steps;
}

const std::vector<ReplyStep>& User::collectStoreSteps() {
    static const std::vector<ReplyStep> steps{
        part("black_friday_promotion_info", &ActivityComponent_Festival::setBlackFridayPromotionInfoData),
        part("choose_one_deal", &ActivityComponent_Independence::setChooseOneDealData),
        systemsTake("collect_store"),
        part("store_info", &StoreControl::updatePurchaseItems),
        part("endless_deal_status", &StoreControl::updateEndlessDeal),
    };
    return steps;
}

void User::oncmd(std::string_view cmd, Value data) {
    if (cmd == LOGIN) {
        // The receivers behind the model rely on the list.
        if (!data.has("event_list")) data.set("event_list", Value::list());
        run(*this, loginSteps(), data);
    } else if (cmd == KEEP_ALIVE) {
        if (amount(data["time"], -1) >= 0) run(*this, keepAliveSteps(), data);
    } else if (cmd == "collect_store") {
        onCollectStore(data);
    } else if (cmd == "iab_verify") {
        onIab_verify(std::move(data));
    }
}

void User::takeHeartbeat(const Value& reply) {
    if (reply.has("multi_device_login")) {
        send_codeInfo(Splunk_Type::ACTION, Value::map({{"current", "kickoff"}}));
        isKickOff = true;
    }
    if (reply.has("cooking")) purchase_wild_basket = isOn(reply["cooking"]["purchase_wild_basket"]);
    serverTime2 = amount(reply["time"]);
    preLocalTime = app().clock().now() * 1000;
}

void User::showConflict(const Value& reply) {
    // Who has been logged out here needs the way back, also when a change of scene has taken it from him.
    Handle<CommonPopDialog>& shown = ConflictNote::getInstance().dialog;
    if (reply["conflict"].asInt() != 1 || (isKickOff ? shown.alive() : _conflictShown)) return;
    _conflictShown = true;
    CommonPop note{.title = {"COMMON_POP.title_please_note"}, .content = {"COMMON_POP.content_conflict"}};
    if (isKickOff) {
        // The server takes nothing from this device until it has logged in again.
        note.btnFunc = [this] {
            isKickOff = false;  // or a connection that opens later would not log him in
            loginHook().reLogin();
        };
        note.noClose = true;
    }
    shown = CommonPopController::getInstance().showCommonSmallPop1(std::move(note));
}

void User::takeDay(const Value& reply) {
    if (!reply.has("today_date_ts")) return;
    setLastDayTs(amount(reply["today_date_ts"], lastDayTs));
    EventCenter::getInstance().pushEvent(EVENTNAMES::LOBBY::REFRESH_SEE_MORE_RED);
}

/// Reports a balance that has drifted from the server's. It never changes one: the next spin or collect does.
void User::checkBalances(const Value& reply) {
    if (isSpining() || popups().isPopupProcessing()) return;
    const double serverCoins = amount(reply["coins"], coins), serverChips = amount(reply["chips"], chips);
    if (state().appDebugMode) {
        const auto showDrift = [](const char* name, double ours, double theirs) {
            const std::string both = name + COIN_PARSER(ours) + "   S: " + COIN_PARSER(theirs);
            libDebug::showDifferTip(both, COIN_PARSER(ours - theirs));
        };
        if (std::abs(coins - serverCoins) > 100)
            showDrift("COIN C: ", coins, serverCoins);
        else if (std::abs(chips - serverChips) > 10)
            showDrift("CHIP C: ", chips, serverChips);
        return;
    }
    if (level <= 2 || std::abs(coins - serverCoins) <= 300000 || ++_logCoinCnt < 10) return;
    _logCoinCnt = 0;
    send_codeInfo(Splunk_Type::CoinError, Value::map({{"event_type", 1}, {"localC", coins}, {"serverC", serverCoins}}));
}

void User::onCollectStore(const Value& reply) {
    libUI::hideLoading();
    // Asked before the reply is applied, which may end the promotion.
    const bool wasPromotion = StoreControl::getInstance().isOfferPromotion();
    run(*this, collectStoreSteps(), reply);
    if (wasPromotion) rebuildLobby("cs_promotion");
    if (reply.has("cashback")) StoreControl::getInstance().setCashbackData(reply["cashback"]);
    spinUpDialog = goldenWheelDialog = pigBankDialog = {};
    setChips(reply);
}

}
