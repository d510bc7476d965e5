#pragma once
// One step of an order in which the components hear something. A step that fails stops no other.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

#include <span>

namespace ravo {

class HookRow {
public:
    /// A component alone stands for its setData.
    constexpr HookRow(components::Getter* component) : _component(component) {}
    constexpr HookRow(components::Getter* component, void (ActivityComponent::*hook)(const Value&))
        : _component(component), _withData(hook) {}
    constexpr HookRow(components::Getter* component, void (ActivityComponent::*hook)())
        : _component(component), _plain(hook) {}
    /// Anything else that has its place in the order.
    constexpr HookRow(void (*step)(const Value& data)) : _step(step) {}
    constexpr HookRow(void (*step)(const Value& data, std::string_view from)) : _taggedStep(step) {}

    void run(const Value& data, std::string_view from) const {
        if (_step) return _step(data);
        if (_taggedStep) return _taggedStep(data, from);
        if (_withData) return (_component().*_withData)(data);
        if (_plain) return (_component().*_plain)();
        _component().setData(data, from);
    }

private:
    components::Getter* _component = nullptr;
    void (ActivityComponent::*_withData)(const Value&) = nullptr;
    void (ActivityComponent::*_plain)() = nullptr;
    void (*_step)(const Value&) = nullptr;
    void (*_taggedStep)(const Value&, std::string_view) = nullptr;
};

inline void runHooks(std::span<const HookRow> rows, const Value& data = {}, std::string_view from = {}) {
    for (const HookRow& row : rows) guard("activity hook", [&] { row.run(data, from); });
}

}
