// The returning player's quest, in both versions: five days with a gift and two missions each, and boxes for the
// missions' points. Points beyond the last box are paid in coins.

#include "server/activities/Rules.h"
#include "server/features/comeback/Returning.h"

#include <algorithm>

namespace ravo::server {

namespace {

// Runs a five-day quest whose whole progress lies in the activity's state. Each request or spin
// builds a short-lived HomeQuest over that state, and the first one fixes the start day and the
// coin unit. Paid spins advance the missions, collected missions give points, and points open the
// boxes. At the end takeAll gathers what is still owed. The second version adds a daily coin and
// an item for sale, whose prize is kept apart in a WaitingResult.
constexpr int kHomeDays = 5;
constexpr int kHomeMissionKinds[] = {26, 35};  // spins and coins bet, in any slot
constexpr int kHomeMissionPoints = 10;
constexpr int kHomeItemOffer = 30311;
constexpr double kHomeItemPrice = 1.99;

// Holds only references into the play, so it must not outlive the handler call that made it.
class HomeQuest {
public:
    explicit HomeQuest(ActivityPlay& play) : _play(play), _request(play.request), _state(play.state) {
        // The unit is stored once, so that targets and prizes stay the same through the run even
        // if plainCoins would later give another amount.
        if (_state.has("first_day")) return;
        _state.set("first_day", _request.server.today()).set("unit", plainCoins(_request, 0.99));
    }

    bool isV1() const { return _play.name == "welcome_home"; }
    // Both versions answer the same collect commands; this key puts the status into the block that
    // each one's client reads.
    const char* key() const { return isV1() ? "welcome_home" : "welcome_home_new"; }

    void countSpin(const Spin& spin) {
        // Earlier days count too, so a mission missed on its day can still be finished. On the
        // third day a spin of 500 adds 1 and 500 to the missions of days 0, 1 and 2.
        for (int day = 0; day <= today(); ++day) {
            mission(day, 0).add(1);
            mission(day, 1).add(spin.bet);
        }
    }

    Value status() {
        Value status = Value::map({{"end_ts", _play.run.end},
                                   {"guide", _state["guide"].asInt()},
                                   {"without_login_day", _request.record("comeback")["days_away"].asInt(7)},
                                   {"back_piggy_theme_coins", _state.has("theme_coins_taken") ? 0 : unit(20)},
                                   {"new_theme_id", Value::list({102})},
                                   {"current_points", boxes().points()},
                                   {"all_points", kHomeDays * std::ssize(kHomeMissionKinds) * kHomeMissionPoints},
                                   {"daily_prize_count", today() + 1},
                                   {"daily_prize_end_ts", _request.server.today() + 86'400}});
        // Each day gets a row, and the rows of days still locked are empty lists.
        for (int day = 0; day < kHomeDays; ++day) status.edit("mission_list").push(missionsOf(day));
        const Track track = boxes();
        for (size_t i = 0; i < track.steps().size(); ++i)
            status.edit("prize_list")
                .push(Value::list({track.steps()[i].target, track.steps()[i].free, track.status(static_cast<int>(i))}));

        // The first version gets an empty daily_prize once the gift is taken, and
        // daily_prize_for_show in any case. In the second the flags are reversed: 1 means already
        // collected today.
        const bool isGiftDue = isDueToday("gift_day");
        if (isV1())
            return status.set("daily_prize", isGiftDue ? gift() : Value::map()).set("daily_prize_for_show", gift());
        status.set("daily_prize_list", Value::list({gift()})).set("collect_daily_prize_today", isGiftDue ? 0 : 1);
        return status.set("daily_coin", coinPrize(unit(3)))
            .set("collect_daily_coin_today", isDueToday("coin_day") ? 0 : 1);
    }

    Value collectGift() { return collectDaily("gift_day", gift()); }
    Value collectDailyCoin() { return isV1() ? Value() : collectDaily("coin_day", coinPrize(unit(3))); }
    Value collectBox() { return reply(boxes().collect(_request, _request.data["prize_index"].asInt(-1))); }

    Value collectThemeCoins() {
        // The mark is set before the grant and is kept for the whole run, so the two units are
        // paid once.
        if (_state.has("theme_coins_taken")) return _request.refuse("they are taken");
        _state.set("theme_coins_taken", true);
        return reply(_request.grant(coinPrize(unit(20))));
    }

    Value collectMission() {
        const int64_t day = _request.data["day_index"].asInt(-1), index = _request.data["mission_idx"].asInt(-1);
        // Both indexes default to -1, so a request without them is refused, as is one for a day
        // not yet reached.
        if (day < 0 || day > today() || index < 0 || index > 1) return _request.refuse("no such mission");
        // The mission is collected before its points are added, so a refused or repeated request
        // adds none.
        const Value prize = mission(static_cast<int>(day), static_cast<int>(index)).collect(_request, 0);
        if (!prize) return prize;
        const Value surplus = addMissionPoints();
        if (!surplus) return reply(prize);
        Value withPoints = _request.grant(surplus);
        // Two grants were made, but the client gets one result: the second grant's, with the
        // mission's win added. A mission of 300 and a surplus of 1,000 show a win of 1,300.
        withPoints.set("win", withPoints["win"].asInt() + prize["win"].asInt());
        return reply(withPoints).set("trans_wh_points", kHomeMissionPoints);
    }

    Value takeAll() {
        Sale sum;
        // Missions go before boxes, since the points they add here may complete a box. Locked days
        // are harmless to visit: countSpin has never reached them, so they owe nothing.
        for (int day = 0; day < kHomeDays; ++day)
            for (int index = 0; index < 2; ++index) {
                const Value prize = mission(day, index).takeAll();
                if (prize.empty()) continue;
                sum.addBonus(prize);
                sum.addBonus(addMissionPoints());
            }
        // The Sale serves only to add up prizes; nothing is sold, and just its bonus leaves the
        // method.
        sum.addBonus(boxes().takeAll());
        return sum.bonus;
    }

private:
    int dayAt(int64_t time) const {
        // Whole days since the first, held within 0 to 4. A run longer than five days stays on day
        // 4, so the last gift does not come due again.
        const int64_t days = (time - _state["first_day"].asInt()) / 86'400;
        return static_cast<int>(std::clamp<int64_t>(days, 0, kHomeDays - 1));
    }
    int today() const { return dayAt(_request.server.today()); }
    /// As Request::dayOfGift, but from 0.
    int dayOfGift(const char* field) const {
        // A client still showing yesterday takes yesterday's gift if that is open. With the last
        // one taken on day 1, day 2 shown and day 3 begun, 2 is stored and day 3 remains due. If
        // day 2 was taken already, 3 is stored.
        const int shown = dayAt(_request.server.calendar().dayShown(_request));
        return _state[field].asInt(-1) < shown ? shown : today();
    }
    // Multiplies before dividing to lose less in rounding: with a unit of 1,005, three tenths are
    // 301, while dividing first would give 300.
    int64_t unit(int tenths) const { return _state["unit"].asInt() * tenths / 10; }
    Value gift() const { return coinPrize(unit(5 * (today() + 1))); }
    bool isDueToday(const char* field) const { return _state[field].asInt(-1) != today(); }

    Track boxes() {
        // The boxes pay 1, 3 and 8 units. Only points and collected marks are stored, while steps
        // are built anew from the fixed unit.
        return Track(_state.edit("boxes"),
                     {{20, coinPrize(unit(10))}, {50, coinPrize(unit(30))}, {80, coinPrize(unit(80))}});
    }

    /// Returns the coins that points beyond the last box become, or none.
    Value addMissionPoints() {
        Track track = boxes();
        // Ten missions give 100 points, but the last box needs 80. Eight missions fill the track,
        // and the ninth and tenth become one unit of coins each, the 10 points being read as ten
        // tenths.
        if (track.isFinished()) return coinPrize(unit(kHomeMissionPoints));
        track.add(kHomeMissionPoints);
        return {};
    }

    Track mission(int day, int index) {
        // Spins needed are 3, 23, 43, 63 and 83 over the days. With a unit of 100,000 the bets
        // needed are 5,000, then 105,000, then 205,000.
        const int64_t target = index == 0 ? 3 + 20 * day : unit(10) / 20 + unit(10) * day;
        // The keys run from m0 to m9, two a day; changing this numbering would detach the progress
        // already stored.
        return Track(_state.edit("missions").edit("m" + std::to_string(day * 2 + index)),
                     {{target, coinPrize(unit(3 + day))}});
    }

    Value missionsOf(int day) {
        Value missions = Value::list();
        for (int index = 0; day <= today() && index < 2; ++index) {
            const Track track = mission(day, index);
            missions.push(Value::map({{"collected", track.status(0)},
                                      {"progress", Value::list({track.points(), track.steps()[0].target})},
                                      {"mission_type", kHomeMissionKinds[index]},
                                      {"prize_config", track.steps()[0].free},
                                      {"delta_points", kHomeMissionPoints}}));
        }
        return missions;
    }

    Value collectDaily(const char* field, const Value& prize) {
        if (!isDueToday(field)) return Value::map({{"already_collect", 1}});
        // The day is stored before the reply is built, so the status sent with the prize already
        // shows it as taken.
        _state.set(field, dayOfGift(field));
        return reply(_request.grant(prize));
    }

    Value reply(const Value& prize) {
        // The status is read after the grant. An empty prize gives an empty reply, without a
        // status.
        return prize ? Value::map({{"prize_result", prize}, {key(), status()}}) : Value();
    }

    ActivityPlay& _play;
    Request& _request;
    Value& _state;
};

/// The second version also sells an item, whose prize waits until it is collected.
void addHomeItem(ActivityFeature& home) {
    // Captured by value in the handlers below, because they run long after this function has
    // returned.
    const auto prizeOf = [](ActivityPlay& play) { return coinPrize(coinsFor(play.request, kHomeItemPrice) * 2); };
    home.addBlock("welcome_home_new", {"store_info"}, [prizeOf](ActivityPlay& play) {
        // The store shows the pack's coins and the waiting prize as one sum, although the prize is
        // collected separately.
        const int64_t coins = packCoins(play.request, kHomeItemPrice) + prizeOf(play)["coins"].asInt();
        return offerRecord(play.request, kHomeItemOffer, kHomeItemPrice).set("coins", coins);
    });
    home.sell(kHomeItemOffer);
    home.onPurchase([prizeOf](ActivityPlay& play, Sale& sale, Value& reply) {
        // The handler also hears of other purchases, and only this offer may fill the waiting
        // prize.
        if (sale.offer != kHomeItemOffer) return;
        WaitingResult(play.state).put(prizeOf(play));
        reply.set("commodity_disconnection", prizeOf(play));
    });
    home.join("login", [](ActivityPlay& play, Value& reply) {
        const Value waiting = WaitingResult(play.state).shown();
        // The prize is added to the quest's block, so that block must already be in the reply;
        // without it nothing is shown.
        if (waiting && reply.has("welcome_home_new"))
            reply.edit("welcome_home_new").set("commodity_disconnection", waiting);
    });
    home.addAnyTime("collect_welcome_home_commodity",
                    [](ActivityPlay& play) { return WaitingResult(play.state).collect(play.request); });
}

ActivityFeature addHomeQuest(Commands& commands, const char* activity, const char* key) {
    ActivityFeature home(commands, {activity});
    home.admits(admitsReturning);
    // Turns a method into a handler that builds a new HomeQuest at each call, so the start day and
    // unit are set whichever handler runs first.
    const auto calling = [](Value (HomeQuest::*method)()) {
        return [method](ActivityPlay& play) { return (HomeQuest(play).*method)(); };
    };
    home.onPaidSpin([](ActivityPlay& play, const Spin& spin, Value&) { HomeQuest(play).countSpin(spin); });
    home.owes(calling(&HomeQuest::takeAll));
    home.addBlock(key, {"login", "keepalive", "status_sync"}, calling(&HomeQuest::status));
    home.add("collect_welcome_home_daily_prize", calling(&HomeQuest::collectGift));
    home.add("collect_welcome_home_daily_coin", calling(&HomeQuest::collectDailyCoin));
    home.add("collect_welcome_home_mission", calling(&HomeQuest::collectMission));
    home.add("collect_welcome_home_prize_list", calling(&HomeQuest::collectBox));
    home.add("welcome_home_theme_reward", calling(&HomeQuest::collectThemeCoins));
    home.add("welcome_home_guide", [](ActivityPlay& play) {
        // The client's step is held within 0 to 4, and a missing index counts as 0.
        play.state.set("guide", std::clamp<int64_t>(play.request.data["index"].asInt(), 0, 4));
        return Value::map();
    });
    return home;
}

}

void loadWelcomeHome(Commands& commands) {
    addHomeQuest(commands, "welcome_home", "welcome_home");
    ActivityFeature second = addHomeQuest(commands, "welcome_home_v2", "welcome_home_new");
    addHomeItem(second);
}

}
