#pragma once
// The game that goes on in a slot: the way in, each spin from the bet to the last coin, free games, bonus games, and
// the way out. The slot machine itself is a Theme; the server decides what comes.
//
// What has a state of its own is a part of it, and can be read alone:
//
//   if (ThemeControl* slot = themeCtl()) slot->bets().getCurBet();

#include "engine/base/Teardown.h"
#include "src/Common/HeaderWidget.h"
#include "src/Common/ThemePause.h"
#include "src/Hosts/ActivityTheme/SidebarSlot.h"
#include "src/Hosts/Theme/SlotFreeGames.h"
#include "src/Hosts/Theme/SlotGreeting.h"
#include "src/Hosts/Theme/SlotLevelUp.h"
#include "src/Hosts/Theme/SlotRating.h"
#include "src/Hosts/Theme/SlotReels.h"
#include "src/Hosts/Theme/SlotResult.h"
#include "src/Hosts/Theme/SlotSpin.h"
#include "src/Hosts/Theme/SlotSpinButton.h"
#include "src/Hosts/Theme/SlotSpinEnd.h"
#include "src/Hosts/Theme/SlotWins.h"
#include "src/Hosts/Theme/ThemeLoadingView.h"

#include <map>
#include <string_view>

namespace ravo {

class GameScene;

class ThemeControl : public SidebarSlot, public PausableTheme {
public:
    ThemeControl(Theme& theme, GameScene& scene);
    ~ThemeControl() override;

    // --- Its parts -------------------------------------------------------------------------------------------------
    SlotGreeting& greeting() { return _greeting; }
    BetControl& bets() { return _bets; }
    const BetControl& bets() const { return _bets; }
    SlotSpinButton& spinButton() { return _spinButton; }
    const SlotSpinButton& spinButton() const { return _spinButton; }
    SlotSpin& spin() { return _spin; }
    SlotReels& reels() { return _reels; }
    SlotBoard& board() { return _board; }
    SlotResult& result() { return _result; }
    SlotWins& wins() { return _wins; }
    SlotFreeGames& freeGames() { return _freeGames; }
    SlotLevelUp& levelUp() { return _levelUp; }
    SlotSpinEnd& spinEnd() { return _spinEnd; }
    SlotRating& rating() { return _rating; }
    SlotRound& round() { return _round; }

    // --- What it does ------------------------------------------------------------------------------------------------
    bool noFeatureLeft() const;  ///< nothing more will be won with this bet
    bool inSpinOrFeature() const { return _spin.inSpinProcessing() || !noFeatureLeft(); }
    bool isBusy() const override { return inSpinOrFeature() || _result.isProcessing(); }
    bool isSpinOrFeatureState() const override { return _round.isSpinOrFeatureState(); }

    // --- Who belongs to it ------------------------------------------------------------------------------------------
    Theme* getCurTheme() const { return _theme.get(); }
    Node* curScene() override;       ///< each delayed step runs on it, and ends with it
    bool isPaused() const override;  ///< with the scene: the waits of steps(this) stand still too
    HeaderWidget* getHeader() const { return _header.get(); }
    ThemeFooter* getFooter() const { return _footer.get(); }
    void setHeader(HeaderWidget* header) { _header = header; }
    void setFooter(ThemeFooter* footer) { _footer = footer; }
    int getThemeId() const override;  ///< of this room; 0 when the player has left
    std::optional<double> getJackpotResetData(std::string_view level) override;

    // --- Loading. The player comes in when the server has answered, the pictures are there, and the view has shown its
    // progress; or, with the pictures there, after ten seconds.
    enum Lock { ENTER_CMD, LOAD_RES, LOADING };
    void onLoading(Once<> next);
    void onEnter(const Value& reply);     ///< of "enter_theme"
    void onExit();                        ///< back to the lobby
    void giveUpLoading(const char* why);  ///< tells the player, who is back in the lobby
    double getDownloadResourcesRatio() const;
    void setLoadingFinish() { _locks[LOADING] = false; }
    void showLoadingView();
    double hideLoadingView();  ///< the seconds until it has gone
    void setBackLobbyBtnState(bool enabled, bool hidden);
    bool isFinishTryingEnter() const override { return _greeting.isFinishTryingEnter(); }

    // --- Commands -------------------------------------------------------------------------------------------------
    void initPotpCmd();
    void unregisterPotpCmds();
    void voidReplies(std::string_view cmd);  ///< to what was asked before now
    void oncmd(std::string_view cmd, const Value& reply);
    void setRequestStatus(bool on) { _canRequestStatus = on; }  ///< replies are taken
    bool getRequestStatus() const { return _canRequestStatus; }
    void collectCoins(int type, Value fields = Value::map());
    void themeBuySpecial(Value fields = Value::map());
    void themeSelectSpecial(Value fields = Value::map());
    void themeStorePurchase(Value fields = Value::map());
    void themeStoreCollect(int type, Value fields = Value::map());
    void open_old_bonus_game(const Value& bonusData, Once<> next);
    Value jackpot_target;  ///< for the dialog of the jackpots' bets; the slot sets it
    void showJackpotBetDialog(const Value& data);

    // --- A game that a watched video brings -----------------------------------------------------------------------
    void setThemeADFeatureTag(const Value& result);
    bool canTriggerADFeature() const;
    void requestADFeature();
    bool playGrantedFreeGames(const Value& free_game);  ///< false when the record holds none
    bool checkIsDealADFeature() const { return _isDealADFeature; }
    void setIsDealADFeature(bool on) { _isDealADFeature = on; }

    // --- The first shared jackpot of the day ------------------------------------------------------------------------
    Value getFbShareJpData() const;
    bool checkDailyShareJpCollected() const;
    void sendCollectDailyShareJpReward();
    void collectDailyShareJpReward(Vec2 position, const Value& record);
    void listenShareJpEvent(Node& dialog, std::function<void()> flyShareJpRewardToHeader);
    void cancelShareJpEvent(Node& dialog);
    double beforeFlyShareJpReward();
    void afterFlyShareJpReward();

    // --- What others ask ------------------------------------------------------------------------------------------
    bool getIsPortrait() const;
    bool isMasterTheme(int themeId) const override;
    bool isInSocialTheme() const;
    void setRequestRoomInfoEnable(bool on);
    Value getReconnectExtraData() const;
    bool isEnterThemeIgnoreWelcome() const;
    bool checkIsPreUnlockTheme() const;
    Value getBadgeTaskConfig() const;
    std::optional<Vec2> getActivesNodeBasePos() const override;
    bool needHideAdvertiseIcon() const override;
    void setFooterEnable(bool on, const Value& data = {});
    void setHeaderEnable(bool on, const Value& data = {});
    void setHeaderEnableByPart(bool on);
    void setFooterBtnsEnable(bool enable);  ///< spin and the others
    void lockThemeFooter();                 ///< the others
    void unlockThemeFooter();
    void setThemeFooterFlag(bool on);

private:
    // ThemeLoading.cpp, ThemeResume.cpp
    void begCheckEnterTheme(const Value& reply);
    void pollEntry(const Value& reply);
    void onEnterTheme(Value reply);
    bool hurryEntry();
    void showEntry();
    void dealEnterProcessAndEnterTheme();
    void dealFreeGameData(Value free_game);
    void dealBonusGameData(Value bonus_game);
    void dealFreePickGameData(Value free_pick_game, const Value& free_game);
    void dealFirstFreeSpinData(const Value& first_free_game);
    void endResumedGame();
    void dealFreeSpinData();
    void dealFreeCollectData();
    void dealCompensateData(const Value& bet_reward);
    void dealCompensateCoins();
    void dealADFeatureData();
    void dealADFeatureResumeRet(const Value& reply);

    // ThemeCommands.cpp, AdFeature.cpp
    void onCollectCoins(const Value& reply);
    void showStoreBuyDialog(const Value& reply);
    void playADSendFeature(const Value& reply);
    void endADPause(bool plays);

    std::optional<Teardown> _end;  // first: outlives the parts, some of which wait for each other
    Handle<Theme> _theme;
    Handle<GameScene> _scene;
    Handle<HeaderWidget> _header;
    Handle<ThemeFooter> _footer;
    Handle<ThemeLoadingView> _loadingView;

    std::map<Lock, bool> _locks{{ENTER_CMD, true}, {LOAD_RES, true}, {LOADING, true}};
    bool _isBegCheckEnterTheme = false, _isEnteredInboxFs = false;
    double _waited = 0;
    int _retries = 0;

    /// Left unfinished on the last visit; a key that is there waits for its turn.
    Value enterThemeDealList, enterThemeCopyDealList;

    bool _canRequestStatus = false;
    std::map<std::string_view, int64_t> _answeredUpTo;  ///< time stamps of requests, by command
    Value _canReqADFeature;
    bool _isDealADFeature = false;

    SlotRound _round;
    BetControl _bets{_theme, _footer, _header};
    SlotBoard _board;
    SlotFreeGames _freeGames{*this, _theme, _footer, _round, _bets, _board};
    SlotLevelUp _levelUp{*this, _theme, _header, _bets};
    SlotRating _rating{_footer};
    SlotGreeting _greeting{*this, _theme, _footer};
    SlotSpinButton _spinButton{*this, _theme, _footer};
    SlotSpin _spin{*this, _theme, _header, _footer};
    SlotReels _reels{*this, _theme, _footer};
    SlotResult _result{*this, _theme, _footer};
    SlotWins _wins{*this, _theme, _footer};
    SlotSpinEnd _spinEnd{*this, _theme, _footer};
};

/// Of the slot that is played, or nullptr.
ThemeControl* themeCtl();

}
