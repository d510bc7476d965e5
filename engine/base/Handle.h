#pragma once
// Whoever remembers a node (a dialog, a controller) holds a Handle, never a pointer: it stays safe to ask, for ever,
// also long after the thing has gone. Game thread only.

#include <compare>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <stdexcept>

namespace ravo {

/// What a handle can point at. Its handles test false from the moment that `endLife` or the destructor runs.
class Tracked {
public:
    Tracked();
    virtual ~Tracked();
    Tracked(const Tracked&) = delete;
    Tracked& operator=(const Tracked&) = delete;

    /// While true, the waits of this owner's timers and Steps stand still.
    virtual bool isPaused() const { return false; }

protected:
    void endLife();

private:
    friend class AnyHandle;
    uint32_t _slot;
    uint32_t _generation;
};

/// Used through an empty or dead handle. The guard at the edge catches it: that callback is given up.
struct DeadHandle : std::logic_error {
    DeadHandle() : std::logic_error("used something that is gone") {}
};

class AnyHandle {
public:
    AnyHandle() = default;
    AnyHandle(const Tracked* target);
    bool alive() const { return tracked() != nullptr; }
    bool wasSet() const { return _generation != 0; }
    bool gone() const { return wasSet() && !alive(); }  ///< pointed at something that is no more
    explicit operator bool() const { return alive(); }
    auto operator<=>(const AnyHandle&) const = default;
    bool operator==(const AnyHandle&) const = default;
    bool operator==(std::nullptr_t) const { return !alive(); }

protected:
    Tracked* tracked() const;

private:
    uint32_t _slot = 0;
    uint32_t _generation = 0;
};

template <class T>
class Handle : public AnyHandle {
public:
    Handle() = default;
    Handle(std::nullptr_t) {}
    Handle(T* target) : AnyHandle(target) {}
    template <std::derived_from<T> U>
    Handle(const Handle<U>& other) : AnyHandle(other) {}

    T* get() const { return static_cast<T*>(tracked()); }  ///< nullptr when it is gone
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (T* target = get()) return *target;
        throw DeadHandle();
    }
};

/// Whose pause stops a wait, and whose end silences it. Empty: nobody's.
using Owner = Handle<const Tracked>;

}
