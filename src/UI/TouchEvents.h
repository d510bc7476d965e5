#pragma once
// What a tap does. A handler takes along what it needs:
//
//   for (int shop = 1; shop <= count; ++shop) addTouchEvent(root()->item(shopName(shop)), [=, this] { open(shop); });
//
// Each works on a button and on any node with a size; binding again takes the place of the earlier handler. A layout
// may lack the node: then there is nothing to tap. A button is switched off with setEnabled, any other node with its
// mark "touchEnabled".

#include "engine/scene/Node.h"

namespace ravo {

void addTouchEvent(Node* button, std::function<void()> tap);

// The same, and while it is pressed these nodes change their look; none given: the button itself.
void addTouchEventZoom(Node* button, std::function<void()> tap, float scale = 1.1f, std::vector<NodeHandle> nodes = {});
void addTouchEventGray(Node* button, std::function<void()> tap, std::vector<NodeHandle> nodes = {});
void addTouchEventDark(Node* button, std::function<void()> tap, std::vector<NodeHandle> nodes = {});

/// A finger that has moved is no tap: for buttons on something that is dragged.
void addTouchBtnMoveArea(Node* button, std::function<void()> tap);

void AddMouseMoveEvent(Node* node, std::function<void(Vec2 at)> moved);

}
