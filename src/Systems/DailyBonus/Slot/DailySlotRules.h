#pragma once
// The daily slot's numbers, apart from its screens.

#include "engine/base/Value.h"

#include <array>
#include <optional>
#include <string>

namespace ravo::dailySlotRules {

inline constexpr int kJackpotTheme = 999, kReels = 3, kRows = 13;

/// What multiplies a spin's win; 1 for none.
struct Factors {
    double level = 1, gameCenter = 1, spin = 1, slotBlast = 1, lounge = 1, weekendTour = 1, vip = 1;
    static Factors read(const Value& factors);
};

struct SpinResult {
    int64_t id = 0;
    std::array<int, kReels> stops{};  ///< item keys
    double win = 0;
    int row = 0;  ///< from 1 at the top; 0: none
    bool isJackpot = false;
    /// Returns nothing unless every reel is told where to stop.
    static std::optional<SpinResult> read(const Value& win_info);
};

/// Row 1 shows the last base value. The total counts with four decimals.
double rowValue(const Value& paytable, int row, double total);
std::string rowText(int row, double value);
std::string percentText(double factor);  ///< 1.2: "+20%"

struct Highlight {
    int anchor, animation;
    bool operator==(const Highlight&) const = default;
};
std::optional<Highlight> highlightOf(const SpinResult& result);

/// The purchase's charms would fill the player's card.
bool completesLuckyCharms(int64_t stamps, const Value& offer);

/// What a loading bar gains in a tick.
double loadingStep(double shown, bool isDownloaded, double downloadPercent);

}
