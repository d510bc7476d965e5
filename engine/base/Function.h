#pragma once
// Like std::function, but moved and never copied, so that it can hold a Once or a unique_ptr.

#include <concepts>
#include <cstddef>
#include <functional>
#include <memory>
#include <new>
#include <type_traits>
#include <utility>

namespace ravo {

template <class Signature> class Function;

template <class R, class... Args> class Function<R(Args...)> {
public:
    Function() = default;
    Function(std::nullptr_t) {}
    template <class F>
        requires(!std::same_as<F, Function>) && std::is_invocable_r_v<R, F&, Args...>
    Function(F call) {
        if constexpr (std::is_pointer_v<F> || std::is_same_v<F, std::function<R(Args...)>>)
            if (!call) return;
        if constexpr (fits<F>) new (_room) F(std::move(call));
        else new (_room) F*(new F(std::move(call)));
        _kind = &kKind<F>;
    }
    Function(Function&& other) noexcept { take(other); }
    Function& operator=(Function&& other) noexcept {
        if (this != &other) {
            Function old(std::move(*this));
            take(other);
        }
        return *this;
    }
    ~Function() { if (_kind) _kind->destroy(_room); }

    /// An empty one throws, as std::function does.
    R operator()(Args... args) const {
        if (!_kind) throw std::bad_function_call();
        return _kind->call(_room, std::forward<Args>(args)...);
    }
    explicit operator bool() const { return _kind != nullptr; }

private:
    static constexpr size_t kRoom = 40;
    template <class F>
    static constexpr bool fits = sizeof(F) <= kRoom && alignof(F) <= alignof(void*) && std::is_nothrow_move_constructible_v<F>;
    template <class F> static F& in(void* room) {
        if constexpr (fits<F>) return *std::launder(static_cast<F*>(room));
        else return **std::launder(static_cast<F**>(room));
    }
    struct Kind {
        R (*call)(void* room, Args&&... args);
        void (*move)(void* from, void* to) noexcept;
        void (*destroy)(void* room) noexcept;
    };
    template <class F>
    static constexpr Kind kKind{
        [](void* room, Args&&... args) -> R { return static_cast<R>(std::invoke(in<F>(room), std::forward<Args>(args)...)); },
        [](void* from, void* to) noexcept {
            if constexpr (fits<F>) {
                new (to) F(std::move(in<F>(from)));
                in<F>(from).~F();
            } else {
                new (to) F*(&in<F>(from));
            }
        },
        [](void* room) noexcept {
            if constexpr (fits<F>) in<F>(room).~F();
            else delete &in<F>(room);
        }};

    void take(Function& other) noexcept {
        _kind = std::exchange(other._kind, nullptr);
        if (_kind) _kind->move(other._room, _room);
    }
    const Kind* _kind = nullptr;
    alignas(void*) mutable std::byte _room[kRoom];
};

/// Brings a call to the game thread, between frames, from any thread: App::post, or a test's stand-in.
using Post = std::function<void(Function<void()> call)>;

}
