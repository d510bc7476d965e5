#pragma once
// A request on the way into the game, which nothing else would repeat.

#include "engine/base/Value.h"

namespace ravo {

/// When the latest such request gets no answer on a line that stays open, or is refused, a new connection begins the
/// login again: 30 s after it was sent, or after the refusal.
void sendLoginRequest(std::string_view command, Value payload);

}
