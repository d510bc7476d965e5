#include "engine/render/Fonts.h"

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/base/Utf8.h"
#include "engine/storage/Files.h"

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <map>
#include <set>
#include <stdexcept>

namespace ravo {

namespace {

constexpr int kAtlasSize = 2048;
constexpr int kGap = 1;  // between glyphs, so that a smoothed edge never shows its neighbour

const char* const kDefaultFonts[] = {"fonts/default.ttf", "/usr/share/fonts/truetype/dejavu/DejaVuSans-Bold.ttf"};
const char* const kAsianFonts[] = {"fonts/cjk.ttc", "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc"};

struct ImageKey {
    const Face* face;
    uint32_t glyph;
    GlyphLook look;
    bool operator==(const ImageKey&) const = default;
};
struct ImageHash {
    size_t operator()(const ImageKey& key) const {
        size_t hash = reinterpret_cast<size_t>(key.face) ^ key.glyph * 0x9E3779B97F4A7C15u;
        for (const float part : {key.look.size, key.look.squeeze, key.look.shift, key.look.outline, key.look.blur}) {
            uint32_t bits;
            std::memcpy(&bits, &part, sizeof bits);
            hash = (hash ^ bits) * 0x9E3779B97F4A7C15u;
            hash ^= hash >> 29;
        }
        return hash;
    }
};

}

const Glyph& Font::glyph(char32_t character) {
    Glyph& known = character < _ascii.size() ? _ascii[character] : _others[character];
    if (known.face) return known;
    for (Face* face : _faces)
        if (const uint32_t index = character == utf8::kBad ? 0 : face->glyph(character)) {
            known = {face, index, face->advance(index)};
            return known;
        }
    Face* boxes =
        _faces.size() > 1 ? _faces[_faces.size() - 2] : _faces.front();  // glyph 0 of a TrueType font is a box
    return known = {boxes, 0, boxes->advance(0)};
}

struct Fonts::State {
    std::map<std::string, std::unique_ptr<Face>, std::less<>> faces;
    std::map<std::string, Font, std::less<>> fonts;
    std::set<std::string, std::less<>> reported;
    Face* standIn = nullptr;
    Face* asian = nullptr;

    TexturePtr texture;
    std::vector<uint8_t> pixels;
    bool changed = false;
    int shelfX = 0, shelfY = 0, shelfHeight = 0;
    unsigned generation = 0;
    std::unordered_map<ImageKey, GlyphImage, ImageHash> images;

    void report(std::string_view file, std::string_view what) {
        if (reported.emplace(file).second) log::warning("Font {}: {}", file, what);
    }
    Face* open(std::string_view file, const std::string& fullPath) {
        std::string error;
        auto face = file.ends_with(".fnt") ? openBitmapFont(fullPath, error) : openTrueType(fullPath, error);
        if (!face) report(file, error);
        return (faces[std::string(file)] = std::move(face)).get();
    }
    Face* firstOf(const char* const (&files)[2]) {
        for (const std::string file : files) {
            const std::string path = file.starts_with('/') ? file : app().files().resolve(file);
            if (!path.empty() && std::filesystem::exists(path))
                if (Face* face = open(file, path)) return face;
        }
        return nullptr;
    }
    void findStandIns() {
        if (standIn) return;
        standIn = firstOf(kDefaultFonts);
        asian = firstOf(kAsianFonts);
        if (!standIn) standIn = asian;
        if (!standIn) throw std::runtime_error("no font at all: fonts/default.ttf is missing");
        if (!asian) asian = standIn;
    }
    Face* named(std::string_view file) {
        if (file.empty() || file == "Arial") return nullptr;
        if (const auto known = faces.find(file); known != faces.end()) return known->second.get();
        const std::string path = app().files().resolve(file);
        if (path.empty()) return report(file, "missing, the default font stands in"), nullptr;
        return open(file, path);
    }
};

Fonts::Fonts() : _state(std::make_unique<State>()) {}
Fonts::~Fonts() = default;

bool Fonts::has(std::string_view file) { return _state->named(file) != nullptr; }

Font& Fonts::font(std::string_view file) {
    State& s = *_state;
    if (const auto known = s.fonts.find(file); known != s.fonts.end()) return known->second;
    s.findStandIns();
    Face* named = s.named(file);
    if (!named && !file.empty()) return font({});
    std::vector<Face*> faces{s.standIn, s.asian};
    if (named) faces.insert(faces.begin(), named);
    return s.fonts.emplace(file, Font(std::move(faces))).first->second;
}

unsigned Fonts::generation() const { return _state->generation; }

const GlyphImage& Fonts::image(const Glyph& glyph, const GlyphLook& look) {
    State& s = *_state;
    const ImageKey key{glyph.face, glyph.index, look};
    if (const auto known = s.images.find(key); known != s.images.end()) return known->second;

    const GlyphPicture picture = glyph.face->draw(glyph.index, look);
    const int width = std::min(picture.width, kAtlasSize - kGap), height = std::min(picture.height, kAtlasSize - kGap);
    if (s.shelfX + width + kGap > kAtlasSize) {
        s.shelfY += s.shelfHeight;
        s.shelfX = s.shelfHeight = 0;
    }
    if (s.shelfY + height + kGap > kAtlasSize) {
        s.images.clear();
        s.pixels.clear();
        s.shelfX = s.shelfY = s.shelfHeight = 0;
        ++s.generation;
    }
    if (s.pixels.empty()) {
        s.pixels.assign(size_t{kAtlasSize} * kAtlasSize * 4, 255);
        for (size_t i = 3; i < s.pixels.size(); i += 4) s.pixels[i] = 0;
    }
    for (int y = 0; y < height; ++y)
        std::copy_n(picture.rgba.data() + static_cast<size_t>(y) * picture.width * 4, width * 4,
                    s.pixels.data() + (static_cast<size_t>(s.shelfY + y) * kAtlasSize + s.shelfX) * 4);
    s.changed = true;

    constexpr float unit = 1.0f / kAtlasSize;
    const GlyphImage image{{s.shelfX * unit, s.shelfY * unit, width * unit, height * unit},
                           static_cast<float>(picture.left),
                           static_cast<float>(picture.top - height),
                           static_cast<float>(width),
                           static_cast<float>(height)};
    s.shelfX += width + kGap;
    s.shelfHeight = std::max(s.shelfHeight, height + kGap);
    return s.images.emplace(key, image).first->second;
}

const TexturePtr& Fonts::atlas() {
    State& s = *_state;
    if (s.changed) s.texture = app().textures().fromPixels(kAtlasSize, kAtlasSize, s.pixels.data());
    s.changed = false;
    return s.texture;
}

}
