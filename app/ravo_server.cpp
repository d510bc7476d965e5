// The game server on its own: the peer of clients that are started with --server.

#include "engine/base/Log.h"
#include "engine/storage/FolderLock.h"
#include "server/GameServer.h"
#include "server/SocketHost.h"
#include "server/WebServer.h"

#include <charconv>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <optional>
#include <random>
#include <stdexcept>

namespace {

// Runs the game server and a web server in one process until a signal ends it. parse() fills one
// Options with the settings of the parts, and main blocks the ending signals, locks the data
// folder, starts the servers in order, prints where they listen and then sleeps in sigwait. Usage
// errors exit with 2, other failures with 1.
constexpr const char* kHelp =
    R"(ravo_server [options]
  --port N            for the game; 0 takes a free one (0)
  --http N            for logs, consent, legal pages and packages (0)
  --data DIR          keep the players here; without it they are gone at the end
  --packages DIR      resource packages (those of the build)
  --certificate FILE  speak TLS on the game's port, with this PEM file ...
  --key FILE          ... and its key
  --verbose
It listens on this machine only, and ends on SIGINT or SIGTERM.
)";

// One group for each part that main starts. The seed and featuresOn of the game are not options of
// the command line: main sets them.
struct Options {
    ravo::server::GameServer::Options game;
    ravo::MessageServer::Options port;
    ravo::server::WebServer::Options web;
    bool help = false, verbose = false;
};

// from_chars reads straight into 16 bits, so 65536 is an error and does not wrap to 0. It skips no
// blanks and takes no sign, and the check of ptr refuses leftovers such as "80x".
uint16_t portFrom(const std::string& name, const char* text) {
    uint16_t port = 0;
    const char* const end = text + std::strlen(text);
    if (const auto read = std::from_chars(text, end, port); read.ec != std::errc() || read.ptr != end)
        throw std::invalid_argument(name + " wants a port, not " + text);
    return port;
}

std::string existingFolder(const std::string& name, const std::string& path) {
    if (!std::filesystem::is_directory(path)) throw std::invalid_argument(name + " wants a folder, not " + path);
    return path;
}

Options parse(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string name = arguments[i];
        // Moves i on to the value, so the loop does not take it for an option. Call it once, and
        // only for options that have a value; an empty one counts as missing.
        const auto value = [&] {
            if (i + 1 == count || !*arguments[i + 1]) throw std::invalid_argument(name + " needs a value");
            return arguments[++i];
        };
        if (name == "--port")
            options.port.port = portFrom(name, value());
        else if (name == "--http")
            options.web.port = portFrom(name, value());
        else if (name == "--data")
            options.game.folder = value();
        else if (name == "--packages")
            options.web.packages = existingFolder(name, value());
        else if (name == "--certificate")
            options.port.certificate = value();
        else if (name == "--key")
            options.port.key = value();
        else if (name == "--verbose")
            options.verbose = true;
        else if (name == "--help")
            options.help = true;
        else
            throw std::invalid_argument("unknown option " + name);
    }
    // True when exactly one of the two is given.
    if (options.port.certificate.empty() != options.port.key.empty())
        throw std::invalid_argument("--certificate and --key belong together");
    for (const std::string& file : {options.port.certificate, options.port.key}) {
        std::error_code error;
        // With an error_code, file_size reports a missing file or a folder through error instead
        // of throwing. It must be called before error is read, which the order of || ensures.
        if (!file.empty() && (std::filesystem::file_size(file, error) == 0 || error))
            throw std::invalid_argument(file + " is empty or cannot be read");
    }
    return options;
}

}

int main(int count, char** arguments) {
    try {
        Options options = parse(count, arguments);
        if (options.help) {
            std::fputs(kHelp, stdout);
            return 0;
        }
        ravo::log::setLevel(options.verbose ? ravo::log::Level::Debug : ravo::log::Level::Info);

        // Held back before the threads begin, so that none of them is ended by one.
        sigset_t ends;
        sigemptyset(&ends);
        sigaddset(&ends, SIGINT);
        sigaddset(&ends, SIGTERM);
        // Threads inherit the mask of the one that creates them, so this must stay ahead of the
        // servers. sigwait below also needs both signals blocked.
        pthread_sigmask(SIG_BLOCK, &ends, nullptr);

        // Declared before the servers, so it is released only after they have been destroyed.
        std::optional<ravo::FolderLock> lock;
        if (!options.game.folder.empty()) lock.emplace(options.game.folder);
        options.game.seed = std::random_device()();
        options.game.featuresOn = true;
        ravo::server::GameServer game(options.game);
        // The host works on the game declared above it, which therefore outlives it.
        const ravo::server::SocketHost host(game, options.port);
        const ravo::server::WebServer web(options.web);
        // Port 0 here means that a server is not listening, although as an option it asks for a
        // free port.
        if (!host.port() || !web.port()) return 1;
        std::printf("game 127.0.0.1:%d\nhttp %s\n", host.port(), web.url("/").c_str());
        // Into a pipe, stdout is buffered in full; without the flush a program waiting for these
        // ports would see nothing while the server runs.
        std::fflush(stdout);
        int signal = 0;
        sigwait(&ends, &signal);
        return 0;
    } catch (const std::invalid_argument& fault) {
        std::fprintf(stderr, "ravo_server: %s (see --help)\n", fault.what());
        return 2;
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "ravo_server: %s\n", fault.what());
        return 1;
    }
}
