/*
 * Expands the rows of the activity registry into the packages they can ask for. Each row goes
 * through one of three cases, by its type and its resource key: every festival skin, every played
 * slot of a known type, or a system key with its seasonal forms. Related packages are added in
 * each case. The result is a set, so rows that share a package name it once.
 */
#include "tools/packres/ActivityKeys.h"

#include "engine/App.h"
#include "src/Hosts/Activity/ActivityRows.h"
#include "src/Systems/ActivityB/ActivityBConfig.h"
#include "src/Systems/ActivityB/ChallengeSeasons.h"

using namespace ravo;

namespace {

constexpr int kPlayedSlots[] = {101, 102, 103};
constexpr int kLastSkin = 12;

void addSystemKey(const std::string& key, std::set<Package>& packages) {
    packages.emplace(DOWNLOAD_TYPE::SYSTEM, key);
    // The plain key stays beside the ones converted for each season of each tag.
    for (const auto& [tag, seasons] : challengeConfig().bSeason)
        for (const int season : seasons)
            packages.emplace(DOWNLOAD_TYPE::SYSTEM, ChallengeSeasons(challengeConfig(), season).convertKey(key));
}

void addEntry(const ActivityConfigEntry& entry, std::set<Package>& packages) {
    if (checkIsAcFestival(entry.download_type)) {
        // The last skin is included: "f0" to "f12", thirteen keys.
        for (int skin = 0; skin <= kLastSkin; ++skin) packages.emplace(entry.download_type, "f" + std::to_string(skin));
    } else if (const int type = getDownTypeEnum(entry.resource_key)) {
        for (const int slot : kPlayedSlots) packages.emplace(type, slot);
    } else if (!entry.resource_key.empty()) {
        addSystemKey(entry.resource_key, packages);
    }
    for (const Package& related : entry.relatedPackages()) packages.insert(related);
}

}

std::set<Package> activityPackages(const std::filesystem::path& sources) {
    // Without activities there is nothing to read, and no App is set up.
    if (!std::filesystem::is_directory(sources / "config/activities")) return {};
    App app({.resources = {sources.string()}, .draws = false});
    std::set<Package> packages;
    for (const std::string& module : activityModuleFiles())
        for (const ActivityConfigEntry& entry : readActivityRows(module)) addEntry(entry, packages);
    return packages;
}
