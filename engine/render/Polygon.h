#pragma once
#include "engine/render/Renderer.h"

#include <vector>

namespace ravo {

struct Mesh {
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;
};

/// A convex polygon whose edges fade out over one pixel. Points in world space, in either order; `pixel` is the length
/// of a pixel there.
Mesh softPolygon(std::vector<Vec2> points, Color fill, float border, Color borderColor, float pixel);

}
