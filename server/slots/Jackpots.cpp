#include "server/slots/Jackpots.h"

#include "engine/storage/Database.h"
#include "server/Tables.h"
#include "server/slots/Machine.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace ravo::server {

namespace {

constexpr double kShare = 0.001;  // of each bet, for each level's pool
// Players elsewhere fill the pools too, by this part of a tier's bet a second, a little faster than the client's meters
// run. They also win what has grown by half of its start.
constexpr double kOthers = 0.016, kMostGrowth = 0.5;
constexpr int64_t kTiers[] = {1, 2, 5, 10, 20, 50, 100, 200, 500, 1000, 2000, 5'000, 10'000, 20'000, 50'000, 100'000};

}

Jackpots::Jackpots(const std::string& folder, const Tables& tables) : _tables(tables) {
    if (folder.empty()) return;
    _store = std::make_unique<Database>(folder + "/jackpots.db", "jackpots");
    if (const Value pools = json::parse(_store->get("pools").value_or("")); pools.isMap()) _pools = pools;
    if (const Value time = json::parse(_store->get("time").value_or("")); time.isNumber()) _time = time.asNumber();
}

Jackpots::~Jackpots() = default;

void Jackpots::save() {
    if (!_store) return;
    _store->set("pools", json::write(_pools));
    if (_time) _store->set("time", json::write(*_time));
}

/// The first that reaches the bet.
int64_t Jackpots::tierOf(int theme, int64_t bet) const {
    const int64_t times = bet / _tables.baseBet(theme);
    const auto tier = std::ranges::lower_bound(kTiers, times);
    return tier == std::end(kTiers) ? *std::prev(tier) : *tier;
}

double Jackpots::startOf(int theme, std::string_view level, int64_t bet) const {
    return _tables.jackpots()[theme][level].asNumber() * static_cast<double>(bet);
}

int64_t Jackpots::worth(int theme, std::string_view level, int64_t bet, double now) const {
    const double pool = poolOf(theme, level, tierOf(theme, bet), now);
    return static_cast<int64_t>(std::floor(startOf(theme, level, bet)) + std::floor(pool));
}

void Jackpots::grow(int theme, int64_t bet) {
    const Machine* machine = machineOf(theme);
    if (!machine || machine->jackpots.empty()) return;
    for (const auto& jackpot : machine->jackpots) {
        Value& pool = _pools.edit(theme).edit(jackpot.level).edit(tierOf(theme, bet));
        pool = pool.asNumber() + kShare * static_cast<double>(bet);
    }
    save();
}

void Jackpots::othersPlay(double now) {
    for (const Machine& machine : machines())
        for (const auto& jackpot : machine.jackpots)
            for (const int64_t tier : kTiers) {
                const double coins = poolOf(machine.theme, jackpot.level, tier, now);
                const double start = startOf(machine.theme, jackpot.level, tier * _tables.baseBet(machine.theme));
                _pools.edit(machine.theme).edit(jackpot.level).set(tier, coins < kMostGrowth * start ? coins : 0);
            }
    _time = now;
}

/// Older files may hold less than nothing: such a pool begins anew.
double Jackpots::poolOf(int theme, std::string_view level, int64_t tier, double now) const {
    return std::max(_pools[theme][level][tier].asNumber(), 0.0) + fromOthers(theme, tier, now);
}

/// Since they played last; nothing when the clock has been put back since.
double Jackpots::fromOthers(int theme, int64_t tier, double now) const {
    const double seconds = std::max(now - _time.value_or(now), 0.0);
    return seconds * kOthers * static_cast<double>(tier * _tables.baseBet(theme));
}

void Jackpots::startAnew(Win win) {
    othersPlay(win.time);
    _pools.edit(win.theme).edit(win.level).set(tierOf(win.theme, win.bet), 0);
    _lastWin = std::move(win);
    ++_wins;
    save();
}

Value Jackpots::report(int playerLevel, double now) {
    othersPlay(now);
    save();  // he sees these numbers: the next start goes on from them
    Value report = Value::map();
    for (const Machine& machine : machines()) {
        if (machine.jackpots.empty()) continue;
        const int64_t highestBet = _tables.bets(machine.theme, playerLevel).all.back();
        const int64_t highest = tierOf(machine.theme, highestBet);
        const int64_t most = highestBet / _tables.baseBet(machine.theme);
        Value& levels = report.edit(machine.theme) = Value::map();
        for (const auto& jackpot : machine.jackpots) {
            Value& pairs = levels.edit(jackpot.level) = Value::list();
            for (const int64_t tier : kTiers)
                if (tier <= highest)
                    pairs.push(Value::list(
                        {std::min(tier, most), std::floor(_pools[machine.theme][jackpot.level][tier].asNumber())}));
        }
    }
    return report;
}

}
