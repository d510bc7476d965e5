/*
 * Ties a slot and its scene to a controller, makes that controller reachable through themeCtl(),
 * and takes everything down again when the player goes back to the lobby. The constructor sets the
 * slot up and registers it; onExit stops timers, spin button, footer and free games before the
 * slot itself, then clears the popups and tells the server and the lobby. The queries below
 * combine the parts' states and mostly tolerate a slot or scene that is gone.
 */
#include "src/Hosts/Theme/ThemeControl.h"

#include "src/Absent/VideRudiController.h"
#include "src/Common/AudioControl.h"
#include "src/Common/GameScene.h"
#include "src/Common/Native.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivityFacts.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {
struct CurrentSlot : Single<CurrentSlot> {
    Handle<ThemeControl> control;
};
}

ThemeControl* themeCtl() { return CurrentSlot::getInstance().control.get(); }

// The order matters: the slot gets its `ctl` before onInitConfig, so that hook can reach the
// controller, and the enter board is asked for only after the config is known. Until the
// registration at the end, themeCtl() does not answer with this slot.
ThemeControl::ThemeControl(Theme& theme, GameScene& scene)
    : _theme(&theme), _scene(&scene), _board(theme, _bars.getFooter()) {
    theme.ctl = this;
    theme.onInitConfig();
    _board.strips().setEnterBoard(theme.fixEnterBoard());
    CurrentSlot::getInstance().control = this;
    // Asks themeCtl() at each call instead of holding `this`, so it follows whichever slot is
    // current.
    PausableGames::getInstance().curTheme = [] { return themeCtl(); };
}

// Runs before any member is destroyed. As the first member, _end is destroyed last, so the
// Teardown made here spans the end of all the parts.
ThemeControl::~ThemeControl() {
    endLife();
    _end.emplace();
}

// ---- The way out ----

void ThemeControl::onExit() {
    libMM::setIntegerForKey("welcome_is_first_not_show_red", 2);
    // Kept now, because getThemeId() answers 0 after the next line and the lobby still needs the
    // id below.
    const int themeId = getThemeId();
    if (_theme) _theme->themeid = 0;
    timers().unscheduleGroup();
    _spinButton.leave();
    if (const auto& footer = _bars.getFooter())
        footer->onExit();  // ends a win that rolls up: one of free games is not paid yet
    // After the footer's onExit, since the win which that one ends may still belong to the free
    // games.
    _freeGames.leave();
    keepScreenAwake(false);
    if (_theme) _theme->onExit();
    AudioControl::getInstance().stopAllEffects();
    forgetThemeMusic();
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::STOP_ALL_EFFECTS);
    _commands.unregisterPotpCmds();
    popups().clearPopupList();
    popups().setThemeSpin(false);
    popups().setPopupState(false);  // until the lobby shows: a prize that waits would go with this scene
    LobbyThemeControl::getInstance().currentThemeId = -1;
    LobbyThemeControl::getInstance().clearEnterThemeAction();
    User::getInstance().is_Spining = false;
    potp().send(OUT_OF_THEME, Value::map());
    LobbyControl::getInstance().sendEnterLobby(LobbyFrom::Theme, themeId);
    JackpotControl::getInstance().stopJackpotRequest();
}

// ---- What others ask ----

int ThemeControl::getThemeId() const { return _theme ? _theme->themeid : 0; }
Node* ThemeControl::curScene() { return _scene.get(); }
bool ThemeControl::isPaused() const { return _scene && _scene->isPaused(); }

// True only if free games, the current result, the resumed game and the slot itself all have
// nothing open. A slot that is gone counts as having nothing.
bool ThemeControl::noFeatureLeft() const {
    return !_freeGames.isInFG() && !_result.hasFeature() && !_resume.hasFeature() &&
           (!_theme || _theme->noFeatureLeft());
}

bool ThemeControl::isMasterTheme(int themeId) const {
    return !VideRudiController::getInstance().isInVideRudiTheme() && activityFacts().isMasterTheme(themeId);
}

bool ThemeControl::needHideAdvertiseIcon() const { return _theme && _theme->needHideAdvertiseIcon(); }

std::optional<Vec2> ThemeControl::getActivesNodeBasePos() const {
    return _theme ? _theme->getActivesNodeBasePos() : std::nullopt;
}

std::optional<double> ThemeControl::getJackpotResetData(std::string_view level) {
    return _theme ? _theme->getJackpotResetData(level) : std::nullopt;
}

}
