#pragma once
#include "engine/scene/Input.h"

namespace ravo {

/// One of a node's input listeners; only one of the three is set. Shared with whoever calls it, since it may remove
/// itself.
struct Listener {
    ListenerId id;
    TouchListener touch;
    std::function<bool(Key)> key;
    MouseListener mouse;
    bool removed = false;
};

struct Listeners {
    std::vector<std::shared_ptr<Listener>> all;
};

}
