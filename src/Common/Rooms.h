#pragma once
// A slot game is played in several rooms. Its normal room has the game's own id, below 500; each other room adds a
// multiple of 500, the high-limit room of the lounge one.

namespace ravo {

constexpr int kRoomStep = 500;

constexpr int getNormalThemeId(int themeId) { return themeId % kRoomStep; }
constexpr int getLoungeThemeId(int themeId) { return getNormalThemeId(themeId) + kRoomStep; }
constexpr bool isNormalThemeId(int themeId) { return themeId > 0 && themeId < kRoomStep; }
constexpr bool isBaseThemeId(int themeId) { return isNormalThemeId(themeId); }

}
