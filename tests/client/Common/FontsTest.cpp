/*
 * Tests how numbers and names are turned into text for labels: written out, grouped by commas,
 * shortened with a letter, fitted into a number of characters, cut or rounded. Most tests are
 * tables of calls and expected strings that go through expect. The functions differ mainly in what
 * they do at the edges, such as rounding up to the next unit, negative halves and numbers beyond
 * the largest unit, so the rows sit right at these edges.
 */
#include "src/Common/Fonts.h"

#include <gtest/gtest.h>

namespace ravo {
namespace {

using FONTS::format;
using FONTS::formatByCount;
using FONTS::formatByCount2;
using FONTS::formatByCount3;
using FONTS::formatByCount4;

struct Case {
    std::string text;
    std::string expected;
};
void expect(std::initializer_list<Case> cases) {
    int number = 0;
    for (const Case& each : cases) EXPECT_EQ(each.text, each.expected) << "case " << ++number;
}

// Fractions are written with 14 significant digits, so 19999999999999.6 becomes 20000000000000,
// while whole numbers keep their digits beyond that.
TEST(Fonts, WritesPlainNumbers) {
    // Negative zero loses its sign. The factor 9007199254740993 is not a double and becomes 2 to
    // the power of 53, so times 1024 it gives the lowest 64-bit integer; 1e22 lies beyond that
    // range altogether. A Value that holds text passes through unchanged.
    expect({{int2String(0), "0"},
            {int2String(-0.0), "0"},
            {int2String(12.5), "12.5"},
            {int2String(1.0 / 3), "0.33333333333333"},
            {int2String(1e13), "10000000000000"},
            {int2String(123456789012345678.0), "123456789012345680"},
            {int2String(19999999999999.6), "20000000000000"},
            {int2String(-1e15), "-1000000000000000"},
            {int2String(-9007199254740993.0 * 1024), "-9223372036854775808"},
            {int2String(1e22), "10000000000000000000000"},
            {int2String(Value("85%")), "85%"},
            {int2String(Value(7)), "7"}});
}

TEST(Fonts, WritesEveryDigitInGroups) {
    // Without decimals the number is rounded down, which takes -1.5 to -2. With them it is rounded
    // to two places, so 12.999 gives 13.00, but zero stays a bare 0. No comma may follow the minus
    // sign, as -123,456 shows.
    expect({{COIN_PARSER(0), "0"},
            {COIN_PARSER(999), "999"},
            {COIN_PARSER(1234567), "1,234,567"},
            {COIN_PARSER(12.5), "12"},
            {COIN_PARSER(-1.5), "-2"},
            {COIN_PARSER(-123456), "-123,456"},
            {COIN_PARSER(-1234567), "-1,234,567"},
            {COIN_PARSER(1e15), "1,000,000,000,000,000"},
            {COIN_PARSER(-2e18), "-2,000,000,000,000,000,000"},
            {COIN_PARSER(0, true), "0"},
            {COIN_PARSER(12, true), "12.00"},
            {COIN_PARSER(12.999, true), "13.00"},
            {COIN_PARSER(1234567.891, true), "1,234,567.89"}});
}

TEST(Fonts, ShortensByThousands) {
    // The unit is chosen before rounding: 999999 is 999.999K and so reads 1000K, not 1M, and
    // 999.99K when rounded down. Q is the last unit, hence 1500Q. Trailing zeros go unless decimal
    // is set, and rounding down drops them even then. The digits option counts significant digits
    // but never cuts the whole part, so 0 digits still give 123M.
    expect({{format(0.5), "0.5"},
            {format(999), "999"},
            {format(999.125), "999.12"},
            {format(1234.5678), "1.23K"},
            {format(1e6), "1M"},
            {format(1.5e6), "1.5M"},
            {format(-123456), "-123.46K"},
            {format(999999), "1000K"},
            {format(1e15), "1Q"},
            {format(1.5e18), "1500Q"},
            {format(999, {.decimal = true}), "999.00"},
            {format(1.5e6, {.decimal = true}), "1.50M"},
            {format(999999, {.decimal = true}), "1000.00K"},
            {format(1.5e6, {.decimal = true, .isRoundDown = true}), "1.5M"},
            {format(999999, {.decimal = true, .isRoundDown = true}), "999.99K"},
            {format(999999, {.whole = true}), "999K"},
            {format(1234, {.digits = 3}), "1.23K"},
            {format(12345678, {.digits = 3}), "12.3M"},
            {format(123456789, {.digits = 3}), "123M"},
            {format(123456789, {.digits = 0}), "123M"},
            {format(9500, {.digits = 2}), "9.5K"},
            {format(1999, {.digits = 2, .isRoundDown = true}), "1.9K"}});
    EXPECT_EQ(FONTS::format2(999).letter, "");
    EXPECT_EQ(FONTS::format2(1234567).number, "1.23");
    EXPECT_EQ(FONTS::format2(1234567).letter, "M");
    // There is no unit of its own for 1e12, so the number before B grows to 1000.
    EXPECT_EQ(FONTS::format2(1e12).number, "1000");
    EXPECT_EQ(FONTS::format2(1e12).letter, "B");
}

TEST(Fonts, FitsANumberIntoItsPlace) {
    // The second argument is the number of characters, commas and letter included: 1,234,567 needs
    // nine, 1,234K six. What does not fit is cut, not rounded. Above Q nothing is shorter, so
    // 5,000Q exceeds its limit of 3. The formatByCount3 rows do the same without commas, so seven
    // characters hold 1234567 in full.
    expect({{formatByCount(1234567, 9), "1,234,567"},
            {formatByCount(1234567, 6), "1,234K"},
            {formatByCount(1234567, 5), "1M"},
            {formatByCount(5e18, 3), "5,000Q"},
            {formatByCount3(1234567.5, 7), "1234567"},
            {formatByCount3(1234567, 5), "1234K"},
            {formatByCount3(1234567, 4), "1M"},
            {formatByCount3(5e18, 3), "5000Q"},
            {formatByCount2(1234567, 4, true), "1.2M"},
            {formatByCount2(1234567, 5, true), "1.23M"},
            {formatByCount2(12345678, 5, true), "12M"},
            {formatByCount2(1234567, 8), "1,234K"}});

    struct Fit {
        double number;
        int maxLen;
        const char *whole, *rounded, *cut;  // without decimals, with them, and with them rounded down
    };
    // Decimals appear only where they fit: 999999 in 5 stays 999K, as 999.9K needs six characters.
    // Rounding may carry, so 9999 in 4 reads 10K, or 9.9K when cut. The minus sign takes a place
    // too, which leaves -1.2M where 1234567 gets 1.23M. Numbers below 1000 have no unit to go to,
    // so 123 ignores its limit of 2. The row of 1150000 makes sure that cutting does not turn 1.15
    // into 1.14.
    for (const Fit& each : std::initializer_list<Fit>{{0, 5, "0", "0", "0"},
                                                      {12.5, 5, "12", "12.5", "12.5"},
                                                      {123, 2, "123", "123", "123"},
                                                      {1234, 5, "1,234", "1,234", "1,234"},
                                                      {1234, 4, "1K", "1.2K", "1.2K"},
                                                      {9999, 4, "9K", "10K", "9.9K"},
                                                      {99999, 5, "99K", "100K", "99.9K"},
                                                      {123456, 6, "123K", "123.5K", "123.4K"},
                                                      {123456, 7, "123,456", "123,456", "123,456"},
                                                      {999999, 5, "999K", "999K", "999K"},
                                                      {1234567, 9, "1,234,567", "1,234,567", "1,234,567"},
                                                      {1234567, 8, "1,234K", "1,234K", "1,234K"},
                                                      {1234567, 5, "1M", "1.23M", "1.23M"},
                                                      {1234567, 4, "1M", "1.2M", "1.2M"},
                                                      {1234567, 3, "1M", "1M", "1M"},
                                                      {1239999, 5, "1M", "1.24M", "1.23M"},
                                                      {1150000, 5, "1M", "1.15M", "1.15M"},
                                                      {9999999, 4, "9M", "10M", "9.9M"},
                                                      {5e9, 8, "5,000M", "5,000M", "5,000M"},
                                                      {12e15, 4, "12Q", "12Q", "12Q"},
                                                      {-1234567, 5, "-1M", "-1.2M", "-1.2M"}}) {
        SCOPED_TRACE(testing::Message() << int2String(each.number) << " in " << each.maxLen);
        expect({{formatByCount4(each.number, each.maxLen), each.whole},
                {formatByCount4(each.number, each.maxLen, true), each.rounded},
                {formatByCount4(each.number, each.maxLen, true, true), each.cut}});
    }
}

TEST(Fonts, WritesValuesOfRollingLabels) {
    // Small values drop trailing zeros unless the last argument is false, while shortened ones
    // keep them, as in 150.00M. A second argument of -1 turns the shortening off, and a third of
    // -1 keeps the decimals of 1234.5. Rounding 999.999 to two places gives 1000, which must still
    // get its comma. For parseValueWithKB a higher second argument shortens less: 1234567 is
    // 1,234K at 3 and written out at 4.
    expect({{dealValueToRetString(0), "0"},
            {dealValueToRetString(12), "12"},
            {dealValueToRetString(12.1), "12.1"},
            {dealValueToRetString(12.25), "12.25"},
            {dealValueToRetString(100), "100"},
            {dealValueToRetString(999.999), "1,000"},
            {dealValueToRetString(1234567), "1,234,567"},
            {dealValueToRetString(123456789), "123.46M"},
            {dealValueToRetString(150000000), "150.00M"},
            {dealValueToRetString(123456789, -1), "123,456,789"},
            {dealValueToRetString(1234.5, -1, -1), "1,234.5"},
            {dealValueToRetString(12, 1e8, 1000, false), "12.00"},
            {parseValueWithKB(1234567, 2), "1,234K"},
            {parseValueWithKB(1234567, 3), "1,234K"},
            {parseValueWithKB(1234567, 4), "1,234,567"},
            {parseValueWithKB(1234567890, 1), "1,234M"},
            {parseValueWithKB(1000, 0), "1,000"},
            {parseValueWithoutKB(1234567), "1,234,567"}});
}

TEST(Fonts, CutsAndRounds) {
    EXPECT_EQ(FONTS::formatDecimal(1234.5678, 2), 1234.56);
    // In binary, 0.29 * 100 comes out just below 29, so a plain cut would give 0.28.
    EXPECT_EQ(FONTS::formatDecimal(0.29, 2), 0.29);
    EXPECT_EQ(FONTS::formatDecimal(1.25, 1), 1.2);
    // A negative number of places cuts to a whole number.
    EXPECT_EQ(FONTS::formatDecimal(7.99, -1), 7);
    EXPECT_EQ(FONTS::formatDecimal(1234567890123456), 1234567890123456);
    EXPECT_EQ(FONTS::format_decimal(1.5), "1.50");
    // The last argument cuts instead of rounding: 1.59 gives 1.5, not 1.6.
    EXPECT_EQ(FONTS::format_decimal(1.59, 1, true), "1.5");
    EXPECT_EQ(decimalNumFunc(1234.5678), Value(1234.57));
    EXPECT_TRUE(decimalNumFunc({}).isNone());
    // Halves go up, towards the larger number: 2.5 to 3 but -2.5 to -2. The last value is the
    // largest double below 0.5; adding 0.5 to it yields exactly 1, so taking the floor of that sum
    // would wrongly give 1.
    for (const auto& [value, whole] :
         {std::pair(2.5, 3.0), {2.49, 2.0}, {-2.5, -2.0}, {-2.6, -3.0}, {0.49999999999999994, 0.0}})
        EXPECT_EQ(getRoundInt(value), whole) << value;
}

TEST(Fonts, AValueBelowItsMaximumReadsLower) {
    // The last digit before the unit is lowered by one and borrows across the point, as from 1.00M
    // to 0.99M. Text without a unit comes back as it was, be it 1,234, a word or nothing.
    for (const auto& [text, lower] : {std::pair("1.23M", "1.22M"),
                                      {"1,234K", "1,233K"},
                                      {"1.00M", "0.99M"},
                                      {"1M", "0M"},
                                      {"12,345.5B", "12,345.4B"},
                                      {"1,234", "1,234"},
                                      {"FREE", "FREE"},
                                      {"", ""}})
        EXPECT_EQ(FONTS::subLastNum(text), lower);
}

TEST(Fonts, ShortensNames) {
    const auto times = [](int count, std::string_view text) {
        std::string all;
        while (count-- > 0) all += text;
        return all;
    };
    // The widths work out as 1 for a, 2 for W, 3 for the Chinese character, 4 for the emoji and 0
    // for stray bytes. A name up to the second argument stays whole: 14 W and an a make exactly
    // 29. A longer one is kept until its width reaches the third argument and then gets dots: with
    // 3, a and b make 2, so the emoji is still taken, whole and never split.
    expect({{getShortName("", 29), ""},
            {getShortName(times(16, "W"), 29), times(13, "W") + "..."},
            {getShortName(times(26, "a") + "2024", 29), times(26, "a") + "..."},
            {getShortName(times(14, "W") + "a", 29), times(14, "W") + "a"},
            {getShortName(times(10, "\u4e2d"), 29), times(9, "\u4e2d") + "..."},
            {getShortName(times(10, "\u4e2d"), 29, 1), "\u4e2d..."},
            {getShortName("ab\U0001F600cdef", 6, 3), "ab\U0001F600..."},
            {getShortName("\x80\xff" + times(4, "a"), 3, 2),
             "\x80\xff"
             "aa..."}});
}

}
}
