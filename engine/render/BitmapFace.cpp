/*
 * A bitmap font comes as text lines about pages, letters and kernings, and is served here as a
 * Face. The constructor goes through the text once but keeps a letter as its unread line, which
 * letter() parses when first asked. draw() cuts the letter out of its page, resamples it across
 * and then down to the wanted size, and may turn it into a shadow. The kept lines are views into
 * the face's own text, which therefore must not change or move. A font with errors is discarded by
 * openBitmapFont.
 */
#include "engine/render/Coverage.h"
#include "engine/render/Image.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>
#include <utility>
#include <vector>

namespace ravo {

namespace {

/// One line of the file: a word, then `key=value` pairs.
class Line {
public:
    // token() moves the parameter past the word, so _fields and _rest start behind it. This relies
    // on _word being declared before them.
    explicit Line(std::string_view line) : _all(line), _word(token(line)), _fields(line), _rest(line) {}
    std::string_view all() const { return _all; }
    std::string_view word() const { return _word; }

    /// Quickest in the order of the file.
    std::string_view text(std::string_view key) {
        // The search goes on behind the field found last and starts over once if that fails.
        // Asking for x, then y, in file order thus walks the line a single time.
        if (const auto value = next(key)) return *value;
        _rest = _fields;
        return next(key).value_or("");
    }
    float number(std::string_view key, float fallback = 0) {
        const std::string_view digits = text(key);
        float value = fallback;
        std::from_chars(digits.data(), digits.data() + digits.size(), value);
        // A missing or unreadable number leaves the fallback. The limit of a million keeps later
        // casts to int, and sums of a few such values, within range.
        return std::isfinite(value) && std::abs(value) < 1e6f ? value : fallback;
    }
    uint32_t code(std::string_view key) {
        const std::string_view digits = text(key);
        uint32_t value = 0;
        std::from_chars(digits.data(), digits.data() + digits.size(), value);
        return value;
    }
    Color color(std::string_view key) {  ///< "#RRGGBB"
        const std::string_view digits = text(key);
        uint32_t value = 0xFFFFFF;
        // "#FF8000" gives 255, 128, 0. A text of another length gives white.
        if (digits.size() == 7) std::from_chars(digits.data() + 1, digits.data() + 7, value, 16);
        return {uint8_t(value >> 16), uint8_t(value >> 8), uint8_t(value), 255};
    }

private:
    std::optional<std::string_view> next(std::string_view key) {
        for (std::string_view pair; !(pair = token(_rest)).empty();) {
            // The key must be followed at once by the equals sign, so "x" does not match
            // "xoffset=3". The length is tested first to keep the index inside the pair.
            if (pair.size() <= key.size() || pair[key.size()] != '=' || !pair.starts_with(key)) continue;
            pair.remove_prefix(key.size() + 1);
            if (pair.starts_with('"')) pair.remove_prefix(1);
            if (pair.ends_with('"')) pair.remove_suffix(1);
            return pair;
        }
        return {};
    }

    // Unsigned, or the bytes of UTF-8 letters could count as blanks. A carriage return is one, so
    // Windows line ends do no harm.
    static bool isBlank(char c) { return static_cast<unsigned char>(c) <= ' '; }
    /// Takes the next one off the line; blanks between quotes are part of it.
    static std::string_view token(std::string_view& rest) {
        const char *at = rest.data(), *const end = at + rest.size();
        while (at != end && isBlank(*at)) ++at;
        const char* const start = at;
        // A quote flips the state: file="a b.png" stays one token. Without a closing quote the
        // token runs to the end of the line.
        for (bool quoted = false; at != end && (quoted || !isBlank(*at)); ++at) quoted ^= *at == '"';
        rest = {at, end};
        return {start, at};
    }
    std::string_view _all, _word;
    std::string_view _fields;
    std::string_view _rest;  // what follows the field that was found last
};

/// How much each source pixel gives to one target pixel.
struct Share {
    int first;
    std::vector<float> weights;
};

/// `from` is where the target's first pixel begins in the source, `step` how far one target pixel reaches there.
std::vector<Share> shares(int count, float from, float step, int sourceLength) {
    // A triangle filter. When shrinking it is as wide as the step, so that no source pixel is
    // skipped; when enlarging it stays at one pixel and blends neighbours.
    const float reach = std::max(1.0f, step);
    std::vector<Share> result(static_cast<size_t>(count));
    for (int i = 0; i < count; ++i) {
        const float middle = from + (float(i) + 0.5f) * step;
        const int first = int(std::floor(middle - reach)), last = int(std::ceil(middle + reach));
        float sum = 0;
        const auto weight = [&](int at) { return std::max(0.0f, 1 - std::abs(float(at) + 0.5f - middle) / reach); };
        // Pixels outside the source count in the sum but give nothing, which fades the edges. With
        // from 0 and step 2, the first middle is 1 and pixels -1 to 2 weigh 0.25, 0.75, 0.75,
        // 0.25: pixel 0 gets 0.375, and an eighth is lost to the outside.
        for (int at = first; at <= last; ++at) sum += weight(at);
        result[i].first = std::max(0, first);
        for (int at = result[i].first; at <= std::min(last, sourceLength - 1); ++at)
            result[i].weights.push_back(weight(at) / sum);
    }
    return result;
}

/// Filled once, then only read. Of the rows with the same key the last one counts.
template <class Key, class T>
class Lookup {
public:
    void add(Key key, T value) { _rows.emplace_back(key, value); }
    void sort() {  // most files are in order
        // The sort must be stable: find takes the last of equal keys, which has to be the last in
        // the file.
        if (!std::ranges::is_sorted(_rows, {}, &Row::first)) std::ranges::stable_sort(_rows, {}, &Row::first);
    }
    const T* find(Key key) const {
        // One step back from the first greater key is the last row with this key, if there is one.
        const auto behind = std::ranges::upper_bound(_rows, key, {}, &Row::first);
        return behind != _rows.begin() && std::prev(behind)->first == key ? &std::prev(behind)->second : nullptr;
    }

private:
    using Row = std::pair<Key, T>;
    std::vector<Row> _rows;
};

class BitmapFace : public Face {
public:
    BitmapFace(std::string whole, PageLoader pages, std::string& error)
        : _load(std::move(pages)), _text(std::move(whole)) {
        float promised = 0;
        painted = std::make_unique<Painted>();
        // A view of the member, not of the parameter, which has been moved from.
        std::string_view text = _text;
        while (!text.empty()) {
            // The last line may lack a line feed: find then gives npos, and both limits keep to
            // the end of the text.
            const size_t end = std::min(text.find('\n'), text.size());
            Line line(text.substr(0, end));
            text.remove_prefix(std::min(end + 1, text.size()));
            if (line.word() == "info") {
                painted->size = std::abs(line.number("size"));
                painted->top = line.color("top");
                painted->bottom = line.color("bottom");
                painted->outlineColor = line.color("outlineColor");
                painted->outline = std::clamp(line.number("outline"), 0.0f, 64.0f);
            } else if (line.word() == "common") {
                lineHeight = line.number("lineHeight");
                _base = line.number("base");
            } else if (line.word() == "page" && _pages.size() < 64) {
                // Pages are numbered by their order here, whatever id the line names. Letters on a
                // page beyond the 64th draw nothing.
                _pages.emplace_back(line.text("file"));
            } else if (line.word() == "chars") {
                promised = line.number("count");
            } else if (line.word() == "char") {
                // Numbered before the letter is added, from 1 up: glyph 0 is left to mean that the
                // font lacks the character.
                _numbers.add(line.code("id"), uint32_t(_letters.size() + 1));
                _letters.push_back({.line = line.all()});
            } else if (line.word() == "kerning") {
                const char32_t first = line.code("first"), second = line.code("second");
                _kernings.add(pair(first, second), line.number("amount"));
            }
        }
        _numbers.sort();
        _kernings.sort();
        const float size = painted->size;
        // A later error replaces an earlier one, and the constructor still runs on. What it then
        // divides by a bad size is not used, as the face is dropped.
        if (size < 1 || size > 1000 || lineHeight <= 0) error = "names no size or line height";
        if (_letters.empty() || _pages.empty()) error = "has no letters";
        // Checked against the count in the chars line; more letters than promised are accepted.
        if (float(_letters.size()) < promised) error = "is cut off";
        // Metrics are kept per unit of font size: size 32, line height 40 and base 30 give 1.25,
        // an ascent of 0.9375 and a descent of 0.3125.
        lineHeight /= size;
        ascent = _base / size;
        descent = std::max(0.0f, lineHeight - ascent);
    }

    uint32_t glyph(char32_t character) const override {
        const uint32_t* found = _numbers.find(character);
        return found ? *found : 0;
    }
    float advance(uint32_t glyph) override { return letter(glyph).advance / painted->size; }
    float kerning(char32_t left, char32_t right) override {
        const float* found = _kernings.find(pair(left, right));
        return found ? *found / painted->size : 0;
    }

    GlyphPicture draw(uint32_t glyph, const GlyphLook& look) override {
        // A copy, because the outline shifts y and the kept letter must not change.
        Letter letter = this->letter(glyph);
        if (look.outline > 0 && letter.under == 0) return {};
        // The outline stands on the same page: with y 10 and under 100 it is read from row 110, in
        // the same width and height.
        if (look.outline > 0) letter.y += letter.under;
        if (letter.width <= 0 || letter.height <= 0 || letter.page >= _pages.size()) return {};
        const auto page = _load(_pages[letter.page]);
        // The loops below read the page without checks, so the whole box has to lie on it.
        if (!page || letter.x < 0 || letter.y < 0 || letter.x + letter.width > page->width ||
            letter.y + letter.height > page->height)
            return {};

        const float scale = look.size / painted->size;
        const float across = scale * look.squeeze;
        // Tested before the picture is allocated; a letter too large gives an empty picture.
        if (std::max(float(letter.width) * across, float(letter.height) * scale) > GlyphPicture::kLargest - 100)
            return {};
        const float left = letter.left * across + look.shift, top = letter.top * scale;
        GlyphPicture picture;
        // Edges are widened to whole pixels: a left of 2.3 and a scaled width of 5 give columns 2
        // to 8, so 6. Vertically top counts upwards, hence ceil for the top and floor for the
        // bottom.
        picture.left = int(std::floor(left));
        picture.top = int(std::ceil(top));
        picture.width = int(std::ceil(left + float(letter.width) * across)) - picture.left;
        picture.height = picture.top - int(std::floor(top - float(letter.height) * scale));
        picture.rgba.resize(size_t(picture.width) * size_t(picture.height) * 4);

        // The picture begins up to a pixel before the letter, so from is zero or negative: a left
        // of 2.3 at scale 0.5 gives -0.6 with step 2.
        const auto columns = shares(picture.width, (float(picture.left) - left) / across, 1 / across, letter.width);
        const auto rows = shares(picture.height, (top - float(picture.top)) / scale, 1 / scale, letter.height);
        // Already as narrow as the target but with the source's rows. Floats avoid rounding
        // between the two passes.
        std::vector<float> narrowed(size_t(picture.width) * size_t(letter.height) * 4);
        float* to = narrowed.data();
        for (int y = 0; y < letter.height; ++y) {
            const uint8_t* line = &page->pixels[(size_t(letter.y + y) * size_t(page->width) + size_t(letter.x)) * 4];
            for (const Share& share : columns)
                for (int channel = 0; channel < 4; ++channel, ++to)
                    for (size_t i = 0; i < share.weights.size(); ++i)
                        *to += share.weights[i] * float(line[(size_t(share.first) + i) * 4 + size_t(channel)]);
        }
        const size_t rowLength = size_t(picture.width) * 4;
        for (size_t y = 0; y < rows.size(); ++y)
            for (size_t x = 0; x < rowLength; ++x) {
                // Starting at a half makes the cast round to nearest: 99.6 becomes 100.1, then
                // 100.
                float sum = 0.5f;
                for (size_t i = 0; i < rows[y].weights.size(); ++i)
                    sum += rows[y].weights[i] * narrowed[(size_t(rows[y].first) + i) * rowLength + x];
                picture.rgba[y * rowLength + x] = uint8_t(std::min(sum, 255.0f));
            }
        return look.shadow ? shadowOf(picture, look.blur) : picture;
    }

private:
    struct Letter {
        // Empty once the letter has been read, which is how letter() knows.
        std::string_view line;                    // of the file, until somebody asks for the letter
        int x = 0, y = 0, width = 0, height = 0;  // on its page
        float left = 0, top = 0, advance = 0;
        uint32_t page = 0;
        int under = 0;  // what lies under it and its neighbours stands so many rows below it; 0: nothing does
    };
    /// Most letters of most fonts are never read.
    const Letter& letter(uint32_t glyph) {
        // Glyph 0 wraps round here and at() throws, so callers must sort it out first.
        Letter& letter = _letters.at(glyph - 1);
        if (letter.line.empty()) return letter;
        Line line(letter.line);
        // The local Line has its own view of the text, so clearing the letter's line here does not
        // disturb the reading.
        return letter = {{},
                         int(line.number("x")),
                         int(line.number("y")),
                         int(line.number("width")),
                         int(line.number("height")),
                         line.number("xoffset"),
                         _base - line.number("yoffset"),
                         line.number("xadvance"),
                         line.code("page"),
                         int(line.number("under"))};
    }
    // Order matters: 65 then 86 gives another key than 86 then 65.
    static uint64_t pair(char32_t left, char32_t right) { return uint64_t(left) << 32 | right; }

    static GlyphPicture shadowOf(const GlyphPicture& picture, float blur) {
        // Room for the blur to spread: a blur of 2 adds 6 pixels on each side.
        const int margin = blur > 0 ? int(std::ceil(blur * 1.5f)) + 3 : 0;
        Coverage covered(picture.left - margin, picture.top + margin, picture.width + 2 * margin,
                         picture.height + 2 * margin);
        // Only alpha is taken over, so the letter's colours do not reach the shadow.
        for (int y = 0; y < picture.height; ++y)
            for (int x = 0; x < picture.width; ++x)
                covered.pixels[size_t(y + margin) * size_t(covered.width) + size_t(x + margin)] =
                    picture.rgba[(size_t(y) * size_t(picture.width) + size_t(x)) * 4 + 3];
        if (blur > 0) covered.blur(blur);
        return covered.picture();
    }

    PageLoader _load;
    // Const also keeps it from being moved: a short string would leave the letters' views behind.
    const std::string _text;
    float _base = 0;
    std::vector<std::string> _pages;
    std::vector<Letter> _letters;  // glyph 1 is the first
    Lookup<char32_t, uint32_t> _numbers;
    Lookup<uint64_t, float> _kernings;
};

}

std::unique_ptr<Face> openBitmapFont(std::string text, PageLoader pages, std::string& error) {
    auto face = std::make_unique<BitmapFace>(std::move(text), std::move(pages), error);
    // The caller's error must come in empty, since a text already in it counts as a failure.
    if (!error.empty()) return nullptr;
    return face;
}

}
