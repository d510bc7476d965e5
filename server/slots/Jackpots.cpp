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
}

Jackpots::~Jackpots() = default;

void Jackpots::save() {
    if (_store) _store->set("pools", json::write(_pools));
}

/// The first that reaches the bet.
int64_t Jackpots::tierOf(int theme, int64_t bet) const {
    const int64_t times = bet / _tables.baseBet(theme);
    const auto tier = std::ranges::lower_bound(kTiers, times);
    return tier == std::end(kTiers) ? *std::prev(tier) : *tier;
}

int64_t Jackpots::worth(int theme, std::string_view level, int64_t bet) const {
    const double least = _tables.jackpots()[theme][level].asNumber() * static_cast<double>(bet);
    return static_cast<int64_t>(std::floor(least) + std::floor(_pools[theme][level][tierOf(theme, bet)].asNumber()));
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
    const double seconds = now - std::exchange(_time, now).value_or(now);
    for (const Machine& machine : machines())
        for (const auto& jackpot : machine.jackpots) {
            Value& pools = _pools.edit(machine.theme).edit(jackpot.level);
            const double start = _tables.jackpots()[machine.theme][jackpot.level].asNumber();
            for (const int64_t tier : kTiers) {
                const double bet = static_cast<double>(tier * _tables.baseBet(machine.theme));
                Value& pool = pools.edit(tier);
                pool = std::fmod(pool.asNumber() + seconds * kOthers * bet, kMostGrowth * start * bet);
            }
        }
}

void Jackpots::startAnew(Win win) {
    _pools.edit(win.theme).edit(win.level).set(tierOf(win.theme, win.bet), 0);
    _lastWin = std::move(win);
    ++_wins;
    save();
}

Value Jackpots::report(int playerLevel, double now) {
    othersPlay(now);
    Value report = Value::map();
    for (const Machine& machine : machines()) {
        if (machine.jackpots.empty()) continue;
        const int64_t highest = tierOf(machine.theme, _tables.bets(machine.theme, playerLevel).all.back());
        Value& levels = report.edit(machine.theme) = Value::map();
        for (const auto& jackpot : machine.jackpots) {
            Value& pairs = levels.edit(jackpot.level) = Value::list();
            for (const int64_t tier : kTiers)
                if (tier <= highest)
                    pairs.push(Value::list({tier, std::floor(_pools[machine.theme][jackpot.level][tier].asNumber())}));
        }
    }
    return report;
}

}
