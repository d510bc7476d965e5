#pragma once
// What the slots keep on this device from run to run: games that the player has not finished, and when he was greeted.

#include "engine/App.h"
#include "src/Model/JsonStore.h"

namespace ravo {

class SlotRecords : public Single<SlotRecords> {
public:
    // A bonus game of the player who is logged in. None ends it.
    void saveBonus(int themeId, const Value& game);
    Value getBonus(int themeId) const;
    static std::string gameKey(std::string_view kind, int themeId);

    JsonStore store{"spinindex.db"};
};

inline SlotRecords& slotRecords() { return SlotRecords::getInstance(); }

}
