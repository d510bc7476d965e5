#pragma once
#include "engine/scene/Node.h"

namespace ravo {

/// What a player sees at one time: the loading screen, the lobby, a slot. Dialogs are children at z-order 1, 3 or 4.
class Scene : public Node {
public:
    explicit Scene(std::string_view name);
    Node& layer() const { return *_layer; }  ///< the main layer, window-sized; header and footer stand here
    void setSize(Size size) override;        ///< the view turned or was resized

private:
    NodeHandle _layer;
};

}
