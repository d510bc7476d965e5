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
    std::optional<int64_t> getStoreItempriceLabel(std::string_view key) const;

    void sendCollectAtwStore(int index);
    void sendCollectAtwStorePointPrize();
    void onCollectAtwStore(const Value& reply);
    void onCollectAtwStorePointPrize(const Value& reply);

private:
    static std::string_view keyOf(const Value& item);

    struct State {
        Value items, prices;
    } _state;
};

inline AtwStore& atwStore() { return AtwStore::getInstance(); }

}
