/*
 * Holds the features' journey steps in one shared map, filled by addJourneyStep and read by
 * findJourneyStep.
 */
#include "src/Journey/FeatureSteps.h"

#include "engine/App.h"
#include "engine/base/Guard.h"

#include <map>

namespace ravo {

namespace {

struct FeatureSteps : Single<FeatureSteps> {
    std::map<std::string, JourneyStep> byName;
};

}

void addJourneyStep(std::string name, JourneyStep step) {
    // try_emplace leaves an existing entry alone, so the first step of a name stays in use and the
    // second is only reported.
    if (!FeatureSteps::getInstance().byName.try_emplace(name, std::move(step)).second)
        reportFault("journey step " + name, "is registered twice");
}

JourneyStep findJourneyStep(const std::string& name) {
    const auto& steps = FeatureSteps::getInstance().byName;
    const auto found = steps.find(name);
    // Test the result before calling it: an empty std::function throws when called.
    return found == steps.end() ? JourneyStep() : found->second;
}

}
