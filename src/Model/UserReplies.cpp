// The replies that pass through the player model on their way to everybody, and what it takes from a keep-alive.

#include "engine/base/Guard.h"
#include "src/Common/DebugTips.h"
#include "src/Common/Fonts.h"
#include "src/Common/LoginHook.h"
#include "src/Common/RavoState.h"
#include "src/Common/Reports.h"
#include "src/Event/EventCenter.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Network/Protocols.h"
#include "src/UI/CommonPopController.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

/// Tells the player that he has logged in on another device.
struct ConflictNote : Single<ConflictNote> {
    Handle<CommonPopDialog> dialog;
};

}

void User::run(std::span<const ReplyStep> steps, const Value& reply) {
    for (const ReplyStep& step : steps) guard("User::oncmd", [&] { step(*this, reply); });
}

void User::oncmd(std::string_view cmd, Value data) {
    if (cmd == LOGIN) {
        // The receivers behind the model rely on the list.
        if (!data.has("event_list")) data.set("event_list", Value::list());
        run(replySteps.login, data);
    } else if (cmd == KEEP_ALIVE) {
        if (amount(data["time"], -1) >= 0) run(replySteps.keepAlive, data);
    } else if (cmd == "collect_store") {
        run(replySteps.collectStore, data);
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

void User::takeCollected(const Value& reply) { setChips(reply); }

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

}
