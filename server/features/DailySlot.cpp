// The daily slot: one free spin a day, and a deluxe spin for money or a video.
//
// The record "daily_slot": {day, gifts, count, factors, free, paid: [...], video_day, jackpot_ts, wishes}. A spin is
// drawn once, with the factors that the player's screen shows for it, and is kept until it is collected. A deluxe spin
// keeps its multiplier too.

#include "server/features/daily/DailySlot.h"

#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/LowestBet.h"
#include "server/VipTier.h"
#include "server/ads/AdClaims.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace ravo::server {

namespace daily_slot {

// Draws the daily slot's spins, keeps them in the record "daily_slot" and pays them when the
// client collects. Free spins from drawFreeSpin and deluxe spins from sellSpin and payVideo all
// pass through drawSpin, which settles row, reels and win at once; collect then pays the stored
// amount and drops the spin. One free spin can wait at a time, while deluxe spins queue in "paid",
// oldest first. The factors of the last free spin are kept for the deluxe spins after it. addBlock
// reports the state in the replies.
constexpr int kTheme = 999, kDeluxeOffer = 22002, kDeluxeVideo = 12;
// Row 0 is the jackpot and rows 1 to 13 are the paytable's, so loops over all rows run from 0 to
// kRows inclusive.
constexpr int64_t kRows = 13, kJackpotRow = 0, kDay = 24 * 60 * 60;

const Value& rules(Request& request) { return request.server.tables().table("daily_slot"); }
Value& record(Request& request) { return request.record("daily_slot"); }
int64_t now(Request& request) { return static_cast<int64_t>(request.server.now()); }

// ---- What a spin is worth ----

Value currentFactors(Request& request) {
    const Value bonus = dailyBonusInfo(request);
    const bool hasBlast = bonus["slot_blast"]["end_ts"].asInt() > now(request);
    // Level and spin never fall below 1, and Slot Blast counts just while its end lies ahead, so
    // no factor here shrinks a win through a missing value. A VIP share of 20 percent becomes 1.2.
    return Value::map({{"level", std::max(1.0, bonus["level_multiplier"].asNumber())},
                       {"spin", std::max(1.0, bonus["spin_multiplier"].asNumber())},
                       {"slot_blast", hasBlast ? bonus["slot_blast_multiplier"].asNumber(1) : 1.0},
                       {"vip", 1 + vipBenefits(request)["wheel_percent"].asNumber() / 100}});
}

/// A deluxe spin follows a free one on the same screen, and has its factors.
Value screenFactors(Request& request) {
    const Value& kept = record(request)["factors"];
    return kept ? kept : currentFactors(request);
}

/// What the jackpot has grown by. Players elsewhere win it once a day.
int64_t pool(Request& request) {
    // The remainder makes the pool start over every 24 hours, counted from the player's own last
    // jackpot: 90000 seconds after it, the pool holds 3600 seconds of growth.
    const int64_t age = (now(request) - record(request)["jackpot_ts"].asInt()) % kDay;
    return age * rules(request)["jackpot"]["growth"].asInt();
}

// On a free spin a player up to low_level gets a share of the jackpot; a deluxe spin pays it
// whole. The pool is added after the factors and the share, so neither changes it: a start of
// 1000, a total of 6 and a share of 0.5 give 3000 plus the pool.
int64_t jackpotWin(Request& request, double total, bool isDeluxe) {
    const Value& jackpot = rules(request)["jackpot"];
    const bool isReduced = !isDeluxe && levelOfPlayer(request) <= jackpot["low_level"].asInt();
    const double start = request.server.tables().jackpots()[kTheme]["grand"].asNumber() * total;
    return std::llround(start * (isReduced ? jackpot["low_level_share"].asNumber() : 1)) + pool(request);
}

/// As the client shows it: the total counts with four decimals, a tie upwards in whatever order it was multiplied.
int64_t rowWin(Request& request, int64_t row, double total) {
    constexpr int64_t kParts = 10'000;
    // A total of 1.23455 should be the tie 12345.5, but multiplying doubles may leave it a hair
    // lower. The tiny factor lifts it, so it rounds to 12346; a paytable entry of 100 then pays
    // 123, the rest being dropped. The paytable runs the other way from the rows: row 13 is its
    // entry 0, row 1 its entry 12.
    return std::llround(total * kParts * (1 + 1e-13)) * rules(request)["paytable"][kRows - row].asInt() / kParts;
}

int64_t spinWin(Request& request, int64_t row, double total, bool isDeluxe) {
    return row == kJackpotRow ? jackpotWin(request, total, isDeluxe) : rowWin(request, row, total);
}

// ---- Drawing ----

const Value& rowRule(Request& request, int64_t row) {
    // The jackpot's rule stands apart from the list, so row 1 is the list's entry 0. Either rule
    // must have a weight and lines.
    return row == kJackpotRow ? rules(request)["jackpot"] : rules(request)["rows"][row - 1];
}

int64_t drawRow(Request& request) {
    // A wish left by wishRow goes before chance and is removed as it is used, so each one decides
    // a single spin. The clamp keeps a number out of range from reaching past the tables.
    if (const Value wish = record(request)["wishes"][0]) {
        record(request).edit("wishes").erase(int64_t{0});
        return std::clamp(wish.asInt(), kJackpotRow, kRows);
    }
    int64_t weights = 0;
    for (int64_t row = 0; row <= kRows; ++row) weights += rowRule(request, row)["weight"].asInt();
    int64_t ticket = request.server.random().whole(1, weights);
    // The ticket is paid down by each weight in turn. With weights 1, 4 and 5, ticket 1 gives row
    // 0, tickets 2 to 5 give row 1 and the rest row 2. A row of weight 0 is never drawn. The last
    // row needs no test, as it takes whatever is left.
    for (int64_t row = 0; row < kRows; ++row)
        if ((ticket -= rowRule(request, row)["weight"].asInt()) <= 0) return row;
    return kRows;
}

double product(const Value& factors) {
    double total = 1;
    for (const Value& factor : factors.items()) total *= factor.asNumber();
    return total;
}

/// Returns {factors, win_info}. `multiplier` is that of a deluxe spin.
Value drawSpin(Request& request, const Value& factors, std::optional<double> multiplier = {}) {
    // Whether a multiplier was passed decides, not its size: even a multiplier of 1 makes the spin
    // deluxe and spares it the reduced jackpot.
    const bool isDeluxe = multiplier.has_value();
    const double total = product(factors) * multiplier.value_or(1);

    const int64_t row = drawRow(request);
    const Value& lines = rowRule(request, row)["lines"];
    Value reels = Value::list();
    // A row can have several lines, and one is picked evenly. It affects the picture alone, since
    // the win follows from the row.
    for (const Value& key : lines[request.server.random().whole(0, std::ssize(lines) - 1)].items())
        reels.push(Value::list({key}));

    // Free and deluxe spins share this counter, so no two kept spins have the same id, and collect
    // can tell by it whether the client means the spin at hand. The first spin gets 1.
    const int64_t id = record(request)["count"].asInt() + 1;
    record(request).set("count", id);
    const Value result = Value::map({{"id", id},
                                     {"result", Value::map({{"item_list", reels}})},
                                     {"win_index", row + 1},
                                     {"is_jp", row == kJackpotRow ? 1 : 0},
                                     {"total_win", spinWin(request, row, total, isDeluxe)}});
    return Value::map({{"factors", factors}, {"win_info", result}});
}

/// A free spin waits when the game was closed before its end. Slot Blast that he has bought since then raises it.
void addBlastToWaitingSpin(Request& request) {
    // Works upwards only: a Slot Blast that has run out since the draw does not lower the waiting
    // win.
    const Value blast = currentFactors(request)["slot_blast"];
    Value& spin = record(request).edit("free");
    if (blast.asNumber() <= spin["factors"]["slot_blast"].asNumber()) return;
    spin.edit("factors").set("slot_blast", blast);
    // The kept factors must follow the spin's, or the deluxe spin on the same screen would be
    // drawn without the raise.
    record(request).set("factors", spin["factors"]);
    // win_index is stored one higher than the row. The row stays as drawn, and just its win is
    // worked out again.
    const int64_t row = spin["win_info"]["win_index"].asInt() - 1;
    spin.edit("win_info").set("total_win", spinWin(request, row, product(spin["factors"]), false));
}

/// A deluxe spin wins on average what its price buys in the store, and Slot Blast, which he has paid for, raises that.
/// Where a day's factors make the free spin worth as much, it is worth still more.
double boughtMultiplier(Request& request) {
    // Takes the weighted average of all rows at multiplier 1, leaving out the growing pool, and
    // divides the price's worth in coins by it. A worth of 1,000,000 and an average of 60,000 give
    // 16.67, rounded to 17. least_multiplier is the floor when high factors push the quotient
    // down. The weights must not add up to 0.
    double weights = 0, average = 0;
    for (int64_t row = kJackpotRow; row <= kRows; ++row) {
        const double weight = rowRule(request, row)["weight"].asNumber();
        const double win = row == kJackpotRow ? request.server.tables().jackpots()[kTheme]["grand"].asNumber()
                                              : rules(request)["paytable"][kRows - row].asNumber();
        weights += weight;
        average += weight * win;
    }
    average *= product(Value(screenFactors(request)).set("slot_blast", 1)) / weights;
    const Value& deluxe = rules(request)["deluxe"];
    const auto worth = static_cast<double>(packCoins(request, deluxe["price"].asNumber()));
    return std::max(deluxe["least_multiplier"].asNumber(), std::round(worth / average));
}

// Appends to the queue, so several bought spins wait side by side, each with the multiplier it was
// drawn with.
Value addPaidSpin(Request& request, double multiplier) {
    const Value spin = drawSpin(request, screenFactors(request), multiplier).set("multiplier", multiplier);
    if (!record(request)["paid"]) record(request).set("paid", Value::list());
    record(request).edit("paid").push(spin);
    return spin;
}

// ---- Replies ----

bool hasPlayedToday(Request& request) { return record(request)["day"] == request.server.today(); }

// Three things allow a spin: one that waits uncollected, a gift, or a day not yet played.
// drawFreeSpin uses them in an order of its own.
bool hasFreeSpin(Request& request) {
    return record(request).has("free") || record(request)["gifts"].asInt() > 0 || !hasPlayedToday(request);
}

/// After a player's very first spin no deluxe one is offered for money.
Value spinRecord(Request& request, const Value& spin) {
    const Value& deluxe = rules(request)["deluxe"];
    Value data = Value::map();
    // Ids start at 1, so the first spin of all gets a record with factors and win but without an
    // offer.
    if (spin["win_info"]["id"].asInt() > 1) {
        data = offerRecord(request, kDeluxeOffer, deluxe["price"].asNumber());
    }
    data.set("factors", spin["factors"]);
    data.set("win_info", spin["win_info"]);
    return data;
}

// While a paid spin waits, its own factors and multiplier are shown, because its win was drawn
// with them; otherwise the values are those that the next deluxe spin would get. A ready_ts of 0
// means that a free spin can be had now.
void addBlock(Request& request, Value& reply) {
    const Value paid = record(request)["paid"];
    const bool hasEverPlayed = record(request)["count"].asInt() > 0;
    const Value pools = Value::map({{"grand", Value::list({Value::list({1, pool(request)})})}});
    reply.set(
        "daily_slot",
        Value::map({{"ready_ts", hasFreeSpin(request) ? 0 : request.server.today() + kDay},
                    {"paid_spins", paid.size()},
                    {"factors", paid.empty() ? screenFactors(request) : paid[0]["factors"]},
                    {"deluxe_multiplier", paid.empty() ? boughtMultiplier(request) : paid[0]["multiplier"].asNumber()},
                    {"video_multiplier", rules(request)["deluxe"]["video_multiplier"]},
                    {"sale", hasEverPlayed && request.server.isOn("daily_sale") && !record(request).has("free")},
                    {"jp_data", Value::map().set(std::to_string(kTheme), pools)}}));
}

// Leaves the spin in the queue, so the client can ask again after a lost reply; collect is what
// removes it.
Value getPaidSpin(Request& request) {
    const Value spin = record(request)["paid"][0];
    if (!spin) return request.refuse("no spin was paid for");
    return Value::map({{"soc_premium_data", spin}});
}

Value collect(Request& request) {
    Value& kept = record(request);
    const bool isDeluxe = request.data["is_deluxe"] == 1;
    // The win is copied out before the spin is erased below, as the reply still needs it.
    const Value result = isDeluxe ? kept["paid"][0]["win_info"] : kept["free"]["win_info"];
    // The id must match the waiting spin, so a request sent twice does not collect the next spin
    // in the queue by mistake.
    if (!result || result["id"] != request.data["id"]) return request.refuse("no such win");
    if (isDeluxe)
        kept.edit("paid").erase(int64_t{0});
    else
        kept.erase("free");
    // Restarts the growth of the pool, which is counted from this time.
    if (result["is_jp"] == 1) kept.set("jackpot_ts", now(request));

    Value reply = Value::map({{"soc_prize", request.grant(Value::map({{"coins", result["total_win"]}}))}});
    // Runs after the grant and is handed the reply, so other features can add to it.
    request.server.commands().runHook("daily_slot_played", request, reply);
    return reply;
}

// ---- The deluxe spin ----

void sellSpin(Request& request, Sale& sale) {
    // A sale below the deluxe price draws no spin and leaves the sale's type as it was.
    if (sale.price < rules(request)["deluxe"]["price"].asNumber()) return;
    sale.type = "golden_wheel";
    addPaidSpin(request, boughtMultiplier(request));
}

bool hasWatchedToday(Request& request) { return record(request)["video_day"] == request.server.today(); }

void payVideo(Request& request, Value& reply) {
    // Kept factors exist only after a first free spin, so a video cannot bring a deluxe spin
    // before one. A second video on the same day is refused as well.
    if (!record(request).has("factors") || hasWatchedToday(request)) return void(reply.set("error", "no offer"));
    record(request).set("video_day", request.server.today());
    // A video's multiplier comes straight from the table, unlike that of a bought spin, which
    // boughtMultiplier fits to the price.
    const double videoMultiplier = rules(request)["deluxe"]["video_multiplier"].asNumber();
    reply.set("soc_data", spinRecord(request, addPaidSpin(request, videoMultiplier)));
    addBlock(request, reply);
}

// The entry appears just on a day whose video has been used, and names the start of the next day.
void addVideoLimit(Request& request, Value& limits) {
    if (hasWatchedToday(request)) limits.set("ad_soc_premium_ts", request.server.today() + kDay);
}

// Works on an account without a request, so it makes the record and the list itself if the player
// has none. Several wishes queue up and are used one per draw, by free and deluxe spins alike.
void wishRow(GameServer&, Account& player, const Value& arguments) {
    Value kept = player["daily_slot"] ? player["daily_slot"] : Value::map();
    if (!kept["wishes"]) kept.set("wishes", Value::list());
    kept.edit("wishes").push(arguments[0] == "jackpot" ? kJackpotRow : arguments[0].asInt());
    player.set("daily_slot", kept);
}

}

Value drawFreeSpin(Request& request) {
    using namespace daily_slot;
    if (!hasFreeSpin(request)) return request.refuse("not ready");
    Value& kept = record(request);
    // A waiting spin is handed out again, at most raised by Slot Blast. Nothing is drawn and no
    // gift is spent, so asking twice cannot bring a better row.
    if (kept.has("free")) {
        addBlastToWaitingSpin(request);
    } else {
        // The day's own spin goes first, and a gift is spent only when that is gone. The test has
        // to come before "day" is set below, or each daily spin would cost a gift.
        if (hasPlayedToday(request)) kept.set("gifts", kept["gifts"].asInt() - 1);
        const Value spin = drawSpin(request, currentFactors(request));
        kept.set("day", request.dayOfGift(kept["day"]));
        // Kept apart from the spin because collect erases "free", while a deluxe spin may still
        // follow with these factors.
        kept.set("factors", spin["factors"]);
        kept.set("free", spin);
    }
    return Value::map({{"soc_data", spinRecord(request, kept["free"])}});
}

// The gift is added first, so the draw that follows cannot be refused. If a spin still waits or
// the day's own is unused, that one is returned and the gift stays for later.
Value giveFreeSpin(Request& request) {
    Value& kept = daily_slot::record(request);
    kept.set("gifts", kept["gifts"].asInt() + 1);
    return drawFreeSpin(request)["soc_data"];
}

void loadDailySlot(Commands& commands) {
    Feature daily(commands, "daily");
    commands.addSwitch("daily_sale");
    daily.add("get_soc_premium", daily_slot::getPaidSpin);
    daily.add("collect_soc", daily_slot::collect);
    // The block also goes with new_pay and collect_store, so a bought spin shows up in the reply
    // to its purchase, and with collect_daily_bonus, the command that draws the free spin.
    daily.join({"login", "keepalive", "enter_lobby", "new_pay", "collect_store", "collect_daily_bonus",
                "get_soc_premium", "collect_soc"},
               daily_slot::addBlock);
    daily.sell(daily_slot::kDeluxeOffer, daily_slot::sellSpin);
    addAdReward(commands, daily_slot::kDeluxeVideo, daily_slot::payVideo);
    addAdLimits(commands, daily_slot::addVideoLimit);
    daily.addOrder("win", daily_slot::wishRow);
}

}
