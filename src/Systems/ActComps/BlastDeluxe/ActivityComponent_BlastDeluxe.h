#pragma once
// The wheels and blasts that follow a purchase. They are played right after its prize, or later from the lobby or the
// inbox. docs/protocol/store-deals.md.
//
// A popup whose collect may lead to another one hands its callback over and closes. The component runs it after the
// wheel's last prize, or gives it to the popup that follows. The other popups stay while they collect.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_BlastDeluxe : public ActivityComponent, public Single<ActivityComponent_BlastDeluxe> {
public:
    static constexpr int kPickGameId = 23015;

    void load() override;
    void reset() override { _state = {}; }
    void setData(const Value& data, std::string_view from) override;
    void onCollectGiftCoin(const Value& reply) override;

    // Data: {is_inbox, aid} also opens the skin of an activity that is over. Without a skin they call back at once.
    void showStoreBlastWheel(const Value& data, Once<> callback = {});
    void showStoreBlasDeluxetWheel(const Value& data, Once<> callback = {});
    void showPurchaseBlasDeluxetRes(const Value& data, Once<> callback = {}, bool is_front = false);
    void showBigWinnerRes(Once<> callback = {});

    // The records; BlastRules.h reads them.
    const Value& getStoreBlastData() const { return _state.store_blast; }
    const Value& getStoreBlastDeluxeData() const { return _state.store_blast_deluxe; }
    const Value& getPurchaseBlastDeluxeData() const { return _state.purchase_blast_deluxe; }
    const Value& getPurchaseBlastDeluxeMultiData() const { return _state.purchase_blast_deluxe_multi; }
    const Value& getBigWinnerData() const { return _state.purchase_blast; }  ///< what waits; none without a prize
    const Value& getPurchaseBlastRewardData() const { return _state.purchase_blast_reward_table; }
    Value getCommonStoreBlastDeluxeData() const { return activityCenter().getActivityDataById(kPickGameId); }
    void setStoreBlastData(const Value& record) { _state.store_blast = record; }
    void setStoreBlastDeluxeData(const Value& record);
    void setPurchaseBlastDeluxeData(const Value& record);
    void setPurchaseBlastDeluxeMultiData(const Value& record);
    void setPurchaseBlastRewardData(const Value& table) { _state.purchase_blast_reward_table = table; }
    Value setCommonStoreBlastDeluxeData(Value record);  ///< returns it with its `star_left`

    // For the lobby's cards.
    Value getStoreBlastDeluxeLobbyData() const;  ///< {current, target, percent, isCollected}
    bool getStoreBlastABTest() const;            ///< true: group B
    bool StoreBlastDeluxeStampABTest() const { return true; }

    // For the popups. The two flags: the bar's prize was asked for since the record came.
    void setStarRewardIsCollectedData(bool collected) { _state.starRewardIsCollected = collected; }
    bool getStarRewardIsCollectedData() const { return _state.starRewardIsCollected; }
    void setPSBStarRewardIsCollectedData(bool collected) { _state.PSBStarRewardIsCollected = collected; }
    bool getPSBStarRewardIsCollectedData() const { return _state.PSBStarRewardIsCollected; }
    bool isCollecting() const { return _state.isCollecting; }  ///< from a request until its prize has been shown
    void handOver(Once<> callback) { _state.afterTurn.park(std::move(callback)); }

    void sendCollectStoreBlast(const Value& payload);
    void sendCollectStoreBlastStar(const Value& payload = {});
    void sendCollectStoreBlastDeluxe(const Value& payload);
    void sendStoreBlastDeluxePick(const Value& payload);
    void sendCollectPurchaseBlast(const Value& payload);
    void sendCollectPurchaseBlastStar(const Value& payload = {});
    void sendCollectBigWinner(const Value& payload = {});

private:
    using Keep = void (ActivityComponent_BlastDeluxe::*)(const Value& record);
    void addEnterHandlers();
    void takeWheel(const Value& data, bool isLogin, std::string_view key, const std::string& entry, Keep keep);

    void request(std::string_view command, const Value& payload);
    void showPrize(const Value& prize, std::function<void()> shown);

    void onCollectStoreBlast(const Value& reply);
    void onCollectStoreBlastStar(const Value& reply);
    void onCollectStoreBlastDeluxe(const Value& reply);
    void onStoreBlastDeluxePick(const Value& reply);
    void onCollectPurchaseBlast(const Value& reply);
    void onCollectPurchaseBlastDeluxe(const Value& reply);
    void afterPurchaseStarPrize(const Value& reply);
    void onCollectBigWinner(const Value& reply);

    struct State {
        Value store_blast = Value::map(), store_blast_deluxe = Value::map();
        Value purchase_blast_deluxe = Value::map(), purchase_blast_deluxe_multi = Value::map();
        Value purchase_blast, purchase_blast_reward_table = Value::list();
        bool starRewardIsCollected = false, PSBStarRewardIsCollected = false;
        bool isCollecting = false;
        ParkedCallback afterTurn;  ///< of a popup that has closed
    } _state;
};

}
