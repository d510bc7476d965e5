#pragma once
// Tells a view when the mouse comes to rest over one of its nodes, and when it leaves:
//
//   MouseStopControl::getInstance().addListener(
//       icon, [this](Vec2, Hover hover) { showHint(hover == Hover::In); }, this, 0.5);

#include "engine/App.h"
#include "engine/scene/Node.h"

#include <functional>
#include <memory>
#include <vector>

namespace ravo {

enum class Hover { In, Out };

class MouseStopControl : public Single<MouseStopControl> {
public:
    using Callback = std::function<void(Vec2 mouse, Hover hover)>;
    /// With a delay it hears "in" only once the mouse has stayed that long; "out" comes in any case. Where nodes lie
    /// over each other, the one added last hears. The handler tells registrations apart; once it has gone they are
    /// silent.
    void addListener(Node* node, Callback callback, Owner handler, double delayTime = 0);
    void removeListener(const Node* node, Owner handler);  ///< without a last "out"
    void removeNodeListener(const Node* node);
    void reset();

private:
    struct Registration;
    using Shared = std::shared_ptr<const Registration>;
    void mouseMoved(Vec2 at);
    void remove(const std::function<bool(const Registration&)>& test);

    std::vector<Shared> _events_tag;
    Shared _lastTriggerNode;  ///< the mouse is inside its node
};

}
