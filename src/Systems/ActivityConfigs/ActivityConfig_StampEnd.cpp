/*
 * Decides when the cards around the end of a stamp album appear and which art, numbers and popups
 * they show. Helpers in the album namespace each build the longer rule sets, and the table at the
 * end joins them to rows short enough to write in place. Many cards share one gate, the end of the
 * player's novice period. Tests, ratios and paths that depend on the player are handed over as
 * functions, so they read the controllers when called. One of them, the next season's label, also
 * writes to the album controller.
 */
#include "src/Absent/AmazingStampController.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Hosts/Activity/ActivityUtils.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/BlastDeluxe/ActivityComponent_BlastDeluxe.h"
#include "src/Systems/ActComps/CBO/ActivityComponent_CBO.h"
#include "src/Systems/ActComps/Coupon/ActivityComponent_Coupon.h"
#include "src/Systems/ActComps/Stamp/ActivityComponent_Stamp.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

#include <fmt/format.h>

namespace ravo {

namespace cards::album {
namespace {

// The controller's flag is true during the novice period, hence the negation.
bool isPastBeginner() { return !AmazingStampController::getInstance().getNoviceEndStatus(); }
// The level comes from the lobby controller rather than a constant, so a change there moves the
// lock art and the season label together.
bool isUnlocked() { return hasLevel(LobbyControl::getInstance().getStampLevel()); }

ActivityRules betterStamps() {
    // The clip and the button picture share this function so that both follow the same language.
    // Each lambda takes its own copy, because the rules outlive this call.
    const auto code = [] { return byLanguage("en", "de", "jp"); };
    return {.enable_func = isPastBeginner,
            .spineConfigFunc = skeleton([code] { return ActivityUtils::getSpinePathL("better_stamps", code()); }),
            .showSpriteFunc = sprite([code] { return "activities/better_stamps/images/btn_adv_" + code() + ".png"; },
                                     {.pos = Vec2{0, -165}, .isButton = true})};
}

bool isCarnivalOnAll() { return stall(20201) == "all"; }

// Used as fontFunc, so the height follows the stall at the time of the call: y is 40 when stall
// 20201 is "all" and 13 otherwise. The same test picks the animation, which keeps number and art
// in step.
LobbyCardFont carnivalFont() {
    return {"activities/stamp_carnival/fonts/s17_sc_ad_fnt01.fnt", Vec2{0, isCarnivalOnAll() ? 40.f : 13.f}, 0.65f,
            230};
}

ActivityRules carnival() {
    const Text path = [] { return ActivityUtils::getSpinePathLanguage("stamp_carnival", "bg_display"); };
    return {.enable_func = isPastBeginner,
            .spineConfigFunc = skeleton(path, choose(isCarnivalOnAll, "animation2", "animation")),
            .showLabel = bonusLabel(saleFactor, Bonus::Times, {.breath = {{0.08f}}, .fontFunc = carnivalFont})};
}

ActivityRules finalBankCoupon() {
    // Converts the bank percentage to a plain number on each call, so the label can follow a
    // changed coupon.
    const Number ratio = [] { return activity<ActivityComponent_Coupon>().getActivityBankCouponPercent().asNumber(); };
    const LobbyCardFont font{.path = "activities/album_final_mb_coupon/fonts/ad_fnt01.fnt",
                             .pos = Vec2{-2, 154},
                             .scale = 0.6f,
                             .rotation = -8.5f};
    return {.showLabel = bonusLabel(ratio, Bonus::FactorCut, {.font = font, .breath = {{0.08f}}}),
            .touchFunc = couponOr({"piggy", 64}, popupOf("album_final_mb_coupon", "lobby_l"))};
}

ActivityRules halloweenBooster() {
    // With no ratio known the label works from 0, as value_or keeps the empty optional from being
    // read.
    const Number ratio = [] { return activity<ActivityComponent_CBO>().getCboMaxRatio().value_or(0); };
    const LobbyCardFont font{"activities/cbo_halloween/fonts/v33/2022_1st_cbo_lobby_fnt01.fnt", Vec2{0, 12}, 1, 230};
    return {.enable_func = [] { return activity<ActivityComponent_CBO>().cBoHalloweenAdCanShow(); },
            .showLabel = bonusLabel(ratio, Bonus::Mul, {.font = font})};
}

ActivityRules finalSet() {
    const Number ratio = [] {
        return activity<ActivityComponent_Stamp>().getActivityAlbumFinalSetPercent().value_or(0);
    };
    const LobbyCardFont font{"activities/album_final_set/fonts/fl_fnt01.fnt", Vec2{0, -30}, 1, 230};
    // The lock state is checked inside the function, so reaching the stamp level changes the clip
    // from "lock" to "unlock" the next time the path is asked for.
    const Text path = [] { return ActivityUtils::getSpinePathL("album_final_set", isUnlocked() ? "unlock" : "lock"); };
    return {.enable_func = isPastBeginner,
            .spineConfigFunc = skeleton(path),
            .showLabel = bonusLabel(ratio, Bonus::MulOrZero, {.font = font})};
}

/// "3d 5h", on the last day "5:3:9", then nothing.
std::string nextSeasonText() {
    const AmazingStampController& album = AmazingStampController::getInstance();
    const int64_t left = Value(album.getComingTime()).asInt();
    if (left <= 0) return {};
    // Exactly 86400 seconds still counts as the last day and reads "24:0:0". The parts are not
    // padded: 18189 seconds is 5 hours, 3 minutes and 9 seconds.
    if (left <= 86400) return fmt::format("{}:{}:{}", left / 3600, left % 3600 / 60, left % 60);
    // The day count comes from the album and not from the seconds, so the two can disagree.
    const int64_t days = album.getComingDays();
    // With 277200 seconds left and 3 days, 77 whole hours less 72 leave 5. Had the album said 4
    // days, the result would be -19, which the next line turns into "0d 0h".
    const int64_t hours = left / 3600 - 24 * days;
    return days < 0 || hours < 0 ? "0d 0h" : fmt::format("{}d {}h", days, hours);
}

std::vector<LobbyCardLabel> nextSeasonLabel() {
    // Must stay first, so that a player below the stamp level does not get the show time set.
    if (!isUnlocked()) return {};
    // Runs before the text is checked, so the show time is set even when the countdown is over and
    // no label follows.
    AmazingStampController::getInstance().setLobbyShowTime(1);
    if (nextSeasonText().empty()) return {};
    const LobbyCardFont font{"activities/stamp_final_display/fonts/version2/scd_fnt02.fnt", Vec2{0, -87}};
    // The text function itself is passed on, not its present result. The trailing call is needed
    // because this method has to return the labels, while runningLabel returns a function that
    // makes them.
    return runningLabel(nextSeasonText, 1, {.font = font})();
}

ActivityRules storeBlastDeluxe() {
    const std::string folder = "activities/store_blast_deluxe_stamp/lobby/";
    // One test drives both the background and the clip, so a player cannot get the picture of one
    // group with the skeleton of the other.
    const Test isGroupB = [] { return activity<ActivityComponent_BlastDeluxe>().StoreBlastDeluxeStampABTest(); };
    return {.bgFunc = choose(isGroupB, folder + "lobby_display2.png", folder + "lobby_display1.png"),
            .spineConfigFunc = skeleton(choose(isGroupB, folder + "spines2/spine", folder + "spines1/spine"))};
}

}
}

ActivityRuleTable rulesOfStampEnd() {
    using namespace cards;
    const Test pastBeginner = album::isPastBeginner;
    const Coupon storeCoupon = couponByStall(20414, 11, 85);
    const LobbyCardFont boosterFont{"activities/stamp_cbo/lobby_fonts/cbo_lobby_fnt01.fnt", Vec2{0, -12}, 1, 280};
    // Picks between the two dialog names when the popup is asked for, so the choice follows the
    // component's current answer.
    const Test hasManyCharms = [] { return activity<ActivityComponent_Stamp>().shouldLuckyCharmDisplayMulti(); };
    // The row for stamps_pick_bonus wraps two tests in a lambda: the novice flag is read only if
    // hasNoOfferPromotion has already passed.
    return {
        {"prize_hunt", {.enable_func = pastBeginner}},
        {"double_stamp", {.enable_func = pastBeginner}},
        {"better_stamps", album::betterStamps()},
        {"stamp_carnival", album::carnival()},
        {"stamp_carnival2",
         {.enable_func = pastBeginner, .touchFunc = moneyBank("moneybank_carnival", "moneybank_carnival")}},
        {"album_final_mb_coupon", album::finalBankCoupon()},
        {"spinup_stamp_challenge", {.enable_func = pastBeginner}},
        {"atw_wild_promotion", {.enable_func = pastBeginner}},
        {"stamp_cbo", {.showLabel = bonusLabel(cboDeluxePercent, Bonus::Factor, {.font = boosterFont})}},
        {"stamp_ultimate_sale", {.enable_func = pastBeginner}},
        {"cbo_halloween", album::halloweenBooster()},
        {"album_final_moneybank", {.enable_func = pastBeginner}},
        {"album_final_set", album::finalSet()},
        {"album_final_spinup", {.enable_func = pastBeginner}},
        {"stamp_final_display", {.showLabel = album::nextSeasonLabel}},
        {"store_coupon_stamp", couponCard({.coupons = {storeCoupon}, .otherwise = store({.from_supply = 20414})})},
        {"luckycharm_display",
         {.popup_dialog = choose(hasManyCharms, "LuckyCharmDisplayDialogMulti", "LuckyCharmDisplayDialog")}},
        {"zorlex_ferris_stamps", {.enable_func = [] { return User::getInstance().isZorlexFerrisABTest(); }}},
        {"stamp_blast", {.enable_func = pastBeginner, .touchFunc = moneyBank("stamp_blast", "lobby_h")}},
        {"spin_up_halloween", {.enable_func = pastBeginner}},
        {"stamp_sale", {.touchFunc = storeAs("stamp_sale")}},
        {"stamps_pick_bonus", {.enable_func = [] { return hasNoOfferPromotion() && album::isPastBeginner(); }}},
        {"store_blast_deluxe_stamp", album::storeBlastDeluxe()},
        {"stamp_level_rush",
         {.showSpriteFunc =
              finalDay("stamp_level_rush", "activities/stamp_level_rush/final_day_tag.png", Vec2{-107, 196})}},
    };
}

}
