/*
 * Grows a node to its layout scale or folds it to zero. updateShow settles the new state, the
 * earlier callback and the timer, then move() runs the motion or jumps to its end.
 */
#include "src/UI/UIComponent/ScaleBubble.h"

#include "engine/scene/Action.h"

namespace ravo {

namespace {
constexpr int kMotion = 0xB0BB1E, kAutoHide = kMotion + 1;
}

void ScaleBubble::attached() {
    _scale = node().scale();
    node().setVisible(false);
}

ScaleBubble& ScaleBubble::setOptions(Options options) {
    _options = std::move(options);
    return *this;
}

void ScaleBubble::updateShow(Show wanted) {
    const bool show = wanted.opposite ? !_shown : wanted.show;
    const bool changes = show != _shown;
    _shown = show;
    // Still set only when its motion hasn't ended; that motion is now replaced, so the callback
    // runs here.
    if (const Once<> replaced = std::exchange(_onEnd, std::move(wanted.onShowEnd))) replaced();
    // Each call starts the wait afresh.
    node().stopAction(kAutoHide);
    if (_shown && _options.autoDelay > 0)
        node().run(
            action::sequence(action::wait(_options.autoDelay), action::call([this] { updateShow({.show = false}); })),
            kAutoHide);
    // Asking for the state that it already has jumps to the end, even in mid-motion.
    move(wanted.quiet || !changes);
    if (changes && _options.onChange) _options.onChange(_shown);
}

void ScaleBubble::move(bool quiet) {
    const Vec2 folded{0, 0}, target = _shown ? _scale : folded;
    const auto arrived = [this] {
        node().setVisible(_shown);
        if (const Once<> ended = std::exchange(_onEnd, {})) ended();
    };
    if (quiet) {
        node().stopAction(kMotion);
        node().setScale(target);
        return arrived();
    }
    // A hidden bubble may still have full scale from the layout; one that is just folding grows on
    // from where it is.
    if (_shown && !node().visible()) node().setScale(folded);
    node().setVisible(true);
    const Easing easing = _shown ? ease::backOut() : ease::cubicIn();
    node().run(action::sequence(action::scaleTo(_shown ? _options.showTime : _options.hideTime, target).eased(easing),
                                action::call(arrived)),
               kMotion);
}

}
