#pragma once
// The nodes at the top of a tree of components: each owns a layout, and its life in the scene runs the hooks.

#include "src/Systems/ChallengePage/ViewComponent.h"
#include "src/UI/CreatorNode.h"

namespace ravo {

/// What the two kinds share. It is enabled while it is visible, and the message "close" hides it.
class IComponentContentBase : public CreatorNode, public ComponentBase {
public:
    using ComponentBase::addComponent;
    explicit IComponentContentBase(std::string_view layout);

    /// A component that is a node itself, as a child of `parent`.
    template <class T, class... Args>
    T& addComponentNode(Node& parent, Args&&... args) {
        Own<T> component = makeCreatorNode<T>(std::forward<Args>(args)...);
        attachNode(*component, *component);
        return *parent.addChild(std::move(component));
    }
    void setEnable(bool enabled) override { setVisible(enabled); }
    void destory() override { removeFromParent(); }

protected:
    void onMessage(ViewMessage& message) override;

    void entered() override;
    void enterFinished() override;
    void visibilityChanged() override { followVisibility(visible()); }
    void exitStarted() override { runHook(Hook::RemoveStart); }
    void exited() override { runHook(Hook::Remove); }
    void cleanedUp() override { runHook(Hook::Destory); }
};

/// A dialog. Its layout stays hidden until ComponentDialogShowHide, or its own onShow, shows it.
class Component_BridgeCreatorNode : public IComponentContentBase {
public:
    using IComponentContentBase::IComponentContentBase;
    void show(double delay) override;  ///< the hooks run in the next frame

protected:
    void onClosing() override;
    void leaveScene() override;  ///< when no component closes it, it closes as any dialog does
};
using Component_BridgeStudioNode = Component_BridgeCreatorNode;

/// A part of a view, or a view without a dialog's manners. It takes all touches from what lies below it.
class ComponentComNode : public IComponentContentBase {
public:
    explicit ComponentComNode(std::string_view layout);  ///< a missing one is reported, and the node stays empty
    void setSwallowTouches(bool swallow) { setListenerSwallowTouchStatus(swallow); }
    void show(double delay) override;

protected:
    void onClosing() override {}
    void leaveScene() override { close(); }
};

}
