/*
 * Scales and places nodes so that they fit a width, a box or a grid. A row is laid out in
 * adaptForElementList, which measures the visible nodes, picks one scale for them and sets them
 * side by side around a middle; adaptChildrenHorizontally just hands it a node's children. Nodes
 * are changed in place and nothing is remembered between calls.
 */
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo::libUI {

void adjustLabelByWidth(Node* label, float maxWidth, float scale, float scaleY) {
    const float fitting = shrinkLabel(label, maxWidth, scale);
    // The height keeps its ratio to the width: with scale 1, scaleY 0.8 and a fitting scale of
    // 0.5, the label gets {0.5, 0.4}. Here scale is a divisor, so it must not be 0.
    if (label && scaleY > 0) label->setScale({fitting, fitting * scaleY / scale});
}

void shrinkImage(Node* image, Size box) {
    if (!image) return;
    const Size size = image->size();
    if (size.width <= 0 || size.height <= 0) return;
    // The 1 in the list keeps small images from growing. An image of 200 x 50 in a box of 100 x
    // 100 gets min(1, 0.5, 2) = 0.5.
    image->setScale(std::min({1.0f, box.width / size.width, box.height / size.height}));
}

float adaptForElementList(const std::vector<Node*>& nodes, const Row& row) {
    std::vector<Node*> shown;
    for (Node* each : nodes)
        if (each && each->visible()) shown.push_back(each);
    if (shown.empty()) return row.scale;
    const auto widthOf = [&](const Node& node) { return node.size().width * (row.ownScales ? node.scale().x : 1); };
    float width = row.gap * static_cast<float>(shown.size() - 1);
    for (const Node* each : shown) width += widthOf(*each);
    // Gaps shrink along with the nodes: two nodes of 100 with a gap of 20 take 220, so a maxWidth
    // of 110 gives 0.5, unless row.scale is smaller still. A maxWidth of 0 or less means no limit.
    const float scale = row.maxWidth > 0 && width > 0 ? std::min(row.scale, row.maxWidth / width) : row.scale;

    const Node* parent = shown.front()->parent();
    // The middle is an offset from the centre of the first shown node's parent, so the nodes are
    // expected to share that parent.
    float left = (parent ? parent->size().width / 2 : 0) + row.middle - width * scale / 2;
    for (Node* each : shown) {
        const float own = widthOf(*each) * scale;
        each->setScale(row.ownScales ? each->scale() * scale : Vec2{scale, scale});
        each->setPosition({left + own * each->anchor().x, each->position().y});
        left += own + row.gap * scale;
    }
    return scale;
}

static std::vector<Node*> childrenOf(const Node& node) {
    std::vector<Node*> children;
    for (const auto& each : node.children()) children.push_back(each.get());
    return children;
}

float adaptChildrenHorizontally(Node* node, const Row& row) {
    return node ? adaptForElementList(childrenOf(*node), row) : row.scale;
}

void adaptNodeListFixedGapHorizontally(const std::vector<Node*>& nodes, float gap) {
    const Node* before = nullptr;
    for (Node* each : nodes) {
        if (!each || !each->visible()) continue;
        // Moves the node by what its left edge lacks to the wanted gap. The box of the one before
        // is read after its own move, so shifts add up along the row; the first visible node stays
        // put.
        if (before)
            each->setPosition(
                {each->position().x + before->boundingBox().right() + gap - each->boundingBox().x, each->position().y});
        before = each;
    }
}

void setOtherNodePos(Node* node, const std::vector<int>& perRow, Vec2 distance) {
    if (!node) return;
    const std::vector<Node*> nodes = childrenOf(*node);
    size_t next = 0;
    for (size_t row = 0; row < perRow.size(); ++row) {
        // Centres the rows on the node's origin, the first one on top: three rows at a distance of
        // 50 lie at 50, 0 and -50. Children beyond the sum of perRow keep their place.
        const float up = (static_cast<float>(perRow.size() - 1) / 2 - static_cast<float>(row)) * distance.y;
        for (int i = 0; i < perRow[row] && next < nodes.size(); ++i)
            nodes[next++]->setPosition(
                {(static_cast<float>(i) - static_cast<float>(perRow[row] - 1) / 2) * distance.x, up});
    }
}

}
