/*
 * Keeps the daily prize's record up to date and brings its reminder to the lobby. Replies to
 * several commands all pass through takeRecord(), which drops repeats, stores the block and
 * announces the change. Entering the lobby may then queue the reminder, and a collected prize is
 * booked and handed to the map that is stamping.
 */
#include "src/Systems/DailyBonus/Prize/DailyPrizeController.h"

#include "src/Common/GameScene.h"
#include "src/Common/ServerClock.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Model/ReplyFields.h"
#include "src/Network/Socket.h"
#include "src/Systems/DailyBonus/DailyBonusController.h"
#include "src/Systems/DailyBonus/Prize/DailyPrizeDialogs.h"
#include "src/Systems/DailyBonus/Prize/DailyPrizeMap.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr const char* kPrizeForceDialog = "daily_prize_force";

int prizeCountUpTo(const Value& field, int most) {
    return static_cast<int>(std::clamp<int64_t>(field.asInt(), 0, most));
}

}

DailyPrizeRecord DailyPrizeRecord::read(const Value& block) {
    constexpr int kLongestCycle = 366;
    DailyPrizeRecord record;
    // The cycle is read first because it bounds the stamps and the chests' counts. With a cycle of
    // 28, a count of 30 stamps becomes 28, and isOpen is then false whatever the server's flag
    // says.
    record.cycle = prizeCountUpTo(block["cycle"], kLongestCycle);
    record.stamps = prizeCountUpTo(block["stamps"], record.cycle);
    record.weekDay = prizeCountUpTo(block["week_day"], kWeekDays);
    record.isOpen = isOn(block["open"]) && record.stamps < record.cycle && record.weekDay < kWeekDays;
    record.nextDayAt = block["next_day_ts"].asNumber();
    // Both lists get their full length whatever the block holds, so readers may index them up to
    // kWeekDays and kChests.
    for (size_t day = 0; day < kWeekDays; ++day) record.week.push_back(block["week"][day]);
    for (size_t index = 0; index < kChests; ++index) {
        const Value& chest = block["chests"][index];
        record.chests.push_back({prizeCountUpTo(chest["stamps"], record.cycle), chest["prize"]});
    }
    return record;
}

void DailyPrizeController::load() {
    for (const char* command : {"keepalive", "get_daily_prize"}) route(command, &DailyPrizeController::takeRecord);
    for (const char* command : {"login", "enter_lobby"}) route(command, &DailyPrizeController::onEnterLobby);
    route("collect_daily_prize", &DailyPrizeController::onCollect);

    const PopupPackage package{DOWNLOAD_TYPE::SYSTEM, "daily_prize"};
    popups().mergePopupConfig({{kPrizeForceDialog, {popup<DailyPrizeForceDialog>, package}},
                               {"daily_prize_pop", {popup<DailyPrizePop>, package}}});
    LobbyThemeControl::getInstance().addEnterHandler(kPrizeForceDialog, [this](const Value&, Once<> next) {
        // The lobby's chain goes on only when `next` is called: at once if there is no stamp to
        // take, otherwise through the popup's callback.
        if (!isOpen()) return next();
        popups().popupDialogDirectly(kPrizeForceDialog, {}, std::move(next));
    });
}

void DailyPrizeController::reset() {
    _block = {};
    _record = {};
}

double DailyPrizeController::getTimeLeft() const { return std::max(0.0, _record.nextDayAt - getServerTime() / 1000); }

void DailyPrizeController::sendCollect(AnswerCall then) {
    sendRequest("collect_daily_prize", Value::map(), {.resend = true, .modal = true}, std::move(then));
}

void DailyPrizeController::takeRecord(const Value& reply) {
    const Value& block = reply["daily_prize"];
    // Keep-alives mostly repeat the same block. Comparing it with the stored one spares listeners
    // a redraw and leaves the timer alone; a reply without the block keeps the old record.
    if (!block.has("cycle") || block == _block) return;
    _block = block;
    _record = DailyPrizeRecord::read(block);
    dailyBonus().refreshDailyBonusCount();
    updateEvent(kChanged);

    constexpr double kMargin = 1;
    if (getTimeLeft() <= 0) return;
    // Asks for the new day's record one second after the day should turn, so that the request does
    // not arrive just before it. The check inside covers a reset() in the meantime, which empties
    // the record.
    timers().addCallFunc(
        "next_day", getTimeLeft() + kMargin,
        [this] {
            if (isAvailable()) potp().send("get_daily_prize", Value::map(), true);
        },
        this);
}

void DailyPrizeController::onEnterLobby(const Value& reply) {
    takeRecord(reply);
    // Nothing is queued without an open stamp or while the reminder is already up, since both
    // login and enter_lobby lead here.
    if (!isOpen() || popups().getDialog(kPrizeForceDialog)) return;
    LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    lobby.addEnterHandleData(kPrizeForceDialog);
    // A player already in the lobby has its entry handled now, so the reminder need not wait for
    // another entry.
    if (isInLobby()) lobby.handleEnterLobby();
}

void DailyPrizeController::onCollect(const Value& reply) {
    // The record goes first, so listeners already see the new stamp when the map receives the
    // prize.
    takeRecord(reply);
    const Value& prize = reply["daily_prize_result"];
    if (!prize) return;
    const BookedPrize won(prize, {.update_chips = true});
    if (stampingMap) stampingMap->takePrize(won);
}

}
