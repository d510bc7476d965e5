/*
 * Shows and hides a bubble that exists twice, once for either side of the screen. An entry that
 * scrolls into view asks for a turn, the turn calls updateTipShow, and move runs the animation,
 * whose end starts the hide. _last holds the latest request and filters repeats, _hasShowed limits
 * the shows, and _endTurn is called when the bubble is gone, to let the next one follow.
 */
#include "src/Hosts/ActivityTheme/ActivityThemeBaseListTip.h"

#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/BubbleMotion.h"
#include "src/Hosts/ActivityTheme/IconTools.h"
#include "src/Hosts/ActivityTheme/SidebarEvents.h"
#include "src/UI/libUI.h"

namespace ravo {

ActivityThemeBaseListTip::ActivityThemeBaseListTip(std::string_view id, std::string_view tag, std::string_view layout)
    : _id(id) {
    if (Node* built = libUI::createCreatorNode(*this, layout)) built->setNoStep(true);
    _left = &nodeAt(*this, "left_tip", layout);
    _right = &nodeAt(*this, "right_tip", layout);
    // Scale 0 is the hidden state, in line with the initial _last of a quiet hide.
    _left->setScale(0);
    _right->setScale(0);
    listenEvent(tag == kListTag);
    sidebar().tipRecords().refreshEnterThemeKey();
    sidebar().tipRecords().addEnterThemeShowTip(id);
}

void ActivityThemeBaseListTip::listenEvent(bool inList) {
    namespace events = EVENTNAMES::ACTIVITY_THEME;
    followSidebarSide(*this, [this](bool isLeft) { onChangeSide(isLeft); });
    observeEvent(*this, events::B_MOVE_TIP_SHOWED, [this](const Value& id) { onTipShowed(id.text()); });
    if (inList) observeEvent(*this, events::B_MOVE_ON_SHOW_LIST, [this] { _readyShow = true; });
}

void ActivityThemeBaseListTip::cancelEvent() { EventCenter::getInstance().removeObject(this); }

// At the left edge the right bubble is visible, and the other way round.
void ActivityThemeBaseListTip::onChangeSide(bool isLeft) {
    libUI::setNodeVisible(_right.get(), isLeft);
    libUI::setNodeVisible(_left.get(), !isLeft);
}

void ActivityThemeBaseListTip::onActivityThemeBListScroll(bool show, bool quiet) {
    _isInView = show;
    if (!show) return updateTipShow(false, quiet);
    // The test of _readyShow comes first, so a wish to show is not used up before the list has
    // opened.
    if (!_readyShow || !std::exchange(needShow, false)) return;
    if (quiet) return updateTipShow(true, true);
    showInTurn([this] {
        // Asked when the turn comes. If the entry has scrolled away by then, the wish is set again
        // for the next time it comes into view.
        needShow = !_isInView;
        return _isInView;
    });
}

void ActivityThemeBaseListTip::showInTurn(std::function<bool()> mayShow) {
    const auto show = [this](Once<> done) {
        _endTurn = SharedCallback(std::move(done));
        updateTipShow(true, false);
        // A refused show starts no animation that could end the turn, so it is given back here at
        // once.
        if (!_isShowing) std::exchange(_endTurn, {})();
    };
    sidebar().showThemeTipList(
        {.key = _id, .pop_func = show, .check_func = std::move(mayShow), .node = this, .scrolls = false});
}

bool ActivityThemeBaseListTip::isRepeat(Request request) const {
    // A quiet request still passes after an animated one of the same direction and cuts it short.
    // An animated hide after a quiet hide is a repeat, as there is nothing to fold.
    return _last.show == request.show && (_last.quiet == request.quiet || !request.quiet);
}

void ActivityThemeBaseListTip::updateTipShow(bool show, bool quiet) {
    if (isRepeat({show, quiet})) return;
    if (!show) return move({show, quiet}, {});
    // The exchange marks the bubble as shown even if the records then refuse it, so it does not
    // ask again.
    if (std::exchange(_hasShowed, true) || !sidebar().tipRecords().isThemeTipCountEnable(_id)) return;
    move({show, quiet}, [this] {
        updateTipShow(false, false);
        EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_THEME::B_MOVE_TIP_SHOWED, _id);
    });
}

void ActivityThemeBaseListTip::forceUpdateShowTip(bool show, bool quiet) {
    if (isRepeat({show, quiet})) return;
    move({show, quiet}, [this, show] { show ? forceUpdateShowTip(false, false) : onForceUpdateShowTipEnd(); });
    onForceUpdateShowTip();
}

/// Both bubbles move alike, so that a change of side shows the same state. `onEnd` follows the hold or the fold.
void ActivityThemeBaseListTip::move(Request request, std::function<void()> onEnd) {
    if (!_left || !_right) return;
    _last = request;
    // This also drops the end callback of an interrupted move. A show cut off by a hide leaves
    // _endTurn to that hide.
    _left->stopActions();
    _right->stopActions();
    if (request.quiet) {
        _isShowing = request.show;
        _left->setScale(request.show ? 1.0f : 0.0f);
        _right->setScale(_left->scale());
        if (!request.show) std::exchange(_endTurn, {})();
        return;
    }
    // A hide leaves the flag set until the fold has finished.
    _isShowing |= request.show;
    Action motion = request.show ? action::sequence(bubblePop(), action::wait(kBubbleHold)) : bubbleFold();
    // Only the right bubble carries the callback, so it runs once for the pair.
    _left->run(motion.clone());
    _right->run(action::sequence(std::move(motion), action::call([this, request, onEnd = std::move(onEnd)] {
                                     _isShowing = request.show;
                                     if (onEnd) onEnd();
                                     if (!request.show) std::exchange(_endTurn, {})();
                                 })));
}

}
