#pragma once

#include "src/Systems/ChallengeZone/LeagueScroll.h"
#include "src/Systems/ChallengeZone/ZoneParts.h"

namespace ravo {

class ActivityB_Zone_Rank_Item_Node;
class TableView;

/// The table of the player's league room. His own row stays in sight, and a bubble jumps to the next landmark.
class ActivityB_Zone_Rank_Dialog : public ZonePopup {
public:
    ActivityB_Zone_Rank_Dialog();
    void loadControls() override;

private:
    void configTable();
    void watchDrags();
    void refresh();
    void placeOnOwnRow();
    void updateFloats();
    void jumpToLandmark();

    struct Geometry {
        Size table;
        Vec2 corner;
        float upperY, lowerY;  // of what floats at the edges
    };
    static constexpr Geometry kLandscape{{1000, 445}, {-500, -260}, 147, -223};
    static constexpr Geometry kPortrait{{700, 660}, {-350, -346}, 280, -314};

    const Geometry& _geometry;
    LeagueScroll _scroll;
    Handle<TableView> _table;
    Handle<ActivityB_Zone_Rank_Item_Node> _pinned;
    NodeHandle _spinner;
    bool _followsOwnRow = false;
    bool _upwards = true, _offersJump = false;
    float _dragStartY = 0;
};

}
