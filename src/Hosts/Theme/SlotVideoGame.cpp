#include "src/Hosts/Theme/SlotVideoGame.h"

#include "src/Common/ThemePause.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Network/Socket.h"

namespace ravo {

static constexpr double kLongestWait = 10;  // seconds that the slot stands still for the server

void SlotVideoGame::setThemeADFeatureTag(const Value& result) {
    if (!LobbyThemeControl::getInstance().isADSendFeatureTheme(_slot.getThemeId())) return;
    _granted = result;
    if (canTriggerADFeature()) requestADFeature();
}

bool SlotVideoGame::canTriggerADFeature() const {
    return !_slot.inSpinOrFeature() && _granted && _theme->canTriggerADFeatureSpecial();
}

void SlotVideoGame::requestADFeature() {
    _granted = {};
    potp().send(COLLECT_AD_THEME_GAME, Value::map(), true);
    _slot.result().setProcessing(true);  // the server would take a spin that is paid now for the first free one
    pauseTheme({_slot.getThemeId()});
    timers().addCallFunc(
        "video's game", kLongestWait, [this] { endADPause(false); }, this);
}

void SlotVideoGame::playADSendFeature(const Value& reply) {
    // Later than the slot could wait: the server resumes the game on the next visit.
    if (!_slot.pauseFromTheme && _slot.inSpinOrFeature()) return;
    _slot.result().setProcessing(true);
    _slot.round().setTotalWin();
    endADPause(_theme->playADSendFeatureTheme(reply));
}

bool SlotVideoGame::playGrantedFreeGames(const Value& free_game) {
    if (free_game["free_spins"].asInt() <= 0) return false;
    _isResumed = false;
    _slot.freeGames().setADFeatureState(true);
    _slot.bars().lockThemeFooter();
    if (_footer) _footer->setLabelDescription("notFS_notWin");  // the last spin's win is none of theirs
    _slot.resume().playFreeGames(free_game);
    return true;
}

void SlotVideoGame::endADPause(bool plays) {
    timers().unscheduleFunc("video's game", this);
    _slot.result().setProcessing(plays);
    resumeTheme({_slot.getThemeId()});
    if (!plays && std::exchange(_isResumed, false)) _slot.resume().dealEnterProcessAndEnterTheme();
}

void SlotVideoGame::resume(const Value& granted) {
    _isResumed = true;
    setThemeADFeatureTag(granted);
    if (!_slot.pauseFromTheme) _slot.resume().dealEnterProcessAndEnterTheme();
}

}
