/*
 * Declares the club events and answers for a player without a club: nothing is available, no chest
 * waits and no challenge stage can be collected. Only checkInputString gives back something of
 * substance, the name just as it came in.
 */
#pragma once
// The players' clubs.

#include "src/Absent/Absent.h"
#include "src/Event/EventGroup.h"

#include <string>
#include <string_view>

namespace ravo {

namespace EVENTNAMES {
EVENTS(CLUB, COLLECT_CHALLENGE, CHALLENGE_PROGRESS, CREATE_CLUB, JOIN_CLUB)
}

struct ClubChallenge {
    // With a target of 0, progress / target would be no number, so fraction has its own 0.
    double progress = 0, target = 0, fraction = 0;
    bool finalCollected = false;
};

class CashClubController : public Absent<CashClubController> {
public:
    virtual bool isAvailable() const { return false; }
    virtual bool canPlay() const { return false; }
    virtual bool isSelfInClub() const { return false; }
    virtual void sendCashClubGetCashClubItemInfo() {}
    virtual int getChestCount() const { return 0; }
    virtual bool isChallengeStageCollectable(int /*stage*/) const { return false; }
    virtual double getChallengeMissionOverTime() const { return 0; }  ///< seconds left
    virtual ClubChallenge someParamForAd() const { return {}; }
    /// A club's name, fit to be shown.
    virtual std::string checkInputString(std::string_view name) const { return std::string(name); }
};

}
