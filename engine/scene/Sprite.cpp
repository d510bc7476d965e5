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
    setSize(_frame ? _frame->size : Size{});
}

void Sprite::draw(Renderer& renderer, const Affine& world, Color tint) { drawStretched(renderer, world, tint, {}); }

namespace {

/// One axis of a stretched image: where the image's cuts come to lie in the node.
struct Cuts {
    std::array<float, 4> image, node;
    int count;

    Cuts(float imageLength, float nodeLength, float before, float middle) {
        if (middle <= 0) {
            count = 2;
            image = {0, imageLength};
            node = {0, nodeLength};
            return;
        }
        const float after = std::max(0.f, imageLength - before - middle);
        // Too short for both borders: they share the length.
        const float squeeze = std::min(1.f, nodeLength / std::max(before + after, 1e-6f));
        count = 4;
        image = {0, before, imageLength - after, imageLength};
        node = {0, before * squeeze, nodeLength - after * squeeze, nodeLength};
    }

    /// The image's point that shows at a point of the node.
    float at(float point) const {
        int i = 0;
        while (i + 2 < count && point > node[i + 1]) ++i;
        const float length = node[i + 1] - node[i];
        return length > 0 ? image[i] + (image[i + 1] - image[i]) * (point - node[i]) / length : image[i];
    }
};

}

void Sprite::drawStretched(Renderer& renderer, const Affine& world, Color tint, const Rect& insets,
                           const Rect& shown) const {
    if (!_frame) return;
    const Size full = _frame->size, size = this->size();
    const Cuts across(full.width, size.width, insets.x, insets.width);
    const Cuts up(full.height, size.height, full.height - insets.y - insets.height, insets.height);

    // The sheet holds only the trimmed image; around it there is nothing to draw.
    const Rect& pixels = _frame->pixels;
    const Size trimmed = _frame->rotated ? Size{pixels.height, pixels.width} : Size{pixels.width, pixels.height};
    const Vec2 low{(full.width - trimmed.width) / 2 + _frame->offset.x,
                   (full.height - trimmed.height) / 2 + _frame->offset.y};
    const Vec2 high{low.x + trimmed.width, low.y + trimmed.height};
    const Rect part{shown.x * size.width, shown.y * size.height, shown.width * size.width, shown.height * size.height};

    struct Span {
        float from, to, imageFrom, imageTo;
    };
    const auto span = [](const Cuts& cuts, int i, float imageLow, float imageHigh, float low, float high) {
        Span s{cuts.node[i], cuts.node[i + 1], cuts.image[i], cuts.image[i + 1]};
        const float stretch = s.imageTo > s.imageFrom ? (s.to - s.from) / (s.imageTo - s.imageFrom) : 0;
        const auto cut = [&](float& node, float& image, float nodeEnd, float imageEnd, bool lower) {
            if (lower ? image < imageEnd : image > imageEnd) {
                node += (imageEnd - image) * stretch;
                image = imageEnd;
            }
            if (lower ? node < nodeEnd : node > nodeEnd) {
                if (stretch > 0) image += (nodeEnd - node) / stretch;
                node = nodeEnd;
            }
        };
        cut(s.from, s.imageFrom, low, imageLow, true);
        cut(s.to, s.imageTo, high, imageHigh, false);
        return s;
    };

    for (int row = 0; row + 1 < up.count; ++row) {
        const Span y = span(up, row, low.y, high.y, part.y, part.top());
        if (y.to <= y.from) continue;
        for (int column = 0; column + 1 < across.count; ++column) {
            const Span x = span(across, column, low.x, high.x, part.x, part.right());
            if (x.to <= x.from) continue;
            Vertex corners[4];
            for (int i = 0; i < 4; ++i) {
                const Vec2 at = world.apply({i & 1 ? x.to : x.from, i & 2 ? y.to : y.from});
                const Vec2 image{(i & 1) != _flipX ? x.imageTo : x.imageFrom,
                                 (i & 2 ? 1 : 0) != _flipY ? y.imageTo : y.imageFrom};
                const Vec2 uv = _frame->uv(image);
                corners[i] = {at.x, at.y, uv.x, uv.y, tint};
            }
            renderer.quad(_frame->texture, corners, _blend, _effect, _phase);
        }
    }
}

Own<Scale9Sprite> Scale9Sprite::create(std::string_view image, Rect capInsets) {
    auto frame = app().frames().image(image);
    return frame ? std::make_unique<Scale9Sprite>(std::move(frame), capInsets) : nullptr;
}

Scale9Sprite::Scale9Sprite(SpriteFramePtr frame, Rect capInsets) : Sprite(std::move(frame)), _insets(capInsets) {
    if (_frame && (_insets.width <= 0 || _insets.height <= 0)) {
        const Size third{_frame->size.width / 3, _frame->size.height / 3};
        _insets = {third.width, third.height, third.width, third.height};
    }
}

void Scale9Sprite::setFrameKeepingSize(SpriteFramePtr frame) { _frame = std::move(frame); }

void Scale9Sprite::draw(Renderer& renderer, const Affine& world, Color tint) {
    drawStretched(renderer, world, tint, _insets);
}

}
