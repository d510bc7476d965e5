#pragma once
// What the client reaches by HTTP: the log collector, the consent records, the legal pages, and packages from a folder.

#include "engine/base/Value.h"
#include "engine/net/HttpServer.h"
#include "server/PackageShelf.h"

#include <deque>
#include <mutex>
#include <string>
#include <vector>

namespace ravo::server {

class WebServer {
public:
    struct Options {
        uint16_t port = 0;                             ///< 0: a free one
        std::string packages = PackageShelf::built();  ///< a folder, served below /packages/; empty: there are none
    };
    struct Post {
        std::string path, query;
        Value body;  ///< what is no JSON stands as text
    };

    WebServer() : WebServer(Options()) {}
    explicit WebServer(Options options);
    uint16_t port() const { return _http.port(); }  ///< 0: it could not listen, and the log says why
    std::string url(std::string_view path) const { return _http.url(path); }

    /// The last few, the newest at the end: {"/send_qd_log", "", {sourcetype, msg, mode}}. Any thread.
    std::vector<Post> posts() const;
    PackageShelf& packages() { return _packages; }

private:
    HttpServer::Answer take(const HttpServer::Request& request);

    mutable std::mutex _mutex;
    std::deque<Post> _posts;  ///< their bodies as text: read, one may take twenty times the memory
    PackageShelf _packages;
    HttpServer _http;
};

}
