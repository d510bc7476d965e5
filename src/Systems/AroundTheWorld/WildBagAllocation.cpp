/*
 * Keeps the player's draft of where the bag's points go, as rows of goods and points. Totals and
 * needs are read from the season model at each call, while placed points live in _rows alone. step
 * is the way in: it checks canRaise or canLower, then writes through setWildBagSendTbl, and
 * confirming blocks it until the rows are cleared.
 */
#include "src/Systems/AroundTheWorld/WildBagAllocation.h"

#include "src/Model/ReplyFields.h"

namespace ravo {

int64_t WildBagAllocation::getWildBagTotalPoint() const { return smallNumber(_model.getCurrentWildBag()["points"]); }

int64_t WildBagAllocation::getWildBagPoint() const { return std::max<int64_t>(0, getWildBagTotalPoint() - placed()); }

int64_t WildBagAllocation::getWildBagPerPoint() const {
    constexpr int64_t kSteps = 20;
    const int64_t total = getWildBagTotalPoint();
    // A twentieth of the bag, rounded down; a bag under 20 steps by its whole total, as the
    // division would give 0. A total of 50 gives 2, one of 15 gives 15.
    return total < kSteps ? total : total / kSteps;
}

bool WildBagAllocation::getWildBagFull() const {
    int64_t needed = 0;
    for (const AtwGoodsId goods : _model.allGoods()) needed += need(goods);
    return needed <= placed();
}

std::vector<AtwGoodsId> WildBagAllocation::getWildBagCommodityList(int level) const {
    std::vector<AtwGoodsId> open = _model.allGoods();
    std::erase_if(open, [&](AtwGoodsId goods) { return goods.level != level || need(goods) == 0; });
    return open;
}

bool WildBagAllocation::canRaise(AtwGoodsId goods) const {
    return !_confirmed && getWildBagPoint() > 0 && getWildBagSendTblByIndex(goods) < need(goods);
}

bool WildBagAllocation::step(AtwGoodsId goods, bool raise) {
    if (!(raise ? canRaise(goods) : canLower(goods))) return false;
    const int64_t before = getWildBagSendTblByIndex(goods);
    // A raise stops at the need and at the points left. With a step of 25 and a need of 60, raises
    // give 25, 50, 60; lowering then gives 35, 10 and -15, which removes the row.
    if (raise)
        setWildBagSendTbl(goods, std::min(need(goods), before + std::min(getWildBagPerPoint(), getWildBagPoint())));
    else
        setWildBagSendTbl(goods, before - getWildBagPerPoint());
    return true;
}

int64_t WildBagAllocation::getWildBagSendTblByIndex(AtwGoodsId goods) const {
    const auto row = std::ranges::find(_rows, goods, &Row::goods);
    return row == _rows.end() ? 0 : row->points;
}

bool WildBagAllocation::isPlusWildPointsByLevel(int level) const {
    return std::ranges::any_of(_rows, [&](const Row& row) { return row.goods.level == level; });
}

Value WildBagAllocation::getWildBagSendTbl() const {
    Value rows = Value::list();
    for (const auto& [goods, points] : _rows)
        rows.push(Value::map({{"lv", goods.level}, {"idx", goods.index}, {"exp", points}}));
    return rows;
}

void WildBagAllocation::clearWildBagSendTbl() {
    _rows.clear();
    _confirmed = false;
}

int64_t WildBagAllocation::placed() const {
    int64_t sum = 0;
    for (const Row& row : _rows) sum += row.points;
    return sum;
}

int64_t WildBagAllocation::need(AtwGoodsId goods) const {
    const Value& record = _model.getCommodityData(goods.level, goods.index);
    // A record without both numbers needs nothing, so its goods is not listed as open and can't be
    // raised.
    if (!record.has("current") || !record.has("target")) return 0;
    const AtwProgress progress = _model.getCommodityProgress(goods.level, goods.index).capped();
    return progress.target - progress.current;
}

void WildBagAllocation::setWildBagSendTbl(AtwGoodsId goods, int64_t points) {
    const auto row = std::ranges::find(_rows, goods, &Row::goods);
    // A new row isn't checked for zero: canRaise has already made sure that the first step places
    // something.
    if (row == _rows.end())
        _rows.push_back({goods, points});
    else if (points > 0)
        row->points = points;
    else
        _rows.erase(row);
}

}
