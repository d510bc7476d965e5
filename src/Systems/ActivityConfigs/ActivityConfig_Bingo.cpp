/*
 * Builds the table of lobby card rules for the bingo activities. Coupon state and chest levels are
 * read inside functions that the table merely stores, so a card reflects the state when such a
 * function runs, not when the table was built. The gift card swaps one sprite depending on the
 * starter coupon, while the challenge card puts a jar picture for the best chest level into a slot
 * of its skeleton.
 */
#include "src/Systems/ActComps/CActivityInB/ActivityComponent_CActivityInB.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

#include <algorithm>

namespace ravo {

namespace {

std::vector<LobbyCardSprite> bingoGiftSprites() {
    const std::string folder = "activities/bingo_gift_s247/nopack/";
    const LobbyCardSprite waiting{folder + "bbingo_coupon_ad_lbl05.png", Vec2{0, -40}, 0.78f};
    const LobbyCardSprite usedUp{folder + "bingo_coupon_lobby_lbl02.png", Vec2{0, 5}};
    // Only the middle sprite depends on the coupon, the outer two stay the same.
    return {{folder + "bingo_coupon_lobby_img01.png", Vec2{0, -10}},
            cards::isStarterCouponLeft() ? waiting : usedUp,
            {folder + "bingo_coupon_lobby_lbl01.png", Vec2{0, 160}}};
}

/// Shows the highest level among her chests.
std::vector<LobbyCardSprite> oliviaJar() {
    const Value& levels =
        activity<ActivityComponent_CActivityInB>().getOliviaChallengeData()["task"]["chest_level_list"];
    // A missing list gives no jar at all, whereas a list that is present but empty goes on and
    // shows can_0.
    if (!levels) return {};
    int64_t highest = 0;
    // Levels 1, 3 and 2 give 3 and so can_3.png; the order of the list does not matter.
    for (const Value& level : levels.items()) highest = std::max(highest, level.asInt());
    return {{.path = "activities/bingo_olivia_challenge{season}/nopack/can_" + std::to_string(highest) + ".png",
             .pos = Vec2{0, 50},
             .scale = 0.6f,
             .standInPicture = "chest"}};
}

}

ActivityRuleTable rulesOfBingo() {
    using namespace cards;
    const LobbyCardFont giftFont{"activities/bingo_gift_s247/fonts/fnt01.fnt", Vec2{0, 35}, 1.15f, 220};
    return {
        {"bingo_gift", starterPack({.waiting = {enteringAs("bingo_gift", redeem({"store", 20})), kRedeem},
                                    .usedUp = {popupOf("bingo_gift", "lobby_l"), "COMMON_BUTTON.great"},
                                    .label = LabelStyle{.font = giftFont}},
                                   {.showSpriteFunc = bingoGiftSprites})},
        {"bingo_booster_deal1", {.customized_func = skeletonAt("activities/bingo_booster_deal/spines_v/bg/spine")}},
        {"bingo_single_token",
         {.customized_func = skeletonAt("activities/bingo_single_token/spines_v/bg/spine", {.z = 2, .scale = 0.9f})}},
        {"bingo_olivia_challenge",
         {.enable_func = [] { return activity<ActivityComponent_CActivityInB>().OliviaChallengeCanShow(); },
          .spineSpecialFunc = spritesInSlot("guanzi", oliviaJar)}},
    };
}

}
