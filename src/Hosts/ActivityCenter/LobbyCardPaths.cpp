/*
 * Turns a path written in an activity's entry into one for this device, by filling in its
 * placeholders one after the other. The theme id, season, language and package come first, from
 * the activity centre, the season keys and the download data. {current_language} comes last,
 * because whether it is filled or left empty depends on which file exists.
 */
#include "engine/storage/Files.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Download/SeasonKeys.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityDownloads.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"
#include "src/UI/Language/LanguageController.h"

namespace ravo {

namespace {

/// Asks for the value only when the path has the placeholder.
void fillPlaceholder(std::string& path, std::string_view placeholder, const std::function<std::string()>& value) {
    size_t at = path.find(placeholder);
    if (at == path.npos) return;
    const std::string text = value();
    // The search resumes behind the inserted text, so a value is not expanded again. With tid 12,
    // "a/{tid}/{tid}.png" is replaced at 2, searched from 4, found at 5, and ends as
    // "a/12/12.png".
    for (; at != path.npos; at = path.find(placeholder, at + text.size())) path.replace(at, placeholder.size(), text);
}

}

std::string fillActivityPath(const ActivityConfigEntry& entry, std::string_view written) {
    std::string path(written);
    if (path.find('{') == path.npos) return path;
    const std::optional<int> tid = activityCenter().getActivityThemeID(entry.name);
    // Leaving here keeps *tid below from being read without a value.
    if (!tid && path.find("{tid}") != path.npos) return {};

    const LanguageController& languages = LanguageController::getInstance();
    const ActivityPackage package = activityDownloads().getDownKeyAndDownTypeEnumByAcName(entry.name);
    fillPlaceholder(path, "{tid}", [&] { return std::to_string(*tid); });
    fillPlaceholder(path, "{season}", [&] { return seasonKeys().suffixOf(entry.game); });
    fillPlaceholder(path, "{language}", [&]() -> std::string {
        if (package.key.empty()) return {};
        return languages.getActivityLanguageResSuffix(languages.getResAvailableLanguageKey(package.key, package.type));
    });
    fillPlaceholder(path, "{package}", [&] {
        std::string root = package.key.empty() ? "" : downloads().getResRootPath({package.type, package.key});
        if (root.ends_with('/')) root.pop_back();
        return root;
    });

    if (path.find('{') == path.npos) return path;
    std::string translated = path;
    fillPlaceholder(translated, "{current_language}", [&] { return languages.getActivityLanguageResSuffix(); });
    // The .json test lets a path written without its extension count as present.
    if (app().files().exists(translated) || app().files().exists(translated + ".json")) return translated;
    fillPlaceholder(path, "{current_language}", [] { return std::string(); });
    return path;
}

}
