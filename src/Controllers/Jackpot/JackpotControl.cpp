/*
 * Keeps the connection alive and holds what the server tells of the jackpot pools. Opening the
 * lobby asks for the pools; each answer is stored and starts the wait for the next request. The
 * pools live in shared records, by theme, level and bet multiple, which running meters hold on to.
 * Reports therefore change records in place, while the list of valid tiers is built anew.
 */
#include "src/Controllers/Jackpot/JackpotControl.h"

#include "engine/base/Clock.h"
#include "engine/storage/Settings.h"
#include "src/Common/Config.h"
#include "src/Common/LoginHook.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Event/EventCenter.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"

#include <cmath>

namespace ravo {

namespace {

constexpr const char* kGroup = "JackpotControl";
constexpr double kPoll = 30;  // seconds

/// Returns the seconds between two keep-alives.
double heartbeat() {
    constexpr double kUsual = 10;
    // Read once, when the timer is set up; a later change in the config doesn't alter the running
    // interval.
    return Config::getInstance().all()["heartbeat"].asNumber(kUsual);
}

}

// The poll for the pools isn't started here: it begins with the first JACKPOT_DATA reply.
JackpotControl::JackpotControl() {
    timers().addLoopCallFunc(
        "keepAlive", heartbeat(), [this] { keepAliveFunc(); }, kGroup);
    potp().registerCmd(JACKPOT_DATA, [this](const Value& reply) { setJackpot(reply); });
    potp().registerCmd(JACKPOT_WIN_INFO, [this](const Value& info) { onWinnerInfo(info); });
    EventCenter::getInstance().registerEvent(
        EVENTNAMES::THEME::STOP_BIG_WIN, kGroup, [this] { setSelfJackpotNotificationStatus(true); }, this);
    EventCenter::getInstance().registerEvent(
        EVENTNAMES::LOBBY::OPENED, kGroup, [this] { updateJackpot(); }, this);
}

void JackpotControl::keepAliveFunc() {
    if (User::getInstance().user_id && loginHook().isLogining())
        potp().send(KEEP_ALIVE, Value::map({{"heard", _lastHeartbeat}}));
}

void JackpotControl::onKeepAlive(const Value& reply) {
    // Goes back to the server as "heard" in the next keep-alive.
    _lastHeartbeat = potp().replyStamp();
    // A reply leads to one of the two at most: when the pools are asked for again, a broadcast in
    // the same reply is passed over.
    if (LobbyThemeControl::getInstance().currentThemeId != -1 && reply.has("refresh_jackpot"))
        updateJackpot();
    else if (reply.has("new_broadcast_jackpot"))
        onJackpotWon(reply["new_broadcast_jackpot"]);
}

void JackpotControl::onWinnerInfo(const Value& info) const {
    // Winners are announced unless the player's setting says otherwise; a missing setting counts
    // as 1, on.
    if (receiveWinner && app().settings().integer("announcement", 1) == 1) receiveWinner(info["idx"], info["winner"]);
}

// ---- The pools ----

void JackpotControl::updateJackpot() {
    if (loginHook().isLogining())
        potp().send(JACKPOT_DATA, Value::map({{"theme_id", LobbyThemeControl::getInstance().currentThemeId}}));
}

void JackpotControl::requestJackpot() {
    // Drops the running poll first, so the 30 seconds count from the latest call.
    stopJackpotRequest();
    timers().addLoopCallFunc(
        "pools", kPoll, [this] { updateJackpot(); }, kGroup);
}

void JackpotControl::stopJackpotRequest() { timers().unscheduleFunc("pools", kGroup); }

void JackpotControl::setJackpot(const Value& jp_data) {
    // Each reply begins the wait again, so the next request leaves 30 seconds after the last
    // answer.
    requestJackpot();
    setJackpotData(jp_data);
}

/// {theme id: {level: [[bet multiple, increment], ...]}}. Running meters hold the records, so those are written into.
void JackpotControl::setJackpotData(const Value& jp_data) {
    bool hasNew = false;
    for (const auto& [id, levels] : jp_data.fields()) {
        const int themeId = smallNumber(id);
        // An id that gives no number has no theme to file the pools under.
        if (!themeId) continue;
        auto& known = _jackpotsData[themeId];
        // This empties the tiers of levels that the reply leaves out, too. The records stay,
        // because meters may still hold them.
        for (auto& [name, level] : known) level.tiers.clear();
        for (const auto& [name, pools] : levels.fields()) {
            Level& level = known[std::string(name)];
            for (const Value& pool : pools.items()) {
                const double mul = amount(pool[0]);
                // A pool without a positive multiple can't be matched to a bet.
                if (mul <= 0) continue;
                auto& record = level.records[mul];
                if (!record) {
                    record = std::make_shared<JackpotPoolRecord>();
                    hasNew = true;
                }
                // Kept in the server's order; getJackpotMultiplier takes the first that is large
                // enough, so it counts on rising multiples.
                level.tiers.push_back(mul);
                record->mul = mul;
                record->aimIncrement = amount(pool[1]);
                record->isUpdated = true;
            }
            // Without tiers the lookup below would answer 1, and the index would create an empty
            // record for it.
            if (level.tiers.empty()) continue;
            // The last tier is named by the player's highest bet, which rises with his level. A meter that still holds
            // the old name's record follows the tier that its bet plays for now.
            for (const auto& [mul, record] : level.records) {
                // With records 5 and 20 and new tiers 5 and 25, the record of 20 finds 25 and
                // takes over its increment. Every tier has got its record above, so the index adds
                // nothing to the map during the loop.
                const auto& tier = level.records[getJackpotMultiplier(themeId, name, mul)];
                if (tier == record) continue;
                record->aimIncrement = tier->aimIncrement;
                record->isUpdated = true;
            }
        }
    }
    // Done once, after the whole reply is stored. Reports that merely update known records don't
    // trigger it.
    if (hasNew) LobbyThemeControl::getInstance().refreshCardParts();  // cards that had nothing to show
}

const JackpotControl::Level* JackpotControl::level(int themeId, std::string_view name) const {
    const auto levels = _jackpotsData.find(themeId);
    if (levels == _jackpotsData.end()) return nullptr;
    const auto found = levels->second.find(name);
    return found == levels->second.end() ? nullptr : &found->second;
}

// With tiers 1, 5 and 20, a bet of 3 plays for 5, while a bet of 50, or none given, gets the last,
// 20. An unknown level or one without tiers gives 1.
double JackpotControl::getJackpotMultiplier(int themeId, std::string_view name, std::optional<double> betMul) const {
    const Level* found = level(themeId, name);
    if (!found || found->tiers.empty()) return 1;
    if (betMul)
        for (const double tier : found->tiers)
            if (tier >= *betMul) return tier;
    return found->tiers.back();
}

std::shared_ptr<JackpotPoolRecord> JackpotControl::getJackportData(int themeId, std::string_view name, double betMul,
                                                                   double jpMul) const {
    const Level* found = level(themeId, name);
    // The multiple must be exactly that of a record, though it needn't be among the current tiers
    // any more.
    if (!found || !found->records.contains(jpMul)) return nullptr;
    const auto& record = found->records.at(jpMul);
    // The record is shared, so the bet of the latest call sets the reset value for all who hold
    // it.
    record->resetValue = getResetValue(themeId, name, betMul);
    // On first use the reported increment becomes the starting one and the aim is emptied. Later
    // calls leave an increment that is set as it is.
    if (!record->increment) record->increment = std::exchange(record->aimIncrement, {});
    // Nobody has told: some amount that players won't wonder at.
    if (!record->increment) record->increment = std::floor(app().random().real() * record->resetValue / 0.9);
    return record;
}

}
