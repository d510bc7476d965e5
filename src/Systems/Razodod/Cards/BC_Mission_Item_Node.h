#pragma once
// One card of the mission list. The list uses it again for other missions, so each refresh sets all that it shows.

#include "src/Systems/Razodod/Cards/BCCardBadges.h"
#include "src/Systems/Razodod/Cards/BCMissionHost.h"
#include "src/Systems/Razodod/Cards/BCPremiumLock.h"
#include "src/Systems/Razodod/Cards/BCRewardRow.h"

namespace ravo {

class BC_Mission_Chip_Node;
class Button;
struct BCMissionConfigEntry;

class BC_Mission_Item_Node : public BCMissionCard {
public:
    BC_Mission_Item_Node(BCMissionHost& dialog, bool isPortrait);

    void updateNode(int index) override;
    int getNodeIndex() const override { return _index; }
    Node* getCollectBtn() const override;
    void dealFinishMission() override;
    void play31006UnlockAction() override;

private:
    enum class Change { AtOnce, Flip, ChipCompletion };

    Change takeMarks();
    bool isLocked() const;
    bool isPreSaleLocked() const;
    bool canCollect() const { return _mission.isComplete() && !isLocked(); }

    void updateTier();
    void updateDescription(const BCMissionConfigEntry& entry, Change change);
    void updateGoStatus(const BCMissionConfigEntry& entry);
    void updateProgress(Change change);
    void showPercent(int percent);
    void updateButtons(Change change, float delay);

    void onTouchGo();
    void playActionCollectMissionItem();

    BCMissionHost& _dialog;  // the card lies in it, or in its tutorial, which gives it back
    const bool _isPortrait;
    Node& _layout;
    Button &_go, &_collect;
    const Vec2 _goPlace;
    BC_Mission_Chip_Node& _chips;
    BCRewardRow _rewards;
    BCPremiumLock _lock;
    BCCardBadges _badges;

    int _index = 1, _percent = 0;
    BCMissionState _mission;
    bool _isUnlocking = false;
};

}
