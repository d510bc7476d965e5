/*
 * Leads a player through a chain of offers: `position` reads the stored step, `product` describes
 * what is sold there, `sell` marks it as bought and `advance` moves on.
 */
#include "server/features/deals/Deals.h"

#include <algorithm>

namespace ravo::server::deals {

Value prizeWorth(Request& request, double dollars, int64_t chips) {
    Value prize = Value::map();
    if (dollars > 0) prize.set("coins", coinsFor(request, dollars));
    if (chips > 0) prize.set("chips", chips);
    return prize;
}

int Chain::position() const { return static_cast<int>(std::clamp<int64_t>(_play.state["step"].asInt(), 0, size())); }

Value Chain::product(int place) const {
    const double price = step(place).price;
    if (price == 0) return {};
    return offerRecord(_play.request, _offer, price, place)
        .set("coins", packCoins(_play.request, price))
        .set("step", place + 1);
}

void Chain::sell(Sale& sale) {
    sale.type = "activity";
    sale.coins = packCoins(_play.request, sale.price);
    // A sale of another step's item leaves the mark alone.
    if (position() < size() && product(position())["item_id"] == sale.item) _play.state.set("bought", true);
}

int Chain::advance() {
    const int place = position();
    _play.state.set("step", place + 1);
    // The mark belongs to the step just left; kept, it would count for the next.
    _play.state.erase("bought");
    return place;
}

}
