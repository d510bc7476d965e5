#pragma once
// The sounds of a slot that its controller asks for. One that a slot leaves out stays silent.

namespace ravo {

class ThemeSounds {
public:
    virtual ~ThemeSounds() = default;

    // --- The music below everything
    virtual void dealMusic_PlayNormalLoopMusic() {}
    virtual void dealMusic_SetLoopMusic(double /*volume*/) {}
    void dealMusic_MuteLoopMusic() { dealMusic_SetLoopMusic(0); }
    virtual void dealMusic_FadeLoopMusic(double /*seconds*/, double /*from*/, double /*to*/) {}
    virtual void setDelayToFadeOutLoopMusic() {}  ///< nobody plays: it goes after a while
    virtual void dealMusic_ExitBonusGame() {}     ///< back to the music from before it

    virtual void dealMusic_TouchBtnSpinMusic() {}
    virtual void lockThemeVoices(double /*seconds*/) {}

    // --- The dialogs of free games
    virtual void dealMusic_PlayFSEnterMusic() {}
    virtual void dealMusic_StopFSEnterMusic() {}
    virtual void dealMusic_PlayFSEnterClickMusic() {}
    virtual void dealMusic_PlayFSMoreMusic() {}
    virtual void dealMusic_StopFSMoreMusic() {}
    virtual void dealMusic_PlayFSMoreClickMusic() {}
    virtual void dealMusic_PlayFSCollectMusic() {}
    virtual void dealMusic_StopFSCollectMusic() {}
    virtual void dealMusic_PlayFSCollectClickMusic() {}
    virtual void dealMusic_PlayFSCollectEndMusic() {}
};

}
