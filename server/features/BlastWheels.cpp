// The wheels and blasts that a purchase sets off. docs/protocol/store-deals.md.
// A player's record: {waiting, star, taken}. Each result that waits is shown as {segment, aid, prize}, and as `counted`
// when a run has ended since it was won: its stars are that run's.

#include "server/features/catalogue/Packs.h"
#include "server/features/deals/Deals.h"
#include "server/features/inbox/InboxGifts.h"

#include <algorithm>

namespace ravo::server {

namespace blastWheels {
namespace {

using namespace deals;

// Holds for the wheels and for the pick game: a cheaper purchase brings neither spins nor picks.
constexpr double kLeastPrice = 4.99;

// What one place of a wheel pays. Dollars and chips become the prize through prizeWorth; stars are
// counted apart from it, in the player's record.
struct Segment {
    double worth;  ///< dollars
    int chips, stars;
};
// A waiting result keeps its place in this table, and its stars are looked up here when it is
// collected. Changing the order would therefore change the stars of results already won.
constexpr Segment kSegments[] = {{0.5, 0, 3}, {0, 20, 2}, {1, 0, 2},   {0, 50, 1},
                                 {2, 0, 1},   {0, 10, 3}, {1.5, 0, 2}, {5, 0, 1}};
// Totals to reach, not prices: taking a star prize does not lower the star count. The targets must
// rise, since they are taken in order.
constexpr int kBarTargets[] = {10}, kMultiTargets[] = {1, 5, 10};

// Sets apart the five wheels that share the code below. The handlers keep a reference to their
// Wheel, so it must live as long as the commands do, as the constants below do.
struct Wheel {
    Skins skins;
    std::string key, inboxKey;  ///< of its record, while the activity runs and afterwards
    // A view of an array that must outlive the wheel. Left empty, the wheel has no star prizes and
    // its record has no star fields.
    std::span<const int> starTargets = {};
    int spins = 1;  ///< for a purchase

    // Decides the fields of the record, and which of the two purchase wheels answers a shared
    // command.
    bool isMulti() const { return spins > 1; }
};
const Wheel kStore{{"store_blast", "store_blast2", "store_blast3"}, "store_blast_new", "store_blast_inbox"};
const Wheel kStoreDeluxe{{"store_blast_deluxe", "store_blast_deluxe_stamp", "store_blast_deluxe_byd"},
                         "store_blast_deluxe",
                         "store_blast_deluxe_inbox",
                         kBarTargets};
const Wheel kSingle{{"purchase_blast_deluxe", "stamp_purchase_blast_deluxe"},
                    "purchase_blast_deluxe",
                    "purchase_blast_deluxe_inbox",
                    kBarTargets};
// One purchase can bring up to 9 stars from its three spins, enough to pass the targets 1 and 5 at
// once.
const Wheel kMulti{{"purchase_blast_deluxe_byd", "purchase_blast_deluxe_atw"},
                   "purchase_blast_deluxe_multi",
                   "purchase_blast_deluxe_multi_inbox",
                   kMultiTargets,
                   3};
const Wheel kBigWinner{
    {"purchase_blast", "purchase_blast_birthday", "purchase_blast2"}, "purchase_blast", "purchase_blast_inbox"};

// ---- Wheels ----

Value rewardTable(ActivityPlay& play) {
    // In the order of kSegments, so that a segment's number is also its place in this table.
    Value table = Value::list();
    for (const Segment& segment : kSegments) table.push(prizeWorth(play.request, segment.worth, segment.chips));
    return table;
}

// Ten stars are worth 5 dollars and 100 chips, one star half a dollar and 10 chips. Dividing by
// 2.0 keeps that half, which whole numbers would drop.
Value starPrize(ActivityPlay& play, int target) { return prizeWorth(play.request, target / 2.0, 10 * target); }

int starsOf(const Value& result) {
    // With no result the place becomes -1, which the range test below turns into 0 stars. A
    // counted result also brings 0, so its stars are not added twice.
    const int64_t place = result["segment"].asInt(-1);
    return place >= 0 && place < std::ssize(kSegments) && !result.has("counted") ? kSegments[place].stars : 0;
}

// Looks at the one result that is shown, not at all that wait.
int starsOfWaiting(ActivityPlay& play) { return starsOf(WaitingResult(play.state).shown()); }

/// How many star prizes he has taken. After the run the inbox has had the others.
size_t takenPrizes(const ActivityPlay& play, const Wheel& wheel) {
    // Off the run this gives the number of all targets, so nextTarget finds none and no star prize
    // can be claimed.
    return play.isOn() ? static_cast<size_t>(play.state["taken"].asInt()) : wheel.starTargets.size();
}

/// 0 when all are taken.
int nextTarget(const ActivityPlay& play, const Wheel& wheel) {
    // For the wheel with targets 1, 5 and 10, one prize taken makes 5 the next target.
    const size_t taken = takenPrizes(play, wheel);
    return taken < wheel.starTargets.size() ? wheel.starTargets[taken] : 0;
}

// Builds what the client sees of a wheel: the table, the result that waits first, and the stars
// where the wheel has them. It changes nothing, so callers build it after their own changes to the
// record.
Value wheelRecord(ActivityPlay& play, const Wheel& wheel) {
    Value record = Value::map({{"reward_table", WaitingResult(play.state).table(rewardTable(play))}});
    const Value first = WaitingResult(play.state).shown();
    if (first) {
        record.set("aid", first["aid"]).set("prize", first["prize"]);
        // Counts from 1: segment 4 is sent as 5.
        if (!wheel.isMulti()) record.set("win_idx", first["segment"].asInt() + 1);
    }
    if (wheel.isMulti())
        for (const Value& each : play.state["waiting"].items())
            record.edit("win_idx_list").push(each["shown"]["segment"]);
    // Here places stay counted from 0, unlike win_idx, with one entry for each result that waits.
    if (wheel.starTargets.empty()) return record;

    // Stars are shown as 0 when no target is left, or when the shown result had its stars counted
    // with a run that is over.
    const bool bringsStars = nextTarget(play, wheel) > 0 && !first.has("counted");
    for (const Segment& segment : kSegments) record.edit("star_list").push(bringsStars ? segment.stars : 0);
    // With no target left the star prize is the one for 0 stars, which is worth nothing.
    record.set("star", play.state["star"].asInt()).set("star_prize", starPrize(play, nextTarget(play, wheel)));
    return record.set(wheel.isMulti() ? "star_collected" : "collected", takenPrizes(play, wheel));
}

// Draws a result and leaves it waiting. Nothing is paid until it is collected.
void spin(ActivityPlay& play) {
    const int64_t segment = play.request.server.random().whole(0, std::ssize(kSegments) - 1);
    // The prize comes from the same table that is stored with it, so the two agree even if his
    // bets later change what rewardTable gives.
    const Value table = rewardTable(play), prize = table[segment];
    WaitingResult(play.state)
        .put(prize, Value::map({{"segment", segment}, {"aid", play.run.id}, {"prize", prize}}), table);
}

Value collectWheel(ActivityPlay& play, const Wheel& wheel, const char* prizeField) {
    // Must come before collect(), which takes the result away: afterwards the stars read would be
    // those of the next one. With nothing waiting it adds 0.
    packs::count(play.state, "star", starsOfWaiting(play));
    const Value prize = WaitingResult(play.state).collect(play.request);
    return prize ? Value::map({{prizeField, prize}, {wheel.key, wheelRecord(play, wheel)}}) : prize;
}

/// None when so many stars are too few.
Value takeStarPrize(ActivityPlay& play, const Wheel& wheel, int64_t stars) {
    const int target = nextTarget(play, wheel);
    if (target == 0 || stars < target) return {};
    packs::count(play.state, "taken", 1);
    return starPrize(play, target);
}

/// The stars of the wheel that waits count already: the client may ask for the prize before that wheel.
Value collectStarPrize(ActivityPlay& play, const Wheel& wheel, const char* prizeField) {
    // With 9 stars and 2 on the waiting wheel the total is 11, so the prize at 10 is due. The 2
    // are not stored here; collectWheel adds them when that wheel is collected.
    const int64_t stars = play.state["star"].asInt() + starsOfWaiting(play);
    const Value prize = takeStarPrize(play, wheel, stars);
    if (!prize) return play.request.refuse("no star prize is due");
    return Value::map({{prizeField, play.request.grant(prize)}, {wheel.key, wheelRecord(play, wheel)}});
}

/// After the run a wheel that waits pays only its own prize, so its stars count now, and never again.
Value takeStarPrizes(ActivityPlay& play, const Wheel& wheel) {
    // With 4 stars, one prize taken and two waiting results of 3 stars, the total is 10, and the
    // wheel with three targets pays the prizes at 5 and at 10.
    int64_t stars = play.state["star"].asInt();
    for (int64_t i = 0; i < std::ssize(play.state["waiting"]); ++i) {
        Value& result = play.state.edit("waiting").edit(i).edit("shown");
        // Read before the mark is set, since starsOf gives 0 for a counted result.
        stars += starsOf(result);
        result.set("counted", true);
    }
    play.state.set("star", stars);
    Sale sum;
    while (const Value prize = takeStarPrize(play, wheel, stars)) sum.addBonus(prize);
    return sum.bonus;
}

/// Results that he has not played can also be opened from the inbox.
void addWheelGift(Commands& commands, const Wheel& wheel) {
    const auto shown = [&wheel](Request& request) {
        // The record is looked up under the first skin's name, so which name stands first in a
        // wheel's list matters.
        const size_t count = WaitingResult(request.record(wheel.skins.front())).count();
        return count > 0 ? Value::map({{"count", count}}) : Value();
    };
    const auto open = [&wheel](Request& request) {
        ActivityPlay play = ActivityFeature::openAnyTime(request, wheel.skins);
        // Uses inboxKey, as the login reply does after the run, so the client can tell these
        // results from those of a running wheel.
        return Value::map({{wheel.inboxKey, wheelRecord(play, wheel)}});
    };
    inbox::addGift(commands, {wheel.inboxKey, inbox::GiftType::Blast, shown, open});
}

// What the five wheels have in common: star prizes owed, spins on a purchase, waiting results at
// login, and the inbox gift. Callers add their own collect commands to the feature it returns.
ActivityFeature addWheel(Commands& commands, const Wheel& wheel) {
    ActivityFeature feature(commands, wheel.skins);
    feature.owes([&wheel](ActivityPlay& play) { return takeStarPrizes(play, wheel); });
    feature.onPurchase([&wheel](ActivityPlay& play, Sale& sale, Value& reply) {
        if (sale.price < kLeastPrice) return;
        // The spins come before the record is built, so the reply to the purchase already has
        // their results.
        for (int i = 0; i < wheel.spins; ++i) spin(play);
        reply.set(wheel.key, wheelRecord(play, wheel));
    });
    commands.join("login", [&wheel](Request& request, Value& reply) {
        // Opened whether or not the run is on, because results can outlast it. The key then tells
        // the client which case it is.
        ActivityPlay play = ActivityFeature::openAnyTime(request, wheel.skins);
        if (WaitingResult(play.state).count() > 0)
            reply.set(play.isOn() ? wheel.key : wheel.inboxKey, wheelRecord(play, wheel));
    });
    addWheelGift(commands, wheel);
    return feature;
}

/// The wheels whose records also tell what can be won.
ActivityFeature addShownWheel(Commands& commands, const Wheel& wheel) {
    ActivityFeature feature = addWheel(commands, wheel);
    feature.showsResults();
    feature.addBlock(wheel.key, {"login", "keepalive"},
                     [&wheel](ActivityPlay& play) { return wheelRecord(play, wheel); });
    return feature;
}

void addPurchaseWheel(Commands& commands, const Wheel& wheel) {
    // The single and the multi wheel register the same two commands. A request belongs to the
    // multi wheel when it has an is_multi field, whatever its value, and the other wheel answers
    // with an empty Value.
    const auto isMeant = [&wheel](ActivityPlay& play) { return play.request.data.has("is_multi") == wheel.isMulti(); };
    ActivityFeature feature = addShownWheel(commands, wheel);
    // isMeant is a local, so the handlers take a copy of it; the wheel itself is a lasting
    // constant and is taken by reference.
    feature.addAnyTime("collect_purchase_blast", [&wheel, isMeant](ActivityPlay& play) {
        return isMeant(play) ? collectWheel(play, wheel, "purchase_blast_prize") : Value();
    });
    feature.addAnyTime("collect_purchase_blast_star", [&wheel, isMeant](ActivityPlay& play) {
        return isMeant(play) ? collectStarPrize(play, wheel, "purchase_blast_lucky_prize") : Value();
    });
}

/// When its run is over the inbox pays its results: the client has no popup for them then.
void addBigWinner(Commands& commands) {
    ActivityFeature winner = addWheel(commands, kBigWinner);
    winner.addBlock("purchase_blast_reward_table", {"login", "keepalive"}, rewardTable);
    winner.addAnyTime("collect_big_winner", [](ActivityPlay& play) {
        Value reply = collectWheel(play, kBigWinner, "purchase_blast_prize");
        // The record goes along only while another result waits to be played.
        if (WaitingResult(play.state).count() == 0) reply.erase(kBigWinner.key);
        return reply;
    });
}

// ---- The pick game. A player's record: {picks, opened, star, taken, waiting}. ----

constexpr const char* kPickGameKey = "new_store_blast_deluxe";
// Two purchases give 6 picks, one more than the tokens needed for the big prize.
constexpr int kBricks = 8, kPicksOfPurchase = 3, kTokenTarget = 5;

Value bigPrize(ActivityPlay& play) { return prizeWorth(play.request, 8, 100); }

// Sends the wall as a list from 0, though bricks are numbered from 1: brick 1 is the first entry.
Value pickGameRecord(ActivityPlay& play) {
    const WaitingResult prizes(play.state);
    Value record = Value::map({{"star", play.state["star"].asInt()},
                               {"star_target", kTokenTarget},
                               {"collected", play.state["taken"].asInt()},
                               {"pick_count", play.state["picks"].asInt()},
                               {"prize_count", prizes.count()},
                               {"token_prize", prizes.shown()},
                               {"big_prize", bigPrize(play)}});
    for (int number = 1; number <= kBricks; ++number)
        record.edit("brick_list").push(play.state["opened"].has(number) ? 1 : 0);
    return record;
}

Value brickPrize(ActivityPlay& play) {
    // From 0.2 to 0.8 dollars, in steps of a tenth.
    return prizeWorth(play.request, 0.1 * play.request.server.random().whole(2, 8));
}

void addToken(ActivityPlay& play) {
    // Stops at the target, so a sixth token changes nothing.
    play.state.set("star", std::min<int64_t>(play.state["star"].asInt() + 1, kTokenTarget));
}

/// Each brick hides a token and a small prize. A wall that is all open is built again.
Value pickBrick(ActivityPlay& play) {
    const int64_t number = play.request.data["index"].asInt();
    // Everything is tested before the record changes, so a refused pick costs nothing.
    if (play.state["picks"].asInt() <= 0 || number < 1 || number > kBricks || play.state["opened"].has(number))
        return play.request.refuse("that brick cannot be picked");
    packs::count(play.state, "picks", -1);
    play.state.edit("opened").set(std::to_string(number), true);
    // Without this no brick would be left to choose after the eighth, and picks still in hand
    // would be refused. The reply then shows the new wall, all closed.
    if (play.state["opened"].size() == kBricks) play.state.erase("opened");
    addToken(play);
    // The prize joins the waiting ones; collectTokenPrize pays it later.
    WaitingResult(play.state).put(brickPrize(play));
    return Value::map({{kPickGameKey, pickGameRecord(play)}});
}

// The deluxe wheel uses the same collect commands and steps aside when act_id is present. Here it
// must also match this run.
bool isForPickGame(const ActivityPlay& play) { return play.request.data["act_id"].asInt() == play.run.id; }

Value collectTokenPrize(ActivityPlay& play) {
    if (!isForPickGame(play)) return {};
    const Value prize = WaitingResult(play.state).collect(play.request);
    return prize ? Value::map({{"store_blast_lucky_prize", prize}, {kPickGameKey, pickGameRecord(play)}}) : prize;
}

/// None when it is not due.
Value takeBigPrize(ActivityPlay& play) {
    // Tokens are not used up by the big prize, so `taken` alone keeps it from being paid twice
    // from one record.
    if (play.state["star"].asInt() < kTokenTarget || play.state["taken"].asInt() != 0) return {};
    play.state.set("taken", 1);
    return bigPrize(play);
}

Value collectBigPrize(ActivityPlay& play) {
    if (!isForPickGame(play)) return {};
    const Value prize = takeBigPrize(play);
    if (!prize) return play.request.refuse("the big prize is not due");
    return play.request.grant(prize).set(kPickGameKey, pickGameRecord(play));
}

/// Each brings its token, too, which may complete the big prize.
Value takeAllPicks(ActivityPlay& play) {
    Sale sum;
    // Picks that are left pay without opening bricks. With 3 tokens and 2 picks the count reaches
    // 5, so the big prize has to be looked at after this loop.
    for (; play.state["picks"].asInt() > 0; packs::count(play.state, "picks", -1)) {
        addToken(play);
        sum.addBonus(brickPrize(play));
    }
    sum.addBonus(takeBigPrize(play));
    return sum.bonus;
}

void addPickGame(Commands& commands) {
    ActivityFeature game(commands, {"store_blast_deluxe_atw"});
    game.addBlock(kPickGameKey, {"login", "keepalive"}, pickGameRecord);
    game.onPurchase([](ActivityPlay& play, Sale& sale, Value& reply) {
        if (sale.price < kLeastPrice) return;
        // Added to the picks he still has, so several purchases add up.
        packs::count(play.state, "picks", kPicksOfPurchase);
        reply.set(kPickGameKey, pickGameRecord(play));
    });
    game.owes(takeAllPicks);
    game.add("store_blast_deluxe_pick", pickBrick);
    game.add("collect_store_blast_star", collectTokenPrize);
    game.add("collect_store_blast_deluxe", collectBigPrize);
}

void addStoreWheels(Commands& commands) {
    addShownWheel(commands, kStore).addAnyTime("collect_store_blast", [](ActivityPlay& play) {
        return collectWheel(play, kStore, "store_blast_prize");
    });
    // The pick game shares these two commands, and names itself.
    ActivityFeature deluxe = addShownWheel(commands, kStoreDeluxe);
    deluxe.addAnyTime("collect_store_blast_deluxe", [](ActivityPlay& play) {
        // A request with act_id is meant for the pick game, so this wheel leaves its waiting
        // result alone.
        return play.request.data.has("act_id") ? Value() : collectWheel(play, kStoreDeluxe, "store_blast_prize");
    });
    deluxe.addAnyTime("collect_store_blast_star", [](ActivityPlay& play) {
        if (play.request.data.has("act_id")) return Value();
        return collectStarPrize(play, kStoreDeluxe, "store_blast_lucky_prize");
    });
}

}
}

void loadBlastWheels(Commands& commands) {
    using namespace blastWheels;
    addStoreWheels(commands);
    addPickGame(commands);
    addPurchaseWheel(commands, kSingle);
    addPurchaseWheel(commands, kMulti);
    addBigWinner(commands);
}

}
