#include "src/Systems/DailyBonus/Slot/DailySlotRules.h"

#include "src/Common/Fonts.h"
#include "src/Model/ReplyFields.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace ravo::dailySlotRules {

static constexpr int kWideRows = 3;  // the others stand in two columns

Factors Factors::read(const Value& factors) {
    const auto factor = [&](const char* name) { return std::max(1.0, amount(factors[name])); };
    return {.level = factor("level"),
            .gameCenter = factor("game_center"),
            .spin = factor("spin"),
            .slotBlast = factor("slot_blast"),
            .lounge = factor("lounge"),
            .weekendTour = factor("weekend_tour"),
            .vip = factor("vip")};
}

std::optional<SpinResult> SpinResult::read(const Value& win_info) {
    SpinResult result{
        .id = win_info["id"].asInt(), .win = amount(win_info["total_win"]), .isJackpot = win_info["is_jp"] == 1};
    for (size_t reel = 0; reel < kReels; ++reel) {
        const Value& key = win_info["result"]["item_list"][reel][0];
        if (!key.isNumber()) return std::nullopt;
        result.stops[reel] = smallNumber(key);
    }
    const int64_t index = win_info["win_index"].asInt();
    if (index > 1 && index <= kRows + 1) result.row = static_cast<int>(index - 1);
    return result;
}

double rowValue(const Value& paytable, int row, double total) {
    constexpr double kParts = 10'000;
    // A tie rounds upwards, in whatever order the factors were multiplied.
    const double parts = std::round(total * kParts * (1 + 1e-13));
    return std::floor(parts * paytable[kRows - row].asNumber() / kParts);
}

std::string rowText(int row, double value) { return FONTS::formatByCount4(value, row <= kWideRows ? 5 : 4, true); }

std::string percentText(double factor) { return fmt::format("+{:.14g}%", (factor - 1) * 100); }

std::optional<Highlight> highlightOf(const SpinResult& result) {
    if (result.isJackpot) return Highlight{0, 1};
    if (result.row == 0) return std::nullopt;
    if (result.row <= kWideRows) return Highlight{result.row, 2};
    return Highlight{result.row / 2 + 2, result.row % 2 == 0 ? 3 : 4};
}

bool completesLuckyCharms(int64_t stamps, const Value& offer) {
    constexpr int64_t kFullCard = 4;
    const int64_t gold = offer["lucky_charms_gold_benefit"].asInt();
    const int64_t charms = gold > 0 ? gold : offer["lucky_charms_benefit"].asInt();
    return stamps < kFullCard && charms >= kFullCard - stamps;
}

double loadingStep(double shown, bool isDownloaded, double downloadPercent) {
    if (isDownloaded) return 3;
    if (shown <= 40) return 1;
    if (shown > 95) return 0.01;
    return downloadPercent > shown ? 2 : 0.2;
}

}
