#pragma once
// A challenge view is a tree of components. Its life flows down the tree, owner first, and its members send each other
// messages: to the nearest one of a class, or to all.

#include "engine/base/Value.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace ravo {

struct ViewMessage {
    std::string id;
    Value params;
    std::function<void()> onDone;
    void done();  ///< the receiver has handled it; only the first call counts
};

class ComponentBase {
public:
    virtual ~ComponentBase() = default;

    /// A component that comes late runs the hooks that its owner has had.
    template <class T, class... Args>
    T& addComponent(Args&&... args) {
        return static_cast<T&>(attach(std::make_unique<T>(std::forward<Args>(args)...)));
    }
    void removeComponentByInstance(const ComponentBase& component);  ///< not from one of the tree's hooks
    ComponentBase* getTargetCom() const { return _owner; }

    /// Without such a receiver the message is done at once.
    template <class Receiver>
    void sendOneToOneMsg(ViewMessage message) {
        deliver(message, [](ComponentBase& member) { return dynamic_cast<Receiver*>(&member) != nullptr; });
    }
    void sendOneToAllMsg(ViewMessage message);  ///< all but the sender and the view itself

protected:
    virtual void onMessage(ViewMessage&) {}
    virtual void onInit() {}
    virtual void onStart() {}
    virtual void onEnable() {}
    virtual void onDisable() {}
    virtual void onUpdate(double /*seconds*/) {}
    virtual void onShow() {}
    virtual void onHide() {}
    virtual void onRemoveStart() {}
    virtual void onRemove() {}
    virtual void onDestory() {}

    enum class Hook { Init, Start, Show, Hide, RemoveStart, Remove, Destory };
    void runHook(Hook hook);
    void runUpdate(double seconds);

private:
    ComponentBase& attach(std::unique_ptr<ComponentBase> component);
    std::vector<ComponentBase*> wholeTree();  // level by level, from its top
    void deliver(ViewMessage& message, bool (*isReceiver)(ComponentBase&));

    ComponentBase* _owner = nullptr;
    std::vector<std::unique_ptr<ComponentBase>> _attached;
    bool _initialized = false, _started = false;
};

}
