/*
 * Decodes byte strings with utf8::next and compares the code points: a byte that belongs to no
 * valid sequence becomes one U+FFFD, and reading goes on with the byte behind it.
 */
#include "engine/base/Utf8.h"

#include <gtest/gtest.h>

#include <vector>

namespace ravo {

static std::u32string decode(std::string_view text) {
    const std::vector<char> exact(text.begin(), text.end());  // the sanitizer sees a step past the end
    std::u32string result;
    // next() moves at itself, and has to do so for bad bytes too, or this loop would not end.
    for (size_t at = 0; at < exact.size();) result += utf8::next({exact.data(), exact.size()}, at);
    return result;
}

TEST(Utf8, BadBytesStandAloneAndTheRestIsRead) {
    // F4 90 80 80 would be 0x110000, one past the last code point, so its four bytes give four
    // U+FFFD.
    const std::pair<std::string_view, std::u32string_view> cases[] = {
        {"Gr\u00F6\u00DFe \u91D1\u5E63 \U0001F3B0", U"Gr\u00F6\u00DFe \u91D1\u5E63 \U0001F3B0"},
        {"a\xFFz", U"a\uFFFDz"},
        {"\x80\xBF", U"\uFFFD\uFFFD"},  // follow nothing
        {"\xE9\x87", U"\uFFFD\uFFFD"},  // cut off at the end
        {"\xE9z\x87", U"\uFFFDz\uFFFD"},
        {"\xC0\xAF", U"\uFFFD\uFFFD"},            // "/" in two bytes
        {"\xED\xA0\x80", U"\uFFFD\uFFFD\uFFFD"},  // half a surrogate pair
        {"\xF4\x90\x80\x80", U"\uFFFD\uFFFD\uFFFD\uFFFD"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(decode(text), expected) << text;

    std::string written;
    for (const char32_t c : cases[0].second) utf8::append(written, c);
    EXPECT_EQ(written, cases[0].first);
}

}
