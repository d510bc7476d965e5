#pragma once
// What the slots keep on this device from run to run: games that the player has not finished, and when he was greeted.

#include "engine/App.h"
#include "src/Model/JsonStore.h"

namespace ravo {

class SlotRecords : public Single<SlotRecords> {
public:
    // A game of the player who is logged in. None ends it.
    void saveBonus(int themeId, const Value& game);
    Value getBonus(int themeId) const;
    void savePick(int themeId, const Value& game);
    Value getPick(int themeId) const;

    JsonStore store{"spinindex.db"};
};

inline SlotRecords& slotRecords() { return SlotRecords::getInstance(); }

}
