/*
 * Brings back what a player had left open in a slot. The reply on entering is turned into a list
 * of keys; dealEnterProcessAndEnterTheme takes one key off, starts what belongs to it, and is
 * called again when that is done, until the list is empty. The order is fixed there, not by the
 * reply. Bonus game, pick game and compensation borrow the record of SlotResult while they run and
 * empty it before the list goes on. A second copy of the list stays untouched, so that a
 * compensation can still tell what had been waiting.
 */
#include "src/Hosts/Theme/SlotResume.h"

#include "src/Event/EventCenter.h"
#include "src/Hosts/Theme/BonusNewControl.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/ReplyFields.h"

#include <algorithm>

namespace ravo {

namespace {

// Copies the reply's fields under the list's own keys, and adds flags that the reply doesn't have.
// Compensation is listed only where the theme has a dialog for it.
Value unfinished(const Value& reply, bool canCompensate) {
    Value list = Value::map();
    const auto take = [&](const char* key, const char* field) {
        if (reply.has(field)) list.set(key, reply[field]);
    };
    if (canCompensate) take("bet_compensate", "bet_reward");
    take("bonus_game", "bonus_game");
    if (reply.has("free_game")) take("free_pick_game", "free_pick_game");
    // The pick game needs the free game's data too, but free_game is taken off the list before its
    // turn comes, so it gets an entry of its own.
    if (list.has("free_pick_game")) take("free_game_for_pick", "free_game");
    take("first_free_game", "first_free_game");
    take("free_game", "free_game");
    if (list.has("free_game")) {
        // With 3 games left they are spun on, with 0 their win is collected. A number below 0 sets
        // neither flag: then free_game stands alone, and dealFreeGameData settles it.
        const int left = freeGamesIn(reply["free_game"]["free_spins"]);
        if (left > 0) list.set("spin_free_game", true);
        if (left == 0) list.set("collet_free_game", true);
    }
    take("has_ad_feature", "has_ad_feature");
    return list;
}

}

// Both start out equal; only _left shrinks as things are played.
void SlotResume::begin(const Value& reply) { _left = _had = unfinished(reply, _theme->hasBetCompensateDialog()); }

bool SlotResume::hasFeature() const {
    // free_game is not among them: alone it means games that are over, with nothing more to win.
    constexpr std::string_view kGames[] = {"bonus_game",       "first_free_game", "spin_free_game", "free_pick_game",
                                           "collet_free_game", "bet_compensate",  "has_ad_feature"};
    return std::ranges::any_of(kGames, [this](auto game) { return _left.has(game); });
}

void SlotResume::playFreeGames(const Value& free_game) {
    // Two keys for one game: the first sets up its scene, the second starts the spinning. The flag
    // is set here without a look at how many games are left.
    _left.set("free_game", free_game).set("spin_free_game", true);
    dealEnterProcessAndEnterTheme();
}

void SlotResume::open_old_bonus_game(const Value& bonusData, Once<> next) {
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::ENTER_BONUS_GAME);
    BonusNewControl::create(_slot, std::move(next)).tryResumeBonusGame(bonusData);
}

// Starts one thing per call and leaves the rest to its callback. With free_game, bonus_game and
// spin_free_game waiting, the first call sets up the free games and calls again, the second plays
// the bonus game, the third starts the free spin, and the fourth finds the list empty.
void SlotResume::dealEnterProcessAndEnterTheme() {
    _slot.round().changeSpinOrFeatureState(true);
    const auto waits = [this](const char* key) { return _left.has(key); };
    // The key goes off the list before its game starts; otherwise the callback would find the same
    // thing again.
    const auto next = [this](const char* key) { return take(_left, key); };
    // The free game's scene stands before anything that is played in it.
    if (waits("free_game")) return dealFreeGameData(next("free_game"));
    if (waits("bonus_game")) return dealBonusGameData(next("bonus_game"));
    if (waits("free_pick_game")) return dealFreePickGameData(next("free_pick_game"), next("free_game_for_pick"));
    if (waits("bet_compensate")) return dealCompensateData(next("bet_compensate"));
    if (waits("first_free_game")) return dealFirstFreeSpinData(next("first_free_game"));
    // The flags carry no data, so taking one off is also the test whether it was there.
    if (next("spin_free_game")) return dealFreeSpinData();
    if (next("collet_free_game")) return dealFreeCollectData();
    if (waits("has_ad_feature")) {
        // Taken off before the last game is closed, because hasFeature counts this key for as long
        // as it is in the list.
        const Value granted = next("has_ad_feature");
        endResumedGame();  // the video's games are a bet of their own
        return _slot.videoGame().resume(granted);
    }
    // While some feature is still on, the stage and the played state stay as they are. The footer
    // is unlocked either way.
    if (_slot.noFeatureLeft()) {
        _slot.round().enterBaseGameStage();
        _slot.round().changeSpinOrFeatureState(false);
    }
    _slot.bars().unlockThemeFooter();
}

void SlotResume::dealFreeGameData(const Value& free_game) {
    // A total that is already there is kept: setting it anew would also forget what has been paid
    // of it.
    if (!_slot.round().totalWin()) _slot.round().setTotalWin(free_game["total_win"].asNumber());
    _slot.wins().updateFooterCoin();
    _theme->setFreeGameRecoverState(free_game);
    const int left = freeGamesIn(free_game["free_spins"]);
    const Value& bet = free_game["bet"];
    if (left < 0) {  // over: only its win is still to be had
        // The old bet is set only for the collecting and is removed again once the coins are in
        // the header.
        if (bet) _slot.bets().setPointBet(bet.asNumber());
        _slot.commands().collectCoins(0);
        _slot.wins().addCoinsToHeader();
        _slot.bets().removePointBet();
        return dealEnterProcessAndEnterTheme();
    }
    _slot.freeGames().resume(free_game);
    // With 0 left there is no spin to make; collet_free_game comes later in the list and collects.
    if (left == 0) _slot.bars().lockThemeFooter();
    if (bet) _slot.bets().setPointBet(bet.asNumber());
    _theme->resetPointBet();
    dealEnterProcessAndEnterTheme();
}

void SlotResume::dealBonusGameData(Value bonus_game) {
    _slot.round().enter(Stage::BonusGame);
    if (bonus_game.has("bet")) _slot.bets().setPointBet(bonus_game["bet"].asNumber());
    bonus_game.set("base_win", bonus_game["base_win"].asNumber());
    // Added, not set, because free games were dealt with before and may have brought their total:
    // 500 from them and a base win of 200 make 700.
    _slot.round().setTotalWin(bonus_game["base_win"].asNumber(), true);
    _slot.wins().updateFooterCoin();
    if (_slot.freeGames().isInFG()) _slot.freeGames().syncWin();
    Value& rets = _slot.result().rets;
    rets = std::move(bonus_game);
    _slot.bars().lockThemeFooter();
    _theme->enterThemeByBonus(rets, {this,
                                     [this] {
                                         endResumedGame();
                                         // The record has to be empty before the list goes on:
                                         // dealFreeCollectData takes a record for a spin under way
                                         // and would return without collecting.
                                         _slot.result().rets = {};
                                         _slot.reels().endRespins();
                                         dealEnterProcessAndEnterTheme();
                                     },
                                     "resumed bonus game"});
}

void SlotResume::dealFreePickGameData(Value free_pick_game, const Value& free_game) {
    _slot.bars().lockThemeFooter();
    _theme->enterThemeByFreePickGame(free_pick_game, free_game);
    Value& rets = _slot.result().rets;
    // The data is moved into the record here, so the theme must have seen it before. The record
    // holds just this key, which free_random_pick takes off again.
    rets = Value::map({{"free_random_pick", std::move(free_pick_game)}});
    _slot.result().free_random_pick(rets,
                                    {this,
                                     [this] {
                                         _slot.result().rets = {};
                                         dealEnterProcessAndEnterTheme();
                                     },
                                     "resumed pick game"},
                                    true);
}

void SlotResume::dealFirstFreeSpinData(const Value& record) {
    if (record.has("bet")) _slot.bets().setPointBet(record["bet"].asNumber());
    if (!_slot.round().totalWin()) _slot.round().setTotalWin(record["total_win"].asNumber());
    _slot.wins().updateFooterCoin();
    _slot.board().keepBaseBoard(readBoard(record["item_list"]));
    _slot.bars().lockThemeFooter();
    Value& rets = _slot.result().rets;
    // A record that is already there is kept; otherwise the theme gets an empty one to fill.
    if (!rets) rets = Value::map();
    _theme->enterThemeByFirstFreeSpin(rets, record,
                                      {this,
                                       [this] {
                                           endResumedGame();
                                           dealEnterProcessAndEnterTheme();
                                       },
                                       "resumed first free game"});
}

/// A slot that has no such game leaves its bet locked; and where it was only collected, what the reels had won is due.
void SlotResume::endResumedGame() {
    // Called after each resumed game, but while another feature is left the payment and the
    // unlocking of the bet wait for that one.
    if (!_slot.noFeatureLeft()) return;
    _slot.round().enterBaseGameStage();
    _slot.wins().addCoinsToHeader();
    if (!_theme->showFreeSpinBoard && !_theme->remainPointBet) _slot.bets().removePointBet();
}

void SlotResume::dealFreeSpinData() {
    _slot.round().enter(Stage::FreeGame);
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::IS_IN_FREE);
    _theme->laterCallBack(_slot.getThemeId() == 101 ? 1.6 : 1.7, {this,
                                                                  [this] {
                                                                      // The key is off the list already, so the call after
                                                                      // this goes on with what else waits, or unlocks the
                                                                      // footer if that was all.
                                                                      _slot.spin().toSpin();
                                                                      dealEnterProcessAndEnterTheme();
                                                                  },
                                                                  "resumed free game"});
}

/// The free games are over: a spin that ends now collects their win, and then the rest of the list goes on.
void SlotResume::dealFreeCollectData() {
    _slot.round().enter(Stage::FreeGame);
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::IS_IN_FREE);
    _slot.bars().lockThemeFooter();
    if (_slot.result().rets) return;  // a spin is under way: its end collects
    _theme->setDealFreeCollectState();
    _slot.result().rets = Value::map();
    // Set before finshSpin, which may already use it. No step is played here: the end of the spin
    // is called directly.
    _slot.spinEnd().setSpinEndCallback(
        {this, [this] { dealEnterProcessAndEnterTheme(); }, "rest of what was unfinished"});
    _slot.spinEnd().finshSpin();
}

// ---- A compensation that waited ----

void SlotResume::dealCompensateData(const Value& bet_reward) {
    Value& rets = _slot.result().rets;
    rets = Value::map({{"bet_reward", bet_reward}});
    _slot.bars().setFooterBtnsEnable(false);
    _theme->playBetCompensateDialog(rets, {this,
                                           [this] {
                                               // The coins come first, while it can still be told
                                               // what had waited; then the dialog is closed and the
                                               // game ended.
                                               dealCompensateCoins();
                                               _theme->finishCompensateDialog();
                                               endResumedGame();
                                               // With something left the buttons stay off, since
                                               // the next thing begins right below.
                                               if (_slot.noFeatureLeft()) {
                                                   _slot.bars().setFooterBtnsEnable(true);
                                                   _theme->unlockLobbyBtn();
                                               }
                                               _slot.result().rets = {};
                                               dealEnterProcessAndEnterTheme();
                                           },
                                           "compensation"});
}

/// The win of a bonus game that was resumed with it, once a visit. Free games are paid with their own collect.
void SlotResume::dealCompensateCoins() {
    // The list _left is no help here, as the bonus game was taken off it before the compensation's
    // turn. Emptying _had makes a second compensation pay nothing.
    const Value had = std::exchange(_had, {});
    // A bonus game alone is paid here; if free games had waited beside it, nothing is.
    for (const char* free : {"free_game", "first_free_game", "collet_free_game"})
        if (had.has(free)) return;
    if (had.has("bonus_game")) _slot.wins().addCoinsToHeader();
}

}
