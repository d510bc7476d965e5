#pragma once
#include "engine/scene/Node.h"

#include <functional>
#include <optional>

namespace ravo {

/// How many spins are to run by themselves. It hangs over the spin button until the player has chosen, or taps
/// elsewhere.
class AutoSpinChooser : public Node {
public:
    /// No count: quick ones, without end.
    explicit AutoSpinChooser(std::function<void(std::optional<int> count)> chosen);
    void placeAbove(Vec2 point);  ///< as near as the window allows
    void close();
};

}
