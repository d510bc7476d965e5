// Interrupts whatever brings the player something: soak_collects COUNT [JOURNEY ...]. It plays the journeys, and at
// each step that pays coins, chips, experience or VIP points it plays that step again in a copy of the process, with an
// interruption some moments later and a server that answers at once, slowly or very slowly. Then the game comes to
// rest: header, player and ledger must agree without a new login. Only after a lost reply may a keep-alive mend them.
//
// Nothing may have been paid twice or lost, either: in the end the ledger must have paid each claim as often as in a
// game without the interruption. Until then the player logs in again, collects what he is offered and goes again to the
// place of that step. What he hasn't collected even there is not lost when the server would still pay it.
//
// COUNT interruptions are tried at each such step, in turn; 0 tries them all. Without a JOURNEY it takes a few of them.
// RAVO_ONLY=17 repeats the interruption of that number alone, RAVO_VERBOSE=1 logs what it does.

#include "engine/base/Awaited.h"
#include "engine/net/Http.h"
#include "engine/storage/Database.h"
#include "engine/storage/Settings.h"
#include "rig/Balances.h"
#include "rig/Playthrough.h"
#include "src/Common/GameScene.h"
#include "src/Common/LoginHook.h"
#include "src/Common/RavoState.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/Login/Credential.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Network/Socket.h"
#include "src/UI/PopupController.h"
#include "tests/soak/collects/Payments.h"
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
    bool endsDay = false;  ///< some prizes end with it (OwedTest says which must not), others are paid again
};

void leave(Journey&) {
    if (!inTheme() || !themeCtl())
        LobbyThemeControl::getInstance().enterTheme(101);
    else if (const auto header = themeCtl()->bars().getHeader())  // none until the slot has loaded
        header->toLobbyScene();
}

/// What the device logs in with.
struct Login {
    std::string device = state().UUID, credential = loadCredentialFromCache();
    void use() const {
        state().UUID = device;
        libMM::setStringForKey("device_id", device);
        saveCredentialToCache(credential);
    }
};

/// As after a sign-in with another one, while the game runs.
void changeAccount(Journey&) {
    Login{.device = state().UUID + "-2", .credential = ""}.use();
    loginHook().reLogin();
}

void goToAnotherSlot(Journey&) {
    LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    lobby.enterTheme(lobby.currentThemeId == 101 ? 102 : 101);
}

/// For hours.
void putAway(Journey& journey) {
    journey.step("background");
    journey.step("server clock 9000");
    journey.step("foreground");
}

/// Who loses the line for a moment at midnight plays on.
void missMidnight(Journey& journey) {
    journey.step("server day");
    journey.step("offline");
    app().play(2);
    journey.step("online");
}

/// Later in the day the reconnect asks for a new login, wherever the player is.
void beginDay(Journey& journey) {
    journey.step("offline");
    journey.step("server day");
    journey.step("server clock 900");
    app().play(2);
    journey.step("online");
}

const Interruption kInterruptions[] = {
    {"leaves", leave},
    {"another slot", goToAnotherSlot},
    {"the back key", [](Journey& journey) { journey.step("back"); }},
    {"another popup", [](Journey&) { popups().popupDialogDirectly("setting"); }},
    {"turns the device", [](Journey& journey) { journey.step("turn"); }},
    {"loses the line",
     [](Journey& journey) {
         journey.step("offline");
         app().play(2);
         journey.step("online");
     }},
    {"puts the game away", putAway},
    {"midnight", missMidnight, true},
    {"a new day", beginDay, true},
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

// ---- The player ----

class Interrupter {
public:
    Interrupter(int count, int& variant) : _count(count), _variant(variant), _playthrough({.app = {.draws = false}}) {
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
            if (unrest().empty()) _way.clear();
            if (isPlayers(line)) interrupt(line);
            if (isPlayers(line) || line.starts_with("wait ")) _way.push_back(line);
            if (const std::string fault = journey().step(line); !fault.empty()) throw Fault(_place + ": " + fault);
        }
    }
    int places() const { return _places; }
    int runs() const { return _runs; }
    int faults() const { return _faults; }

private:
    static constexpr double kFrame = 0.1;
    static constexpr const char* kFault = "fault";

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
        const Value undisturbed = inCopy([&] { return playUndisturbed(line); });
        snapshot.restore();
        if (undisturbed.isNone()) return;
        ++_places;
        if (undisturbed.has(kFault)) return complain("undisturbed", undisturbed);
        const Value owed = inCopy([&] { return claimAtOnce(line, undisturbed); });
        snapshot.restore();
        if (owed.has(kFault)) return complain("claimed at once", owed);
        const char* only = std::getenv("RAVO_ONLY");
        const int count = only ? 1 : _count ? _count : kVariants;
        for (int i = 0; i < count; ++i) {
            // In steps that meet all of them, so that neighbours differ in everything.
            const int number = only ? std::atoi(only) : (_variant += 37) % kVariants;
            const Variant variant(number);
            ++_runs;
            const Value outcome = inCopy([&] { return playInterrupted(line, variant, undisturbed, owed); });
            snapshot.restore();
            if (outcome.has(kFault)) complain(fmt::format("{} ({})", variant.text(), number), outcome);
        }
    }

    /// Returns what was paid, or nothing when the step brings nothing.
    Value playUndisturbed(const std::string& line) {
        const Payments payments(_playthrough.server(), *_playthrough.account());
        journey().step(line);
        pass(4);
        if (!payments.haveComeIn()) return {};
        settle();
        logInAgain();
        return payments.claims();
    }

    /// Returns the claims that the server pays right after the step. Others were paid in the undisturbed game because
    /// the player went on to something new, which he need not do after an interruption. A slot's games are none of
    /// that: he has won them already, and must play them to their end.
    Value claimAtOnce(const std::string& line, const Value& undisturbed) {
        const Payments payments(_playthrough.server(), *_playthrough.account());
        journey().step(line);
        pass(4);
        if (inTheme()) return undisturbed;
        askFor([&] { return notPaid(payments.claims(), undisturbed); });
        return payments.claims();
    }

    Value playInterrupted(const std::string& line, const Variant& variant, const Value& undisturbed,
                          const Value& owed) {
        const Payments payments(_playthrough.server(), *_playthrough.account());
        const Login login;
        const int slot = inTheme() ? themeCtl()->getThemeId() : 0;
        _playthrough.server().command(fmt::format("delay {}", variant.delay));
        journey().step(line);
        pass(variant.moment);
        _mayLoseReply = potp().awaitsReply();
        _doubts = potp().repliesInDoubt();
        variant.interruption.act(journey());
        pass(0.5);
        _playthrough.server().command("delay 0");
        settle();
        login.use();
        logInAgain();
        if (variant.interruption.endsDay) return {};
        if (const std::string claim = paidTooOften(payments.claims(), undisturbed); !claim.empty())
            throw Fault("paid too often: " + claim);
        const auto unpaid = [&] { return notPaid(payments.claims(), owed); };
        if (!unpaid().empty()) collectLeftOvers();
        if (!unpaid().empty()) goThereAgain(slot, line);
        askFor(unpaid);
        if (const auto lost = unpaid(); !lost.empty()) throw Fault("lost: " + lost[0]);
        return {};
    }

    /// Claims them from the server, over and over, since some wait for others.
    static void askFor(const std::function<std::vector<std::string>()>& unpaid) {
        size_t before = SIZE_MAX;
        for (auto claims = unpaid(); !claims.empty() && claims.size() < before; claims = unpaid()) {
            before = claims.size();
            for (const std::string& claim : claims) {
                const size_t name = claim.find(' ');
                potp().send(claim.substr(0, name), json::parse(claim.substr(name)));
                pass(0.5);
            }
        }
    }

    void logInAgain() {
        _mayLoseReply = false;
        journey().step("restart");
        settle();
    }

    /// What an activity that has ended meanwhile left in his inbox.
    void collectLeftOvers() {
        _playthrough.server().command("on inbox");
        const Value owed = (*_playthrough.account())["owed"];
        for (const auto& [source, prizes] : owed.fields()) {
            potp().send("collect_gift_coin", Value::map({{"gift_id", std::string(source) + "_left_over"}}));
            pass(0.5);
        }
    }

    /// To what still waits for the player at the place of that step.
    void goThereAgain(int slot, const std::string& line) {
        if (slot) {
            LobbyThemeControl::getInstance().enterTheme(slot);
            settle();
        }
        for (const std::string& each : _way) journey().step(each);
        journey().step(line);
        settle();
    }

    /// On a sound line, until nothing more happens by itself and all that is open is closed.
    void settle() {
        constexpr double kQuiet = 3, kMost = 240;
        // After a lost reply two keep-alives in a row may mend the balances, and a purchase waits for a late one. Else
        // what is right shows by itself.
        double quiet = 0;
        int beats = 0;
        for (double waited = 0; waited < kMost; waited += 0.5) {
            const bool isReplyLost = potp().repliesInDoubt() != _doubts;
            const bool mayChange = isReplyLost || balanceDifference(_playthrough.server()).empty();
            const double patience = _mayLoseReply && mayChange ? 45 : 6;
            const std::string reason = unrest();
            quiet = reason.empty() ? quiet + 0.5 : 0;
            const std::string wrong = stillWrong();
            if (quiet >= kQuiet && wrong.empty()) {
                if (std::string fault = journey().faults().unexpected(); !fault.empty()) throw Fault(fault);
                return;
            }
            if (quiet >= patience) throw Fault(wrong);
            if (!reason.empty() && ++beats % 2 == 0) windDown(reason, beats / 2);
            pass(0.5);
        }
        throw Fault("the game does not come to rest: " + unrest());
    }

    /// What the game at rest must not leave to the next login, or an empty text.
    std::string stillWrong() {
        const std::string difference = balanceDifference(_playthrough.server());
        if (!difference.empty()) return difference;
        const Value bought = (*_playthrough.account())["purchases"]["open"];
        return bought.empty() ? "" : "a purchase waits for the next login: " + json::write(bought[0]["reply"]["type"]);
    }

    void windDown(const std::string& reason, int turn) {
        log::info("winding down: {}", reason);
        const auto tapFirst = [&](std::initializer_list<const char*> names) {
            for (const char* name : names)
                if (canBePressed(name)) return journey().step(std::string("tap ") + name), true;
            return false;
        };
        if (isLoginScene()) return void(tapFirst({"btn_guest"}));
        if (topDialog()) {
            // At random: in a fixed order, two dialogs that lead to each other would never end.
            const auto chance = [this](unsigned percent) { return _random() % 100 < percent; };
            if (chance(50) && tapFirst({"btn_collect", "collect_btn"})) return;
            if (chance(30) && tapFirst({"btn_close", "btn_cancel", "btn_quit", "btn_ok", "btn"})) return;
            auto targets = touchTargets();
            std::erase_if(targets, [](const TouchTarget& target) { return target.name.ends_with("btn_pay"); });
            if (chance(60) || targets.empty()) return void(journey().step("back"));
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

    /// Plays in a copy of this process. Returns what it returns, or a record with the fault that ended it.
    static Value inCopy(const std::function<Value()>& play) {
        int pipe[2];
        if (::pipe(pipe) != 0) throw Fault("no pipe");
        std::fflush(nullptr);
        const pid_t child = ::fork();
        if (child < 0) throw Fault("the process can't be copied");
        if (child == 0) {
            ::alarm(300);
            if (!std::getenv("RAVO_ONLY")) log::setLevel(log::Level::Error);
            Value result;
            try {
                result = play();
            } catch (const std::exception& fault) {
                result = Value::map({{kFault, fault.what()}});
            }
            Awaited::wait(10);  // a package that is being unpacked must be whole
            const std::string text = json::write(result);
            [[maybe_unused]] const ssize_t written = ::write(pipe[1], text.data(), text.size());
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
        if (status != 0) return Value::map({{kFault, fmt::format("{} ended with status {}", text, status)}});
        return json::parse(text);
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

    void complain(const std::string& what, const Value& outcome) {
        ++_faults;
        std::printf("%s\n  %s: %s\n", _place.c_str(), what.c_str(), outcome[kFault].asText().c_str());
        std::fflush(stdout);
    }

    const int _count;
    int& _variant;  // the latest one, also of an earlier journey
    Playthrough _playthrough;
    std::string _place;
    std::vector<std::string> _way;  // the player's steps since the game was last at rest
    std::minstd_rand _random;       // the same on every run
    bool _mayLoseReply = false;     // in the interruption: one was due
    int _doubts = 0;                // before it
    int _places = 0, _runs = 0, _faults = 0;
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
    int variant = 0;
    for (const fs::path& journey : journeys) {
        try {
            Interrupter player(count, variant);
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
