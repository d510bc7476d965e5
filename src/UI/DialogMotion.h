#pragma once
// How dialogs open and close:
//
//   popWin_4(root(), {.duration = 0.36f, .scale = scale});
//   closeDialog(this, popExitWin, {.callback = std::move(done)});  // in leaveScene()
//
// Each answers the seconds after which its caller goes on; an opening motion runs a little longer than that. A layout
// may lack the window: then nothing moves, and its caller goes on all the same.

#include "engine/base/Once.h"
#include "engine/scene/Node.h"

#include <functional>
#include <optional>
#include <string_view>

namespace ravo {

class Dialog;

// --- Opening

struct PopWin {
    float delay = 0.01f;
    float duration = 0.3f;
    float scale = 1;
    Once<> callback;  ///< when the motion has ended
    bool is_in = false;
};
/// Grows out of its place, a little beyond its scale and back, while it fades in.
float popWin(Node* window, PopWin options = {});
float popWin_2(Node* window, PopWin options = {});  ///< and keeps all touches from what lies behind, until it closes
float popWin_3(Node* window, PopWin options = {});  ///< a short swell from the scale that it has
float popWin_4(Node* window, PopWin options = {});  ///< what nearly all dialogs use
float popWin_5(Node* window, PopWin options);       ///< only fades in; `is_in`: slowly first. Needs a duration
float popWin_6(Node* window, PopWin options = {});  ///< grows without a fade

// --- Closing

struct PopExit {
    Node* rootNode = nullptr;  ///< what waits for the callback and is removed; left out: the window
    float delay = 0.01f;
    bool isRemoveSelf = false;  ///< removes the root when all is over
    Once<> callback;
    std::optional<float> callDelay;  ///< left out: when the motion ends
    float speed = 1;                 ///< 2 takes twice as long
    float outTime = 0.2f;            ///< of fadeoutWin
    Node* targetNode = nullptr;      ///< of popExitEase
};
/// Swells a little and shrinks away while it fades out.
float popExitWin(Node* window, PopExit options = {});
float popExitWin_2(Node* window, PopExit options = {});  ///< for popWin_2
float popExitWin_3(Node* window, PopExit options = {});  ///< swells, and fades before it shrinks
float popExitEase(Node* window, PopExit options = {});   ///< shrinks into the target node
float fadeoutWin(Node* window, PopExit options = {});    ///< stays in its place; its caller removes it

struct CloseDialog {
    Once<> callback;         ///< right after the dialog is gone
    Once<> callback_remove;  ///< 0.1 s later; the popup queue then waits for PopupController::setHideKey
    Node* targetNode = nullptr;
};
/// For Dialog::leaveScene: the motion on the dialog's root, its mask fades, then it is removed. Only the first call
/// counts; the answer of any other is 0.
float closeDialog(Dialog* dialog, const std::function<float(Node*, PopExit)>& motion = fadeoutWin,
                  CloseDialog options = {});

// --- The small popups of events
float showCPop(Node* popup, float delay = 0, Once<> callback = {});
float hideCPop(Dialog* popup, float delay = 0, Once<> callback = {});

}
