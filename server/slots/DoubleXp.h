#pragma once
// The time in which a player's spins earn twice the experience. What he wins or buys is added to what is left.

#include "server/GameServer.h"
#include "server/Request.h"

#include <algorithm>

namespace ravo::server {

class DoubleXp {
public:
    explicit DoubleXp(Request& request) : _request(request) {}

    int64_t secondsLeft() const { return std::max<int64_t>(0, _request.player()[kEnd].asInt() - now()); }
    void add(int64_t seconds) { _request.player().set(kEnd, now() + secondsLeft() + seconds); }
    Value record() const { return Value::map({{"double_xp_left_time", secondsLeft()}}); }  ///< as the client reads it

private:
    int64_t now() const { return static_cast<int64_t>(_request.server.now()); }
    static constexpr const char* kEnd = "double_xp_end";

    Request& _request;
};

}
