/*
 * Takes the player from the loading view into a running slot. Loading fetches the package and has
 * its pictures read, while the server's reply comes in separately through onEnter; each opens its
 * own lock, and the view opens a third. A poll watches the three locks and hurries a slow entry
 * along. Then the reply sets up bets, strips and theme under the loading view, and once that has
 * gone the resumed game or the greeting takes over.
 */
#include "src/Hosts/Theme/SlotEntry.h"

#include "engine/base/Steps.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Absent/VideRudiController.h"
#include "src/Common/GameScene.h"
#include "src/Common/Native.h"
#include "src/Common/Reports.h"
#include "src/Common/ServerClock.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/BalanceRepair.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivityFacts.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Hosts/Theme/ThemeLoadingView.h"
#include "src/Hosts/Theme/View/ThemeScene.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/UI/CommonPopController.h"
#include "src/UI/PopupController.h"
#include "src/UI/ScreenControl.h"

namespace ravo {

namespace {

// Seconds between two polls, and also the step by which the waited time grows.
constexpr double kPollEach = 0.2;
/// A view that does not end: what is tried once the pictures are there, by the seconds waited.
constexpr double kReadAgainAfter[] = {4, 8};
constexpr double kEnterAfter = 10;

/// Free games from the inbox, for this slot, take the place of what the reply says.
bool takeInboxFreeSpins(Value& reply, int themeId) {
    // Both the count and a matching slot are needed. The bonus and normal free spins of the reply
    // are erased, so that only the inbox's free games are left to resume.
    if (!reply.has("inbox_fs_count") || reply["inbox_fs_theme"].asInt() != themeId) return false;
    reply.erase("bonus_game_id");
    reply.erase("free_normal_spins");
    reply.set("free_spins", reply["inbox_fs_count"])
        .set("free_spin_bet", reply["inbox_fs_bet"])
        .set("free_spin_total", reply["inbox_fs_total"]);
    return true;
}

LobbyThemeControl& lobby() { return LobbyThemeControl::getInstance(); }

}

void SlotEntry::onLoading(Once<> next) {
    keepScreenAwake(true);
    // The handlers are registered before anything is fetched, but replies are still refused until
    // onEnter opens the slot.
    _slot.commands().initPotpCmd();
    showLoadingView();
    _theme->package().downloadThemeRes(
        {this, [this, next = std::move(next)](auto got) mutable { readPackage(got, std::move(next)); },
         "slot's package"});
    if (_view) _view->startProcessUpAction();
}

void SlotEntry::readPackage(ThemePackage::Resources got, Once<> next) {
    // A theme id of 0 means that the slot was left during the download. The continuation is
    // dropped on each way out that does not run it.
    if (!_slot.getThemeId()) return next.drop();  // he has left meanwhile
    if (got == ThemePackage::Resources::Failed) {
        next.drop();
        return giveUpLoading("SLOT.load_failed");
    }
    if (got == ThemePackage::Resources::Fetched) lobby().recordEnterThemeAction("download_theme_success");
    const auto onRead = [this](bool isIntact) {
        // Only an intact read opens the pictures lock; after a failed one the lock stays shut and
        // the player is sent back.
        _locks.pictures = !isIntact;
        if (!isIntact) giveUpLoading("SLOT.load_failed");
    };
    _theme->package().preLoadResAsync({this, onRead, "slot's pictures"});
    // Goes on once the read has been started, without waiting for its report. Entry itself still
    // waits, as the pictures lock opens only in onRead.
    next();
}

void SlotEntry::giveUpLoading(const char* why) {
    // A late failure must not throw out a player who is already in, nor one who has left.
    if (_slot.greeting().isFinishTryingEnter() || !_slot.getThemeId()) return;
    ThemeScene::leave();
    CommonPopController::getInstance().showNote({why});
}

void SlotEntry::showLoadingView() {
    // Popups stay off until hideLoadingView turns them on again.
    popups().setPopupState(false);
    // Above the slot, below the dialogs: a lost line is told here too.
    if (auto view = _theme->getThemeLoaddinView())
        _view = _scene->layer().addChild(std::move(view), 100);
    else
        setLoadingFinish();
    if (_view) activityFacts().configGMDayThemeLoading(*_view, _slot.getThemeId());
    ScreenControl::getInstance().setScreenOrientation(_theme->isPortrait);
}

double SlotEntry::hideLoadingView() {
    double delay = 0;
    if (_view) {
        // The view hides itself after this delay; the handle is let go now, while it may still be
        // seen. Without a view the delay is 0.
        delay = _view->getEndTime();
        _view->hideOnTime(delay);
        _view = nullptr;
    }
    popups().setPopupState(true);
    return delay;
}

// ---- The server's answer ----

void SlotEntry::onEnter(const Value& reply) {
    if (_theme->canNotShowGame(reply)) {
        popups().clearPopupList();
        return giveUpLoading("SLOT.cannot_show");
    }
    // The reply only refreshes the theme's data here: no lock opens and no new entry begins.
    if (_theme->hasPremiumSmokingHotEnter()) return _theme->refreshSmokingBonusData(reply);
    // From here on the slot's commands take replies; they were dropped in oncmd before.
    _slot.commands().setRequestStatus(true);
    if (_view) _view->setBackLobbyBtnState(false, true);
    _locks.reply = false;
    lobby().currentThemeId = _slot.getThemeId();
    JackpotControl::getInstance().setJackpot(reply["jp_data"]);
    popups().clearPopupList();
    begCheckEnterTheme(reply);
    _theme->package().addLoadResCnt();
    _slot.spin().beginVisit();
    User::getInstance().serverCoins = reply["coins"].asNumber();
}

void SlotEntry::begCheckEnterTheme(const Value& reply) {
    // A second reply does not start the entry again, except after one that brought inbox free
    // games. That flag is used up here, so each such entry allows one more.
    if (_isBegCheckEnterTheme && !_isEnteredInboxFs) return;
    lobby().recordEnterThemeAction("beg_check_enter_theme");
    _isEnteredInboxFs = false;
    _isBegCheckEnterTheme = true;
    _slot.greeting().beginEntry();
    _waited = 0;
    _retries = 0;
    // Now, not when the slot has loaded: by then the player may have collected something.
    if (!UserGuideControl::getInstance().isFirstNserUserBGuide()) takeBalances(reply);
    pollEntry(reply);
}

void SlotEntry::pollEntry(const Value& reply) {
    // All three locks have to be open. Time is counted only while one is shut, and hurrying needs
    // the pictures: without them the poll just goes on.
    bool mayEnter = !_locks.reply && !_locks.pictures && !_locks.view;
    if (!mayEnter) {
        _waited += kPollEach;
        if (!_locks.pictures) mayEnter = hurryEntry();
    }
    if (mayEnter) {
        lobby().recordEnterThemeAction("on_enter_theme");
        return onEnterTheme(reply);
    }
    // The reply is captured by value, since the caller's reference need not live until the next
    // poll.
    steps(this, "slot entry").wait(kPollEach).then([this, reply] { pollEntry(reply); });
}

/// The pictures are there, but the view has not ended: they are read again, twice; then the player comes in anyway.
bool SlotEntry::hurryEntry() {
    // The first read again comes once more than 4 seconds have passed, the second after 8, and
    // after 10 the player enters. Testing the count first keeps the index inside the two entries.
    const bool readsAgain = _retries < 2 && _waited > kReadAgainAfter[_retries];
    if (!readsAgain && _waited <= kEnterAfter) return false;
    if (readsAgain) {
        ++_retries;
        _theme->package().tryLoadPlistImages();
    } else {
        // The report below thus carries 1 or 2 for a read again and 3 for an entry by time.
        _retries = 3;
        lobby().recordEnterThemeAction("time_over_enter_theme");
    }
    send_codeInfo(Splunk_Type::ACTION, Value::map({{"current", "entering_theme"},
                                                   {"ENTER_CMD", _locks.reply ? 1 : 0},
                                                   {"logCount", _retries},
                                                   {"tid", _slot.getThemeId()}}));
    // True only when the time has run out; after a read again the poll keeps waiting for the view.
    return !readsAgain;
}

// ---- In ----

void SlotEntry::onEnterTheme(Value reply) {
    const int themeId = _slot.getThemeId();
    constexpr size_t kLongestStrip = 1000;
    reply = _theme->adjustEnterThemeRet(withShortLists(reply, kLongestStrip));
    // Done before the bets, the systems and the resume read the reply, so that they all see the
    // inbox's free games.
    _isEnteredInboxFs = takeInboxFreeSpins(reply, themeId);
    if (reply.has("coins")) app().settings().setReal("themeid", themeId);
    StoreControl::getInstance().setCashbackData(reply["cashback"]);
    _slot.bets().setPayoutInfoData(reply["payout_bet_info"]);
    systems().oncmd(ENTER_THEME, reply);

    _slot.bets().initBetControl(reply);
    if (reply.has("theme_reels")) {
        _slot.board().strips().setThemeReels(reply["theme_reels"]);
        // The new strips are in place before one is chosen: the free one while free games are
        // left, otherwise the main one.
        _slot.board().resetCurrentReels(_slot.freeGames().left() > 0);
    }
    _theme->onEnter();
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::INIT_THEME_OVER, Value::map());
    if (reply["bonus_game"].has("ad_feature") || reply["free_game"].has("ad_feature"))
        _slot.freeGames().setADFeatureState(true);
    _theme->adjustTheme(reply);
    systems().adjustScreen(themeId);

    _slot.bars().lockThemeFooter();
    if (_footer) _footer->setLabelDescription("notFS_notWin");
    // Resume gets the reply before the view is told to go; its further steps follow in showEntry.
    _slot.resume().begin(reply);
    const double covered = hideLoadingView();
    _slot.board().adjustHeaderV2();
    if (themeId)
        libMM::setIntegerForKey(fmt::format("playing_theme_time_{}", themeId),
                                static_cast<int64_t>(getServerTime() / 1000));

    // The header, locked in showEntry, opens a second later, and the system's greeting comes only
    // if no enter dialog is shown.
    steps(this, "slot entry").wait(covered).then([this] { showEntry(); }).wait(1).then([this] {
        if (_header) _header->lockHeaderButtons(false);
        if (!_slot.greeting().checkIsShowEnterDialog()) _slot.greeting().pushSystemEnterTheme();
    });
}

/// The loading view has gone.
void SlotEntry::showEntry() {
    _slot.bets().refreshCurBet();
    // The theme plays its own entry first and calls back when the saved game may go on.
    _theme->onEnterTheme({this, [this] { _slot.resume().dealEnterProcessAndEnterTheme(); }, "slot's entry"});
    if (_header) _header->lockHeaderButtons(true);
    const VideRudiController& goldSpins = VideRudiController::getInstance();
    // Comes after refreshCurBet, so the super bet is the one that stays.
    if (goldSpins.isInVideRudiTheme()) _slot.bets().setCurBet(goldSpins.getSuperBet());
    // The greeting is held back while a feature waits or the reels are busy.
    if (_slot.noFeatureLeft() && !_slot.isSpinOrFeatureState())
        _slot.greeting().afterLoadingHide(_slot.isMasterTheme(_slot.getThemeId()));
    UserGuideControl::getInstance().showFirstNserUserBGuide();
}

}
