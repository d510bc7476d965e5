#pragma once
// The lucky-loot store, in which all games' store points are spent.

#include "engine/base/Handle.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <optional>
#include <string>
#include <vector>

namespace ravo {

struct LootItem {
    int id = 0;
    Value prize;    ///< {<kind>: amount}
    int limit = 1;  ///< of purchases
};

struct LootDiscount {
    int left = 0;  ///< purchases at this price
    double price = 0;
};

class LuckyLootStore : public Tracked {
public:
    void reset();

    // --- The server's record
    /// Takes `b_store_manager`. After a purchase the goods keep their places: `sortAgain` is false.
    void setBStoreData(const Value& reply, bool sortAgain);
    const Value& getBStoreData() const { return _record; }
    double getPoints() const;
    void setBStorePropsNum(double points);
    bool is236BStore() const;  ///< the server lists the goods, not the configuration

    // --- Goods: those on sale first, sold-out ones last
    const std::vector<LootItem>& getBStoreItemData();
    std::vector<LootItem> getRealBStoreItemData();  ///< without the goods of features that the player can't use
    void setDirtyStorePrizeData(bool dirty) { _needsSort = dirty; }
    double getPrice(int id) const;
    int getPurchasesLeft(int id) const;
    std::optional<LootDiscount> getDiscount(int id) const;
    bool isAtLeastOneCanBuy();
    bool isAtLeastOneFree() const;
    bool hasScaleGood() const { return !_record["discount_store_data"].empty(); }
    void sendCollectBStorePrize(int id, int count, bool discount);  ///< one order at a time
    void onCollectBStorePrize(const Value& reply);

    // --- Popups
    /// Fetches the store's package first when it is missing. If that fails, the callback comes without the store.
    void showBStoreDialog(const Value& data = {}, Once<> callback = {}, bool overlap = false);
    void showBStoreReward(const Value& data, Once<> callback = {});
    void showConfirmDialog(const Value& data, Once<> callback = {});
    void showUpdatePopup(Once<> callback = {});
    bool isConfirmShowFlag() const { return _asksToConfirm; }
    void setConfirmShowFlag(bool flag) { _asksToConfirm = flag; }

    // --- Its package
    std::string getBStoreSeason() const;  ///< the key: "b_store_s265"
    std::string getBStoreBigIconPath() const { return getBStoreSeason() + "/nopack/big_store_token.png"; }
    std::string getBStoreShopIconPath() const { return getBStoreSeason() + "/nopack/icon02.png"; }
    std::string getBStoreSmallIconPath() const { return getBStoreSeason() + "/nopack/store_token.png"; }

    // --- The guide of its entrance
    int getBStoreGuideIndex() const;  ///< from 1
    void setBStoreGuideIndex(int step);
    int getBStoreGuideMaxIndex() const { return _guideSteps; }
    void setBStoreGuideMaxIndex(int steps) { _guideSteps = steps; }

private:
    std::vector<LootItem> listedItems() const;
    int sortKey(const LootItem& item) const;

    Value _record = Value::map();
    std::vector<LootItem> _items;
    bool _needsSort = true, _asksToConfirm = true;
    int _guideSteps = 3;
};

}
