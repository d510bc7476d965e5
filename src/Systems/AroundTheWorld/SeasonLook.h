#pragma once
// What differs between seasons in numbers and switches alone. A row holds from its season until the next row's. A view
// with numbers of its own keeps such a table beside its code and reads it with rowOfSeason.

#include <cstddef>

namespace ravo {

template <class Row, size_t N>
constexpr const Row& rowOfSeason(const Row (&rows)[N], int season) {
    const Row* found = rows;
    for (const Row& row : rows)
        if (row.from <= season) found = &row;
    return *found;
}

struct SeasonLook {
    int from;
    bool shortGuide;        ///< the tutorial shows steps 1, 5, 6 and 7
    bool groupsDigits;      ///< progress reads "1,000/1,000"
    bool newWildBagLayout;  ///< the allocation dialog of season 13
    bool betTip;
};

inline constexpr SeasonLook kSeasonLooks[] = {
    {1, false, false, false, false},
    {9, true, false, false, false},
    {13, true, true, true, false},
    {14, true, true, true, true},
};

constexpr const SeasonLook& seasonLook(int season) { return rowOfSeason(kSeasonLooks, season); }

}
