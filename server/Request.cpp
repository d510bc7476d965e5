/*
 * Books what a request does to its player, and keeps the table of who answers, listens to or
 * orders what. A request works on copies of the player's records, which closeRecords writes back,
 * while pay and earn book on the player at once. Commands are found by name; two plain handlers or
 * two orders under one name throw, and shared commands ask their handlers in turn.
 */
#include "server/Request.h"

#include "server/GameServer.h"

#include <stdexcept>

namespace ravo::server {

bool Request::pay(int64_t amount, Money money) {
    // A negative amount is refused first, since its negation would turn a payment into a gain.
    if (amount < 0 || !player().book(money, -amount, command, stamp)) return false;
    if (money == Money::Chips) {  // the emerald bank saves a part of them
        Value& spent = record("chips_spent").edit("since_bank");
        spent = spent.asInt() + amount;
    }
    return true;
}

bool Request::earn(int64_t amount, Money money) { return amount >= 0 && player().book(money, amount, command, stamp); }

Value Request::refuse(std::string why) {
    refusal = std::move(why);
    return {};
}

Value& Request::record(const std::string& name) {
    const Value& stored = player()[name];
    // The first call copies the stored record; later ones get the same entry, and a map's
    // references hold while others are added.
    return records.try_emplace(name, stored.isNone() ? Value::map() : stored).first->second;
}

void Request::closeRecords() {
    for (auto& [name, record] : records) {
        const Value& stored = player()[name];
        // A record that was looked at but never stored or filled is not written to the player.
        const bool isUnused = stored.isNone() && record.empty();
        if (!isUnused && record != stored) player().set(name, std::move(record));
    }
    records.clear();
}

Value Request::grant(const Value& prize) {
    const int64_t coins = prize["coins"].asInt();
    const int64_t chips = prize["chips"].asInt();
    if (!earn(coins) || !earn(chips, Money::Chips)) throw std::range_error("a prize that cannot be booked");
    Value granted = prize.isMap() ? prize : Value::map();
    for (const auto& [field, book] : server.commands().prizeKinds())
        if (prize.has(field)) book(*this, prize[field], granted);
    // "coins" turns from amount to balance: a prize of 500 with 1000 in hand gives "win" 500 and
    // "coins" 1500. The balance is read after the other kinds, which may book coins too.
    granted.set("win", coins).set("coins", player().balance());
    granted.erase("chips");
    if (chips > 0) tellChips(granted);
    return granted;
}

int64_t Request::dayOfGift(const Value& had) const {
    const int64_t shown = server.calendar().dayShown(*this);
    // Days are given by their start: with 86400 on the screen and 172800 today, who last had 0
    // gets 86400, and who had 86400 gets 172800.
    return had.asInt() < shown ? shown : server.today();
}

void Request::did(const std::string& deed, int64_t times) {
    if (times <= 0) return;
    for (const Commands::DeedListener& listener : server.commands().deedListeners()) listener(*this, deed, times);
}

void Request::tellChips(Value& reply) const {
    reply.set("chips", player().balance(Money::Chips));
    if (stamp > 0) reply.set("chips_at", stamp);
}

void Request::tellBalances(Value& reply) const {
    reply.set("coins", player().balance());
    tellChips(reply);
    reply.set("experience", player()["experience"].asNumber());
    reply.set("vip_points", player()["vip_points"].asNumber()).set("vip_level", player()["vip_level"].asInt(1));
}

const Commands::Command* Commands::find(const std::string& name) const {
    const auto found = _commands.find(name);
    // join() makes an entry without a handler, so a command that has only parts counts as unknown.
    return found == _commands.end() || !found->second.handler ? nullptr : &found->second;
}

std::vector<std::string> Commands::names() const {
    std::vector<std::string> names;
    for (const auto& [name, command] : _commands)
        if (command.handler) names.push_back(name);
    return names;
}

bool Commands::runHook(const std::string& name, Request& request, Value& record) const {
    const auto found = _hooks.find(name);
    if (found == _hooks.end()) return false;
    for (const Part& part : found->second) part(request, record);
    return true;
}

void Commands::addShared(const std::string& name, Handler handler) {
    _shared[name].push_back(std::move(handler));
    if (_shared[name].size() > 1) return;
    add(name, [](Request& request) {
        // A handler that gives neither a reply nor a refusal passes the request on to the next, in
        // the order of adding.
        for (const Handler& each : request.server.commands()._shared.at(request.command))
            if (Value reply = each(request); reply || !request.refusal.empty()) return reply;
        return request.refuse("no such activity is on");
    });
}

Commands::Activity& Commands::addActivity(const std::vector<std::string>& skins) {
    Activity& activity = _activities[skins.front()];
    activity.skins = skins;
    return activity;
}

bool Commands::setSwitch(const std::string& name, bool on) {
    for (auto& [each, isOn] : _switches)
        if (name == each || name == "all") isOn = on;
    return name == "all" || _switches.contains(name);
}

bool Commands::isOn(const std::string& name) const {
    const auto found = _switches.find(name);
    return found != _switches.end() && found->second;
}

void Commands::addOrder(const std::string& words, Order order) {
    if (!_orders.try_emplace(words, std::move(order)).second) throw std::logic_error("two features take " + words);
}

bool Commands::order(GameServer& server, const std::string& text) const {
    const size_t oneWord = text.find(' ');
    const size_t twoWords = oneWord == text.npos ? oneWord : text.find(' ', oneWord + 1);
    // Two words go before one: "slot free 3" is looked up as "slot free" with the rest "3", then
    // as "slot" with "free 3". The first that is found decides, even by false.
    for (const size_t end : {twoWords, oneWord})
        if (const auto found = _orders.find(text.substr(0, end)); found != _orders.end())
            return found->second(server, end == text.npos ? "" : text.substr(end + 1));
    return false;
}

void Commands::put(std::string name, Handler handler, bool open) {
    Command& command = _commands[name];
    // The handler is asked for, not the entry: parts may have joined earlier, and they stay.
    if (command.handler) throw std::logic_error("two features answer " + name);
    command.handler = std::move(handler);
    command.open = open;
}

}
