#pragma once
// Where the main dialog meets its mission cards and its tutorial.

#include "src/Systems/Razodod/RazododViews.h"

namespace ravo {

class BCGuide;
class BCMissionCard;
class ScrollView;

/// Lengths along the reward track, and the size of its view.
struct BCRewardOffsetData {
    float minOffset = 0, closingCell = 0, rewardCell = 0, levelCell = 0;
    Size view;
};

/// What cards and tutorial ask of the main dialog. Points are in world space.
class BCMissionHost : public BCMainView {
public:
    // --- The frame
    virtual Node* getRootNode() const = 0;  ///< flames, coins and chips fly in it
    virtual bool isOnMissionTab() const = 0;
    virtual void isShowPageSwallow(bool visible) = 0;
    virtual void onAllowQuitTheme(const Value& request) = 0;  ///< {from, theme_id}
    virtual void showGuideNode() = 0;                         ///< when a step of the tutorial is due
    virtual BCGuide* getGuide() const = 0;

    // --- The mission list
    virtual bool getTouchCollectMissionLock() const = 0;
    virtual void setTouchCollectMissionLock(bool locked) = 0;
    virtual bool missionHitTest(Vec2 point) const = 0;
    virtual BCMissionCard* getMissionItem(int index) const = 0;
    virtual void showMissionJumpTo(int index, bool animated) = 0;

    // --- The level bar
    virtual double getCurrentExpValue() const = 0;
    virtual Vec2 getExpPos() const = 0;
    virtual std::optional<Vec2> getOtherNodePos() const = 0;  ///< of the related activity's entrance, while it shows
    virtual void playExpSpine() = 0;
    virtual void playCollectExpSpine(double start, double change) = 0;

    // --- The reward track
    virtual ScrollView* getRewardScrollView() = 0;  ///< switches to the reward tab
    virtual BCRewardOffsetData getRewardTableViewOffsetData() const = 0;
    virtual Node* getMainDialogRewardNode() const = 0;
    virtual Node* getLastRewardItemNode() const = 0;
    virtual void setIsShowRewardPos(bool jumps) = 0;
};

/// Its origin is its middle: 300 x 428, upright 657 x 218.
class BCMissionCard : public Node {
public:
    virtual void updateNode(int index) = 0;
    virtual int getNodeIndex() const = 0;
    virtual void play31006UnlockAction() = 0;  ///< the caller has taken the collect lock

    // For the tutorial.
    virtual Node* getCollectBtn() const = 0;
    virtual void dealFinishMission() = 0;
};

class BCGuide : public Node {
public:
    virtual void hide() = 0;
    virtual void resumeChipCard() = 0;  ///< puts back the card that a payment with chips needs
};

Own<BCMissionCard> makeBCMissionCard(BCMissionHost& dialog, bool isPortrait);
/// Lays the tutorial over the scene, at the step that is due.
BCGuide* showBCGuide(BCMissionHost& dialog, bool isPortrait);

}
