/*
 * Connects the multiplier reel, its host and the rewarded video. The reel's type and result are
 * kept here between the request for the video and the claim of its reward. The video's outcome
 * goes back to the host as events, so the controller needs no pointer to it.
 */
#include "src/Systems/AdvertiseSet/AdvertiseSetController.h"

#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Network/Socket.h"
#include "src/Systems/AdvertiseSet/AdvertiseMulNode.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

// A missing type equals neither name, so it gets 1, like any other type.
int reelSubtype(const std::optional<std::string>& wheel_type) {
    if (wheel_type == "honor_mission") return 2;
    return wheel_type == "first_quest" ? 3 : 1;
}

Value reelFields(std::string_view wheel_type, int wheel_result) {
    return Value::map({{"wheel_type", wheel_type}, {"wheel_result", wheel_result}});
}

void tellReelHost(std::string_view event) { EventCenter::getInstance().pushEvent(event); }

}

void AdvertiseSetController::load() {
    setAdReceiver(ADSource::adMulReel,
                  {.failure = [] { tellReelHost(EVENTNAMES::ADVERTISE::MUL_AD_ERROR); },
                   .close = [] { tellReelHost(EVENTNAMES::ADVERTISE::MUL_AD_CLOSE); },
                   .success = [](const Value&) { tellReelHost(EVENTNAMES::ADVERTISE::MUL_AD_SUCCESS); },
                   .claimFields = [this] { return reelFields(getWheelType(), getWheelResult()); }});
}

void AdvertiseSetController::showReelAd(const MulReelData& data) {
    setMulReelData(data);
    adControl().showAds(ADType::REWARDVIDEO, ADSource::adMulReel, reelSubtype(data.wheel_type));
}

void AdvertiseSetController::setMulReelData(const MulReelData& data) {
    // Each field is replaced only when given, so a host can set the type early and the result
    // after the spin.
    if (data.wheel_type) _reel.wheel_type = data.wheel_type;
    if (data.wheel_result) _reel.wheel_result = data.wheel_result;
}

void AdvertiseSetController::sendGetAdWheelResult(std::string_view wheel_type, int wheel_result) {
    potp().send("get_ad_wheel_result", reelFields(wheel_type, wheel_result));
}

bool AdvertiseSetController::hadDownloaded() const {
    return !downloads().needDownload({DOWNLOAD_TYPE::SYSTEMAD, "advertise_mul"});
}

AdvertiseMulNode* AdvertiseSetController::getAdvertiseMulNode(Node& parent, bool isNew, Vec2 pos) const {
    // The layouts come from the package, so nothing may be built before it is there.
    if (!hadDownloaded()) return nullptr;
    // The parent owns the reel; the pointer returned is valid only as long as the reel stays in
    // the tree.
    AdvertiseMulNode* reel = parent.addChild(std::make_unique<AdvertiseMulNode>(isNew));
    reel->setPosition(pos);
    return reel;
}

Node* AdvertiseSetController::getAdvertiseMulShow(Node& parent) const {
    // Null also when the layout could not be created, so callers must check even after
    // hadDownloaded().
    Node* badge = hadDownloaded() ? libUI::createCreatorNode(parent, "advertise_set/advertise_mul/ui/badge") : nullptr;
    return badge ? badge->item("root") : nullptr;
}

}
