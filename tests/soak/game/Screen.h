#pragma once
// What a player sees of the running game: what he can touch, and what keeps it from being at rest.

#include "engine/scene/Node.h"

#include <string>
#include <vector>

namespace ravo {

class Dialog;

struct TouchTarget {
    std::string name;  ///< the dialog's layout or the scene, and the last names of the node's path
    Vec2 at;
};

/// Whatever listens for touches within the window and lies below no dialog, top-most first.
std::vector<TouchTarget> touchTargets();
Dialog* topDialog();  ///< that shows, or nullptr

/// Whether a finger on that button would press it. Leaves it untapped.
bool canBePressed(const std::string& path);

/// What still goes on or is held: a dialog, the popup queue, a turn, a spin, a cover over the buttons. Empty at rest.
std::string unrest();

}
