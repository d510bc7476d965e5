#include "src/UI/CreatorUI/CreatorLayout.h"

#include "src/UI/CreatorUI/DataFile.h"

namespace ravo {

void CreatorLayout::configure(Fields& config) {
    _type = static_cast<int>(config.number("type", Vertical));
    _resize = static_cast<int>(config.number("resizeMode", Fixed));
    _direction = static_cast<int>(config.number("verticalDirection", TopToBottom));
    _spacing = config.number("spacingY");
    _top = config.number("paddingTop");
    _bottom = config.number("paddingBottom");
    if (_type != Vertical && _type != None) config.place().fault("type {} is not built: use 2, a column", _type);
    config.ignore({"startAxis", "horizontalDirection", "paddingLeft", "paddingRight", "spacingX", "cellSize"});
}

void CreatorLayout::updateLayout() {
    Node& parent = _node ? *_node : node();
    if (_type != Vertical) return;
    std::vector<Node*> shown;
    float height = _top + _bottom;
    for (const auto& child : parent.children()) {
        if (!child->visible()) continue;
        height += child->boundingBox().height + (shown.empty() ? 0 : _spacing);
        shown.push_back(child.get());
    }
    if (_resize == Container) parent.setSize({parent.size().width, height});

    const bool down = _direction == TopToBottom;
    float edge = down ? parent.size().height - _top : _bottom;  // where the next child begins
    for (Node* child : shown) {
        const Rect box = child->boundingBox();
        const float bottom = down ? edge - box.height : edge;
        child->setPosition({child->position().x, child->position().y + bottom - box.y});
        edge = down ? bottom - _spacing : bottom + box.height + _spacing;
    }
}

}
