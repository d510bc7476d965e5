/*
 * Answers as if no cash tournament were running or about to start: questions get false or 0, and
 * requests do nothing.
 */
#pragma once
// The cash tournament.

#include "src/Absent/Absent.h"

namespace ravo {

class TournCashController : public Absent<TournCashController> {
public:
    virtual bool isInTournCashTheme() const { return false; }
    virtual bool isNextGameEnroll() const { return false; }
    virtual double getNextGameEnrollLeftTimeByLobbyType() const { return 0; }  ///< seconds until that game starts
    virtual void enterLobby() {}
    virtual void showPromotionPop() {}
};

}
