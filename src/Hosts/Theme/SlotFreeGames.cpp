/*
 * Takes the player from a result with free games, through a dialog, into their scene and out again
 * to the payment of the win. Two optionals carry the state: _win has a value from the award until
 * payFreeWin() or leave(), and isInFG() goes by it; _left tells the bets whether free games hold
 * them. The counts are set before a dialog opens, because the dialog's end event shows them. The
 * dialogs' events drive the scene: entering the start dialog opens it, and the change of layer in
 * the collect dialog closes it.
 */
#include "src/Hosts/Theme/SlotFreeGames.h"

#include "engine/base/Steps.h"
#include "src/Absent/VideRudiController.h"
#include "src/Common/Native.h"
#include "src/Event/EventCenter.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

static void push(std::string_view event) { EventCenter::getInstance().pushEvent(event); }

// --- The scene of the free games -------------------------------------------------------------------------------------

void SlotFreeGames::enterFreeSpinStage(bool isResume) {
    push(EVENTNAMES::THEME::ENTER_FREE_GAME);
    changeFreeBack(true);
    _theme->enterFreeSpin(isResume);
    _board.keepBaseBoard();
}

void SlotFreeGames::runFreeSpinStage() { _footer->enterFreeSpin(); }
void SlotFreeGames::runFreeCollectSpinStage() { _footer->enterCollectFreeSpin(); }

void SlotFreeGames::outFreeSpinStage() {
    _theme->hideFreeSpinNode();
    _footer->exitFreeSpin();
    changeFreeBack(false);
    // Must come before forgetBaseBoard(), which gives up the symbols put back here. The ad flag
    // still holds at this point, since payFreeWin() clears it later.
    if (!_board.baseBoard().empty() && !isInAdFeature()) _board.refreshWithTheItemList(_board.baseBoard());
    _round.enterBaseGameStage();
    _board.forgetBaseBoard();
}

void SlotFreeGames::changeFreeBack(bool isFree) { _board.resetCurrentReels(isFree); }

// --- What brings them ------------------------------------------------------------------------------------------------

bool SlotFreeGames::isFreeSpinTriggered(const Value& result) const {
    return result.has("free_spins") || result.has(_customHandleName);
}

void SlotFreeGames::updateFreeSpinCount(bool retrigger, int count) {
    if (!retrigger) {
        // A new set starts from zero, while a retrigger adds to what is there. With 3 of 10 left,
        // a retrigger of 5 makes 8 left and a total of 15, if the cap allows 8.
        _left = _total = 0;
        _win = _round.due();  // what their bet has won so far is paid with them
        keepScreenAwake(true);
    }
    setLeft(std::min(left() + count, kMostFreeGames));
    _total += count;
}

void SlotFreeGames::startFreeSpins(int count, Once<> next) {
    _round.enter(Stage::FreeGame);
    push(EVENTNAMES::THEME::IS_IN_FREE);
    // Comes before the dialog, whose end event shows left() and _total.
    updateFreeSpinCount(false, count);
    openFreeSpins(count, std::move(next));
}

void SlotFreeGames::free_spins(Value& result, Once<> next) {
    // Read before updateFreeSpinCount(), which gives _win a value for a new set and so turns
    // isInFG() true.
    const bool more = isInFG();
    _round.enter(Stage::FreeGame);
    push(EVENTNAMES::THEME::IS_IN_FREE);
    _theme->sounds().dealMusic_MuteLoopMusic();
    push(EVENTNAMES::THEME::ENTER_FREE_GAME);
    const double shown = _theme->playFreeSpinItemAnimation(_board.specials, more);

    // A negative count becomes 0, and then _isFirst stays false as well.
    const int count = std::max(freeGamesIn(take(result, "free_spins")), 0);
    updateFreeSpinCount(more, count);
    _isFirst = !more && count > 0;
    // Gathered now, as the step below runs after a wait and does not hold on to the result.
    Theme::FreeSpinDialog dialog{.count = count, .theme_info = result["theme_info"], .free_game = result["free_game"]};
    steps(this, "free games")
        .wait(shown)
        .then([this, more, dialog = std::move(dialog), next = std::move(next)]() mutable {
            // A retrigger finds the scene and the bet already set, so it gets a dialog that leaves
            // both alone. The start dialog takes nothing but the count from what was gathered.
            more ? openMoreFreeSpins(std::move(dialog), std::move(next)) : openFreeSpins(dialog.count, std::move(next));
        });
}

// Shared by the start, retrigger and collect dialogs when they come up.
void SlotFreeGames::onFreeDialog() {
    _footer->onEnterFreeSpinDialog();
    _footer->setSpinButtonState(true);
}

// Works through three moments of the dialog: the scene changes behind it as it enters, the bet is
// fixed at the click, and the games run from its end. The theme receives next there and decides
// when to go on.
void SlotFreeGames::openFreeSpins(int count, Once<> next) {
    _theme->playStartFreeSpinDialog({
        .count = count,
        .enter_event = {this,
                        [this] {
                            onFreeDialog();
                            _theme->sounds().dealMusic_PlayFSEnterMusic();
                            enterFreeSpinStage();
                        }},
        .click_event = {this,
                        [this] {
                            // Held until openFreeCollect() removes it at the change of layer.
                            _bets.setPointBet(_bets.getCurBet());
                            _theme->sounds().dealMusic_StopFSEnterMusic();
                            _theme->sounds().dealMusic_PlayFSEnterClickMusic();
                        }},
        .end_event = {this,
                      [this, next = std::move(next)]() mutable {
                          // The base board was kept at the enter event, so its emptiness can be
                          // told to the theme by now.
                          _theme->showFreeSpinNode(left(), _total, _board.baseBoard().empty());
                          runFreeSpinStage();
                          _theme->freeStartClicked(std::move(next), false);
                      },
                      "start of free games"},
    });
}

void SlotFreeGames::openMoreFreeSpins(Theme::FreeSpinDialog dialog, Once<> next) {
    dialog.enter_event = {this, [this] {
                              onFreeDialog();
                              _theme->sounds().dealMusic_PlayFSMoreMusic();
                          }};
    dialog.click_event = {this, [this] {
                              _theme->sounds().dealMusic_StopFSMoreMusic();
                              _theme->sounds().dealMusic_PlayFSMoreClickMusic();
                          }};
    dialog.end_event = {this,
                        [this, next = std::move(next)]() mutable { _theme->freeStartClicked(std::move(next), true); }};
    // The theme adjusts the dialog once its events are in place, and before the next line gives it
    // away.
    _theme->adjustFreeSpinMoreData(dialog);
    _theme->playMoreFreeSpinDialog(std::move(dialog));
}

// --- While they run --------------------------------------------------------------------------------------------------

void SlotFreeGames::setLeft(std::optional<int> left) {
    // The bets go by whether there is a count, not by its size: with 0 left they still count as in
    // free games, until setLeft({}) frees them.
    _left = left;
    _bets.setInFreeGame(left.has_value());
}

void SlotFreeGames::resume(const Value& free_game) {
    setLeft(freeGamesIn(free_game["free_spins"]));
    // The total is never below what is left: a total of 0 with 6 left becomes 6.
    _total = std::max(freeGamesIn(free_game["free_spin_total"]), left());
    // Gives _win a value, so isInFG() holds again from here on.
    syncWin();
    _board.keepBaseBoard(readBoard(free_game["item_list"]));
    _theme->showFreeSpinNode(left(), _total);
    enterFreeSpinStage(true);
    // With none left the games are over but their win is not collected yet, so the footer goes
    // straight to collecting.
    left() > 0 ? runFreeSpinStage() : runFreeCollectSpinStage();
    adjustWithFreeSpin();
}

bool SlotFreeGames::beginSpin() {
    // Counts the spins since the set began and falls back to 0 outside of it. The collect dialog
    // shows this number when no total is known.
    _played = isInFG() ? _played + 1 : 0;
    if (left() <= 0) return false;
    // There is a count here, as left() was above 0. The bets need no word: a count remains even
    // when it reaches 0.
    --*_left;
    adjustWithFreeSpin();
    return true;
}

bool SlotFreeGames::takeFirstFree() { return std::exchange(_isFirst, false); }
void SlotFreeGames::adjustWithFreeSpin() { _theme->updatedFreeSpinCount(left(), _total); }
void SlotFreeGames::syncWin() { _win = _round.totalWin(); }

void SlotFreeGames::addWin(double coins) {
    // Without a running set there is nothing to add to, and the coins are ignored.
    if (_win) *_win += coins;
}

void SlotFreeGames::leave() {
    _win.reset();
    // An empty count and not 0, which would leave the bets in free games.
    setLeft({});
}

// --- Their win -------------------------------------------------------------------------------------------------------

void SlotFreeGames::collectFreeSpin(Once<> next) {
    const double bet = _bets.getCurBet();  // the dialog frees the choice of it
    popups().setThemeSpin(true);           // what this win brings opens when it has been counted
    // The payment waits for the dialog to close, and it takes the bet read above, not the one that
    // is current by then.
    steps(this, "free games' win")
        .wait(1)
        .until([this](Once<> closed) { openFreeCollect(std::move(closed)); }, "dialog")
        .then([this, bet, next = std::move(next)]() mutable { payFreeWin(bet, std::move(next)); });
}

void SlotFreeGames::openFreeCollect(Once<> closed) {
    // A missing win shows as 0. Without a total the played spins stand in: a total of 0 after 7
    // spins shows 7.
    _theme->playCollectFreeSpinDialog({
        .coins = _win.value_or(0),
        .sum_count = _total ? _total : _played,
        .enter_event = {this,
                        [this] {
                            onFreeDialog();
                            _theme->sounds().dealMusic_FadeLoopMusic(0.3, 1, 0.1);
                            _theme->sounds().dealMusic_PlayFSCollectMusic();
                        }},
        .click_event = {this,
                        [this] {
                            potp().send(COLLECT_COINS, Value::map({{"type", 0}}), true);
                            _theme->sounds().dealMusic_StopFSCollectMusic();
                            _theme->sounds().dealMusic_PlayFSCollectClickMusic();
                        }},
        .changeLayer_event = {this,
                              [this] {
                                  _theme->sounds().dealMusic_PlayFSCollectEndMusic();
                                  // Frees the bets, but _win stays, so isInFG() holds until
                                  // payFreeWin() takes it.
                                  setLeft({});
                                  _bets.removePointBet();
                                  outFreeSpinStage();
                              }},
        .end_event = std::move(closed),
    });
}

void SlotFreeGames::payFreeWin(double bet, Once<> next) {
    // Taking the win out ends isInFG(), and a second call would find 0 to pay.
    const double win = std::exchange(_win, {}).value_or(0);
    const ThemeFooter::Win meter{.coins = win, .totalBet = bet};
    _theme->sounds().dealMusic_PlayNormalLoopMusic();
    _theme->sounds().dealMusic_SetLoopMusic(0.1);
    steps(this, "free games' win")
        .wait(0.5)
        .until([this, meter](Once<> rolled) { _footer->setWinCoinsEffect(meter, std::move(rolled)); }, "win meter")
        .then([this, win, next = std::move(next)] {
            popups().setThemeSpin(false);
            push(EVENTNAMES::THEME::IS_OUT_FREE);
            // The reverse of the fade at the start of the collect dialog, with 0.1 and 1
            // exchanged.
            _theme->sounds().dealMusic_FadeLoopMusic(0.3, 0.1, 1);
            if (!VideRudiController::getInstance().isInVideRudiTheme()) _round.pay(win);
            // Comes after outFreeSpinStage(), which needs the flag to decide about the base board.
            setADFeatureState(false);
            next();
            _theme->collectFreeRollEnd();
        });
}

}
