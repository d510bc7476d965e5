/*
 * Opens a font file with FreeType and serves its measures, kerning and drawn letters as a Face.
 * Measures are fractions of the em, so they hold for any size; pictures are made for one size and
 * look at a time. HarfBuzz finds the kerning by shaping short texts. For a picture, shape() builds
 * the letter's outline, fill() rasterizes it into a Coverage, and draw() adds stroke, blur and
 * cut-out around these two.
 */
#include "engine/base/EndedBy.h"
#include "engine/render/Coverage.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include FT_TRUETYPE_TABLES_H
#include FT_TRUETYPE_TAGS_H

#include <hb-ft.h>
#include <hb.h>
#include <cmath>
#include <unordered_map>

namespace ravo {

namespace {

// To FreeType's 26.6 fixed point, 64 steps to a pixel: 1.5 becomes 96.
FT_F26Dot6 fixed(float pixels) { return FT_F26Dot6(std::lround(pixels * 64)); }

using Library = std::unique_ptr<std::remove_pointer_t<FT_Library>, EndedBy<FT_Done_FreeType>>;
using Shape = std::unique_ptr<std::remove_pointer_t<FT_Glyph>, EndedBy<FT_Done_Glyph>>;
using Buffer = std::unique_ptr<hb_buffer_t, EndedBy<hb_buffer_destroy>>;
using Shaper = std::unique_ptr<hb_font_t, EndedBy<hb_font_destroy>>;
using Stroker = std::unique_ptr<std::remove_pointer_t<FT_Stroker>, EndedBy<FT_Stroker_Done>>;

// The methods share one FT_Face, whose size and glyph slot are overwritten by each load, so a face
// must not be used from two threads at once.
class TrueTypeFace : public Face {
public:
    TrueTypeFace(Library library, FT_Face face, float boldness)
        : _library(std::move(library)), _face(face), _em(face->units_per_EM), _boldness(boldness) {
        const std::unique_ptr<hb_face_t, EndedBy<hb_face_destroy>> tables(hb_ft_face_create_referenced(face));
        // A new HarfBuzz font is scaled to the units per em, whatever size shape() sets on the
        // FreeType face. It holds its own reference to the tables, so the local one may go.
        _shaper.reset(hb_font_create(tables.get()));
        ascent = _face->ascender / _em;
        // FreeType gives the descender as a negative number below the baseline. With 1000 units
        // per em, 800 and -200 become an ascent of 0.8 and a descent of 0.2, and the line height
        // is then at least 1.
        descent = -_face->descender / _em;
        lineHeight = std::max(_face->height / _em, ascent + descent);
    }

    uint32_t glyph(char32_t character) const override { return FT_Get_Char_Index(_face.get(), character); }

    float advance(uint32_t glyph) override {
        // FreeType returns nonzero on failure; half an em then stands in, so that the text keeps
        // some spacing.
        if (FT_Load_Glyph(_face.get(), glyph, FT_LOAD_NO_SCALE)) return 0.5f;
        return _face->glyph->metrics.horiAdvance / _em;
    }

    float kerning(char32_t left, char32_t right) override {
        // Both characters fit in one 64-bit key, the left one in the upper half. The pair is
        // shaped once: 1200 units together against 650 and 620 alone give -70, or -0.07 em at 1000
        // units.
        const auto [known, fresh] = _kernings.try_emplace(uint64_t(left) << 32 | right);
        if (fresh) known->second = (width({left, right}) - width({left}) - width({right})) / _em;
        return known->second;
    }

    GlyphPicture draw(uint32_t glyph, const GlyphLook& look) override {
        const Shape letter = shape(glyph, look);
        if (!letter) return {};
        FT_Glyph outer = letter.get();
        if (look.outline > 0) {
            FT_Stroker made = nullptr;
            if (FT_Stroker_New(_library.get(), &made)) return {};
            const Stroker stroker(made);
            FT_Stroker_Set(made, fixed(look.outline), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
            // Replaces outer with a new glyph and, as the last argument is false, leaves the
            // letter alive for the cut-out below. On failure outer still points to the letter,
            // which has its owner.
            if (FT_Glyph_StrokeBorder(&outer, made, false, false)) return {};
        }
        // Owns the stroked glyph, and is null when there is none, so that the letter is not freed
        // twice.
        const Shape outline(outer == letter.get() ? nullptr : outer);

        // Room for the blur to spread, plus one pixel: a blur of 2 gives 1 + 3 + 3 = 7 on each
        // side.
        const int margin = 1 + (look.blur > 0 ? int(std::ceil(look.blur * 1.5f)) + 3 : 0);
        FT_BBox box;
        FT_Glyph_Get_CBox(outer, FT_GLYPH_BBOX_PIXELS, &box);
        if (box.xMax - box.xMin + 2 * margin > GlyphPicture::kLargest ||
            box.yMax - box.yMin + 2 * margin > GlyphPicture::kLargest)
            return {};
        // The y axis points up here, so the top edge is yMax plus the margin.
        Coverage covered(int(box.xMin) - margin, int(box.yMax) + margin, int(box.xMax - box.xMin) + 2 * margin,
                         int(box.yMax - box.yMin) + 2 * margin);
        fill(covered, outer);
        if (look.blur > 0) covered.blur(look.blur);

        // The outline leaves out what the letter covers, so that it does not shine through where a label fades. It
        // reaches a little below the letter's edge: no gap shows between them.
        if (outline && !look.shadow) {
            // The same box as covered, so that one index means the same pixel in both. Where
            // inside is 255 the outline drops to 0; where it is 51, an outline of 255 keeps 204.
            Coverage inside(covered.left, covered.top, covered.width, covered.height);
            fill(inside, letter.get());
            inside.shrink(2);
            for (size_t i = 0; i < covered.pixels.size(); ++i)
                covered.pixels[i] = uint8_t(covered.pixels[i] * (255 - inside.pixels[i]) / 255);
        }
        return covered.picture();
    }

private:
    /// In the font's own units, as the shaper sets it.
    float width(std::initializer_list<char32_t> text) {
        const Buffer buffer(hb_buffer_create());
        hb_buffer_add_utf32(buffer.get(), reinterpret_cast<const uint32_t*>(text.begin()), int(text.size()), 0, -1);
        hb_buffer_guess_segment_properties(buffer.get());
        // A ligature would replace two letters by one glyph, and the difference of widths would no
        // longer be kerning.
        const hb_feature_t noLigatures{HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END};
        hb_shape(_shaper.get(), buffer.get(), &noLigatures, 1);
        unsigned count = 0;
        const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer.get(), &count);
        float sum = 0;
        for (unsigned i = 0; i < count; ++i) sum += positions[i].x_advance;
        return sum;
    }

    Shape shape(uint32_t glyph, const GlyphLook& look) {
        FT_Face face = _face.get();
        FT_Glyph shape = nullptr;
        // At 72 dpi a point is a pixel, so look.size is in pixels. A glyph without points, such as
        // a space, ends here too, and draw() returns an empty picture.
        if (FT_Set_Char_Size(face, 0, fixed(look.size), 72, 72) ||
            FT_Load_Glyph(face, glyph, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) ||
            face->glyph->format != FT_GLYPH_FORMAT_OUTLINE || face->glyph->outline.n_points == 0)
            return nullptr;
        FT_Outline& outline = face->glyph->outline;
        if (_boldness > 0) {
            const FT_F26Dot6 weight = fixed(_boldness * look.size);
            FT_Outline_Embolden(&outline, weight);
            // Emboldening grows the outline to the right and upwards; half the weight back centres
            // it again. A boldness of 0.04 at size 50 adds 2 pixels and moves the letter back by
            // 1.
            FT_Outline_Translate(&outline, -weight / 2, -weight / 2);
        }
        // The matrix is in 16.16 fixed point, where 0x10000 is 1. Squeezing comes before the
        // shift, so that the shift stays in unsqueezed pixels.
        const FT_Matrix narrow{FT_Fixed(look.squeeze * 0x10000), 0, 0, 0x10000};
        FT_Outline_Transform(&outline, &narrow);
        FT_Outline_Translate(&outline, fixed(look.shift), 0);
        // Copies the outline out of the slot, which the next load overwrites.
        FT_Get_Glyph(face->glyph, &shape);
        return Shape(shape);
    }

    // Takes outline glyphs, which shape() ensures. FreeType puts the origin at the bitmap's lower
    // left corner, so the outline is moved there and back again afterwards. With left -3, top 20
    // and height 24 the bottom is at -4, and the outline moves by 3 pixels right and 4 up.
    void fill(Coverage& covered, FT_Glyph shape) {
        FT_Outline& outline = reinterpret_cast<FT_OutlineGlyph>(shape)->outline;
        const FT_Pos right = covered.left * 64, up = (covered.top - covered.height) * 64;
        FT_Bitmap bitmap{};
        bitmap.width = unsigned(covered.width);
        bitmap.rows = unsigned(covered.height);
        bitmap.pitch = covered.width;
        bitmap.buffer = covered.pixels.data();
        bitmap.num_grays = 256;
        bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
        FT_Outline_Translate(&outline, -right, -up);
        FT_Outline_Get_Bitmap(_library.get(), &outline, &bitmap);
        FT_Outline_Translate(&outline, right, up);
    }

    // Members are destroyed in reverse order: the shaper goes before the face, and the face before
    // the library that made it.
    Library _library;
    std::unique_ptr<FT_FaceRec, EndedBy<FT_Done_Face>> _face;
    Shaper _shaper;
    std::unordered_map<uint64_t, float> _kernings;
    float _em, _boldness;
};

}

std::unique_ptr<Face> openTrueType(const std::string& fullPath, float boldness, std::string& error) {
    FT_Library made = nullptr;
    FT_Face face = nullptr;
    FT_Init_FreeType(&made);
    Library library(made);
    if (FT_New_Face(made, fullPath.c_str(), 0, &face)) {
        error = "is no font file or broken";
        return nullptr;
    }
    // A file that was cut off opens all the same, without the tables behind the cut.
    const auto has = [&](FT_ULong table) {
        FT_ULong length = 0;
        // With a length of 0 and no buffer, FreeType reports the table's size without loading it.
        return FT_Load_Sfnt_Table(face, table, 0, nullptr, &length) == 0 && length > 0;
    };
    if ((!has(TTAG_glyf) && !has(TTAG_CFF)) || face->units_per_EM == 0 ||
        FT_Select_Charmap(face, FT_ENCODING_UNICODE)) {
        // No TrueTypeFace owns the face yet, so it is released by hand, before the library goes at
        // the return.
        FT_Done_Face(face);
        error = "has no letters";
        return nullptr;
    }
    return std::make_unique<TrueTypeFace>(std::move(library), face, boldness);
}

}
