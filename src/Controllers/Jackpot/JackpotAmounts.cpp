// What a jackpot is worth, and how fast it seems to grow between two reports of the server.

#include "engine/storage/Files.h"
#include "src/Common/Rooms.h"
#include "src/Common/ThemePause.h"
#include "src/Common/tool.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Model/Themes.h"
#include "src/Model/User.h"

#include <array>

namespace ravo {

namespace {

constexpr int kDailyBonusWheel = 999;

/// Reset multiples by room and level; the server reads the same file.
struct JackpotTable : Single<JackpotTable> {
    const Value JACKPOT_RESET_DATA = json::parse(app().files().read("config/jackpots.json").value_or(""));
    const Value& row(int themeId) const;
};

const Value& JackpotTable::row(int themeId) const {
    // These share the jackpots of another game.
    constexpr std::array<std::pair<int, int>, 5> kShared{
        {{10206, 206}, {10243, 243}, {10706, 206}, {4700, 4200}, {4704, 4204}}};
    for (const auto& [room, owner] : kShared)
        if (room == themeId) return JACKPOT_RESET_DATA[owner];
    const Value& own = JACKPOT_RESET_DATA[themeId];
    return own ? own : JACKPOT_RESET_DATA[themeId - kRoomStep];
}

// Growth in a second, as a part of the reset value.

constexpr double kSlowest = 0.000001121213123123213;

/// By the reset multiple: small jackpots are won often, so they must be seen to grow.
struct ThemeRate {
    double upTo, inLobby, inTheme, inThemeBig;
};
constexpr ThemeRate kThemeRates[] = {
    {10, 0.0051213212321, 0.0011213212321, 0.067279273926},
    {20, 0.002123212321211, 0.000523212321211, 0.07848184818165},
    {50, 0.0015123212321211, 0.0003123212321211, 0.078080308030275},
    {100, 0.0011123131231123124, 0.0002123131231123123, 0.106156561556156},
    {200, 0.0005123131231123124, 0.00011231312311231232, 0.0898504984898499},
    {500, 0.00021231312312312313, 0.00005112313123123123, 0.0511231312312312},
    {1000, 0.00007121213123123213, 0.000021212131231232132, 0.0318181968468482},
    {5000, 0.000003121213123123213, 0.000003212131231232131, 0.0321213123123213},
};

/// Of the daily bonus wheel, by the player's level.
struct WheelRate {
    int upTo;
    double grand, major, minor;
};
constexpr WheelRate kWheelRates[] = {
    {20, 0.0000112312313, 0.0000512132123, 0.0000952342342},
    {50, 0.000008131231231, 0.000043212321211, 0.000078212321211},
    {100, 0.00000532123212112, 0.00002223212321211, 0.00005232123212112},
    {200, 0.0000023131231123123132, 0.000009313123112312314, 0.000022313123112312314},
    {500, 0.000001113123112312313, 0.0000055131231123123135, 0.000011313123112312313},
    {1000, 0.0000008123131231231231, 0.000003531312312312313, 0.0000062313123123123135},
    {5000, 0.0000004212131231232131, 0.0000018112131231232132, 0.000003331213123123213},
};

double wheelRate(std::string_view level) {
    for (const WheelRate& rate : kWheelRates) {
        if (rate.upTo < User::getInstance().level) continue;
        if (level == "grand") return rate.grand;
        if (level == "major") return rate.major;
        if (level == "minor") return rate.minor;
        break;
    }
    return kSlowest;
}

/// A slot in which half of the players see the jackpots race.
bool checkNeedBigRate(int themeId) {
    constexpr int kBigRateTheme = 330;
    return getNormalThemeId(themeId) == kBigRateTheme && tool::getUIDAbTest(User::getInstance().user_id, 2, 197) == 1;
}

double themeRate(double multi, int themeId, bool inTheme) {
    if (multi > 0)
        for (const ThemeRate& rate : kThemeRates)
            if (rate.upTo >= multi)
                return !inTheme ? rate.inLobby : checkNeedBigRate(themeId) ? rate.inThemeBig : rate.inTheme;
    return kSlowest;
}

}

double JackpotControl::getJackpotMulti(int themeId, std::string_view level) const {
    constexpr int kOwnJackpots = 383;  // a slot whose jackpots change while it is played
    const double listed = JackpotTable::getInstance().row(themeId)[level].asNumber();
    PausableTheme* slot = getNormalThemeId(themeId) == kOwnJackpots ? playedTheme() : nullptr;
    return slot ? slot->getJackpotResetData(level).value_or(listed) : listed;
}

double JackpotControl::getBaseResetValue(int themeId, std::string_view level) const {
    // What is no slot, like the daily bonus wheel, has its jackpots in coins.
    const ThemeRow& theme = themeRow(themeId);
    return getJackpotMulti(themeId, level) * (theme.name.empty() ? 1 : theme.basebet);
}

double JackpotControl::getIncreaseRate(int themeId, std::string_view level, bool inTheme) const {
    const double aSecond =
        themeId == kDailyBonusWheel ? wheelRate(level) : themeRate(getJackpotMulti(themeId, level), themeId, inTheme);
    return aSecond * JackpotUpdateClass::updateTime;
}

}
