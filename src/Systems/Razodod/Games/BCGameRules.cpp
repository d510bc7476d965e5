/*
 * Holds the rules of three mini-games and keeps their progress on the device: boxes that are
 * removed by halves, a board of picks, and a ladder climbed by dice. What can be won is already in
 * the record; the moves uncover it step by step. Each move is written to a BCGameStore, so that a
 * reopened game can go on. The constructors therefore claim the store first, then restore what
 * fits and otherwise clear it.
 */
#include "src/Systems/Razodod/Games/BCGameRules.h"

#include "engine/base/Clock.h"
#include "src/Common/libMM.h"
#include "src/Model/ReplyFields.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numeric>

namespace ravo {

namespace {

constexpr int kTopTier = 4;

BCPrize readGamePrize(const Value& entry) {
    // Types above the top tier are read as the top tier: 7 becomes 4.
    return {std::min(smallNumber(entry["type"]), kTopTier), amount(entry["coins"])};
}

std::vector<BCPrize> readGamePrizes(const Value& list) {
    std::vector<BCPrize> prizes;
    for (const Value& entry : list.items()) prizes.push_back(readGamePrize(entry));
    return prizes;
}

std::string numberedField(std::string_view field, int64_t number) { return fmt::format("{}_{}", field, number); }

}

BCGameStore::BCGameStore(int season, std::string_view game, int64_t player, int64_t gameId)
    : _prefix(fmt::format("razodod_uzederezu_{}_{}_", season, game)), _player(player), _gameId(gameId) {}

int64_t BCGameStore::get(std::string_view field) const { return libMM::getIntegerForKey(_prefix + std::string(field)); }

void BCGameStore::set(std::string_view field, int64_t value) const {
    libMM::setIntegerForKey(_prefix + std::string(field), value);
}

bool BCGameStore::claim() const {
    // Zero counts as a fit, so an empty store is ours too, and callers must cope with progress of
    // zero.
    const auto fits = [this](std::string_view field, int64_t own) { return get(field) == 0 || get(field) == own; };
    const bool wasOurs = fits("player", _player) && fits("game", _gameId);
    set("player", _player);
    set("game", _gameId);
    // The new owner is already written by now, so the next claim will succeed. A caller that gets
    // false must clear the old progress at once, or it would pass for its own later.
    return wasOurs;
}

// ---- Gift box ----

BCGiftBoxGame::BCGiftBoxGame(const Value& record, BCGameStore store, Random& random)
    : _store(std::move(store)),
      _prizes(readGamePrizes(record["boxes"])),
      _won(readGamePrize(record["boxes"][record["result"].asInt()])),
      abandonTimes(std::min(smallNumber(record["removal_chances"]), kMostChances)),
      box_state(kBoxes) {
    std::iota(box_state.begin(), box_state.end(), 1);
    if (_store.claim() && resume()) return;
    // Clearing comes first: abandonBox stores the order it draws, and cleaning afterwards would
    // wipe it.
    cleanLocalData();
    abandonBox(random);
}

/// Returns false when nothing has been played yet, or what is stored does not fit this game.
bool BCGiftBoxGame::resume() {
    const int64_t used = _store.get("index");
    const int64_t picked = _store.get("select");
    // Picked 0 stands for no box, since boxes count from 1.
    if (used == 0 && picked == 0) return false;
    if (used < 0 || used > abandonTimes || picked < 0 || picked > kBoxes) return false;

    std::vector<int> stored;
    for (int place = 1; place <= kBoxes; ++place)
        stored.push_back(static_cast<int>(_store.get(numberedField("state", place))));
    // Each box number must occur exactly once. box_state still holds 1 to kBoxes here and serves
    // as the pattern.
    if (!std::ranges::is_permutation(stored, box_state)) return false;

    box_state = std::move(stored);
    abandonIndex = static_cast<int>(used);
    _picked = static_cast<int>(picked);
    return true;
}

/// Draws the removals of all chances at once.
void BCGiftBoxGame::abandonBox(Random& random) {
    int inPlay = kBoxes;
    for (int chance = 0; chance < abandonTimes; ++chance) inPlay = abandonBoxList(inPlay, random);
    // Storing the whole order lets a reopened game, once a chance has been used or a box picked,
    // repeat the same removals.
    for (int place = 1; place <= kBoxes; ++place) _store.set(numberedField("state", place), box_state[place - 1]);
}

/// Moves a random half of the boxes in play behind the others, and returns how many stay.
int BCGiftBoxGame::abandonBoxList(int inPlay, Random& random) {
    // From 8 boxes in play four go to the back and 4 stay; the next chance leaves 2. With 7, three
    // go and 4 stay. Earlier removals lie furthest back, so the boxes in play are always the front
    // part of box_state.
    for (int count = inPlay / 2; count > 0; --count) {
        --inPlay;
        std::swap(box_state[random.whole(0, inPlay)], box_state[inPlay]);
    }
    return inPlay;
}

void BCGiftBoxGame::useChance() {
    if (chancesLeft() > 0) _store.set("index", ++abandonIndex);
}

void BCGiftBoxGame::pick(int box) {
    _picked = box;
    _store.set("select", box);
}

void BCGiftBoxGame::cleanLocalData() {
    _store.set("select", 0);
    _store.set("index", 0);
    for (int place = 1; place <= kBoxes; ++place) _store.set(numberedField("state", place), 0);
}

// ---- Pick ----

bool BCPickGame::isPlayable(const Value& record) {
    const auto namesPrize = [&](const Value& place) {
        // A missing type becomes -1 and fails, and so does 5. Without this test readGamePrize
        // would quietly turn a 5 into the top tier.
        const int64_t type = record["board"][place.asInt(-1)]["type"].asInt(-1);
        return type >= 0 && type <= kTopTier;
    };
    const Value& order = record["result"];
    return order.isList() && !order.empty() && std::ranges::all_of(order.items(), namesPrize);
}

BCPickGame::BCPickGame(const Value& record, BCGameStore store)
    : _store(std::move(store)), _prizes(readGamePrizes(record["board"])) {
    for (const Value& place : record["result"].items())
        if (_order.size() < kCells) _order.push_back(readGamePrize(record["board"][place.asInt()]));
    if (_store.claim() && resume()) return;
    cleanLocalData();
    // resume may have restored some picks before it met a bad one.
    _picks.clear();
}

bool BCPickGame::resume() {
    const int64_t made = _store.get("index");
    // Replays the stored picks through the same checks as a fresh pick, but without writing them
    // again.
    for (int64_t number = 1; number <= made; ++number)
        if (!setItemState(_store.get(numberedField("index", number)))) return false;
    return true;
}

bool BCPickGame::setItemState(int64_t cell) {
    // Refuses a pick when none is left, a cell outside 1 to kCells, and a cell that is already
    // open.
    if (picksLeft() == 0 || cell < 1 || cell > kCells || prizeAt(static_cast<int>(cell))) return false;
    // The prize depends on the number of the pick, not on the cell: the third pick gets _order[2]
    // wherever it is made.
    _picks.push_back({static_cast<int>(cell), _order[_picks.size()]});
    return true;
}

std::optional<BCPrize> BCPickGame::prizeAt(int cell) const {
    const auto found = std::ranges::find(_picks, cell, &Pick::cell);
    if (found == _picks.end()) return std::nullopt;
    return found->prize;
}

BCPickGame::Choice BCPickGame::choice() const {
    if (_store.get("take") == 1) return Choice::Taken;
    return _store.get("leave") == 1 ? Choice::Left : Choice::Open;
}

bool BCPickGame::pick(int cell) {
    if (!setItemState(cell)) return false;
    const int64_t made = std::ssize(_picks);
    _store.set("index", made);
    _store.set(numberedField("index", made), cell);
    // A new pick brings a new prize, so the answer given to the one before no longer counts.
    choose(Choice::Open);
    return true;
}

void BCPickGame::choose(Choice choice) {
    // Both fields are written each time, so at most one of them is 1; two zeros mean Open.
    _store.set("take", choice == Choice::Taken);
    _store.set("leave", choice == Choice::Left);
}

void BCPickGame::cleanLocalData() {
    _store.set("index", 0);
    choose(Choice::Open);
}

// ---- Reach the top ----

bool BCLadderGame::isPlayable(const Value& record) {
    // Each roll must be a face of a die. An empty list passes too.
    return std::ranges::all_of(record["result"].items(),
                               [](const Value& roll) { return roll.asInt() >= 1 && roll.asInt() <= 6; });
}

BCLadderGame::BCLadderGame(Value record, BCGameStore store) : _record(std::move(record)), _store(std::move(store)) {
    const int64_t played = _store.get("index");
    // A stored count equal to the number of rolls is valid and means that all have been thrown.
    if (_store.claim() && played >= 0 && played <= rollsLeft())
        diceIndex = static_cast<int>(played);
    else
        cleanLocalData();
}

double BCLadderGame::startPrize() const { return amount(_record["base_coins"]); }
// Steps count from 1, the list from 0.
double BCLadderGame::multiplierOf(int step) const { return amount(_record["multipliers"][step - 1], 1); }
int BCLadderGame::rollAt(int index) const { return smallNumber(_record["result"][index]); }
int BCLadderGame::rollsLeft() const { return static_cast<int>(_record["result"].size()) - diceIndex; }
int BCLadderGame::lastRoll() const { return diceIndex > 0 ? rollAt(diceIndex - 1) : 0; }

int BCLadderGame::position() const {
    int climbed = 0;
    // Nothing but the number of rolls is stored; the place follows from the record. Rolls of 3 and
    // 4 give 7.
    for (int index = 0; index < diceIndex; ++index) climbed += rollAt(index);
    return climbed;
}

std::vector<int> BCLadderGame::landedSteps() const {
    std::vector<int> steps;
    int climbed = 0;
    for (int index = 0; index < diceIndex; ++index) {
        climbed += rollAt(index);
        // A landing beyond the last step has no multiplier and is left out.
        if (climbed <= kSteps) steps.push_back(climbed);
    }
    return steps;
}

double BCLadderGame::multiplier() const {
    if (hasFallen()) return 1;
    double sum = 0;
    // The multipliers add up: landings worth 1.5 and 2 give 3.5. A fall leaves the plain start
    // prize.
    for (const int step : landedSteps()) sum += multiplierOf(step);
    return std::round(sum * 1000) / 1000;  // 1.1 + 2.2 is not quite 3.3
}

// A start prize of 1001 at 3.5 gives 3503. Because of the rounding down, a multiplier a hair below
// its true value would cost a coin, so multiplier rounds to thousandths first.
double BCLadderGame::prize() const { return std::floor(startPrize() * multiplier()); }

void BCLadderGame::roll() {
    if (rollsLeft() > 0) _store.set("index", ++diceIndex);
}

void BCLadderGame::restart(Value record) {
    _record = std::move(record);
    // The count goes back to zero in memory and in the store, so a reopened game does not apply
    // old rolls to the new record.
    diceIndex = 0;
    cleanLocalData();
}

void BCLadderGame::cleanLocalData() { _store.set("index", 0); }

}
