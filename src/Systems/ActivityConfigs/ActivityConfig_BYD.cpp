/*
 * Builds the lobby card rules for another family of activities, again as a table from name to the
 * fields that differ. Helpers above the table assemble the cards that need tests, computed texts
 * or several parts. Where a card has two states, one test is passed to its text, picture or tap
 * alike, so the parts cannot disagree about the state. Tests and texts are passed as functions and
 * read the controllers when called.
 */
#include "engine/storage/Files.h"
#include "src/Absent/BuildYourDreamController.h"
#include "src/Common/Prices.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Systems/ActComps/BYD/ActivityComponent_BYD.h"
#include "src/Systems/ActComps/CBO/ActivityComponent_CBO.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

#include <fmt/format.h>

namespace ravo {

namespace cards::byd {
namespace {

bool isUnlocked() { return hasLevel(LobbyControl::getInstance().getLoungeLevel()); }

// Visibility and number come from the same component: one call decides whether the card shows, the
// other gives its ratio, with 0 in place of an absent one.
ActivityRules boosterOffer() {
    const Number ratio = [] { return activity<ActivityComponent_CBO>().getCboMaxRatio().value_or(0); };
    const LobbyCardFont font{"activities/byd_cbo/fonts/bydcbo_lobby_fnt01.fnt", Vec2{0, 3}, 1, 280};
    return {.enable_func = [] { return activity<ActivityComponent_CBO>().cBoHalloweenAdCanShow(); },
            .showLabel = bonusLabel(ratio, Bonus::Mul, {.font = font})};
}

ActivityRules boosterDeluxe() {
    const LobbyCardFont font{"activities/byd_cbo_deluxe/fonts_new/fnt_06.fnt", Vec2{0, -53}, 1, 280};
    return {.showLabel = bonusLabel(cboDeluxePercent, Bonus::Percent, {.font = font, .breath = {{0.1f, 1.2f}}})};
}

// While the coupon is available the button offers to redeem it and the tap uses it; afterwards the
// text is "open_now" and the tap leads to the money bank. The lambda keeps its own copy of the
// coupon, since it outlives this function.
ActivityRules bankCoupon() {
    const Coupon coupon{"piggy", 66};
    return {.getStrFunc = choose([coupon] { return coupon.isAvailable(); }, kRedeem, "COMMON_BUTTON.open_now"),
            .touchFunc = couponOr(coupon, moneyBank(22225), "lobbydisplay")};
}

// Availability is tested on the tap and not when the card is built, so a lounge that opens
// meanwhile leads to the store. Otherwise the lounge popup opens, with its benefit flag set and no
// delay.
Tap doubleDepotTap() {
    const Tap lounge = popup("lounge", Open::AtOnce, Value::map({{"delay", 0}, {"is_benefit", true}}));
    const Test isLoungeOpen = [] { return LobbyControl::getInstance().isLoungeAvailable(); };
    return enteringAs("double_depot", either(isLoungeOpen, store({.from = 22219}), lounge));
}

// An empty factor becomes "0", so the label reads "0 COINS" and not a bare " COINS".
std::string finalSetText() {
    const std::string factor = getMulByPercent(activity<ActivityComponent_BYD>().getBydFinalSetRatio());
    return (factor.empty() ? "0" : factor) + " COINS";
}

// Background, skeleton and label all hang on isUnlocked: an unlocked card takes lobby_display_2
// and bg2, a locked one lobby_display_1 and bg1 without the label.
ActivityRules finalSet() {
    const std::string folder = "activities/byd_final_set/";
    const LobbyCardFont font{folder + "fonts/fl_fnt09.fnt", Vec2{0, 100}, 0.9f};
    return {
        .bgFunc = choose(isUnlocked, folder + "lobby_display_2.png", folder + "lobby_display_1.png"),
        .spineConfigFunc = skeleton(choose(isUnlocked, folder + "spines_l/bg2/spine", folder + "spines_l/bg1/spine")),
        .showLabel = label(finalSetText, {.font = font, .shown = isUnlocked})};
}

// False once the challenge prize is collected, or when the current mission lies past the fifth.
// Index 5 still counts as left. The fallback for an unreadable index is 6, which fails the
// comparison, so absent mission data reads as nothing left.
bool hasMissionsLeft() {
    constexpr int kMissions = 5;
    const DashboardNewController& dashboard = DashboardNewController::getInstance();
    return !dashboard.isDashChallengeCollected() &&
           dashboard.getCurrentMission()["index"].asInt(kMissions + 1) <= kMissions;
}

// The icon and the text "go_now2" appear only while missions are left; the tap opens the same
// popup in both states.
ActivityRules missionSkin() {
    const LobbyCardSprite icon{.pos = Vec2{-80, -140}, .standInPicture = "missions"};
    return {.showSpriteFunc = sprite("activities/byd_zorlex_mission/nopack/icon.png", icon, hasMissionsLeft),
            .getStrFunc = choose(hasMissionsLeft, "COMMON_BUTTON.go_now2", "COMMON_BUTTON.see_more"),
            .touchFunc = popup("byd_zorlex_mission_pop", Open::AtOnce, Value::map({{"from", "lobby"}}))};
}

// Needs the building's skeleton on disk as well as the controller's consent, so the card stays
// away until that atlas is there.
bool isRestaurantOpen() {
    return BuildYourDreamController::getInstance().isAvailable() &&
           app().files().exists("byd_building_season18/spines/item1/spine.atlas");
}

/// "10d 03h", and on the last day the clock.
std::string seasonTimeText() {
    // In seconds: 874800 gives 10 days and a remainder of 10800, hence 3 hours. Exactly 86400
    // still reads "1d 00h", while 86399 goes to the clock, as would zero or a negative rest.
    const int64_t left = Value(BuildYourDreamController::getInstance().getComingTime()).asInt();
    if (left < 86400) return clockText(static_cast<double>(left));
    return fmt::format("{}d {:02}h", left / 86400, left % 86400 / 3600);
}

// Uses a running label because the remaining time changes while the card is on screen; the text
// function is called for it again and again.
ActivityRules bankChallenge() {
    const LobbyCardFont font{"activities/mb_challenge/fonts/bs_fnt01.fnt", Vec2{0, -66}, 0.43f, 307};
    return {.showLabel = runningLabel(seasonTimeText, 0.5f, {.font = font}), .touchFunc = popupOf("mb_challenge")};
}

// Joins two parts into one custom content: the skeleton, and the final-day picture placed over the
// same upright card. Their positions are given separately, so a moved skeleton does not take the
// picture along.
Content bankChallengeAd() {
    const std::string folder = "activities/mb_challenge_byd/";
    return together(
        {skeletonAt(folder + "spines_v/bg/spine", {.pos = {117, 240.5f}}),
         spritesAt(finalDay("mb_challenge_byd", folder + "final_day/lobbly_display_img_v.png", Vec2{118, 434}))});
}

}
}

// Names must match the activities exactly, and close ones such as "mb_challenge" and
// "mb_challenge_byd" are separate cards with different rules.
ActivityRuleTable rulesOfBYD() {
    using namespace cards;
    // The coupon and the fallback store tap both refer to 22203, so the two numbers have to change
    // together.
    const Coupon storeCoupon = couponByStall(22203, 8, 84);
    return {
        {"byd_carnival2", {.touchFunc = moneyBank(20204)}},
        {"byd_cbo_deluxe", byd::boosterDeluxe()},
        {"byd_cbo", byd::boosterOffer()},
        {"byd_money_bank_coupon", byd::bankCoupon()},
        {"double_depot", {.touchFunc = byd::doubleDepotTap()}},
        {"byd_wild_promotion", {.enable_func = byd::isUnlocked}},
        {"mb_challenge_byd", {.customized_func = byd::bankChallengeAd()}},
        {"byd_final_set", byd::finalSet()},
        {"byd_final_moneybank", {.new_node = layoutNode("activities/byd_final_moneybank/ui/lobby")}},
        {"byd_final_spinup", {.new_node = layoutNode("activities/byd_final_spinup/ui/byd_lobby")}},
        {"byd_zorlex_mission", byd::missionSkin()},
        {"byd_store_coupon", couponCard({.coupons = {storeCoupon}, .otherwise = store({.from_supply = 22203})})},
        {"byd_spin_restaurant",
         {.enable_func = byd::isRestaurantOpen,
          .touchFunc = popup("byd_spin_restaurant_popup", Open::AtOnce, Value::map({{"from", "lobby"}}))}},
        {"byd_sale", {.touchFunc = storeAs("byd_sale")}},
        {"byd_final_sale",
         {.new_node = layoutNode("activities/byd_final_sale/ui/byd_lobby"),
          .ratio_handler = [](double percent, bool showMul, bool) { return getMulByPercent(percent, showMul); }}},
        {"byd_deal", {.enable_func = hasNoOfferPromotion}},
        {"mb_challenge", byd::bankChallenge()},
        {"byd_guru_display", {.new_node = layoutNode("activities/byd_guru_display/ui/lobby_node")}},
        {"byd_level_rush",
         {.showSpriteFunc =
              finalDay("byd_level_rush", "activities/byd_level_rush/final_day_tag.png", Vec2{-110, 200})}},
    };
}

}
