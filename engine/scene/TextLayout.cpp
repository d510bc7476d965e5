#include "engine/scene/TextLayout.h"

#include "engine/base/Utf8.h"

#include <algorithm>

namespace ravo {

namespace {

/// Written without spaces: a line may break before and after each character.
bool isAsian(char32_t c) { return (c >= 0x2E80 && c <= 0xD7FF) || (c >= 0xF900 && c <= 0xFFEF) || c >= 0x20000; }

/// Opening marks never end a line.
bool neverEnds(char32_t c) {
    return std::u32string_view(U"（〔［｛〈《「『【([{").find(c) != std::u32string_view::npos;
}

/// Digits keep their distance, so that a rolling number does not tremble.
bool isNumeric(char32_t c) { return (c >= '0' && c <= '9') || c == ',' || c == '.'; }

bool isBlank(char32_t c) { return c == ' ' || c == '\t' || c == 0x3000; }
bool isInvisible(char32_t c) {
    return (c < 0x20 && c != '\t' && c != '\n') || c == 0x7F || (c >= 0x200B && c <= 0x200F) || c == 0xFEFF ||
           (c >= 0xFE00 && c <= 0xFE0F);
}

bool mayBreakBetween(char32_t before, char32_t after) {
    if (isBlank(before)) return true;
    if (neverBeginsLine(after) || neverEnds(before)) return false;
    return before == '-' || isAsian(before) || isAsian(after);
}

struct Unit {
    char32_t character;
    Glyph glyph;
    float x, advance;  // x: from the start of its paragraph
};

struct Line {
    size_t end;  // letter behind its last
    float width;
};

/// Sets the size, and brings each line to its place in it.
void align(const std::vector<Line>& lines, float textWidth, const TextStyle& style, PlacedText& placed) {
    const Face& main = style.font->main();
    const float natural = (main.ascent + main.descent) * style.size;
    const float textHeight = float(lines.size()) * placed.lineHeight;
    placed.size = {style.box.width > 0 ? style.box.width : textWidth,
                   style.box.height > 0 ? style.box.height : textHeight};
    const auto share = [](Align align) { return align == Align::Left ? 0.0f : align == Align::Center ? 0.5f : 1.0f; };
    float baseline = placed.size.height - (placed.size.height - textHeight) * share(style.down) -
                     (placed.lineHeight - natural) / 2 - main.ascent * style.size;
    size_t letter = 0;
    for (const Line& line : lines) {
        const float left = (placed.size.width - line.width) * share(style.across);
        for (; letter < line.end; ++letter) {
            placed.letters[letter].pen.x += left;
            placed.letters[letter].pen.y = baseline;
        }
        baseline -= placed.lineHeight;
    }
}

bool isKatakana(char32_t c) { return c >= 0x30A0 && c <= 0x30FF; }
bool isHiragana(char32_t c) { return c >= 0x3041 && c <= 0x309F; }

/// Japanese puts its particles and endings behind a word, in hiragana. Chinese shows only its marks.
bool isEndOfPhrase(char32_t before, char32_t after) {
    constexpr std::u32string_view kMarks = U"、。，．：；？！）〕］｝〉》」』】…", kPrefixes = U"おご";
    if (isHiragana(before)) return !isHiragana(after) && kPrefixes.find(before) == kPrefixes.npos;
    return isBlank(before) || before == '-' || neverEnds(after) || kMarks.find(before) != kMarks.npos;
}

/// What is not torn at the end of a line, besides the words of other scripts.
enum class Whole { Nothing, Katakana, Phrases };

/// Whether that hyphen follows only a few letters, as in "VIP-Punkte". Such a word stays whole.
bool isAfterShortPart(const std::vector<Unit>& units, size_t hyphen) {
    constexpr size_t kShort = 3;
    for (size_t letters = 0; letters <= kShort; ++letters)
        if (hyphen == letters || isBlank(units[hyphen - letters - 1].character)) return true;
    return false;
}

/// Whether a line may end before that unit.
bool mayBreakAt(const std::vector<Unit>& units, size_t i, Whole whole) {
    const char32_t before = units[i - 1].character, after = units[i].character;
    if (before == '-' && isAfterShortPart(units, i - 1)) return false;
    if (!mayBreakBetween(before, after)) return false;
    if (whole == Whole::Phrases) return isEndOfPhrase(before, after);
    return whole == Whole::Nothing || !isKatakana(before) || !isKatakana(after);
}

/// Where its lines begin. One that is wider than `widest` breaks at a blank, or where there is none within a word.
void breakLines(const std::vector<Unit>& units, float widest, std::vector<size_t>& starts,
                Whole whole = Whole::Nothing) {
    starts.assign(1, 0);
    size_t breakAt = 0;
    for (size_t i = 0; i < units.size() && widest > 0; ++i) {
        if (i > 0 && mayBreakAt(units, i, whole)) breakAt = i;
        const float right = units[i].x + units[i].advance;
        while (!isBlank(units[i].character) && i > starts.back() && right - units[starts.back()].x > widest)
            starts.push_back(breakAt > starts.back() ? breakAt : i);
    }
}

float longestWord(const std::vector<Unit>& units, Whole whole) {
    float longest = 0, start = 0;
    for (size_t i = 0; i < units.size(); ++i) {
        if (i > 0 && mayBreakAt(units, i, whole)) start = units[i].x;
        if (!isBlank(units[i].character)) longest = std::max(longest, units[i].x + units[i].advance - start);
    }
    return longest;
}

/// Breaks the lines again at the ends of phrases, or at least around words in katakana, where that needs no more lines.
Whole breakAtPhrases(const std::vector<Unit>& units, float widest, std::vector<size_t>& starts) {
    static thread_local std::vector<size_t> tried;
    for (const Whole whole : {Whole::Phrases, Whole::Katakana}) {
        if (longestWord(units, whole) > widest) continue;
        breakLines(units, widest, tried, whole);
        if (tried.size() > starts.size()) continue;
        starts.swap(tried);
        return whole;
    }
    return Whole::Nothing;
}

/// The least width that needs no more lines and breaks no word: lines of much the same length.
void balanceLines(const std::vector<Unit>& units, float widest, std::vector<size_t>& starts, Whole whole) {
    static thread_local std::vector<size_t> tried;
    constexpr int kHalvings = 6;
    float least = std::max(longestWord(units, whole), widest / 2), most = widest;
    for (int i = 0; i < kHalvings && least < most; ++i) {
        const float width = (least + most) / 2;
        breakLines(units, width, tried, whole);
        if (tried.size() > starts.size()) {
            least = width;
        } else {
            most = width;
            starts.swap(tried);
        }
    }
}

}

bool neverBeginsLine(char32_t c) {
    return std::u32string_view(
               U"、。，．・：；？！ー）〕］｝〉》」』】…ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮ々,.!?:;)]}%")
               .find(c) != std::u32string_view::npos;
}

void placeText(std::string_view text, const TextStyle& style, PlacedText& placed) {
    placed.letters.clear();
    placed.lineHeight = style.lineHeight > 0 ? style.lineHeight : style.font->main().lineHeight * style.size;
    const float widest = style.box.width > 0 ? style.box.width + 0.01f : 0;
    float textWidth = 0;

    // One paragraph, and where its lines begin; kept, so that a changing number asks for no memory.
    static thread_local std::vector<Unit> units;
    static thread_local std::vector<size_t> starts;
    static thread_local std::vector<Line> lines;
    lines.clear();

    const auto endLine = [&](size_t from, size_t to, bool wrapped) {
        if (wrapped)  // blanks at a wrap hang over the edge
            while (to > from + 1 && isBlank(units[to - 1].character)) --to;
        const float start = from < units.size() ? units[from].x : 0;
        const float width = to > from ? units[to - 1].x + units[to - 1].advance - start : 0;
        for (size_t i = from; i < to; ++i)
            if (!isBlank(units[i].character))
                placed.letters.push_back({units[i].glyph, {units[i].x - start, 0}, unsigned(lines.size())});
        lines.push_back({placed.letters.size(), width});
        textWidth = std::max(textWidth, width);
    };

    size_t at = 0, count = 0;
    bool more = !text.empty();
    while (more) {
        units.clear();
        more = false;
        float x = 0;
        while (at < text.size() && count < kMostLetters) {
            const char32_t c = utf8::next(text, at);
            if (isInvisible(c)) continue;
            ++count;
            if (c == '\n') {
                more = true;
                break;
            }
            const Glyph& glyph = style.font->glyph(c == '\t' ? ' ' : c);
            if (!units.empty()) {
                const Unit& last = units.back();
                if (last.glyph.face == glyph.face && !isAsian(c) && !(isNumeric(last.character) && isNumeric(c)))
                    x += glyph.face->kerning(last.character, c) * style.size * style.squeeze;
            }
            const float advance = glyph.advance * style.size * style.squeeze * (c == '\t' ? 4 : 1);
            units.push_back({c, glyph, x, advance});
            x += advance;
        }
        breakLines(units, widest, starts);
        if (starts.size() > 1) {
            const Whole whole = breakAtPhrases(units, widest, starts);
            const bool isNote = starts.size() == 2 && std::ranges::none_of(units, isAsian, &Unit::character);
            if (isNote || style.across == Align::Center) balanceLines(units, widest, starts, whole);
        }
        for (size_t line = 0; line < starts.size(); ++line) {
            const bool isLast = line + 1 == starts.size();
            endLine(starts[line], isLast ? units.size() : starts[line + 1], !isLast);
        }
    }

    align(lines, textWidth, style, placed);
}

}
