#pragma once
// The tags of the seasonal challenge games. They name packages and folders too.

#include <string_view>

namespace ravo {

namespace ACTIVITY_B {
inline constexpr std::string_view ARCHER = "archer_hero";
inline constexpr std::string_view BINGO = "bingo";
inline constexpr std::string_view BLAST = "blast";
inline constexpr std::string_view COIN_MANIA = "coin_mania";
inline constexpr std::string_view COOKING = "cooking_zorlex";
inline constexpr std::string_view GOF = "game_of_fortune";
inline constexpr std::string_view JOURNEY = "journey";
inline constexpr std::string_view MAKEOVER = "makeover";
inline constexpr std::string_view MOW = "mow";
inline constexpr std::string_view ROCKET = "rocket";
inline constexpr std::string_view TOWER = "tower";
}

namespace ACTIVITY_B_SYS {
inline constexpr std::string_view STORE = "b_store";  ///< the package of the seasonal store
}

}
