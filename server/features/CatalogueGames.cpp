// The games that a purchase unlocks: ferris wheel, matrix, texas party and pinball. docs/protocol/catalogue.md.

#include "server/GameServer.h"
#include "server/features/catalogue/Packs.h"

#include <algorithm>

namespace ravo::server {

namespace {

Value coinPrizesWorth(ActivityPlay& play, std::initializer_list<double> dollars) {
    Value prizes = Value::list();
    // The prizes keep the order of the dollars. The games below draw a place and not a prize, so
    // reordering an argument list changes what a place means to the client.
    for (const double worth : dollars) prizes.push(packs::coins(play, worth));
    return prizes;
}

}

// ---- The ferris wheel. State: {spins, free_spins, free_day} ----

namespace ferris {
namespace {

constexpr int kOffer = 20085, kPackSpins = 3;
constexpr double kPackPrice = 2.99, kLeastStorePrice = 9.99;

Value prizes(ActivityPlay& play) {
    // The 0 only holds the seventh place, which the next line fills with chips. The wheel has
    // eight places, and the chips are at place 6 counted from 0.
    Value wheel = coinPrizesWorth(play, {0.3, 0.5, 0.7, 1, 1.5, 2, 0, 5});
    return wheel.set(6, packs::chips(30));
}

// Without a stored day the answer is -1, which is no day of the server, so a new player has a free
// spin due.
bool isFreeSpinDue(ActivityPlay& play) { return play.state["free_day"].asInt(-1) != play.request.server.today(); }

Value record(ActivityPlay& play) {
    const Value result = WaitingResult(play.state).shown();
    // Places are sent from 1, as spin stores them, and -1 stands for no result waiting.
    return Value::map({{"win_index", result["win_index"].asInt(-1)},
                       {"spin_type", result["spin_type"]},
                       {"purchase_spin_times", play.state["spins"].asInt()},
                       {"free_spin_times", play.state["free_spins"].asInt()},
                       {"can_get_free_spin", isFreeSpinDue(play) ? 1 : 0}});
}

/// `kind` is "spins" or "free_spins".
Value takeAllSpins(ActivityPlay& play, const char* kind) {
    const Value wheel = prizes(play);
    Value won = Value::list();
    // Each spin is played as it is taken off the count, so when the loop ends the count is 0 and a
    // second call wins nothing more. The prizes are returned as one sum and are not granted here.
    for (; play.state[kind].asInt() > 0; packs::count(play.state, kind, -1))
        won.push(wheel[packs::draw(play, wheel.size())]);
    return packs::sum(won);
}

Value spin(ActivityPlay& play) {
    // Free spins go first, so bought ones are used when no free one is left.
    const bool isFree = play.state["free_spins"].asInt() > 0;
    // Both refusals come before the count goes down, so a refused request costs no spin. One
    // result must be collected before the next spin, and record has just one to show.
    if (WaitingResult(play.state).count() > 0) return play.request.refuse("a prize waits");
    if (!isFree && play.state["spins"].asInt() <= 0) return play.request.refuse("no spin is left");
    packs::count(play.state, isFree ? "free_spins" : "spins", -1);
    const Value wheel = prizes(play);
    const int64_t place = packs::draw(play, wheel.size());
    // The prize is stored and not paid: collect does that. The wheel goes with it, so that the
    // client can be shown the one it was drawn from even if the amounts have changed since.
    WaitingResult(play.state)
        .put(wheel[place], Value::map({{"win_index", place + 1}, {"spin_type", isFree ? "free" : "purchase"}}), wheel);
    return Value::map({{"zorlex_ferris", record(play)}});
}

Value takeFreeSpin(ActivityPlay& play) {
    if (!isFreeSpinDue(play)) return play.request.refuse("today's free spin is taken");
    play.state.set("free_day", play.request.dayOfGift(play.state["free_day"]));
    // This adds to the count and plays nothing; the player still has to send the spin, which then
    // finds it under free_spins.
    packs::count(play.state, "free_spins");
    return Value::map({{"zorlex_ferris", record(play)}});
}

Value collect(ActivityPlay& play) {
    Value reply = WaitingResult(play.state).collect(play.request);
    return reply ? reply.set("zorlex_ferris", record(play)) : reply;
}

void addSpins(ActivityPlay& play, int spins, Value& reply) {
    packs::count(play.state, "spins", spins);
    reply.set("zorlex_ferris", record(play));
}

void load(Commands& commands) {
    ActivityFeature wheel(commands, {"zorlex_ferris", "zorlex_ferris_stamps"});
    wheel.addBlock("zorlex_ferris", {"login", "keepalive"}, [](ActivityPlay& play) {
        // The wheel itself is sent with login and keepalive alone. The replies to spin and collect
        // carry the shorter record.
        return record(play).set("total_prize", WaitingResult(play.state).table(prizes(play)));
    });
    wheel.addBlock("zorlex_ferris_spin", {"store_info"}, [](ActivityPlay& play) {
        return packs::item(play, kOffer, kPackPrice).set("spin_num", kPackSpins);
    });
    packs::sell(
        wheel, kOffer, [](ActivityPlay& play, Sale&, Value& reply) { addSpins(play, kPackSpins, reply); },
        "zorlex_ferris_spin");
    wheel.onPurchase([](ActivityPlay& play, Sale& sale, Value& reply) {
        // A large enough purchase in the store brings one spin on top of what it sells: at 9.99 he
        // gets it, at 4.99 he does not.
        if (sale.type == "store" && sale.price >= kLeastStorePrice) addSpins(play, 1, reply);
    });
    // Bought and free spins are settled apart, each with its own count, but both are played out by
    // the same method.
    wheel.owes([](ActivityPlay& play) { return takeAllSpins(play, "spins"); });
    wheel.keeps({"free_spins"}, [](ActivityPlay& play) { return takeAllSpins(play, "free_spins"); });
    wheel.add("zorlex_ferris_spin", spin);
    wheel.add("get_zorlex_ferris_free_spin", takeFreeSpin);
    wheel.addAnyTime("collect_zorlex_ferris_prize", collect);
}

}
}

// ---- The matrix. State: {spins} ----

namespace matrix {
namespace {

constexpr int kOffer = 24003, kLargePrizeOdds = 10;
// addSpins finds the pack by its price, so no two rows may share one. The load method keeps
// references to these rows in its lambdas, which works because the table lives as long as the
// program.
constexpr struct {
    const char* key;
    double price;
    int spins;
} kPacks[] = {{"zorlex_matrix_pay_normal", 1.99, 2}, {"zorlex_matrix_pay_large", 4.99, 6}};

Value normalPrizes(ActivityPlay& play) { return coinPrizesWorth(play, {0.3, 0.5, 0.8, 1, 1.5}).push(packs::chips(20)); }
Value largePrizes(ActivityPlay& play) { return coinPrizesWorth(play, {4, 8}); }
// The normal prizes are first and the large ones second, and record reads them by these places.
// The six normal ones are places 1 to 6 for the client, and the two large ones 7 and 8.
Value allPrizes(ActivityPlay& play) { return Value::list({normalPrizes(play), largePrizes(play)}); }

Value record(ActivityPlay& play) {
    const Value prizes = WaitingResult(play.state).table(allPrizes(play));
    Value entries = Value::list();
    // Every kind in a prize becomes an entry of its own, nested as [[kind, amount]]. A normal
    // prize of two kinds would take two entries and push the later ones out of step with win_idx.
    for (const Value& prize : prizes[0].items())
        for (const auto& [kind, amount] : prize.fields()) entries.push(Value::list({Value::list({kind, amount})}));
    const Value result = WaitingResult(play.state).shown();
    // With no result waiting the client gets an empty map under "disconnect" and not an empty
    // value.
    return Value::map({{"prize_type", play.run.fields["prize_type"].asText("base")},
                       {"spin_num", play.state["spins"].asInt()},
                       {"prize_normal", entries},
                       {"prize_large", prizes[1]},
                       {"disconnect", result ? result : Value::map()}});
}

/// Draws a prize, and the place that it has when the large ones follow the normal ones, from 1.
std::pair<Value, int64_t> drawPrize(ActivityPlay& play) {
    // One of the ten outcomes of this draw leads to the large prizes, and a second draw picks the
    // place among them.
    const bool isLarge = packs::draw(play, kLargePrizeOdds) == 0;
    const Value prizes = isLarge ? largePrizes(play) : normalPrizes(play);
    const int64_t place = packs::draw(play, prizes.size());
    // The second large prize has place 1 in its own list, so it becomes 6 + 1 + 1 = 8.
    const auto before = static_cast<int64_t>(isLarge ? normalPrizes(play).size() : 0);
    return {prizes[place], before + place + 1};
}

Value takeAllSpins(ActivityPlay& play) {
    Value won = Value::list();
    // Spins left over are drawn just as played ones are, with the same odds for a large prize.
    // Their places are dropped, since nobody sees them land.
    for (; play.state["spins"].asInt() > 0; packs::count(play.state, "spins", -1)) won.push(drawPrize(play).first);
    return packs::sum(won);
}

Value spin(ActivityPlay& play) {
    // As on the ferris wheel, a waiting prize or an empty count is refused before anything is
    // taken.
    if (WaitingResult(play.state).count() > 0) return play.request.refuse("a prize waits");
    if (play.state["spins"].asInt() <= 0) return play.request.refuse("no spin is left");
    packs::count(play.state, "spins", -1);
    const auto [prize, place] = drawPrize(play);
    WaitingResult(play.state).put(prize, Value::map({{"win_idx", place}}), allPrizes(play));
    return Value::map({{"zorlex_matrix24003", record(play)}});
}

Value collect(ActivityPlay& play) {
    const Value prize = WaitingResult(play.state).collect(play.request);
    return prize ? Value::map({{"prize", prize}, {"zorlex_matrix24003", record(play)}}) : prize;
}

void addSpins(ActivityPlay& play, Sale& sale, Value& reply) {
    for (const auto& pack : kPacks)
        if (pack.price == sale.price) packs::count(play.state, "spins", pack.spins);
    reply.set("zorlex_matrix24003", record(play));
}

void load(Commands& commands) {
    ActivityFeature game(commands, {"zorlex_matrix"});
    game.addBlock("zorlex_matrix24003", {"login", "keepalive"}, record);
    for (const auto& pack : kPacks)
        game.addBlock(pack.key, {"store_info"}, [&pack](ActivityPlay& play) {
            return packs::item(play, kOffer, pack.price).set("spin_num", pack.spins);
        });
    packs::sell(game, kOffer, addSpins, "zorlex_matrix_pay");
    game.owes(takeAllSpins);
    game.add("zorlex_matrix_spin_up", spin);
    game.addAnyTime("collect_zorlex_matrix", collect);
}

}
}

// ---- Texas party. State: {suits: {<suit>: true}, collected: [win_idx], free_taken, special_taken} ----

namespace texas {
namespace {

constexpr int kOffer = 20094, kSuits = 4;

Value prizes(ActivityPlay& play) { return coinPrizesWorth(play, {0.5, 1, 3}).push(packs::chips(40)); }
Value specialPrize(ActivityPlay& play) { return packs::coins(play, 10); }

Value status(ActivityPlay& play) {
    Value suits = Value::list();
    // Suits run from 1 to 4 in the state, and the list has them in that order: a player with suits
    // 1 and 3 sees [1, 0, 1, 0].
    for (int suit = 1; suit <= kSuits; ++suit) suits.push(play.state["suits"].has(suit) ? 1 : 0);
    Value record =
        Value::map({{"item", packs::item(play, kOffer, 2.99)},
                    {"prize_list", WaitingResult(play.state).table(prizes(play))},
                    {"special_prize", specialPrize(play)},
                    {"collected_list", play.state.has("collected") ? play.state["collected"] : Value::list()},
                    {"special_card_list", suits},
                    {"special_card_collected", play.state.has("special_taken") ? 1 : 0},
                    {"free_spin_times", play.state.has("free_taken") ? 0 : 1}});
    // The key is there only while a draw waits to be collected.
    if (const Value draw = WaitingResult(play.state).shown()) record.set("disconnection", draw);
    return record;
}

/// The card is of a suit that he lacks, while there is one.
void drawCard(ActivityPlay& play) {
    int64_t suit = packs::draw(play, kSuits) + 1;
    // A suit that he has moves on to the next, and 4 wraps to 1. With 2 and 3 in hand, a draw of 2
    // goes on to 3 and then to 4. So four cards always complete the set; after that the loop stops
    // after four tries, back at the suit that was drawn.
    for (int tries = 0; tries < kSuits && play.state["suits"].has(suit); ++tries) suit = suit % kSuits + 1;
    play.state.edit("suits").set(std::to_string(suit), true);
    const Value all = prizes(play);
    const int64_t place = packs::draw(play, all.size());
    // The suit counts from the moment of the draw, but the prize waits until it is collected.
    WaitingResult(play.state).put(all[place], Value::map({{"special_card", suit}, {"win_idx", place + 1}}), all);
}

Value drawForFree(ActivityPlay& play) {
    if (play.state.has("free_taken")) return play.request.refuse("the free draw is taken");
    // Nothing in this game clears the mark, so the free draw comes once for as long as this state
    // lasts.
    play.state.set("free_taken", true);
    drawCard(play);
    return Value::map({{"texas_party_status", status(play)}});
}

Value collect(ActivityPlay& play) {
    // The draw must be read before the collect, which takes it off the waiting ones; its win_idx
    // is needed below for the list of collected places.
    const Value draw = WaitingResult(play.state).shown();
    const Value prize = WaitingResult(play.state).collect(play.request);
    if (!prize) return prize;
    play.state.edit("collected").push(draw["win_idx"]);
    return Value::map({{"texas_prize", prize}, {"texas_party_status", status(play)}});
}

/// None when it is not due.
Value takeSpecial(ActivityPlay& play) {
    // All four suits are needed, and the mark is set before the prize is handed over. Both
    // collectSpecial and the owed prizes use this, so it is paid by one of them and not by both.
    // Granting it is left to the caller.
    if (play.state["suits"].size() < kSuits || play.state.has("special_taken")) return {};
    play.state.set("special_taken", true);
    return specialPrize(play);
}

Value collectSpecial(ActivityPlay& play) {
    const Value prize = takeSpecial(play);
    if (!prize) return play.request.refuse("the special prize is not due");
    return Value::map({{"special_card_prize", play.request.grant(prize)}, {"texas_party_status", status(play)}});
}

void load(Commands& commands) {
    ActivityFeature party(commands, {"texas_party"});
    party.addBlock("texas_party_status", {"login", "keepalive"}, status);
    packs::sell(party, kOffer, [](ActivityPlay& play, Sale&, Value& reply) {
        drawCard(play);
        reply.set("texas_party_status", status(play));
    });
    party.add("texas_free_spin", drawForFree);
    party.addAnyTime("collect_texas_party_prize", collect);
    party.add("collect_special_card_prize", collectSpecial);
    party.owes(takeSpecial);
}

}
}

// ---- Pinball. State: {games: those collected, bought}. Each game raises the big prize. ----

namespace pinball {
namespace {

// kBigPocket is the place of the big prize on the board, counted from 0. It must stay equal to the
// number of prizes that board lists before it, which is seven.
constexpr int kOffer = 23035, kBalls = 3, kBigPocket = 7, kMostRaises = 5;
constexpr double kPrice = 3.99, kFirstPrice = 1.99;

Value bigPrize(ActivityPlay& play) {
    // The worth goes from 5 dollars with no game collected to 10 after five, and further games
    // leave it at 10.
    return packs::coins(play, 5 + static_cast<double>(std::min<int64_t>(play.state["games"].asInt(), kMostRaises)));
}

Value board(ActivityPlay& play) { return coinPrizesWorth(play, {0.2, 0.3, 0.4, 0.5, 0.7, 1, 2}).push(bigPrize(play)); }

Value record(ActivityPlay& play) {
    // While a game waits this is the board that it was played on, so the big prize shown is the
    // one he could hit then.
    const Value pockets = WaitingResult(play.state).table(board(play));
    return Value::map({{"reward_board", pockets},
                       {"prize", pockets},
                       {"big_prize", pockets[kBigPocket]},
                       {"big_prize_pos", Value::list({kBigPocket})},
                       {"season", play.run.fields["prize_type"].asText("atw")},
                       {"disconnection", WaitingResult(play.state).shown()}});
}

/// The first game of a run costs half, and brings the coins of the others.
Value saleList(ActivityPlay& play) {
    const bool isFirst = !play.state.has("bought");
    Value item = offerRecord(play.request, kOffer, isFirst ? kFirstPrice : kPrice)
                     .set("coins", packCoins(play.request, kPrice))
                     .set("ball_num", kBalls);
    if (isFirst) item.set("original_price", kPrice);
    return Value::map({{"sale_list", Value::list({item})}});
}

void sellGame(ActivityPlay& play, Sale& sale) {
    sale.type = "activity";
    // This has to read "bought" before dropBalls sets it; in the other order the first game would
    // bring the coins of 1.99 and not those of 3.99.
    sale.coins = packCoins(play.request, play.state.has("bought") ? sale.price : kPrice);
}

void dropBalls(ActivityPlay& play, Sale& sale, Value& reply) {
    if (sale.offer != kOffer) return;
    const Value pockets = board(play);
    Value game;
    // The counts start with a 0 for each pocket, so that the list is as long as the board and the
    // pockets that no ball hits are in it too.
    for (size_t i = 0; i < pockets.size(); ++i) game.edit("picked_list").push(0);
    for (int ball = 0; ball < kBalls; ++ball) {
        const int64_t pocket = packs::draw(play, pockets.size());
        const int64_t before = game["picked_list"][pocket].asInt();
        game.edit("index_list").push(pocket);
        game.edit("reward_list").push(pockets[pocket]);
        // Balls in pockets 2, 7 and 2 give an index_list of [2, 7, 2] and a picked_list of [0, 0,
        // 2, 0, 0, 0, 0, 1].
        game.edit("picked_list").set(pocket, before + 1);
    }
    play.state.set("bought", true);
    // The three rewards are paid as one sum, in which a pocket that was hit twice counts twice.
    WaitingResult(play.state).put(packs::sum(game["reward_list"]), game, pockets);
    reply.set("pinball_madness", WaitingResult(play.state).shown());
}

Value collect(ActivityPlay& play) {
    const Value prize = WaitingResult(play.state).collect(play.request);
    if (!prize) return prize;
    // The old worth has to be taken before the count goes up, or there would be nothing to compare
    // with.
    const Value bigBefore = bigPrize(play);
    // A game counts when it is collected and not when it is bought, so the big prize rises after
    // he has taken his reward.
    packs::count(play.state, "games");
    Value result = record(play).set("collected_reward", prize);
    // The fifth game raises it from 9 to 10 dollars and the client is told; from the sixth on it
    // stays the same and both keys are left out.
    if (bigPrize(play) != bigBefore)
        result.set("updated_index", Value::list({kBigPocket})).set("updated_big_prize", bigPrize(play));
    return Value::map({{"pinball_madness", result}});
}

void load(Commands& commands) {
    ActivityFeature game(commands, {"pinball_madness", "multi_madness"});
    game.addBlock("pinball_madness", {"login", "keepalive"}, record);
    game.addBlock("pinball_madness", {"store_info"}, saleList);
    game.sell(kOffer, sellGame);
    // Unlike the other games this one does without packs::sell, so dropBalls is called for other
    // purchases too and has to test the offer itself.
    game.onPurchase(dropBalls);
    game.addAnyTime("collect_pinball_madness", collect);
}

}
}

void loadCatalogueGames(Commands& commands) {
    ferris::load(commands);
    matrix::load(commands);
    texas::load(commands);
    pinball::load(commands);
}

}
