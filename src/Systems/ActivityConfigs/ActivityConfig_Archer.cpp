/*
 * Builds the lobby card rules of the archer activities: a gift card that redeems a store coupon,
 * two booster cards that share one final-day flag, and a spin card that is gated by a test group.
 */
#include "src/Common/ChallengeTags.h"
#include "src/Systems/ActComps/CActivityInB/ActivityComponent_CActivityInB.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

#include <fmt/format.h>

namespace ravo {

namespace {

// Season "_s265" has a font of its own and returns early, without the tilt and scale of the
// others.
LobbyCardFont archerGiftFont() {
    if (challengeHub().getSeasonSuffixByBTag(ACTIVITY_B::ARCHER) == "_s265")
        return {"activities/archer_gift_s265/fonts/fnt01.fnt", Vec2{0, 10}};
    // Ladder index 2 gives coupon_ticket_fnt02.fnt. Only the file name goes through fmt::format,
    // so "{season}" stays in the path as a literal placeholder.
    const std::string file = fmt::format("coupon_ticket_fnt0{}.fnt", cards::CouponLadder{}.index());
    return {
        .path = "activities/archer_gift{season}/fonts/" + file, .pos = Vec2{-8.5f, 27}, .scale = 1.4f, .rotation = -6};
}

ActivityRules archerBoosterRules(std::string name) {
    LobbyCardSprite flag = cards::finalDayTag("activities/archer_booster/textures/final_flag_v.png", Vec2{150, 159});
    flag.rotation = 30;
    flag.scale = 0.75f;
    return {.customized_func = cards::finalDayFlag(std::move(name), flag)};
}

// New users are ruled out first; the test data is then not read at all.
bool isArcherSpinOffered() {
    return cards::isPastNewUser() && activity<ActivityComponent_CActivityInB>().getActivity17018Data()["abtest"] == 1;
}

}

ActivityRuleTable rulesOfArcher() {
    using namespace cards;
    const Coupon coupon{"store", 22};
    return {
        {"archer_gift", starterPack({.waiting = {enteringAs("archer_gift", redeem(coupon)), kRedeem},
                                     .usedUp = {popupOf("archer_gift", "lobby_l"), "COMMON_BUTTON.nice"},
                                     .label = LabelStyle{.shown = holds(coupon), .fontFunc = archerGiftFont}})},
        {"archer_booster_upgrade", archerBoosterRules("archer_booster_upgrade")},
        {"archer_booster_downgrade", archerBoosterRules("archer_booster_downgrade")},
        {"archer_spin", {.enable_func = isArcherSpinOffered}},
    };
}

}
