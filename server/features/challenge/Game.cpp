// The one game behind every challenge, its tokens and its dash.

#include "server/GameServer.h"
#include "server/LowestBet.h"
#include "server/ads/AdClaims.h"
#include "server/features/challenge/Season.h"

namespace ravo::server::challenge {

namespace {

// Nine steps make a round. A game stores just its running total of steps; level and round are
// worked out from it.
constexpr int kStepsPerLevel = 3, kLevelsPerRound = 3;
constexpr int kScorePerStep = 10;
// A dash counts from the end of the one before, so all three together take 3 + 6 + 9 = 18 steps.
constexpr int kDashTargets[] = {3, 6, 9};  // steps
constexpr int kDashes = std::size(kDashTargets);
constexpr int kTokenVideo = 16;  // its ad source

// The names of a game's commands, which are known before the tables are read.
constexpr const char* kGameKeys[] = {"archer",  "bingo",    "blast", "coin_mania", "cooking", "game_of_fortune",
                                     "journey", "makeover", "mow",   "rocket",     "tower"};

Value levelPrize(Request& request, int level) {
    return Value::map({{"coins", atHisBets(request, 15'000)}, {"b_store", 40 + 20 * level}});
}
Value roundPrize(Request& request) { return Value::map({{"coins", atHisBets(request, 35'000)}, {"chips", 10}}); }
// `dash` counts from 1. The coins go by the bets noted in the record, since `dueDashes` has no
// request to ask.
Value dashPrize(const Value& record, int dash) {
    return Value::map({{"coins", atLatestBets(record, 25'000 * dash)}, {"b_token", dash}});
}

/// What the rules pages list. The prizes are the same whichever kind the player prefers.
Value totalPrize(Request& request) {
    Value levels = Value::list(), dashes = Value::map();
    for (int level = 0; level < kLevelsPerRound; ++level) levels.push(levelPrize(request, level));
    // Dashes are keyed by their number from 1, while the levels form a list from 0.
    for (int dash = 1; dash <= kDashes; ++dash) dashes.set(dash, dashPrize(currentRecord(request), dash));
    const auto forEachKind = [](const Value& prize) {
        return Value::map({{"stamp", prize}, {"byd", prize}, {"atw", prize}});
    };
    return Value::map({{"total_final_prize", forEachKind(roundPrize(request))},
                       {"total_level_prize", forEachKind(levels)},
                       {"total_dash_prize", forEachKind(dashes)}});
}

constexpr const char* kDoubleTokensLater = "double_token_later";  // seconds

/// Only the chosen game earns tokens: until there is one, the time waits.
void addDoubleTokens(const GameServer& server, Value& record, int64_t seconds) {
    // `chooseGame` later starts the waiting seconds.
    if (!record.has("choice")) return addToField(record, kDoubleTokensLater, seconds);
    // Time stacks: with 100 seconds left, 1,800 more end in 1,900. Once the old end has passed,
    // the count starts from now.
    const double start = std::max(server.now(), record["double_token"].asNumber());
    record.set("double_token", static_cast<int64_t>(start) + seconds);
}

/// A game's state: {steps, dash_count, dashes_collected}.
struct Dash {
    // Members are set in the order of their declaration, and the later ones rely on the earlier.
    // With one dash collected and a `dash_count` of 8, `number` is 2, `target` 6 and `count` 6.
    // When all are collected, the last one stays on show as full.
    explicit Dash(const Value& game)
        : isOver(game["dashes_collected"].asInt() >= kDashes),
          number(isOver ? kDashes : game["dashes_collected"].asInt() + 1),
          target(kDashTargets[number - 1]),
          count(isOver ? target : std::min<int>(game["dash_count"].asInt(), target)) {}
    // A finished series also has `count == target`, so `isOver` has to rule it out.
    bool isDue() const { return !isOver && count == target; }
    /// What he has played since it was done counts for the next one.
    void take(Value& game) const {
        // For a due dash only, or `dash_count` would fall below zero. The object itself does not
        // change: to see the next dash, build a new one from the game.
        game.set("dashes_collected", number);
        addToField(game, "dash_count", -target);
    }
    Value shown(const Value& record) const {
        return Value::map({{"count", count},
                           {"target", target},
                           {"prizes", dashPrize(record, number)},
                           {"collected", isOver ? 1 : 0},
                           {"disconnection", isDue() ? Value::list({number}) : Value::list()},
                           {"dash_idx", number}});
    }
    bool isOver;
    int number, target, count;
};

Value& chosenGame(Value& record) { return record.edit("games").edit(record["choice"].asText()); }

/// Returns the prize of what the step has ended, or none.
Value takeStep(Request& request, Value& record, Value& reply) {
    // Taken without a check here: `playStep` has made sure that there is a token.
    addToField(record, "token", -1);
    addToField(record, "score", kScorePerStep);
    Value& game = chosenGame(record);
    addToField(game, "dash_count", 1);
    addToField(game, "steps", 1);
    const int64_t steps = game["steps"].asInt();
    // An empty value tells `playStep` that there is nothing to grant.
    if (steps % kStepsPerLevel != 0) return {};
    // From 0: steps 3, 6 and 9 end levels 0, 1 and 2, and step 12 ends level 0 again.
    const int level = (steps / kStepsPerLevel - 1) % kLevelsPerRound;
    Value prize = levelPrize(request, level);
    // The ninth step pays its level, the round on top, and a tapping game. That game's status goes
    // straight into the reply, as it is not an amount to grant.
    if (level == kLevelsPerRound - 1) {
        addToPrize(prize, roundPrize(request));
        reply.set("power_bar_normal_status", grantPowerBar(request, record));
    }
    return prize;
}

Value playStep(Request& request) {
    Value& record = currentRecord(request);
    if (!record.has("choice") || record["token"].asInt() <= 0) return request.refuse("no token to play with");
    Value reply = Value::map();
    if (const Value prize = takeStep(request, record, reply)) reply.set("prize", request.grant(prize));
    // Comes last so that the block shows the token spent and the step made.
    showGame(request, reply);
    return reply;
}

Value collectDash(Request& request) {
    Value& record = currentRecord(request);
    // The collect commands of all games arrive here, so the command has to name the chosen one.
    if (request.command != record["choice"].asText() + "_dash_collect") return request.refuse("not the open game");
    const Dash dash(chosenGame(record));
    // The index must name the dash that is due, so a repeated request for a collected one is
    // refused.
    if (!dash.isDue() || request.data["index"].asInt() != dash.number) return request.refuse("no such dash is done");
    // `dash` keeps its number after this, so the prize below is still that of the collected dash.
    dash.take(chosenGame(record));
    Value reply = Value::map({{"prize", request.grant(dashPrize(record, dash.number))}});
    showGame(request, reply);
    return reply;
}

void earnToken(Request& request, const Spin&, Value& result) {
    constexpr int64_t kSpinsPerToken = 10;
    Value& record = currentRecord(request);
    if (!record.has("choice")) return;
    const int64_t spins = record["spins"].asInt() + 1;
    // Back to 0 at the tenth spin, so the stored count stays between 0 and 9.
    record.set("spins", spins % kSpinsPerToken);
    if (spins < kSpinsPerToken) return;
    addToField(record, "token", request.server.now() < record["double_token"].asNumber() ? 2 : 1);
    // A spin that earns no token has returned by now, and its result gets no game block from here.
    showGame(request, result);
}

// Tokens are booked whether or not a game is chosen: they belong to the record, not to one game.
void bookTokens(Request& request, const Value& amount, Value& granted) {
    Value& record = currentRecord(request);
    addToField(record, "token", amount.asInt());
    granted.set("all_token", record["token"]);
}

void bookDoubleTokens(Request& request, const Value& seconds, Value&) {
    addDoubleTokens(request.server, currentRecord(request), seconds.asInt());
}

void payForVideo(Request& request, Value& reply) {
    if (!request.server.isOn("challenge")) return void(reply.set("error", "no challenge"));
    reply.set("b_token_ad_prize", request.grant(Value::map({{"b_token", 1}})));
}

}

// Covers all games in the record, not just the chosen one. It works on copies, so the record still
// holds these dashes as uncollected. The sum stays empty when none is due.
Value dueDashes(const Value& record) {
    Value sum;
    for (const auto& [key, game] : record["games"].fields()) {
        Value left = game;
        // Several can be due at once. With none collected, a `dash_count` of 10 pays dash 1 (3
        // steps, 7 left) and dash 2 (6 steps, 1 left), together 3 tokens.
        for (Dash dash(left); dash.isDue(); dash = Dash(left)) {
            addToPrize(sum, dashPrize(record, dash.number));
            dash.take(left);
        }
    }
    return sum;
}

void chooseGame(const GameServer& server, Value& record, const Value& key) {
    // Must come before `addDoubleTokens`, which would otherwise put the seconds back to wait.
    record.set("choice", key);
    const int64_t seconds = record[kDoubleTokensLater].asInt();
    record.erase(kDoubleTokensLater);
    if (seconds > 0) addDoubleTokens(server, record, seconds);
}

void showGame(Request& request, Value& reply) {
    const Value& record = currentRecord(request);
    if (!record.has("choice")) return;
    const std::string key = record["choice"].asText();
    const Value& game = record["games"][key];
    // Finished levels. 14 steps make 4 of them: round 1, level 1, and 2 steps into it.
    const int64_t levels = game["steps"].asInt() / kStepsPerLevel;
    Value shown = Value::map({{"end_time", record["end_time"]},
                              {"token", record["token"].asInt()},
                              {"rank", leaguePlace(record)},
                              {"step", game["steps"].asInt() % kStepsPerLevel},
                              {"level", levels % kLevelsPerRound},
                              {"round", levels / kLevelsPerRound},
                              {"steps_per_level", kStepsPerLevel},
                              {"levels_per_round", kLevelsPerRound},
                              {"boosters", Value::list({record["double_token"].asInt()})}});
    if (request.command != "batch_spin") shown.set("total_prize", totalPrize(request));
    if (key == "tower") {
        const std::optional<ActivityRun> run = PlayersCalendar(request).find("tower_treasure");
        shown.set("treasure_task_info",
                  Value::map({{"in_game", run ? 1 : 0}, {"activity_end_ts", run ? run->end : 0}}));
    }
    reply.set(key, shown).set(key + "_dash", Dash(game).shown(record));
}

void addTokenVideo(Commands& commands) { addAdReward(commands, kTokenVideo, payForVideo); }

void addGame(Feature& feature) {
    feature.join({"login", "keepalive"}, showGame);
    feature.join("collect_store", showGame);
    feature.onPaidSpin(earnToken);
    feature.add("challenge_play", playStep);
    for (const std::string key : kGameKeys) feature.add(key + "_dash_collect", collectDash);
    feature.addPrizeKind("b_token", bookTokens);
    feature.addPrizeKind("double_token", bookDoubleTokens);
    // All the steps count towards dashes again: an argument of 10 leaves dash 1 due, and dash 2
    // once that is collected.
    feature.addOrder("steps", [](GameServer& server, Account& player, const Value& arguments) {
        const int64_t steps = std::max<int64_t>(0, arguments[0].asInt());
        chosenGame(currentRecord(server, player))
            .set("steps", steps)
            .set("dash_count", steps)
            .erase("dashes_collected");
    });
}

}
