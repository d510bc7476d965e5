// The activities that are bound to one slot. docs/protocol/slot-activities.md.

#include "server/ActivityFeature.h"
#include "server/GameServer.h"
#include "server/activities/Rules.h"
#include "server/ads/AdClaims.h"
#include "server/slots/MasterTime.h"

namespace ravo::server {

namespace {

// Registers the activities that are played on one slot: a ranking, three pairs of twins, a token
// store, an early-access sale and the game master's time. Handlers work on an ActivityPlay, whose
// state holds the progress and whose run holds the settings; the slot is the run's tid, or 102
// without one. Spin hooks compare the spin's theme with that slot before they touch the state. The
// record functions build the client's view from the state, so the point at which they are called
// decides whether a change shows. What must outlast a run, such as the ranking's result, is kept
// outside the activity's state.
int activitySlot(const ActivityPlay& play) { return static_cast<int>(play.run.fields["tid"].asInt(102)); }

// Prizes are set in dollars in this file and become coins here, for the player who makes the
// request.
Value dollarsWorth(ActivityPlay& play, double dollars) { return coinPrize(earnedCoins(play.request, dollars)); }

/// One step a target; the prizes grow with them.
Track risingTrack(ActivityPlay& play, std::initializer_list<int64_t> targets) {
    std::vector<Track::Step> steps;
    // The size is read before the push, so the first step gets 0.1 dollars. Three targets give
    // 0.1, 0.2 and 0.3.
    for (const int64_t target : targets) steps.push_back({target, dollarsWorth(play, 0.1 * (steps.size() + 1))});
    return Track(play.state, std::move(steps));
}

/// Of two that share a command, the one whose id the request names.
bool isAsked(const ActivityPlay& play) { return play.request.data["activity_id"].asInt(play.run.id) == play.run.id; }

// ---- The ranking: 100 points a spin, against nine fixed rivals. Free games count when they are collected ----

Track rankGifts(ActivityPlay& play) { return risingTrack(play, {500, 3'000, 10'000}); }

// A gift is told as a list of target, prize and a flag. The flag is 1 just for a collected gift;
// one that is reached but still waiting shows 0, like one that is out of reach.
Value rankRecord(ActivityPlay& play) {
    const Track gifts = rankGifts(play);
    Value list = Value::list();
    for (int i = 0; i < std::ssize(gifts.steps()); ++i)
        list.push(Value::list(
            {gifts.steps()[i].target, gifts.steps()[i].free, gifts.status(i) == Track::Status::Collected ? 1 : 0}));
    return Value::map({{"theme_id", activitySlot(play)},
                       {"current_day_info", Value::map({{"score", play.state["score"].asInt()}})},
                       {"prize_list_info", list}});
}

// The number of names also sets the scores: a tenth name would raise the nine before it by 1500
// points.
constexpr const char* kRankRivals[] = {"Ava", "Ben", "Cleo", "Dan", "Eve", "Finn", "Gia", "Hugo", "Iris"};
// The first rival has 9 * 1500 - 950 = 12550 points and the last 1500 - 950 = 550. These scores
// end in 50 while the player's points come in hundreds, so there is no tie to settle.
int64_t rivalScore(int placing) { return (std::ssize(kRankRivals) - placing) * 1'500 - 950; }

Value rankWithBoard(ActivityPlay& play) {
    Value board = Value::list();
    for (int i = 0; i < std::ssize(kRankRivals); ++i)
        board.push(Value::map({{"name", kRankRivals[i]}, {"score", rivalScore(i)}, {"placing", i}}));
    const Value focus = Value::map({{"index", -1}, {"info", Value::map({{"name", Account::kOwnName}})}});
    return rankRecord(play).set("about_ranking", Value::map({{"leader_board", board}, {"focus", focus}}));
}

/// Kept outside the activity's record, which a new run empties.
void noteRankResult(ActivityPlay& play) {
    // Counts the rivals who are ahead. A score of 500 has nine ahead and is worth 1/10 dollar, 600
    // passes the last rival for placing 8 and 1/9 dollar, and 13000 gives placing 0 and a whole
    // dollar.
    int placing = 0;
    while (placing < std::ssize(kRankRivals) && rivalScore(placing) > play.state["score"].asInt()) ++placing;
    // The run's end is stored as the time from which the prize can be collected. Writing a new map
    // also drops the told mark of an earlier result.
    play.request.record("rank_result") = Value::map(
        {{"rank_tag", play.run.end}, {"placing", placing}, {"prize", dollarsWorth(play, 1.0 / (placing + 1))}});
}

// A noted result stays hidden until its run has ended. After collection the record has no prize,
// so nothing is due.
bool isRankResultDue(Request& request) {
    const Value& result = request.player()["rank_result"];
    return result.has("prize") && result["rank_tag"].asNumber() <= request.server.now();
}

// The points go to two counts that must move together: the score for the placing, and the track
// for the gifts.
void addRankPoints(ActivityPlay& play, int64_t points) {
    play.state.set("score", play.state["score"].asInt() + points);
    rankGifts(play).add(points);
    // The result is noted again with new points, so it is up to date whenever the run ends. Below
    // 500 points there is none. A result still waiting from an ended run is left alone, and the
    // new run's is noted with the first points after that one is collected.
    if (play.state["score"].asInt() >= 500 && !isRankResultDue(play.request)) noteRankResult(play);
}

void addThemeRanking(Commands& commands) {
    ActivityFeature rank(commands, {"theme_limit_rank"});
    rank.onSpin([](ActivityPlay& play, const Spin& spin, Value&) {
        if (spin.theme != activitySlot(play)) return;
        // Free spins are saved up apart from the score: eight of them hold 800 points until the
        // coins are collected.
        if (spin.isFree)
            play.state.set("free_game_points", play.state["free_game_points"].asInt() + 100);
        else
            addRankPoints(play, 100);
    });
    rank.join("collect_coins", [](ActivityPlay& play, Value& reply) {
        // Replies of another type leave the saved points where they are.
        if (reply["type"] != 0) return;
        // Read before the erase, which makes sure that the same free games count once.
        const int64_t points = play.state["free_game_points"].asInt();
        play.state.erase("free_game_points");
        addRankPoints(play, points);
    });
    // The score of 0 tells the client to forget the board.
    const Value ended = Value::map(
        {{"theme_id", 0}, {"current_day_info", Value::map({{"score", 0}})}, {"prize_list_info", Value::list()}});
    rank.addBlock("theme_rank_challenge", {"login", "keepalive", "batch_spin", "collect_coins"}, rankRecord, ended);
    rank.owes(rankGifts);
    rank.add("get_theme_limit_rank_info", [](ActivityPlay& play) {
        return Value::map({{"theme_rank_challenge", rankWithBoard(play)}});
    });
    // The prize has been collected by the time this runs, so the record shows the gift as taken.
    // An empty prize or a refusal goes back as it is, without a record.
    const auto withRecord = [](ActivityPlay& play, const Value& prize) {
        return prize ? Value::map({{"prize_result", prize}, {"theme_rank_challenge", rankRecord(play)}}) : prize;
    };
    rank.add("collect_theme_limit_rank_gift", [=](ActivityPlay& play) {
        return withRecord(play, rankGifts(play).collect(play.request, play.request.data["index"].asInt()));
    });
    rank.add("collect_theme_limit_rank_gift_all",
             [=](ActivityPlay& play) { return withRecord(play, rankGifts(play).collectAll(play.request)); });

    // Sends the result that is due and marks it as told in the same step.
    const auto tellResult = [](Request& request, Value& reply) {
        if (isRankResultDue(request))
            reply.set("rank_42014_disconnection", request.record("rank_result").set("told", true));
    };
    // These hang on commands and not on the activity, because the result falls due when the run is
    // already over. Login repeats it until it is collected; keepalive tells it once.
    commands.join("login", tellResult);
    commands.join("keepalive", [tellResult](Request& request, Value& reply) {
        if (!request.player()["rank_result"].has("told")) tellResult(request, reply);
    });
    commands.add("collect_theme_limit_ranking_prize", [](Request& request) {
        if (!isRankResultDue(request)) return request.refuse("no ranking has ended");
        // Emptied before the grant, so a repeated request is refused, and the place is free for
        // the next run's result.
        const Value result = std::exchange(request.record("rank_result"), Value::map());
        return Value::map({{"prize_result", request.grant(result["prize"])}});
    });
}

// ---- The twins ----

void addMega77Twin(Commands& commands, const char* name, const std::string& suffix) {
    // Static, so that the handlers can use it without a capture.
    static constexpr int kSpins = 77;
    ActivityFeature mega(commands, {name});
    mega.onPaidSpin([suffix](ActivityPlay& play, const Spin& spin, Value& result) {
        if (spin.theme != activitySlot(play)) return;
        // The count stays within 0 and 76. The 77th spin takes 76 to 0, which is the sign to pay,
        // and the next round starts from there.
        const int64_t current = (play.state["current"].asInt() + 1) % kSpins;
        play.state.set("current", current);
        // Paid at once with the spin; there is no command to collect it.
        if (current == 0) result.set("mega77_win" + suffix, play.request.grant(dollarsWorth(play, 0.25)));
    });
    // The suffix keeps the replies of the two activities apart, while their states count
    // separately.
    mega.addBlock("mega77_info" + suffix, {"login", "keepalive", "batch_spin"}, [](ActivityPlay& play) {
        return Value::map(
            {{"current", play.state["current"].asInt()}, {"target", kSpins}, {"prize", dollarsWorth(play, 0.25)}});
    });
}

constexpr int kRaffleTickets[] = {5, 20, 50};
// The same rate prices the store and the tickets that are left over: 5, 20 and 50 tickets are
// worth 0.05, 0.20 and 0.50 dollars.
constexpr double kRaffleTicketWorth = 0.01;  // dollars

// The store is listed in the order of kRaffleTickets, and the prize_index of a purchase is a place
// in that list.
Value raffleRecord(ActivityPlay& play) {
    Value store = Value::list();
    for (const int tickets : kRaffleTickets)
        store.push(Value::map({{"tickets", tickets}, {"prize", dollarsWorth(play, tickets * kRaffleTicketWorth)}}));
    return Value::map(
        {{"all_jp_raffle", Tokens(play.state).count()}, {"jp_raffle_store", store}, {"tid", activitySlot(play)}});
}

void addRaffleTwin(Commands& commands, const char* name, const std::string& block) {
    ActivityFeature raffle(commands, {name});
    raffle.onSpin([block](ActivityPlay& play, const Spin& spin, Value& result) {
        if (spin.theme != activitySlot(play) || spin.win == 0) return;
        result.set(block, raffleRecord(play).set("delta_tickets", 1));  // the client adds it to the count
        // Must come after the record is built: with 4 tickets the client gets 4 and a delta of 1,
        // and the state then holds 5. The other way round the client would arrive at 6.
        Tokens(play.state).add(1);
    });
    raffle.addBlock(block, {"login", "keepalive"}, raffleRecord);
    raffle.keeps({"tokens"}, [](ActivityPlay& play) {
        return dollarsWorth(play, static_cast<double>(Tokens(play.state).count()) * kRaffleTicketWorth);
    });
    raffle.add("collect_jp_raffle_store_prize", [block](ActivityPlay& play) -> Value {
        // Both twins register this command. The empty answer stands for a request meant for the
        // other one, which is not the same as a refusal. Without an activity_id the request passes
        // as this twin's own.
        if (!isAsked(play)) return {};
        const Value item = raffleRecord(play)["jp_raffle_store"][play.request.data["prize_index"].asInt()];
        // An index that leads to no item ends here, before any tickets are taken.
        if (!item) return play.request.refuse("no such prize");
        const Value prize = Tokens(play.state).buy(play.request, item["tickets"].asInt(), item["prize"]);
        // The block is built after the purchase, so its count is already lower.
        return prize ? Value::map({{"prize_result", prize}, {"prize_config", item}, {block, raffleRecord(play)}})
                     : prize;
    });
}

// The 30th paid spin on the slot reaches 0.2 dollars and the 100th reaches 0.4.
Track questStages(ActivityPlay& play) {
    return Track(play.state, {{30, dollarsWorth(play, 0.2)}, {100, dollarsWorth(play, 0.4)}});
}

Value questRecord(ActivityPlay& play) {
    const Track stages = questStages(play);
    Value record =
        Value::map({{"progress", stages.points()}, {"index", stages.reached()}, {"theme_id", activitySlot(play)}});
    // Fills three lists side by side, so that one index gives the target, prize and status of the
    // same stage. That index is also what the client sends to collect.
    for (int i = 0; i < std::ssize(stages.steps()); ++i) {
        record.edit("target").push(stages.steps()[i].target);
        record.edit("prize_list").push(stages.steps()[i].free);
        record.edit("prize_collected").push(stages.status(i));
    }
    return record;
}

void addQuestTwin(Commands& commands, const char* name, const std::string& block) {
    ActivityFeature quest(commands, {name});
    quest.onPaidSpin([block](ActivityPlay& play, const Spin& spin, Value& result) {
        if (spin.theme != activitySlot(play)) return;
        // Counted before the record is built, so the reply includes this spin.
        questStages(play).add(1);
        result.set(block, questRecord(play));
    });
    quest.addBlock(block, {"login", "keepalive"}, questRecord);
    quest.owes(questStages);
    quest.add("collect_theme_ultimate_challenge", [block](ActivityPlay& play) -> Value {
        // Shared between the twins like the raffle's command, with the same empty answer for the
        // other one.
        if (!isAsked(play)) return {};
        const Value prize = questStages(play).collect(play.request, play.request.data["prize_index"].asInt());
        return prize ? Value::map({{"prize_result", prize}, {block, questRecord(play)}}) : prize;
    });
}

// ---- The mission store: tokens for every 25th spin ----

constexpr int kMissionSpins = 25, kMissionTokens = 10, kMissionStoreLimit = 3;
// At 0.01 dollars a token the items are worth 0.10, 0.50 and 1.50 dollars. With 10 tokens for 25
// spins, the dearest takes 375 spins.
constexpr int kMissionStorePrices[] = {10, 50, 150};
constexpr double kMissionTokenWorth = 0.01;  // dollars

Value missionStoreRecord(ActivityPlay& play) {
    const Value mission =
        Value::map({{"current", play.state["spins"].asInt()}, {"target", kMissionSpins}, {"token", kMissionTokens}});
    Value record = Value::map({{"current_token", Tokens(play.state).count()},
                               {"all_mission_info", Value::list({mission})},
                               {"theme_id", activitySlot(play)},
                               {"progress_end_ts", play.run.end}});
    // The four lists run in step with kMissionStorePrices, and buyInMissionStore reads them by the
    // same index.
    for (int i = 0; i < std::ssize(kMissionStorePrices); ++i) {
        record.edit("store_need_token").push(kMissionStorePrices[i]);
        record.edit("prize_list").push(dollarsWorth(play, kMissionStorePrices[i] * kMissionTokenWorth));
        record.edit("prize_collected").push(play.state["taken"][i].asInt());
        record.edit("prize_collected_limit").push(kMissionStoreLimit);
    }
    return record;
}

Value buyInMissionStore(ActivityPlay& play) {
    const Value record = missionStoreRecord(play);
    const int64_t index = play.request.data["prize_index"].asInt(), count = play.request.data["prize_num"].asInt();
    const int64_t taken = record["prize_collected"][index].asInt();
    // With 2 taken of the limit of 3, a count of 1 passes and 2 is refused. An index without a
    // prize must be stopped here too, because it is used on the plain price array below.
    if (!record["prize_list"][index] || count < 1 || count > kMissionStoreLimit - taken)
        return play.request.refuse("not on offer");
    // Price and coins are both multiplied by the count and go through as one purchase: two of the
    // second item cost 100 tokens and bring twice its coins.
    const Value prize = Tokens(play.state)
                            .buy(play.request, kMissionStorePrices[index] * count,
                                 coinPrize(record["prize_list"][index]["coins"].asInt() * count));
    if (!prize) return prize;
    // Noted after the payment has gone through, so a failed purchase does not use up the limit.
    play.state.edit("taken").set(index, taken + count);
    return Value::map({{"prize_result", prize}, {"theme_treasure_challenge", missionStoreRecord(play)}});
}

void addMissionStore(Commands& commands) {
    ActivityFeature store(commands, {"mission_store"});
    store.onPaidSpin([](ActivityPlay& play, const Spin& spin, Value& result) {
        if (spin.theme != activitySlot(play)) return;
        // The 25th spin takes 24 to 0 and earns the tokens. The record is built last, so that it
        // shows them.
        play.state.set("spins", (play.state["spins"].asInt() + 1) % kMissionSpins);
        if (play.state["spins"] == 0) Tokens(play.state).add(kMissionTokens);
        result.set("theme_treasure_challenge", missionStoreRecord(play));
    });
    store.addBlock("theme_treasure_challenge", {"login", "keepalive"}, missionStoreRecord);
    store.keeps({"tokens"}, [](ActivityPlay& play) {
        return dollarsWorth(play, static_cast<double>(Tokens(play.state).count()) * kMissionTokenWorth);
    });
    store.add("collect_theme_challenge_store", buyInMissionStore);
}

// ---- What is sold: early access, and the game master's time ----

Value coinOffer(ActivityPlay& play, double price) {
    return offerRecord(play.request, play.run.id, price).set("coins", packCoins(play.request, price));
}

// Works out the coins with packCoins, as coinOffer does, so at the same price the sale brings what
// the offer showed.
void sellCoinOffer(ActivityPlay& play, Sale& sale) {
    sale.type = "activity";
    sale.coins = packCoins(play.request, sale.price);
}

void addPreSale(Commands& commands) {
    ActivityFeature sale(commands, {"theme_pre_sale"});
    // The flag is 0 until a purchase sets bought in the state.
    const auto unlocked = [](ActivityPlay& play) {
        return Value::list(
            {Value::map({{"theme_id", activitySlot(play)}, {"is_unlock", play.state["bought"].asInt()}})});
    };
    sale.addBlock("theme_pre_sale_item", {"store_info"}, [](ActivityPlay& play) { return coinOffer(play, 2.99); });
    sale.sell(42004, sellCoinOffer);
    sale.addBlock("unlock_theme", {"login", "keepalive"}, unlocked);
    sale.onPurchase([=](ActivityPlay& play, Sale& bought, Value& reply) {
        // A run whose prize_type is piggy is unlocked by a piggy purchase; any other run by the
        // offer that carries its own id.
        const bool isWithBank = play.run.fields["prize_type"] == "piggy";
        // Once the slot is bought, later purchases change nothing and get no unlock_theme in their
        // reply.
        if (play.state.has("bought") || (isWithBank ? bought.type != "piggy" : bought.offer != play.run.id)) return;
        play.state.set("bought", 1);
        reply.set("unlock_theme", unlocked(play));
    });
    sale.addBlock("recent_unlock_theme_info", {"login", "collect_store"}, [](ActivityPlay& play) {
        // The slot's number is the key, as in 102: 1. Before the purchase the value is empty.
        return play.state.has("bought") ? Value::map().set(std::to_string(activitySlot(play)), 1) : Value();
    });
}

/// Returns the times that run now. They go on when the activity is over.
Value addMasterTime(ActivityPlay& play, int64_t seconds) {
    MasterTime time(play.request);
    time.add(activitySlot(play), seconds);
    return Value::map({{"game_master_times", time.ends()}});
}

// A few videos a day win time too, and the slot reminds the player of them.
constexpr int kMasterVideoSource = 25, kMasterVideoSeconds = 300, kMasterVideos = 3, kSpinsForMasterTip = 20;

// Asking also resets: on a new day the count goes back to 0. Read the count through this function,
// as the stored number may be from an earlier day.
int64_t masterVideosToday(ActivityPlay& play) {
    if (play.state["video_day"] != play.request.server.today())
        play.state.set("video_day", play.request.server.today()).set("videos", 0);
    return play.state["videos"].asInt();
}

void countMasterVideos(ActivityPlay& play, Value& reply) {
    reply.set("theme_ad_game_master_limit_count", kMasterVideos)
        .set("theme_ad_game_master_current_count", masterVideosToday(play));
}

void payMasterVideo(Request& request, Value& reply) {
    // An ad reward comes as a plain request, so the handler has to open the deal itself, and there
    // may be none running.
    std::optional<ActivityPlay> play = ActivityFeature::open(request, {"game_master_deal"});
    if (!play || request.data["theme_id"] != activitySlot(*play)) return void(reply.set("error", "not in this slot"));
    if (masterVideosToday(*play) >= kMasterVideos) return void(reply.set("error", "no more of these today"));
    // The day's count goes up before countMasterVideos reads it, so the third video is told as 3
    // of 3 and a fourth is turned down above.
    play->state.set("videos", masterVideosToday(*play) + 1);
    reply.set("theme_ad_game_master_prize", addMasterTime(*play, kMasterVideoSeconds));
    countMasterVideos(*play, reply);
}

void remindOfMasterVideo(ActivityPlay& play, const Spin& spin, Value&) {
    const bool isMaster = MasterTime(play.request).runs(spin.theme);
    // Spins that return here or at the next check do not move the counter. No reminder is due
    // while ads are off, while master time runs on the slot, or once the day's videos are used up.
    if (!play.request.server.isOn("ads") || spin.theme != activitySlot(play) || isMaster) return;
    if (masterVideosToday(play) >= kMasterVideos) return;
    // The 20th spin that counts takes 19 to 0 and sends the reminder, then the count starts over.
    play.state.set("tip_spins", (play.state["tip_spins"].asInt() + 1) % kSpinsForMasterTip);
    if (play.state["tip_spins"] == 0)
        play.request.statusSync.set("ad_spin_gm_prize",
                                    Value::map({{"theme_id", activitySlot(play)}, {"seconds", kMasterVideoSeconds}}));
}

// Two lists in step: 20 chips buy 600 seconds, 50 buy 1800 and 90 buy 3600.
Value masterTimePrices() {
    return Value::map({{"chips_cost", Value::list({20, 50, 90})}, {"chips_benefit", Value::list({600, 1800, 3600})}});
}

Value buyMasterTime(ActivityPlay& play) {
    const Value prices = masterTimePrices();
    // The client counts the offers from 1, so index 1 is place 0. Both 0 and 4 are refused before
    // any chips are taken.
    const int64_t place = play.request.data["index"].asInt() - 1;
    if (place < 0 || place >= std::ssize(prices["chips_cost"])) return play.request.refuse("no such offer");
    // The chips are paid first; if that fails, no time is added.
    if (!play.request.pay(prices["chips_cost"][place].asInt(), Money::Chips))
        return play.request.refuse("too few chips");
    return addMasterTime(play, prices["chips_benefit"][place].asInt());
}

// A track with a single step: 20 paid spins on the slot for 0.1 dollars.
Track masterDay(ActivityPlay& play) { return risingTrack(play, {20}); }

Value masterDayMission(ActivityPlay& play) {
    const Track day = masterDay(play);
    return Value::map({{"current", day.points()}, {"target", day.steps()[0].target}, {"status", day.status(0)}});
}

Value masterDayRecord(ActivityPlay& play) {
    return Value::map({{"mission", masterDayMission(play)}, {"prize", masterDay(play).steps()[0].free}});
}

/// The slot of each of these activities is a game-master slot while it runs.
void markMasterSlots(Commands& commands) {
    const auto mark = [](ActivityPlay& play, Value& reply) {
        for (int64_t i = 0; i < std::ssize(reply["theme_info"]); ++i)
            if (reply["theme_info"][i]["theme_id"] == activitySlot(play))
                reply.edit("theme_info").edit(i).edit("features").push("game_master");
    };
    for (const char* name : {"game_master_deal", "game_master_day"})
        ActivityFeature(commands, {name}).join("enter_lobby", mark);
    ActivityFeature(commands, {"razodod_uzederezu_pve"}).join("enter_lobby", [mark](ActivityPlay& play, Value& reply) {
        // The check for tid matters because activitySlot falls back to 102, and a run without the
        // field would mark that slot.
        if (play.run.fields.has("tid")) mark(play, reply);  // for its last prize
    });
    commands.addDailyConfig([](Request& request, Value& config) {
        Value slots = Value::list();  // told when it is empty too: a client keeps the last list
        if (const std::optional<ActivityRun> run = PlayersCalendar(request).find("game_master"))
            slots.push(run->fields["tid"].asInt(102));
        config.set("game_master", slots);
    });
}

void addGameMaster(Commands& commands) {
    constexpr int kDealSeconds = 600;
    markMasterSlots(commands);
    // Hangs on commands, so that time already won is still told at login after the deal has ended.
    commands.join("login", [](Request& request, Value& reply) {
        reply.set("game_master_ratio", MasterTime::kPercent);
        if (const Value ends = MasterTime(request).ends()) reply.set("game_master_times", ends);
    });
    // While the deal runs it tells of bought time. An order from its last moments brings some after its end.
    commands.join("collect_store", [](Request& request, Value& reply) {
        const Value ends = MasterTime(request).ends();
        // During the deal its own purchase hook fills this field.
        if (ends && !ActivityFeature::open(request, {"game_master_deal"})) reply.set("game_master_times", ends);
    });
    ActivityFeature deal(commands, {"game_master_deal"});
    deal.addBlock("game_master_deal_item", {"store_info"},
                  [](ActivityPlay& play) { return coinOffer(play, 1.99).set("seconds", kDealSeconds); });
    deal.sell(41001, sellCoinOffer);
    deal.onPurchase([](ActivityPlay& play, Sale& bought, Value& reply) {
        // The deal's own offer brings 600 seconds, and so does any purchase of type store while
        // the deal runs.
        if (bought.offer == play.run.id || bought.type == "store")
            reply.set("game_master_times", addMasterTime(play, kDealSeconds)["game_master_times"]);
    });
    deal.addBlock("game_master_chips_info", {"login"}, [](ActivityPlay&) { return masterTimePrices(); });
    deal.addChipSpend("game_master", buyMasterTime);
    deal.join("login", countMasterVideos);
    deal.onPaidSpin(remindOfMasterVideo);
    addAdReward(commands, kMasterVideoSource, payMasterVideo);

    ActivityFeature day(commands, {"game_master_day"});
    day.onPaidSpin([](ActivityPlay& play, const Spin& spin, Value&) {
        if (spin.theme == activitySlot(play)) masterDay(play).add(1);
    });
    day.addBlock("GM_day_41005_info", {"login", "keepalive"}, masterDayRecord);
    // The status sync carries the mission part alone; login and keepalive also bring the prize.
    day.addBlock("GM_mission_41005_info", {"status_sync"}, masterDayMission);
    day.owes(masterDay);
    day.add("collect_gm_prize", [](ActivityPlay& play) {
        // The track has one step, so its index is fixed at 0 and not taken from the request.
        const Value prize = masterDay(play).collect(play.request, 0);
        return prize ? Value::map({{"rewards", prize}, {"GM_day_41005_info", masterDayRecord(play)}}) : prize;
    });
}

}

// The twins are set up by the same functions and differ just in the activity's name and the name
// or suffix of their block. A new twin needs its own pair, or its block would land on another's in
// the reply.
void loadSlotActivities(Commands& commands) {
    addThemeRanking(commands);
    addMega77Twin(commands, "mega77", "");
    addMega77Twin(commands, "mega77_extend", "_another");
    addRaffleTwin(commands, "raffle_winner_new", "jp_raffle");
    addRaffleTwin(commands, "raffle_winner_new_extend", "jp_raffle_another");
    addQuestTwin(commands, "ultimate_quest", "theme_ultimate_challenge_info");
    addQuestTwin(commands, "ultimate_quest_extend", "theme_ultimate_challenge_info_another");
    addMissionStore(commands);
    addPreSale(commands);
    addGameMaster(commands);
}

}
