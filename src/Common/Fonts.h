#pragma once
// Numbers as the player reads them, and names that fit their place. The labels that show them: NumberFont.h.

#include "engine/base/Value.h"

#include <optional>
#include <string>
#include <string_view>

namespace ravo {

/// The plain number: all digits of the whole part, however many, and the decimals that there are.
std::string int2String(double number);
std::string int2String(const Value& value);  ///< a text stays as it is

/// The coin text: the whole part, all its digits in groups of three. "1,234,567"; with `decimal` "1,234,567.00".
std::string COIN_PARSER(double number, bool decimal = false);

namespace FONTS {

struct Form {
    bool all = false;      ///< every digit, in groups of three; otherwise shortened with K, M, B, T or Q
    bool decimal = false;  ///< two decimals, be they zeros
    // Only where it is shortened:
    bool whole = false;         ///< no decimals: 999999 is "999K"
    std::optional<int> digits;  ///< at most so many, if the whole part leaves room; otherwise up to two decimals
    bool isRoundDown = false;   ///< cut: rounding makes "1000K" of 999999
};
std::string format(double number, Form form);
/// "1,234,567", rounded down; without `all` "1.23M".
inline std::string format(double number, bool all = false) { return format(number, Form{.all = all}); }

/// The longest form that fits `maxLen` characters: "1,234,567", "1,234K", "1M"; with `decimal` also "1.23M", "1.2M".
/// Where none fits, every digit.
std::string formatByCount4(double number, int maxLen, bool decimal = false, bool isRoundDown = false);
std::string formatByCount2(double number, int maxLen, bool decimal = false);  ///< two digits where one decimal fits
std::string formatByCount(double number, int count);   ///< whole units only, down to "1,234Q" where that is too long
std::string formatByCount3(double number, int count);  ///< the same without separators

struct Shortened {
    std::string number;
    std::string_view letter;  ///< none, K, M or B
};
Shortened format2(double number);  ///< "1.23" and "M"

double formatDecimal(double value, int count = 0);  ///< cut to so many decimals: 0.29 stays 0.29
/// Cut to so many decimals ("1.5"), or rounded to two of them ("1.50").
std::string format_decimal(double number, int decimals = 2, bool isRoundDown = false);
/// A shortened text with its last digit one lower, so that "almost there" never reads as "there": "1.22M" for "1.23M".
std::string subLastNum(const std::string& text);

}

/// What a rolling label shows: cents below 1000, whole numbers, and from 100 million on "123.46M". A limit of -1 is
/// never reached; `deZero` drops decimals that say nothing.
std::string dealValueToRetString(double value, double abbrMinValue = 1e8, double decimalMaxValue = 1000,
                                 bool deZero = true);
/// Whole thousands, millions or billions, once more than `count` digits stand before the letter.
std::string parseValueWithKB(double value, int count);
inline std::string parseValueWithoutKB(double value) { return FONTS::format(value, true); }

Value decimalNumFunc(const Value& number, int digit = 2);  ///< rounded to so many decimals; none for no number
double getRoundInt(double value);                          ///< the nearest whole number, halves upward

/// A player's name, cut and followed by "..." when it is wider than `nMaxCount`. Capitals count 2.
std::string getShortName(std::string_view name, int nMaxCount, int nShowCount);
inline std::string getShortName(std::string_view name, int nMaxCount) {
    return getShortName(name, nMaxCount, nMaxCount - 3);
}

}
