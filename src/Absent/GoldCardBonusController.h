#pragma once
// The gold-card bonus game of the coin booster offer.

#include "engine/base/Value.h"
#include "src/Absent/Absent.h"

namespace ravo {

class GoldCardBonusController : public Absent<GoldCardBonusController> {
public:
    virtual bool canPlay() const { return false; }
    virtual void setGameData(const Value& /*status*/) {}
    virtual void storeAtwCboData(const Value& /*status*/) {}
    virtual void cleartLocalData() {}
    virtual void showGameDialogCheckCanPlay() {}
};

}
