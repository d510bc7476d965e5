/*
 * Supplies the built-in prize kinds as plain data for the shared table in CommonReward.cpp, which
 * finds them by name and draws, describes and merges prizes from them. No entry carries a credit,
 * so creditRewardKinds passes over these kinds until a feature sets one with setRewardCredit or
 * replaces the entry.
 */
#include "src/Controllers/Reward/RewardKinds.h"

namespace ravo {

// Each call builds a new list, so changes to the result don't reach the table in use. A name must
// stay unique because the lookup stops at the first match. It also picks the icon file and,
// without `info`, the text key: renaming "speedy" would ask for another image and another text.
std::vector<RewardKind> commonRewardKinds() {
    using enum RewardKind::Amount;
    // Designated initialisers must keep the order of RewardKind's members. An entry without
    // `amount` is a Count: mission_star = 3 reads "X3", while double_xp = 7200 reads "2 HOURS" and
    // a coupon_list of two entries "X2". `field` is given only where the record's key differs from
    // the name, `info` only where the text key isn't the one derived from the name.
    return {
        {.name = "coin", .field = "coins", .amount = Number, .onRequest = true},
        {.name = "chip", .field = "chips", .amount = Number},
        {.name = "vip_point", .amount = Number},
        {.name = "lounge_point", .amount = Number, .onRequest = true},
        {.name = "lounge_pass", .amount = Time},

        // Boosters.
        {.name = "double_xp", .amount = Time},
        {.name = "triple_xp", .amount = Time},
        {.name = "tenfold_xp", .amount = Time, .info = "COMMON_REWARD.content_x10_level_up_xp"},
        {.name = "level_burst", .amount = Time},
        {.name = "slot_blast", .amount = Time},
        {.name = "speedy", .amount = Time},
        {.name = "booster_bundle", .amount = Time},
        {.name = "mission_star"},
        {.name = "mission_stars_booster", .field = "mission_star_booster", .amount = Time},
        {.name = "flame_booster", .amount = Time},
        {.name = "cash_club_point_booster", .amount = Time, .info = "COMMON_REWARD_POP.club_booster_info"},
        {.name = "mansion_clock", .amount = Time, .info = "COMMON_REWARD.content_mansion_quest_booster"},
        {.name = "mansion_skip_card", .info = "COMMON_REWARD.content_mansion_quest_skip_card"},
        {.name = "journey_super_hammer", .info = "COMMON_REWARD.content_cashjourney_wild"},
        {.name = "journey_super_dice", .info = "COMMON_REWARD.content_journey_booster_3"},
        {.name = "journey_coin_booster", .amount = Time, .info = "COMMON_REWARD.content_journey_booster_2"},
        {.name = "journey_chest_booster", .amount = Time, .info = "COMMON_REWARD.content_journey_booster_4"},
        {.name = "journey_dice_booster", .amount = Time, .info = "COMMON_REWARD.content_journey_booster_1"},
        {.name = "halloween_lottery"},

        // Coupons.
        {.name = "coupon_store"},
        {.name = "coupon_money_bank"},
        {.name = "coupon_emerald"},
        {.name = "coupon_list", .amount = Items, .info = "COMMON_REWARD.content_coupon_store"},

        // Stamps.
        {.name = "stamp_list", .amount = Items, .info = "COMMON_REWARD.content_stamp"},
        {.name = "stamp_ordinary"},
        {.name = "stamp_diamond"},
        {.name = "stamp_zorlex"},
        {.name = "stamp_genie"},
        {.name = "stamp_bonus", .info = "COMMON_REWARD.content_bonus_stamp"},
        {.name = "bonus_stamp"},
        {.name = "bonus_ordinary"},
        {.name = "bonus_diamond"},
        {.name = "bonus_zorlex"},
        {.name = "stamp_pack", .info = "COMMON_REWARD.content_pack_ordinary"},
        {.name = "pack_ordinary"},
        {.name = "pack_zorlex"},
        {.name = "pack_mansion"},
        {.name = "pack_club"},
        {.name = "pack_words", .info = "COMMON_REWARD.content_limit_stamp"},
        {.name = "starter_kit"},

        // The seasons' depots and bags.
        {.name = "byd", .info = "COMMON_REWARD.content_depot_common"},
        {.name = "depot_common"},
        {.name = "depot_rare"},
        {.name = "depot_epic"},
        {.name = "depot_legendary"},
        {.name = "bag_common"},
        {.name = "bag_rare"},
        {.name = "bag_deluxe"},
        {.name = "bag_epic"},
        {.name = "bag_premium"},
    };
}

}
