/*
 * Shows the rules page by page, with a pager for the arrows and swipes and a row of points for the
 * position. `_pageIndex` is the shared state: the pager reports a new index, `showPanelNode`
 * stores it and cross-fades the pages, and the points are redrawn from it. The pager is switched
 * off while the pages fade.
 */
#include "src/Systems/Razodod/Popups/BC_Main_Rule_Pop.h"

#include "engine/scene/Action.h"
#include "src/Include/Screen.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/Pager.h"

#include <fmt/format.h>

namespace ravo {

namespace {
constexpr const char* kRuleTitles[] = {"RAZODOD_UZEDEREZU.how_to_play", "RAZODOD_UZEDEREZU.what_is_leaderboard"};
// Follows the titles, so another title also needs its page node, its point and its two
// descriptions.
constexpr int kRulePages = std::size(kRuleTitles);
}

BC_Main_Rule_Pop::BC_Main_Rule_Pop() : CreatorNode(razodod().getCreatorUIPath("rule_pop")) {}

void BC_Main_Rule_Pop::loadControls() {
    for (int number = 1; number <= kRulePages; ++number) {
        const std::string path = fmt::format("root.node_panel.node{}", number);
        setText(path + ".title", {kRuleTitles[number - 1]});
        for (const int column : {1, 2})
            setText(fmt::format("{}.desc{}.label1", path, column),
                    {fmt::format("RAZODOD_UZEDEREZU.rule_desc_{}_{}", number, column)}, 300);
    }
    updatePointShow(false);
    _pager = &Pager::attach(at("root"), {.count = kRulePages,
                                         .previous = &at("root.btn_left"),
                                         .next = &at("root.btn_right"),
                                         .show = [this](int index) { showPanelNode(index); },
                                         .swipeArea = &at("root.btn_slide")});
}

void BC_Main_Rule_Pop::place() {
    CreatorNode::place();
    node().setScale(SHRINKSCALE_H() * (isPortrait ? 0.85f : 1));
}

Node& BC_Main_Rule_Pop::page(int index) const { return at(fmt::format("root.node_panel.node{}", index + 1)); }

// Page 0 is current from the start, so a call for it returns before `_pager` is used. The old page
// fades for 0.25 s; the new one starts after 13/60 s, so the two overlap slightly and the change
// ends after 28/60 s.
void BC_Main_Rule_Pop::showPanelNode(int index) {
    constexpr float kFade = 15.f / 60, kNewPageDelay = 13.f / 60;
    if (index == _pageIndex) return;
    Node& old = page(std::exchange(_pageIndex, index));
    // A further turn during the fade would start new actions on pages that are still moving.
    _pager->setEnabled(false);
    // Must follow the exchange above, since the points are chosen by the stored index.
    updatePointShow(true);
    old.run(action::sequence(action::fadeOut(kFade), action::hide()));

    page(index).setVisible(true);
    page(index).setOpacity(0);
    page(index).run(action::sequence(action::wait(kNewPageDelay), action::fadeIn(kFade),
                                     action::call([this] { _pager->setEnabled(true); })));
}

void BC_Main_Rule_Pop::updatePointShow(bool animate) {
    for (int index = 0; index < kRulePages; ++index) {
        Node& point = at(fmt::format("root.point_node.point{}", index + 1));
        point.setVisible(index == _pageIndex);
        if (!animate || !point.visible()) continue;
        point.setOpacity(0);
        point.run(action::fadeIn(0.2f));
    }
}

}
