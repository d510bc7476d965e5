#pragma once
// The gift on the anniversary of a player's first day, with a look back on his year.

#include "engine/base/Value.h"
#include "src/Controllers/Reward/CommonReward.h"

namespace ravo {

class AnniversaryGift {
public:
    void load();
    void setBirthdayGiftData(const Value& gift, bool is_login);

    void onCollectBirthdayGift(const Value& data);  ///< holds the prize while the memoir shows
    void onCollectBirthdayGiftReal();               ///< shows it, once
    const Value& heldPrize() const { return _heldPrize; }

private:
    Value _gift, _memoir, _heldPrize;
    BookedPrize _booked;  // the same
};

}
