#pragma once
// Where the league's table stands, and what floats over it. Offsets run up to 0, which shows the table's end. Rows
// count from 1.

#include "src/Systems/ActivityB/ChallengeLeague.h"

namespace ravo {

struct LeagueScroll {
    static constexpr float kRow = 90, kMarkerRow = 130;
    enum class Edge { None, Upper, Lower };
    enum class Landmark { None, Top, Promotion, Demotion };

    float height = 0;  ///< of the view
    int count = 0, self = 0, roomLevel = 1;
    RankMarkers markers;

    float rowHeight(int row) const { return row == markers.up || row == markers.down ? kMarkerRow : kRow; }
    bool overflows() const { return static_cast<float>(count) > height / kRow; }
    float ownOffset() const;                         ///< the own row at the lower edge, or the top of the table
    float slideStart(const RankSlide& slide) const;  ///< the same for his last place
    Edge pinnedEdge(float offset) const;             ///< beyond which the own row lies
    Landmark nextLandmark(float offset, bool upwards) const;
    float offsetOf(Landmark landmark) const;

private:
    float offsetAbove(float rowsBelow, int row) const;
    float rowsBelowSelf() const;
    float promotionLine() const;
    float demotionLine() const;
    float top() const;
};

}
