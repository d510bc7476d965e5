/*
 * Gives the holidays their common arithmetic and replies: dollar amounts become coin prizes, a
 * part of the record empties with the day, tracks have a free and a paid lane, and sign-ins are
 * counted against the days that remain. A track is built from a part of the record and a list of
 * targets, and the lists for the client are read off it. In the collecting commands the prize is
 * taken first and the view is made afterwards, so the block already shows the new state.
 */
#include "server/features/holidays/Holidays.h"

#include "server/GameServer.h"
#include "server/features/festival/Prizes.h"

#include <algorithm>

namespace ravo::server::holidays {

Value worth(ActivityPlay& play, double dollars) { return coinPrize(earnedCoins(play.request, dollars)); }

Value dailyWorth(ActivityPlay& play, double dollars) { return coinPrize(plainCoins(play.request, dollars)); }

Value boughtWorth(ActivityPlay& play, double dollars) { return coinPrize(coinsFor(play.request, dollars)); }

Value& today(ActivityPlay& play) {
    // The old part has to go first: `edit` alone would keep an earlier day's fields under today's
    // date.
    if (hasDayEnded(play)) play.state.erase("today");
    return play.state.edit("today").set("day", play.request.server.today());
}

// A record without a day takes today's as its default, so a player who has no such part yet counts
// as up to date.
bool hasDayEnded(const ActivityPlay& play) {
    const int64_t day = play.request.server.today();
    return play.state["today"]["day"].asInt(day) != day;
}

// The end is exclusive. A run that ends at 172800 has its last second in the day that begins at
// 86400; without the -1 the day after would come out.
int64_t lastDay(const ActivityPlay& play) { return (play.run.end - 1) / festival::kDaySeconds * festival::kDaySeconds; }

// Day numbers are subtracted, not seconds, so a run that starts at midday is on day 1 from the
// next midnight. After the run the number stays at its last day's.
int64_t daysRun(const ActivityPlay& play) {
    const int64_t day = std::min(play.request.server.today(), lastDay(play));
    return day / festival::kDaySeconds - play.run.start / festival::kDaySeconds;
}

Value prizeReply(ActivityPlay& play, const Value& prize, std::string_view block, const View& view) {
    return prize ? Value::map({{block, view(play)}, {"prize_info", prize}}) : Value();
}

void addBlockAfterEnd(Commands& commands, const std::string& name, const std::string& block, const View& view) {
    commands.join("login", [=](Request& request, Value& reply) {
        // While the activity is on, its own login block does this work.
        if (PlayersCalendar(request).isOn(name)) return;
        ActivityPlay play{request, request.record(name), name, {}};
        if (WaitingResult(play.state).count() > 0) reply.set(block, view(play));
    });
}

Value offer(ActivityPlay& play, int offer, double price, int slot) {
    return festival::coinOffer(play.request, offer, price, slot);
}

// The rivals' scores scale with `best`: at 840, Jonas has 260 * 840 / 420 = 520.
Value ranking(int64_t score, int64_t best) {
    static constexpr struct {
        const char* name;
        int64_t score;
    } kRivals[] = {{"Marta", 420}, {"Jonas", 260}, {"Aiko", 150}, {"Pablo", 70}, {"Nell", 25}};
    std::vector<Value> rows;
    for (const auto& rival : kRivals)
        rows.push_back(Value::map({{"name", rival.name}, {"score", rival.score * best / kRivals[0].score}}));
    // The comparison is strict, so on a tie the player stands behind the rival: with 150 he comes
    // after Aiko and before Pablo. Below all of them he goes to the end.
    const auto behind = std::ranges::find_if(rows, [&](const Value& row) { return row["score"].asInt() < score; });
    rows.insert(behind, Value::map({{"score", score}, {"is_myself", true}}));
    return listOf(rows);
}

// ---- Tracks ----

Track track(ActivityPlay& play, Value& state, const std::vector<int64_t>& targets) {
    std::vector<Track::Step> steps;
    for (const int64_t target : targets) {
        // Levels count from 1. The third step gives 0.3 dollars and 3 chips for free, and 3
        // dollars and 15 chips in the paid lane.
        const int level = static_cast<int>(steps.size()) + 1;
        steps.push_back(
            {target, worth(play, 0.1 * level).set("chips", level), boughtWorth(play, level).set("chips", 5 * level)});
    }
    return Track(state, std::move(steps));
}

Value targets(const Track& track) {
    Value list = Value::list();
    for (const Track::Step& step : track.steps()) list.push(step.target);
    return list;
}

Value prizes(const Track& track, Track::Lane lane) {
    Value list = Value::list();
    for (const Track::Step& step : track.steps()) list.push(lane == Track::Lane::Free ? step.free : step.paid);
    return list;
}

Value collected(const Track& track, Track::Lane lane) {
    Value list = Value::list();
    for (int64_t step = 0; step < std::ssize(track.steps()); ++step)
        list.push(track.status(step, lane) == Track::Status::Collected ? 1 : 0);
    return list;
}

Track::Lane laneOf(const Value& prize_type) { return prize_type == 1 ? Track::Lane::Paid : Track::Lane::Free; }

Value passStatus(const Track& track, std::string_view paidField) {
    return Value::map({{"target_list", targets(track)},
                       {"free_reward", prizes(track)},
                       {paidField, prizes(track, Track::Lane::Paid)},
                       {"free_collected", collected(track)},
                       {"haunt_collected", collected(track, Track::Lane::Paid)},
                       {"pay", track.isPaid() ? 1 : 0}});
}

void addPassCommands(ActivityFeature& feature, const std::string& command, const std::string& block, const View& view,
                     const std::function<Track(ActivityPlay&)>& pass) {
    feature.add(command, [=](ActivityPlay& play) {
        const Value& asked = play.request.data;
        // A missing `idx` becomes -1, so that it isn't taken for the first step.
        const Value prize = pass(play).collect(play.request, asked["idx"].asInt(-1), laneOf(asked["prize_type"]));
        return prizeReply(play, prize, block, view);
    });
    feature.owes(pass);
    feature.add(command + "_all",
                [=](ActivityPlay& play) { return prizeReply(play, pass(play).collectAll(play.request), block, view); });
}

// ---- Sign-ins ----

int dayOf(const DailySignIn& signIn, const Request& request) {
    // Once he has signed today, the count includes today: with 3 days signed and one due the
    // answer is 3, and after signing it is 4 - 1, still 3.
    return signIn.isDue(request) ? signIn.signedDays() : std::max(signIn.signedDays() - 1, 0);
}

int daysInReach(const ActivityPlay& play, const DailySignIn& signIn, int days) {
    // Signed days, today if it is due, and the days after it: with 2 signed, one due and 3 to
    // come, 6 of 7 days are in reach. After the run nothing is added for later days.
    const int64_t laterDays =
        std::max<int64_t>((lastDay(play) - play.request.server.today()) / festival::kDaySeconds, 0);
    return static_cast<int>(std::min<int64_t>(days, signIn.signedDays() + signIn.isDue(play.request) + laterDays));
}

Value signRecord(const ActivityPlay& play, const DailySignIn& signIn, int days) {
    Value list = Value::list();
    for (int day = 0; day < daysInReach(play, signIn, days); ++day) list.push(day < signIn.signedDays() ? 1 : 0);
    return list;
}

Value listOf(const std::vector<Value>& items) {
    Value list = Value::list();
    for (const Value& item : items) list.push(item);
    return list;
}

}
