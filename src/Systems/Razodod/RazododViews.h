#pragma once
// What the controller needs of the challenge's views. Each folder beside this file has a load function, which names
// its popups.

#include "src/Hosts/Dashboard/DashboardTab.h"
#include "src/Systems/Razodod/RazododRecords.h"

namespace ravo {

// --- Main/: the main dialog

class BCMainView : public DashboardTab {
public:
    virtual void onDataPlayerState() = 0;
    virtual void onDataMissionState() = 0;  ///< also after a refusal, when the marks have been cleared
    virtual void onDataRewardState() = 0;   ///< likewise
    virtual void onDataFinish() = 0;
    virtual void onDataCollectReward() = 0;
    virtual void onDataUpdateRank() = 0;
    /// With {from: "collect"}, in place of onDataMissionState: only the card of getCollectIndex() has changed.
    virtual void updateMissionNode(const Value& options) = 0;
};

Own<BCMainView> makeBCMainDialog(const DashboardTabOptions& options);

// --- Cards/: mission cards, tutorial and tips

class BCBetTip : public Node {
public:
    virtual void updateBet(double bet) = 0;
    virtual void updateMission() = 0;
};

void loadRazododCards();
// Both become children of the dashboard's entry in the slot, and either may be nullptr.
Own<Node> makeBCThemeMissionTip(const BCMissionTipData& tip);  ///< shows itself when it enters the scene
Own<BCBetTip> makeBCThemeBetTip(int themeId);

// --- Games/: the mini-games. Popups/: rules, ranks, collect-all and level-up

void loadRazododGames();
void loadRazododPopups();
void loadRazododTrackPopups();

}
