/*
 * Queues the promo videos named by the schedule, fetches them and shows each stored one as a popup
 * when the lobby is entered. onSchedule fills the queue and parks the addresses, and
 * runDownloadAllVideoRes later fetches what was parked. A finished download sets up the lobby
 * entry again, whose handler calls showNextVideo. That takes one stored entry, marks it on the
 * device and opens a popup that calls it again when done. When the round ends, the cleanup of old
 * files is started and the lobby goes on.
 */
#include "src/Systems/ActComps/Video/ActivityComponent_Video.h"

#include "src/Absent/UserGuideControl.h"
#include "src/Common/GameScene.h"
#include "src/Common/HttpRequest.h"
#include "src/Common/RavoState.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/PopupController.h"

#include <algorithm>
#include <cctype>

namespace ravo {

namespace {

constexpr std::string_view kPlayVideoEntry = "play_video";
constexpr const char* kVideoLanguages[] = {"chinese", "german", "japanese"};

// Brings a language key to the form used in kVideoLanguages, so "German" finds "german". The
// unsigned char matters, as tolower is undefined for negative values.
std::string videoLanguage(std::string_view language) {
    std::string lower(language);
    std::ranges::transform(lower, lower.begin(), [](unsigned char c) { return std::tolower(c); });
    return lower;
}

// With the end time in the key, an activity that returns with a new one starts unseen.
std::string shownKey(std::string_view name, int64_t end_time) {
    return fmt::format("video_played_time_{}_{}", name, end_time);
}
// Has no end time, so it keeps just the last address shown under a name.
std::string shownUrlKey(std::string_view name) { return fmt::format("video_played_time_{}_url", name); }

bool isVideoStored(std::string_view url) { return !downloads().needDownloadVideo(url); }

void setPlayVideoData() { activities::addEnterHandleData(kPlayVideoEntry); }

void downActivityVideoRes(const std::string& url) {
    if (isVideoStored(url)) return;
    // The arguments can be ignored, since showNextVideo takes only entries whose video is stored.
    // In the lobby the entry is run again at once; elsewhere the video waits for the next visit.
    HttpRequest::getInstance().downloadVideo(url, [](const std::string&, bool) {
        setPlayVideoData();
        if (isInLobby()) LobbyThemeControl::getInstance().handleEnterLobby();
    });
}

/// Language copies have popup keys, but no dialog.
Popup popupOfLanguageCopy(std::string_view key) {
    // For "new_theme_german_popup" the ending is "_german_popup" and "new_theme" remains, which
    // must be a known entry. A key that merely ends like a copy is not caught.
    const auto isCopy = [key](const char* language) {
        const std::string ending = fmt::format("_{}_popup", language);
        return key.ends_with(ending) && ActivityCenterControl::getEntry(key.substr(0, key.size() - ending.size()));
    };
    return {.isAbsent = std::ranges::any_of(kVideoLanguages, isCopy)};
}

}

ActivityComponent& components::Video() { return activity<ActivityComponent_Video>(); }

void ActivityComponent_Video::load() {
    popups().addPopupRule(popupOfLanguageCopy);
    const auto play = [this](const Value&, Once<> next) {
        // Cleaning waits until the round of videos is over, and next is called in any case so that
        // the lobby's other entries follow.
        showNextVideo([this, next = std::move(next)]() mutable {
            cleanup.deleteUselessVideo();
            next();
        });
    };
    LobbyThemeControl::getInstance().addEnterHandler(kPlayVideoEntry, play, EnterOrder::Offers);
    EventCenter::getInstance().registerEvent(EVENTNAMES::USER::LANGUAGE_CHANGED, "ActivityComponent_Video", [this] {
        downloadMultiLanVideo(LanguageController::getInstance().getLanguageKey());
    });
}

// The marks on the device stay, so a new login does not repeat videos; the cleanup also keeps the
// names it has gathered.
void ActivityComponent_Video::reset() {
    _queue = {};
    _parked.clear();
    _languageUrls.clear();
    _debugMarks.clear();
}

// ---- The queue ----

void ActivityComponent_Video::onSchedule(const Value& daily_config) {
    for (const Value& record : daily_config["activity"].items()) {
        if (!record.has("type") || !record.has("videoUrl")) continue;
        const std::string name = activityCenter().getActivityName(static_cast<int>(record["type"].asInt()));
        // A disabled activity is skipped entirely, so its address does not reach the cleanup's
        // list from here either.
        if (activityCenter().getActivityEnableByID(name)) setActivityDataLoopVideo(record, name);
    }
}

void ActivityComponent_Video::setActivityDataLoopVideo(const Value& record, std::string_view name) {
    if (!record.has("videoUrl")) return;
    // Noted before the checks below, so a video that is not queued, for want of an order or during
    // the new user's task, still keeps its file.
    cleanup.addTodayVideoUrl(record["videoUrl"].asText());
    if (!record.has("video_order") || UserGuideControl::getInstance().isNewUserTask()) return;
    addActivityIntoVideoQueue(record, std::string(name), {});
    for (const std::string language : kVideoLanguages)
        if (record.has("videoUrl_" + language))
            addActivityIntoVideoQueue(record, fmt::format("{}_{}", name, language), language);
}

void ActivityComponent_Video::addActivityIntoVideoQueue(const Value& record, const std::string& name,
                                                        const std::string& language) {
    // For "german" this reads "videoUrl_german"; an empty language means the main video.
    const std::string url = record[language.empty() ? "videoUrl" : "videoUrl_" + language].asText();
    if (isActivityVideoHasShown(name, record["end_time"].asInt(), url)) return;
    _queue.push({name, record});
    setPlayVideoData();
    if (!language.empty()) _languageUrls[language][name] = url;
    // Only parked here; the download starts with runDownloadAllVideoRes.
    _parked.push_back({url, language});
}

void ActivityComponent_Video::showNextVideo(Once<> callback) {
    while (const std::optional<VideoEntry> entry = _queue.popActivityFromVideoQueue(isVideoStored)) {
        const auto& [name, record] = *entry;
        const int64_t end_time = record["end_time"].asInt();
        if (isActivityVideoHasShown(name, end_time, entry->url())) continue;  // two schedules have queued it
        if (!record.has("dialog") || record["dialog"] == 0) break;
        // Marked before the popup opens, so a second entry for the same video is passed over when
        // the popup calls back.
        if (record.has("end_time")) setActivityVideoShowTime(name, end_time, entry->url());
        const SharedCallback next(std::move(callback));  // a restart may drop it with the popup
        popups().addDialogToPopupTail(name + "_popup", {}, [this, next] { showNextVideo(next); });
        return;
    }
    // Reached when no stored video is left or an entry without a dialog has ended the round. The
    // popup path returns earlier because it has moved the callback away.
    callback();
}

// ---- Downloads ----

void ActivityComponent_Video::runDownloadAllVideoRes() {
    const std::string current = videoLanguage(LanguageController::getInstance().getLanguageKey());
    // The exchange empties the list, so a second call fetches nothing twice. Copies in other
    // languages are dropped here, but their addresses stay in _languageUrls for a later change of
    // language.
    for (const auto& [url, language] : std::exchange(_parked, {}))
        if (language.empty() || language == current) downActivityVideoRes(url);
}

void ActivityComponent_Video::downloadMultiLanVideo(std::string_view language) {
    // A language without copies gets an empty map here, and the loop does nothing.
    for (const auto& [name, url] : _languageUrls[videoLanguage(language)])
        HttpRequest::getInstance().downloadVideo(url);
}

// ---- What was shown ----

void ActivityComponent_Video::setActivityVideoShowTime(std::string_view name, int64_t end_time, std::string_view url) {
    libMM::setIntegerForKey(shownKey(name, end_time), 1);
    libMM::setStringForKey(shownUrlKey(name), url);
    libMM::flushUserDefault();
    if (state().appDebugMode) _debugMarks[std::string(name)] = end_time;
}

bool ActivityComponent_Video::isActivityVideoHasShown(std::string_view name, int64_t end_time,
                                                      std::string_view url) const {
    if (libMM::getIntegerForKey(shownKey(name, end_time)) != 1 || libMM::getStringForKey(shownUrlKey(name)) != url)
        return false;
    // These popups have a button that plays the video again, so a file that is gone is fetched anew.
    const bool keepsItsFile = name == "theme_pre_sale" || name == "new_theme";
    return !keepsItsFile || isVideoStored(url);
}

void ActivityComponent_Video::clearActivityVideoShowTime() {
    // Clearing the number is enough, as the check needs both it and the address to match.
    for (const auto& [name, end_time] : _debugMarks) libMM::setIntegerForKey(shownKey(name, end_time), 0);
}

}
