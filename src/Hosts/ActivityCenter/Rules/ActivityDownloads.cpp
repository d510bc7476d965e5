/*
 * Works out which packages an activity needs and under which keys, and asks the download system
 * for them at the fitting time. A name becomes a type and key in
 * `getDownKeyAndDownTypeEnumByAcName`, and `packagesOf` adds the related packages; forced and
 * ordinary downloads both go through it. At login `handleCActivityDownload` brings the keys up to
 * date and notes in `_loginDownloadList` what the lobby waits for, and `downloadResAfterLogin` has
 * to follow it, as it fetches what that list lacks. For tomorrow's activities,
 * `preloadNextDayActivity` gathers a list and `preloadNextDayActivityRes` starts it.
 */
#include "src/Hosts/ActivityCenter/ActivityDownloads.h"

#include "src/Absent/UserGuideControl.h"
#include "src/Common/Widgets/TaskWait.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Download/SeasonKeys.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/ActivityConfig.h"
#include "src/Hosts/ActivityCenter/ActivityFacts.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Model/User.h"

#include <fmt/format.h>

#include <algorithm>

namespace ravo {

namespace {

constexpr int kFirstPurchaseCard = 43003;
constexpr std::string_view kHasStartedKey = "app_has_started";

/// The login reply's `login_load_type`: which activities' packages the lobby waits for.
enum LoginLoad {
    // Stands for a reply without the field. Like `NoActivities` it matches no case in
    // `isAwaitedAtLogin`, so no activity is waited for.
    NotSent = -1,
    NotReturning = 0,
    ComebackAndCenter = 1,
    PopupsAndCenter = 2,
    ComebackOnly = 3,
    NoActivities = 4
};

int loginLoadType() {
    // The user record only tells whether the type was sent; the value itself comes from
    // `activityFacts`.
    if (User::getInstance().getLoginLoadType().isNone()) return NotSent;
    return activityFacts().getComebackUserType();
}

bool isComebackActivity(std::string_view name) {
    return std::ranges::count(activityFacts().getComebackAcList(), name) > 0;
}

std::vector<std::string> popupsOfThisLogin() {
    return activityPopups().getActivityHotPop(activityPopups().managePopopList(true));
}

// `plain_key` may be empty until `changeAcDownloadKey` has filled it; up to then `resource_key` is
// still the plain one. The result is a reference into the entry, so copy it before changing that
// key.
const std::string& plainKeyOf(const ActivityConfigEntry& entry) {
    return entry.plain_key.empty() ? entry.resource_key : entry.plain_key;
}

/// Whether it has a package for each slot: its `resource_key` names the type then, and the slot's id is the key.
bool isThemeBound(const ActivityConfigEntry& entry) {
    // Type 0 means that the key names no download type. Festival types are left out because their
    // key comes from the skin, as "f" and a number.
    const int type = getDownTypeEnum(entry.resource_key);
    return type != 0 && !checkIsAcFestival(type);
}

/// A related package that is named without a type may be a dynamic one.
Package asOffered(const Package& related) {
    const Package dynamic(DOWNLOAD_TYPE::DYNAMIC, related.key);
    const bool isUnknown = related.type == DOWNLOAD_TYPE::SYSTEM && !downloads().isResExist(related);
    // The type is changed only if the package is missing as SYSTEM and present as DYNAMIC. If
    // neither exists, the package stays as it was named.
    return isUnknown && downloads().isResExist(dynamic) ? dynamic : related;
}

std::optional<int> tidOf(const Value& tid) { return tid ? std::optional(static_cast<int>(tid.asInt())) : std::nullopt; }

}

void ActivityDownloads::load() {
    // The flag has to be read before it is written. The first launch reads 0 and counts as a new
    // install for this whole run; a second call to `load` would already read 1 and lose that.
    _isNewInstall = libMM::getIntegerForKey(kHasStartedKey) == 0;
    libMM::setIntegerForKey(kHasStartedKey, 1);
}

// Clears the lists of one login. The install flag and the folder names in `_curActivityName` stay.
void ActivityDownloads::reset() {
    _loginDownloadList.clear();
    _preloadActivityRes.clear();
}

// ---- Which package ----

ActivityPackage ActivityDownloads::getDownKeyAndDownTypeEnumByAcName(std::string_view name,
                                                                     std::optional<int> tid) const {
    const ActivityConfigEntry* entry = ActivityCenterControl::getEntry(name);
    if (!entry) return {};
    const std::string& key = entry->resource_key;
    // Three cases follow. A slot's package is keyed by the slot's id, a festival's by "f" and the
    // skin, so that 12 gives "f12", and the rest are SYSTEM packages under the season's key. A
    // given `tid` replaces the current one, which is how tomorrow's package can be named today.
    if (isThemeBound(*entry)) {
        if (!tid) tid = activityCenter().getActivityThemeID(name);
        // Without an id the key stays empty, and the callers here take that as no package.
        return {key, getDownTypeEnum(key), tid ? std::to_string(*tid) : ""};
    }
    if (const int type = entry->download_type; checkIsAcFestival(type))
        return {key, type, tid ? "f" + std::to_string(*tid) : getFeativalCResKey(type, name)};
    return {std::string(getDownType(DOWNLOAD_TYPE::SYSTEM)), DOWNLOAD_TYPE::SYSTEM, seasonKeys().inSeason(key)};
}

std::string ActivityDownloads::getFeativalCResKey(int type, std::string_view name) const {
    // Without a current skin the key is "f0"; for a type that is no festival it is empty.
    return checkIsAcFestival(type) ? "f" + std::to_string(activityCenter().getActivityTID(name).value_or(0)) : "";
}

std::string ActivityDownloads::getPlainKey(std::string_view name) const {
    const ActivityConfigEntry* entry = ActivityCenterControl::getEntry(name);
    return entry ? plainKeyOf(*entry) : std::string();
}

std::vector<Package> ActivityDownloads::packagesOf(std::string_view name) const {
    const ActivityConfigEntry* entry = ActivityCenterControl::getEntry(name);
    if (!entry) return {};
    // The list is a copy, so retyping its packages leaves the registry entry alone.
    std::vector<Package> packages = entry->relatedPackages();
    std::ranges::transform(packages, packages.begin(), asOffered);
    // The activity's own package goes to the front, ahead of the related ones, and is left out if
    // it has no key.
    if (const ActivityPackage own = getDownKeyAndDownTypeEnumByAcName(name); !own.key.empty())
        packages.insert(packages.begin(), {own.type, own.key});
    return packages;
}

// Looks at the activity's own package only; `fetchPackage` checks the related ones as well.
bool ActivityDownloads::needDownloadByAcName(std::string_view name) const {
    const ActivityPackage package = getDownKeyAndDownTypeEnumByAcName(name);
    return !package.key.empty() && downloads().needDownload({package.type, package.key});
}

void ActivityDownloads::fetchPackage(int activity_type, std::string_view asker, std::function<void()> then,
                                     std::optional<PRIORITY_DATA> place) {
    // A set, because the count given to the wait below must match the downloads started: a package
    // listed twice is asked for once.
    std::set<Package> missing;
    for (const Package& package : packagesOf(activityCenter().getActivityName(activity_type)))
        if (downloads().needDownload(package)) missing.insert(package);
    // With nothing to fetch `then` runs at once, before this function returns, and no success
    // event is sent.
    if (missing.empty()) {
        if (then) then();
        return;
    }
    const auto wait = TaskWait::createTask(static_cast<int>(missing.size()), [then = std::move(then)] {
        if (then) then();
    });
    // Runs once for each package, so three missing packages send three events, while `then` waits
    // for the last of them. It is tied to `onSuccess`, so only a package that has arrived is
    // counted.
    const auto arrived = [activity_type, wait] {
        activities::pushEvent(EVENTNAMES::ACTIVITY_C::DOWNLOAD_SUCCESS, Value::map({{"activityType", activity_type}}));
        wait->done();
    };
    const std::string key = fmt::format("{} {}", asker, activity_type);  // activities may share a related package
    for (const Package& package : missing)
        downloads().downloadRes({.package = package, .onSuccess = arrived, .cbKey = key, .priority_data = place});
}

void ActivityDownloads::changeAcDownloadKey(std::string_view name) {
    ActivityConfigEntry* entry = ActivityRegistry::getInstance().find(name);
    // Starting from the plain key makes a repeated call harmless: the season is applied to the
    // same base again, not on top of an earlier season's key.
    if (!entry || !seasonKeys().isSeasonal(plainKeyOf(*entry))) return;
    // The plain key must be saved before the next line overwrites `resource_key`, which may be its
    // only copy.
    entry->plain_key = plainKeyOf(*entry);
    const std::string oldKey = std::exchange(entry->resource_key, seasonKeys().inSeason(entry->plain_key));
    // The lookup from key to name has to follow the change, or the new key would find no activity.
    activityCenter().updateResKey2ActName(oldKey, entry->resource_key);
}

// ---- Today ----

void ActivityDownloads::downloadCActivity(std::string_view name) {
    // Covers the related packages too. The kind of force is chosen for each package by its type,
    // so one activity can use both.
    for (const Package& package : packagesOf(name))
        downloads().forceEntranceDownload(
            package, isInClearPath(package.type) ? DOWN_FORCE_TYPE::AC_THEME : DOWN_FORCE_TYPE::C_ACTIVITY);
}

bool ActivityDownloads::isAwaitedAtLogin(std::string_view name, const Value& record) const {
    const int64_t loginCount = User::getInstance().getDailyLoginCount().asInt();
    // A function and not a value, so that the popup list is worked out only in the cases that ask
    // for it, and only if the checks before it have not decided.
    const auto isPopped = [&] { return std::ranges::count(popupsOfThisLogin(), name) > 0; };
    // The record must carry the number of today's login. A count of 0 is ruled out first, as it
    // would match a flag that is 0 as well.
    const bool isCenterFirst = loginCount != 0 && record["center_point_flag_by_login"].asInt() == loginCount;
    const auto isComeback = [&] {
        return isComebackActivity(name) || name == activityLobby().getActivityPromotionName();
    };
    switch (loginLoadType()) {
        case NotReturning:
            // On an install that has run before, each activity is waited for. A new install waits
            // only for those that pop up or come first in the centre.
            return !_isNewInstall || isPopped() || isCenterFirst;
        case ComebackAndCenter:
            return isComeback() || isCenterFirst;
        case PopupsAndCenter:
            return isPopped() || isCenterFirst;
        case ComebackOnly:
            return isComeback();
        default:
            return false;
    }
}

void ActivityDownloads::handleCActivityDownload(std::string_view name, const Value& record, bool is_login) {
    const ActivityConfigEntry* entry = ActivityCenterControl::getEntry(name);
    if (!entry || entry->resource_key.empty()) return;
    // The slot's folder and the season's key are settled before `downloadCActivity`, which builds
    // its packages from the entry as it stands then.
    if (const std::optional<int> tid = tidOf(record["tid"]); tid && isThemeBound(*entry))
        changeThemeACDownloadConfig(name, *tid, false);
    changeAcDownloadKey(name);
    if (is_login) {
        // At login an activity that is not awaited stops here and is left to
        // `downloadResAfterLogin`. Outside login the download starts directly and is not noted.
        if (!isAwaitedAtLogin(name, record)) return;
        _loginDownloadList.emplace_back(name);
    }
    downloadCActivity(name);
}

void ActivityDownloads::handleComebackAcDownload() {
    const auto forceIfEnabled = [this](const ActivityConfigEntry* entry) {
        if (entry && entry->enable_func && entry->enable_func()) downloadCActivity(entry->name);
    };
    auto& registry = ActivityRegistry::getInstance();
    // This card is forced whatever the load type, provided that it is enabled. An entry without an
    // `enable_func` counts as not enabled.
    forceIfEnabled(registry.findById(kFirstPurchaseCard));
    // These two load types take no comeback activities; the other types go on to the list.
    if (loginLoadType() == PopupsAndCenter || loginLoadType() == NoActivities) return;
    for (const int id : ActivityConfig::activityHNew())
        if (isComebackActivity(activityCenter().getActivityName(id))) forceIfEnabled(registry.findById(id));
}

void ActivityDownloads::downloadResAfterLogin() {
    // Popups come first in the list and are therefore asked for first. The others follow in
    // registry order if they have data, each name only if it is not there yet.
    std::vector<std::string> names = popupsOfThisLogin();
    for (const ActivityConfigEntry& entry : ActivityRegistry::getInstance().entries())
        if (activityCenter().getActivityDataByName(entry.name) && std::ranges::count(names, entry.name) == 0)
            names.push_back(entry.name);

    // What the login has already forced is skipped. The rest goes through `fetchPackage` with no
    // continuation, since nothing waits for it.
    for (const std::string& name : names)
        if (const ActivityConfigEntry* entry = ActivityCenterControl::getEntry(name);
            entry && std::ranges::count(_loginDownloadList, name) == 0)
            fetchPackage(entry->id(), "after login", {}, PRIORITY_DATA{DOWNLOAD_PRIORITY::NORMAL, 5});
}

// ---- Tomorrow ----

void ActivityDownloads::preloadNextDayActivity(const Value& next_day_activity) {
    // Cleared before the check for new users, so that they end up with an empty list and not with
    // an older one.
    _preloadActivityRes.clear();
    if (UserGuideControl::getInstance().isNewUserTask()) return;
    // Each item is a pair of activity id and `tid`. Ids without an entry or without a resource key
    // are passed over.
    for (const Value& pair : next_day_activity.items()) {
        const ActivityConfigEntry* entry = ActivityRegistry::getInstance().findById(static_cast<int>(pair[0].asInt()));
        if (!entry || entry->resource_key.empty()) continue;
        const std::optional<int> tid = tidOf(pair[1]);
        if (isThemeBound(*entry)) {
            // A slot's package cannot be named without its id, so only the related packages are
            // noted then.
            if (tid) preloadNextDayActivityTheme(entry->name, *tid);
        } else {
            const bool isSkin = tid && checkIsAcFestival(entry->download_type);
            // A festival with skin 12 is noted as "f12"; otherwise the resource key is used. It is
            // kept only if the download system knows such a package.
            const Package own(entry->download_type, isSkin ? "f" + std::to_string(*tid) : entry->resource_key);
            if (downloads().isResExist(own)) _preloadActivityRes.push_back(own);
        }
        for (const Package& related : entry->relatedPackages()) _preloadActivityRes.push_back(related);
    }
}

void ActivityDownloads::preloadNextDayActivityTheme(std::string_view name, int tid) {
    // For these names the slot itself is needed besides the activity's package: "new_theme" with
    // 305 notes THEME 305 and then 305 under the activity's own type.
    if (name == "theme_pre_sale" || name == "new_theme" || name == "theme_video")
        _preloadActivityRes.emplace_back(DOWNLOAD_TYPE::THEME, tid);
    else if (name == "mega77" || name == "mega77_extend")
        _preloadActivityRes.emplace_back(DOWNLOAD_TYPE::CRELATIVE, "mega77_win");
    // The download configuration has to know this slot's package before the preload is started
    // from the list.
    changeThemeACDownloadConfig(name, tid, true);
    _preloadActivityRes.emplace_back(getDownKeyAndDownTypeEnumByAcName(name, tid).type, tid);
}

void ActivityDownloads::preloadNextDayActivityRes() {
    for (const Package& package : _preloadActivityRes)
        if (downloads().needDownload(package)) downloads().preloadRes({.package = package});
}

// ---- The folders of the slots' activities ----

void ActivityDownloads::changeThemeACDownloadConfig(std::string_view name, int tid, bool preload) {
    const Package package(getDownKeyAndDownTypeEnumByAcName(name, tid).type, tid);
    downloads().changeThemeACDownloadConfig(package, preload);
    const std::string prefix = getFolderPrefix(package.type);
    // Keeps only the last part of the folder: a prefix "a/b_" and the key 305 give "b_305". A
    // prefix without a slash is kept whole, because `npos + 1` is 0. `checkHasThemeACRecent` looks
    // for these names.
    _curActivityName.insert(prefix.substr(prefix.rfind('/') + 1) + package.key);
}

bool ActivityDownloads::isAnyOn(std::string_view key) const {
    const std::vector<std::string> names = activityCenter().getActivityNamesByResKey(key);
    // A key that belongs to no activity counts as on. With several activities under one key, a
    // single playable one is enough.
    return names.empty() ||
           std::ranges::any_of(names, [](const std::string& name) { return activityCenter().canPlay(name); });
}

std::vector<Package> ActivityDownloads::packagesOfToday() const {
    using namespace DOWNLOAD_TYPE;
    // The type is written out because it can differ from the name: "theme_video" is listed as
    // NEWTHEME, just like "new_theme".
    constexpr std::pair<int, std::string_view> kActivities[] = {{NEWTHEME, "new_theme"},
                                                                {NEWTHEME, "theme_video"},
                                                                {MISSIONSTORE, "mission_store"},
                                                                {THEMEPRESALE, "theme_pre_sale"},
                                                                {MEGA77, "mega77"}};
    std::vector<Package> packages;
    for (const auto& [type, name] : kActivities)
        if (activityCenter().canPlay(name))
            if (const std::string key = getDownKeyAndDownTypeEnumByAcName(name).key; !key.empty())
                packages.emplace_back(type, key);
    // The loading view does not depend on an activity, so it is in the list each time.
    packages.emplace_back(LOADINGVIEW, User::getInstance().getLoadingAniId().asText());
    // Walks the type numbers themselves, both ends included, and takes each type's name as the
    // activity's name. A festival type added outside this range would not be found.
    for (int type = C_21100; type <= C_32002; ++type)
        if (const std::string_view name = getDownType(type); activityCenter().canPlay(name))
            packages.emplace_back(type, getFeativalCResKey(type, name));
    return packages;
}

bool ActivityDownloads::checkHasThemeACRecent(std::string_view folder) const {
    // A folder with a language in its name is looked up under its English name, so all languages
    // of a slot share one entry.
    const std::string_view language = getKeyLanguage(folder);
    return _curActivityName.contains(language.empty() ? std::string(folder)
                                                      : getEnglishKey(std::string(folder), language));
}

}
