// What the player sees first in a slot, one greeting a visit, and who hears that he is there.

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
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/UI/PopupController.h"

#include <cmath>

namespace ravo {

namespace {

constexpr double kDay = 86400;

// Cuts the clock's time down to a multiple of kDay: 200000.7 becomes 200000, less the remainder
// 27200 gives 172800. No time zone is added, so the day changes when the clock's own count does.
double startOfToday() {
    const double now = std::floor(app().clock().now());
    return now - std::fmod(now, kDay);
}

// Keyed by the normal theme id, so rooms whose ids map to the same one share a single day record.
std::string dayKey(int themeId) { return fmt::format("enter_theme_day{}", getNormalThemeId(themeId)); }

}

// Picks the one greeting of a visit: the dialog of a master theme, the welcome animation on a
// first visit, or else the dialogs after a wait.
void ThemeControl::afterLoadingHide() {
    const int themeId = getThemeId();
    // Nobody is greeted, or counted, once the player has left (id 0) or while a spin or feature is
    // still open.
    if (!themeId || !noFeatureLeft() || isSpinOrFeatureState()) return;
    ActivityCenterControl::getInstance().addEnterThemeCounts(themeId, 1);
    if (isMasterTheme(themeId)) return _theme->showEnterThemeDialogPopup("d_gm_start");
    LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    // Handed to just one of the two paths below; either way the dialogs follow.
    Once<> greet{this, [this] { playEnterThemeDialogs(); }, "slot's dialogs"};
    if (lobby.getFirstEnterThemeTag(themeId)) return _theme->laterCallBack(hideLoadingViewTime(), std::move(greet));
    // Tagged before the animation starts, so leaving in the middle of it still uses up the first
    // visit.
    lobby.setFirstEnterThemeTag(themeId);
    _theme->playWelcomeAnim(std::move(greet));
}

// Shows today's offer, or leaves the greeting to the slot if there is none. The comparison is
// strict: a stored 172800 against a today of 172800 is no longer the first visit of the day.
void ThemeControl::playEnterThemeDialogs() {
    const bool firstToday = getEnterThemeDay() < startOfToday();
    const std::string offer = firstToday ? activityOfToday() : std::string();
    if (offer.empty()) return _theme->playEnterThemeThings(firstToday);
    setEnterThemeDay(startOfToday());
    // Unlocks the buttons and announces the entry before the popup, for example "mega77_popup",
    // goes up.
    finshHideEnterDialog();
    popups().popupDialogDirectly(offer + "_popup");
}

/// The activity that may show its popup in this slot today, or an empty name.
std::string ThemeControl::activityOfToday() const {
    // Order is priority: the puzzle comes first, then mission_store, then mega77. The last two
    // count only in the slot that their activity names.
    const int resourceId = getThemeResourceId();
    const ActivityCenterControl& center = ActivityCenterControl::getInstance();
    const auto runs = [&center](const char* name) { return center.getActivityLeftTime(name) > 0; };
    if (runs("lucky_puzzle_forever") &&
        LobbyThemeControl::getInstance().checkHasFeatureThemeID(FEATURE_CLASS::LUCKY_PUZZLE, resourceId))
        return "lucky_puzzle_forever";
    for (const char* name : {"mission_store", "mega77"}) {
        if (center.getActivityThemeID(name) != resourceId) continue;
        // Ends the whole search, so mega77 is not tried after it.
        if (name == std::string_view("mission_store") && activityFacts().getMissionStoreABTest()) return {};
        if (runs(name)) return name;
    }
    return {};
}

double ThemeControl::getEnterThemeDay() const { return slotRecords().store.get(dayKey(getThemeId())).asNumber(); }
void ThemeControl::setEnterThemeDay(double timestamp) { slotRecords().store.set(dayKey(getThemeId()), timestamp); }

// Without an enter dialog it does nothing, so the entry is not announced from here a second time.
void ThemeControl::finshHideEnterDialog() {
    if (!checkIsShowEnterDialog()) return;
    setFooterBtnsEnable(true);
    _theme->setThemeSpecialBtnEnable(true);
    pushSystemEnterTheme();
    setShowWelDialogState(false);
    _theme->showActivitysNode();
}

// A delay holds back only the guides and the popup event. Systems and listeners hear of the entry
// at once, and finishTryingEnter is already set before the waiting purchases are applied.
void ThemeControl::pushSystemEnterTheme(double delay) {
    systems().actionOnEnterTheme(getThemeId());
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::ON_ENTER_THEME, Value::map({{"themeId", getThemeId()}}));
    checkGmUserGuideShow(delay);
    checkSystemPopShow(delay);
    finishTryingEnter = true;
    User::getInstance().applyWaitingPurchases();
}

// The theme id is read when the guides show, not when they are scheduled. With no delay they run
// inside this call.
void ThemeControl::checkGmUserGuideShow(double delay) {
    const auto show = [this] {
        const auto guide = [](const char* name) { UserGuideControl::getInstance().showUserGuide(name); };
        if (LobbyThemeControl::getInstance().getIsGameMasterThemeId(getThemeId())) guide("gamerule_theme");
        guide("daily_mul_theme");
        dashboardMissions().showUserGuide(Value::map({{"from", "enter_theme"}}));
        UserGuideControl::getInstance().checkGmUserGuideShow();
    };
    delay > 0 ? _theme->laterCallBack(delay, {this, show, "slot's guides"}) : show();
}

// Scheduled after the guides with the same delay; without one, the event goes out directly after
// them.
void ThemeControl::checkSystemPopShow(double delay) {
    const auto push = [] { EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::ENTER_THEME_AFTER_START); };
    delay > 0 ? _theme->laterCallBack(delay, {this, push, "slot's popups"}) : push();
}

bool ThemeControl::isNeedActivityDelay() const { return UserGuideControl::getInstance().isNeedShowGmGuide(); }

// ---- The footer's two groups of buttons ----

void ThemeControl::setFooterBtnsEnable(bool enable) {
    if (!_footer) return;
    // This setter takes `disabled`, hence the negation; the other buttons take `enable`.
    _footer->setSpinButtonState(!enable);
    _footer->enableOtherBtns(enable);
}

// Leaves the spin button as it is, unlike setFooterBtnsEnable, which switches both groups.
void ThemeControl::lockThemeFooter() {
    if (_footer) _footer->enableOtherBtns(false);
}
void ThemeControl::unlockThemeFooter() {
    if (_footer) _footer->enableOtherBtns(true);
}

}
