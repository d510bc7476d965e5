#pragma once
// What an activity's poster and plain popup are put together from. docs/activities.md describes each choice.

#include <string>
#include <string_view>

namespace ravo {

struct ActivityLook {
    std::string title;  ///< short, in English
    std::string palette = "purple";
    std::string backdrop = "rays";
    std::string motif = "gift";
};

inline constexpr size_t kLongestActivityTitle = 24;

inline constexpr std::string_view kActivityPalettes[] = {"red",  "orange", "gold",   "green", "teal",  "ice",
                                                         "blue", "night",  "purple", "pink",  "brown", "black"};

inline constexpr std::string_view kActivityBackdrops[] = {"rays", "stars", "bubbles", "stripes"};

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
    "pumpkin", "turkey", "tree", "heart", "clover", "egg", "fireworks", "cake", "sun"};

}
