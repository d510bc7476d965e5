#pragma once
// The endless deals: chains of offers in which each step, free or bought, opens the next. docs/protocol/store-deals.md.

#include "engine/scene/Node.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActComps/EndlessDeal/EndlessDealPages.h"

#include <map>

namespace ravo {

class ActivityComponent_EndlessDeal : public ActivityComponent, public Single<ActivityComponent_EndlessDeal> {
public:
    void load() override;
    void reset() override;
    void setData(const Value& data, std::string_view from) override;
    void onCollectStore(const Value& data) override;
    void showCollectStorePrize(const Value& prize) override;
    void afterCollectCommonReward() override;

    // The records: {prize_list, store_list, purchase_flag}; the deluxe ones also {current_star, star_prize_collected}.
    const Value& getEndlessDealDeluxeData() const { return _state.deluxe.record; }
    const Value& getEndlessDeluxeCommonData() const { return _state.festival.record; }
    const Value& getEndlessSalesData() const { return _state.sales.record; }
    const Value& getEndlessPromotionData() const { return _state.promotion.record; }
    Value getEndlessDealCommonData() const;  ///< of the chain that may have chests to open
    void setEndlessDealDeluxeData(const Value& record) { _state.deluxe.record = record; }
    void setEndlessDeluxeCommonData(const Value& record) { _state.festival.record = record; }
    void setEndlessSalesData(const Value& record);
    void setEndlessPromotionData(const Value& record) { _state.promotion.record = record; }

    // What the last step of "endless_deal" gave. Its chests count into every total until they are reset.
    const Value& getEndlessPromotionChestResult() const { return _state.chestResult; }
    void setEndlessPromotionChestResult(const Value& list) { _state.chestResult = list; }
    void resetEndlessPromotionChestResult() { _state.chestResult = {}; }
    const Value& getEndlessPromotionLastTotalPrizeConfig() const { return _state.lastTotalPrizeConfig; }
    Value getEndlessDealDeluxeLastTotalPrizeConfig() const { return Value::map(); }  ///< those keep no total

    // The tips of the endless sales that have been shown.
    void setEndlessSalesTipShowTbl(int index, bool show) { _state.salesTips[index] = show; }
    bool getEndlessSalesTipShowFlag(int index) const;
    void resetEndlessSalesTipShowTbl() { _state.salesTips.clear(); }

    /// A view of the package that the chains share. A miss is reported.
    Own<Node> getEndlessDealCommonObject(std::string_view name) const;

    void sendCollectEndlessDeal();
    void sendCollectEndlessDealDeluxe() { sendCollectEndlessDeal(); }
    void sendCollectEndlessDealDeluxeStar();
    /// A callback takes the place of the deluxe prize's display, and has to credit the reply.
    void sendCollectEndlessDealDeluxeStarPrize(std::function<void(const Value& reply)> callback = {});
    void sendCollectEndlessChestList(const Value& data);  ///< {act_id}
    void sendCollectEndlessSales();

private:
    void addSideIcons();
    void onCollectEndlessDeal(const Value& data);
    void onCollectEndlessDealDeluxe(const Value& data);
    void onCollectEndlessDealDeluxeStar(const Value& data);
    void onCollectEndlessDealDeluxeStarPrize(const Value& data);
    void onCollectEndlessChestList(const Value& data);
    void onCollectEndlessSales(const Value& data);

    struct Chain {
        Value record = Value::map();
        bool wasBought = false;  ///< from a purchase's reply until its reward is collected
    };
    struct State {
        Chain deluxe, festival, sales, promotion;
        Value chestResult;
        Value lastTotalPrizeConfig = Value::map();
        std::map<int, bool> salesTips;
    } _state;
    std::function<void(const Value&)> _starPrizeCallback;  // outlasts a login
    EndlessDealPages _pages;
};

}
