// Of the module Festival: the holiday sales that lead into the store, and three store coupons.

#include "src/Common/Prices.h"
#include "src/Hosts/Activity/ActivityUtils.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

#include <array>

namespace ravo {

namespace {

/// The clips are those for English, German, Japanese and Chinese.
cards::Skeletons saleClip(const std::string& name, std::array<const char*, 4> clips) {
    // The path is worked out inside the lambda, so the language is read when the skeleton is
    // wanted and not when the table is built. The lambda outlives this call and therefore holds
    // copies, but the array copies bare pointers, so the clip names must be literals or other
    // lasting text. A language without a clip of its own repeats another's: columbus_day_sale
    // passes en for Chinese too.
    return cards::skeleton(
        [=] { return ActivityUtils::getSpinePathL(name, cards::byLanguage(clips[0], clips[1], clips[2], clips[3])); });
}

// Handed to sprite as a function, so that the ending follows the language at the time of the call:
// German asks for lobby_g.
std::string newYearTitle() {
    return ActivityUtils::getImage(true, "new_year_sale/images", "lobby_" + cards::byLanguage("e", "g", "j", "c"));
}

// Expects the pictures in a folder named lobby within the sale's own folder. Chinese is ch here,
// but cn among the clips of christmas_sale.
cards::Sprites saleTitle(const std::string& name) {
    return cards::sprite(
        [=] { return ActivityUtils::getImage(true, name + "/lobby", cards::byLanguage("en", "de", "jp", "ch")); });
}

// The numbers do not run in the order of the languages: German is animation4, Japanese animation2
// and Chinese animation3.
std::string aprilFoolsAnimation() { return cards::byLanguage("animation1", "animation4", "animation2", "animation3"); }

// Serves as ratio_handler. In portrait the multiplier stands alone; otherwise the word SALE
// follows it.
std::string saleOverlayTitle(double percent, bool showMul, bool portrait) {
    return getMulByPercent(percent, showMul) + (portrait ? "" : " SALE");
}

}

// Fields that an entry leaves out keep the defaults of ActivityRules, so oktoberfest sets its
// label and nothing else.
ActivityRuleTable rulesOfHolidaySales() {
    using namespace cards;
    // salePercent is passed as a function and not called here, so a percentage that changes after
    // the table is built can still reach the label.
    const Labels saleMul = bonusLabel(salePercent, Bonus::MulOrZero);
    const Labels saleTimes = bonusLabel(saleFactor, Bonus::Times);
    // store_coupon_2 offers this one coupon and names the plain store as its other outcome.
    const Coupon superCoupon = couponByStall(21007, 79, 80);
    return {
        {"oktoberfest", {.showLabel = saleMul}},
        {"store_coupon", storeCouponCard("store_coupon", 62, 83, store({.from_supply = 21001}))},
        {"st_patrick_coupon", storeCouponCard("st_patrick_coupon", 63, 82, store({.from = "21098"}))},
        {"columbus_day_sale",
         {.spineConfigFunc = saleClip("columbus_day_sale", {"en", "de", "jp", "en"}),
          .showLabel = saleMul,
          .touchFunc = storeAs("columbus_day_sale")}},
        {"halloween_sale", {.customized_func = labelsAt(bonusLabel(salePercent, Bonus::Percent))}},
        {"store_coupon_2", couponCard({.coupons = {superCoupon}, .otherwise = store()})},
        {"christmas_sale",
         {.spineConfigFunc = saleClip("christmas_sale", {"en", "de", "jp", "cn"}),
          .showLabel = saleMul,
          .touchFunc = storeAs("christmas_sale")}},
        {"boxing_day_sale", {.touchFunc = store()}},
        {"day_dead_sale", {.showLabel = saleTimes}},
        {"oscar_sale",
         {.spineConfigFunc = saleClip("oscar_sale", {"bg", "bg_g", "bg_j", "bg_c"}),
          .showLabel = saleTimes,
          .touchFunc = storeAs("oscar_sale")}},
        {"earth_day_sale",
         {.new_node = layoutNode("activities/earth_day_sale/ui/lobby_display_node",
                                 {{"label_ratio", bonus(saleFactor, Bonus::Times), 0.05f}}),
          .touchFunc = storeAs("earth_day_sale")}},
        {"new_year_sale",
         {.spineConfigFunc = saleClip("new_year_sale", {"bg", "bg_german", "bg_japanese", "bg_chinese"}),
          .showSpriteFunc = sprite(newYearTitle),
          .showLabel = saleTimes,
          .touchFunc = store({.from = "new_year_sale_lobby", .delay = 0.5, .enterAs = "new_year_sale"})}},
    };
}

ActivityRuleTable rulesOfMoreHolidaySales() {
    using namespace cards;
    const Labels saleTimes = bonusLabel(saleFactor, Bonus::Times);
    // The same source as percentOnAd, written as a factor instead of a percentage.
    const Labels saleUncut = bonusLabel(salePercent, Bonus::Factor);
    // The shown condition keeps a zero or negative percentage off the ad. The label of
    // antac_day_sale has the same style but no such condition.
    const Content percentOnAd =
        labelsAt(bonusLabel(salePercent, Bonus::Percent, {.shown = [] { return salePercent() > 0; }}));
    // Source and entry name differ by the ending: australia_day_sale comes from
    // australia_day_sale_lobby and enters as australia_day_sale. A sale that uses one name for
    // both takes storeAs instead.
    const auto storeFromLobby = [](const std::string& name) {
        return store({.from = name + "_lobby", .enterAs = name});
    };
    // mardi_gras_sale sets showLabel and customized_func together, so it has the factor label as
    // well as the percentage. The button type of c_21026 is looked up when its function runs: 4 if
    // the TID is 11 at that moment, otherwise 1.
    return {
        {"c_21017", {.touchFunc = storeAs("c_21017")}},
        {"independence_sale", {.customized_func = percentOnAd}},
        {"c_21026",
         {.buttonTypeFunc = [] { return activityCenter().getActivityTID("c_21026") == 11 ? 4 : 1; },
          .touchFunc = store({.from = "c_21026", .delay = 0.5, .enterAs = "c_21026", .is_chips = true})}},
        {"canada_day", {.showLabel = saleTimes}},
        {"christmas_july_sale", {.customized_func = percentOnAd}},
        {"halloween_special", {.showLabel = saleTimes}},
        {"veterans_day_sale", {.showLabel = saleUncut, .touchFunc = storeAs("veterans_day_sale")}},
        {"thanks_giving_day_sale", {.showLabel = saleTimes, .touchFunc = storeFromLobby("thanks_giving_day_sale")}},
        {"australia_day_sale",
         {.spineConfigFunc = saleClip("australia_day_sale", {"bg", "bg_g", "bg_j", "bg_c"}),
          .showLabel = saleTimes,
          .touchFunc = storeFromLobby("australia_day_sale")}},
        {"mardi_gras_sale", {.showLabel = saleTimes, .customized_func = percentOnAd}},
        {"april_fools_day",
         {.spineConfigFunc = skeleton("activities/april_fools_day/spines_l/bg/spine", aprilFoolsAnimation),
          .showSpriteFunc = saleTitle("april_fools_day"),
          .showLabel = saleUncut,
          .touchFunc = storeFromLobby("april_fools_day")}},
        {"may_day_sale", {.showLabel = saleTimes}},
        {"tax_refund_sale", {.showSpriteFunc = saleTitle("tax_refund_sale"), .showLabel = saleTimes}},
        {"may_five_day",
         {.showLabel = saleTimes, .touchFunc = storeAs("may_five_day"), .ratio_handler = saleOverlayTitle}},
        {"mom_day_sale", {.showLabel = saleUncut, .touchFunc = store({.from = "lobby_ad"})}},
        {"father_sale", {.showLabel = saleTimes, .ratio_handler = saleOverlayTitle}},
        {"antac_day_sale", {.customized_func = labelsAt(bonusLabel(salePercent, Bonus::Percent))}},
        {"world_cup_promotion",
         {.touchFunc = store({.from = 21093, .from_supply = "world_cup_promotion", .enterAs = "world_cup_promotion"})}},
    };
}

}
