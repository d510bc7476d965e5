/*
 * Plays a spin from a machine's table of data. Machine::spin draws a board, pays its lines or
 * ways, then tests the features on that same board and draws the whole course of those that begin,
 * so the Outcome already holds the picks, the respins and the wheel's stop. The machine itself
 * does not change; only the caller's Random moves on. Boards point to the machine's strips instead
 * of copying them, so the machine must outlive its outcomes and stay where it is.
 */
#include "server/slots/Machine.h"

#include "engine/base/Clock.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace ravo::server {

namespace {

constexpr int kRespins = 3;  // after each new pearl
constexpr int kLeastPicks = 3, kMostPicks = 6;

// The list must not be empty and its weights must add up to at least 1. With weights 2 and 3, a
// draw of 1 or 2 gives the first prize, 3 to 5 the second. The result refers into the list itself,
// which spin needs to find a slice's place.
const Machine::Prize& draw(Random& random, const std::vector<Machine::Prize>& prizes) {
    const int all = std::accumulate(prizes.begin(), prizes.end(), 0,
                                    [](int sum, const Machine::Prize& prize) { return sum + prize.weight; });
    auto left = random.whole(1, all);
    auto prize = prizes.begin();
    while ((left -= prize->weight) > 0) ++prize;
    return *prize;
}

template <class List, class Coins>
int64_t sumOf(const List& list, Coins coins) {
    return std::accumulate(list.begin(), list.end(), int64_t{0},
                           [&](int64_t sum, const auto& item) { return sum + coins(item); });
}

}

int64_t Outcome::baseWin() const {
    return sumOf(wins, [](const Win& win) { return win.coins; });
}
int64_t Outcome::bonusWin() const { return std::accumulate(picks.begin(), picks.end(), int64_t{0}); }
int64_t Outcome::pearlWin() const {
    // Each respin lists the earlier pearls again, so only the last one is summed.
    return respins.empty() ? 0 : sumOf(respins.back().pearls, [](const Pearl& pearl) { return pearl.coins; });
}

Outcome Outcome::paidFor(int64_t bet, int percent) const {
    const auto pay = [times = bet / Machine::kBet, percent](int64_t& coins) {
        // Adding 99 rounds a fraction up: 5 coins at the lowest bet with 10 percent make 550
        // hundredths, paid as 6. Zero stays zero, so the pick that ends a bonus game survives.
        coins = (coins * times * (100 + percent) + 99) / 100;
    };
    Outcome paid = *this;
    for (Win& win : paid.wins) pay(win.coins);
    for (Pearl& pearl : paid.pearls) pay(pearl.coins);
    for (Respin& respin : paid.respins)
        for (Pearl& pearl : respin.pearls) pay(pearl.coins);
    // Slices that did not win are raised too, so that the whole wheel shows amounts for this bet.
    for (std::vector<int64_t>* prizes : {&paid.picks, &paid.slices}) std::ranges::for_each(*prizes, pay);
    return paid;
}

std::vector<Strip> strips(std::initializer_list<std::string_view> texts) {
    std::vector<Strip> strips;
    for (const std::string_view text : texts) {
        Strip& strip = strips.emplace_back();
        for (const char letter : text) strip.push_back(static_cast<Symbol>(letter - (letter < 'a' ? '0' : 'a' - 10)));
    }
    return strips;
}

size_t Machine::waysOrLines() const {
    return lines.empty() ? static_cast<size_t>(std::pow(rows, reels.size())) : lines.size();
}

Board Machine::drawBoard(Random& random, const std::vector<Strip>& strips) const {
    Board board;
    board.strips = &strips;
    for (size_t column = 0; column < strips.size(); ++column) {
        const Strip& strip = strips[column];
        const auto stop = static_cast<size_t>(random.whole(0, static_cast<int64_t>(strip.size()) - 1));
        board.stops[column] = static_cast<int>(stop);
        // The strip is a ring: with 32 symbols and a stop at 31, three rows show places 31, 0 and
        // 1.
        for (int row = 0; row < rows; ++row) board.columns[column][row] = strip[(stop + row) % strip.size()];
    }
    return board;
}

int Machine::countOf(Symbol symbol, const Board& board) const {
    int count = 0;
    for (const auto& column : board.columns) count += static_cast<int>(std::ranges::count(column, symbol));
    return count;
}

bool Machine::triggers(const Trigger& trigger, const Board& board) const {
    // Symbol 0 means that the machine lacks this feature. Without this test the unused cells,
    // which are 0, would count: a window of 3 by 3 leaves 11 of the 20 empty.
    return trigger.symbol && countOf(trigger.symbol, board) >= trigger.count;
}

Outcome Machine::spin(Random& random, bool isFree) const {
    Outcome outcome;
    outcome.board = drawBoard(random, strips(isFree));
    lines.empty() ? payWays(outcome) : payLines(outcome);

    if (triggers(freeTrigger, outcome.board)) outcome.freeGames = isFree ? moreFreeGames : freeGames;
    if (triggers(bonusTrigger, outcome.board)) {
        for (auto left = random.whole(kLeastPicks, kMostPicks); left > 0; --left)
            outcome.picks.push_back(draw(random, bonusPrizes).coins);
        outcome.picks.push_back(0);
    }
    if (pearlTrigger.symbol) drawPearls(random, outcome);
    if (triggers(wheelTrigger, outcome.board)) {
        for (const Prize& slice : wheelSlices) outcome.slices.push_back(slice.coins);
        // draw returns a reference into wheelSlices, so the distance from its start is the index
        // of the slice.
        outcome.slice = static_cast<int>(&draw(random, wheelSlices) - wheelSlices.data());
    }
    if (!jackpots.empty() && !isFree) {
        // One number serves all levels, so a spin wins one jackpot at most. With levels of one in
        // 1000 and one in 100, a luck of 0.005 drops to 0.004 at the first and below zero at the
        // second, which is won.
        double luck = random.real();
        for (const Jackpot& jackpot : jackpots)
            if ((luck -= 1 / jackpot.oneIn) < 0) {
                outcome.jackpot = jackpot.level;
                break;
            }
    }
    return outcome;
}

// ---- Lines and ways ----

void Machine::payLines(Outcome& outcome) const {
    for (size_t line = 0; line < lines.size(); ++line) {
        // The first symbol that is not wild, with the wilds around it; or the wilds before it: what pays more.
        Symbol symbol = wild;
        // On the golden reels 8 8 3 gives three bells for 125 against two wilds for 0, so the
        // bells are paid. The first column always fits, so count is at least 1 below.
        int wilds = 0, count = 0;
        for (size_t column = 0; column < reels.size(); ++column, ++count) {
            const Symbol here = outcome.board.columns[column][lines[line][column] - '1'];
            if (here != wild && symbol == wild) symbol = here;
            if (here != wild && here != symbol) break;
            if (symbol == wild) ++wilds;
        }
        const int coins = pays[symbol][count - 1];
        const int wildCoins = wilds ? pays[wild][wilds - 1] : 0;
        const int number = static_cast<int>(line) + 1;
        if (wildCoins > coins)
            outcome.wins.push_back({number, wild, wilds, wildCoins});
        else if (coins)
            outcome.wins.push_back({number, symbol, count, coins});
    }
}

void Machine::payWays(Outcome& outcome) const {
    for (Symbol symbol = 1; symbol < pays.size(); ++symbol) {
        // Cells that fit multiply from column to column: 2, 1 and 3 of them make 6 ways. The first
        // column without any ends the run; if that is the leftmost, count stays 0 and must not
        // index pays.
        int ways = 1, count = 0;
        for (size_t column = 0; column < reels.size(); ++column, ++count) {
            const auto& here = outcome.board.columns[column];
            const auto fitting = std::ranges::count(here, symbol) + std::ranges::count(here, wild);
            if (!fitting) break;
            ways *= static_cast<int>(fitting);
        }
        if (count && pays[symbol][count - 1])
            outcome.wins.push_back({0, symbol, count, ways * pays[symbol][count - 1]});
    }
}

// A line win has one cell in each of its columns; a win in all ways has every cell there that
// shows its symbol or a wild.
std::vector<Cell> Machine::cellsOf(const Win& win, const Board& board) const {
    std::vector<Cell> cells;
    for (int column = 0; column < win.count; ++column) {
        if (win.line) {
            cells.push_back({column, lines[win.line - 1][column] - '1'});
            continue;
        }
        for (int row = 0; row < rows; ++row) {
            const Symbol here = board.columns[column][row];
            if (here == win.symbol || here == wild) cells.push_back({column, row});
        }
    }
    return cells;
}

// ---- Pearls ----

/// Those of the board that do not lie there yet.
bool Machine::addPearls(Random& random, const Board& board, std::vector<Pearl>& pearls) const {
    const size_t before = pearls.size();
    for (int column = 0; column < static_cast<int>(reels.size()); ++column)
        for (int row = 0; row < rows; ++row) {
            if (board.columns[column][row] != pearlTrigger.symbol) continue;
            const auto isHere = [&](const Pearl& pearl) {
                return pearl.cell.column == column && pearl.cell.row == row;
            };
            // A cell that is already taken keeps its pearl and its coins; only a new one draws a
            // prize.
            if (std::ranges::none_of(pearls, isHere))
                pearls.push_back({{column, row}, draw(random, pearlPrizes).coins});
        }
    return pearls.size() > before;
}

/// They stay while the others spin again, until nothing new has come three times, or the board is full.
void Machine::drawPearls(Random& random, Outcome& outcome) const {
    addPearls(random, outcome.board, outcome.pearls);
    // Too few pearls stay in the outcome with their coins, but without respins pearlWin counts
    // nothing for them.
    if (static_cast<int>(outcome.pearls.size()) < pearlTrigger.count) return;
    std::vector<Pearl> pearls = outcome.pearls;
    const size_t all = reels.size() * static_cast<size_t>(rows);
    for (int left = kRespins; left > 0 && pearls.size() < all; --left) {
        Board board = drawBoard(random, strips(true));
        // The loop takes one off right after this, so the extra one leaves the full three.
        if (addPearls(random, board, pearls)) left = kRespins + 1;
        // The fresh board may show other symbols where pearls lie; they are put back so that it
        // agrees with the list stored beside it.
        for (const Pearl& pearl : pearls) board.columns[pearl.cell.column][pearl.cell.row] = pearlTrigger.symbol;
        outcome.respins.push_back({board, pearls});
    }
}

}
