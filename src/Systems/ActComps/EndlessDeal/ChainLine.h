#pragma once
// A step of a chain of offers as a line of the plain popup. The endless deals and the train share it.

#include "src/Hosts/ActivityCenter/PlainPopupRow.h"

namespace ravo {

struct ChainLine {
    int64_t number = 0;  ///< from 1
    Value prize;
    Value product;  ///< {item_id, price, coins}; none for a free step
    bool isFree = false;
    bool isNext = false;  ///< the later ones are locked
    bool isBought = false;

    PlainLine line(PlainCall collect) const;
};

}
