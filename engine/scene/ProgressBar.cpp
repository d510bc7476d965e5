/*
 * Draws a share of an image set by a percentage, either as a stretched rectangle cut down along
 * its axes or as a fan of triangles. setPercentage holds the value within 0 to 100, and progressTo
 * starts an action from the value of that moment. draw reads the value and picks the form by
 * _kind.
 */
#include "engine/App.h"
#include "engine/scene/Action.h"
#include "engine/scene/Sprite.h"

#include <numbers>

namespace ravo {

Own<ProgressBar> ProgressBar::create(std::string_view image, Kind kind) {
    auto frame = app().frames().image(image);
    return frame ? std::make_unique<ProgressBar>(std::move(frame), kind) : nullptr;
}

ProgressBar::ProgressBar(SpriteFramePtr frame, Kind kind) : Sprite(std::move(frame)), _kind(kind) {}

void ProgressBar::setPercentage(float percent) {
    // Checked first because clamp lets NaN through; an infinite value gives 0 too, not 100.
    _percent = std::isfinite(percent) ? std::clamp(percent, 0.f, 100.f) : 0;
}

void ProgressBar::progressTo(float seconds, float percent) { run(action::progressFromTo(seconds, _percent, percent)); }

void ProgressBar::draw(Renderer& renderer, const Affine& world, Color tint) {
    if (_kind == Kind::Radial) return drawRadial(renderer, world, tint);
    // rate is how far the percentage rules an axis: at 30 percent, 1 shows 0.3 of it, 0.5 shows
    // 0.65 and 0 shows the whole.
    const auto part = [&](float rate) { return 1 - rate + rate * _percent / 100; };
    const Size shown{part(_rate.x), part(_rate.y)};
    // _midpoint shares out the hidden rest: with 0.3 shown, 0 starts at 0, 0.5 at 0.35 and 1 at
    // 0.7.
    drawStretched(renderer, world, tint, _insets,
                  {_midpoint.x * (1 - shown.width), _midpoint.y * (1 - shown.height), shown.width, shown.height});
}

/// A fan of triangles around the centre, from the top clockwise along the edge of what the sheet holds.
void ProgressBar::drawRadial(Renderer& renderer, const Affine& parentWorld, Color tint) const {
    if (!_frame || _percent <= 0) return;
    const Affine world = flipped(parentWorld);
    const Size full = _frame->size, node = size();
    const Rect held = _frame->held();
    const Vec2 centre = full.center();
    const auto vertex = [&](Vec2 image) {
        const Vec2 at = world.apply({image.x * node.width / full.width, image.y * node.height / full.height});
        const Vec2 uv = _frame->uv(image);
        return Vertex{at.x, at.y, uv.x, uv.y, tint};
    };
    /// Where the hand of a clock meets the edge.
    const auto edge = [&](float angle) {
        const Vec2 way{std::sin(angle), std::cos(angle)};
        const auto reach = [](float way, float low, float high) {
            // An axis the hand hardly moves along gets a huge reach, so the other one decides and
            // nothing is divided by zero.
            return std::abs(way) < 1e-6f ? 1e9f : std::max(0.f, (way > 0 ? high : low) / way);
        };
        return centre + way * std::min(reach(way.x, held.x - centre.x, held.right() - centre.x),
                                       reach(way.y, held.y - centre.y, held.top() - centre.y));
    };
    const auto angleOf = [&](float x, float y) {
        const float angle = std::atan2(x - centre.x, y - centre.y);
        return angle < 0 ? angle + 2 * std::numbers::pi_v<float> : angle;
    };
    const float end = 2 * std::numbers::pi_v<float> * _percent / 100;
    std::vector<float> angles{0, end};
    // A corner the hand has passed needs a vertex, or the triangle would cut it off: a square at
    // 50 percent gets 0, 45, 135 and 180 degrees.
    for (const float corner : {angleOf(held.right(), held.top()), angleOf(held.right(), held.y),
                               angleOf(held.x, held.y), angleOf(held.x, held.top())})
        if (corner < end) angles.push_back(corner);
    std::ranges::sort(angles);
    for (size_t i = 1; i < angles.size(); ++i) {
        const Vertex middle = vertex(centre), from = vertex(edge(angles[i - 1])), to = vertex(edge(angles[i]));
        renderer.quad(_frame->texture, {middle, from, to, to}, _blend, _effect, _phase);
    }
}

}
