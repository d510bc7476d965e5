// The Christmas raffle: draws for tokens, two jigsaws, and a prize for every twenty draws.

#include "engine/base/Clock.h"
#include "server/ActivityFeature.h"
#include "server/GameServer.h"
#include "server/activities/Rules.h"

namespace ravo::server {

namespace {

// The registration and bookRaffleTokens() both open the activity by this name, so they reach the
// same record.
constexpr char kRaffle[] = "christmas_raffle";
constexpr char kRaffleBlock[] = "christmas_lottery_status";
constexpr int kRaffleOffer = 60036;
constexpr int kFirstRaffleTokens = 3, kRaffleGraphTarget = 20;

// The order matters twice: raffleStatus() numbers the offer slots by it, and worthOfRaffleTokens()
// takes the first row as the price of a token.
constexpr struct {
    double price;
    int tokens;
} kRafflePacks[] = {{1.99, 3}, {4.99, 10}, {9.99, 25}};

// The name serves as the key of the piece count in the record, as the key of the status field and
// as the "puzzle_type" of a request. The piece is the prize kind by which the reel names it.
struct RaffleJigsaw {
    std::string_view name, piece, prizeField;
    int64_t size;
    double dollars;
};
constexpr RaffleJigsaw kRaffleJigsaws[] = {{"gold", "gold_christmas_puzzle", "gold_prize", 9, 10},
                                           {"silver", "silver_christmas_puzzle", "silver_prize", 4, 3}};

// A record without a count stands for the first three tokens. Code that changes the count has to
// start from this function, since reading the field with a default of 0 would lose them.
int64_t raffleTokens(const ActivityPlay& play) { return play.state["token"].asInt(kFirstRaffleTokens); }

int64_t raffleDollar(const ActivityPlay& play) { return plainCoins(play.request, 0.99); }

/// While draws are held, the reel stays what it was when they were made.
Value raffleRewards(ActivityPlay& play) {
    if (play.state.has("held_rewards")) return play.state["held_rewards"];
    const int64_t dollar = raffleDollar(play);
    const auto some = [](std::string_view kind, int count) { return Value::map({{kind, count}}); };
    // These eight rewards keep places 0 to 7, and the optional ones are appended after them. Held
    // draws are stored as places in this list, so its order gives them their meaning.
    Value rewards = Value::list({coinPrize(dollar), some("silver_christmas_puzzle", 1), coinPrize(dollar / 10),
                                 some("chips", 10), some("gold_christmas_puzzle", 1), coinPrize(dollar / 2),
                                 some("chips", 30), coinPrize(dollar / 5)});
    // The place of the tree tokens depends on this line: 9 when the rare bags are in the list, 8
    // when they are not. That is one reason why a draw keeps the list it was made from.
    if (play.request.server.isOn("atw")) rewards.push(some("bag_rare", 2));
    if (PlayersCalendar(play.request).isOn("xmas_tree")) rewards.push(some("christmas_tree_token", 10));
    return rewards;
}

Value jigsawPrize(ActivityPlay& play, const RaffleJigsaw& jigsaw) {
    return coinPrize(plainCoins(play.request, jigsaw.dollars));
}

Value raffleStatus(ActivityPlay& play) {
    Value status = Value::map({{"token", raffleTokens(play)},
                               {"one_dollar", raffleDollar(play)},
                               {"all_reward", raffleRewards(play)},
                               {"push_graph", play.state["push_graph"].asInt()},
                               {"push_graph_target", kRaffleGraphTarget}});
    const bool isMissionTokenDue = play.state["mission_day"] != play.request.server.today();
    if (isMissionTokenDue) status.set("razodod_uzederezu", Value::list({1}));
    int slot = 0;
    for (const auto& [price, tokens] : kRafflePacks)
        status.edit("christmas_lottery_pay_item")
            .push(offerRecord(play.request, kRaffleOffer, price, slot++)
                      .set("coins", packCoins(play.request, price))
                      .set("christmas_token", tokens));
    for (const RaffleJigsaw& jigsaw : kRaffleJigsaws) {
        // A slot shows 1 while its number is below the count of pieces. Two silver pieces give 1,
        // 1, 0, 0. Eleven gold ones fill all nine slots, and the two beyond them do not show.
        for (int64_t piece = 0; piece < jigsaw.size; ++piece)
            status.edit(jigsaw.name).push(piece < play.state[jigsaw.name].asInt() ? 1 : 0);
        status.set(jigsaw.prizeField, jigsawPrize(play, jigsaw));
    }
    // The held places go out with the status, next to the reel they refer to, so a client that
    // comes back can finish the draws.
    if (play.state.has("held")) status.set("disconnect", Value::map({{"spin", play.state["held"]}}));
    return status;
}

Value raffleReply(ActivityPlay& play) { return Value::map({{kRaffleBlock, raffleStatus(play)}}); }

Value payRafflePrize(ActivityPlay& play, const Value& prize) {
    // The grant needs its own statement. In a single chained expression raffleReply() would be
    // evaluated first, and the status would miss what the grant changes.
    const Value granted = play.request.grant(prize);
    return raffleReply(play).set("prize", granted);
}

Value drawRaffle(ActivityPlay& play) {
    const int64_t count = play.request.data["num"].asInt();
    if (count != 1 && count != 10) return play.request.refuse("one draw or ten");
    // Draws that are still held are sent again instead of new ones being made, so a repeated
    // request costs no tokens. This also keeps two batches from mixing in "held".
    if (play.state.has("held")) return raffleReply(play);
    // Too few tokens give a normal reply with the current status and an error code, not a refusal,
    // so the client also learns the true count.
    if (raffleTokens(play) < count) return raffleReply(play).set("err_code", 1);

    // The list is read once, before the first draw. Its size bounds the draws, and the same list
    // is stored with them, so the places stay valid if the rewards change before the prize is
    // collected.
    const Value rewards = raffleRewards(play);
    const auto last = static_cast<int64_t>(rewards.size()) - 1;
    for (int64_t i = 0; i < count; ++i) play.state.edit("held").push(play.request.server.random().whole(0, last));
    play.state.set("held_rewards", rewards);
    // The new count has to be stored before the bought tokens are capped by it. With 13 tokens, 10
    // of them bought, one draw leaves 12 and still 10 bought. Ten draws leave 3, and all 3 count
    // as bought.
    play.state.set("token", raffleTokens(play) - count);
    // Draws take the tokens that he has earned first.
    play.state.set("bought", std::min(play.state["bought"].asInt(), raffleTokens(play)));
    // Progress counts when draws are made, not when their prizes are collected. Ten draws add 10
    // at once.
    play.state.set("push_graph", play.state["push_graph"].asInt() + count);
    return raffleReply(play);
}

/// None when no draws are held.
Value takeRaffleDraws(ActivityPlay& play) {
    // The rewards are read while "held_rewards" is still in the record, so the places are looked
    // up in the list they were drawn from.
    const Value held = play.state["held"], rewards = raffleRewards(play);
    if (held.empty()) return {};
    // Amounts of the same kind are added up: draws at places 3 and 6 give one entry of 40 chips.
    Value prize = Value::map();
    for (const Value& drawn : held.items())
        for (const auto& [kind, amount] : rewards[drawn.asInt()].fields())
            prize.set(kind, prize[kind].asInt() + amount.asInt());
    // The raffle registers a prize kind for its tokens alone, so the jigsaw pieces are added to
    // the record here. A draw without pieces adds 0.
    for (const RaffleJigsaw& jigsaw : kRaffleJigsaws)
        play.state.set(jigsaw.name, play.state[jigsaw.name].asInt() + prize[jigsaw.piece].asInt());
    // Both fields go together. A "held" left behind would block the next draw, and a
    // "held_rewards" left behind would freeze the reel.
    play.state.erase("held");
    play.state.erase("held_rewards");
    return prize;
}

Value collectRaffleDraws(ActivityPlay& play) {
    // The take functions change the record and return a prize without granting it. The collect
    // functions grant it and reply, while takeAllOfRaffle() uses the same take functions to add up
    // what is owed.
    const Value prize = takeRaffleDraws(play);
    return prize ? payRafflePrize(play, prize) : play.request.refuse("no draws are held");
}

/// None when it is not complete. Pieces beyond a whole jigsaw count for the next one.
Value takeRaffleJigsaw(ActivityPlay& play, const RaffleJigsaw& jigsaw) {
    const int64_t pieces = play.state[jigsaw.name].asInt();
    if (pieces < jigsaw.size) return {};
    play.state.set(jigsaw.name, pieces - jigsaw.size);
    return jigsawPrize(play, jigsaw);
}

Value collectRaffleJigsaw(ActivityPlay& play) {
    // A jigsaw that is named but not complete falls through the loop to the same refusal as an
    // unknown name.
    for (const RaffleJigsaw& jigsaw : kRaffleJigsaws)
        if (play.request.data["puzzle_type"].text() == jigsaw.name)
            if (const Value prize = takeRaffleJigsaw(play, jigsaw)) return payRafflePrize(play, prize);
    return play.request.refuse("no such complete jigsaw");
}

/// None when he has drawn too little.
Value takeRaffleGraph(ActivityPlay& play) {
    // Draws beyond the target stay for the next prize. With 45 draws one prize leaves 25, a second
    // leaves 5, and then none is due.
    const int64_t draws = play.state["push_graph"].asInt();
    if (draws < kRaffleGraphTarget) return {};
    play.state.set("push_graph", draws - kRaffleGraphTarget);
    return coinPrize(plainCoins(play.request, 1.99));
}

Value collectRaffleGraph(ActivityPlay& play) {
    const Value prize = takeRaffleGraph(play);
    return prize ? payRafflePrize(play, prize) : play.request.refuse("too few draws");
}

/// Tokens at the price of the smallest pack.
Value worthOfRaffleTokens(ActivityPlay& play, int64_t tokens) {
    // The product comes before the division so that less is lost to rounding. If the pack were
    // worth 1000 coins, ten tokens would give 3333, while dividing first would give 3330.
    return coinPrize(plainCoins(play.request, kRafflePacks[0].price) * tokens / kRafflePacks[0].tokens);
}

/// Tokens that he has bought are paid. The next run adds its first ones, once, to the others.
Value takeAllOfRaffle(ActivityPlay& play) {
    // The sale serves only to add up prizes here. Nothing is granted in this function, and the
    // caller gets the sum.
    Sale sum;
    const int64_t bought = play.state["bought"].asInt();
    sum.addBonus(worthOfRaffleTokens(play, bought));
    // The bought tokens leave the count as they are paid. With 13 tokens, 10 of them bought, 3
    // stay, and the first three added below make 6.
    play.state.set("token", raffleTokens(play) - bought);
    play.state.erase("bought");
    // The held draws have to be settled before the jigsaws, since their pieces may complete one.
    sum.addBonus(takeRaffleDraws(play));
    for (const RaffleJigsaw& jigsaw : kRaffleJigsaws)
        while (const Value prize = takeRaffleJigsaw(play, jigsaw)) sum.addBonus(prize);
    while (const Value prize = takeRaffleGraph(play)) sum.addBonus(prize);
    // The mark keeps the first tokens from being added again if this runs a second time, for
    // example for tokens bought after the run. It also makes noteBoughtRaffleTokens() book
    // purchases itself.
    if (!play.state.has("is_over"))
        play.state.set("token", raffleTokens(play) + kFirstRaffleTokens).set("is_over", true);
    return sum.bonus;
}

// The first three tokens are a gift to the next run, so they are left out of the worth. Six tokens
// count as three, and fewer than three count as none.
Value worthOfKeptRaffleTokens(ActivityPlay& play) {
    return worthOfRaffleTokens(play, std::max<int64_t>(0, raffleTokens(play) - kFirstRaffleTokens));
}

void sellRaffleTokens(ActivityPlay& play, Sale& sale) {
    sale.type = "activity";
    sale.coins = packCoins(play.request, sale.price);
    // Prices are floating point, so they are matched within half a cent. The tokens become a bonus
    // of the sale and are not added to the record here. A price that matches no pack brings coins
    // alone.
    for (const auto& [price, tokens] : kRafflePacks)
        if (std::abs(price - sale.price) < 0.005) sale.addBonus(Value::map({{"christmas_token", tokens}}));
}

/// The prize of the purchase brings them. Where their run is over they are owed with what that has left.
void noteBoughtRaffleTokens(ActivityPlay& play, Sale& sale, Value&) {
    if (sale.offer != kRaffleOffer) return;
    // The count is read from the bonus that sellRaffleTokens() put into the sale. Without such a
    // bonus it is 0 and nothing is added.
    const int64_t tokens = sale.bonus["christmas_token"].asInt();
    play.state.set("bought", play.state["bought"].asInt() + tokens);
    // After the run the tokens are added here and taken out of the bonus, because
    // bookRaffleTokens() would otherwise add them a second time. They also count as bought, so the
    // next takeAllOfRaffle() pays for them and removes them.
    if (play.state.has("is_over")) {
        play.state.set("token", raffleTokens(play) + tokens);
        sale.bonus.erase("christmas_token");
    }
}

void bookRaffleTokens(Request& request, const Value& amount, Value& granted) {
    // Tokens can be granted while the raffle is not running, so the record is opened regardless of
    // that. They are booked before the check below, which holds back nothing but the news to the
    // client.
    ActivityPlay play = ActivityFeature::openAnyTime(request, {kRaffle});
    play.state.set("token", raffleTokens(play) + amount.asInt());
    if (!play.isOn()) return;
    // The granted prize carries just the new token count, while the full status goes out with the
    // status sync.
    granted.set(kRaffleBlock, Value::map({{"token", raffleTokens(play)}}));
    request.statusSync.set(kRaffleBlock, raffleStatus(play));
}

}

void loadChristmasRaffle(Commands& commands) {
    ActivityFeature raffle(commands, {kRaffle});
    // At login the status is sent even while draws are held, since its "disconnect" field is what
    // lets the client resume them.
    raffle.addBlock(kRaffleBlock, {"login"}, raffleStatus);
    // A record that arrives while the client shows held draws would make it begin again.
    raffle.addBlock(kRaffleBlock, {"keepalive"},
                    [](ActivityPlay& play) { return play.state.has("held") ? Value() : raffleStatus(play); });
    raffle.add("christmas_lottery_spin", drawRaffle);
    raffle.add("christmas_lottery_collect", collectRaffleDraws);
    raffle.add("christmas_puzzle_collect", collectRaffleJigsaw);
    raffle.add("christmas_lottery_push_graph_collect", collectRaffleGraph);
    raffle.sell(kRaffleOffer, sellRaffleTokens);
    raffle.onPurchase(noteBoughtRaffleTokens);
    raffle.owes(takeAllOfRaffle);
    // The fields "held", "held_rewards", "bought" and "is_over" are not in this list.
    // takeAllOfRaffle() settles the first three, and the mark belongs to the run that has ended.
    raffle.keeps({"token", "gold", "silver", "push_graph"}, worthOfKeptRaffleTokens);
    commands.addPrizeKind("christmas_token", bookRaffleTokens);
}

}
