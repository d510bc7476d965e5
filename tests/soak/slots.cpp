// A player who never tires: soak_slots SPINS [SLOT...] spins that often in each slot, against the built-in server,
// while the line is cut, answers come twice or late, and the game is closed and opened again in the middle of things.
// Whenever the slot is at rest his coins are those of the server's ledger, nothing unfinished is left, and memory has
// not grown. The same seed plays the same game: RAVO_SEED=7 soak_slots 500 102.

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/render/View.h"
#include "engine/scene/Input.h"
#include "server/GameServer.h"
#include "server/WebServer.h"
#include "src/Common/GameScene.h"
#include "src/Controllers/LanguageController.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Theme/ThemeControl.h"
#include "src/Entrance/Game.h"
#include "src/Journey/Journey.h"
#include "src/Model/User.h"
#include "tests/engine/storage/TempFolder.h"

#include <malloc.h>

#include <cstdio>
#include <cstdlib>
#include <stdexcept>

using namespace ravo;

namespace {

constexpr double kFrame = 0.05;    // long ones: the rules don't care
constexpr double kPatience = 240;  // seconds of game time in which something must go on

/// Buttons that stand in the way of the next spin, top-most first.
constexpr const char* kButtons[] = {"btn_guest", "root.btn", "btn_ok", "btn_close", "btn_reconnect"};
constexpr const char* kFaults[] = {"cut before batch_spin",
                                   "cut after batch_spin",
                                   "repeat batch_spin",
                                   "late 1.5 batch_spin",
                                   "late 40 batch_spin",
                                   "nonsense batch_spin",
                                   "nonsense collect_coins",
                                   "cut after collect_coins",
                                   "cut before collect_coins",
                                   "repeat collect_coins",
                                   "cut before enter_theme",
                                   "cut after enter_theme",
                                   "nonsense enter_theme",
                                   "repeat enter_theme",
                                   "late 3 enter_theme",
                                   "push force_facebook_logout",
                                   "day",
                                   "delay 0.4",
                                   "delay 0"};

/// What luck alone brings too seldom.
constexpr std::pair<int, const char*> kWishes[] = {{101, "big"},
                                                   {101, "levelup"},
                                                   {102, "free"},
                                                   {102, "bonus"},
                                                   {102, "free bonus"},
                                                   {102, "jackpot mini"},
                                                   {102, "levelup free"},
                                                   {102, "jackpot grand free"},
                                                   {102, "levelup bonus"},
                                                   {102, "jackpot major bonus"},
                                                   {103, "respin"},
                                                   {103, "wheel"},
                                                   {103, "respin wheel"},
                                                   {103, "respin big"},
                                                   {103, "levelup respin"},
                                                   {103, "levelup wheel"}};

struct Fault : std::runtime_error {
    using runtime_error::runtime_error;
};

constexpr int kExperience = 100'000;  // enough for all slots

class Soak {
public:
    explicit Soak(uint64_t seed)
        : _random(seed),
          _server({.seed = seed}),
          _game({.app = {.dataDir = _folder.path(), .draws = false, .seed = seed},
                 .builtIn = &_server,
                 .builtInConfig = Value::map({{"logCollector", _web.url("")},
                                              {"consentServer", _web.url("")},
                                              {"resourceServer", _web.url("/packages/")}})}) {}

    void play(int themeId, int spins) {
        _theme = themeId;
        _spins = 0;
        // What is in use goes up and down with what plays: only the low points can be compared.
        size_t before = SIZE_MAX, after = SIZE_MAX;
        while (_spins < spins) {
            const log::Capture log;
            comeIn();
            if (rests()) startSpin();  // else he takes up what was left unfinished
            untilRest();
            if (const auto faults = log.lines(log::Level::Error); !faults.empty()) throw Fault(faults.front());
            if (_spins > spins / 4) {
                size_t& lowest = _spins <= spins / 2 ? before : after;
                lowest = std::min(lowest, memory());
            }
        }
        std::printf("slot %d: %d spins, %d restarts, %d faults of the server; memory %zu -> %zu KB\n", themeId, _spins,
                    _restarts, _faults, before / 1024, after / 1024);
        if (spins >= 2000 && after > before + before / 5) throw Fault("memory grows");
        ThemeControl* slot = themeCtl();
        if (slot && slot->getHeader()) slot->getHeader()->toLobbyScene();
        wait("the lobby", [] { return isInLobby(); });
    }

private:
    size_t pick(size_t count) { return static_cast<size_t>(_random.whole(0, static_cast<int64_t>(count) - 1)); }
    bool chance(double part) { return _random.real() < part; }
    void frames(double seconds) {
        for (double played = 0; played < seconds; played += kFrame) _game.app().frame(kFrame);
    }
    void wait(const char* what, const std::function<bool()>& test) {
        for (double waited = 0; !test(); waited += 0.25) {
            if (waited > kPatience) throw Fault(fmt::format("{} did not come; {}", what, where()));
            press();
            frames(0.25);
        }
    }

    /// Into the slot, from wherever he is.
    void comeIn() {
        wait("the slot", [this] {
            if (ThemeControl* slot = themeCtl(); inTheme() && slot) {
                if (!slot->isFinishTryingEnter()) return false;
                if (slot->getThemeId() == _theme) return true;
                slot->getHeader()->toLobbyScene();
            }
            if (!isInLobby() || User::getInstance().coins != account().balance()) return false;
            if (account()["experience"].asNumber() < kExperience) account().set("experience", kExperience);
            LobbyThemeControl::getInstance().enterTheme(_theme);
            return false;
        });
    }

    void startSpin() {
        ThemeControl* slot = themeCtl();
        if (!slot) return;
        const auto bet = static_cast<int64_t>(slot->getCurBet());
        const bool isPoor = chance(0.03);  // his coins end in the midst of auto spin
        if (isPoor || account().balance() < 100 * bet) give((isPoor ? 5 * bet / 2 : 100'000'000) - account().balance());
        if (chance(0.1)) chance(0.5) ? slot->changeToUpBet() : slot->changeToDownBet();
        if (chance(0.1)) wish();
        if (slot->getCurTheme() && chance(0.1)) slot->getCurTheme()->isTurbo = chance(0.5);
        if (isPoor || chance(0.05)) {
            slot->setAutoSpinCount(2 + static_cast<int>(pick(10)));
            slot->enableAuto(true);
        } else {
            slot->toSpin();
            if (chance(0.3)) frames(0.3), slot->fastStop();
        }
    }

    static bool rests() {
        const ThemeControl* slot = themeCtl();
        return slot && slot->isFinishTryingEnter() && !slot->inSpinOrFeature() && !slot->isSpinOrFeatureState() &&
               !slot->isAutoSpin() && !slot->isProcessing;
    }

    /// Everything that the spin brings, and what fate adds.
    void untilRest() {
        for (double waited = 0; !rests(); waited += 0.25) {
            if (waited > kPatience) throw Fault("the slot does not come to rest; " + where());
            count();
            if (chance(0.01)) misbehave();
            if (chance(0.2)) meddle();
            if (chance(0.0015)) return restart();
            if (chance(0.003)) return leaveAtOnce();
            press();
            frames(0.25);
            if (!inTheme() || !themeCtl()) return;  // sent to the lobby, or logging in again
        }
        count();
        wait("the same balance on both sides, with nothing unfinished", [this] {
            return User::getInstance().coins == account().balance() && account()["rounds"][_theme].isNone();
        });
    }

    void count() {
        const ThemeControl* slot = themeCtl();
        const int made = slot ? slot->spinCounter : 0;
        if (made > _seen) _spins += made - _seen;
        _seen = made;
    }

    void wish() {
        const auto& [theme, words] = kWishes[pick(std::size(kWishes))];
        if (theme == _theme) _server.command(fmt::format("slot {}", words));
    }
    void misbehave() {
        ++_faults;
        _server.command("behave");  // or a rare command's faults add up until nothing comes through
        _server.command(kFaults[pick(std::size(kFaults))]);
    }
    /// What a player also does, at the worst moment: the back key, another app, a finger anywhere.
    void meddle() {
        if (chance(0.1)) return _game.app().input().keyReleased(Key::Back);
        if (chance(0.1)) {
            _game.app().setBackground(true);
            frames(static_cast<double>(pick(40)));
            return _game.app().setBackground(false);
        }
        if (chance(0.05)) {
            _game.setOnline(false);
            frames(static_cast<double>(pick(90)));
            return _game.setOnline(true);
        }
        if (chance(0.1)) return _game.app().view().setPixels(600 + 10 * pick(100), 600 + 10 * pick(100));
        if (chance(0.1))
            return LanguageController::getInstance().setLanguageKey(LANGUAGE::ALL[pick(std::size(LANGUAGE::ALL))]);
        if (chance(0.1)) return give(1000 * static_cast<int64_t>(1 + pick(9)));
        const Size window = app().view().size();
        touch({window.width * static_cast<float>(_random.real()), window.height * static_cast<float>(_random.real())},
              chance(0.2) ? 1.2 : kFrame);
    }
    /// A message may lead him to the lobby or to another slot, whatever he is at.
    void leaveAtOnce() {
        ThemeControl* slot = themeCtl();
        if (!slot || !slot->getHeader()) return;
        if (chance(0.5)) return slot->getHeader()->toLobbyScene();
        LobbyThemeControl::getInstance().enterTheme(_theme == 101 ? 102 : 101);
    }
    void restart() {
        ++_restarts;
        _seen = 0;
        _game.restart();
    }

    /// A finger on what waits for one.
    void press() {
        for (const char* name : kButtons)
            if (const Node* button = findShown(name)) return tap(*button);
        if (const ThemeControl* slot = themeCtl(); slot && slot->stageName != Stage::BaseGame)
            for (int i = 0; i < 4; ++i)
                if (const Node* drum = findShown(fmt::format("drum{}", 1 + pick(15)))) return tap(*drum);
    }
    void tap(const Node& node) { touch(node.worldPoint(node.size().center()), kFrame); }
    void touch(Vec2 at, double seconds) {
        _game.app().input().touchBegan(at);
        frames(seconds);
        _game.app().input().touchEnded(at);
    }

    server::Account& account() {
        server::Account* found = _server.accounts().find(User::getInstance().user_id);
        if (!found) throw Fault("nobody has logged in");
        return *found;
    }
    /// A present, or a loss: both sides know of it.
    void give(int64_t coins) {
        account().book(server::Money::Coins, coins, "soak", 0);
        User::getInstance().addCoins(static_cast<double>(coins));
    }

    static size_t memory() {
        malloc_trim(0);
        return mallinfo2().uordblks;
    }
    std::string where() {
        std::string texts;
        for (const std::string& text : shownTexts()) texts += " | " + text;
        const ThemeControl* slot = themeCtl();
        return fmt::format("slot {}, spin {}, scene {}, client {:.0f}, server {}, round {}, spinning {}, result {}{}",
                           _theme, _spins, scene() ? scene()->sceneName : "none", User::getInstance().coins,
                           account().balance(), json::write(account()["rounds"][_theme]), slot && slot->spinning,
                           slot ? json::write(slot->rets) : "none", texts);
    }

    Random _random;
    TempFolder _folder;  // of the device: it outlives the game
    server::WebServer _web;
    server::GameServer _server;
    Game _game;
    int _theme = 0, _spins = 0, _seen = 0, _restarts = 0, _faults = 0;
};

}

int main(int argc, char** argv) {
    const int spins = argc > 1 ? std::atoi(argv[1]) : 200;
    std::vector<int> slots;
    for (int i = 2; i < argc; ++i) slots.push_back(std::atoi(argv[i]));
    if (slots.empty()) slots = {101, 102, 103};
    const char* seed = std::getenv("RAVO_SEED");
    log::setLevel(std::getenv("RAVO_VERBOSE") ? log::Level::Debug : log::Level::Error);
    try {
        Soak soak(seed ? std::strtoull(seed, nullptr, 10) : 1);
        for (const int slot : slots) soak.play(slot, spins);
        return 0;
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "soak_slots: %s\n", fault.what());
        return 1;
    }
}
