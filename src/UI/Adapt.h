#pragma once
// Fitting a screen to the window, and to the device around it.

#include "engine/scene/Node.h"

#include <functional>

namespace ravo {

/// Hears of every new size of the window: on the desktop it is resized, a device is turned.
void onWindowChanged(Node& node, std::function<void()> changed);

/// Makes a full-screen picture cover the window, in the middle of it. II: also when it stands in a scaled dialog.
void adaptBackground(Node* node);
void adaptBackgroundII(Node* node);

/// At which all of `design` is seen in that room, as large as can be.
float scaleToFit(Size design, Size room);
/// How much larger than `design` the window is then, in layout units.
Size spareRoom(Size design);

/// In a desktop window an upright layout is shown as tall as the window: the scale for it. Elsewhere 1.
float getChromeScale();

/// A coin text, and right of it a row of prizes that is `otherWidth` wide: the text takes what the prizes leave of the
/// room. Both together stand around x = -otherWidth / 2; callers move their parent by as much to the right.
void adaptRichText(Node* label, Node* other, float otherWidth, float room, float scale);

float getWorldScale(const Node* node);          ///< its own times that of all its parents
Vec2 getNodePos(const Node* node, Vec2 world);  ///< where the node has to stand to show at that point
void setNodeGlobalZOrder(Node* node, float order);

}
