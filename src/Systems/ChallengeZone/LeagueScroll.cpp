/*
 * Turns rows of the table into scroll offsets, and an offset back into what lies outside the view.
 * Row positions rest on offsetAbove, which adds the extra height of marker rows; the promotion and
 * demotion lines count plain rows.
 */
#include "src/Systems/ChallengeZone/LeagueScroll.h"

#include <algorithm>

namespace ravo {

float LeagueScroll::offsetAbove(float rowsBelow, int row) const {
    // A marker that is not set compares as smaller than any row and adds nothing. Ten rows with
    // one marker among them give -(90 * 10 + 40) = -940.
    const int markersBelow = (markers.up > row) + (markers.down > row);
    return -(kRow * rowsBelow + (kMarkerRow - kRow) * static_cast<float>(markersBelow));
}

float LeagueScroll::rowsBelowSelf() const { return static_cast<float>(std::max(0, count - self)); }
float LeagueScroll::promotionLine() const { return -kRow * static_cast<float>(count - markers.up.value_or(0)); }
float LeagueScroll::demotionLine() const { return -kRow * static_cast<float>(count - markers.down.value_or(count)); }
float LeagueScroll::top() const { return offsetAbove(static_cast<float>(count), 0) + height; }

float LeagueScroll::ownOffset() const {
    // The cap keeps the view from passing the top: with 20 rows, a height of 450 and no markers,
    // place 2 gives min(18, 15) = 15 rows, thus -1350.
    return offsetAbove(std::min(rowsBelowSelf(), static_cast<float>(count) - height / kRow), self);
}

float LeagueScroll::slideStart(const RankSlide& slide) const {
    return offsetAbove(static_cast<float>(slide.offset), slide.lastPlace);
}

LeagueScroll::Edge LeagueScroll::pinnedEdge(float offset) const {
    const float atLowerEdge = offsetAbove(rowsBelowSelf(), self);
    if (offset > atLowerEdge + height - kRow) return Edge::Upper;
    return offset < atLowerEdge ? Edge::Lower : Edge::None;
}

LeagueScroll::Landmark LeagueScroll::nextLandmark(float offset, bool upwards) const {
    const Landmark demotion = roomLevel == 1 ? Landmark::None : Landmark::Demotion;
    const bool isTopRoom = roomLevel == 5;
    if (upwards) {
        // The landmark nearest to the view is tried first: upwards demotion, promotion, top;
        // downwards promotion before demotion.
        if (offset > demotionLine() + height) return demotion;
        if (offset > promotionLine() + height && !isTopRoom) return Landmark::Promotion;
        return offset > top() ? Landmark::Top : Landmark::None;
    }
    if (offset < promotionLine()) return isTopRoom ? Landmark::None : Landmark::Promotion;
    return offset < demotionLine() ? demotion : Landmark::None;
}

float LeagueScroll::offsetOf(Landmark landmark) const {
    if (landmark == Landmark::Top) return std::min(0.f, top());
    // Half a height more puts the line in the middle of the view, unless that would pass the end
    // at 0.
    return std::min(0.f, (landmark == Landmark::Promotion ? promotionLine() : demotionLine()) + height / 2);
}

}
