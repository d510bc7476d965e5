#pragma once
// What the player left unfinished in a slot goes on when he comes back: one thing at a time, in a fixed order, each
// handing back when it is done.

#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "src/Hosts/Theme/SlotPart.h"

namespace ravo {

class SlotResume : public SlotPart {
public:
    using SlotPart::SlotPart;

    void begin(const Value& reply);              ///< of "enter_theme": what waits
    void dealEnterProcessAndEnterTheme();        ///< goes on with the next thing; with none left the slot is free
    void playFreeGames(const Value& free_game);  ///< as if they had waited
    bool hasFeature() const;                     ///< what waits may win something
    void open_old_bonus_game(const Value& bonusData, Once<> next);

private:
    void dealFreeGameData(const Value& free_game);
    void dealBonusGameData(Value bonus_game);
    void dealFreePickGameData(Value free_pick_game, const Value& free_game);
    void dealCompensateData(const Value& bet_reward);
    void dealCompensateCoins();
    void dealFirstFreeSpinData(const Value& record);
    void dealFreeSpinData();
    void dealFreeCollectData();
    void endResumedGame();

    Value _left;  ///< a key that is there waits for its turn
    Value _had;   ///< all that waited, until a compensation has paid for it
};

}
