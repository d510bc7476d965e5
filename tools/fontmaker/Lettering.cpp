/*
 * Paints single characters of a scalable font, with fill, outline, highlight and shadow, and
 * measures their kerning. FreeType supplies the shapes at several times the final size and
 * HarfBuzz the widths of pairs, both from the one face held in State. paint renders the coverage,
 * derives distance fields from it, and uses these to build two pictures: the letter itself, and
 * the outline with shadow that lies under it. Both are put together in premultiplied colour and
 * then reduced to straight RGBA pixels. Fine pixels are used inside; what leaves the class is in
 * finished pixels.
 */
#include "tools/fontmaker/Lettering.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <hb-ft.h>
#include <hb.h>
#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace {

// Each finished pixel is thus the mean of 4 x 4 = 16 fine ones.
constexpr int kFine = 4;  // letters are painted this many times larger, then reduced

/// One number a fine pixel.
struct Plane {
    int width = 0, height = 0;
    std::vector<float> values;
    Plane(int width, int height) : width(width), height(height), values(static_cast<size_t>(width) * height) {}
    float& at(int x, int y) { return values[static_cast<size_t>(y) * width + x]; }
    float at(int x, int y) const { return values[static_cast<size_t>(y) * width + x]; }
    // Repeats the border values beyond the plane, so that a slope can be taken at its edge.
    float near(int x, int y) const { return at(std::clamp(x, 0, width - 1), std::clamp(y, 0, height - 1)); }
};

/// For each place of a line the squared distance to the nearest source, where `line` holds squared distances so far.
void nearestInLine(std::vector<float>& line, std::vector<int>& parabolas, std::vector<float>& borders) {
    const int n = static_cast<int>(line.size());
    // A copy, because `line` is overwritten while the parabolas still need the old values.
    const std::vector<float> source = line;
    int last = 0;
    parabolas[0] = 0;
    borders[0] = -INFINITY;
    borders[1] = INFINITY;
    // Each source b spans a parabola (x - b)² + source[b]; this is the x where those of a and b
    // cross, with b the lower one beyond it. Two sources of 0 at places 0 and 4 meet at 16 / 8 =
    // 2.
    const auto meet = [&](int a, int b) {
        return (source[b] + static_cast<float>(b) * b - source[a] - static_cast<float>(a) * a) /
               static_cast<float>(2 * (b - a));
    };
    // Keeps the lower envelope: a parabola that the new one undercuts from its very start is
    // dropped. borders[k] to borders[k + 1] is the stretch where parabolas[k] is lowest.
    for (int i = 1; i < n; ++i) {
        while (last > 0 && meet(parabolas[last], i) <= borders[last]) --last;
        const float border = meet(parabolas[last], i);
        parabolas[++last] = i;
        borders[last] = border;
        borders[last + 1] = INFINITY;
    }
    // k only moves forward, as i rises, so the whole line takes linear time. The infinite last
    // border stops it.
    for (int i = 0, k = 0; i < n; ++i) {
        while (borders[k + 1] < static_cast<float>(i)) ++k;
        const float gap = static_cast<float>(i - parabolas[k]);
        line[i] = gap * gap + source[parabolas[k]];
    }
}

/// Distance of every pixel to the nearest one that is inside (or outside) the letter.
Plane distances(const Plane& coverage, bool toInside) {
    // Larger than any squared distance here, yet finite: with infinity, meet would subtract
    // infinity from infinity and yield NaN.
    constexpr float far = 1e10f;
    Plane result(coverage.width, coverage.height);
    for (size_t i = 0; i < result.values.size(); ++i)
        result.values[i] = (coverage.values[i] >= 0.5f) == toInside ? 0 : far;
    const size_t longest = static_cast<size_t>(std::max(result.width, result.height)) + 1;
    std::vector<int> parabolas(longest);
    std::vector<float> borders(longest + 1), line;
    // Columns first, then rows over their results: squared distances along the two axes add up, so
    // the root may be taken only after the second pass.
    for (int x = 0; x < result.width; ++x) {
        line.resize(result.height);
        for (int y = 0; y < result.height; ++y) line[y] = result.at(x, y);
        nearestInLine(line, parabolas, borders);
        for (int y = 0; y < result.height; ++y) result.at(x, y) = line[y];
    }
    for (int y = 0; y < result.height; ++y) {
        line.assign(&result.at(0, y), &result.at(0, y) + result.width);
        nearestInLine(line, parabolas, borders);
        for (int x = 0; x < result.width; ++x) result.at(x, y) = std::sqrt(line[x]);
    }
    return result;
}

/// Three box filters in a row come close to a Gaussian.
void blur(Plane& plane, float radius) {
    // Each box reaches this far to both sides. A radius below 1 rounds to 0 and leaves the plane
    // as it is.
    const int reach = static_cast<int>(std::lround(radius / 2));
    if (reach < 1) return;
    std::vector<float> line;
    // `step` leads from one value to the next and `lineStep` from one line to the next, so the
    // same code serves rows and columns.
    const auto pass = [&](int count, int length, size_t step, size_t lineStep) {
        for (int n = 0; n < count; ++n) {
            float* values = plane.values.data() + n * lineStep;
            line.resize(length);
            for (int i = 0; i < length; ++i) line[i] = values[i * step];
            double sum = 0;
            // A running sum: it starts before the line to fill the window. With a reach of 2, i =
            // -2 and -1 add the first two values, and i = 0 adds the third and writes the first
            // result. The divisor is always the full window, so values beyond the ends count as 0.
            for (int i = -reach; i < length; ++i) {
                if (i + reach < length) sum += line[i + reach];
                if (i > reach) sum -= line[i - reach - 1];
                if (i >= 0) values[i * step] = static_cast<float>(sum / (2 * reach + 1));
            }
        }
    };
    for (int i = 0; i < 3; ++i) {
        pass(plane.height, plane.width, 1, plane.width);
        pass(plane.width, plane.height, plane.width, 1);
    }
}

/// Both premultiplied.
Paint over(Paint top, Paint below) {
    // Only what the upper paint leaves open lets the lower one through; premultiplied colours can
    // simply be added.
    const float rest = 1 - top.a;
    return {top.r + below.r * rest, top.g + below.g * rest, top.b + below.b * rest, top.a + below.a * rest};
}
Paint covered(Paint straight, float coverage) {
    const float a = straight.a * coverage;
    return {straight.r * a, straight.g * a, straight.b * a, a};
}

/// From fine pixels to finished ones.
template <class F>
std::vector<uint32_t> reduce(int width, int height, F&& paintAt) {
    std::vector<uint32_t> pixels;
    pixels.reserve(static_cast<size_t>(width) * height);
    const auto byte = [](float v) { return static_cast<uint32_t>(std::lround(std::clamp(v, 0.0f, 1.0f) * 255)); };
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            Paint sum{0, 0, 0, 0};
            for (int i = 0; i < kFine * kFine; ++i) {
                // Walks the block row by row: i = 6 is column 2 of row 1.
                const Paint fine = paintAt(x * kFine + i % kFine, y * kFine + i / kFine);
                sum = {sum.r + fine.r, sum.g + fine.g, sum.b + fine.b, sum.a + fine.a};
            }
            // Dividing by the summed alpha turns the colour straight again. If 8 of 16 fine pixels
            // are opaque red and the rest empty, red stays 255 and alpha becomes 128. An alpha of
            // 0 is handled apart, as the sum may be 0 too.
            const uint32_t alpha = byte(sum.a / (kFine * kFine));
            pixels.push_back(alpha == 0 ? 0
                                        : byte(sum.r / sum.a) | byte(sum.g / sum.a) << 8 | byte(sum.b / sum.a) << 16 |
                                              alpha << 24);
        }
    return pixels;
}

}

struct Lettering::State {
    Description look;
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
    float capitals = 0;  // height in fine pixels
};

Lettering::Lettering(const Description& look) : _state(std::make_unique<State>()) {
    State& s = *_state;
    s.look = look;
    FT_Init_FreeType(&s.library);
    if (FT_New_Face(s.library, look.font.c_str(), 0, &s.face) || !FT_IS_SCALABLE(s.face))
        throw std::runtime_error(look.font.string() + " is no font");
    // FreeType takes 64ths of a point, and at 72 dpi a point is a pixel: size 40 becomes 40 * 4 *
    // 64 = 10240, or 160 fine pixels.
    FT_Set_Char_Size(s.face, 0, std::lround(look.size * kFine * 64), 72, 72);
    // Has to follow the size, because HarfBuzz takes its scale from the face at this moment. It
    // holds a reference of its own to the face.
    s.shaper = hb_ft_font_create_referenced(s.face);
    FT_Load_Char(s.face, 'H', FT_LOAD_NO_HINTING);
    // At least 1, since paint divides by it to place the gradient.
    s.capitals = std::max(1.0f, static_cast<float>(s.face->glyph->metrics.horiBearingY) / 64);
}

Lettering::~Lettering() {
    // The reverse order of creation: the shaper refers to the face, and the face belongs to the
    // library.
    hb_font_destroy(_state->shaper);
    FT_Done_Face(_state->face);
    FT_Done_FreeType(_state->library);
}

bool Lettering::has(char32_t character) const { return FT_Get_Char_Index(_state->face, character) != 0; }
float Lettering::ascent() const { return static_cast<float>(_state->face->size->metrics.ascender) / 64 / kFine; }
float Lettering::lineHeight() const {
    const auto& metrics = _state->face->size->metrics;
    // The descender is negative below the baseline, so subtracting it adds the depth. The font's
    // extra line gap isn't included.
    return static_cast<float>(metrics.ascender - metrics.descender) / 64 / kFine;
}

float Lettering::kerning(char32_t left, char32_t right) {
    const auto width = [&](std::initializer_list<char32_t> text) {
        hb_buffer_t* buffer = hb_buffer_create();
        for (const char32_t c : text) hb_buffer_add(buffer, c, 0);
        hb_buffer_set_content_type(buffer, HB_BUFFER_CONTENT_TYPE_UNICODE);
        hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
        hb_buffer_set_script(buffer, HB_SCRIPT_LATIN);
        // Without ligatures: "fi" drawn as one glyph would otherwise show its difference in width
        // as kerning.
        const hb_feature_t plain{HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END};
        hb_shape(_state->shaper, buffer, &plain, 1);
        unsigned count = 0;
        const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
        float sum = 0;
        for (unsigned i = 0; i < count; ++i) sum += static_cast<float>(positions[i].x_advance);
        hb_buffer_destroy(buffer);
        return sum / 64 / kFine;
    };
    // What is left after taking off both single widths is the kerning, negative where the pair
    // moves closer.
    return width({left, right}) - width({left}) - width({right});
}

Letter Lettering::paint(char32_t character) {
    const State& s = *_state;
    const Description& look = s.look;
    Letter letter{character};
    if (FT_Load_Char(s.face, character, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return letter;
    // The linear advance is in 16.16 fixed point and free of hinting, hence the 65536.
    letter.advance =
        static_cast<float>(s.face->glyph->linearHoriAdvance) / 65536 / kFine + look.spacing + look.outline / 2;
    FT_Outline& outline = s.face->glyph->outline;
    // A space, for example: it has an advance but no picture, so its width stays 0 and pack passes
    // it by.
    if (outline.n_points == 0) return letter;

    // Room for the outline and the shadow, in whole finished pixels.
    const float reach = look.outline + 1;
    // Three box passes spread the shadow by 1.5 times its blur, plus one spare pixel. A blur of 2
    // gives a reach of 4 fine pixels, 12 after three passes, which is 3 finished ones.
    const float soft = look.shadowColor.a > 0 ? look.shadowBlur * 1.5f + 1 : 0;
    FT_BBox box;
    FT_Outline_Get_CBox(&outline, &box);
    const auto down = [](float v) { return static_cast<int>(std::floor(v)); };
    const auto up = [](float v) { return static_cast<int>(std::ceil(v)); };
    const float unit = 64.0f * kFine;
    // The shadow may widen the box but never shrink it: with shadowX 3 and soft 4 it adds 1 on the
    // left and 7 on the right. FreeType's y points up while shadowY points down, so the signs turn
    // round for y0 and y1.
    const int x0 = down(box.xMin / unit - reach + std::min(0.0f, look.shadowX - soft));
    const int x1 = up(box.xMax / unit + reach + std::max(0.0f, look.shadowX + soft));
    const int y0 = down(box.yMin / unit - reach - std::max(0.0f, look.shadowY + soft));
    const int y1 = up(box.yMax / unit + reach - std::min(0.0f, look.shadowY - soft));
    letter.width = x1 - x0;
    letter.height = y1 - y0;
    letter.left = static_cast<float>(x0);
    letter.middle = static_cast<float>(box.xMin + box.xMax) / 2 / unit;
    letter.top = y1;

    const int width = letter.width * kFine, height = letter.height * kFine;
    std::vector<uint8_t> bytes(static_cast<size_t>(width) * height);
    FT_Bitmap bitmap{};
    bitmap.width = width;
    bitmap.rows = height;
    bitmap.pitch = width;
    bitmap.buffer = bytes.data();
    bitmap.num_grays = 256;
    bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    // Moves the box's lower left corner to the bitmap's origin, in 64ths of a fine pixel. The
    // positive pitch puts the top row first, so from here on y runs down.
    FT_Outline_Translate(&outline, -x0 * kFine * 64, -y0 * kFine * 64);
    FT_Outline_Get_Bitmap(s.library, &outline, &bitmap);

    Plane shape(width, height);
    for (size_t i = 0; i < bytes.size(); ++i) shape.values[i] = static_cast<float>(bytes[i]) / 255;
    // `outside` is 0 within the letter and grows away from it; `depth` is 0 around the letter and
    // grows inwards.
    const Plane outside = distances(shape, true);
    Plane depth = distances(shape, false);

    Plane body = shape;  // the letter with its outline
    // The outline has a soft border one fine pixel wide: at width 2, or 8 fine pixels, coverage is
    // full up to a distance of 7.5, half at 8 and gone at 8.5.
    if (look.outline > 0)
        for (size_t i = 0; i < body.values.size(); ++i)
            body.values[i] =
                std::max(shape.values[i], std::clamp(look.outline * kFine + 0.5f - outside.values[i], 0.0f, 1.0f));
    // Taken from the body, so the outline casts a shadow as well.
    Plane shadow = body;
    blur(shadow, look.shadowBlur * kFine);
    const int shadowX = std::lround(look.shadowX * kFine), shadowY = std::lround(look.shadowY * kFine);
    letter.under = reduce(letter.width, letter.height, [&](int x, int y) {
        Paint paint{0, 0, 0, 0};
        // Reading from the place minus the offset moves the shadow by the offset. What falls
        // outside the plane is empty.
        const int sx = x - shadowX, sy = y - shadowY;
        if (look.shadowColor.a > 0 && sx >= 0 && sy >= 0 && sx < width && sy < height)
            paint = covered(look.shadowColor, shadow.at(sx, sy));
        if (look.outline > 0) paint = over(covered(look.outlineColor, body.at(x, y)), paint);
        // Open where the letter lies on it, but for its edge: nothing shines through when a text fades.
        const float open = 1 - std::clamp(depth.at(x, y) / kFine - 2, 0.0f, 1.0f);
        return Paint{paint.r * open, paint.g * open, paint.b * open, paint.a * open};
    });

    // Has to wait until the lower picture is done, because its opening needs the sharp depth: that
    // one fades between 2 and 3 finished pixels inside the edge.
    blur(depth, look.size * 0.02f * kFine);       // rounds the ridge where light and shade meet
    const float rim = look.size * 0.07f * kFine;  // how deep the light reaches in
    const Paint white{1, 1, 1, 1}, shade = look.outline > 0 ? look.outlineColor : Paint{0, 0, 0, 1};
    letter.pixels = reduce(letter.width, letter.height, [&](int x, int y) {
        if (shape.at(x, y) == 0) return Paint{0, 0, 0, 0};
        // The bracket is the height of the pixel's centre above the baseline. With capitals 100
        // high, a centre at 25 gives 0.75 of the way down; fillAt clamps what lies above the
        // capitals or below the baseline.
        Paint fill = look.fillAt(1 - (static_cast<float>(height - y + y0 * kFine) - 0.5f) / s.capitals);
        if (look.highlight > 0) {
            // The surface slopes towards the edges; light comes from above.
            const float slope = (depth.near(x, y + 1) - depth.near(x, y - 1)) / 2;
            // Depth grows downwards below an upper edge, so the slope is positive there and
            // brightens, while lower edges darken. The effect falls off with depth: at size 40
            // `rim` is 11.2 fine pixels, where about 37% is left.
            const float light = slope * std::exp(-depth.at(x, y) / rim) * look.highlight;
            fill = light > 0 ? mix(fill, white, std::min(1.0f, light * 1.2f))
                             : mix(fill, shade, std::min(1.0f, -light * 0.45f));
            fill.a = 1;
        }
        return covered(fill, shape.at(x, y));
    });
    return letter;
}
