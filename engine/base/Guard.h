#pragma once
// The edge. Every callback that enters from outside (frame, timer, touch, message, download) runs inside one guard:
// an exception is reported once, that callback is given up, the game goes on.

#include <functional>
#include <string_view>
#include <utility>

namespace ravo {

/// Who else hears of a fault beside the log: (where it was caught, what it said). Called on the thread of the fault.
using FaultSink = std::function<void(std::string_view where, std::string_view what)>;
void setFaultSink(FaultSink sink);

/// Reports a fault that is no exception: a broken promise of the program, never of the player or the peer.
void reportFault(std::string_view where, std::string_view what) noexcept;

namespace detail {
void reportCurrentException(std::string_view where) noexcept;
}

/// True when `call` came to its end.
template <class F>
bool guard(std::string_view where, F&& call) {
    try {
        std::forward<F>(call)();
        return true;
    } catch (...) {
        detail::reportCurrentException(where);
        return false;
    }
}

}
