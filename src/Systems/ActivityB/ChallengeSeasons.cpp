/*
 * Works out which season's packages a game uses, from the config's lists and the zone's season,
 * and builds package keys with that season's suffix. Suffixes, converted keys and the list of
 * outdated keys all rest on seasonOf(), and a table in the config connects each key to its game.
 * The config is held by reference and must outlive the object.
 */
#include "src/Systems/ActivityB/ChallengeSeasons.h"

#include "src/Systems/ActivityB/ActivityBConfig.h"

#include <algorithm>

namespace ravo {

namespace {

// The blast game's short events of later seasons use the packages of this one.
constexpr int kBlastEventSeason = 239;

std::string seasonSuffix(int season) { return season == 0 ? std::string() : "_s" + std::to_string(season); }

bool isKeptForBlast(int season) { return season == kBlastEventSeason || season == 248; }

}

int ChallengeSeasons::seasonOf(std::string_view bTag) const {
    const auto listed = _config.bSeason.find(bTag);
    if (listed == _config.bSeason.end()) return 0;
    const auto forced = _config.bSeasonForceMap.find(bTag);
    int newest = 0;
    for (int season : listed->second) {
        // The forced season takes the listed one's place before the comparison, so it too must not
        // lie beyond the zone's. With 230, 250 and 270 listed and the zone in 260, the result is
        // 250; if 250 is forced to 240, it is 240.
        if (forced != _config.bSeasonForceMap.end() && forced->second.contains(season))
            season = forced->second.at(season);
        if (season <= _zoneSeason) newest = std::max(newest, season);
    }
    return newest;
}

std::string ChallengeSeasons::suffixOf(std::string_view bTag) const { return seasonSuffix(seasonOf(bTag)); }

std::string_view ChallengeSeasons::ownerOf(std::string_view key) const {
    const auto found = _config.bSeasonConnectKey.find(key);
    return found == _config.bSeasonConnectKey.end() ? std::string_view() : found->second;
}

std::string ChallengeSeasons::convertKey(std::string_view key) const {
    const std::string_view owner = ownerOf(key);
    if (owner.empty()) return std::string(key);
    int season = seasonOf(owner);
    // In seasons 248 and 258 the key "blast" keeps its own suffix, while the game's other keys get
    // "_s239".
    if (owner == ACTIVITY_B::BLAST && key != "blast" && (season == 248 || season == 258)) season = kBlastEventSeason;
    return std::string(key) + seasonSuffix(season);
}

std::vector<std::string> ChallengeSeasons::getBActivityOldSeasonKeyNameList() const {
    std::vector<std::string> old;
    for (const auto& [tag, seasons] : _config.bSeason) {
        const int current = seasonOf(tag);
        for (const int season : seasons) {
            // The exception goes by number alone, so seasons 239 and 248 are kept for every game.
            // If seasonOf() gives 0, nothing counts as old.
            if (season >= current || isKeptForBlast(season)) continue;
            for (const auto& [key, owner] : _config.bSeasonConnectKey)
                if (owner == tag) old.push_back(key + seasonSuffix(season));
        }
    }
    return old;
}

std::vector<std::string> ChallengeSeasons::gamesNewestFirst() const {
    std::multimap<int, std::string, std::greater<>> bySeason;
    for (const auto& [tag, seasons] : _config.bSeason) {
        if (tag == ACTIVITY_B_SYS::STORE || tag == ACTIVITY_B::GOF) continue;
        // Needs the seasons in ascending order. Forced seasons play no part here.
        const auto later = std::ranges::upper_bound(seasons, _zoneSeason);
        if (later != seasons.begin()) bySeason.emplace(*std::prev(later), tag);
    }
    std::vector<std::string> tags;
    for (const auto& [season, tag] : bySeason) tags.push_back(tag);
    return tags;
}

}
