#include "src/Systems/ChallengePage/ViewComponent.h"

#include <utility>

namespace ravo {

void ViewMessage::done() {
    if (const auto call = std::exchange(onDone, {})) call();
}

ComponentBase& ComponentBase::attach(std::unique_ptr<ComponentBase> component) {
    ComponentBase& added = *_attached.emplace_back(std::move(component));
    added._owner = this;
    if (_initialized) added.runHook(Hook::Init);
    if (_started) added.runHook(Hook::Start);
    return added;
}

void ComponentBase::removeComponentByInstance(const ComponentBase& component) {
    for (const auto& each : _attached)
        if (each.get() == &component) each->runHook(Hook::Destory);
    std::erase_if(_attached, [&](const auto& each) { return each.get() == &component; });
}

void ComponentBase::runHook(Hook hook) {
    static constexpr void (ComponentBase::*kHooks[])() = {
        &ComponentBase::onInit,        &ComponentBase::onStart,  &ComponentBase::onShow,    &ComponentBase::onHide,
        &ComponentBase::onRemoveStart, &ComponentBase::onRemove, &ComponentBase::onDestory,
    };
    (this->*kHooks[static_cast<int>(hook)])();
    for (size_t index = 0; index < _attached.size(); ++index) _attached[index]->runHook(hook);  // a hook may add more
    if (hook == Hook::Init) _initialized = true;
    if (hook == Hook::Start) _started = true;
}

void ComponentBase::runUpdate(double seconds) {
    onUpdate(seconds);
    for (size_t index = 0; index < _attached.size(); ++index) _attached[index]->runUpdate(seconds);
}

std::vector<ComponentBase*> ComponentBase::wholeTree() {
    if (_owner) return _owner->wholeTree();
    std::vector<ComponentBase*> members{this};
    for (size_t index = 0; index < members.size(); ++index)
        for (const auto& below : members[index]->_attached) members.push_back(below.get());
    return members;
}

void ComponentBase::deliver(ViewMessage& message, bool (*isReceiver)(ComponentBase&)) {
    if (message.id.empty() || isReceiver(*this)) return;
    for (ComponentBase* member : wholeTree())
        if (isReceiver(*member)) return member->onMessage(message);
    message.done();
}

void ComponentBase::sendOneToAllMsg(ViewMessage message) {
    for (ComponentBase* member : wholeTree())
        if (member != this && member->_owner) member->onMessage(message);
}

}
