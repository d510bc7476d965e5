#include "src/Systems/BaseRank/BaseRank.h"

#include "src/Common/DownloadTypes.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Systems/BaseRank/BaseRankDialogs.h"
#include "src/Systems/BaseRank/SampleBoard.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

/// Shows nothing for an item that the table lacks.
template <class ItemDialog>
Popup receivedItemPopup(std::span<const BaseRankConfig::ItemEntry> table) {
    const auto make = [table](const PopupData& data) -> Own<Dialog> {
        const auto* entry = BaseRankConfig::findEntry(table, data["name"].text());
        if (!entry) return nullptr;
        return makeCreatorNode<ItemDialog>(*entry, data);
    };
    return {make, {DOWNLOAD_TYPE::SYSTEM, "base_rank"}};
}

/// The records for the popups of the items that have one. A time that they would round down gets none: the prize's
/// popup has just told all of it.
std::vector<Value> receivedItems(const Value& prize) {
    std::vector<Value> items;
    for (const auto& [kind, text] : rewardItems(prize)) {
        const std::string& field = kind->field.empty() ? kind->name : kind->field;
        const auto* entry = BaseRankConfig::findEntry(BaseRankConfig::common_reward_info(), field);
        if (!entry || !prize[field].isNumber()) continue;
        const bool isTime = kind->amount == RewardKind::Amount::Time;
        if (isTime && !isShownInFull(prize[field].asNumber())) continue;
        Value item = Value::map({{"name", field}});
        item.set(isTime ? "add_time" : "add_num", prize[field]);
        if (entry->up_exp > 0) item.set("up_exp", entry->up_exp);
        if (const Value& end = prize[field + "_end_time"]) item.set("end_time", end);
        // Only coupons wait in the inbox.
        item.set("hide2", entry->label2_key.empty() && !field.starts_with("coupon_"));
        items.push_back(std::move(item));
    }
    return items;
}

}

void loadBaseRank() {
    using namespace BaseRankConfig;
    rewardScreens().receivedItems = receivedItems;
    popups().mergePopupConfig({
        {"collect_common_reward_dialog", receivedItemPopup<CollectCommonRewardDialog>(common_reward_info())},
        {"collect_common_reward_jdt_dialog", receivedItemPopup<CollectCommonRewardJDTDialog>(common_reward_jdt_info())},
    });
    addSampleBoardSteps();
}

}
