/*
 * Answers that no tournament theme is being played, whatever slot is open.
 */
#pragma once
// The mansion tournament.

#include "src/Absent/Absent.h"

namespace ravo {

class MansionTournamentController : public Absent<MansionTournamentController> {
public:
    virtual bool isInMansionTournamentTheme() const { return false; }
};

}
