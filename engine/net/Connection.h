#pragma once
// The client's end of the game connection over a socket. TLS with the server's certificate checked; plain only to a
// loopback address.

#include "engine/net/Line.h"

#include <memory>

namespace ravo {

struct ConnectionOptions {
    double timeout = 15;     ///< seconds to connect in
    bool alwaysTls = false;  ///< also to a loopback address
    std::string caFile;      ///< trusts these certificates beside the system's; for tests
};

class Connection final : public ClientLine {
public:
    explicit Connection(Post post, ConnectionEvents events, ConnectionOptions options = {});
    ~Connection() override;

    void connect(const std::string& host, uint16_t port) override;
    bool isOpen() const override;
    bool send(const Value& message) override;  ///< at most 16 MiB
    void close() override;

private:
    struct Client;
    std::unique_ptr<Client> _client;
};

}
