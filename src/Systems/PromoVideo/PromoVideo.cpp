/*
 * Registers the video dialog's factory among the views, and closes an open dialog when the app
 * enters the foreground, except on iOS.
 */
#include "src/Systems/PromoVideo/PromoVideo.h"

#include "src/Common/Native.h"
#include "src/Common/Views.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/ActivityViews.h"
#include "src/Systems/PromoVideo/VideoDialog.h"

namespace ravo {

namespace {

constexpr ViewClass kPromoVideoViews[] = {{activityViews::kCommonPopups, "VideoDialog",
                                           [](const Value& data) -> Own<Node> { return makeVideoDialog(data); }}};

}

void loadPromoVideo() {
    Views::getInstance().add(kPromoVideoViews);
    // The handler stays registered whether or not a dialog is open; hideVideoDialog checks that
    // itself.
    EventCenter::getInstance().registerEvent(EVENTNAMES::SYSTEM::ENTER_FOREGROUND, "PromoVideo", [] {
        if (!isIOS()) hideVideoDialog();
    });
}

}
