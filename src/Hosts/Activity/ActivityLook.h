/*
 * Holds the names from which an activity's poster is composed, and the lists of names that are
 * allowed. The reader in ActivityRows.cpp fills an ActivityLook from the `look` record of a row
 * and takes a palette, backdrop or motif only if its list here has it. A name that isn't listed
 * goes to the log, and the default stays in force.
 */
#pragma once
// What an activity's poster and plain popup are put together from. docs/activities.md describes each choice.

#include <string>
#include <string_view>

namespace ravo {

// A row whose names are all unknown still gets a gift on purple rays.
struct ActivityLook {
    // Also stands in for the translated name: ActivityConfigEntry::title falls back on it when the
    // language has none.
    std::string title;  ///< short, in English
    std::string palette = "purple";
    std::string backdrop = "rays";
    std::string motif = "gift";
    // Checked against kActivityMotifs like `motif`, but only when the row has the field, so
    // leaving it out is no fault.
    std::string accent;  ///< a second motif, small, at the foot of the first; may be empty
};

// Compared with std::string::size, which counts bytes: 24 pass, 25 are reported. A title that is
// too long is kept all the same.
inline constexpr size_t kLongestActivityTitle = 24;

inline constexpr std::string_view kActivityPalettes[] = {"red",  "orange", "gold",   "green", "teal",  "ice",
                                                         "blue", "night",  "purple", "pink",  "brown", "black"};

inline constexpr std::string_view kActivityBackdrops[] = {"rays", "stars", "bubbles", "stripes"};

// Serves `motif` and `accent` alike. The grouping has no effect, since the search compares whole
// names.
inline constexpr std::string_view kActivityMotifs[] = {
    // prizes and offers
    "coins", "emeralds", "gift", "piggy", "chest", "wheel", "trophy", "coupon", "booster", "train", "ticket",
    // play
    "slot", "sevens", "mission", "calendar", "level", "crown", "letter",
    // seasonal games
    "archer", "bingo", "blast", "pusher", "cooking", "dice", "journey", "makeover", "mow", "rocket", "tower",
    // collections
    "globe", "building", "stamp", "badge", "mansion",
    // holidays
    "pumpkin", "turkey", "tree", "heart", "clover", "egg", "fireworks", "cake", "sun",
    // of single activities
    "balloons", "aces", "eggs", "pinata", "pinball", "balls", "matrix", "gauge", "shop", "film", "flag", "ferris",
    "bingo_card", "bingo_cage", "twins", "shopping_bag", "cart", "podium", "packs", "pick", "cups", "hourglass",
    "suitcase", "megaphone", "torch", "jack", "carousel", "infinity", "conveyor", "fountain", "sprout", "safe",
    "scales", "mystery", "basket", "stairs", "magnet", "bulb", "jar", "witch", "cauldron", "ghost", "bat", "spider",
    "candy", "coffin", "snowman", "wreath", "sleigh", "sack", "rose", "love_letter", "cupcake", "party_hat", "helmet",
    "pie", "cornucopia", "top_hat", "bell", "champagne", "crystal_ball", "stocking", "candy_cane", "candles",
    "birthday_candles", "popper", "seven", "double_seven", "slot_machine", "gloves", "multiplier", "bow", "sunflower",
    "pencil", "laptop", "plug", "cash", "price_tag", "battery", "airship", "coin_globe", "plane", "backpack",
    "passport", "compass", "ship", "dynamite", "cannon", "burst", "swords", "volcano", "speech", "alarm", "laurel",
    "rosette", "pot", "horseshoe", "scissors", "emerald_jar", "friends", "bag", "shield", "winged_coin", "winged_star",
    "winged_wheel", "rising_wheel", "repeat", "repeat_gem", "repeat_plus", "coupon_helmet", "coupon_emerald",
    "coupon_pumpkin", "coupon_star", "coupon_sprout", "coupon_piggy", "coupon_bingo", "boosted_archer", "boosted_bingo",
    "boosted_blast", "boosted_pusher", "boosted_cooking", "boosted_dice", "boosted_journey", "boosted_makeover",
    "boosted_mow", "boosted_rocket", "boosted_tower", "boosted_globe", "boosted_coins"};

}
