/*
 * Wires the help and video buttons and redraws the video offer, the points and the activity
 * entrance when the dialog asks. A video locks its own button and the dialog's close button until
 * it calls back, then the offer is checked again and the next prize is offered.
 */
#include "src/Systems/AroundTheWorld/Map/MapButtons.h"

#include "engine/scene/Button.h"
#include "src/Common/PageIds.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Systems/AroundTheWorld/AtwLinks.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/Map/MapParts.h"
#include "src/Systems/AroundTheWorld/PrizeChain.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

namespace ravo {

void AtwMapButtons::attached() {
    Button& help = nodeAt<Button>(node(), "info_btn");
    addTouchEvent(&help, [&help] { atwOpeners().showInfoPop({}, atwMap::lockUntilCalled(help)); });
    addTouchEvent(node().item("ad_btn"), [this] { watchVideo(); });
}

bool AtwMapButtons::placeVideo() {
    const bool isOffered = adControl().allowShowAd(ADSource::AtwBags);
    nodeAt<Node>(node(), "ad_btn").setVisible(isOffered);
    _makeRoom(isOffered);
    return isOffered;
}

// Only this path records the button as shown. After a video placeVideo() is called directly, so
// the layout follows without counting another showing.
void AtwMapButtons::updateVideo() {
    if (placeVideo()) adControl().recordADBtnShow(Value::map({{"pid", PID::atw_level_ad_show}}));
}

void AtwMapButtons::updatePoints() { atwMap::showStorePoints(nodeAt<Label>(node(), "points.label_point")); }

void AtwMapButtons::updateEntrance() {
    // The old entrance goes first, so a repeated update replaces it instead of stacking icons; the
    // new one may be null.
    if (_entrance) _entrance->removeFromParent();
    _entrance = NodeHandle(atwMap::addActivityEntrance(node()));
}

void AtwMapButtons::watchVideo() {
    const SharedCallback freeVideo = atwMap::lockUntilCalled(nodeAt<Button>(node(), "ad_btn"));
    const SharedCallback freeClose = atwMap::lockUntilCalled(_close);
    atwLinks().tryShowAtwAds([this, freeVideo, freeClose, buttons = NodeHandle(&node())] {
        freeVideo();
        freeClose();
        // The map may be gone when the video ends. The handle is then empty and the members aren't
        // touched, while the prize is still offered.
        if (buttons) placeVideo();
        atwPrizes().offerNextOnMap();  // its points may have completed a goods
    });
    adControl().recordADBtnClick(Value::map({{"pid", PID::atw_level_ad_click}}));
}

}
