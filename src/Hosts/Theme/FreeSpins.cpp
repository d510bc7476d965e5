// Free games: from the symbols that bring them, through the dialogs, to the win that the player collects at the end.

#include "engine/base/Steps.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"

namespace ravo {

static void push(std::string_view event) { EventCenter::getInstance().pushEvent(event); }

// --- The scene of the free games -------------------------------------------------------------------------------------

void ThemeControl::enterFreeSpinStage(bool isResume) {
    push(EVENTNAMES::THEME::ENTER_FREE_GAME);
    changeFreeBack(true);
    _theme->enterFreeSpin(isResume);
    if (!freeItem.empty()) return;  // more of them: the way back stays the first one
    // The board, the result and the specials are kept here for outFreeSpinStage(). A filled
    // `freeItem` is also the sign that the scene is already entered, which is why it has to be
    // cleared on the way out.
    freeItem = _theme->getItemListForFreeSpin();
    freeRet = _theme->getFreeRetForFreeSpin();
    freeSpeical = specials;
}

void ThemeControl::runFreeSpinStage() { _footer->enterFreeSpin(); }
void ThemeControl::runFreeCollectSpinStage() { _footer->enterCollectFreeSpin(); }

// Leaves in a fixed order: the base reels are put back first, then the board kept on entry is laid
// on them, and only then are the kept values cleared, since the refresh still reads them. In an ad
// feature the board is not restored.
void ThemeControl::outFreeSpinStage() {
    _theme->hideFreeSpinNode();
    _footer->exitFreeSpin();
    changeFreeBack(false);
    if (!freeItem.empty() && !isInAdFeature()) refreshWithTheItemList(freeItem);
    enterBaseGameStage();
    freeItem.clear();
    freeRet = freeSpeical = {};
}

void ThemeControl::changeFreeBack(bool isFree) { resetCurrentReels(isFree); }

// --- What brings them ------------------------------------------------------------------------------------------------

bool ThemeControl::isFreeSpinTriggered() const { return rets.has("free_spins") || rets.has(_customHandleName); }

void ThemeControl::free_random_pick(Value& result, Once<> next, bool tryResume) {
    stageName = Stage::PickGame;
    _theme->dealMusic_MuteLoopMusic();
    const Value data = take(result, "free_random_pick");
    _theme->enterPickGame(result, data, std::move(next), tryResume);
}

// Starts the counts anew, or adds to them on a retrigger. A first 10 gives 10 left and a sum of
// 10; 5 more with 3 left give 8 left and a sum of 15. Only the games left are capped at
// kMostFreeGames, not the sum.
void ThemeControl::updateFreeSpinCount(bool retrigger, int count) {
    if (!retrigger) {
        freespin = sumFreeSpinCnt = 0;
        // With a total of 500, of which 200 are already credited, the free games start with a win
        // of 300.
        freewin = totalWin - creditedWin;  // what their bet has won so far is paid with them
        changeScreenAwakeState(true);
    }
    freespin = std::min(freespin.value_or(0) + count, kMostFreeGames);
    sumFreeSpinCnt += count;
}

// Starts games that no symbols brought: there is no animation to wait for, and the counts always
// begin anew.
void ThemeControl::startFreeSpins(int count, Once<> next) {
    stageName = Stage::FreeGame;
    push(EVENTNAMES::THEME::IS_IN_FREE);
    updateFreeSpinCount(false, count);
    openFreeSpins(count, std::move(next));
}

void ThemeControl::free_spins(Value& result, Once<> next) {
    // Read before the counts change, because the counting and the choice of dialog must both rest
    // on the state before this trigger.
    const bool more = isInFG();
    stageName = Stage::FreeGame;
    push(EVENTNAMES::THEME::IS_IN_FREE);
    _theme->dealMusic_MuteLoopMusic();
    push(EVENTNAMES::THEME::ENTER_FREE_GAME);
    const double shown = _theme->playFreeSpinItemAnimation(specials, more);

    // A negative count is taken as 0, so it cannot take games away.
    const int count = std::max(freeGames(take(result, "free_spins")), 0);
    updateFreeSpinCount(more, count);
    isFirstFreeGame = !more && count > 0;
    // The counts are already updated here; only the dialog waits until the animation of the
    // symbols has been shown.
    steps(this, "free games").wait(shown).then([this, more, count, next = std::move(next)]() mutable {
        more ? openMoreFreeSpins(count, std::move(next)) : openFreeSpins(count, std::move(next));
    });
}

void ThemeControl::onFreeDialog() {
    _footer->onEnterFreeSpinDialog();
    _footer->setSpinButtonState(true);
}

// The scene changes as the dialog enters, the bet is fixed on the click, and the spins begin when
// it ends. `next` is handed to the slot in the last event, so the flow stands still until the
// dialog has ended.
void ThemeControl::openFreeSpins(int count, Once<> next) {
    _theme->playStartFreeSpinDialog({
        .count = count,
        .enter_event = {this,
                        [this] {
                            onFreeDialog();
                            _theme->dealMusic_PlayFSEnterMusic();
                            enterFreeSpinStage();
                        }},
        .click_event = {this,
                        [this] {
                            // The free games are played with this bet, which holds until
                            // openFreeCollect() removes it.
                            setPointBet(getCurBet());
                            _theme->dealMusic_StopFSEnterMusic();
                            _theme->dealMusic_PlayFSEnterClickMusic();
                        }},
        .end_event = {this,
                      [this, next = std::move(next)]() mutable {
                          _theme->showFreeSpinNode(freespin.value_or(0), sumFreeSpinCnt, freeItem.empty());
                          runFreeSpinStage();
                          _theme->freeStartClicked(std::move(next), false);
                      },
                      "start of free games"},
    });
}

// The scene and the fixed bet of the first games still stand, so this dialog only changes the
// music and passes `next` on.
void ThemeControl::openMoreFreeSpins(int count, Once<> next) {
    Theme::FreeSpinDialog dialog{
        .count = count,
        .enter_event = {this,
                        [this] {
                            onFreeDialog();
                            _theme->dealMusic_PlayFSMoreMusic();
                        }},
        .click_event = {this,
                        [this] {
                            _theme->dealMusic_StopFSMoreMusic();
                            _theme->dealMusic_PlayFSMoreClickMusic();
                        }},
        .end_event = {this,
                      [this, next = std::move(next)]() mutable { _theme->freeStartClicked(std::move(next), true); }},
        .theme_info = rets["theme_info"],
        .free_game = rets["free_game"],
    };
    // Comes after all fields are filled and before the dialog is moved away, so the slot can still
    // change them.
    _theme->adjustFreeSpinMoreData(dialog);
    _theme->playMoreFreeSpinDialog(std::move(dialog));
}

// --- Their win -------------------------------------------------------------------------------------------------------

void ThemeControl::collectFreeSpin(Once<> next) {
    isFreeCollect = true;
    const double bet = getCurBet();  // the dialog frees the choice of it
    steps(this, "free games' win")
        .wait(1)
        .until([this](Once<> closed) { openFreeCollect(std::move(closed)); }, "dialog")
        .then([this, bet, next = std::move(next)]() mutable { payFreeWin(bet, std::move(next)); });
}

// Shows the win without taking it; payFreeWin() does that after the dialog. If the sum of games is
// 0, the cached count is shown instead.
void ThemeControl::openFreeCollect(Once<> closed) {
    _theme->playCollectFreeSpinDialog({
        .coins = freewin.value_or(0),
        .sum_count = sumFreeSpinCnt ? sumFreeSpinCnt : free_spins_cache_cnt,
        .enter_event = {this,
                        [this] {
                            onFreeDialog();
                            _theme->dealMusic_FadeLoopMusic(0.3, 1, 0.1);
                            _theme->dealMusic_PlayFSCollectMusic();
                        }},
        .click_event = {this,
                        [this] {
                            collectCoins(0);
                            _theme->dealMusic_StopFSCollectMusic();
                            _theme->dealMusic_PlayFSCollectClickMusic();
                        }},
        .changeLayer_event = {this,
                              [this] {
                                  _theme->dealMusic_PlayFSCollectEndMusic();
                                  // Reset to no value, not to 0, and done together with freeing
                                  // the bet before the base scene returns, so that scene is not
                                  // built on the state of the free games.
                                  freespin.reset();
                                  removePointBet();
                                  outFreeSpinStage();
                              }},
        .end_event = std::move(closed),
    });
}

void ThemeControl::payFreeWin(double bet, Once<> next) {
    // Taking the win out leaves `freewin` empty, so it cannot be paid a second time; without a
    // value the win is 0.
    const double win = std::exchange(freewin, {}).value_or(0);
    const ThemeFooter::Win meter{.coins = win, .totalBet = bet};
    _theme->dealMusic_PlayNormalLoopMusic();
    // The loop plays quietly while the meter rolls, and is faded back up once it is done.
    _theme->dealMusic_SetLoopMusic(0.1);
    steps(this, "free games' win")
        .wait(0.5)
        .until([this, meter](Once<> rolled) { _footer->setWinCoinsEffect(meter, std::move(rolled)); }, "win meter")
        .then([this, win, next = std::move(next)] {
            isFreeCollect = false;
            push(EVENTNAMES::THEME::IS_OUT_FREE);
            _theme->dealMusic_FadeLoopMusic(0.3, 0.1, 1);
            if (!getVideRudiStatus()) {
                User::getInstance().addCoins(win);
                // Keeps the win from being counted again: with a total of 500 and 200 credited,
                // paying 300 makes it 500, and the next free games start from 0.
                creditedWin += win;
            }
            playRateUs();
            setADFeatureState(false);
            // The flow goes on only after the coins are added and the flags reset, so the next
            // step finds the account settled.
            next();
            _theme->collectFreeRollEnd();
        });
}

}
