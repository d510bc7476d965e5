#pragma once
#include "engine/scene/Node.h"

namespace ravo {

/// What a player sees at one time: the loading screen, the lobby, a slot. Dialogs are its children, above its layer.
class Scene : public Node {
public:
    static constexpr int kLayerOrder = -10;  ///< below every dialog

    explicit Scene(std::string_view name);
    Node& layer() const { return *_layer; }  ///< the main layer, window-sized; header and footer stand here
    void setSize(Size size) override;        ///< the view turned or was resized

private:
    NodeHandle _layer;
};

}
