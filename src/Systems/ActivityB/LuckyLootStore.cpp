/*
 * Holds the store's server record and builds a sorted list of goods from it, while prices,
 * discounts and purchases left are read from the record on demand. setBStoreData replaces the
 * record, and getBStoreItemData rebuilds the list only when a new sort is due. An order goes out
 * through sendCollectBStorePrize, and onCollectBStorePrize takes the new record before it hands
 * over the reward. From the season in bStoreSeason236 on, the record names the goods; before it,
 * the configuration does.
 */
#include "src/Systems/ActivityB/LuckyLootStore.h"

#include "src/Absent/AmazingStampController.h"
#include "src/Absent/BuildYourDreamController.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Event/EventCenter.h"
#include "src/Model/ReplyFields.h"
#include "src/Network/Requests.h"
#include "src/Systems/ActivityB/ActivityBConfig.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeEvents.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

namespace {

// Sort keys: discounted goods take the small ones.
constexpr int kFullPriceGoods = 4999;
// The largest int puts sold-out goods behind all others. A full-price good gets 4999 plus its id,
// so good 1 has the key 5000.
constexpr int kSoldOutGoods = std::numeric_limits<int>::max();

/// The id of a good says which feature it belongs to.
bool isLootUsable(int id) {
    const auto within = [id](int first, int last) { return id >= first && id <= last; };
    const AmazingStampController& stamps = AmazingStampController::getInstance();
    const BuildYourDreamController& dream = BuildYourDreamController::getInstance();
    const int stampSeason = stamps.getCurrentSeason().value_or(0);
    const bool hasLounge = LobbyControl::getInstance().isLoungeAvailable();

    if (within(2, 7)) return AroundTheWorldController::getInstance().canPlay();
    if (within(10, 14) || within(19, 23) || id == 31) return stamps.canPlay();
    if (id == 15) return stamps.canPlay() && stamps.canShowGenie(stampSeason);
    if (id == 16) return false;  // the word game's card pack
    if (id == 17) return stamps.canPlay() && stamps.isUnlockMansionSeason(stampSeason);
    if (id == 18) return stamps.canPlay() && stamps.isUnlockClubSeason(stampSeason);
    if (id == 24) return dream.isAvailable();
    if (within(25, 28)) return hasLounge && dream.hadDownloaded();
    if (within(29, 30)) return hasLounge;
    // An id that no line above names, such as 1 or 8, depends on no feature and stays in the list.
    return true;
}

std::string_view lootGuideKey() {
    // From season 205 on the step is stored under another key, so progress from earlier seasons
    // doesn't count and the guide begins again.
    return challengeHub().getCurrentSeason() >= 205 ? "into_b_store_entrance_extra_tag_205"
                                                    : "into_b_store_entrance_extra_tag";
}

}

void LuckyLootStore::reset() {
    _record = Value::map();
    // The old goods stay in _items until the next getBStoreItemData rebuilds them. The confirm
    // flag and the number of guide steps outlive a reset.
    _needsSort = true;
}

void LuckyLootStore::setBStoreData(const Value& reply, bool sortAgain) {
    // A reply without the map leaves the record as it was, so it never wipes the store.
    if (!reply["b_store_manager"].isMap()) return;
    _record = reply["b_store_manager"];
    // With sortAgain false the mark is left alone, not cleared: a rebuild that is already due
    // still happens.
    if (sortAgain) _needsSort = true;
}

double LuckyLootStore::getPoints() const { return amount(_record["b_store"]); }

void LuckyLootStore::setBStorePropsNum(double points) {
    // No new sort is asked for, because the order of the goods doesn't depend on the points.
    _record.set("b_store", points);
    EventCenter::getInstance().pushEvent(EVENTNAMES::B_STORE::UPDATE_ENTRANCE);
}

bool LuckyLootStore::is236BStore() const {
    return challengeHub().getCurrentSeason() >= challengeConfig().bStoreSeason236;
}

// A good without a price counts as costing 1 and not 0, so that missing data doesn't look like a
// free good.
double LuckyLootStore::getPrice(int id) const { return _record["b_store_price_config"][id].asNumber(1); }

int LuckyLootStore::getPurchasesLeft(int id) const { return smallNumber(_record["b_store_buy_times"][id]); }

std::optional<LootDiscount> LuckyLootStore::getDiscount(int id) const {
    const Value& offer = _record["discount_store_data"][id];  // [purchases in all, purchases left, price]
    if (!offer) return {};
    LootDiscount discount{smallNumber(offer[1]), amount(offer[2])};
    // Here the count follows from what was bought: a limit of 10 with 7 left means 3 bought, so an
    // offer for 5 purchases has 2 left. With 6 bought the result would be -1, which is raised to
    // 0.
    if (const Value& limit = _record["b_store_buy_times_limit"][id]; limit && is236BStore()) {
        const int bought = smallNumber(limit) - getPurchasesLeft(id);
        discount.left = std::max(0, smallNumber(offer[0]) - bought);
    }
    return discount;
}

std::vector<LootItem> LuckyLootStore::listedItems() const {
    std::vector<LootItem> items;
    const auto add = [&](int id, Value prize) {
        items.push_back({id, std::move(prize), smallNumber(_record["b_store_buy_times_limit"][id], 1)});
    };
    if (is236BStore()) {
        // A good is listed only if it has both a kind and an amount and also appears in the
        // purchase counts.
        for (const auto& [id, good] : _record["store_info"].fields())
            if (good.size() >= 2 && _record["b_store_buy_times"].has(id))
                add(smallNumber(id), Value::map({{good[0].text(), good[1]}}));
        return items;
    }
    for (Value row : challengeConfig().bStorePrize.items()) {
        row.erase("price");
        // The id is the row's place counted from 1, so moving a row in the configuration renumbers
        // the goods. What is left of the row without its price serves as the prize.
        add(static_cast<int>(items.size()) + 1, row);
    }
    return items;
}

int LuckyLootStore::sortKey(const LootItem& item) const {
    // The has() test matters: a good missing from the counts also reads as 0 left, yet it isn't
    // sold out.
    if (_record["b_store_buy_times"].has(item.id) && getPurchasesLeft(item.id) == 0) return kSoldOutGoods;
    const auto discount = getDiscount(item.id);
    // The id alone is the key here, which stays below the full-price keys as long as ids are under
    // 5000. An offer that is used up sorts as full price.
    if (discount && is236BStore() && discount->left > 0) return item.id;
    if (discount && !is236BStore()) {
        // Before that season the configured order decides: a discounted good that stands third
        // gets key 2. One that isn't in the order falls through to the full-price key.
        const Value& order = challengeConfig().bStorePrizeOrder;
        for (size_t place = 0; place < order.size(); ++place)
            if (order[place].asInt() == item.id) return static_cast<int>(place);
    }
    return kFullPriceGoods + item.id;
}

const std::vector<LootItem>& LuckyLootStore::getBStoreItemData() {
    // Reading the mark also clears it, so the list is built once and keeps its order until the
    // mark is set again. A rebuild replaces the contents behind references returned earlier.
    if (std::exchange(_needsSort, false)) {
        _items = listedItems();
        std::ranges::stable_sort(_items, {}, [this](const LootItem& item) { return sortKey(item); });
    }
    return _items;
}

std::vector<LootItem> LuckyLootStore::getRealBStoreItemData() {
    // Works on a copy, so the goods filtered out here stay in the kept list and can return when
    // their feature becomes usable.
    std::vector<LootItem> items = getBStoreItemData();
    std::erase_if(items, [](const LootItem& item) { return !isLootUsable(item.id); });
    return items;
}

bool LuckyLootStore::isAtLeastOneCanBuy() {
    return std::ranges::any_of(getRealBStoreItemData(),
                               [this](const LootItem& item) { return getPrice(item.id) <= getPoints(); });
}

bool LuckyLootStore::isAtLeastOneFree() const {
    for (const Value& price : _record["b_store_price_config"].items())
        if (price.asNumber(1) <= 0) return true;
    // The third entry of an offer is its price. As above, a missing number reads as 1 and so isn't
    // free.
    for (const Value& offer : _record["discount_store_data"].items())
        if (offer[2].asNumber(1) == 0) return true;
    return false;
}

void LuckyLootStore::sendCollectBStorePrize(int id, int count, bool discount) {
    constexpr std::string_view kOrder = "consume_b_store_point";
    if (requests().isWaiting(kOrder)) return;
    sendRequest(kOrder, Value::map({{"b_store_id", id}, {"count", count}, {"discount", discount}}),
                {.resend = true, .modal = true});
}

void LuckyLootStore::onCollectBStorePrize(const Value& reply) {
    if (!reply) return;
    setBStoreData(reply, false);
    // The events are left to the reward's callback. By then the record already has the new counts,
    // so screens that refresh on them read current data.
    collectCommonReward(reply, {.update_chips = true, .show_lounge_points = true},
                        {this, [] {
                             EventCenter::getInstance().pushEvent(EVENTNAMES::B_STORE::REFRESH_DATA);
                             EventCenter::getInstance().pushEvent(EVENTNAMES::B_STORE::UPDATE_ENTRANCE);
                         }});
}

void LuckyLootStore::showBStoreDialog(const Value& data, Once<> callback, bool overlap) {
    // The key changes with the season, so it is set before either way of opening; otherwise the
    // popup could go by the package of an earlier season.
    popups().changeDownloadKey("b_store", getBStoreSeason());
    if (overlap)
        popups().addDialogToPopupFront("b_store", data, std::move(callback));
    else
        popups().popupDialogDirectly("b_store", data, std::move(callback));
}

void LuckyLootStore::showBStoreReward(const Value& data, Once<> callback) {
    popups().popupDialogDirectly("b_store_reward", data, std::move(callback));
}

void LuckyLootStore::showConfirmDialog(const Value& data, Once<> callback) {
    popups().popupDialogDirectly("b_confirm_dialog", data, std::move(callback));
}

void LuckyLootStore::showUpdatePopup(Once<> callback) {
    if (!challengeHub().canPlayBZone()) return callback();
    popups().popupDialogDirectly("b_update_popup_dialog", {}, std::move(callback));
}

std::string LuckyLootStore::getBStoreSeason() const {
    return challengeHub().ConvertKeyWithBSeason(ACTIVITY_B_SYS::STORE);
}

// A stored 0 is raised to 1, so the guide starts at its first step.
int LuckyLootStore::getBStoreGuideIndex() const { return smallNumber(libMM::getIntegerForKey(lootGuideKey()), 1, 1); }

void LuckyLootStore::setBStoreGuideIndex(int step) { libMM::setIntegerForKey(lootGuideKey(), step); }

}
