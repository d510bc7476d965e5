#pragma once
// Deals in which one purchase brings a paid prize and one or two free ones. They are collected one by one, in the order
// of the record's `collect_list`.

#include "src/Hosts/ActivityCenter/StoreOffer.h"

namespace ravo {

struct PlainPage;

class OnePlusOneFree : public Tracked {
public:
    void load();
    void reset() { _state = {}; }
    void queueLoginPopup() const;

    void setOnePlusOneFreeData(const Value& data) { keepBlock(data["one_plus_one_deal"], _state.record); }
    const Value& getOnePlusOneFreeData() const { return _state.record; }
    void setOnePlusOneFreeStoreInfo(const Value& offer) { _state.offer.keep(offer); }
    const Value& getOnePlusOneFreeStoreInfo() const { return _state.offer.info(); }
    bool onePlusOneFreeAdCanShow() const;  ///< until both prizes are collected

    // For its popups.
    void setOnePlusOneFreeShow(bool show) { _state.isShown = show; }
    bool getOnePlusOneFreeShow() const { return _state.isShown; }
    void setOnePlusOneFreeCollectCallback(Once<> callback);
    const SharedCallback& getOnePlusOneFreeCollectCallback() const { return _state.collectCallback; }
    void sendCollectOnePlusOneFree();

    /// With `showGuide` in the data only the free prize waits. The callback runs exactly once.
    void checkOnePlusOneFreeUncollectPrize(const Value& data, Once<> callback);

private:
    bool isPrizeWaiting() const;
    void onCollectOnePlusOneFreePrize(const Value& reply);
    void afterPrize(const Value& record);
    const SharedCallback& waitingCallback() const;
    void runWaitingCallback();

    struct State {
        Value record;
        StoreOffer offer;
        bool isShown = false;
        SharedCallback collectCallback, enterCallback;
    } _state;
};

/// Its block and its command also serve another activity; `activity_id` tells them apart.
class OnePlusTwoFree {
public:
    void load();
    void reset() { _wasBought = false; }
    void take(const Value& record, std::string_view from);
    void notePurchase(const Value& record);
    void afterPurchase();

    void setOnePlusTwoFreeData(const Value& record);  ///< adds `collect_index`: the next prize, from 1
    const Value& getOnePlusTwoFreeData() const { return _record; }
    void setOnePlusTwoFreeStoreInfo(const Value& offer) { keepBlock(offer, _offer); }
    const Value& getOnePlusTwoFreeStoreInfo() const { return _offer; }
    bool isOnePlusTwoFreeUncollected() const;

    void showOnePlusTwoFreeCollect(bool overlap, Once<> callback = {}) const;
    static void sendCollectOnePlusTwoFreePrize();

private:
    void onCollectOnePlusTwoFreePrize(const Value& reply);
    void afterPrize() const;

    Value _record, _offer;
    bool _wasBought = false;  // by the purchase whose prize shows
};

}
