#pragma once
// The data side of the feature's own store, where store points buy coins, emeralds and bags, and of the exchange of the
// points that a season leaves over.

#include "engine/App.h"
#include "engine/base/Value.h"

#include <optional>
#include <span>

namespace ravo {

class AtwStore : public Single<AtwStore> {
public:
    struct Item {
        std::string_view key, description;
    };
    static std::span<const Item> getStoreItemSequenceConfig();
    static std::string_view getStoreItemDesLabel(std::string_view key);

    void reset() { _state = {}; }
    void setAtwCommodityList(const Value& items);
    void setPriceList(const Value& prices);

    int getStoreItemCount() const;
    std::string getStoreItemCountLabel(std::string_view key) const;
    std::optional<int64_t> getStoreItempriceLabel(std::string_view key) const;
    double getStoreCoinsRandomData() const { return _state.collectedCoins; }
    double getStoreChipsRandomData() const { return _state.collectedChips; }

    void sendCollectAtwStore(int index);
    void sendCollectAtwStorePointPrize();
    void onCollectAtwStore(const Value& reply);
    void onCollectAtwStorePointPrize(const Value& reply);

private:
    static std::string_view keyOf(const Value& item);

    struct State {
        Value items, prices;
        double coins = 0, chips = 0;
        Value wildPoints;
        double collectedCoins = 0, collectedChips = 0;
    } _state;
};

inline AtwStore& atwStore() { return AtwStore::getInstance(); }

}
