/*
 * Asks the live scene what a finger could reach and why the game is not at rest. touchTargets and
 * topDialog both walk the listening nodes from the top down. unrest begins with topDialog, goes on
 * through scene, login, slot and queues, and ends with trial touches by canBePressed. It returns
 * the first reason that it meets, so an empty string means that all its checks passed.
 */
#include "tests/soak/game/Screen.h"

#include "engine/render/View.h"
#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "engine/scene/Listeners.h"
#include "engine/scene/SceneLoop.h"
#include "rig/Journey.h"
#include "src/Common/GameScene.h"
#include "src/Common/LoginHook.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Network/Socket.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

namespace {

std::vector<NodeHandle> listeningFromTop() {
    std::vector<NodeHandle> nodes = SceneLoop::current()->listening();
    std::ranges::reverse(nodes);
    return nodes;
}

const TouchListener* touchListenerOf(const Node& node) {
    // The node must have listeners, as those from listeningFromTop do. One without a began handler
    // does not count as listening for touches.
    for (const auto& listener : node.listenersOrNone()->all)
        if (listener->touch.began) return &listener->touch;
    return nullptr;
}

/// Many popups share a layout: their headline tells them apart.
std::string nameOfDialog(const Dialog& dialog) {
    const Label* headline = dialog.root() ? dialog.root()->item<Label>("body.headline") : nullptr;
    return headline ? dialog.layout() + " " + headline->text() : dialog.layout();
}

std::string nameOf(const Node& node) {
    // The names nearest to the node are kept: "btn_ok" in "row" in "body" in "root" gives
    // "body.row.btn_ok". Beyond three the walk still goes on, to find a dialog that encloses the
    // node.
    constexpr int kMostNames = 3;
    std::string path;
    int names = 0;
    for (const Node* each = &node; each; each = each->parent()) {
        if (const auto* dialog = dynamic_cast<const Dialog*>(each); dialog && !dialog->layout().empty())
            return nameOfDialog(*dialog) + ":" + path;
        if (!each->name().empty() && ++names <= kMostNames) path = each->name() + (path.empty() ? "" : "." + path);
    }
    return getCurSceneName() + ":" + path;
}

std::string slotUnrest() {
    ThemeControl* slot = themeCtl();
    // Stands first because the lines below use the slot.
    if (!slot || !slot->isFinishTryingEnter()) return "the slot is being entered";
    if (slot->pauseFromOther || slot->pauseFromTheme) return "the slot is paused";
    if (slot->spinButton().isAutoSpin()) return "auto spin";
    if (slot->inSpinOrFeature() || slot->isSpinOrFeatureState() || slot->result().isProcessing())
        return "the slot plays";
    if (!sidebar().tips().isIdle()) return "a bubble of the sidebar holds the turn";
    if (sidebar().notices().isThemeATipPop()) return "a notice of the slot holds the turn";
    return {};
}

}

std::vector<TouchTarget> touchTargets() {
    const Size window = app().view().size();
    std::vector<TouchTarget> targets;
    for (const NodeHandle& node : listeningFromTop()) {
        const TouchListener* listener = touchListenerOf(*node);
        const auto* button = dynamic_cast<const Button*>(node.get());
        if (!listener || (button && !button->enabled())) continue;
        const Vec2 at = node->worldPoint(node->size().center());
        // A node without a width has no box to test, so its point need only lie in the window.
        const bool hasBox = node->size().width > 0;
        if (Rect{0, 0, window.width, window.height}.contains(at) && (!hasBox || hits(*node, at)))
            targets.push_back({nameOf(*node), at});
        // A dialog that swallows touches keeps them from all that lies below it, so the walk ends
        // here, after the dialog itself was considered.
        if (listener->swallow && dynamic_cast<const Dialog*>(node.get())) break;
    }
    return targets;
}

Dialog* topDialog() {
    for (const NodeHandle& node : listeningFromTop())
        if (auto* dialog = dynamic_cast<Dialog*>(node.get()); dialog && touchListenerOf(*dialog)) return dialog;
    return nullptr;
}

bool canBePressed(const std::string& path) {
    const Handle<Button> button(dynamic_cast<Button*>(findShown(path)));
    if (!button) return false;
    // A real touch goes through the app's input, so a cover above the button takes it and the
    // button stays unpressed. The state must be read before the touch is cancelled.
    app().input().touchBegan(button->worldPoint(button->size().center()));
    const bool pressed = button && button->pressed();
    app().input().touchCancelled();
    return pressed;
}

std::string unrest() {
    if (const Dialog* dialog = topDialog()) return "the dialog " + dialog->layout() + " is open";
    if (!isInLobby() && !inTheme()) return "the scene is " + getCurSceneName();
    if (!potp().isConnected() || !loginHook().isLogining()) return "nobody is logged in";
    if (HeaderFooterControl::getInstance().isEnterThemeLoading()) return "a slot is loading";
    // Asked only in a theme: without a slot, slotUnrest would answer that one is being entered.
    if (std::string slot = inTheme() ? slotUnrest() : ""; !slot.empty()) return slot;
    if (!popups().isFree()) return "the popup queue is held";
    if (isInLobby() && !LobbyThemeControl::getInstance().isFinishHandleProcess()) return "a lobby entry holds the turn";
    if (!HeaderFooterControl::getInstance().isTipTurnFree()) return "a notice of the header holds the turn";
    // The trial touches come last, when no dialog is open and nothing else holds the turn.
    if (!canBePressed("btn_settings")) return "the header is covered";
    if (inTheme() && !canBePressed("btn_spin")) return "the spin button is covered";
    return {};
}

}
