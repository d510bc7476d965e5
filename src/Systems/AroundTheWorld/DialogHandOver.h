#pragma once
// The first counted dialog takes the screen's orientation and the music from the scene; the last one gives them back.

#include "engine/scene/Node.h"
#include "src/Common/AudioControl.h"

namespace ravo {

class DialogHandOver : public Tracked {
public:
    int getDialogCount() const { return _count; }
    void addDialogCount();
    void reduceDialogCount();

    // Before the dialog is counted. Both act for the first one only.
    void backupPortrait();
    bool backupBgm();
    void playBgm();

private:
    void recoverPortrait();
    void recoverBgm();

    int _count = 0;
    NodeHandle _scene;  // what was taken goes back to this scene only: the next one sets its own
    bool _turnedFromPortrait = false;
    bool _tookMusic = false;
    std::optional<MusicParams> _savedMusic;
};

}
