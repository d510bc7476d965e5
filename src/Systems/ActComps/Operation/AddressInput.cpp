/*
 * Decides which text an address line accepts and turns touches into cursor places. checkRightEmail
 * relies on refreshStringToAdapt, so both agree on the allowed characters. TextFieldHelper maps
 * each character's place to its right edge; getCursorJumpPos searches that map, so
 * refreshRenderArray has to run after every change of the text.
 */
#include "src/Systems/ActComps/Operation/AddressInput.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <cmath>

namespace ravo {

namespace {

bool isAsciiLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool isAsciiDigit(char c) { return c >= '0' && c <= '9'; }
bool isAsciiLetterOrDigit(char c) { return isAsciiLetter(c) || isAsciiDigit(c); }

int renderWordLength(char c) {
    constexpr int kLowerCase[] = {28, 30, 25, 30, 28, 19, 30, 29, 13, 13, 27, 13, 45,
                                  30, 29, 31, 30, 21, 25, 19, 29, 27, 41, 26, 27, 23};
    constexpr int kUpperCase[] = {31, 30, 26, 31, 26, 25, 29, 31, 13, 20, 28, 25, 38,
                                  32, 31, 29, 31, 29, 27, 26, 31, 30, 47, 29, 27, 24};
    constexpr std::pair<char, int> kMarks[] = {{'@', 50}, {'.', 11}, {'-', 19}, {'_', 29}, {'|', 10}, {'#', 0}};
    constexpr int kDigit = 27;

    if (isAsciiDigit(c)) return kDigit;
    // A letter from 'a' on must be lower case here, as the capitals come earlier in ASCII. 'c'
    // reads entry 2 and gives 25.
    if (isAsciiLetter(c)) return c >= 'a' ? kLowerCase[c - 'a'] : kUpperCase[c - 'A'];
    for (const auto& [mark, width] : kMarks)
        if (mark == c) return width;
    log::error("the text field has no width for a character");
    return 0;
}

}

std::string refreshStringToAdapt(std::string_view text) {
    std::string kept;
    // Works byte by byte, so a character of several UTF-8 bytes disappears as a whole.
    for (const char c : text)
        if (isAsciiLetterOrDigit(c) || c == '.' || c == '-' || c == '_' || c == '@') kept += c;
    return kept;
}

bool checkRightEmail(std::string_view text) {
    if (text.size() < 6 || text.size() > 64 || refreshStringToAdapt(text) != text) return false;
    if (!isAsciiLetterOrDigit(text.front()) || std::ranges::count(text, '@') != 1) return false;
    const std::string_view domain = text.substr(text.find('@') + 1);
    // The last dot counts, so in mail.example.com the ending is com.
    const size_t dot = domain.rfind('.');
    if (dot == domain.npos || dot == 0 || domain.find('_') != domain.npos) return false;
    const std::string_view ending = domain.substr(dot + 1);
    return ending.size() >= 2 && ending.size() <= 5 && std::ranges::all_of(ending, isAsciiLetter);
}

bool isTouchPosInInputBox(Vec2 touchPos, Vec2 aimPos, Size areaSize, bool hasRotated) {
    // For a box 100 wide with its corner at 50, a touch at 150 is inside and one at 50 is not.
    // Turned round with the corner at 150, a touch at 50 gives the same offset of 100.
    const Vec2 offset = hasRotated ? aimPos - touchPos : touchPos - aimPos;
    return offset.x > 0 && offset.x <= areaSize.width && offset.y > 0 && offset.y <= areaSize.height;
}

bool isSliding(Vec2 start, Vec2 stop) {
    constexpr float kLongestTap = 10;
    // Either axis is enough, and a move of exactly 10 is still a tap.
    return std::abs(stop.x - start.x) > kLongestTap || std::abs(stop.y - start.y) > kLongestTap;
}

// ---- The characters' edges ----

void TextFieldHelper::refreshRenderArray(std::string_view text, Mode mode) {
    // The new text is remembered before any return, so the next call compares with it on each
    // path.
    const std::string previous = std::exchange(_lastString, std::string(text));
    if (text == previous) return;
    if (previous.empty()) {
        // For "a" this gives 9 + 28 = 37. The text cannot be empty here, since it differs from an
        // empty one.
        _edges[1] = kInset + renderWordLength(text.front());
        return;
    }
    // From "ab" to "abc" the texts part at index 2, so work starts at place 3. From "ab" to "a" it
    // starts at place 2, beyond the end, and nothing is computed.
    const auto firstChanged = static_cast<size_t>(std::ranges::mismatch(text, previous).in1 - text.begin()) + 1;
    for (size_t place = firstChanged; place <= text.size(); ++place) {
        const auto before = _edges.find(place - 1);
        if (before == _edges.end() && mode == Mode::Extend) return;
        // Each edge builds on the one before: "ab" has 37 and 67, and a "c" adds 25 to make 92.
        // Place 1 has no edge before it and starts from the inset.
        _edges[place] = (before == _edges.end() ? kInset : before->second) + renderWordLength(text[place - 1]);
    }
    if (mode == Mode::Extend) return;
    for (size_t place = text.size() + 1; place <= previous.size(); ++place) _edges.erase(place);
}

std::optional<int> TextFieldHelper::getTextFieldHelperArrayLastOne() const {
    return _edges.empty() ? std::nullopt : std::optional(_edges.rbegin()->second);
}

std::optional<size_t> TextFieldHelper::getCursorJumpPos(float x) const {
    constexpr int kNearTheEnd = 10;
    if (_edges.empty()) return std::nullopt;
    const double at = x + kInset;
    // Anything from 10 before the last edge onwards goes to the end: with a last edge of 92, from
    // 82.
    if (const auto& [length, last] = *_edges.rbegin(); at >= last - kNearTheEnd) return length;
    for (const auto& [place, left] : _edges) {
        const auto right = _edges.find(place + 1);
        if (right == _edges.end() || at <= left || at >= right->second) continue;
        // The nearer edge wins and a tie goes left: between 37 and 67, 52 gives the left place and
        // 53 the right one.
        return right->second - at < at - left ? place + 1 : place;
    }
    return std::nullopt;
}

}
