// Interrupts whatever brings the player something: soak_collects COUNT [JOURNEY ...]. It plays the journeys, and at
// each step that pays coins, chips, experience or VIP points it plays that step again in a copy of the process, with an
// interruption some moments later and a server that answers at once, slowly or very slowly. Then the game comes to
// rest: header, player and ledger must agree without a new login, and nothing may have been paid twice or lost.
//
// COUNT interruptions are tried at each such step, in turn; 0 tries them all. Without a JOURNEY it takes a few of them.
// RAVO_ONLY=17 repeats the interruption of that number alone, RAVO_VERBOSE=1 logs what it does.

#include "engine/base/Awaited.h"
#include "engine/net/Http.h"
#include "engine/scene/Label.h"
#include "engine/storage/Database.h"
#include "engine/storage/Settings.h"
#include "rig/Playthrough.h"
#include "src/Common/Fonts.h"
#include "src/Common/GameScene.h"
#include "src/Common/LoginHook.h"
#include "src/Common/RavoState.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/Login/Credential.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/User.h"
#include "src/UI/PopupController.h"
#include "tests/soak/game/Screen.h"

#include <SDL_mixer.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <fstream>
#include <map>
#include <random>
#include <stdexcept>

/// In place of the library's: a copied process has only one thread, and a sound device needs its own.
extern "C" int Mix_OpenAudio(int, Uint16, int, int) { return -1; }

using namespace ravo;
namespace fs = std::filesystem;

namespace {

struct Fault : std::runtime_error {
    using runtime_error::runtime_error;
};

// ---- What may come between ----

struct Interruption {
    const char* name;
    void (*act)(Journey& journey);
};

void leave(Journey&) {
    if (inTheme() && themeCtl())
        themeCtl()->bars().getHeader()->toLobbyScene();
    else
        LobbyThemeControl::getInstance().enterTheme(101);
}

/// As after a sign-in with another one, while the game runs.
void changeAccount(Journey&) {
    state().UUID += "-2";
    libMM::setStringForKey("device_id", state().UUID);
    saveCredentialToCache("");
    loginHook().reLogin();
}

const Interruption kInterruptions[] = {
    {"leaves", leave},
    {"the back key", [](Journey& journey) { journey.step("back"); }},
    {"another popup", [](Journey&) { popups().popupDialogDirectly("setting"); }},
    {"turns the device", [](Journey& journey) { journey.step("turn"); }},
    {"loses the line",
     [](Journey& journey) {
         journey.step("offline");
         app().play(2);
         journey.step("online");
     }},
    {"another account", changeAccount},
    {"restarts", [](Journey& journey) { journey.step("restart"); }},
};
constexpr double kMoments[] = {0.05, 0.4, 1.3, 3};  // seconds after the tap
constexpr double kDelays[] = {0, 0.3, 3};           // of the server's answers
constexpr int kVariants = std::size(kInterruptions) * std::size(kMoments) * std::size(kDelays);

struct Variant {
    explicit Variant(int number)
        : interruption(kInterruptions[number % std::size(kInterruptions)]),
          moment(kMoments[number / std::size(kInterruptions) % std::size(kMoments)]),
          delay(kDelays[number / std::size(kInterruptions) / std::size(kMoments)]) {}
    std::string text() const {
        return fmt::format("{} after {} s, answers after {} s", interruption.name, moment, delay);
    }
    const Interruption& interruption;
    double moment, delay;
};

// ---- The balances ----

/// What the server has booked for the player, by command.
struct Books {
    std::map<std::string, int> payments;  // how often each command has paid
    double experience = 0, vipPoints = 0;

    static Books of(server::Account& account) {
        Books books;
        for (const auto money : {server::Money::Coins, server::Money::Chips})
            for (const Value& entry : account.ledger(money).items())
                if (entry[1].asNumber() > 0) ++books.payments[entry[0].asText()];
        books.experience = account["experience"].asNumber();
        books.vipPoints = account["vip_points"].asNumber();
        return books;
    }
    bool hasMoreThan(const Books& before) const {
        return payments != before.payments || experience > before.experience || vipPoints > before.vipPoints;
    }
};

std::string headerDifference(const std::string& name, double balance) {
    const HeaderWidget* header = getHeader();
    const Label* counter = header ? header->item<Label>("root." + name + ".label") : nullptr;
    if (!counter || counter->text() == parseValueWithoutKB(balance)) return {};
    return fmt::format("the header shows {} {} instead of {:.0f}", counter->text(), name, balance);
}

/// Compares header and player with the server's account.
std::string difference(server::Account* account) {
    if (!account) return "nobody has logged in";
    const User& user = User::getInstance();
    const struct {
        const char* name;
        double client, server;
    } rows[] = {{"coins", user.coins, static_cast<double>(account->balance())},
                {"chips", user.chips, static_cast<double>(account->balance(server::Money::Chips))},
                {"experience", user.exp, (*account)["experience"].asNumber()},
                {"VIP points", user.vip_points, (*account)["vip_points"].asNumber()}};
    for (const auto& row : rows)
        if (row.client != row.server)
            return fmt::format("{:+.0f} {} against the server's {:.0f}", row.client - row.server, row.name, row.server);
    std::string shown = headerDifference("coins", user.coins);
    return shown.empty() ? headerDifference("chips", user.chips) : shown;
}

// ---- The player ----

class Interrupter {
public:
    explicit Interrupter(int count) : _count(count), _playthrough({.app = {.draws = false}}) {
        _playthrough.journey().addStep("picture", [](const StepWords&) { return std::string(); });
    }

    void play(const fs::path& file) {
        std::ifstream lines(file);
        if (!lines) throw Fault(file.string() + ": no such journey");
        std::string line;
        for (int number = 1; std::getline(lines, line); ++number) {
            if (line.starts_with("include ")) {
                play(fs::path(file).replace_filename(line.substr(8)));
                continue;
            }
            _place = fmt::format("{}:{}: {}", file.filename().string(), number, line);
            if (isPlayers(line)) interrupt(line);
            if (const std::string fault = journey().step(line); !fault.empty()) throw Fault(_place + ": " + fault);
        }
    }
    int places() const { return _places; }
    int runs() const { return _runs; }
    int faults() const { return _faults; }

private:
    static constexpr double kFrame = 0.1;

    Journey& journey() { return _playthrough.journey(); }

    /// What the player does himself, in the running game.
    static bool isPlayers(const std::string& line) {
        constexpr std::string_view others[] = {"",       "#",       "server",  "picture", "expect",     "skip",
                                               "wait",   "login",   "relogin", "player",  "account",    "language",
                                               "window", "offline", "online",  "restart", "background", "foreground",
                                               "link",   "turn",    "sign-in", "sidebar", "board",      "reminders"};
        const std::string word = line.substr(0, line.find(' '));
        return std::ranges::find(others, word) == std::end(others) && (isInLobby() || inTheme());
    }

    // ---- One step, again and again ----

    void interrupt(const std::string& line) {
        if (!_playthrough.account()) return;
        beAlone();
        const Snapshot snapshot(app().options().dataDir);
        const Books before = Books::of(*_playthrough.account());
        // Undisturbed: does it pay, and what?
        const std::string undisturbed = inCopy([&] {
            journey().step(line);
            pass(4);
            const bool pays = Books::of(*_playthrough.account()).hasMoreThan(before);
            if (!pays) return std::string("nothing");
            return settle();
        });
        snapshot.restore();
        if (undisturbed == "nothing") return;
        ++_places;
        if (!undisturbed.empty()) {
            complain("undisturbed", undisturbed);
            return;
        }
        const char* only = std::getenv("RAVO_ONLY");
        const int count = only ? 1 : _count ? _count : kVariants;
        for (int i = 0; i < count; ++i) {
            // Odd steps through all of them, so that neighbours differ in everything.
            const int number = only ? std::atoi(only) : _count ? (_next += 37) % kVariants : i;
            const Variant variant(number);
            ++_runs;
            const std::string fault = inCopy([&] { return playInterrupted(line, variant); });
            snapshot.restore();
            if (!fault.empty()) complain(fmt::format("{} ({})", variant.text(), number), fault);
        }
    }

    std::string playInterrupted(const std::string& line, const Variant& variant) {
        _playthrough.server().command(fmt::format("delay {}", variant.delay));
        journey().step(line);
        pass(variant.moment);
        variant.interruption.act(journey());
        pass(0.5);
        _playthrough.server().command("delay 0");
        return settle();
    }

    /// On a sound line, until nothing more happens by itself and all that is open is closed.
    std::string settle() {
        constexpr double kQuiet = 3, kPatience = 45, kMost = 240;
        double quiet = 0;
        int beats = 0;
        for (double waited = 0; waited < kMost; waited += 0.5) {
            const std::string reason = unrest();
            quiet = reason.empty() ? quiet + 0.5 : 0;
            const std::string wrong = difference(_playthrough.account());
            if (quiet >= kQuiet && wrong.empty()) return journey().faults().unexpected();
            if (quiet >= kPatience) return wrong;
            if (!reason.empty() && ++beats % 2 == 0) windDown(reason, beats / 2);
            pass(0.5);
        }
        return "the game does not come to rest: " + unrest();
    }

    void windDown(const std::string& reason, int turn) {
        log::info("winding down: {}", reason);
        const auto tapFirst = [&](std::initializer_list<const char*> names) {
            for (const char* name : names)
                if (canBePressed(name)) return journey().step(std::string("tap ") + name), true;
            return false;
        };
        if (isLoginScene()) return void(tapFirst({"btn_guest"}));
        if (Dialog* dialog = topDialog()) {
            _tries = _dialog == dialog ? _tries + 1 : 0;
            _dialog = dialog;
            // Leaving comes before other buttons, which may open a payment sheet over and over.
            if (_tries == 0 && tapFirst({"btn_collect", "collect_btn"})) return;
            if (_tries == 2 && tapFirst({"btn_close", "btn_cancel", "btn_ok", "btn"})) return;
            const auto targets = touchTargets();
            if (_tries < 4 || _tries % 4 == 0 || targets.empty()) return void(journey().step("back"));
            return touch(targets[_random() % targets.size()].at);
        }
        if (reason == "auto spin") return void(tapFirst({"btn_spin"}));
        if (reason == "the slot plays") {
            if (findShown("lucky_drums") && turn % 2 == 0)
                return void(journey().step(fmt::format("tap drum{}", 1 + turn / 2 % 10)));
            if (tapFirst({"slot_dialog.root.btn", "root.btn"}) || findShown("lucky_drums")) return;
            constexpr size_t kUppermost = 8;
            const auto targets = touchTargets();
            if (!targets.empty()) touch(targets[static_cast<size_t>(turn) % std::min(targets.size(), kUppermost)].at);
        }
        if (reason.ends_with("covered")) journey().step("back");
    }

    void touch(Vec2 at) {
        app().input().touchBegan(at);
        pass(0.1);
        app().input().touchEnded(at);
    }

    static void pass(double seconds) {
        for (double played = 0; played < seconds; played += kFrame) app().frame(kFrame);
    }

    // ---- Copies of the process ----

    /// No thread but this one and the web server's: others would be missing in a copy. That one serves the copies too.
    void beAlone() const {
        Awaited::wait(10);
        app().settings().flush();
        app().databases().rest();
        app().http().rest();
        for (int tries = 0; countThreads() > 2; ++tries) {
            if (tries == 1000) throw Fault("another thread does not end");
            ::usleep(1000);
        }
    }
    static ptrdiff_t countThreads() {
        return std::distance(fs::directory_iterator("/proc/self/task"), fs::directory_iterator());
    }

    /// Plays in a copy of this process, and returns what it says.
    static std::string inCopy(const std::function<std::string()>& play) {
        int pipe[2];
        if (::pipe(pipe) != 0) throw Fault("no pipe");
        std::fflush(nullptr);
        const pid_t child = ::fork();
        if (child < 0) throw Fault("the process can't be copied");
        if (child == 0) {
            ::alarm(60);
            if (!std::getenv("RAVO_ONLY")) log::setLevel(log::Level::Error);
            std::string text;
            try {
                text = play();
            } catch (const std::exception& fault) {
                text = fault.what();
            }
            Awaited::wait(10);  // a package that is being unpacked must be whole
            [[maybe_unused]] const ssize_t written = ::write(pipe[1], text.data(), std::min<size_t>(text.size(), 4000));
            ::_exit(0);
        }
        ::close(pipe[1]);
        std::string text;
        std::array<char, 4096> part{};
        for (ssize_t count; (count = ::read(pipe[0], part.data(), part.size())) > 0;)
            text.append(part.data(), static_cast<size_t>(count));
        ::close(pipe[0]);
        int status = 0;
        ::waitpid(child, &status, 0);
        if (status != 0) text += fmt::format(" [ended with status {}]", status);
        return text;
    }

    /// The device's files, without the packages.
    class Snapshot {
    public:
        explicit Snapshot(std::string folder) : _folder(std::move(folder)) {
            for (const fs::path& file : files()) {
                std::ifstream in(file, std::ios::binary);
                _contents[file] = std::string(std::istreambuf_iterator(in), {});
            }
        }
        void restore() const {
            // Written anew: a copy may have ended while two names stood for one file.
            for (const fs::path& file : files()) fs::remove(file);
            for (const auto& [file, content] : _contents) std::ofstream(file, std::ios::binary) << content;
        }

    private:
        std::vector<fs::path> files() const {
            std::vector<fs::path> found;
            for (auto entry = fs::recursive_directory_iterator(_folder); entry != fs::end(entry); ++entry) {
                if (entry->path().filename() == "packages") entry.disable_recursion_pending();
                if (entry->is_regular_file()) found.push_back(entry->path());
            }
            return found;
        }
        const std::string _folder;
        std::map<fs::path, std::string> _contents;
    };

    void complain(const std::string& what, const std::string& fault) {
        ++_faults;
        std::printf("%s\n  %s: %s\n", _place.c_str(), what.c_str(), fault.c_str());
        std::fflush(stdout);
    }

    const int _count;
    Playthrough _playthrough;
    std::string _place;
    Handle<Dialog> _dialog;  // that is being closed, and how often that has been tried
    int _tries = 0;
    std::minstd_rand _random;  // the same on every run
    int _next = 0, _places = 0, _runs = 0, _faults = 0;
};

std::vector<fs::path> someJourneys() {
    std::vector<fs::path> some;
    for (const char* name : {"atw_wild", "five_three", "orders_kept", "slot_circus", "week"})
        some.push_back(fs::path(RAVO_JOURNEYS) / (std::string(name) + ".journey"));
    return some;
}

}

int main(int argc, char** argv) {
    log::setLevel(std::getenv("RAVO_VERBOSE") ? log::Level::Debug : log::Level::Error);
    const int count = argc > 1 ? std::atoi(argv[1]) : 1;
    std::vector<fs::path> journeys(argv + std::min(argc, 2), argv + argc);
    if (journeys.empty()) journeys = someJourneys();
    int faults = 0;
    for (const fs::path& journey : journeys) {
        try {
            Interrupter player(count);
            player.play(journey);
            std::printf("%s: %d places, %d interruptions\n", journey.stem().c_str(), player.places(), player.runs());
            faults += player.faults();
        } catch (const std::exception& fault) {
            std::printf("%s: %s\n", journey.stem().c_str(), fault.what());
            ++faults;
        }
        std::fflush(stdout);
    }
    return faults != 0;
}
