/*
 * Registers the popups for the store's deal and for the free coins, and the route that takes the
 * server's answer to a free coins collect. The deal has two ways to the player: OfferDialog under
 * the key "deal", and the activity pages, which fillDealPage fills from the same store record. The
 * free coins dialog sends its command at a tap and stays open until the answer comes.
 */
#include "src/Hosts/Promotion/Promotion.h"

#include "engine/scene/Label.h"
#include "src/Common/Fonts.h"
#include "src/Controllers/Reward/TapCollect.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Promotion/PromotionControl.h"
#include "src/Hosts/Store/OfferDialog.h"
#include "src/Hosts/Store/PurchaseDialogs.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

constexpr const char* kCollectFreeCoins = "collect_lowest_free_coins";

class LowestFreeCoinsDialog : public CreatorNode {
public:
    LowestFreeCoinsDialog() : CreatorNode("store/ui/free_coins") {}

    void loadControls() override {
        at<Label>("root.coins.label").setText(COIN_PARSER(_coins));
        onTap("root.btn_collect", [this] { collect(); });
    }

private:
    void collect() {
        // The dialog hides only with the answer, so the button can be tapped again in between. The
        // first tap finds false and leaves true; a second one finds true and sends nothing.
        if (std::exchange(_isCollected, true)) return;
        collectAtTap(
            {.command = kCollectFreeCoins, .coins = _coins, .button = &at("root.btn_collect"), .prizeField = "prize"},
            {this, [this](const Answer&) { hide(); }});
    }

    // Read once when the dialog is made, so the label and the collect use the same amount even if
    // the store's data changes meanwhile.
    const double _coins = PromotionControl::getInstance().getLowestFreeSpinCoins();
    bool _isCollected = false;
};

void fillDealPage(PlainPage& page) {
    const Value deal = StoreControl::getInstance().getStorePromotionInfo();
    // Without a deal the page is marked closed.
    page.closed = !deal;
    page.text = {"STORE.deal_desc", {deal["percent"].asText() + "%"}};
    page.prize = Value::map({{"coins", deal["coins"]}});
    // The extra prizes join the coins in one prize record. They are set by kind, not added up: a
    // kind that comes twice keeps its last amount.
    for (const Value& extra : deal["atw_season_end_prize"].items())
        for (const auto& [kind, amount] : extra.fields()) page.prize.set(kind, amount);
    page.sell(deal);
}

}

void loadPromotion() {
    // These activities advertise the store's deal: their popups, and their pages in the hall, sell it.
    addPlainPopups({"promotion_display_popup", "stamps_pick_bonus_popup", "limited_words_pack_popup", "atw_deal_popup",
                    "byd_deal_popup"},
                   {.fill = fillDealPage});
    // The route has the same name as the command that the dialog sends; if the two differed, the
    // answer would not reach PromotionControl.
    systems().addRoutes({{kCollectFreeCoins, reply(&PromotionControl::onCollectLowestFreeCoins)}});
    popups().mergePopupConfig({{"deal", {OfferDialog::make<OfferDialog::Kind::Deal>, {}}},
                               // The deal has no pick game: a purchase that names one shows its result like any other.
                               {"pick_bonus", {popup<PurchaseResultDialog>, {}}},
                               {"lowest_free_coins", {popup<LowestFreeCoinsDialog>, {}}}});
}

}
