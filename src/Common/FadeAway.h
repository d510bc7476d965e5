#pragma once

namespace ravo {

class Node;

/// Fades out and is gone, also when a popup makes the slot stand still meanwhile.
void fadeAway(Node& node, float seconds, float delay = 0);

}
