/*
 * Marks the node as hiding at once, even before the delay, then fades and removes it.
 */
#include "src/Common/FadeAway.h"

#include "engine/scene/Action.h"
#include "engine/scene/Node.h"

namespace ravo {

void fadeAway(Node& node, float seconds, float delay) {
    node.setMark("isHiding", true);
    node.run(action::sequence(action::wait(delay), action::fadeOut(seconds), action::removeSelf()));
}

}
