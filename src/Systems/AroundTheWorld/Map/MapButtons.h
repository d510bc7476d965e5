#pragma once
// The buttons round the main dialog's map: help, a video for bags, the store points and the entrance of an activity.

#include "engine/scene/Node.h"

namespace ravo {

class Button;

class AtwMapButtons : public Component {
public:
    /// `close` is locked while a video is on its way. `makeRoom` hears whether the video's button shows.
    AtwMapButtons(Button& close, std::function<void(bool)> makeRoom) : _close(close), _makeRoom(std::move(makeRoom)) {}
    void attached() override;

    void updateVideo();
    void updatePoints();
    void updateEntrance();

private:
    bool placeVideo();  ///< false: none is offered
    void watchVideo();

    Button& _close;
    const std::function<void(bool)> _makeRoom;
    NodeHandle _entrance;
};

}
