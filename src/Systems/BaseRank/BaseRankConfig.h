#pragma once
// What the popups of received items show: the tables, and where their art lies.

#include <span>
#include <string>
#include <string_view>

namespace ravo::BaseRankConfig {

struct ItemEntry {
    std::string_view name;  ///< the item's field in a prize
    std::string_view icon;  ///< of the large icon, without folder and extension
    int bg_type = 1;        ///< the glow, 1 to 3
    std::string_view label1_key;
    std::string_view label2_key;  ///< left out: the note about the inbox
    int up_exp = 0;               ///< the factor of an experience booster
    float scale = 1;
};

std::span<const ItemEntry> common_reward_info();
std::span<const ItemEntry> common_reward_jdt_info();  ///< items that fill a level bar
const ItemEntry* findEntry(std::span<const ItemEntry> table, std::string_view name);

/// The large icon, in the player's language where there is one.
std::string getLanguageImg(std::string_view icon);

struct LevelArt {
    std::string file;  ///< empty when the level has none
    float scale = 1;
};
LevelArt getCurLevelImg(int vipLevel);
LevelArt getCurLevelTile(int vipLevel);
double getCurLevelTolteNum(int vipLevel);  ///< the points that the next level needs

}
