#pragma once
// How the device is held. Upright slots and the dialogs that turn it for a while go through here.

#include "engine/App.h"
#include "src/Common/Native.h"

namespace ravo {

class ScreenControl : public Single<ScreenControl> {
public:
    bool isPortrait = false;  ///< the layouts in force: those for an upright screen end in "_v"

    void setScreenOrientation(bool portrait);
    void resumeScreenOrientation();  ///< undoes the last switch
    void resetScreenOrientation();   ///< the device may have forgotten it
    void reconnect();                ///< landscape; the login's scene turns the device

    bool getIsPortrait() const { return isPortrait && !needAdaptChrome(); }

private:
    ScreenOrientation orientation = ScreenOrientation::Landscape, preOrientation = ScreenOrientation::Landscape;
};

}
