#pragma once
// The ad wheel: ten prizes a day, each won once, by a free spin or a video. The record is ADSControl's.

#include "src/Hosts/FeatureController.h"
#include "src/UI/PopupData.h"

#include <memory>
#include <utility>

namespace ravo {

class Button;

class AdMarqueeController : public FeatureController, public Single<AdMarqueeController> {
public:
    AdMarqueeController() : FeatureController({DOWNLOAD_TYPE::SYSTEMAD, "advertise_marquee"}) {}
    void load();
    bool isAvailable() const override;

    // The record.
    const Value& getLotteryMachineData() const;
    int getLotteryMachineDataLeftNums() const;  ///< video spins; free ones are not counted
    bool checkHadFree() const;
    std::optional<int> wonCell() const;  ///< of the last spin, from 0; nothing unless it has a prize
    const Value& prizeOf(int cell) const { return getLotteryMachineData()["prize_list"][cell]; }

    // Spinning. The outcome is an event of the group AD_SET.
    void sendAdLotteryMachineFreeResult();
    void tryShowMarqueeAds();
    /// Flies the won prize from the button and collects it. Returns the seconds of the flight.
    float collectPrize(const Value& prize, Button& button);

    // Dialogs: next in the queue, or with `overlap` at once. Without canPlay() only the callback runs.
    void showAdMarqueeDialog(PopupData data = {}, Once<> callback = {}, bool overlap = false);
    void showAdMarqueeRewardDialog(PopupData data, Once<> callback = {}, bool overlap = false);
    bool takeDueCell() { return std::exchange(_isCellDue, false); }  ///< for the dialog that shows its prize
    /// Offers a prize that was won and not shown.
    void checkRewardShow(Once<> callback, bool overlap = false);
    /// Queues the wheel when a stage of the day's progress is reached.
    void checkNeedShowAdReward(Once<> callback = {});

private:
    void open(std::string_view key, PopupData data, Once<> callback, bool overlap);
    void onLogin();
    void onRecordChanged();
    void onAdLotteryMachineFreeResult(const Value& reply);
    void onCollectAdLotteryMachinePrize(const Value& reply);
    void onAdsCompleted(const Value& reply);

    bool _isCellDue = false;               // won and not shown; the record keeps the cell for longer
    std::weak_ptr<void> _waitingReminder;  // lives while its popup stands in the queue
};

inline AdMarqueeController& adWheel() { return AdMarqueeController::getInstance(); }

}
