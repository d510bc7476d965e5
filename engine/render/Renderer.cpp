/*
 * Collects textured vertices into one batch and hands them to OpenGL together. Drawing calls add
 * to the batch in State, and begin flushes it when the texture, blend or look changes or it would
 * grow too large. pushClip, stencil and into flush before they change anything, because waiting
 * vertices belong to the settings they were added under. A frame is painted into a texture between
 * beginFrame and endFrame, then copied to the window if there is one. Without a target the drawing
 * calls return early.
 */
#include "engine/render/Renderer.h"

#include "engine/base/Log.h"
#include "engine/render/GlTexture.h"
#include "engine/render/Polygon.h"
#include "engine/render/Shaders.h"

#include <SDL.h>
#include <SDL_image.h>
#include <dlfcn.h>
#include <epoxy/gl.h>
#include <link.h>

#include <array>
#include <cstddef>
#include <utility>
#include <vector>

namespace ravo {

namespace {

constexpr size_t maxVertices = 65532;  // what 16-bit indices reach, in whole quads

/// The leak check takes what an unloaded driver has kept for lost: there the driver stays loaded.
void keepDriver() {
#ifdef __SANITIZE_ADDRESS__
    // Runs once the context exists, when the driver's libraries are loaded. RTLD_NOLOAD brings in
    // nothing new; it lets RTLD_NODELETE mark what is there already.
    std::vector<std::string> libraries;
    const auto add = [](dl_phdr_info* info, size_t, void* names) {
        static_cast<std::vector<std::string>*>(names)->emplace_back(info->dlpi_name);
        return 0;
    };
    dl_iterate_phdr(add, &libraries);
    for (const std::string& name : libraries) dlopen(name.c_str(), RTLD_NOW | RTLD_NOLOAD | RTLD_NODELETE);
#endif
}

// Pixels of the target, with row 0 at the top of the picture. x1 and y1 lie one past the end;
// where clips don't meet, x1 can be below x0.
struct PixelRect {
    int x0, y0, x1, y1;
};

}

struct Renderer::State {
    Options options;
    SDL_Window* window = nullptr;
    SDL_GLContext gl = nullptr;
    std::shared_ptr<GlContext> context = std::make_shared<GlContext>();
    std::array<Program, size_t(Look::Count)> programs;
    GLuint vertexArray = 0, vertexBuffer = 0, indexBuffer = 0;
    TexturePtr white;

    // What is drawn into (nothing before the first frame), and how world space lies on it.
    std::shared_ptr<GlTexture> frame, target;
    Size design{1, 1};
    std::vector<PixelRect> clips;
    int stencilLevel = 0;  ///< how many stencils hold
    bool inShape = false;  ///< a stencil's shape is being drawn, not a picture
    float threshold = 0;
    Vec2 shapeLow, shapeHigh;  ///< the box around the shape: only that much is undone later

    // The batch: what shares texture, blend and look.
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;
    TexturePtr texture;
    Blend blend = Blend::Normal;
    Look look = Look::Plain;
    size_t drawCalls = 0;

    bool start();
    void flush();
    void begin(const TexturePtr& next, Blend nextBlend, Look nextLook, size_t vertexCount);
    void aim(std::shared_ptr<GlTexture> at, Size world);
    void applyClip();
    void show();
    void mark(const Rect& area, GLenum where, int level, GLenum change);
    PixelRect toPixels(const Rect& world) const;
};

// Set-up

Renderer::Renderer(const Options& options) : _state(std::make_unique<State>()) {
    _state->options = options;
    if (options.window)
        _state->start();
    else
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // nobody asks for the events that SDL makes of Ctrl-C
}

/// Opens the context when it is first needed.
bool Renderer::State::start() {
    // Once the context is open this is the whole call. After a failure options.context is false,
    // so nothing is tried again.
    if (gl || !options.context) return gl;
    // The override outranks SDL_VIDEODRIVER in the environment, so a headless renderer needs no
    // display.
    if (!options.window) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    bool ready = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    if (!options.window) SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    // Unless it was asked for, the driver that shows nothing is SDL's last resort.
    if (ready && options.window && !SDL_GetHint(SDL_HINT_VIDEODRIVER) &&
        SDL_GetCurrentVideoDriver() == std::string_view("offscreen"))
        ready = SDL_SetError("there is no display") == 0;
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    const uint32_t flags = SDL_WINDOW_OPENGL | (options.window ? SDL_WINDOW_RESIZABLE : SDL_WINDOW_HIDDEN);
    if (ready)
        window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width,
                                  options.height, flags);
    constexpr int kLeastSide = 240;
    if (window && options.window) SDL_SetWindowMinimumSize(window, kLeastSide, kLeastSide);
    if (window) gl = SDL_GL_CreateContext(window);
    if (!gl) {
        log::error("nothing can be drawn: {}", SDL_GetError());
        options.context = false;
        return false;
    }
    keepDriver();
    SDL_GL_SetSwapInterval(options.window ? 1 : 0);

    for (size_t look = 0; look < programs.size(); ++look) programs[look] = makeProgram(Look(look));
    // Bound once and left so: flush uploads into the buffers that are bound here. The vertex array
    // remembers the index buffer and, through the attributes, the vertex buffer.
    glGenVertexArrays(1, &vertexArray);
    glBindVertexArray(vertexArray);
    glGenBuffers(1, &vertexBuffer);
    glGenBuffers(1, &indexBuffer);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    const auto attribute = [](GLuint index, GLint count, GLenum type, GLboolean normalized, size_t offset) {
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, count, type, normalized, sizeof(Vertex), reinterpret_cast<void*>(offset));
    };
    attribute(0, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, x));
    attribute(1, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, u));
    attribute(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(Vertex, color));
    glEnable(GL_BLEND);
    glEnable(GL_SCISSOR_TEST);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    white = std::make_shared<GlTexture>(
        1, 1, [] { return std::vector<uint8_t>(4, 255); }, context);
    return true;
}

Renderer::~Renderer() {
    // OpenGL objects can be deleted just while their context lives, so the textures held here go
    // before SDL's context and window.
    State& s = *_state;
    s.texture = s.white = nullptr;
    s.frame = s.target = nullptr;
    s.context = nullptr;
    if (s.gl) SDL_GL_DeleteContext(s.gl);
    if (s.window) SDL_DestroyWindow(s.window);
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Renderer::draws() const { return _state->options.context; }
bool Renderer::paints() const { return _state->target != nullptr; }
void* Renderer::window() const { return _state->options.window ? _state->window : nullptr; }
size_t Renderer::drawCalls() const { return _state->drawCalls; }

// Frames and targets

void Renderer::beginFrame(Size design, Size pixels) {
    State& s = *_state;
    if (!s.start()) return;
    const int width = std::max(1, int(pixels.width)), height = std::max(1, int(pixels.height));
    if (!s.frame || s.frame->width != width || s.frame->height != height)
        s.frame = std::make_shared<GlTexture>(width, height, nullptr, s.context);
    // A fault inside a clip may have left the last frame half done.
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    // Clips have to be emptied before aim, which makes the scissor of them: glClear obeys it and
    // would leave parts of the old frame standing.
    s.clips.clear();
    s.vertices.clear();
    s.indices.clear();
    s.stencilLevel = 0;
    s.inShape = false;
    s.drawCalls = 0;
    s.aim(s.frame, design);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void Renderer::endFrame() {
    State& s = *_state;
    if (!s.target) return;
    s.flush();
    // The batch lets go of its last texture, so that it doesn't keep it alive between frames. The
    // frame itself stays for show and screenshot.
    s.texture = nullptr;
    s.target = nullptr;
    if (s.options.window) s.show();
}

/// Copies the frame into the window, as large as it fits.
void Renderer::State::show() {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    // The smaller ratio wins, so the whole frame fits and black bars fill the rest. A frame of
    // 1280 x 720 in a window of 1920 x 1200 gets min(1.5, 1.67) = 1.5, hence 1920 x 1080 at x = 0,
    // y = 60.
    const float scale = std::min(float(width) / frame->width, float(height) / frame->height);
    const int w = int(std::lround(frame->width * scale)), h = int(std::lround(frame->height * scale));
    const int x = (width - w) / 2, y = (height - h) / 2;
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    // The clear and the blit both obey the scissor, which was set for the frame and not for the
    // window.
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    // Rows of a target stand from the top, those of a window from the bottom.
    glBlitFramebuffer(0, 0, frame->width, frame->height, x, y + h, x + w, y, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    glEnable(GL_SCISSOR_TEST);
    SDL_GL_SwapWindow(window);
    glBindFramebuffer(GL_FRAMEBUFFER, frame->framebuffer());
}

void Renderer::into(const TexturePtr& target, const std::function<void()>& content) {
    State& s = *_state;
    if (!s.start()) return;
    s.flush();
    // Clips are pixels of the outer target and the level counts its stencils, so they are put
    // aside while another is drawn into. Local variables hold them, so calls can nest.
    const auto outerTarget = s.target;
    const Size outerDesign = s.design;
    const auto outerClips = std::exchange(s.clips, {});
    const int outerLevel = std::exchange(s.stencilLevel, 0);
    const bool outerStencil = std::exchange(s.inShape, false);
    s.aim(std::static_pointer_cast<GlTexture>(target), {float(target->width), float(target->height)});
    content();
    // What content left in the batch belongs to this target, so it is drawn before the outer state
    // returns.
    s.flush();
    s.clips = outerClips;
    s.stencilLevel = outerLevel;
    s.inShape = outerStencil;
    s.target = nullptr;
    if (outerTarget) s.aim(outerTarget, outerDesign);
}

void Renderer::clear(Color color) {
    if (!_state->target) return;
    _state->flush();
    // Blending expects colours multiplied by their alpha, so this one is too: red 255 at alpha 51
    // is written as 0.2. glClear obeys the scissor, so a clip that holds limits it.
    const float alpha = color.a / 255.f;
    glClearColor(color.r / 255.f * alpha, color.g / 255.f * alpha, color.b / 255.f * alpha, alpha);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Renderer::State::aim(std::shared_ptr<GlTexture> at, Size world) {
    target = std::move(at);
    design = world;
    glBindFramebuffer(GL_FRAMEBUFFER, target->framebuffer());
    glViewport(0, 0, target->width, target->height);
    applyClip();
}

// Textures

TexturePtr Renderer::makeTexture(int width, int height, Pixels pixels) {
    auto texture = std::make_shared<GlTexture>(width, height, std::move(pixels), _state->context);
    if (_state->gl) texture->id();
    return texture;
}

TexturePtr Renderer::makeTarget(int width, int height) { return makeTexture(width, height, nullptr); }

void Renderer::updateTexture(Texture& texture, int x, int y, int width, int height, const uint8_t* pixels) {
    if (!_state->start()) return;
    // Quads that wait in the batch are to show the old pixels, so they are drawn before the
    // change.
    _state->flush();
    static_cast<GlTexture&>(texture).update(x, y, width, height, pixels);
}

// Drawing

void Renderer::State::begin(const TexturePtr& next, Blend nextBlend, Look nextLook, size_t vertexCount) {
    // Makes room for vertices that the caller adds next. With 65528 waiting, 4 more make 65532 and
    // still fit; the quad after that causes a flush. The batch shares ownership of its texture, so
    // the caller may drop it before the draw.
    if (next.get() != texture.get() || nextBlend != blend || nextLook != look ||
        vertices.size() + vertexCount > maxVertices) {
        flush();
        texture = next;
        blend = nextBlend;
        look = nextLook;
    }
}

void Renderer::State::flush() {
    if (indices.empty()) return;
    const Program& program = programs[size_t(inShape ? Look::Stencil : look)];
    // The view maps x from 0..width to -1..1 and y from 0..height to 1..-1. With a design height
    // of 720, y = 720 lands on -1, the target's first row.
    glUseProgram(program.id);
    // Rows of a target stand from the top, so y is turned over.
    glUniform4f(program.view, 2 / design.width, -2 / design.height, -1, 1);
    if (inShape) {
        glUniform1f(program.threshold, threshold);
        for (const Vertex& each : vertices) {
            shapeLow = {std::min(shapeLow.x, each.x), std::min(shapeLow.y, each.y)};
            shapeHigh = {std::max(shapeHigh.x, each.x), std::max(shapeHigh.y, each.y)};
        }
    }
    glBindTexture(GL_TEXTURE_2D, static_cast<GlTexture&>(*texture).id());
    // The shaders give colours already multiplied by alpha, hence GL_ONE for the source. Additive
    // leaves the target's own alpha as it was.
    switch (blend) {
        case Blend::Normal:
            glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case Blend::Additive:
            glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
            break;
        case Blend::Replace:
            glBlendFunc(GL_ONE, GL_ZERO);
            break;
        case Blend::Multiply:
            glBlendFunc(GL_ZERO, GL_SRC_ALPHA);
            break;
        case Blend::Erase:
            glBlendFunc(GL_ZERO, GL_ONE_MINUS_SRC_ALPHA);
            break;
    }
    glBufferData(GL_ARRAY_BUFFER, vertices.size() * sizeof(Vertex), vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * sizeof(uint16_t), indices.data(), GL_STREAM_DRAW);
    glDrawElements(GL_TRIANGLES, GLsizei(indices.size()), GL_UNSIGNED_SHORT, nullptr);
    ++drawCalls;
    vertices.clear();
    indices.clear();
}

void Renderer::quad(const TexturePtr& texture, const Vertex (&corners)[4], Blend blend, Effect effect, float phase) {
    State& s = *_state;
    if (!s.target) return;
    const Look look = effect == Effect::None ? Look::Plain : effect == Effect::Gray ? Look::Gray : Look::Sweep;
    // The sweep's place and phase are uniforms, which hold for a whole draw call. A sweep quad
    // that still waits would be drawn with the values set below, so it is flushed first.
    if (look == Look::Sweep) s.flush();
    s.begin(texture ? texture : s.white, blend, look, 4);
    if (look == Look::Sweep) {
        // The shader finds its place on the image by the texture coordinates of the image's corners.
        const Program& program = s.programs[size_t(look)];
        // These are the bottom and left edges of the image in its texture, so the band also runs
        // right on an image that lies turned in its sheet.
        const float ux = corners[1].u - corners[0].u, uy = corners[1].v - corners[0].v;
        const float vx = corners[2].u - corners[0].u, vy = corners[2].v - corners[0].v;
        glUseProgram(program.id);
        glUniform2f(program.origin, corners[0].u, corners[0].v);
        glUniform4f(program.axes, ux, uy, vx, vy);
        glUniform1f(program.phase, phase);
    }
    const auto first = uint16_t(s.vertices.size());
    s.vertices.insert(s.vertices.end(), corners, corners + 4);
    for (const int corner : {0, 1, 2, 2, 1, 3}) s.indices.push_back(uint16_t(first + corner));
}

void Renderer::triangles(const TexturePtr& texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices,
                         Blend blend) {
    State& s = *_state;
    if (!s.target) return;
    if (vertices.size() > maxVertices) return log::error("a shape of {} points can't be drawn", vertices.size());
    s.begin(texture ? texture : s.white, blend, Look::Plain, vertices.size());
    // The caller's indices count from its own first vertex and must stay below vertices.size().
    // With 100 vertices waiting, index 2 becomes 102.
    const auto first = uint16_t(s.vertices.size());
    s.vertices.insert(s.vertices.end(), vertices.begin(), vertices.end());
    for (const uint16_t index : indices) s.indices.push_back(uint16_t(first + index));
}

void Renderer::box(const Rect& box, const Affine& world, Color color) {
    const auto corner = [&](float x, float y) {
        const Vec2 at = world.apply({x, y});
        return Vertex{at.x, at.y, 0, 0, color};
    };
    quad(nullptr,
         {corner(box.x, box.y), corner(box.right(), box.y), corner(box.x, box.top()), corner(box.right(), box.top())});
}

void Renderer::polygon(std::span<const Vec2> points, Color fill, float border, Color borderColor, const Affine& world,
                       Blend blend) {
    State& s = *_state;
    if (!s.target) return;
    const float pixel = s.design.height / float(s.target->height);
    // The root of how much areas grow: a world that doubles both sides has determinant 4 and scale
    // 2, so a border of 3 becomes 6. The points are placed before the mesh is made, so the soft
    // edge keeps to the target's pixels however the shape is scaled.
    const float scale = std::sqrt(std::abs(world.a * world.d - world.b * world.c));
    std::vector<Vec2> placed(points.begin(), points.end());
    for (Vec2& point : placed) point = world.apply(point);
    const Mesh mesh = softPolygon(std::move(placed), fill, border * scale, borderColor, pixel);
    triangles(nullptr, mesh.vertices, mesh.indices, blend);
}

// Clips

PixelRect Renderer::State::toPixels(const Rect& world) const {
    // World y grows upward and rows count downward, so the box's top gives y0. With a design
    // height of 720 on 1440 rows, y from 100 to 150 becomes rows (720 - 150) * 2 = 1140 to 1240.
    // Clamping comes before rounding, so a box far outside can't overflow an int.
    const float x = float(target->width) / design.width, y = float(target->height) / design.height;
    const auto pixel = [](float at, int end) { return int(std::lround(std::clamp(at, 0.f, float(end)))); };
    return {pixel(world.x * x, target->width), pixel((design.height - world.top()) * y, target->height),
            pixel(world.right() * x, target->width), pixel((design.height - world.y) * y, target->height)};
}

void Renderer::State::applyClip() {
    // Clips that don't meet end before they start, say from 150 to 100. The width is then held at
    // 0, since glScissor refuses a negative one.
    const PixelRect clip = clips.empty() ? PixelRect{0, 0, target->width, target->height} : clips.back();
    glScissor(clip.x0, clip.y0, std::max(0, clip.x1 - clip.x0), std::max(0, clip.y1 - clip.y0));
    (stencilLevel > 0 ? glEnable : glDisable)(GL_STENCIL_TEST);
    glStencilFunc(GL_EQUAL, stencilLevel, 0xff);
    glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
}

void Renderer::pushClip(const Rect& world) {
    State& s = *_state;
    if (!s.target) return;
    s.flush();
    PixelRect clip = s.toPixels(world);
    if (!s.clips.empty()) {
        const PixelRect& outer = s.clips.back();
        clip = {std::max(clip.x0, outer.x0), std::max(clip.y0, outer.y0), std::min(clip.x1, outer.x1),
                std::min(clip.y1, outer.y1)};
    }
    s.clips.push_back(clip);
    s.applyClip();
}

void Renderer::popClip() {
    State& s = *_state;
    if (!s.target) return;
    s.flush();
    // Needs a pushClip before it on the same target, as the list must not be empty.
    s.clips.pop_back();
    s.applyClip();
}

void Renderer::clipped(const Rect& box, const Affine& world, const std::function<void()>& content) {
    // Turned by a multiple of 90 degrees, a box still has its sides along the axes and the scissor
    // will do. Otherwise it goes through the stencil as a polygon, whose soft edge counts where
    // its alpha is above 0.5.
    const bool upright = (world.b == 0 && world.c == 0) || (world.a == 0 && world.d == 0);
    if (!upright) {
        const Vec2 corners[4] = {{box.x, box.y}, {box.right(), box.y}, {box.right(), box.top()}, {box.x, box.top()}};
        return stencil([&] { polygon(corners, {}, 0, {}, world); }, 0.5f, false, content);
    }
    pushClip(world.bounds(box));
    content();
    popClip();
}

/// Changes the stencil level by `change` in the area, where it compares so to `level`.
void Renderer::State::mark(const Rect& area, GLenum where, int level, GLenum change) {
    // The batch must be empty here, because the indices below count from its first vertex. The
    // plain look discards nothing, so the vertices' colour doesn't matter.
    glStencilFunc(where, level, 0xff);
    glStencilOp(GL_KEEP, GL_KEEP, change);
    begin(white, Blend::Normal, Look::Plain, 4);
    const float x[2] = {area.x, area.right()}, y[2] = {area.y, area.top()};
    for (int i = 0; i < 4; ++i) vertices.push_back({x[i & 1], y[i >> 1], 0, 0, {}});
    indices = {0, 1, 2, 2, 1, 3};
    flush();
}

// The stencil buffer counts, for each pixel, the shapes that it is in; a picture is drawn where all of them hold.
void Renderer::stencil(const std::function<void()>& shape, float alpha, bool inverted,
                       const std::function<void()>& content) {
    State& s = *_state;
    if (!s.target) return shape(), content();
    if (s.inShape) return content();  // a clip inside a shape is not followed
    s.flush();
    const Rect all{0, 0, s.design.width, s.design.height};
    const int outer = s.stencilLevel;

    glEnable(GL_STENCIL_TEST);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    // Inverted, pixels at the outer level are raised by one and the shape lowers them again;
    // otherwise the shape raises them. Inside one other stencil, outer is 1: the shape's pixels go
    // from 1 to 2, and content shows where 2 stands. The comparison lets the shape change a pixel
    // just once, so its overlapping parts don't count twice.
    if (inverted) s.mark(all, GL_EQUAL, outer, GL_INCR);
    glStencilFunc(GL_EQUAL, inverted ? outer + 1 : outer, 0xff);
    glStencilOp(GL_KEEP, GL_KEEP, inverted ? GL_DECR : GL_INCR);
    s.inShape = true;
    s.threshold = alpha;
    s.shapeLow = {s.design.width, s.design.height};
    s.shapeHigh = {};
    shape();
    // The rest of the shape has to be drawn while inShape holds and the colours are masked, or it
    // would show as a picture.
    s.flush();
    s.inShape = false;
    const Vec2 low = inverted ? Vec2{} : s.shapeLow;
    const Vec2 high = inverted ? Vec2{all.width, all.height} : s.shapeHigh;
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);

    s.stencilLevel = outer + 1;
    s.applyClip();
    content();
    s.flush();

    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    // GL_LESS passes where outer is less than the pixel's count, and GL_REPLACE writes outer
    // there, so the next stencil starts from the same level.
    s.mark({low.x, low.y, high.x - low.x, high.y - low.y}, GL_LESS, outer, GL_REPLACE);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    s.stencilLevel = outer;
    s.applyClip();
}

// Pictures

bool Renderer::screenshot(const std::string& file) {
    State& s = *_state;
    if (!s.frame) {
        log::warning("no picture {}: nothing was drawn", file);
        return false;
    }
    s.flush();
    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    Surface picture(SDL_CreateRGBSurfaceWithFormat(0, s.frame->width, s.frame->height, 24, SDL_PIXELFORMAT_RGB24),
                    SDL_FreeSurface);
    if (!picture) return false;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, s.frame->framebuffer());
    // SDL pads rows to four bytes, and so does OpenGL while GL_PACK_ALIGNMENT keeps its default of
    // 4: a width of 1278 takes 3834 bytes, padded to 3836. The frame's rows stand from the top
    // already, so nothing is turned over.
    glReadPixels(0, 0, s.frame->width, s.frame->height, GL_RGB, GL_UNSIGNED_BYTE, picture->pixels);
    if (IMG_SavePNG(picture.get(), file.c_str()) == 0) return true;
    log::error("no picture {}: {}", file, SDL_GetError());
    return false;
}

}
