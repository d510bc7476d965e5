/*
 * Builds the columns of advertising cards in the lobby and keeps them turning. getAdvertiseInfo()
 * first groups the slots of the schedule into columns, then fits in the cards the client adds by
 * itself. The single-card methods answer from the registry entry whether a card is enabled, shown
 * and downloaded. Rotation is separate: cards register with addAdvertiseNode(), and
 * slideAdvertise() moves them together, at most once per interval.
 */
#include "engine/scene/Skeleton.h"
#include "engine/storage/Files.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/ServerClock.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/ActivityConfig.h"
#include "src/Hosts/ActivityCenter/ActivityDownloads.h"
#include "src/Hosts/ActivityCenter/ActivityFacts.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr int kBlindBoxAd = 24012, kStampNoviceAd = -10007;
constexpr size_t kCardsOfAFullColumn = 2;
constexpr double kAdSlideMilliseconds = 2000;
constexpr Vec2 kAdSpinePlace{116, 231};

// Numbering starts at 1, so a slot with 0 in either field has no place.
bool hasAdPlace(const Value& slot) { return slot["group"].asInt() > 0 && slot["order"].asInt() > 0; }

/// Into the first column before its own that is not full.
void placeClientAd(const ActivityConfigEntry& entry, int id, std::vector<AdColumn>& columns) {
    // The entry must have a pos, which the caller checks. With pos 3 and columns of 2 and 1 cards,
    // last is 2 and the search stops at index 1, where there is room. With three columns of 2 it
    // stops at index 2 and makes that one longer. A pos below 1 counts as 1.
    const auto last = static_cast<size_t>(std::max(*entry.pos, 1) - 1);
    size_t index = 0;
    while (index < last && index < columns.size() && columns[index].size() >= kCardsOfAFullColumn) ++index;
    // For new users this card gets a column of its own at the end, wherever there was room.
    if (id == kStampNoviceAd && UserGuideControl::getInstance().isNewUser()) index = columns.size();
    // The search can't go further than one past the end, so a single new column suffices and no
    // gaps arise.
    if (index == columns.size()) columns.emplace_back();
    AdColumn& column = columns[index];
    column.insert(entry.isFront ? column.begin() : column.end(), {.type = id});
}

}

std::vector<AdColumn> ActivityLobby::getAdvertiseInfo() const {
    std::vector<AdColumn> columns = dealLobbyShowInfo();
    for (const int id : addAdvertiseNotConfigButShow(ActivityConfig::activityHNew())) {
        const ActivityConfigEntry* entry = getLobbyDisplayConfig(id);
        // An entry without an enable function never joins the columns this way.
        if (!entry || !entry->enable_func || !entry->enable_func()) continue;
        // Asked for before the checks below, so a card that is still held back already gets its
        // package.
        activityDownloads().fetchPackage(entry->id(), "ActivityLobby");
        if (id == kBlindBoxAd && !activityFacts().isBlindBoxPromotionAvailable()) continue;
        if (entry->pos && getAdvShowLobbyByID(id)) placeClientAd(*entry, id, columns);
    }
    return columns;
}

std::vector<AdColumn> ActivityLobby::dealLobbyShowInfo() const {
    // The map sorts the groups by number, and gaps vanish when it is flattened: groups 1 and 4
    // become the first and second column. Within a column the cards keep the order in which the
    // slots arrive.
    std::map<int64_t, AdColumn> groups;
    for (const Value& slot : activityCenter().lists().lobbyShowInfo.items()) {
        const auto id = static_cast<int>(slot["type"].asInt());
        if (slot.has("group") && slot.has("order") && getAdvEnableByID(id) && getAdvShowLobbyByID(id))
            groups[slot["group"].asInt()].push_back({id, slot["image"].asText()});
    }
    std::vector<AdColumn> columns;
    for (auto& [group, column] : groups) columns.push_back(std::move(column));
    return columns;
}

std::vector<int> ActivityLobby::addAdvertiseNotConfigButShow(std::vector<int> ids) const {
    return activityFacts().addAdvertiseNotConfigButShow(std::move(ids));
}

// ---- One card ----

bool ActivityLobby::isAdInLobbyShowInfo(int id) const {
    return std::ranges::any_of(activityCenter().lists().lobbyShowInfo.items(),
                               [id](const Value& slot) { return slot["type"].asInt() == id && hasAdPlace(slot); });
}

bool ActivityLobby::getAdvEnableByID(int id) const {
    return activityCenter().getActivityEnableByID(activityCenter().getActivityName(id));
}

bool ActivityLobby::getAdvShowLobbyByID(int id) const {
    const ActivityConfigEntry* entry = getLobbyDisplayConfig(id);
    // Cards are shown unless their entry objects, so an id without an entry counts as shown.
    return !entry || !entry->no_show_lobby || !entry->no_show_lobby();
}

bool ActivityLobby::isAdvHDownloadActivity(int id) const {
    return std::ranges::count(ActivityConfig::advertiseHDownload, id) > 0;
}

std::string ActivityLobby::getAdvResourceKeyByID(int id) const {
    const ActivityConfigEntry* entry = getLobbyDisplayConfig(id);
    return entry && isAdvHDownloadActivity(id) ? entry->resource_key : std::string();
}

bool ActivityLobby::hadDownloadedAdvV(int id) const {
    const std::string key = getAdvResourceKeyByID(id);
    // A card with no package of its own has nothing to wait for and counts as downloaded.
    return key.empty() || !downloads().needDownload({DOWNLOAD_TYPE::SYSTEM, key});
}

bool ActivityLobby::isAdvertiseAvailable() const { return !UserGuideControl::getInstance().isNewUserTask(); }

std::optional<int> ActivityLobby::getAdvertiseZorlexTid() const { return activityFacts().getAdvertiseZorlexTid(); }

void ActivityLobby::addSpineToHAdv(std::string_view activity_name, Node& parent) const {
    const ActivityConfigEntry* entry = ActivityCenterControl::getEntry(activity_name);
    if (!entry) return;
    for (const std::string& written : entry->spines) {
        const std::string path = fillActivityPath(*entry, written);
        // The file is tested first because the package may not have arrived; such a spine is
        // skipped and the others still appear.
        Own<Skeleton> skeleton = app().files().exists(path + ".json") ? Skeleton::create(path) : nullptr;
        if (!skeleton) continue;
        skeleton->setPosition(kAdSpinePlace);
        skeleton->play("animation", true);
        parent.addChild(std::move(skeleton));
    }
    // Runs after the spines have been added, so it can find them among the children of parent.
    if (entry->customized_func) entry->customized_func(parent);
}

// ---- Rotation ----

void ActivityLobby::addAdvertiseNode(Node& node, std::function<void()> slideFunc) {
    // Nodes that are gone leave a null reference behind. They are dropped here, so the list
    // doesn't grow as cards are rebuilt.
    std::erase_if(_advertiseNodeList, [](const AdNode& each) { return !each.node; });
    _advertiseNodeList.push_back({&node, std::move(slideFunc)});
}

void ActivityLobby::slideAdvertise() {
    const auto now = static_cast<double>(getServerTime());
    // Many callers may ask, but one turn is made per interval: after a slide at 10000, a call at
    // 12000 still returns and one at 12001 goes through.
    if (now <= _lastSlideTime + kAdSlideMilliseconds) return;
    _lastSlideTime = now;
    ++_adTurns;
    // A slide function may change the list, so the loop uses a copy. The node is tested just
    // before its call, as an earlier function may have removed it.
    for (const AdNode& each : std::vector(_advertiseNodeList))
        if (each.node) each.slideFunc();
}

}
