/*
 * Wires the feature into the game at startup: its controllers, the outcome of its ad, the server's
 * replies for its store, a tip that listens to the slots, and a journey step.
 */
#include "src/Systems/AroundTheWorld/AroundTheWorld.h"

#include "src/Hosts/Ads/AdSources.h"
#include "src/Journey/FeatureSteps.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwBetTip.h"
#include "src/Systems/AroundTheWorld/AtwEntries.h"
#include "src/Systems/AroundTheWorld/AtwLinks.h"
#include "src/Systems/AroundTheWorld/AtwRewards.h"
#include "src/Systems/AroundTheWorld/AtwStore.h"

namespace ravo {

void loadAroundTheWorld() {
    atw().load();
    atwEntries().load();
    // Either outcome goes to the links object; only a success brings a reply to pass on.
    setAdReceiver(ADSource::AtwBags, {.failure = [] { atwLinks().tryCallback(); },
                                      .success = [](const Value& reply) { atwLinks().onAdsCompleted(reply); }});
    systems().addRoutes({{"collect_atw_store", reply(&AtwStore::onCollectAtwStore)},
                         {"collect_atw_store_point_prize", reply(&AtwStore::onCollectAtwStorePointPrize)}});
    systems().listenToSlots<AtwBetTip>();
    addJourneyStep("atw download", [](const StepWords&) -> std::string {
        // Only starts the download; the step answers at once with whether the feature is enabled,
        // not whether the files have arrived.
        atw().downloadResource();
        return atw().isEnabled() ? "" : "the feature is switched off";
    });
    loadAtwRewards();
    loadAtwMap();
    loadAtwBags();
    loadAtwWildBag();
}

}
