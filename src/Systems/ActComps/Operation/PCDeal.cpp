/*
 * Sells one special offer and shows the prize that comes with it. fillOffer reads the offer from
 * the store on each refresh, and a purchase clears it there. A prize takes one of two paths:
 * onCollectStore keeps it in BoughtPrize until the collect popup closes, while onLogin only queues
 * that popup and leaves BoughtPrize alone.
 */
#include "src/Systems/ActComps/Operation/PCDeal.h"

#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/Store/StoreControl.h"

namespace ravo::pcDeal {

namespace {

/// Of the last purchase, until its popup has shown it.
struct BoughtPrize : Single<BoughtPrize> {
    BookedPrize prize;
};

void fillOffer(PlainPage& page) {
    const Value deal = StoreControl::getInstance().getPCDealData();
    page.text = {deal ? "OPERATION.pc_deal" : "PLAIN_POPUP.ended"};
    if (!deal) return;
    page.headline = {"PLAIN_POPUP.special_offer"};
    page.sell(deal, {.bought = handlePCDealPurchase});
}

}

void load() {
    addPlainPopup({.key = "cloud_deal_popup",
                   .fill = fillOffer,
                   .refreshOn = {std::string(EVENTNAMES::ZORLEX_VAULT::REFRESH_PC_DEAL_ICON)}});
    addPlainPopup({.key = "cloud_deal_collect", .fill = plain::showPrize(), .onClose = [](ActivityBaseDialog&) {
                       // The exchange empties the booking before crediting it, so a second close
                       // doesn't credit the same prize again.
                       std::exchange(BoughtPrize::getInstance().prize, {}).credit();
                   }});
    activities::addEnterHandler("pc_deal", [](const Value& prize, Once<> next) {
        activities::openPopup("cloud_deal_collect", true, prize, std::move(next));
    });
}

void onLogin(const Value& data) {
    const Value& prize = data["fbw_new_user_payment_prize"];
    if (!prize) return;
    activities::addEnterHandleData("pc_deal", prize);
    downloads().forceEntranceDownload({DOWNLOAD_TYPE::SYSTEM, "cloud_deal"});
}

void onCollectStore(const Value& data) {
    if (const Value& prize = data["fbw_new_user_payment_prize"])
        BoughtPrize::getInstance().prize = BookedPrize(prize, {.update_chips = true});
}

void handlePCDealPurchase() {
    // The offer has to be gone before the event, because the refreshed page asks the store again
    // and then says that the deal has ended.
    StoreControl::getInstance().setPCDealData({});
    sidebar().updateActivityB(true);
    activities::pushEvent(EVENTNAMES::ZORLEX_VAULT::REFRESH_PC_DEAL_ICON);
}

}
