// The blind boxes. docs/protocol/store-deals.md. A player's record: {end, chosen, bought, waiting}; the standing offer
// has an `end` from the moment it is triggered.

#include "server/features/deals/Deals.h"

namespace ravo::server {

namespace blindBoxes {
namespace {

using namespace deals;

constexpr double kPrice = 2.99;
constexpr int kBoxes = 3, kLeastTimes = 2, kMostTimes = 5;
// With a bet of 1,000 the offer comes when fewer than 10,000 coins are left.
constexpr int kShortOfBets = 10;  // a balance below so many bets triggers the offer
constexpr int64_t kOfferSeconds = 7200, kRefreshSeconds = 1800;

// What differs between the two offers that share this code. The handlers hold references to a
// Kind, so it has to outlive the commands.
struct Kind {
    Skins skins;
    int id;
    std::string key;  ///< of its record
    // A triggered offer has its own end in the player's record; the other lasts as long as its
    // run.
    bool isTriggered;

    std::string productKey() const { return key + "_store_info"; }
};
const Kind kStanding{{"blind_box_promotion"}, 24012, "blind_box_promotion", true};
const Kind kHalloween{{"halloween_box_promotion"}, 21105, "blind_box_activity", false};

int64_t secondsNow(const ActivityPlay& play) { return static_cast<int64_t>(play.request.server.now()); }
// Even player numbers are group 1, odd ones group 0. Only group 1 is given a refresh time.
int testGroup(const Request& request) { return request.player().id() % 2 == 0 ? 1 : 0; }

int64_t endOf(const ActivityPlay& play, const Kind& kind) {
    // A standing offer that has not been triggered has no `end` yet, and so is not on sale.
    return kind.isTriggered ? play.state["end"].asInt() : play.run.end;
}

bool isOnSale(const ActivityPlay& play, const Kind& kind) {
    // One box a run: after the purchase the offer is closed, even with time left.
    return play.isOn() && endOf(play, kind) > secondsNow(play) && !play.state.has("bought");
}

/// In the future, or 0.
int64_t nextRefresh(const ActivityPlay& play) {
    const int64_t next = secondsNow(play) + kRefreshSeconds;
    // Right after the trigger, with 7,200 seconds to go, this is 1,800 seconds ahead. With 1,800
    // or fewer left it is 0, as the offer would be over by then.
    return testGroup(play.request) == 1 && isOnSale(play, kStanding) && next < endOf(play, kStanding) ? next : 0;
}

Value boxRecord(ActivityPlay& play, const Kind& kind) {
    const Value prize = WaitingResult(play.state).shown();
    // The two flags follow each other: both are 0 before the purchase, collect_flag is 1 while the
    // prize waits, and purchase_count is 1 once it has been collected.
    Value record = Value::map({{"collect_flag", prize ? 1 : 0},
                               {"purchase_count", play.state.has("bought") && !prize ? 1 : 0},
                               {"is_choosed", play.state["chosen"].asInt()},
                               {"end_ts", endOf(play, kind)}});
    if (prize) record.set("prize", prize);
    if (kind.isTriggered) record.set("is_random_triggered", 1).set("refresh_end_ts", nextRefresh(play));
    return record;
}

Value boxProduct(ActivityPlay& play, const Kind& kind) {
    if (!isOnSale(play, kind)) return {};
    // max_coins is the best case, the coins for the price times 5.
    return offerRecord(play.request, kind.id, kPrice).set("max_coins", coinsFor(play.request, kPrice) * kMostTimes);
}

// Both kinds register the same commands, so each answers only for its own id and otherwise returns
// an empty Value.
bool isAskedFor(const ActivityPlay& play, const Kind& kind) { return play.request.data["act_id"].asInt() == kind.id; }

Value pickBox(ActivityPlay& play, const Kind& kind) {
    if (!isAskedFor(play, kind)) return {};
    const int64_t number = play.request.data["index"].asInt();
    if (!isOnSale(play, kind) || number < 1 || number > kBoxes) return play.request.refuse("no such box is on offer");
    // The first choice stands. A later pick gets the record with the old number and no refusal.
    if (!play.state.has("chosen")) play.state.set("chosen", number);
    return Value::map({{kind.key, boxRecord(play, kind)}});
}

void sellBox(ActivityPlay& play, Sale& sale) {
    // The factor is drawn at the sale, from 2 to 5, without looking at the box he chose.
    const int64_t times = play.request.server.random().whole(kLeastTimes, kMostTimes);
    sale.type = "activity";
    // The coins wait in the record instead of being granted here; collectBox pays them, also after
    // the offer has ended.
    WaitingResult(play.state).put(coinPrize(coinsFor(play.request, sale.price) * times));
    play.state.set("bought", true);
}

Value collectBox(ActivityPlay& play, const Kind& kind) {
    if (!isAskedFor(play, kind)) return {};
    const Value prize = WaitingResult(play.state).collect(play.request);
    return prize ? Value::map({{"prize_result", prize}, {kind.key, boxRecord(play, kind)}}) : prize;
}

ActivityFeature addBox(Commands& commands, const Kind& kind) {
    ActivityFeature box(commands, kind.skins);
    box.showsResults();
    for (const char* reply : {"login", "keepalive"})
        commands.join(reply, [&kind](Request& request, Value& data) {
            ActivityPlay play = ActivityFeature::openAnyTime(request, kind.skins);
            // Unlike isOnSale this leaves out `bought`, so a buyer still sees the record until the
            // offer ends. A prize that waits keeps it in the reply even after that.
            const bool isOffered = play.isOn() && endOf(play, kind) > secondsNow(play);
            if (isOffered || WaitingResult(play.state).count() > 0) data.set(kind.key, boxRecord(play, kind));
        });
    box.addBlock(kind.productKey(), {"store_info"}, [&kind](ActivityPlay& play) { return boxProduct(play, kind); });
    box.add("pick_blind_box", [&kind](ActivityPlay& play) { return pickBox(play, kind); });
    box.sell(kind.id, sellBox);
    box.onPurchase([&kind](ActivityPlay& play, Sale& sale, Value& reply) {
        // Compared because purchases of other offers can arrive here too.
        if (sale.offer == kind.id) reply.set(kind.key, boxRecord(play, kind));
    });
    box.addAnyTime("collect_blind_box_prize", [&kind](ActivityPlay& play) { return collectBox(play, kind); });
    return box;
}

// ---- The standing offer's trigger and refresh ----

void announce(ActivityPlay& play, Value& reply) {
    // Here the product stands beside the record, while refreshBox puts it inside store_info.
    reply.set(kStanding.key, boxRecord(play, kStanding)).set(kStanding.productKey(), boxProduct(play, kStanding));
}

/// Once a run.
void triggerWhenShort(ActivityPlay& play, const Spin& spin, Value& result) {
    // `end` stays in the record when the offer is over, and that is what keeps it from being
    // triggered again.
    if (play.state.has("end") || play.request.player().balance() >= kShortOfBets * spin.bet) return;
    // Must be set before announcing, because boxProduct is empty until the offer is on sale.
    play.state.set("end", play.endAfter(kOfferSeconds));
    announce(play, result);
}

void remindOnLeaving(ActivityPlay& play, Value& reply) {
    if (!isOnSale(play, kStanding) || play.state.has("reminded")) return;
    // He is reminded once, and only while he can still buy.
    play.state.set("reminded", true);
    announce(play, reply);
}

Value refreshBox(ActivityPlay& play) {
    // Answers with a map without fields, not an empty Value, when there is nothing to refresh.
    if (!isOnSale(play, kStanding)) return Value::map();
    return Value::map({{kStanding.key, boxRecord(play, kStanding)},
                       {"store_info", Value::map({{kStanding.productKey(), boxProduct(play, kStanding)}})}});
}

}
}

void loadBlindBoxes(Commands& commands) {
    using namespace blindBoxes;
    addBox(commands, kHalloween);
    ActivityFeature standing = addBox(commands, kStanding);
    // Just the standing offer gets the trigger, the reminder and the refresh; the other kind is on
    // sale from the start of its run.
    standing.onPaidSpin(triggerWhenShort);
    standing.join("out_of_theme", remindOnLeaving);
    standing.addAnyTime("refresh_blind_box", refreshBox);
}

}
