#include "src/Systems/DailyBonus/BonusDialog.h"

#include "src/Systems/DailyBonus/FreeBonusPage.h"
#include "src/Systems/DailyBonus/Prize/DailyPrizeMap.h"

namespace ravo {

namespace {

std::string bonusTabPath(int tab) { return "root.tab" + std::to_string(tab); }

}

BonusDialog::BonusDialog(const Value& data) : CreatorNode("free_bonus/ui/bonus_frame"), _firstTab(data["tab"].asInt()) {
    zorderCount = DIALOG_ORDER::FRAME;
}

void BonusDialog::loadControls() {
    const bool hasPrize = dailyPrize().canPlay();
    at(bonusTabPath(kPrizeTab)).setVisible(hasPrize);
    for (const int tab : {kFreeBonusTab, kPrizeTab})
        onTap(bonusTabPath(tab), [this, tab] {
            if (!at(bonusTabPath(tab) + ".on").visible()) showTab(tab);
        });
    showTab(hasPrize && _firstTab == kPrizeTab ? kPrizeTab : kFreeBonusTab);
}

void BonusDialog::showTab(int tab) {
    for (const int each : {kFreeBonusTab, kPrizeTab}) at(bonusTabPath(each) + ".on").setVisible(each == tab);
    Node& holder = at("root.page");
    holder.removeAllChildren();
    if (tab == kPrizeTab)
        holder.addChild(std::make_unique<DailyPrizeMap>(hasPortraitRes))->explainStamps();
    else
        holder.addChild(std::make_unique<FreeBonusPage>(*this));
}

}
