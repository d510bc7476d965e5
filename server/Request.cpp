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

void Commands::put(std::string name, Handler handler, bool open) {
    Command& command = _commands[name];
    if (command.handler) throw std::logic_error("two features answer " + name);
    command.handler = std::move(handler);
    command.open = open;
}

}
