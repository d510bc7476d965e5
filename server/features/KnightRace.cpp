// The level-up speed race: turns against rivals who level up by the clock. docs/protocol/linked-prizes.md.
// Its record: {start, levels, place}; `place` is set when the player has finished.

#include "server/ActivityFeature.h"
#include "server/GameServer.h"
#include "server/activities/Rules.h"

namespace ravo::server {

namespace {

// Runs a race to gain three levels against rivals whose progress is worked out from the seconds
// since the turn began. RaceTurn reads that clock, and starts it when no turn is stored. Paid
// spins add levels until the third one fixes the place. Ending the turn pays the prize, clears the
// record and begins the next turn in the same answer; a prize that was not collected is handed out
// as owed. A booster for double experience is sold beside the race and reports its remaining time
// with it.
constexpr int64_t kRaceLevels = 3, kRacePlaces = 3;
constexpr int kRaceBoosterOffer = 30601, kRaceBoosterSeconds = 1800;

struct RaceRival {
    const char* name;
    int64_t seconds;  ///< until he finishes
};
// Must stay sorted by time, since kRaceSeconds and the places go by position. A turn lasts 2700
// seconds, so Squire Tom cannot finish in one.
constexpr RaceRival kRaceRivals[] = {
    {"Sir Rowan", 900}, {"Lady Maud", 1800}, {"Sir Edmund", 2700}, {"Squire Tom", 4500}};
/// A turn is over when its last prize is gone.
constexpr int64_t kRaceSeconds = kRaceRivals[kRacePlaces - 1].seconds;

/// The run's end cuts the last one short.
struct RaceTurn {
    // Even a look at the status starts the clock, as this stores the start if there is none.
    explicit RaceTurn(ActivityPlay& play) {
        const auto now = static_cast<int64_t>(play.request.server.now());
        if (!play.state.has("start")) play.state.set("start", now);
        const int64_t start = play.state["start"].asInt();
        end = std::min(start + kRaceSeconds, play.run.end);
        // Stops at the end, so the rivals stand still while a finished turn waits to be closed.
        time = std::min(now, end) - start;
        isOver = now >= end;
    }
    int64_t end, time;  ///< `time`: the seconds that have passed
    bool isOver;
};

// The second place gets half of the first prize and the third a third. `place` must not be 0.
Value racePrize(ActivityPlay& play, int64_t place) { return coinPrize(earnedCoins(play.request, 1) / place); }

Value racerRecord(const Value& id, const Value& name, int64_t levels, int64_t place) {
    const bool isComplete = levels >= kRaceLevels;
    return Value::map({{"id", id},
                       {"name", name},
                       {"progress", std::min(levels, kRaceLevels)},
                       {"complete", isComplete ? 1 : 0},
                       {"rank", isComplete ? place : 0}});
}

Value raceStatus(ActivityPlay& play) {
    const RaceTurn turn(play);
    const int64_t ownPlace = play.state["place"].asInt();
    Value race = Value::map({{"end_ts", turn.end}, {"race_end", turn.isOver ? 1 : 0}, {"target", kRaceLevels}});
    race.edit("rival").push(racerRecord(play.request.player().id(), "", play.state["levels"].asInt(), ownPlace));
    int64_t number = 0;
    for (const RaceRival& rival : kRaceRivals) {
        ++number;
        // Rivals who had not finished before the player move back by one: if he is second, they
        // get the places 1, 3, 4 and 5.
        const int64_t place = number + (ownPlace > 0 && ownPlace <= number);
        // Rounds down to whole levels: after 1200 seconds Lady Maud has 1200 * 3 / 1800 = 2. The
        // negative ids keep the rivals apart from each other.
        race.edit("rival").push(racerRecord(-number, rival.name, turn.time * kRaceLevels / rival.seconds, place));
    }
    for (int64_t place = 1; place <= kRacePlaces; ++place) race.edit("prizes").push(racePrize(play, place));
    constexpr double kPrice = 0.99;
    return race.set("booster_item", offerRecord(play.request, kRaceBoosterOffer, kPrice)
                                        .set("coins", packCoins(play.request, kPrice))
                                        .set("seconds", kRaceBoosterSeconds));
}

int64_t doubleXpLeft(Request& request) {
    return std::max<int64_t>(0, request.player()["double_xp_end"].asInt() - static_cast<int64_t>(request.server.now()));
}

Value xpBoosterTimes(ActivityPlay& play) { return Value::map({{"double_xp_left_time", doubleXpLeft(play.request)}}); }

void sellRaceBooster(ActivityPlay& play, Sale& sale) {
    sale.type = "activity";
    sale.coins = packCoins(play.request, sale.price);
}

void startRaceBooster(ActivityPlay& play, Sale& sale, Value& reply) {
    if (sale.offer != kRaceBoosterOffer) return;
    const Value booster = Value::map({{"double_xp", kRaceBoosterSeconds}});
    // While the race runs, its page tells how long the booster lasts.
    if (RaceTurn(play).isOver) return sale.addBonus(booster);
    // Granted before the record is built, because xpBoosterTimes() reads the end from the player's
    // account.
    play.request.grant(booster);
    reply.set("knight_race", raceStatus(play).set("booster_type_info", xpBoosterTimes(play)));
}

void countRaceLevels(ActivityPlay& play, const Spin& spin, Value&) {
    const RaceTurn turn(play);
    if (turn.isOver || play.state.has("place")) return;
    play.state.set("levels", play.state["levels"].asInt() + spin.levelsGained);
    if (play.state["levels"].asInt() < kRaceLevels) return;
    int64_t place = 1;
    // A tie goes to the rival. A turn that is not over has run for less than 2700 seconds, so at
    // most two rivals are ahead and the place has a prize.
    for (const RaceRival& rival : kRaceRivals) place += rival.seconds <= turn.time;
    play.state.set("place", place);
}

/// None without a place.
Value wonRacePrize(ActivityPlay& play) {
    const int64_t place = play.state["place"].asInt();
    return place >= 1 && place <= kRacePlaces ? racePrize(play, place) : Value();
}

Value endRaceTurn(ActivityPlay& play) {
    const Value prize = wonRacePrize(play);
    // Who has a place may end the turn early; who has none must wait for its end.
    if (!prize && !RaceTurn(play).isOver) return play.request.refuse("the race is still on");
    Value reply = Value::map();
    if (prize) reply.set("prize_result", play.request.grant(prize));
    // Without a start, the raceStatus() below opens the next turn at once.
    for (const char* field : {"start", "levels", "place"}) play.state.erase(field);
    return reply.set("knight_race", raceStatus(play));
}

}

void loadKnightRace(Commands& commands) {
    ActivityFeature race(commands, {"lup_speed_race"});
    race.onPaidSpin(countRaceLevels);
    race.addBlock("knight_race", {"login", "keepalive", "batch_spin"}, raceStatus);
    race.add("get_knight_race_status", [](ActivityPlay& play) {
        return Value::map({{"knight_race", raceStatus(play)}});
    });
    race.add("end_knight_race", endRaceTurn);
    race.owes([](ActivityPlay& play) {
        const Value prize = wonRacePrize(play);
        // The place goes with the prize, so that wonRacePrize() does not find it again.
        play.state.erase("place");
        return prize;
    });
    race.sell(kRaceBoosterOffer, sellRaceBooster);
    race.addBlock("booster_type_info", {"store_info"}, xpBoosterTimes);
    race.onPurchase(startRaceBooster);
}

}
