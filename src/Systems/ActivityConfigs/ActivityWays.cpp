/*
 * Turns a tap on a lobby card, or the button of a plain popup, into the opening of a store, deal,
 * bank or other dialog. A card's numeric type is looked up in a fixed table of actions, and coupon
 * cards share one path that either activates a held coupon or shows the activity's popup. For
 * popups, a page is filled in with its texts and button according to the place it leads to. The
 * remaining methods pass the centre's requests on to the controllers that own the dialogs.
 */
#include "src/Hosts/ActivityCenter/ActivityWays.h"

#include "src/Common/ChallengeTags.h"
#include "src/Common/Music.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Coupon/CouponController.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Hosts/EmeraldsBank/EmeraldsBankController.h"
#include "src/Hosts/Promotion/PromotionControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Hosts/ZorlexVault/ZorlexVaultControl.h"
#include "src/Systems/ActComps/ACommon/ActivityComponent_ACommon.h"
#include "src/Systems/ActComps/Win/ActivityComponent_Win.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/BActivityCtl.h"
#include "src/Systems/ActivityConfigs/CenterAnswers.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/DailyBonus/BonusDialog.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

// ---- A tap on a card ----

void openStorePage(std::string_view name, bool is_coins) {
    // The store is told the activity's id, not its name, so the name must be one that the centre
    // can look up.
    playMusic("04_shop_open");
    StoreControl::getInstance().showStoreDialog(
        Value::map({{"is_coins", is_coins}, {"delay", 0}, {"from", activityCenter().getActivityID(name)}}));
}

// Without a second argument the deal type also serves as the source. "close_store" is opened with
// "pick_bonus" as its source, while "promotion_display" stands for both.
void openDealOf(std::string_view type, std::string_view from = {}) {
    PromotionControl::getInstance().showDealDialog(
        Value::map({{"type", type}, {"delay", 0}, {"from", from.empty() ? type : from}}));
}

// The theme is looked up at the tap, and without one the tap does nothing.
void enterNewTheme() {
    if (const auto themeId = activityCenter().getActivityThemeID("new_theme"))
        LobbyThemeControl::getInstance().clickLobbyTheme(*themeId, "lobby_display");
}

// A first-play value of 0 leads to the activity's popup; any other value goes straight to the
// reward dialog.
void openJackpotWheel() {
    auto& win = activity<ActivityComponent_Win>();
    if (win.getJackpotWheelFirstPlay() == 0)
        activityPopups().showActivityDialog("jackpot_again_wheel");
    else
        win.showJackpotWheelRewardDialog();
}

// One row of the coupon cards: the activity's id, and the coupon that its button tries to use.
struct CouponCard {
    int id;
    std::string_view kind;
    int ctype;
    // At 0 the stall isn't looked at and the coupon stays as given.
    int multiStoreType = 0;  ///< the "multi_store" coupon of any stall but "all"
};

// Takes the card by value because it may swap in another coupon for this one tap, while the stored
// row stays as it was.
void useCoupon(CouponCard card) {
    // Card 20414 starts as "store" type 11. If its stall is anything but "all", it becomes
    // "multi_store" type 85, and both the check and the activation below use that pair.
    if (card.multiStoreType && activity<ActivityComponent_ACommon>().getPromotionStallByActivityID(card.id) != "all")
        card = {card.id, "multi_store", card.multiStoreType};
    auto& coupons = CouponController::getInstance();
    // Emerald coupons are checked through the coupon id found for their type, the other kinds by a
    // match on ctype alone.
    const bool isHeld = card.kind == "emerald"
                            ? coupons.isCouponAvailable(card.kind, coupons.getCouponCidByType(card.kind, card.ctype))
                            : coupons.isCouponExist(card.kind, Value::map({{"ctype", card.ctype}}));
    // Without the coupon the player gets the activity's own popup, and neither the shop music nor
    // the activation follows.
    if (!isHeld) return activityPopups().showActivityDialog(activityCenter().getActivityName(card.id));
    playMusic("04_shop_open");
    coupons.activateCoupon(card.kind, Value::map({{"ctype", card.ctype}, {"from", "lobbydisplay"}}));
}

// The lambda keeps its own copy of the card, since it runs long after this function's argument is
// gone.
std::pair<const int, DisplayAction> couponRow(CouponCard card) {
    return {card.id, {[card] { useCoupon(card); }, "store"}};
}

// ---- What a popup announces ----

void showSale(PlainPage& page, double percent, const char* about) {
    // Without a positive bonus the page keeps the headline and text it came with. A percent of 50
    // sets a headline with 50 as its argument and replaces the text.
    if (percent <= 0) return;
    page.headline = {"PLAIN_POPUP.x_percent_more", {percent}};
    page.text = {about};
}

PlainButton goButton(const char* text, PlainCall open) {
    return plain::button("btn_go", {text}, std::move(open)).closing();
}

// The game may not be there, and then the tap has no effect.
void showBlastInfo() {
    if (BActivityCtl* blast = challengeHub().game(ACTIVITY_B::BLAST)) blast->showBlastInfoDialog({});
}

struct Ways : ActivityWays {
    // The table is built at the first call and never changed afterwards, so the returned pointer
    // stays valid. It is null for a type without a row, which the caller must check.
    const DisplayAction* lobbyDisplayAction(int activity_type) const override {
        static const std::map<int, DisplayAction> kActions = {
            {3, {[] { openStorePage("booster", false); }, "booster"}},
            {5, {[] { openStorePage("booster", false); }, "booster"}},
            {10, {enterNewTheme, "theme_loading"}},
            {30, {showBlastInfo, "blast_info"}},
            {20023, {[] { openDealOf("close_store", "pick_bonus"); }, "store"}},
            {21013, {[] { openStorePage("new_year_sale", true); }, "store"}},
            {43003, {[] { openDealOf("promotion_display"); }, "promotion_display"}},
            {20418, {[] { openDealOf("stamps_pick_bonus_promotion"); }, "stamps_pick_bonus"}},
            {30011, {[] { openDealOf("limited_words_pack_promotion"); }, "limited_words_pack"}},
            {31003,
             {[] { RazododUzederezuController::getInstance().showFlameBoosterDialog(); },
              "razodod_uzederezu_flame_booster"}},
            {20106, {openJackpotWheel, "store"}},
            couponRow({21001, "store", 5}),
            couponRow({21098, "store", 63}),
            couponRow({20434, "store", 64}),
            couponRow({20414, "store", 11, 85}),
            couponRow({21030, "store", 31}),
            couponRow({23001, "store", 30, 86}),
            couponRow({15011, "store", 26}),
            couponRow({21007, "store", 6}),
            couponRow({20050, "emerald", 29}),
        };
        const auto found = kActions.find(activity_type);
        return found == kActions.end() ? nullptr : &found->second;
    }

    // Changes the given page in place. Buttons are assigned, not appended, so any that the page
    // already had are replaced; Nowhere leaves the page as it is.
    void leadTo(LeadsTo place, PlainPage& page) const override {
        constexpr int kEmeraldPage = 2;
        const StoreControl& store = StoreControl::getInstance();
        switch (place) {
            case LeadsTo::Nowhere:
                return;
            // The sale only affects headline and text, and the store button is set with or without
            // one.
            case LeadsTo::Store:
                showSale(page, store.getActivityCPromotionRatio(), "CATALOGUE.store_bonus");
                page.buttons = {plain::store()};
                return;
            // Reads the emeralds' own ratio, not the coin store's. Its button opens the store
            // through the popup itself, at the emerald page.
            case LeadsTo::Emeralds:
                showSale(page, store.getEmeraldsRatioData(), "PLAIN_POPUP.about_offer");
                page.buttons = {plain::button("btn_store", {"COMMON_BUTTON.get_emeralds"},
                                              [](ActivityBaseDialog& popup) { popup.openStore(kEmeraldPage); })};
                return;
            case LeadsTo::EmeraldBank:
                page.buttons = {goButton("COMMON_BUTTON.get_emeralds",
                                         [] { EmeraldsBankController::getInstance().showEmeraldsBankDialog(); })};
                return;
            case LeadsTo::Dashboard:
                page.buttons = {
                    goButton("COMMON_BUTTON.lets_go", [](ActivityBaseDialog& popup) { popup.openDashboard(); })};
                return;
            case LeadsTo::DailyPrize:
                page.buttons = {goButton("COMMON_BUTTON.lets_go", [] {
                    popups().popupDialogDirectly("bonus", Value::map({{"tab", BonusDialog::kPrizeTab}}));
                })};
                return;
            // Replaces the text whatever the page had, unlike the store places, which do so only
            // during a sale.
            case LeadsTo::Vault:
                page.text = {"LINKED_ACTIVITY.earn_badges"};
                page.buttons = {goButton("COMMON_BUTTON.see_more", [] {
                    ZorlexVaultControl::getInstance().showZorlexDialog(Value::map({{"show_tab", "badge"}}));
                })};
                return;
            case LeadsTo::AroundTheWorld:
                page.buttons = {goButton("COMMON_BUTTON.lets_go", [] { atwOpeners().showAtwDialog(); })};
                return;
        }
    }

    void openStore(const Value& options) const override { StoreControl::getInstance().showStoreDialog(options); }
    void openMoneyBank(const Value& options) const override { StoreControl::getInstance().showPiggyOffer(options); }
    void openEmeraldsBank() const override { EmeraldsBankController::getInstance().showEmeraldsBankDialog(); }
    void openDeal(const Value& options) const override { PromotionControl::getInstance().showDealDialog(options); }
    void openDashboard(const Value& options) const override {
        DashboardNewController::getInstance().showDashboardDialog(options);
    }
    // The controller takes these two arguments in the opposite order. The callback is moved on, so
    // it must not be used here afterwards.
    void showDayDeal(const Value& origin, Once<> closed) const override {
        PromotionControl::getInstance().showAutoDisplayDealDialog(std::move(closed), origin);
    }
};

}

// The single instance matters for more than economy: callers hold it through the interface, and it
// has no state to reset.
void loadActivityWays() { app().single<Ways>().signIn(); }

}
