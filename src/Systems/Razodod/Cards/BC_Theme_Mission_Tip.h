#pragma once
// The bubble at the dashboard's button in a slot. It tells what a mission asks for, or lets a complete one be
// collected.

#include "src/Systems/Razodod/Cards/ThirdReward.h"

namespace ravo {

class MissionPassExpNode;

class BC_Theme_Mission_Tip : public Node {
public:
    BC_Theme_Mission_Tip(const BCMissionTipData& tip, bool isPortrait);

protected:
    void enterFinished() override { show(); }

private:
    Node& part(std::string_view path) const;
    Node& award(std::string_view path) const;
    void report(std::string_view action) const;

    void show();
    void hide();
    bool showMissionLook();  ///< false: there is no such mission
    void fitMissionBubble(Size text);
    void showFinishLook();
    void placeAwards();

    void onTouchMissionCollect();
    void flyPassExp();
    void creditThirdReward();
    void finishCollect();
    void showNextMission();

    const BCMissionTipData _tip;
    Node& _layout;
    BCThirdReward _third;
    MissionPassExpNode* _passExp = nullptr;  // in the layout; none without a mission pass
    bool _isClicked = false, _isHiding = false;
};

}
