#pragma once
#include "engine/base/Value.h"
#include "engine/scene/Node.h"

namespace ravo {

/// A notice below the header for who has no cash back: {is_show}. A tap leads to the store.
Own<Node> boosterTip(const Value& show);

}
