#pragma once
// The badges that are earned in each slot: the conversation with the server, the hooks into the slots, and the openers
// of all badge screens.

#include "src/Hosts/FeatureController.h"
#include "src/Systems/Badge/BadgeCatalogue.h"
#include "src/Systems/Badge/BadgeRecords.h"

namespace ravo {

/// What the controller tells the sidebar's icon, through listenEvent.
namespace BADGE_ICON {
inline constexpr std::string_view ENTERED = "entered";  ///< the slot is open
inline constexpr std::string_view BET = "bet";          ///< a bet was reported
inline constexpr std::string_view LOCKED = "locked";    ///< after BET: it has become too low for the current task
inline constexpr std::string_view UNLOCKED = "unlocked";
}

class BadgeController : public FeatureController, public SlotHooks, public Single<BadgeController> {
public:
    BadgeController();
    void load();
    void reset() override;
    int getUnlockLevel() const override;

    // What is known.
    const BadgeTasks& tasks() const { return _state.tasks; }
    const BadgeBriefs& briefs() const { return _state.briefs; }
    const BadgePicks& picks() const { return _state.picks; }
    BadgeCatalogue& catalogue();                                ///< read at its first use
    std::vector<std::string> getTaskName(int theme, int task);  ///< one or two lines; empty without an entry
    std::vector<std::string> getTaskDes(int theme, int task);   ///< empty without an entry or a target
    bool isBadgeThemeAvailable(int theme) const;
    void dealAllBriefStatusOrder();  ///< the lobby's list has changed

    // The current slot: the one whose page was opened from the badge list, else the one that is played, else 0.
    int getCurrentThemeId() const;
    void setThemeIdFromBadge(int theme) { _state.themeidFromBadge = theme; }
    int getThemeIdFromBadge() const { return _state.themeidFromBadge; }
    void setBadgeFromNil() { _state.isFromBadgeList = false; }
    std::optional<int> getCurThemeTaskId() const;
    std::optional<bool> isThemeLockBet() const;  ///< of its current task
    int getCurThemeTotalCount() const;
    bool isEnterThemeTipFlag() const;  ///< the icon's tip has not shown in it yet
    void setEnterThemeTipFlag();

    // Commands. The replies end in the events of EVENTNAMES::BADGE.
    void sendGetBadgeBaseStatus();
    void sendGetBadgeInfo(int theme);
    bool getStateGetBadgeThemeInfo() const { return _state.waitsForThemeInfo; }
    void sendPickBadgeBonusGame(AnswerCall then = {});
    /// The waiting prize's coins are added at once, and fly from the button.
    void sendCollectBadgeBonusGame(const Node* button = nullptr, AnswerCall then = {});

    // Screens. Nothing opens below the unlock level or without the package. `overlap`: at once, not through the queue.
    void showBadgeDialog();
    void showBadgeDialogInfeasible();  ///< below the unlock level: the vault with its badge lock
    void showBadgeInfoDialog();
    void showBadgePickDialog(bool overlap = false);
    void showBadgePickInfoDialog();
    void showBadgeGetDialog(int tid, const std::vector<int>& taskIdList, Once<> closed);
    void showBadgePickWinDialog(Once<> callback, bool is_front = false);  ///< without a prize it calls back at once
    void showBadgeThemeMainDialog(std::string_view from, bool overlap = false);  ///< from "badge" or "theme"
    void downloadThemeLoadingRes();                                              ///< of every slot on the list

    // The slot.
    void actionOnEnterTheme(int themeId) override;
    void actionOnFinishSpin(int themeId, const Value& result) override;
    void updateBet(double bet, double baseBet) override;

private:
    struct State {
        BadgeTasks tasks;
        BadgeBriefs briefs;
        BadgePicks picks;
        bool isGetData = false;
        bool waitsForThemeInfo = false;
        bool isFromBadgeList = false;
        int themeidFromBadge = 0;
    };
    void dealAfterLogin();
    void onLevelChange();
    void onGetBadgeBaseStatus(const Value& data);
    void onGetBadgeInfo(const Value& data);
    void onPickBadgeBonusGame(const Value& data);
    void onCollectBadgeBonusGame(const Value& data);
    void onEnterTheme(const Value& data);
    void onBatchSpin(const Value& data);
    void onFeatureReply(const Value& data);
    void setTaskStatus(const Value& task_status, bool from_spin);
    void announceNewBadges();
    void openPopup(std::string_view key, bool overlap, Value data = {}, Once<> callback = {});
    std::string getEnterThemeTipKey() const;

    State _state;
    std::optional<BadgeCatalogue> _catalogue;
};

inline BadgeController& badges() { return BadgeController::getInstance(); }

}
