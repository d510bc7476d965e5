#include "src/Systems/DailyBonus/BonusDialog.h"

#include "src/Systems/DailyBonus/FreeBonusPage.h"

#include <algorithm>

namespace ravo {

namespace {

using MakeBonusPage = Own<Node> (*)(CreatorNode& frame);

/// In the order of the layout's tabs. A tab without a page is hidden.
constexpr MakeBonusPage kBonusPages[] = {
    [](CreatorNode& frame) -> Own<Node> { return std::make_unique<FreeBonusPage>(frame); },
};
constexpr size_t kBonusTabs = 2;

std::string bonusTabPath(size_t tab) { return "root.tab" + std::to_string(tab); }

}

BonusDialog::BonusDialog(const Value& data) : CreatorNode("free_bonus/ui/bonus_frame"), _firstTab(data["tab"].asInt()) {
    zorderCount = DIALOG_ORDER::FRAME;
}

void BonusDialog::loadControls() {
    for (size_t tab = 1; tab <= kBonusTabs; ++tab) {
        at(bonusTabPath(tab)).setVisible(tab <= std::size(kBonusPages));
        onTap(bonusTabPath(tab), [this, tab] { showTab(tab); });
    }
    showTab(static_cast<size_t>(std::clamp<int64_t>(_firstTab, 1, std::ssize(kBonusPages))));
}

void BonusDialog::showTab(size_t tab) {
    for (size_t each = 1; each <= kBonusTabs; ++each) at(bonusTabPath(each) + ".on").setVisible(each == tab);
    Node& holder = at("root.page");
    holder.removeAllChildren();
    holder.addChild(kBonusPages[tab - 1](*this));
}

}
