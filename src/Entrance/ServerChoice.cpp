/*
 * Picks the host and port of the game server by letting later rules override earlier ones. A
 * readable "server" entry ends the search at once; otherwise a product row is the base, which a
 * package server or the locked test server may replace. In debug mode testServer has the last word
 * and may also read and write settings. Hosts come from the configuration, while most ports are
 * fixed here.
 */
#include "src/Entrance/ServerChoice.h"

#include "engine/App.h"
#include "engine/storage/Settings.h"
#include "src/Common/Config.h"
#include "src/Common/RavoState.h"
#include "src/Include/VersionConfig.h"

#include <charconv>

namespace ravo {

namespace {

constexpr int kProductPort = 1230;  // row n has port 1230 + n, rows 3 to 7
constexpr int kPackagePorts[] = {1238, 1239, 1232};
constexpr int kTestPort = 1237, kBetaPort = 1230;

ServerAddress named(const char* host, int port) { return {Config::getInstance().text(host), port}; }

int number(const char* key, int fallback = 0) {
    return static_cast<int>(Config::getInstance().all()[key].asInt(fallback));
}
// Only the key's presence counts; the value under it isn't read.
bool flag(const char* key) { return Config::getInstance().all().has(key); }

/// A full install names servers that carry only the basic systems.
std::optional<ServerAddress> packageServer() {
    const int row = number("packageServerIndex");
    // Rows count from 1, so 1 gives port 1238 and 3 gives 1232. A missing entry reads as 0 and
    // yields no server, which leaves the caller's choice standing.
    if (row < 1 || row > static_cast<int>(std::size(kPackagePorts))) return {};
    return named("package_server", kPackagePorts[row - 1]);
}

ServerAddress testServer(ServerAddress chosen) {
    Settings& settings = app().settings();
    const auto nextDayAt6 = [] { return named("test_server_6", kTestPort); };
    const auto nextDayAt9 = [] { return named("test_server_9", kTestPort); };
    if (const int package = number("debugPackageType"); package > 0) {
        const int server = number("debugServerType");
        // Read before the choice, since the port chosen is written back under the same key below.
        const int port = static_cast<int>(settings.integer("debug_server_port", kBetaPort));
        if (package == 2 || (package == 5 && server == 2))
            chosen = nextDayAt6();
        else if (package == 3 || (package == 5 && server == 3))
            chosen = nextDayAt9();
        else if (package == 4 || (package == 5 && server == 5))
            chosen = named("beta_server", port);
        else if (package == 5 && server == 4)
            chosen = packageServer().value_or(chosen);
        settings.setInteger("debug_server_port", chosen.port);
        // Returning here keeps the package flags and the "protocol_server" setting out of play.
        // Type 1 matches no branch and keeps the server passed in.
        return chosen;
    }
    if (flag("isCrossDayPackage")) chosen = flag("isNewCrossDayPort") ? nextDayAt6() : nextDayAt9();
    // Later lines win: a readable setting replaces the cross-day server, and a beta package
    // replaces both.
    if (const auto wished = parseServer(settings.text("protocol_server"), '#')) chosen = *wished;
    if (flag("isBetaPackage")) chosen = named("beta_server", kBetaPort);
    return chosen;
}

}

ServerAddress chooseServer() {
    if (const auto wished = parseServer(Config::getInstance().text("server"))) return *wished;
    const int row = number("PRODUCT_SERVER", 3);
    // Row 5 gives port 1235; a row outside 3 to 7, such as 9, falls back to 3 and gives 1233.
    ServerAddress chosen = named("product_server", kProductPort + (row >= 3 && row <= 7 ? row : 3));
    if (CODE_VERSION < 1000) chosen = packageServer().value_or(chosen);
    if (flag("lockIP")) chosen = named("special_test_server", kTestPort);
    return state().appDebugMode ? testServer(chosen) : chosen;
}

std::optional<ServerAddress> parseServer(std::string_view text, char before) {
    // The last separator splits the text, so "[::1]:1230" keeps the colons of its host.
    const size_t end = text.rfind(before);
    if (end == text.npos || end == 0) return {};
    int port = 0;
    const std::string_view digits = text.substr(end + 1);
    const auto read = std::from_chars(digits.data(), digits.data() + digits.size(), port);
    // The digits must be used up to the end: "80x" is refused, as are an empty port, 0 and 65536.
    if (read.ec != std::errc() || read.ptr != digits.data() + digits.size() || port < 1 || port > 65535) return {};
    std::string_view host = text.substr(0, end);
    if (host.starts_with('[') && host.ends_with(']')) host = host.substr(1, host.size() - 2);
    return ServerAddress{std::string(host), port};
}

}
