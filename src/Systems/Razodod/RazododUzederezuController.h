#pragma once
// Razodod Uzederezu, the challenge of missions and flames: its talk with the server, and what it opens. What the views
// read stands in RazododState, their marks in RazododMarks, their art in RazododResources.
//
// Own events (listenEvent): "bc_season_new_closed", "bc_guide_closed", "start_again_show" (the new game record),
// "bc_data_changed" (a block has been applied), "bc_collect_refused".

#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/FeatureController.h"
#include "src/Model/HeldCoins.h"
#include "src/Systems/Razodod/RazododMarks.h"
#include "src/Systems/Razodod/RazododResources.h"
#include "src/Systems/Razodod/RazododState.h"

#include <set>

namespace ravo {

class BCMainView;

class RazododUzederezuController : public FeatureController,
                                   public RazododState,
                                   public RazododMarks,
                                   public RazododResources,
                                   public Single<RazododUzederezuController> {
public:
    RazododUzederezuController();
    void load();
    void reset() override;

    int getUnlockLevel() const override;
    bool canPlay() const override { return FeatureController::canPlay() && isRunning(); }
    virtual bool hadDownloaded() const { return hasDownloaded(); }
    int getRedCount() const;  ///< of what waits to be collected

    void setUI(BCMainView* view);
    void setRefreshMissionUI(Dialog* popup) { _refreshPopup = popup; }
    void setLobbyMissionTipNode(Dialog* tip = nullptr) { _lobbyTip = tip; }
    void hideLobbyMissionTip();

    // --- Holds. While one is set, all challenge data wait. A hold also ends when its holder leaves the scene.
    void setDelayCollectMission(bool delayed, Node* holder = nullptr) { setHold(_missionHold, delayed, holder); }
    bool getDelayCollectMissionFlag() const { return _missionHold.isSet; }
    void setDelayCollectReward(bool delayed, Node* holder = nullptr) { setHold(_rewardHold, delayed, holder); }

    // --- Missions
    void sendCollectMission(int index);  ///< ignored while that mission's collect is under way
    void send31006Collect();             ///< unlocks the premium slot, or collects it
    bool isCollectingMission(int index) const { return _collectingMissions.contains(index); }
    /// The third reward of the collect that the server has accepted, for the view to show; else none. What nobody has
    /// taken when the hold ends, or comes later, is credited here.
    struct ThirdReward {
        BookedPrize money;  ///< flies into the header
        Value others;       ///< as amounts
    };
    ThirdReward takeThirdReward();
    void sendCompleteWithChips(int index);  ///< sets the chip index, and clears it again when that fails
    void onSendReplaceBCMission();          ///< closes the registered popup, whatever the outcome
    virtual void onAdsCompleted(const Value& data);
    int getCurThemeIndex() const;
    void sendInfo();  ///< asks for the season as it is now
    void checkHave31006Data();

    // --- Rewards. Views only fly these coins: they reach the header when the reward hold ends.
    void sendCollectReward(int level, int item);
    void sendCollectAllBCPrize();
    void checkGetRankingInfo();
    /// The season's coins fly from the button; its other prizes are credited with the reply. Returns the seconds.
    float collectFinish(const Node* button = nullptr);

    // --- Mini-games. Their popups get the game's record, with its `id`, and credit the coins themselves.
    bool checkBonusGameReconnect();
    void sendCollectPickBonus(int picks) { collectGame(BCGameType::Pick, picks); }
    void sendCollectGiftBoxBonus() { collectGame(BCGameType::GiftBox); }
    void sendCollectReachTheTopBonus() { collectGame(BCGameType::ReachTheTop); }
    void sendRestartReachTheTop(AnswerCall then = {});  ///< one at a time; success brings "start_again_show"
    double getFreshEmerald() const { return _restartChips; }
    void setFreshEmerald(double chips) { _restartChips = chips; }

    // --- Tutorial and tips
    bool isGuideEnable() const { return canPlay() && getLocalGuideIndex() < 2; }
    int getLocalGuideIndex() const;
    void setLocalGuideIndex(int step);
    virtual void showUserGuide(const Value& options);  ///< options: {from}

    // --- Popups and related activities
    void showInfoDialog();
    void showCollectAllDialog();
    void showRankRewardDialog();
    void showHallOfFameDialog();
    void showMissionRefreshDialog();
    virtual void showFlameBoosterDialog();
    bool isFirstlyPopMainDialog() const;
    void recordMainDialogPopTag();
    void forcePopNextActivity(const Value& from, bool isFirst);
    bool canForcePopShow(const Value& from) const { return !from; }  ///< not when an activity has led here
    std::string getCurrentRelativeCActivity() const;                 ///< empty: none

private:
    struct Hold {
        bool isSet = false, hasHolder = false;
        NodeHandle holder;
    };
    /// What has come from the server and is not applied yet.
    struct Waiting {
        Value block;
        std::vector<HeldCoins> coins;
        std::vector<int> collectedMissions;
        bool rewardCollected = false, refused = false;
    };

    void onLogin(const Value& reply);
    void onBlock(const Value& reply);
    void onCollectMission(const Value& reply);
    void keepThirdReward(Value reward);
    void creditThirdReward();
    void onCollectReward(const Value& reply);
    void onCollectFinish(const Value& reply);
    void onConsumeChips(const Value& reply);
    void onRanking(const Value& reply);
    void onRefused();

    void setHold(Hold& hold, bool isSet, Node* holder);
    void releaseOrphanedHolds();
    void releaseWaiting();
    void creditWaiting(const Waiting& cause);
    void drawWaiting(const Waiting& cause);
    void refreshMainView(const BCSeason& before, const Waiting& cause);
    void collectMission(std::string_view command, int index);
    void collectRewards(std::string_view command, Value payload);
    void collectGame(BCGameType type, int picks = 0);
    bool isGameDue(const Value& game) const;
    bool openNextGame();

    Handle<Node> _mainView;
    Handle<Dialog> _refreshPopup, _lobbyTip;
    Hold _missionHold, _rewardHold;
    Waiting _waiting;
    ThirdReward _thirdReward;
    std::set<int> _collectingMissions;
    bool _collectingFinish = false;
    std::set<int64_t> _shownGames, _collectedGames;  // ids
    int64_t _openGame = 0;
    double _restartChips = 0;
};

inline RazododUzederezuController& razodod() { return RazododUzederezuController::getInstance(); }

}
