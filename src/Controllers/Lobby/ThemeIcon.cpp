/*
 * Puts a slot's picture card under the given node in place of the earlier one. The old card goes
 * first, so when false comes back for a missing card or picture the node is left without one.
 */
#include "src/Controllers/Lobby/ThemeIcon.h"

#include "src/Model/Themes.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo::libUI {

bool updateThemeIconByType(const ThemeIcon& icon) {
    if (!icon.node) return false;
    removeNode(icon.node->childByName("theme_icon"));
    const ThemeRow& row = themeRow(icon.themeId);
    Own<Node> card = row.card.empty() ? nullptr : createCreatorNode("lobby/ui/theme_icon");
    if (!card) return false;
    auto& picture = nodeAt<Sprite>(*card, "root.picture");
    if (!picture.setImage(row.picture())) return false;

    auto& name = nodeAt<Label>(*card, "root.label_name");
    name.setVisible(icon.withName);
    name.setText(row.name);
    const Size size = nodeAt(*card, "root.frame").size();
    shrinkLabel(&name, size.width * 0.8f, 1);
    // Only ever shrinks: a frame of 200 x 400 in a box of 100 x 100 gets 0.25, the smaller ratio.
    // Without a box width the size stays.
    if (icon.box.width > 0)
        card->setScale(std::min({1.0f, icon.box.width / size.width, icon.box.height / size.height}));
    icon.node->addChild(std::move(card));
    return true;
}

}
