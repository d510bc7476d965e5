#pragma once
// The popups of the endless deals: the steps to come, the stars and the chests.

#include "engine/base/Value.h"

#include <functional>

namespace ravo {

struct PlainPage;

class EndlessDealPages {
public:
    void load();
    void reset() { _boughtStep = 0; }

private:
    void listen();
    void fillDeluxe(PlainPage& page, const Value& record) const;
    void fillSales(PlainPage& page) const;
    void fillPromotion(PlainPage& page) const;

    int64_t _boughtStep = 0;  // of "endless_deal", whose record hears nothing of a purchase
};

}
