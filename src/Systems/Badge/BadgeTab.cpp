/*
 * Fills the badge page and keeps it current through events. The grid draws from _listed, which
 * showTableview rebuilds from the briefs copied at construction, so later badges do not reach an
 * open page, while the picks are read afresh at each event. Tapping an open slot sends a request
 * and marks the slot as waiting. The GET_BADGE_THEME_INFO event then opens the slot's dialog, and
 * checkLoading separately polls the request flag to run the spinner.
 */
#include "src/Systems/Badge/BadgeTab.h"

#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "engine/scene/Lists.h"
#include "src/Common/Nodes.h"
#include "src/Common/Spine.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Lobby/ThemeIcon.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Badge/BadgeController.h"
#include "src/Systems/Badge/BadgeLook.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr std::string_view kShowFinishKey = "badge_showfinish";
constexpr float kGridRowHeight = 200, kGridItemScale = 0.84f, kGridTapDistance = 10;

std::string uprightForm(std::string layout, bool portrait) { return portrait ? layout + "_v" : layout; }

}

// The filter starts on only when the stored number is exactly 1, the form in which updateTableview
// saves it.
Badge_Dialog::Badge_Dialog(bool isPortrait)
    : _portrait(isPortrait),
      _page(*libUI::createCreatorNode(*this, uprightForm("badge/ui/badge", isPortrait))),
      showfinish(libMM::getIntegerForKey(kShowFinishKey) == 1),
      _briefs(badges().briefs()) {
    listen();
    addTouchEvent(&nodeAt(_page, "root.btn_info"), [] { badges().showBadgeInfoDialog(); });
    addTouchEvent(&nodeAt(_page, "root.pick_node.btn_play"), [] { badges().showBadgePickDialog(true); });
    addTouchEvent(&nodeAt(_page, "root.theme_node.btn_toggle.Background"), [this] { updateTableview(); });

    // Raised before use, so the first count goes to item1.
    int tier = 0;
    for (const int count : _briefs.getTotalCompleteCount()) {
        auto& label = nodeAt<Label>(_page, "root.total_node.item" + std::to_string(++tier) + ".label_count");
        label.setText(std::to_string(count));
        shrinkLabel(&label, 45, 1);
    }
    refreshPickNode();
    // Creates _table, which showTableview reloads and scrolls, so the order of these two calls
    // matters. Until then _listed is empty and the row count is 0.
    createTableview();
    showTableview();
    badges().downloadThemeLoadingRes();
}

void Badge_Dialog::listen() {
    const auto on = [this](std::string_view event, EventCall call) {
        EventCenter::getInstance().registerObjectEvent(event, std::move(call), this);
    };
    on(EVENTNAMES::BADGE::PICK_BADGE_BONUS_GAME, [this] { refreshPickNode(); });
    on(EVENTNAMES::BADGE::COLLECT_BADGE_BONUS_GAME, [this] { refreshPickNode(); });
    // Keeps the scroll position, as downloads can finish while the player is browsing; the other
    // callers of showTableview go back to the top.
    on(EVENTNAMES::BADGE::DOWNLOAD_THEME_LOADING, [this] { showTableview(true); });
    on(EVENTNAMES::ACTIVITY_THEME::C_SIDE_UPDATE, [this] { showTableview(); });
    on(EVENTNAMES::BADGE::GET_BADGE_THEME_INFO, [] { badges().showBadgeThemeMainDialog("badge", true); });
}

void Badge_Dialog::refreshPickNode() {
    const BadgePicks& picks = badges().picks();
    // A prize from the last pick keeps the button usable even when no picks are left.
    const bool playable = picks.getPickLeft() > 0 || picks.hasPickPrize();
    ctorUIComponent<LanguageLabel>(&nodeAt(_page, "root.pick_node.picks_left"))
        .setOriginMaxWidth(237)
        .setStringConfig({"ZORLEX_VAULT.play_tip", {picks.getPickLeft()}});
    nodeAt<Button>(_page, "root.pick_node.btn_play").setEnabled(playable);
    nodeAt(_page, "root.pick_node.img_play").setVisible(playable);
    nodeAt(_page, "root.pick_node.img_get").setVisible(!playable);
}

// ---- The grid ----

void Badge_Dialog::createTableview() {
    Node& holder = nodeAt(_page, "root.theme_node.tableview");
    const Size view = holder.size();
    const auto newRow = [this, view] {
        Own<Node> cell = Node::create();
        const std::string layout = uprightForm("badge/ui/badge_theme_item_list", _portrait);
        // The name is how the fill callback finds this layout inside the cell again.
        libUI::createCreatorNode(*cell, layout, 0, {view.width / 2, 105})->setName("badge_theme_item_list");
        return cell;
    };
    // The row count rounds up: 7 slots make (7 + 3 - 1) / 3 = 3 rows in portrait and (7 + 4 - 1) /
    // 4 = 2 in landscape.
    _table = holder.addChild(std::make_unique<TableView>(
        view, Direction::Vertical,
        TableView::Source{
            .count = [this] { return (static_cast<int>(_listed.size()) + perRow() - 1) / perRow(); },
            .cellSize =
                [view](int) {
                    return Size{view.width, kGridRowHeight};
                },
            .newCell = newRow,
            .fill = [this](Node& cell, int index) { fillRow(*cell.childByName("badge_theme_item_list"), index); }}));
    _table->setBounces(false);
}

void Badge_Dialog::showTableview(bool retain_pos) {
    nodeAt(_page, "root.theme_node.btn_toggle.img_check").setVisible(showfinish);
    // Must come before reloadData, because the table's callbacks read the row count and the
    // contents from _listed.
    _listed = _briefs.getThemeList(showfinish);
    _table->reloadData();
    if (!retain_pos) _table->scrollToIndex(0);
}

void Badge_Dialog::updateTableview() {
    showfinish = !showfinish;
    libMM::setIntegerForKey(kShowFinishKey, showfinish);
    showTableview();
}

void Badge_Dialog::fillRow(Node& row, int index) {
    for (int i = 0; i < perRow(); ++i) {
        Node& slot = nodeAt(row, "root.item" + std::to_string(i + 1));
        // With 7 slots in portrait, row 2 covers positions 6 to 8: the first is filled, the other
        // two are hidden.
        const size_t position = index * perRow() + i;
        slot.setVisible(position < _listed.size());
        if (position < _listed.size()) fillSlot(slot, _listed[position]);
    }
}

// Sets each state anew, since the same nodes are filled again after a reload and may have shown
// another slot, a lock or an open tip.
void Badge_Dialog::fillSlot(Node& slot, const BadgeBrief& brief) {
    const LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    Node& picture = nodeAt(slot, "theme_node");
    picture.setScale(kGridItemScale);
    const bool drawn = libUI::updateThemeIconByType(
        {.node = &nodeAt(picture, "icon"), .themeId = brief.tid, .withName = true, .box = {170, 186}});
    // A slot whose icon could not be drawn shows no lock, and its button is disabled below.
    nodeAt(picture, "img_lock").setVisible(drawn && !lobby.isThemeOpen(brief.tid));

    Node& tip = nodeAt(slot, "lock_tip");
    // A tip animation still running would scale the tip up again after the reset. Scale 0 is the
    // closed state that showThemeLockTip tests for.
    tip.stopActions();
    tip.setScale(0);
    ctorUIComponent<LanguageLabel>(&nodeAt(tip, "label_level"))
        .setStringConfig({"BADGE.slot_level", {lobby.getNeedLevel(brief.tid)}});
    badgeLook::showProgress(nodeAt(slot, "progress"), nodeAt(slot, "progress.label_progress"), brief.count());

    auto& button = nodeAt<Button>(slot, "btn_play");
    button.setSwallow(false);
    button.setTapTolerance(kGridTapDistance);
    button.setEnabled(drawn);
    // Pressing shrinks the picture to 0.84 * 0.95 = 0.798; any other button event brings it back
    // to 0.84.
    button.setHandler([&picture](Button::Event event, const Touch&) {
        picture.run(action::scaleTo(0.1f, kGridItemScale * (event == Button::Event::Began ? 0.95f : 1)), 1);
    });
    // The id is copied because brief lives in _listed, which showTableview replaces.
    button.setOnTap([this, &slot, tid = brief.tid] { onSlotTouch(slot, tid); });
}

void Badge_Dialog::onSlotTouch(Node& slot, int tid) {
    if (!LobbyThemeControl::getInstance().isThemeOpen(tid)) return showThemeLockTip(nodeAt(slot, "lock_tip"));
    // One request at a time: further taps are ignored until the open one ends.
    if (badges().getStateGetBadgeThemeInfo()) return;
    badges().sendGetBadgeInfo(tid);
    badges().setThemeIdFromBadge(tid);
    _waitingItem = &nodeAt(slot, "theme_node");
    // The first check waits half a second, so a quick reply shows no spinner at all.
    run(action::sequence(action::wait(0.5f), action::call([this] { checkLoading(); })), 1);
}

/// Shows a spinner on the tapped slot for as long as its request is open, however that ends.
void Badge_Dialog::checkLoading() {
    if (!_waitingItem) return;
    // The request has ended, so the slot gets its colour back and the polling stops, as nothing
    // schedules another check.
    if (!badges().getStateGetBadgeThemeInfo()) {
        libUI::removeNode(_waitingItem->childByName("loading_node"));
        _waitingItem->setColor({});
        _waitingItem = nullptr;
        return;
    }
    // Found by name on later polls, so the spinner is added once and then only the next check, 0.1
    // s on, is scheduled.
    if (!_waitingItem->childByName("loading_node")) {
        Node* holder = libUI::createNode(*_waitingItem);
        holder->setName("loading_node");
        addAnimationSimple(holder, "commonpics/spines/loading/spine", {.isLoop = true});
        _waitingItem->setColor({120, 120, 120, 255});
    }
    run(action::sequence(action::wait(0.1f), action::call([this] { checkLoading(); })));
}

void Badge_Dialog::showThemeLockTip(Node& tip) {
    using namespace action;
    // Only one tip stays open: the one shown before is closed at once, without its folding
    // animation.
    if (_lockTip && _lockTip.get() != &tip) {
        _lockTip->stopActions();
        _lockTip->setScale(0);
    }
    _lockTip = &tip;
    // Any scale above 0 counts as showing, even halfway through an animation, so a second tap
    // folds the tip instead of opening it again.
    const bool showing = tip.scale().x > 0;
    tip.stopActions();
    Action fold = sequence(scaleTo(0.1f, 0.8f), scaleTo(0.1f, 0.0f));
    if (showing) return tip.run(std::move(fold));
    // Grows past its resting size and settles at 0.8, stays for 3 seconds, then folds by itself.
    tip.run(sequence(scaleTo(0.1f, 0.8f), scaleTo(0.1f, 0.95f), scaleTo(0.1f, 0.8f), wait(3), std::move(fold)));
}

}
