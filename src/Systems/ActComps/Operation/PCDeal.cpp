#include "src/Systems/ActComps/Operation/PCDeal.h"

#include "src/Controllers/Download/DownloadController.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/Store/StoreControl.h"

namespace ravo::pcDeal {

namespace {

/// Marks a prize that the login's balances hold already.
constexpr std::string_view kFromLogin = "from_login";

void fillOffer(PlainPage& page) {
    const Value deal = StoreControl::getInstance().getPCDealData();
    page.headline = {deal ? "PLAIN_POPUP.special_offer" : "PLAIN_POPUP.ended"};
    if (!deal) return;
    page.text = {"OPERATION.pc_deal"};
    page.sell(deal, {.purchaseType = "pc_deal", .bought = handlePCDealPurchase});
}

void creditUnlessFromLogin(ActivityBaseDialog& popup) {
    if (!popup.data.has(kFromLogin)) plain::creditPrize()(popup);
}

}

void load() {
    addPlainPopup({.key = "cloud_deal_popup",
                   .fill = fillOffer,
                   .refreshOn = {std::string(EVENTNAMES::ZORLEX_VAULT::REFRESH_PC_DEAL_ICON)}});
    addPlainPopup({.key = "cloud_deal_collect", .fill = plain::showPrize(), .onClose = creditUnlessFromLogin});
    activities::addEnterHandler("pc_deal", [](const Value& prize, Once<> next) {
        activities::openPopup("cloud_deal_collect", true, Value(prize).set(kFromLogin, true), std::move(next));
    });
}

void onLogin(const Value& data) {
    const Value& prize = data["fbw_new_user_payment_prize"];
    if (!prize) return;
    activities::addEnterHandleData("pc_deal", prize);
    downloads().forceEntranceDownload({DOWNLOAD_TYPE::SYSTEM, "cloud_deal"});
}

void handlePCDealPurchase() {
    StoreControl::getInstance().setPCDealData({});
    sidebar().updateActivityB(true);
    activities::pushEvent(EVENTNAMES::ZORLEX_VAULT::REFRESH_PC_DEAL_ICON);
}

}
