#pragma once
// What a round of the challenge pays for one prize type, as the rows of a list: the round, its levels, three dashes.

#include "engine/base/Value.h"

#include <string>
#include <string_view>
#include <vector>

namespace ravo {

struct ChallengePrizeRow {
    enum class Kind { Round, Level, Dash } kind;
    int number = 0;  ///< of the level or dash, from 1
    Value prize;
    bool hasLine = false;  ///< a separator below it
};

/// The levels under "byd" say how many rows there are, whichever type is shown.
std::vector<ChallengePrizeRow> challengePrizeRows(const Value& total_prize, std::string_view b_tag,
                                                  std::string_view pick_type);
std::string roundOrdinal(int round);  ///< "1ST"; every round after the third ends in "TH"

}
