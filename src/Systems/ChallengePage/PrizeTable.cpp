/*
 * Flattens the nested prize data of a round into rows for a list: the round's own prize, then the
 * levels, then the dashes. Level numbers and the separator both follow from the order in which
 * rows are pushed, so that order must stay.
 */
#include "src/Systems/ChallengePage/PrizeTable.h"

#include "src/Common/ChallengeTags.h"

namespace ravo {

namespace {

constexpr int kDashRows = 3, kMostMowLevels = 20;

/// They come as a list, or by keys from "0". The mow game's keys begin at 1 and may have gaps.
std::vector<Value> levelPrizesOf(const Value& levels, std::string_view b_tag) {
    std::vector<Value> prizes;
    if (b_tag == ACTIVITY_B::MOW && levels.isMap()) {
        // An absent key is skipped, not kept as an empty prize: keys 1, 2 and 4 give three prizes.
        for (int key = 1; key <= kMostMowLevels; ++key)
            if (const Value& prize = levels[std::to_string(key)]) prizes.push_back(prize);
        return prizes;
    }
    if (!levels.isMap() && !levels.isList()) return prizes;
    for (size_t level = 0; level < levels.size(); ++level)
        prizes.push_back(levels.isMap() ? levels[std::to_string(level)] : levels[level]);
    return prizes;
}

}

std::vector<ChallengePrizeRow> challengePrizeRows(const Value& total_prize, std::string_view b_tag,
                                                  std::string_view pick_type) {
    using Kind = ChallengePrizeRow::Kind;
    const Value& levelsByType = total_prize["total_level_prize"];
    const size_t count = 1 + levelPrizesOf(levelsByType["byd"], b_tag).size() + kDashRows;

    std::vector<ChallengePrizeRow> rows{{Kind::Round, 0, total_prize["total_final_prize"][pick_type], true}};
    // The round's row is already there, so the row count before each push is the level's number: 1
    // for the first.
    for (const Value& prize : levelPrizesOf(levelsByType[pick_type], b_tag))
        rows.push_back({Kind::Level, static_cast<int>(rows.size()), prize});
    rows.back().hasLine = true;
    for (int dash = 1; dash <= kDashRows; ++dash)
        rows.push_back({Kind::Dash, dash, total_prize["total_dash_prize"][pick_type][std::to_string(dash)]});
    // This only cuts and never pads: 5 levels under "byd" allow 1 + 5 + 3 = 9 rows.
    if (rows.size() > count) rows.resize(count);
    return rows;
}

std::string roundOrdinal(int round) {
    constexpr const char* kSuffixes[] = {"ST", "ND", "RD"};
    // The range check also keeps 0 and negative rounds from indexing the suffixes.
    return std::to_string(round) + (round >= 1 && round <= 3 ? kSuffixes[round - 1] : "TH");
}

}
