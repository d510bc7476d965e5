/*
 * Connects the VIP tiers with the rest of the game at its start. The controller is loaded first;
 * then the reward screens, the header and the popup list get their ways into it. The popups share
 * one resource package, and the two yearly ones are the same dialog with other texts.
 */
#include "src/Hosts/Vip/Vip.h"

#include "src/Common/Fonts.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/Vip/VipDetailControl.h"
#include "src/Hosts/Vip/VipDialogs.h"
#include "src/UI/PopupController.h"
#include "src/UI/TouchEvents.h"

namespace ravo {

namespace {

Own<Dialog> yearRulePopup(const PopupData& record) {
    // The figure is last year's multiplier from the server's record, such as "3X" for 3.
    return makeCreatorNode<VipYearDialog>(LanguageText{"VIP.year_end_title"},
                                          LanguageText{"TIER_SCREEN.year_rule", {VIP_YEAR}},
                                          record["vip_lastm_mul"].asText("0") + "X");
}

Own<Dialog> newYearPopup(const PopupData&) {
    // Read when the popup is built, so it shows the points of that moment.
    const double points = VipDetailControl::getInstance().getCurVipLevelAndPoints().second;
    return makeCreatorNode<VipYearDialog>(LanguageText{"TIER_SCREEN.new_year_title"},
                                          LanguageText{"TIER_SCREEN.new_year"}, COIN_PARSER(points));
}

}

void loadVip() {
    VipDetailControl::getInstance().load();
    rewardScreens().showVipPoints = [](const Value& prize, Once<> done) {
        // The prize is a single gain, not a list (false), and its points are played into the bar
        // (true) before done is called.
        VipDetailControl::getInstance().playVipLevelUp(prize, std::move(done), false, true);
    };
    HeaderFooterControl::getInstance().addHeaderPart([](Node& header) {
        // Both emblems open the same screen as the footer's entry.
        for (const char* crown : {"root.vip.badge", "root.vip.emblem"})
            addTouchEventZoom(header.item(crown), [] { VipDetailControl::getInstance().clickHeadVipBtn(); });
    });
    const PopupPackage package{DOWNLOAD_TYPE::SYSTEM, "vipcard"};
    popups().mergePopupConfig({{"vip_detail", {popup<VipDetailDialog>, package}},
                               {"vip_levelup", {popup<VipLevelUpDialog>, package}},
                               {"vip_new_rule", {yearRulePopup, package}},
                               {"vip_new_collect", {newYearPopup, package}}});
}

}
