#pragma once
// The tables of the ready motions.

#include <initializer_list>

namespace ravo::anim {

struct AnimStep {
    float duration;
    float value;  ///< a scale, or by how many degrees it turns
};
using AnimConfig = std::initializer_list<AnimStep>;

inline constexpr AnimConfig AnimJumpConfig1 = {{0.15f, 1.25f}, {0.1f, 0.9f}, {0.1f, 1.05f}, {0.08f, 1}};
inline constexpr AnimConfig AnimPopConfig1 = {{0.2f, 1.1f}, {0.1f, 0.92f}, {0.1f, 1}};
inline constexpr AnimConfig AnimPopConfigQuick1 = {{0.1f, 1.1f}, {0.06f, 1}};
inline constexpr AnimConfig AnimBreakingDownConfig1 = {{0, 2.5f}, {0.15f, 0.9f}, {0.1f, 1}};
inline constexpr AnimConfig AnimShakingConfig1 = {{0.05f, 8}, {0.1f, -16}, {0.1f, 16}, {0.05f, -8}};

}
