/*
 * Gives the dashboard, the controller, the mission cards and the tutorial one object to call,
 * through the overrides of BCMissionHost. Many calls go straight to the header or the tab that
 * holds the answer. The dialog itself keeps what concerns more than one of them: the pages, the
 * guide and the marks of what has already been done.
 */
#pragma once
// The challenge's tab of the dashboard: a title, a header and three tabs, or in their place the end of a season, the
// start of the next, or "coming soon". It decides what the player sees first, and passes the controller's news on.

#include "src/Systems/Razodod/Main/BCLeaderboardTab.h"
#include "src/Systems/Razodod/Main/BCMainHeader.h"
#include "src/Systems/Razodod/Main/BCMissionTab.h"
#include "src/Systems/Razodod/Main/BCRewardTab.h"

namespace ravo {

class BC_Main_Dialog : public BCMissionHost {
public:
    explicit BC_Main_Dialog(const DashboardTabOptions& options);

    BCMainHeader& header() { return _header; }
    BCRewardTab& rewards() { return _rewards; }
    // Changes the tab alone; the private showTab() also sees to the pages that may stand in its
    // place.
    void switchTab(MAIN_TAB_TYPE tab, bool fadesIn = false);

    // --- For the dashboard
    void show() override;
    void onShow() override;
    void hide() override;

    // --- For the controller
    void onDataPlayerState() override;
    void onDataMissionState() override;
    void onDataRewardState() override;
    // Goes to the finish page at once, without the checks of the controller's state that show()
    // makes first.
    void onDataFinish() override { showFinish(); }
    void onDataCollectReward() override { onDataRewardState(); }
    void onDataUpdateRank() override;
    void updateMissionNode(const Value& options) override;

    // --- For the cards and the tutorial
    Node* getRootNode() const override { return &_root; }
    bool isOnMissionTab() const override { return _header.tab() == MAIN_TAB_TYPE::MISSION; }
    void isShowPageSwallow(bool visible) override;
    void onAllowQuitTheme(const Value& request) override;
    void showGuideNode() override;
    BCGuide* getGuide() const override { return _guide.get(); }

    bool getTouchCollectMissionLock() const override { return _missions.getTouchCollectMissionLock(); }
    void setTouchCollectMissionLock(bool locked) override { _missions.setTouchCollectMissionLock(locked); }
    bool missionHitTest(Vec2 point) const override { return _missions.missionHitTest(point); }
    BCMissionCard* getMissionItem(int index) const override { return _missions.getMissionItem(index); }
    void showMissionJumpTo(int index, bool animated) override;

    double getCurrentExpValue() const override { return _header.levelBar().getCurrentExpValue(); }
    Vec2 getExpPos() const override { return _header.levelBar().getExpPos(); }
    std::optional<Vec2> getOtherNodePos() const override { return _header.getOtherNodePos(); }
    void playExpSpine() override { _header.levelBar().playExpSpine(); }
    void playCollectExpSpine(double start, double change) override;

    // Not a plain getter: it moves to the reward tab if another one is open.
    ScrollView* getRewardScrollView() override;
    BCRewardOffsetData getRewardTableViewOffsetData() const override { return _rewards.getRewardTableViewOffsetData(); }
    Node* getMainDialogRewardNode() const override { return &_rewards.page(); }
    Node* getLastRewardItemNode() const override { return _rewards.getLastRewardItemNode(); }
    void setIsShowRewardPos(bool jumps) override { _rewards.setIsShowRewardPos(jumps); }

private:
    Node& buildLayout();
    void adapt();
    void listenEvent();
    void cancelEvent();
    void refreshMissions();

    // Opening
    void openMissions();
    // True when a game is taken up again; the callers then open nothing else.
    bool resumeGame();
    void dealDefaultMission();
    void jumpToTipMission();
    void playAuto31006Unlock();
    void forcePopNextActivity();

    // Pages
    void showTab(MAIN_TAB_TYPE tab, bool fadesIn = false);
    void hideTabs();
    void showFinish();
    void hideFinish();
    void showComming();
    void onRankPrizeCollected();
    void showNewSeason();
    void closeNewSeason();
    void removeNewSeason();
    void showRewardUnlockActions();

    // Declaration order is building order here: _isPortrait feeds buildLayout(), and the header
    // and the tabs are built on the root it returns.
    const bool _isPortrait;
    const Value _fromActivity;
    int _missionIndex;  // to show first; 0: none
    Node& _root;
    BCMainHeader _header;
    BCMissionTab _missions;
    BCRewardTab _rewards;
    BCLeaderboardTab _leaderboard;
    Handle<BCGuide> _guide;
    NodeHandle _finishPage, _newSeasonPage, _commingPage;
    // Set from showFinish() until the new season's page is closed or removed. While it is set,
    // showRewardUnlockActions() does nothing.
    std::optional<BCSeasonFinishData> _finishData;  // kept for the new season's page
    // _checkedReconnect and _jumpedToDefault turn true once and are never reset, so their steps
    // run once per dialog; _firstPop is read anew at each show().
    bool _firstPop = false, _checkedReconnect = false, _jumpedToDefault = false, _isShowingSeason = false;
};

}
