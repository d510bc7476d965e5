#pragma once
// The purchases that lead to the gold card bonus game: the deluxe coin boosters and the lucky deal.

#include "engine/base/Once.h"
#include "engine/base/Value.h"

namespace ravo {

struct PlainPage;

class GoldCardOffers {
public:
    void load();
    void reset() { _state = {}; }

    void setGoldCardBonusGameData(const Value& record);  ///< marks it `isdisconnect`
    const Value& getGoldCardBonusGameData() const { return _state.game; }
    void setGoldCardBonus();  ///< the lobby is to open the game
    void onConsumeChips();
    void sendCollectGoldCardBonus();

    // A purchase: its reply, before its prize shows, and when that is collected.
    void onCollectStore(const Value& data);
    void showCollectStorePrize(const Value& prize);
    void afterCollectCommonReward();

    /// Collects the verified purchase when it closes. Where the deal cannot play, the store shows the result.
    void showLuckyDealCollectDialog(const Value& data, Once<> callback = {});
    void sendCollectLuckyDealPrize(const Value& type, const Value& p_identify = {});

private:
    void showBooster() const;
    void fillGoldCard(PlainPage& page);

    struct State {
        Value game, boosterStatus;
        // What the purchase that is being shown has brought.
        bool boughtGame = false, boughtBooster = false, boughtBalloons = false;
    } _state;
};

}
