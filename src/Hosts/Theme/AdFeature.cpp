// A game that a watched video brings.

#include "src/Common/ThemePause.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Network/Socket.h"

namespace ravo {

static constexpr double kLongestWait = 10;  // seconds that the slot stands still for the server

void ThemeControl::setThemeADFeatureTag(const Value& result) {
    if (!LobbyThemeControl::getInstance().isADSendFeatureTheme(getThemeId())) return;
    _canReqADFeature = result;
    if (canTriggerADFeature()) requestADFeature();
}

bool ThemeControl::canTriggerADFeature() const {
    return noFeatureLeft() && _canReqADFeature && _theme->canTriggerADFeatureSpecial();
}

void ThemeControl::requestADFeature() {
    _canReqADFeature = {};
    potp().send(COLLECT_AD_THEME_GAME, Value::map(), true);
    pauseTheme({getThemeId()});
    timers().addCallFunc(
        "video's game", kLongestWait, [this] { endADPause(false); }, this);
}

void ThemeControl::playADSendFeature(const Value& reply) {
    // Later than the slot could wait: the server resumes the game on the next visit.
    if (!pauseFromTheme && inSpinOrFeature()) return;
    _result.setProcessing(true);
    _round.setTotalWin();
    const bool plays = _theme->playADSendFeatureTheme(reply);
    _result.setProcessing(plays);
    endADPause(plays);
}

/// They start the way that resumed free games do.
bool ThemeControl::playGrantedFreeGames(const Value& free_game) {
    if (free_game["free_spins"].asInt() <= 0) return false;
    _isDealADFeature = false;
    _freeGames.setADFeatureState(true);
    lockThemeFooter();
    if (_footer) _footer->setLabelDescription("notFS_notWin");  // the last spin's win is none of theirs
    enterThemeDealList.set("free_game", free_game).set("spin_free_game", true);
    dealEnterProcessAndEnterTheme();
    return true;
}

void ThemeControl::endADPause(bool plays) {
    timers().unscheduleFunc("video's game", this);
    resumeTheme({getThemeId()});
    if (!plays && std::exchange(_isDealADFeature, false)) dealEnterProcessAndEnterTheme();
}

/// The last of what was left unfinished. While its game is asked for, the entry waits; the game then takes over.
void ThemeControl::dealADFeatureData() {
    const Value granted = enterThemeDealList["has_ad_feature"];
    enterThemeDealList.erase("has_ad_feature");
    _isDealADFeature = true;
    setThemeADFeatureTag(granted);
    if (!pauseFromTheme) dealEnterProcessAndEnterTheme();
}

void ThemeControl::dealADFeatureResumeRet(const Value& reply) {
    if (reply["bonus_game"].has("ad_feature") || reply["free_game"].has("ad_feature"))
        _freeGames.setADFeatureState(true);
}

}
