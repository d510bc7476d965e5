// The way in: pictures, the server's answer and the loading view, whichever comes last; and the way out.

#include "engine/base/Steps.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/AudioControl.h"
#include "src/Common/Native.h"
#include "src/Common/Reports.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/BalanceRepair.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivityFacts.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Hosts/Theme/View/ThemeScene.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/UI/CommonPopController.h"
#include "src/UI/PopupController.h"
#include "src/UI/ScreenControl.h"

#include <algorithm>

namespace ravo {

namespace {

// Used twice: as the pause between two looks at the locks, and as the step by which _waited grows.
// The seconds waited are therefore counted in polls, not read from a clock.
constexpr double kPollEach = 0.2;
/// A view that does not end: what is tried once the pictures are there, by the seconds waited.
constexpr double kReadAgainAfter[] = {4, 8};
// Counted like the values above, from begCheckEnterTheme(). Once it is passed and the pictures are
// there, a lock that is still set no longer holds the player back.
constexpr double kEnterAfter = 10;

LobbyThemeControl& lobby() { return LobbyThemeControl::getInstance(); }

}

// Clearing _isBegCheckEnterTheme matters for the next visit: while it is set, begCheckEnterTheme()
// turns a reply away.
void ThemeControl::reset() { _isBegCheckEnterTheme = spinning = spin_processing = false; }

double ThemeControl::getDownloadResourcesRatio() const { return _theme ? _theme->getDownloadResourcesRatio() : 0; }

// Two things run on from here. next() is called as soon as the package is there, while the reading
// of its pictures goes on and holds the entry through the LOAD_RES lock. On the paths that stop,
// next is dropped instead.
void ThemeControl::onLoading(Once<> next) {
    changeScreenAwakeState(true);
    initPotpCmd();
    showLoadingView();
    _theme->downloadThemeRes({this,
                              [this, next = std::move(next)](Theme::Resources got) mutable {
                                  if (!getThemeId()) return next.drop();  // he has left meanwhile
                                  if (got == Theme::Resources::Failed) {
                                      next.drop();
                                      return giveUpLoading("SLOT.load_failed");
                                  }
                                  if (got == Theme::Resources::Fetched)
                                      lobby().recordEnterThemeAction("download_theme_success");
                                  // Nobody waits here for the pictures: pollEntry() sees the lock
                                  // open when they are read.
                                  _theme->preLoadResAsync({this, [this] { _locks[LOAD_RES] = false; }, "preload"});
                                  next();
                              },
                              "slot's package"});
    if (_loadingView) _loadingView->startProcessUpAction();
}

void ThemeControl::giveUpLoading(const char* why) {
    // A refusal or a failed download that comes late must not throw out a player whose entry has
    // ended, nor act on a slot that he has left.
    if (_greeting.isFinishTryingEnter() || !getThemeId()) return;
    ThemeScene::leave();
    CommonPopController::getInstance().showNote({why});
}

// Popups stay off from here until hideLoadingView() or onExit() turns them on again. A slot
// without a view of its own reports the loading as finished at once, since no view will do it
// later.
void ThemeControl::showLoadingView() {
    popups().setPopupState(false);
    // Above the slot, below the dialogs: a lost line is told here too.
    if (auto view = _theme->getThemeLoaddinView())
        _loadingView = _scene->layer().addChild(std::move(view), 100);
    else
        setLoadingFinish();
    if (_loadingView) activityFacts().configGMDayThemeLoading(*_loadingView, getThemeId());
    ScreenControl::getInstance().setScreenOrientation(_theme->isPortrait);
}

// Gives the seconds for which the view still covers the slot, so that onEnterTheme() can wait for
// them. The pointer is cleared at once, though the view removes itself only later; a second call
// finds none and gives 0.
double ThemeControl::hideLoadingView() {
    double delay = 0;
    if (_loadingView) {
        delay = _loadingView->getEndTime();
        _loadingView->hideOnTime(delay);
        _loadingView = nullptr;
    }
    popups().setPopupState(true);
    return delay;
}

void ThemeControl::setBackLobbyBtnState(bool enabled, bool hidden) {
    if (_loadingView) _loadingView->setBackLobbyBtnState(enabled, hidden);
}

// ---- The server's answer ----

void ThemeControl::onEnter(const Value& reply) {
    // Asked before the ENTER_CMD lock opens, so a refused entry never gets as far as polling.
    if (_theme->canNotShowGame(reply)) {
        popups().clearPopupList();
        return giveUpLoading("SLOT.cannot_show");
    }
    // The slot takes the reply over here, and nothing below runs in this call.
    if (_theme->hasPremiumSmokingHotEnter()) return _theme->refreshSmokingBonusData(reply);
    setRequestStatus(true);
    setBackLobbyBtnState(false, true);
    // Must open before begCheckEnterTheme(), which looks at the locks at once. If this was the
    // last one, onEnterTheme() runs inside that call, before the lines that follow it here.
    _locks[ENTER_CMD] = false;
    enterThemeData = reply;
    lobby().currentThemeId = getThemeId();
    JackpotControl::getInstance().setJackpot(reply["jp_data"]);
    popups().clearPopupList();
    begCheckEnterTheme(reply);
    _theme->addLoadResCnt();
    SpinCount = 0;
    User::getInstance().serverCoins = reply["coins"].asNumber();
}

void ThemeControl::begCheckEnterTheme(const Value& reply) {
    // A second reply during the same visit is ignored, except after an entry with free games from
    // the inbox: onEnterTheme() has set _isEnteredInboxFs then, and one more entry may run.
    if (_isBegCheckEnterTheme && !_isEnteredInboxFs) return;
    lobby().recordEnterThemeAction("beg_check_enter_theme");
    _isEnteredInboxFs = false;
    _isBegCheckEnterTheme = true;
    _greeting.beginEntry();
    _waited = 0;
    _retries = 0;
    // Now, not when the slot has loaded: by then the player may have collected something.
    if (!UserGuideControl::getInstance().isFirstNserUserBGuide()) takeBalances(reply);
    // The first look comes without a pause; only the later ones are kPollEach apart.
    pollEntry(reply);
}

void ThemeControl::pollEntry(const Value& reply) {
    // One lock that is true is enough to hold the entry.
    bool mayEnter = std::ranges::none_of(_locks, [](const auto& lock) { return lock.second; });
    if (!mayEnter) {
        // Grows while the pictures are still loading too. If they take 12 seconds, the next polls
        // read them again, read them again once more, and then let the player in, one after the
        // other.
        _waited += kPollEach;
        if (!_locks[LOAD_RES]) mayEnter = hurryEntry();
    }
    if (mayEnter) {
        lobby().recordEnterThemeAction("on_enter_theme");
        // Returning here ends the polling, as no further step is set.
        return onEnterTheme(reply);
    }
    steps(this, "slot entry").wait(kPollEach).then([this, reply] { pollEntry(reply); });
}

/// The pictures are there, but the view has not ended: they are read again, twice; then the player comes in anyway.
bool ThemeControl::hurryEntry() {
    // The test of _retries comes first because it keeps the index inside kReadAgainAfter, which
    // has two entries.
    const bool readsAgain = _retries < 2 && _waited > kReadAgainAfter[_retries];
    // Keeps waiting between the marks: at 5 seconds with one reading done, 5 is neither over 8 nor
    // over 10, so nothing happens in this poll.
    if (!readsAgain && _waited <= kEnterAfter) return false;
    if (readsAgain) {
        ++_retries;
        _theme->tryLoadPlistImages();
    } else {
        // Sets the forced entry apart in the log, where a reading again shows as 1 or 2.
        _retries = 3;
        lobby().recordEnterThemeAction("time_over_enter_theme");
    }
    send_codeInfo(Splunk_Type::ACTION, Value::map({{"current", "entering_theme"},
                                                   {"ENTER_CMD", _locks[ENTER_CMD] ? 1 : 0},
                                                   {"logCount", _retries},
                                                   {"tid", getThemeId()}}));
    // True only for the forced entry. After a reading again the polling goes on.
    return !readsAgain;
}

// ---- Out ----

void ThemeControl::onExit() {
    libMM::setIntegerForKey("welcome_is_first_not_show_red", 2);
    // Read before the next line clears it, because the lobby is told at the end which slot was
    // left.
    const int themeId = getThemeId();
    // From here on getThemeId() gives 0, by which callbacks that come late, such as the one in
    // onLoading(), see that the player has gone.
    if (_theme) _theme->themeid = 0;
    timers().unscheduleGroup();
    _spinButton.leave();
    if (_footer) _footer->onExit();  // ends a win that rolls up: one of free games is not paid yet
    _freeGames.leave();
    changeScreenAwakeState(false);
    if (_theme) _theme->onExit();
    AudioControl::getInstance().stopAllEffects();
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::STOP_ALL_EFFECTS);
    unregisterPotpCmds();
    spinCounter = 0;
    allrevenue = allcost = 0;
    popups().clearPopupList();
    popups().setThemeSpin(false);
    popups().setPopupState(true);
    lobby().currentThemeId = -1;
    lobby().clearEnterThemeAction();
    User::getInstance().is_Spining = false;
    potp().send(OUT_OF_THEME, Value::map());
    LobbyControl::getInstance().sendEnterLobby(LobbyFrom::Theme, themeId);
    JackpotControl::getInstance().stopJackpotRequest();
}

}
