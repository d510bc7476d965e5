#pragma once
// The festivals' sales in the coin store.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

struct PlainPage;

/// Each purchase draws a bonus, up to a percentage.
class MarkDown {
public:
    void load();
    void setMarkDownData(const Value& data) { _upTo = data["Activity21025_up_to"].asNumber(_upTo); }
    double getMarkDownData() const { return _upTo; }

private:
    double _upTo = 0;
};

/// Three coupons that are used one after another.
class FestivalCoupon {
public:
    void load();
    void setActivity21002Data(const Value& data);
    const std::vector<double>& getActivity21002Ratio() const { return _ratios; }
    int getActivity21002Index() const;  ///< of the coupon on offer, from 1; 4 when all are used
    bool needShow21020UnlockCouponSpine() const { return _hasUnlocked; }

private:
    void fill(PlainPage& page) const;

    std::vector<double> _ratios;
    std::optional<int> _index;
    bool _hasUnlocked = false;
};

/// Free coins, once for each place of the birthday sale.
class CollectSalePick {
public:
    enum Place { Activity = 1, Store, Bank };

    void load();
    void setCollectSalePickData(const Value& record) { keepBlock(record, _record); }
    Value getCollectSalePickData() const { return _record ? _record : Value::list({0, 0, 0}); }
    void sendCollectSalePickCoins(Place type);

private:
    void onCollectSalePickCoins(const Value& reply) { setCollectSalePickData(reply["21059_status"]); }
    void fill(PlainPage& page);

    Value _record;
};

bool getNewYearSaleABTest();  ///< while one of the two new-year sales runs, true for every other player

}
