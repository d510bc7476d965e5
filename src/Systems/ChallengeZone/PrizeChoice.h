#pragma once

#include "src/Systems/ChallengeZone/PrizeLadder.h"
#include "src/Systems/ChallengeZone/ZoneParts.h"

namespace ravo {

/// The league's prizes for a place: to look at, or with `final` to pick and claim, which is then the only way out.
class ActivityB_Rank_Choose_Prize_Pop : public ZonePopup {
public:
    explicit ActivityB_Rank_Choose_Prize_Pop(const Value& data);  ///< {rank_value, ranking_level, final}, each optional
    void loadControls() override;

private:
    void onClosing() override {}  ///< without a sound
    void leaveScene() override { removeFromParent(); }
    Node& columnNode(int column) const { return at("root.item_list.item_" + std::to_string(column)); }
    Node& columnMark(int column) const { return at("root.complete_list.complete_" + std::to_string(column)); }
    void configTitle();
    void configItem(Node& item, int column, int kind);
    void pick(Node& item, int column, int kind);
    void onCollect();
    void highlightMissingPicks();
    void showTip(bool shown);
    void claim();

    int _place, _roomLevel;
    bool _final;
    PrizeLadder _ladder;
    NodeHandle _tip, _highlight;
    bool _tipShown = false;
};

}
