#pragma once
// One slot machine, as its controller sees it: what every slot must do is pure virtual, everything else may be left
// out. SlotMachine (src/Hosts/Theme/View/SlotMachine.h) does what all slots have in common; a slot derives from
// that.
//
// A `next` or `onEnd` that a hook gets is called once, when what it shows is over: the slot waits for it. A hook that a
// slot leaves out hands on at once.

#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "src/Hosts/Theme/ReelBoard.h"
#include "src/Hosts/Theme/ThemePackage.h"
#include "src/Hosts/Theme/ThemeSounds.h"

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

namespace ravo {

class ThemeControl;
class ThemeLoadingView;

using Symbols = std::vector<int>;  ///< of one reel, from the top down

/// Of a record's "item_list": a list for each column.
inline std::vector<Symbols> readBoard(const Value& item_list) {
    std::vector<Symbols> board;
    for (const Value& column : item_list.items()) {
        Symbols& symbols = board.emplace_back();
        for (const Value& symbol : column.items()) symbols.push_back(static_cast<int>(symbol.asInt()));
    }
    return board;
}

/// While some are left, the way to the lobby is closed: no server may give more.
constexpr int kMostFreeGames = 500;
/// Below zero: they are over.
inline int freeGamesIn(const Value& count) {
    return static_cast<int>(std::clamp<int64_t>(count.asInt(), -1, kMostFreeGames));
}

/// A win on one payline, as the server told it.
struct WinLine {
    int line = 0, count = 0, symbol = 0;
    Value reverse;  ///< counted from the right
};

class Theme : public Node {
public:
    // --- What the slot is. Known once onInitConfig has run.
    int themeid = 0;  ///< of this room; 0 once the player has left
    int themeResourceId = 0;
    bool isPortrait = false;  ///< drawn upright; in a desktop window it stays landscape
    double baseBet = 0;
    struct SpinTimes {
        double base = 0;       ///< shortest time from the start of a spin to its stop
        double spinMinCD = 0;  ///< until the player may stop it
    } spinTimeConfig;
    double ExtraStopCD = 0;  ///< from the beginning of the stop to the stop button, or to an automatic fast stop
    double FirstFreeGameDelay = 0;
    bool canFastStop = true;
    int game_store_version = 1;
    Handle<ThemeControl> ctl;
    Handle<ReelBoard> spinLayer;
    NodeHandle down_node, middle_node;  ///< what holds the reels; scaled to fit between header and footer

    // --- What it is doing
    bool isTurbo = false;
    bool isThemeStoreOpen = false;
    bool showFreeSpinBoard = false;  ///< a bonus that ends keeps bet and lobby button locked
    bool remainPointBet = false;     ///< the same

    virtual ThemePackage& package() = 0;
    virtual ThemeSounds& sounds() = 0;

    // --- Loading, entering, leaving
    virtual void onInitConfig() = 0;  ///< the controller reads the fields above right after it
    virtual Own<ThemeLoadingView> getThemeLoaddinView() = 0;
    virtual std::vector<Symbols> fixEnterBoard() { return {}; }            ///< by column: the board that shows first
    virtual bool canNotShowGame(const Value& /*reply*/) { return false; }  ///< true refuses the entry
    virtual bool hasPremiumSmokingHotEnter() { return false; }
    virtual void refreshSmokingBonusData(const Value& /*reply*/) {}
    virtual Value adjustEnterThemeRet(Value reply) { return reply; }
    virtual void onEnter() = 0;                            ///< builds the board
    virtual void adjustTheme(const Value& reply) = 0;      ///< lays it out as the server says
    virtual void onEnterTheme(Once<> next) = 0;            ///< its entry
    virtual void playWelcomeAnim(Once<> next) { next(); }  ///< on the player's first visit
    virtual void playEnterThemeThings(bool /*firstToday*/) {}
    virtual void showEnterThemeDialogPopup(std::string_view /*key*/) {}
    virtual void setThemeSpecialBtnEnable(bool /*enable*/) {}
    virtual void onExit() = 0;
    virtual void setDownNodeScale(float /*scale*/) {}
    virtual void updateHeaderV2(float /*scale*/) {}
    /// After that many seconds of the slot's own time; at once for 0.
    virtual void laterCallBack(double seconds, Once<> call) = 0;
    virtual void lockLobbyBtn() = 0;
    virtual void unlockLobbyBtn() = 0;
    virtual void showActivitysNode() {}
    virtual void hideActivitysNode() {}

    // --- What the player left unfinished
    virtual void setFreeGameRecoverState(const Value& /*free_game*/) {}
    virtual void enterThemeByBonus(Value& /*bonus_game*/, Once<> next) { next(); }
    virtual void enterThemeByFreePickGame(const Value& /*pick*/, const Value& /*free_game*/) {}
    virtual void enterThemeByFirstFreeSpin(Value& /*result*/, const Value& /*first_free_game*/, Once<> next) { next(); }
    virtual void setDealFreeCollectState() {}
    virtual void resetPointBet() {}

    // --- A spin
    virtual void spinControl(Once<> start, std::string_view /*status*/) { start(); }  ///< `start` when it may begin
    virtual void dealSpinSendData(Value& /*request*/) {}
    virtual void onSpinStart() {}
    virtual void spinBoard(bool respin) = 0;              ///< the reels begin to turn
    virtual void startCalculateRequestTime(bool on) = 0;  ///< waits 25 s for the reply, not counting a lost line
    /// The reply is there; `stop` when the reels may begin to stop.
    virtual void stopControl(const Value& result, Once<> stop) = 0;
    virtual bool checkCanSetStopBtn(const Value& /*result*/) { return canFastStop; }
    virtual void onSpinStop(Value& /*result*/) {}  ///< looks at what comes; may add steps of its own
    virtual void adjustThemeReels(Value& /*result*/) {}
    virtual void adjustRecData(Value& /*result*/) {}
    virtual void genSpecials() {}  ///< leaves its record in the controller's `specials`
    virtual void genSpecialSymbolState(const Value& /*result*/) {}
    /// Brings the reels to rest on the result; `stopped` when the last one lies still.
    virtual void stopBoard(const Value& result, Once<> stopped, double secondsSinceRequest) = 0;
    virtual void fastStopBoard() = 0;  ///< may come before stopBoard: then that stops at once
    virtual void onAllReelStop() {}
    virtual void onRespinStart() {}
    virtual void onRespinStop(Value& /*result*/) {}
    virtual void cleanStatus(bool /*restoring*/ = false) {}  ///< the marks of the last spin
    virtual void finshSpin() {}
    virtual bool checkInFeature() { return false; }  ///< true: no auto play now
    virtual void refreshNotEnoughMoney() {}
    virtual std::optional<double> dealDelayBeforeFreeSpin() { return {}; }  ///< seconds
    /// True: this slot ends the spin itself, and calls the controller's dealStateWithFinishSpinCopy later.
    virtual bool dealStateWithFinishSpinSpecial(bool /*isCollectFreeSpin*/) { return false; }
    virtual bool inReelSpinForAD() { return false; }

    // --- Steps of the result. Each takes its key off the result before it hands on.
    /// What only the slot knows. False: it has no such step, and its key stays as it is.
    virtual bool theme_deal_data(Value& /*result*/, Once<>& /*next*/) { return false; }
    virtual bool theme_deal_show(Value& /*result*/, Once<>& /*next*/) { return false; }
    virtual bool theme_respin(Value& /*result*/, Once<>& /*next*/) { return false; }
    virtual bool after_win_show(Value& /*result*/, Once<>& /*next*/) { return false; }
    virtual void syncJackpotData(const Value& /*data*/, Once<> next) { next(); }
    virtual void onThemeInfo(Value& /*result*/, Once<> next) { next(); }
    virtual void onJackpotWin(Value& /*result*/, Once<> next) { next(); }
    virtual void beforeWinShow(Value& /*result*/, Once<> next) { next(); }
    virtual void playJackpotGame(const Value& /*data*/, Once<> next) { next(); }
    virtual void enterSpinWheel(Value& /*result*/, const Value& /*data*/, Once<> next) { next(); }
    virtual void enterPickGame(Value& /*result*/, const Value& /*data*/, Once<> next, bool /*resumed*/) { next(); }
    virtual void showFinishActions() {}
    virtual bool noFeatureLeft() { return true; }  ///< of its own
    virtual bool canShowJackpotNotification() { return true; }

    // --- Wins
    /// Shows the winning ways or lines in turn, until stopDrawAnimate. Answers the seconds before the meter may roll.
    virtual double drawWaysThemeAnimate(const Value& win_ways, const Value& result, const Value& specials) = 0;
    virtual double drawLinesThemeAnimate(const std::vector<WinLine>& lines, const Value& result,
                                         const Value& specials) = 0;
    virtual void stopDrawAnimate() = 0;
    virtual void clearAnimate() = 0;
    virtual double actionBeforeRollUp(const Value& /*result*/) { return 0; }  ///< seconds
    virtual std::optional<double> getRollUpBet(const Value& /*result*/) { return {}; }
    virtual void rollOverFunc(double /*totalWin*/) {}
    virtual double onSpecialWin(const Value& /*kind*/) { return 0; }  ///< seconds
    /// Its own show for a result's "win_type". False: it has none.
    virtual bool playWinType(const Value& /*win_type*/, Once<>& /*next*/) { return false; }

    // --- Free games
    struct FreeSpinDialog {
        int count = 0;                ///< free games that this result brings
        Once<> enter_event;           ///< it shows
        Once<> click_event;           ///< the player goes on, or his time is up
        Once<> end_event;             ///< it has closed
        Value theme_info, free_game;  ///< of the result, when there are more of them
    };
    struct CollectDialog {
        double coins = 0;
        int sum_count = 0;
        Once<> enter_event, click_event;
        Once<> changeLayer_event;  ///< the scene behind it turns back into the base game now
        Once<> end_event;
    };
    virtual double playFreeSpinItemAnimation(const Value& /*specials*/, bool /*more*/) { return 0; }  ///< seconds
    virtual void adjustFreeSpinMoreData(FreeSpinDialog& /*dialog*/) {}
    virtual void playStartFreeSpinDialog(FreeSpinDialog dialog) = 0;
    virtual void playMoreFreeSpinDialog(FreeSpinDialog dialog) = 0;
    virtual void playCollectFreeSpinDialog(CollectDialog dialog) = 0;
    virtual void freeStartClicked(Once<> next, bool /*more*/) { next(); }  ///< its way into the free games
    virtual void enterFreeSpin(bool isResume) = 0;
    virtual void showFreeSpinNode(int left, int total, bool noBoardSaved = false) = 0;
    virtual void updatedFreeSpinCount(int left, int total) = 0;
    virtual void hideFreeSpinNode() = 0;
    virtual std::vector<Symbols> getItemListForFreeSpin() = 0;  ///< the board to come back to
    virtual Value getFreeRetForFreeSpin() = 0;                  ///< its result
    virtual void collectFreeRollEnd() {}
    virtual void playBackBaseGameSpecialAnimation(const Value& /*specials*/) {}

    // --- Bonus games
    virtual double playBonusAnimate(const Value& /*bonus_game*/) { return 0; }  ///< of its symbols; seconds
    /// The name of its bonus game's class; empty: what registered for its id.
    virtual std::string getBonusClass() const { return {}; }
    virtual void saveBonusCheckData(const Value& bonus_game) = 0;
    virtual void cleanBonusSaveData() = 0;
    virtual void overBonusByEndGame(const Value& /*bonus_game*/) {}
    virtual void playBonusItemAnimate(const std::vector<Symbols>& /*board*/) {}
    virtual bool hasBetCompensateDialog() const { return false; }
    virtual void playBetCompensateDialog(Value& /*result*/, Once<> next) { next(); }
    virtual void finishCompensateDialog() {}

    // --- Symbols
    virtual Symbols getFrames(int column) = 0;                 ///< some to roll by where there are no strips
    virtual std::vector<Symbols> getMainReel() { return {}; }  ///< its own strips; none: the server's
    virtual std::vector<Symbols> getFreeReel() { return {}; }
    virtual std::vector<Symbols> getBonusReel() { return {}; }
    virtual int getReelRandomIndex(int column, const Symbols& strip, bool singleReel) = 0;  ///< from 1
    virtual void updateCellSprite(ReelCell& cell, int symbol, int column, bool isGetResult, bool isReset) = 0;
    virtual std::optional<int> getUpdateKeyWithIndex(int /*column*/, int /*symbol*/) { return {}; }
    virtual void updateCellOtherAssets(ReelCell& /*cell*/, const Value& /*key*/, int /*column*/) {}
    virtual void refreshColCellsZOrder(int /*column*/) {}
    virtual void refreshSpecialItemList(const std::vector<Symbols>& /*board*/) {}
    virtual void getDrawThemeAnimateSpecialData(Value& /*result*/, const std::vector<Symbols>& /*board*/) {}

    // --- Bets, jackpots
    virtual void changeBet(double /*bet*/) {}  ///< the player chose another one
    virtual void dealAboutBetChange(double /*bet*/, bool /*isPointBet*/) {}
    virtual void updateJackpotByBet(double /*bet*/) {}
    virtual std::optional<double> getJackpotResetData(std::string_view /*level*/) { return {}; }

    // --- Replies to what the slot asked for, and other features that are played in it
    virtual void overBuySpecialItem(const Value& /*reply*/) {}
    virtual void getThemeSelectSpecial(const Value& /*reply*/) {}
    virtual void showThemeTourInfo(const Value& /*reply*/) {}
    virtual void clearChooseBouns() {}
    virtual void clearNeedCollectCoinsBonus() {}
    virtual void continueNextBouns(const Value& /*data*/) {}
    virtual void onGetCollectCoinsReceiveData(const Value& /*info*/) {}
    virtual void setSmokingHotPromotion(const Value& /*record*/) {}
    virtual void clearPickData() {}
    virtual void clearFreeData() {}
    virtual void collectSpeicalGame() {}
    virtual bool canTriggerADFeatureSpecial() { return true; }
    /// Plays a game that a watched video brought. False: it has none.
    virtual bool playADSendFeatureTheme(const Value& /*reply*/) { return false; }
    /// Played in a room with others: after a reconnect it asks for the room again, and no request is sent twice.
    virtual bool isInSocialTheme() const { return false; }
    virtual void setRequestRoomInfoEnable(bool /*on*/) {}
    virtual Value getReconnectExtraData() const { return {}; }  ///< {theme_room_id, theme_seat_id, in_deda_ve}
    virtual Value getBadgeTaskConfig() const { return {}; }
    virtual std::optional<Vec2> getActivesNodeBasePos() const { return {}; }
    virtual bool needHideAdvertiseIcon() const { return false; }  ///< no video is offered beside the reels
};

}
