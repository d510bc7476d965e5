/*
 * Keeps the way to make a texture's pixels until its first use, and its OpenGL objects from then
 * on. `id` makes the texture, `framebuffer` adds what it takes to draw into it, and `update`
 * writes over a part. The latter two go through `id`, so any of the three may come first.
 */
#include "engine/render/GlTexture.h"

#include <epoxy/gl.h>

#include <utility>

namespace ravo {

GlTexture::GlTexture(int w, int h, Pixels pixels, std::weak_ptr<GlContext> context)
    : _pixels(std::move(pixels)), _context(std::move(context)) {
    width = w;
    height = h;
}

// Once the context is gone its objects are too, and there is nothing to delete. The stencil buffer
// is made together with the framebuffer, so one test serves both.
GlTexture::~GlTexture() {
    if (!_id || _context.expired()) return;
    glDeleteTextures(1, &_id);
    if (!_framebuffer) return;
    glDeleteFramebuffers(1, &_framebuffer);
    glDeleteRenderbuffers(1, &_stencil);
}

uint32_t GlTexture::id() {
    if (_id) return _id;
    std::vector<uint8_t> pixels;
    // The exchange lets go of whatever the function holds once it has run.
    if (const Pixels make = std::exchange(_pixels, nullptr)) pixels = make();
    pixels.resize(size_t(width) * height * 4);  // transparent when there are none
    glGenTextures(1, &_id);
    glBindTexture(GL_TEXTURE_2D, _id);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    return _id;
}

uint32_t GlTexture::framebuffer() {
    if (_framebuffer) return _framebuffer;
    const GLuint image = id();
    glGenFramebuffers(1, &_framebuffer);
    glGenRenderbuffers(1, &_stencil);
    glBindRenderbuffer(GL_RENDERBUFFER, _stencil);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, image, 0);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, _stencil);
    // glClear keeps to the scissor box, which could leave part of the new stencil buffer unset.
    // The test is on afterwards, and the new framebuffer stays bound.
    glDisable(GL_SCISSOR_TEST);
    glClear(GL_STENCIL_BUFFER_BIT);
    glEnable(GL_SCISSOR_TEST);
    return _framebuffer;
}

void GlTexture::update(int x, int y, int width, int height, const uint8_t* pixels) {
    glBindTexture(GL_TEXTURE_2D, id());
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

}
