/*
 * Keeps a node placed, and if asked stretched, relative to its parent's box. update compares that
 * box with the one of the last alignment and calls align when they differ; updateSize aligns at
 * once and stores a size that parentBox from then on prefers to the parent's own.
 */
#include "src/UI/CreatorUI/CreatorWidget.h"

#include "engine/App.h"
#include "engine/render/View.h"
#include "src/Common/DataFile.h"

namespace ravo {

void CreatorWidget::configure(Fields& config) {
    _x = {config.numberIfAny("left"), config.numberIfAny("right"), config.numberIfAny("horizontalCenter")};
    _y = {config.numberIfAny("bottom"), config.numberIfAny("top"), config.numberIfAny("verticalCenter")};
}

void CreatorWidget::updateSize(Size parent) {
    _given = parent;
    align();
}

void CreatorWidget::update(double) {
    if ((_x.set() || _y.set()) && parentBox() != _aligned) align();
}

Rect CreatorWidget::parentBox() const {
    Vec2 at;  // the parent's origin, seen from the node; the holder of an embedded layout is no parent
    const Node* parent = node().parent();
    for (; parent && parent->isNoStep(); parent = parent->parent()) at = at - parent->position();
    const Size own = parent ? parent->size() : Size();
    const Size size = _given != Size() ? _given : own != Size() ? own : app().view().size();
    // Tests the parent's own size, not a given one: in a sizeless parent an 800 by 600 box starts
    // at (-400, -300) either way.
    if (own == Size()) at = at - size.center();
    return {at.x, at.y, size.width, size.height};
}

void CreatorWidget::align() {
    if (!node().parent()) return;
    _aligned = parentBox();
    const auto distance = [](float value, float whole) { return value > 0 && value < 1 ? value * whole : value; };
    const auto stretched = [&](const Axis& axis, float whole, float scale, float old) {
        if (!axis.low || !axis.high || scale == 0) return old;
        // Left 20 and right 30 in a width of 500 leave 450, which at scale 2 takes a node width of
        // 225.
        return std::max(0.f, (whole - distance(*axis.low, whole) - distance(*axis.high, whole)) / std::abs(scale));
    };
    const Size size{stretched(_x, _aligned.width, node().scale().x, node().size().width),
                    stretched(_y, _aligned.height, node().scale().y, node().size().height)};
    if (size != node().size()) node().setSize(size);

    // How far the node's box, as it stands now, is from where it should be.
    const auto off = [&](const Axis& axis, float from, float whole, float low, float length) {
        // Low wins over high, and high over centre. With both edges set the low one is enough
        // here, as the length was chosen from both.
        if (axis.low) return from + distance(*axis.low, whole) - low;
        if (axis.high) return from + whole - distance(*axis.high, whole) - (low + length);
        if (axis.center) return from + whole / 2 + distance(*axis.center, whole) - (low + length / 2);
        return 0.f;
    };
    // Taken after setSize, which moves the edges.
    const Rect box = node().boundingBox();
    node().setPosition(node().position() + Vec2{off(_x, _aligned.x, _aligned.width, box.x, box.width),
                                                off(_y, _aligned.y, _aligned.height, box.y, box.height)});
}

}
