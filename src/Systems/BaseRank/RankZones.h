#pragma once
// Who rises from a league board, and who falls.

#include "engine/base/Value.h"

namespace ravo {

/// Rows count from 1. The zones never overlap.
struct RankZones {
    int upIndex = 0;    ///< the last row that rises; 0: none
    int downIndex = 0;  ///< the first row that falls; past the last row: none
    bool operator==(const RankZones&) const = default;
};

/// `board` lists {placing, score}, best first; `level` is the league's, 1 to 5. Tied rows share a zone, and nobody
/// rises without points.
RankZones rankZones(const Value& board, int level);

}
