/*
 * Holds fixed rules about activities as tables and small checks: what a tap on a lobby card does,
 * whether the packages that an activity needs are there, and under which key and condition its hot
 * popup shows. Cards are looked up by number, the other rules by name. The tables are built once,
 * but they store functions, so the controllers are asked for their present state at each tap or
 * check. What a rule does not list gets the default answer: no action, playable, the ending
 * `_popup`, and may show.
 */
#include "src/Hosts/ActivityCenter/ActivityConfig.h"

#include "src/Absent/AmazingStampController.h"
#include "src/Absent/BuildYourDreamController.h"
#include "src/Absent/ThemePubDownloadControl.h"
#include "src/Common/ChallengeTags.h"
#include "src/Common/Music.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/Coupon/CouponController.h"
#include "src/Hosts/Promotion/PromotionControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Hosts/ZorlexVault/ZorlexVaultControl.h"
#include "src/Systems/ActComps/ACommon/ActivityComponent_ACommon.h"
#include "src/Systems/ActComps/Independence/ActivityComponent_Independence.h"
#include "src/Systems/ActComps/Operation/ActivityComponent_Operation.h"
#include "src/Systems/ActComps/Win/ActivityComponent_Win.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"

#include <algorithm>

namespace ravo::ActivityConfig {

namespace {

// ---- A tap on a card ----

void openStore(std::string_view name, bool is_coins) {
    playMusic("04_shop_open");
    StoreControl::getInstance().showStoreDialog(
        Value::map({{"is_coins", is_coins}, {"delay", 0}, {"from", activityCenter().getActivityID(name)}}));
}

// `from` falls back to the deal's own type, so a card names it only where the two differ: 20023
// opens "close_store" with "pick_bonus" as its origin.
void openDeal(std::string_view type, std::string_view from = {}) {
    PromotionControl::getInstance().showDealDialog(
        Value::map({{"type", type}, {"delay", 0}, {"from", from.empty() ? type : from}}));
}

void enterNewTheme() {
    // Without a theme for "new_theme" the tap does nothing.
    if (const auto themeId = activityCenter().getActivityThemeID("new_theme"))
        LobbyThemeControl::getInstance().clickLobbyTheme(*themeId, "lobby_display");
}

void openJackpotWheel() {
    auto& win = activity<ActivityComponent_Win>();
    // A first-play value of 0 opens the wheel's own dialog; any other value leads to the reward
    // dialog.
    if (win.getJackpotWheelFirstPlay() == 0)
        activityPopups().showActivityDialog("jackpot_again_wheel");
    else
        win.showJackpotWheelRewardDialog();
}

// What `useCoupon` needs to find and activate the coupon of one card. The rows below fill it by
// position, so the order of the fields matters.
struct CouponCard {
    int id;
    std::string_view kind;
    int ctype;
    int multiStoreType = 0;  ///< the "multi_store" coupon of any stall but "all"
};

void useCoupon(CouponCard card) {
    // Taken by value, the card can be swapped for its other coupon here. {20414, "store", 11, 85}
    // becomes {20414, "multi_store", 85} if the stall is not "all"; a card whose last number is 0
    // skips the question.
    if (card.multiStoreType && activity<ActivityComponent_ACommon>().getPromotionStallByActivityID(card.id) != "all")
        card = {card.id, "multi_store", card.multiStoreType};
    auto& coupons = CouponController::getInstance();
    // An "emerald" coupon is checked through the cid that belongs to its ctype, the other kinds by
    // the ctype directly.
    const bool isHeld = card.kind == "emerald"
                            ? coupons.isCouponAvailable(card.kind, coupons.getCouponCidByType(card.kind, card.ctype))
                            : coupons.isCouponExist(card.kind, Value::map({{"ctype", card.ctype}}));
    // Without the coupon the tap opens the activity's own dialog and activates nothing.
    if (!isHeld) return activityPopups().showActivityDialog(activityCenter().getActivityName(card.id));
    playMusic("04_shop_open");
    coupons.activateCoupon(card.kind, Value::map({{"ctype", card.ctype}, {"from", "lobbydisplay"}}));
}

// Builds a whole map row, so that the id stands only once: as the key, and inside the card that
// the action captures by value.
std::pair<const int, DisplayAction> couponRow(CouponCard card) {
    return {card.id, {[card] { useCoupon(card); }, "store"}};
}

// ---- Packages that a popup needs ----

bool hasStamps() { return AmazingStampController::getInstance().hadDownloaded(); }
bool hasDream() { return BuildYourDreamController::getInstance().hadDownloaded(); }
bool hasWorld() { return AroundTheWorldController::getInstance().hasDownloaded(); }

// The reward type picks the package: "atw" needs the world, "byd" the dream. For other types the
// stamps decide, but only with `orStamps`; without it they count as not ready.
bool hasMadnessPrizes(bool orStamps) {
    const std::string type = activity<ActivityComponent_Independence>().getPinballMadnessRewardType();
    if (type == "atw") return hasWorld();
    if (type == "byd") return hasDream();
    return orStamps && hasStamps();
}

// One check that several activities share. `isOpen` is a plain function pointer, so a lambda used
// here must not capture anything.
struct ResourceGate {
    bool (*isOpen)();
    std::vector<std::string_view> names;
};

}

// The pointer leads into a static map that is not changed after it is built, so a caller may keep
// it. It is null for a type without a row.
const DisplayAction* lobbyDisplayAction(int activity_type) {
    static const std::map<int, DisplayAction> kActions = {
        {3, {[] { openStore("booster", false); }, "booster"}},
        {5, {[] { openStore("booster", false); }, "booster"}},
        {10, {enterNewTheme, "theme_loading"}},
        {30, {[] { challengeHub().showBlastInfoDialog(ACTIVITY_B::BLAST); }, "blast_info"}},
        {20023, {[] { openDeal("close_store", "pick_bonus"); }, "store"}},
        {21013, {[] { openStore("new_year_sale", true); }, "store"}},
        {43003, {[] { openDeal("promotion_display"); }, "promotion_display"}},
        {20418, {[] { openDeal("stamps_pick_bonus_promotion"); }, "stamps_pick_bonus"}},
        {30011, {[] { openDeal("limited_words_pack_promotion"); }, "limited_words_pack"}},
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

bool canPlayConfig(std::string_view name) {
    // `hasMadnessPrizes` takes an argument and so is wrapped in a lambda, once with stamps for
    // "pinball_madness" and once without for "multi_madness".
    static const ResourceGate kGates[] = {
        {hasStamps,
         {"album_final_spinup", "album_final_moneybank", "stamp_carnival", "stamp_carnival2", "spinup_season1",
          "archer_deal3", "chutes_booster2", "bingo_booster3", "cooking_deal3", "gof_deal3", "spinup_stamp_challenge",
          "spinup_words_pack", "prize_hunt", "stamp_ultimate_sale", "c_21085"}},
        {[] { return activities::isInstalled("endless_deal_common"); },
         {"endless_deal", "c_21106", "endless_deal_deluxe", "endless_deluxe_common", "c_21096"}},
        {hasDream, {"byd_final_spinup", "byd_spinup", "byd_final_moneybank", "byd_carnival", "byd_carnival2"}},
        {hasWorld,
         {"atw_carnival", "atw_spinup_special", "atw_final_moneybank", "moneybank_carnival", "atw_final_spinup"}},
        {[] { return RazododUzederezuController::getInstance().hadDownloaded(); }, {"razodod_uzederezu_deal"}},
        {[] { return ZorlexVaultControl::getInstance().hadDownloadedHeaderFooterActivity(); },
         {"lobby_style", "c_21101"}},
        {[] { return ThemePubDownloadControl::getInstance().hadDownloadedThemePreRelativeRes(); }, {"theme_pre_sale"}},
        {[] { return hasMadnessPrizes(true); }, {"pinball_madness"}},
        {[] { return hasMadnessPrizes(false); }, {"multi_madness"}},
    };
    // The first gate that lists the name decides alone, so a name put into a second gate would not
    // be checked there.
    for (const ResourceGate& gate : kGates)
        if (std::ranges::count(gate.names, name)) return gate.isOpen();
    // An activity without a gate needs no package by this rule. One that does need a package has
    // to be added above, or it passes unchecked.
    return true;
}

std::string hotPopupKeyByActName(std::string_view name) {
    // These two take the ending `_hot_popup`: "summer_five_three" gives
    // "summer_five_three_hot_popup", while "mega77" gives "mega77_popup".
    const bool hasOwn = name == "five_three_challenge" || name == "summer_five_three";
    return std::string(name) + (hasOwn ? "_hot_popup" : "_popup");
}

// Three activities have a condition of their own. The address popup shows while the bound flag is
// 0, and "spinup_close" until it is collected.
bool hotPopupCanShowByActName(std::string_view name) {
    const auto& operation = activity<ActivityComponent_Operation>();
    if (name == "collect_user_email") return operation.getUserBindedEmailFlag() == 0;
    if (name == "spinup_close") return !operation.isSpinupCloseCollected();
    if (name != "cooking_token_deal") return true;
    const Value& deal = StoreControl::getInstance().getBTokenDealData();
    // The deal shows only while steps are left: 2 of 3 passes, 3 of 3 does not. Data without
    // `current` counts as no deal.
    return deal.has("current") && deal["current"].asInt() < deal["maximum"].asInt();
}

}
