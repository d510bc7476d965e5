// The halloween token store. docs/protocol/festivals.md.
// The player's record: {tokens, earned, redeemed: {<item>: times}, free_day, graph: its Track, card, card_active,
// card_day, mission_day, seen, payout: what a login after the end has offered for the tokens, {tokens, coins}}.

#include "server/LowestBet.h"
#include "server/features/festival/Prizes.h"
#include "server/features/razodod/FlameSeason.h"

#include <algorithm>

namespace ravo::server {

namespace festival {
namespace {

// One name for the activity, the player's record and the block in replies.
constexpr const char* kTokenStore = "halloween_store";
constexpr int64_t kTokensForSpin = 10, kTokensInFreeBox = 30, kTokensForMission = 50, kCoinsForToken = 50;
// The last two days of the run are for redeeming only: the tokens can still be spent, but spins,
// the free box and the mission bring no more.
constexpr int64_t kRedeemOnlySeconds = 2 * kDaySeconds;
// A floor opens for each need that is met. The 0 keeps the first one open for everybody.
constexpr int64_t kEarnedForFloor[] = {0, 500, 2000};
constexpr int64_t kEarnedForCard = 100;

// An item brings either coins or chips, and the other is 0. The price is in tokens, "most" is how
// many times a player may redeem it in all, and "floor" is the lowest floor that has it.
struct TokenItem {
    int64_t coins, chips, price, most, floor;
};
// The place in this list is the client's "store_id" and the key in "redeemed", so moving a row
// would give its count to another item.
constexpr TokenItem kTokenItems[] = {{2'000, 0, 10, 5, 1},    {0, 10, 100, 2, 1},      {25'000, 0, 150, 3, 1},
                                     {0, 50, 400, 2, 2},      {100'000, 0, 600, 2, 2}, {0, 200, 1500, 1, 3},
                                     {500'000, 0, 2500, 1, 3}};

// Works on the player's record for the length of one command. Most commands change the record and
// end in answer(), which tells the whole store anew. Tokens come in through earn(), and go out
// through redeem() or turnTokensIntoCoins().
class PlayersTokenStore {
public:
    explicit PlayersTokenStore(const ActivityPlay& play) : _request(play.request), _state(play.state), _run(play.run) {}

    int64_t endOfEarning() const { return _run.end - kRedeemOnlySeconds; }
    bool isEarning() const { return endOfEarning() > now(_request); }

    // Two counts: the purse, which redeeming lowers, and "earned", which it leaves alone. Floors,
    // the card and the graph go by the second, so spending never closes a floor.
    void earn(int64_t tokens) {
        Tokens(_state).add(tokens);
        count(_state, "earned", tokens);
    }

    // Not const, and not only a reading: graph() writes its points into the record and
    // tellPayout() stores or erases the offer.
    Value status() {
        Value items = Value::list(), steps = Value::list(), collected = Value::list();
        // Each row has the prize for one, the count 1, the price with the active card, the limit,
        // the times redeemed, and the floor. The braces are evaluated from left to right.
        for (int id = 0; const TokenItem& item : kTokenItems)
            items.push(Value::list(
                {prizeOf(item, 1), 1, priceOf(item), item.most, _state["redeemed"][id++].asInt(), item.floor}));
        const Track track = graph();
        for (int place = 0; const Track::Step& step : track.steps()) {
            steps.push(Value::map({{"target", step.target}, {"token", step.free["halloween_token"]}}));
            collected.push(flag(track.status(place++) == Track::Status::Collected));
        }
        return Value::map({{"store_info", items},
                           {"token", tokens()},
                           {"all_token", earned()},
                           {"bc_token", missionTokens()},
                           {"floor", floor()},
                           {"available_token", flag(isEarning())},
                           {"progress_end_ts", endOfEarning()},
                           {"final_chance", flag(!isEarning())},
                           {"game_start", flag(!mayDrawCard())},
                           {"ratio_get", flag(_state.has("card"))},
                           {"ratio_active", flag(_state.has("card_active"))},
                           {"ratio_list", Value::list({_state["card"].asInt()})},
                           {"first_flag", Value::list({flag(_state.has("seen"))})},
                           {"free_box_collected", flag(!isFreeBoxDue())},
                           {"free_box", Value::map({{"token", kTokensInFreeBox}})},
                           {"push_graph", steps},
                           {"push_graph_collected", collected},
                           {"coins", tellPayout()},
                           {"end", flag(isOver() && tokens() == 0)}});
    }

    Value redeem() {
        // A request that lacks its id or count ends up with -1 or 0, and both are refused below.
        const int64_t id = _request.data["store_id"].asInt(-1), times = _request.data["count"].asInt();
        if (id < 0 || id >= std::ssize(kTokenItems)) return _request.refuse("no such item");
        const TokenItem& item = kTokenItems[id];
        // The count is held against what is left of the limit, rather than added to what was
        // redeemed, so a huge count can't overflow here. It also bounds the multiplication of the
        // price.
        if (times < 1 || times > item.most - _state["redeemed"][id].asInt() || item.floor > floor())
            return _request.refuse("that item is not on offer");
        // At 20 percent off, two of the item for 150 cost 120 * 2 = 240 tokens. When the purchase
        // fails, neither the item's count nor the card is touched.
        const Value prize = Tokens(_state).buy(_request, priceOf(item) * times, prizeOf(item, times));
        if (!prize) return prize;
        count(_state.edit("redeemed"), std::to_string(id), times);
        // One redemption uses up an active card, whatever the count was. A card that is switched
        // off is kept for later.
        if (_state.has("card_active")) _state.set("card", false).set("card_active", false);
        return answer(prize);
    }

    /// That of the day that he saw when he tapped: earning may have ended meanwhile.
    Value collectFreeBox() {
        const int64_t day = _request.dayOfGift(_state["free_day"]);
        if (day >= endOfEarning() || _state["free_day"] == day) return _request.refuse("the box is not due");
        _state.set("free_day", day);
        earn(kTokensInFreeBox);
        return answer();
    }

    /// Mission 6 of Razodod Uzederezu gives tokens once a day.
    void payForMission(Value& reply) {
        // Taken before "mission_day" is set, because missionTokens() gives 0 once the day is
        // marked.
        const int64_t due = missionTokens();
        if (reply["index"] != FlameSeason::kPreSaleSlot || due == 0) return;
        _state.set("mission_day", _request.dayOfGift(_state["mission_day"]));
        earn(due);
        reply.set("halloween_token", due).set(kTokenStore, status());
    }

    /// The request names no prize, so it brings all that are due.
    Value collectGraph() { return payGraph() ? answer() : _request.refuse("no prize is due"); }

    /// These tokens count as earned: then another prize may be due.
    bool payGraph() {
        // Takes what is due for the total as it stands. With 950 earned and the first prize open,
        // its 50 tokens make 1000, so the next one is due only at the following call.
        const int64_t tokens = graph().takeAll()["halloween_token"].asInt();
        earn(tokens);
        return tokens > 0;
    }

    Value drawCard() {
        if (!mayDrawCard()) return _request.refuse("no card can be drawn");
        // The discount in percent: 10, 20, 30, 40 or 50.
        _state.set("card", 10 * _request.server.random().whole(1, 5));
        // The day is kept apart from the card, so a card that is used up today can't be followed
        // by another before tomorrow.
        _state.set("card_day", _request.dayOfGift(_state["card_day"]));
        return answer();
    }

    // Any value of "active" other than 1 switches the card off. It stays in the record and can be
    // switched on again.
    Value switchCard() {
        if (!_state.has("card")) return _request.refuse("he has no card");
        _state.set("card_active", _request.data["active"] == 1);
        return answer();
    }

    Value markSeen() {
        _state.set("seen", true);
        return answer();
    }

    /// The client credits what it was told, whatever the player's level and tokens are by now.
    Value turnTokensIntoCoins() {
        // A player who was never told an offer gets it worked out now, so the command also works
        // without a login after the end.
        if (isOver() && !_state.has("payout")) tellPayout();
        const int64_t told = _state["payout"]["tokens"].asInt();
        // spend() stands last because it takes the tokens: the other conditions must hold first.
        // It takes just the number that was offered.
        if (!isOver() || told == 0 || !Tokens(_state).spend(told))
            return _request.refuse("no tokens are to be paid out");
        _request.grant(coinPrize(_state["payout"]["coins"].asInt()));
        // The status in the answer runs tellPayout() again, which erases the paid offer, or makes
        // a new one for tokens that came in since.
        return answer();
    }

private:
    // Coins grow with the player's bets, chips don't.
    Value prizeOf(const TokenItem& item, int64_t times) {
        return item.coins > 0 ? coinPrize(atHisBets(_request, item.coins) * times) : chipPrize(item.chips * times);
    }

    // The status is made at this point, so callers must have finished their changes to the record.
    Value answer(Value reply = Value::map()) { return reply.set(kTokenStore, status()); }
    bool isOver() const { return _run.end <= now(_request); }
    int64_t tokens() const { return Tokens(_state).count(); }

    /// What the tokens are worth after the end.
    int64_t tellPayout() {
        // 120 tokens are worth 6000 coins before they are scaled to his bets. An offer is stored
        // only after the end, while tokens are left; otherwise a stale one is erased.
        const int64_t coins = atHisBets(_request, tokens() * kCoinsForToken);
        if (isOver() && tokens() > 0)
            _state.set("payout", Value::map({{"tokens", tokens()}, {"coins", coins}}));
        else
            _state.erase("payout");
        return coins;
    }

    int64_t earned() const { return _state["earned"].asInt(); }
    // With 700 earned the needs 0 and 500 are met, which gives floor 2.
    int64_t floor() const {
        return std::ranges::count_if(kEarnedForFloor, [&](int64_t need) { return earned() >= need; });
    }
    bool isFreeBoxDue() const { return isEarning() && _state["free_day"] != _request.server.today(); }

    int64_t missionTokens() const {
        return isEarning() && _state["mission_day"] != _request.server.today() ? kTokensForMission : 0;
    }

    // Needs enough earned tokens, no card in hand, and no draw made today.
    bool mayDrawCard() const {
        return earned() >= kEarnedForCard && !_state.has("card") && _state["card_day"] != _request.server.today();
    }

    // Multiplied before it is divided, so whole numbers suffice: 150 at 30 percent off is 150 * 70
    // / 100 = 105. Prices and discounts are all multiples of 10, so nothing is rounded.
    int64_t priceOf(const TokenItem& item) const {
        const int64_t discount = _state.has("card_active") ? _state["card"].asInt() : 0;
        return item.price * (100 - discount) / 100;
    }

    // The track keeps no count of its own: its points are set from "earned" each time. Its prizes
    // are tokens, which payGraph() earns in turn.
    Track graph() {
        const auto gift = [](int64_t tokens) { return Value::map({{"halloween_token", tokens}}); };
        const int64_t points = earned();
        return Track(_state.edit("graph").set("points", points),
                     {{200, gift(50)}, {1000, gift(200)}, {3000, gift(500)}});
    }

    Request& _request;
    Value& _state;
    ActivityRun _run;
};

/// After the end a login still tells of the tokens that are left.
void joinTokensLeft(Request& request, Value& reply) {
    Value& state = request.record(kTokenStore);
    // During the run the block is already in the reply and must not be replaced by this one.
    if (reply.has(kTokenStore) || Tokens(state).count() == 0) return;
    // An empty run stands for one that is over, so the status carries the offer for the tokens.
    reply.set(kTokenStore, PlayersTokenStore({request, state, kTokenStore, {}}).status());
}

void addTokenStore(Commands& commands) {
    using Store = PlayersTokenStore;
    constexpr std::pair<const char*, Value (Store::*)()> kCommands[] = {
        {"collect_halloween_store", &Store::redeem},
        {"collect_halloween_store_free_token", &Store::collectFreeBox},
        {"collect_halloween_store_push_graph", &Store::collectGraph},
        {"collect_halloween_store_game_start", &Store::drawCard},
        {"collect_halloween_store_active_ratio", &Store::switchCard},
        {"collect_halloween_store_first_flag", &Store::markSeen}};

    ActivityFeature feature(commands, {kTokenStore});
    feature.keeps({"tokens", "payout"});  // until "end_halloween_store" turns them into coins
    // Repeats until nothing is due, since the tokens of one prize can reach the next. They stay in
    // the purse, so no other prize is owed.
    feature.owes([](ActivityPlay& play) {
        while (Store(play).payGraph()) {
        }
        return Value();
    });
    // The lambda copies the method pointer: the table is local and is gone when the commands run.
    for (const auto& row : kCommands)
        feature.add(row.first, [method = row.second](ActivityPlay& play) { return (Store(play).*method)(); });
    feature.addAnyTime("end_halloween_store", [](ActivityPlay& play) { return Store(play).turnTokensIntoCoins(); });
    feature.onPaidSpin([](ActivityPlay& play, const Spin&, Value& result) {
        Store store(play);
        if (!store.isEarning()) return;
        store.earn(kTokensForSpin);
        result.set("halloween_token", kTokensForSpin).set(kTokenStore, store.status());
    });
    feature.join("bc_collect_mission", [](ActivityPlay& play, Value& reply) { Store(play).payForMission(reply); });
    feature.addBlock(kTokenStore, {"login", "keepalive"}, [](ActivityPlay& play) { return Store(play).status(); });
    commands.join("login", joinTokensLeft);
    // Lets the prizes of other features contain tokens. They go through earn(), so they count for
    // floors and the graph as well.
    commands.addPrizeKind("halloween_token", [](Request& request, const Value& amount, Value&) {
        Store(ActivityFeature::openAnyTime(request, {kTokenStore})).earn(amount.asInt());
    });
}

}
}

void loadTokenStore(Commands& commands) { festival::addTokenStore(commands); }

}
