#pragma once
// The resource packages that the server offers, from a folder; and what it makes of them when it is told to.

#include "engine/net/HttpServer.h"

#include <mutex>
#include <string>
#include <vector>

namespace ravo::server {

class PackageShelf {
public:
    explicit PackageShelf(std::string folder) : _folder(std::move(folder)) {}
    static std::string built();  ///< the folder that the build fills

    /// `path` below the folder.
    HttpServer::Answer give(const std::string& path);

    // Any thread.
    bool command(const std::string& order);  ///< "cut", "well"; docs/protocol.md lists them
    std::vector<std::string> takeAsked();    ///< what was asked for since the last time, the last thousand

private:
    enum class Fault { None, Cut, Half, Forged, Gone };

    const std::string _folder;
    std::mutex _mutex;  // of what follows
    Fault _fault = Fault::None;
    std::vector<std::string> _asked;
};

}
