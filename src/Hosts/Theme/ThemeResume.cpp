// The server's answer becomes a slot to play, and what the player left unfinished goes on: one thing at a time, in a
// fixed order, each handing back when it is done.

#include "engine/base/Log.h"
#include "engine/base/Steps.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Absent/VideRudiController.h"
#include "src/Common/ServerClock.h"
#include "src/Common/libMM.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Network/Protocols.h"

namespace ravo {

namespace {

/// Free games from the inbox, for this slot, take the place of what the reply says.
bool takeInboxFreeSpins(Value& reply, int themeId) {
    // Both must fit, the count and the slot. Otherwise the reply stays untouched and the player's
    // own unfinished games stand.
    if (!reply.has("inbox_fs_count") || reply["inbox_fs_theme"].asInt() != themeId) return false;
    // What the reply says of a bonus game and of normal free spins goes first, so that only the
    // inbox games are left to be read.
    reply.erase("bonus_game_id");
    reply.erase("free_normal_spins");
    reply.set("free_spins", reply["inbox_fs_count"])
        .set("free_spin_bet", reply["inbox_fs_bet"])
        .set("free_spin_total", reply["inbox_fs_total"]);
    return true;
}

// Builds the list that dealEnterProcessAndEnterTheme() works off. A key is there only if the reply
// has its field, so the presence of a key means that something waits.
Value unfinished(const Value& reply, bool canCompensate) {
    Value list = Value::map();
    const auto take = [&](const char* key, const char* field) {
        if (reply.has(field)) list.set(key, reply[field]);
    };
    if (canCompensate) take("bet_compensate", "bet_reward");
    take("bonus_game", "bonus_game");
    // A pick game is resumed only together with the free game that it belongs to.
    if (reply.has("free_game")) take("free_pick_game", "free_pick_game");
    // Kept under a second key because "free_game" is dealt with first and erased, while the pick
    // game still needs its record afterwards.
    if (list.has("free_pick_game")) take("free_game_for_pick", "free_game");
    take("first_free_game", "first_free_game");
    take("free_game", "free_game");
    if (list.has("free_game")) {
        // With 3 left the games are played on; with 0 only their collect is due. Below 0 neither
        // key is set, and dealFreeGameData() settles the win at once.
        const int left = freeGamesIn(reply["free_game"]["free_spins"]);
        if (left > 0) list.set("spin_free_game", true);
        if (left == 0) list.set("collet_free_game", true);
    }
    take("has_ad_feature", "has_ad_feature");
    return list;
}

}

// Takes the reply as its own copy, since the slot's adjustments and the inbox games change it.
void ThemeControl::onEnterTheme(Value reply) {
    const int themeId = getThemeId();
    constexpr size_t kLongestStrip = 1000;
    // Comes before everything that reads the reply: the bets, the reels and the unfinished list
    // all have to see the adjusted one.
    reply = _theme->adjustEnterThemeRet(withShortLists(reply, kLongestStrip));
    // The inbox fields replace the others before the systems and the bets get the reply. The flag
    // also lets begCheckEnterTheme() accept another reply later.
    _isEnteredInboxFs = takeInboxFreeSpins(reply, themeId);
    if (reply.has("coins")) app().settings().setReal("themeid", themeId);
    StoreControl::getInstance().setCashbackData(reply["cashback"]);
    _bets.setPayoutInfoData(reply["payout_bet_info"]);
    systems().oncmd(ENTER_THEME, reply);

    _bets.initBetControl(reply);
    if (reply.has("theme_reels")) {
        _board.strips().setThemeReels(reply["theme_reels"]);
        _board.resetCurrentReels(_freeGames.left() > 0);
    }
    _theme->onEnter();
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::INIT_THEME_OVER, Value::map());
    dealADFeatureResumeRet(reply);
    _theme->adjustTheme(reply);
    systems().adjustScreen(themeId);

    // Stays locked while unfinished games are taken up; dealEnterProcessAndEnterTheme() unlocks it
    // when it finds nothing more to start.
    lockThemeFooter();
    if (_footer) _footer->setLabelDescription("notFS_notWin");
    // The first list loses a key with each thing that is resumed. The copy stays whole, so that
    // dealCompensateCoins() can still tell what there was at the start.
    enterThemeDealList = enterThemeCopyDealList = unfinished(reply, _theme->hasBetCompensateDialog());
    // The seconds it returns are waited for below, so that showEntry() does not start under the
    // cover.
    const double covered = hideLoadingView();
    _board.adjustHeaderV2();
    if (themeId)
        libMM::setIntegerForKey(fmt::format("playing_theme_time_{}", themeId),
                                static_cast<int64_t>(getServerTime() / 1000));

    // One second after showEntry() the header, which it locked, is released. The system's greeting
    // is pushed only if no enter dialog is shown.
    steps(this, "slot entry").wait(covered).then([this] { showEntry(); }).wait(1).then([this] {
        if (_header) _header->lockHeaderButtons(false);
        if (!_greeting.checkIsShowEnterDialog()) _greeting.pushSystemEnterTheme();
    });
}

/// The loading view has gone.
void ThemeControl::showEntry() {
    _bets.refreshCurBet();
    // The slot plays its own entry first; its callback then starts on the unfinished list.
    _theme->onEnterTheme({this, [this] { dealEnterProcessAndEnterTheme(); }, "slot's entry"});
    if (_header) _header->lockHeaderButtons(true);
    const VideRudiController& goldSpins = VideRudiController::getInstance();
    // After refreshCurBet(), so that the bet of the gold spins is the one that stands.
    if (goldSpins.isInVideRudiTheme()) _bets.setCurBet(goldSpins.getSuperBet());
    // A player with something unfinished gets no greeting here: his game goes on instead.
    if (noFeatureLeft() && !isSpinOrFeatureState()) _greeting.afterLoadingHide(isMasterTheme(getThemeId()));
    UserGuideControl::getInstance().showFirstNserUserBGuide();
}

// Starts the first thing on the list, in the order of these tests, and leaves. Each handler erases
// its key and leads back here when it is done; a key left in place would be resumed again without
// end. With a bonus game and 3 free games left the order is free_game, bonus_game, spin_free_game,
// and then the end of the list.
void ThemeControl::dealEnterProcessAndEnterTheme() {
    _round.changeSpinOrFeatureState(true);
    Value& list = enterThemeDealList;
    // The free game's scene stands before anything that is played in it.
    if (list.has("free_game")) return dealFreeGameData(list["free_game"]);
    if (list.has("bonus_game")) return dealBonusGameData(list["bonus_game"]);
    if (list.has("free_pick_game")) return dealFreePickGameData(list["free_pick_game"], list["free_game_for_pick"]);
    if (list.has("bet_compensate")) return dealCompensateData(list["bet_compensate"]);
    if (list.has("first_free_game")) return dealFirstFreeSpinData(list["first_free_game"]);
    if (list.has("spin_free_game")) return dealFreeSpinData();
    if (list.has("collet_free_game")) return dealFreeCollectData();
    if (list.has("has_ad_feature")) return dealADFeatureData();
    // The base game comes back only when nothing is pending. This ends the state that the first
    // line has set.
    if (noFeatureLeft()) {
        _round.enterBaseGameStage();
        _round.changeSpinOrFeatureState(false);
    }
    unlockThemeFooter();
}

// Taken by value, because the record is erased from the list while it is still in use.
void ThemeControl::dealFreeGameData(Value free_game) {
    // A win that is already counted is not overwritten by the recorded one.
    if (!_round.totalWin()) _round.setTotalWin(free_game["total_win"].asNumber());
    _wins.updateFooterCoin();
    _theme->setFreeGameRecoverState(free_game);
    const int left = freeGamesIn(free_game["free_spins"]);
    const Value& bet = free_game["bet"];
    // The recorded bet is set only for the time of the collect and taken off again, so that the
    // player goes on with his own. The key must go before the list is taken up again.
    if (left < 0) {  // over: only its win is still to be had
        if (bet) _bets.setPointBet(bet.asNumber());
        collectCoins(0);
        enterThemeDealList.erase("free_game");
        _wins.addCoinsToHeader();
        _bets.removePointBet();
        return dealEnterProcessAndEnterTheme();
    }
    _freeGames.resume(free_game);
    // With none left there is no spin to start; the collect follows later from its own key.
    if (left == 0) lockThemeFooter();
    if (bet) _bets.setPointBet(bet.asNumber());
    _theme->resetPointBet();
    // Only the scene and the counts are restored by now. The playing comes with "spin_free_game",
    // after a bonus or pick game that was also left open.
    enterThemeDealList.erase("free_game");
    dealEnterProcessAndEnterTheme();
}

void ThemeControl::dealBonusGameData(Value bonus_game) {
    _round.enter(Stage::BonusGame);
    if (bonus_game.has("bet")) _bets.setPointBet(bonus_game["bet"].asNumber());
    // Written back, so that the slot finds a number there in any case.
    bonus_game.set("base_win", bonus_game["base_win"].asNumber());
    _round.setTotalWin(bonus_game["base_win"].asNumber(), true);
    _wins.updateFooterCoin();
    // The free games were resumed before this, so their win has to take in the total that was just
    // set.
    if (_freeGames.isInFG()) _freeGames.syncWin();
    // From here on the record lives in _result.rets; bonus_game is moved from and must not be read
    // again.
    _result.rets = std::move(bonus_game);
    lockThemeFooter();
    enterThemeDealList.erase("bonus_game");
    _theme->enterThemeByBonus(_result.rets, {this,
                                             [this] {
                                                 endResumedGame();
                                                 // Has to be empty before the list goes on:
                                                 // dealFreeCollectData() takes a result that is still
                                                 // there for a spin under way and would return
                                                 // without collecting.
                                                 _result.rets = {};
                                                 _reels.endRespins();
                                                 dealEnterProcessAndEnterTheme();
                                             },
                                             "resumed bonus game"});
}

void ThemeControl::dealFreePickGameData(Value free_pick_game, const Value& free_game) {
    lockThemeFooter();
    // Must run before the keys are erased, as free_game refers to the entry in the list.
    _theme->enterThemeByFreePickGame(free_pick_game, free_game);
    enterThemeDealList.erase("free_pick_game");
    enterThemeDealList.erase("free_game_for_pick");
    // The step for pick games looks for its record under this key, just as in the result of a
    // spin.
    _result.rets = Value::map({{"free_random_pick", std::move(free_pick_game)}});
    _result.free_random_pick(_result.rets,
                             {this,
                              [this] {
                                  // Emptied before the list goes on, for the same reason as after
                                  // a bonus game.
                                  _result.rets = {};
                                  dealEnterProcessAndEnterTheme();
                              },
                              "resumed pick game"},
                             true);
}

void ThemeControl::dealFirstFreeSpinData(const Value& first_free_game) {
    const Value record = first_free_game;  // it leaves the list below
    if (record.has("bet")) _bets.setPointBet(record["bet"].asNumber());
    if (!_round.totalWin()) _round.setTotalWin(record["total_win"].asNumber());
    _wins.updateFooterCoin();
    // The board from before the free games is kept, so that it can come back after them.
    _board.keepBaseBoard(readBoard(record["item_list"]));
    lockThemeFooter();
    enterThemeDealList.erase("first_free_game");
    // Only made if there is none, so that a result already in work is kept.
    if (!_result.rets) _result.rets = Value::map();
    _theme->enterThemeByFirstFreeSpin(_result.rets, record,
                                      {this,
                                       [this] {
                                           endResumedGame();
                                           dealEnterProcessAndEnterTheme();
                                       },
                                       "resumed first free game"});
}

/// A slot that has no such game leaves its bet locked; and where it was only collected, what the reels had won is due.
void ThemeControl::endResumedGame() {
    // Several resumed games end through here. While another one waits, nothing is paid and the bet
    // stays; the last to end does both.
    if (!noFeatureLeft()) return;
    _round.enterBaseGameStage();
    _wins.addCoinsToHeader();
    if (!_theme->showFreeSpinBoard && !_theme->remainPointBet) _bets.removePointBet();
}

void ThemeControl::dealFreeSpinData() {
    _round.enter(Stage::FreeGame);
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::IS_IN_FREE);
    enterThemeDealList.erase("spin_free_game");
    // Leaves the scene time to settle before the reels turn; slot 101 gets a tenth of a second
    // less.
    _theme->laterCallBack(getThemeId() == 101 ? 1.6 : 1.7, {this,
                                                            [this] {
                                                                // The list goes on without waiting for the spin to
                                                                // end. "collet_free_game" cannot be on it then,
                                                                // because unfinished() sets only one of the two
                                                                // keys.
                                                                _spin.toSpin();
                                                                dealEnterProcessAndEnterTheme();
                                                            },
                                                            "resumed free game"});
}

/// The free games are over: a spin that ends now collects their win, and then the rest of the list goes on.
void ThemeControl::dealFreeCollectData() {
    _round.enter(Stage::FreeGame);
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::IS_IN_FREE);
    lockThemeFooter();
    enterThemeDealList.erase("collet_free_game");
    if (_result.rets) return;  // a spin is under way: its end collects
    _theme->setDealFreeCollectState();
    // An empty map, not an empty Value: a result is there, but it has nothing for the steps to do
    // before the collect.
    _result.rets = Value::map();
    // Has to be set before finshSpin(), whose end it waits for; otherwise the rest of the list
    // would not be taken up.
    _spinEnd.setSpinEndCallback({this, [this] { dealEnterProcessAndEnterTheme(); }, "rest of what was unfinished"});
    _spinEnd.finshSpin();
}

// ---- A compensation that waited ----

void ThemeControl::dealCompensateData(const Value& bet_reward) {
    // Put into the result before the next line erases the key, as bet_reward refers to the entry
    // in the list.
    _result.rets = Value::map({{"bet_reward", bet_reward}});
    enterThemeDealList.erase("bet_compensate");
    // The spin button is locked too, not just the others. Both come back below only if nothing
    // else is waiting.
    setFooterBtnsEnable(false);
    _theme->playBetCompensateDialog(_result.rets, {this,
                                                   [this] {
                                                       // Comes before endResumedGame() and looks at the
                                                       // copy of the list, since the bonus game's own key
                                                       // is gone by now.
                                                       dealCompensateCoins();
                                                       _theme->finishCompensateDialog();
                                                       endResumedGame();
                                                       if (noFeatureLeft()) {
                                                           setFooterBtnsEnable(true);
                                                           _theme->unlockLobbyBtn();
                                                       }
                                                       // Emptied before the list goes on, so that a collect
                                                       // that follows is not taken for part of a running
                                                       // spin.
                                                       _result.rets = {};
                                                       dealEnterProcessAndEnterTheme();
                                                   },
                                                   "compensation"});
}

/// The win of a bonus game that was resumed with it, once a visit. Free games are paid with their own collect.
void ThemeControl::dealCompensateCoins() {
    // The exchange empties the copy, so a second call finds nothing and pays nothing.
    const Value had = std::exchange(enterThemeCopyDealList, {});
    for (const char* free : {"free_game", "first_free_game", "collet_free_game"})
        if (had.has(free)) return;
    // With "bonus_game" and "bet_compensate" on the first list, the bonus win is added here; with
    // the compensation alone, nothing is.
    if (had.has("bonus_game")) _wins.addCoinsToHeader();
}

}
