#pragma once
// Points, boxes, colours. Origin lower left, y up; degrees turn clockwise, as in the layout editor.

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace ravo {

struct Vec2 {
    float x = 0, y = 0;
    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator*(float f) const { return {x * f, y * f}; }
    bool operator==(const Vec2&) const = default;
    float length() const { return std::hypot(x, y); }
};

struct Size {
    float width = 0, height = 0;
    bool operator==(const Size&) const = default;
    Vec2 center() const { return {width / 2, height / 2}; }
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Rect&) const = default;
    float right() const { return x + width; }
    float top() const { return y + height; }
    Vec2 center() const { return {x + width / 2, y + height / 2}; }
    bool contains(Vec2 p) const { return p.x >= x && p.x < right() && p.y >= y && p.y < top(); }
};

struct Color {
    uint8_t r = 255, g = 255, b = 255, a = 255;
    bool operator==(const Color&) const = default;
    /// One tint over another: white leaves the other as it is.
    Color operator*(Color o) const {
        if (o == Color{}) return *this;
        const auto mix = [](uint32_t x, uint32_t y) {
            const uint32_t product = x * y + 128;
            return static_cast<uint8_t>((product + (product >> 8)) >> 8);  // rounded x * y / 255
        };
        return {mix(r, o.r), mix(g, o.g), mix(b, o.b), mix(a, o.a)};
    }
};

/// x' = a x + c y + tx, y' = b x + d y + ty.
struct Affine {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
    bool operator==(const Affine&) const = default;
    Vec2 apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    /// First `inner`, then this.
    Affine operator*(const Affine& inner) const {
        return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
                b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    /// A transform that flattens everything has no inverse: the answer then maps every point to the origin.
    Affine inverse() const {
        const float det = a * d - b * c;
        if (det == 0 || !std::isfinite(det)) return {0, 0, 0, 0, 0, 0};
        const float i = 1 / det;
        return {d * i, -b * i, -c * i, a * i, (c * ty - d * tx) * i, (b * tx - a * ty) * i};
    }
    Rect bounds(const Rect& r) const {
        const Vec2 p[4] = {apply({r.x, r.y}), apply({r.right(), r.y}), apply({r.x, r.top()}),
                           apply({r.right(), r.top()})};
        const float left = std::min({p[0].x, p[1].x, p[2].x, p[3].x});
        const float right = std::max({p[0].x, p[1].x, p[2].x, p[3].x});
        const float bottom = std::min({p[0].y, p[1].y, p[2].y, p[3].y});
        const float top = std::max({p[0].y, p[1].y, p[2].y, p[3].y});
        return {left, bottom, right - left, top - bottom};
    }
};

}
