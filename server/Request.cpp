#include "server/Request.h"

#include <stdexcept>

namespace ravo::server {

bool Request::pay(int64_t amount, Money money) { return amount >= 0 && player().book(money, -amount, command, stamp); }

bool Request::earn(int64_t amount, Money money) { return amount >= 0 && player().book(money, amount, command, stamp); }

Value Request::refuse(std::string why) {
    refusal = std::move(why);
    return {};
}

const Commands::Command* Commands::find(const std::string& name) const {
    const auto found = _commands.find(name);
    return found == _commands.end() || !found->second.handler ? nullptr : &found->second;
}

bool Commands::order(GameServer& server, const std::string& text) const {
    const size_t end = text.find(' ');
    const auto found = _orders.find(text.substr(0, end));
    return found != _orders.end() && found->second(server, end == text.npos ? "" : text.substr(end + 1));
}

void Commands::put(std::string name, Handler handler, bool open) {
    Command& command = _commands[name];
    if (command.handler) throw std::logic_error("two features answer " + name);
    command.handler = std::move(handler);
    command.open = open;
}

}
