/*
 * Keeps each source's prizes as a list of entries in the player's record, and pays them out.
 * collect grants just what shown gives and leaves the rest for the next time, while take hands out
 * one entry by its "shown" value. takeResults and lendResults move entries between this list and
 * an activity's state.
 */
#include "server/Owed.h"

#include <algorithm>

namespace ravo::server {

namespace {

constexpr const char* kResults = "waiting";  // WaitingResult's field

/// Amounts can be added up. Bags and the like are lists, and stay a prize of their own.
bool isSum(const Value& entry) {
    return std::ranges::all_of(entry["prize"].items(), [](const Value& amount) { return amount.isNumber(); });
}

bool isWorthNothing(const Value& prize) {
    return std::ranges::all_of(prize.items(), [](const Value& amount) { return amount == 0; });
}

}

void Owed::push(Value entry) {
    if (!_activity.empty()) entry.set("activity", _activity);
    entries().push(std::move(entry));
}

void Owed::add(const Value& prize, const Value& shown) {
    if (isWorthNothing(prize)) return;
    Value entry = Value::map({{"prize", prize}});
    if (shown) entry.set("shown", shown);
    push(std::move(entry));
}

Value Owed::take(const Value& shown) {
    // A value of its own, because the prize is still read from it after the entry has been erased.
    const Value waiting = _request.record(kRecord)[_source];
    for (size_t i = 0; i < waiting.size(); ++i) {
        if (waiting[i]["shown"] != shown) continue;
        entries().erase(static_cast<int64_t>(i));
        tidy();
        return waiting[i]["prize"];
    }
    return {};
}

// All sums together come first; without any, the oldest entry alone. Of {coins: 100}, {coins: 50}
// and a list of bags it gives 150 coins, and the bags once those are collected.
Value Owed::shown() const {
    const Value waiting = _request.record(kRecord)[_source];
    Sale sum;
    for (const Value& entry : waiting.items())
        if (isSum(entry)) sum.addBonus(entry["prize"]);
    return sum.bonus ? sum.bonus : waiting[0]["prize"];
}

std::string Owed::activity() const { return _request.record(kRecord)[_source][0]["activity"].asText(_source); }

Value Owed::collect() {
    const Value prize = shown();
    if (!prize) return _request.refuse("no prize waits");
    Value rest = Value::list();
    const Value waiting = entries();
    const bool isTotal = std::ranges::any_of(waiting.items(), isSum);
    // Must leave out exactly the entries that shown() has counted, or a prize would be lost or
    // paid twice.
    for (size_t i = 0; i < waiting.size(); ++i)
        if (isTotal ? !isSum(waiting[i]) : i > 0) rest.push(waiting[i]);
    entries() = rest;
    tidy();
    return _request.grant(prize);
}

void Owed::takeResults(Value& state) {
    for (const Value& result : state[kResults].items()) push(result);
    state.erase(kResults);
    tidy();
}

void Owed::lendResults(Value& state) {
    Value results = Value::list(), rest = Value::list();
    for (const Value& entry : _request.record(kRecord)[_source].items())
        (entry.contains("shown") ? results : rest).push(entry);
    if (results.empty()) return;
    state.set(kResults, results);
    entries() = rest;
    tidy();
}

std::vector<std::string> Owed::sources(Request& request) {
    std::vector<std::string> names;
    for (const auto& [source, entries] : request.record(kRecord).fields()) names.emplace_back(source);
    return names;
}

void Owed::tidy() {
    Value& owed = _request.record(kRecord);
    // An empty list would keep its source's name in the record, and sources() would go on naming
    // it.
    if (owed[_source].empty()) owed.erase(_source);
}

}
