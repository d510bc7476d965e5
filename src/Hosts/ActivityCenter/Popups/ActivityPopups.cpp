/*
 * Turns activity names and popup keys into dialogs, and decides which of the day's popups are
 * queued. load() installs popupOfActivityKey as a rule of the popup controller and has to run
 * before the keys built here can be resolved. The openers check an activity and pass on a key made
 * of its name and an ending. The rule turns that key back into a maker, which ends in a dialog
 * class of the activity or in a PlainPopup filled from its row. popupActivityDialogs queues a
 * whole round and shares one stored day value with the hot popup gate.
 */
#include "src/Hosts/ActivityCenter/ActivityPopups.h"

#include "src/Absent/UserGuideControl.h"
#include "src/Common/Reports.h"
#include "src/Common/libMM.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/ActivityConfig.h"
#include "src/Hosts/ActivityCenter/ActivityDownloads.h"
#include "src/Hosts/ActivityCenter/ActivityFacts.h"
#include "src/Hosts/ActivityCenter/ActivityViews.h"
#include "src/Hosts/ActivityCenter/ActivityWays.h"
#include "src/Hosts/ActivityCenter/Popups/PlainPopup.h"
#include "src/Model/User.h"
#include "src/UI/PopupController.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

// Holds the day timestamp of the last round at login, or 0 once the gate has been opened again.
constexpr std::string_view kHotPopDayKey = "activity_hot_pop_day";
// A key with one of these endings gets a plain popup even without a row, provided that a
// registered activity's name stands before the ending.
constexpr std::string_view kKeysWithoutRow[] = {"_popup", "_levelup", "_theme", "_info", "_hot_popup"};

/// The longest name of the registry that the key begins with; empty when there is none.
std::string activityOfPopupKey(std::string_view key) {
    // Parts are cut off from the right, so the first hit is the longest name. For "a_b_popup" it
    // tries "a_b_popup", then "a_b", then "a".
    while (!ActivityCenterControl::getEntry(key)) {
        const size_t cut = key.rfind('_');
        if (cut == key.npos) return {};
        key = key.substr(0, cut);
    }
    return std::string(key);
}

/// The name before that ending, if it is an activity's.
std::string activityBefore(std::string_view key, std::string_view ending) {
    // Unlike activityOfPopupKey, this does not go on cutting: what stands before the ending must
    // itself be a registered name. A missing ending and an unknown name both give an empty string.
    if (!key.ends_with(ending)) return {};
    key.remove_suffix(ending.size());
    return ActivityCenterControl::getEntry(key) ? std::string(key) : std::string();
}

Value dataOfPopup(std::string_view name, Value data) {
    // Data that is no map is replaced, since the name has to be set as a field. An "activity_name"
    // that came with the data is overwritten.
    if (!data.isMap()) data = Value::map();
    data.set("activity_name", name);
    return data;
}

/// Whose look and time the popup has: the one that was asked for, unless the row names others.
std::string activityOfRow(const PlainRow& row, std::string name) {
    if (row.activities.empty()) return name;
    // The first playable activity of the row wins even over the one asked for. With a row of A and
    // B, a call for B gets A while A can play. If none can play, B keeps its own look.
    const auto playing = std::ranges::find_if(row.activities, activities::canPlay);
    if (playing != row.activities.end()) return *playing;
    return std::ranges::count(row.activities, name) > 0 ? name : row.activities.front();
}

Own<ActivityBaseDialog> makePlainPopup(std::string_view key, std::string name, const Value& data) {
    // A key without a row still gets a popup, built from an empty PlainRow. One that ends up
    // without a page is thrown away here, and the caller gets null.
    const PlainRow* row = PlainRows::getInstance().find(key);
    if (row) name = activityOfRow(*row, std::move(name));
    auto popup = makeCreatorNode<PlainPopup>(dataOfPopup(name, data), row ? *row : PlainRow{});
    return popup->hasPage() ? std::move(popup) : nullptr;
}

/// The class that the entry names where the build has it, else the plain popup of the key.
Own<ActivityBaseDialog> makeActivityPopup(const ActivityConfigEntry& entry, const std::string& dialog_key,
                                          const std::string& key, const Value& data) {
    // No package means that the activity's files are not on the device, so not even the plain
    // popup is tried.
    const std::optional<std::string> package = activityViews::packageOfDialogs(entry.name);
    if (!package) return nullptr;
    if (Own<Node> view = activityViews::createObjectOf(*package, dialog_key, dataOfPopup(entry.name, data))) {
        // The type is checked before release() gives up ownership. A view of another class stays
        // owned by `view`, is destroyed with it, and the plain popup below takes its place.
        if (dynamic_cast<ActivityBaseDialog*>(view.get()))
            return Own<ActivityBaseDialog>(static_cast<ActivityBaseDialog*>(view.release()));
        reportFault("popup " + key, "its class is no activity popup");
    }
    // With neither a class name nor a row there is nothing to show. A class that is named but not
    // in the build still falls back to a plain popup, row or not.
    if (dialog_key.empty() && !PlainRows::getInstance().find(key)) return nullptr;
    return makePlainPopup(key, entry.name, data);
}

Own<ActivityBaseDialog> makePopupOrLevelup(const ActivityConfigEntry& entry, bool popup, const Value& data) {
    std::string key = entry.name + "_popup";
    if (popup) return makeActivityPopup(entry, entry.popupDialog(), key, data);
    // Most activities show at a level-up what they show elsewhere.
    const bool isSame = !entry.levelup_dialog.empty() && entry.levelup_dialog == entry.popupDialog();
    // The key decides which row a plain popup takes. If both dialogs of "x" are "D", the key stays
    // "x_popup" unless there is a row "x_levelup". If they differ, or no level-up dialog is named,
    // it is "x_levelup".
    if (const std::string own = entry.name + "_levelup"; !isSame || PlainRows::getInstance().find(own)) key = own;
    auto dialog = makeActivityPopup(entry, entry.levelup_dialog, key, data);
    if (dialog) dialog->setLevelupTag();
    return dialog;
}

/// Opened without data, an activity's popup is its video while that is stored.
Own<ActivityBaseDialog> makeVideoOrDialog(const std::string& name, bool popup, const Value& data) {
    // createObjectOf gives null when there is no such view, and the ordinary dialog is built
    // instead. Even an empty map counts as data here, and level-ups skip the video altogether.
    if (popup && data.isNone())
        if (Own<Node> video =
                activityViews::createObjectOf(activityViews::kCommonPopups, "VideoDialog", dataOfPopup(name, {})))
            return Own<ActivityBaseDialog>(static_cast<ActivityBaseDialog*>(video.release()));
    return activityPopups().getActivityDialog(name, popup, data);
}

Popup popupOfActivityKey(std::string_view key) {
    // These two endings come first because their dialogs go through the checks of
    // getActivityDialog, while the keys further down go straight to makePlainPopup. The maker
    // copies the name, as `key` is only a view that may be gone when it runs.
    for (const bool popup : {true, false})
        if (const std::string name = activityBefore(key, popup ? "_popup" : "_levelup"); !name.empty())
            return {[=](const PopupData& data) { return makeVideoOrDialog(name, popup, data); }, {}};

    const auto endsKey = [&](std::string_view ending) { return !activityBefore(key, ending).empty(); };
    // Such a key gets no maker. It is marked absent only if it is the "_video_default" of a
    // registered activity.
    if (!PlainRows::getInstance().find(key) && std::ranges::none_of(kKeysWithoutRow, endsKey))
        return {.isAbsent = endsKey("_video_default")};
    return {
        [key = std::string(key)](const PopupData& data) { return makePlainPopup(key, activityOfPopupKey(key), data); },
        {}};
}

}

void ActivityPopups::load() {
    loadActivityBaseDialog();
    popups().addPopupRule(popupOfActivityKey);
    // Data is looked up by the activity inside the key, so "x_theme" gets the data of "x" when no
    // longer part of the key is registered.
    popups().setActivityDataSource(
        [](std::string_view key) { return activityCenter().getActivityDataByName(activityOfPopupKey(key)); });
}

// ---- Openers ----

void ActivityPopups::showActivityDialog(std::string_view name, double delay, Once<> callback, bool overlap,
                                        const Value& data) {
    // A refusal still calls the callback, so whoever waits for the popup to close can go on. The
    // theme and info openers below drop theirs instead.
    if (!activityCenter().canPlay(name) || !checkRelatedRes(name)) return callback();
    Value delayed = data.isMap() ? data : Value::map();
    // The parameter wins over a "delay" that is already in the data.
    delayed.set("delay", delay);
    activities::openPopup(std::string(name) + "_popup", overlap, delayed, std::move(callback));
}

void ActivityPopups::showActivityThemeDialog(std::string_view name, const Value& data, Once<> callback, bool overlap) {
    if (!activityCenter().canPlay(name)) return callback.drop();
    // A theme goes to the front of the queue, unlike the popup of showActivityDialog.
    activities::openPopup(std::string(name) + "_theme", overlap, data, std::move(callback), activities::Queue::Front);
}

void ActivityPopups::showActivityInfoDialog(std::string_view name, const Value& data, Once<> callback) {
    if (!activityCenter().canPlay(name)) return callback.drop();
    popups().popupDialogDirectly(std::string(name) + "_info", data, std::move(callback));
}

void ActivityPopups::showActivityVideoDefaultDialog(std::string_view name, const Value& data, Once<> callback) {
    // Only an empty name is refused. Whether the activity can play is not asked here.
    if (name.empty()) return callback.drop();
    showActivityRelatedDialog(std::string(name) + "_video_default", data, std::move(callback));
}

void ActivityPopups::showActivityRelatedDialog(std::string_view key, const Value& data, Once<> callback) {
    popups().addDialogToPopupTail(key, data, std::move(callback));
}

void ActivityPopups::showHotTodayDialog(bool is_popup) {
    const std::string& name = getHotTodayName();
    if (!name.empty() && activityCenter().canPlay(name) && !isDone(name))
        showActivityRelatedDialog(name + (is_popup ? "_popup" : "_levelup"), Value::map({{"delay", 0}}));
}

const std::string& ActivityPopups::getHotTodayName() const { return activityCenter().lists().hottodayName; }
int64_t ActivityPopups::getHotTodayLeftTime() const { return activityCenter().getActivityLeftTime(getHotTodayName()); }

bool ActivityPopups::isDone(std::string_view name) const {
    const PlainRow* row = PlainRows::getInstance().find(std::string(name) + "_popup");
    // An activity without a row, or whose row has no fill function, counts as not done and so
    // stays in the day's lists.
    if (!row || !row->fill) return false;
    const std::string activity = activityOfRow(*row, std::string(name));
    // The row fills a scratch page that is thrown away after its `done` is read. A fill function
    // therefore runs without any popup being open, and must not count on one.
    PlainPage page{.data = dataOfPopup(activity, {}), .activity = activity};
    row->fill(page);
    return page.done;
}

bool ActivityPopups::checkRelatedRes(std::string_view name) const { return activityFacts().canPlayConfig(name); }

// ---- Builders ----

Own<ActivityBaseDialog> ActivityPopups::getActivityDialog(std::string_view name, bool popup, const Value& data) {
    const ActivityConfigEntry* entry = ActivityCenterControl::getEntry(name);
    const PlainRow* row = popup ? PlainRows::getInstance().find(std::string(name) + "_popup") : nullptr;
    // A popup whose row outlasts the activity may open when the activity can no longer play.
    // Level-ups have no `row` here, so this does not apply to them.
    const bool mayShow =
        activityCenter().canPlay(name) || activityCenter().canShowOutsideOfTime(name) || (row && row->outlasts);
    if (!entry || !mayShow || activityDownloads().needDownloadByAcName(name)) return nullptr;
    // This only reports. The call goes on, and makeActivityPopup returns null for the missing
    // class and row.
    if (popup && !row && entry->popupDialog().empty())
        reportFault("popup " + entry->name, "it needs a row of addPlainPopup, or a `popup_dialog` in its JSON row");
    // Level-up dialogs get no data from this path, whatever the caller passed.
    return makePopupOrLevelup(*entry, popup, popup ? data : Value());
}

Own<ActivityBaseDialog> ActivityPopups::getActivityNewDialogByType(int activity_type, bool popup, Value data) {
    const std::string name = activityCenter().getActivityName(activity_type);
    const ActivityConfigEntry* entry = ActivityCenterControl::getEntry(name);
    if (!entry || !activityCenter().hadDownloaded(name) || !checkRelatedRes(name)) return nullptr;

    if (!data.isMap()) data = Value::map();
    // An entry with an `eao_dialog` uses it for popups and level-ups alike, and returns before
    // "from" is set below. If it names a resource, that must be installed.
    if (!entry->eao_dialog.empty()) {
        if (!entry->eao_resource.empty() && !activities::isInstalled(entry->eao_resource)) return nullptr;
        return makeActivityPopup(*entry, entry->eao_dialog, name + "_popup", data);
    }
    // The caller's data is replaced as a whole. "promotion_display" gives the deal type "offer",
    // and a name "x" gives "x_promotion".
    if (popup && activityCenter().canShowPartByActivityName("promotion", "single", name))
        data = Value::map({{"dealType", name == "promotion_display" ? "offer" : name + "_promotion"},
                           {"out_of_coins", false},
                           {"from", "event_and_offer"}});
    // Fills in the origin only where none was given, so the "event_and_offer" set above stays.
    if (popup && !data.has("from")) data.set("from", ActivityBaseDialog::EAO_MARK);
    return makePopupOrLevelup(*entry, popup, data);
}

// ---- The day's popups ----

ActivityPopups::Names ActivityPopups::managePopopList(bool is_login) const {
    const auto& center = activityCenter();
    Names names;
    // The order of the chosen list is kept, and it becomes the order in which popupActivityDialogs
    // queues the names.
    for (const auto& [order, name] : is_login ? center.lists().loginPopupList : center.lists().popupList)
        if (center.isActivityUnlock(name) && checkRelatedRes(name) && center.getActivityEnableByID(name) &&
            !isDone(name))
            names.push_back(name);
    return names;
}

ActivityPopups::Names ActivityPopups::getActivityHotPop(const Names& list) const {
    const int64_t loginCount = User::getInstance().getDailyLoginCount().asInt();
    Names names;
    // An activity pops only at the login whose number its data names: a flag of 3 matches a count
    // of 3. A missing flag reads as -1, which no count from zero up can match.
    for (const std::string& name : list)
        if (activityCenter().getActivityDataByName(name)["pop_flag_by_login"].asInt(-1) == loginCount)
            names.push_back(name);
    return names;
}

bool ActivityPopups::isActivityHotPopEnable() const {
    // Unless _hotPopOnce is set the gate is always open. Otherwise it stays shut until the user's
    // last day timestamp has passed the stored one.
    return !_hotPopOnce ||
           libMM::getIntegerForKey(kHotPopDayKey) < static_cast<int64_t>(User::getInstance().getLastDayTs());
}

void ActivityPopups::updateActivityHotPopEnable(bool enable) {
    // Storing 0 opens the gate for any positive timestamp. Storing the current one shuts it until
    // that value grows.
    libMM::setIntegerForKey(kHotPopDayKey, enable ? 0 : static_cast<int64_t>(User::getInstance().getLastDayTs()));
}

void ActivityPopups::popupActivityDialogs(bool is_login, Once<> callback) {
    // Read before the login round shuts the gate below. The rest of the method, down to the day
    // deal, needs the state from before.
    const bool isGateOpen = isActivityHotPopEnable();
    const Names names = is_login ? getActivityHotPop(managePopopList(true)) : managePopopList(false);
    // A shut gate stops only the rounds outside of login. A login round goes on, but without the
    // boosted coins and the day deal.
    if (names.empty() || (!is_login && !isGateOpen) || UserGuideControl::getInstance().isNewUserTask())
        return callback();

    // Comes after the early return, so a login with nothing to show leaves the gate as it was.
    if (is_login) updateActivityHotPopEnable(false);
    const Value origin = Value::map({{"from", is_login ? "lobby_auto_login" : "lobby_auto"}});
    if (isGateOpen && activityFacts().canShowBoostedCoins()) showActivityRelatedDialog("boosted_coins_popup", origin);

    const auto queue = [&](const std::string& name, Once<> closed) {
        // The delay is set on a copy, so `origin` stays clean for the other popups and for the day
        // deal.
        showActivityRelatedDialog(ActivityConfig::hotPopupKeyByActName(name),
                                  Value(origin).set("delay", libUI::popup_delay_other), std::move(closed));
        send_codeInfo(Splunk_Type::RECORD,
                      Value::map({{"aid", activityCenter().getActivityID(name)}, {"f", origin["from"]}}));
    };
    // All but the last are queued without a callback, since the end of the round hangs on the last
    // one. `names` is known not to be empty here.
    for (size_t i = 0; i + 1 < names.size(); ++i)
        if (activityFacts().hotPopupCanShowByActName(names[i])) queue(names[i], {});
    if (!activityFacts().hotPopupCanShowByActName(names.back())) return callback();
    // Once the last popup is closed, a round that began with an open gate hands the callback on to
    // the day deal. The lambda is mutable because it moves the callback out.
    queue(names.back(), [isGateOpen, origin, callback = std::move(callback)]() mutable {
        if (!isGateOpen) return callback();
        activityWays().showDayDeal(origin, std::move(callback));
    });
}

}
