/*
 * Builds the cards of the journey gift, the booster sale and the token deal. The gift's font and
 * animation are both picked by the index of one shared coupon ladder, so they change together as
 * the index moves. The booster sale swaps its skeleton and adds a sprite on its final day, while
 * the token deal is a fixed sprite.
 */
#include "src/Systems/ActivityConfigs/CardBuilders.h"

namespace ravo {

namespace {

constexpr cards::CouponLadder kJourneyLadder{.missingIndex = 1, .lastRatio = true};

LobbyCardFont journeyGiftFont() {
    // The font number is not the index: index 2 takes font 1, while 3 and 4 take their own number
    // and the rest take font 2.
    const std::string number = cards::pick(kJourneyLadder.index(), {{2, "1"}, {3, "3"}, {4, "4"}}, "2");
    return {"activities/journey_gift{season}/fonts/coupon_ticket_fnt0" + number + ".fnt", Vec2{-9, 5}, 1.5f, 240,
            -5.7f};
}

ActivityRules journeyGiftRules() {
    using namespace cards;
    // An index below 1 still plays animation1, as there would otherwise be a request for
    // animation0 or less; index 3 plays animation3.
    const Text animation = [] { return "animation" + std::to_string(std::max(kJourneyLadder.index(), 1)); };
    return starterPack(
        {.ladder = kJourneyLadder, .label = LabelStyle{.fontFunc = journeyGiftFont}},
        {.spineConfigFunc = skeleton("activities/journey_gift{season}/spines_l/bg_display/spine", animation),
         .buttonEnableFunc = isStarterCouponLeft});
}

ActivityRules journeyBoosterSaleRules() {
    using namespace cards;
    const std::string folder = "activities/journey_booster/";
    const Text art = choose(isFinalDay("journey_booster3"), folder + "spines_v/bg_cheap_final/spine",
                            folder + "spines_v/bg_cheap/spine");
    return {.showSpriteFunc =
                finalDay("journey_booster3", folder + "lobby/christmas_booster_lobby07.png", Vec2{-102.5f, 178.4f}),
            .customized_func = skeletonAt(art, {.pos = {116, 231}})};
}

}

ActivityRuleTable rulesOfJourney() {
    using namespace cards;
    const Sprites tokens =
        sprite("activities/journey_token_deal/lobby/s.png", {.pos = Vec2{117.5f, 233.5f}, .zOrder = 1});
    return {
        {"journey_gift", journeyGiftRules()},
        {"journey_booster3", journeyBoosterSaleRules()},
        {"journey_token_deal", {.customized_func = spritesAt(tokens)}},
    };
}

}
