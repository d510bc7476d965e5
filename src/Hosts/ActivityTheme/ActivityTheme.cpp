#include "src/Hosts/ActivityTheme/ActivityTheme.h"

#include "src/Common/Rooms.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivitySideIcons.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/Icons/ASetIcon.h"
#include "src/Hosts/ActivityTheme/Portrait/BallFaces.h"
#include "src/Hosts/ActivityTheme/SidebarSteps.h"
#include "src/Hosts/ActivityTheme/Strips/SideIconList.h"
#include "src/Systems/ActComps/Theme/ActivityComponent_Theme.h"
#include "src/Systems/ActComps/Theme/ThemeRankIconNode.h"

namespace ravo {

namespace {

/// One entry stands for the three collections, as soon as one of them can be played.
void addNodeToThemeFooterList() {
    if (!sidebar().getThemeBNodeByName("a_set_node") && ActivityThemeIconASetNode::isDue())
        sidebar().addToBList("a_set_node", std::make_unique<ActivityThemeIconASetNode>());
}

struct CashBack : Single<CashBack> {
    BookedPrize prize;
};

/// The cash back of a time that is over is shown once the lobby stands.
void addCashBackPayment() {
    LobbyThemeControl::getInstance().addEnterHandler("cash_back", [](const Value&, Once<> next) {
        std::exchange(CashBack::getInstance().prize, {}).show(std::move(next));
    });
    const auto queuePrize = [](const Value& reply) {
        if (!reply["cashback_prize"]) return;
        CashBack::getInstance().prize = BookedPrize(reply["cashback_prize"]);
        LobbyThemeControl::getInstance().addEnterHandleData("cash_back");
    };
    systems().addRoutes({{"enter_lobby", queuePrize}});
}

/// The ranking's entry shows only in the rooms of the slot that the ranking runs for.
bool isThemeRankDue() {
    const Value themeId = activity<ActivityComponent_Theme>().getThemeLimitRankData()["theme_id"];
    return themeId && themeId.asInt() == getNormalThemeId(sidebar().getThemeId()) &&
           activities::canPlay("theme_limit_rank");
}

}

void loadActivityTheme() {
    systems().listenToSlots<ActivityThemeController>();
    HeaderFooterControl::getInstance().setSlotTips([](std::string_view from, const Value& show) {
        sidebar().pushThemeATipData({.from = std::string(from), .show = show});
    });
    sidebar().addProvider(addNodeToThemeFooterList);
    sideIcons().add(
        {.activity = "theme_limit_rank",
         .picture = "trophy",
         .shows = isThemeRankDue,
         .make = [](const PlainIconSettings& plain) { return std::make_unique<ThemeRankIconNode>(plain); }});
    addPlainPopup({.key = "lounge_deal",
                   .look = ActivityLook{"PLAIN_POPUP.title_spin_rewards", "gold", "rays", "wheel"},
                   .fill = [](PlainPage& page) { page.text = {"SIDE_ICON.lounge_deal"}; }});
    addCashBackPayment();
    loadSideIconList();
    addBallFaces();
    addSidebarSteps();
}

}
