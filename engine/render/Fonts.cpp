/*
 * Finds fonts by file name, draws their glyphs once and keeps the pictures in textures. A `Font`
 * asks its faces in turn and remembers which one has a character; `Fonts::image` then draws that
 * glyph in a given look and puts it into the last atlas. `State` owns faces, fonts, pages and
 * atlases, and its images point into the atlases. Atlases are dropped nowhere but in `generation`,
 * so a caller asks that first and fetches its images anew when the number has changed.
 */
#include "engine/render/Fonts.h"

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/base/Utf8.h"
#include "engine/render/Image.h"
#include "engine/render/Renderer.h"
#include "engine/storage/Files.h"

#include <algorithm>
#include <cstring>
#include <deque>
#include <filesystem>
#include <map>
#include <set>
#include <stdexcept>

namespace ravo {

namespace {

// Glyphs stand on shelves in an atlas that only ever gains. When one is full another begins; past the last everything
// is drawn anew, as it is asked for.
constexpr int kFirstAtlas = 1024, kNextAtlas = 2048;
constexpr size_t kMostAtlases = 4;
constexpr int kGap = 1;  // so that a smoothed edge never shows its neighbour
constexpr size_t kMostPages = 8;

const char* const kDefaultFonts[] = {"fonts/default.ttf", "/usr/share/fonts/truetype/dejavu/DejaVuSans-Bold.ttf"};
const char* const kAsianFonts[] = {"fonts/cjk.ttc", "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc"};
constexpr float kAsianBoldness = 0.035f;  // the default font is bold, that one is not

struct ImageKey {
    const Face* face;
    uint32_t glyph;
    GlyphLook look;
    bool operator==(const ImageKey&) const = default;
};
struct ImageHash {
    size_t operator()(const ImageKey& key) const {
        size_t hash = reinterpret_cast<size_t>(key.face) ^ key.glyph * 0x9E3779B97F4A7C15u ^ size_t(key.look.shadow);
        for (const float part : {key.look.size, key.look.squeeze, key.look.shift, key.look.outline, key.look.blur}) {
            uint32_t bits;
            std::memcpy(&bits, &part, sizeof bits);
            hash = (hash ^ bits) * 0x9E3779B97F4A7C15u;
            hash ^= hash >> 29;
        }
        return hash;
    }
};

// Pictures go from left to right at `x`; `shelf` is the height of the tallest so far in the row
// that begins at `y`, gap included.
struct Atlas {
    TexturePtr texture;
    int x = 0, y = 0, shelf = 0;

    explicit Atlas(int size) {
        const std::vector<uint8_t> clear(size_t(size) * size_t(size) * 4);
        texture = app().textures().fromPixels(size, size, clear.data());
    }
    bool add(const GlyphPicture& picture, GlyphImage& image) {
        const int size = texture->width;
        // In an atlas of 1024 a picture 30 wide no longer fits at x = 1000, since 1000 + 30 + 1 is
        // 1031, so it opens a new shelf at the left.
        if (x + picture.width + kGap > size) {
            y += shelf;
            x = shelf = 0;
        }
        if (x + picture.width + kGap > size || y + picture.height + kGap > size) return false;
        app().renderer().updateTexture(*texture, x, y, picture.width, picture.height, picture.rgba.data());
        const float unit = 1 / float(size);
        // `top` counts up from the pen to the upper edge, so the lower edge is `top` less the
        // height.
        image = {&texture,
                 float(x) * unit,
                 float(y) * unit,
                 float(x + picture.width) * unit,
                 float(y + picture.height) * unit,
                 float(picture.left),
                 float(picture.top - picture.height),
                 float(picture.width),
                 float(picture.height)};
        x += picture.width + kGap;
        shelf = std::max(shelf, picture.height + kGap);
        return true;
    }
};

}

// An entry with a face is settled, so the faces are asked once for each character. The reference
// stays good while others are added, because an unordered_map does not move its elements.
const Glyph& Font::glyph(char32_t character) {
    Glyph& known = character < _ascii.size() ? _ascii[character] : _others[character];
    if (known.face) return known;
    if (character != utf8::kBad)
        for (Face* face : _faces)
            if (const uint32_t index = face->glyph(character)) return known = {face, index, face->advance(index)};
    return known = {_boxes, 0, _boxes->advance(0)};
}

struct Fonts::State {
    std::map<std::string, std::unique_ptr<Face>, std::less<>> faces;  // none: a broken file
    std::map<std::string, Font, std::less<>> fonts;
    std::set<std::string, std::less<>> reported;
    Face* standIn = nullptr;
    Face* asian = nullptr;
    std::deque<std::pair<std::string, std::shared_ptr<const Image>>> pages;  // of bitmap fonts, last used last

    // A deque leaves the other atlases in place when one is added at the back or taken from the
    // front; `GlyphImage::texture` points into them.
    std::deque<Atlas> atlases;
    std::unordered_map<ImageKey, GlyphImage, ImageHash> images;
    unsigned generation = 1;

    void report(std::string_view file, std::string_view what) {
        if (reported.emplace(file).second) log::warning("font {}: {}; the default font stands in", file, what);
    }

    // The page is taken out and put back at the end, so the front one has gone unused for longest.
    // A page that can't be decoded is kept as nullptr and not read again until it drops out.
    std::shared_ptr<const Image> page(const std::string& file) {
        const auto known =
            std::find_if(pages.begin(), pages.end(), [&](const auto& page) { return page.first == file; });
        std::pair<std::string, std::shared_ptr<const Image>> page{file, nullptr};
        if (known != pages.end()) {
            page = std::move(*known);
            pages.erase(known);
        } else {
            auto image = std::make_shared<Image>(decodeImage(app().files().read(file).value_or("")));
            if (!*image) log::warning("font page {}: {}", file, image->error);
            if (*image) page.second = image;
        }
        if (pages.size() >= kMostPages) pages.pop_front();
        return pages.emplace_back(std::move(page)).second;
    }

    Face* open(std::string_view file, const std::string& fullPath, float boldness = 0) {
        std::string error;
        std::unique_ptr<Face> face;
        if (file.ends_with(".fnt")) {
            // "fonts/a.fnt" gives "fonts/". Without a slash rfind gives npos, npos + 1 is 0, and
            // the folder is empty.
            const std::string folder(file.substr(0, file.rfind('/') + 1));
            face = openBitmapFont(
                app().files().read(file).value_or(""),
                [this, folder](const std::string& name) { return page(folder + name); }, error);
        } else {
            face = openTrueType(fullPath, boldness, error);
        }
        if (!face) report(file, error);
        // A broken file is stored as nullptr too, so that `named` answers at once and does not
        // parse it again.
        return (faces[std::string(file)] = std::move(face)).get();
    }

    Face* firstOf(const char* const (&files)[2], float boldness) {
        for (const std::string file : files) {
            const std::string path = file.starts_with('/') ? file : app().files().resolve(file);
            if (!path.empty() && std::filesystem::exists(path))
                if (Face* face = open(file, path, boldness)) return face;
        }
        return nullptr;
    }

    // Afterwards neither pointer is null: each of the two fonts fills in for the other, and
    // without both there is an exception.
    void findStandIns() {
        if (standIn) return;
        standIn = firstOf(kDefaultFonts, 0);
        asian = firstOf(kAsianFonts, kAsianBoldness);
        if (!standIn) standIn = asian;
        if (!standIn) throw std::runtime_error("no font at all: fonts/default.ttf is missing");
        if (!asian) asian = standIn;
    }

    Face* named(std::string_view file) {
        if (file.empty() || file == "Arial") return nullptr;
        if (const auto known = faces.find(file); known != faces.end()) return known->second.get();
        const std::string path = app().files().resolve(file);
        // Unlike a broken file, this one is not put into `faces`, so a later call looks for it
        // again.
        if (path.empty()) return report(file, "no such file"), nullptr;
        return open(file, path);
    }
};

Fonts::Fonts() : _state(std::make_unique<State>()) {}
Fonts::~Fonts() = default;

bool Fonts::has(std::string_view file) { return _state->named(file) != nullptr; }

// A name without a usable face leads to a second call with an empty name, which finds the default
// font or builds it, so the recursion is one step deep.
Font& Fonts::font(std::string_view file) {
    State& s = *_state;
    if (const auto known = s.fonts.find(file); known != s.fonts.end()) return known->second;
    s.findStandIns();
    Face* named = s.named(file);
    if (!named && !file.empty()) return font({});  // asked again next time: packages arrive while the game runs
    std::vector<Face*> faces{s.standIn, s.asian};
    if (named) faces.insert(faces.begin(), named);
    return s.fonts.emplace(file, Font(std::move(faces), s.standIn)).first->second;
}

unsigned Fonts::generation() {
    State& s = *_state;
    // Done here and not in `image`, because glyphs fetched since the last call may still be in
    // use. Clearing makes their pointers stale, which the new number tells.
    if (s.atlases.size() > kMostAtlases) {
        s.images.clear();
        s.atlases.clear();
        ++s.generation;
    } else if (s.atlases.size() > 1 && s.atlases.front().texture->width == kFirstAtlas) {
        // Outgrown: its glyphs move to the large one, so that all texts still share one texture.
        const TexturePtr* small = &s.atlases.front().texture;
        // Images in the small atlas go before it does, as they point to its texture; those in the
        // large one remain.
        std::erase_if(s.images, [&](const auto& each) { return each.second.texture == small; });
        s.atlases.pop_front();
        ++s.generation;
    }
    return s.generation;
}

const GlyphImage& Fonts::image(const Glyph& glyph, const GlyphLook& look) {
    State& s = *_state;
    // The empty entry is made before drawing, so a glyph without pixels is remembered and not
    // drawn again.
    const auto [place, fresh] = s.images.try_emplace({glyph.face, glyph.index, look});
    GlyphImage& image = place->second;
    if (!fresh) return image;
    const GlyphPicture picture = glyph.face->draw(glyph.index, look);
    if (picture.rgba.empty()) return image;
    if (!s.atlases.empty() && s.atlases.back().add(picture, image)) return image;
    // The count may pass kMostAtlases until the next `generation` clears them; at twice that
    // number the glyph is left without a texture.
    if (s.atlases.size() < 2 * kMostAtlases)
        s.atlases.emplace_back(s.atlases.empty() ? kFirstAtlas : kNextAtlas).add(picture, image);
    return image;
}

}
