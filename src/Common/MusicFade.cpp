/*
 * Fades the music group's volume by a tween on the overlay node, under one tag by which it can be
 * stopped.
 */
#include "src/Common/MusicFade.h"

#include "engine/scene/Action.h"
#include "src/Common/AudioControl.h"
#include "src/Common/Nodes.h"

namespace ravo {

namespace {
constexpr int kLoopMusicFadeTag = 7302;
}

void dealMusic_FadeLoopMusic(double seconds, float from, float to) {
    const auto step = [from, to](Node&, float done) {
        // From 1 to 0.2, halfway through (`done` 0.5), the volume is 0.6.
        AudioControl::getInstance().volumeGroupAudio(from + (to - from) * done);
    };
    getNotificationNode().run(action::tween(static_cast<float>(seconds), step), kLoopMusicFadeTag);
}

void dealMusic_StopFadeLoopMusic() { getNotificationNode().stopAction(kLoopMusicFadeTag); }

}
