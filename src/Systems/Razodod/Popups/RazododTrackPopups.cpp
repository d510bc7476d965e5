/*
 * Registers the reward and rank popups by key, so that they can be opened without knowing their
 * classes. The four share one package description.
 */
#include "src/Common/DownloadTypes.h"
#include "src/Systems/Razodod/Popups/BCRankPops.h"
#include "src/Systems/Razodod/Popups/BCRewardPops.h"
#include "src/Systems/Razodod/RazododResources.h"
#include "src/Systems/Razodod/RazododViews.h"
#include "src/UI/PopupController.h"

namespace ravo {

void loadRazododTrackPopups() {
    // The same download type and package name as for the challenge's other popups.
    const PopupPackage package{DOWNLOAD_TYPE::MISSIONS, std::string(RazododResources::kPackage)};
    popups().mergePopupConfig({
        {"razodod_uzederezu_collect_all", {popup<BC_Reward_CollectAll_Pop>, package}},
        {"razodod_uzederezu_level_up", {popup<BC_Reward_LevelUp_Pop>, package}},
        {"razodod_uzederezu_rank_reward", {popup<BC_Rank_Reward_Pop>, package}},
        {"razodod_uzederezu_hall_of_fame", {popup<BC_Rank_HallOfFame_Pop>, package}},
    });
}

}
