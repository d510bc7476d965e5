#pragma once
// The league's prizes stand in eight columns, counted from 1. The better a place, the more of them it unlocks; the
// player picks one of three prizes in each.

#include "engine/base/Value.h"

#include <array>

namespace ravo {

class PrizeLadder {
public:
    static constexpr int kColumns = 8;
    static constexpr std::array<std::string_view, 3> kKinds{"stamp", "byd", "atw"};
    static constexpr int tierOf(int column) { return kColumns + 1 - column; }

    explicit PrizeLadder(int place);  ///< from 1; 0: none
    bool isUnlocked(int column) const { return column <= _unlocked; }
    float percent() const;  ///< along the columns, which stand at equal distances

    void pick(int column, int kind) { _picks[column - 1] = kind; }  ///< kinds from 1
    bool lacksPick(int column) const { return isUnlocked(column) && _picks[column - 1] == 0; }
    bool isComplete() const;
    Value picksByTier() const;

private:
    int _place, _unlocked = 0;
    std::array<int, kColumns> _picks{};
};

}
