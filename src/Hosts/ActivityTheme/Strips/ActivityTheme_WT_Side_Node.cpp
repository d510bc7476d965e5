/*
 * Holds the tournament's ranking display and slides it in and out with the sidebar. The display is
 * made late: displayShortGameThemeNode() is tried at construction, on activation, on keepalive and
 * after a download, and does nothing once the display exists. Before show() a slide only records
 * the wanted side; show() then applies it and shows the display if there is one.
 */
#include "src/Hosts/ActivityTheme/Strips/ActivityTheme_WT_Side_Node.h"

#include "engine/scene/Action.h"
#include "src/Absent/WTShortGameController.h"
#include "src/Absent/WeekendTournamentController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityTheme/SidebarEvents.h"
#include "src/Hosts/ActivityTheme/SidebarGeometry.h"
#include "src/Include/Screen.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

namespace tournament_strip {
constexpr std::string_view kTag = "ActivityTheme_WT_Side_Node";
constexpr float kAway = 500, kSlideSeconds = 0.3f;
}

}

ActivityTheme_WT_Side_Node::ActivityTheme_WT_Side_Node(bool isPortrait) : _isPortrait(isPortrait) {
    setName("activity_wt_side");
    _rankingNode = libUI::createNode(*this);
    _rankingNode->setName("ranking");
    displayShortGameThemeNode();
    listenEvent();
}

void ActivityTheme_WT_Side_Node::listenEvent() {
    namespace events = EVENTNAMES::ACTIVITY_THEME;
    followSidebarSlides(*this, [this](bool away, bool quiet) { slide(away, quiet); });
    observeEvent(*this, events::UPDATE_MOVE_BORDER, [this] { slide(_isHiding, true); });
    observeEvent(*this, EVENTNAMES::WT_SHORT_GAME::GAME_ACTIVATE, [this] { displayShortGameThemeNode(); });
    // A retry for as long as no display has been made.
    const auto onKeepAlive = [this] {
        if (!rankingShow) displayShortGameThemeNode();
    };
    WeekendTournamentController::getInstance().listenEvent("keepalive", tournament_strip::kTag, onKeepAlive, this);
}

void ActivityTheme_WT_Side_Node::show() {
    _isShow = true;
    // `_isShow` has to be set by now, since slide() moves nothing without it.
    slide(_isHiding, true);
    if (shortGameThemeNode) shortGameThemeNode->show(_isHiding);
}

void ActivityTheme_WT_Side_Node::hide() {
    _isShow = false;
    if (shortGameThemeNode) shortGameThemeNode->hide();
    EventCenter::getInstance().removeObject(this);
    // This subscription lies with the tournament controller under its own tag, so it is cancelled
    // separately from those of the event center.
    WeekendTournamentController::getInstance().cancelEvent(tournament_strip::kTag);
}

void ActivityTheme_WT_Side_Node::displayShortGameThemeNode() {
    auto& game = WTShortGameController::getInstance();
    // Consent from either controller is enough.
    if (shortGameThemeNode || !(WeekendTournamentController::getInstance().canShowInTheme() || game.canShowInTheme()))
        return;
    if (!game.hasDownloaded()) {
        game.downloadResource({this, [this](bool installed) {
                                   if (installed) displayShortGameThemeNode();
                               }});
        return;
    }
    auto display = game.createThemeNode(_isPortrait);
    // `rankingShow` stays false here, so the next keepalive tries again.
    if (!display) return;
    shortGameThemeNode = _rankingNode->addChild(std::move(display));
    rankingShow = true;
    // A display that arrives after show() has to be shown here; an earlier one is left to show().
    if (_isShow) shortGameThemeNode->show(_isHiding);
}

Vec2 ActivityTheme_WT_Side_Node::rankingPos() const {
    if (_isPortrait) {
        // The border is in world space, so its lower right corner is converted before the rise of
        // 265 is added.
        const BorderRect column = getWTMoveWorldBorderPortrait().border;
        return localPoint({column.right, column.bottom}) + Vec2{0, 265};
    }
    // A height scale below 1 raises the display: at 0.8 it gains a tenth of the design height, at
    // 1 or more nothing.
    return {DESIGN_WIDTH / 2 * (HEADER_FOOTER_RATE_H() + 1) / 2,
            380 + DESIGN_HEIGHT / 2 * std::max(0.0f, 1 - SHRINKSCALE_H())};
}

void ActivityTheme_WT_Side_Node::slide(bool away, bool quiet) {
    _isHiding = away;
    if (!_isShow) return;
    const Vec2 to = rankingPos() + Vec2{away ? tournament_strip::kAway : 0, 0};
    _rankingNode->stopActions();
    // Coming in, the node has to be visible before it moves. Going out with a slide, it stays
    // visible until the hide at the end of the sequence.
    if (quiet || !away) _rankingNode->setVisible(!away);
    if (quiet) return _rankingNode->setPosition(to);
    _rankingNode->run(
        action::sequence(action::moveTo(tournament_strip::kSlideSeconds, to), away ? action::hide() : action::show()));
}

}
