// A frame of 10,000 moving, tinted, turning sprites, from the actions' step to the last draw call given, against the
// same quads made ready beforehand and handed to SDL's own renderer. Both draw through a clip of one pixel: the
// software rasteriser's filling would hide the work.

#include "bench/Bench.h"
#include "engine/App.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Sprite.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <stdexcept>
#include <vector>

using namespace ravo;

// Times one frame of 10,000 sprites in two ways and reports the best time of the first divided by
// the best of the second. One side steps an App whose scene holds nodes with endless actions; the
// other fills vertex and index arrays once and passes them to SDL in each frame. The two take
// turns in one loop, so that a busy moment is less likely to fall on one alone. Each draws with
// its own GL context, so the App's has to be made current again before its frame.
static constexpr int count = 10'000;
static constexpr Size sprite{48, 48};

// A grid of 125 columns and 80 rows: sprite 130 stands in column 5 of row 1, so at (50, 9).
static Vec2 placeOf(int i) { return {float(i % 125) * 10, float(i / 125) * 9}; }

/// The scene's way: nodes with actions.
class Ours {
public:
    Ours() {
        const std::vector<uint8_t> pixels(256 * 256 * 4, 200);
        const TexturePtr sheet = app().textures().fromPixels(256, 256, pixels.data());
        auto scene = std::make_unique<Scene>("bench");
        auto clip = std::make_unique<ClipNode>();
        clip->setSize({1, 1});
        for (int i = 0; i < count; ++i) {
            // The sheet has 16 cells of 64 x 64, taken in turn: sprite 6 gets column 2 of row 1,
            // so the part at (128, 64).
            const Rect part{float(i % 4) * 64, float(i / 4 % 4) * 64, sprite.width, sprite.height};
            auto node =
                std::make_unique<Sprite>(std::make_shared<SpriteFrame>(SpriteFrame{sheet, part, false, {}, sprite}));
            node->setPosition(placeOf(i));
            node->run(action::forever(action::moveBy(7, {50, 30})));
            node->run(action::forever(action::rotateBy(5, 360)));
            node->run(action::forever(action::tintTo(9, {90, 160, 240})));
            clip->addChild(std::move(node));
        }
        scene->addChild(std::move(clip));
        app().runScene(std::move(scene));
        // runScene takes effect only in the next frame; without this one the first measured turn
        // would include the change of scene.
        frame();
    }
    void frame() {
        app().drawNextFrame();
        app().frame();
    }
};

/// Plain SDL: the quads are there, a frame only hands them over.
class Theirs {
public:
    Theirs() {
        _window = SDL_CreateWindow("", 0, 0, 1280, 720, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
        _renderer = SDL_CreateRenderer(_window, -1, SDL_RENDERER_ACCELERATED);
        if (!_renderer) throw std::runtime_error(SDL_GetError());
        _sheet = SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, 256, 256);
        const std::vector<uint8_t> pixels(256 * 256 * 4, 200);
        SDL_UpdateTexture(_sheet, nullptr, pixels.data(), 256 * 4);
        SDL_SetTextureBlendMode(_sheet, SDL_BLENDMODE_BLEND);
        for (int i = 0; i < count; ++i) {
            const Vec2 at = placeOf(i);
            // The same part as a share of the sheet: sprite 6 has u = 0.5 and v = 0.25, and a part
            // is 48 / 256 = 0.1875 wide.
            const float u = float(i % 4) / 4, v = float(i / 4 % 4) / 4, part = sprite.width / 256;
            for (int corner : {0, 1, 2, 3}) {
                // The low bit of the corner is x, the high bit y. Corner 2 is (0, 1) and lands 20
                // left of and 40 below the start, so the quad is turned.
                const float x = float(corner & 1), y = float(corner >> 1);
                _vertices.push_back({{at.x + x * 40 - y * 20, at.y + y * 40 + x * 20},
                                     {90, 160, 240, 255},
                                     {u + x * part, v + y * part}});
            }
            // Two triangles that share the edge from corner 1 to corner 2. Sprite 3 starts at
            // vertex 12.
            for (int corner : {0, 1, 2, 2, 1, 3}) _indices.push_back(i * 4 + corner);
        }
    }
    ~Theirs() {
        // The textures end with their renderer, so the sheet needs no call of its own.
        SDL_DestroyRenderer(_renderer);
        SDL_DestroyWindow(_window);
    }
    void frame() {
        const SDL_Rect clip{0, 0, 1, 1};
        SDL_RenderSetClipRect(_renderer, nullptr);
        SDL_RenderClear(_renderer);
        SDL_RenderSetClipRect(_renderer, &clip);
        SDL_RenderGeometry(_renderer, _sheet, _vertices.data(), int(_vertices.size()), _indices.data(),
                           int(_indices.size()));
        // SDL gathers its draw commands; the flush hands them to GL within the measured time.
        SDL_RenderFlush(_renderer);
    }

private:
    SDL_Window* _window;
    SDL_Renderer* _renderer;
    SDL_Texture* _sheet;
    std::vector<SDL_Vertex> _vertices;
    std::vector<int> _indices;
};

int main() {
    App app;
    Ours ours;
    SDL_Window* const window = SDL_GL_GetCurrentWindow();
    const SDL_GLContext context = SDL_GL_GetCurrentContext();
    double best = 1e9, bestOfTheirs = 1e9;
    {
        Theirs theirs;
        for (int turn = 0; turn < 60; ++turn) {
            SDL_GL_MakeCurrent(window, context);
            best = std::min(best, bench::secondsOf([&] { ours.frame(); }));
            glFinish();  // what the rasteriser's own threads still do is no part of either
            bestOfTheirs = std::min(bestOfTheirs, bench::secondsOf([&] { theirs.frame(); }));
            glFinish();
        }
    }
    SDL_GL_MakeCurrent(window, context);
    return bench::report("sprites", best / bestOfTheirs, 1);
}
