#pragma once
// Pinball madness and its variant, multi madness: a purchase drops balls onto a board of prizes.

#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <string>

namespace ravo {

struct PlainPage;

class PinballMadness {
public:
    void load();
    void reset() { _state = {}; }

    void setPinballMadnessData(const Value& record);
    void setPinballMadnessPurchaseData(const Value& store_item);
    void setPinballMadnessCollectStoreData(const Value& prize);  ///< a game that was bought
    void showGame(Once<> closed = {}) const;                     ///< in the variant that can play, if any

    const Value& getPinballMadnessRewardBoard() const { return _state.board; }
    const Value& getPinballMadnessSpecialReward() const { return _state.bigPrizePositions; }
    std::string getPinballMadnessRewardType() const { return _state.season.asText("stamp"); }  ///< or "byd", "atw"
    Value getPinballMadnessRewardShow() const;
    const Value& getPinballMadnessPurchaseData() const { return _state.saleList; }
    bool isPinballMadnessFirstPay() const { return _state.saleList[0].has("original_price"); }
    bool isPinballMadnessDisconnect() const { return _state.isDisconnect; }

    // The game that was bought.
    Value getPinballMadnessRewardList() const;
    Value getPinballMadnessRewardIndex() const;
    Value getMultiMadnessPrizeData() const;
    Value getMultiMadnessRewardList() const;  ///< the balls in each pocket
    int64_t getMultiMadnessRewardNum() const;

    void sendCollectPinballMadness();

private:
    void setPinballMadness();  ///< the lobby is to resume the game
    void onCollectPinballMadness(const Value& data);
    void fillBoard(PlainPage& page) const;
    void fillPockets(PlainPage& page) const;
    void fillButtons(PlainPage& page);

    struct State {
        Value board, bigPrizePositions, season, bigPrize, multiPrizes, saleList;
        Value rewardList, indexList, pickedList;
        bool isDisconnect = false;
        bool isGameWaiting = false;  // bought, and not collected yet
    } _state;
};

}
