#pragma once
// What each level takes and gives: tables that the server reads too (res/config/levels.json, made by tools/levels.py),
// and the formulas that go on above them.

#include "engine/App.h"

#include <vector>

namespace ravo {

class Levels : public Single<Levels> {
public:
    /// The most experience that counts: above it a double skips whole numbers. It also bounds what one gain can raise.
    static constexpr double kMostExp = 9007199254740992;

    Levels();
    /// The total experience at which a level is reached. New players of the test group are quicker up to level 27.
    double threshold(int level, bool newPlayerGroup = false) const;
    /// The coins that reaching a level grants. The server credits them; here they are shown.
    double coins(int level) const;

private:
    // Row 0 is what it takes to reach level 2.
    std::vector<double> LEVEL_EXP, LEVEL_EXP_NEW, LEVEL_UP_COINS;
};

}
