// How each kind of purchase shows its result.

#include "src/Absent/LuckyCharmController.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/PlayerAttention.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Entrance/FeatureLists.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/EmeraldsBank/EmeraldsBankController.h"
#include "src/Hosts/Promotion/PromotionControl.h"
#include "src/Hosts/Store/PurchaseCollector.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/Attribution.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/CBO/ActivityComponent_CBO.h"
#include "src/Systems/ActComps/Festival/ActivityComponent_Festival.h"
#include "src/Systems/ActComps/Independence/ActivityComponent_Independence.h"
#include "src/Systems/DailyBonus/DailyBonusController.h"
#include "src/Systems/DailyBonus/Slot/DailySlotController.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

StoreControl& storeControl() { return StoreControl::getInstance(); }

// The plain result dialog. Helpers below also fall back on it when the special data or activity
// they need isn't there.
void finish(const Value& purchase) { storeControl().showFinishBuyDialog(purchase); }

void inboxSale(const Value& purchase) {
    // The flag is raised before the dialog opens, so whatever runs during the opening already
    // finds it set.
    UserGuideControl::getInstance().setInboxSalePurchaseFlag();
    finish(purchase);
}

void dreamyDealsPay(const Value& purchase) {
    // Without a playable offer activity the buyer still gets a result, through the plain dialog.
    if (!ActivityCenterControl::getInstance().canPlay("atw_coin_boost_offer")) return finish(purchase);
    auto& offers = activity<ActivityComponent_CBO>();
    offers.showCBOCommonDialog({.purchase = purchase, .from_login = true}, offers.getCBOCommonDialogStr());
}

void promotion(const Value& purchase) {
    const Value& bonus = purchase["pick_bonus_result"]["pick_bonus"];
    // A promotion without a pick bonus ends in the plain dialog. With one, the bonus is stored in
    // PromotionControl first and the dialog is queued after that, so the data are in place before
    // the dialog can have its turn.
    if (!bonus) return finish(purchase);
    PromotionControl::getInstance().setPickBonusData(bonus);
    purchaseCollector().queueDialog("pick_bonus", purchase, purchase);
}

void goldenWheel(const Value& purchase) {
    // The collect request goes out before anything is shown, and so in both cases below: whether
    // the daily slot takes the spin or the wheel popup opens.
    PurchaseControl::getInstance().sendCollectStore(
        Value::map({{"type", "golden_wheel"}, {"collect_type", 0}, {"p_identify", purchase["p_identify"]}}));
    // The daily slot is asked first. When it answers true it has taken over the purchase, and
    // opening the wheel popup as well would show the result twice.
    if (dailySlot().onSpinBought(purchase)) return;
    popups().popupDialogDirectly(
        "wheel",
        Value::map(
            {{"show_state", 2}, {"is_after_login", true}, {"is_click_reward", false}, {"purchase_data", purchase}}));
}

void piggy(const Value& purchase) {
    UserGuideControl::getInstance().setMoneyBankPurchaseFlag();
    storeControl().showPiggyDialog("new_pay", purchase);
}

void emeraldBank(const Value& purchase) {
    EmeraldsBankController::getInstance().showEmeraldsBankDialog(
        Value::map({{"state", "boughtState"}, {"purchase_data", purchase}}));
}

void megaball(const Value& purchase) {
    DailyBonusController::getInstance().showVeDiveReDialogs(
        Value::map({{"show_state", 2}, {"collect_type", 0}, {"purchase_data", purchase}}));
}

void prizeHunt(const Value& purchase) {
    // A copy, because fields are added to it while the purchase is const. The copy reaches the
    // dialog only when it has "pull_prize"; otherwise just the purchase's "p_identify" is sent,
    // and the added VIP level goes unused.
    Value hunt = purchase["prize_hunt"];
    if (purchase.has("vip_level_up")) hunt.set("vip_level_up", purchase["vip_level_up"]);
    if (hunt.has("pull_prize"))
        activity<ActivityComponent_Festival>().showStampGiftPackDialog(hunt.set("p_identify", purchase["p_identify"]));
    else
        activity<ActivityComponent_Festival>().sendCollectStorePrizeHunt(
            Value::map({{"p_identify", purchase["p_identify"]}}));
}

/// The first line that fits shows the result; a kind without a line shows none.
void showPurchaseResult(const User& user, std::string_view type, const Value& p) {
    // True when the type equals at least one of the names given. The comparison is by text, since
    // type is a string_view.
    const auto is = [&](auto... types) { return ((type == types) || ...); };
    // Made from a copy, so p stays without "purchase_type" for the branches that pass it on
    // unchanged.
    const Value typed = Value(p).set("purchase_type", type);  // for dialogs that several kinds share

    // Order decides here. A "store_coin" with "spinup_item" gets the spin-up dialog and one
    // without it falls to the next line, so swapping the two would hide the first.
    // "repeat_win_plus_deal" without the item matches no name below and depends on the user's type
    // checks. Those checks stand behind most of the names, so a named kind keeps its own dialog
    // even if a check would claim it too.
    if (is("store_coin", "store", "repeat_win_plus_deal") && p.has("spinup_item"))
        storeControl().showSpinupDialog(p, 1);
    else if (is("store_coin", "store"))
        finish(p);
    else if (is("sp_store", "sp_piggy"))
        inboxSale(p);
    else if (is("dreamy_deals"))
        activity<ActivityComponent_CBO>().showCboDialog({.purchase = p, .from_login = true});
    else if (is("dreamy_deals_pay"))
        dreamyDealsPay(p);
    else if (is("special", "promotion"))
        promotion(p);
    else if (is("spinup"))
        storeControl().showSpinupDialog(p, 2);
    else if (is("golden_wheel"))
        goldenWheel(p);
    else if (is("piggy"))
        piggy(p);
    else if (is("emerald_bank"))
        emeraldBank(p);
    else if (is("megaball"))
        megaball(p);
    else if (is("prize_hunt"))
        prizeHunt(p);
    else if (is("balloon_choose_one_a"))
        activity<ActivityComponent_Independence>().showLuckyDealCollectDialog(p);
    else if (user.isPurchaseTypeBooster(type))
        storeControl().showFinishBuyBoosterDialog(typed);
    else if (user.isPurchaseTypeMP(type))
        finish(p);
    else if (is("zorlex_ferris_spin"))
        storeControl().showFinishBuyZorlexFerrisDialog(typed);
    else if (is("zorlex_matrix_pay"))
        storeControl().showFinishBuyZorlexMatrixDialog(typed);
    else if (is("balloon_pay"))
        finish(typed);
    else if (is("christmas_delivery"))
        storeControl().showChristmasDeliveryFinishbuyDialog(p);
    else if (is("pick_one_deluxe"))
        storeControl().showPickOnePromotionFinishbuyDialog(p);
    else if (user.isPurchaseTypeNormal(type) || is("theme_feature_348"))
        finish(p);
}

}

void showPurchase(User& user, const Value& bought) {
    // A working copy: the caller's value is const, and fields are set on it below.
    Value purchase = bought;
    storeControl().showBuyFailedDialog(2);  // closes the notice that the purchase is under way
    // The charm data are stored before any result dialog opens. An empty value skips both calls
    // and leaves the earlier charm state alone.
    if (const Value& clover = purchase["stamp_data"]["four_leaf_clover"]) {
        storeControl().setLuckyCharmsData(clover);
        LuckyCharmController::getInstance().setLuckyCharmX3Sign(true);
    }
    // Set whatever the reply carried, and before the result is shown, because the helpers pass
    // this purchase on to their dialogs.
    purchase.set("collect_type", 0).set("from_spinup", false);
    const std::string type = purchase["type"].asText();
    {
        // The mark works by being alive: it lasts to the end of this block and so covers the
        // showing, but not the attribution below. It needs its name, as an unnamed temporary would
        // be gone at the semicolon.
        const FromPurchase mark;
        showPurchaseResult(user, type, purchase);
    }
    const double price = amount(purchase["last_purchase"]);
    // A spin-up is reported at twice its price, so 4.99 counts as 9.98; other kinds are reported
    // as paid. An empty type reports nothing. This runs even when the kind had no dialog to show.
    if (!type.empty()) Attribution::getInstance().purchase(type, type == "spinup" ? 2 * price : price);
}

}
