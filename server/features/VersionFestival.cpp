// Independence day's pinata, and the offer of which the player may buy one item.

#include "server/features/catalogue/Packs.h"
#include "server/features/holidays/Holidays.h"

namespace ravo::server {

namespace {
namespace version_festival {

// Counts paid spins towards a prize at 50 points and sells three chip packs under one offer. The
// track is rebuilt over play.state at each call, so spins, status and collecting all work on the
// points stored there. The offer keeps its own count of purchases in its activity's state.
constexpr int64_t kPinataSpins = 50;
constexpr int kPickOneOffer = 60033;
constexpr double kPickOnePrices[] = {2.99, 9.99, 19.99};

Track pinata(ActivityPlay& play) { return Track(play.state, {{kPinataSpins, holidays::worth(play, 1)}}); }

Value pinataStatus(ActivityPlay& play) {
    // The track has a single step, so index 0 is the right one for the prize, for its collected
    // mark and for the collect command.
    const Track hits = pinata(play);
    return Value::map({{"progress", hits.points()},
                       {"target", kPinataSpins},
                       {"prize", holidays::prizes(hits)[0]},
                       {"collect_bonus", holidays::collected(hits)[0]}});
}

Value pickOneItems(ActivityPlay& play) {
    Value items = Value::list();
    // The list's size is read before the push, so the packs are numbered 0, 1 and 2 in the order
    // of the prices.
    for (const double price : kPickOnePrices)
        items.push(
            holidays::offer(play, kPickOneOffer, price, static_cast<int>(items.size())).set("chips", chipsFor(price)));
    return Value::map({{"item_list", items}});
}

void pickOneDeluxe(ActivityPlay& play, Sale& sale, Value&) {
    play.state.set("bought", play.state["bought"].asInt() + 1);
    // The chips come from the price of this sale through the same chipsFor that filled the store's
    // list, so shown and paid amounts follow one rule.
    sale.addBonus(Value::map({{"chips", chipsFor(sale.price)}}));
}

}
}

void loadVersionFestival(Commands& commands) {
    using namespace version_festival;
    ActivityFeature collection(commands, {"independence_day_collection"});
    collection.onPaidSpin([](ActivityPlay& play, const Spin&, Value&) { pinata(play).add(1); });
    collection.addBlock("independence_game", {"login", "keepalive", "status_sync"}, pinataStatus);
    collection.owes(pinata);
    collection.add("collect_independence_bonus", [](ActivityPlay& play) {
        const Value prize = pinata(play).collect(play.request, 0);
        // Without a prize the result of collect goes back as it is, and prize_info is left out.
        return prize ? Value::map({{"prize_info", prize}}) : prize;
    });

    ActivityFeature offer(commands, {"pick_one_promotion"});
    offer.addBlock("pick_one_deluxe", {"store_info"}, pickOneItems);
    offer.addBlock("pick_one_deluxe", {"login", "keepalive", "collect_store"}, [](ActivityPlay& play) {
        return Value::map({{"purchase_count", play.state["bought"].asInt()}});
    });
    packs::sell(offer, kPickOneOffer, pickOneDeluxe, "pick_one_deluxe");
}

}
