/*
 * Runs a dialog from opening to removal. Opening registers it and takes the touches at once, while
 * the window, its sound and the mask follow after the delay. Closing runs once, in a fixed order:
 * the dialog's own hook, the opener's callback, the queue, then the motion out. The mask is a
 * child of the dialog and is rebuilt when the window changes.
 */
#include "src/UI/Dialog.h"

#include "engine/App.h"
#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "src/Common/FadeAway.h"
#include "src/Common/Music.h"
#include "src/Common/Touch.h"
#include "src/Include/Screen.h"
#include "src/UI/Adapt.h"
#include "src/UI/DialogMotion.h"
#include "src/UI/PopupController.h"

namespace ravo {

// How the device is held is noted once here; place() asks again, since it may change later.
Dialog::Dialog(std::string_view layout)
    : isPortrait(app().view().portrait()),
      hasPortraitRes(layout.ends_with("_v")),
      _layout(layout),
      _node(addChild(Node::create())) {
    _node->setNoStep(true);
    setMark("isDialog", true);
}

Node* Dialog::root() const { return _node->childByName("root"); }

void Dialog::place() {
    setPosition(app().view().size().center());
    // The device may have been turned since the layout was chosen.
    const bool isUpright = app().view().portrait();
    // Across means that layout and window are held differently: "shop_v" in a wide window, or
    // "shop" in an upright one. The two cases take different scales.
    const bool isAcross = isUpright ? !hasPortraitRes : _layout.ends_with("_v");
    node().setScale(isAcross ? SHRINKSCALE_V() : SHRINKSCALE_H());
}

void Dialog::show(double delay) {
    // Comes before the wait, so the dialog swallows touches and is known to the popup queue while
    // still unseen.
    showActions();
    run(action::sequence(action::wait(static_cast<float>(delay)), action::call([this] {
                             if (isHiding()) return;  // closed before it was seen
                             setVisible(true);
                             playMusic("game7");
                             popWin_4(root(), {.duration = 0.36f});
                             showMask(app().view().portrait(), 0.2);
                         })));
}

/// Whatever fails on the way, the dialog goes: it takes all touches, and can't be closed again.
void Dialog::hide() {
    if (isHiding()) return;
    // Set before any hook runs, so a hide() called from within one returns at once.
    setMark("isHiding", true);
    // The hooks may destroy the dialog. The handle then turns false, and each later step asks it
    // before using this object again.
    const Handle<Dialog> self(this);
    guard("dialog closing", [this] { onClosing(); });
    // With the flag set, the callback and the queue are left waiting, but the dialog still leaves
    // the scene.
    if (self && !not_on_destory_hideAction) {
        guard("popup callback", [this] { runCallback(); });
        if (self) popups().dialogCloses(*this);
    }
    if (self) leaveScene();
}

void Dialog::onClosing() {
    // A dialog closed during its delay was never seen, so it makes no sound.
    if (visible()) playMusic("05_layer_close");
}

void Dialog::leaveScene() { closeDialog(this, popExitWin); }

void Dialog::onBackKey() {
    if (_tapHides) return hide();
    if (!root()) return;
    // The first of these buttons that is there and shown is tapped, so a hidden close button gives
    // way to a collect button.
    for (const char* name : {"btn_close", "btn_collect", "collect_btn"})
        if (auto* button = root()->item<Button>(name); button && button->shown()) return button->tap();
}

void Dialog::showActions() {
    setListenerSwallowTouchStatus(true);
    // Registered once, even if a dialog with its own order calls this again. The listener stays
    // after the first key, as one press need not close the dialog.
    if (!_key) {
        const auto back = [this] {
            if (!isHiding()) onBackKey();
        };
        _key = addKeyboardEvent(this, back, {.onetimeonly = false});
    }
    onWindowChanged(*this, [this] { windowChanged(); });
    popups().dialogOpens(*this);
}

Once<> Dialog::takeCallback() { return popups().takeCallback(*this); }
void Dialog::runCallback() { popups().runCallback(*this); }

void Dialog::setListenerSwallowTouchStatus(bool swallow) {
    // The listeners are added once; later calls only change whether they swallow. Accepting every
    // touch at its start is what brings its end here, where a tap may close the dialog. The wheel
    // listener reads the field at each scroll, so it follows the latest setting.
    if (!_touch) {
        _touch = addTouchListener(*this, {.began = [](const Touch&) { return true; },
                                          .ended =
                                              [this](const Touch&) {
                                                  if (_tapHides) hide();
                                              }});
        addMouseListener(*this, {.scrolled = [this](Vec2, Vec2) { return _swallows; }});
    }
    _swallows = swallow;
    setSwallow(*this, _touch, swallow);
}

void Dialog::showMask(bool isPortrait, double seconds, float opacity) {
    // Takes an earlier mask away first, so two never darken the scene together.
    hideMask(0);
    const Size window = isPortrait ? Size{FRAME_HEIGHT(), FRAME_WIDTH()} : Size{FRAME_WIDTH(), FRAME_HEIGHT()};
    auto* mask = addChild(std::make_unique<ColorLayer>(Color{0, 0, 0, 255}, window), -1);
    // The dialog stands in the middle of the window, so the mask starts half a window to the left
    // and below: a width of 1000 starts at -500.
    mask->setPosition({-window.width / 2, -window.height / 2});
    mask->setOpacity(0);
    mask->run(action::fadeTo(static_cast<float>(seconds), opacity));
    _mask = mask;
}

void Dialog::windowChanged() {
    place();
    if (!_mask) return;
    // Read before the mask is replaced. The new one starts at 0, so the old opacity is set
    // directly and the scene doesn't flash bright.
    const float opacity = _mask->opacity();
    showMask(app().view().portrait(), 0, opacity);
    _mask->setOpacity(opacity);
}

void Dialog::hideMask(double seconds) {
    if (!_mask) return;
    fadeAway(*_mask, static_cast<float>(seconds));
    // Forgotten at once, even while it still fades, so a new mask or a window change doesn't touch
    // it.
    _mask = nullptr;
}

}
