/*
 * Passes typed text to the listener registered last, as long as its node still exists and is
 * shown.
 */
#include "engine/scene/Typing.h"

#include "engine/App.h"

namespace ravo {

namespace {

struct KeyboardFocus : Single<KeyboardFocus> {
    NodeHandle node;
    std::function<void(std::string_view)> listener;
};

}

void takeKeyboard(Node& node, std::function<void(std::string_view)> listener) {
    KeyboardFocus::getInstance().node = &node;
    KeyboardFocus::getInstance().listener = std::move(listener);
}

bool typeText(std::string_view typed) {
    const KeyboardFocus& focus = KeyboardFocus::getInstance();
    // A hidden node keeps its registration and gets text again once it is shown.
    if (!focus.node || !focus.node->shown()) return false;
    focus.listener(typed);
    return true;
}

}
