// The game: command line, window, start.

#include "engine/base/Log.h"
#include "engine/render/Renderer.h"
#include "engine/storage/WholeFile.h"
#include "server/GameServer.h"
#include "server/WebServer.h"
#include "src/Entrance/Game.h"
#include "src/Journey/Journey.h"
#include "src/Journey/PlayerSteps.h"
#include "src/Model/User.h"
#include "src/UI/ShowLayout.h"

#include <fmt/ranges.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <random>
#include <stdexcept>

namespace {

constexpr const char* kHelp =
    R"(ravo [options]
  --server HOST:PORT    play against this server instead of the built-in one
  --data DIR            keep settings, accounts and packages here
  --headless            no window
  --size WxH            the device's frame in pixels, held landscape (1280x720)
  --as PLATFORM         the build to take itself for: android, ios, amazon, huawei, chromeos, facebook, web, winrt,
                        win32, mac
  --journey FILE        play a recorded journey, headless
  --faults repeat       with --journey: the server sends every stamped reply twice
  --pictures DIR        where a journey puts its pictures (.)
  --show LAYOUT         draw one screen: <package>/ui/<layout>
  --portrait            with --show: the device held upright
  --language NAME       with --show: English, German, Chinese or Japanese
  --screenshot FILE     save a picture at the end
  --quit-after SECONDS
  --verbose
)";

struct Arguments {
    std::map<std::string, std::string> values;
    bool has(const std::string& name) const { return values.contains(name); }
    std::string operator[](const std::string& name) const { return has(name) ? values.at(name) : std::string(); }
};

Arguments parse(int argc, char** argv) {
    static const std::map<std::string, bool> known = {
        // name, takes a value
        {"--server", true},    {"--data", true},     {"--headless", false},  {"--size", true},
        {"--as", true},        {"--journey", true},  {"--pictures", true},   {"--show", true},
        {"--portrait", false}, {"--language", true}, {"--screenshot", true}, {"--quit-after", true},
        {"--verbose", false},  {"--faults", true},   {"--help", false}};
    Arguments arguments;
    for (int i = 1; i < argc; ++i) {
        const std::string name = argv[i];
        const auto option = known.find(name);
        if (option == known.end()) throw std::invalid_argument("unknown option " + name);
        if (option->second && i + 1 == argc) throw std::invalid_argument(name + " needs a value");
        arguments.values[name] = option->second ? argv[++i] : "";
    }
    return arguments;
}

std::string defaultDataDir() {
    if (const char* home = std::getenv("XDG_DATA_HOME")) return std::string(home) + "/ravo";
    if (const char* home = std::getenv("HOME")) return std::string(home) + "/.local/share/ravo";
    return {};
}

ravo::GameOptions options(const Arguments& arguments) {
    ravo::GameOptions options;
    options.server = arguments["--server"];
    options.app.headless = arguments.has("--headless") || arguments.has("--journey") || arguments.has("--show");
    options.app.manualClock = options.app.headless;
    options.app.dataDir = arguments["--data"];
    if (options.app.dataDir.empty() && !options.app.headless) options.app.dataDir = defaultDataDir();
    if (arguments.has("--as")) {
        const auto platform = ravo::platformNamed(arguments["--as"]);
        if (!platform) throw std::invalid_argument("unknown platform " + arguments["--as"]);
        options.platform = *platform;
    }
    if (arguments.has("--size")) {
        int width = 0, height = 0, end = 0;
        const std::string size = arguments["--size"];
        if (std::sscanf(size.c_str(), "%5dx%5d%n", &width, &height, &end) != 2 ||
            end != static_cast<int>(size.size()) || width < 320 || height < 240 || width > 8192 || height > 8192)
            throw std::invalid_argument("--size wants WIDTHxHEIGHT, from 320x240 to 8192x8192");
        options.app.width = width;
        options.app.height = height;
    }
    return options;
}

/// The packages that were fetched are known by their address: it stays the same as long as its port is free.
std::unique_ptr<ravo::server::WebServer> startWebServer(const std::string& dataDir) {
    const std::string portFile = dataDir + "/server/web_port";
    uint16_t port = 0;
    if (!dataDir.empty()) port = static_cast<uint16_t>(std::atoi(ravo::readWhole(portFile).value_or("").c_str()));
    auto server = std::make_unique<ravo::server::WebServer>(ravo::server::WebServer::Options{.port = port});
    if (!server->port()) server = std::make_unique<ravo::server::WebServer>();
    if (!dataDir.empty() && server->port() != port) ravo::writeWhole(portFile, std::to_string(server->port()));
    return server;
}

/// What the game is played against unless --server names another. It outlives the game, also one that restarts.
struct BuiltIn {
    ravo::server::GameServer game;
    const std::unique_ptr<ravo::server::WebServer> web;

    explicit BuiltIn(const ravo::AppOptions& app)
        : game({.folder = app.dataDir.empty() ? "" : app.dataDir + "/server",
                .seed = app.manualClock ? 1 : std::random_device()()}),  // a headless play is the same on every run
          web(startWebServer(app.dataDir)) {}
    ravo::GameOptions with(ravo::GameOptions options) {
        options.builtIn = &game;
        options.builtInConfig = ravo::Value::map({{"logCollector", web->url("")},
                                                  {"consentServer", web->url("")},
                                                  {"resourceServer", web->url("/packages/")}});
        return options;
    }
};

/// Whether the zips among the files that were asked for are those of these packages, or "nothing" was asked for.
std::string compareFetched(const std::vector<std::string>& files, const std::vector<std::string>& packages) {
    const std::string all = fmt::format("{}", fmt::join(files, " "));
    if (packages == std::vector<std::string>{"nothing"}) return all;
    const auto isOf = [](const std::string& file, const std::string& package) {
        return file.ends_with(".zip") && file.find("/" + package + "_") != file.npos;
    };
    for (const std::string& package : packages)
        if (std::ranges::none_of(files, [&](const std::string& file) { return isOf(file, package); }))
            return package + " was not fetched; " + all;
    for (const std::string& file : files)
        if (file.ends_with(".zip") &&
            std::ranges::none_of(packages, [&](const std::string& package) { return isOf(file, package); }))
            return file + " was fetched too";
    return {};
}

void addServerSteps(ravo::Journey& journey, BuiltIn& builtIn) {
    ravo::server::GameServer& server = builtIn.game;
    journey.addStep("server packages", [&shelf = builtIn.web->packages()](const std::vector<std::string>& words) {
        const std::string order = fmt::format("{}", fmt::join(words.begin() + 2, words.end(), " "));
        return shelf.command(order) ? "" : "packages don't come that way";
    });
    journey.addStep("expect fetched", [&shelf = builtIn.web->packages()](const std::vector<std::string>& words) {
        return compareFetched(shelf.takeAsked(), {words.begin() + 2, words.end()});
    });
    journey.addStep("server", [&server](const std::vector<std::string>& words) {
        const std::string order = fmt::format("{}", fmt::join(words.begin() + 1, words.end(), " "));
        return server.command(order) ? "" : "the built-in server does not know that";
    });
    journey.addStep("expect coins", [&server](const std::vector<std::string>& words) -> std::string {
        if (words.size() != 3 || words[2] != "match") return "expect coins match";
        const ravo::User& user = ravo::User::getInstance();
        const ravo::server::Account* account = server.accounts().find(user.user_id);
        if (!account) return "nobody has logged in";
        const auto coins = static_cast<double>(account->balance());
        return user.coins == coins ? "" : fmt::format("the client has {:.0f}, the server {:.0f}", user.coins, coins);
    });
}

/// Of a whole journey, so that a game that is started again finds its data.
struct TemporaryFolder {
    std::string path = std::filesystem::temp_directory_path() / "ravo-journey-XXXXXX";
    TemporaryFolder() {
        if (!mkdtemp(path.data())) throw std::runtime_error("can't make a folder like " + path);
    }
    ~TemporaryFolder() { std::filesystem::remove_all(path); }
};

int journey(ravo::GameOptions options, const Arguments& arguments) {
    const std::string pictures = arguments.has("--pictures") ? arguments["--pictures"] : ".";
    std::filesystem::create_directories(pictures);
    const TemporaryFolder folder;
    if (options.app.dataDir.empty()) options.app.dataDir = folder.path;
    BuiltIn server(options.app);
    if (arguments.has("--faults")) {
        if (arguments["--faults"] != "repeat") throw std::invalid_argument("--faults knows only \"repeat\"");
        server.game.misbehave().repeatAll();
    }
    ravo::Game game(server.with(options));
    ravo::Journey journey(game, pictures);
    addServerSteps(journey, server);
    ravo::addPlayerSteps(journey);
    const auto result = journey.play(arguments["--journey"]);
    if (!result.passed) std::fprintf(stderr, "%s\n", result.fault.c_str());
    return result.passed ? 0 : 1;
}

int play(const ravo::GameOptions& options, const Arguments& arguments) {
    BuiltIn server(options.app);
    ravo::Game game(server.with(options));
    const double end = arguments.has("--quit-after") ? std::atof(arguments["--quit-after"].c_str()) : -1;
    ravo::App& app = game.app();
    const double start = app.clock().monotonic();
    while (!app.quitting() && (end < 0 || app.clock().monotonic() - start < end)) app.frame();
    if (arguments.has("--screenshot")) {
        app.drawNextFrame();
        app.frame();
        if (!app.renderer().screenshot(arguments["--screenshot"])) return 1;
    }
    return 0;
}

}

int main(int argc, char** argv) {
    try {
        const Arguments arguments = parse(argc, argv);
        if (arguments.has("--help")) return std::fputs(kHelp, stdout), 0;
        ravo::log::setLevel(arguments.has("--verbose") ? ravo::log::Level::Debug : ravo::log::Level::Info);
        const ravo::GameOptions game = options(arguments);
        if (arguments.has("--show")) {
            ravo::ShowOptions show;
            show.app = game.app;
            show.layout = arguments["--show"];
            show.portrait = arguments.has("--portrait");
            show.language = arguments["--language"];
            show.screenshot = arguments["--screenshot"];
            return ravo::showLayout(show) ? 0 : 1;
        }
        return arguments.has("--journey") ? journey(game, arguments) : play(game, arguments);
    } catch (const std::invalid_argument& fault) {
        std::fprintf(stderr, "ravo: %s (see --help)\n", fault.what());
        return 2;
    } catch (const std::exception& fault) {  // no folder to write to, no font at all
        std::fprintf(stderr, "ravo: %s\n", fault.what());
        return 1;
    }
}
