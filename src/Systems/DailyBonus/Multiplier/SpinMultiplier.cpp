/*
 * Turns the server's multiplier block into a bounded SpinMultiplier and queues the popups that it
 * asks for. Nothing is cached: current() parses the bonus record anew at each call, so callers
 * hold snapshots. The popup keys built from the notices must match those registered by
 * addMultiplierPopups().
 */
#include "src/Systems/DailyBonus/Multiplier/SpinMultiplier.h"

#include "src/Common/ServerClock.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Systems/DailyBonus/DailyBonusController.h"
#include "src/Systems/DailyBonus/Multiplier/MultiplierDialogs.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr size_t kMostMultiplierRows = 50;

// Clamped as 64 bits before the cast, so a huge number cannot wrap into a negative int. A least
// value of 1 for a row's spins keeps percent() from dividing by zero.
int multiplierCount(const Value& field, int least) {
    constexpr int64_t kMost = 1'000'000;
    return static_cast<int>(std::clamp<int64_t>(field.asInt(), least, kMost));
}

// Each popup's callback opens the next with the remaining keys, which the lambda holds by value.
// The chain ends when the keys run out or the bonus dialog is gone.
void showPopupsInTurn(std::vector<std::string> keys) {
    if (keys.empty() || !popups().getDialog("bonus")) return;
    const std::string key = keys.front();
    keys.erase(keys.begin());
    popups().popupDialogDirectly(key, {}, [keys] { showPopupsInTurn(keys); });
}

}

SpinMultiplier SpinMultiplier::read(const Value& block) {
    SpinMultiplier multiplier;
    for (const Value& each : block["rows"].items()) {
        if (multiplier.rows.size() == kMostMultiplierRows) break;
        multiplier.rows.push_back({std::max(1.0, each["value"].asNumber()), multiplierCount(each["stage"], 1),
                                   multiplierCount(each["level"], 1), multiplierCount(each["spins"], 1)});
    }
    // Must precede the next line, where size() - 1 would wrap around for an empty table.
    if (multiplier.rows.empty()) return multiplier;
    // Held inside the table, so that now() can index it: row 12 of a table of 10 becomes 9.
    // Likewise 70 spins on a bar of 50 become 50, and the bar stops at 100 percent.
    multiplier.row = std::min<size_t>(multiplierCount(block["row"], 0), multiplier.rows.size() - 1);
    multiplier.spins = std::min(multiplierCount(block["spins"], 0), multiplier.now().spins);
    multiplier.endsAt = block["end_ts"].asNumber();
    multiplier.isExtendable = isOn(block["extendable"]);
    multiplier.isFirstDay = isOn(block["first_day"]);
    // This list, not the server's order, decides the order of the popups; other notices are
    // ignored.
    for (const char* notice : {"guide", "stage", "top"})
        if (block["notices"].has(notice)) multiplier.notices.emplace_back(notice);
    return multiplier;
}

SpinMultiplier SpinMultiplier::current() { return read(dailyBonus().record()["multiplier"]); }

float SpinMultiplier::percent() const { return 100.f * static_cast<float>(spins) / static_cast<float>(now().spins); }

double SpinMultiplier::timeLeft() const { return std::max(0.0, endsAt - getServerTime() / 1000); }

void showMultiplierNotices() {
    std::vector<std::string> keys;
    for (const std::string& notice : SpinMultiplier::current().notices) {
        // Players of the older variant get the picture guide first, then the bubbles.
        if (notice == "guide" && !User::getInstance().isSMABtest()) keys.emplace_back("multiplier_first_guide");
        keys.push_back("multiplier_" + notice);
        dailyBonus().markMultiplierNoticeSeen(notice);
    }
    showPopupsInTurn(std::move(keys));
}

void addMultiplierPopups() {
    const PopupPackage package{DOWNLOAD_TYPE::SYSTEM, "free_bonus"};
    popups().mergePopupConfig({{"multiplier_first_guide", {popup<MultiplierFirstGuide>, package}},
                               {"multiplier_guide", {popup<MultiplierGuide>, package}},
                               {"multiplier_rules", {popup<MultiplierRulesDialog>, package}},
                               {"multiplier_stage", {popup<MultiplierStageDialog>, package}},
                               {"multiplier_top", {popup<MultiplierTopDialog>, package}}});
}

}
