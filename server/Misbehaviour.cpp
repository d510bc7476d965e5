/*
 * Turns a text into a fault that the game server then plays. The text is looked up in a table of
 * orders, whose functions set state here or act on the server at once. A planned fault waits until
 * a request that fits takes it, and is then gone; a delay or a ban stays until it is changed. The
 * server asks for all of these, and insteadOf builds the reply that a login gets in place of its
 * own.
 */
#include "server/Misbehaviour.h"

#include "server/GameServer.h"

#include <algorithm>
#include <cmath>
#include <sstream>
#include <utility>

namespace ravo::server {

namespace {

enum Takes { kNothing = 0, kSeconds = 1, kCommandName = 2 };  // seconds stand first; the command may be left out
// The bound lies below the largest int, so that the cast in "relogin" cannot overflow.
constexpr double kLongest = 1e9;

struct Order {
    std::string_view words;
    int takes;
    void (*give)(Misbehaviour& misbehave, double seconds, std::string command);
};

using M = Misbehaviour;
// The first entry that fits wins, so "repeat all" must stand before "repeat", which would take
// "all" for a command's name.
constexpr Order kOrders[] = {
    {"cut before", kCommandName, [](M& m, double, std::string command) { m.next(M::Fault::CutBefore, command); }},
    {"cut after", kCommandName, [](M& m, double, std::string command) { m.next(M::Fault::CutAfter, command); }},
    {"repeat all", kNothing, [](M& m, double, std::string) { m.repeatAll(); }},
    {"repeat", kCommandName, [](M& m, double, std::string command) { m.next(M::Fault::Repeat, command); }},
    {"nonsense", kCommandName, [](M& m, double, std::string command) { m.next(M::Fault::Nonsense, command); }},
    {"late", kSeconds | kCommandName,
     [](M& m, double seconds, std::string command) { m.next(M::Fault::Late, command, seconds); }},
    {"behave", kNothing, [](M& m, double, std::string) { m.forgetPlanned(); }},
    {"delay", kSeconds, [](M& m, double seconds, std::string) { m.delay(seconds); }},
    {"relogin", kSeconds, [](M& m, double seconds, std::string) { m.putOffLogin(static_cast<int>(seconds)); }},
    {"ban short", kSeconds, [](M& m, double seconds, std::string) { m.ban(M::Ban::Short, seconds); }},
    {"ban frozen", kSeconds, [](M& m, double seconds, std::string) { m.ban(M::Ban::Frozen, seconds); }},
    {"ban long", kNothing, [](M& m, double, std::string) { m.ban(M::Ban::Long); }},
    {"ban off", kNothing, [](M& m, double, std::string) { m.ban(M::Ban::None); }},
    {"kick", kNothing, [](M& m, double, std::string) { m.kickOff(); }},
    {"day", kNothing, [](M& m, double, std::string) { m.crossDay(); }},
    {"push", kCommandName, [](M& m, double, std::string command) { m.push(command); }},
};

}

void Misbehaviour::next(Fault fault, std::string command, double seconds) {
    _planned.push_back({fault, std::move(command), seconds});
}

// The oldest plan that fits is given and removed. With "cut after login" and then "late 3"
// planned, another command takes the late one, and the cut goes on waiting.
auto Misbehaviour::take(std::string_view command) -> std::optional<Planned> {
    const auto meant = [&](const Planned& planned) { return planned.command.empty() || planned.command == command; };
    const auto found = std::ranges::find_if(_planned, meant);
    if (found == _planned.end()) return {};
    Planned planned = std::move(*found);
    _planned.erase(found);
    return planned;
}

void Misbehaviour::ban(Ban kind, double seconds) {
    _ban = kind;
    // In whole seconds, as the reply tells it: 30 seconds from 1000.7 end at 1030.
    _banUntil = std::floor(_server.now() + seconds);
}

Value Misbehaviour::insteadOf(std::string_view command) {
    if (command != "login" && command != "reconnect") return {};
    // Read and reset in one step, so that one login is put off and the following one is not. It
    // goes before a ban, and 0 stands for none.
    if (const int seconds = std::exchange(_loginPutOff, 0)) return Value::map({{"next_login_ts", seconds}});
    const double now = _server.now();
    // A ban whose time is over stays set but no longer counts; a long one ignores its time.
    if (command == "reconnect" || _ban == Ban::None || (_ban != Ban::Long && _banUntil <= now)) return {};
    Value reply = Value::map({{"server_time", std::floor(now)}});
    if (_ban == Ban::Frozen) return reply.set("ban_black_status", Value::map({{"ban_login_ts", _banUntil}}));
    return reply.set("banned_type", _ban == Ban::Long ? 1 : 2).set("banned_ts", _banUntil);
}

void Misbehaviour::kickOff() {
    for (auto& [session, connection] : _server._connections) {
        if (std::exchange(connection.visitor.player, nullptr)) connection.visitor.replaced = true;
    }
}

void Misbehaviour::push(std::string_view command) { _server.push(command); }

void Misbehaviour::crossDay() {
    constexpr double kDay = 86400;
    // An hour into the day, 86400 - 3600 = 82800 seconds are added, which brings the clock to the
    // start of the next day.
    _server._ahead += static_cast<double>(_server.today()) + kDay - _server.now();
}

bool Misbehaviour::command(const std::string& text) {
    std::istringstream left;
    const auto begins = [&](const Order& order) {
        if (!text.starts_with(order.words)) return false;
        left = std::istringstream(text.substr(order.words.size()));
        // The words must end here, so "latest" is not "late". The search stops at the first fit,
        // and left then holds that order's rest.
        return left.peek() == ' ' || left.peek() == EOF;
    };
    const auto order = std::ranges::find_if(kOrders, begins);
    if (order == std::end(kOrders)) return false;
    double seconds = 0;
    if (order->takes & kSeconds && !(left >> seconds && seconds >= 0 && seconds < kLongest)) return false;
    std::string command, more;
    if (order->takes & kCommandName) left >> command;
    if (left >> more) return false;
    order->give(*this, seconds, std::move(command));
    return true;
}

}
