/*
 * Turns option structs into timed actions on a window and answers the seconds after which the
 * caller may go on. Opening functions end in open(), which runs motion and fade side by side;
 * window closings end in close(), which puts the callback and the removal on the root and the
 * motion on the window. closeDialog and hideCPop first pass beginLeaving, whose mark lets a dialog
 * leave just once. popWin_2 keeps its touch mask in a Shield component on the window, where
 * removeShield finds it again.
 */
#include "src/UI/DialogMotion.h"

#include "engine/App.h"
#include "engine/scene/Action.h"
#include "engine/scene/Input.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Sprite.h"
#include "src/Common/GameScene.h"
#include "src/Common/Nodes.h"
#include "src/Common/ThemePause.h"
#include "src/UI/Adapt.h"
#include "src/UI/Dialog.h"
#include "src/UI/PopDelay.h"

namespace ravo {

namespace {

constexpr float kOpened = 0.4f;  // whatever the duration: callers count on it

/// The touch mask behind a window.
struct Shield : Component {
    NodeHandle layer;
};

float open(Node* window, PopWin& options, float opacity, Action motion, Action fade = action::sequence({})) {
    if (!window) {
        options.callback();
        return kOpened;
    }
    window->setVisible(true);
    window->setCascades(true, true);
    window->setOpacity(opacity);
    // The callback hangs on the motion, not on the returned time. With popWin_4 and a duration of
    // 0.36 the growth takes 1.6 * 0.36 = 0.576 s after a delay of 0.01 s, so the callback comes at
    // about 0.586 s while the caller goes on at 0.4 s.
    window->run(
        action::sequence(action::wait(options.delay), std::move(motion), action::call(std::move(options.callback))));
    window->run(action::sequence(action::wait(options.delay), std::move(fade)));
    return kOpened;
}

float grow(Node* window, PopWin& options, float opacity, Action fade) {
    // A null window is passed on, because open() still has to call the callback.
    if (window) window->setScale(0.1f);
    return open(window, options, opacity,
                action::scaleTo(1.6f * options.duration, options.scale).eased(ease::backOut()), std::move(fade));
}

/// When the root is removed: after the callback, however long that waits.
float removalTime(const PopExit& options, float outTime) {
    // With a delay of 0.01 and an outTime of 0.2 the motion ends at 0.21. Without callDelay the
    // callback comes at that same moment, so the removal moves to 0.31; with a callDelay of 0.1 it
    // stays at 0.21, and with 1 it is at 1.1.
    const float end = options.delay + outTime, called = options.callDelay.value_or(end);
    return end > called ? end : called + 0.1f;
}

void close(Node* window, PopExit& options, float outTime, Action motion, Action other = action::sequence({})) {
    Node* root = options.rootNode ? options.rootNode : window;
    // With neither root nor window no node can run the waiting, so the callback comes at once.
    if (!root) return options.callback();
    const float called = options.callDelay.value_or(options.delay + outTime);
    // Only the callback is moved out of `options`: fadeoutWin reads the times in it again after
    // this call.
    if (options.callback) root->run(action::sequence(action::wait(called), action::call(std::move(options.callback))));
    if (options.isRemoveSelf)
        root->run(action::sequence(action::wait(removalTime(options, outTime)), action::removeSelf()));

    // A root without a window has its callback and removal scheduled by now; only the motion is
    // left out.
    if (!window) return;
    window->setCascades(true, true);
    window->run(action::sequence(action::wait(options.delay), std::move(motion)));
    window->run(action::sequence(action::wait(options.delay), std::move(other)));
}

/// Returns false when the dialog leaves already. From now on the slot's pause leaves it alone. One that was paused with
/// the slot would stay for ever.
bool beginLeaving(Dialog* dialog) {
    // A null dialog also answers false, and the callers then drop their callbacks without calling
    // them.
    if (!dialog || dialog->mark("isLeaving")) return false;
    for (const char* mark : {"isHiding", "isLeaving"}) dialog->setMark(mark, true);
    resumeAllActionsOnNode(dialog);
    return true;
}

void removeShield(Node* window, float delay) {
    auto* shield = window ? window->component<Shield>() : nullptr;
    if (!shield || !shield->layer) return;
    if (delay > 0)
        shield->layer->run(action::sequence(action::wait(delay), action::removeSelf()));
    else
        shield->layer->removeFromParent();
    // Cleared even if the removal is only scheduled: the old layer goes by its own action, and the
    // component is free to hold the layer of the next popWin_2.
    shield->layer = nullptr;
}

}

// ---- Opening ----

float popWin(Node* window, PopWin options) { return grow(window, options, 0, action::fadeIn(0.8f * options.duration)); }
// Starts at full opacity with an empty fade, so only the scale changes.
float popWin_6(Node* window, PopWin options) { return grow(window, options, 255, action::sequence({})); }

float popWin_4(Node* window, PopWin options) {
    if (window && libDebug::isDebugPopDelay()) libDebug::checkNodeDebugPopDelay(*window);
    return popWin(window, std::move(options));
}

float popWin_2(Node* window, PopWin options) {
    // Replaces whatever scale the caller gave.
    options.scale = 1;
    popWin(window, std::move(options));
    // The mask becomes a sibling of the window, so a window without a parent opens without one.
    if (!window || !window->parent()) return kOpened;
    // Opening twice without closing would otherwise leave the earlier mask behind with no handle
    // to it.
    removeShield(window, 0);
    Node* layer = window->parent()->addChild(std::make_unique<ColorLayer>(Color{0, 0, 0, 0}, window->size()),
                                             window->zOrder() - 1);
    // The layer has alpha 0 and is there to claim touches, which returning true from `began` does.
    addTouchListener(*layer, {.began = [](const Touch&) { return true; }});
    auto* shield = window->component<Shield>();
    (shield ? *shield : window->addComponent<Shield>()).layer = layer;
    return kOpened;
}

float popWin_3(Node* window, PopWin options) {
    // `options.scale` plays no part here. With 0.3 the window swells to 1.1 while it fades in for
    // 0.3 s, then settles at 1 within another 0.1 s.
    const float swell = options.duration;
    return open(window, options, 0, action::sequence(action::scaleTo(swell, 1.1f), action::scaleTo(0.1f, 1)),
                action::fadeIn(swell));
}

float popWin_5(Node* window, PopWin options) {
    // The fade starts from 125 of 255, about half visible, and a duration of 0.3 makes it last
    // 0.48 s.
    const Easing easing = options.is_in ? ease::cubicIn() : ease::cubicOut();
    return open(window, options, 125, action::fadeIn(1.6f * options.duration).eased(easing));
}

// ---- Closing ----

float popExitWin(Node* window, PopExit options) {
    const float speed = options.speed, delay = options.delay;
    // Swelling and shrinking take 0.1 + 0.3 = 0.4 s times speed. The fade takes 0.3 of that, so
    // the window is invisible before it has shrunk to nothing.
    close(window, options, 0.4f * speed,
          action::sequence(action::scaleTo(0.1f * speed, 1.1f), action::scaleTo(0.3f * speed, 0.0f)),
          action::fadeOut(0.3f * speed));
    return delay + 0.4f * speed;
}

float popExitWin_2(Node* window, PopExit options) {
    options.speed = 1;
    const float seconds = popExitWin(window, std::move(options));
    // The mask goes as soon as the closing starts, so what lies behind can be touched during the
    // motion.
    removeShield(window, 0);
    return seconds;
}

float popExitWin_3(Node* window, PopExit options) {
    const float delay = options.delay;
    // The caller goes on when the fade is over, at 0.21 s with the default delay, but the callback
    // counts from 0.4 and comes at 0.41 s.
    close(window, options, 0.4f, action::sequence(action::scaleTo(0.1f, 1.1f), action::scaleTo(0.1f, 1)),
          action::fadeOut(0.2f));
    return delay + 0.2f;
}

float popExitEase(Node* window, PopExit options) {
    const float speed = options.speed, delay = options.delay, half = 0.2f * speed;
    // The goal is worked out once, before anything moves; a target that moves later is not
    // followed. Without a target the window heads for position zero in its parent.
    const Vec2 to = options.targetNode ? getNodePos(window, getWorldPos(options.targetNode)) : Vec2{};
    // At speed 1 the window shrinks to 0.4 in 0.2 s and to 0 in another 0.2 s. The move starts
    // with the second half and takes 5 / 30 = 0.167 s, so it arrives just before the window
    // vanishes.
    close(window, options, 0.4f * speed,
          action::sequence(action::scaleTo(half, 0.4f).eased(ease::out(2)),
                           action::scaleTo(half, 0.0f).eased(ease::in(2))),
          action::sequence(action::wait(half), action::moveTo(5 / 30.0f * speed, to).eased(ease::in(2))));
    return delay + 0.4f * speed + 0.1f;
}

float fadeoutWin(Node* window, PopExit options) {
    const float end = options.delay + options.outTime;
    close(window, options, options.outTime, action::fadeOut(options.outTime));
    // The mask is a sibling and does not go with the window, so it gets its own removal: at 0.31 s
    // with the default times.
    removeShield(window, removalTime(options, options.outTime));
    return end;
}

float closeDialog(Dialog* dialog, const std::function<float(Node*, PopExit)>& motion, CloseDialog options) {
    if (!beginLeaving(dialog)) {
        options.callback.drop();
        options.callback_remove.drop();
        return 0;
    }
    setEnableRecursiveCascading(dialog, true);
    // The motion gets neither callback nor isRemoveSelf: the sequence on the dialog below does
    // both, timed by the seconds that the motion answers.
    const float seconds = motion(dialog->root(), {.targetNode = options.targetNode});
    if (options.callback_remove) dialog->not_on_destory_hideAction = true;
    dialog->hideMask(seconds);
    // By then the dialog has been removed and can't time anything, so a helper node on the scene
    // waits the 0.1 s and removes itself. Without a scene the call comes at once.
    auto afterRemoval = [call = std::move(options.callback_remove)]() mutable {
        if (!call || !scene()) return call();
        Node* timer = scene()->addChild(Node::create());
        timer->run(action::sequence(action::wait(0.1f), action::call(std::move(call)), action::removeSelf()));
    };
    // The removal stands before both calls, so each finds the dialog gone already.
    dialog->run(action::sequence(action::wait(seconds), action::removeSelf(), action::call(std::move(options.callback)),
                                 action::call(std::move(afterRemoval))));
    return seconds;
}

// ---- Event popups ----

float showCPop(Node* popup, float delay, Once<> callback) {
    // Unlike in hideCPop, a missing popup still gets its callback called.
    if (!popup) {
        callback();
        return 0;
    }
    popup->run(action::sequence(action::wait(delay), action::show(), action::call(std::move(callback))));
    return delay;
}

float hideCPop(Dialog* popup, float delay, Once<> callback) {
    if (!beginLeaving(popup)) {
        callback.drop();
        return 0;
    }
    // The popup itself gets no motion here: its mask fades during the delay, then it is removed
    // and the callback follows.
    popup->hideMask(delay);
    popup->run(action::sequence(action::wait(delay), action::removeSelf(), action::call(std::move(callback))));
    return delay;
}

}
