#pragma once
// Typed text. One node at a time has the keyboard; it loses it when it ends or another takes it.

#include "engine/scene/Node.h"

#include <functional>
#include <string_view>

namespace ravo {

inline constexpr char kBackspace = '\b';

void takeKeyboard(Node& node, std::function<void(std::string_view typed)> listener);
bool typeText(std::string_view typed);  ///< from the window or a journey; false when nobody has the keyboard

}
