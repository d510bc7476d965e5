/*
 * Switches the layouts and the device between upright and landscape, and remembers the orientation
 * before the last switch so that it can be resumed.
 */
#include "src/UI/ScreenControl.h"

#include "src/Absent/MansionQuestController.h"
#include "src/Event/EventCenter.h"

#include <utility>

namespace ravo {

void ScreenControl::setScreenOrientation(bool portrait) {
    isPortrait = portrait;
    MansionQuestController::getInstance().onThemeLoadingPortrait();
    EventCenter::getInstance().pushEvent(EVENTNAMES::SYSTEM::CHANGE_PORTRAIT);
    if (portrait && needAdaptChrome()) {
        isPortrait = false;
        return;
    }
    // The orientation being left is kept, so resuming swaps the two: after landscape to vertical,
    // one resume gives landscape and a second gives vertical again.
    preOrientation = std::exchange(orientation, portrait ? ScreenOrientation::vertical : ScreenOrientation::Landscape);
    ravo::setScreenOrientation(orientation);
}

void ScreenControl::resumeScreenOrientation() { setScreenOrientation(preOrientation == ScreenOrientation::vertical); }

void ScreenControl::resetScreenOrientation() {
    ravo::setScreenOrientation(isPortrait ? ScreenOrientation::vertical : ScreenOrientation::Landscape);
}

void ScreenControl::reconnect() {
    isPortrait = false;
    orientation = preOrientation = ScreenOrientation::Landscape;
}

}
