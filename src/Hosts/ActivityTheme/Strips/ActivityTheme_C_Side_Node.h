#pragma once
// The strip of small icons at the right of the reels, in both orientations. It grows upward from the footer.

#include "src/Hosts/ActivityTheme/SidebarNodes.h"

namespace ravo {

class SideIconHolder;

class ActivityTheme_C_Side_Node : public SidebarPart {
public:
    explicit ActivityTheme_C_Side_Node(bool isPortrait);

    void show() override { updateActivityC(); }
    void hide() override;
    Node* getCNodeByName(std::string_view name) const override;

private:
    void listenEvent();
    void listenTouch();
    void updateActivityC();
    void refresh(bool timed);
    void updateTipShow(const Value& request);

    Vec2 anchorPos() const;
    void slide(bool away, bool quiet);
    void makeRoomForTournament(float shift, bool quiet);
    void foldTournament(bool folded, bool quiet);

    const bool _isPortrait;
    NodeHandle _slider;
    Handle<SideIconHolder> _icons;
    std::string _touchArea;  // the icon on which the touch began
    float _tournamentShift = 0;
    bool _isHiding = false, _isWTSideFolding = true;
};

}
