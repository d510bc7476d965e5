#pragma once
#include "src/UI/UIComponent/Attach.h"

namespace ravo {

/// A player's picture, round, around the node's own place.
class CommonHead : public Component {
public:
    struct Head {
        int64_t user_icon_id = 0;  ///< the picture that the player chose; any other number stands for one of them too
        float head_size = 100;
        bool is_frame = false;  ///< with a golden ring
    };
    void updateHead(const Head& head);
};

}
