// How the portrait sidebar changes between ball, list, item and nothing.

#include "engine/scene/Action.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/BubbleMotion.h"
#include "src/Hosts/ActivityTheme/Portrait/ActivityTheme_B_Move_Node.h"
#include "src/Hosts/ActivityTheme/Portrait/SidebarBall.h"
#include "src/Hosts/ActivityTheme/Portrait/SidebarPanel.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

// The sidebar needs 0.3 s to leave or to come back, so an out-and-in lasts 0.6 s.
constexpr float kSlideSeconds = 0.3f, kListFadeSeconds = 0.2f;

// Leaving starts slowly and speeds up, arriving slows to a stop, so the turn between them happens
// at full speed.
Action slideOutTo(Vec2 point) { return action::moveTo(kSlideSeconds, point).eased(ease::in(3)); }
Action slideInTo(Vec2 point) { return action::moveTo(kSlideSeconds, point).eased(ease::out(3)); }

// Listeners get an empty Value, not an empty string, when there is no id.
Value idOrNone(const std::string& id) { return id.empty() ? Value() : Value(id); }

}

void ActivityTheme_B_Move_Node::changeShowType(BShowType type, std::string_view id, bool quiet) {
    switch (type) {
        case BShowType::icon:
            return changeState(State::icon, id, quiet);
        case BShowType::list:
            return changeState(State::list, id, quiet);
        case BShowType::item:
            return changeState(State::item, id, quiet);
    }
}

// States without a BShowType, such as none and empty, give an empty optional.
std::optional<BShowType> ActivityTheme_B_Move_Node::getShowType() const {
    switch (showState) {
        case State::icon:
            return BShowType::icon;
        case State::list:
            return BShowType::list;
        case State::item:
            return BShowType::item;
        default:
            return {};
    }
}

// The common way into a new state. A request for the state already on show is ignored even if it
// names another item, and while the sidebar is sent away followEntries takes over instead.
void ActivityTheme_B_Move_Node::changeState(State state, std::string_view itemId, bool quiet) {
    if (_isHiding || state == showState) return;
    _openedByItself = false;
    // The announcement reads showState when it fires, so one left over from the last change would
    // report the new state too early.
    stopAction(actionTag_state_show);
    // Has to come before showState is assigned: it settles the layers by the state that the
    // broken-off motion was heading for.
    endOutAndIn();
    const State from = showState;
    // A list of one entry is not worth opening on the way back from an item, so a claimed ball
    // comes instead.
    if (from == State::item && state == State::list && ui_list->count() == 1 && ui_icon->isClaimed())
        state = State::icon;
    // Remembers where the ball stood, for moveOutSideChangeState to land there again. A place
    // already kept is not overwritten; a drag forgets it.
    if (from == State::icon && !_iconBackPos) _iconBackPos = position();
    showState = state;
    item_id = state == State::item ? itemId : "";
    if (state == State::list) ui_list->resetScroll();

    // The first state appears at once, with no motion and no announcement.
    if (from == State::none) {
        updateShowState();
        updateMoveRect();
    } else if (state == State::empty || from == State::empty) {
        // On the way to empty the old layer stays visible while it slides out, since
        // updateShowState is not called; on the way back moveInSide sets the layers first.
        state == State::empty ? moveOutSide() : moveInSide();
        endChangeAfter(kSlideSeconds);
    } else if (state == State::item || from == State::item) {
        moveOutSideChangeState();
    } else {
        // What is left is the ball and the list changing into each other in place, the one change
        // where quiet matters.
        switchIconAndList(quiet);
    }
}

/// A change that its entries call for. While the sidebar is sent away it happens out of sight.
void ActivityTheme_B_Move_Node::followEntries(State state, std::string_view itemId) {
    if (!_isHiding) return changeState(state, itemId);
    showState = state;
    item_id = itemId;
    updateShowState();
    updateMoveRect();
}

/// What follows when the entry on show goes. A ball that nobody claims has its default picture, and opens the list.
ActivityTheme_B_Move_Node::State ActivityTheme_B_Move_Node::stateWithoutShown() const {
    // With three entries, a ball or an item gives way to the list, but a list gives way to the
    // ball. With one entry it is the ball, and with none it takes a claim to avoid empty.
    if (showState != State::list && ui_list->count() > 1) return State::list;
    return ui_icon->isClaimed() || ui_list->count() > 0 ? State::icon : State::empty;
}

void ActivityTheme_B_Move_Node::switchIconAndList(bool quiet) {
    const bool opens = showState == State::list;
    const float seconds = ui_list->playActionShowList(opens, quiet);
    // The ball fades for as long as the list unfolds. A closing list goes on fading 0.2 s after
    // the ball is fully there: 0.33 s of folding makes a fade of 0.53 s.
    const float fadeOut = opens ? seconds : seconds + kListFadeSeconds;
    if (quiet) {
        updateShowState();
    } else {
        Node& coming = opens ? static_cast<Node&>(*ui_list) : *ui_icon;
        Node& going = opens ? static_cast<Node&>(*ui_icon) : *ui_list;
        coming.setVisible(true);
        coming.setOpacity(0);
        coming.run(action::fadeIn(opens ? kListFadeSeconds : seconds), kLayerFade);
        going.run(action::sequence(action::fadeOut(fadeOut), action::hide()), kLayerFade);
    }
    updateMoveRect();
    moveToSide(false, seconds);
    announceStateAfter(seconds);
    // A quiet switch has nothing to wait for, so waiting callers are answered within this call.
    quiet ? endChange() : endChangeAfter(fadeOut);
}

/// For one that opens by itself: it lies over the reels.
void ActivityTheme_B_Move_Node::closeListIfUnused() {
    // changeState and a touch on the sidebar clear this flag, which keeps a list in use open.
    _openedByItself = true;
    closeUnusedListAfter(kBubbleHold + 2);  // bubbles that take no turn are gone by then too
}

void ActivityTheme_B_Move_Node::closeUnusedListAfter(float seconds) {
    const auto close = [this] {
        // Checked when the wait is over, as the list may have been used or closed meanwhile.
        if (!_openedByItself || showState != State::list) return;
        // While a tip of its own is showing, it asks again every second. followEntries also works
        // while the sidebar is sent away, where changeState would do nothing.
        sidebar().tips().isShowingOwn() ? closeUnusedListAfter(1) : followEntries(State::icon);
    };
    run(action::sequence(action::wait(seconds), action::call(close)), kUnusedList);
}

// Brings layers, list height and items in line with showState at once, cutting short whatever fade
// is running.
void ActivityTheme_B_Move_Node::updateShowState() {
    const auto showLayer = [](Node& layer, bool visible) {
        // A fade-out left running would end by hiding a layer that may be wanted again.
        layer.stopAction(kLayerFade);
        layer.setOpacity(255);
        layer.setVisible(visible);
    };
    showLayer(*ui_icon, showState == State::icon);
    showLayer(*ui_list, showState == State::list);
    showLayer(*ui_item, showState == State::item);
    // Folds the list whenever it is not on show, so that its next opening grows from the collapsed
    // height.
    ui_list->playActionShowList(showState == State::list, true);
    for (const auto& item : ui_item->children()) item->setVisible(item.get() == getItemById(item_id));
}

// ---- Out and in ----

/// It takes no touches while it moves by itself.
void ActivityTheme_B_Move_Node::move(Action motion) {
    enableTouch(false);
    // If this action is stopped midway, the call that turns touches on again does not run.
    run(action::sequence(std::move(motion), action::call([this] { enableTouch(true); })), actionTag_self_move);
}

void ActivityTheme_B_Move_Node::moveOutSide() { move(slideOutTo(outPoint())); }

void ActivityTheme_B_Move_Node::moveInSide() {
    updateShowState();
    updateMoveRect();
    move(slideInTo(edgePoint(position().y)));
}

void ActivityTheme_B_Move_Node::moveOutSideChangeState() {
    _changeStateMoving = true;
    const Vec2 out = outPoint();
    updateMoveRect();
    // Back to the ball it lands at the height the ball was left at; otherwise it returns at the
    // height it went out.
    const Vec2 landing = edgePoint(showState == State::icon ? _iconBackPos.value_or(out).y : out.y);
    // Height and layers change between the two slides, while it is out, so the way in is purely
    // horizontal.
    move(action::sequence(slideOutTo(out), action::place({out.x, landing.y}),
                          action::call([this] { updateShowState(); }), slideInTo(landing),
                          action::call([this] { _changeStateMoving = false; })));
    announceStateAfter(2 * kSlideSeconds);
    endChangeAfter(2 * kSlideSeconds);
}

/// For whoever is about to move the sidebar in the middle of that motion.
void ActivityTheme_B_Move_Node::endOutAndIn() {
    // Does nothing unless an out-and-in is under way, so other motions are left alone.
    if (!std::exchange(_changeStateMoving, false)) return;
    stopAction(actionTag_self_move);
    // The swap that was due at the far end of the stopped motion is made up for here.
    updateShowState();
}

// ---- The end of a change ----

void ActivityTheme_B_Move_Node::announceStateAfter(float seconds) {
    // The state is read when the wait ends, not when it begins; none and empty are not announced.
    const auto announce = [this] {
        namespace events = EVENTNAMES::ACTIVITY_THEME;
        auto& center = EventCenter::getInstance();
        if (showState == State::icon) return center.pushEvent(events::B_MOVE_ON_SHOW_ICON, idOrNone(ui_icon->iconId()));
        if (showState == State::item) return center.pushEvent(events::B_MOVE_ON_SHOW_ITEM, idOrNone(item_id));
        if (showState != State::list) return;
        center.pushEvent(events::B_MOVE_ON_SHOW_LIST);
        if (ui_list) ui_list->updateListTip();
    };
    run(action::sequence(action::wait(seconds), action::call(announce)), actionTag_state_show);
}

void ActivityTheme_B_Move_Node::endChangeAfter(float seconds) {
    _changing = true;
    run(action::sequence(action::wait(seconds), action::call([this] { endChange(); })), kChangeEnd);
}

void ActivityTheme_B_Move_Node::endChange() {
    stopAction(kChangeEnd);
    // Lowered before the answers go out, so a callback that calls afterChange again is run at
    // once, not queued.
    _changing = false;
    answer(_afterChange);
}

// Runs the call immediately when no change is in progress, otherwise keeps it until endChange.
void ActivityTheme_B_Move_Node::afterChange(Function<void()> call) {
    if (_changing)
        _afterChange.push_back(std::move(call));
    else
        call();
}

}
