// The game: command line, window, start.

#include "engine/WindowEvents.h"
#include "engine/base/Log.h"
#include "engine/render/Renderer.h"
#include "engine/storage/FolderLock.h"
#include "rig/CardSheet.h"
#include "rig/DialogSample.h"
#include "rig/Playthrough.h"
#include "rig/PopupPictures.h"
#include "src/Common/LaunchData.h"
#include "src/UI/ShowLayout.h"

#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <optional>
#include <stdexcept>

namespace {

// Turns the command line into one run of the game and an exit code. main parses the arguments,
// sets the log level, builds the GameOptions, locks the data folder if there is one, and then
// enters the first mode whose option is present: a layout, the card sheet, popup pictures, one
// popup, a recorded journey, or else ordinary play. Bad input is thrown as std::invalid_argument
// from wherever it is noticed and ends in code 2; other exceptions and reported faults end in 1.
constexpr const char* kHelp =
    R"(ravo [options]
  --server HOST:PORT    play against this server instead of the built-in one
  --data DIR            keep settings, accounts and packages here
  --headless            no window, and faster than real time: only with the built-in server
  --size WxH            the device's frame in pixels, held landscape (1280x720)
  --as PLATFORM         the build to take itself for: android, ios, amazon, huawei, chromeos, facebook, web, winrt,
                        win32, mac
  --link PARAMETER      as if a gift link had opened the game, such as lucky_welcome
  --push ID#KEY         as if a push message had
  --journey FILE        play a recorded journey, headless
  --faults repeat|beat  with --journey: the server sends every stamped reply twice; the client asks for news (a
                        keep-alive) every quarter of a second
  --pictures DIR        where a journey puts its pictures (.)
  --one-picture         with --journey: draw only the first one
  --show LAYOUT         draw one screen: <package>/ui/<layout>
  --popup KEY           open one popup in the running game, as tests/dialogs/KEY.json says
  --popups DIR          save a picture of every activity's popup; with --popup, of those that match 'deal|fund'
  --cards FILE          draw the lobby cards of all activities into one picture
  --module NAME         with --cards: only those of res/config/activities/NAME.json, at full size
  --portrait            with --show or --popup(s): the device held upright
  --language NAME       with --show, --popup(s) or --cards: English, German, Chinese or Japanese
  --screenshot FILE     save a picture at the end
  --quit-after SECONDS
  --verbose
)";

// Keys keep their dashes, as in "--size". operator[] gives an empty string for an absent option as
// well as for a flag, so has() is the way to tell whether something was given.
struct Arguments {
    std::map<std::string, std::string> values;
    bool has(const std::string& name) const { return values.contains(name); }
    std::string operator[](const std::string& name) const { return has(name) ? values.at(name) : std::string(); }
};

// An option that takes a value swallows the next argument whatever it looks like: "--data
// --verbose" names a folder "--verbose". When an option is repeated, the last value wins.
Arguments parse(int argc, char** argv) {
    static const std::map<std::string, bool> known = {
        // name, takes a value
        {"--server", true},    {"--data", true},        {"--headless", false},  {"--size", true},
        {"--as", true},        {"--journey", true},     {"--pictures", true},   {"--show", true},
        {"--portrait", false}, {"--language", true},    {"--screenshot", true}, {"--quit-after", true},
        {"--verbose", false},  {"--faults", true},      {"--popup", true},      {"--link", true},
        {"--push", true},      {"--cards", true},       {"--module", true},     {"--popups", true},
        {"--help", false},     {"--one-picture", false}};
    Arguments arguments;
    for (int i = 1; i < argc; ++i) {
        const std::string name = argv[i];
        const auto option = known.find(name);
        if (option == known.end()) throw std::invalid_argument("unknown option " + name);
        // Checked before ++i below, which would otherwise step past the last argument.
        if (option->second && i + 1 == argc) throw std::invalid_argument(name + " needs a value");
        arguments.values[name] = option->second ? argv[++i] : "";
    }
    return arguments;
}

// Empty when neither variable is set; main then takes no lock.
std::string defaultDataDir() {
    if (const char* home = std::getenv("XDG_DATA_HOME")) return std::string(home) + "/ravo";
    if (const char* home = std::getenv("HOME")) return std::string(home) + "/.local/share/ravo";
    return {};
}

ravo::GameOptions options(const Arguments& arguments) {
    ravo::GameOptions options;
    options.server = arguments["--server"];
    // The modes that make pictures or replay something imply --headless, so the user need not give
    // it as well. The clock follows the same switch, and main uses it to decide whether a failure
    // deserves a window.
    options.app.headless = arguments.has("--headless") || arguments.has("--journey") || arguments.has("--show") ||
                           arguments.has("--popup") || arguments.has("--popups") || arguments.has("--cards");
    options.app.manualClock = options.app.headless;
    options.app.dataDir = arguments["--data"];
    // A headless run without --data keeps the folder empty, so it neither locks nor touches the
    // player's own one.
    if (options.app.dataDir.empty() && !options.app.headless) options.app.dataDir = defaultDataDir();
    if (arguments.has("--as")) {
        const auto platform = ravo::platformNamed(arguments["--as"]);
        if (!platform) throw std::invalid_argument("unknown platform " + arguments["--as"]);
        options.platform = *platform;
    }
    if (arguments.has("--size")) {
        int width = 0, height = 0, end = 0;
        const std::string size = arguments["--size"];
        // %n stores how many characters were read and is not counted in the result, so 2 means
        // that both numbers were found. Comparing it with the length refuses trailing text:
        // "1280x720" gives 8 of 8, "1280x720p" gives 8 of 9. The width of 5 in %5d keeps long
        // digit strings from overflowing an int.
        if (std::sscanf(size.c_str(), "%5dx%5d%n", &width, &height, &end) != 2 ||
            end != static_cast<int>(size.size()) || width < 320 || height < 240 || width > 8192 || height > 8192)
            throw std::invalid_argument("--size wants WIDTHxHEIGHT, from 320x240 to 8192x8192");
        options.app.width = width;
        options.app.height = height;
    }
    return options;
}

/// Returns the seconds of --quit-after, or -1 without it.
double quitAfter(const Arguments& arguments) {
    if (!arguments.has("--quit-after")) return -1;
    const std::string text = arguments["--quit-after"];
    char* end = nullptr;
    const double seconds = std::strtod(text.c_str(), &end);
    // strtod accepts "inf" and "nan", hence isfinite. An empty text would leave end on the
    // terminator and pass as 0, so it is tested on its own. Zero itself is allowed.
    if (text.empty() || *end || !std::isfinite(seconds) || seconds < 0)
        throw std::invalid_argument("--quit-after wants seconds, not " + text);
    return seconds;
}

/// Returns the exit code.
int report(const std::string& fault) {
    if (!fault.empty()) std::fprintf(stderr, "%s\n", fault.c_str());
    return fault.empty() ? 0 : 1;
}

// Asks for the next frame to be drawn, runs that frame and saves what the renderer then holds. It
// reaches the game through ravo::app(), so callers use it while their Game or Playthrough is still
// in scope.
bool saveScreenshot(const std::string& file) {
    ravo::app().drawNextFrame();
    ravo::app().frame();
    return ravo::app().renderer().screenshot(file);
}

// Takes the options by value, because the "beat" fault changes the configuration for this run
// alone.
int journey(ravo::GameOptions options, const Arguments& arguments) {
    if (std::filesystem::is_directory(arguments["--journey"]))
        throw std::invalid_argument("--journey wants a file, not the folder " + arguments["--journey"]);
    const std::string pictures = arguments.has("--pictures") ? arguments["--pictures"] : ".";
    std::filesystem::create_directories(pictures);
    const std::string faults = arguments["--faults"];
    if (arguments.has("--faults") && faults != "repeat" && faults != "beat")
        throw std::invalid_argument("--faults knows only \"repeat\" and \"beat\"");
    // Has to be set before the Playthrough is built from these options; "repeat" is a matter of
    // the server and is switched on afterwards, once that server exists.
    if (faults == "beat") options.config.set("heartbeat", 0.25);
    ravo::Playthrough playthrough(options, pictures);
    if (arguments.has("--one-picture")) playthrough.journey().drawOnlyFirstPicture();
    if (faults == "repeat") playthrough.server().misbehave().repeatAll();
    return report(playthrough.play(arguments["--journey"]));
}

/// The picture is saved also after a fault: it may show what is wrong.
int popup(const ravo::GameOptions& options, const Arguments& arguments) {
    // The popup is reached through the same text steps that a journey uses: language and
    // orientation first, then the popup with its data as JSON, then a wait before any picture is
    // taken.
    const auto sample = ravo::DialogSample::load(arguments["--popup"]);
    std::vector<std::string> steps;
    if (arguments.has("--language")) steps.push_back("language " + arguments["--language"]);
    if (arguments.has("--portrait")) steps.push_back("turn");
    steps.push_back("popup " + sample.key + (sample.data ? " " + ravo::json::write(sample.data) : ""));
    steps.push_back("wait 1");

    ravo::Playthrough playthrough(options);
    std::string fault = sample.prepare(playthrough.journey());
    // The steps are skipped when the preparation has already failed, so the first fault is the one
    // reported.
    if (fault.empty()) fault = playthrough.journey().steps(steps);
    const bool saved = !arguments.has("--screenshot") || saveScreenshot(arguments["--screenshot"]);
    // report() stands first so that a fault is printed even if the picture failed too. The ||
    // makes the result 0 or 1: 0 needs both no fault and a saved picture, or none asked for.
    return report(fault) || !saved;
}

// Reads --quit-after before anything is started, so a mistyped number ends the run without opening
// a window.
int play(const ravo::GameOptions& options, const Arguments& arguments) {
    const double end = quitAfter(arguments);
    // Declared before the game, and therefore destroyed after it: the game is built on the options
    // that this server hands out.
    ravo::BuiltInServer server(options.app, true);
    ravo::Game game(server.with(options));
    ravo::App& app = game.app();
    if (!options.app.headless && !app.renderer().window())
        throw std::runtime_error("No window can be opened. Without a display, use --headless.");
    if (server.game.accounts().wereLost())
        app.device().showMessageBox(
            "Your saved game was damaged, so you begin a new one.\nThe damaged file is kept in " + options.app.dataDir +
            "/server.");
    // Delivered once the game has been built but before its first frame.
    if (arguments.has("--link")) ravo::launchData::deliverLink(arguments["--link"]);
    if (arguments.has("--push")) ravo::launchData::deliverPush(arguments["--push"]);
    // Measured on the app's clock, so with a manual clock --quit-after counts game seconds and not
    // real ones. A negative end means no limit; an end of 0 leaves the loop before a frame is run.
    const double start = app.clock().monotonic();
    while (!app.quitting() && (end < 0 || app.clock().monotonic() - start < end)) app.frame();
    return !arguments.has("--screenshot") || saveScreenshot(arguments["--screenshot"]) ? 0 : 1;
}

}

int main(int argc, char** argv) {
    // Comes before parse(), which would refuse arguments that are not in its table. If it returns
    // true, this process has nothing else to do.
    if (ravo::serveMessageBoxes(argc, argv)) return 0;
    // Lives outside the try block so that the handler can read it. It stays false until the
    // options are understood, so faults before that go to stderr alone.
    bool wantsWindow = false;
    try {
        const Arguments arguments = parse(argc, argv);
        if (arguments.has("--help")) {
            std::fputs(kHelp, stdout);
            return 0;
        }
        ravo::log::setLevel(arguments.has("--verbose") ? ravo::log::Level::Debug : ravo::log::Level::Info);
        const ravo::GameOptions game = options(arguments);
        wantsWindow = !game.app.headless;
        // Held until the try block is left, and so through whichever mode runs below. Without a
        // data folder there is nothing to lock.
        std::optional<ravo::FolderLock> lock;
        if (!game.app.dataDir.empty()) lock.emplace(game.app.dataDir);
        if (arguments.has("--show")) {
            ravo::ShowOptions show;
            show.app = game.app;
            show.layout = arguments["--show"];
            show.portrait = arguments.has("--portrait");
            show.language = arguments["--language"];
            show.screenshot = arguments["--screenshot"];
            return ravo::showLayout(show) ? 0 : 1;
        }
        if (arguments.has("--cards")) {
            const ravo::CardSheet sheet{arguments["--module"], arguments["--language"]};
            return report(sheet.save(game, arguments["--cards"]));
        }
        // Must be tested before --popup: when both are given, --popup is the filter for the
        // pictures and not a popup to open.
        if (arguments.has("--popups")) {
            const ravo::PopupPictures pictures{arguments["--popup"], arguments["--language"],
                                               arguments.has("--portrait")};
            std::filesystem::create_directories(arguments["--popups"]);
            return report(pictures.save(game, arguments["--popups"]));
        }
        if (arguments.has("--popup")) return popup(game, arguments);
        return arguments.has("--journey") ? journey(game, arguments) : play(game, arguments);
    } catch (const std::invalid_argument& fault) {
        // This handler has to precede the one for std::exception, from which std::invalid_argument
        // derives; otherwise usage errors would end in 1 without the hint.
        std::fprintf(stderr, "ravo: %s (see --help)\n", fault.what());
        return 2;
    } catch (const std::exception& fault) {  // no folder to write to, no font at all
        std::fprintf(stderr, "ravo: %s\n", fault.what());
        if (wantsWindow) ravo::showStartFailure(fault.what());
        return 1;
    }
}
