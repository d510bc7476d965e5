/*
 * Connects ad sources to the controllers that act on the outcome of their videos. Each callback
 * fetches its controller when it runs, so registering creates none of them.
 */
#include "src/Hosts/Ads/AdReceivers.h"

#include "src/Absent/AmazingStampController.h"
#include "src/Absent/BuildYourDreamController.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/Ads/AdSources.h"
#include "src/Hosts/Ads/ThemeOffers.h"

namespace ravo {

void loadAdReceivers() {
    setAdReceiver(ADSource::LevelUp, {.success = [](const Value& reply) {
                      // A reply without the prize is passed over silently.
                      if (reply.has("level_up_prize")) collectCommonReward(reply["level_up_prize"]);
                  }});
    // The stamp album also keeps the callback of build-your-dream's video.
    const auto tellAlbum = [] { AmazingStampController::getInstance().tryCallback(); };
    // A failed video has to reach the album as well, or the callback it keeps would go on waiting.
    setAdReceiver(ADSource::StampPacks, {.failure = tellAlbum, .success = [](const Value& reply) {
                                             AmazingStampController::getInstance().onAdsCompleted(reply);
                                         }});
    setAdReceiver(ADSource::BydGet, {.failure = tellAlbum, .success = [](const Value& reply) {
                                         BuildYourDreamController::getInstance().onAdsCompleted(reply);
                                     }});
    // The source is captured by value, because the callbacks run long after the loop variable is
    // gone.
    for (const ADSource source : {ADSource::BigWin, ADSource::ThemeRestore})
        setAdReceiver(source, {.close = [source] { themeOffers().withdraw(source); },
                               .success = [source](const Value&) { themeOffers().onPaid(source); }});
}

}
