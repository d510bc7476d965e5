#pragma once
// One offer of mystery boxes: the player picks a box, buys it, and then collects what was in it.

#include "engine/base/Value.h"

#include <string>
#include <string_view>

namespace ravo {

struct MysteryBox {
    std::string_view activity;
    std::string_view recordKey;

    Value record = Value::map();  ///< {collect_flag, purchase_count, is_choosed, end_ts}
    Value products;               ///< the store's; none until it is on offer
    Value open;                   ///< the record as the last pick has answered it
    bool wasBought = false;       ///< from a purchase's reply until its reward is collected; outlasts a login

    void reset();
    bool isPurchased() const { return record["collect_flag"].asInt(1) != 0; }  ///< also without a record
    bool isFinished() const { return record["purchase_count"].asInt() == 1; }
    bool isOnSale() const { return products && !isPurchased() && !isFinished(); }  ///< whatever the time
    bool owesPrize() const { return record["collect_flag"].asInt() == 1 && record["purchase_count"].asInt(1) == 0; }
    int64_t chosen() const { return open["is_choosed"].asInt(record["is_choosed"].asInt()); }  ///< from 1; 0: none
    std::string collectPopupKey() const { return std::string(activity) + "_collect_popup"; }
};

inline void MysteryBox::reset() {
    record = Value::map();
    products = {};
    open = {};
}

}
