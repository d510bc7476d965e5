// The slots: every outcome is decided and paid here. What the client says about his coins, his free games and what he
// has won counts for nothing.

#include "server/GameServer.h"
#include "server/slots/DoubleXp.h"
#include "server/slots/MasterTime.h"
#include "server/slots/Round.h"
#include "server/slots/SpinRecord.h"
#include "server/slots/Wishes.h"

#include <algorithm>
#include <memory>
#include <sstream>
#include <stdexcept>

namespace ravo::server {

namespace {

// Of an account.
constexpr const char* kOpenSlot = "theme";      // where the player sits
constexpr const char* kChosenBet = "last_bet";  // the last that he has paid

int levelOf(const Request& request) {
    return request.server.tables().levelAt(request.player()["experience"].asNumber());
}

void pay(Request& request, int64_t coins) {
    if (!request.earn(coins)) throw std::overflow_error("more coins than can be counted");
}

/// The round is over: all that it has won is paid.
void close(Request& request, Round& round) {
    pay(request, round.owed());
    round.end();
}

Value betList(const Tables::Bets& bets) {
    Value list = Value::list();
    for (const int64_t bet : bets.all) list.push(bet);
    return list;
}

/// The bet that he paid last. When his coins don't reach for that, the slot's normal one, or what they reach for.
int64_t startingBet(const Account& player, const Tables::Bets& bets, int64_t coins) {
    const int64_t last = player[kChosenBet].asInt(bets.normal);
    const int64_t most = last <= coins ? last : std::min(bets.normal, coins);
    const auto above = std::ranges::upper_bound(bets.all, most);
    return above == bets.all.begin() ? bets.all.front() : *std::prev(above);
}

Value enterTheme(Request& request) {
    GameServer& server = request.server;
    Account& player = request.player();
    const int theme = static_cast<int>(request.data["theme_id"].asInt());
    const Machine* machine = machineOf(theme);
    if (!machine || request.data["theme_id"].asNumber() != theme) return request.refuse("no such slot");
    const int level = levelOf(request);
    if (level < server.tables().themes()[theme]["level"].asInt())
        return request.refuse("the player's level is too low");
    player.set(kOpenSlot, theme);

    const Tables::Bets bets = server.tables().bets(theme, level);
    const Round round(player, theme);
    Value reply = Value::map({
        {"theme_id", theme},
        {"default_bet", startingBet(player, bets, player.balance() + round.owed())},
        {"bet_per_line", betList(bets)},
        {"max_lines", machine->waysOrLines()},
        {"theme_reels", Value::map({{"main_reel", reelStrips(machine->strips(false))},
                                    {"free_reel", reelStrips(machine->strips(true))}})},
        {"jp_data", server.jackpots().report(level, server.now())},
    });
    request.tellBalances(reply);
    round.report(reply);
    return reply;
}

Value outOfTheme(Request& request) {
    request.player().set(kOpenSlot, 0);
    return Value::map();
}

// ---- The spin ----

/// Of a paid spin; with the coins and the slots that a new level brings.
void addExperience(Request& request, int64_t bet, bool toNextLevel, Value& record) {
    const Tables& tables = request.server.tables();
    Account& player = request.player();
    const double before = player["experience"].asNumber();
    const int level = tables.levelAt(before);
    const double gained = tables.spinExperience(level, bet) * (DoubleXp(request).secondsLeft() > 0 ? 2 : 1);
    const double after = toNextLevel ? tables.experienceAt(level + 1) : before + gained;
    player.set("experience", after);
    record.set("experience", after);
    const int reached = tables.levelAt(after);
    if (reached == level) return;

    const int theme = static_cast<int>(player[kOpenSlot].asInt());
    Value levels = Value::list(), unlocked = Value::list();
    for (int next = level + 1; next <= reached; ++next) {
        const Tables::Bets bets = tables.bets(theme, next);
        const int64_t coins = tables.levelUpCoins(next);
        pay(request, coins);
        levels.push(Value::map(
            {{"level", next}, {"coins", coins}, {"default_bet", bets.normal}, {"bet_per_line", betList(bets)}}));
    }
    for (const auto& [key, slot] : tables.themes().fields()) {
        const int id = static_cast<int>(Value(key).asInt());
        const int64_t needed = slot["level"].asInt();
        if (machineOf(id) && needed > level && needed <= reached) unlocked.push(id);
    }
    record.set("levelup", levels);
    if (!unlocked.empty()) record.set("unlock", unlocked);
}

/// Takes the bet; a round to which the player has not come back is paid first. Else it answers why not.
const char* placeBet(Request& request, int theme, Round& round) {
    const Value& bet = request.data["bet"];
    const std::vector<int64_t> bets = request.server.tables().bets(theme, levelOf(request)).all;
    if (std::ranges::find(bets, bet.asNumber()) == bets.end()) return "Cheating";
    if (bet.asInt() > request.player().balance() + round.owed()) return "out_of_coins";
    close(request, round);
    request.pay(bet.asInt());
    request.player().set(kChosenBet, bet);
    return nullptr;
}

/// Pays the win at once, or lets it wait in the round.
void keepWin(Request& request, Round& round, const Outcome& outcome, int64_t win, Value& record) {
    if (outcome.freeGames) round.addFreeGames(outcome.freeGames);
    if (!outcome.picks.empty()) {
        const int64_t number = request.player()["bonus_games"].asInt() + 1;
        request.player().set("bonus_games", number);
        record.edit("bonus_game").set("bonus_id", number);
        round.addBonus(record["bonus_game"], win);
    } else if (round.isOpen()) {
        round.addWin(win);
    } else {
        pay(request, win);
    }
}

void tellBigWin(Request& request, const BigWin& win, Value& reply) {
    if (win.coins < BigWin::kBets * win.bet) return;
    for (const auto& listener : request.server.commands().bigWinListeners()) listener(request, win, reply);
}

/// Free games never end without a win: the last one is drawn until it brings something, unless a test has ordered it.
Outcome drawOutcome(const Machine& machine, Random& random, Wishes& wishes, const Round& round) {
    const bool mustPay = round.freeGames() == 1 && round.owed() == 0 && wishes.isEmpty();
    Outcome outcome = wishes.spin(machine, random, round.freeGames() > 0);
    while (mustPay && !outcome.bringsSomething()) outcome = machine.spin(random, true);
    return outcome;
}

Value answerWith(Value result) { return Value::map({{"list", Value::list({std::move(result)})}}); }

Value spin(Request& request, Wishes& wishes) {
    GameServer& server = request.server;
    Account& player = request.player();
    const int theme = static_cast<int>(player[kOpenSlot].asInt());
    const Machine* machine = machineOf(theme);
    if (!machine) return Value::map({{"need_enter_theme", 1}});

    Round round(player, theme);
    const bool isFree = round.freeGames() > 0;
    if (!isFree)
        if (const char* fault = placeBet(request, theme, round)) return answerWith(Value::map({{fault, 1}}));
    const int64_t bet = isFree ? round.bet() : request.data["bet"].asInt();
    const bool isMaster = MasterTime(request).runs(theme) || (isFree && round.isGameMaster());

    const Outcome outcome =
        drawOutcome(*machine, server.random(), wishes, round).paidFor(bet, isMaster ? MasterTime::kPercent : 0);
    const int64_t jackpot =
        outcome.jackpot.empty() ? 0 : server.jackpots().worth(theme, outcome.jackpot, bet, server.now());
    const int64_t win = outcome.baseWin() + outcome.pearlWin() + outcome.wheelWin() + jackpot;
    Value record = spinRecord(*machine, outcome);
    record.set("base_win", outcome.baseWin()).set("total_win", win);
    if (jackpot) record.set("jackpot_win", Value::map({{"level", outcome.jackpot}, {"coins", jackpot}}));

    if (isFree) {
        round.endBonus();
        round.useFreeGame();
    } else if (outcome.freeGames || !outcome.picks.empty()) {
        round.begin(bet, record["item_list"]);
        if (isMaster) round.markGameMaster();
    }
    keepWin(request, round, outcome, win, record);
    round.save();

    if (jackpot)
        server.jackpots().startAnew({player.id(), theme, std::string(outcome.jackpot), bet, jackpot, server.now()});
    if (!isFree) {
        server.jackpots().grow(theme, bet);
        addExperience(request, bet, wishes.takeLevelUp(), record);
    }
    const Spin played{theme, bet, win + outcome.bonusWin(), isFree, static_cast<int>(record["levelup"].size())};
    for (const auto& listener : server.commands().spinListeners()) listener(request, played, record);
    tellBigWin(request, {isFree ? BigWin::Of::FreeGame : BigWin::Of::PaidSpin, bet, played.win}, record);
    return answerWith(record.set("coins", player.balance()));
}

// ---- What waits in a round ----

/// The bonus game is over: what it brought is paid, or joins the free games' win while there are some left.
void endBonus(Request& request, Round& round) {
    round.endBonus();
    if (round.isOpen() && !round.hasFreeGames()) close(request, round);
}

Value collectCoins(Request& request) {
    enum Type { FreeGames, Bonus, PickedBonus };
    Account& player = request.player();
    const int64_t type = request.data["type"].asInt(-1);
    Round round(player, static_cast<int>(player[kOpenSlot].asInt()));
    Value reply = Value::map({{"type", type}});
    if (type == Bonus || type == PickedBonus) {
        endBonus(request, round);
        reply.set("receive_value", 1);
    } else if (type == FreeGames && round.isOpen() && round.freeGames() == 0) {
        const bool isSum = round.hasFreeGames();  // a bonus game alone has counted with its spin
        const BigWin sum{BigWin::Of::FreeGames, round.bet(), round.owed()};
        close(request, round);
        if (isSum) tellBigWin(request, sum, reply);
    }
    round.save();
    return reply.set("coins", player.balance());
}

/// A bonus game that the player did not go on with. The coins that he names are those that he has been shown.
Value collectBonusGameCoins(Request& request) {
    Account& player = request.player();
    Round round(player, static_cast<int>(player[kOpenSlot].asInt()));
    if (round.bonus() && round.bonus()["bonus_id"] == request.data["bonus_game_id"]) endBonus(request, round);
    round.save();
    return Value::map({{"coins", player.balance()}});
}

/// The client learns of it when he enters a slot.
void giveCoins(GameServer& server, int64_t coins) {
    for (Account* player : server.accounts().all()) {
        player->book(Money::Coins, coins - player->balance(), "order", 0);
        server.accounts().save(*player);
    }
}

bool order(GameServer& server, const std::string& words, Wishes& wishes) {
    std::istringstream left(words);
    std::string what, more;
    int64_t number = 0;
    left >> what;
    if (what != "seed" && what != "coins") return wishes.add(words);
    if (!(left >> number) || number < 0 || left >> more) return false;
    what == "seed" ? server.random().seed(number) : giveCoins(server, number);
    return true;
}

}

void loadSlots(Commands& commands) {
    const auto wishes = std::make_shared<Wishes>();
    commands.add("enter_theme", enterTheme);
    commands.add("out_of_theme", outOfTheme);
    commands.add("batch_spin", [wishes](Request& request) { return spin(request, *wishes); });
    commands.add("collect_coins", collectCoins);
    commands.add("collect_bonus_game_coins", collectBonusGameCoins);
    commands.addPrizeKind(
        "double_xp", [](Request& request, const Value& seconds, Value&) { DoubleXp(request).add(seconds.asInt()); });
    commands.shop().infoParts.push_back([](Request& request, Value& info) {
        if (DoubleXp(request).secondsLeft() > 0) info.set("booster_type_info", DoubleXp(request).record());
    });
    commands.addOrder("slot",
                      [wishes](GameServer& server, const std::string& words) { return order(server, words, *wishes); });
}

}
