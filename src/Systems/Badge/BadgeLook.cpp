/*
 * Draws badge tiers, icons, progress and pick counts onto nodes that the callers own, with the
 * data taken from the badge catalogue.
 */
#include "src/Systems/Badge/BadgeLook.h"

#include "engine/render/Texture.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "src/Systems/Badge/BadgeController.h"

namespace ravo::badgeLook {

void showOnlyChild(Node& parent, int position) {
    int at = 0;
    // The counter is raised before it is compared, so 1 is the first child and 0 hides them all.
    for (const Own<Node>& child : parent.children()) child->setVisible(++at == position);
}

void showTier(Node& frames, int tier) {
    for (int k = 1; k <= BadgeConfig::totalType; ++k)
        for (const std::string part : {"frame", "bg"}) nodeAt(frames, part + std::to_string(k)).setVisible(k == tier);
}

bool showTaskIcon(Node& sprite, int theme, int task) {
    BadgeCatalogue& catalogue = badges().catalogue();
    const BadgeTask* entry = catalogue.find(theme, task);
    if (!entry) return false;
    catalogue.preloadTaskPlist(theme, task);
    catalogue.preloadTaskSymbolPlist(theme);
    // The first character is dropped, so the icon's name must not be empty. The folders are then
    // tried in order, the bare name last, and the first frame found wins.
    const std::string name = entry->getTaskIcon().substr(1);
    for (const std::string& folder : {catalogue.getSymbolPath(), catalogue.getOtherIconPath(), std::string()})
        if (SpriteFramePtr frame = app().frames().find(folder + name)) {
            dynamic_cast<Sprite&>(sprite).setFrame(std::move(frame));
            return true;
        }
    return false;
}

void showProgress(Node& bar, Node& label, int earned) {
    // 3 of 6 badges give 50 percent.
    nodeAt<ProgressBar>(bar, "bar").setPercentage(100.0f * earned / BadgeConfig::totalCount);
    dynamic_cast<Label&>(label).setText(std::to_string(earned) + "/" + std::to_string(BadgeConfig::totalCount));
}

// Only more than one takes the plural: 1 gives x_pick, 2 gives x_picks.
LanguageText pickCount(double picks) { return {picks > 1 ? "ZORLEX_VAULT.x_picks" : "ZORLEX_VAULT.x_pick", {picks}}; }

}
