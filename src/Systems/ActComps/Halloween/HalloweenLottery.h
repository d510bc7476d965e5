#pragma once
// The Halloween lottery (60020): chests to open, and a prize at each of seven numbers of chests.

#include "engine/base/Value.h"

#include <optional>

namespace ravo {

class HalloweenLottery {
public:
    static constexpr int kTargets = 7;
    static constexpr char kLobbyEntry[] = "halloween_lottery_draw";
    static constexpr char kChestPopup[] = "halloween_lottery_open_chest_animation";

    void load();
    void reset();  ///< the count and its last change stay

    void setHalloweenLotteryData(const Value& data, bool onLogin = false);
    const Value& getHalloweenLotteryData() const { return _record; }
    void setHalloweenLotteryNum(int num);
    std::optional<int> getHalloweenLotteryNum() const { return _num; }
    int getHalloweenLotteryNumChage() const { return _numChange; }
    std::optional<int> getHalloweenLotteryProgress() const;                ///< chests opened and held
    const Value& getHalloweenLotterRewardList() const { return _unseen; }  ///< drawn and not collected

    // These count from 1.
    Value getHalloweenLotteryRewardDataByIndex(int index) const;
    bool isHalloweenLotteryTargetCollectedByIndex(int index) const;

    void sendHalloweenLotterySpin();
    void sendHalloweenLotteryCollect();
    void sendCollectHalloweenLotteryTarget(int idx);  ///< from 0

private:
    void setHalloweenLotterySpinData(const Value& data);
    void setHalloweenLotteryCollectData(const Value& data);
    void setHalloweenLotteryTargetCollectData(const Value& data);

    Value _record, _unseen;
    std::optional<int> _num;
    int _numChange = 0;
};

}
