#include "src/Systems/BaseRank/BaseRank.h"

#include "src/Common/DownloadTypes.h"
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

}

void loadBaseRank() {
    using namespace BaseRankConfig;
    popups().mergePopupConfig({
        {"collect_common_reward_dialog", receivedItemPopup<CollectCommonRewardDialog>(common_reward_info())},
        {"collect_common_reward_jdt_dialog", receivedItemPopup<CollectCommonRewardJDTDialog>(common_reward_jdt_info())},
    });
    addSampleBoardSteps();
}

}
