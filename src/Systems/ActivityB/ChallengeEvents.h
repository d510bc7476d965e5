#pragma once

#include "src/Event/EventGroup.h"
#include "src/Event/EventNames.h"

namespace ravo::EVENTNAMES {
EVENTS(ACTIVITY_B, HIDE_B_SYSTEM_TYPE, LOAD_CTL_FINISH, UPDATE_ROUND)
EVENTS(ACTIVITY_B, DOWNLOAD_FAILED)  // {name}: the game's download was given up, and may be started again
EVENTS(ACTIVITY_B, SMOKING_HOT)      // the player has won a visit to that slot
EVENTS(ACTIVITY_B, TOWER_TREASURE)   // the record of the tower's treasure hunt
EVENTS(ACTIVITY_B, UPDATE_GAME)      // {bTag}: tokens, progress, boosters or dash of a running game have changed
EVENTS(B_STORE, REFRESH_DATA)
}
