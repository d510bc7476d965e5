/*
 * Starts the ad multiplier reel's controller and adds a journey step that plays the part of a
 * host: it places a reel, waits for its result and then asks for the video.
 */
#include "src/Systems/AdvertiseSet/AdvertiseSet.h"

#include "engine/render/View.h"
#include "src/Common/GameScene.h"
#include "src/Event/EventCenter.h"
#include "src/Journey/FeatureSteps.h"
#include "src/Systems/AdvertiseSet/AdvertiseMulNode.h"
#include "src/Systems/AdvertiseSet/AdvertiseSetController.h"

namespace ravo {

namespace {

/// "ads reel TYPE": a journey stands in for the reel's host.
std::string hostReelStep(const StepWords& words) {
    auto& reels = AdvertiseSetController::getInstance();
    AdvertiseMulNode* reel = reels.getAdvertiseMulNode(*scene(), true, app().view().size().center());
    if (!reel) return "the reel's package is missing";
    // The type is copied because the event comes long after `words` may have gone. The reel is
    // removed last, since this listener is registered on it.
    const auto showVideo = [&reels, reel, type = std::string(words.back())](const Value& result) {
        reels.showReelAd({type, static_cast<int>(result["result_mul"].asInt())});
        reel->removeFromParent();
    };
    EventCenter::getInstance().registerObjectEvent(EVENTNAMES::ADVERTISE::MUL_END_ROTATE, showVideo, reel);
    return "";
}

}

void loadAdvertiseSet() {
    AdvertiseSetController::getInstance().load();
    addJourneyStep("ads reel", hostReelStep);
}

}
