// Badges and the pick game: docs/protocol/badge.md. The tasks' rules stand in res/config/badges/slots.json.
//
// The player's record: {slots: {<id>: {current, times, due}}, picks, progress, multi, prize}.

#include "server/Account.h"
#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/Tables.h"

#include <algorithm>

namespace ravo::server {

namespace {

// Counts spins towards six tasks in each slot with badges and lets the player spend the picks that
// they earn on prize boxes. A task that reaches its target for the first time adds its picks; a
// pick draws three boxes and adds the first to a saved prize, which a separate command pays out.
// After eight ordinary picks the next one is a booster, whose prize is multiplied. Replies are
// built from the player's record, so a change has to be stored before the status is read.
constexpr int kBadgeLevel = 5;
constexpr int kBadgeTasks = 6;
constexpr int kPickTarget = 8;
constexpr int kPickBoxes = 3;

const Value& badgeSlots(const Request& request) { return request.server.tables().table("badges/slots"); }

int badgeLevelOf(const Request& request) {
    return request.server.tables().levelAt(request.player()["experience"].asNumber());
}

bool hasBadges(const Request& request, int theme) {
    return badgeLevelOf(request) >= kBadgeLevel && badgeSlots(request).has(theme);
}

// ---- Tasks ----

Value taskStatus(Request& request, int theme) {
    // A slot that he hasn't played has no entry, and its numbers read as 0. The lists below run
    // parallel: place i in each belongs to task i.
    const Value slot = request.record("badge")["slots"][theme];
    Value lists = Value::map();
    for (int i = 0; i < kBadgeTasks; ++i) {
        const Value& rule = badgeSlots(request)[theme]["tasks"][i]["rule"];
        lists.edit("current_list").push(slot["current"][i].asInt());
        lists.edit("ts_list").push(slot["times"][i].asInt());
        lists.edit("target_list").push(rule["target"]);
        lists.edit("token_list").push(rule["picks"]);
        lists.edit("min_bet_list").push(rule["min_bet"].asInt());
    }
    return Value::map().set(theme, lists);
}

/// Returns what a spin adds to a task.
int64_t badgeProgress(const Value& rule, const Spin& spin, const Value& result) {
    const std::string_view counted = rule["count"].text();
    if (spin.bet < rule["min_bet"].asInt()) return 0;
    // The comparison gives 1 or 0. Free spins are left out only for this kind of task; they can
    // still add wins, coins and symbols.
    if (counted == "spins") return !spin.isFree;
    if (counted == "wins") return spin.win > 0;
    if (counted == "coins") return spin.win;
    if (counted == "feature") return result.has(rule["feature"].text());
    if (counted == "jackpot") return result.has("jackpot_win");
    // Any other word counts symbols: for symbol 4 the columns {4, 1, 4} and {2, 4, 3} add 3.
    int64_t symbols = 0;
    for (const Value& column : result["item_list"].items())
        for (const Value& symbol : column.items()) symbols += symbol == rule["symbol"];
    return symbols;
}

// ---- The pick game ----

/// Draws the next booster's multiplier when there is none yet.
Value gameStatus(Request& request) {
    Value& record = request.record("badge");
    constexpr int kLeastMultiplier = 2;
    // Asking for the status may thus change the record. A missing multiplier reads as 0 and is
    // drawn from 2 to 8; once stored it stays until the booster is used, so the client is shown
    // the one that will be applied.
    if (record["multi"].asInt() < kLeastMultiplier)
        record.set("multi", request.server.random().whole(kLeastMultiplier, kPickTarget));
    return Value::map({{"picks", record["picks"].asInt()},
                       {"progress", record["progress"].asInt()},
                       {"pick_target", kPickTarget},
                       {"multi", record["multi"]},
                       {"game_prize", record["prize"].isMap() ? record["prize"] : Value::map()}});
}

Value drawBoxPrize(Request& request) {
    struct Box {
        int bets, chips;
    };
    constexpr Box kBoxes[] = {{3, 0}, {5, 0}, {8, 0}, {10, 0}, {25, 0}, {3, 1}, {5, 2}, {0, 5}};
    constexpr int kFirstSlot = 101;
    const Box& box = kBoxes[request.server.random().whole(0, std::ssize(kBoxes) - 1)];
    // The worth of a box follows his level and not the slot that he plays: at a normal bet of
    // 1,000 the box {3, 1} gives 3,000 coins and 1 chip.
    const int64_t bet = request.server.tables().bets(kFirstSlot, badgeLevelOf(request)).normal;
    Value prize = Value::map();
    if (box.bets > 0) prize.set("coins", box.bets * bet);
    if (box.chips > 0) prize.set("chips", box.chips);
    return prize;
}

/// The player's box comes first. No two hold the same.
Value drawBoxPrizes(Request& request) {
    Value prizes = Value::list();
    // A prize that is already there is drawn again. The loop can end because the table has more
    // different prizes than there are boxes to fill.
    while (prizes.size() < kPickBoxes) {
        Value prize = drawBoxPrize(request);
        const auto isSame = [&prize](const Value& other) { return other == prize; };
        if (std::ranges::none_of(prizes.items(), isSame)) prizes.push(std::move(prize));
    }
    return prizes;
}

/// Returns `sum` with so many times the prize added.
Value plusPrize(Value sum, const Value& prize, int64_t times) {
    // A kind that `sum` lacks starts at 0: {coins: 3000} with 4 times {coins: 5000, chips: 1}
    // gives {coins: 23000, chips: 4}.
    for (const auto& [kind, amount] : prize.fields()) sum.set(kind, sum[kind].asInt() + amount.asInt() * times);
    return sum;
}

// ---- Commands ----

/// The client asks unprompted, so that it is answered also while the feature is off.
Value getBadgeBaseStatus(Request& request) {
    if (!request.server.isOn("badge") || badgeLevelOf(request) < kBadgeLevel) return Value::map();
    Value briefs = Value::list();
    for (const auto& [id, slot] : badgeSlots(request).fields()) {
        const Value times = request.record("badge")["slots"][id]["times"];
        int bin = 0;
        // One bit for each finished task, the first one lowest: with the first and the third
        // finished, `bin` is 1 + 4 = 5.
        for (int i = 0; i < kBadgeTasks; ++i)
            if (times[i].asInt() > 0) bin |= 1 << i;
        briefs.push(Value::map({{"tid", Value(id).asInt()}, {"bin", bin}}));
    }
    Value block = Value::map({{"game_status", gameStatus(request)}, {"all_brief_status", briefs}});
    const int theme = static_cast<int>(request.player()["theme"].asInt());
    if (hasBadges(request, theme)) block.set("task_status", taskStatus(request, theme));
    return Value::map({{"badge_system", block}});
}

Value getThemeBadgeInfo(Request& request) {
    const int theme = static_cast<int>(request.data["theme_id"].asInt());
    if (!hasBadges(request, theme)) return request.refuse("no badges in this slot");
    return Value::map({{"badge_system", Value::map({{"task_status", taskStatus(request, theme)}})}});
}

Value pickBadgeBox(Request& request) {
    // The steps below work from this snapshot, so the order in which they write the record doesn't
    // matter. The call also makes sure that a multiplier is there for a booster.
    const Value before = gameStatus(request);
    if (before["picks"].asInt() < 1) return request.refuse("no picks");
    const bool isBooster = before["progress"].asInt() >= kPickTarget;
    const int64_t times = isBooster ? before["multi"].asInt() : 1;
    Value reply = Value::map({{"pick_info", drawBoxPrizes(request)}});
    // `pick_info` keeps the plain prizes; the multiplied ones go beside it in the same order.
    if (isBooster)
        for (const Value& prize : reply["pick_info"].items())
            reply.edit("multi_prize").push(plusPrize({}, prize, times));
    Value& record = request.record("badge");
    record.set("prize", plusPrize(before["game_prize"], reply["pick_info"][0], times));
    record.set("picks", before["picks"].asInt() - 1);
    // Eight ordinary picks take the progress from 0 to 8. The ninth finds 8, is the booster and
    // starts again from 0.
    record.set("progress", isBooster ? 0 : before["progress"].asInt() + 1);
    // Makes the gameStatus call below draw a new multiplier for the next round.
    if (isBooster) record.erase("multi");
    return reply.set("game_status", gameStatus(request));
}

Value collectBadgePrize(Request& request) {
    Value& record = request.record("badge");
    if (record["prize"].empty()) return request.refuse("no prize");
    const Value prize = request.grant(record["prize"]);
    // Keeps the prize from being collected twice, and lets the status below show an empty one.
    record.erase("prize");
    return Value::map({{"badge_bonus_prize", prize}, {"game_status", gameStatus(request)}});
}

// ---- In the slots ----

void addTaskStatus(Request& request, Value& reply) {
    const int theme = static_cast<int>(request.player()["theme"].asInt());
    if (hasBadges(request, theme)) reply.set("task_status", taskStatus(request, theme));
}

void countBadgeSpin(Request& request, const Spin& spin, Value& result) {
    if (!hasBadges(request, spin.theme)) return;
    Value& record = request.record("badge");
    // A copy, since the slot's entry is replaced below. The new entry holds `current` and `times`
    // but not `due`, so an ordered task is due for one spin.
    const Value before = record["slots"][spin.theme];
    Value slot = Value::map();
    for (int i = 0; i < kBadgeTasks; ++i) {
        const Value& rule = badgeSlots(request)[spin.theme]["tasks"][i]["rule"];
        const int64_t target = rule["target"].asInt();
        // `due` is keyed by the task's number from 1. Gaining the whole target finishes the task
        // from wherever it stood.
        const int64_t gained = before["due"].has(i + 1) ? target : badgeProgress(rule, spin, result);
        const int64_t current = std::min(target, before["current"][i].asInt() + gained);
        int64_t time = before["times"][i].asInt();
        // The time marks a task as finished, so its picks are paid once. With a target of 50, 48
        // counted and 5 gained, the count stops at 50 and the picks are added; the next spin finds
        // a time and adds none.
        if (time == 0 && current == target) {
            time = static_cast<int64_t>(request.server.now());
            record.set("picks", record["picks"].asInt() + rule["picks"].asInt());
        }
        slot.edit("current").push(current);
        slot.edit("times").push(time);
    }
    record.edit("slots").set(spin.theme, slot);
    // Has to follow the change of the record, which taskStatus reads.
    result.set("task_status", taskStatus(request, spin.theme));
    result.set("game_status", gameStatus(request));
}

/// "badge earn SLOT TASK ...": with the next spin there.
void orderBadges(GameServer&, Account& player, const Value& words) {
    // The first word is the slot, the others are tasks counted from 1, as countBadgeSpin looks
    // them up.
    Value& due = player.edit("badge").edit("slots").edit(words[0].asInt()).edit("due");
    for (size_t i = 1; i < words.size(); ++i) due.set(words[i].asInt(), true);
}

void orderPicks(GameServer&, Account& player, const Value& words) { player.edit("badge").set("picks", words[0]); }

}

void loadBadge(Commands& commands) {
    Feature badge(commands, "badge");
    commands.add("get_badge_base_status", getBadgeBaseStatus);
    badge.add("get_theme_badge_info", getThemeBadgeInfo);
    badge.add("pick_badge_bonus_game", pickBadgeBox);
    badge.add("collect_badge_bonus_game", collectBadgePrize);
    badge.join({"enter_theme", "collect_coins"}, addTaskStatus);
    // Takes free spins too; badgeProgress sorts them out where a task counts paid ones.
    badge.onSpin(countBadgeSpin);
    badge.addOrder("earn", orderBadges);
    badge.addOrder("picks", orderPicks);
}

}
