#pragma once
// When no step of a result is left: free games are collected, everybody is told, and the next automatic spin begins.

#include "engine/base/Once.h"
#include "src/Hosts/Theme/SlotPart.h"

namespace ravo {

class SlotSpinEnd : public SlotPart {
public:
    using SlotPart::SlotPart;

    void finshSpin();
    void setSpinEndCallback(Once<> call) { _callback = std::move(call); }  ///< at the end of the next spin
    void dealStateWithFinishSpinCopy(bool isCollectFreeSpin);              ///< for a slot that ends its spins itself

private:
    void spin_end();
    bool lacksCoins() const;  ///< for the next spin
    void offerCoins();
    void freeGamesCollected();
    void releaseLobby();
    void dealStateWithFinishSpin(bool isCollectFreeSpin);

    Once<> _callback;
};

}
