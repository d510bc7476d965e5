/*
 * Applies optional looks to nodes found by name, and switches a rank between medal and text.
 * Whatever a style leaves out keeps its present value, so styles can be laid over a finished
 * layout one after another.
 */
#include "src/Systems/BaseRank/RankConfig.h"

#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr float kDividerWidth = 837;
constexpr int kMedals = 3;

/// A stretched image keeps its size.
void changeImage(Sprite& sprite, const std::string& image) {
    const Size size = sprite.size();
    sprite.setImage(image);
    if (dynamic_cast<Scale9Sprite*>(&sprite)) sprite.setSize(size);
}

}

void applyStyle(Node* node, const NodeStyle& style) {
    if (!node) return;
    node->setPosition({style.posX.value_or(node->position().x), style.posY.value_or(node->position().y)});
    if (style.scaleX) node->setScale(*style.scaleX);
    auto* sprite = dynamic_cast<Sprite*>(node);
    // When both are given, the sheet frame is set last and wins.
    if (sprite && !style.texture.empty()) changeImage(*sprite, style.texture);
    if (sprite && !style.sprite.empty()) changeImage(*sprite, "#" + style.sprite);
}

void restyleNodes(Node& parent, const NodeStyles& styles) {
    for (const auto& [name, style] : styles) applyStyle(parent.item(name), style);
    // The width check avoids dividing by zero. A divider 418.5 wide gets an x scale of 2.
    if (Node* divider = parent.item("split_sp"); divider && divider->size().width > 0)
        divider->setScale({kDividerWidth / divider->size().width, divider->scale().y});
}

void showRank(Node& parent, int rank, const std::string& text) {
    // Rank 2 shows only the second medal, and rank 7 shows only the label.
    for (int medal = 1; medal <= kMedals; ++medal)
        libUI::setNodeVisible(parent.item("rank_sp_" + std::to_string(medal)), medal == rank);
    if (auto* label = parent.item<Label>("rank_label")) {
        label->setText(text);
        label->setVisible(rank > kMedals);
    }
}

}
