/*
 * Supplies the lobby card rules for two blast activities. The pack shows its skeleton and sprite
 * only from season 239 on, and which sprite it is depends on whether the starter coupon is left.
 * The other card sets nothing but its end time, which it asks of the challenge hub.
 */
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

namespace ravo {

namespace {

// Season 238 gives no art, 239 does. Skeleton and sprite both ask here, so neither appears without
// the other.
bool hasBlastPackArt() { return challengeHub().getCurrentSeason() >= 239; }

std::vector<LobbyCardSprite> blastPackSprites() {
    if (!hasBlastPackArt()) return {};
    const std::string folder = "activities/blast_pack_s239/textures/nopack/";
    if (cards::isStarterCouponLeft())
        return {{.path = folder + "pick_coupon_lbl_4.png", .pos = Vec2{0, -77}, .scale = 1.06f, .zOrder = 10}};
    // Both sprites use z-order 10 against the skeleton's 3, so the text stays in front of the
    // clip.
    return {{.path = folder + "pick_lobby_lbl2.png", .pos = Vec2{0, -45}, .zOrder = 10}};
}

std::vector<LobbyCardSpine> blastPackSkeletons() {
    if (!hasBlastPackArt()) return {};
    return {{.path = "activities/blast_pack_s239/spines/lobby/spine", .zOrder = 3}};
}

}

ActivityRuleTable rulesOfBlast() {
    using namespace cards;
    const LobbyCardFont packFont{"activities/blast_pack_s239/fonts/coupon_fnt1.fnt", Vec2{0, -13}, 0.76f, 200};
    return {
        {"blast_pack", starterPack({.waiting = {popupOf("blast_pack", "lobby_adv_h_1"), kRedeem},
                                    .usedUp = {store({.from = "lobby_adv_h_1", .enterAs = "blast_pack"}), kGetCoins},
                                    .ladder = {.missingIndex = 1, .lastRatio = true},
                                    .label = LabelStyle{.font = packFont, .breath = {{0.08f}}},
                                    .format = Bonus::MulOrZero},
                                   {.spineConfigFunc = blastPackSkeletons, .showSpriteFunc = blastPackSprites})},
        {"blast_buy_pick", {.end_time = [] { return Value(challengeHub().getOpenBEndTime()).asInt(); }}},
    };
}

}
