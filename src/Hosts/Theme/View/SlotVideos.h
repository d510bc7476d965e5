#pragma once
// The videos that a slot offers within its features.

#include "engine/base/Value.h"

namespace ravo {

class Node;

/// A slot that offers videos within its features also derives from this.
class ThemeVideoOffers {
public:
    virtual ~ThemeVideoOffers() = default;
    virtual void showFreeNorTriggerADSuccess(int64_t /*more_free_spins*/) {}
    virtual void showFreeNorTriggerADError() {}
    virtual void showFreeNorCollectADSuccess(double /*win_box_multi*/) {}
    virtual void showFreeNorCollectADError() {}
    virtual void getAdRewardCoinSucess(const Value& /*theme_ad_reward*/) {}
    virtual void getAdRewardCoinError() {}
};

/// A bonus map's dialog that offers extra spins for a video.
class BonusVideoOffer {
public:
    virtual ~BonusVideoOffer() = default;
    virtual void showBonusCollectADSuccess() = 0;
    virtual void showBonusCollectADError() = 0;
};
void showAdDialog(Node& dialog);  ///< names the BonusVideoOffer that hears the next outcome

void loadSlotVideos();

}
