#pragma once
// The rules of the challenge's seasons: whose packages a game uses in a season of the zone, and what is outdated.

#include <string>
#include <string_view>
#include <vector>

namespace ravo {

class ActivityBConfig;

class ChallengeSeasons {
public:
    ChallengeSeasons(const ActivityBConfig& config, int zoneSeason) : _config(config), _zoneSeason(zoneSeason) {}

    int seasonOf(std::string_view bTag) const;             ///< 0: none
    std::string suffixOf(std::string_view bTag) const;     ///< "_s270", or empty
    std::string_view ownerOf(std::string_view key) const;  ///< the tag that the key is connected to, or empty
    std::string convertKey(std::string_view key) const;
    std::vector<std::string> getBActivityOldSeasonKeyNameList() const;
    std::vector<std::string> gamesNewestFirst() const;  ///< those that have come out, for the rules pages

private:
    const ActivityBConfig& _config;
    int _zoneSeason;  // 0: not known yet
};

}
