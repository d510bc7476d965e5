#pragma once
// How a feature sets up its league: the prizes, and the look of rows and gifts. Every field may be left out.

#include "engine/base/Geometry.h"
#include "engine/base/Value.h"

#include <array>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace ravo {

class Node;

struct NodeStyle {
    std::optional<float> posX, posY;
    std::optional<float> scaleX;  ///< both ways
    std::string texture;          ///< an image file
    std::string sprite;           ///< a frame of a loaded sheet
};
using NodeStyles = std::map<std::string, NodeStyle, std::less<>>;  ///< by the node's name

/// Applies the styles to the parent's children of those names, and stretches its divider "split_sp" across the row.
void restyleNodes(Node& parent, const NodeStyles& styles);
void applyStyle(Node* node, const NodeStyle& style);
/// Shows the medal "rank_sp_<rank>" for the first three ranks, and from the fourth the text in "rank_label".
void showRank(Node& parent, int rank, const std::string& text);

struct RewardItemConfig {
    std::string csb = "base_rank/csbs/base_rank_reward_item.csb";
    NodeStyles nodes;            ///< of the tooltip; the sprite of "bg_big" is its frame when it opens downward
    std::string bg_big_reverse;  ///< its frame when it opens upward; left out: the other one, flipped
    Vec2 bg_big_pos_up{-110.5f, -130}, bg_big_pos_down{-110.5f, -130};
    Vec2 prize_node_pos_up{0, 271}, prize_node_pos_down{0, 0};
    std::optional<Vec2> coin_label_pos_up, coin_label_pos_down;
    bool need_btn_mask = false;
    int coin_type = 0;  ///< 1: the backgrounds stay as the layout has them
    struct {
        std::string fnt_name;
        std::optional<float> scale;
    } coins_label;  ///< of a BSystemRankRewardItem
};

struct LeaderboardItemConfig {
    /// What differs between the player's own row and the others.
    struct Look {
        std::optional<Color> fnt_color;
        std::string exp_bg_sp;  ///< the frame behind the score. Other rows without one take the player's
        bool exp_bg_sp_invisible = false;
        std::optional<float> exp_bg_sp_posx;
        std::string bg_node;  ///< the row's background, which needs `pos`
        std::optional<Vec2> pos;
        std::optional<float> gift_pos_y;
    };
    std::string csb = "base_rank/csbs/base_rank_leaderboard_item.csb";
    NodeStyles nodes;
    std::array<std::string, 3> rank_sp_img;  ///< the frames of the medals
    Look self, other;
    std::string exp_bg_sp_byd;  ///< in place of other.exp_bg_sp from the city's tenth season on
    float fnt_max_width = 190;
    std::optional<float> exp_sp_pos_x, exp_label_pos_x, exp_label_pos_y;
    bool hide_split = false;
    std::optional<float> gift_self_pos_x;  ///< of every row
    bool is_b_rank = false;                ///< the gift is a BSystemRankRewardItem
};

/// The ranks that share a prize; they count from 1, and both ends belong to it.
struct RewardBand {
    int min = 0, max = 0;
    Value prize;  ///< what comes with the coins
};

struct RankConfig {
    /// By league level. A band's place in its list, from 1, is its reward level.
    std::map<int, std::vector<RewardBand>> rank_reward;
    RewardItemConfig reward_item;
    LeaderboardItemConfig leaderboard_item, leaderboard_self;
    Value prize;  ///< for showRankPrizeDialog
};

}
