#pragma once
// A dialog at the top of a tree of components, and the ready components for one.

#include "src/Systems/ChallengePage/ViewComponent.h"
#include "src/UI/CreatorUI/CreatorNode.h"

namespace ravo {

/// It opens and closes as any dialog does. The message "close" hides it.
class Component_BridgeCreatorNode : public CreatorNode, public ComponentBase {
public:
    using ComponentBase::addComponent;
    using CreatorNode::CreatorNode;
    void show(double delay) override;
    void hide() override;

protected:
    void onMessage(ViewMessage& message) override;
    void entered() override;
    void enterFinished() override;
    void visibilityChanged() override { visible() ? onEnable() : onDisable(); }
    void exitStarted() override { runHook(Hook::RemoveStart); }
    void exited() override { runHook(Hook::Remove); }
    void cleanedUp() override { runHook(Hook::Destory); }
};

/// The music is low while the view shows.
class ComponentPopVolumeShowAndHide : public ComponentBase {
protected:
    void onShow() override;
    void onHide() override;
    void onRemove() override { onHide(); }  // a view may go with its scene, unclosed

private:
    bool _dimmed = false;
};

/// Groups of nodes pop in one after another when the view shows.
class ComponentDialogEnterAnim : public ComponentBase {
public:
    /// `delay` counts from the group before.
    void appendEnterAnimNodeToList(std::vector<NodeHandle> nodes, float delay = 0);

protected:
    void onShow() override { popIn(0.5f); }
    void popIn(float delay) const;

private:
    struct Group {
        std::vector<NodeHandle> nodes;
        float delay;
    };
    std::vector<Group> _groups;
};

/// The same as soon as the view has entered the scene.
class ComponentNodeEnterAnim : public ComponentDialogEnterAnim {
protected:
    void onStart() override { popIn(0); }
    void onShow() override {}
};

}
