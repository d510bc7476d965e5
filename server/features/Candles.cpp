// The candle challenge and the birthday challenge: two tracks on one collect command. docs/protocol/festivals.md.
// The player's record of each: that of its Track, and {spins, bonus_taken}; of the birthday also `guide` and its
// DailySignIn.

#include "server/LowestBet.h"
#include "server/features/festival/Prizes.h"

#include <algorithm>

namespace ravo::server {

namespace festival {
namespace {

constexpr int64_t kSpinsForCandle = 5;
// These are counts of candles, and a prize is found by its place here, not by its count: 2 is at
// place 0 and 50 at place 11. The client names a step by its count, so placeOfCandleStep has to
// turn one into the other.
constexpr int64_t kCandleSteps[] = {2, 5, 8, 12, 15, 20, 25, 30, 35, 40, 45, 50};
// Every milestone must also be in kCandleSteps, because candleStatus uses its place there as an
// index without a check. 8, for one, is at place 2.
constexpr int64_t kCandleMilestones[] = {8, 15, 25, 35, 40, 50};
constexpr int64_t kUpgradeBonusCoins = 300'000;
constexpr double kUpgradePrice = 9.99;
constexpr int kCandleOffer = 21040, kBirthdayOffer = 60003;
constexpr const char* kCandleBlock = "candle_challenge_status";
constexpr const char* kBirthdayBlock = "birthday_challenge_status";

// The track is built anew on each call over play.state, which holds its lasting part, so callers
// need not keep one. The prizes grow with the step: step 2 passes 7,600 through atHisBets for its
// free prize and pays 120,000 coins with 4 chips in the paid lane; step 50 passes 70,000 and pays
// 3,000,000 with 100 chips.
Track candleTrack(ActivityPlay& play) {
    std::vector<Track::Step> steps;
    for (const int64_t step : kCandleSteps)
        steps.push_back({step, coinPrize(atHisBets(play.request, 5'000 + 1'300 * step)),
                         boughtPrize(play.request, 60'000 * step).set("chips", 2 * step)});
    return Track(play.state, std::move(steps));
}

/// Past the end for a step without a prize.
int64_t placeOfCandleStep(int64_t step) { return std::ranges::find(kCandleSteps, step) - std::begin(kCandleSteps); }

/// Before the upgrade a high prize is listed only while its free one waits: the client reminds of all that is listed.
Value candleTrackStatus(ActivityPlay& play) {
    const Track track = candleTrack(play);
    Value free = Value::map(), high = Value::map(), freeDue = Value::list(), highDue = Value::list();
    for (int place = 0; const Track::Step& step : track.steps()) {
        free.set(std::to_string(step.target), step.free);
        high.set(std::to_string(step.target), step.paid);
        const bool isFreeDue = track.status(place) == Track::Status::Due;
        if (isFreeDue) freeDue.push(step.target);
        // Before the upgrade, collecting the free prize takes the step off both lists. After it
        // the paid lane answers for itself, so a step whose free prize is long gone can be listed
        // again for its high one.
        if (track.isPaid() ? track.status(place, Track::Lane::Paid) == Track::Status::Due : isFreeDue)
            highDue.push(step.target);
        ++place;
    }
    return Value::map({{"current_candle", track.points()},
                       {"free_prize_config", free},
                       {"high_prize_config", high},
                       {"available_free_prize", freeDue},
                       {"available_high_prize", highDue},
                       {"unlock", flag(track.isPaid())}});
}

// This is what both challenges share: candles from paid spins, the prizes still owed, and the
// upgrade with its offer. The lambdas take the offer by value because they run long after this
// function has returned.
void addCandleTrack(ActivityFeature& feature, int offer, const std::string& offerKey) {
    feature.onPaidSpin([](ActivityPlay& play, const Spin&, Value&) {
        // The spin is counted here whether or not it brings a candle. A candle comes when the
        // count is a multiple of 5, and birthdayStatus shows the remainder of the same count as
        // progress.
        if (count(play.state, "spins") % kSpinsForCandle == 0) candleTrack(play).add(1);
    });
    feature.owes(candleTrack);
    feature.addBlock(offerKey, {"store_info"},
                     [offer](ActivityPlay& play) { return coinOffer(play.request, offer, kUpgradePrice); });
    feature.sell(offer, sellCoins);
    feature.onPurchase([offer](ActivityPlay& play, Sale& sale, Value&) {
        // The handler hears of other purchases as well, so without this test a pack from the store
        // would open the paid lane.
        if (sale.offer == offer) candleTrack(play).unlockPaid();
    });
}

// ---- The candle challenge ----

Value candleStatus(ActivityPlay& play) {
    const Track track = candleTrack(play);
    Value targets = Value::list(), prizes = Value::list(), collected = Value::list();
    for (const int64_t milestone : kCandleMilestones) {
        const int64_t place = placeOfCandleStep(milestone);
        targets.push(milestone);
        prizes.push(track.steps()[static_cast<size_t>(place)].free);
        // The free lane alone decides this flag; a high prize that still waits does not clear it.
        collected.push(flag(track.status(place) == Track::Status::Collected));
    }
    Value status = candleTrackStatus(play);
    status.set("target_list", targets).set("prize_list", prizes).set("collected", collected);
    return status.set("high_reward_level", boughtPrize(play.request, kUpgradeBonusCoins))
        .set("game_uuid", play.run.start);
}

/// None when he has not bought the upgrade, or has its bonus.
Value takeUpgradeBonus(ActivityPlay& play) {
    // The bonus is marked as taken before it is handed out, and it is not granted here: the caller
    // does that. Both collectAllCandles and the owed prizes come through here, so the mark keeps
    // it from being paid twice.
    if (!candleTrack(play).isPaid() || play.state.has("bonus_taken")) return {};
    play.state.set("bonus_taken", true);
    return boughtPrize(play.request, kUpgradeBonusCoins);
}

/// The first collect after the upgrade brings its bonus along.
Value collectAllCandles(ActivityPlay& play) {
    // Both challenges listen to collect_candle_challenge. This one answers to collect_all and the
    // birthday one to index, and an empty Value says that the request was not for it.
    if (!play.request.data.has("collect_all")) return {};
    const Value prize = candleTrack(play).collectAll(play.request);
    // With no candle prize to collect the bonus is left alone, and it stays due for a later
    // collect.
    if (!prize) return prize;
    Value status = candleStatus(play);
    if (const Value bonus = takeUpgradeBonus(play)) status.set("high_reward_ret", play.request.grant(bonus));
    return Value::map({{"prize_info", prize}, {kCandleBlock, status}});
}

void addCandleChallenge(Commands& commands) {
    ActivityFeature candles(commands, {"spooky_challenge", "new_year_challenge"});
    addCandleTrack(candles, kCandleOffer, "candle_challenge_upgrade_item");
    candles.owes(takeUpgradeBonus);
    candles.join("collect_daily_bonus", [](ActivityPlay& play, Value&) { candleTrack(play).add(1); });
    candles.addBlock(kCandleBlock, {"login", "keepalive", "collect_store", "collect_daily_bonus"}, candleStatus);
    candles.add("collect_candle_challenge", collectAllCandles);
}

// ---- The birthday challenge ----

DailySignIn birthdayDailyGifts(ActivityPlay& play) {
    constexpr size_t kDays = 10;
    // All ten days bring the same gift, so the place of a day in the list has no bearing on its
    // worth.
    return DailySignIn(play.state,
                       std::vector<Value>(kDays, coinPrize(atHisBets(play.request, 50'000)).set("chips", 5)));
}

Value birthdayStatus(ActivityPlay& play) {
    // After 12 spins the mission stands at 2 of 5. The spin that brings the candle puts it back to
    // 0.
    const Value nextCandle = mission("spin", play.state["spins"].asInt() % kSpinsForCandle, kSpinsForCandle);
    Value status = candleTrackStatus(play);
    status.set("guide_idx", play.state["guide"].asInt()).set("first", flag(status["current_candle"] == 1));
    status.set("daily_mission", Value::list({nextCandle}));
    return status.set("daily_prize_due", flag(birthdayDailyGifts(play).isDue(play.request)));
}

Value birthdayReply(ActivityPlay& play, const Value& prize) {
    return prize ? Value::map({{"prize_info", prize}, {kBirthdayBlock, birthdayStatus(play)}}) : prize;
}

Value collectBirthdayStep(ActivityPlay& play) {
    const Value& data = play.request.data;
    if (!data.has("index")) return {};
    // Whatever is not "free" counts as the paid lane, a missing type included. An index that is no
    // step becomes place 12, one past the last.
    const Track::Lane lane = data["type"] == "free" ? Track::Lane::Free : Track::Lane::Paid;
    return birthdayReply(play, candleTrack(play).collect(play.request, placeOfCandleStep(data["index"].asInt()), lane));
}

void addBirthdayChallenge(Commands& commands) {
    ActivityFeature birthday(commands, {"birthday_challenge"});
    addCandleTrack(birthday, kBirthdayOffer, "birthday_week_upgrade_item");
    birthday.onPurchase([](ActivityPlay& play, Sale& sale, Value& reply) {
        // The purchase brings a candle of its own, apart from the spins, and the client is told of
        // it when add returns more than 0.
        if (sale.type == "store" && candleTrack(play).add(1) > 0) reply.set("is_birthday_challenge", 1);
    });
    birthday.addBlock(kBirthdayBlock, {"login", "keepalive", "collect_store", "batch_spin"}, birthdayStatus);
    birthday.add("collect_candle_challenge", collectBirthdayStep);
    birthday.add("collect_candle_challenge_daily_prize", [](ActivityPlay& play) {
        return birthdayReply(play, birthdayDailyGifts(play).collect(play.request));
    });
    birthday.add("candle_challenge_guide", [](ActivityPlay& play) {
        constexpr int64_t kMostGuideSteps = 10;
        // The number comes from the client, so it is held between 0 and 10 before it is stored: -3
        // becomes 0 and 42 becomes 10.
        play.state.set("guide", std::clamp<int64_t>(play.request.data["guide_index"].asInt(), 0, kMostGuideSteps));
        return Value::map();
    });
}

}
}

void loadCandles(Commands& commands) {
    festival::addCandleChallenge(commands);
    festival::addBirthdayChallenge(commands);
}

}
