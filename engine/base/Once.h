#pragma once
// What waits. Popups, spin results, purchases and lobby entry advance only if each callback runs exactly once.

#include "engine/base/Function.h"
#include "engine/base/Guard.h"
#include "engine/base/Handle.h"
#include "engine/base/Teardown.h"

#include <exception>
#include <typeinfo>

namespace ravo {

/// A continuation that is to run exactly once. A second call is reported and ignored; one destroyed uncalled is
/// reported; both in silence once its owner is gone. An empty Once may be called and does nothing. Without a name the
/// report names the lambda's function, as the compiler writes it (c++filt -t).
template <class... Args>
class Once {
public:
    Once() = default;
    Once(std::nullptr_t) {}
    template <CallableAs<void, Args...> F>
    Once(F call, const char* name = typeid(F).name()) : _call(std::move(call)), _name(name) {}
    template <CallableAs<void, Args...> F>
    Once(Owner owner, F call, const char* name = typeid(F).name())
        : _call(std::move(call)), _owner(owner), _name(name) {}
    Once(Once&& other) noexcept { swap(other); }
    Once& operator=(Once&& other) noexcept {
        Once(std::move(other)).swap(*this);
        return *this;
    }
    ~Once() {
        // While an exception passes through, that is what gets reported.
        if (_call && !_owner.gone() && !std::uncaught_exceptions()) reportFault(_name, "was never called");
    }

    void operator()(Args... args) const {
        if (_called && !_owner.gone()) reportFault(_name, "was called twice");
        if (!_call) return;
        _called = true;
        const auto call = std::exchange(_call, nullptr);
        if (!_owner.gone()) call(std::forward<Args>(args)...);
    }
    explicit operator bool() const { return static_cast<bool>(_call); }
    /// For who takes only a std::function: its copies share this one continuation. Leaves this one empty.
    std::function<void(Args...)> share() {
        if (!_call) return nullptr;
        return [shared = std::make_shared<Once>(std::move(*this))](Args... args) {
            (*shared)(std::forward<Args>(args)...);
        };
    }
    /// Gives it up on purpose, with those that it would have called: whoever waits for them is being torn down too.
    void drop() {
        const Teardown all;
        _call = nullptr;
    }

private:
    void swap(Once& o) noexcept {
        std::swap(_call, o._call);
        std::swap(_owner, o._owner);
        std::swap(_called, o._called);
        std::swap(_name, o._name);
    }
    mutable Function<void(Args...)> _call;
    mutable bool _called = false;
    Owner _owner;
    const char* _name = "";
};

}
