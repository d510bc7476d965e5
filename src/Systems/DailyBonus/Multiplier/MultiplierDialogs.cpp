/*
 * Provides the spin multiplier's guides, its two pages of rules and the pops for a stage reached.
 * The constructors settle the layout and, for the guide, the steps, because loadControls looks up
 * nodes by those names. Progress is read from SpinMultiplier::current() when a dialog is built or
 * loaded, so an open dialog doesn't follow later changes.
 */
#include "src/Systems/DailyBonus/Multiplier/MultiplierDialogs.h"

#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "src/Model/User.h"
#include "src/Systems/DailyBonus/BonusLayouts.h"
#include "src/Systems/DailyBonus/Multiplier/MultiplierPanel.h"
#include "src/Systems/DailyBonus/SlotFactors.h"
#include "src/UI/Pager.h"

namespace ravo {

// ---- Guides. They lie on the BONUS frame as it is, and do not pop in. ----

MultiplierFirstGuide::MultiplierFirstGuide() : CreatorNode(orientedLayout("free_bonus/ui/mul_guide1")) {}

void MultiplierFirstGuide::show(double) {
    constexpr float kLightShade = 100;
    showActions();
    setVisible(true);
    showMask(isPortrait, 0.2, kLightShade);
}

// Every branch must leave at least one step, since loadControls and nextStep call front() without
// checking.
MultiplierGuide::MultiplierGuide() : CreatorNode(orientedLayout("free_bonus/ui/multi_view_new_guide")) {
    const bool isFirstDay = SpinMultiplier::current().isFirstDay;
    if (!User::getInstance().isSMABtest())
        _steps = isFirstDay ? Steps{"guide_3_old", "guide_5_old"} : Steps{"guide_3_old"};
    else  // the first of them tells what has changed: a new player has known nothing else
        _steps = isFirstDay ? Steps{"guide_2", "guide_3"} : Steps{"guide_1", "guide_2", "guide_3"};
}

void MultiplierGuide::loadControls() {
    // A copy of the panel shines through the veil.
    Node& page = buildFreeBonusPage(at("root.guide_node.show_node"));
    // The copy is a whole free bonus page, so its other sections are hidden to leave the
    // multiplier's panel.
    for (const char* other : {"megaball_bonus_node", "rewards_node_1", "rewards"})
        nodeAt(page, other).setVisible(false);

    // The buttons of all steps are bound here, but only the first step is shown; nextStep reveals
    // the others in turn.
    for (const std::string& step : _steps) onTap("root.guide_node." + step + ".guide_btn", [this] { nextStep(); });
    at("root.guide_node." + _steps.front()).setVisible(true);
}

void MultiplierGuide::show(double) {
    showActions();
    setVisible(true);
}

// The front of _steps is the step on screen. With guide_1, guide_2 and guide_3, the first two taps
// drop the front and show the next step, and the third finds one step left and closes the guide.
void MultiplierGuide::nextStep() {
    if (_steps.size() == 1) {
        // Makes the guide vanish at once, whatever hide() still has to do.
        setVisible(false);
        return hide();
    }
    at("root.guide_node." + _steps.front()).setVisible(false);
    _steps.erase(_steps.begin());
    at("root.guide_node." + _steps.front()).setVisible(true);
}

// ---- Rules ----

MultiplierRulesDialog::MultiplierRulesDialog()
    : CreatorNode(orientedLayout(User::getInstance().isSMABtest() ? "free_bonus/ui/mul_rule_pop"
                                                                  : "free_bonus/ui/mul_rule_pop_old")) {}

void MultiplierRulesDialog::loadControls() {
    // The swipe area only says where a swipe may begin: it must not keep the touch from the pager.
    Button& swipeArea = at<Button>("root.btnTouchMove");
    swipeArea.setSwallow(false);
    Pager::attach(at("root"), {.count = 2,
                               .previous = &at("root.btnLeft"),
                               .next = &at("root.btnRight"),
                               .show = [this](int page) { showPage(page); },
                               .swipeArea = &swipeArea});
}

void MultiplierRulesDialog::showPage(int page) {
    constexpr float kFaint = 80;
    // Pages count from 0 and the layout's nodes from 1: page 0 shows node1 and hides node2, with
    // nd1 at full opacity and nd2 faint.
    for (const int each : {0, 1}) {
        const std::string number = std::to_string(each + 1);
        at("root.plContent.node" + number).setVisible(each == page);
        at("root.ndPoints.nd" + number).setOpacity(each == page ? 255 : kFaint);
    }
}

// ---- Pops ----

void MultiplierStageDialog::loadControls() {
    at<Label>("root.lbl_stage").setText(std::to_string(SpinMultiplier::current().now().stage));
}

MultiplierTopDialog::MultiplierTopDialog() : CreatorNode(orientedLayout("free_bonus/ui/multiplier_max_mul_pop")) {}

void MultiplierTopDialog::loadControls() {
    const SpinMultiplier::Row top = SpinMultiplier::current().now();
    // The layout has a label for each case. From kExtraStage on the value goes into the fourth,
    // below that into the third, and the unused one is hidden so that its own text doesn't show.
    const bool isExtra = top.stage >= SpinMultiplier::kExtraStage;
    Label& third = at<Label>("root.SpinMultiplier_popup_lbl.txt_ratio_level3");
    Label& fourth = at<Label>("root.SpinMultiplier_popup_lbl.txt_ratio_level4");
    third.setVisible(!isExtra);
    fourth.setVisible(isExtra);
    (isExtra ? fourth : third).setText(factorText(top.value));
    at<Label>("root.node_level.txt_num").setText(std::to_string(top.stage));
}

}
