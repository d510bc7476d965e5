#pragma once
// The game that goes on in a slot: the way in, each spin from the bet to the last coin, free games, bonus games, and
// the way out. The slot machine itself is a Theme; the server decides what comes.
//
// What has a state of its own is a part of it, and can be read alone:
//
//   if (ThemeControl* slot = themeCtl()) slot->bets().getCurBet();

#include "src/Common/HeaderWidget.h"
#include "src/Common/ThemePause.h"
#include "src/Hosts/ActivityTheme/SidebarSlot.h"
#include "src/Hosts/Theme/SlotFreeGames.h"
#include "src/Hosts/Theme/SlotGreeting.h"
#include "src/Hosts/Theme/SlotLevelUp.h"
#include "src/Hosts/Theme/ThemeLoadingView.h"
#include "src/Hosts/Theme/ThemeState.h"

#include <map>
#include <string_view>

namespace ravo {

class GameScene;

class ThemeControl : public SidebarSlot, public PausableTheme, public ThemeState {
public:
    ThemeControl(Theme& theme, GameScene& scene);
    ~ThemeControl() override;

    // --- Its parts -------------------------------------------------------------------------------------------------
    BetControl& bets() { return _bets; }
    const BetControl& bets() const { return _bets; }
    SlotBoard& board() { return _board; }
    SlotFreeGames& freeGames() { return _freeGames; }
    SlotLevelUp& levelUp() { return _levelUp; }
    SlotGreeting& greeting() { return _greeting; }

    // --- Who belongs to it ------------------------------------------------------------------------------------------
    Theme* getCurTheme() const { return _theme.get(); }
    Node* curScene() override;       ///< each delayed step runs on it, and ends with it
    bool isPaused() const override;  ///< with the scene: the waits of steps(this) stand still too
    HeaderWidget* getHeader() const { return _header.get(); }
    ThemeFooter* getFooter() const { return _footer.get(); }
    void setHeader(HeaderWidget* header) { _header = header; }
    void setFooter(ThemeFooter* footer) { _footer = footer; }
    int getThemeId() const override;  ///< of this room; 0 when the player has left
    int getThemeResourceId() const;
    std::optional<double> getJackpotResetData(std::string_view level) override;

    // --- Loading. The player comes in when the server has answered, the pictures are there, and the view has shown its
    // progress; or, with the pictures there, after ten seconds.
    enum Lock { ENTER_CMD, LOAD_RES, LOADING };
    void onLoading(Once<> next);
    void onEnter(const Value& reply);     ///< of "enter_theme"
    void onExit();                        ///< back to the lobby
    void giveUpLoading(const char* why);  ///< tells the player, who is back in the lobby
    void reset();
    double getDownloadResourcesRatio() const;
    void setLoadingFinish() { _locks[LOADING] = false; }
    void showLoadingView();
    double hideLoadingView();  ///< the seconds until it has gone
    void setBackLobbyBtnState(bool enabled, bool hidden);
    const std::map<Lock, bool>& getlockTagList() const { return _locks; }
    bool isFinishTryingEnter() const override { return _greeting.isFinishTryingEnter(); }

    // --- The spin button ------------------------------------------------------------------------------------------
    /// The one way to a new spin: for the button, auto spin, free games.
    void toSpin(std::string_view status = {});
    bool touchSpinCheckDealAutoSpin();  ///< the touch ended auto spin, and is used up
    void touchSpinBtnBegan();
    void touchSpinBtnEnded();
    void touchSpinBtnCanceled();
    void enableAuto(bool enable);
    bool isAutoSpin() const { return autoSpin; }
    bool isAutoSpinFast() const { return autoSpinFast || autoSpinClickFastStop; }
    void setAutoSpinClickFastStop(bool state) { autoSpinClickFastStop = state; }
    void setAutoSpinCount(std::optional<int> count);
    void setAutoSpinEndless();  ///< fast, until it is turned off
    void addAutoSpinCount(int more);
    bool needAutoSpinFaster(bool forStop = false) const;  ///< stops, or rolls up, by itself and quickly
    void setFooterStopBtn();
    void updateFooterCoin();

    // --- From the bet to the last reel ----------------------------------------------------------------------------
    void spin();
    bool removeBetCoins();  ///< false: he can't pay, and has been told
    void resetStatesBySpin() { autoSpinClickFastStop = false; }
    void fastStop();
    /// The next stop of the board calls this before the steps begin.
    void setStopEndFunc(Function<void(Once<> next)> call) { _stopEndFunc = std::move(call); }
    /// Turns the same board once more inside one result. `next` is the turn of the step that asks for it: the steps go
    /// on with it when the reels have stopped, and `stopEnd` has let them.
    void respin(Once<> next, double canStopDelay = 1, Function<void(Once<> next)> stopEnd = {});
    void fastStopRespin();
    void onRespinOver();

    // --- The steps of a result ------------------------------------------------------------------------------------
    void addTimeLockWithDelay(double seconds);  ///< they don't begin before that
    void stopControlDelay();
    bool noFeatureLeft() const;  ///< nothing more will be won with this bet
    bool inSpinOrFeature() const { return spin_processing || !noFeatureLeft(); }
    bool isBusy() const override { return inSpinOrFeature() || isProcessing; }
    bool inSpinProcessing() const { return spin_processing; }
    void changeSpinOrFeatureState(bool state);
    bool isSpinOrFeatureState() const override { return spinOrFeatureState; }
    void spin_wheel(Value& result, Once<> next);
    void playBonusGame(const Value& data, Once<> next);
    void playJackpotGame(const Value& data, Once<> next);
    void handle_SpecialWin(Value& result, Once<> next);
    void dealStateWithFinishSpinCopy(bool isCollectFreeSpin);  ///< for a slot that ends its spins itself
    void changeScreenAwakeState(bool keepOn);

    // --- Wins -----------------------------------------------------------------------------------------------------
    enum class RollUp { Normal, Auto };
    /// Books a win, rolls the meter, and gives it to the player when nothing more can follow.
    void startRollup(double winCoins, Once<> next, std::optional<double> bet = {}, RollUp speed = RollUp::Normal);
    void setWinCoins_noHandle(double winCoins);  ///< books it only
    void addCoinsToHeader();                     ///< what he has not been given yet of totalWin
    void setTotalWin(double coins = 0, bool isAdd = false);

    // --- Around a spin -----------------------------------------------------------------------------------------------
    void enterBaseGameStage() { stageName = Stage::BaseGame; }
    void free_random_pick(Value& result, Once<> next, bool tryResume = false);
    void setSpinEndCallback(Once<> call) { _spinEndCallback = std::move(call); }  ///< at the end of the next spin
    void playRateUs(const Value& rate_us = {});
    void setPopRateUsType(int type) { popRateUsType = type; }
    std::optional<int> getPopRateUsType() const { return popRateUsType; }

    Value getRetMatrix() const { return rets["item_list"]; }
    Value getWinPosList() const;

    // --- Commands -------------------------------------------------------------------------------------------------
    void initPotpCmd();
    void unregisterPotpCmds();
    void oncmd(std::string_view cmd, const Value& reply);
    void setRequestStatus(bool on) { _canRequestStatus = on; }  ///< replies are taken
    bool getRequestStatus() const { return _canRequestStatus; }
    int64_t getBatchSpinTime() const { return _batchSpinTime; }  ///< seconds, device clock; -1 before the first
    void collectCoins(int type, Value fields = Value::map());
    void themeBuySpecial(Value fields = Value::map());
    void themeSelectSpecial(Value fields = Value::map());
    void themeStorePurchase(Value fields = Value::map());
    void themeStoreCollect(int type, Value fields = Value::map());
    void out_of_coins();
    void out_of_spins();
    void onEnterBackground();
    void onEnterForeground();
    void open_old_bonus_game(const Value& bonusData, Once<> next);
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
    bool getHighRoom() const;
    std::optional<double> getPayMulti() const;
    bool getIsPortrait() const;
    int getUserLevel() const;
    bool isUserGuideExp() const;
    bool isMasterTheme(int themeId) const override;
    bool isQuestTheme() const;
    bool isInSocialTheme() const;
    void setRequestRoomInfoEnable(bool on);
    Value getReconnectExtraData() const;
    bool isEnterThemeIgnoreWelcome() const;
    bool checkIsPreUnlockTheme() const;
    Value getBadgeTaskConfig() const;
    std::optional<Vec2> getActivesNodeBasePos() const override;
    bool needHideAdvertiseIcon() const override;
    Value getPreLoadFilesTimeList() const;
    int getPreLoadFileCount() const;
    void setFooterEnable(bool on, const Value& data = {});
    void setHeaderEnable(bool on, const Value& data = {});
    void setHeaderEnableByPart(bool on);
    void setFooterBtnsEnable(bool enable);  ///< spin and the others
    void lockThemeFooter();                 ///< the others
    void unlockThemeFooter();
    void setThemeFooterFlag(bool on);
    void hideLoungePointsTip();
    // Gold spins: paid with tokens, at one bet.
    bool getVideRudiStatus() const;
    bool isVideRudiTokenAvailable() const;
    int getVideRudiToken() const;
    double getSuperBet() const;
    void setVideRudiHideGameRuleList();

private:
    // Every row of the table of steps is one of these; SpinSteps.cpp holds it.
    using Step = void (ThemeControl::*)(Value& result, Once<> next);
    struct StepRow;
    static const StepRow kSteps[];
    template <auto part, auto step>
    void stepOf(Value& result, Once<> next) {
        (this->*part.*step)(result, std::move(next));
    }

    // ThemeLoading.cpp, ThemeResume.cpp
    void begCheckEnterTheme(const Value& reply);
    void pollEntry(const Value& reply);
    void onEnterTheme(Value reply);
    bool hurryEntry();
    void showEntry();
    void openAutoSpinChoice();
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
    void saveThemeInfo(int themeId);

    // SpinRequest.cpp, ReelStop.cpp
    bool payForSpin();
    void checkCoinDrift();
    void releaseRefusedSpin();
    void cleanStatusWithSpin();
    void requestSpin();
    void dealRequestSpinResult(const Value& reply);
    void failSpin(std::string_view why);
    void stopWhenPopupsAreDone();
    void normalStop();
    void stop(double interval);  ///< seconds since the request
    void onStop_at_firstTime(Value& result);
    void stopReels(double interval);
    void boardStopped();
    void stopRespin();

    // SpinSteps.cpp
    /// Runs the steps that are left. Each hands on once, and only in the spin that it belongs to.
    void handleResult();
    bool runNextStep();  ///< false: none is left
    Once<> handOn(std::string_view step);
    void jackpot_sync_data(Value& result, Once<> next);
    void control_add_delay(Value& result, Once<> next);
    void handle_themeinfo(Value& result, Once<> next);
    void jackpot_win(Value& result, Once<> next);
    void before_win_show(Value& result, Once<> next);
    void jackpot_game(Value& result, Once<> next);
    void wheelStep(Value& result, Once<> next) { spin_wheel(result, std::move(next)); }
    void bonus_game(Value& result, Once<> next);
    void pickStep(Value& result, Once<> next) { free_random_pick(result, std::move(next)); }
    void finshSpin();
    void freeGamesCollected();
    void releaseLobby();
    void dealStateWithFinishSpin(bool isCollectFreeSpin);

    // SpinWins.cpp
    void rollUpAfter(double seconds, double winCoins, Once<> next);
    void setWinCoins(Value& result, Once<> next);
    void setFeatureWinCoins(Value& result, Once<> next);
    void play_n_of_a_kind(Value& result, Once<> next);
    void play_win_effect(Value& result, Once<> next);

    // SpinEnd.cpp
    void booster_tips(Value& result, Once<> next);
    void system_popup(Value& result, Once<> next);
    void finish_actions(Value& result, Once<> next);
    void spin_end();
    void showOutOfCoins();  ///< the offers when the next bet can't be paid

    void compensateReward(Value& result, Once<> next);

    // ThemeCommands.cpp, AdFeature.cpp
    void voidReplies(std::string_view cmd);  ///< to what was asked before now
    void onBatchSpin(const Value& reply);
    void onCollectCoins(const Value& reply);
    void showStoreBuyDialog(const Value& reply);
    void playADSendFeature(const Value& reply);
    void endADPause(bool plays);

    Handle<Theme> _theme;
    Handle<GameScene> _scene;
    Handle<HeaderWidget> _header;
    Handle<ThemeFooter> _footer;
    Handle<ThemeLoadingView> _loadingView;

    std::map<Lock, bool> _locks{{ENTER_CMD, true}, {LOAD_RES, true}, {LOADING, true}};
    bool _isBegCheckEnterTheme = false, _isEnteredInboxFs = false;
    double _waited = 0;
    int _retries = 0;

    uint64_t _turn = 0;                        ///< raised by every spin and every result: older hand-ons are void
    bool _running = false, _handedOn = false;  ///< the loop of handleResult
    Scheduler::Id _stepsDelay = 0;
    Function<void(Once<> next)> _stopEndFunc, _respinStopEndFunc;
    Once<> _respinNext, _spinEndCallback;
    bool _respinStopTag = false;
    uint64_t _respins = 0;
    double _stake = 0;  ///< what the running spin has cost
    bool _needRecord = true;
    int _errorCount = 0;

    bool _touchSpinTag = false, _longPress = false;
    int _autoSpinCache = 0;

    bool _canRequestStatus = false;
    std::map<std::string_view, int64_t> _answeredUpTo;  ///< time stamps of requests, by command
    int64_t _batchSpinTime = -1;
    Value _canReqADFeature;
    bool _isDealADFeature = false;

    BetControl _bets{_theme, _footer, _header};
    SlotBoard _board;
    SlotFreeGames _freeGames{*this, _theme, _footer, *this, _bets, _board};
    SlotLevelUp _levelUp{*this, _theme, _header, _bets};
    SlotGreeting _greeting{*this, _theme, _footer};
};

/// Of the slot that is played, or nullptr.
ThemeControl* themeCtl();

}
