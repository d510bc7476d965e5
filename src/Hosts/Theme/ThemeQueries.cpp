// What others ask of the slot that is played, and what they have it show or hide.

#include "src/Absent/UserGuideControl.h"
#include "src/Absent/VideRudiController.h"
#include "src/Common/Rooms.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityFacts.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/Themes.h"
#include "src/Model/User.h"

namespace ravo {

// ---- The slot ----

bool ThemeControl::getIsPortrait() const { return _theme && _theme->isPortrait; }
// Without a slot the answer is an empty Value, so callers may ask at any time.
Value ThemeControl::getBadgeTaskConfig() const { return _theme ? _theme->getBadgeTaskConfig() : Value(); }
// None also stands for "no slot", not just for a slot that names no position.
std::optional<Vec2> ThemeControl::getActivesNodeBasePos() const {
    return _theme ? _theme->getActivesNodeBasePos() : std::nullopt;
}

bool ThemeControl::needHideAdvertiseIcon() const { return _theme && _theme->needHideAdvertiseIcon(); }
bool ThemeControl::isInSocialTheme() const { return _theme && _theme->isInSocialTheme(); }
Value ThemeControl::getReconnectExtraData() const { return _theme ? _theme->getReconnectExtraData() : Value(); }

// Without a slot the wish is lost: it is not kept for the next one.
void ThemeControl::setRequestRoomInfoEnable(bool on) {
    if (_theme) _theme->setRequestRoomInfoEnable(on);
}

// ---- The player ----

bool ThemeControl::isMasterTheme(int themeId) const {
    // During gold spins no slot counts as a master slot, whatever the activity's facts say.
    return !VideRudiController::getInstance().isInVideRudiTheme() && activityFacts().isMasterTheme(themeId);
}

bool ThemeControl::isEnterThemeIgnoreWelcome() const {
    constexpr int kLastLevelWithWelcome = 4;
    // All three must hold. At level 4 the welcome is still shown; from level 5 it can be skipped,
    // but only with no guide available and in a game master's slot.
    return User::getInstance().level > kLastLevelWithWelcome && !UserGuideControl::getInstance().isUGQAvailable() &&
           LobbyThemeControl::getInstance().getIsGameMasterThemeId(getThemeId());
}

/// He bought the slot before it opened: header and footer wear their colours for that.
bool ThemeControl::checkIsPreUnlockTheme() const {
    // The facts are asked by the normal id, so the slot's own id is turned into that first.
    return activityFacts().isPreUnlockTheme(getNormalThemeId(getThemeId()));
}

// ---- Header and footer ----

void ThemeControl::setFooterEnable(bool on, const Value& data) {
    // Goes out as an event and does not touch _footer, so it works whether or not there is one;
    // data travels with it.
    EventCenter::getInstance().pushEvent(on ? EVENTNAMES::THEME::FOOTER_SHOW : EVENTNAMES::THEME::FOOTER_HIDE, data);
}

void ThemeControl::setHeaderEnable(bool on, const Value& data) {
    EventCenter::getInstance().pushEvent(on ? EVENTNAMES::THEME::HEADER_SHOW : EVENTNAMES::THEME::HEADER_HIDE, data);
}

void ThemeControl::setHeaderEnableByPart(bool on) {
    EventCenter::getInstance().pushEvent(on ? EVENTNAMES::THEME::HEADER_SHOW_PART
                                            : EVENTNAMES::THEME::HEADER_HIDE_PART);
}

void ThemeControl::setFooterBtnsEnable(bool enable) {
    if (!_footer) return;
    // The spin button takes the opposite sense: to enable the buttons, it is given false.
    _footer->setSpinButtonState(!enable);
    _footer->enableOtherBtns(enable);
}

// Unlike setFooterBtnsEnable(), this leaves the spin button as it is.
void ThemeControl::lockThemeFooter() {
    if (_footer) _footer->enableOtherBtns(false);
}
void ThemeControl::unlockThemeFooter() {
    if (_footer) _footer->enableOtherBtns(true);
}

void ThemeControl::setThemeFooterFlag(bool on) {
    // The tip is hidden only when the flag goes on, but the activity center hears of both changes,
    // with or without a footer.
    if (on && _footer) _footer->hideLoungePointsTip();
    ActivityCenterControl::getInstance().setThemeFooterFlag(on);
}

}
