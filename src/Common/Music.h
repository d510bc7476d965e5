#pragma once
// Sounds by their name. A name is a track when it stands on the list in MusicNames.cpp, and plays in a loop in place of
// the track before it; every other name is an effect. The file is folder + name + ".mp3"; one that is missing plays
// nothing.
//
//   playMusic("click_btn");
//   playMusic("badge_get", "badge/sounds/");
//   playMusic("b_zone/sounds/bgm", "");  // a package's track: its name holds the folder

#include "engine/base/Handle.h"

#include <functional>
#include <string>
#include <string_view>

namespace ravo {

void loadMusic(std::string_view name, std::string_view resPath = "sounds/");
void playMusic(std::string_view name, std::string_view resPath = "sounds/", bool loop = false);
void playMusicII(std::string_view name);   ///< only a track, its name with the folder
void playMusicIII(std::string_view name);  ///< the same, once
/// Without a name, or with that of any track: the music, whichever it is. Else the effect of that name.
void stopMusic(std::string_view name = {});
void recoverBgm();  ///< the music of the place where the player is, from its beginning
void setLobbyMusic(std::function<void()> play);

// Dialogs with music of their own. What played before comes back when the dialog begins to close.
struct DialogMusic {
    const Tracked* node = nullptr;
    std::string music;  ///< a track, its name with the folder
    double delay = 0;   ///< seconds
};
void playBgMusic(const DialogMusic& dialog);
void playBgMusicII(const DialogMusic& dialog);  ///< the music before it stops at once; wants a delay
/// The music of a slot comes back silent: it begins again when the slot goes on, which sets the volume.
void recoverLastMusic(const Tracked* node);
void resumeThemeMusic();
void forgetThemeMusic();  ///< the player leaves the slot

// The player's switches. The settings screen has them read again after a change.
bool isSoundMute();
inline bool isMute() { return isSoundMute(); }
bool isMusicMute();
void refresh_G_SOUND_MUTE();
void refresh_G_MUSIC_MUTE();
/// Once, when the game begins to connect: the sounds that come first, and the switches.
void loadAllMusic();

bool isMusicName(std::string_view name);

}
