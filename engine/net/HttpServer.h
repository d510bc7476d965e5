#pragma once
// A small HTTP/1.1 server on a loopback address: packages, the log collector and the consent form of the local game
// server, and the other side of tests. One thread of its own runs all handlers.

#include "engine/base/Budget.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace ravo {

class HttpServer {
public:
    struct Request {
        std::string method, path, query;  ///< the path decoded, the query as it came
        std::vector<std::pair<std::string, std::string>> headers;
        std::string body;
        std::string_view header(std::string_view name) const;  ///< empty when absent; case does not count
    };
    struct Answer {
        int status = 200;
        std::string body;
        std::string type = "text/plain; charset=utf-8";
        std::vector<std::pair<std::string, std::string>> headers;
        // To play a slow server, or one that hangs up.
        double delay = 0;            ///< seconds before the answer
        size_t cutAfter = SIZE_MAX;  ///< bytes of the answer that are sent
    };
    using Handler = std::function<Answer(const Request&)>;

    /// Port 0: a free one. What all clients together keep here in memory is bounded: those that have been silent for
    /// the longest time are hung up on.
    explicit HttpServer(uint16_t port = 0, int64_t longestBody = Budget::kMessage);
    ~HttpServer();  ///< no handler runs after it

    uint16_t port() const;                         ///< 0: it could not listen, and the log says why
    std::string url(std::string_view path) const;  ///< "http://127.0.0.1:PORT" and the path

    /// For one method and one path; with a "/" at its end, for everything below it. The longest that fits answers.
    void handle(std::string method, std::string path, Handler handler);
    void serveFolder(std::string path, std::string folder);  ///< whole files by GET, never one outside of the folder

private:
    struct Server;
    struct Client;
    std::unique_ptr<Server> _server;
};

}
