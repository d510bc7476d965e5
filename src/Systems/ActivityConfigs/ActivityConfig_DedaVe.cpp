/*
 * Builds the rules of two lobby cards that both need level 2000. The collect card has no fixed
 * art: the name of the running activity serves as package, background folder and clip folder. Each
 * function reads that name anew, so all of them follow when another activity starts.
 */
#include "src/Absent/DedaVeController.h"
#include "src/Hosts/Activity/ActivityUtils.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

namespace ravo {

namespace {

constexpr int kDedaVeLevel = 2000;

/// The package and art folder of the collect activity that runs; empty without one.
std::string dedaVeCollection() {
    return cards::pathWord(DedaVeController::getInstance().getCurrentCollectAciivityCData()["activity_name"].text());
}

bool isDedaVeCollectionOffered() {
    // An offered card has a name at this moment. The functions below still test for an empty one,
    // because each reads the name again and would otherwise build paths without a folder.
    return DedaVeController::getInstance().isAvailable() && !dedaVeCollection().empty() &&
           cards::hasLevel(kDedaVeLevel);
}

std::vector<Package> dedaVePackages() {
    const std::string name = dedaVeCollection();
    if (name.empty()) return {};
    return {Package(DOWNLOAD_TYPE::SYSTEM, name)};
}

std::string dedaVeBackground() {
    const std::string name = dedaVeCollection();
    return name.empty() ? name : ActivityUtils::getImage(true, name, "lobby_display");
}

std::vector<LobbyCardSpine> dedaVeClips() {
    const std::string name = dedaVeCollection();
    if (name.empty()) return {};
    return {{.path = ActivityUtils::getSpinePathLanguage(name, "bg_display")},
            {.path = ActivityUtils::getSpinePathL(name, "persion")}};
}

}

ActivityRuleTable rulesOfDedaVe() {
    return {
        {"deda_ve_collect_c",
         {.enable_func = isDedaVeCollectionOffered,
          .relative_resource_key = dedaVePackages,
          .bgFunc = dedaVeBackground,
          .spineConfigFunc = dedaVeClips}},
        {"deda_ve_30703", {.enable_func = [] { return cards::hasLevel(kDedaVeLevel); }}},
    };
}

}
