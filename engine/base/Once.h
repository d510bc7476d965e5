#pragma once
// What waits. Popups, spin results, purchases and lobby entry advance only if each callback runs exactly once.

#include "engine/base/Guard.h"
#include "engine/base/Handle.h"

#include <functional>
#include <string>

namespace ravo {

/// A continuation that is to run exactly once. A second call is reported and ignored; one destroyed uncalled is
/// reported; both in silence once its owner is gone. An empty Once may be called and does nothing.
template <class... Args> class Once {
public:
    Once() = default;
    Once(std::nullptr_t) {}
    template <class F>
        requires std::invocable<F&, Args...> && (!std::same_as<std::remove_cvref_t<F>, Once>)
    Once(F call, const char* name = "continuation") : _call(std::move(call)), _name(name) {}
    template <class F>
        requires std::invocable<F&, Args...>
    Once(const Tracked* owner, F call, const char* name = "continuation")
        : _call(std::move(call)), _owner(owner), _owned(true), _name(name) {}
    Once(Once&& other) noexcept { swap(other); }
    Once& operator=(Once&& other) noexcept { Once(std::move(other)).swap(*this); return *this; }
    ~Once() {
        if (_call && !orphan()) reportFault(_name, "was never called");
    }

    void operator()(Args... args) {
        if (_called) {
            if (!orphan()) reportFault(_name, "was called twice");
            return;
        }
        if (!_call) return;
        _called = true;
        auto call = std::exchange(_call, nullptr);
        if (!orphan()) call(std::forward<Args>(args)...);
    }
    explicit operator bool() const { return static_cast<bool>(_call); }
    /// Gives it up on purpose: whoever waits for it is being torn down too.
    void drop() { _call = nullptr; }

private:
    bool orphan() const { return _owned && !_owner.alive(); }
    void swap(Once& o) noexcept {
        std::swap(_call, o._call); std::swap(_owner, o._owner); std::swap(_owned, o._owned);
        std::swap(_called, o._called); std::swap(_name, o._name);
    }
    std::function<void(Args...)> _call;
    AnyHandle _owner;
    bool _owned = false;
    bool _called = false;
    const char* _name = "continuation";
};

}
