#pragma once

#include "engine/base/Once.h"

#include <memory>

namespace ravo {

/// A continuation that several may hold and none has to call. The first call of any copy runs it; later calls, and
/// dropping it uncalled, are no fault. It can be passed wherever a Once<> or a std::function<void()> is taken.
class SharedCallback {
public:
    SharedCallback() = default;
    explicit SharedCallback(Once<> call) : _state(std::make_shared<State>()) { _state->call = std::move(call); }

    void operator()() const {
        if (!*this) return;
        const Once<> call = std::move(_state->call);
        call();
    }
    explicit operator bool() const { return _state && _state->call; }  ///< it has yet to run

private:
    struct State {
        Once<> call;
        ~State() { call.drop(); }
    };
    std::shared_ptr<State> _state;
};

}
