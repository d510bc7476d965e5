/*
 * Carries the server's time forward with the device's clock, turns times and zones into text, and
 * keeps two marks in the settings. getTsLeftTime() builds on getServerTime(), which needs the
 * player's server time and the local time belonging to it, both in milliseconds.
 */
#include "src/Common/ServerClock.h"

#include "engine/App.h"
#include "engine/platform/Device.h"
#include "engine/storage/Settings.h"
#include "src/Absent/TournCashController.h"
#include "src/Absent/VideRudiController.h"
#include "src/Common/PlayerHook.h"

#include <fmt/core.h>

#include <cmath>

namespace ravo {

double getServerTime() {
    const PlayerHook& player = playerHook();
    // With serverTime2 1,000,000 and preLocalTime 500,000, a local clock of 510 s gives 1,010,000.
    return player.serverTime2 ? player.serverTime2 + app().clock().now() * 1000 - player.preLocalTime : 0;
}

double getTsLeftTime(const Value& ts) { return ts ? ts.asNumber() - std::floor(getServerTime() / 1000) : -1; }

std::string parseTime(double seconds, bool ignoreHour) {
    const int64_t whole = Value(std::floor(seconds)).asInt();
    // The remainder of a negative number is negative in C++; adding 60 brings it into 0 to 59. The
    // subtraction below then makes the division exact.
    const int64_t second = (whole % 60 + 60) % 60;
    const int64_t minutes = (whole - second) / 60;
    const int64_t minute = (minutes % 60 + 60) % 60;
    if (ignoreHour) return fmt::format("{:02}:{:02}", minute, second);
    return fmt::format("{:02}:{:02}:{:02}", (minutes - minute) / 60, minute, second);
}

double serverTimetoNum(std::string_view text) {
    double number = 0, run = 0;
    bool inRun = false;
    const auto endRun = [&] {
        // Each further run of digits moves the number two places, so "9:05" becomes 9 * 100 + 5 =
        // 905. Runs after the first must have at most two digits to keep the order.
        if (inRun) number = number * 100 + run;
        inRun = false;
        run = 0;
    };
    for (const char c : text) {
        if (c < '0' || c > '9') {
            endRun();
            continue;
        }
        inRun = true;
        run = run * 10 + (c - '0');
    }
    endRun();
    return number;
}

std::string getZoneType() { return zoneTopic(app().device().timeZoneOffset()); }

std::string zoneTopic(int secondsEast) {
    constexpr int kWest = -11, kEast = 14, kElsewhere = -5;
    // Rounds towards the west: UTC+5:30 becomes zone_east_5, UTC-3:30 becomes zone_west_4.
    int hours = static_cast<int>(std::floor(secondsEast / 3600.0));
    if (hours < kWest || hours > kEast) hours = kElsewhere;
    return fmt::format("zone_{}_{}", hours < 0 ? "west" : "east", std::abs(hours));
}

bool isFirstEnterGame() {
    Settings& settings = app().settings();
    // The call that returns true also writes the mark, so a caller who needs the answer twice must
    // keep it.
    if (settings.integer("is_first_enter_game", 1) == 0) return false;
    settings.setInteger("is_first_enter_game", 0);
    return true;
}

bool get_is_open_turbo() { return app().settings().integer("is_open_turbo_btn", 1) == 1; }
void set_is_open_turbo(int value) { app().settings().setInteger("is_open_turbo_btn", value); }

bool canDisturbTheme() {
    return !TournCashController::getInstance().isInTournCashTheme() &&
           !VideRudiController::getInstance().isInVideRudiState();
}

}
