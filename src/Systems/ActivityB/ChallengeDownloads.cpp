/*
 * Works out which packages a challenge game needs in its season and language, fetches the missing
 * ones and reports the course of it through events. downloadResource opens an entry in _running;
 * the downloader's callbacks then update it until finish or onGivenUp removes it and sets the
 * game's flag. A change of language either fetches translations at once or notes the game, so that
 * its next download includes them. Folders of past seasons are removed by a delayed sweep.
 */
#include "src/Systems/ActivityB/ChallengeDownloads.h"

#include "engine/storage/Files.h"
#include "src/Common/GameScene.h"
#include "src/Common/PackageFetch.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeEvents.h"
#include "src/Systems/ActivityB/ChallengeGames.h"
#include "src/Systems/ActivityB/ChallengeSeasons.h"
#include "src/UI/Language/LanguageController.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr int kRelevanceReach = 50;      // seasons for which a list of further packages holds
constexpr double kProgressInSlot = 0.3;  // seconds between two reports while a slot is played

Package inThisSeason(const Package& plain) { return {plain.type, challengeHub().ConvertKeyWithBSeason(plain.key)}; }

Package translationOf(const Package& package, std::string_view language) {
    return {package.type, package.key + "_" + LanguageController::getInstance()._getLanguageResKey(language)};
}

void fetchTranslation(const Package& package) {
    if (downloads().needDownload(package)) downloads().downloadRes({.package = package});
}

}

// Takes the list with the latest starting season not after the game's own. With lists from 200 and
// 240, season 245 uses that of 240; season 291 gets nothing, because 291 - 240 = 51 exceeds the
// reach, and season 199 lies before the first list.
std::vector<ChallengePackage> ChallengeDownloads::getRelevanceRes(std::string_view bTag) const {
    const BTagConfig* game = challengeConfig().find(bTag);
    if (!game) return {};
    const int season = challengeHub().getBSeasonByBTag(bTag);
    const auto later = game->relevance.upper_bound(season);
    if (later == game->relevance.begin()) return {};
    const auto& [since, packages] = *std::prev(later);
    return season - since <= kRelevanceReach ? packages : std::vector<ChallengePackage>();
}

std::vector<ChallengePackage> ChallengeDownloads::getDownloadResList(std::string_view bTag) const {
    const BTagConfig* game = challengeConfig().find(bTag);
    // An unknown game, or one without resources, has an empty list, and hasDownloaded then answers
    // true for it.
    if (!game || game->resource.empty()) return {};
    std::vector<ChallengePackage> plain = game->resource;
    std::ranges::copy(getRelevanceRes(bTag), std::back_inserter(plain));
    plain.push_back({{DOWNLOAD_TYPE::BACTIVITY, ACTIVITY_B_SYS::STORE}, {}});
    plain.push_back({{DOWNLOAD_TYPE::SYSTEM, "b_zone"}, {}});

    const LanguageController& languages = LanguageController::getInstance();
    const std::string& language = languages.getLanguageKey();
    // English has no translation packages. After a change of language only the games noted in
    // _withLanguage get theirs here; for the others downloadAllLanguageRes has asked for them
    // directly.
    const bool withLanguage =
        language != LANGUAGE::ENGLISH && (!languages.isChangedLanguage() || _withLanguage.contains(bTag));
    std::vector<ChallengePackage> list;
    for (const ChallengePackage& entry : plain) {
        const Package package = inThisSeason(entry.package);
        list.push_back({package, entry.priority});
        // Not every package has a translation, so only those the downloader knows are listed.
        if (withLanguage && downloads().isResExist(translationOf(package, language)))
            list.push_back({translationOf(package, language), PRIORITY_DATA{DOWNLOAD_PRIORITY::NORMAL, 0}});
    }
    return list;
}

bool ChallengeDownloads::hasDownloaded(std::string_view bTag) const {
    return std::ranges::none_of(getDownloadResList(bTag),
                                [](const ChallengePackage& entry) { return downloads().needDownload(entry.package); });
}

void ChallengeDownloads::downloadResource(std::string_view bTag) {
    // The callbacks below outlive the caller's view, so they need their own copy of the tag.
    const std::string tag(bTag);
    std::vector<ChallengePackage> missing = getDownloadResList(tag);
    std::erase_if(missing, [](const ChallengePackage& entry) { return !downloads().needDownload(entry.package); });
    if (missing.empty()) return finish(tag, false);

    // A login drops what waits in the downloader's queue without a word, so a running download is asked for again. The
    // downloader fetches a package once, and keeps one set of callbacks for each key.
    Download& download = _running[tag];
    for (const ChallengePackage& entry : missing) {
        // try_emplace keeps the percentage already reached when a running download is asked for
        // again.
        download.percents.try_emplace(entry.package, 0);
        download.missing.insert(entry.package);
    }
    challengeHub().games().markUnloaded(tag);
    // Goes over the local list, because the callbacks may change or erase the entry in _running.
    for (const auto& [package, priority] : missing) {
        downloads().downloadRes({
            .package = package,
            .onSuccess = [this, tag, installed = package] { onInstalled(tag, installed); },
            .onProgress = [this, tag, loading = package](int percent, int64_t,
                                                         int64_t) { onProgress(tag, loading, percent); },
            .onError = [this, tag] { onGivenUp(tag); },
            .cbKey = "ActivityB_" + tag,
            .priority_data = priority,
        });
    }
}

void ChallengeDownloads::onProgress(const std::string& bTag, const Package& package, int percent) {
    // Progress may arrive after the end. The test must come first, since _running[bTag] would
    // create a new entry.
    if (!isDownloading(bTag)) return;
    _running[bTag].percents[package] = percent;
    if (!inTheme()) return reportProgress(bTag);
    // The report reads the percentages when the timer fires, so it carries the newest values
    // rather than those of this call.
    timers().addCallFunc(
        "progress_" + bTag, kProgressInSlot, [this, bTag] { reportProgress(bTag); }, this);
}

void ChallengeDownloads::reportProgress(const std::string& bTag) {
    // Tested again because the download may have ended while the timer was waiting.
    if (!isDownloading(bTag)) return;
    const auto& percents = _running[bTag].percents;
    double sum = 0;
    for (const auto& [package, percent] : percents) sum += percent;
    // A plain average in which each package weighs the same, whatever its size: 100, 50 and 0 give
    // 50. Packages present from the start are not counted.
    const double percent = sum / static_cast<double>(percents.size());
    if (percent == 100) setDownloadingFlag(bTag, true);
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_B::DOWNLOAD_PROGRESS,
                                         Value::map({{"name", bTag}, {"percent", percent}}));
}

void ChallengeDownloads::onInstalled(const std::string& bTag, const Package& package) {
    // Asks for the whole current list, not just the packages still noted as missing, since the
    // list depends on season and language.
    if (hasDownloaded(bTag)) {
        finish(bTag, true);
    } else if (isDownloading(bTag)) {
        std::set<Package>& missing = _running[bTag].missing;
        missing.erase(package);
        if (missing.empty()) downloadResource(bTag);  // the season has changed meanwhile
    }
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_B::UPDATE_RED);
}

void ChallengeDownloads::onGivenUp(const std::string& bTag) {
    // Several packages of one game may fail. The first failure removes the entry, so the later
    // ones end here and DOWNLOAD_FAILED is sent once for that download.
    if (_running.erase(bTag) == 0) return;
    setDownloadingFlag(bTag, false);
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_B::DOWNLOAD_FAILED, Value::map({{"name", bTag}}));
}

void ChallengeDownloads::finish(const std::string& bTag, bool wasFetched) {
    // Removed before the event goes out, so listeners no longer find the download running.
    _running.erase(bTag);
    setDownloadingFlag(bTag, true);
    // Listeners can tell a real download, 1 of 1, from a game that had everything already, 0 of 0.
    const int count = wasFetched ? 1 : 0;
    EventCenter::getInstance().pushEvent(
        EVENTNAMES::ACTIVITY_B::DOWNLOAD_FINISH,
        Value::map({{"is_finish", true}, {"name", bTag}, {"received", count}, {"total", count}}));
}

void ChallengeDownloads::downloadAllLanguageRes(std::string_view language) {
    if (language == LANGUAGE::ENGLISH) return;
    // If a base package is still missing, the tag is noted and its translations wait for the
    // game's own download. If the base is complete, no such download may follow, so they are
    // fetched now.
    const auto follow = [&](std::string_view tag, const std::vector<ChallengePackage>& resource) {
        for (const ChallengePackage& entry : resource)
            if (downloads().needDownload(inThisSeason(entry.package))) _withLanguage.emplace(tag);
        if (_withLanguage.contains(tag)) return;
        for (const ChallengePackage& entry : resource)
            fetchTranslation(translationOf(inThisSeason(entry.package), language));
    };
    for (const auto& [tag, game] : challengeConfig().bTags) follow(tag, game.resource);
    // The store is shared by the games and is no tag of its own in the config, so it is followed
    // separately.
    follow(ACTIVITY_B_SYS::STORE, {{{DOWNLOAD_TYPE::BACTIVITY, ACTIVITY_B_SYS::STORE}, {}}});
}

void ChallengeDownloads::setDownloadingFlag(std::string_view bTag, bool flag) {
    // An empty tag is never marked; it takes the other branch, where erasing it changes nothing.
    if (flag && !bTag.empty())
        _marked.emplace(bTag);
    else
        _marked.erase(std::string(bTag));
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_B::UPDATE_RED);
}

void ChallengeDownloads::deleteUnuseResource() {
    // Of the login's season: a page of it may still be open when the next one has begun.
    const auto sweep = [season = challengeHub().getCurrentSeason()] {
        const ChallengeSeasons seasons(challengeConfig(), season);
        const std::vector<std::string> folders = app().files().list(resourceRoot());
        for (const std::string& key : seasons.getBActivityOldSeasonKeyNameList()) {
            // The whole folder is removed below, so a key must pass isPackageKey and be present on
            // disk. The binary search relies on list() returning the names in order.
            if (!isPackageKey(key) || !std::ranges::binary_search(folders, key)) continue;
            // The key does not tell its type, so the checksum is cleared under both.
            downloads().clearMD5({DOWNLOAD_TYPE::SYSTEM, key});
            downloads().clearMD5({DOWNLOAD_TYPE::BACTIVITY, key});
            app().files().removeFolder(resourceRoot() + key);
        }
    };
    constexpr double kStartEnds = 10;  // nobody waits for it
    timers().addCallFunc("sweep", kStartEnds, sweep, this);
}

}
