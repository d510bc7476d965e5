// Orders that serve the tests and journeys of every feature. docs/protocol.md lists them.

#include "server/Feature.h"
#include "server/GameServer.h"

#include <optional>

namespace ravo::server {

namespace {

// Lets a test or journey bend the server's state by text orders: switch features, set fields,
// levels and balances, move the clock, push messages. Each order parses the text after its name
// and returns false when it does not fit. The orders that change players change every account, not
// a chosen one.
std::optional<int64_t> orderedNumber(const std::string& rest, int64_t least) {
    const Value number = json::parse(rest);
    return number.isNumber() && number.asInt() >= least ? std::optional(number.asInt()) : std::nullopt;
}

Commands::Order switchOrder(bool on) {
    return [on](GameServer& server, const std::string& rest) {
        const Value names = parseArguments(rest);
        for (const Value& name : names.items())
            if (!server.commands().setSwitch(name.asText(), on)) return false;
        return !names.empty();
    };
}

/// "badge.count" names a field inside the record "badge".
Value& fieldAtPath(Account& player, std::string_view path) {
    // For "badge.count" the first part opens "badge", then the loop cuts the path to "count" and
    // opens that. Without a dot the whole path is one field.
    size_t dot = path.find('.');
    Value* field = &player.edit(path.substr(0, dot));
    while (dot != path.npos) {
        path.remove_prefix(dot + 1);
        dot = path.find('.');
        field = &field->edit(path.substr(0, dot));
    }
    return *field;
}

bool setFieldOrder(GameServer& server, const std::string& rest) {
    const Value arguments = parseArguments(rest);
    if (arguments.size() != 2) return false;
    // The arguments are captured by value, so the callback does not depend on this function's
    // locals.
    server.accounts().changeAll(
        [arguments](Account& player) { fieldAtPath(player, arguments[0].asText()) = arguments[1]; });
    return true;
}

bool levelOrder(GameServer& server, const std::string& rest) {
    const auto level = orderedNumber(rest, 1);
    if (!level) return false;
    const double experience = server.tables().experienceAt(static_cast<int>(*level));
    server.accounts().changeAll([experience](Account& player) { player.set("experience", experience); });
    return true;
}

Commands::Order balanceOrder(Money money) {
    return [money](GameServer& server, const std::string& rest) {
        const auto balance = orderedNumber(rest, 0);
        if (!balance) return false;
        server.accounts().changeAll(
            [money, balance](Account& player) { player.book(money, *balance - player.balance(money), "order", 0); });
        return true;
    };
}

bool clockOrder(GameServer& server, const std::string& rest) {
    // With 0 as the least value, the clock cannot be ordered backwards.
    const auto seconds = orderedNumber(rest, 0);
    if (seconds) server.advanceClock(static_cast<double>(*seconds));
    return seconds.has_value();
}

bool pushOrder(GameServer& server, const std::string& rest) {
    const Value arguments = parseArguments(rest);
    // The second argument must be a map, as it is the body of the message.
    if (arguments.size() != 2 || !arguments[1].isMap()) return false;
    server.push(arguments[0].text(), arguments[1]);
    return true;
}

}

void loadOrders(Commands& commands) {
    commands.addOrder("on", switchOrder(true));
    commands.addOrder("off", switchOrder(false));
    commands.addOrder("set", setFieldOrder);
    commands.addOrder("level", levelOrder);
    commands.addOrder("coins", balanceOrder(Money::Coins));
    commands.addOrder("chips", balanceOrder(Money::Chips));
    commands.addOrder("clock", clockOrder);
    commands.addOrder("push", pushOrder);
}

}
