/*
 * Names the smallest bet of the slot's list that meets the mission's minimum, and hides as soon as
 * the player's bet is enough. updateBet remembers the bet, and updateMission repeats the same
 * check with it. A hidden bubble waits in the dashboard's pop list, which calls show through a
 * callback; one already on screen is shown again directly. _phase tells show whether to grow, stay
 * longer or do nothing.
 */
#include "src/Systems/Razodod/Cards/BC_Theme_ThemeBet_Node.h"

#include "src/Common/Fonts.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Systems/Razodod/Cards/MissionParts.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/Adapt.h"
#include "src/UI/ScreenControl.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {
constexpr std::string_view kBetTipType = "bc_theme_bet";
}

BC_Theme_ThemeBet_Node::BC_Theme_ThemeBet_Node(int themeId) : _themeId(themeId) {
    setName(kBetTipType);
    missionParts::addLayout(*this, "razodod_uzederezu_theme_bet");
    setVisible(false);
    onWindowChanged(*this, [this] { place(); });
}

/// Above its parent, the dashboard's button.
void BC_Theme_ThemeBet_Node::place() {
    setPosition({0, 40});
    Node& body = nodeAt(*this, "root.label_node");
    // How far the bubble would stick out at the left edge of the window. A ground 300 wide with
    // this node at x = 100 gives 50, so the body moves right by 50; at x = 200 the result is
    // negative and the body stays centred.
    const float beyondEdge = nodeAt(body, "img_bg").size().width / 2 - getWorldPos(this).x;
    const bool isPortrait = ScreenControl::getInstance().getIsPortrait();
    body.setPosition({isPortrait ? -125 : std::max(0.f, beyondEdge), body.position().y});
}

void BC_Theme_ThemeBet_Node::updateMission() {
    if (_lastBet) updateBet(*_lastBet);
}

void BC_Theme_ThemeBet_Node::updateBet(double bet) {
    // The first bet finds _lastBet empty and places the bubble as well.
    if (!std::exchange(_lastBet, bet)) place();
    const std::optional<double> named = betToName(bet);
    if (!named) return hide();
    showText(*named);
    if (_phase != Phase::Hidden) return show();
    // The callback can come after the bubble is gone, so it holds a Handle and returns null in
    // that case.
    DashboardNewController::getInstance().addThemePopList(kBetTipType, [tip = Handle(this)]() -> Node* {
        if (tip) tip->show();
        return tip.get();
    });
}

std::optional<double> BC_Theme_ThemeBet_Node::betToName(double bet) const {
    const BCMissionState* mission = razodod().getMissionDataByThemeId(_themeId);
    const ThemeControl* slot = themeCtl();
    if (!mission || mission->isComplete() || !slot || bet >= mission->min_bet) return std::nullopt;
    const std::vector<double> bets = slot->bets().getBetList();
    // The search needs bets in ascending order. With bets of 100, 200 and 500 and a minimum of 150
    // it finds 200; if no bet reaches the minimum, there is nothing to name.
    const auto enough = std::ranges::lower_bound(bets, mission->min_bet);
    return enough == bets.end() ? std::nullopt : std::optional(*enough);
}

void BC_Theme_ThemeBet_Node::showText(double bet) {
    Node& line = nodeAt(*this, "root.label_node.layout_node");
    nodeAt<Label>(line, "label_coins").setText(FONTS::formatByCount4(bet, 5, true));
    const float scale = libUI::adaptChildrenHorizontally(&line, {.maxWidth = 320, .gap = 5});
    ctorUIComponent<LanguageLabel>(item("root.label_node.label3")).setLanguageScale(scale);
}

void BC_Theme_ThemeBet_Node::show() {
    if (_phase == Phase::Growing) return;
    const auto enter = [this](Phase phase) { return action::call([=, this] { _phase = phase; }); };
    Action stay =
        action::sequence(enter(Phase::Shown), action::wait(4), enter(Phase::Shrinking), action::scaleTo(0.1f, 1.1f),
                         action::scaleTo(0.3f, 0.1f), action::call([this] { hide(); }));
    stopActions();
    // A bubble at full size starts its four seconds anew. One that is shrinking grows again from
    // its present scale, and a hidden one from 0.1.
    if (_phase == Phase::Shown) return run(std::move(stay));
    if (_phase == Phase::Hidden) setScale(0.1f);
    _phase = Phase::Growing;
    setVisible(true);
    run(action::sequence(action::scaleTo(0.3f, 1.1f), action::scaleTo(0.1f, 1), std::move(stay)));
}

void BC_Theme_ThemeBet_Node::hide() {
    // Done even if the bubble has not been on screen yet, because its entry may still be waiting
    // in the list.
    DashboardNewController::getInstance().deleteThemePopListByTyoe(kBetTipType);
    stopActions();
    setVisible(false);
    _phase = Phase::Hidden;
}

}
