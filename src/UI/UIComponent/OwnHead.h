#pragma once
// The player's own picture, wherever libUI::updateCommonHeadSelf has drawn it.

#include "engine/App.h"
#include "engine/scene/Node.h"
#include "src/UI/UIComponent/CommonHead.h"

namespace ravo {

inline constexpr int64_t kBirthdayHead = 133;

class OwnHead : public Single<OwnHead> {
public:
    /// Draws the picture, and keeps it up to date for as long as the node lives.
    void show(Node& node, float head_size, bool is_frame);
    void setUserIconId(int64_t id);  ///< 0: he has chosen none
    int64_t getUserIconId() const;

private:
    struct Place {
        NodeHandle node;
        CommonHead::Head head;
    };
    void redraw();

    int64_t _chosen = 0;
    std::vector<Place> _places;
};

}
