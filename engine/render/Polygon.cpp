/*
 * Builds a filled polygon, with or without a border, whose edges fade over about a pixel.
 * `softPolygon` repeats the outline as rings, moved in or out along the ways from `outwards`. The
 * innermost ring is filled, and the gaps between rings become bands of triangles.
 */
#include "engine/render/Polygon.h"

namespace ravo {

namespace {

float cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

/// For each corner the way outwards that moves both its edges by one.
std::vector<Vec2> outwards(const std::vector<Vec2>& points) {
    const size_t count = points.size();
    float area = 0;
    for (size_t i = 0; i < count; ++i) area += cross(points[i], points[(i + 1) % count]);
    // The sum is twice the signed area. Its sign tells which way round the corners run, and so on
    // which side of an edge the outside lies.
    const float side = area > 0 ? 1.f : -1.f;
    const auto normal = [&](size_t from, size_t to) {
        const Vec2 along = points[to] - points[from];
        return Vec2{along.y, -along.x} * (side / along.length());
    };
    std::vector<Vec2> ways(count);
    for (size_t i = 0; i < count; ++i) {
        const Vec2 a = normal((i + count - 1) % count, i), b = normal(i, (i + 1) % count);
        const float spread = 1 + a.x * b.x + a.y * b.y;
        // At a right angle the normals (0, -1) and (1, 0) give spread 1 and the way (1, -1), which
        // moves both edges by one.
        ways[i] = (a + b) * (1 / std::max(spread, 0.25f));  // a needle's point would reach out for ever
    }
    return ways;
}

}

Mesh softPolygon(std::vector<Vec2> points, Color fill, float border, Color borderColor, float pixel) {
    // Two neighbours in one place would make an edge of length 0, by which `outwards` divides.
    const auto same = [&](Vec2 a, Vec2 b) { return (a - b).length() < pixel / 1000; };
    points.erase(std::unique(points.begin(), points.end(), same), points.end());
    while (points.size() > 1 && same(points.front(), points.back())) points.pop_back();
    if (points.size() < 3) return {};

    // Rings of one colour each, from the inside out; between them colours blend.
    struct Ring {
        float out;
        Color color;
    };
    std::vector<Ring> rings;
    const float soft = pixel / 2;
    if (border > 0) {
        // A border thinner than a pixel is drawn a pixel wide but paler: at a quarter of a pixel
        // alpha 200 becomes 50.
        if (border < pixel) borderColor.a = uint8_t(borderColor.a * border / pixel);
        const float half = std::max(border, pixel) / 2;
        // Border 4 and pixel 1 give rings at -2.5, -1.5, 1.5 and 2.5.
        rings = {
            {-half - soft, fill}, {-half + soft, borderColor}, {half - soft, borderColor}, {half + soft, borderColor}};
    } else {
        rings = {{-soft, fill}, {soft, fill}};
    }
    rings.back().color.a = 0;

    Mesh mesh;
    const std::vector<Vec2> ways = outwards(points);
    const auto count = uint16_t(points.size());
    for (const Ring& ring : rings)
        for (size_t i = 0; i < points.size(); ++i) {
            const Vec2 at = points[i] + ways[i] * ring.out;
            mesh.vertices.push_back({at.x, at.y, 0, 0, ring.color});
        }
    // A fan from corner 0 fills the innermost ring, which suits a convex outline.
    for (uint16_t i = 2; i < count; ++i) mesh.indices.insert(mesh.indices.end(), {0, uint16_t(i - 1), i});
    for (size_t ring = 1; ring < rings.size(); ++ring)
        for (uint16_t i = 0; i < count; ++i) {
            const auto outer = uint16_t(ring * count), inner = uint16_t(outer - count),
                       next = uint16_t((i + 1) % count);
            // With 4 corners, ring 1 and i = 3 this gives 3, 7, 0 and 0, 7, 4, which closes the
            // band.
            for (const int corner : {inner + i, outer + i, inner + next, inner + next, outer + i, outer + next})
                mesh.indices.push_back(uint16_t(corner));
        }
    return mesh;
}

}
