// The places and parts of ActivityConfig.

#include "src/Common/DataFile.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/ActivityCenter/ActivityConfig.h"

namespace ravo {

namespace {

// Answers which activities may switch on a part of a screen, and which keys and ids their popups
// and entries have. The constructor reads config/activity_parts into a map from place to part to
// names, in the file's order. activityShowConfig looks up both levels there, while the other two
// functions work from the registry and from the name alone.
struct ActivityParts : Single<ActivityParts> {
    using Parts = std::map<std::string, std::vector<std::string>, std::less<>>;
    std::map<std::string, Parts, std::less<>> places;

    ActivityParts() {
        DataPlace file("config/activity_parts");
        for (const auto& [place, parts] : readData(file).fields())
            for (const auto& [part, names] : parts.fields())
                for (const Value& name : names.items())
                    places[std::string(place)][std::string(part)].push_back(name.asText());
    }
};

}

const std::vector<std::string>& ActivityConfig::activityShowConfig(std::string_view place, std::string_view part) {
    // Outlives the call, so an unknown place or part can be answered with a reference too.
    static const std::vector<std::string> kNone;
    const auto& places = ActivityParts::getInstance().places;
    const auto parts = places.find(place);
    if (parts == places.end()) return kNone;
    const auto names = parts->second.find(part);
    return names == parts->second.end() ? kNone : names->second;
}

std::vector<int> ActivityConfig::activityHNew() {
    std::vector<int> ids;
    for (const ActivityConfigEntry& entry : ActivityRegistry::getInstance().entries())
        if (entry.pos) ids.push_back(entry.id());
    return ids;
}

std::string ActivityConfig::hotPopupKeyByActName(std::string_view name) {
    // "summer_five_three" gives "summer_five_three_hot_popup"; a name "x" gives "x_popup".
    const bool hasOwn = name == "five_three_challenge" || name == "summer_five_three";
    return std::string(name) + (hasOwn ? "_hot_popup" : "_popup");
}

}
