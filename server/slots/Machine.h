#pragma once
// A slot machine is a table of data: what its reels carry, what pays, which features it has. A new one is a file like
// GoldenReels.cpp and its line in Machines.cpp. All coins here are those of a spin for the lowest bet, until
// Outcome::paidFor makes them the player's.

#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

namespace ravo {
class Random;
}

namespace ravo::server {

using Symbol = uint8_t;  ///< numbered from 1
using Strip = std::vector<Symbol>;

/// The window, and what stands above and below it on the strips.
struct Board {
    static constexpr int kMostColumns = 5, kMostRows = 4;
    std::array<std::array<Symbol, kMostRows>, kMostColumns> columns{};
    std::array<int, kMostColumns> stops{};
    const std::vector<Strip>* strips = nullptr;
};

struct Cell {
    int column, row;  ///< from 0
};

struct Win {
    int line;  ///< from 1; 0: in all ways
    Symbol symbol;
    int count;  ///< columns from the left
    int64_t coins;
};

struct Pearl {
    Cell cell;
    int64_t coins;
};

struct Respin {
    Board board;
    std::vector<Pearl> pearls;  ///< all that lie there now
};

/// What one spin brings.
struct Outcome {
    Board board;
    std::vector<Win> wins;
    int freeGames = 0;
    std::vector<int64_t> picks;  ///< what the player finds in the bonus game, one after the other; 0 ends it
    std::vector<Pearl> pearls;
    std::vector<Respin> respins;
    std::vector<int64_t> slices;  ///< of the wheel, which stops at `slice`
    int slice = 0;
    std::string_view jackpot;  ///< the level that was won; its coins lie in the pool

    int64_t baseWin() const;
    int64_t bonusWin() const;
    int64_t pearlWin() const;  ///< only respins pay for pearls
    int64_t wheelWin() const { return slices.empty() ? 0 : slices[slice]; }
    bool bringsSomething() const { return baseWin() + bonusWin() + pearlWin() + wheelWin() > 0 || freeGames > 0; }

    /// The same for a bet, each amount raised by so many percent. What the board shows still adds up.
    Outcome paidFor(int64_t bet, int percent) const;
};

struct Machine {
    static constexpr int kBet = 50;  ///< the lowest one

    /// So many of a symbol, anywhere in the window, begin a feature.
    struct Trigger {
        Symbol symbol = 0;
        int count = 3;
    };
    /// One of them is drawn, the heavier ones more often.
    struct Prize {
        int coins, weight;
    };
    struct Jackpot {
        std::string_view level;
        double oneIn;  ///< paid spins
    };

    int theme = 0;
    int rows = 3;
    std::vector<Strip> reels, freeReels;  ///< free games and respins have strips of their own; none: the same
    std::vector<std::string_view> lines;  ///< "12321": in which row a line crosses each column; none: all ways pay
    Symbol wild = 0;
    std::vector<std::array<int, Board::kMostColumns>> pays;  ///< by symbol: what 1, 2, 3, ... of it pay, from the left

    Trigger freeTrigger;
    int freeGames = 0, moreFreeGames = 0;
    Trigger bonusTrigger;
    std::vector<Prize> bonusPrizes;  ///< a bonus game has from 3 to 6 of them
    Trigger pearlTrigger;
    std::vector<Prize> pearlPrizes;
    Trigger wheelTrigger;
    std::vector<Prize> wheelSlices;
    std::vector<Jackpot> jackpots;

    Outcome spin(Random& random, bool isFree = false) const;
    std::vector<Cell> cellsOf(const Win& win, const Board& board) const;
    const std::vector<Strip>& strips(bool isFree) const { return isFree && !freeReels.empty() ? freeReels : reels; }
    size_t waysOrLines() const;

private:
    Board drawBoard(Random& random, const std::vector<Strip>& strips) const;
    int countOf(Symbol symbol, const Board& board) const;
    bool triggers(const Trigger& trigger, const Board& board) const;
    void payLines(Outcome& outcome) const;
    void payWays(Outcome& outcome) const;
    void drawPearls(Random& random, Outcome& outcome) const;
    bool addPearls(Random& random, const Board& board, std::vector<Pearl>& pearls) const;
};

/// Strips as texts: a symbol a letter, 1 to 9, then a for 10, b for 11.
std::vector<Strip> strips(std::initializer_list<std::string_view> texts);

/// None for a slot that has no machine here.
const Machine* machineOf(int theme);
const std::vector<Machine>& machines();

}
