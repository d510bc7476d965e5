#pragma once
// Draws textured quads, batched. One renderer class over OpenGL 3.3; without a context every call does nothing.
//
// Nobody looks at a headless renderer until a picture is wanted: it opens its context, and makes its textures, with the
// first frame that is begun or canvas that is painted.

#include "engine/base/Geometry.h"
#include "engine/render/Texture.h"

#include <functional>
#include <memory>
#include <span>
#include <string>

namespace ravo {

struct Vertex {
    float x, y;   ///< world space
    float u, v;   ///< 0..1 from the texture's upper left
    Color color;  ///< not multiplied by its alpha
};

enum class Blend : uint8_t {
    Normal,    ///< source alpha over what is there
    Additive,  ///< adds light
    Replace,   ///< the source takes the place of what is there
    Multiply,  ///< destination times the source's alpha
    Erase,     ///< destination times (1 - the source's alpha)
};
enum class Effect : uint8_t { None, Gray, Sweep };  ///< Sweep: a band of light that crosses the image

class Renderer {
public:
    struct Options {
        bool window = false;
        bool context = true;
        int width = 1280, height = 720;
        std::string title;
    };
    explicit Renderer(const Options& options);
    ~Renderer();

    bool draws() const;   ///< false when there is no context and won't be one
    bool paints() const;  ///< a frame or a canvas is open; what is drawn outside of them shows nowhere
    void beginFrame(Size design, Size pixels);
    void endFrame();  ///< shows the window's picture

    /// Four corners: lower left, lower right, upper left, upper right, in world space.
    void quad(const TexturePtr& texture, const Vertex (&corners)[4], Blend blend = Blend::Normal,
              Effect effect = Effect::None, float effectPhase = 0);
    void triangles(const TexturePtr& texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices,
                   Blend blend = Blend::Normal);
    void box(const Rect& box, const Affine& world, Color color);
    /// Convex, with soft edges. The border lies along the edge, half of it outside.
    void polygon(std::span<const Vec2> points, Color fill, float border, Color borderColor, const Affine& world,
                 Blend blend = Blend::Normal);

    void pushClip(const Rect& world);  ///< meets the clip that holds already
    void popClip();
    /// Shows `content` only inside a box that may be turned.
    void clipped(const Rect& box, const Affine& world, const std::function<void()>& content);
    /// What `shape` draws with more than `alpha` (0..1) is where `content` shows; inverted, where it does not.
    void stencil(const std::function<void()>& shape, float alpha, bool inverted, const std::function<void()>& content);
    /// Draws into a texture from makeTarget instead of the frame; what it held before stays. World space there is the
    /// texture's pixels from its lower left. Works between frames too.
    void into(const TexturePtr& target, const std::function<void()>& content);
    TexturePtr makeTarget(int width, int height);  ///< transparent
    void clear(Color color);                       ///< the whole picture that is drawn into

    TexturePtr makeTexture(int width, int height, Pixels pixels);
    /// Changes a part of it; rows from the top, colours multiplied by their alpha.
    void updateTexture(Texture& texture, int x, int y, int width, int height, const uint8_t* pixels);

    size_t drawCalls() const;  ///< of the last frame
    /// The last frame as a PNG file; false and a line in the log when it can't be written.
    bool screenshot(const std::string& file);
    void* window() const;  ///< SDL_Window*; nullptr when headless

private:
    struct State;
    std::unique_ptr<State> _state;
};

}
