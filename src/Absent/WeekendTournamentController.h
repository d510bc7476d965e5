/*
 * Answers the questions about the tournament with false and ignores requests for its dialog. A
 * callback given to listenEvent is neither kept nor called, so no caller may depend on it, and
 * cancelEvent has nothing to remove.
 */
#pragma once
// The weekend tournament.

#include "engine/base/Value.h"
#include "src/Absent/Absent.h"

#include <functional>
#include <string_view>

namespace ravo {

class WeekendTournamentController : public Absent<WeekendTournamentController> {
public:
    virtual bool canShowDisplay() const { return false; }
    virtual bool canShowInTheme() const { return false; }
    virtual bool isQualifyingCompetitions() const { return false; }
    virtual bool isPlayerInTournament() const { return false; }
    virtual void showWeekendTournamentDialog(const Value& /*options*/ = {}) {}  ///< options: {from}
    virtual void listenEvent(std::string_view /*name*/, std::string_view /*tag*/, std::function<void()> /*call*/,
                             Owner /*owner*/ = {}) {}
    virtual void cancelEvent(std::string_view /*tag*/) {}
};

}
