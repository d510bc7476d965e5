/*
 * Turns numbers into text in steps that the functions share: choose a unit, divide by it, cut or
 * round, write the digits, append the unit's letter. The functions with a length limit first
 * settle which form fits and then write it the same way. Rounding prints the number and reads it
 * back, so the decimal digits decide. Names are shortened separately, by a width that is added up
 * byte by byte. Nothing is kept between calls.
 */
#include "src/Common/Fonts.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>

namespace ravo {

namespace {

struct Unit {
    double size;
    std::string_view letter;
};
// Must stay in rising order, each a thousand times the one before: the search for a unit stops at
// the first that is too large, and the length sums count three digits per step.
constexpr std::array<Unit, 6> kUnits{{{1, ""}, {1e3, "K"}, {1e6, "M"}, {1e9, "B"}, {1e12, "T"}, {1e15, "Q"}}};
constexpr size_t kBillions = 3, kLargest = kUnits.size() - 1;

/// By the number as it is, not as it will be rounded: 999,999 counts in thousands.
const Unit& unitOf(double number, size_t largest = kLargest) {
    size_t unit = 0;
    while (unit < largest && std::abs(number) >= kUnits[unit + 1].size) ++unit;
    return kUnits[unit];
}

std::string operator+(std::string text, std::string_view more) { return text.append(more); }

/// Commas into the whole part.
std::string grouped(std::string number) {
    const size_t first = number.starts_with('-') ? 1 : 0;
    // Works from the right, so the places still to come do not shift: "-1234567.50" gets a comma
    // at 5, then at 2, and becomes "-1,234,567.50". A text without a point starts from its end.
    for (size_t place = std::min(number.find('.'), number.size()); place > first + 3;) number.insert(place -= 3, ",");
    return number;
}

/// The number that a text starts with.
std::optional<double> read(std::string_view text) {
    double number = 0;
    // Whatever follows the number is ignored, so "1.23M" reads as 1.23.
    const bool found = std::from_chars(text.data(), text.data() + text.size(), number).ec == std::errc();
    return found ? std::optional(number) : std::nullopt;
}

/// To the nearest value with so many decimals, decided by the number's exact value: multiplying would shift it.
double rounded(double number, int decimals) { return read(fmt::format("{:.{}f}", number, decimals)).value_or(number); }

double cut(double number, int decimals) {
    const double scale = std::pow(10, std::max(decimals, 0));
    double moved = number * scale;
    // 1.15 * 100 is 114.99999999999999: 14 digits hide that. A number with more of them would lose its last ones.
    if (std::abs(moved) < 1e14) moved = read(fmt::format("{:.14g}", moved)).value_or(moved);
    // Floor goes down for negative numbers too: -1.234 cut to two decimals is -1.24.
    return std::floor(moved) / scale;
}

}

std::string int2String(double number) {
    if (number == 0) return "0";  // also -0
    // 14 digits hide what binary fractions add; above them the general format would turn to exponents.
    return std::abs(number) > 1e13 ? fmt::format("{:.0f}", number) : fmt::format("{:.14g}", number);
}

std::string int2String(const Value& value) { return value.isNumber() ? int2String(value.asNumber()) : value.asText(); }

std::string COIN_PARSER(double number, bool decimal) {
    return FONTS::format(number, {.all = true, .decimal = decimal});
}

namespace FONTS {

std::string format(double number, Form form) {
    if (form.all) {
        // Zero is left to the next line and stays "0", without decimals.
        if (form.decimal && number != 0) return grouped(fmt::format("{:.2f}", number));
        return grouped(int2String(std::floor(number)));
    }
    const Unit& unit = unitOf(number);
    const double amount = number / unit.size, whole = std::floor(amount);
    int decimals = 2;
    if (form.decimal) {
        if (!form.isRoundDown) return fmt::format("{:.2f}{}", amount, unit.letter);
    } else if (form.whole) {
        return int2String(whole) + unit.letter;
    } else if (form.digits) {
        // The digits before the point use up the allowance: with 2 digits, 1234 becomes "1.2K" and
        // 12345 becomes "12K".
        decimals = std::max(0, *form.digits - (whole >= 100 ? 3 : whole >= 10 ? 2 : 1));
    }
    return int2String(form.isRoundDown ? cut(amount, decimals) : rounded(amount, decimals)) + unit.letter;
}

namespace {

struct Fit {
    const Unit* unit;  ///< whole ones of these, in groups of three; none: shortened with decimals
    int decimals = 0;
};

/// The longest form that fits, by the lengths that they will have unless rounding changes them.
Fit longestFit(double number, int maxLen, bool decimal) {
    const int digits = static_cast<int>(int2String(std::trunc(number)).size());
    if (decimal && digits <= 3 && digits <= maxLen) return {nullptr, 1};

    // Every digit is the answer when no offer fits. An offer must be strictly longer to win, so at
    // equal length the earlier one stays.
    Fit best{&kUnits[0]};
    int longest = 0;
    const auto offer = [&](Fit fit, int length) {
        if (length <= maxLen && length > longest) best = fit, longest = length;
    };
    const int full = digits + (digits - 1) / 3;
    offer(best, full);
    // Each unit drops three digits and a comma and adds a letter. 1234567 has a full length of 9,
    // so "1,234K" has 9 - 4 + 1 = 6 and "1M" has 2.
    for (int unit = 1; unit <= static_cast<int>(kLargest) && digits > 3 * unit; ++unit)
        offer({&kUnits[static_cast<size_t>(unit)]}, full - 4 * unit + 1);
    if (decimal && digits > 3) {
        // Digits left before the point once shortened: 7 digits leave 1, so "1.2M" takes 4
        // characters and "1.23M" takes 5.
        const int whole = (digits - 1) % 3 + 1;
        offer({nullptr, 1}, whole + 3);
        offer({nullptr, 2}, whole + 4);
    }
    return best;
}

std::string inUnits(double number, const Unit& unit) { return format(number / unit.size, true) + unit.letter; }

template <class Write>
std::string byCount(double number, int count, Write write) {
    std::string text;
    // From the finest unit to the coarsest, until the text is short enough; the last one stands if
    // none is. 1234567 in 6 characters passes over "1,234,567" and ends at "1,234K".
    for (const Unit& unit : kUnits) {
        text = write(std::floor(number / unit.size)) + unit.letter;
        if (std::ssize(text) <= count) break;
    }
    return text;
}

}

std::string formatByCount4(double number, int maxLen, bool decimal, bool isRoundDown) {
    if (number < 0) return "-" + formatByCount4(-number, maxLen - 1, decimal, isRoundDown);
    const Fit fit = longestFit(number, maxLen, decimal);
    if (fit.unit) return inUnits(number, *fit.unit);
    const std::string text = format(number, {.isRoundDown = isRoundDown});
    if (fit.decimals == 2 || std::ssize(text) <= maxLen) return text;
    // Goes on from the finished text, so the letter stays the one already chosen: "1.23M" is one
    // too long for 4 characters and becomes "1.2M".
    const double amount = read(text).value_or(0);
    // Numbers below 1000 have no letter; the end of the text then yields an empty one.
    const size_t letter = std::min(text.find_first_not_of("0123456789."), text.size());
    return int2String(isRoundDown ? cut(amount, 1) : rounded(amount, 1)) + text.substr(letter);
}

std::string formatByCount2(double number, int maxLen, bool decimal) {
    if (number < 0) return "-" + formatByCount2(-number, maxLen - 1, decimal);
    const Fit fit = longestFit(number, maxLen, decimal);
    if (fit.unit) return inUnits(number, *fit.unit);
    // Where one decimal fits, two digits are shown in all: 12345678 in 5 characters is "12M",
    // where formatByCount4 gives "12.3M".
    return fit.decimals == 2 ? format(number) : format(number, {.digits = 2});
}

std::string formatByCount(double number, int count) {
    return byCount(number, count, [](double whole) { return format(whole, true); });
}

std::string formatByCount3(double number, int count) {
    return byCount(number, count, [](double whole) { return int2String(whole); });
}

Shortened format2(double number) {
    // Stops at billions, so 2.5e12 is "2500" and "B".
    const Unit& unit = unitOf(number, kBillions);
    return {int2String(rounded(number / unit.size, 2)), unit.letter};
}

double formatDecimal(double value, int count) { return cut(value, count); }

std::string format_decimal(double number, int decimals, bool isRoundDown) {
    return isRoundDown ? int2String(cut(number, decimals)) : fmt::format("{:.2f}", number);
}

std::string subLastNum(const std::string& text) {
    const auto isLetter = [](char c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); };
    if (text.empty() || !isLetter(text.back())) return text;
    std::string digits = text;
    std::erase_if(digits, [&](char c) { return c == ',' || c == '|' || isLetter(c); });
    const auto number = read(digits);
    if (!number) return text;
    const size_t point = digits.find('.');
    // The count of decimals gives the size of the last digit: "1.23M" has two, so 0.01 is taken
    // off. Zeros at the end disappear on writing, and "1.21M" becomes "1.2M".
    const double decimals = point == std::string::npos ? 0 : static_cast<double>(digits.size() - point - 1);
    return grouped(int2String(*number - std::pow(10, -decimals))) + text.substr(text.size() - 1);
}

}

std::string dealValueToRetString(double value, double abbrMinValue, double decimalMaxValue, bool deZero) {
    std::string text;
    if (abbrMinValue != -1 && value >= abbrMinValue) {
        text = FONTS::format(value, {.decimal = true});
    } else if (decimalMaxValue != -1 && value >= decimalMaxValue) {
        text = FONTS::format(value, true);
    } else {
        text = FONTS::format(value, {.all = true, .decimal = true});
    }
    if (!deZero || text.find('.') == std::string::npos) return text;
    // Both zeros go together with the point; otherwise only the last one does, and "12.50" becomes
    // "12.5".
    if (text.ends_with(".00")) {
        text.resize(text.size() - 3);
    } else if (text.ends_with('0')) {
        text.pop_back();
    }
    return text;
}

std::string parseValueWithKB(double value, int count) {
    const double least = std::pow(10, count);
    // Tries the largest unit first. With a count of 3, 1234567 exceeds 1000 thousands and gives
    // "1,234K", while 999999 does not and stays "999,999".
    for (size_t unit = kBillions; unit > 0; --unit)
        if (value > least * kUnits[unit].size) return FONTS::inUnits(value, kUnits[unit]);
    return FONTS::format(value, true);
}

Value decimalNumFunc(const Value& number, int digit) {
    return number.isNumber() ? Value(rounded(number.asNumber(), digit)) : Value();
}

double getRoundInt(double value) {
    const double below = std::floor(value);
    // Unlike std::round, a negative half goes up as well: -2.5 gives -2.
    return value - below >= 0.5 ? below + 1 : below;
}

namespace {

/// How wide the character is that this byte begins; 0 where none begins.
int widthFrom(char byte) {
    // char may be signed; without the cast, bytes from 128 on could compare as negative.
    const auto first = static_cast<unsigned char>(byte);
    if (first < 128) return first == 0 ? 0 : first >= 'A' && first <= 'Z' ? 2 : 1;
    if (first <= 192 || first >= 248) return 0;
    return first >= 224 && first < 240 ? 3 : 2;
}

}

std::string getShortName(std::string_view name, int nMaxCount, int nShowCount) {
    int width = 0;
    size_t shown = name.size();
    for (size_t i = 0; i < name.size(); ++i) {
        const int more = widthFrom(name[i]);
        // Cuts only where a character begins, so none is split. "ABCDE" with limits 8 and 5 is 10
        // wide; at the fourth letter 6 is reached, which leaves "ABC...".
        if (more > 0 && width >= nShowCount) shown = std::min(shown, i);
        width += more;
    }
    return width <= nMaxCount ? std::string(name) : std::string(name.substr(0, shown)) + "...";
}

}
