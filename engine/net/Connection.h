#pragma once
// The client's end of the game connection. TLS with the server's certificate checked; plain only to a loopback address.
// It does not connect again by itself.

#include "engine/base/Function.h"
#include "engine/base/Value.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace ravo {

/// On the game thread, never inside a call of the connection. After `failed` or `lost` nothing more comes until the
/// next `connect`.
struct ConnectionEvents {
    std::function<void()> opened;
    std::function<void(const std::string& error)> failed;  ///< the attempt to connect
    std::function<void(const Value& message)> message;     ///< [command, payload, meta]; its form is not checked here
    std::function<void(const std::string& error)> lost;    ///< after `opened`, by the other side or the line
};

struct ConnectionOptions {
    double timeout = 15;     ///< seconds to connect in
    bool alwaysTls = false;  ///< also to a loopback address
    std::string caFile;      ///< trusts these certificates beside the system's; for tests
};

class Connection {
public:
    explicit Connection(Post post, ConnectionEvents events, ConnectionOptions options = {});
    ~Connection();

    void connect(const std::string& host, uint16_t port);  ///< an older connection is closed first
    bool isOpen() const;
    bool send(const Value& message);  ///< false when not open, or when it is longer than 16 MiB
    void close();                     ///< no event comes after it

private:
    struct Client;
    std::unique_ptr<Client> _client;
};

}
