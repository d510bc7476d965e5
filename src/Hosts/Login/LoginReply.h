#pragma once
// What an accepted login sets off. The order of the steps is fixed: the lobby is asked for first, so that the server
// works while the client does; what the last account left is dropped before the player model is filled; the rest reads
// the model.

#include "engine/base/Value.h"

#include <span>

namespace ravo {

class LoginControl;

struct LoginStep {
    const char* name;
    void (*run)(LoginControl& login, const Value& reply);
};

std::span<const LoginStep> acceptedLoginSteps();

}
