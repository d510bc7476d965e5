// The festivals that paid spins drive. docs/protocol/festivals.md.

#include "server/LowestBet.h"
#include "server/features/festival/Prizes.h"
#include "server/features/razodod/FlameSeason.h"

#include <algorithm>

namespace ravo::server {

namespace festival {
namespace {

// ---- The collect challenge: a token a spin; `picked` holds "<tier>_<option>" ----

constexpr int kHeartsOffer = 21078;
// A tier is an index into this list, and the tokens are a running total that picking does not
// reduce. With 120 tokens tiers 0 and 1 are open and tier 2 is not.
constexpr int64_t kHeartTargets[] = {30, 100, 250};
constexpr int kHeartOptions = 4;
// One name serves the block, the push after a spin and the reply to a pick, so the client reads
// the same status from all three.
constexpr const char* kHeartsBlock = "hearty_party_challenge_status";

// Each amount grows in a straight line with the tier: option 1 is worth 20, 40 and 60 chips. The
// option indexes the array unchecked, so the callers pass it through mayPickHeartPrize or loop
// over kHeartOptions.
Value heartPrize(ActivityPlay& play, int64_t tier, int64_t option) {
    const Value options[kHeartOptions] = {coinPrize(atHisBets(play.request, 15'000 * (tier + 1))),
                                          chipPrize(20 * (tier + 1)), Value::map({{"double_xp", 1800 * (tier + 1)}}),
                                          Value::map({{"vip_point", 30 * (tier + 1)}})};
    return options[option];
}

// Tier 1 with option 3 gives "1_3". Setting, checking and showing a pick must all build the key
// here, or a taken prize would look free.
std::string heartPick(int64_t tier, int64_t option) { return std::to_string(tier) + "_" + std::to_string(option); }

// Both lists are nested by tier and then by option, so collected_list[1][3] and prize_list[1][3]
// speak of the same prize.
Value heartsStatus(ActivityPlay& play) {
    Value targets = Value::list(), flags = Value::list(), prizes = Value::list();
    for (int64_t tier = 0; tier < std::ssize(kHeartTargets); ++tier) {
        targets.push(kHeartTargets[tier]);
        for (int option = 0; option < kHeartOptions; ++option) {
            flags.edit(tier).push(flag(play.state["picked"].has(heartPick(tier, option))));
            prizes.edit(tier).push(heartPrize(play, tier, option));
        }
    }
    return Value::map({{"current_token", play.state["tokens"].asInt()},
                       {"target_list", targets},
                       {"collected_list", flags},
                       {"unlock", flag(play.state.has("paid"))},
                       {"task_info_list", Value::list({Value::map({{"mission_type", "spin"}, {"token", 1}})})},
                       {"prize_list", prizes}});
}

// A tier allows one pick, and a second once the offer is paid. Unpaid, the test is picks <= 0;
// paid, it is picks <= 1, so with one option taken another one is still open. The tokens must have
// reached the tier's target as well.
bool mayPickHeartPrize(const Value& state, int64_t tier, int64_t option) {
    // The range comes first because the tier indexes kHeartTargets further down.
    if (tier < 0 || tier >= std::ssize(kHeartTargets) || option < 0 || option >= kHeartOptions) return false;
    int picks = 0;
    for (int each = 0; each < kHeartOptions; ++each) picks += state["picked"].has(heartPick(tier, each));
    return state["tokens"].asInt() >= kHeartTargets[tier] && picks <= flag(state.has("paid")) &&
           !state["picked"].has(heartPick(tier, option));
}

// Handles a list of [tier, option] pairs in one request and grants their sum once, after the last
// pair has passed.
Value pickHeartPrizes(ActivityPlay& play) {
    Sale sum;  // adds prizes up
    for (const Value& position : play.request.data["pos_list"].items()) {
        // A missing number becomes -1, which the range check of mayPickHeartPrize turns down.
        const int64_t tier = position[0].asInt(-1), option = position[1].asInt(-1);
        if (!mayPickHeartPrize(play.state, tier, option)) return play.request.refuse("that prize is not due");
        // The mark is set before the next pair is checked. A pair that comes twice, or one pick
        // too many in a tier, therefore fails within the same request.
        play.state.edit("picked").set(heartPick(tier, option), true);
        sum.addBonus(heartPrize(play, tier, option));
    }
    // A request whose list is empty or absent never enters the loop and ends here.
    if (sum.bonus.empty()) return play.request.refuse("nothing was picked");
    return Value::map({{"prize_info", play.request.grant(sum.bonus)}, {kHeartsBlock, heartsStatus(play)}});
}

/// The first options of each tier that are left to him.
Value takeHeartPrizes(ActivityPlay& play) {
    Sale sum;
    // With 100 tokens and no purchase this takes option 0 of tiers 0 and 1. With the purchase it
    // takes options 0 and 1 of both.
    for (int64_t tier = 0; tier < std::ssize(kHeartTargets); ++tier)
        for (int option = 0; option < kHeartOptions; ++option) {
            if (!mayPickHeartPrize(play.state, tier, option)) continue;
            // The next option's check counts this mark, which is what stops the inner loop at the
            // tier's limit.
            play.state.edit("picked").set(heartPick(tier, option), true);
            sum.addBonus(heartPrize(play, tier, option));
        }
    return sum.bonus;
}

void addCollectChallenge(Commands& commands) {
    ActivityFeature hearts(commands, {"collect_challenge"});
    // The client opens its popup at each status, so only a new tier is pushed.
    hearts.onPaidSpin([](ActivityPlay& play, const Spin&, Value&) {
        // The counter goes up by one and its new value is compared for equality, so the status
        // goes out at exactly 30, 100 and 250 tokens. A step greater than one could jump over a
        // target.
        if (std::ranges::count(kHeartTargets, count(play.state, "tokens")) > 0)
            play.request.statusSync.set(kHeartsBlock, heartsStatus(play));
    });
    hearts.sell(kHeartsOffer, sellCoins);
    hearts.onPurchase([](ActivityPlay& play, Sale& sale, Value&) {
        // Presence of the key is what counts: it raises the limit in mayPickHeartPrize from one
        // pick to two and shows as "unlock".
        if (sale.offer == kHeartsOffer) play.state.set("paid", true);
    });
    hearts.addBlock(kHeartsBlock, {"login", "keepalive", "collect_store"}, heartsStatus);
    hearts.addBlock("hearty_party_challenge_upgrade_item", {"store_info"},
                    [](ActivityPlay& play) { return coinOffer(play.request, kHeartsOffer, 4.99); });
    hearts.add("collect_hearty_party_challenge", pickHeartPrizes);
    hearts.owes(takeHeartPrizes);
}

// ---- The birthday mission: its point stands for the dashboard's challenge ----

Track birthdayMissionTrack(ActivityPlay& play) {
    // The track has a single step at one point, and callers address it as step 0. This function
    // may also write: it adds the point when the day's challenge is found done.
    Track track(play.state, {{1, coinPrize(atHisBets(play.request, 50'000))}});
    Request& request = play.request;
    // The check for zero points keeps the point from being added twice. The season is looked at
    // only while "razodod" is on, since && stops at the first false.
    if (track.points() == 0 && request.server.isOn("razodod") && FlameSeason::current(request).isDayChallengeDone())
        track.add(1);
    return track;
}

// Going through birthdayMissionTrack means that merely showing the status can record the point.
// Both flags are 0 until it is there, and afterwards one of them is 1.
Value birthdayMissionStatus(ActivityPlay& play) {
    const Track track = birthdayMissionTrack(play);
    return Value::map({{"collected", flag(track.status(0) == Track::Status::Collected)},
                       {"due", flag(track.status(0) == Track::Status::Due)},
                       {"prize", track.steps()[0].free}});
}

void addBirthdayMission(Commands& commands) {
    ActivityFeature feature(commands, {"birthday_mission"});
    feature.addBlock("birthday_mission_activity", {"login", "keepalive"}, birthdayMissionStatus);
    feature.owes(birthdayMissionTrack);
    // The dashboard begins anew at midnight: what was reached is noted at once.
    feature.join("bc_collect_mission", [](ActivityPlay& play, Value&) { birthdayMissionTrack(play); });
    feature.add("collect_birthday_mission_prize", [](ActivityPlay& play) {
        // Building the track first lets a challenge that was finished just now be collected in the
        // same request.
        const Value prize = birthdayMissionTrack(play).collect(play.request, 0);
        // Without a prize, the result of collect goes back as it is, with no status beside it.
        if (!prize) return prize;
        return Value::map({{"prize_info", prize}, {"birthday_mission_activity", birthdayMissionStatus(play)}});
    });
}

// ---- The independence push: a point for each mission. The map's first step has no prize ----

struct TrailGroup {
    // The same text names the mission for the client, so changing it would also lose the counts
    // stored under the old name.
    const char* type;  // also the counter in the player's record
    int64_t targets[3];
};
// Two groups of three targets make six missions and so six points at most. The last step of
// trailMap stands at six and needs all of them.
constexpr TrailGroup kTrailGroups[] = {{"spin", {10, 50, 150}}, {"win", {5, 20, 60}}};

// The steps are built anew at each call, with prizes by the bets of the current request, while the
// points live in the activity's record. A temporary Track is therefore enough to add a point or to
// collect.
Track trailMap(ActivityPlay& play) {
    return Track(play.state, {{1, Value::map()},
                              {2, coinPrize(atHisBets(play.request, 20'000))},
                              {4, chipPrize(30)},
                              {6, coinPrize(atHisBets(play.request, 100'000))}});
}

Value trailStatus(ActivityPlay& play) {
    Value groups = Value::list(), steps = Value::list();
    for (const TrailGroup& group : kTrailGroups) {
        Value missions = Value::list();
        for (const int64_t target : group.targets) {
            // One counter serves all three targets of a group, each cut off at its own. With 25
            // wins the client sees 5 of 5, 20 of 20 and 25 of 60.
            const Value progress = Value::list({std::min(play.state[group.type].asInt(), target), target});
            missions.push(Value::map({{"mission_type", group.type}, {"progress", progress}}));
        }
        groups.push(missions);
    }
    const Track map = trailMap(play);
    // The place must go up once for each step, because the status is asked by index and not by
    // points.
    for (int place = 0; const Track::Step& step : map.steps())
        steps.push(Value::map({{"points", step.target},
                               {"prize", step.free},
                               {"collected", flag(map.status(place++) == Track::Status::Collected)}}));
    return Value::map({{"mission_list", groups},
                       {"map", steps},
                       {"current_points", map.points()},
                       {"target_points", map.steps().back().target}});
}

void addIndependencePush(Commands& commands) {
    ActivityFeature trail(commands, {"independence_day_push"});
    trail.onSpin([](ActivityPlay& play, const Spin& spin, Value&) {
        for (const TrailGroup& group : kTrailGroups) {
            // A win counts on free spins too, but a spin counts only when it is not free. A
            // winning paid spin moves both counters. The string_view compares the text; two const
            // char pointers would compare addresses.
            const bool counts = std::string_view(group.type) == "win" ? spin.win > 0 : !spin.isFree;
            if (!counts) continue;
            // Counts how many targets equal the new total, which is 1 or 0. The 50th spin adds a
            // point, the 51st adds none, and so no target pays twice.
            trailMap(play).add(std::ranges::count(group.targets, count(play.state, group.type)));
        }
    });
    trail.addBlock("independence_challenge", {"login", "keepalive", "status_sync"}, trailStatus);
    trail.owes(trailMap);
    trail.add("collect_independence_push_map_prize", [](ActivityPlay& play) {
        // The index is the step's place in the map, from 0, and not its points: the step at four
        // points is index 2.
        const int64_t step = play.request.data["index"].asInt(-1);
        const Value prize = trailMap(play).collect(play.request, step);
        if (!prize) return prize;
        Value reply = Value::map({{"independence_challenge", trailStatus(play)}});
        // Step 0 has an empty prize, so its reply carries the new status alone. The step is used
        // as an index only after collect has accepted it.
        if (!trailMap(play).steps()[static_cast<size_t>(step)].free.empty()) reply.set("prize_result", prize);
        return reply;
    });
}

// ---- Santa's gifts: missions give tickets (Tokens), tickets buy gifts, gifts fill the characters ----

constexpr int64_t kGiftPrices[] = {1, 2, 4};
// Matches kGiftPrices by index, so both lists must keep the same length and order. Dearer gifts
// bring more for a ticket: 1, 1.5 and 1.75 points.
constexpr int64_t kGiftPoints[] = {1, 3, 7};
// The index is the character's id. The number of characters is taken from this list, and the id of
// the final reward follows from it.
constexpr int64_t kFriendTargets[] = {5, 20, 50};
constexpr int64_t kSpinsForTicket = 10;
struct DailyTickets {
    const char* key;
    int64_t spins, tickets;
};
// Both rows watch the same count for the day. A hundred spins in one day bring 2 + 6 tickets here
// and ten more from kSpinsForTicket, 18 in all.
constexpr DailyTickets kDailyTickets[] = {{"warm_up", 20, 2}, {"marathon", 100, 6}};

// Filling the first character takes 5 points and pays on 25,000 coins, the last one 50 points and
// 250,000, before atHisBets adjusts them. worthOfTickets uses the same rate.
constexpr int64_t kFriendCoins = 5'000;  // for each point

// The id indexes the targets unchecked, so callers pass only 0 to 2.
Value friendPrize(ActivityPlay& play, int64_t npc) {
    return coinPrize(atHisBets(play.request, kFriendTargets[npc] * kFriendCoins));
}
Value finalGift(ActivityPlay& play) { return coinPrize(atHisBets(play.request, 500'000)); }

// A count from another day reads as 0. Nothing has to reset the record at midnight; the next spin
// overwrites it.
int64_t spinsToday(ActivityPlay& play) {
    return play.state["day"] == play.request.server.today() ? play.state["spins_today"].asInt() : 0;
}

Value santaStatus(ActivityPlay& play) {
    const Value& state = play.state;
    Value friends = Value::list(), bag = Value::list(), prices = Value::list(), daily = Value::map();
    for (int npc = 0; npc < std::ssize(kFriendTargets); ++npc)
        friends.push(Value::map({{"progress", state["progress"][npc].asInt()},
                                 {"target", kFriendTargets[npc]},
                                 {"collect_reward", flag(state["rewarded"].has(npc))},
                                 {"prize", friendPrize(play, npc)}}));
    for (int gift = 0; gift < std::ssize(kGiftPrices); ++gift) {
        bag.push(state["bag"][gift].asInt());
        prices.push(kGiftPrices[gift]);
    }
    // The day's count is cut off at each row's goal: after 35 spins warm_up shows 20 of 20 and
    // marathon 35 of 100.
    for (const DailyTickets& row : kDailyTickets)
        daily.set(row.key,
                  mission("spin", std::min(spinsToday(play), row.spins), row.spins).set("ticket_num", row.tickets));
    // Shows the way to the next ticket: 47 spins in all read as 7 of 10, and the 50th brings it
    // back to 0.
    const Value endless =
        mission("spin", state["spins"].asInt() % kSpinsForTicket, kSpinsForTicket).set("ticket_num", 1);
    return Value::map({{"npc_status", friends},
                       {"gift_bag", bag},
                       {"gift_price", prices},
                       {"ticket", Tokens(play.state).count()},
                       {"daily_missions", daily},
                       {"infinite_missions", Value::map({{"1", endless}})},
                       {"daily_mission_end_ts", play.request.server.today() + kDaySeconds},
                       {"final_reward", finalGift(play)},
                       {"collect_final_reward", flag(state["rewarded"].has(std::ssize(kFriendTargets)))}});
}

void earnTickets(ActivityPlay& play, const Spin&, Value&) {
    // Must be read before the day is set on the next line. Otherwise yesterday's count would pass
    // for today's and go on growing.
    const int64_t today = spinsToday(play) + 1;
    play.state.set("day", play.request.server.today()).set("spins_today", today);
    // This total runs through the whole activity and does not restart with the day, so spins left
    // over in the evening still count towards a ticket tomorrow.
    if (count(play.state, "spins") % kSpinsForTicket == 0) Tokens(play.state).add(1);
    // Equality pays each row once a day, on the very spin that reaches it.
    for (const DailyTickets& row : kDailyTickets)
        if (today == row.spins) Tokens(play.state).add(row.tickets);
}

Value buyGift(ActivityPlay& play) {
    const int64_t gift = play.request.data["gift_type"].asInt(-1);
    // The order matters: the range guards the price lookup, and spend comes last because it takes
    // the tickets when there are enough. An unknown gift costs nothing.
    if (gift < 0 || gift >= std::ssize(kGiftPrices) || !Tokens(play.state).spend(kGiftPrices[gift]))
        return play.request.refuse("too few tickets");
    count(play.state.edit("bag"), std::to_string(gift));
    const Value got = Value::map({{std::to_string(gift), 1}});
    return Value::map({{"christmas_gift_status", santaStatus(play).set("got_gift", got)}});
}

Value sendGift(ActivityPlay& play) {
    const int64_t gift = play.request.data["gift_id"].asInt(-1), npc = play.request.data["npc_id"].asInt(-1);
    const int64_t progress = play.state["progress"][npc].asInt();
    // A character who is full takes no more, so a gift sent to him is refused and stays in the
    // bag.
    const bool isWanted = npc >= 0 && npc < std::ssize(kFriendTargets) && progress < kFriendTargets[npc];
    const bool isHeld = gift >= 0 && gift < std::ssize(kGiftPoints) && play.state["bag"][gift].asInt() > 0;
    if (!isWanted || !isHeld) return play.request.refuse("that gift cannot be sent");
    // The draw comes after the refusals and is made once, so the points added and the "double" in
    // the reply agree.
    const int isDouble = flag(play.request.server.random().whole(1, 10) == 1);
    count(play.state.edit("bag"), std::to_string(gift), -1);
    // Points beyond the target are lost: 18 of 20 and a doubled gift of 3 give 24, stored as 20.
    // takeGiftReward tests for equality with the target and depends on this cap.
    play.state.edit("progress")
        .set(std::to_string(npc), std::min(kFriendTargets[npc], progress + kGiftPoints[gift] * (1 + isDouble)));
    return Value::map({{"christmas_gift_status", santaStatus(play)}, {"double", isDouble}});
}

/// The id after the last character's is the final reward. None when it is not due.
Value takeGiftReward(ActivityPlay& play, int64_t id) {
    constexpr int64_t kFriends = std::size(kFriendTargets);
    // Ids 0 to 2 are the characters, and one is due when his progress stands exactly at his
    // target.
    const bool isFull = id >= 0 && id < kFriends && play.state["progress"][id] == kFriendTargets[id];
    // The final reward is due when "rewarded" holds exactly three entries. Since id 3 is accepted
    // only then, those three are the characters.
    const bool isFinal = id == kFriends && std::ssize(play.state["rewarded"]) == kFriends;
    if ((!isFull && !isFinal) || play.state["rewarded"].has(id)) return {};
    // Once marked the reward is not given again, so the caller must hand on the prize that is
    // returned.
    play.state.edit("rewarded").set(std::to_string(id), true);
    return isFinal ? finalGift(play) : friendPrize(play, id);
}

Value collectGiftReward(ActivityPlay& play) {
    const Value prize = takeGiftReward(play, play.request.data["reward_id"].asInt(-1));
    if (!prize) return play.request.refuse("that reward is not due");
    return play.request.grant(prize).set("christmas_gift_status", santaStatus(play));
}

Value takeGiftRewards(ActivityPlay& play) {
    Sale sum;
    // The final id must come last: the marks set for the characters in this same loop can make it
    // due.
    for (int id = 0; id <= std::ssize(kFriendTargets); ++id) sum.addBonus(takeGiftReward(play, id));
    return sum.bonus;
}

/// Coins for the points that his tickets and the gifts in his bag would have brought.
Value worthOfTickets(ActivityPlay& play) {
    // A ticket counts as one point, what the cheapest gift would bring. Three tickets and one gift
    // of 7 points make 10 points, or 50,000 coins before atHisBets. The chance of doubling is left
    // out.
    int64_t points = Tokens(play.state).count();
    for (int gift = 0; gift < std::ssize(kGiftPoints); ++gift)
        points += play.state["bag"][gift].asInt() * kGiftPoints[gift];
    return coinPrize(atHisBets(play.request, points * kFriendCoins));
}

void addSantasGift(Commands& commands) {
    ActivityFeature santa(commands, {"santas_gift"});
    santa.onPaidSpin(earnTickets);
    santa.owes(takeGiftRewards);
    santa.keeps({"tokens", "bag"}, worthOfTickets);
    santa.addBlock("christmas_gift_status", {"login", "keepalive", "status_sync"}, santaStatus);
    santa.add("buy_christmas_gift", buyGift);
    santa.add("send_christmas_gift", sendGift);
    santa.add("collect_christmas_reward", collectGiftReward);
}

/// No activity plays the turkey missions: the record is what an order has set.
void joinTurkeyCounters(Request& request, Value& reply) {
    // Without a record the reply gets no such key at all.
    if (const Value& record = request.player()["turkey_zorlex"]) reply.set("turkey_zorlex", record);
}

}
}

// The turkey counters join the login directly, as they have no ActivityFeature to go through.
void loadFestivalGames(Commands& commands) {
    festival::addCollectChallenge(commands);
    festival::addBirthdayMission(commands);
    festival::addIndependencePush(commands);
    festival::addSantasGift(commands);
    commands.join("login", festival::joinTurkeyCounters);
}

}
