#pragma once
// The kinds of lucky-star tasks: their texts, and the way to where they are done.

#include "src/UI/UIComponent/LanguageLabel.h"

#include <functional>
#include <span>

namespace ravo {

enum class LuckyStarMission {
    Spin = 1,
    BigWin,
    Razodod,
    DailyMission,
    Tokens,
    BetCoins,
    DailySlot,
    Genie,
    WinCoins,
    FreeGame,
    Chips,
    PassLevel,
};

/// `type` is the server's, from 0. An unknown one reads as Spin.
LuckyStarMission getLuckyStarMissionType(int type);

/// The description in one or two lines; a language may need fewer than were asked for.
std::vector<LanguageText> getTaskDescriptionList(LuckyStarMission kind, double target, int lines);
std::string getTaskProgressText(LuckyStarMission kind, double current, double target);
/// Colours the target's number in the labels that show a description; all other letters turn white.
void highLightCurrenLetter(std::span<Label* const> lines, LuckyStarMission kind, double target);

/// Opens the screen on which the task is done. Empty for one that is done in any slot.
std::function<void()> getTaskGoFunc(LuckyStarMission kind);
/// Leads to that screen, else from the lobby into a slot.
void goToLuckyStarTask(LuckyStarMission kind);

}
