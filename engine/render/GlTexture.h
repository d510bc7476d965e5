#pragma once
#include "engine/render/Texture.h"

namespace ravo {

/// Ends before the context does, so that a texture which outlives the renderer knows that its memory has gone already.
struct GlContext {};

/// Made on the graphics card when it is first drawn, or drawn into: a headless app that takes no picture needs no
/// context and decodes no image.
class GlTexture : public Texture {
public:
    GlTexture(int width, int height, Pixels pixels, std::weak_ptr<GlContext> context);
    ~GlTexture() override;

    // These need the context.
    uint32_t id();
    uint32_t framebuffer();  ///< to draw into it, with a stencil buffer
    void update(int x, int y, int width, int height, const uint8_t* pixels);

private:
    Pixels _pixels;
    std::weak_ptr<GlContext> _context;
    uint32_t _id = 0, _framebuffer = 0, _stencil = 0;
};

}
