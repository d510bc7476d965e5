#pragma once
// The offers that every collection season shares, and the stall of each scheduled offer.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActComps/ACommon/WildBagGates.h"

namespace ravo {

struct PlainPage;

class ActivityComponent_ACommon : public ActivityComponent, public Single<ActivityComponent_ACommon> {
public:
    void load() override;
    void reset() override { _state = {}; }
    void setData(const Value& data, std::string_view from) override;
    void setStoreInfo(const Value& store_info) override;

    std::string getPromotionStallByActivityID(int activityId) const;  ///< "all", "multi"; "" without one
    const Value& getBankDiscountStatus() const { return _state.bank_discount_status; }  ///< {max_count, collect_count}
    const Value& getSpinUpHalloweenData() const { return _state.SpinUpHalloweenData; }
    const Value& getSpinUpStampPrizeType() const { return _state.SpinUpStampPrizeType; }
    const Value& getUpgradeAtwData() const { return _state.upgradeAtwData; }

    // The wild-bag offer's older form: `choose_one`.
    const Value& getAtwWildBagGameData() const { return _state.atw_wild_bag_game; }
    const Value& getIsAtwWildBagGameWin() const {
        return _state.atw_wild_bag_game["choose_one_disconnection"]["has_prize"];
    }
    const Value& getAtwWildBagNumber() const { return _state.atw_wild_bag_game["prize_info"]["wild_bag"][0]; }
    const Value& getAtwWildBagGameDisconnection() const { return _state.atw_wild_bag_game_disconnection; }
    void onPlayAtwWildBagGame(const Value& record);

    // Its newer form: `choose_one_info`.
    /// By the server's keys: {item, price, id, credits, benefit, prize_list}; empty for a row without a price.
    const Value& getAtwWildBagGameDataNew() const { return _state.atw_wild_bag_game_new; }
    void sendCollectWildBagPrize();
    /// After a purchase. Does not wait for the popup queue, which the page that sold the bag may hold.
    void showBoughtWildPrizes() const;
    bool isAtwWildBagGamePopEnabled(bool change) const;
    bool isAtwWildPromotionPopEnabled(bool change) const;
    bool canShowAtwWildBagGameDialog(const Value& config) const;  ///< forced, from build-your-dream's screen

private:
    void resetAtwWildBagGameData();
    void setAtwWildBagGameStoreDataNew(const Value& info);
    void onAtwWildBagGameEnterLobby() const;
    void showWaitingPrizes(void (*open)(const std::string& key, Value data)) const;
    void onCollectWildBagPrize(const Value& data);
    void fillOffer(PlainPage& page) const;
    void fillWaitingPrizes(PlainPage& page);

    const WildOfferGate _bagGate{"atw_wild_bag"}, _promotionGate{"atw_wild_promotion"};
    struct State {
        Value dailyConfigActivityData, SpinUpHalloweenData, SpinUpStampPrizeType, upgradeAtwData;
        Value bank_discount_status = Value::map();
        Value atw_wild_bag_game, atw_wild_bag_game_disconnection, atw_wild_bag_game_new;
        Value prize_disconnection;  // bought and not yet collected
        double atw_wild_bag_purchase_ts = 0;
    } _state;
};

}
