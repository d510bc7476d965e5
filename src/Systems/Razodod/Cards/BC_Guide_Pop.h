#pragma once
// The tutorial of the main dialog. Step 1 travels along the reward track, step 2 points at the mission cards.

#include "src/Systems/Razodod/Cards/BCMissionHost.h"

#include <map>

namespace ravo {

class GuideOverlay;

class BC_Guide_Pop : public BCGuide {
public:
    BC_Guide_Pop(BCMissionHost& dialog, bool isPortrait);
    void show();  ///< once it stands in the scene
    void hide() override;
    void resumeChipCard() override;

private:
    void showGuideByStep();
    void guideFinish();
    void beginStep(int step, std::function<void(Vec2 at)> onTap);
    void showTipNode();
    void showHand();
    Node& tip() const;

    void showMissionGuideNode();
    void pointAtTrack(const BCRewardOffsetData& track);
    void showMissionStandardNode();
    void pointAtCard(const Node& card);
    void collectTappedCard(Vec2 at);

    Handle<BCMissionHost> _dialog;
    const bool _isPortrait;
    GuideOverlay& _overlay;
    Node& _layout;
    Node* _step = nullptr;  // its "tip_node"
    bool _isClickable = false;
    std::map<int, Handle<BCMissionCard>> _cards;  // lifted ones, by mission index
};

}
