/*
 * Shows the bonus frame and swaps the page below root.page when a tab is tapped. showTab builds
 * the chosen page anew each time, so nothing held by a page survives a switch. Whether the prize
 * tab shows is settled once, when the controls load.
 */
#include "src/Systems/DailyBonus/BonusDialog.h"

#include "engine/scene/Action.h"
#include "src/Systems/DailyBonus/FreeBonusPage.h"
#include "src/Systems/DailyBonus/Prize/DailyPrizeMap.h"

#include <utility>

namespace ravo {

namespace {

std::string bonusTabPath(int tab) { return "root.tab" + std::to_string(tab); }

}

BonusDialog::BonusDialog(const Value& data)
    : CreatorNode("free_bonus/ui/bonus_frame"), _firstTab(data["tab"].asInt()), _takesStamp(data.has("stamp")) {
    zorderCount = DIALOG_ORDER::FRAME;
}

void BonusDialog::loadControls() {
    const bool hasPrize = dailyPrize().canPlay();
    at(bonusTabPath(kPrizeTab)).setVisible(hasPrize);
    for (const int tab : {kFreeBonusTab, kPrizeTab})
        onTap(bonusTabPath(tab), [this, tab] {
            if (!at(bonusTabPath(tab) + ".on").visible()) showTab(tab);
        });
    // A request for the prize tab falls back to the free bonus when the prize can't be played.
    showTab(hasPrize && _firstTab == kPrizeTab ? kPrizeTab : kFreeBonusTab);
}

void BonusDialog::showTab(int tab) {
    for (const int each : {kFreeBonusTab, kPrizeTab}) at(bonusTabPath(each) + ".on").setVisible(each == tab);
    Node& holder = at("root.page");
    holder.removeAllChildren();
    if (tab != kPrizeTab) {
        holder.addChild(std::make_unique<FreeBonusPage>(*this));
        return;
    }
    DailyPrizeMap& map = *holder.addChild(std::make_unique<DailyPrizeMap>(hasPortraitRes));
    // The exchange clears the flag, so one dialog takes the stamp at most once; later visits to
    // the tab explain the stamps instead.
    if (!std::exchange(_takesStamp, false)) return map.explainStamps();
    constexpr float kOpened = 0.6f;
    map.run(action::sequence(action::wait(kOpened), action::call([&map] { map.takeStamp(); })));
}

}
