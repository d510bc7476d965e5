#pragma once
// The three mini-games without their screens. The server's record decides what is won; the player's steps are stored as
// he takes them, and a game that is made again goes on where it stood.

#include "engine/base/Value.h"

#include <optional>
#include <span>
#include <string>
#include <vector>

namespace ravo {

class Random;

/// A game's integers in the local settings: "razodod_uzederezu_<season>_<game>_<field>".
class BCGameStore {
public:
    BCGameStore(int season, std::string_view game, int64_t player, int64_t gameId);

    int64_t get(std::string_view field) const;
    void set(std::string_view field, int64_t value) const;
    /// Marks the state as this player's, in this game. Returns false when it was marked as another's.
    bool claim() const;

private:
    std::string _prefix;
    int64_t _player, _gameId;
};

struct BCPrize {
    int type = 0;  ///< the tier, from 0 (lowest) to 4
    double coins = 0;

    int level() const { return 5 - type; }  ///< 1 is the highest
};

/// Each chance removes half of the boxes; then the player opens one of the rest. Boxes count from 1.
class BCGiftBoxGame {
public:
    static constexpr int kBoxes = 32, kMostChances = 5;
    static bool isPlayable(const Value&) { return true; }  ///< whatever the record lacks has a default

    BCGiftBoxGame(const Value& record, BCGameStore store, Random& random);

    const std::vector<BCPrize>& prizes() const { return _prizes; }
    const BCPrize& won() const { return _won; }
    int chancesUsed() const { return abandonIndex; }
    int chancesLeft() const { return abandonTimes - abandonIndex; }
    std::span<const int> boxesInPlay() const { return std::span(box_state).first(kBoxes >> abandonIndex); }
    int pickedBox() const { return _picked; }  ///< 0: none yet

    void useChance();
    void pick(int box);
    void cleanLocalData();

private:
    bool resume();
    void abandonBox(Random& random);
    int abandonBoxList(int inPlay, Random& random);

    BCGameStore _store;
    std::vector<BCPrize> _prizes;
    BCPrize _won;
    int abandonTimes = 0, abandonIndex = 0, _picked = 0;
    std::vector<int> box_state;  // those in play come first
};

/// Each pick shows the server's next prize, which the player takes or leaves. Cells count from 1.
class BCPickGame {
public:
    static constexpr int kCells = 40;
    /// It has a pick, and each of them names a prize of the board.
    static bool isPlayable(const Value& record);

    struct Pick {
        int cell;
        BCPrize prize;
    };
    enum class Choice { Open, Taken, Left };  ///< of the latest pick

    BCPickGame(const Value& record, BCGameStore store);

    const std::vector<BCPrize>& prizes() const { return _prizes; }
    const std::vector<Pick>& picks() const { return _picks; }
    int picksLeft() const { return static_cast<int>(_order.size() - _picks.size()); }
    std::optional<BCPrize> prizeAt(int cell) const;  ///< nothing while it is face-down
    Choice choice() const;

    bool pick(int cell);  ///< false: no pick is left, or that cell is not face-down
    void choose(Choice choice);
    void cleanLocalData();

private:
    bool resume();
    bool setItemState(int64_t cell);

    BCGameStore _store;
    std::vector<BCPrize> _prizes, _order;
    std::vector<Pick> _picks;
};

/// The rolls take the token up the ladder, or over its top. Position 0 is the start.
class BCLadderGame {
public:
    static constexpr int kSteps = 12;
    static bool isPlayable(const Value& record);  ///< each roll is a face of the dice

    BCLadderGame(Value record, BCGameStore store);

    double startPrize() const;
    double multiplierOf(int step) const;  ///< 1 where the record has none
    int rollsLeft() const;
    int lastRoll() const;  ///< 0 before the first
    int position() const;
    bool hasFallen() const { return position() > kSteps; }
    std::vector<int> landedSteps() const;
    double multiplier() const;
    double prize() const;

    void roll();
    void restart(Value record);
    void cleanLocalData();

private:
    int rollAt(int index) const;

    Value _record;
    BCGameStore _store;
    int diceIndex = 0;  // rolls played
};

}
