// A new player's prizes for his first purchases, and his starter booster.

#include "server/ActivityFeature.h"
#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/activities/Rules.h"

#include <cmath>

namespace ravo::server {

namespace {

// Rewards a new player's first purchases on two tracks and hands him a booster once. Each use
// builds the track anew over its stored record: a purchase adds points, the login and keepalive
// replies carry the status, and a collect command turns a due step into a prize. Both tracks
// register the same collect command. The cumulative one goes by "prize_type" and the bonanza by
// "prize_idx", and either returns an empty value when its field is absent.
constexpr const char* kCollectPurchasePrize = "collect_new_user_purchase_prize";

/// 0 locked, 1 due, 2 collected.
int tierState(const Track& tiers, int index) { return static_cast<int>(tiers.status(index)); }

Value tierReply(const Value& prize, const char* key, const Value& status) {
    // An empty prize means nothing was collected, so the reply stays empty too and carries no
    // status.
    return prize ? Value::map({{"prize_info", prize}, {key, status}}) : Value();
}

// ---- Cumulative purchase: the points are cents, spent in his first week ----

constexpr const char* kCumulativeTiers[] = {"first", "second", "third"};

// The targets are cents, so 499 is reached at 4.99 spent. The steps share their index with
// kCumulativeTiers and with the loop over three in the collect command, so a new step needs a
// change in all three places.
Track cumulativeTiers(Request& request) {
    return Track(request.record("cumulative_purchase"), {{499, coinPrize(coinsFor(request, 4.99))},
                                                         {1999, coinPrize(coinsFor(request, 29.99))},
                                                         {4999, coinPrize(coinsFor(request, 99.99))}});
}

/// The tiers count no further than the last one.
int64_t centsSpent(Request& request) {
    // A record without "spent" falls back on the points of the track.
    return request.record("cumulative_purchase")["spent"].asInt(cumulativeTiers(request).points());
}

int64_t endOfFirstWeek(Request& request) { return request.player()["register_time"].asInt() + 7 * 86'400; }
// The end itself is outside the week: registered at 1,000,000, he has until just before 1,604,800.
bool isInFirstWeek(Request& request, double time) { return time < static_cast<double>(endOfFirstWeek(request)); }
bool isInFirstWeek(Request& request) { return isInFirstWeek(request, request.server.now()); }

Value cumulativeStatus(Request& request) {
    const Track tiers = cumulativeTiers(request);
    const double spent = static_cast<double>(centsSpent(request)) / 100;
    Value status = Value::map({{"end_ts", endOfFirstWeek(request)}, {"new_user_tp", spent}});
    int index = 0;
    for (const Track::Step& step : tiers.steps()) {
        status.edit("price_table").push(Value::list({step.target / 100.0}));
        status.edit("prize_config").push(step.free);
        // The states are keyed by tier name, while prices and prizes are lists in step order; one
        // index keeps them together.
        status.edit("disconnect").set(kCumulativeTiers[index], tierState(tiers, index));
        ++index;
    }
    return status;
}

void addCumulativePurchase(Commands& commands) {
    Feature cumulative(commands, "cumulative_purchase");
    cumulative.join({"login", "keepalive"}, [](Request& request, Value& reply) {
        // After the week the block is still sent while a reached prize waits, or he could not see
        // what is left to collect.
        if (isInFirstWeek(request) || !cumulativeTiers(request).due().empty())
            reply.set("new_user_43006", cumulativeStatus(request));
    });
    cumulative.onPurchase([](Request& request, Sale& sale, Value& reply) {
        // The time of payment decides, not the present, so a purchase paid within the week counts
        // even when it is collected later.
        if (!isInFirstWeek(request, sale.time)) return;
        // Rounding matters: 19.99 * 100 is slightly below 1999 in floating point, and cutting it
        // off would give 1998 and miss the second tier.
        const int64_t cents = std::llround(sale.price * 100);
        // This must come before the points are added. With no "spent" yet, centsSpent reads the
        // points, so a first purchase of 499 cents would otherwise be counted twice, as 998.
        request.record("cumulative_purchase").set("spent", centsSpent(request) + cents);
        cumulativeTiers(request).add(cents);
        reply.set("new_user_43006", cumulativeStatus(request));
    });
    commands.addShared(kCollectPurchasePrize, [](Request& request) {
        for (int index = 0; index < 3; ++index) {
            if (request.data["prize_type"] != kCumulativeTiers[index]) continue;
            // Collected in a statement of its own, so that the status built for the reply already
            // shows the tier as collected.
            const Value prize = cumulativeTiers(request).collect(request, index);
            return tierReply(prize, "new_user_43006", cumulativeStatus(request));
        }
        return Value();
    });
}

// ---- Coin bonanza: the points are its purchases ----

constexpr int kBonanzaOffer = 43007;
// The position in this list is the offer's slot, and one more than it is the step's target.
constexpr double kBonanzaPrices[] = {0.99, 1.99, 4.99, 9.99, 19.99};

Track bonanzaTiers(ActivityPlay& play) {
    std::vector<Track::Step> steps;
    // The targets come out as 1 to 5, one purchase for each step.
    for (const double price : kBonanzaPrices)
        steps.push_back({std::ssize(steps) + 1, coinPrize(packCoins(play.request, price))});
    return Track(play.state, std::move(steps));
}

Value bonanzaStatus(ActivityPlay& play) {
    const Track tiers = bonanzaTiers(play);
    // The parity of the player's id picks the button, so a player keeps the same one: id 7 gives
    // 1, id 8 gives 0.
    Value status = Value::map({{"end_ts", play.run.end}, {"type", 1}, {"button", play.request.player().id() % 2}});
    int index = 0;
    for (const Track::Step& step : tiers.steps()) {
        status.edit("prize_collect").push(tierState(tiers, index));
        status.edit("extra_prize_list").push(step.free);
        const double price = kBonanzaPrices[index];
        status.edit("offers").push(
            offerRecord(play.request, kBonanzaOffer, price, index).set("coins", packCoins(play.request, price)));
        ++index;
    }
    return status;
}

void addCoinBonanza(Commands& commands) {
    ActivityFeature bonanza(commands, {"coin_bonanza"});
    bonanza.sell(kBonanzaOffer);
    bonanza.onPurchase([](ActivityPlay& play, Sale& sale, Value&) {
        Track tiers = bonanzaTiers(play);
        // The packs count in order. With 2 points the pack in slot 2, at 4.99, makes it 3; another
        // slot, or the same pack bought again, adds nothing.
        if (sale.offer == kBonanzaOffer && sale.slot == tiers.points()) tiers.add(1);
    });
    bonanza.addBlock("new_user_43007", {"login", "keepalive", "collect_store"}, bonanzaStatus);
    // Each prize is as many coins as its purchase.
    bonanza.addBlock("coin_bonanza_max_percent", {"store_info"}, [](ActivityPlay&) { return Value(100); });
    bonanza.owes(bonanzaTiers);
    bonanza.add(kCollectPurchasePrize, [](ActivityPlay& play) {
        if (!play.request.data.has("prize_idx")) return Value();
        // The client counts prizes from 1 and the track from 0, so "prize_idx" 1 collects step 0.
        const Value prize = bonanzaTiers(play).collect(play.request, play.request.data["prize_idx"].asInt() - 1);
        return tierReply(prize, "new_user_43007", bonanzaStatus(play));
    });
}

// ---- The booster and the slot picked for him, between levels 5 and 24 ----

bool hasStarterLevel(Request& request) {
    // The level is worked out from the experience at each call, so the booster and the theme stop
    // being offered once he passes level 24.
    const auto level = request.server.tables().levelAt(request.player()["experience"].asNumber());
    return level >= 5 && level <= 24;
}

Value starterBooster() { return Value::map({{"double_xp", 3600}}); }

bool isStarterBoosterDue(Request& request) {
    return hasStarterLevel(request) && !request.player()["newuser_booster_taken"];
}

void addStarterBooster(Commands& commands) {
    Feature booster(commands, "newuser_booster");
    booster.join("login", [](Request& request, Value& reply) {
        if (isStarterBoosterDue(request)) reply.set("newuser_booster", starterBooster());
    });
    booster.add("collect_new_user_booster", [](Request& request) {
        // Checked again here, since he may have left the level range or taken the booster after
        // the login that offered it.
        if (!isStarterBoosterDue(request)) return request.refuse("no booster is due");
        // This mark makes the booster a single one; the login block and this command both read it
        // through isStarterBoosterDue.
        request.player().set("newuser_booster_taken", true);
        return Value::map({{"prize_info", request.grant(starterBooster())}});
    });
}

}

void loadNewUser(Commands& commands) {
    addCumulativePurchase(commands);
    addCoinBonanza(commands);
    addStarterBooster(commands);
    Feature(commands, "new_user_theme").join({"login", "keepalive"}, [](Request& request, Value& reply) {
        // The fund's popup takes the place of this one at the login.
        const bool hasFund = request.record("novice_fund_account").has("end");
        if (hasStarterLevel(request) && isInFirstWeek(request) && !hasFund)
            reply.set("new_user_theme_activity", Value::list({102}));
    });
}

}
