#pragma once
// Buy one, get two free: a pack whose further prizes are collected one by one. It shares the record `labor_day` and its
// collect command with a festival offer; `activity_id` tells them apart.

#include "engine/base/Once.h"
#include "engine/base/Value.h"

namespace ravo {

struct PlainPage;

class BuyOneGetTwo {
public:
    static constexpr int kActivityId = 24009;
    static bool namesThisOffer(const Value& record) { return record["activity_id"].asInt() == kActivityId; }
    static bool namesAnotherOffer(const Value& record) { return record.has("activity_id") && !namesThisOffer(record); }

    void load();
    void reset() { _state = {}; }

    void setBuyOneGetTwoFreeData(const Value& record);
    void setBuyOneGetTwoFreeStoreInfo(const Value& item);
    Value getBuyOneGetTwoFreeData() const;
    Value getBuyOneGetTwoFreeStoreInfo() const;
    bool isBuyOneGetTwoFreeUncollected() const;
    void showBuyOneGetTwoFreeCollect(bool overlap, Once<> callback = {});  ///< only while a prize is uncollected

private:
    void onCollectBuyOneGetTwoFreePrize(const Value& reply);
    void offerNextPrize();
    int64_t nextPrize() const;  ///< from 0; -1 when none is due
    void fillOffer(PlainPage& page) const;
    void fillCollect(PlainPage& page) const;

    struct State {
        Value record, storeItem;
    } _state;
};

}
