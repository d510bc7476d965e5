#pragma once
// For developers: with --verbose the log says how late each popup opened. What it loads, or what opens with it, held
// the frames up.

namespace ravo {
class Node;
}

namespace ravo::libDebug {

bool isDebugPopDelay();
void checkNodeDebugPopDelay(Node& window);  ///< when it begins to open

}
