/*
 * Helpers for scene nodes that accept a null pointer and then do nothing or answer with an empty
 * value. Positions are converted by way of world space; changes to a whole branch go through
 * forTree, except stopAllActions, which walks by itself because it can leave branches out. The
 * label helpers measure a text first and then set its scale or cut it, so they must be called
 * again when the text changes.
 */
#include "src/Common/Nodes.h"

#include "engine/App.h"
#include "engine/base/Utf8.h"
#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "src/Common/Fonts.h"

#include <numbers>

namespace ravo {

// ---- Where ----

Vec2 getWorldPos(const Node* node) {
    // A node's position is given in its parent's space, so the parent converts it, not the node
    // itself.
    return node && node->parent() ? node->parent()->worldPoint(node->position()) : Vec2{};
}

Vec2 getWorldPos(const Node* node, Vec2 pos) { return node ? node->worldPoint(pos) : Vec2{}; }

Vec2 toNodePos(const Node* myNode, const Node* referenceNode, Vec2 checkPos) {
    if (!myNode || !referenceNode || !referenceNode->parent()) return {};
    // `checkPos` is added after the conversion, so it is an offset in myNode's own units, not in
    // those of the reference node.
    return myNode->localPoint(getWorldPos(referenceNode)) + checkPos;
}

Vec2 getGlobalPosWithPoint(const Node* node, float anchorX, float anchorY) {
    return node ? node->worldPoint({anchorX * node->size().width, anchorY * node->size().height}) : Vec2{};
}

Size getSceneSize() { return app().view().size(); }
Vec2 getSceneCenterPos() { return getSceneSize().center(); }
Node& getNotificationNode() { return app().overlay(); }

// ---- Changing nodes ----

template <class F>
static void forTree(Node* node, const F& change) {
    if (!node) return;
    // The node is changed before its children, and the recursion goes down to the leaves.
    change(*node);
    for (const auto& child : node->children()) forTree(child.get(), change);
}

void changeParent(Node* node, Node* newParent, int zorder) {
    if (node && newParent) node->changeParent(*newParent, zorder);
}

void changeAnchor(Node* node, std::optional<float> x, std::optional<float> y) {
    if (!node) return;
    const Vec2 old = node->anchor(), now{x.value_or(old.x), y.value_or(old.y)};
    const Size size = node->size();
    node->setAnchor(now);
    // Moves the node by as much as the anchor moved inside its box: for a width of 200, x from 0
    // to 0.5 adds 100. The size is taken without scale or rotation.
    node->setPosition(node->position() + Vec2{size.width * (now.x - old.x), size.height * (now.y - old.y)});
}

void setEnableRecursiveCascading(Node* node, bool enable) {
    forTree(node, [=](Node& each) { each.setCascades(enable, enable); });
}

void tintNode(Node* node, uint8_t r, uint8_t g, uint8_t b) {
    forTree(node, [=](Node& each) { each.setColor({r, g, b, 255}); });
}

void dimNode(Node* node, bool dim) {
    // Dimming multiplies nothing: it replaces the colour, and undoing it sets the default one. A
    // tint set before is lost.
    if (node) node->setColor(dim ? Color{115, 115, 115, 255} : Color{});
}

void stopAllActions(Node* node) {
    if (!node) return;
    // The mark is tested on children only, so the node passed in is stopped even if it carries
    // "ignore" itself.
    node->stopActions();
    for (const auto& child : node->children())
        if (child->mark("stopTag").asText() != "ignore") stopAllActions(child.get());
}

// ---- Images ----

void updateSpriteWithFile(Sprite* sprite, std::string_view image) {
    if (!sprite || image.empty()) return;
    auto frame = app().frames().image(image);
    // An image that can't be loaded leaves the old one in place.
    if (!frame) return;
    if (auto* stretched = dynamic_cast<Scale9Sprite*>(sprite))
        stretched->setFrameKeepingSize(std::move(frame));
    else
        sprite->setFrame(std::move(frame));
}

BtnFlash addBtnFlash(Node* btn, std::string_view btnPic, std::string_view flashPic) {
    if (!btn || btnPic.empty() || flashPic.empty()) return {};
    auto shape = Sprite::create(btnPic), light = Sprite::create(flashPic);
    // Both images must exist before anything is attached, so a failure leaves the button as it
    // was.
    if (!shape || !light) return {};
    // Plain pointers, taken before the sprites are moved into the clip node, which owns them from
    // then on. They are valid only as long as it keeps them.
    const BtnFlash made{light.get(), shape.get()};
    const Vec2 start{0, btn->size().height / 2};
    shape->setPosition(shape->size().center());
    auto* clip = btn->addChild(std::make_unique<ClipNode>());
    clip->setStencil(std::move(shape), 0.95f);
    light->setBlend(Blend::Additive);
    // Anchored at its right edge and placed at x = 0, the light starts just outside the button's
    // left side.
    light->setAnchor({1, 0.5f});
    light->setPosition(start);
    // One round is 2 s of moving, 4 s of waiting and a jump back to the start. The 1000 units are
    // fixed, so a wider button wouldn't be crossed entirely.
    clip->addChild(std::move(light))
        ->run(action::forever(action::sequence(action::moveBy(2, {1000, 0}), action::wait(4), action::place(start))));
    return made;
}

Own<DrawNode> drawNodeRoundRect(Rect rect, float borderWidth, float radius, Color color, Color fill) {
    constexpr int kSegments = 100;  // of each corner
    // In the order in which the outline runs: top left, top right, bottom right, bottom left. The
    // arcs below depend on it.
    const Vec2 corners[] = {{rect.x + radius, rect.top() - radius},
                            {rect.right() - radius, rect.top() - radius},
                            {rect.right() - radius, rect.y + radius},
                            {rect.x + radius, rect.y + radius}};
    std::vector<Vec2> points;
    float start = std::numbers::pi_v<float>;  // clockwise from the left edge
    for (const Vec2 middle : corners) {
        // Both ends of each arc are included, which gives 101 points a corner; the straight sides
        // arise between the end of one arc and the start of the next. For a rect at (0, 0) of 100
        // by 50 with radius 10, the first arc goes from (0, 40) to (10, 50) and the second begins
        // at (90, 50).
        for (int i = 0; i <= kSegments; ++i) {
            const float angle = start - static_cast<float>(i) * std::numbers::pi_v<float> / 2 / kSegments;
            points.push_back(middle + Vec2{std::cos(angle), std::sin(angle)} * radius);
        }
        start -= std::numbers::pi_v<float> / 2;
    }
    auto drawn = std::make_unique<DrawNode>();
    drawn->polygon(std::move(points), fill, borderWidth, color);
    return drawn;
}

// ---- Labels ----

float shrinkLabel(Node* label, float maxWidth, float maxScale) {
    if (!label || maxWidth <= 0) return 0;
    // With room for 150, a label 300 wide gets 0.5, and one 100 wide would get 1.5 but is held to
    // `maxScale`. An empty label takes `maxScale`, which avoids a division by zero.
    const float width = label->size().width, scale = width > 0 ? std::min(maxWidth / width, maxScale) : maxScale;
    label->setScale(scale);
    return scale;
}

void adjustLabelByWidth(Node* label, float maxWidth, float maxScaleX, float maxScaleY) {
    if (!label || maxWidth <= 0) return;
    const Vec2 scale = label->scale();
    const float width = label->size().width * scale.x;
    // Nothing to do when the text fits exactly, or fits and is already at the largest scale or
    // above.
    if (width <= maxWidth && (width == maxWidth || scale.x >= maxScaleX)) return;
    const Vec2 fitting = scale * (maxWidth / width);
    // Example with a limit of 150 and a largest scale of 1: a label of size 200 at 0.5 is 100 wide
    // and grows to 0.75. One of size 100 at 0.5 would reach 1.5, so it gets the largest scale. The
    // width test comes first because `fitting` is no usable number for a width of 0.
    const bool most = width <= 0 || fitting.x > maxScaleX;
    label->setScale(most ? Vec2{maxScaleX, maxScaleY > 0 ? maxScaleY : maxScaleX} : fitting);
}

void setLabelWithMaxWidth(Label* label, std::string_view text, float maxWidth, float strMaxWidth) {
    constexpr size_t kShortest = 11;  // bytes; less than that says nothing
    if (!label) return;
    label->setText(text);
    if (label->size().width <= maxWidth) return;
    size_t fits = 0;
    for (size_t end = 0; end < text.size();) {
        // Moves `end` behind the next whole character, so the cut can't fall inside a multi-byte
        // one.
        utf8::next(text, end);
        if (end < kShortest) continue;
        label->setText(text.substr(0, end));
        // Measured without the dots, so the finished text may be wider than `strMaxWidth` by their
        // width. If even the first piece tried is too wide, `fits` stays 0 and only "..." remains.
        if (label->size().width > strMaxWidth) break;
        fits = end;
    }
    label->setText(std::string(text.substr(0, fits)) + "...");
}

void setSpeicalLabelScale(Label* label, double value, float maxWidth, float maxScale) {
    if (!label) return;
    label->setText(COIN_PARSER(value));
    // The number is set only to be measured; the text is emptied afterwards and the scale stays.
    // With a `maxWidth` of 0 or less the scale doesn't change.
    shrinkLabel(label, maxWidth, maxScale > 0 ? maxScale : label->scale().x);
    label->setText({});
}

}
