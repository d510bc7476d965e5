// What a player is owed when something ends. Each row of owed.tsv makes the server owe it to two players: one collects
// it in time, the other stays away until it is over, comes back, and must find as much.

#include "tests/server/Customer.h"
#include "tests/server/Debts.h"

#include <set>

using namespace ravo;
using namespace ravo::server;

namespace {

constexpr int kRunSeconds = 3600, kDaysAway = 3;

// The constructor brings a player to the moment when the row's debt stands and then notes what he
// holds, so that gained() counts only what comes afterwards. Tests choose when to move the clock
// and whether he collects by the row's own commands, by collect(), or as somebody who has been
// away, by collectAllThatIsOffered().
struct Creditor : Customer {
    /// Between paying for what he buys and collecting it pass so many runs, in which he plays on.
    explicit Creditor(const Debt& debt, int runsToCollect = 0) : debt(debt) {
        beginRun();
        for (const std::string& each : debt.orders) order(each);
        player.logIn();
        std::vector<Value> paid;
        for (const std::string& each : debt.bought) {
            paid.push_back(payFor(each));
            // Without a delay each purchase is collected before the next is paid. Otherwise all
            // are paid first and wait in `paid` until the runs are over.
            if (runsToCollect == 0) Customer::collect(paid.back());
        }
        // The first run has begun above. Each pass ends one run, and all but the last begin
        // another, so that the purchases are collected when none is on. With 3: the first ends,
        // the second begins and ends, the third begins and ends, then he collects.
        for (int run = 1; run <= runsToCollect; ++run) {
            server.advanceClock(kRunSeconds + 1);
            if (run < runsToCollect) beginRun();
        }
        if (runsToCollect > 0)
            for (const Value& each : paid) Customer::collect(each);
        for (const std::string& each : debt.askedFirst) ask(each);
        // This must stay the last step: whatever the purchases and the first commands brought is
        // then part of the start and does not count as gained.
        _before = holds();
    }

    void collect() {
        for (std::string each : debt.collected) {
            // The placeholder stands for the first id of the row's first activity, so a row that
            // uses it must name an activity that the tables know. The loop copies each command
            // because this changes it, and only the first placeholder in a command is replaced.
            if (const size_t id = each.find("{id}"); id != each.npos)
                each.replace(id, 4, std::to_string(server.tables().findActivity(debt.activities[0])->ids.front()));
            ask(each);
        }
    }

    /// Takes what the login shows him and what his inbox offers, and nothing else.
    void collectAllThatIsOffered() {
        const Value login = comeBack();
        const Value* shown = &login;
        // Follows a dotted path into the login reply, one field at a time. The pointer leads into
        // `login`, which therefore has to live as long as it is read.
        for (const std::string& field : split(debt.shownBy, ".")) shown = &(*shown)[field];
        // He taps only what he can see: when the row names no path, or the login has nothing
        // there, the row's commands are not sent and the inbox alone has to pay.
        if (!debt.shownBy.empty() && *shown) collect();
        // Collecting a gift may put another into the inbox, so the list is fetched anew until it
        // is empty. The limit of 20 rounds turns a gift that keeps coming back into a failure
        // instead of an endless loop.
        for (int most = 20; most > 0; --most) {
            // A prize may hold tokens, whose activity is over too.
            const Value gifts = comeBack()["gift_list"];
            if (gifts.empty()) return;
            for (const Value& gift : gifts.items())
                player.ask("collect_gift_coin", Value::map({{"gift_id", gift["gift_id"]}}));
        }
        ADD_FAILURE() << "the inbox is never empty";
    }

    /// By kind, without those that have not changed.
    std::map<std::string, int64_t> gained() {
        // With 100 coins and 5 chips before, 250 coins and 5 chips now, the result is 150 coins
        // alone. A loss shows as a negative amount. A kind that was not held before counts from
        // zero, since looking it up in `_before` adds it there.
        std::map<std::string, int64_t> gain;
        for (const auto& [kind, amount] : holds())
            if (amount != _before[kind]) gain[kind] = amount - _before[kind];
        return gain;
    }

    // Reads the account on the server rather than the replies, so a prize that is announced but
    // not booked does not count. Coins, chips and tokens are there even at zero; the two kinds of
    // bags appear only when their lists have entries.
    std::map<std::string, int64_t> holds() {
        const Account& account = player.account();
        std::map<std::string, int64_t> held{{"coins", account.balance()}, {"chips", account.balance(Money::Chips)}};
        held["tokens"] = account["challenge"]["token"].asInt();
        for (const Value& count : account["atw"]["atw_bag_list"].items()) held["bags"] += count.asInt();
        for (const Value& bag : account["atw"]["wild_bags"].items()) held["wild bag points"] += bag["points"].asInt();
        return held;
    }

    // Refers to the caller's row, which has to outlive the creditor. The loops over readDebts()
    // hold the whole list until they end.
    const Debt& debt;

private:
    void beginRun() {
        for (const std::string& activity : debt.activities)
            order("activity on " + activity + " for " + std::to_string(kRunSeconds));
        player.logIn();
    }

    std::map<std::string, int64_t> _before;
};

// The measure for those who come late: another creditor of the same row, who collects at once
// while the run is still on.
std::map<std::string, int64_t> gainedInTime(const Debt& debt) {
    Creditor player(debt);
    player.collect();
    return player.gained();
}

}

// Rows marked "nothing" are skipped, those marked "expires" must bring no gain at all, and the
// rest must bring at least what collecting in time does. For "as coins" only the coins are
// compared, as the other kinds may have been changed into them.
TEST(OwedTest, WhatWasNotCollectedInTimeIsFoundAfterwardsAndPaidOnce) {
    for (const Debt& debt : readDebts()) {
        if (debt.afterwards == "nothing") continue;
        SCOPED_TRACE(debt.name);
        Creditor player(debt);
        player.comeBack(debt.days + kDaysAway);
        // Coming back alone must not change what he holds. A debt that was booked silently would
        // otherwise pass for one that he has found and collected.
        EXPECT_TRUE(player.gained().empty()) << "paid without a word";
        player.collectAllThatIsOffered();
        std::map<std::string, int64_t> gained = player.gained();
        EXPECT_EQ(gained.empty(), debt.afterwards == "expires")
            << (gained.empty() ? "nothing was owed" : "it did not expire");
        if (debt.afterwards == "expires") continue;
        for (const auto& [kind, amount] : gainedInTime(debt))
            if (debt.afterwards != "as coins" || kind == "coins") EXPECT_GE(gained[kind], amount) << kind;
        // Rows with a path have had their commands sent already, if the login showed something.
        // For those that pay through the inbox the commands are tried now, after the gift is
        // taken, and must add nothing.
        if (!debt.shownBy.empty()) continue;
        player.collect();
        EXPECT_EQ(player.gained(), gained) << "paid twice";
    }
}

/// The run ends while his tap is on its way.
TEST(OwedTest, WhatHeCollectsAsTheRunEndsIsPaidOnce) {
    for (const Debt& debt : readDebts()) {
        if (debt.activities.empty()) continue;
        // Both players read the inbox when the run is over: one taps at 3595 seconds and looks at
        // 3605, the other taps at 3601 and looks at 3611. So the totals must be equal, whether the
        // tap or the inbox has paid.
        const auto gained = [&debt](int secondsAfterEnd) {
            Creditor player(debt);
            player.server.advanceClock(kRunSeconds + secondsAfterEnd);
            // Seeded right before the tap, so that prizes drawn by chance do not differ between
            // the two players for another reason than the time.
            player.server.random().seed(1);
            player.collect();
            player.server.advanceClock(10);
            player.collectAllThatIsOffered();
            return player.gained();
        };
        EXPECT_EQ(gained(1), gained(-5)) << debt.name;
    }
}

TEST(OwedTest, APurchaseThatIsCollectedAfterTheEndIsWorthAsMuch) {
    const auto buy = [](const Debt& debt, int runsToCollect) {
        Creditor player(debt, runsToCollect);
        player.comeBack(debt.days + kDaysAway);
        player.collectAllThatIsOffered();
        // The constructor collects the purchases before it notes what he holds, so gained() would
        // leave them out. Whole holdings are compared instead.
        return player.holds();
    };
    for (const Debt& debt : readDebts()) {
        // The commands of askedFirst are sent after the purchases are collected, which would be
        // after the run here, so such rows cannot be compared.
        if (debt.bought.empty() || !debt.askedFirst.empty()) continue;
        // The raffle asks the calendar for earlier runs, which forgets those that a test has ordered.
        const int manyRuns = debt.name == "fortune_raffle" ? 1 : 3;
        std::map<std::string, int64_t> late = buy(debt, 1), later = buy(debt, manyRuns);
        for (const auto& [kind, amount] : buy(debt, 0)) {
            EXPECT_GE(late[kind], amount) << kind << " of " << debt.name << ", after its run";
            EXPECT_GE(later[kind], amount) << kind << " of " << debt.name << ", two runs later";
        }
    }
}

TEST(OwedTest, OrdersThatComeLateDoNotPayAgainWhatTheRunHasOwed) {
    Customer player;
    player.order("activity on endless_deal_deluxe for " + std::to_string(kRunSeconds));
    player.player.logIn();
    player.order(R"(set endless_deal_deluxe {"step": 1, "stars": 1, "star_waiting": 1})");
    // Both orders are paid during the run but collected only when it is over and its one gift lies
    // in the inbox. The list must then be the same as before, with no second gift and no changed
    // amount.
    const Value orders = Value::list({player.pay(1, 0), player.pay(1, 0)});
    const Value owed = player.comeBack(1)["gift_list"];
    EXPECT_EQ(owed.size(), 1);
    for (const Value& order : orders.items()) player.collect(order);
    EXPECT_EQ(player.comeBack()["gift_list"], owed);
}

TEST(OwedTest, TheHourAsGameMasterBeginsWhenItIsCollected) {
    Customer player;
    player.order("activity on razodod_uzederezu_pve for " + std::to_string(kRunSeconds));
    player.player.logIn();
    player.order("set razodod_uzederezu_pve.flames 600");
    const Value gift = player.comeBack(1)["gift_list"][0];
    const Value prize = player.player.ask("collect_gift_coin", Value::map({{"gift_id", gift["gift_id"]}}));
    // The run ended most of a day earlier, so an hour counted from its end would be over by now.
    // The tolerance of 2 seconds is for the time that the requests take.
    EXPECT_NEAR(player.comeBack()["all_theme_game_master_end_ts"].asNumber(), player.server.now() + 3600, 2)
        << json::write(prize);
}

TEST(OwedTest, AWheelThatIsNeverPlayedGivesItsStarsToOneRun) {
    Customer player;
    const auto beginRun = [&] {
        player.order("activity on purchase_blast_deluxe_byd for " + std::to_string(kRunSeconds));
        return player.comeBack();
    };
    beginRun();
    player.buy(15, 4.99);
    const Value owed = player.comeBack(1)["gift_list"];
    EXPECT_EQ(owed.size(), 2) << "the wheel, and its star prizes";
    EXPECT_EQ(beginRun()["purchase_blast_deluxe_multi"]["star"], 0);
    // The second run began with no stars and he did nothing in it, so its end may add nothing to
    // the two gifts that still wait from the first.
    EXPECT_EQ(player.comeBack(1)["gift_list"], owed);

    // The comma makes the third run begin before he plays in it. Playing must not bring the old
    // stars back either.
    const Value played = (beginRun(), player.ask(R"(collect_purchase_blast {"is_multi": 1})"));
    EXPECT_EQ(played["purchase_blast_deluxe_multi"]["star"], 0);
}

TEST(OwedTest, AFullBalloonIsOwedAlsoWhenAPurchaseHasMadeItHoldMore) {
    const auto owed = [](bool buys) {
        Customer player;
        player.order("activity on balloon_challenge for " + std::to_string(kRunSeconds));
        player.player.logIn();
        player.order("set balloon_challenge.spins 60");
        if (buys) player.buy(15, 4.99);
        return Value(player.comeBack(1)["gift_list"][0]["prize"]);
    };
    // Without this check two missing prizes would be equal too, and the comparison below would
    // prove nothing.
    EXPECT_GT(owed(true)["coins"].asInt(), 0);
    EXPECT_EQ(owed(true), owed(false));
}

TEST(OwedTest, NoGiftIsWorthNothing) {
    Customer player;
    for (const auto& [record, activity] : player.server.commands().activities())
        if (activity.worthOfKept) player.order("activity on " + record + " for " + std::to_string(kRunSeconds));
    player.player.logIn();
    const Value login = player.comeBack(1);
    // Nobody has played, so a gift here comes from what a run gives by itself. One amount other
    // than zero is enough; a gift with an empty prize fails, while an empty inbox passes.
    for (const Value& gift : login["gift_list"].items())
        EXPECT_TRUE(std::ranges::any_of(gift["prize"].items(), [](const Value& amount) { return amount != 0; }))
            << json::write(gift);
}

/// A feature that pays something when it is asked must say in the table what becomes of it.
TEST(OwedTest, EachActivityThatOwesAndEachCommandThatCollectsHaveARow) {
    std::set<std::string> named;
    for (const Debt& debt : readDebts()) {
        named.insert(debt.activities.begin(), debt.activities.end());
        // Keeps the command's name and drops its payload, which follows the first space. A command
        // without payload is taken whole.
        for (const std::string& each : debt.collected) named.insert(each.substr(0, each.find(' ')));
    }
    const char* const noRow = " needs a row in tests/server/owed.tsv";
    GameServer server;
    for (const std::string& command : server.commands().names())
        EXPECT_TRUE(command.find("collect") == command.npos || named.contains(command)) << command << noRow;
    for (const auto& [record, activity] : server.commands().activities()) {
        const auto hasRow = [&](const std::string& skin) { return named.contains(skin); };
        // An activity counts as owing when it declares debts or lasting fields. One row for any of
        // its skins is enough.
        const bool owes = !activity.debts.empty() || !activity.lasting.empty();
        EXPECT_TRUE(!owes || std::ranges::any_of(activity.skins, hasRow)) << record << noRow;
    }
}

TEST(OwedTest, WhatADayHasReachedIsOwedWhileTheActivityGoesOn) {
    Customer player;
    player.order("activity on love_task");
    player.order("activity on thanksgiving_pass");
    // Left open on purpose: each order below adds its own count and both closing braces, so that
    // the record belongs to the day which is about to end.
    const std::string today = R"({"today": {"day": )" + std::to_string(player.server.today());
    player.player.logIn();
    player.order("set love_task " + today + R"(, "points": 10}})");
    player.order("set thanksgiving_pass " + today + R"(, "spins": 10}})");
    const Value login = player.comeBack(1);
    EXPECT_EQ(login["gift_list"][0]["source"], "love_task");
    // The same debt can be paid by the old page or by the inbox. After the page has paid, the gift
    // must be gone from the list.
    EXPECT_TRUE(player.ask(R"(collect_valentine_task {"task_type": 0})").isMap()) << "its page was open at midnight";
    EXPECT_TRUE(player.ask("get_gift_list")["gift_list"].empty());
    EXPECT_EQ(login["thanksgiving_pass_status"]["token"], 20);
}

TEST(OwedTest, APopupThatWasOpenAtMidnightCollectsItsPrizeFromTheInbox) {
    int tried = 0;
    for (const Debt& debt : readDebts()) {
        if (debt.name != "ad_stage" && debt.name != "lucky_star_task" && debt.name != "share_step") continue;
        SCOPED_TRACE(debt.name);
        Creditor player(debt);
        player.server.advanceClock(Customer::kDay);
        // He stays connected over midnight and does not log in again, as with a popup left open,
        // so the change of day has to reach him by an ordinary request.
        player.ask("keepalive");
        EXPECT_EQ(player.ask("get_gift_list")["gift_list"].size(), 1);
        player.collect();
        EXPECT_EQ(player.gained(), gainedInTime(debt));
        EXPECT_TRUE(player.ask("get_gift_list")["gift_list"].empty());
        ++tried;
    }
    // The rows are picked by name, so renaming one in the table would silently skip it if they
    // were not counted.
    EXPECT_EQ(tried, 3);
}

TEST(OwedTest, AStarTaskThatWaitsOverMidnightBoostsTheNextBoxAllTheSame) {
    const auto nextBox = [](bool isClaimed) {
        Customer player;
        player.order("on lucky_star");
        player.player.logIn();
        player.order("lucky_star reach");
        if (isClaimed) player.ask(R"(collect_lucky_star_task {"prize_index": 0, "index": 0})");
        const Value week = player.comeBack(1)["lucky_star"];
        // Makes sure that the box is boosted at all. Otherwise two plain boxes would be equal and
        // the test would pass for nothing.
        EXPECT_NE(week["sign_prize"][1], week["free_sign_prize"][1]);
        return Value(week["sign_prize"][1]);
    };
    EXPECT_EQ(nextBox(false), nextBox(true));
}

// ---- In the rotation, where activities come again ----

namespace {

struct OwedInRotationTest : testing::Test, Customer {
    OwedInRotationTest() {
        order("on calendar");
        player.logIn();
    }
    /// Logs in on the next day on which the first runs and the second does not. Returns the reply.
    Value goTo(const std::string& on, const std::string& off = {}) {
        const auto runs = [this](const std::string& name) { return server.calendar().find(name).has_value(); };
        // Goes on by at least one day before it looks, so asking for an activity that runs today
        // finds a later day. An empty name sets no condition. The player logs in on each day
        // passed, which matters to tests about being away.
        for (int day = 0; day < Calendar::kRotationDays; ++day) {
            const Value login = comeBack(1);
            if ((on.empty() || runs(on)) && (off.empty() || !runs(off))) return login;
        }
        ADD_FAILURE() << "no such day: " << on << " without " << off;
        return {};
    }
};

}

TEST_F(OwedInRotationTest, WhatWasBoughtIsPaidTheNextDayAndTheNextRunGoesOnWithWhatWasEarned) {
    // `left` is what the next run shows in `block` and `field`. What was bought has been paid out
    // by then and is gone, while what was earned stays: the ferris keeps its 1 free spin, and the
    // raffle has its 2 tokens besides the 3 that a run begins with.
    struct {
        const char *activity, *earned, *item, *block, *field;
        int left;
    } cases[] = {
        {"zorlex_ferris", R"({"free_spins": 1})", "20085 at $2.99", "zorlex_ferris", "purchase_spin_times", 0},
        {"zorlex_ferris", R"({"free_spins": 1})", "20085 at $2.99", "zorlex_ferris", "free_spin_times", 1},
        {"zorlex_matrix", "{}", "24003 at $1.99", "zorlex_matrix24003", "spin_num", 0},
        {"store_blast_deluxe_atw", "{}", "15 at $4.99", "new_store_blast_deluxe", "pick_count", 0},
        {"live_lottery_tickets", "{}", "15 at $4.99", "lucky_draw", "spin_num", 0},
        {"christmas_raffle", R"({"token": 2})", "60036 at $4.99", "christmas_lottery_status", "token", 2 + 3},
    };
    for (const auto& [activity, earned, item, block, field, left] : cases) {
        SCOPED_TRACE(activity);
        goTo(activity);
        order(std::string("set ") + activity + " " + earned);
        Customer::collect(payFor(item));
        const Value gifts = goTo("", activity)["gift_list"];
        const auto isIts = [&](const Value& gift) { return gift["source"] == activity; };
        EXPECT_TRUE(std::ranges::any_of(gifts.items(), isIts)) << json::write(gifts);
        EXPECT_EQ(goTo(activity)[block][field], left) << field;
    }
}

TEST_F(OwedInRotationTest, EarnedRaffleTokensAreDrawnBeforeThoseThatWereBought) {
    constexpr int kFirst = 3, kEarned = 2, kBought = 3, kEarnedLater = 1;
    for (const int draws : {1, 4}) {
        goTo("christmas_raffle");
        order("set christmas_raffle.token " + std::to_string(kEarned));
        buy(60036, 1.99);
        for (int i = 0; i < draws; ++i) {
            ask(R"(christmas_lottery_spin {"num": 1})");
            ask("christmas_lottery_collect");
        }
        // The order overwrites the whole count, so it has to include what is left. After 1 draw
        // that is 2 + 3 - 1 + 1 = 5, and the next run shows 3 + 1 + 1 = 5. After 4 draws it is 2,
        // of which 1 was bought, and the next run shows 3 + 0 + 1 = 4.
        order("set christmas_raffle.token " + std::to_string(kEarned + kBought - draws + kEarnedLater));
        goTo("", "christmas_raffle");
        EXPECT_EQ(goTo("christmas_raffle")["christmas_lottery_status"]["token"],
                  kFirst + std::max(kEarned - draws, 0) + kEarnedLater);
    }
}

TEST_F(OwedInRotationTest, ChestsThatWereWonWhileTheLotteryIsOffAreThereInTheNext) {
    goTo("halloween_miss_shadow", "halloween_lottery_draw");
    ask("collect_halloween_sign");
    EXPECT_EQ(goTo("halloween_lottery_draw")["halloween_lottery_status"]["lottery"], 1);
}

TEST_F(OwedInRotationTest, ChestsThatComeAfterHalloweenOpenAtOnce) {
    goTo("halloween_pass");
    order(R"(set halloween_pass {"points": 70})");
    goTo("", "halloween_collection");
    EXPECT_EQ(ask(R"(collect_gift_coin {"gift_id": "halloween_pass_left_over"})")["prize"]["halloween_lottery"], 3);
    // This gift exists only because the one above has just brought the chests, so the two have to
    // be collected in this order.
    EXPECT_GT(ask(R"(collect_gift_coin {"gift_id": "halloween_lottery_draw_left_over"})")["prize"]["win"].asInt(), 0);
    EXPECT_EQ(goTo("halloween_lottery_draw")["halloween_lottery_status"]["lottery"], 0);
}

TEST_F(OwedInRotationTest, WhoMissesTheLotteryFindsWhatHisChestsHeld) {
    goTo("halloween_miss_shadow");
    ask("collect_halloween_sign");
    // One login after seven days, where goTo would log in on each of them and so be there when the
    // lottery runs.
    const Value gifts = comeBack(7)["gift_list"];
    EXPECT_TRUE(std::ranges::any_of(gifts.items(), [](const Value& gift) {
        return gift["source"] == "halloween_lottery_draw";
    })) << json::write(gifts);
    EXPECT_EQ(goTo("halloween_lottery_draw")["halloween_lottery_status"]["lottery"], 0);
}

TEST_F(OwedInRotationTest, ChestsAreSoldOnADayWhenTheyOpen) {
    goTo("halloween_token_hotdeal");
    buy(60026, 2.99);
    EXPECT_EQ(ask("halloween_lottery_spin")["halloween_lottery_status"]["lottery"], 24);
}

TEST_F(OwedInRotationTest, TokensWhoseStepsBeginAnewArePaidAtTheEnd) {
    struct {
        const char *activity, *tokens, *block, *field;
    } cases[] = {{"birthday_cake", R"({"tokens": 200, "pinata_tokens": 3})", "cake_push_graph_status", "token"},
                 {"halloween_lottery_draw", R"({"tokens": 3, "points": 3})", "halloween_lottery_status", "lottery"}};
    for (const auto& [activity, tokens, block, field] : cases) {
        goTo(activity);
        order(std::string("set ") + activity + " " + tokens);
        // Unlike the free spins of the ferris, these are not kept for the next run: they must turn
        // up as a gift on the first day without the activity, and the count begins at zero again.
        const Value gifts = goTo("", activity)["gift_list"];
        EXPECT_TRUE(std::ranges::any_of(gifts.items(), [&](const Value& gift) { return gift["source"] == activity; }));
        EXPECT_EQ(goTo(activity)[block][field], 0) << activity;
    }
}

TEST_F(OwedInRotationTest, GameMasterTimeThatWasBoughtGoesOnAfterMidnight) {
    goTo("game_master_deal");
    // Moves to half an hour before midnight: at 36000 seconds into the day it adds 86400 - 1800 -
    // 36000 = 48600. The 2000 seconds below then end 200 seconds after midnight.
    server.advanceClock(kDay - 1800 - std::fmod(server.now(), kDay));
    const Value bought = ask(R"(consume_chips {"type": "game_master", "index": 3})")["game_master_times"];
    ASSERT_FALSE(bought.empty());
    server.advanceClock(2000);
    EXPECT_EQ(comeBack()["game_master_times"], bought);
}
