// The activities that hand out prizes beside another feature. docs/protocol/linked-prizes.md.

#include "server/ActivityFeature.h"
#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/Owed.h"
#include "server/activities/Rules.h"
#include "server/features/challenge/Season.h"
#include "server/features/daily/DailySlot.h"
#include "server/slots/MasterTime.h"

namespace ravo::server {

namespace {

/// Each step's prize is a fifth of a dollar's worth more than the one before.
std::vector<Track::Step> linkedSteps(ActivityPlay& play, const std::vector<int64_t>& targets) {
    std::vector<Track::Step> steps;
    // The size is read before the new step is in the list, so the first step gets 0.2, the second
    // 0.4 and the third 0.6.
    for (const int64_t target : targets)
        steps.push_back({target, coinPrize(earnedCoins(play.request, 0.2 * (std::ssize(steps) + 1)))});
    return steps;
}

// The points stay in the state and the steps are made anew on each call, so a Track can be opened
// wherever it is needed and dropped again.
Track linkedTrack(ActivityPlay& play, const std::vector<int64_t>& targets) {
    return Track(play.state, linkedSteps(play, targets));
}

/// Returns a list of {progress, target, prize, collected}.
Value linkedStages(const Track& track) {
    // Its size serves as the index of the step at hand, as it is read before each push. So there
    // must be one stage for each step, in the same order.
    Value stages = Value::list();
    for (const Track::Step& step : track.steps())
        stages.push(Value::map({{"progress", std::min(track.points(), step.target)},
                                {"target", step.target},
                                {"prize", step.free},
                                {"collected", track.status(stages.size()) == Track::Status::Collected ? 1 : 0}}));
    return stages;
}

/// An activity that is a track with one block and one collect.
struct LinkedTrack {
    // The names of the activities that run by this row.
    std::vector<std::string> skins;
    std::vector<int64_t> targets;
    // The block is the name under which the status goes out, with the common replies as well as
    // with the collect's. The command collects.
    std::string block, command;
    std::string stepField;   ///< of the request, from 0; empty: there is one step
    std::string prizeField;  ///< of the reply; empty: the reply is the prize
    // Builds the block from the track. It may also bring the points up to date, as the one of the
    // badges does.
    std::function<Value(ActivityPlay&, const Track&)> view;
    // False where the points come from elsewhere, or where none are needed.
    bool countsSpins = true;
    std::string game = {};  ///< of the seasonal challenge: only who plays it is shown the activity, and earns its prize
};

bool playsGame(Request& request, std::string_view game) {
    return game.empty() || challenge::currentRecord(request)["choice"] == game;
}

ActivityFeature addLinkedTrack(Commands& commands, const LinkedTrack& row) {
    ActivityFeature feature(commands, row.skins);
    // Holds a copy of the row, since the handlers run long after the caller's row is gone.
    const auto view = [row](ActivityPlay& play) { return row.view(play, linkedTrack(play, row.targets)); };
    feature.owes([row, view](ActivityPlay& play) {
        view(play);  // some count only here
        // Opened after the view has run, so that the points it added are paid for too.
        return linkedTrack(play, row.targets).takeAll();
    });
    if (row.countsSpins)
        feature.onPaidSpin([row](ActivityPlay& play, const Spin&, Value&) {
            // Spins that are made while another game is chosen are not made up for later.
            if (playsGame(play.request, row.game)) linkedTrack(play, row.targets).add(1);
        });
    feature.addBlock(row.block, {"login", "keepalive", "status_sync", "batch_spin"}, view);
    feature.add(row.command, [row, view](ActivityPlay& play) {
        // A track of one step needs no index from the client. Where one is expected and missing,
        // -1 keeps it from passing for step 0.
        const int64_t step = row.stepField.empty() ? 0 : play.request.data[row.stepField].asInt(-1);
        const Value prize = linkedTrack(play, row.targets).collect(play.request, step);
        // A refusal goes back as it is, without the block.
        if (!prize) return prize;
        Value reply = row.prizeField.empty() ? prize : Value::map({{row.prizeField, prize}});
        // The view runs after the collect, so the block shows the step as taken.
        return reply.set(row.block, view(play));
    });
    // Handed back so that the caller can add commands of its own, as the restaurant does with
    // change_building_idx.
    return feature;
}

// ---- Badges ----

int64_t earnedBadges(Request& request) {
    int64_t count = 0;
    // Counts over all slots, and only times above 0.
    for (const Value& slot : request.record("badge")["slots"].items())
        for (const Value& time : slot["times"].items()) count += time.asInt() > 0;
    return count;
}

Value badgeTrackView(const Track& track, bool isMarked) {
    Value lists = Value::map();
    for (const Value& stage : linkedStages(track).items()) {
        const bool isTaken = stage["collected"] == 1;
        // 2 is taken, 1 is reached and 0 is open. linkedStages() cuts the progress off at the
        // target, so being equal means that the stage is reached.
        const int mark = isTaken ? 2 : stage["progress"] == stage["target"] ? 1 : 0;
        lists.edit("current_list").push(isTaken ? Value(0) : stage["progress"]);  // all that the winner goes by
        lists.edit("target_list").push(stage["target"]);
        lists.edit("prize_list").push(stage["prize"]);
        // Where isMarked is set the client gets the three marks, elsewhere just 0 or 1 for
        // collected.
        lists.edit("collected_list").push(isMarked ? Value(mark) : stage["collected"]);
    }
    return lists;
}

/// The badges of a player count whenever he earned them.
void addBadgeTrack(Commands& commands, std::vector<std::string> skins, const std::string& block,
                   std::vector<int64_t> targets, bool isMarked) {
    const auto view = [targets, isMarked](ActivityPlay& play, const Track& track) {
        // The badges are counted afresh each time and only the new ones added: 5 badges with 3
        // points give 2. So badges from before the run count as well.
        const int64_t gained = earnedBadges(play.request) - track.points();
        // The track handed in is const, so the points are added through another one on the same
        // state.
        if (gained > 0) linkedTrack(play, targets).add(gained);
        return badgeTrackView(track, isMarked);
    };
    // Spins are switched off by the last value, since the view does the counting. The targets must
    // be the same as those the view captured, or the two would work with different steps.
    addLinkedTrack(commands,
                   {std::move(skins), targets, block, "collect_" + block, "index", "prize_info", view, false});
}

// ---- The money bank's challenge ----

/// Banks are paid for, so the steps are worth ten times what play earns.
Track bankTrack(ActivityPlay& play) {
    std::vector<Track::Step> steps;
    // The worth follows the number of banks: the step at 2 asks for 0.2 and the one at 8 for 0.8.
    for (const int64_t banks : {2, 4, 6, 8})
        steps.push_back({banks, coinPrize(plainCoins(play.request, static_cast<double>(banks) / 10))});
    return Track(play.state, std::move(steps));
}

Value bankStatus(ActivityPlay& play) {
    const Track track = bankTrack(play);
    // The list is put in at once, so the client finds one even when no step is due.
    Value status = Value::map({{"count", track.points()}, {"prize_collected", Value::list()}});
    for (const Track::Step& step : track.steps()) status.edit("prizes").set(std::to_string(step.target), step.free);
    // Filled with the steps that are due, each named by its target: step 1 appears as "4".
    for (const int step : track.due()) status.edit("prize_collected").push(std::to_string(track.steps()[step].target));
    return status;
}

void addBankChallenge(Commands& commands) {
    ActivityFeature bank(commands,
                         {"mb_challenge_normal", "mb_challenge_stamp", "mb_challenge_byd", "mb_challenge_atw"});
    bank.addBlock("money_bank_challenge", {"login", "keepalive"}, bankStatus);
    bank.onPurchase([](ActivityPlay& play, Sale& sale, Value& reply) {
        // Only the money bank's own sales count; other purchases pass through here as well.
        if (sale.type != "piggy") return;
        bankTrack(play).add(1);
        reply.set("money_bank_challenge", bankStatus(play));
    });
    bank.owes(bankTrack);
    bank.add("money_bank_challenge_collect", [](ActivityPlay& play) {
        // The client sends the step's number of banks: 2 becomes step 0 and 8 becomes step 3. A
        // missing index gives -1.
        Value prize = bankTrack(play).collect(play.request, play.request.data["index"].asInt() / 2 - 1);
        return prize ? prize.set("money_bank_challenge", bankStatus(play)) : prize;
    });
}

// ---- Mini game mania ----

constexpr int64_t kManiaSpins = 100;

/// Spins go on counting while a prize waits: automatic ones may run, and a game begins with the collect.
int64_t maniaSpins(const ActivityPlay& play) { return play.state["points"].asInt(); }

// Borrows the first step of linkedSteps(), so one mission is worth what earnedCoins() gives for
// 0.2.
Value maniaPrize(ActivityPlay& play) { return linkedSteps(play, {kManiaSpins})[0].free; }

// Shows at most 100, though the count behind it may be higher while a prize waits.
Value maniaMission(int64_t spins) {
    return Value::map(
        {{"type", 1}, {"min_bet", 0}, {"progress", std::min(spins, kManiaSpins)}, {"target", kManiaSpins}});
}

Value maniaInfo(ActivityPlay& play) {
    return Value::map({{"ab_test", 1}, {"prize", 0}, {"mission", maniaMission(maniaSpins(play))}});
}

Value takeManiaPrizes(ActivityPlay& play) {
    // Worked out before the points are cut down. With 250 spins, two missions are paid and 50
    // spins stay.
    const int64_t missions = maniaSpins(play) / kManiaSpins;
    play.state.set("points", maniaSpins(play) % kManiaSpins);
    return missions > 0 ? coinPrize(missions * maniaPrize(play)["coins"].asInt()) : Value();
}

void addMiniGameMania(Commands& commands) {
    ActivityFeature mania(commands, {"mini_game_mania"});
    mania.onPaidSpin([](ActivityPlay& play, const Spin&, Value&) { play.state.set("points", maniaSpins(play) + 1); });
    // A mission of 0 spins would be complete, and its prize offered. So it ends as one that has not begun.
    const Value ended = maniaMission(0);
    mania.addBlock("mini_game_30502_info", {"login", "keepalive"}, maniaInfo,
                   Value::map({{"ab_test", 0}, {"prize", 0}, {"mission", ended}}));
    mania.addBlock(
        "mini_game_30502_mission_info", {"status_sync"},
        [](ActivityPlay& play) { return maniaMission(maniaSpins(play)); }, ended);
    mania.owes(takeManiaPrizes);
    mania.add("pick_or_send_inbox", [](ActivityPlay& play) {
        // A request that names another activity gets an empty value and not a refusal, and leaves
        // the spins alone.
        if (play.request.data["activity"] != "mini_game_mania") return Value();
        if (maniaSpins(play) < kManiaSpins) return play.request.refuse("the mission is open");
        // Takes off one mission only: of 250 spins 150 stay, so the next prize can be collected
        // right away.
        play.state.set("points", maniaSpins(play) - kManiaSpins);
        Value reply;
        // The prize is a free spin of the daily slot, but coins when that feature is off. The two
        // come under different fields of the reply.
        if (play.request.server.isOn("daily"))
            reply.set("reward_30502", Value::map({{"slots_of_cash_normal_status", giveFreeSpin(play.request)}}));
        else
            reply.set("prize_30502", play.request.grant(maniaPrize(play)));
        return reply.set("mini_game_30502_info", maniaInfo(play));
    });
}

// ---- The mission pass's Christmas challenge ----

constexpr const char *kChristmasStages = "christmas_challenge", *kChristmasRun = "christmas_countdown";

Track storedChristmasTrack(Request& request) {
    // The stages are not an activity, so the play is put together by hand around their record.
    // Name and run stay empty, which will do because linkedTrack() uses only the request and the
    // state.
    ActivityPlay play{request, request.record(kChristmasStages), {}, {}};
    return linkedTrack(play, {200, 600, 1200});
}

/// The stages begin anew with each run. Until then, one that was reached can be collected.
void endLastChristmas(Request& request) {
    Value& record = request.record(kChristmasStages);
    const std::optional<ActivityRun> run = request.server.calendar().find(kChristmasRun);
    // The start tells one run from the next. Between runs nothing is cleared, which keeps the
    // reached stages open.
    if (!run || record["run"] == run->start) return;
    // Must come before the record is replaced, or the prizes that were reached but not collected
    // would be lost with it.
    Owed(request, kChristmasRun).add(storedChristmasTrack(request).takeAll());
    // Drops the old points and collected marks together and notes the run, so the check above
    // holds until another one begins.
    record = Value::map({{"run", run->start}});
}

// The spins, the status and the collect all open the track here, so points of the last run cannot
// slip into the new one.
Track christmasTrack(Request& request) {
    endLastChristmas(request);
    return storedChristmasTrack(request);
}

void joinChristmasStages(Request& request, Value& reply) {
    const std::optional<ActivityRun> run = request.server.calendar().find(kChristmasRun);
    // Between runs the stages are still sent, with an end of 0.
    reply.set("activity_21011_christmas_challenge",
              Value::map({{"stages", linkedStages(christmasTrack(request))}, {"end_ts", run ? run->end : int64_t{0}}}));
}

void addChristmasStages(Commands& commands) {
    Feature challenge(commands, kChristmasStages);
    challenge.addEnding(endLastChristmas);
    challenge.onSpin([](Request& request, const Spin& spin, Value&) {
        // A free spin adds 0 and a paid one adds 1. Spins between runs are not counted.
        if (request.server.calendar().find(kChristmasRun)) christmasTrack(request).add(!spin.isFree);
    });
    challenge.join({"login", "keepalive"}, joinChristmasStages);
    challenge.add("collect_mission_pass_christmas_challenge", [](Request& request) {
        Value prize = christmasTrack(request).collect(request, request.data["type"].asInt(-1));
        // Only a collected prize gets the stages with it; a refusal is returned untouched.
        if (prize) joinChristmasStages(request, prize);
        return prize;
    });
}

/// A frozen player may still log in, and is told in the lobby.
void tellFrozenAccount(Request& request, Value& reply) {
    if (const Value& end = request.player()["frozen_end_ts"]) reply.set("frozen_end_ts", end);
}

// ---- The blocks of the plain tracks ----

Value archerView(ActivityPlay&, const Track& track) {
    return Value::map({{"abtest", 1}, {"task_status", linkedStages(track)}});
}

// For tracks of one step. It leaves out any further ones.
Value onlyStageView(ActivityPlay&, const Track& track) { return linkedStages(track)[0]; }

Value oliviaView(ActivityPlay& play, const Track& track) {
    Value task = onlyStageView(play, track);
    // The one prize is shown as a list with a single chest of level 1, because the client expects
    // lists here.
    task.set("chest_list", Value::list({task["prize"]})).set("chest_level_list", Value::list({1}));
    return Value::map({{"collected", task["collected"]}, {"task", task}});
}

constexpr int kRestaurantBuildings = 3;

Value restaurantView(ActivityPlay& play, const Track& track) {
    return onlyStageView(play, track)
        .set("buildings", kRestaurantBuildings)
        .set("target_idx", play.state["building"].asInt(1));
}

Value changeBuilding(ActivityPlay& play) {
    const int64_t building = play.request.data["index"].asInt();
    // A missing index is read as 0 and refused. The choice changes only what is shown, not the
    // points or the prize.
    if (building < 1 || building > kRestaurantBuildings) return play.request.refuse("no such building");
    play.state.set("building", building);
    return Value::map({{"current_idx", building}});
}

// ---- The challenge against the computer: its last prize makes the player game master ----

constexpr int64_t kFlameMasterSeconds = 3600;
constexpr const char *kMasterOfAll = "all_theme_game_master", *kMasterOfAllEnd = "all_theme_game_master_end_ts";

/// Razodod Uzederezu notes the flames that the player collects during the run.
Track flameTrack(ActivityPlay& play) {
    std::vector<Track::Step> steps = linkedSteps(play, {100, 300, 600});
    // Comes on top of the coins of the last step, and is paid by the prize kind that
    // addFlamePrizes() registers.
    steps.back().free.set(kMasterOfAll, kFlameMasterSeconds);
    Track track(play.state, std::move(steps));
    // The flames are a running total: at 250 flames and 100 points it adds 150. As this happens
    // whenever the track is opened, the status, the collect and the owed prizes all work with the
    // current count.
    const int64_t gained = play.state["flames"].asInt() - track.points();
    if (gained > 0) track.add(gained);
    return track;
}

Value flameView(ActivityPlay& play) {
    const Track track = flameTrack(play);
    Value status = Value::map({{"current_flame", track.points()}});
    // Three lists side by side, in which the same position belongs to the same step.
    for (const Value& stage : linkedStages(track).items()) {
        status.edit("collected").push(stage["collected"]);
        status.edit("need_flame").push(stage["target"]);
        status.edit("prizes").push(stage["prize"]);
    }
    return status;
}

Value collectFlamePrize(ActivityPlay& play) {
    const Value prize = flameTrack(play).collect(play.request, play.request.data["index"].asInt(-1));
    if (!prize) return prize;
    Value reply = Value::map({{"bc_challenge_31005_reward", prize}, {"bc_challenge_31005_status", flameView(play)}});
    // The prize kind writes this field into what was granted, so the times are sent only after a
    // step that made the player game master.
    if (prize.has(kMasterOfAllEnd)) reply.set("game_master_times", MasterTime(play.request).ends());
    return reply;
}

void addFlamePrizes(Commands& commands) {
    ActivityFeature flames(commands, {"razodod_uzederezu_pve"});
    flames.addBlock("bc_challenge_31005_status", {"login", "keepalive", "status_sync"}, flameView);
    // Joined to the replies and not added as a block of the activity, so it does not depend on the
    // run: the mastery may outlast it.
    for (const char* reply : {"login", "keepalive"})
        commands.join(reply, [](Request& request, Value& data) {
            if (const int64_t end = MasterTime(request).endOfAll()) data.set(kMasterOfAllEnd, end);
        });
    commands.addPrizeKind(kMasterOfAll, [](Request& request, const Value& seconds, Value& granted) {
        MasterTime(request).addForAll(seconds.asInt());
        // Read back after the time was added, so the reply has the new end.
        granted.set(kMasterOfAllEnd, MasterTime(request).endOfAll());
    });
    flames.owes(flameTrack);
    flames.add("collect_bc_challenge", collectFlamePrize);
}

}

void loadLinkedPrizes(Commands& commands) {
    addBadgeTrack(commands, {"badge_winner", "badge_winner_stamp", "badge_winner_byd", "badge_winner_atw"},
                  "badge_winner", {3, 6}, false);
    addBadgeTrack(commands, {"badge_challenge", "badge_challenge_stamp", "badge_challenge_byd", "badge_challenge_atw"},
                  "badge_challenge", {1, 2, 4}, false);
    addBadgeTrack(commands, {"badge_challenge_new_game"}, "new_game_badge_challenge", {1, 3, 6}, true);
    addBadgeTrack(commands, {"badge_challenge_new_game_extend"}, "new_game_badge_challenge_another", {8, 10, 12}, true);
    addBankChallenge(commands);
    addMiniGameMania(commands);

    addChristmasStages(commands);
    commands.join("login", tellFrozenAccount);
    addLinkedTrack(
        commands,
        {{"archer_spin"}, {10, 30, 60, 100, 200}, "activity17018", "collect_archer_task", "task_id", "", archerView});
    addLinkedTrack(commands, {{"bingo_olivia_challenge"},
                              {100},
                              "activity14020",
                              "collect_bingo_task",
                              "",
                              "reward_result",
                              oliviaView,
                              true,
                              "bingo"});
    addFlamePrizes(commands);
    // No points are needed for a target of 0, so the row counts no spins and its one prize does
    // not have to be earned.
    addLinkedTrack(commands, {{"spin_multiplier_change"},
                              {0},
                              "31104_spin_multiplier_close",
                              "collect_multiplier_close_prize",
                              "",
                              "prize_result",
                              onlyStageView,
                              false});
    addLinkedTrack(
        commands,
        {{"byd_spin_restaurant"}, {50}, "byd_spin_22227_info", "collect_byd_spin_mission", "", "prize", restaurantView})
        .add("change_building_idx", changeBuilding);
}

}
