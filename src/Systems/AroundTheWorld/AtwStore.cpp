/*
 * Holds what the feature's store sells and handles its purchases. Items and prices arrive as two
 * lists matched by position, and prices are looked up by a key derived from each item's content.
 * The send methods ask the server, and the reply handlers update the points, collect the reward
 * and push events for the open dialogs.
 */
#include "src/Systems/AroundTheWorld/AtwStore.h"

#include "src/Controllers/Reward/CommonReward.h"
#include "src/Event/EventNames.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwRewards.h"

namespace ravo {

namespace {

// The order matters: the five bags must stand together in order of kind from index kFirstStoreBag,
// since keyOf finds them by adding the kind.
constexpr AtwStore::Item kAtwStoreItems[] = {
    {"coins", "COIN BOX"},        {"chips", "EMERALD"},     {"bag_common", "COMMON BAG"},   {"bag_rare", "RARE BAG"},
    {"bag_deluxe", "DELUXE BAG"}, {"bag_epic", "EPIC BAG"}, {"bag_premium", "PREMIUM BAG"}, {"wild_bag", "WILD BAG"}};
constexpr int kFirstStoreBag = 2;

void openAtwPurchaseButtons() { EventCenter::getInstance().pushEvent(EVENTNAMES::ATW::OPEN_ALL_PURCHASE_BTN); }

}

std::span<const AtwStore::Item> AtwStore::getStoreItemSequenceConfig() { return kAtwStoreItems; }

std::string_view AtwStore::getStoreItemDesLabel(std::string_view key) {
    const auto* item = std::ranges::find(kAtwStoreItems, key, &Item::key);
    return item == std::end(kAtwStoreItems) ? std::string_view() : item->description;
}

void AtwStore::setAtwCommodityList(const Value& items) {
    // A value that tests false leaves the earlier list alone; reset() is what clears it.
    if (items) _state.items = items;
}

void AtwStore::setPriceList(const Value& prices) {
    if (prices) _state.prices = prices;
}

int AtwStore::getStoreItemCount() const {
    // Until the server's list is there, the table above supplies the count of 8.
    return static_cast<int>(_state.items ? _state.items.size() : std::size(kAtwStoreItems));
}

std::string_view AtwStore::keyOf(const Value& item) {
    // Fields are tested in a fixed order, so an item with both coins and bags counts as coins.
    if (item.has("coins")) return "coins";
    if (item.has("atw")) {
        // Counts 0, 0, 1, 0, 0 match at 2, giving index 2 + 2 = 4, "bag_deluxe". A count other
        // than 1 does not match.
        for (int kind = 0; kind < kAtwBagKinds; ++kind)
            if (item["atw"][kind] == 1) return kAtwStoreItems[kFirstStoreBag + kind].key;
        return {};
    }
    if (item.has("wild_bag")) return "wild_bag";
    return item.has("chips") ? "chips" : "";
}

std::optional<int64_t> AtwStore::getStoreItempriceLabel(std::string_view key) const {
    // The empty key is refused because keyOf returns it for items it cannot place, and those would
    // match. A price list shorter than the items yields no price rather than a wrong one.
    for (size_t i = 0; i < _state.items.size(); ++i)
        if (!key.empty() && keyOf(_state.items[i]) == key && _state.prices.has(i)) return _state.prices[i].asInt();
    return std::nullopt;
}

void AtwStore::sendCollectAtwStore(int index) {
    potp().send("collect_atw_store", Value::map({{"store_idx", index}}), true);
}
void AtwStore::sendCollectAtwStorePointPrize() { potp().send("collect_atw_store_point_prize", Value::map(), true); }

void AtwStore::onCollectAtwStore(const Value& reply) {
    EventCenter& events = EventCenter::getInstance();
    // Points are stored before the reward is looked at, so a reply without a reward still updates
    // the balance.
    if (reply["store_point"].isNumber()) {
        atw().store(Value::map({{"store_point", reply["store_point"]}}));
        events.pushEvent(EVENTNAMES::ATW::UPDATE_STORE_POINT);
    }
    const Value& reward = reply["reward_info"];
    if (!reward) return;
    // Bags alone go through the feature's popups, and the purchase buttons open again when that
    // callback runs. For coins or emeralds the dialog is told by event and the buttons open at
    // once.
    if (!reward.has("win") && !reward.has("chips")) return collectAtwReward(reward, [] { openAtwPurchaseButtons(); });
    events.pushEvent(EVENTNAMES::ATW::SHOW_PRIZE_DIALOG, Value::map({{"type", reward.has("win") ? "coins" : "chips"}}));
    openAtwPurchaseButtons();
}

void AtwStore::onCollectAtwStorePointPrize(const Value& reply) {
    if (reply.has("atw")) {
        atw().setAtwData(reply["atw"]);
        // Written after the reply's own data, so the zero has the last word.
        atw().store(Value::map({{"need_exchange", 0}}));
    }
    const Value& reward = reply["reward_info"];
    if (!reward) return;
    // Coins are added here, and `coinsAdded` tells the common reward so, to keep them from being
    // added twice. Showing the balance and hiding the exchange wait for its callback.
    User::getInstance().addCoins(amount(reward["win"]), 1);
    collectCommonReward(reward, {.coinsAdded = true}, [] {
        atw().showBalance();
        atw().updateEvent("hide_collect_exchange");
    });
}

}
