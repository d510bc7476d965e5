/*
 * Picks a layout by the window's orientation, so "x" becomes "x_v" in portrait and "x_h"
 * otherwise, and applies language overrides after building, since they act on the built nodes.
 */
#include "src/Systems/DailyBonus/BonusLayouts.h"

#include "engine/render/View.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/Language/LanguageController.h"

namespace ravo {

std::string orientedLayout(std::string_view pair) {
    return std::string(pair) + (app().view().portrait() ? "_v" : "_h");
}

void buildLocalized(const std::string& layout, Node& node) {
    CreatorUITools::getInstance().createUi(layout, node);
    LanguageController::getInstance().updateLanguageByLayout(node, layout);
}

}
