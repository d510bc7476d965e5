/*
 * Connects the store to the rest of the game: the coupon event, parts of the header and footer,
 * the reply that collects purchases, the credit for experience boosters and the popups. Popups are
 * opened elsewhere by key alone, so a key registered here must match the one used there, as
 * StoreControl does with "purchase_wait".
 */
#include "src/Hosts/Store/Store.h"

#include "src/Common/DownloadTypes.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Lobby/LobbyFooterControl.h"
#include "src/Controllers/Record/RecordControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Coupon/CouponController.h"
#include "src/Hosts/Store/BoosterTip.h"
#include "src/Hosts/Store/ChipsUseDialog.h"
#include "src/Hosts/Store/OfferDialog.h"
#include "src/Hosts/Store/PurchaseCollector.h"
#include "src/Hosts/Store/PurchaseDialogs.h"
#include "src/Hosts/Store/SpinUp.h"
#include "src/Hosts/Store/SpinupInfoDialog.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Hosts/Store/StoreDialog.h"
#include "src/Hosts/Store/XpBoosterMark.h"
#include "src/UI/PopupController.h"

namespace ravo {

void loadStore() {
    // The constructor signs in for news of purchases, so the object has to exist before the first
    // purchase rather than at its first use.
    StoreControl::getInstance();  // tells how a purchase goes
    EventCenter::getInstance().registerEvent(EVENTNAMES::STORE::COUPON_CHANGED, "StoreControl",
                                             [] { StoreControl::getInstance().applyCoupon(); });
    HeaderFooterControl::getInstance().addHeaderTip("booster", boosterTip);
    HeaderFooterControl::getInstance().addHeaderPart([](Node& header) { addXpBoosterMark(header.item("root.level")); });
    systems().addRoutes({{"collect_store", reply(&PurchaseCollector::onCollectStore)}});
    // A prize of this kind lengthens the booster's time instead of being added to a balance here.
    setRewardCredit("double_xp",
                    [](const Value&, const Value& prize) { StoreControl::getInstance().updateBoosterTime(prize); });
    // Without a purchase, showPiggyDialog leads to the offer, which opens nothing while the server
    // has sent no bank.
    LobbyFooterControl::getInstance().addEntry({.id = 5,
                                                .key = "piggy",
                                                .open =
                                                    [] {
                                                        RecordControl::getInstance().recordSpecialUser(
                                                            CLICK_TYPE::Button_MoneyBank);
                                                        StoreControl::getInstance().showPiggyDialog("lobby");
                                                    },
                                                .markedBy = "moneybank"});
    // The layout of "spinup_info" lies in the pack "store_plus", so its entry names that download;
    // the others here name none.
    popups().mergePopupConfig({
        {"store", {popup<StoreDialog>, {}}},
        {"piggy", {OfferDialog::make<OfferDialog::Kind::MoneyBank>, {}}},
        {"purchase_wait", {popup<PurchaseWaitDialog>, {}}},
        {"purchase_result", {popup<PurchaseResultDialog>, {}}},
        {"chips_use", {popup<ChipsUseDialog>, {}}},
        {"spinup_info", {popup<SpinupInfoDialog>, {DOWNLOAD_TYPE::SYSTEM, "store_plus"}}},
    });
    // The wheel's popups are plain ones that are filled by functions, so they are registered apart
    // from the dialog classes above.
    addSpinUpPopups();
}

}
