#pragma once

#include "engine/scene/Node.h"

namespace ravo {

/// A slot's button that wins free games with a video; its origin is its middle. It shows while the slot is idle and a
/// video is ready, and starts the games that were granted at a busy moment.
class FreeGamesVideo : public Node {
public:
    FreeGamesVideo();

private:
    void refresh();
    void watch();
};

}
