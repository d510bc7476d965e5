#pragma once
// Fades the music that plays, outside a slot. A slot has a fade of its own, of the same name.

namespace ravo {

/// Volumes are parts of the player's own, 0 to 1. It takes the place of a running fade, and outlasts the scene.
void dealMusic_FadeLoopMusic(double seconds, float from, float to);
void dealMusic_StopFadeLoopMusic();  ///< the volume stays where it is

}
