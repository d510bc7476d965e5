#pragma once
// The tables of the seasonal challenge: res/config/challenge/, which the server reads too.

#include "engine/App.h"
#include "engine/base/Value.h"
#include "src/Common/ChallengeTags.h"
#include "src/Common/DownloadTypes.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace ravo {

/// One of a game's packages.
struct ChallengePackage {
    Package package;
    std::optional<PRIORITY_DATA> priority;
};

struct BoosterKey {
    std::string kind;     ///< "num": a count; "time": an end time in server seconds
    std::string dataTag;  ///< its name, also as a field of the game's record
};

/// One game.
struct BTagConfig {
    std::string messageKey;                   ///< the server's name of the game, and of its record in a reply
    std::string tokenKey;                     ///< the record's field that holds the token count; may be empty
    std::string ctl;                          ///< the name under which its controller is registered
    std::vector<BoosterKey> boosterKeys;      ///< in the order of the record's `boosters`
    std::vector<std::string> boosterDialogs;  ///< names of activities
    std::vector<ChallengePackage> resource;   ///< plain keys; the first is its root package
    std::map<int, std::vector<ChallengePackage>> relevance;  ///< further packages from a season on
    std::string palette, motif;                              ///< as in the activities' posters
};

class ActivityBConfig : public Single<ActivityBConfig> {
public:
    template <class T>
    using ByTag = std::map<std::string, T, std::less<>>;

    ActivityBConfig();
    const BTagConfig* find(std::string_view tag) const;              ///< null when unknown
    std::string tagOfMessageKey(std::string_view messageKey) const;  ///< empty when unknown

    ByTag<BTagConfig> bTags;

    // Seasons. The store's tag has rows here too.
    ByTag<std::vector<int>> bSeason;            ///< in which a tag got packages of its own, ascending
    ByTag<std::map<int, int>> bSeasonForceMap;  ///< a listed season that uses another one's packages
    /// By package key: the tag whose season it takes.
    std::map<std::string, std::string, std::less<>> bSeasonConnectKey;
    std::vector<std::string> bSpecialKey;  ///< keys that take the season of the season's new game

    // The zone.
    ByTag<std::vector<std::string>> bZoneOrder;      ///< by season, "default" or "default_186"
    ByTag<std::vector<std::string>> bZoneInfoOrder;  ///< "default"
    Value bZone;                                     ///< tag -> season suffix or "default" -> key -> image

    // The store. From the season `bStoreSeason236` on the server lists the goods.
    int bStoreSeason236 = 0;
    Value bStorePrize, bStorePrizeOrder;

    // The league, by room level: lists of tiers {min, max}; those of `PrizeConfig` have a `prize` too.
    Value rank_reward, PrizeConfig;
};

inline ActivityBConfig& challengeConfig() { return ActivityBConfig::getInstance(); }

}
