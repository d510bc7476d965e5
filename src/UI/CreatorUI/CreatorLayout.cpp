/*
 * Arranges the visible children of a node in a row or a column, and can fit the node's size to
 * them. configure stores the settings and updateLayout applies them, measuring each child's box in
 * the parent's coordinates and shifting the child until its box meets a running edge. Nothing here
 * watches the children, so updateLayout has to be called again after they change.
 */
#include "src/UI/CreatorUI/CreatorLayout.h"

#include "src/Common/DataFile.h"

#include <algorithm>
#include <optional>

namespace ravo {

void CreatorLayout::configure(Fields& config) {
    _type = static_cast<int>(config.number("type", Vertical));
    _resize = static_cast<int>(config.number("resizeMode", Fixed));
    _direction = static_cast<int>(config.number("verticalDirection", TopToBottom));
    _spacing = config.number("spacingY");
    _top = config.number("paddingTop");
    _bottom = config.number("paddingBottom");
    _spacingX = config.number("spacingX");
    // Another type is reported but kept, and updateLayout then leaves the children where they are.
    if (_type < None || _type > Vertical)
        config.place().fault("type {} is not built: use 1, a row, or 2, a column", _type);
    config.ignore({"startAxis", "horizontalDirection", "paddingLeft", "paddingRight", "cellSize"});
}

namespace {
/// An embedded layout has no box of its own: its nodes' boxes together.
Rect boxOf(const Node& child) {
    if (!child.isNoStep()) return child.boundingBox();
    std::optional<Rect> all;
    for (const auto& node : child.children()) {
        const Rect box = node->boundingBox();
        // For the first box value_or gives the box itself, so the union starts from it and not
        // from the origin.
        const Vec2 low{std::min(box.x, all.value_or(box).x), std::min(box.y, all.value_or(box).y)};
        all = Rect{low.x, low.y, std::max(box.right(), all.value_or(box).right()) - low.x,
                   std::max(box.top(), all.value_or(box).top()) - low.y};
    }
    return child.toParent().bounds(all.value_or(Rect()));
}
}

void CreatorLayout::arrangeRow(Node& parent) const {
    float edge = 0;  // where the next child begins
    for (const auto& child : parent.children()) {
        if (!child->visible()) continue;
        const Rect box = boxOf(*child);
        // Moving by the distance between edge and box works for any anchor: a child at 50 whose
        // box begins at 20 goes to 30 when the edge is 0.
        child->setPosition({child->position().x + edge - box.x, child->position().y});
        edge += box.width + _spacingX;
    }
    // The loop adds a spacing after the last child too, which is taken off here. Without visible
    // children the width is held at 0.
    if (_resize == Container) parent.setSize({std::max(0.f, edge - _spacingX), parent.size().height});
}

void CreatorLayout::updateLayout() {
    Node& parent = _node ? *_node : node();
    if (_type == Horizontal) return arrangeRow(parent);
    if (_type != Vertical) return;
    std::vector<Node*> shown;
    // Two children of 40 with a spacing of 5 and paddings of 10 make 105.
    float height = _top + _bottom;
    for (const auto& child : parent.children()) {
        if (!child->visible()) continue;
        height += boxOf(*child).height + (shown.empty() ? 0 : _spacing);
        shown.push_back(child.get());
    }
    // The size must be set before the edge is worked out, since a column from the top starts at
    // the parent's height.
    if (_resize == Container) parent.setSize({parent.size().width, height});

    const bool down = _direction == TopToBottom;
    float edge = down ? parent.size().height - _top : _bottom;  // where the next child begins
    for (Node* child : shown) {
        const Rect box = boxOf(*child);
        const float bottom = down ? edge - box.height : edge;
        child->setPosition({child->position().x, child->position().y + bottom - box.y});
        // Going down, the edge is the next child's top, otherwise its bottom. At a height of 105
        // with a top padding of 10, the first child of 40 spans 55 to 95 and the second, after a
        // spacing of 5, 10 to 50.
        edge = down ? bottom - _spacing : bottom + box.height + _spacing;
    }
}

}
