/*
 * Ties dialog names to the functions that build them and hands the table to Views. One popup class
 * can serve several names: a function template fixes the Row or the deal number, while the
 * activity's data arrives only when the popup is built. The benefits popup is registered
 * separately, since it is a plain page filled by a function and not a dialog class.
 */
#include "src/Systems/ActivityC/ActivityC.h"

#include "src/Common/Views.h"
#include "src/Hosts/ActivityCenter/ActivityViews.h"
#include "src/Systems/ActivityC/ArcherDealDialog.h"
#include "src/Systems/ActivityC/CommonPopup.h"
#include "src/Systems/ActivityC/NewThemeDialog.h"

namespace ravo {

namespace {

using activityViews::kCommonPopups;

// The table's functions take only the data, so the row is a template argument. It is bound by
// reference, which the language allows only for an object with static storage, such as the
// constants below.
template <const CommonPopup::Row& row>
Own<Node> commonPopup(const Value& data) {
    return makeCreatorNode<CommonPopup>(row, data);
}

// The number picks the layout: archerDeal<2> loads the one of archer_deal2.
template <int deal>
Own<Node> archerDeal(const Value& data) {
    return makeCreatorNode<ArcherDealDialog>(deal, data);
}

constexpr CommonPopup::Row kDoubleMega{"double_mega77"}, kNewThemeTwo{"new_theme2"}, kSuperSeven{"super7"};
constexpr CommonPopup::Row kGameUpgrade{"game_upgrade", CommonPopup::Style::Upgrade};
constexpr CommonPopup::Row kGameMaster{"game_master", CommonPopup::Style::Master};
constexpr CommonPopup::Row kGameMasterDeal{"game_master_deal", CommonPopup::Style::Deal};

constexpr ViewClass kActivityCViews[] = {{kCommonPopups, "DoubleMegaSSDialog", commonPopup<kDoubleMega>},
                                         {kCommonPopups, "GameMasterDealDialog", commonPopup<kGameMasterDeal>},
                                         {kCommonPopups, "GameMasterDialog", commonPopup<kGameMaster>},
                                         {kCommonPopups, "GameUpgradeDialog", commonPopup<kGameUpgrade>},
                                         {kCommonPopups, "NewThemeDialog", view<NewThemeDialog>},
                                         {kCommonPopups, "NewThemeTwoDialog", commonPopup<kNewThemeTwo>},
                                         {kCommonPopups, "SuperSPopupDialog", commonPopup<kSuperSeven>},
                                         {kCommonPopups, "ArcherDealIDialog", archerDeal<1>},
                                         {kCommonPopups, "ArcherDealIIDialog", archerDeal<2>},
                                         {kCommonPopups, "ArcherDealIIIDialog", archerDeal<3>}};

}

void loadActivityC() {
    Views::getInstance().add(kActivityCViews);
    loadPurchaseBenefitsDialog();
}

}
