#pragma once
// Touches and the back key on plain nodes. For an ordinary button take addTouchEvent (src/UI/TouchEvents.h).
// Handlers go with their node. A layout may lack the node: then nothing is bound.

#include "engine/scene/Button.h"

#include <functional>

namespace ravo {

// --- Does a touch hit the node? In a touch listener's handlers. The box is the node's own, grown by its scale once
// more: on a node whose scale is not 1 it is larger or smaller than what is drawn. Edges count as inside.
bool containsPoint(const Touch& touch, const Node& node);
bool containsPointByRepair(const Touch& touch, const Node& node);   ///< exactly the node's box, at any scale
bool containsPointWithAncor(const Touch& touch, const Node& node);  ///< a box around the node's origin
struct BoxPart {
    float minX = 0.1f, minY = 0.25f, maxX = 0.75f, maxY = 0.82f;
};
bool containsPointWithScale(const Touch& touch, const Node& node, BoxPart part = {});  ///< only this part of the box

// --- Touches
/// Answers 0 without a node or a `began` handler.
ListenerId addEventToNode(Node* node, TouchListener listener);
void removeClickEvent(Node* node);  ///< every listener of the node, for keys too

struct ClickEvent {
    std::function<void(Node&)> down;      ///< pressed inside
    std::function<void(Node&)> up;        ///< let go, wherever that was
    bool isIgnoreSwallow = false;         ///< the touch also goes to what lies behind
    std::function<void()> clickOutEvent;  ///< let go outside; with it, touches are taken wherever they begin
};
void addClickEvent(Node* node, std::function<void()> clickEvent, ClickEvent options = {});

/// A button on something that moves under the finger: touches also go to what lies behind, and one that has moved more
/// than a little is no tap.
void addBtnEvent(Button* btn, std::function<void()> event);
/// A node with the children "button", "normal" and "press": the last two are its looks. Its mark "touchEnabled"
/// switches it off.
void specialBtnFunc(Node* btnNode, std::function<void()> event);
/// For a button's own handler: larger by `scale` while it is pressed.
void zoomOnTouch(Node& sender, Button::Event event, float scale);

// --- The back key
struct KeyEvent {
    bool onetimeonly = true;
    double minColddownInterval = 0.3;  ///< seconds since the last press that anybody took
    Key key = Key::Back;
};
/// One press is answered by one listener: the top-most. One without a function keeps the key from all below.
ListenerId addKeyboardEvent(Node* node, std::function<void()> func = nullptr, KeyEvent options = {});
inline void removeKeyboardEvent(Node* node, ListenerId listener) {
    if (node) removeListener(*node, listener);
}

}
