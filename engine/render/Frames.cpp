/*
 * Cuts named frames out of sheet images and looks them up. `loadSheet` parses a property list,
 * loads the image that it names and enters each frame that fits; `uv` turns a point of a frame
 * into texture coordinates. The cache holds the frames twice: by name for `find`, and by sheet so
 * that `unloadSheet` knows what each one brought.
 */
#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/base/PropertyList.h"
#include "engine/render/Texture.h"
#include "engine/storage/Files.h"

#include <map>
#include <vector>

namespace ravo {

// In the image y runs downwards, hence `top() - up`. A rotated frame lies there on its side: up
// becomes x and right becomes y, so with pixels at (100, 50) the point 3 right and 5 up is at
// (105, 53).
Vec2 SpriteFrame::uv(Vec2 point) const {
    const Rect part = held();
    const float right = point.x - part.x, up = point.y - part.y;
    const Vec2 at = rotated ? Vec2{pixels.x + up, pixels.y + right} : Vec2{pixels.x + right, pixels.top() - up};
    return {at.x / float(texture->width), at.y / float(texture->height)};
}

namespace {

SpriteFrame readFrame(const Value& record, const TexturePtr& texture) {
    const auto number = [&](const char* name, double fallback = 0) { return float(record[name].asNumber(fallback)); };
    SpriteFrame frame;
    frame.texture = texture;
    frame.pixels = {number("x"), number("y"), number("w"), number("h")};
    frame.rotated = record["rotated"].asBool();
    frame.offset = {number("ox"), number("oy")};
    // Taken after pixels, rotation and offset are filled in; its size is what `fw` and `fh` fall
    // back to.
    const Rect part = frame.held();
    frame.size = {number("fw", part.width), number("fh", part.height)};
    return frame;
}

// A box that starts at -0.5 still passes, one at -1 does not, nor does one without width or
// height.
bool fits(const SpriteFrame& frame) {
    const auto inside = [](const Rect& box, float width, float height) {
        const float rounding = 0.51f;  // an offset of half pixels may have been rounded
        return box.width > 0 && box.height > 0 && box.x >= -rounding && box.y >= -rounding &&
               box.right() <= width + rounding && box.top() <= height + rounding;
    };
    return inside(frame.pixels, float(frame.texture->width), float(frame.texture->height)) &&
           inside(frame.held(), frame.size.width, frame.size.height);
}

}

struct Frames::Cache {
    std::map<std::string, SpriteFramePtr, std::less<>> frames;
    std::map<std::string, std::vector<std::pair<std::string, SpriteFramePtr>>, std::less<>> sheets;
};

Frames::Frames() : _cache(std::make_unique<Cache>()) {}
Frames::~Frames() = default;

bool Frames::loadSheet(std::string_view plistPath) {
    const std::string path(plistPath);
    if (_cache->sheets.contains(path)) return true;
    const auto refuse = [&](std::string_view why) {
        log::warning("sheet {}: {}", path, why);
        return false;
    };

    const auto text = app().files().read(path);
    if (!text) return refuse("no such file");
    std::string error;
    const Value sheet = plist::parse(*text, &error);
    if (!error.empty()) return refuse(error);
    const std::string image = sheet["texture"].asText();
    if (image.empty() || sheet["frames"].empty()) return refuse("names no texture or no frames");
    const TexturePtr texture = app().textures().file(path.substr(0, path.rfind('/') + 1) + image);
    if (!texture) return false;  // it has said why

    // From here the sheet counts as loaded, even when single frames are left out. One that was
    // refused earlier has no entry, so the next call tries it afresh.
    auto& loaded = _cache->sheets[path];
    for (const auto& [key, record] : sheet["frames"].fields()) {
        const std::string name(key);
        auto frame = std::make_shared<const SpriteFrame>(readFrame(record, texture));
        if (!fits(*frame)) {
            refuse("frame " + name + " does not fit into its image");
            continue;
        }
        _cache->frames[name] = frame;
        loaded.emplace_back(name, std::move(frame));
    }
    return true;
}

void Frames::unloadSheet(std::string_view plistPath) {
    const auto sheet = _cache->sheets.find(plistPath);
    if (sheet == _cache->sheets.end()) return;
    // A sheet loaded later may have taken over a name, and its frame must stay; so both the name
    // and the pointer have to match.
    for (const auto& [name, frame] : sheet->second)
        if (const auto found = _cache->frames.find(name); found != _cache->frames.end() && found->second == frame)
            _cache->frames.erase(found);
    _cache->sheets.erase(sheet);
}

SpriteFramePtr Frames::find(std::string_view name) const {
    const auto found = _cache->frames.find(name);
    return found == _cache->frames.end() ? nullptr : found->second;
}

SpriteFramePtr Frames::image(std::string_view name) {
    // "#coin" means the frame "coin" of a loaded sheet. Anything else is an image file, wrapped
    // whole in a new frame at each call.
    if (name.starts_with('#')) return find(name.substr(1));
    const TexturePtr texture = app().textures().file(name);
    if (!texture) return nullptr;
    const Size size{float(texture->width), float(texture->height)};
    return std::make_shared<SpriteFrame>(SpriteFrame{texture, {0, 0, size.width, size.height}, false, {}, size});
}

}
