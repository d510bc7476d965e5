// A slot against a server that answers wrongly: soak_hostile SPINS [SLOT...] comes in, plays and leaves again, while
// true replies come with a few places spoilt. The game may refuse, or show something silly; but it goes on, the player
// gets back to the lobby, and there his coins are those of the ledger. The same seed plays the same game: RAVO_SEED=7
// soak_hostile 50 102. With RAVO_LONG four times as many spins.

#include "tests/client/Model/Mangler.h"
#include "tests/soak/SlotPlayer.h"

#include <unistd.h>

using namespace ravo;

namespace {

constexpr std::string_view kSpoilt[] = {"enter_theme", "batch_spin", "collect_coins", "jackpot_data", "keepalive"};
/// What belongs to other slots, or to none.
constexpr const char* kStrangers[] = {
    R"({"bonus_game": {"bonus_id": 7, "picks": [100, 200, 0], "win": 300}})",
    R"({"theme_respin": {"boards": [{"item_list": [[1, 2, 3]], "pearls": [[1, 1, 50]]}], "win": 50}})",
    R"({"spin_wheel": {"slices": [100, 200, 300], "stop": 1, "win": 200}})",
    R"({"jackpot_win": {"level": "grand", "coins": 5000}})",
    R"({"free_spins": 3})",
    R"({"free_spins": 1000000000})",
    R"({"free_random_pick": {"picks": [1, 2]}, "jackpot_game": {"win": 5}})",
    R"({"win_type": 3, "booster_tips": 2, "rate_us": 1, "bet_reward": {"total_win": 100}, "unlock": [102, -1, "x"]})",
    R"({"theme_deal_data": 1, "theme_deal_show": 1, "after_win_show": 1, "before_win_show": 1, "merge_coins": -5})"};
constexpr int64_t kEnough = 1'000'000;  // coins
constexpr size_t kMostMemory = 400 << 20;
constexpr unsigned kLongestVisit = 200;  // seconds on the wall

/// Between the server and the game.
class Spoiler : public GameHost, private GameHost::Line {
public:
    Spoiler(GameHost& server, uint64_t seed) : _server(server), _mangle(seed) {}
    double part = 0;   ///< of the replies that are spoilt
    std::string last;  ///< such a reply

    void start(GameHost::Line& line) override {
        _line = &line;
        _server.start(*this);
    }
    void opened(SessionId session) override { _server.opened(session); }
    void receive(SessionId session, std::string message) override { _server.receive(session, std::move(message)); }
    void closed(SessionId session) override { _server.closed(session); }

private:
    void send(SessionId session, std::string message) override {
        if (part > 0 && _random.real() < part) {
            Value reply = json::parse(message);
            if (std::ranges::count(kSpoilt, reply[0].text())) {
                if (reply[0].text() == "keepalive")
                    reply.edit(1).set("refresh_jackpot", 1).set("new_broadcast_jackpot", winner());
                if (reply[1]["list"][0].isMap() && _random.real() < 0.3) {
                    const Value more = json::parse(kStrangers[_random.whole(0, std::size(kStrangers) - 1)]);
                    for (const auto& [key, field] : more.fields()) reply.edit(1).edit("list").edit(0).set(key, field);
                }
                if (_random.real() < 0.8) reply.set(1, _mangle.aLittle(reply[1]));
                message = last = json::write(reply);
            }
        }
        _line->send(session, std::move(message));
    }
    static Value winner() {
        return Value::map({{"tid", 102}, {"credits", 5000}, {"nick_name", "Ann"}, {"user_icon_id", 3}, {"is_self", 1}});
    }
    void close(SessionId session) override { _line->close(session); }
    void later(double seconds, Function<void()> call) override { _line->later(seconds, std::move(call)); }
    double now() const override { return _line->now(); }

    GameHost& _server;
    GameHost::Line* _line = nullptr;
    Mangler _mangle;
    Random _random;
};

class Visitor : SlotPlayer {
public:
    Visitor(server::GameServer& server, Spoiler& spoiler, uint64_t seed, std::vector<int> slots)
        : SlotPlayer(server, spoiler, seed), _spoiler(spoiler), _slots(std::move(slots)) {}

    void play(int spins) {
        int visit = 0;
        for (; _spins < spins; ++visit) {
            alarm(kLongestVisit);  // an endless loop ends the program
            _theme = _slots[pick(_slots.size())];
            try {
                this->visit();
            } catch (const Fault& fault) {
                throw Fault(
                    fmt::format("visit {}: {:.3000}\nlast spoilt reply: {:.3000}", visit, fault.what(), _spoiler.last));
            }
        }
        std::printf("%d visits, %d spins; memory %zu KB\n", visit, _spins, memory() / 1024);
    }

private:
    void visit() {
        wait("the lobby with the ledger's coins",
             [this] { return isInLobby() && User::getInstance().coins == account().balance(); });
        if (account().balance() < kEnough) give(kEnough);
        _spoiler.part = chance(0.3) ? 0.5 : 0;  // else he is let in as ever
        choose();
        goOn(12);
        _spoiler.part = 0.7;
        for (int spins = 0; spins < 3 && inTheme(); ++spins) {
            wish();
            if (rests()) spin();
            goOn(30);
        }
        if (const size_t used = memory(); used > kMostMemory) throw Fault(fmt::format("{} KB in use", used / 1024));
        _spoiler.part = 0;
        leave();
    }
    void spin() {
        ++_spins;
        ThemeControl* slot = themeCtl();
        if (chance(0.2)) {
            slot->spinButton().setAutoSpinCount(3);
            slot->spinButton().enableAuto(true);
        } else {
            slot->spin().toSpin();
        }
    }
    void goOn(double seconds) {
        for (double waited = 0; waited < seconds && !rests(); waited += 0.25) {
            if (chance(0.1)) tapAnywhere();
            press();
            frames(0.25);
        }
    }
    /// By the back key. Games that are left are played first.
    void leave() {
        for (int seen = -1; themeCtl() && seen != themeCtl()->spin().spinCounter();) {
            seen = themeCtl()->spin().spinCounter();
            for (double waited = 0; waited < kPatience && inTheme(); waited += 0.25) {
                _game.app().input().keyReleased(Key::Back);
                press();
                frames(0.25);
            }
        }
        wait("the lobby", [] { return isInLobby(); });
    }

    Spoiler& _spoiler;
    const std::vector<int> _slots;
    int _spins = 0;
};

}

int main(int argc, char** argv) {
    const int spins = (argc > 1 ? std::atoi(argv[1]) : 200) * (std::getenv("RAVO_LONG") ? 4 : 1);
    std::vector<int> slots;
    for (int i = 2; i < argc; ++i) slots.push_back(std::atoi(argv[i]));
    if (slots.empty()) slots = {101, 102, 103};
    return report("soak_hostile", [&](uint64_t seed) {
        server::GameServer server({.seed = seed});
        Spoiler spoiler(server, seed);
        Visitor(server, spoiler, seed, slots).play(spins);
    });
}
