#pragma once
// The matrix: bought spins light one cell of a grid of prizes.

#include "engine/base/Value.h"

namespace ravo {

struct PlainButton;
struct PlainPage;

class PrizeMatrix {
public:
    void load();
    void reset() { _state = {}; }

    void setZorlexMatrixData(const Value& record);  ///< turns the (kind, amount) pairs of `prize_normal` into prizes
    void setZorlexMatrixStoreData(const Value& item, bool is_normal = false);
    const Value& getZorlexMatrixData() const { return _state.record; }
    Value getZorlexMatrixStoreData(bool is_normal = false) const;  ///< the large pack stands in for the normal one
    bool isResultWaiting() const { return !_state.record["disconnect"].empty(); }

    void setZorlexMatrixAdd(int64_t spins) { _state.addedSpins = spins; }
    void checkZorlexMatrixAdd();  ///< after a purchase: opens the game once for the spins that were added

    void sendZorlexMatrixSpin();
    void sendCollectZorlexMatrix();

private:
    void onZorlexMatrixSpin(const Value& data);
    void onCollectZorlexMatrix(const Value& data);
    void fill(PlainPage& page);
    PlainButton buyButton(bool is_normal);

    struct State {
        Value record, normalPack, largePack;
        int64_t addedSpins = 0;
    } _state;
};

}
