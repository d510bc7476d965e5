/*
 * Hangs a label under a new parent that shears what it draws.
 */
#include "src/UI/Italics.h"

#include "engine/scene/Node.h"

namespace ravo {

namespace {

/// Shears its children about the height `middle`.
class SlantedNode : public Node {
public:
    explicit SlantedNode(float middle) : _middle(middle) { setNoStep(true); }

protected:
    void visit(Renderer& renderer, const Affine& parentWorld, Color parentTint) override {
        constexpr float kSlant = 0.2f;
        // The shift cancels the shear at `middle`: with 50, x moves by 0.2 * 50 - 10 = 0 there and
        // by 2 at height 60.
        Node::visit(renderer, parentWorld * Affine{.c = kSlant, .tx = -kSlant * _middle}, parentTint);
    }

private:
    float _middle;
};

}

void setItalics(Node& label) {
    if (!label.parent()) return;
    label.changeParent(*label.parent()->addChild(std::make_unique<SlantedNode>(label.position().y), label.zOrder()));
}

}
