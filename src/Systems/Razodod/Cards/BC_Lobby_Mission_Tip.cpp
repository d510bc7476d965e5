/*
 * Fills a bubble from tip data read once at construction, and holds it over the challenge's entry
 * in the lobby. State 3 picks a mission card with icon, description and progress, while other
 * states pick two lines of text. show() gives up at once when the entry is absent or a dialog
 * covers the lobby; otherwise the bubble follows the entry in every frame until a touch, a key or
 * the timer hides it. leaveScene then plays the pop-out and only at its end unregisters and
 * removes the bubble.
 */
#include "src/Systems/Razodod/Cards/BC_Lobby_Mission_Tip.h"

#include "engine/render/View.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Systems/Razodod/Cards/MissionParts.h"
#include "src/Systems/Razodod/Main/BCLayoutNode.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

#include <algorithm>

namespace ravo {

namespace {

constexpr int kMissionUnderWay = 3;

// Relative to the present position, so a second call on the same node moves it further.
void shiftTipPart(Node& node, Vec2 by) { node.setPosition(node.position() + by); }

}

// _look is derived from _tip, which therefore has to stay declared before it.
BC_Lobby_Mission_Tip::BC_Lobby_Mission_Tip()
    : CreatorNode(razodod().getCreatorUIPath("lobby_tip_mission")),
      _tip(razodod().getMissionTipData()),
      _look(_tip.state == kMissionUnderWay ? "root.special_node" : "root.normal_node") {
    zorderCount = 200;
    hasPortraitRes = true;
}

void BC_Lobby_Mission_Tip::loadControls() {
    at(_look).setVisible(true);
    if (_tip.state == kMissionUnderWay)
        fillMissionCard();
    else
        fillText();
    onTap(_look + ".bg_node.img_bg", [this] { openChallenge(); });
}

void BC_Lobby_Mission_Tip::fillText() {
    shiftTipPart(at("root.normal_node"), {0, 40});
    // State 2 reads the key ending in "bubble_2", with the line number 1 or 2 as its argument.
    const std::string key = "RAZODOD_UZEDEREZU.lobby_mission_bubble_" + std::to_string(_tip.state);
    for (const int line : {1, 2}) setText(fmt::format("root.normal_node.text_node.label{}", line), {key, {line}}, 300);

    const std::string& language = LanguageController::getInstance().getLanguageKey();
    if (language == LANGUAGE::CHINESE || (language == LANGUAGE::JAPANESE && _tip.state == 2))
        shiftTipPart(at("root.normal_node.text_node"), {0, -15});
}

void BC_Lobby_Mission_Tip::fillMissionCard() {
    shiftTipPart(at("root.special_node"), {-5, 50});
    const BCMissionState& mission = _tip.mission_data;
    const BCMissionConfigEntry* entry = missionParts::findEntry(mission);
    // Without an entry the card keeps the contents of its layout, already shifted.
    if (!entry) return;

    Node& icon = at("root.special_node.icon_sp");
    missionParts::showIcon(icon, *entry, mission);
    icon.setScale(icon.scale().x - 0.1f);
    shiftTipPart(icon, {0, 10});

    const LanguageLabel& description =
        setText("root.special_node.desc_node.desc_label", entry->desc_func(mission), 250);
    // Needs the text set above, since the height is that of the laid-out description.
    growForDescription(description.getLanguageSize().height);

    const int percent = missionParts::percentOf(mission);
    at<ProgressBar>("root.special_node.progress_node.progress.bar").setPercentage(static_cast<float>(percent));
    at<Label>("root.special_node.progress_node.progress_label").setText(fmt::format("{}%", percent));
}

void BC_Lobby_Mission_Tip::growForDescription(float height) {
    // Up to 65 the card keeps its size; 73 adds 8, and from 80 on the growth stays at 15.
    const float growth = std::clamp(height - 65, 0.f, 15.f);
    Node& ground = at("root.special_node.bg_node.img_bg");
    ground.setSize({ground.size().width, ground.size().height + growth});
    // At the full growth of 15, arrow and progress move down by 7.5 and the description up by 5.
    shiftTipPart(at("root.special_node.bg_node.img_arrow"), {0, -growth / 2});
    shiftTipPart(at("root.special_node.desc_node"), {0, growth / 3});
    shiftTipPart(at("root.special_node.progress_node"), {0, -growth / 2});
}

/// In every frame: the footer slides in, and scrolls.
void BC_Lobby_Mission_Tip::followAnchor() {
    const Node* anchor = razodod().getLobbyEntry();
    if (!anchor) return;
    // The root is placed before keepInWindow, which reads its position.
    root()->setPosition(node().localPoint(getWorldPos(anchor)));
    keepInWindow();
}

/// Near an edge the bubble moves aside, while its arrow stays at the entry.
void BC_Lobby_Mission_Tip::keepInWindow() {
    constexpr float kMargin = 15;
    const Node& ground = at(_look + ".bg_node.img_bg");
    const float scale = node().scale().x;
    const float room = ground.size().width / 2 + kMargin;
    const float x = node().worldPoint(root()->position()).x / scale;
    // Dividing by the scale brings window coordinates into the units of the bubble's own size.
    // With a window of 1000, scale 1 and a ground of 300, room is 165; an entry at x 60 then gives
    // aside 105.
    const float aside = std::clamp(x, room, app().view().size().width / scale - room) - x;
    bcView::shift(at(_look), {aside, 0});
    // The arrow lies inside the shifted look, so the opposite shift cancels the movement. Its path
    // differs between card and text.
    bcView::shift(at(_look + (_tip.state == kMissionUnderWay ? ".bg_node.img_arrow" : ".bg_node.img_bg.tail")),
                  {-aside, 0});
}

/// The player may have opened a page before the bubble's turn came.
bool BC_Lobby_Mission_Tip::isLobbyCovered() const {
    // Dialogs already on their way out do not count, nor does this bubble itself. Without a parent
    // the lobby counts as uncovered.
    return parent() && std::ranges::any_of(parent()->children(), [this](const auto& child) {
               const auto* dialog = dynamic_cast<const Dialog*>(child.get());
               return dialog && dialog != this && !dialog->isHiding();
           });
}

void BC_Lobby_Mission_Tip::show(double delay) {
    showActions();
    if (!razodod().getLobbyEntry() || isLobbyCovered()) return hide();
    setUpdate([this](double) { followAnchor(); });
    razodod().setLobbyMissionTipNode(this);

    // Unlike a dialog it keeps neither touches nor keys to itself.
    removeAllListeners(*this);
    // Added after the general removal, which would otherwise take these listeners away too.
    // Returning false leaves the touch or key to others.
    const auto giveWay = [this](const auto&) {
        hide();
        return false;
    };
    addTouchListener(*this, {.began = giveWay, .swallow = false});
    addKeyListener(*this, giveWay);

    root()->setScale(0);
    // The root runs the pop-in on its own, so the 5 seconds count from its start, not its end.
    run(action::sequence(action::wait(static_cast<float>(delay)), action::show(),
                         action::call([this] { root()->run(missionParts::popIn()); }), action::wait(5),
                         action::call([this] { hide(); })));
}

// Both action queues are cleared, or the timer could hide the bubble again and an unfinished
// pop-in would work against the pop-out. Removal comes last, after the registration made in show()
// is withdrawn.
void BC_Lobby_Mission_Tip::leaveScene() {
    stopActions();
    root()->stopActions();
    root()->run(action::sequence(missionParts::popOut(), action::call([this] {
                                     razodod().setLobbyMissionTipNode();
                                     UserGuideControl::getInstance().onLayerHide();
                                     removeFromParent();
                                 })));
}

void BC_Lobby_Mission_Tip::openChallenge() {
    hide();
    DashboardNewController::getInstance().showRazododUzederezu(
        Value::map({{"from", "lobby_main"}, {"msg", "lobby_mission_tip"}}));
}

}
