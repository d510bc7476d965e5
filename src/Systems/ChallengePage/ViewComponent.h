#pragma once
// A challenge view is a tree of components. Its life flows down the tree, owner first, and its members send each other
// messages: to the nearest one of a class, or to all.

#include "engine/base/Handle.h"
#include "engine/base/Value.h"

#include <bitset>
#include <functional>
#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

namespace ravo {

class ComponentBase;

enum class ComponentType { MAIN = 1, AFFILIATE = 2 };

class ViewMessage {
public:
    using DoneCallback = std::function<void(const ViewMessage&)>;
    ViewMessage(ComponentBase& sender, std::string id, Value params, DoneCallback onDone = {});

    const std::string& getID() const { return _id; }
    ComponentBase& getSender() const { return _sender; }
    const Value& getParams() const { return _params; }

    void looked(const ComponentBase& reader) { _readers.push_back(&reader); }
    bool isReaded() const { return !_readers.empty(); }
    bool isRecverLooked(const ComponentBase& component) const;
    const std::vector<const ComponentBase*>& getReaders() const { return _readers; }  ///< in the order of receipt
    void done();  ///< the receiver has handled it; only the first call counts

private:
    ComponentBase& _sender;
    std::string _id;
    Value _params;
    DoneCallback _onDone;
    std::vector<const ComponentBase*> _readers;
};

class ComponentBase {
public:
    virtual ~ComponentBase() = default;

    // --- The tree. A class matches exactly: not those derived from it.
    /// A component that comes late runs the hooks that its owner has had.
    template <class T, class... Args>
    T& addComponent(Args&&... args) {
        const auto component = std::make_shared<T>(std::forward<Args>(args)...);
        attach(component);
        return *component;
    }
    /// The last one of that class, or nullptr.
    template <class T>
    T* getComponent() const {
        return static_cast<T*>(lastOfClass(typeid(T)));
    }
    /// The first one of that class, or all of them.
    template <class T>
    void removeComponent(bool is_all = false) {
        removeOfClass(typeid(T), is_all);
    }
    void removeComponentByInstance(const ComponentBase& component);
    void clearComponents();
    /// Stops at the first one for which `visit` returns true, and returns it.
    ComponentBase* foreachComponent(const std::function<bool(ComponentBase&)>& visit) const;
    ComponentBase* getTargetCom() const { return _owner; }
    ComponentType getComType() const { return _type; }

    // --- Messages
    /// Without such a receiver the message is done at once.
    template <class Receiver>
    void sendOneToOneMsg(std::string id, ViewMessage::DoneCallback onDone = {}, Value params = {}) {
        deliver(ViewMessage(*this, std::move(id), std::move(params), std::move(onDone)), typeid(Receiver));
    }
    void sendOneToAllMsg(std::string id, Value params = {});  ///< all but the sender and the main component

    // --- State
    bool isEnable() const { return _enabled; }
    virtual void setEnable(bool enabled);
    void setEnableNodeEvent(bool enabled) { _hearsHooks = enabled; }  ///< off: no life-cycle hook runs
    void close() { onHide(); }
    virtual void destory() { runHook(Hook::Destory); }

protected:
    virtual void onMessage(ViewMessage& message) { message.looked(*this); }

    // Life-cycle hooks. All but enable and disable go on to the attached components.
    virtual void onInit() {}
    virtual void onStart() {}
    virtual void onEnable() {}
    virtual void onDisable() {}
    virtual void onLastUpdate() {}  ///< once, just before the first update
    virtual void onUpdate(double /*seconds*/) {}
    virtual void onRemoveStart() {}
    virtual void onRemove() {}
    virtual void onDestory() {}

    virtual void onShow(double /*delay*/) {}
    virtual void onHide();  ///< passes it on

    enum class Hook { Init, Start, Disable, Enable, Update, LastUpdate, RemoveStart, Remove, Destory };
    void runHook(Hook hook, double seconds = 0);
    void runShow(double delay);  ///< its own hook, then those of the attached components
    void followVisibility(bool visible);
    void setComType(ComponentType type) { _type = type; }
    /// The scene owns this component, and its node's events run its hooks.
    void attachNode(ComponentBase& component, const Tracked& node);

private:
    struct Attached {
        std::shared_ptr<ComponentBase> plain;  // shared, so that it may be removed from within a hook
        ComponentBase* asNode = nullptr;
        AnyHandle node;
        ComponentBase* get() const;  // nullptr when its node is gone
    };
    void attach(const std::shared_ptr<ComponentBase>& component);
    void callHook(Hook hook, double seconds);
    bool hasRun(Hook hook) const { return _hooksRun[static_cast<size_t>(hook)]; }
    ComponentBase* lastOfClass(const std::type_info& type) const;
    void removeOfClass(const std::type_info& type, bool all);
    ComponentBase* findMain(bool orTopmost) const;
    std::vector<Attached> descendants() const;  // level by level
    void deliver(ViewMessage message, const std::type_info& receiver);

    ComponentBase* _owner = nullptr;
    std::vector<Attached> _attached;
    ComponentType _type = ComponentType::AFFILIATE;
    std::bitset<9> _hooksRun;
    bool _enabled = false, _hearsHooks = true;
};

}
