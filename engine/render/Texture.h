#pragma once
#include "engine/base/Geometry.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

/// An image on the graphics card (or only its size, where nothing is drawn).
class Texture {
public:
    virtual ~Texture() = default;
    int width = 0, height = 0;
    bool premultiplied = false;  ///< render targets are
};
using TexturePtr = std::shared_ptr<Texture>;

/// One image of a sheet.
struct SpriteFrame {
    TexturePtr texture;
    Rect pixels;                 ///< in the texture, from its upper left
    bool rotated = false;        ///< lies turned by 90 degrees clockwise in the sheet
    Vec2 offset;                 ///< of the trimmed image's centre from the full image's
    Size size;                   ///< the full image
};
using SpriteFramePtr = std::shared_ptr<const SpriteFrame>;

class Textures {
public:
    /// From an image file, kept while somebody uses it. A missing or broken file gives nullptr and one line in the log.
    TexturePtr file(std::string_view path);
    /// Decoded on a worker; `done` runs on the game thread, with nullptr on a fault.
    void fileAsync(std::string_view path, std::function<void(TexturePtr)> done);
    TexturePtr fromPixels(int width, int height, const uint8_t* rgba);
    void unload(std::string_view path);
    void unloadUnused();
    size_t uploads() const { return _uploads; }  ///< textures made since the start: a label's new text makes none
    Textures();
    ~Textures();

private:
    friend class Renderer;
    size_t _uploads = 0;
    struct Cache;
    std::unique_ptr<Cache> _cache;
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
