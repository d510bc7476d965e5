#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/render/Image.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/storage/Files.h"

#include <thread>
#include <unordered_map>

namespace ravo {

namespace {

/// Images come with the resources, or were downloaded and are named by their full path.
std::optional<std::string> readImageFile(const std::string& path) {
    return path.starts_with('/') ? app().files().readFull(path) : app().files().read(path);
}

Image decode(const std::optional<std::string>& bytes, bool pixels) {
    if (bytes) return pixels ? decodeImage(*bytes) : measureImage(*bytes);
    Image none;
    none.error = "no such file";
    return none;
}

}

struct Textures::Cache {
    std::unordered_map<std::string, std::weak_ptr<Texture>> textures;
};

Textures::Textures() : _cache(std::make_unique<Cache>()) {}
Textures::~Textures() = default;

TexturePtr Textures::file(std::string_view name) {
    const std::string path(name);
    auto& known = _cache->textures[path];
    if (auto texture = known.lock()) return texture;
    const Image image = decode(readImageFile(path), app().renderer().draws());
    if (!image) {
        log::warning("image {}: {}", path, image.error);
        return nullptr;
    }
    ++_uploads;
    TexturePtr texture = app().renderer().makeTexture(image.width, image.height, image.pixels.data());
    known = texture;
    return texture;
}

void Textures::fileAsync(std::string_view path, std::function<void(TexturePtr)> done) {
    app().post([this, path = std::string(path), done = std::move(done)] { done(file(path)); });
}

TexturePtr Textures::fromPixels(int width, int height, const uint8_t* rgba) {
    std::vector<uint8_t> pixels(rgba, rgba + size_t(width) * height * 4);
    premultiply(pixels.data(), pixels.size() / 4);
    ++_uploads;
    return app().renderer().makeTexture(width, height, pixels.data());
}

void Textures::update(const TexturePtr& texture, int x, int y, int width, int height, const uint8_t* rgba) {
    std::vector<uint8_t> pixels(rgba, rgba + size_t(width) * height * 4);
    premultiply(pixels.data(), pixels.size() / 4);
    app().renderer().updateTexture(*texture, x, y, width, height, pixels.data());
}

void Textures::unload(std::string_view path) { _cache->textures.erase(std::string(path)); }

void Textures::unloadUnused() {
    std::erase_if(_cache->textures, [](const auto& each) { return each.second.expired(); });
}

}
