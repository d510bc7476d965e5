#pragma once
// The blind boxes: a standing offer that the server triggers for a player who runs short of coins, and its Halloween
// edition, which has neither trigger nor refresh. docs/protocol/store-deals.md.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActComps/BlindBox/MysteryBox.h"

namespace ravo {

class ActivityComponent_BlindBox : public ActivityComponent, public Single<ActivityComponent_BlindBox> {
public:
    void load() override;
    void reset() override;
    void setData(const Value& data, std::string_view from) override;
    void afterCollectCommonReward() override;
    void setStoreInfo(const Value& store_info) override { setBlindBoxStoreInfo(store_info); }
    void setBlindBoxStoreInfo(const Value& store_info);

    // "blind_box_promotion"
    const Value& getBlindBoxPromotionData() const { return _standing.record; }
    void setBlindBoxPromotionData(const Value& record);
    Value getBlindBoxPromotionStoreInfo() const { return _standing.products ? _standing.products : Value::map(); }
    void setBlindBoxPromotionStoreInfo(const Value& record);
    const Value& getBlindBoxPromotionOpen() const { return _standing.open; }
    int64_t getBlindBoxPromotionLeftTime() const { return activities::leftUntil(_state.end_ts); }
    int64_t getBlindBoxPromotionLeftTimeTestB() const { return activities::leftUntil(_state.refresh_end_ts); }
    bool isBlindBoxPromotionPurchase() const { return _standing.isPurchased(); }
    bool isBlindBoxPromotionAvailable() const;

    // Its mark on the header's buy button.
    bool isBlindBoxPromotionShowSpine() const;  ///< in the offer's first and last 20 minutes
    int getBlindBoxPromotionState();            ///< 1: the mark has to change; each change is told once

    // "halloween_box_promotion"
    const Value& getHalloweenBoxPromotionData() const { return _halloween.record; }
    void setHalloweenBoxPromotionData(const Value& record) { _halloween.record = record; }
    Value getHalloweenBoxPromotionStoreInfo() const { return _halloween.products ? _halloween.products : Value::map(); }
    void setHalloweenBoxPromotionStoreInfo(const Value& record) { _halloween.products = record; }
    const Value& getHalloweenBoxPromotionOpen() const { return _halloween.open; }
    int64_t getHalloweenBoxPromotionLeftTime() const { return activities::leftUntil(_halloween.record["end_ts"]); }
    bool isHalloweenBoxPromotionPurchase() const { return _halloween.isPurchased(); }
    bool isHalloweenBoxPromotionAvailable() const;
    bool isHalloweenBoxPromotionChoosed() const { return _halloween.chosen() != 0; }

    /// Config: {suffix, is_front, is_tail}; without the last two it opens at once. A missing package is only fetched.
    void showBlindBoxPromotionDialog(const Value& config = {}, const Value& data = {}, Once<> callback = {});
    /// Opens the popup of each box that owes its prize, and calls back when the last has closed.
    void showBlindBoxPromotionCollect(Once<> callback = {});

    void sendPickBlindBox(const Value& payload);                   ///< {act_id, index}
    void setBlindBoxPromotionOpen(const Value& pickResult);        ///< its reply
    void sendCollectBlindBoxPromotionPrize(const Value& payload);  ///< {act_id}
    void sendRefreshBlindBoxPromotionData();

private:
    void takeHalloweenBox(const Value& record, std::string_view from);
    void takeStandingBox(const Value& record, std::string_view from);
    bool isTriggered() const { return _standing.record["is_random_triggered"].asInt() == 1; }
    void showInLobby(Once<> next);
    void onCollectBlindBoxPromotionPrize(const Value& data);
    void onRefreshBlindBoxPromotionData(const Value& data);

    MysteryBox _standing{"blind_box_promotion", "blind_box_promotion"};
    MysteryBox _halloween{"halloween_box_promotion", "blind_box_activity"};
    struct State {
        Value end_ts, refresh_end_ts;   ///< the last ones received
        std::optional<bool> markShown;  ///< as the header was last told
    } _state;
};

}
