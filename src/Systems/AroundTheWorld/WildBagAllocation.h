#pragma once
// How the player spreads the first wild bag's points over the goods, until he confirms or quits. The points left are
// always the bag's total minus what is placed.

#include "src/Systems/AroundTheWorld/SeasonModel.h"

namespace ravo {

class WildBagAllocation {
public:
    explicit WildBagAllocation(const SeasonModel& model) : _model(model) {}

    int64_t getWildBagTotalPoint() const;
    int64_t getWildBagPoint() const;  ///< left to place
    bool fitsWildBag() const { return placed() <= getWildBagTotalPoint(); }
    int64_t getWildBagPerPoint() const;  ///< the step of one tap
    bool getWildBagFull() const;         ///< what is placed completes all goods
    bool canConfirm() const { return !_confirmed && (getWildBagPoint() == 0 || getWildBagFull()); }

    // The goods that still take points, by the server's progress.
    std::vector<AtwGoodsId> getWildBagCommodityList(int level) const;
    static constexpr int getWildBagMinLevel() { return 1; }
    int getWildBagMaxLevel() const { return _model.getLevelCount(); }

    // Placing. Views step through the controller, which tells the others.
    bool canRaise(AtwGoodsId goods) const;
    bool canLower(AtwGoodsId goods) const { return !_confirmed && getWildBagSendTblByIndex(goods) > 0; }
    bool step(AtwGoodsId goods, bool raise);  ///< false: nothing changed
    int64_t getWildBagSendTblByIndex(AtwGoodsId goods) const;
    bool isPlusWildPointsByLevel(int level) const;
    Value getWildBagSendTbl() const;  ///< [{lv, idx, exp}], in the order of their first step

    void confirm() { _confirmed = true; }  ///< no more steps until clear()
    bool isConfirmed() const { return _confirmed; }
    void clearWildBagSendTbl();  ///< the points go back into the bag

private:
    struct Row {
        AtwGoodsId goods;
        int64_t points;
    };
    int64_t placed() const;
    int64_t need(AtwGoodsId goods) const;
    void setWildBagSendTbl(AtwGoodsId goods, int64_t points);

    const SeasonModel& _model;
    std::vector<Row> _rows;
    bool _confirmed = false;
};

}
