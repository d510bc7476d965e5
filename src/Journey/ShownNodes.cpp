/*
 * Searches the running scene and the overlay for what is visible. Paths are tried in the overlay
 * first, as it lies on top, while texts are gathered from the scene first to keep the drawing
 * order. The scene may be null, the overlay is always searched.
 */
#include "src/Journey/ShownNodes.h"

#include "engine/App.h"
#include "engine/scene/Label.h"
#include "engine/scene/Scene.h"

#include <algorithm>

namespace ravo {

namespace {

// Goes depth first. A node that matches the first name but has no shown node at the rest of the
// path does not end the search: it goes on among that node's children, then its lower siblings.
Node* findBelow(const Node& node, std::string_view first, std::string_view rest) {
    // Later children lie on top: of two dialogs of one name the player sees the upper one.
    const auto& children = node.children();
    for (size_t i = children.size(); i-- > 0;) {
        Node& child = *children[i];
        if (!child.visible()) continue;
        if (child.name() == first) {
            Node* found = rest.empty() ? &child : child.item(rest);
            // The rest of the path is resolved without this loop's visibility check, so the node
            // found is tested itself.
            if (found && found->shown()) return found;
        }
        if (Node* found = findBelow(child, first, rest)) return found;
    }
    return nullptr;
}

void collectTexts(const Node& node, std::vector<std::string>& texts) {
    // Leaving here skips the children too, so texts below a fully transparent node do not count.
    if (!node.visible() || node.opacity() == 0) return;
    if (const auto* label = dynamic_cast<const Label*>(&node); label && !label->text().empty())
        texts.push_back(label->text());
    for (const auto& child : node.children()) collectTexts(*child, texts);
}

}

Node* findShown(const std::string& path) {
    const auto dot = path.find('.');
    const std::string_view first = std::string_view(path).substr(0, dot);
    // For "shop.buy.label" the first name is "shop" and the rest "buy.label"; without a dot the
    // rest is empty and the first match itself is meant.
    const std::string_view rest =
        dot == std::string::npos ? std::string_view() : std::string_view(path).substr(dot + 1);
    if (Node* found = findBelow(app().overlay(), first, rest)) return found;
    return app().scene() ? findBelow(*app().scene(), first, rest) : nullptr;
}

std::vector<std::string> shownTexts() {
    std::vector<std::string> texts;
    if (app().scene()) collectTexts(*app().scene(), texts);
    collectTexts(app().overlay(), texts);
    return texts;
}

bool textShows(const std::string& part) {
    // Any part of a text is enough. An empty part matches as soon as one text shows.
    return std::ranges::any_of(shownTexts(),
                               [&](const std::string& text) { return text.find(part) != std::string::npos; });
}

}
