// Activities beside Around the World: the bag offer, the wild bag's upgrade and the boost day.
// docs/protocol/slot-activities.md.

#include "server/ActivityFeature.h"
#include "server/activities/Rules.h"

namespace ravo::server {

namespace {

// Registers four independent activities around bags. The bag offer keeps its bag waiting until the
// player collects it, while money banks and the upgrade add theirs to the sale at once. The boost
// day fills a bar by spins and one free step, and grants a bag whenever the bar is full. Counts
// and waiting bags live in each activity's own state.
constexpr int kBagOfferId = 23009, kBagUpgradeId = 38004;
constexpr double kBagOfferPrice = 4.99;
constexpr int kWildBagPoints = 5000;  // as the season's own store sells them
constexpr int kBanksWithBags = 3;
constexpr int kBoostDayTarget = 30, kBoostDayFreeStep = 5, kBoostDayLeastBet = 1000;

Value premiumBag() { return Value::map({{"atw", Value::list({0, 0, 0, 0, 1})}}); }
Value wildBag(int points) { return Value::map({{"wild_bag", Value::list({points})}}); }

Value bagOfferInfo(ActivityPlay& play) {
    // The item shows the pack's coins and the bag side by side, but they arrive by two ways: the
    // coins with the sale, the bag through collect_choose_one.
    const Value item = offerRecord(play.request, kBagOfferId, kBagOfferPrice)
                           .set("credits", packCoins(play.request, kBagOfferPrice))
                           .set("choose_one_prize", wildBag(kWildBagPoints));
    Value info = Value::map({{"item_list", Value::list({item})}});
    // A bag bought but not yet collected is sent with each store_info, so a client that lost the
    // purchase reply can still offer it.
    if (const Value waiting = WaitingResult(play.state).shown())
        info.set("prize_disconnection", Value::list({waiting}));
    return info;
}

void addBagOffer(Commands& commands) {
    ActivityFeature offer(commands, {"atw_wild_bag_game", "atw_wild_promotion"});
    offer.addBlock("choose_one_info", {"store_info"}, bagOfferInfo);
    // Sets only the type and the coins. The bag is left out here, since the purchase handler below
    // puts it aside and adding it to the sale too would pay it twice.
    offer.sell(kBagOfferId, [](ActivityPlay& play, Sale& sale) {
        sale.type = "activity";
        sale.coins = packCoins(play.request, sale.price);
    });
    offer.onPurchase([](ActivityPlay& play, Sale& sale, Value&) {
        // Other offers also reach this handler, so the id decides whether a bag is put aside.
        if (sale.offer == kBagOfferId) WaitingResult(play.state).put(wildBag(kWildBagPoints));
    });
    offer.addAnyTime("collect_choose_one",
                     [](ActivityPlay& play) { return WaitingResult(play.state).collect(play.request); });
}

/// The first money banks of a run also bring bags.
void addBagBlast(Commands& commands) {
    ActivityFeature blast(commands, {"atw_bag_blast"});
    blast.onPurchase([](ActivityPlay& play, Sale& sale, Value&) {
        const int64_t bought = play.state["banks"].asInt();
        // Only sales of type piggy count, and only until three are stored: the third bank still
        // brings a bag, the fourth does not. Other purchases leave the count as it is.
        if (sale.type != "piggy" || bought >= kBanksWithBags) return;
        play.state.set("banks", bought + 1);
        sale.addBonus(premiumBag());
    });
    blast.addBlock("bank_discount_status", {"login", "keepalive", "collect_store"}, [](ActivityPlay& play) {
        return Value::map({{"max_count", kBanksWithBags}, {"collect_count", play.state["banks"].asInt()}});
    });
}

// Twice the usual 5,000 points, so 10,000. This is the bare list, unlike wildBag, and the callers
// set it under the key wild_bag themselves.
Value upgradedWildBag() { return Value::list({2 * kWildBagPoints}); }

void addBagUpgrade(Commands& commands) {
    // Being constexpr and passed by value, it can be used in the lambdas below without a capture.
    constexpr double kPrice = 4.99;
    ActivityFeature upgrade(commands, {"wild_bag_upgrade"});
    upgrade.addBlock("wild_bag_upgrade", {"login", "keepalive", "collect_store"}, [](ActivityPlay&) {
        return Value::map({{"usual_points", kWildBagPoints}});
    });
    upgrade.addBlock("wild_bag_upgrade_item", {"store_info"}, [](ActivityPlay& play) {
        return offerRecord(play.request, kBagUpgradeId, kPrice)
            .set("wild_bag", upgradedWildBag())
            .set("coins", packCoins(play.request, kPrice));
    });
    upgrade.sell(kBagUpgradeId, [](ActivityPlay& play, Sale& sale) {
        sale.type = "activity";
        sale.coins = packCoins(play.request, sale.price);
        // The same list as in the store's item, given with the sale itself, so nothing has to wait
        // or be collected.
        sale.addBonus(Value::map({{"wild_bag", upgradedWildBag()}}));
    });
}

/// Adds the steps; a full bar pays and begins anew.
Value advanceBoostDay(ActivityPlay& play, int steps) {
    const int64_t progress = play.state["progress"].asInt() + steps;
    // What goes beyond the target is kept: 27 and a free step of 5 make 32, which pays one bag and
    // stores 2. The callers add at most 5, so one call cannot fill the bar twice.
    play.state.set("progress", progress % kBoostDayTarget);
    Value record = Value::map({{"progress", play.state["progress"]},
                               {"target", kBoostDayTarget},
                               {"free_progress_flag", play.state["free_taken"].asInt()},
                               {"valid_min_bet", kBoostDayLeastBet},
                               {"activity_min_bet", kBoostDayLeastBet},
                               {"prize", premiumBag()}});
    // Tests the sum before the remainder was taken, since the stored progress is always below 30.
    // For the same reason a call with 0 steps only reports and never pays.
    if (progress >= kBoostDayTarget) record.set("collected_reward", play.request.grant(premiumBag()));
    return record;
}

void addBoostDay(Commands& commands) {
    ActivityFeature day(commands, {"atw_boost_day"});
    day.addBlock("atw_boost_day", {"login", "keepalive", "enter_theme"},
                 [](ActivityPlay& play) { return advanceBoostDay(play, 0); });
    day.onPaidSpin([](ActivityPlay& play, const Spin& spin, Value& result) {
        // A bet below 1,000 neither moves the bar nor adds the block to the result.
        if (spin.bet >= kBoostDayLeastBet) result.set("atw_boost_day", advanceBoostDay(play, 1));
    });
    day.add("update_atw_boost_day", [](ActivityPlay& play) {
        if (play.state.has("free_taken")) return play.request.refuse("the free step is taken");
        // Marked before the bar moves, so the record built next already carries the flag and a
        // second request is refused.
        play.state.set("free_taken", 1);
        return Value::map({{"atw_boost_day", advanceBoostDay(play, kBoostDayFreeStep)}});
    });
}

}

void loadWildBagOffer(Commands& commands) {
    addBagOffer(commands);
    addBagBlast(commands);
    addBagUpgrade(commands);
    addBoostDay(commands);
}

}
