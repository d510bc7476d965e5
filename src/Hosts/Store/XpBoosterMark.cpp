/*
 * Hangs a small countdown tag on a level bar and updates it once a second from the store's
 * remaining booster time, hiding it when none is left.
 */
#include "src/Hosts/Store/XpBoosterMark.h"

#include "engine/scene/Action.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/UI/CountDown.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/libUI.h"

namespace ravo {

void addXpBoosterMark(Node* level) {
    constexpr float kScale = 0.85f, kTextWidth = 144;
    if (!level) return;
    Node* mark = level->addChild(Node::create());
    mark->setName("xp_booster_mark");
    mark->setPosition({level->size().width / 2 + 12, 2});  // below the bar
    mark->setScale(kScale);

    const auto refresh = [mark] {
        const double left = StoreControl::getInstance().getXpBoosterLeftTime();
        mark->setVisible(left > 0);
        if (!mark->visible()) return;
        // The tag's layout is built at the first refresh that finds time left, and later ones
        // reuse it.
        if (mark->children().empty()) CreatorUITools::getInstance().createUi("lobby/ui/card_tag", *mark);
        ctorUIComponent<LanguageLabel>(&nodeAt(*mark, "label"))
            .setOriginMaxWidth(kTextWidth)
            .setStringConfig({.string_base = "2X XP " + clockText(left)});
    };
    refresh();
    // The action runs on the mark that its callback captures, so the two end together.
    mark->run(action::forever(action::sequence(action::wait(1), action::call(refresh))));
}

}
