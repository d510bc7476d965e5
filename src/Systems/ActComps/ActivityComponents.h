#pragma once
// The components by their keys, for the tables that call their hooks. Each function stands in its component's file, so
// a table includes none of them.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

namespace components {

Getter ACommon, ATW, BC, BYD, Badge, BlastDeluxe, BlindBox, CActivityInB, CBO, Club, Coupon, EndlessDeal, EndlessTrain,
    Festival, FiveThree, GameMaster, HourPromotion, Independence, Lounge, LuckyWinner, LupSpeed, MB, MiniGame,
    MissionPass, Operation, RC, RepeatWin, Resident, Spooky, Stamp, Theme, UserGuide, Video, WelcomeBack, Win,
    VersionFestival, Halloween, ThanksGiving, Birthday, LaborDay, Christmas;

/// In the order in which they are loaded and reset.
inline constexpr Getter* kAll[] = {ACommon,      ATW,          BC,        BYD,         Badge,         BlastDeluxe,
                                   BlindBox,     CActivityInB, CBO,       Club,        Coupon,        EndlessDeal,
                                   EndlessTrain, Festival,     FiveThree, GameMaster,  HourPromotion, Independence,
                                   Lounge,       LuckyWinner,  LupSpeed,  MB,          MiniGame,      MissionPass,
                                   Operation,    RC,           RepeatWin, Resident,    Spooky,        Stamp,
                                   Theme,        UserGuide,    Video,     WelcomeBack, Win,           VersionFestival,
                                   Halloween,    ThanksGiving, Birthday,  LaborDay,    Christmas};

}

}
