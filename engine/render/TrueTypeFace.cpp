#include "engine/render/Face.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <algorithm>
#include <cmath>
#include <unordered_map>

namespace ravo {

namespace {

struct Library {
    FT_Library library = nullptr;
    Library() { FT_Init_FreeType(&library); }
    ~Library() { FT_Done_FreeType(library); }
};

FT_F26Dot6 fixed(float pixels) { return static_cast<FT_F26Dot6>(std::lround(pixels * 64)); }

/// One coverage value a pixel, with room round the glyph.
struct Coverage {
    int width = 0, height = 0, left = 0, top = 0;
    std::vector<uint8_t> pixels;
    uint8_t at(int x, int y) const {
        return x < 0 || y < 0 || x >= width || y >= height ? 0 : pixels[static_cast<size_t>(y) * width + x];
    }
};

Coverage rasterise(FT_Library library, FT_Outline& outline, int margin) {
    FT_BBox box;
    FT_Outline_Get_CBox(&outline, &box);
    const int x0 = static_cast<int>(box.xMin >> 6) - margin, x1 = static_cast<int>((box.xMax + 63) >> 6) + margin;
    const int y0 = static_cast<int>(box.yMin >> 6) - margin, y1 = static_cast<int>((box.yMax + 63) >> 6) + margin;
    Coverage result{x1 - x0, y1 - y0, x0, y1, {}};
    result.pixels.resize(static_cast<size_t>(result.width) * result.height);

    FT_Bitmap bitmap{};
    bitmap.width = static_cast<unsigned>(result.width);
    bitmap.rows = static_cast<unsigned>(result.height);
    bitmap.pitch = result.width;
    bitmap.buffer = result.pixels.data();
    bitmap.num_grays = 256;
    bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    FT_Outline_Translate(&outline, -x0 * 64, -y0 * 64);
    FT_Outline_Get_Bitmap(library, &outline, &bitmap);
    return result;
}

/// Three box filters in a row come close to a Gaussian.
void blur(Coverage& c, float radius) {
    const int reach = std::max(1, static_cast<int>(std::lround(radius / 2)));
    std::vector<uint8_t> line;
    const auto pass = [&](int count, int length, int step, int lineStep) {
        line.resize(static_cast<size_t>(length));
        for (int n = 0; n < count; ++n) {
            uint8_t* pixels = c.pixels.data() + static_cast<ptrdiff_t>(n) * lineStep;
            for (int i = 0; i < length; ++i) line[static_cast<size_t>(i)] = pixels[i * step];
            int sum = 0;
            for (int i = 0; i < std::min(reach, length); ++i) sum += line[static_cast<size_t>(i)];
            for (int i = 0; i < length; ++i) {
                if (i + reach < length) sum += line[static_cast<size_t>(i + reach)];
                if (i - reach - 1 >= 0) sum -= line[static_cast<size_t>(i - reach - 1)];
                pixels[i * step] = static_cast<uint8_t>(sum / (2 * reach + 1));
            }
        }
    };
    for (int i = 0; i < 3; ++i) {
        pass(c.height, c.width, 1, c.width);
        pass(c.width, c.height, c.width, 1);
    }
}

class TrueTypeFace : public Face {
public:
    TrueTypeFace(std::shared_ptr<Library> library, FT_Face face) : _library(std::move(library)), _face(face) {
        const float em = _face->units_per_EM;
        ascent = _face->ascender / em;
        descent = -_face->descender / em;
        lineHeight = std::max(_face->height / em, ascent + descent);
    }
    ~TrueTypeFace() override { FT_Done_Face(_face); }

    uint32_t glyph(char32_t character) const override { return FT_Get_Char_Index(_face, character); }

    float advance(uint32_t glyph) override {
        FT_Set_Transform(_face, nullptr, nullptr);
        if (FT_Load_Glyph(_face, glyph, FT_LOAD_NO_SCALE)) return 0.5f;
        return static_cast<float>(_face->glyph->metrics.horiAdvance) / _face->units_per_EM;
    }

    float kerning(uint32_t left, uint32_t right) override {
        FT_Vector distance{};
        if (!FT_HAS_KERNING(_face) || FT_Get_Kerning(_face, left, right, FT_KERNING_UNSCALED, &distance)) return 0;
        return static_cast<float>(distance.x) / _face->units_per_EM;
    }

    GlyphPicture draw(uint32_t glyph, const GlyphLook& look) override {
        FT_Matrix narrow{static_cast<FT_Fixed>(look.squeeze * 0x10000), 0, 0, 0x10000};
        FT_Vector shift{fixed(look.shift), 0};
        FT_Set_Transform(_face, &narrow, &shift);
        FT_Glyph shape = nullptr;
        if (FT_Set_Char_Size(_face, 0, fixed(look.size), 72, 72) ||
            FT_Load_Glyph(_face, glyph, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) ||
            _face->glyph->format != FT_GLYPH_FORMAT_OUTLINE || _face->glyph->outline.n_points == 0 ||
            FT_Get_Glyph(_face->glyph, &shape))
            return {};

        if (look.outline > 0) {
            FT_Stroker stroker = nullptr;
            FT_Stroker_New(_library->library, &stroker);
            FT_Stroker_Set(stroker, fixed(look.outline), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
            FT_Glyph_StrokeBorder(&shape, stroker, false, true);
            FT_Stroker_Done(stroker);
        }
        const int margin = 1 + static_cast<int>(std::ceil(look.blur * 1.5f));
        Coverage covered = rasterise(_library->library, reinterpret_cast<FT_OutlineGlyph>(shape)->outline, margin);
        FT_Done_Glyph(shape);
        if (look.blur > 0) blur(covered, look.blur);

        GlyphPicture picture{covered.width, covered.height, covered.left, covered.top, {}};
        picture.rgba.assign(covered.pixels.size() * 4, 255);
        for (size_t i = 0; i < covered.pixels.size(); ++i) picture.rgba[i * 4 + 3] = covered.pixels[i];
        return picture;
    }

private:
    std::shared_ptr<Library> _library;
    FT_Face _face;
};

}

std::unique_ptr<Face> openTrueType(const std::string& fullPath, std::string& error) {
    static std::weak_ptr<Library> shared;  // all faces of a thread's App use one library; the last one ends it
    auto library = shared.lock();
    if (!library) shared = library = std::make_shared<Library>();

    FT_Face face = nullptr;
    if (const FT_Error fault = FT_New_Face(library->library, fullPath.c_str(), 0, &face)) {
        error = fault == FT_Err_Unknown_File_Format ? "no font file" : "broken font file";
        return nullptr;
    }
    if (!FT_IS_SCALABLE(face) || face->units_per_EM == 0 || face->num_glyphs == 0) {
        FT_Done_Face(face);
        error = "has no outlines";
        return nullptr;
    }
    FT_Select_Charmap(face, FT_ENCODING_UNICODE);
    return std::make_unique<TrueTypeFace>(std::move(library), face);
}

}
