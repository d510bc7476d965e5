/*
 * Keeps one row for each activity that has an icon in the slot's sidebar, and adds or removes the
 * icon as the row's condition says. Components fill the rows through add. When the sidebar is
 * built, the provider from load first goes through the add order and then through the refresh
 * order; the side update event later runs the refresh alone. Both ways end in show, which does
 * nothing for an icon that is already there. A row's node handle is what tells whether its icon is
 * up.
 */
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"

#include "src/Common/GameScene.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/Activity/Poster.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityDownloads.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/PlainSidebarIcon.h"

#include <algorithm>

namespace ravo {

namespace {

// The order in which a build adds the icons. It is the only pass that brings up a row with
// needsBuild, and a name without a row is skipped.
constexpr std::string_view kIconAddOrder[] = {"five_three_challenge",
                                              "spooky_challenge",
                                              "collect_challenge",
                                              "birthday_challenge",
                                              "birthday_cake",
                                              "independence_day_push",
                                              "endless_train",
                                              "byd_spin_restaurant",
                                              "endless_deal_deluxe",
                                              "c_21096",
                                              "c_21099",
                                              "endless_deluxe_common",
                                              "lucky_star",
                                              "summer_five_three",
                                              "veteran_fund",
                                              "bingo_olivia_challenge",
                                              "theme_limit_rank",
                                              "halloween_spin_challenge",
                                              "halloween_collection",
                                              "c_21106",
                                              "christmas_jolly",
                                              "christmas_mission",
                                              "thanksgiving_pass",
                                              "game_master_day",
                                              "thanksgiving_lottery",
                                              "independence_day_collection"};

// Rocket up and repeat win come only this way.
constexpr std::string_view kIconRefreshOrder[] = {"spooky_challenge",
                                                  "collect_challenge",
                                                  "five_three_challenge",
                                                  "birthday_challenge",
                                                  "birthday_cake",
                                                  "independence_day_push",
                                                  "endless_train",
                                                  "byd_spin_restaurant",
                                                  "endless_deal_deluxe",
                                                  "c_21096",
                                                  "c_21099",
                                                  "endless_deluxe_common",
                                                  "lucky_star",
                                                  "rocket_up",
                                                  "repeat_win",
                                                  "summer_five_three",
                                                  "veteran_fund",
                                                  "bingo_olivia_challenge",
                                                  "theme_limit_rank",
                                                  "halloween_spin_challenge",
                                                  "halloween_collection",
                                                  "c_21106",
                                                  "thanksgiving_pass",
                                                  "game_master_day",
                                                  "thanksgiving_lottery",
                                                  "christmas_jolly",
                                                  "christmas_mission",
                                                  "independence_day_collection"};

// The row's own picture wins. Otherwise the motif comes from the activity that skin() names at
// this moment, and "gift" stands in when that activity has no entry.
std::string pictureOf(const SideIcon& icon) {
    if (!icon.picture.empty()) return icon.picture;
    const ActivityConfigEntry* entry = ActivityCenterControl::getEntry(icon.skin());
    return entry ? poster::motifImage(entry->look) : "gift";
}

// Runs anew whenever an icon is put up, so picture and defaults fit the skin of that moment. The
// callbacks that the row left out are filled in here and not in the stored row.
Own<Node> makeSideIcon(const SideIcon& icon) {
    // When the time is up, the row is refreshed by its activity's name: the condition is asked
    // again, and the icon goes only if it has become false.
    PlainIconSettings settings{.id = icon.id,
                               .picture = pictureOf(icon),
                               .count = icon.count,
                               .timeLeft = icon.timeLeft,
                               .onTimeUp = [name = icon.activity] { sideIcons().refresh(name); },
                               .onTap = icon.open,
                               .events = icon.events};
    if (icon.count) settings.events.push_back(EVENTNAMES::THEME::FINISH_SPIN);  // each spin may change it
    // The function skin is captured, not its result, so a change of skin while the icon is up also
    // changes the time and the popup. Without a known time the icon gets 0 seconds.
    if (!icon.timeLeft)
        settings.timeLeft = [skin = icon.skin] { return activityCenter().getShownLeftTime(skin()).value_or(0); };
    if (!icon.open) settings.onTap = [skin = icon.skin] { activityPopups().showActivityDialog(skin(), 0, {}, true); };
    // A view of its own may come back as null; show then adds nothing and the row stays without a
    // node.
    if (icon.make) return icon.make(settings);
    return std::make_unique<PlainSidebarIcon>(std::move(settings));
}

}

// Fills in id, shows and skin before the row is stored, which is why the other methods call them
// without a test. The name is copied first, because the icon is moved into the row and the name is
// still needed for the fault and the callbacks.
void ActivitySideIcons::add(SideIcon icon) {
    const std::string name = icon.activity;
    if (icon.id.empty()) icon.id = name;
    if (!icon.shows) icon.shows = [name] { return activityCenter().canPlay(name); };
    if (!icon.skin) icon.skin = [name] { return name; };
    // A row with needsBuild has to stand in both orders, since the refresh pass does not add it.
    // "rocket_up" is only in the refresh order, so with needsBuild set it would be reported here.
    // The row is stored even then.
    if (std::ranges::count(kIconRefreshOrder, name) == 0 ||
        (icon.needsBuild && std::ranges::count(kIconAddOrder, name) == 0))
        reportFault("side icon " + name, "it has no place in the orders of ActivitySideIcons.cpp, and never shows");
    // try_emplace keeps the first row of a name; a second one is reported and dropped.
    if (!_rows.try_emplace(name, Row{std::move(icon), {}}).second) reportFault("side icon named twice", name);
}

ActivitySideIcons::Row* ActivitySideIcons::find(std::string_view activity) {
    const auto found = _rows.find(activity);
    return found == _rows.end() ? nullptr : &found->second;
}

Node* ActivitySideIcons::getNode(std::string_view activity) const {
    const auto found = _rows.find(activity);
    return found == _rows.end() ? nullptr : found->second.node.get();
}

// Puts the icon up if it is not there yet, the player is in a slot and the condition holds. Since
// an existing node ends it at once, the add pass and the refresh pass can both reach the same row
// without making two icons.
void ActivitySideIcons::show(Row& row) {
    const SideIcon& icon = row.icon;
    if (row.node || !inTheme() || !icon.shows()) return;
    if (activityDownloads().needDownloadByAcName(icon.skin())) {
        // Without downloadsFirst nothing is fetched, and the icon has to wait for a later pass
        // that finds the package present.
        if (!icon.downloadsFirst) return;
        const ActivityPackage package = activityDownloads().getDownKeyAndDownTypeEnumByAcName(icon.skin());
        // After the download show starts again from the top, so an icon whose condition ended or
        // whose slot was left meanwhile does not appear. The reference to the row stays valid
        // because entries of a std::map do not move when others are added, and no row is erased
        // here.
        downloads().downloadRes(
            {.package = {package.type, package.key}, .onSuccess = [this, &row] { show(row); }, .cbKey = "theme_icon"});
        return;
    }
    Own<Node> node = makeSideIcon(icon);
    if (node) row.node = sidebar().addToBList(icon.id, std::move(node));
}

void ActivitySideIcons::refresh(std::string_view activity) {
    Row* row = find(activity);
    if (!row) return;
    // Only an icon that is up and whose condition has become false is removed. The sidebar knows
    // it by its id, which can differ from the activity's name.
    if (row->node && !row->icon.shows()) {
        row->node = {};
        sidebar().removeFromBList(row->icon.id);
    } else if (!row->icon.needsBuild) {
        show(*row);
    }
}

void ActivitySideIcons::addActivityNodeToThemeFooterItem() {
    for (const std::string_view activity : kIconAddOrder)
        if (Row* row = find(activity)) guard(activity, [&] { show(*row); });
}

void ActivitySideIcons::refreshSmallNode() {
    for (const std::string_view activity : kIconRefreshOrder) guard(activity, [&] { refresh(activity); });
}

// Within a build the add pass has to be there for the rows with needsBuild, and the refresh pass
// then brings the icons that stand only in its own order.
void ActivitySideIcons::load() {
    sidebar().addProvider([this] {
        addActivityNodeToThemeFooterItem();
        refreshSmallNode();
    });
    EventCenter::getInstance().registerEvent(EVENTNAMES::ACTIVITY_THEME::C_SIDE_UPDATE, "ActivitySideIcons",
                                             [this] { refreshSmallNode(); });
}

}
