/*
 * Each backup sets a flag that the matching recover step clears, so recovering something that was
 * not taken changes nothing. Both recover steps run when the count falls to zero. The scene noted
 * at the latest addDialogCount() then decides whether the old state still fits.
 */
#include "src/Systems/AroundTheWorld/DialogHandOver.h"

#include "src/Common/GameScene.h"
#include "src/Common/Music.h"
#include "src/Common/MusicFade.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/ScreenControl.h"

namespace ravo {

void DialogHandOver::addDialogCount() {
    ++_count;
    _scene = scene();
}

void DialogHandOver::reduceDialogCount() {
    // A call at zero is ignored, so the count never goes negative. With two dialogs open, the
    // first call leaves 1 and returns, and the second recovers.
    if (_count == 0 || --_count > 0) return;
    recoverPortrait();
    recoverBgm();
}

void DialogHandOver::backupPortrait() {
    if (_count > 0 || !ScreenControl::getInstance().isPortrait) return;
    ScreenControl::getInstance().setScreenOrientation(false);
    _turnedFromPortrait = true;
}

void DialogHandOver::recoverPortrait() {
    if (std::exchange(_turnedFromPortrait, false) && _scene && _scene.get() == scene())
        ScreenControl::getInstance().resumeScreenOrientation();
}

bool DialogHandOver::backupBgm() {
    if (_count > 0) return false;
    _tookMusic = true;
    _savedMusic = AudioControl::getInstance().getCurMusicParams();
    dealMusic_FadeLoopMusic(0.5, 1, 0);
    return true;
}

void DialogHandOver::playBgm() {
    dealMusic_StopFadeLoopMusic();
    playMusicII(atwRes().folder() + "/sounds/bgm");
    AudioControl::getInstance().refreshAllAudioVolume();
}

void DialogHandOver::recoverBgm() {
    if (!std::exchange(_tookMusic, false) || !scene()) return;
    dealMusic_StopFadeLoopMusic();
    AudioControl& audio = AudioControl::getInstance();
    // In another scene only the fade is stopped and the volume refreshed; the music playing there
    // goes on.
    if (_scene.get() == scene()) {
        stopMusic();
        if (_savedMusic) audio.playMusic(*_savedMusic);
    }
    audio.refreshAllAudioVolume();
}

}
