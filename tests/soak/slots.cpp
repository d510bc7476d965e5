// A player who never tires: soak_slots SPINS [SLOT...] spins that often in each slot, against the built-in server,
// while the line is cut, answers come twice or late, and the game is closed and opened again in the middle of things.
// Whenever the slot is at rest his coins are those of the server's ledger, nothing unfinished is left, and memory has
// not grown. The same seed plays the same game: RAVO_SEED=7 soak_slots 500 102.

#include "src/Controllers/Purchase/PracticeBilling.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/UI/Language/LanguageController.h"
#include "tests/soak/SlotPlayer.h"

using namespace ravo;

namespace {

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

class Soak : SlotPlayer {
public:
    Soak(server::GameServer& server, uint64_t seed) : SlotPlayer(server, server, seed) {}

    void play(int themeId, int spins) {
        _theme = themeId;
        _spins = 0;
        // What is in use goes up and down with what plays: only the low points can be compared.
        size_t before = SIZE_MAX, after = SIZE_MAX;
        while (_spins < spins) {
            const log::Capture log;
            comeIn();
            if (rests() && chance(0.02)) buyCoins();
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
        if (slot && slot->bars().getHeader()) slot->bars().getHeader()->toLobbyScene();
        wait("the lobby", [] { return isInLobby(); });
    }

private:
    void startSpin() {
        ThemeControl* slot = themeCtl();
        if (!slot) return;
        const auto bet = static_cast<int64_t>(slot->bets().getCurBet());
        const bool isPoor = chance(0.03);  // his coins end in the midst of auto spin
        if (isPoor || account().balance() < 100 * bet) give((isPoor ? 5 * bet / 2 : 100'000'000) - account().balance());
        if (chance(0.1)) chance(0.5) ? slot->bets().changeToUpBet() : slot->bets().changeToDownBet();
        if (chance(0.1)) wish();
        if (slot->getCurTheme() && chance(0.1)) slot->getCurTheme()->isTurbo = chance(0.5);
        if (isPoor || chance(0.05)) {
            slot->spinButton().setAutoSpinCount(2 + static_cast<int>(pick(10)));
            slot->spinButton().enableAuto(true);
        } else {
            slot->spin().toSpin();
            if (chance(0.3)) frames(0.3), slot->reels().fastStop();
        }
    }

    /// Pays for a pack while the line breaks. It arrives once, and its order is finished.
    void buyCoins() {
        constexpr const char* kPayFaults[] = {
            "behave",          "cut before new_pay",       "cut after new_pay",      "repeat new_pay",
            "late 20 new_pay", "cut before collect_store", "cut after collect_store"};
        _server.command("behave");
        _server.command(kPayFaults[pick(std::size(kPayFaults))]);
        const int64_t bought = account()["purchases"]["count"].asInt();
        PurchaseControl::getInstance().buy({.storeId = 17});
        wait("the purchase", [&] {
            for (const char* name : {"btn_pay", "btn_collect"})
                if (const Node* button = findShown(name)) tap(*button);
            const Value& purchases = account()["purchases"];
            return purchases["count"] == bought + 1 && purchases["open"].empty() &&
                   PracticeBilling::openOrders().empty() && User::getInstance().coins == account().balance();
        });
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
        ThemeControl* slot = themeCtl();
        const int made = slot ? slot->spin().spinCounter() : 0;
        if (made > _seen) _spins += made - _seen;
        _seen = made;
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
        tapAnywhere();
    }
    /// A message may lead him to the lobby or to another slot, whatever he is at.
    void leaveAtOnce() {
        ThemeControl* slot = themeCtl();
        if (!slot || !slot->bars().getHeader()) return;
        if (chance(0.5)) return slot->bars().getHeader()->toLobbyScene();
        LobbyThemeControl::getInstance().enterTheme(_theme == 101 ? 102 : 101);
    }
    void restart() {
        ++_restarts;
        _seen = 0;
        _game.restart();
    }

    int _spins = 0, _seen = 0, _restarts = 0, _faults = 0;
};

}

int main(int argc, char** argv) {
    const int spins = argc > 1 ? std::atoi(argv[1]) : 200;
    std::vector<int> slots;
    for (int i = 2; i < argc; ++i) slots.push_back(std::atoi(argv[i]));
    if (slots.empty()) slots = {101, 102, 103};
    return report("soak_slots", [&](uint64_t seed) {
        server::GameServer server({.seed = seed});
        Soak soak(server, seed);
        for (const int slot : slots) soak.play(slot, spins);
    });
}
