#pragma once
// The birthday cake: tokens let the player add its eight layers, each with a normal and a plus prize. They also buy
// gift boxes, and a ranking compares them. Steps count from 1, also on the wire.

#include "engine/scene/Node.h"
#include "src/Hosts/ActivityCenter/StoreOffer.h"
#include "src/Systems/ActComps/Spooky/CandleTrack.h"

namespace ravo {

class BirthdayCake {
public:
    static constexpr const char* kActivity = "birthday_cake";
    using ReplyCall = std::function<void(const Value& reply)>;

    void load();
    void reset();

    // The record.
    void setBirthdayCakeData(const Value& record, bool not_boardcast = false);
    const Value& getBirthdayCakeData() const { return _state.record; }
    int64_t tokens() const { return _state.record["token"].asInt(); }
    int getBirthdayCakeCurrentStep() const { return static_cast<int>(_state.record["step"].asInt()); }
    int64_t getBirthdayCakeNeedTokenByIndex(int step) const { return _state.record["need_tokn"][step - 1].asInt(); }
    static int getBirthdayCakeMaxCount() { return 8; }
    const Value& getBirthdayCakeMissionList() const { return _state.record["mission"]; }
    bool isBirthdayCakeMissionCompleted(const Value& type) const;

    // Prizes.
    LanePrizes getBirthdayCakePrizes() const { return {_state.record["normal_prize"], _state.record["plus_prize"]}; }
    LanePrizes getBirthdayCakePrizeByIndex(int step) const;
    /// True until it is collected, also before its step is reached. `type`: "free", or any other for the plus prize.
    bool canBirthdayCakeCollectedPrizeByIndexAndType(int step, std::string_view type) const;
    MergedPrizes getBirthdayCakeCurrentAvailablePrizes(bool only_need_free = false) const;
    void showBirthdayCakeCollectPop(const Value& data, Once<> callback = {}) const;  ///< data: {index, type}

    // The plus tier.
    bool isBirthdayCakeUnluckStatus() const { return _state.record["pay"] == 1; }
    void setBirthdayCakeStoreInfo(const Value& offer) { _plusTier.keep(offer); }
    const Value& getBirthdayCakeStoreInfo() const { return _plusTier.info(); }
    void buyBirthdayCakePurchase(Once<> callback = {}) { _plusTier.buy(std::move(callback)); }
    StoreOffer& plusTier() { return _plusTier; }

    // Commands. Step prizes and boxes share one callback, which a box reply without a prize leaves in place.
    void sendBirthdayCakePushNext(const Value& data);                               ///< {index, cake_type}
    void sendBirthdayCakePushGraph(const Value& data, ReplyCall callback = {});     ///< {index, type}: 0 normal, 1 plus
    void sendBirthdayCakePushGraphBox(const Value& data, ReplyCall callback = {});  ///< {num}
    static void sendBirthdayCakePushGraphRank();
    bool canSendBirthdayCakeRank() const;
    const Value& getBirthdayCakeRankInfo() const { return _rankInfo; }

    // For its screens.
    static bool isShowBirthdayCake();
    bool isBirthdayCakeNeedShow() const;  ///< it is unfinished
    void setBirthdayCakeTipShow(Value value) { _state.tipShow = std::move(value); }
    Value isBirthdayCakeTipShow() const { return activities::canPlay(kActivity) ? _state.tipShow : false; }
    void setBirthdayCakeDialog(NodeHandle dialog) { _dialog = dialog; }
    Node* getBirthdayCakeDialog() const { return _dialog.get(); }

private:
    void announceTokens(int64_t gained) const;
    void onBirthdayCakePushNext(const Value& reply);
    void onBirthdayCakePushGraph(const Value& reply);
    void onBirthdayCakePushGraphBox(const Value& reply);
    void onBirthdayCakePushGraphRank(const Value& reply);

    struct State {
        Value record;
        Value tipShow;
        Value pendingLayer;
        std::optional<int64_t> rankTime;  // of the last ranking, in seconds of the device's clock
    } _state;

    // These outlast a reset.
    StoreOffer _plusTier;
    ReplyCall _callback;
    Value _rankInfo;
    NodeHandle _dialog;
};

void loadBirthdayCakePages(BirthdayCake& cake);

}
