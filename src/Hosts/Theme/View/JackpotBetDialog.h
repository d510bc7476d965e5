#pragma once
// Tells from which bet a jackpot can be won.

#include "engine/base/Value.h"

namespace ravo::JackpotBetDialog {

/// `target` holds the least bet of each jackpot by its level, {"grand": 5000}; `data` names the `level` that is meant.
void show(const Value& data, const Value& target);

}
