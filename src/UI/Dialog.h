#pragma once
// The life of a dialog: it opens, dims what lies behind it, keeps the touches to itself, and closes once. Dialogs
// derive from CreatorNode, which draws their layout, and mostly need no more than that:
//
//   class BadgeGet : public CreatorNode {
//   public:
//       explicit BadgeGet(const Value& data) : CreatorNode("badge/ui/badge_get"), _data(data) {}
//       void loadControls() override { onTap("root.btn_ok", [this] { hide(); }); }
//   };
//
// PopupController shows a dialog by its key, openDialog (there too) one that its opener has made.

#include "engine/base/Once.h"
#include "engine/scene/Input.h"
#include "engine/scene/Node.h"

namespace ravo {

/// Z-orders in the scene. The scene's own layer lies below them all.
namespace DIALOG_ORDER {
inline constexpr int FRAME = -5;  ///< hosts other dialogs, which may lie at any order from 0: vault, dashboard, bonus
inline constexpr int POPUP = 3, STORE = 3;
}

class Dialog : public Node {
public:
    explicit Dialog(std::string_view layout = {});
    const std::string& layout() const { return _layout; }

    Node& node() const { return *_node; }  ///< holds the layout, and fits it into the window
    virtual Node* root() const;            ///< the window that opens and closes with a motion; may be missing

    /// Opens after `delay` seconds. The dialog stands in the scene already, hidden and in its place.
    virtual void show(double delay);
    /// The one way to close it: onClosing(), the opener's callback, the queue goes on, leaveScene(). Only the first
    /// call counts. What a dialog does of its own belongs in one of the two hooks.
    void hide();
    bool isHiding() const { return static_cast<bool>(mark("isHiding")); }  ///< closing has begun
    /// The same as its close button, "btn_close", or as a tap that closes it; a prize that has neither is collected.
    /// Else nothing, and nobody behind it hears the key.
    virtual void onBackKey();
    /// The back key takes a prize: there is nothing to decide. Automatic spins then wait less long for the player.
    virtual bool showsPrize() const { return false; }

    /// The opener's callback, for the dialog that follows: this one no longer runs it. From show() on.
    Once<> takeCallback();
    void dropCallback() { takeCallback().drop(); }  ///< on purpose: whoever waits for this dialog does not go on

    // The steps of show, for a dialog with an order of its own.
    virtual void place();  ///< in the middle of the window, as it is held now
    void showActions();    ///< tells PopupController that it opens
    /// Dims everything behind the dialog, in a window held that way.
    void showMask(bool isPortrait, double seconds, float opacity = 190);
    void showMask2(bool isPortrait, double seconds, float opacity = 190) { showMask(isPortrait, seconds, opacity); }
    void hideMask(double seconds);
    void windowChanged();                              ///< puts the dialog and its mask in their places again
    void setListenerSwallowTouchStatus(bool swallow);  ///< false: what it leaves free hears touches and the wheel
    void changeHideMaskEnable(bool enabled) { _tapHides = enabled; }  ///< a tap anywhere closes it

    const bool isPortrait;                  ///< how the device was held when the dialog was made
    bool hasPortraitRes;                    ///< its layout is drawn for a device held upright: named "..._v"
    int zorderCount = DIALOG_ORDER::POPUP;  ///< in the scene
    double showDelay = 0;                   ///< when its opener names none
    /// Opener and queue wait until somebody calls setHideKey with its layout, after the dialog is gone.
    bool not_on_destory_hideAction = false;

protected:
    /// Closing has begun, and nobody knows yet: hands back what the dialog has taken (screen, music, events). The
    /// default is the closing sound; without a call to it the dialog closes silently.
    virtual void onClosing();
    /// The opener and the queue have gone on: the closing motion, and the dialog's removal.
    virtual void leaveScene();
    void runCallback();  ///< the opener's, once; for onClosing(), where a step has to come after it

private:
    std::string _layout;
    NodeHandle _node, _mask;
    ListenerId _touch = 0, _key = 0;
    bool _tapHides = false;
    bool _swallows = false;
};

}
