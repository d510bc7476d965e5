#pragma once
#include "engine/base/Geometry.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

struct Image;
class Worker;

/// An image on the graphics card, or only its size where nothing is drawn. Renderer::makeTexture makes them.
class Texture {
public:
    virtual ~Texture() = default;
    int width = 0, height = 0;

protected:
    Texture() = default;
};
using TexturePtr = std::shared_ptr<Texture>;

/// RGBA rows from the top, colours multiplied by their alpha. Asked for once, when the image is first drawn.
using Pixels = std::function<std::vector<uint8_t>()>;

/// One image of a sheet.
struct SpriteFrame {
    TexturePtr texture;
    Rect pixels;           ///< in the texture as it lies there, from the upper left
    bool rotated = false;  ///< lies turned by 90 degrees clockwise in the sheet
    Vec2 offset;           ///< of the trimmed image's centre from the full image's
    Size size;             ///< the full image

    /// The part of the full image that the sheet holds, from the lower left. Around it the image is transparent.
    Rect held() const {
        const Size part = rotated ? Size{pixels.height, pixels.width} : Size{pixels.width, pixels.height};
        return {(size.width - part.width) / 2 + offset.x, (size.height - part.height) / 2 + offset.y, part.width,
                part.height};
    }
    /// Texture coordinates of a point of the full image, counted from its lower left.
    Vec2 uv(Vec2 point) const;
};
using SpriteFramePtr = std::shared_ptr<const SpriteFrame>;

/// Images by their files. One that nobody shows any more is kept for the next time, until all of them take 256 MB.
class Textures {
public:
    /// By its resource name or by its full path below the writable folder. A missing or broken file gives nullptr and
    /// one line in the log.
    TexturePtr file(std::string_view path);
    /// Decoded on a worker; `done` runs on the game thread, with nullptr on a fault.
    void fileAsync(std::string_view path, std::function<void(TexturePtr)> done);
    /// Rows from the top; colours not yet multiplied by their alpha.
    TexturePtr fromPixels(int width, int height, const uint8_t* rgba);
    /// Changes a part of a texture in place, counted from its upper left: for atlases that grow.
    void update(const TexturePtr& texture, int x, int y, int width, int height, const uint8_t* rgba);
    void unload(std::string_view path);          ///< whoever still shows the image keeps it
    void unloadUnused();                         ///< all that nobody shows
    size_t uploads() const { return _uploads; }  ///< textures made since the start: a label's new text makes none
    Textures();
    ~Textures();

private:
    struct Cache;
    TexturePtr keep(const std::string& path, const std::string& file, Image image);
    size_t _uploads = 0;
    std::unique_ptr<Cache> _cache;
    std::unique_ptr<Worker> _worker;  // decodes images; last, so that it stops first
};

/// The frames of all loaded sheets, by their full names ("commonpops/textures/system/system_popup_bg01.png").
class Frames {
public:
    bool loadSheet(std::string_view plistPath);  ///< once; a second call does nothing
    void unloadSheet(std::string_view plistPath);
    SpriteFramePtr find(std::string_view name) const;  ///< nullptr when no loaded sheet has it
    /// What code and layouts call an image: "#name" a frame, else an image file. nullptr when there is none.
    SpriteFramePtr image(std::string_view name);
    Frames();
    ~Frames();

private:
    struct Cache;
    std::unique_ptr<Cache> _cache;
};

}
