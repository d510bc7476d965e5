#pragma once

namespace ravo {

enum class Stage { BaseGame, FreeGame, BonusGame, PickGame, WheelGame };

/// A paid bet with all that it triggers.
struct SlotRound {
    Stage stageName = Stage::BaseGame;
    double totalWin = 0;
    double creditedWin = 0;  ///< of totalWin: what the player has been given
};

}
