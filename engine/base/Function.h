/*
 * Erases the type of a callable by hand. The constructor puts the callable, or its address if it
 * is too large, into a room of 40 bytes and points `_kind` at a static table of functions for that
 * type. Calls, moves and destruction all go through this table. `_kind` alone tells whether the
 * room is filled, so the two must change together.
 */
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

template <class F, class R, class... Args>
concept CallableAs = std::is_invocable_r_v<R, F&, Args...>;

template <class Signature>
class Function;

template <class R, class... Args>
class Function<R(Args...)> {
public:
    Function() = default;
    Function(std::nullptr_t) {}
    template <CallableAs<R, Args...> F>
    Function(F call) {
        // A null function pointer or an empty std::function leaves this empty too, so the test as
        // bool tells the truth.
        if constexpr (std::is_pointer_v<F> || std::is_same_v<F, std::function<R(Args...)>>)
            if (!call) return;
        Held<F>::put(_room, std::move(call));
        _kind = &kKind<F>;
    }
    Function(Function&& other) noexcept { take(other); }
    Function& operator=(Function&& other) noexcept {
        if (this != &other) {
            // The old callable moves out first, because take() needs an empty room. It dies at the
            // end of this block, after the new one is in, so `other` may even belong to it.
            const Function old(std::move(*this));
            take(other);
        }
        return *this;
    }
    ~Function() {
        if (_kind) _kind->destroy(_room);
    }

    /// An empty one throws, as std::function does.
    R operator()(Args... args) const {
        if (!_kind) throw std::bad_function_call();
        return _kind->call(_room, std::forward<Args>(args)...);
    }
    explicit operator bool() const { return _kind != nullptr; }

private:
    static constexpr size_t kRoom = 40;
    struct Kind {
        R (*call)(void* room, Args&&... args);
        void (*move)(void* from, void* to) noexcept;
        void (*destroy)(void* room) noexcept;
    };

    /// In the room itself; what is too large stands elsewhere, and the room holds its address.
    template <class F,
              bool fits = sizeof(F) <= kRoom && alignof(F) <= alignof(void*) && std::is_nothrow_move_constructible_v<F>>
    struct Held {
        static F& in(void* room) { return *std::launder(static_cast<F*>(room)); }
        static void put(void* room, F&& call) { new (room) F(std::move(call)); }
        static R call(void* room, Args&&... args) {
            // The cast lets a callable that returns something serve where R is void.
            return static_cast<R>(std::invoke(in(room), std::forward<Args>(args)...));
        }
        static void destroy(void* room) noexcept { in(room).~F(); }
        static void move(void* from, void* to) noexcept {
            put(to, std::move(in(from)));
            destroy(from);
        }
    };
    template <class F>
    struct Held<F, false> {
        static F*& in(void* room) { return *std::launder(static_cast<F**>(room)); }
        static void put(void* room, F&& call) { new (room) F*(new F(std::move(call))); }
        static R call(void* room, Args&&... args) {
            return static_cast<R>(std::invoke(*in(room), std::forward<Args>(args)...));
        }
        static void destroy(void* room) noexcept { delete in(room); }
        // Just the address moves, so F's own move constructor is not needed here. The address left
        // in `from` is not deleted twice, because take() has already emptied the other's `_kind`.
        static void move(void* from, void* to) noexcept { new (to) F*(in(from)); }
    };
    template <class F>
    static constexpr Kind kKind{Held<F>::call, Held<F>::move, Held<F>::destroy};

    // Expects this one to hold nothing: whatever stood in the room would be overwritten without
    // being destroyed.
    void take(Function& other) noexcept {
        _kind = std::exchange(other._kind, nullptr);
        if (_kind) _kind->move(other._room, _room);
    }

    const Kind* _kind = nullptr;
    // Mutable, since the const call operator passes the room on to a callable that may change its
    // own state.
    alignas(void*) mutable std::byte _room[kRoom];
};

/// Brings a call to the game thread, between frames, from any thread: App::post, or a test's stand-in.
using Post = std::function<void(Function<void()> call)>;

}
