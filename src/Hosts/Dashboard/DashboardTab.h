#pragma once
// A page of the dashboard. Its origin is the middle of the window; it is drawn for 1280 x 720, or 720 x 1280.

#include "engine/base/Value.h"
#include "engine/scene/Node.h"

namespace ravo {

class DashboardDialog;

struct DashboardTabOptions {
    DashboardDialog* parentDialog = nullptr;  ///< outlives the tab
    bool isPortrait = false;
    int index = 0;  ///< of the mission to show first; 0: none
    Value from_fm_c;
};

class DashboardTab : public Node {
public:
    virtual void show() = 0;  ///< the dashboard has opened, or is asked for again
    virtual void onShow() {}  ///< the tab has come to the front
    virtual void onHide() {}
    virtual void hide() {}  ///< for good
};

}
