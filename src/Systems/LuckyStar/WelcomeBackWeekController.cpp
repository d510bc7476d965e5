/*
 * Keeps the player's lucky-star record from server replies and tells the client's other parts when
 * it changes. Most replies go through takeRecord(), which stores the record and asks for a redraw,
 * while a spin's record is stored silently and announced when the spin finishes. Collecting sends
 * a command along with the prize's flight, and the reply credits the prize, stores the new record
 * and then raises an event. The same class opens the feature's dialogs and hooks the gift into
 * entering the lobby.
 */
#include "src/Systems/LuckyStar/WelcomeBackWeekController.h"

#include "src/Common/ServerClock.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Controllers/Reward/TapCollect.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/LuckyStar/LuckyStarTasks.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr const char* kLuckyStarName = "lucky_star";  // of the activity, its lobby entry and its block in replies
constexpr const char* kCollectLuckyStarSign = "collect_lucky_star_sign";
constexpr const char* kLuckyStarPrizeField = "lucky_star_prize";

void pushLuckyStarEvent(std::string_view event, Value data = {}) {
    EventCenter::getInstance().pushEvent(event, std::move(data));
}

}

void WelcomeBackWeekController::load() {
    for (const char* command : {"login", "keepalive", "collect_coins", "collect_soc"})
        route(command, &WelcomeBackWeekController::takeRecord);
    route("enter_lobby", &WelcomeBackWeekController::onEnterLobby);
    route("batch_spin", &WelcomeBackWeekController::onSpin);
    route(kCollectLuckyStarSign, &WelcomeBackWeekController::onSignCollected);
    route("collect_lucky_star_task", &WelcomeBackWeekController::onTaskCollected);
    systems().listenToSlots<WelcomeBackWeekController>();
    // Both paths must pass next on. Without a due gift it runs at once, else when the dialog has
    // closed, and showLuckyStarDialog() runs it itself if it opens nothing.
    LobbyThemeControl::getInstance().addEnterHandler(kLuckyStarName, [this](const Value&, Once<> next) {
        if (!isSignDue()) return next();
        showLuckyStarDialog(std::move(next));
    });
}

// ---- The week ----

bool WelcomeBackWeekController::canPlayLuckyStar() const {
    return getLuckyStarLeftTime() > 0 && !luckyStarLastDayCompleted();
}

double WelcomeBackWeekController::getLuckyStarLeftTime() const {
    // An end time of zero or less gives 0 without asking the clock, and a time already past is
    // raised to 0.
    return _luckyStar.endTime() > 0 ? std::max(0.0, getTsLeftTime(_luckyStar.endTime())) : 0;
}

double WelcomeBackWeekController::getLuckyStarTodayLeftTime() const {
    constexpr double kSecondsOfDay = 86400;
    // Takes the full days after today off the week's remaining time. If kDays is 7, day 5 with
    // 200000 seconds left has 2 days to come, which leaves 200000 - 172800 = 27200 seconds for
    // today.
    const int daysToCome = LuckyStarRecord::kDays - _luckyStar.today();
    return std::max(0.0, getLuckyStarLeftTime() - daysToCome * kSecondsOfDay);
}

bool WelcomeBackWeekController::isSignDue() const {
    // The record still reports the gift as due until the reply arrives, so a pending command has
    // to count as collected, or the gift would be offered again meanwhile.
    return _luckyStar.isSignDue() && !requests().isWaiting(kCollectLuckyStarSign);
}

bool WelcomeBackWeekController::luckyStarLastDayCompleted() const {
    // Asks the record and not isSignDue() of this class: while a collect command is pending, the
    // week stays open.
    return _luckyStar.isLastDay() && _luckyStar.isDayDone() && !_luckyStar.isSignDue();
}

LuckyStarMission WelcomeBackWeekController::getLuckyStarNowMissionType() const {
    return getLuckyStarMissionType(_luckyStar.currentTask().type);
}

void WelcomeBackWeekController::takeRecord(const Value& reply) {
    const Value& record = reply[kLuckyStarName];
    // A reply without the block keeps the stored record, and an unchanged record causes no redraw.
    if (!record.isMap() || record == _luckyStar.value()) return;
    _luckyStar = LuckyStarRecord(record);
    // Has to follow the assignment, because isSignDue() reads the stored record.
    if (isSignDue()) LobbyThemeControl::getInstance().addEnterHandleData(kLuckyStarName);
    pushLuckyStarEvent(EVENTNAMES::LUCKY_STAR::UPDATE_THEME_ICON);
    sideIcons().refresh(kLuckyStarName);
}

/// The gift of a dialog that was closed too soon is offered again.
void WelcomeBackWeekController::onEnterLobby(const Value& reply) {
    takeRecord(reply);
    // takeRecord() leaves early when the record is unchanged, so a gift that is still due must be
    // registered here too.
    if (isSignDue()) LobbyThemeControl::getInstance().addEnterHandleData(kLuckyStarName);
}

// ---- In a slot ----

void WelcomeBackWeekController::actionOnEnterTheme(int) { pushLuckyStarEvent(EVENTNAMES::LUCKY_STAR::SHOW_THEME_TIP); }

/// The icon hears of the progress only when the reels have stopped.
void WelcomeBackWeekController::onSpin(const Value& result) {
    const LuckyStarRecord record(result[kLuckyStarName]);
    if (!record.value().isMap()) return;
    // A record of another day can't continue the old progress, so it takes the ordinary path with
    // its immediate redraw, and _beforeSpin stays untouched.
    if (record.today() != _luckyStar.today()) return takeRecord(result);
    // The new record counts at once for all who ask, and the old one becomes the starting point
    // that the icon compares with. No event goes out here, as it would show the result while the
    // reels turn.
    _beforeSpin = std::exchange(_luckyStar, record);
}

void WelcomeBackWeekController::actionOnFinishSpin(int, const Value& result) {
    // The spin's result only tells whether to announce. What is sent is the stored record, which
    // another reply may have renewed since.
    if (result.has(kLuckyStarName)) pushLuckyStarEvent(EVENTNAMES::LUCKY_STAR::ADD_PROGRESS, _luckyStar.value());
}

// ---- Screens ----

void WelcomeBackWeekController::showLuckyStarDialog(Once<> closed) {
    // The callback is run even if no dialog opens, so a caller waiting for the close can carry on.
    if (!canPlayLuckyStar() || popups().getDialog("lucky_star_popup")) return closed();
    popups().popupDialogDirectly("lucky_star_popup", Value::map({{"delay", 0}}), std::move(closed));
}

void WelcomeBackWeekController::showLuckyStarRuleDialog() { popups().popupDialogDirectly("lucky_star_rule"); }
void WelcomeBackWeekController::showLuckyStarSignBoxDialog() { popups().popupDialogDirectly("lucky_star_sign_box"); }
void WelcomeBackWeekController::showLuckyStarRewardDialog() { popups().popupDialogDirectly("lucky_star_reward"); }

void WelcomeBackWeekController::showLuckyStarSignRewardDialog() {
    popups().popupDialogDirectly("lucky_star_sign_reward");
}

// ---- Collecting ----

float WelcomeBackWeekController::sendLuckyStarSignRewardCollect(int day, const Value& prize, const Node* button) {
    // Days count from 1 and the command's index from 0, so day 3 is sent as 2.
    return collect(kCollectLuckyStarSign, Value::map({{"prize_index", day - 1}}), prize, button);
}

float WelcomeBackWeekController::sendLuckyStarTaskRewardCollect(int day, const LuckyStarRecord::Claim& claim,
                                                                const Node* button) {
    const Value payload = Value::map({{"prize_index", day - 1}, {"index", claim.index}});
    return collect("collect_lucky_star_task", payload, claim.prize, button);
}

float WelcomeBackWeekController::collect(std::string command, Value payload, const Value& prize, const Node* button) {
    // Only failure is handled here. A good reply reaches onSignCollected() or onTaskCollected()
    // through the routes set in load().
    const auto answered = [](const Answer& answer) {
        if (!answer) pushLuckyStarEvent(EVENTNAMES::LUCKY_STAR::COLLECT_FAILED);
    };
    return collectAtTap({.command = std::move(command),
                         .payload = std::move(payload),
                         .coins = amount(prize["coins"]),
                         .button = button,
                         .prizeField = kLuckyStarPrizeField,
                         .chips = amount(prize["chips"])},
                        {this, answered});
}

void WelcomeBackWeekController::onSignCollected(const Value& reply) {
    onCollected(reply, EVENTNAMES::LUCKY_STAR::FIRST_GUID);
}

void WelcomeBackWeekController::onTaskCollected(const Value& reply) {
    onCollected(reply, EVENTNAMES::LUCKY_STAR::ADD_GIFT);
}

void WelcomeBackWeekController::onCollected(const Value& reply, std::string_view event) {
    const Value& prize = reply[kLuckyStarPrizeField];
    // Without "win" nothing is credited, and neither the record nor the screens change.
    if (!prize.has("win")) return;
    collectCommonReward(prize, {.update_chips = true, .coinsAdded = true, .mute_dialog = true});
    // The record is stored before the event goes out, so listeners that ask for it get the state
    // after collecting.
    takeRecord(reply);
    pushLuckyStarEvent(event);
}

}
