/*
 * Keeps the server's daily_bonus record and answers questions about rewards, boosters and factors
 * from it. Routed replies and finished videos all end in takeRecord, which replaces the record,
 * refreshes the lobby entry, announces kChanged and sets timers for the next changes. Times left
 * are computed from the record's stamps on every call, so nothing here counts down by itself.
 * Between records, only a collected card and a seen notice change the local copy.
 */
#include "src/Systems/DailyBonus/DailyBonusController.h"

#include "src/Absent/Pachinko.h"
#include "src/Common/GameScene.h"
#include "src/Common/ServerClock.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Controllers/Reward/TapCollect.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/Vip/VipDetailControl.h"
#include "src/Hosts/Vip/VipTables.h"
#include "src/Network/Socket.h"
#include "src/Systems/DailyBonus/Prize/DailyPrizeController.h"
#include "src/Systems/DailyBonus/Slot/DailySlotController.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr const char* kCollectCard = "collect_daily_bonus";

// These names are keys in the record. They also end the ready timers' names and, for boosters,
// name the reward credits.
const char* fieldOf(TimedReward reward) { return reward == TimedReward::Red ? "red" : "blue"; }
const char* fieldOf(BonusBooster booster) { return booster == BonusBooster::Speedy ? "speedy" : "slot_blast"; }
// collect() sends this payload and takeRecord looks for a waiting request with the same one, so
// both must build it here.
Value payloadOf(TimedReward reward) { return Value::map({{"type", static_cast<int>(reward)}}); }
ADSource videoOf(TimedReward reward) { return reward == TimedReward::Red ? ADSource::Reward_3h : ADSource::Reward_15; }

// The stamps are in seconds and the server clock is in milliseconds: a stamp of 1000 at clock
// 990000 leaves 10. A stamp in the past gives 0, not a negative wait.
double secondsUntil(const Value& serverSeconds) {
    return std::max(0.0, serverSeconds.asNumber() - getServerTime() / 1000);
}

}

void DailyBonusController::load() {
    for (const char* command : {"login", "keepalive", "enter_lobby", "collect_store", "get_daily_bonus", kCollectCard})
        route(command, &DailyBonusController::takeRecord);
    // A video's reply passes through onAdsCompleted to takeRecord, so it updates the record just
    // as a routed reply does.
    for (const ADSource source : {ADSource::Reward_15, ADSource::ZarezoVezu, ADSource::Reward_3h})
        setAdReceiver(source, {.success = [this](const Value& reply) { onAdsCompleted(reply); }});

    LoginControl::getInstance().background().setBonusTimes([this] { return getDailyBonusCollectTime(); });

    // A booster may be part of any feature's prize, and changes the waits and factors.
    for (const BonusBooster booster : {BonusBooster::Speedy, BonusBooster::SlotBlast})
        setRewardCredit(fieldOf(booster), [this](const Value&, const Value&) { requestRecord(); });

    addLobbyEntry(
        {.id = 1, .key = "wheel", .open = [this] { showBonusDialog(); }, .count = [this] { return getReadyCount(); }});
}

void DailyBonusController::takeRecord(const Value& reply) {
    // A reply without a blue entry leaves the held record as it was, and no timers are set.
    if (!reply["daily_bonus"].has("blue")) return;
    _record = reply["daily_bonus"];
    // A record written before the server handled a tap would still hold the coins and make the
    // card collectable again, so the card stays empty while its collect request waits.
    for (const TimedReward reward : {TimedReward::Red, TimedReward::Blue})
        if (requests().isWaiting(kCollectCard, payloadOf(reward))) emptyCard(reward);
    refreshLobbyEntry();
    updateEvent(kChanged);

    // The footer's count goes up when the next wait ends.
    constexpr const char* kTimer = "daily_bonus_ready";
    // Refreshing slightly late makes sure that the wait is over when isReady looks: 10 seconds
    // left refreshes after 10.1.
    constexpr double kMargin = 0.1;
    for (const TimedReward reward : {TimedReward::Red, TimedReward::Blue})
        if (const double left = getTimeLeft(reward); left > 0)
            timers().addCallFunc(std::string(kTimer) + fieldOf(reward), left + kMargin,
                                 [this] { refreshLobbyEntry(); });

    // The spin multiplier starts over without a word from the server.
    constexpr double kResetMargin = 1;
    // Asks a second after the end, so 90 seconds left asks after 91. The answer comes back to
    // takeRecord, which sets the timer for the next end.
    if (const double left = secondsUntil(_record["multiplier"]["end_ts"]); left > 0)
        timers().addCallFunc(
            "multiplier_reset", left + kResetMargin, [this] { requestRecord(); }, this);
}

// Stays silent until a first record has come, so a daily bonus that isn't offered isn't asked for.
void DailyBonusController::requestRecord() const {
    if (_record) potp().send("get_daily_bonus", Value::map(), true);
}

void DailyBonusController::showBonusDialog() {
    if (!_record) return popups().popupDialogDirectly("bonus_opens_soon");
    if (popups().getDialog("bonus")) return;
    if (inTheme()) requestRecord();  // spins fill the multiplier's bar, and their results don't say so
    popups().popupDialogDirectly("bonus");
}

void DailyBonusController::showVeDiveReDialogs(const Value& state) {
    popups().popupDialogDirectly(Pachinko::getInstance().isOpen() ? "vedivere_loading" : "bonus_opens_soon", state);
}

// Each term is a yes or no that counts as 1 or 0: red ready, blue waiting, a daily spin ready and
// the prize closed make 2.
int DailyBonusController::getReadyCount() const {
    return isReady(TimedReward::Red) + isReady(TimedReward::Blue) + dailySlot().isReady() + dailyPrize().isOpen();
}

// ---- Timed rewards ----

bool DailyBonusController::isReady(TimedReward reward) const {
    // The time alone isn't enough. After a tap the coins are erased, but ready_ts stays in the
    // past until the next record, and the reward would look ready again.
    return getCoins(reward) > 0 && getTimeLeft(reward) <= 0;
}

double DailyBonusController::getTimeLeft(TimedReward reward) const {
    return secondsUntil(_record[fieldOf(reward)]["ready_ts"]);
}

double DailyBonusController::getCoins(TimedReward reward) const { return _record[fieldOf(reward)]["coins"].asNumber(); }

// Empty while there is no record, so callers must check the size before they index red at 0 and
// blue at 1.
std::vector<double> DailyBonusController::getDailyBonusCollectTime() const {
    if (!_record) return {};
    return {_record["red"]["ready_ts"].asNumber() * 1000, _record["blue"]["ready_ts"].asNumber() * 1000};
}

/// Until the server tells otherwise, after it has heard of the tap.
void DailyBonusController::emptyCard(TimedReward reward) { _record.edit(fieldOf(reward)).erase("coins"); }

void DailyBonusController::collect(TimedReward reward, const Node* button, AnswerCall then) {
    // Read before emptyCard erases the amount, which collectAtTap still needs. Emptying the card
    // before sending makes the lobby's count drop at once.
    const double coins = getCoins(reward);
    emptyCard(reward);
    refreshLobbyEntry();
    collectAtTap({.command = kCollectCard,
                  .payload = payloadOf(reward),
                  .coins = coins,
                  .button = button,
                  .prizeField = "daily_bonus_prize"},
                 std::move(then));
}

bool DailyBonusController::canSkipWait(TimedReward reward) const {
    return getTimeLeft(reward) > 0 && adControl().allowShowAd(videoOf(reward));
}

void DailyBonusController::skipWait(TimedReward reward) const {
    // Checked again, because the page's video button can lag behind the clock and the wait may
    // have ended by the time of the tap.
    if (canSkipWait(reward)) adControl().showAds(ADType::REWARDVIDEO, videoOf(reward));
}

// ---- Boosters and factors ----

double DailyBonusController::getTimeLeft(BonusBooster booster) const {
    return secondsUntil(_record[fieldOf(booster)]["end_ts"]);
}

// Refers to the held record, so use the result before the next reply replaces that record.
const Value& DailyBonusController::getOffer(BonusBooster booster) const { return _record[fieldOf(booster)]["offer"]; }

void DailyBonusController::buy(BonusBooster booster, std::function<void()> onBought) const {
    // Without an item_id nothing is bought and onBought is never called.
    if (const Value& item = getOffer(booster)["item_id"])
        PurchaseControl::getInstance().buy({.storeId = item.asInt(), .callback = std::move(onBought)});
}

void DailyBonusController::showBoosterInfo(BonusBooster booster) const {
    popups().popupDialogDirectly("bonus_booster_info", Value::map({{"speedy", booster == BonusBooster::Speedy}}));
}

void DailyBonusController::markMultiplierNoticeSeen(const std::string& notice) {
    // The local copy changes at once. The server must be told as well, because its next record
    // replaces the whole local one.
    _record.edit("multiplier").edit("notices").erase(notice);
    potp().send("see_multiplier_notice", Value::map({{"notice", notice}}), true);
}

// A missing field counts as 1 and smaller values are raised to 1, so a factor can't shrink a win:
// 0.5 gives 1, 3 stays 3.
double DailyBonusController::factor(std::string_view field) const { return std::max(1.0, _record[field].asNumber(1)); }

// The table holds a percentage to add, not a factor: 25 gives 1.25.
double DailyBonusController::getSocVipMul() const {
    const Value& boost = vipStatusBoost(VipDetailControl::getInstance().getStatusBoostLevel());
    return 1 + boost["wheel_percent"].asNumber() / 100;
}

double DailyBonusController::getSocSlotBlastMul() const {
    // The factor may still stand in the record after the booster has ended, so the time left
    // decides whether it counts.
    return getTimeLeft(BonusBooster::SlotBlast) > 0 ? factor("slot_blast_multiplier") : 1;
}

}
