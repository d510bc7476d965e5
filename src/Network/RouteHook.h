#pragma once
// Takes the replies that have no handler of their own at the connection. SystemController answers, with the features'
// routes.

#include "engine/base/Value.h"
#include "src/Common/Hook.h"

#include <string_view>

namespace ravo {

class RouteHook : public Hook<RouteHook> {
public:
    /// False when nobody takes the command.
    virtual bool oncmd(std::string_view /*command*/, const Value& /*data*/) { return false; }
    /// For a reply that a handler of registerCmd takes: reports a fault when that hides a route.
    virtual void checkNotHidden(std::string_view /*command*/) const {}
};

inline RouteHook& routeHook() { return RouteHook::current(); }

}
