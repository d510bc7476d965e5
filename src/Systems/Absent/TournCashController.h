/*
 * Answers that no cash tournament theme is open, and lets the two lobby calls pass without effect.
 */
#pragma once
// The cash tournament.

#include "src/Systems/Absent/Absent.h"

namespace ravo {

class TournCashController : public Absent<TournCashController> {
public:
    virtual bool isInTournCashTheme() const { return false; }
    virtual void enterLobby() {}
    virtual void showPromotionPop() {}
};

}
