#pragma once
// The components by their keys, for the tables that call their hooks. Each function stands in its component's file, so
// a table includes none of them.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo::components {

// In the order in which they are loaded and reset.
#define ACTIVITY_COMPONENTS                                                                                          \
    ACommon, ATW, BC, BYD, Badge, BlastDeluxe, BlindBox, CActivityInB, CBO, Club, Coupon, EndlessDeal, EndlessTrain, \
        Festival, FiveThree, GameMaster, HourPromotion, Independence, Lounge, LuckyWinner, LupSpeed, MB, MiniGame,   \
        MissionPass, Operation, RC, RepeatWin, Resident, Spooky, Stamp, Theme, UserGuide, Video, WelcomeBack, Win,   \
        VersionFestival, Halloween, ThanksGiving, Birthday, LaborDay, Christmas

Getter ACTIVITY_COMPONENTS;
inline constexpr Getter* kAll[] = {ACTIVITY_COMPONENTS};

}
