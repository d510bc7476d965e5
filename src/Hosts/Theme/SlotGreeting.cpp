/*
 * Chooses what greets the player once the loading view is gone, and announces his entry. A first
 * visit goes through the welcome animation, a later one through a short wait, and both lead to
 * playEnterThemeDialogs(); a master slot shows its own dialog instead. There either an activity's
 * popup or the theme's own show follows. finshHideEnterDialog() closes the greeting, gives the
 * buttons back and announces the entry, provided that the welcome flag is set.
 */
#include "src/Hosts/Theme/SlotGreeting.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/Rooms.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityFacts.h"
#include "src/Hosts/Dashboard/DashboardMissions.h"
#include "src/Hosts/Theme/SlotRecords.h"
#include "src/Model/User.h"
#include "src/UI/PopupController.h"

#include <cmath>

namespace ravo {

namespace {

constexpr double kDay = 86400;

// Cuts the clock down to a multiple of 86400, whatever the local midnight is: 1000000 gives
// 950400.
double startOfToday() {
    const double now = std::floor(app().clock().now());
    return now - std::fmod(now, kDay);
}

// Slots with the same normal id share one record, and so one greeting a day.
std::string dayKey(int themeId) { return fmt::format("enter_theme_day{}", getNormalThemeId(themeId)); }

}

void SlotGreeting::afterLoadingHide(bool isMasterTheme) {
    const int themeId = _theme->themeid;
    // Without a slot id nothing is counted or shown.
    if (!themeId) return;
    ActivityCenterControl::getInstance().addEnterThemeCounts(themeId, 1);
    if (isMasterTheme) return _theme->showEnterThemeDialogPopup("d_gm_start");
    LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    Once<> greet{this, [this] { playEnterThemeDialogs(); }, "slot's dialogs"};
    if (lobby.getFirstEnterThemeTag(themeId)) return _theme->laterCallBack(hideLoadingViewTime(), std::move(greet));
    // Marked before the animation, so one that is cut short does not come again under this tag.
    lobby.setFirstEnterThemeTag(themeId);
    _theme->playWelcomeAnim(std::move(greet));
}

void SlotGreeting::playEnterThemeDialogs() {
    // The record holds the start of a day, so one written today equals startOfToday() and is not
    // below it.
    const bool firstToday = getEnterThemeDay() < startOfToday();
    const std::string offer = firstToday ? activityOfToday() : std::string();
    // The day is not recorded here. Until a popup has been shown, the next visit today looks for
    // an offer again and still counts as the first.
    if (offer.empty()) return _theme->playEnterThemeThings(firstToday);
    setEnterThemeDay(startOfToday());
    // The greeting ends and the entry is announced before the popup opens over the slot.
    finshHideEnterDialog();
    popups().popupDialogDirectly(offer + "_popup");
}

/// The activity that may show its popup in this slot today, or an empty name.
std::string SlotGreeting::activityOfToday() const {
    const int resourceId = _theme->themeResourceId;
    const ActivityCenterControl& center = ActivityCenterControl::getInstance();
    const auto runs = [&center](const char* name) { return center.getActivityLeftTime(name) > 0; };
    // The puzzle comes before the two below, and it is open to a group of slots where they belong
    // to one slot each.
    if (runs("lucky_puzzle_forever") &&
        LobbyThemeControl::getInstance().checkHasFeatureThemeID(FEATURE_CLASS::LUCKY_PUZZLE, resourceId))
        return "lucky_puzzle_forever";
    for (const char* name : {"mission_store", "mega77"}) {
        if (center.getActivityThemeID(name) != resourceId) continue;
        // Compared as text, since comparing two char pointers would compare addresses. When the
        // test is on, the search ends here and "mega77" is not tried.
        if (name == std::string_view("mission_store") && activityFacts().getMissionStoreABTest()) return {};
        if (runs(name)) return name;
    }
    return {};
}

double SlotGreeting::getEnterThemeDay() const { return slotRecords().store.get(dayKey(_theme->themeid)).asNumber(); }
void SlotGreeting::setEnterThemeDay(double timestamp) { slotRecords().store.set(dayKey(_theme->themeid), timestamp); }

void SlotGreeting::finshHideEnterDialog() {
    // The flag is cleared further down, so a second call does nothing until it is set again.
    if (!checkIsShowEnterDialog()) return;
    if (_footer) {
        _footer->setSpinButtonState(false);
        _footer->enableOtherBtns(true);
    }
    _theme->setThemeSpecialBtnEnable(true);
    pushSystemEnterTheme();
    // Cleared after the announcement, so whatever runs inside of that still sees the dialog as
    // shown.
    setShowWelDialogState(false);
    _theme->showActivitysNode();
}

void SlotGreeting::pushSystemEnterTheme(double delay) {
    systems().actionOnEnterTheme(_theme->themeid);
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::ON_ENTER_THEME, Value::map({{"themeId", _theme->themeid}}));
    checkGmUserGuideShow(delay);
    checkSystemPopShow(delay);
    // Without a delay the guides and the popup event have run by now; with one they come after
    // isFinishTryingEnter() has turned true.
    _isAnnounced = true;
    User::getInstance().applyWaitingPurchases();
}

void SlotGreeting::checkGmUserGuideShow(double delay) {
    const auto show = [this] {
        const auto guide = [](const char* name) { UserGuideControl::getInstance().showUserGuide(name); };
        if (LobbyThemeControl::getInstance().getIsGameMasterThemeId(_theme->themeid)) guide("gamerule_theme");
        guide("daily_mul_theme");
        dashboardMissions().showUserGuide(Value::map({{"from", "enter_theme"}}));
        UserGuideControl::getInstance().checkGmUserGuideShow();
    };
    // Zero or less runs inside this call, without a trip through the theme's timer.
    delay > 0 ? _theme->laterCallBack(delay, {this, show, "slot's guides"}) : show();
}

void SlotGreeting::checkSystemPopShow(double delay) {
    const auto push = [] { EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::ENTER_THEME_AFTER_START); };
    delay > 0 ? _theme->laterCallBack(delay, {this, push, "slot's popups"}) : push();
}

bool SlotGreeting::isNeedActivityDelay() const { return UserGuideControl::getInstance().isNeedShowGmGuide(); }

bool SlotGreeting::isEnterThemeIgnoreWelcome() const {
    // Level 5 is the first that may skip the welcome, and the two other conditions must hold as
    // well.
    constexpr int kLastLevelWithWelcome = 4;
    return User::getInstance().level > kLastLevelWithWelcome && !UserGuideControl::getInstance().isUGQAvailable() &&
           LobbyThemeControl::getInstance().getIsGameMasterThemeId(_theme->themeid);
}

bool SlotGreeting::checkIsPreUnlockTheme() const {
    return activityFacts().isPreUnlockTheme(getNormalThemeId(_theme->themeid));
}

}
