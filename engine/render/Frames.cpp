#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/render/Texture.h"
#include "engine/storage/Files.h"

#include <pugixml.hpp>

#include <unordered_map>
#include <vector>

namespace ravo {

Vec2 SpriteFrame::uv(Vec2 point) const {
    const Size trimmed = rotated ? Size{pixels.height, pixels.width} : Size{pixels.width, pixels.height};
    const float right = point.x - (size.width - trimmed.width) / 2 - offset.x;
    const float up = point.y - (size.height - trimmed.height) / 2 - offset.y;
    const Vec2 at = rotated ? Vec2{pixels.x + up, pixels.y + right} : Vec2{pixels.x + right, pixels.top() - up};
    return {at.x / float(texture->width), at.y / float(texture->height)};
}

struct Frames::Cache {
    std::unordered_map<std::string, SpriteFramePtr> frames;
    std::unordered_map<std::string, std::vector<std::string>> sheets;  ///< the frames' names, by the sheet's path
};

Frames::Frames() : _cache(std::make_unique<Cache>()) {}
Frames::~Frames() = default;

bool Frames::loadSheet(std::string_view) { return false; }
void Frames::unloadSheet(std::string_view) {}

SpriteFramePtr Frames::find(std::string_view name) const {
    const auto found = _cache->frames.find(std::string(name));
    return found == _cache->frames.end() ? nullptr : found->second;
}

SpriteFramePtr Frames::image(std::string_view name) {
    if (name.starts_with('#')) return find(name.substr(1));
    TexturePtr texture = app().textures().file(name);
    if (!texture) return nullptr;
    const Size size{float(texture->width), float(texture->height)};
    return std::make_shared<SpriteFrame>(SpriteFrame{texture, {0, 0, size.width, size.height}, false, {}, size});
}

}
