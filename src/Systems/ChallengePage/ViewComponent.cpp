/*
 * Keeps the component tree, runs life-cycle hooks down it and carries messages across it. Plain
 * components are owned here and get their hooks from their owner, while node components belong to
 * the scene and are held through a handle that tells when they are gone. Each component records
 * the hooks it has run, and a latecomer is caught up from its owner's record. Messages first climb
 * the owner links to a main component, then search below it.
 */
#include "src/Systems/ChallengePage/ViewComponent.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <utility>

namespace ravo {

ViewMessage::ViewMessage(ComponentBase& sender, std::string id, Value params, DoneCallback onDone)
    : _sender(sender), _id(std::move(id)), _params(std::move(params)), _onDone(std::move(onDone)) {}

bool ViewMessage::isRecverLooked(const ComponentBase& component) const {
    return std::ranges::count(_readers, &component) > 0;
}

void ViewMessage::done() {
    // The callback is taken out before it is called, so a second done(), even one from inside the
    // callback, finds nothing to call.
    if (const auto call = std::exchange(_onDone, {})) call(*this);
}

// ---- The tree ----

ComponentBase* ComponentBase::Attached::get() const {
    // A plain component lives as long as this entry. The raw pointer of a node component may be
    // used only while its handle is alive.
    if (plain) return plain.get();
    return node.alive() ? asNode : nullptr;
}

void ComponentBase::attach(const std::shared_ptr<ComponentBase>& component) {
    _attached.push_back({.plain = component});
    component->_owner = this;
    // The list order is the replay order. Disable comes before Enable, so a latecomer whose owner
    // has had both ends on Enable. A replayed Update passes 0 seconds.
    for (const Hook hook : {Hook::Init, Hook::Start, Hook::Disable, Hook::Enable, Hook::Update})
        if (hasRun(hook)) component->runHook(hook);
}

void ComponentBase::attachNode(ComponentBase& component, const Tracked& node) {
    _attached.push_back({.asNode = &component, .node = AnyHandle(&node)});
    component._owner = this;
}

ComponentBase* ComponentBase::foreachComponent(const std::function<bool(ComponentBase&)>& visit) const {
    // Walks a copy, so `visit` may add or remove components. The copy also shares ownership of the
    // plain ones, which keeps them alive until the walk ends.
    for (const Attached& each : std::vector(_attached))
        if (ComponentBase* component = each.get(); component && visit(*component)) return component;
    return nullptr;
}

ComponentBase* ComponentBase::lastOfClass(const std::type_info& type) const {
    ComponentBase* last = nullptr;
    for (const Attached& each : _attached)
        if (ComponentBase* component = each.get(); component && typeid(*component) == type) last = component;
    return last;
}

void ComponentBase::removeOfClass(const std::type_info& type, bool all) {
    foreachComponent([&](ComponentBase& component) {
        if (typeid(component) != type) return false;
        removeComponentByInstance(component);
        // True ends the walk, so without `all` only the first match is removed.
        return !all;
    });
}

void ComponentBase::removeComponentByInstance(const ComponentBase& component) {
    const auto found = std::ranges::find(_attached, &component, &Attached::get);
    if (found == _attached.end()) return;
    // This copy keeps a plain component alive past the erase, so its destroy hook runs on a valid
    // object that the tree no longer lists.
    const Attached removed = *found;
    _attached.erase(found);
    removed.get()->destory();
}

void ComponentBase::clearComponents() {
    // The list is emptied before the first hook runs, so a hook that looks at the tree finds none
    // of the old components.
    for (const Attached& each : std::exchange(_attached, {}))
        if (ComponentBase* component = each.get()) component->destory();
}

// ---- Hooks ----

void ComponentBase::runHook(Hook hook, double seconds) {
    // Even with hooks switched off, Start is recorded, so components attached later are still
    // started.
    if (hook == Hook::Start && !_hearsHooks) _hooksRun.set(static_cast<size_t>(hook));
    if (!_hearsHooks) return;
    // The nested call sets its own bit, so later updates skip it.
    if (hook == Hook::Update && !hasRun(Hook::LastUpdate)) runHook(Hook::LastUpdate);
    callHook(hook, seconds);
    if (hook != Hook::Enable && hook != Hook::Disable) {
        // The local shared pointer keeps a component alive if its own hook removes it. Node
        // components have no `plain` and are passed over, as their nodes run their hooks.
        for (size_t index = 0; index < _attached.size(); ++index)  // a hook may add more
            if (const auto component = _attached[index].plain) component->runHook(hook, seconds);
    }
    // Set only after the loop: a component added during the first Init is reached by the loop, and
    // attach() does not run Init on it as well.
    _hooksRun.set(static_cast<size_t>(hook));
}

void ComponentBase::callHook(Hook hook, double seconds) {
    switch (hook) {
        case Hook::Init:
            return onInit();
        case Hook::Start:
            return onStart();
        case Hook::Disable:
            return onDisable();
        case Hook::Enable:
            return onEnable();
        case Hook::Update:
            return onUpdate(seconds);
        case Hook::LastUpdate:
            return onLastUpdate();
        case Hook::RemoveStart:
            return onRemoveStart();
        case Hook::Remove:
            return onRemove();
        case Hook::Destory:
            return onDestory();
    }
}

void ComponentBase::setEnable(bool enabled) {
    // Asking for the present state runs no hook. A component starts disabled, so a first call with
    // false does nothing.
    if (enabled != _enabled) followVisibility(enabled);
}

void ComponentBase::followVisibility(bool visible) {
    _enabled = visible;
    runHook(visible ? Hook::Enable : Hook::Disable);
}

void ComponentBase::runShow(double delay) {
    onShow(delay);
    // This reaches direct children only, because the base onShow() does not pass the call on as
    // onHide() does.
    foreachComponent([delay](ComponentBase& component) {
        component.onShow(delay);
        return false;
    });
}

void ComponentBase::onHide() {
    foreachComponent([](ComponentBase& component) {
        component.onHide();
        return false;
    });
}

// ---- Messages ----

ComponentBase* ComponentBase::findMain(bool orTopmost) const {
    ComponentBase* above = _owner;
    while (above && above->_type != ComponentType::MAIN && (above->_owner || !orTopmost)) above = above->_owner;
    return above;
}

std::vector<ComponentBase::Attached> ComponentBase::descendants() const {
    std::vector<Attached> members = _attached;
    // The list grows while it is walked, which gives the level order: children B and C, with D
    // under B, come out as B, C, D. Indexing is needed because inserting may move the elements.
    for (size_t index = 0; index < members.size(); ++index)
        if (const ComponentBase* member = members[index].get())
            members.insert(members.end(), member->_attached.begin(), member->_attached.end());
    return members;
}

void ComponentBase::deliver(ViewMessage message, const std::type_info& receiver) {
    if (message.getID().empty() || typeid(*this) == receiver) return;
    ComponentBase* main = findMain(true);
    if (main && typeid(*main) == receiver) return main->onMessage(message);
    // Level order makes the first match the one nearest to the main component. A sender without an
    // owner searches its own descendants.
    for (const Attached& each : (main ? main : this)->descendants())
        if (ComponentBase* member = each.get(); member && typeid(*member) == receiver)
            return member->onMessage(message);
    // Completes the message so that a sender waiting for its callback can go on.
    message.done();
    log::warning("WARNING:the target name={} is not found", receiver.name());
}

void ComponentBase::sendOneToAllMsg(std::string id, Value params) {
    ViewMessage message(*this, std::move(id), std::move(params));
    // Unlike deliver(), this does not settle for the topmost owner: without a main component, only
    // the sender's own descendants hear the message. All receivers share one message, so its
    // reader list builds up.
    const ComponentBase* main = findMain(false);
    for (const Attached& each : (main ? main : this)->descendants())
        if (ComponentBase* member = each.get(); member && member != this) member->onMessage(message);
}

}
