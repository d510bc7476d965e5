#pragma once
// The base of dialogs and views that are drawn from a layout:
//
//   class BadgeGet : public CreatorNode {
//   public:
//       BadgeGet() : CreatorNode("badge/ui/badge_get") {}
//       void loadControls() override { addTouchEvent(node().item("root.btn_ok"), [this] { collect(); }); }
//   };
//   auto dialog = makeCreatorNode<BadgeGet>();

#include "src/UI/Dialog.h"

namespace ravo {

class CreatorNode : public Dialog {
public:
    /// Without a layout `node` is empty, and loadControls runs all the same.
    explicit CreatorNode(std::string_view layout = {}) : Dialog(layout) {}

    /// Wires texts, images and clicks. Every node may be missing: test before use.
    virtual void loadControls() {}
    /// Builds the layout, then calls loadControls, once. makeCreatorNode does it.
    void build();

    /// One tap handler a button, a later one takes its place. A missing button is left out.
    void addTouchEvent(Node* button, std::function<void()> tap);
    /// Puts a compiled layout's timeline, the default clip of its root, at a frame.
    void runTimeLine(int frame);

protected:
    void entered() override { build(); }

private:
    bool _built = false;
};

/// Dialogs over compiled editor layouts are no different.
using StudioNode = CreatorNode;

/// Constructs and builds: only a finished object can have its own loadControls called.
template <class T, class... Args>
Own<T> makeCreatorNode(Args&&... args) {
    auto made = std::make_unique<T>(std::forward<Args>(args)...);
    made->build();
    return made;
}

}
