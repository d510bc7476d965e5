// The endless deals and the endless train. docs/protocol/store-deals.md.

#include "server/features/catalogue/Packs.h"
#include "server/features/deals/Deals.h"

namespace ravo::server {

namespace endlessChains {
namespace {

using namespace deals;

// ---- The deals ----

constexpr Chain::Step kDealSteps[] = {{.worth = 0.3, .points = 1},
                                      {.price = 1.99, .chips = 20, .points = 1},
                                      {.worth = 0.5, .hasChest = true},
                                      {.price = 4.99, .chips = 50, .points = 1},
                                      {.worth = 1},
                                      {.price = 9.99, .chips = 120, .points = 1},
                                      {.worth = 3, .hasChest = true}};
// The targets must rise, because dueStarPrize returns the first that fits. The points in
// kDealSteps add up to 4, so the second target is reached only when all four steps with a star are
// collected.
constexpr int kStarTargets[] = {2, 4};

// The handlers in addDeal keep a reference to their Deal, and dealRecord compares addresses. So a
// Deal has to live as long as the commands and must not be passed on as a copy; the constants
// below meet both.
struct Deal {
    Skins skins;
    std::string key;  ///< of its record
    int offer;
    bool hasStars = false, hasChests = false;

    // Built anew for each use: progress is kept in the play, not in the Chain object.
    Chain chain(ActivityPlay& play) const { return Chain(play, kDealSteps, offer); }
};

// The two flags decide which fields the record shows and which commands addDeal registers: stars
// and chests here, stars alone for kFestival, chests alone for the other two.
const Deal kDeluxe{{"endless_deal_deluxe", "c_21096"}, "endless_promotion_deluxe", 20019, true, true};
const Deal kFestival{{"endless_deluxe_common"}, "endless_promotion_festival", 24008, true, false};
const Deal kSales{{"endless_sales", "c_21106"}, "endless_sales", 24006, false, true};
const Deal kPromotion{{"endless_deal"}, "endless_promotion", 20097, false, true};

Value chestPrize(Request& request) { return prizeWorth(request, 0.5, 10); }
// Both arguments grow with the target: 2 stars ask for prizeWorth of 2 and 20, 4 stars for 4 and
// 40.
Value starPrize(Request& request, int target) { return prizeWorth(request, target, 10 * target); }

/// The lowest star prize that can be taken; 0 when none is due.
int dueStarPrize(const ActivityPlay& play) {
    // With 4 stars and no prize taken this finds 2 first, and 4 only once "2" is marked in
    // "star_prizes". So prizes are handed out one at a time, from the lowest.
    for (const int target : kStarTargets)
        if (play.state["stars"].asInt() >= target && !play.state["star_prizes"].has(std::to_string(target)))
            return target;
    // 0 can stand for "none" because no target is 0.
    return 0;
}

/// Stars, a star prize or chests that the steps have brought.
bool hasMoreToTake(const ActivityPlay& play) {
    return play.state["star_waiting"].asInt() > 0 || play.state["chests"].asInt() > 0 || dueStarPrize(play) != 0;
}

// Two sums are shown apart: "current_star" counts towards the targets, "star_waiting" does not
// until collectStar has moved it over. Both targets are listed even after their prize is taken,
// with 1 as the mark.
void addStars(ActivityPlay& play, Value& record) {
    record.set("current_star", play.state["stars"].asInt()).set("star_waiting", play.state["star_waiting"].asInt());
    for (const int target : kStarTargets) {
        const std::string key = std::to_string(target);
        record.edit("star_prize_collected").set(key, play.state["star_prizes"].has(key) ? 1 : 0);
        record.edit("star_prize_list").set(key, starPrize(play.request, target));
    }
}

/// The steps to come. The plain chain puts the one that was collected last before them.
Value dealRecord(ActivityPlay& play, const Deal& deal) {
    const Chain chain = deal.chain(play);
    // The plain chain is recognised by its address. At position 0 nothing has been collected yet,
    // and going one back would start the loop below at place -1.
    const bool withLast = &deal == &kPromotion && chain.position() > 0;
    Value record = Value::map({{"purchase_flag", chain.isBought() ? 1 : 0},
                               {"prize_list", Value::list()},
                               {"chest_count", play.state["chests"].asInt()}});
    // At position 3 the plain chain starts with place 2, shown as step 3 and collected, then lists
    // places 3 to 6. The other deals start at place 3.
    for (int place = chain.position() - (withLast ? 1 : 0); place < chain.size(); ++place) {
        Value step = Value::map({{"step", place + 1}, {"reward_info", chain.prize(place)}});
        if (deal.hasStars) step.set("star", chain.step(place).points);
        if (deal.hasChests && chain.step(place).hasChest) step.set("chest", 1);
        if (place < chain.position()) {
            step.set("collected", 1);
            // What it brought, not what it would bring at his level now.
            if (const Value& brought = play.state["last_prize"]) step.set("reward_info", brought);
        }
        record.edit("prize_list").push(step);
    }
    // Without this list the client has no way to the deal any more.
    if (chain.position() < chain.size() || hasMoreToTake(play)) record.set("store_list", Value::list());
    // Only steps with a product add an entry, so this list is shorter than "prize_list" and its
    // indexes do not match. Where the loop runs at all, the condition above has already created
    // the list.
    for (int place = chain.position(); place < chain.size(); ++place)
        if (const Value product = chain.product(place)) record.edit("store_list").push(product);
    if (deal.hasStars) addStars(play, record);
    return record;
}

/// Returns the prize; none when no step is due. Its star and its chest wait for commands of their own.
Value takeStep(ActivityPlay& play, const Deal& deal) {
    // Shared by the collect commands and by takeAllOfDeal. It moves the chain and notes what the
    // step brought, but grants nothing: the caller must grant the returned prize or add it to a
    // sum.
    Chain chain = deal.chain(play);
    if (!chain.isDue()) return {};
    // From here on the chain stands at the next step, so the star, the chest and the prize are all
    // looked up by the returned place and not by the position.
    const int place = chain.advance();
    if (deal.hasStars) packs::count(play.state, "star_waiting", chain.step(place).points);
    if (deal.hasChests && chain.step(place).hasChest) packs::count(play.state, "chests", 1);
    return chain.prize(place);
}

Value collectStep(ActivityPlay& play, const Deal& deal) {
    // The step is taken before the record is built, so the client sees the new position. An empty
    // prize is returned as it is, which leaves the shared command to the next deal.
    const Value prize = takeStep(play, deal);
    return prize ? play.request.grant(prize).set(deal.key, dealRecord(play, deal)) : prize;
}

Value collectDeluxeStep(ActivityPlay& play) {
    const Value prize = takeStep(play, kDeluxe);
    if (!prize) return prize;
    // Braced values are evaluated from left to right, so the prize is granted before the record is
    // made. Here the prize lies in a field of its own, where collectStep puts the record into the
    // granted prize.
    return Value::map({{"deluxe_prize", play.request.grant(prize)}, {kDeluxe.key, dealRecord(play, kDeluxe)}});
}

/// This chain opens its chests with the step.
Value collectPromotionStep(ActivityPlay& play) {
    // Does not go through takeStep, as that would put the chest aside in "chests" for a later
    // command. Only takeAllOfDeal counts chests for this chain, and it opens them at once.
    Chain chain = kPromotion.chain(play);
    if (!chain.isDue()) return {};
    const int place = chain.advance();
    Sale sum;
    sum.addBonus(chain.prize(place));
    // dealRecord reads "last_prize" for the collected step, so it is set before the record is
    // built, and still without the chest.
    play.state.set("last_prize", sum.bonus);
    const Value record = dealRecord(play, kPromotion);  // the client adds the chest by itself
    if (chain.step(place).hasChest) sum.addBonus(chestPrize(play.request));
    // Set a second time, now with the chest, so that records of later logins show the whole prize
    // of a step such as the third.
    play.state.set("last_prize", sum.bonus);
    Value reply = play.request.grant(sum.bonus);
    // For display: the chest was already added to the sum that has been granted above.
    if (chain.step(place).hasChest) reply.set("chest_reward_list", Value::list({chestPrize(play.request)}));
    return reply.set(kPromotion.key, record);
}

// Moves the waiting stars to the counted ones and grants nothing; the prize they may make due is
// fetched by collectStarPrize.
Value collectStar(ActivityPlay& play, const Deal& deal) {
    const int64_t stars = play.state["star_waiting"].asInt();
    if (stars <= 0) return {};
    packs::count(play.state, "stars", stars);
    play.state.erase("star_waiting");
    return Value::map({{deal.key, dealRecord(play, deal)}});
}

/// None when no star prize is due.
Value takeStarPrize(ActivityPlay& play) {
    const int target = dueStarPrize(play);
    if (target == 0) return {};
    // Marked as taken before the prize is returned. That also ends the loop in takeAllOfDeal,
    // which asks until nothing is due.
    play.state.edit("star_prizes").set(std::to_string(target), true);
    return starPrize(play.request, target);
}

Value collectStarPrize(ActivityPlay& play, const Deal& deal) {
    const Value prize = takeStarPrize(play);
    return prize ? play.request.grant(prize).set(deal.key, dealRecord(play, deal)) : prize;
}

// Adds one chest prize for each chest counted and then clears the count. The sum stays empty when
// there is none.
Value takeChests(ActivityPlay& play) {
    Sale sum;
    for (int64_t i = 0; i < play.state["chests"].asInt(); ++i) sum.addBonus(chestPrize(play.request));
    play.state.erase("chests");
    return sum.bonus;
}

Value collectChests(ActivityPlay& play, const Deal& deal) {
    // The deals with chests share one command, and "act_id" says which is meant. An empty answer
    // leaves it to the others.
    if (play.request.data["act_id"].asInt() != play.run.id || play.state["chests"].asInt() <= 0) return {};
    // The object of a member call is evaluated before its arguments, so the chests are emptied
    // before dealRecord counts them.
    return play.request.grant(takeChests(play)).set(deal.key, dealRecord(play, deal));
}

/// The step that he has bought, the free ones behind it, and what they bring. The stars themselves expire.
Value takeAllOfDeal(ActivityPlay& play, const Deal& deal) {
    // The order matters: steps bring chests and waiting stars, and only stars that are counted
    // make a prize due. Say one star is counted and step 2 is bought: steps 2 and 3 are taken, the
    // chest of step 3 is opened, the star of step 2 makes two, and the prize for 2 follows.
    Sale sum;
    while (deal.chain(play).isUnlocked()) sum.addBonus(takeStep(play, deal));
    sum.addBonus(takeChests(play));
    packs::count(play.state, "stars", play.state["star_waiting"].asInt());
    play.state.erase("star_waiting");
    while (const Value prize = takeStarPrize(play)) sum.addBonus(prize);
    return sum.bonus;
}

// Registers what the deals have in common. The feature is returned so that the caller can add the
// command that collects a step, which differs in name or reply.
ActivityFeature addDeal(Commands& commands, const Deal& deal) {
    ActivityFeature feature(commands, deal.skins);
    feature.owes([&deal](ActivityPlay& play) { return takeAllOfDeal(play, deal); });
    feature.addBlock(deal.key, {"login", "keepalive"}, [&deal](ActivityPlay& play) { return dealRecord(play, deal); });
    feature.sell(deal.offer, [&deal](ActivityPlay& play, Sale& sale) { deal.chain(play).sell(sale); });
    feature.onPurchase([&deal](ActivityPlay& play, Sale& sale, Value& reply) {
        // Purchases of other offers come by here too and must leave the reply alone.
        if (sale.offer == deal.offer) reply.set(deal.key, dealRecord(play, deal));
    });
    if (deal.hasChests)
        feature.add("collect_endless_chest_list", [&deal](ActivityPlay& play) { return collectChests(play, deal); });
    if (deal.hasStars) {
        feature.add("collect_epd_star", [&deal](ActivityPlay& play) { return collectStar(play, deal); });
        feature.add("collect_epd_star_prize", [&deal](ActivityPlay& play) { return collectStarPrize(play, deal); });
    }
    return feature;
}

// ---- The train ----

constexpr int kTrainOffer = 20020;
// The points are tokens and add up to 100, the last target in stages(). After two stations there
// are 30, enough for the first stage; the second, at 60, needs the fourth station, which brings
// the sum to 80.
constexpr Chain::Step kStations[] = {{.worth = 0.3, .points = 10},
                                     {.price = 1.99, .chips = 20, .points = 20},
                                     {.worth = 0.5, .points = 10},
                                     {.price = 4.99, .chips = 50, .points = 40},
                                     {.worth = 2, .points = 20}};

Chain stations(ActivityPlay& play) { return Chain(play, kStations, kTrainOffer); }

// The targets and prizes are given anew on each call; what is stored in the state is the tokens
// and the stages taken.
Track stages(ActivityPlay& play) {
    Request& request = play.request;
    return Track(play.state,
                 {{30, prizeWorth(request, 1)}, {60, prizeWorth(request, 0, 60)}, {100, prizeWorth(request, 5)}});
}

Value station(const Chain& chain, int place) {
    Value entry =
        Value::map({{"step", place + 1}, {"progress", chain.step(place).points}, {"reward", chain.prize(place)}});
    if (const Value product = chain.product(place)) entry.set("paid", 1).set("product", product);
    return entry;
}

// Unlike the deals' record this starts at the present station; collectStation adds the one just
// left. The stages are listed in full, taken or not.
Value trainRecord(ActivityPlay& play) {
    const Chain chain = stations(play);
    const Track track = stages(play);
    Value record = Value::map(
        {{"purchase_flag", chain.isBought() ? 1 : 0}, {"token", track.points()}, {"reward_info", Value::list()}});
    for (int place = chain.position(); place < chain.size(); ++place)
        record.edit("reward_info").push(station(chain, place));
    int64_t index = 0;
    for (const Track::Step& stage : track.steps()) {
        const bool isTaken = track.status(index++) == Track::Status::Collected;
        record.edit("stage_prize")
            .push(Value::map({{"point", stage.target}, {"collect", isTaken ? 1 : 0}, {"reward", stage.free}}));
    }
    return record;
}

/// Of the next station that costs money.
Value trainItem(ActivityPlay& play) {
    // At the third station, which is free, this already gives the product of the fourth. From the
    // fifth on there is none left to buy, and the result is empty.
    const Chain chain = stations(play);
    for (int place = chain.position(); place < chain.size(); ++place)
        if (const Value product = chain.product(place)) return product;
    return {};
}

/// Returns the place of the station that he leaves.
int passStation(ActivityPlay& play) {
    const int place = stations(play).advance();
    // The tokens are added here, so both ways of leaving a station, collectStation and
    // takeAllOfTrain, count them exactly once.
    stages(play).add(stations(play).step(place).points);
    return place;
}

/// The station that he has paid for, the free ones behind it, and the stages. The tokens themselves expire.
Value takeAllOfTrain(ActivityPlay& play) {
    Sale sum;
    while (stations(play).isUnlocked()) sum.addBonus(stations(play).prize(passStation(play)));
    // Comes after the loop, because the tokens of the last stations can complete a stage.
    sum.addBonus(stages(play).takeAll());
    return sum.bonus;
}

Value collectStation(ActivityPlay& play) {
    const Chain chain = stations(play);
    if (!chain.isDue()) return play.request.refuse("no station is due");
    // The chain above is still used afterwards, but only to look up this place. The item and the
    // record below build their own chain and so see the new position.
    const int place = passStation(play);
    const int tokens = chain.step(place).points;
    Value reply = play.request.grant(chain.prize(place).set("train_token", tokens));
    if (const Value item = trainItem(play)) reply.set("endless_train_pay_item", item);
    return reply.set("endless_train", trainRecord(play).set("collect_reward", Value::list({station(chain, place)})));
}

Value collectStage(ActivityPlay& play) {
    const int64_t number = play.request.data["index"].asInt();
    // The client counts stages from 1: index 2 means the stage at 60 tokens. A missing or zero
    // index becomes -1 and so does not pass for the first stage.
    Value prize = stages(play).collect(play.request, number > 0 ? number - 1 : -1);
    return prize ? prize.set("endless_train", trainRecord(play)) : prize;
}

void addTrain(Commands& commands) {
    ActivityFeature train(commands, {"endless_train", "c_21099"});
    train.owes(takeAllOfTrain);
    train.addBlock("endless_train", {"login", "keepalive"}, trainRecord);
    train.addBlock("endless_train_pay_item", {"store_info"}, trainItem);
    train.sell(kTrainOffer, [](ActivityPlay& play, Sale& sale) { stations(play).sell(sale); });
    train.onPurchase([](ActivityPlay& play, Sale& sale, Value& reply) {
        if (sale.offer == kTrainOffer) reply.set("endless_train", trainRecord(play));
    });
    train.add("endless_train_normal_collect", collectStation);
    train.add("endless_train_stage_collect", collectStage);
}

}
}

void loadEndlessChains(Commands& commands) {
    using namespace endlessChains;
    // Three chains share a command that does not say which is meant: the first with a step due answers.
    const std::string collect = "collect_endless_promotion";
    // The order of these calls decides who is asked first, and each collector returns an empty
    // value when it has no step due. kSales has a command of its own and stays out of this.
    addDeal(commands, kDeluxe).add(collect, collectDeluxeStep);
    addDeal(commands, kFestival).add(collect, [](ActivityPlay& play) { return collectStep(play, kFestival); });
    addDeal(commands, kPromotion).add(collect, collectPromotionStep);
    addDeal(commands, kSales).add("collect_endless_sales", [](ActivityPlay& play) {
        return collectStep(play, kSales);
    });
    addTrain(commands);
}

}
