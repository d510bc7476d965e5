/*
 * Feeds texts to json::parse and Values to json::write and compares the results exactly. Reading
 * is strict: a faulty text gives a none Value and a message with line and byte, both counted from
 * 1. Writing is lenient: what JSON cannot express is replaced, so that the result can be read
 * again. Both sides share a limit of 512 nested levels, which several tests approach from below
 * and above.
 */
#include "engine/base/Value.h"

#include <gtest/gtest.h>

#include <limits>

namespace ravo {
namespace {

// Gives so many lists inside each other, the innermost empty: nested(2) is "[[]]".
std::string nested(int levels) {
    return std::string(static_cast<size_t>(levels), '[') + std::string(static_cast<size_t>(levels), ']');
}

// These texts are already in the writer's own form, so they must come back byte for byte,
// including the order of keys and the shortest form of numbers.
TEST(Json, WritesWhatItRead) {
    for (const std::string& text : {
             std::string(R"({"coins":12,"user":{"id":"77","122":true},"list":[1,-2.5,null,false,[],{}]})"),
             std::string(R"(["\"\\\n\r\t\u0001/","Glück 轉輪 🎰",1e+300,1e-07,0])"),
             std::string("\"\""),
             nested(512),
         })
        EXPECT_EQ(json::write(json::parse(text)), text);
}

TEST(Json, ReadsEveryFormOfTheSameThing) {
    const std::pair<std::string_view, Value> cases[] = {
        {"\xEF\xBB\xBF { \"a\" :\t[ 1 , 2 ]\r\n} ", Value::map({{"a", Value::list({1, 2})}})},
        {R"("\u8f49\ud83c\udfb0\/\b\f\u0000.")", std::string_view("轉🎰/\b\f\0.", 12)},
        {"1.5E+2", 150},
        {"123456789012345678901234567890", 123456789012345678901234567890.0},
        {R"({"a": 1, "b": 2, "a": 3})", Value::map({{"a", 3}, {"b", 2}})},
    };
    for (const auto& [text, value] : cases) {
        std::string error;
        EXPECT_EQ(json::parse(text, &error), value) << text;
        EXPECT_EQ(error, "");
    }
    // In a large map too.
    std::string large = "{\"9\":0";
    for (int i = 0; i < 100; ++i) large += ",\"" + std::to_string(i) + "\":" + std::to_string(i);
    const Value read = json::parse(large + "}");
    EXPECT_EQ(read.size(), 100u);
    EXPECT_EQ(read[9], 9);
}

TEST(Json, SaysWhatIsWrongAndWhere) {
    const std::pair<std::string, std::string> cases[] = {
        {"", "line 1, byte 1: it ends too early"},
        {"{\"a\":1", "line 1, byte 7: it ends too early"},
        {"[\"abc", "line 1, byte 6: it ends too early"},
        {"[1,\n 2 3]", "line 2, byte 4: expected , or ]"},
        {"[1,]", "line 1, byte 4: no JSON value"},
        {"{} x", "line 1, byte 4: something behind the end"},
        {std::string("1\0", 2), "line 1, byte 2: something behind the end"},
        {"{a:1}", "line 1, byte 2: expected a key in quotes"},
        {"{\"a\" 1}", "line 1, byte 6: expected :"},
        {"[tru]", "line 1, byte 2: no JSON value"},
        {"[012]", "line 1, byte 5: a number starts with 0"},
        {"[1.]", "line 1, byte 4: a number without digits behind its point"},
        {"[1e]", "line 1, byte 4: a number without digits in its exponent"},
        {"[-1e999]", "line 1, byte 8: a number is too large or too small"},
        {"[\"a\tb\"]", "line 1, byte 4: a control character in a text"},
        {R"(["\x"])", "line 1, byte 4: an unknown escape in a text"},
        {R"(["\u12g4"])", "line 1, byte 5: \\u without four digits"},
        {R"(["\ud83c"])", "line 1, byte 9: half a surrogate pair"},
        {R"(["\udfb0\ud83c"])", "line 1, byte 9: half a surrogate pair"},
        {R"(["\ud83c\u0041"])", "line 1, byte 15: half a surrogate pair"},
        {"[\"\xC0\xAF\"]", "line 1, byte 3: broken UTF-8"},          // overlong
        {"[\"\xED\xA0\x80\"]", "line 1, byte 3: broken UTF-8"},      // a surrogate
        {"[\"\xF4\x90\x80\x80\"]", "line 1, byte 3: broken UTF-8"},  // beyond the last letter
        {"[\"ab\xE8\xBD\"]", "line 1, byte 5: broken UTF-8"},        // cut off
        {nested(513), "line 1, byte 513: nested too deep"},
        {std::string(5'000'000, '['), "line 1, byte 513: nested too deep"},
    };
    for (const auto& [text, message] : cases) {
        std::string error;
        EXPECT_TRUE(json::parse(text, &error).isNone());
        EXPECT_EQ(error, message) << text.substr(0, 40);
    }
}

TEST(Json, WritesOnlyWhatCanBeRead) {
    // Each broken byte becomes one replacement character, so the cut-off pair at the end gives
    // two. Infinity has no JSON form and turns into null; negative zero loses its sign.
    EXPECT_EQ(json::write(Value::list({"a\xFFz\xE8\xBD", std::numeric_limits<double>::infinity(), -0.0})),
              "[\"a\xEF\xBF\xBDz\xEF\xBF\xBD\xEF\xBF\xBD\",null,0]");
    EXPECT_EQ(json::write(Value::map({{"a", Value::list({1, Value::map()})}, {"b", 2}}), 2),
              "{\n  \"a\": [\n    1,\n    {}\n  ],\n  \"b\": 2\n}");
    const Value deepest = json::parse(nested(512));
    std::string error;
    // The extra list makes 513 levels, one more than the reader accepts. The writer has to keep
    // its text within the limit without losing the neighbour "kept".
    EXPECT_EQ(json::parse(json::write(Value::list({"kept", deepest})), &error)[0], "kept") << error;
}

}
}
