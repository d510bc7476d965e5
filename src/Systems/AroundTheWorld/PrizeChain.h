#pragma once
// Offers the pending prizes one after another: shop by shop the goods, then the shop, and last the season. A prize
// popup that has collected closes itself and calls checkPrizeCollectable again, with the end callback it was given.

#include "engine/App.h"
#include "engine/base/SharedCallback.h"
#include "src/Systems/AroundTheWorld/SeasonModel.h"

namespace ravo {

/// Travels beside the data of the prize popups (their `endCB`) and of the bag result (its `Activity_callback`).
struct AtwChainCalls {
    SharedCallback endCB;
};

class PrizeChain : public Single<PrizeChain> {
public:
    /// When the main dialog has opened: an old season's letter, the exchange of left-over points, then the prizes.
    void offerOnMap();
    /// After a prize or points that came outside the chain: goes on with what is due now. Away from the map the prizes
    /// wait for the player's next visit.
    void offerNextOnMap();

    /// Opens the popup of the first pending prize and returns true. With none pending it ends the chain and runs
    /// `endCB`. `silent` opens and closes nothing.
    bool checkPrizeCollectable(bool silent = false, SharedCallback endCB = {});

    /// The first pending prize. A shop's has no goods index, the season's has no shop either.
    static std::optional<AtwGoodsId> nextPrize(const SeasonModel& model, bool silent);

    // Each opens nothing while its popup is open, and runs `endCB` when the feature cannot play.
    void showCommodityPrizePop(AtwGoodsId goods, SharedCallback endCB = {});
    void showShopPrizePop(int level, SharedCallback endCB = {});
    void showSeasonPrizePop(SharedCallback endCB = {});

private:
    void showPrizePop(std::string_view key, Value data, SharedCallback endCB);
};

inline PrizeChain& atwPrizes() { return PrizeChain::getInstance(); }

}
