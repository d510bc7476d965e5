// Bundles and offers with a choice. docs/protocol/catalogue.md.

#include "server/GameServer.h"
#include "server/features/catalogue/Packs.h"

#include <algorithm>
#include <cmath>

namespace ravo::server {

namespace {

/// What a player may pick beside a pack of that price.
Value pickableExtras(ActivityPlay& play, double price) {
    // Picks are stored and sent as places in this list, so its order and its length of three
    // matter to the picks already saved. A price of 4.99 rounds to 5 and gives 9,000 for
    // double_xp; 1.99 gives 3,600.
    return Value::list({packs::chips(chipsFor(price) / 2), Value::map({{"double_xp", 1800 * std::llround(price)}}),
                        packs::coins(play, price)});
}

/// That many different places among the extras.
bool isPickList(const Value& picks, size_t count, size_t options) {
    // Comparing the pick with its own whole number turns away fractions and other kinds of values.
    // The count of 1 turns away repeats: of three options [0, 2] passes, while [1, 1] and [3, 0]
    // do not.
    const auto isOption = [&](const Value& pick) {
        return pick == pick.asInt() && pick.asInt() >= 0 && pick.asInt() < static_cast<int64_t>(options) &&
               std::ranges::count(picks.items(), pick) == 1;
    };
    return picks.isList() && picks.size() == count && std::ranges::all_of(picks.items(), isOption);
}

/// What he has picked beside the pack. An order of an older client lacks its picks: those that were sent last count,
/// and without any the first extras.
Value pickedExtras(ActivityPlay& play, const Sale& sale, size_t count, const Value& lastPicks) {
    // The picks of the order are taken whole or not at all; a list that fails the check gives way
    // to lastPicks.
    const Value extras = pickableExtras(play, sale.price);
    const Value& picks = isPickList(sale.picks, count, extras.size()) ? sale.picks : lastPicks;
    Value picked = Value::list();
    // A place that lastPicks lacks falls back to its own number, so with no picks and a count of 2
    // he gets extras 0 and 1.
    for (size_t i = 0; i < count; ++i) picked.push(extras[picks[i].asInt(static_cast<int64_t>(i))]);
    return packs::sum(picked);
}

}

// ---- Level-up bundles, one for every fifth level. State: {bundles: {<level>: bundle}, today_ts} ----

namespace levelBundle {
namespace {

// kDay is in seconds. kValue is shown to the client as the value of the bundle and also multiplies
// its coins, so what is shown and what is paid change together.
constexpr int kOffer = 24004, kLevelStep = 5, kValue = 3, kDay = 86400, kDaysOnSale = 3;
constexpr double kPrice = 4.99;

Value record(ActivityPlay& play) {
    if (play.state["bundles"].empty()) return {};
    Value bundles = play.state["bundles"];
    // The points are worked out for each reply and put in the list that is sent; the bundles that
    // unlock stores do not have them.
    for (const auto& [level, bundle] : play.state["bundles"].fields())
        bundles.edit(level).set("vip_point", vipPointsFor(play.request, kPrice));
    return Value::map({{"bundle_list", bundles}, {"today_ts", play.state["today_ts"]}});
}

void unlock(ActivityPlay& play, const Spin& spin, Value& result) {
    const GameServer& server = play.request.server;
    const int level = server.tables().levelAt(play.request.player()["experience"].asNumber());
    // The remainder tells how many levels ago the last fifth level was. Level 11 after a gain of 2
    // has remainder 1, so level 10 was passed just now; level 12 after a gain of 2 has remainder 2
    // and came from 10 itself. A spin without a gain stops here too, and so do levels below 5,
    // whose bundle would be that of level 0.
    if (level % kLevelStep >= spin.levelsGained || level < kLevelStep) return;
    // A gain that passes several fifth levels unlocks the highest: from 4 to 11 it is the bundle
    // of level 10.
    const int reached = level - level % kLevelStep;
    play.state.edit("bundles").set(std::to_string(reached), Value::map({{"item_id", offerItem(kOffer, kPrice)},
                                                                        {"level", reached},
                                                                        {"end_time", play.endAfter(kDaysOnSale * kDay)},
                                                                        {"value", kValue}}));
    play.state.set("today_ts", server.today() + kDay - 1);
    result.set("level_up_bundle", Value::map({{"level_up_bundle", record(play)}}));
}

/// It is the highest that was on sale when he chose to buy.
void sell(ActivityPlay& play, Sale& sale) {
    int64_t level = 0;
    for (const Value& bundle : play.state["bundles"].items())
        if (!bundle.has("purchaseFlag") && bundle["end_time"].asNumber() >= std::floor(sale.time))
            level = std::max(level, bundle["level"].asInt());
    // With no bundle on sale the Sale is left as it came, and no flag is set.
    if (level == 0) return;
    play.state.edit("bundles").edit(std::to_string(level)).set("purchaseFlag", 1);
    sale.type = "activity";
    sale.coins = packCoins(play.request, sale.price) * kValue;
}

void load(Commands& commands) {
    ActivityFeature bundles(commands, {"special_grade_bundle"});
    bundles.addBlock("level_up_bundle", {"login", "keepalive"}, record);
    // This is the same product that sell puts in sale.coins, so the store shows what the purchase
    // brings. A change to one needs the other.
    bundles.addBlock("level_up_bundle_benefit", {"store_info"},
                     [](ActivityPlay& play) { return coinPrize(packCoins(play.request, kPrice) * kValue); });
    bundles.onPaidSpin(unlock);
    bundles.sell(kOffer, sell);
}

}
}

// ---- Buy one, get two free. State: {bought, packs: the coins of all three, as he has bought them} ----

namespace twoFree {
namespace {

constexpr int kOffer = 24009;

// The two free packs are worth 2 and 3 dollars in coins. Their order is also the order in which
// they are put to wait, and record counts on it.
Value prizes(ActivityPlay& play) { return Value::list({packs::coins(play, 2), packs::coins(play, 3)}); }

Value record(ActivityPlay& play) {
    // Once he has bought, the stored packs are shown and not new ones, so the amounts stay those
    // of his purchase. Place 0 is the paid pack and is left out of this list.
    const Value& bought = play.state["packs"];
    const Value all = bought ? Value::list({bought[1], bought[2]}) : prizes(play);
    const size_t waiting = WaitingResult(play.state).count();
    // Prizes that wait are proof of a purchase by themselves, even where the state has no
    // "bought".
    const bool isBought = play.state.has("bought") || waiting > 0;
    Value collected = Value::list();
    // The prizes are taken from the front, so those that wait are the last ones. With 2 waiting
    // the list is [0, 0], with 1 it is [1, 0], and with none [1, 1].
    for (size_t i = 0; i < all.size(); ++i) collected.push(isBought && i + waiting < all.size() ? 1 : 0);
    return Value::map({{"activity_id", kOffer},
                       {"purchase_flag", isBought ? 1 : 0},
                       {"collect_list", collected},
                       {"prize_list", all},
                       {"prize_type", play.run.fields["prize_type"]}});
}

/// With nothing to pay it leaves the command to the festival's offer.
Value collect(ActivityPlay& play) {
    if (WaitingResult(play.state).count() == 0) return {};
    // The flag is set before paying because record can no longer tell a purchase from the waiting
    // prizes once the last of them is collected.
    play.state.set("bought", true);
    Value reply = WaitingResult(play.state).collect(play.request);
    return reply.set("labor_day", record(play));
}

void load(Commands& commands) {
    ActivityFeature offer(commands, {"buy_one_get_two_free"});
    offer.addBlock("labor_day", {"login", "keepalive"}, record);
    offer.addBlock("labor_day", {"store_info"}, [](ActivityPlay& play) {
        Value item = packs::item(play, kOffer, 4.99).set("activity_id", kOffer);
        // After the purchase the item shows the coins that he got then, and no points. Before it
        // packs is empty and the item stays as packs::item made it.
        if (const Value& bought = play.state["packs"][0]) item.set("coins", bought["coins"]).erase("vip_point");
        return item;
    });
    packs::sell(offer, kOffer, [](ActivityPlay& play, Sale& sale, Value& reply) {
        const Value free = prizes(play);
        // Both the flag and the packs must be stored before record is called below, since it reads
        // them. The free prizes are made once and used for the stored packs and the waiting ones
        // alike, so the two agree.
        play.state.set("bought", true).set("packs", Value::list({coinPrize(sale.coins), free[0], free[1]}));
        // Each prize waits on its own, so it takes two collects to get both.
        for (const Value& prize : free.items()) WaitingResult(play.state).put(prize);
        reply.set("labor_day", record(play));
    });
    offer.addAnyTime("collect_labor_day_prize", collect);
}

}
}

// ---- The rising offer. State: {step, pick} ----

namespace rising {
namespace {

constexpr int kOffer = 24001;
constexpr double kPrices[] = {1.99, 4.99, 9.99};

Value item(ActivityPlay& play) {
    const int64_t step = play.state["step"].asInt();
    // After the third purchase the step is 3 and there is no price for it, so the item is empty.
    // An empty item has no options, and setPickList then refuses every pick.
    if (step >= std::ssize(kPrices)) return Value::map();
    return packs::item(play, kOffer, kPrices[step])
        .set("step", step + 1)
        .set("steps", std::size(kPrices))
        .set("options", pickableExtras(play, kPrices[step]))
        .set("pick_list", Value::list({play.state["pick"].asInt()}));
}

Value record(ActivityPlay& play) {
    return Value::map({{"rising_offer_item", item(play)}, {"disconnection_prize", WaitingResult(play.state).shown()}});
}

Value setPickList(ActivityPlay& play) {
    const Value& picks = play.request.data["pick_list"];
    // The pick is checked before it is stored, because pickedExtras later uses the stored one
    // without checking it again.
    if (!isPickList(picks, 1, item(play)["options"].size())) return play.request.refuse("no such choice");
    play.state.set("pick", picks[0]);
    return Value::map({{"rising_offer_info", record(play)}});
}

void bought(ActivityPlay& play, Sale& sale, Value& reply) {
    // The extra is worked out from the price of the sale and not from the step. The saved pick
    // stays for the next step, where it is still a valid place because there are three options at
    // any price.
    WaitingResult(play.state).put(pickedExtras(play, sale, 1, Value::list({play.state["pick"].asInt()})));
    // The step goes up before record is built, so the reply already offers the next price, or an
    // empty item after the last.
    packs::count(play.state, "step");
    reply.set("rising_offer_info", record(play));
}

Value collect(ActivityPlay& play) {
    const Value prize = WaitingResult(play.state).collect(play.request);
    // The item goes along with the prize, so the client can show the current step again as soon as
    // he has collected.
    return prize ? Value::map({{"reward_res", prize}, {"rising_offer_item", item(play)}}) : prize;
}

void load(Commands& commands) {
    ActivityFeature offer(commands, {"rising_offer"});
    offer.addBlock("rising_offer_info", {"login", "store_info"}, record);
    packs::sell(offer, kOffer, bought);
    offer.add("set_rising_offer_pick_list", setPickList);
    offer.addAnyTime("collect_rising_offer", collect);
    // The client shows the prize of the record that it holds after every purchase; after the run the inbox has it.
    commands.join("collect_store", [](Request& request, Value& reply) {
        if (!PlayersCalendar(request).isOn("rising_offer")) reply.set("rising_offer_info", Value::map());
    });
}

}
}

// ---- The select pack. State: {picks: {<index>: [places]}} ----

namespace selectPack {
namespace {

constexpr int kOffer = 20014;
// A pack is known by its place here: as the index of the client, the slot of the sale, and the key
// of the saved picks and waiting prizes. Moving a row would tie those already stored to another
// pack.
constexpr struct {
    double price;
    size_t picks;
} kPacks[] = {{1.99, 1}, {4.99, 2}, {9.99, 2}};

/// The place of the pack's oldest prize among all that wait; their count when it has none.
size_t placeOfPrize(const WaitingResult& waiting, const Value& pack) {
    // Prizes of all three packs wait in one line, and each carries the index of its pack. If packs
    // 2, 0 and 2 wait, pack 2 is at place 0, pack 0 at place 1, and pack 1 gives 3, which is past
    // the end.
    size_t place = 0;
    while (place < waiting.count() && waiting.shown(place)["index"] != pack) ++place;
    return place;
}

Value status(ActivityPlay& play) {
    const WaitingResult waiting(play.state);
    Value items = Value::list();
    for (int index = 0; index < std::ssize(kPacks); ++index) {
        // For a pack with nothing waiting the place is past the end, and the prize is then taken
        // as empty.
        const Value prize = waiting.shown(placeOfPrize(waiting, index))["prize"];
        Value info = Value::map({{"options", pickableExtras(play, kPacks[index].price)},
                                 {"pick_count", kPacks[index].picks},
                                 {"has_prize", prize ? 1 : 0}});
        if (prize) info.set("current_prize", prize);
        items.push(packs::item(play, kOffer, kPacks[index].price, index).set("build_offer_info", info));
    }
    return Value::map({{"item_list", items}});
}

Value setPickList(ActivityPlay& play) {
    const Value& data = play.request.data;
    const int64_t index = data["index"].asInt(-1);
    // Looking the index up in the status also checks it: a missing index becomes -1, and one
    // without a pack has no info.
    const Value info = status(play)["item_list"][index]["build_offer_info"];
    // The test of info must come first, since kPacks[index] would otherwise be read outside the
    // table.
    if (!info || !isPickList(data["pick_list"], kPacks[index].picks, info["options"].size()))
        return play.request.refuse("no such choice");
    play.state.edit("picks").set(std::to_string(index), data["pick_list"]);
    return Value::map();
}

void bought(ActivityPlay& play, Sale& sale, Value&) {
    // This keeps the reads of kPacks below from going past its end.
    if (sale.slot >= std::ssize(kPacks)) return;
    const Value prize = pickedExtras(play, sale, kPacks[sale.slot].picks, play.state["picks"][sale.slot]);
    // The index stored beside the prize is what placeOfPrize looks for; without it the prize could
    // not be matched to its pack.
    WaitingResult(play.state).put(prize, Value::map({{"index", sale.slot}, {"prize", prize}}));
}

Value collect(ActivityPlay& play) {
    WaitingResult waiting(play.state);
    // He collects the prize of the pack that he names, which need not be the one that has waited
    // longest.
    const Value prize = waiting.collect(play.request, placeOfPrize(waiting, play.request.data["index"]));
    return prize ? Value::map({{"reward_res", prize}, {"build_your_offer_status", status(play)}}) : prize;
}

void load(Commands& commands) {
    ActivityFeature offer(commands, {"select_pack"});
    offer.addBlock("build_your_offer_status", {"store_info"}, status);
    packs::sell(offer, kOffer, bought);
    offer.add("set_build_offer_pick_list", setPickList);
    offer.addAnyTime("collect_build_offer", collect);
}

}
}

// ---- The choose-one deal: a sure extra, or one of chance ----

namespace chooseOne {
namespace {

constexpr int kOffer = 20095;
// The worths are in dollars of coins. The largest, 8, is also what the client is told as the most
// that the second deal can bring.
constexpr double kPrice = 3.99, kMysteryWorth[] = {1, 2, 3, 8};

Value sureExtra() { return packs::chips(100); }

Value record(ActivityPlay& play) {
    const Value most = packs::coins(play, std::ranges::max(kMysteryWorth))["coins"];
    // The slots 0 and 1 given here come back with the sale, and bought tells the deals apart by
    // them: 0 is the sure one, and anything else is the one of chance.
    const Value deals = Value::list({packs::item(play, kOffer, kPrice, 0).set("prize", sureExtra()),
                                     packs::item(play, kOffer, kPrice, 1).set("most_coins", most)});
    return Value::map({{"item_list", deals}, {"disconnection", WaitingResult(play.state).shown()}});
}

void bought(ActivityPlay& play, Sale& sale, Value& reply) {
    const bool isSure = sale.slot == 0;
    // The chance is settled at the purchase and the result is stored, so a player who drops out
    // and logs in again finds the same prize waiting.
    const Value prize =
        isSure ? sureExtra() : packs::coins(play, kMysteryWorth[packs::draw(play, std::size(kMysteryWorth))]);
    WaitingResult(play.state)
        .put(prize, Value::map({{"type", isSure ? "choose_one_deal_a" : "choose_one_deal_b"}, {"prize", prize}}));
    reply.set("choose_one_deal", record(play));
}

Value collect(ActivityPlay& play) {
    Value reply = WaitingResult(play.state).collect(play.request);
    return reply ? reply.set("choose_one_deal", record(play)) : reply;
}

void load(Commands& commands) {
    ActivityFeature deal(commands, {"new_two_choose_one_deal"});
    deal.addBlock("choose_one_deal", {"login", "keepalive"}, record);
    packs::sell(deal, kOffer, bought);
    deal.addAnyTime("collect_choose_one_deal_prize", collect);
}

}
}

// ---- The pick-one sale. State: {bought} ----

namespace pickOne {
namespace {

constexpr int kOffer = 24025;
constexpr double kPrices[] = {1.99, 4.99, 9.99};

// It gives all the chips for the price, where the extras of the other offers give half. The offer
// shows it and the sale adds it through this one method, so they agree.
Value extra(double price) { return packs::chips(chipsFor(price)); }

Value items(ActivityPlay& play) {
    Value list = Value::list();
    for (const double price : kPrices) list.push(packs::item(play, kOffer, price).set("pick_one_prize", extra(price)));
    return Value::map({{"item_list", list}});
}

void load(Commands& commands) {
    ActivityFeature sale(commands, {"pick_one"});
    packs::sell(sale, kOffer, [](ActivityPlay& play, Sale& bought, Value&) {
        play.state.set("bought", true);
        // The extra goes into the sale itself, so nothing waits and this offer has no collect
        // command.
        bought.addBonus(extra(bought.price));
    });
    // The same key carries two shapes: here the purchase flag, and in store_info the list of
    // items.
    sale.addBlock("pick_one_sales", {"login", "keepalive", "collect_store"}, [](ActivityPlay& play) {
        return Value::map({{"purchase_flag", play.state.has("bought") ? 1 : 0}});
    });
    sale.addBlock("pick_one_sales", {"store_info"}, items);
}

}
}

// ---- The theme duel. State: {days: {<day>: tid}} ----

namespace themeDuel {
namespace {

Value status(ActivityPlay& play) {
    constexpr int64_t kDay = 86400, kFirstSlot = 101, kSlots = 3;
    // The days are rounded up, so a run that starts at 10:00 has day 0 until midnight and day 1
    // from then on. For that first day the difference is -36,000, which becomes 50,399 and divides
    // to 0. The maximum keeps the day from going below 0.
    const int64_t day = std::max<int64_t>(0, play.request.server.today() - play.run.start + kDay - 1) / kDay;
    return Value::map({{"day_idx", day},
                       {"tid_list", Value::list({kFirstSlot + day % kSlots, kFirstSlot + (day + 1) % kSlots})},
                       {"selected_tid", play.state["days"][day].asInt()}});
}

Value select(ActivityPlay& play) {
    const Value& data = play.request.data;
    const Value today = status(play);
    // The day must match too, so a choice made on yesterday's screen does not count for today,
    // even if the slot is in both pairs.
    const bool isOffered =
        data["day_idx"] == today["day_idx"] && std::ranges::count(today["tid_list"].items(), data["tid"]);
    // A selected_tid of 0 means that nothing is chosen yet. Once a choice is stored it stands for
    // that day.
    if (!isOffered || today["selected_tid"] != 0) return play.request.refuse("that slot cannot be chosen");
    play.state.edit("days").set(today["day_idx"].asText(), data["tid"]);
    // The status is built again here because the one read above was made before the choice.
    return Value::map({{"theme_pk_status", status(play)}});
}

void load(Commands& commands) {
    ActivityFeature duel(commands, {"slot_pk"});
    duel.addBlock("theme_pk_status", {"login", "keepalive"}, status);
    duel.add("theme_pk_select_tid", select);
}

}
}

void loadCatalogueBundles(Commands& commands) {
    levelBundle::load(commands);
    twoFree::load(commands);
    rising::load(commands);
    selectPack::load(commands);
    chooseOne::load(commands);
    pickOne::load(commands);
    themeDuel::load(commands);
}

}
