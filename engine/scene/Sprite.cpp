/*
 * Draws an image frame as textured quads stretched to a node's size, whole or in up to nine
 * patches. Both draw methods go through drawStretched(), which cuts each axis into one or three
 * Spans, trims them to the shown part and to the frame's held() rectangle, and sends a quad for
 * each row and column that is left. Spans along x and y are worked out apart, so a patch is just a
 * pair of them.
 */
#include "engine/scene/Sprite.h"

#include "engine/App.h"

#include <array>

namespace ravo {

Own<Sprite> Sprite::create(std::string_view image) {
    auto frame = app().frames().image(image);
    return frame ? std::make_unique<Sprite>(std::move(frame)) : nullptr;
}

Sprite::Sprite(SpriteFramePtr frame) {
    setAnchor({0.5f, 0.5f});
    setFrame(std::move(frame));
}

bool Sprite::setImage(std::string_view image) {
    auto frame = app().frames().image(image);
    if (!frame) return false;
    setFrame(std::move(frame));
    return true;
}

void Sprite::setFrame(SpriteFramePtr frame) {
    _frame = std::move(frame);
    // When the constructor runs this, an override in a derived class is not reached yet, so a
    // class like Slider has to lay out its parts in its own constructor.
    setSize(_frame ? _frame->size : Size{});
}

Affine Sprite::flipped(const Affine& world) const {
    if (!_flipX && !_flipY) return world;
    const Size box = size();
    // A scale of -1 mirrors about the node's origin, and the shift by the box brings the image
    // back: at width 100, x = 30 lands on 70.
    return world *
           Affine{_flipX ? -1.f : 1.f, 0, 0, _flipY ? -1.f : 1.f, _flipX ? box.width : 0, _flipY ? box.height : 0};
}

void Sprite::draw(Renderer& renderer, const Affine& world, Color tint) { drawStretched(renderer, world, tint, {}); }

namespace {

/// A stretch of the image along one axis, and where it comes to lie in the node.
struct Span {
    float from, to;            // in the node
    float imageFrom, imageTo;  // in image pixels

    /// Without what lies outside of these ends.
    Span within(float low, float high, float imageLow, float imageHigh) const {
        // Node units per image pixel. A span without length on either side becomes an empty one,
        // which the caller skips, and is never divided by.
        const float stretch = imageTo > imageFrom ? (to - from) / (imageTo - imageFrom) : 0;
        if (stretch <= 0) return {};
        // The image limits are converted into node units first: with 0..100 showing pixels 0..50,
        // a low limit of pixel 10 starts the span at 20. Ends that cross give to <= from, which
        // the caller skips too.
        const float start = std::max({from, low, from + (imageLow - imageFrom) * stretch});
        const float end = std::min({to, high, from + (imageHigh - imageFrom) * stretch});
        return {start, end, imageFrom + (start - from) / stretch, imageFrom + (end - from) / stretch};
    }
};

/// Border, middle, border; or the image as a whole when there is no middle.
struct Spans {
    Span all[3];
    int count;

    Spans(float image, float node, float before, float middle) {
        if (middle <= 0) {
            all[0] = {0, node, 0, image};
            count = 1;
            return;
        }
        const float after = std::max(0.f, image - before - middle);
        // Too short for both borders: they share the length.
        const float squeeze = std::min(1.f, node / std::max(before + after, 1e-6f));
        // Borders of 40 and 20 in a node of 30 are halved: low and high both come to 20, and the
        // middle vanishes.
        const float low = before * squeeze, high = node - after * squeeze;
        all[0] = {0, low, 0, before};
        // A stretched middle starts at the centre of its first pixel, or the border would smear into it.
        // Of an image of one or two pixels the middle is less than a pixel.
        const float pixels = image - before - after;
        // Ten pixels stretched over 100 give 0.45, and at their own size or smaller 0. The cap
        // just under half of the middle keeps its two ends from crossing.
        const float inset =
            std::clamp(0.5f - 0.5f * pixels / std::max(high - low, 1e-6f), 0.f, 0.499f * std::min(1.f, pixels));
        all[1] = {low, high, before + inset, image - after - inset};
        all[2] = {high, node, image - after, image};
        count = 3;
    }
};

}

void Sprite::drawStretched(Renderer& renderer, const Affine& parentWorld, Color tint, const Rect& insets,
                           const Rect& shown) const {
    if (!_frame) return;
    const Affine world = flipped(parentWorld);
    const Size full = _frame->size, node = size();
    const Rect part{shown.x * node.width, shown.y * node.height, shown.width * node.width, shown.height * node.height};
    const Rect held = _frame->held();
    const Spans across(full.width, node.width, insets.x, insets.width);
    // Insets count from the top but the node's y runs upwards, so the lower border comes first:
    // height 60 with y 10 and height 20 leaves 30 below.
    const Spans up(full.height, node.height, full.height - insets.y - insets.height, insets.height);
    for (int row = 0; row < up.count; ++row) {
        const Span y = up.all[row].within(part.y, part.top(), held.y, held.top());
        if (y.to <= y.from) continue;
        for (int column = 0; column < across.count; ++column) {
            const Span x = across.all[column].within(part.x, part.right(), held.x, held.right());
            if (x.to <= x.from) continue;
            const auto corner = [&](float nodeX, float nodeY, float imageX, float imageY) {
                const Vec2 at = world.apply({nodeX, nodeY}), uv = _frame->uv({imageX, imageY});
                return Vertex{at.x, at.y, uv.x, uv.y, tint};
            };
            renderer.quad(
                _frame->texture,
                {corner(x.from, y.from, x.imageFrom, y.imageFrom), corner(x.to, y.from, x.imageTo, y.imageFrom),
                 corner(x.from, y.to, x.imageFrom, y.imageTo), corner(x.to, y.to, x.imageTo, y.imageTo)},
                _blend, _effect, _phase);
        }
    }
}

Own<Scale9Sprite> Scale9Sprite::create(std::string_view image, Rect capInsets) {
    auto frame = app().frames().image(image);
    return frame ? std::make_unique<Scale9Sprite>(std::move(frame), capInsets) : nullptr;
}

Scale9Sprite::Scale9Sprite(SpriteFramePtr frame, Rect capInsets) : Sprite(std::move(frame)), _insets(capInsets) {
    // Happens only here: without a frame, empty insets stay empty, and a frame given later is
    // stretched as a whole.
    if (_frame && (_insets.width <= 0 || _insets.height <= 0)) {
        const Size third{_frame->size.width / 3, _frame->size.height / 3};
        _insets = {third.width, third.height, third.width, third.height};
    }
}

// Goes round setFrame(), which would take over the new frame's size.
void Scale9Sprite::setFrameKeepingSize(SpriteFramePtr frame) { _frame = std::move(frame); }

void Scale9Sprite::draw(Renderer& renderer, const Affine& world, Color tint) {
    drawStretched(renderer, world, tint, _insets);
}

}
