// fontmaker <in.font.json> <out without extension>: paints a bitmap font, "<out>.fnt" and "<out>.png".
// docs/resources.md describes both forms.

#include "tools/fontmaker/Lettering.h"

#include <fmt/os.h>

#include <png.h>
#include <algorithm>
#include <cmath>
#include <cstring>
#include <stdexcept>

namespace {

// Bounds both sides of the page, since pack takes no page that is higher than wide.
constexpr int kLargestPage = 4096;
constexpr int kGap = 2;  // between letters, so that a smoothed edge never shows its neighbour

struct Place {
    int x = 0, y = 0;
};

/// On the page a letter stands above its outline and shadow.
int toUnder(const Letter& letter) { return letter.height + kGap; }
// For a letter 30 high the picture under it starts 32 rows down and the block takes 62.
int blockHeight(const Letter& letter) { return letter.height + toUnder(letter); }

/// Shelves of falling height in the narrowest page that comes out about square. `size` becomes the page's.
std::vector<Place> pack(const std::vector<Letter>& letters, Place& size) {
    // Indexes are sorted instead of the letters, so that places[i] still belongs to letters[i] for
    // writePage and the character lines.
    std::vector<size_t> order(letters.size());
    for (size_t i = 0; i < order.size(); ++i) order[i] = i;
    std::stable_sort(order.begin(), order.end(),
                     [&](size_t a, size_t b) { return letters[a].height > letters[b].height; });
    std::vector<Place> places(letters.size());
    for (int width = 64; width <= kLargestPage; width *= 2) {
        int x = kGap, y = kGap, shelf = 0;
        bool fits = true;
        for (const size_t i : order) {
            // A letter without a picture, such as the space, takes no room and keeps the place 0,
            // 0.
            if (letters[i].width == 0) continue;
            // The right margin counts too: a letter that would touch it opens a new shelf, below
            // the highest block of the last one.
            if (x + letters[i].width + kGap > width) {
                y += shelf + kGap;
                x = kGap;
                shelf = 0;
            }
            // Still false on a fresh shelf means that the letter is wider than the page, so this
            // width is given up whatever the height.
            fits = fits && x + letters[i].width + kGap <= width;
            places[i] = {x, y};
            x += letters[i].width + kGap;
            shelf = std::max(shelf, blockHeight(letters[i]));
        }
        // The height is rounded up to a multiple of 4: 45 rows become 48, and 44 stay 44.
        size = {width, (y + shelf + kGap + 3) / 4 * 4};
        if (fits && size.y <= width) return places;
    }
    throw std::runtime_error("the letters fill more than one page: take a smaller size or fewer characters");
}

void writePage(const std::string& file, const std::vector<Letter>& letters, const std::vector<Place>& places,
               Place size) {
    // Starts as zeros, so gaps and unused corners stay fully transparent.
    std::vector<uint32_t> page(static_cast<size_t>(size.x) * size.y);
    const auto place = [&](const std::vector<uint32_t>& pixels, int width, int x, int y) {
        // `at` steps through the picture row by row while y follows on the page. An empty picture
        // ends the loop at once, which matters because its width of 0 would never advance `at`.
        for (size_t at = 0; at < pixels.size(); at += width, ++y)
            std::copy_n(&pixels[at], width, &page[static_cast<size_t>(y) * size.x + x]);
    };
    for (size_t i = 0; i < letters.size(); ++i) {
        place(letters[i].pixels, letters[i].width, places[i].x, places[i].y);
        place(letters[i].under, letters[i].width, places[i].x, places[i].y + toUnder(letters[i]));
    }
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<uint32_t>(size.x);
    image.height = static_cast<uint32_t>(size.y);
    // reduce puts red into the lowest byte, which gives this order in memory on a little-endian
    // machine.
    image.format = PNG_FORMAT_RGBA;
    if (!png_image_write_to_file(&image, file.c_str(), 0, page.data(), 0, nullptr))
        throw std::runtime_error(file + ": " + image.message);
}

/// Digits of one width: a rolling number would else tremble. Between the mean and the widest, so that a 1 stands not
/// too lonely.
void evenDigits(std::vector<Letter>& letters) {
    std::vector<Letter*> digits;
    for (Letter& letter : letters)
        if (letter.character >= '0' && letter.character <= '9') digits.push_back(&letter);
    float sum = 0, widest = 0;
    for (const Letter* digit : digits) {
        sum += digit->advance;
        widest = std::max(widest, digit->advance);
    }
    // Digits with a mean advance of 20 and a widest of 22 all get 21. Without digits this divides
    // by zero, but then the loop below has nothing to change.
    const float width = (sum / static_cast<float>(digits.size()) + widest) / 2;
    for (Letter* digit : digits) {
        // Shifts the picture so that the middle of its ink falls on half the new width: with a
        // middle of 9 and a width of 21 it moves 1.5 to the right.
        digit->left += width / 2 - digit->middle;
        digit->advance = width;
    }
}

void make(const std::string& source, const std::string& target) {
    const Description look = readDescription(source);
    Lettering lettering(look);
    std::vector<Letter> letters;
    // The characters come sorted and without duplicates from readDescription, so each gets one
    // line in the .fnt, in rising order.
    for (const char32_t c : look.characters) {
        if (lettering.has(c))
            letters.push_back(lettering.paint(c));
        else
            fmt::print(stderr, "{}: the font has no U+{:04X}, left out\n", source, static_cast<uint32_t>(c));
    }
    // Has to come before the character lines are written, as it changes `left` and `advance`. The
    // pictures stay as they are.
    evenDigits(letters);
    Place size;
    const std::vector<Place> places = pack(letters, size);
    writePage(target + ".png", letters, places, size);

    // Without a slash find_last_of gives npos, and npos + 1 is 0, so the whole target is the name.
    const std::string name = target.substr(target.find_last_of('/') + 1);
    auto out = fmt::output_file(target + ".fnt");
    const float ascent = lettering.ascent();
    const auto hex = [](Paint paint) {
        const auto byte = [](float part) { return std::lround(part * 255); };
        return fmt::format("#{:02X}{:02X}{:02X}", byte(paint.r), byte(paint.g), byte(paint.b));
    };
    out.print("info face=\"{}\" size={} top={} bottom={} outlineColor={} outline={}\n", name, look.size,
              hex(look.fillAt(0.2f)), hex(look.fillAt(0.8f)), hex(look.outlineColor), look.outline);
    out.print("common lineHeight={:.4g} base={:.4g} scaleW={} scaleH={} pages=1\n", lettering.lineHeight(), ascent,
              size.x, size.y);
    out.print("page id=0 file=\"{}.png\"\n", name);
    out.print("chars count={}\n", letters.size());
    // yoffset leads from the top of the line down to the top of the picture: an ascent of 37.5 and
    // a top of 31 give 6.5.
    for (size_t i = 0; i < letters.size(); ++i)
        out.print(
            "char id={} x={} y={} width={} height={} xoffset={:.4g} yoffset={:.4g} xadvance={:.4g} page=0 under={}\n",
            static_cast<uint32_t>(letters[i].character), places[i].x, places[i].y, letters[i].width, letters[i].height,
            letters[i].left, ascent - float(letters[i].top), letters[i].advance, toUnder(letters[i]));
    // Collected first, because the line with their count stands before the pairs. Every ordered
    // pair is shaped, so the work grows with the square of the number of letters.
    std::string pairs;
    int count = 0;
    for (const Letter& left : letters)
        for (const Letter& right : letters)
            if (const float amount = lettering.kerning(left.character, right.character); std::abs(amount) >= 0.1f) {
                pairs +=
                    fmt::format("kerning first={} second={} amount={:.3g}\n", static_cast<uint32_t>(left.character),
                                static_cast<uint32_t>(right.character), amount);
                ++count;
            }
    out.print("kernings count={}\n{}", count, pairs);
}

}

int main(int count, char** arguments) {
    if (count != 3) {
        fmt::print(stderr, "usage: fontmaker <in.font.json> <out without extension>\n");
        return 2;
    }
    // Errors from reading, painting, packing and writing all end here as one line and exit code 1;
    // a wrong call gives 2. The source's name is put in front, so messages from readDescription
    // need not hold it.
    try {
        make(arguments[1], arguments[2]);
        return 0;
    } catch (const std::exception& fault) {
        fmt::print(stderr, "{}: {}\n", arguments[1], fault.what());
        return 1;
    }
}
