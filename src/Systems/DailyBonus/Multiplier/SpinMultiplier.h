#pragma once
// The spin multiplier as the server last told it: paid spins fill a bar, and a full bar takes the table's next row.

#include "engine/base/Value.h"

#include <string>
#include <vector>

namespace ravo {

struct SpinMultiplier {
    static constexpr int kExtraStage = 4;  ///< its rows are in the table only while their activity runs

    struct Row {
        double value = 1;
        int stage = 1;
        int level = 1;  ///< that the player needs for it
        int spins = 1;  ///< fill its bar
    };
    std::vector<Row> rows;  ///< none while the server offers no multiplier
    size_t row = 0;         ///< the one in force
    int spins = 0;
    double endsAt = 0;                 ///< server seconds
    bool isExtendable = false;         ///< an activity would add rows
    bool isFirstDay = false;           ///< the player has started with a bonus
    std::vector<std::string> notices;  ///< what he has yet to be shown: "guide", "stage", "top"

    static SpinMultiplier read(const Value& block);
    static SpinMultiplier current();

    Row now() const { return rows.empty() ? Row() : rows[row]; }
    const Row* next() const { return row + 1 < rows.size() ? &rows[row + 1] : nullptr; }
    float percent() const;
    double timeLeft() const;  ///< seconds until it starts over
};

/// Shows the waiting notices one after the other, and tells the server of each.
void showMultiplierNotices();
void addMultiplierPopups();

}
