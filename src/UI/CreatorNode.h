#pragma once
// The base of dialogs and views that are drawn from a layout:
//
//   class BadgeGet : public CreatorNode {
//   public:
//       BadgeGet() : CreatorNode("badge/ui/badge_get") {}
//       void loadControls() override { onTap("root.btn_ok", [this] { collect(); }); }
//   };
//   auto dialog = makeCreatorNode<BadgeGet>();

#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/Dialog.h"
#include "src/UI/UIComponent/LanguageLabel.h"

namespace ravo {

class CreatorNode : public Dialog {
public:
    /// In a window held upright it takes "<layout>_v" where there is one. Without a layout `node` is empty, and
    /// loadControls runs all the same.
    explicit CreatorNode(std::string_view layout = {});

    /// Wires texts, images and clicks. The language table is applied and "root.btn_close" is wired by then.
    virtual void loadControls() {}
    /// Builds the layout, then calls loadControls, once. makeCreatorNode does it.
    void build();
    /// A tap on "root.btn_close", or the back key.
    virtual void onClose() { hide(); }

    // Nodes that the layout must have: a missing one is a fault. item(path) finds one that may be absent.
    template <class T = Node>
    T& at(std::string_view path) const {
        return nodeAt<T>(node(), path, layout());
    }
    /// A later handler takes its place. Taps on a dialog that is closing are ignored.
    void onTap(std::string_view path, std::function<void()> call);
    /// A text that follows the language, and shrinks to `maxWidth` where one is given.
    LanguageLabel& setText(std::string_view path, LanguageText text, float maxWidth = 0);

    /// One tap handler a button, a later one takes its place. A missing button is left out.
    void addTouchEvent(Node* button, std::function<void()> tap);
    /// Puts a compiled layout's timeline, the default clip of its root, at a frame.
    void runTimeLine(int frame);

protected:
    void entered() override { build(); }

private:
    void applyLanguageTable();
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
