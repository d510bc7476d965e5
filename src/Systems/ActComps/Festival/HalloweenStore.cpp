/*
 * Runs a store in which tokens are redeemed for prizes. A new record goes through
 * `setHalloweenStoreData`, which rebuilds the sorted item list and pushes an event, so the list
 * and the record stay in step and the screens know when to read them. The send methods only issue
 * commands, and the handlers registered by `load` take the replies. At the login one of two popups
 * may be queued, and its conditions are tested again when its turn comes. Ending the store pays
 * out the coins that the record holds.
 */
#include "src/Systems/ActComps/Festival/HalloweenStore.h"

#include "src/Common/libMM.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"

#include <algorithm>

namespace ravo {

namespace {

namespace TOKEN_STORE = EVENTNAMES::HALLOWEEN_STORE;

constexpr std::string_view kRedeemItem = "collect_halloween_store";
constexpr std::string_view kCollectFreeTokens = "collect_halloween_store_free_token";
constexpr std::string_view kCollectPushGraph = "collect_halloween_store_push_graph";
constexpr std::string_view kDrawDiscount = "collect_halloween_store_game_start";
constexpr std::string_view kSwitchDiscount = "collect_halloween_store_active_ratio";
constexpr std::string_view kMarkSourcesSeen = "collect_halloween_store_first_flag";
constexpr std::string_view kEndTokenStore = "end_halloween_store";

constexpr int64_t kStoreFloors = 3;
// Three days of 86,400 seconds.
constexpr int64_t kReminderSeconds = 259'200;

bool isStoreFloor(int64_t floor) { return floor >= 1 && floor <= kStoreFloors; }

// A row is read by position and does not hold its own id. The id is the row's place in the
// record's list, and the special and double-sale marks depend on it, so rows must be numbered
// before they are filtered or sorted.
HalloweenStoreItem readStoreItem(const Value& row, int id) {
    return {.id = id,
            .prize = row[0],
            .level = row[1].asInt(),
            .price = row[2].asInt(),
            .most = row[3].asInt(),
            .redeemed = row[4].asInt(),
            .floor = row[5].asInt(),
            .isSpecial = id >= 3 && id <= 5,
            .isDoubleSale = id == 0 || id == 2};
}

std::vector<HalloweenStoreItem> arrangeStoreItems(const Value& store_info, int64_t openFloor) {
    std::vector<HalloweenStoreItem> items;
    // The id also advances for a row that is then left out, so the ids of later items do not
    // shift.
    for (int id = 0; const Value& row : store_info.items()) {
        const HalloweenStoreItem item = readStoreItem(row, id++);
        // A sold-out item stays whatever its floor; any other needs a floor from 1 to 3.
        if (item.isSoldOut() || isStoreFloor(item.floor)) items.push_back(item);
    }
    // Sold-out items are gathered on the open floor. An open floor outside the range, such as 0 or
    // 4, puts them on the last one.
    const int64_t soldOutFloor = isStoreFloor(openFloor) ? openFloor : kStoreFloors;
    // Sorts by floor, with sold-out items behind the others of that floor. With floor 2 open, a
    // sold-out item of floor 1 gets the key (2, true): it follows the items of floor 2 and
    // precedes those of floor 3. The sort is stable, so equal keys keep the record's order, and
    // the item's own `floor` does not change.
    std::ranges::stable_sort(items, {}, [&](const HalloweenStoreItem& item) {
        return std::pair(item.isSoldOut() ? soldOutFloor : item.floor, item.isSoldOut());
    });
    return items;
}

}

void HalloweenStore::load() {
    const auto routeToEvents = [this](std::string_view command, std::vector<std::string_view> events) {
        festival::route(command, [this, events = std::move(events)](const Value& reply) {
            // The record is stored before the events go out, so a listener that reads the store
            // gets the new state.
            setHalloweenStoreData(reply["halloween_store"]);
            for (const std::string_view event : events) activities::pushEvent(event);
        });
    };
    routeToEvents(kCollectFreeTokens, {TOKEN_STORE::COLLECT_FREE_TOKEN});
    routeToEvents(kCollectPushGraph, {TOKEN_STORE::COLLECT_PUSH_GRAPH, TOKEN_STORE::AFTER_REDEEM});
    routeToEvents(kDrawDiscount, {TOKEN_STORE::COLLECT_RATIO});
    routeToEvents(kSwitchDiscount, {TOKEN_STORE::ACTIVE_RATIO});
    festival::route(kRedeemItem, [this](const Value& reply) { onCollectHalloweenStore(reply); });
    festival::route(kMarkSourcesSeen, [this](const Value& reply) { onCollectHalloweenStoreFirstFlag(reply); });
    festival::route(kEndTokenStore, [this](const Value& reply) { onEndHalloweenStore(reply); });

    // A prize that comes with the store's record is counted in it.
    const auto credit = [this](const Value&, const Value& prize) {
        if (!prize.has("halloween_store")) addHalloweenToken(prize);
    };
    addRewardKinds({{.name = "halloween_token", .icon = festival::kTokenPicture, .credit = credit}});
    activities::addEnterHandler(
        kActivity, [this](const Value& data, Once<> next) { showInLobby(data["dialog"].text(), std::move(next)); });
    loadHalloweenStoreScreens(*this);
}

// ---- Hooks ----

void HalloweenStore::take(const Value& data, std::string_view from) {
    if (!data.has("halloween_store")) return;
    setHalloweenStoreData(data["halloween_store"]);
    // Records from other sources stop here, with only the event that the setter pushes.
    if (from != FROM::KEEP_ALIVE) return;
    activities::pushEvent(TOKEN_STORE::AFTER_REDEEM);
    if (data.has("daily_config")) activities::pushEvent(TOKEN_STORE::HIDE_ALL);
}

void HalloweenStore::announceTokens(const Value& data, bool showAnim) {
    // A missing, zero or negative amount is not announced.
    if (data["halloween_token"].asNumber() <= 0) return;
    Value payload = Value::map({{"token", data["halloween_token"]}});
    if (showAnim) payload.set("showAnim", true);
    activities::pushEvent(TOKEN_STORE::COLLECT_TOKEN, payload);
}

void HalloweenStore::updateBet(double bet, double base_bet) const {
    if (activities::canPlay(kActivity) && isHalloweenStoreAvailable())
        activities::pushEvent(TOKEN_STORE::THEME_BET_CHANGE, Value::map({{"bet", bet}, {"base_bet", base_bet}}));
}

// ---- The record ----

void HalloweenStore::setHalloweenStoreData(const Value& record) {
    // A block that is not kept causes neither a rebuild nor an event. Keeping comes first because
    // the sort below asks for the open floor, which has to fit the new record.
    if (!keepBlock(record, _record)) return;
    _items = arrangeStoreItems(record["store_info"], getHalloweenStoreFloor());
    activities::pushEvent(TOKEN_STORE::UPDATE_DATA);
}

bool HalloweenStore::canRedeem(const HalloweenStoreItem& item) const {
    // Redeeming takes all four: some of the item left, enough tokens, an open floor and a high
    // enough level. With `most` 5 and `redeemed` 5 it fails however many tokens there are.
    return item.most > item.redeemed && item.price <= getHalloweenStoreToken() &&
           item.floor <= getHalloweenStoreFloor() && item.level <= User::getInstance().getLevel();
}

std::vector<HalloweenStoreItem> HalloweenStore::getHalloweenStoreInfo(bool onlyRedeemable) const {
    std::vector<HalloweenStoreItem> items = _items;
    // Filters a copy, so the kept list stays whole and the order is unchanged.
    if (onlyRedeemable) std::erase_if(items, [this](const HalloweenStoreItem& item) { return !canRedeem(item); });
    return items;
}

std::map<int, int> HalloweenStore::getHalloweenStoreDataIndex() const {
    std::map<int, int> old_index;
    // Places count from 1 in the sorted list: items with the ids 2, 0, 1 give 2 at 1, 0 at 2 and 1
    // at 3.
    for (int place = 1; const HalloweenStoreItem& item : _items) old_index[item.id] = place++;
    return old_index;
}

double HalloweenStore::getHalloweenStoreCoins() const { return amount(_record["coins"]); }

void HalloweenStore::addHalloweenToken(const Value& data) {
    if (!data.has("halloween_token")) return;
    addHalloweenStoreToken(data["halloween_token"].asInt());
    activities::pushEvent(TOKEN_STORE::AFTER_REDEEM);
}

void HalloweenStore::addHalloweenStoreToken(int64_t tokens) {
    // Both counts rise in the kept record, until the next one brings its own. The items need no
    // rebuild, as their order does not depend on tokens.
    for (const char* field : {"token", "all_token"})
        _record.set(field, _record[field].asNumber() + static_cast<double>(tokens));
}

bool HalloweenStore::hasUnseenSource() const {
    // A single 0 is enough; an empty list means that nothing is unseen.
    for (const Value& flag : getHalloweenFristFlag().items())
        if (flag == 0) return true;
    return false;
}

int64_t HalloweenStore::shownTimeLeft() const {
    // The clock first runs to the end of the earning time, then to the end of the activity.
    const int64_t earning = activities::leftUntil(_record["progress_end_ts"]);
    return earning > 0 ? earning : activityCenter().getActivityLeftTime(kActivity);
}

// ---- At the login ----

bool HalloweenStore::canShowHalloweenStoreReminder() const {
    const auto shownAt = static_cast<double>(libMM::getIntegerForKey(kReminderSetting));
    // The stored time has to lie before the user's last-day mark, so a reminder noted after it is
    // not repeated until the mark moves on. The list is asked last and must hold something the
    // player can redeem now.
    return shownAt < User::getInstance().getLastDayTs() && activities::canPlay(kActivity) &&
           activityCenter().getActivityLeftTime(kActivity) < kReminderSeconds && !isHalloweenStoreAvailable() &&
           !getHalloweenStoreInfo(true).empty();
}

bool HalloweenStore::canShowHalloweenStoreLastChance() const {
    // This is for the time after the activity, while the store is not yet ended and still holds
    // coins. It needs the activity to be unplayable and the reminder needs it playable, so the two
    // exclude each other.
    return !activities::canPlay(kActivity) && !isHalloweenStoreEnd() && getHalloweenStoreCoins() > 0 &&
           !getHalloweenStoreInfo(true).empty();
}

void HalloweenStore::queueLoginPopup() const {
    if (canShowHalloweenStoreReminder())
        activities::addEnterHandleData(kActivity, Value::map({{"dialog", "reminder"}}));
    else if (canShowHalloweenStoreLastChance())
        activities::addEnterHandleData(kActivity, Value::map({{"dialog", "lastChance"}}));
}

void HalloweenStore::showInLobby(std::string_view dialog, Once<> next) const {
    // A queued reminder that no longer applies falls through to the last-chance test, which covers
    // an activity that ended in the meantime. If that fails too, `next` runs at once and the
    // lobby's queue goes on.
    if (dialog == "reminder" && canShowHalloweenStoreReminder())
        return activities::openPopup("halloween_store_reminder", true, {}, std::move(next));
    if (!canShowHalloweenStoreLastChance()) return next();
    activities::openPopup("halloween_store_last_chance", true, {}, std::move(next));
}

// ---- Commands ----

void HalloweenStore::sendCollectHalloweenStore(const Value& data) {
    // Without both fields no command goes out.
    if (!data.has("item_id") || !data.has("count")) return;
    activities::send(kRedeemItem, Value::map({{"store_id", data["item_id"]}, {"count", data["count"]}}));
}

void HalloweenStore::sendCollectHalloweenStoreFreeToken() { activities::send(kCollectFreeTokens); }
void HalloweenStore::sendCollectHalloweenStorePushGraph() { activities::send(kCollectPushGraph); }
void HalloweenStore::sendCollectHalloweenStoreChooseRatio() { activities::send(kDrawDiscount); }
void HalloweenStore::sendCollectHalloweenStoreFirstFlag() { activities::ask(kMarkSourcesSeen); }
void HalloweenStore::sendEndHalloweenStore() { activities::send(kEndTokenStore); }

void HalloweenStore::sendCollectHalloweenStoreActiveRatio(bool active) {
    activities::send(kSwitchDiscount, Value::map({{"active", active ? 1 : 0}}));
}

void HalloweenStore::onCollectHalloweenStore(const Value& reply) {
    // The screens get the new stock and token count before the prize opens over them.
    setHalloweenStoreData(reply["halloween_store"]);
    activities::pushEvent(TOKEN_STORE::AFTER_REDEEM);
    festival::collectCreditedPrize(reply);
}

void HalloweenStore::onCollectHalloweenStoreFirstFlag(const Value& reply) {
    setHalloweenStoreData(reply["halloween_store"]);
    // The event carries whether any source is still unseen, as read from the record that was just
    // stored.
    if (reply["halloween_store"].has("first_flag"))
        activities::pushEvent(TOKEN_STORE::HIDE_NEW, Value::map({{"neew_show", hasUnseenSource()}}));
}

void HalloweenStore::onEndHalloweenStore(const Value& reply) {
    if (!reply.has("halloween_store")) return;
    // The coins are read from the old record, so they must be added before the next line replaces
    // it. A reply without a store block pays nothing.
    User::getInstance().addCoins(getHalloweenStoreCoins());
    setHalloweenStoreData(reply["halloween_store"]);
}

}
