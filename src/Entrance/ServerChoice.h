#pragma once
// Which game server an install talks to. The hosts stand in its configuration, under the names in ServerChoice.cpp.

#include "engine/base/Value.h"

#include <optional>
#include <string>
#include <string_view>

namespace ravo {

struct ServerAddress {
    std::string host;  ///< empty: none is configured
    int port = 0;
    bool operator==(const ServerAddress&) const = default;
};

ServerAddress chooseServer();  ///< the configuration's "server" ("host:port") wins
/// "host:port", "[::1]:port"; or "host#port", as settings write it.
std::optional<ServerAddress> parseServer(std::string_view text, char before = ':');

}
