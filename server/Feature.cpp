/*
 * Wraps the handlers, parts and listeners of a feature so that they first ask whether its switch
 * is on, and passes them to the command registry or the shop. The question is put at each call, so
 * a switch takes effect without registering anything again. The wrappers hold their own copy of
 * the name and do not need the Feature object after loading. Replies' joined parts and the daily
 * config also depend on the player's level; test orders and push names are passed on without a
 * check.
 */
#include "server/Feature.h"

#include "server/GameServer.h"
#include "server/LowestBet.h"

namespace ravo::server {

Feature::Feature(Commands& commands, std::string name) : _commands(commands), _name(std::move(name)) {
    _commands.addSwitch(_name);
}

void Feature::add(std::string command, Commands::Handler handler) {
    _commands.add(std::move(command), [name = _name, handler = std::move(handler)](Request& request) {
        // A refusal and not silence: the client gets an "error" reply with this text.
        return request.server.isOn(name) ? handler(request) : request.refuse(name + " is switched off");
    });
}

void Feature::join(std::string command, Commands::Part part) {
    _commands.join(std::move(command), [name = _name, part = std::move(part)](Request& request, Value& reply) {
        // Unlike `add`, this also asks for the level, so a player below it gets the reply without
        // this part while the command itself would still answer him.
        if (isOpenToPlayer(request, name)) part(request, reply);
    });
}

void Feature::join(std::initializer_list<const char*> commands, const Commands::Part& part) {
    for (const char* command : commands) join(command, part);
}

void Feature::onSpin(Commands::SpinListener listener) {
    _commands.onSpin([name = _name, listener = std::move(listener)](Request& request, const Spin& spin, Value& result) {
        if (request.server.isOn(name)) listener(request, spin, result);
    });
}

void Feature::onPaidSpin(Commands::SpinListener listener) {
    // Built on onSpin, which adds the check of the switch around this one.
    onSpin([listener = std::move(listener)](Request& request, const Spin& spin, Value& result) {
        if (!spin.isFree) listener(request, spin, result);
    });
}

void Feature::addEnding(Commands::Ending ending) {
    _commands.addEnding([name = _name, ending = std::move(ending)](Request& request) {
        if (request.server.isOn(name)) ending(request);
    });
}

void Feature::addPrizeKind(std::string field, Commands::PrizeKind book) {
    auto bookWhileOn = [name = _name, book = std::move(book)](Request& request, const Value& amount, Value& granted) {
        if (request.server.isOn(name)) book(request, amount, granted);
    };
    _commands.addPrizeKind(std::move(field), std::move(bookWhileOn));
}

void Feature::sell(int offer, Shop::Seller seller) {
    // With the switch off the sale is left as it came, and the shop's own rule applies.
    _commands.shop().addOffer(offer, [name = _name, seller = std::move(seller)](Request& request, Sale& sale) {
        if (request.server.isOn(name)) seller(request, sale);
    });
}

void Feature::onPurchase(Shop::Listener listener) {
    _commands.shop().listeners.push_back(
        [name = _name, listener = std::move(listener)](Request& request, Sale& sale, Value& reply) {
            if (request.server.isOn(name)) listener(request, sale, reply);
        });
}

void Feature::addStoreInfo(Commands::Part part) {
    _commands.shop().infoParts.push_back([name = _name, part = std::move(part)](Request& request, Value& info) {
        if (request.server.isOn(name)) part(request, info);
    });
}

void Feature::addChipSpend(std::string type, Commands::Handler handler) {
    // One handler per type: registering a type again replaces the earlier handler.
    _commands.shop().chipSpends[std::move(type)] = [name = _name, handler = std::move(handler)](Request& request) {
        return request.server.isOn(name) ? handler(request) : request.refuse(name + " is switched off");
    };
}

void Feature::addStatus(Commands::Part part) {
    _commands.addStatus([name = _name, part = std::move(part)](Request& request, Value& status) {
        // While off, the block is missing from the collected status, and a missing block is not
        // pushed.
        if (request.server.isOn(name)) part(request, status);
    });
}

void Feature::addDailyConfig(Commands::Part part) {
    _commands.addDailyConfig([name = _name, part = std::move(part)](Request& request, Value& config) {
        if (isOpenToPlayer(request, name)) part(request, config);
    });
}

void Feature::addPush(std::string command) { _commands.addPush(std::move(command)); }

void Feature::addOrder(const std::string& verb, PlayerOrder order) {
    _commands.addOrder(_name + " " + verb, [order = std::move(order)](GameServer& server, const std::string& rest) {
        // The arguments are read before any player is touched, so an order with broken JSON
        // changes nobody and returns false.
        const Value arguments = parseArguments(rest);
        if (!arguments) return false;
        // `order` and `arguments` are captured by value because the change may be kept for the
        // first player who comes, long after this call has returned.
        server.accounts().changeAll([&server, order, arguments](Account& player) { order(server, player, arguments); });
        return true;
    });
}

bool isOpenToPlayer(Request& request, const std::string& feature) {
    if (!request.server.isOn(feature)) return false;
    // Levels count only while the calendar is on. Without it, the switch alone decides.
    if (!request.server.isOn("calendar")) return true;
    const Value& level = request.server.tables().table("feature_levels")[feature];
    // A feature that the table does not list is open from the start. The level itself is included:
    // with 10 listed, a player of level 10 is in.
    return !level || levelOfPlayer(request) >= level.asInt();
}

Value parseArguments(std::string_view text) {
    Value arguments = Value::list();
    // The text `3 gold {"a": 1}` becomes [3, "gold", {"a": 1}]: a number, a word that is not JSON
    // and so stays text, and the rest as one value.
    for (size_t start = text.find_first_not_of(' '); start != text.npos; start = text.find_first_not_of(' ', start)) {
        const bool takesRest = text[start] == '{' || text[start] == '[';
        // For the last word `find` gives npos, and the huge length that follows is cut by substr
        // to what is left.
        const std::string_view word = text.substr(start, takesRest ? text.npos : text.find(' ', start) - start);
        std::string error;
        const Value parsed = json::parse(word, &error);
        // Only a rest that opens with a bracket can fail; a plain word falls back to text on the
        // next line.
        if (takesRest && !error.empty()) return {};
        arguments.push(error.empty() ? parsed : Value(word));
        start += word.size();
    }
    return arguments;
}

}
