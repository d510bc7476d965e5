/*
 * Reads the seasonal challenge's settings from JSON into typed tables, once, in the constructor.
 * Small helpers turn lists, package rows and game rows into their types; some tables are kept as
 * raw values for their users to read. Afterwards the games can be looked up by tag or by message
 * key.
 */
#include "src/Systems/ActivityB/ActivityBConfig.h"

#include "engine/storage/Files.h"
#include "src/Common/DataFile.h"

namespace ravo {

namespace {

// Names are given without folder or extension; both tables used here lie in config/challenge.
Value readChallengeTable(std::string_view name) {
    DataPlace place("config/challenge/" + std::string(name));
    return readData(place);
}

std::vector<std::string> textList(const Value& list) {
    std::vector<std::string> texts;
    for (const Value& each : list.items()) texts.push_back(each.asText());
    return texts;
}

// Turns an object of lists into a map with the same keys, keeping the order within each list.
ActivityBConfig::ByTag<std::vector<std::string>> textLists(const Value& table) {
    ActivityBConfig::ByTag<std::vector<std::string>> lists;
    for (const auto& [key, list] : table.fields()) lists.emplace(key, textList(list));
    return lists;
}

/// Rows of [type, key] or [type, key, {priority, order}].
std::vector<ChallengePackage> packageList(const Value& rows) {
    std::vector<ChallengePackage> packages;
    for (const Value& row : rows.items()) {
        ChallengePackage entry{{static_cast<int>(row[0].asInt()), row[1].text()}, {}};
        // The third element is optional. A row of [type, key] keeps the default priority.
        if (const Value& place = row[2]) {
            entry.priority = {static_cast<DOWNLOAD_PRIORITY>(place["priority"].asInt()),
                              static_cast<int>(place["order"].asInt())};
        }
        packages.push_back(std::move(entry));
    }
    return packages;
}

BTagConfig readGameRow(const Value& row) {
    constexpr std::string_view kRelevance = "relevance_s";
    BTagConfig game;
    game.messageKey = row["messageKey"].asText();
    game.tokenKey = row["tokenKey"].asText();
    game.ctl = row["ctl"].asText();
    for (const Value& pair : row["boosterKeys"].items())
        game.boosterKeys.push_back({pair[0].asText(), pair[1].asText()});
    game.boosterDialogs = textList(row["boosterDialogs"]);
    game.resource = packageList(row["resource"]);
    // The season number is part of the field's name: "relevance_s12" leaves "12" after the prefix,
    // so its packages are stored under 12. Fields without the prefix are skipped.
    for (const auto& [key, packages] : row.fields())
        if (key.starts_with(kRelevance))
            game.relevance[Value(key.substr(kRelevance.size())).asInt()] = packageList(packages);
    game.palette = row["look"]["palette"].asText();
    game.motif = row["look"]["motif"].asText();
    return game;
}

}

ActivityBConfig::ActivityBConfig() {
    // The downloader and the player model ask also where there are no resources, as in their tests.
    if (!app().files().exists("config/challenge/ActivityBConfig.json")) return;
    // Reached only if the file exists. Otherwise the tables stay empty and find returns null for
    // every tag.
    const Value table = readChallengeTable("ActivityBConfig");
    for (const auto& [tag, row] : table["bTags"].fields()) bTags.emplace(tag, readGameRow(row));
    for (const auto& [tag, seasons] : table["bSeason"].fields())
        for (const Value& season : seasons.items()) bSeason[std::string(tag)].push_back(season.asInt());
    // JSON keys are text, so the season to replace is turned into a number: "7": 9 under a tag
    // means that season 7 maps to 9.
    for (const auto& [tag, forced] : table["bSeasonForceMap"].fields())
        for (const auto& [from, to] : forced.fields())
            bSeasonForceMap[std::string(tag)][Value(from).asInt()] = to.asInt();
    // The file lists keys under each tag; this turns it round, so that a key leads to its tag.
    for (const auto& [tag, keys] : table["bSeasonConnectKey"].fields())
        for (const Value& key : keys.items()) bSeasonConnectKey.emplace(key.asText(), tag);
    bSpecialKey = textList(table["bSpecialKey"]);
    bZoneOrder = textLists(table["bZoneOrder"]);
    bZoneInfoOrder = textLists(table["bZoneInfoOrder"]);
    bZone = table["bZone"];
    bStoreSeason236 = table["bStoreSeason236"].asInt();
    bStorePrize = table["bStorePrize"];
    bStorePrizeOrder = table["bStorePrizeOrder"];
    rank_reward = table["rank_reward"];
    // A second file, read without a check of its own, so it has to be shipped along with the
    // first.
    PrizeConfig = readChallengeTable("PrizeConfig");
}

const BTagConfig* ActivityBConfig::find(std::string_view tag) const {
    // An unknown tag gives null, so callers must check. The pointer leads into bTags and is valid
    // only as long as that entry stays.
    const auto found = bTags.find(tag);
    return found == bTags.end() ? nullptr : &found->second;
}

std::string ActivityBConfig::tagOfMessageKey(std::string_view messageKey) const {
    // Searches all the games, since the map is ordered by tag and not by message key. The first
    // match is returned, and an empty text if there is none.
    for (const auto& [tag, game] : bTags)
        if (game.messageKey == messageKey) return tag;
    return {};
}

}
