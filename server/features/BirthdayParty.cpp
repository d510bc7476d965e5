// The birthday's cake, the pinata week that runs with it, and the treasure eggs. docs/protocol/festivals.md.

#include "server/LowestBet.h"
#include "server/features/festival/Prizes.h"
#include "server/features/holidays/Holidays.h"

#include <algorithm>

namespace ravo::server {

namespace festival {
namespace {

/// From 0. Of a run that is over it is the last.
int64_t dayOfRun(const ActivityPlay& play, int days) {
    // The end of a run is outside it, so a finished run is read at its last second, end - 1, which
    // still falls on its final day. Without that step the moment of the end would already count as
    // one day more.
    const int64_t seconds = std::min(now(play.request), play.run.end - 1) - play.run.start;
    // Two and a half days after the start gives 2. A time before the start, or a run longer than
    // `days`, is held inside 0 to days - 1, so callers can compare the result with egg numbers.
    return std::clamp<int64_t>(seconds / kDaySeconds, 0, days - 1);
}

// ---- The cake: a Track whose points are its layers, and Tokens ----

constexpr int kCakeOffer = 60008;
// Levels that the token count must reach, not prices: making a layer spends nothing. With 100
// tokens the first layer (40) and the second (100) are both due, one after the other.
constexpr int64_t kLayerNeeds[] = {40, 100, 200, 350, 550, 800, 1100, 1500};
// A paid spin brings 2 tokens whatever the bet, so 20 spins reach the first layer. One request can
// ask for at most 100 boxes, which cost 5,000 tokens.
constexpr int64_t kLayerTypes = 4, kCakeTokensForSpin = 2, kTokensForBox = 50, kMostBoxes = 100;
constexpr int64_t kBoxCoins = 2'500, kLeastBoxTimes = 2, kMostBoxTimes = 6;
constexpr const char* kCakeBlock = "cake_push_graph_status";

// Builds the steps afresh from the request, while the points live in play.state. That is why
// callers can make a temporary Track, change it, and see the change in the next one. Layer 3 has a
// free prize from 30,000 coins and a paid one from 900,000 with 30 chips.
Track cakeTrack(ActivityPlay& play) {
    std::vector<Track::Step> steps;
    for (int64_t layer = 1; layer <= std::ssize(kLayerNeeds); ++layer)
        steps.push_back({layer, coinPrize(atHisBets(play.request, 10'000 * layer)),
                         boughtPrize(play.request, 300'000 * layer).set("chips", 10 * layer)});
    return Track(play.state, std::move(steps));
}

// The lists run in parallel: entry n of each tells of the same layer, so a new list must be filled
// in the same loop.
Value cakeStatus(ActivityPlay& play) {
    const Track track = cakeTrack(play);
    Value status = Value::map({{"token", Tokens(play.state).count()},
                               {"step", track.points()},
                               {"pay", flag(track.isPaid())},
                               {"mission", Value::list({Value::map({{"mission_type", "spin"}})})}});
    for (int place = 0; const Track::Step& step : track.steps()) {
        const auto taken = [&](Track::Lane lane) {
            return flag(track.status(place, lane) == Track::Status::Collected);
        };
        status.edit("need_tokn").push(kLayerNeeds[place]);
        // Layer types are kept under the layer's number from 1, which is the step's target, while
        // `place` counts from 0.
        status.edit("cake").push(play.state["layers"][step.target].asInt());
        status.edit("collected").push(Value::list({taken(Track::Lane::Free), taken(Track::Lane::Paid)}));
        status.edit("normal_prize").push(step.free);
        status.edit("plus_prize").push(step.paid);
        ++place;
    }
    return status;
}

/// He has earned the next layer, and can choose what it is made of.
bool isLayerDue(ActivityPlay& play) {
    // The bound is tested first, since with all 8 layers made kLayerNeeds[made] would read past
    // the array.
    const int64_t made = cakeTrack(play).points();
    return made < std::ssize(kLayerNeeds) && Tokens(play.state).count() >= kLayerNeeds[made];
}

/// Adds the next layer, or changes one that is there.
Value setCakeLayer(ActivityPlay& play) {
    const int64_t layer = play.request.data["index"].asInt(), type = play.request.data["cake_type"].asInt();
    const int64_t made = cakeTrack(play).points();
    // With 2 layers made and 200 tokens, index 3 is the next layer, 1 and 2 change their type, and
    // 4 is refused. With 199 tokens 3 is refused too.
    const bool isNext = layer == made + 1 && isLayerDue(play);
    if (type < 1 || type > kLayerTypes || layer < 1 || (layer > made && !isNext))
        return play.request.refuse("that layer cannot be made");
    // Adds 1 point for a new layer and 0 for a changed one, so changing the type never moves the
    // track on.
    cakeTrack(play).add(isNext);
    play.state.edit("layers").set(std::to_string(layer), type);
    return cakeStatus(play);
}

// Passes an empty prize on as it is. Otherwise the status is made here, after the caller has taken
// the prize, so it shows the lane as collected or the tokens as they are after the purchase.
Value cakeReply(ActivityPlay& play, const Value& prize) {
    return prize ? Value::map({{"reward_config", prize}, {kCakeBlock, cakeStatus(play)}}) : prize;
}

Value collectCakeStep(ActivityPlay& play) {
    const Value& data = play.request.data;
    const Track::Lane lane = data["type"] == 1 ? Track::Lane::Paid : Track::Lane::Free;
    // The request counts layers from 1 and the track from 0, so index 3 is place 2. Zero and
    // negative numbers all become -1, which is no place.
    return cakeReply(play,
                     cakeTrack(play).collect(play.request, std::max<int64_t>(data["index"].asInt(), 0) - 1, lane));
}

Value openCakeBoxes(ActivityPlay& play) {
    const int64_t boxes = play.request.data["num"].asInt();
    // Tested before the multiplications below, so the number of boxes in the prize and in the
    // price stays between 1 and 100.
    if (boxes < 1 || boxes > kMostBoxes) return play.request.refuse("not so many boxes");
    // One random factor serves all the boxes of a request: 10 boxes with a factor of 3 pay 30
    // times the coins of one, for 500 tokens.
    const Value prize = coinPrize(boxes * atHisBets(play.request, kBoxCoins) *
                                  play.request.server.random().whole(kLeastBoxTimes, kMostBoxTimes));
    return cakeReply(play, Tokens(play.state).buy(play.request, boxes * kTokensForBox, prize));
}

Value cakeRanking(ActivityPlay& play) {
    return Value::map({{"ranking", holidays::ranking(Tokens(play.state).count())}});
}

// ---- The pinata week, in the cake's record: {eggs: {<day>: true}, pinata_tokens} ----

constexpr int64_t kPinataPrice = 3, kCakeTokensInEgg = 20;

int pinataEggs(const ActivityPlay& play) { return play.days(10); }

// Later eggs are worth more: day 0 starts from 5,000 coins and day 4 from 10,000, before his bets
// are applied.
Value pinataEggPrize(ActivityPlay& play, int64_t day) {
    return coinPrize(atHisBets(play.request, 5'000 + 1'250 * day));
}

Value pinataStatus(ActivityPlay& play) {
    Value eggs = Value::list();
    for (int day = 0; day < pinataEggs(play); ++day)
        eggs.push(Value::map({{"prize", pinataEggPrize(play, day)}, {"collected", flag(play.state["eggs"].has(day))}}));
    return Value::map({{"day", dayOfRun(play, pinataEggs(play))},
                       {"eggs", eggs},
                       {"token", play.state["pinata_tokens"].asInt()},
                       {"pinata_price", kPinataPrice}});
}

Value pinataPrize(ActivityPlay& play) { return coinPrize(atHisBets(play.request, 50'000)).set("chips", 20); }

// Sends the cake's block as well, because an egg also brings cake tokens. Callers change the
// record first, so that both blocks show the new state.
Value pinataReply(ActivityPlay& play, const Value& prize) {
    return play.request.grant(prize).set("birthday_pianata", pinataStatus(play)).set(kCakeBlock, cakeStatus(play));
}

/// None when the egg is not due.
Value takePinataEgg(ActivityPlay& play, int64_t day) {
    // Eggs of earlier days stay open at no cost: on day 3 those of days 0 to 3 can be taken, once
    // each.
    if (day < 0 || day > dayOfRun(play, pinataEggs(play)) || play.state["eggs"].has(day)) return {};
    // The mark goes in before the prize is returned, so a second call for that day gets nothing.
    // The prize is not granted here; that is left to the caller.
    play.state.edit("eggs").set(std::to_string(day), true);
    count(play.state, "pinata_tokens");
    Tokens(play.state).add(kCakeTokensInEgg);
    return pinataEggPrize(play, day);
}

Value collectPinataEgg(ActivityPlay& play) {
    // A request with no index reads as -1 and is refused, instead of taking the egg of day 0.
    const Value prize = takePinataEgg(play, play.request.data["egg_idx"].asInt(-1));
    return prize ? pinataReply(play, prize) : play.request.refuse("that egg is not due");
}

Value hitPinata(ActivityPlay& play) {
    // This test keeps the count from going below zero when the price is taken.
    if (play.state["pinata_tokens"].asInt() < kPinataPrice) return play.request.refuse("too few tokens");
    count(play.state, "pinata_tokens", -kPinataPrice);
    return pinataReply(play, pinataPrize(play));
}

/// Layers that he has earned count as made.
Value takeAllOfCake(ActivityPlay& play) {
    Sale sum;
    // Eggs come first because their cake tokens can make a layer due: 90 tokens and one egg give
    // 110, enough for the second layer. Prizes are taken last, when the layers are all counted.
    for (int day = 0; day < pinataEggs(play); ++day) sum.addBonus(takePinataEgg(play, day));
    while (isLayerDue(play)) cakeTrack(play).add(1);
    sum.addBonus(cakeTrack(play).takeAll());
    return sum.bonus;
}

/// What the tokens that are left would buy. Boxes are worth their mean.
Value takeWorthOfCakeTokens(ActivityPlay& play) {
    Sale sum;
    // Seven pinata tokens pay two prizes and leave one token.
    for (; play.state["pinata_tokens"].asInt() >= kPinataPrice; count(play.state, "pinata_tokens", -kPinataPrice))
        sum.addBonus(pinataPrize(play));
    // The mean factor is (2 + 6) / 2 = 4.
    const int64_t boxCoins = atHisBets(play.request, kBoxCoins) * (kLeastBoxTimes + kMostBoxTimes) / 2;
    const int64_t tokens = Tokens(play.state).count();
    // All tokens are spent, so a second call finds none to pay for.
    Tokens(play.state).spend(tokens);
    // Part of a box counts too: 75 tokens are worth one and a half. Multiplying before dividing
    // keeps that half.
    sum.addBonus(coinPrize(tokens * boxCoins / kTokensForBox));
    return sum.bonus;
}

void addCake(Commands& commands) {
    ActivityFeature cake(commands, {"birthday_cake"});
    // Comes before takeWorthOfCakeTokens because the eggs it takes add pinata and cake tokens,
    // which the second then turns into coins.
    cake.owes(takeAllOfCake);
    cake.owes(takeWorthOfCakeTokens);
    cake.onPaidSpin([](ActivityPlay& play, const Spin&, Value&) { Tokens(play.state).add(kCakeTokensForSpin); });
    cake.sell(kCakeOffer, sellCoins);
    cake.onPurchase([](ActivityPlay& play, Sale& sale, Value&) {
        // Other purchases reach this handler as well, so the offer is compared before the paid
        // lane opens.
        if (sale.offer == kCakeOffer) cakeTrack(play).unlockPaid();
    });
    cake.addBlock(kCakeBlock, {"login", "keepalive", "collect_store", "status_sync"}, cakeStatus);
    cake.addBlock("cake_push_graph_pay_item", {"store_info"},
                  [](ActivityPlay& play) { return coinOffer(play.request, kCakeOffer, 9.99); });
    cake.add("cake_push_graph_next_step", setCakeLayer);
    cake.add("collect_cake_push_graph", collectCakeStep);
    cake.add("collect_cake_push_graph_box", openCakeBoxes);
    cake.add("get_cake_push_graph_ranking", cakeRanking);

    cake.addBlock("birthday_pianata", {"login", "keepalive"}, pinataStatus);
    cake.add("collect_birth_pianata_eggs", collectPinataEgg);
    cake.add("collect_birth_pianata", hitPinata);
}

// ---- The treasure eggs: one a day; a missed one costs chips ----

constexpr int64_t kChipsForMissedEgg = 10;

int treasureEggs(const ActivityPlay& play) { return play.days(7); }

Value treasurePrize(Request& request, int64_t egg) { return coinPrize(atHisBets(request, 60'000 * (egg + 1))); }

Value treasureStatus(ActivityPlay& play) {
    // prize_index counts from 1, while egg_idx in the request counts from 0.
    Value status =
        Value::map({{"prize_index", dayOfRun(play, treasureEggs(play)) + 1}, {"chip_price", kChipsForMissedEgg}});
    for (int egg = 0; egg < treasureEggs(play); ++egg) {
        status.edit("prize_collected").push(flag(play.state["eggs"].has(egg)));
        status.edit("unlock_ts").push(Value::list({play.run.start + egg * kDaySeconds}));
        status.edit("prize_ls_info").push(treasurePrize(play.request, egg));
    }
    return status;
}

Value collectTreasureEgg(ActivityPlay& play) {
    Request& request = play.request;
    const int64_t egg = request.data["egg_idx"].asInt(-1), today = dayOfRun(play, treasureEggs(play));
    // Comes before the payment, so a refused egg costs no chips.
    if (egg < 0 || egg > today || play.state["eggs"].has(egg)) return request.refuse("that egg is not due");
    // Egg 2 is free until the start of the run plus 3 days; once the day shown to him reaches
    // that, it counts as missed.
    const int64_t nextDay = play.run.start + (egg + 1) * kDaySeconds;
    const bool wasMissed = nextDay <= request.server.calendar().dayShown(request);
    // pay() is reached only for a missed egg, and the egg is marked only after it succeeds, so one
    // he cannot afford stays open.
    if (wasMissed && !request.pay(kChipsForMissedEgg, Money::Chips)) return request.refuse("too few chips");
    play.state.edit("eggs").set(std::to_string(egg), true);
    Value prize = request.grant(treasurePrize(request, egg));
    request.tellChips(prize);
    return Value::map({{"prize_result", prize}, {"birthday_egg_info", treasureStatus(play)}});
}

void addTreasure(Commands& commands) {
    ActivityFeature treasure(commands, {"birthday_treasure"});
    treasure.addBlock("birthday_egg_info", {"login", "keepalive"}, treasureStatus);
    treasure.add("collect_birthday_eggs_daily_prize", collectTreasureEgg);
}

}
}

void loadBirthdayParty(Commands& commands) {
    festival::addCake(commands);
    festival::addTreasure(commands);
}

}
