/*
 * Keeps the lottery record, the number of chests held and the prizes drawn but not yet collected.
 * Commands go out through the send methods, and their replies return through the routes of load. A
 * reply's status block runs through setHalloweenLotteryData, which stores it and pushes
 * UPDATE_STATUS; only then does the reply open the chest popup or push its own event.
 */
#include "src/Systems/ActComps/Halloween/HalloweenLottery.h"

#include "src/Controllers/SystemController.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Model/ReplyFields.h"

namespace ravo {

namespace {

constexpr char kOpenChest[] = "halloween_lottery_spin";
constexpr char kCollectChests[] = "collect_halloween_lottery";
constexpr char kCollectChestTarget[] = "collect_halloween_lottery_target";
constexpr std::string_view kLotteryBlock = "halloween_lottery_status";

}

void HalloweenLottery::load() {
    systems().addRoutes({
        {kOpenChest, [this](const Value& data) { setHalloweenLotterySpinData(data); }},
        {kCollectChests, [this](const Value& data) { setHalloweenLotteryCollectData(data); }},
        {kCollectChestTarget, [this](const Value& data) { setHalloweenLotteryTargetCollectData(data); }},
    });
    addPlainPayment({kCollectChests, "prize_info"});
    addPlainPayment({kCollectChestTarget, "prize_info"});
}

void HalloweenLottery::reset() {
    _record = {};
    _unseen = {};
}

void HalloweenLottery::setHalloweenLotteryData(const Value& data, bool onLogin) {
    if (!data) return;
    // A block without a count leaves the number and its last change as they were.
    if (data.has("lottery")) setHalloweenLotteryNum(smallNumber(data["lottery"]));
    _record = data;
    // Prizes left over from an earlier session queue the lobby entry, whose handler opens the
    // chest popup. During play the spin reply opens it, so only a login does this.
    if (keepBlock(data["disconnect"]["spin"], _unseen) && !_unseen.empty() && onLogin)
        activities::addEnterHandleData(kLobbyEntry, true);
    activities::pushEvent(EVENTNAMES::HALLOWEEN_LOTTERY::UPDATE_STATUS);
}

void HalloweenLottery::setHalloweenLotteryNum(int num) {
    // Going from 2 to 5 gives 3, opening one chest gives -1, and the same number again gives 0. A
    // first count of 5 gives 5, as no count is taken as 0.
    _numChange = num - _num.value_or(0);
    _num = num;
}

std::optional<int> HalloweenLottery::getHalloweenLotteryProgress() const {
    if (!_record) return std::nullopt;
    // Opening a chest moves it from one number to the other: 4 opened and 3 held make 7, and so do
    // 5 and 2.
    return smallNumber(_record["collected_num"]) + smallNumber(_record["lottery"]);
}

Value HalloweenLottery::getHalloweenLotteryRewardDataByIndex(int index) const {
    const Value& reward = _record["reward_info"][index - 1];
    return reward ? reward : Value::map();
}

bool HalloweenLottery::isHalloweenLotteryTargetCollectedByIndex(int index) const {
    return _record["target_collected"][index - 1] == 1;
}

// ---- Commands ----

void HalloweenLottery::sendHalloweenLotterySpin() { activities::send(kOpenChest); }
void HalloweenLottery::sendHalloweenLotteryCollect() { activities::send(kCollectChests); }

void HalloweenLottery::sendCollectHalloweenLotteryTarget(int idx) {
    // Only 0 to 6 are sent; another index is dropped silently.
    if (idx >= 0 && idx < kTargets) activities::send(kCollectChestTarget, Value::map({{"idx", idx}}));
}

void HalloweenLottery::setHalloweenLotterySpinData(const Value& data) {
    if (!data.has(kLotteryBlock)) return;
    setHalloweenLotteryData(data[kLotteryBlock]);
    activities::openPopup(kChestPopup, true);
}

void HalloweenLottery::setHalloweenLotteryCollectData(const Value& data) {
    setHalloweenLotteryData(data[kLotteryBlock]);
    activities::pushEvent(EVENTNAMES::HALLOWEEN_LOTTERY::COLLECT_PRIZE, data);
}

void HalloweenLottery::setHalloweenLotteryTargetCollectData(const Value& data) {
    setHalloweenLotteryData(data[kLotteryBlock]);
    activities::pushEvent(EVENTNAMES::HALLOWEEN_LOTTERY::COLLECT_TARGET_PRIZE, data);
}

}
