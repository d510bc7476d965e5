/*
 * Turns image files and raw pixels into renderer textures and shares those from files through a
 * cache keyed by the name as it was requested. A request passes through locate() and load() to
 * keep(), which books the size and stores the texture. The asynchronous way runs load() in a
 * worker's job and posts the result back; the job itself does not touch the cache. The renderer
 * gets its pixels through a callback that can produce them again.
 */
#include "engine/App.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/Worker.h"
#include "engine/render/Image.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/storage/Files.h"
#include "engine/storage/WholeFile.h"

#include <unordered_map>
#include <vector>

namespace ravo {

namespace {

constexpr size_t keptBytes = 256 << 20;
// Widened before multiplying, so that the product is not formed in int. An image of 2048 x 2048
// counts as 16 MiB; sixteen of them reach keptBytes.
size_t bytesOf(int width, int height) { return size_t(width) * size_t(height) * 4; }

/// The full path of an image: it comes with the resources, or was downloaded into the writable folder.
std::string locate(const std::string& path) {
    const Files& files = app().files();
    if (path.starts_with('/')) return files.isFile(path) ? path : "";
    return files.resolve(path);
}

// Without pixels the file is only measured. keep() can still make a texture of that size, and its
// callback decodes the file if it is ever called.
Image load(const std::string& file, bool pixels) {
    if (!pixels) return measureImageFile(file);
    const auto bytes = readWhole(file);
    return bytes ? decodeImage(*bytes) : Image{.error = "no such file"};
}

/// A headless app may never draw the image: then its size is enough.
bool decodesAtOnce() { return !app().options().headless; }

}

struct Textures::Cache {
    std::unordered_map<std::string, TexturePtr> textures;
    size_t bytes = 0;  ///< of these, and of those unloaded since the last count
    // By path. The first callback under a path starts the job, later ones join it, and delivery
    // removes the entry.
    std::unordered_map<std::string, std::vector<std::function<void(TexturePtr)>>> waiting;
};

Textures::Textures() : _cache(std::make_unique<Cache>()) {}
Textures::~Textures() = default;

TexturePtr Textures::file(std::string_view name) {
    const std::string path(name);
    if (const auto known = _cache->textures.find(path); known != _cache->textures.end()) return known->second;
    const std::string file = locate(path);
    return keep(path, file, load(file, decodesAtOnce()));
}

void Textures::fileAsync(std::string_view name, std::function<void(TexturePtr)> done) {
    const std::string path(name);
    auto& waiting = _cache->waiting[path];
    waiting.push_back(std::move(done));
    if (waiting.size() > 1) return;
    if (!_worker) _worker = std::make_unique<Worker>();
    _worker->add([this, path, file = locate(path), pixels = decodesAtOnce(), &app = app()](const std::stop_token&) {
        app.post([this, path, file, image = load(file, pixels)]() mutable {
            // file() may have loaded the same path while the job ran. Its texture then wins, so
            // that both callers share one.
            const auto known = _cache->textures.find(path);
            const TexturePtr texture =
                known != _cache->textures.end() ? known->second : keep(path, file, std::move(image));
            // Taken out before the calls: a callback that asks for the same path again starts a
            // new entry instead of growing the list being walked.
            const auto waiting = _cache->waiting.extract(path);
            for (const auto& done : waiting.mapped()) guard("image " + path, [&] { done(texture); });
        });
    });
}

TexturePtr Textures::keep(const std::string& path, const std::string& file, Image image) {
    // A failure is not stored, so the next request for the name tries the file again.
    if (!image) {
        log::warning("image {}: {}", path, image.error);
        return nullptr;
    }
    ++_uploads;
    // Textures in use survive this, so the limit sets off a cleanup but is no hard cap.
    if (_cache->bytes > keptBytes) unloadUnused();
    _cache->bytes += bytesOf(image.width, image.height);
    return _cache->textures[path] = app().renderer().makeTexture(
               image.width, image.height, [path, file, image = std::move(image)]() mutable {
                   // The first call moves the decoded pixels out, which leaves the vector empty; a
                   // later call therefore reads the file again.
                   if (image.pixels.empty()) image = load(file, true);
                   if (!image) log::warning("image {}: {}", path, image.error);
                   return std::move(image.pixels);
               });
}

static std::vector<uint8_t> premultiplied(int width, int height, const uint8_t* rgba) {
    std::vector<uint8_t> pixels(rgba, rgba + size_t(width) * height * 4);
    premultiply(pixels.data(), pixels.size() / 4);
    return pixels;
}

// There is no file to read again, so the callback keeps its own premultiplied copy and returns a
// copy of that on each call. These textures are neither cached nor counted in the cache's bytes.
TexturePtr Textures::fromPixels(int width, int height, const uint8_t* rgba) {
    ++_uploads;
    return app().renderer().makeTexture(width, height,
                                        [pixels = premultiplied(width, height, rgba)] { return pixels; });
}

void Textures::update(const TexturePtr& texture, int x, int y, int width, int height, const uint8_t* rgba) {
    app().renderer().updateTexture(*texture, x, y, width, height, premultiplied(width, height, rgba).data());
}

void Textures::unload(std::string_view path) { _cache->textures.erase(std::string(path)); }

void Textures::unloadUnused() {
    // A count of 1 means that the cache holds the last reference.
    std::erase_if(_cache->textures, [](const auto& each) { return each.second.use_count() == 1; });
    _cache->bytes = 0;
    for (const auto& [path, texture] : _cache->textures) _cache->bytes += bytesOf(texture->width, texture->height);
}

}
