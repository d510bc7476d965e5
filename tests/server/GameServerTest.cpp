/*
 * Plays against a whole game server within the process: a Player sends commands over a simulated
 * line, and the tests compare the replies, the balance and the ledger behind it. Time passes when
 * a test waits or moves the clock. A refusal comes as a list, "error" first and then a map with
 * its reason. The tests on files start several servers over one temporary folder, since what the
 * next one reads is the proof of what was stored. The last test sends random messages and checks
 * that the books still add up.
 */
#include "engine/base/Log.h"
#include "engine/storage/FolderLock.h"
#include "engine/storage/WholeFile.h"
#include "tests/engine/storage/TempFolder.h"
#include "tests/server/Play.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>
#include <stdexcept>

using namespace ravo;
using namespace ravo::server;
using Fault = Misbehaviour::Fault;

namespace {

// The line refers to the server, so the server is declared first and destroyed last.
struct GameServerTest : testing::Test {
    GameServer server;
    Play play{server};
};

}

// The credential goes before the device. A wrong one is refused even from a known device, and with
// none the device is enough for a login, though not for a reconnect.
TEST_F(GameServerTest, APlayerIsNewOnceAndKnownByHisCredentialOrHisDevice) {
    Player player(play);
    const Value first = player.logIn();
    EXPECT_EQ(first["coins"], 20'000);
    EXPECT_EQ(first["level"], 1);
    EXPECT_TRUE(first.has("new_user"));
    EXPECT_EQ(first["server_time"], 1'800'000'000);

    const Value again = player.logIn();
    EXPECT_EQ(again["user_id"], first["user_id"]);
    EXPECT_EQ(again["credential"], first["credential"]);
    EXPECT_FALSE(again.contains("new_user"));

    Player sameDevice(play), elsewhere(play, "device B");
    sameDevice.credential = "of another server";
    EXPECT_EQ(sameDevice.logIn()[1]["msg"], "wrong credential");
    EXPECT_EQ(sameDevice.reconnect()["multi_user"], 1);
    sameDevice.credential = Value();
    EXPECT_EQ(sameDevice.reconnect()["multi_user"], 1);
    EXPECT_EQ(sameDevice.logIn()["user_id"], first["user_id"]);
    EXPECT_NE(elsewhere.logIn()["user_id"], first["user_id"]);
    // Device B has an account of its own by now, yet the credential leads to the first one.
    elsewhere.credential = player.credential;
    EXPECT_EQ(elsewhere.logIn()["user_id"], first["user_id"]);
}

TEST_F(GameServerTest, ALostAnswerIsGivenAgainAndNothingHappensTwice) {
    // The fault strikes either before the command is carried out, with the purse still at 20'000,
    // or after it, with 100'000 more and only the answer lost. The coins name the device too, so
    // each round has a new player.
    for (const auto& [fault, coinsAtCut] : {std::pair{Fault::CutBefore, 20'000}, {Fault::CutAfter, 120'000}}) {
        Player player(play, "device " + std::to_string(coinsAtCut));
        player.logIn();
        server.misbehave().next(fault, "collect_rate_coins");
        EXPECT_EQ(player.ask("collect_rate_coins"), Value());
        EXPECT_EQ(player.cuts, 1);
        EXPECT_EQ(player.account().balance(), coinsAtCut);

        // Kept aside because the next requests get stamps of their own, and the server knows a
        // repeated request by its stamp.
        const int64_t lost = player.stamp;
        EXPECT_EQ(player.reconnect(), Value::map());
        // After CutBefore the first of the two is played and the second gets its answer again;
        // after CutAfter both get the old answer. Either way the ledger holds 20'000 and one
        // reward of 100'000.
        for (int i = 0; i < 2; ++i) EXPECT_EQ(player.ask("collect_rate_coins", {}, lost)["reward_coins"], 100'000);
        EXPECT_EQ(sumOf(player.account().ledger()), 120'000);
    }
}

TEST_F(GameServerTest, ARequestThatComesTwiceIsPlayedOnce) {
    server.commands().add("bet", [](Request& request) { return Value::map({{"paid", request.pay(100)}}); });
    Player player(play);
    player.logIn();
    player.ask("bet");
    // Goes out under the stamp of the request before it. The second answer must say paid as well,
    // while the purse shows one payment: 19'900, not 19'800.
    player.send("bet", Value::map(), Value::map({{"_timestamp", player.stamp}}));
    play.wait(0.1);
    EXPECT_EQ(player.heard.back()[1]["paid"], true);
    EXPECT_EQ(player.account().balance(), 19'900);
}

TEST_F(GameServerTest, ARequestThatFailsLeavesNothing) {
    // Pays and writes to the record before it fails, so that there is something to undo: 13 throws
    // and 14 is refused, both after the payment.
    server.commands().add("bet", [](Request& request) {
        const int64_t bet = request.data["bet"].asInt();
        if (!request.pay(bet)) return request.refuse("too little");
        request.player().set("spins", 1);
        if (bet == 13) throw std::runtime_error("no reels");
        return bet == 14 ? request.refuse("a bet of 14") : Value::map({{"coins", request.player().balance()}});
    });
    Player player(play);
    EXPECT_EQ(player.ask("bet", Value::map({{"bet", 5}}))[0], "error");
    player.logIn();
    // One coin more than he has, a negative bet that would add coins, the one number whose
    // negation overflows, and the two that fail after paying. After each, purse and record must be
    // as before.
    for (const int64_t bet : {int64_t{20'001}, int64_t{-5}, INT64_MIN, int64_t{13}, int64_t{14}}) {
        EXPECT_EQ(player.ask("bet", Value::map({{"bet", bet}}))[1]["cmd"], "bet") << bet;
        EXPECT_EQ(player.account().balance(), 20'000) << bet;
        EXPECT_FALSE(player.account()["spins"]) << bet;
    }
    // The whole purse may be bet, and the failures before it have not spoilt the account.
    EXPECT_EQ(player.ask("bet", Value::map({{"bet", 20'000}}))["coins"], 0);
}

TEST_F(GameServerTest, SomeoneElseOrAnotherDayMeansANewLogin) {
    Player player(play), phone(play, "phone");
    player.today = player.logIn()["today_date_ts"].asInt();
    EXPECT_EQ(player.reconnect(), Value::map());

    // The later login wins. The earlier line hears of it in its keepalive, and its other commands
    // are refused.
    phone.credential = player.credential;
    phone.logIn();
    EXPECT_EQ(player.ask("keepalive")["multi_device_login"], 1);
    EXPECT_EQ(player.ask("collect_rate_coins")[0], "error");
    EXPECT_EQ(player.reconnect()["multi_user"], 1);
    EXPECT_FALSE(phone.ask("keepalive").has("multi_device_login"));

    player.logIn();
    // Credential and device are both the same here, so the server has to tell the two apart by
    // their lines.
    Player copy(play);  // of the whole data folder, with the device's id
    copy.credential = player.credential;
    copy.logIn();
    EXPECT_EQ(player.ask("keepalive")["multi_device_login"], 1);

    player.logIn();
    // player.today still names the day of his first login. Just after midnight a reconnect with
    // yesterday's date is let through; an hour later the same date asks for a new login.
    ASSERT_TRUE(server.command("day"));
    EXPECT_EQ(player.ask("keepalive")["today_date_ts"], player.today + 86400);
    EXPECT_EQ(player.reconnect(), Value::map()) << "his line had broken a moment before midnight";
    server.advanceClock(3600);
    EXPECT_EQ(player.reconnect()["cross_day"], 1);
}

TEST_F(GameServerTest, AServerThatWasStartedAnewKnowsNoDayThatHeSaw) {
    const TempFolder folder;
    // Starts a server over the shared folder, with a player who brings credential and day from an
    // earlier one, as a client would that ran on meanwhile. The checks are nested, so the later
    // servers start while the first still has the folder open.
    const auto start = [&folder](Player* earlier, bool nextDay, const std::function<void(Player&)>& check) {
        GameServer server({.folder = folder.path(), .featuresOn = true});
        Play play(server);
        Player player(play);
        if (earlier) player.credential = earlier->credential, player.today = earlier->today;
        if (nextDay) EXPECT_TRUE(server.command("day"));
        check(player);
    };
    start(nullptr, false, [&](Player& player) {
        player.today = player.logIn()["today_date_ts"].asInt();
        // On the same day he goes on without a new login. The daily prize is paid once, and the
        // second request finds it taken.
        start(&player, false, [](Player& same) {
            EXPECT_FALSE(same.reconnect().has("cross_day"));
            EXPECT_TRUE(same.ask("collect_daily_prize").has("daily_prize_result"));
            EXPECT_FALSE(same.ask("collect_daily_prize").has("daily_prize_result")) << "twice on one day";
        });
        start(&player, true, [](Player& same) { EXPECT_EQ(same.reconnect()["cross_day"], 1); });
    });
}

TEST_F(GameServerTest, ADeviceLearnsWhichAccountsItHad) {
    const auto facebook = [](const char* id) {
        return Value::map({{"thirdparty_plat", "fb"}, {"thirdparty_other_info", Value::map({{"facebook_id", id}})}});
    };
    // Adds the device to the login, since the accounts are remembered for each device.
    const auto logIn = [](Player& player, Value how) { return player.ask("login", how.set("uuid", player.device)); };
    Player player(play), thief(play, "device B");
    EXPECT_EQ(player.ask("get_thirdparty_id", Value::map({{"uuid", player.device}})), Value::list());
    const Value guest = player.logIn();
    // The guest's account has no Facebook id yet, so ann is tied to it and he keeps his user id.
    // With bob the account is already ann's, and he gets a new one.
    EXPECT_EQ(logIn(player, facebook("ann"))["user_id"], guest["user_id"]);
    const Value second = logIn(player, facebook("bob"));
    EXPECT_NE(second["user_id"], guest["user_id"]);
    EXPECT_EQ(second["facebook_id"], "bob");

    const Value history = player.ask("get_thirdparty_id", Value::map({{"uuid", player.device}}));
    // Two accounts, the latest first: bob is at the front, though ann came before him.
    ASSERT_EQ(history.size(), 2u);
    EXPECT_EQ(history[0], Value::map({{"user_type", 1}, {"google", 0}, {"apple", 0}, {"hms", 0}, {"fb", "bob"}}));
    EXPECT_EQ(logIn(player, facebook("ann"))["user_id"], guest["user_id"]);
    // A device that never had ann's account does not get it by naming her id.
    EXPECT_FALSE(logIn(thief, facebook("ann")).has("facebook_id"));
}

TEST_F(GameServerTest, OthersSeeThePictureThatAPlayerSees) {
    ASSERT_TRUE(server.command("on challenge"));
    Player player(play);
    const int64_t id = player.logIn()["user_id"].asInt();
    const auto inTheLeague = [&] { return player.ask("get_b_ranking")["focus"]["info"]["user_icon_id"]; };
    // Without a choice of his own the picture follows from the id: 250 would give 10. These end at
    // 119, so 133 cannot come about by chance.
    EXPECT_EQ(inTheLeague(), id % 120);
    player.ask("set_user_extra_info", Value::map({{"user_icon_id", 133}}));
    EXPECT_EQ(inTheLeague(), 133);
}

TEST_F(GameServerTest, MisbehavesAsItIsTold) {
    Player player(play);
    player.logIn();
    // The fault waits for its command: keepalive is answered once, and the tick after it twice.
    ASSERT_TRUE(server.command("repeat tick"));
    player.ask("keepalive");
    EXPECT_EQ(player.heard.size(), 1u);
    player.ask("tick");
    EXPECT_EQ(player.heard.size(), 2u);

    // The delay holds back the line and not just one answer: the keepalive is sent after the delay
    // is lifted, but waits behind the tick, so that answers keep their order.
    ASSERT_TRUE(server.command("delay 2"));
    player.ask("tick");
    ASSERT_TRUE(server.command("delay 0"));
    player.ask("keepalive");
    EXPECT_TRUE(player.heard.empty());
    play.wait(2);
    ASSERT_EQ(player.heard.size(), 2u);
    EXPECT_EQ(player.heard[0][0], "tick");

    // Here one answer alone is late, and the keepalive overtakes it.
    ASSERT_TRUE(server.command("late 3 tick"));
    player.ask("tick");
    EXPECT_TRUE(player.heard.empty());
    EXPECT_TRUE(player.ask("keepalive").has("time"));
    play.wait(3);
    EXPECT_EQ(player.heard.back()[0], "tick");

    ASSERT_TRUE(server.command("push force_facebook_logout"));
    play.wait(0.1);
    EXPECT_EQ(player.heard.back()[0], "force_facebook_logout");
    ASSERT_TRUE(server.command("kick"));
    EXPECT_TRUE(player.ask("keepalive").has("multi_device_login"));

    ASSERT_TRUE(server.command("relogin 8"));
    EXPECT_EQ(player.logIn(), Value::map({{"next_login_ts", 8}}));
    // A short ban ends by itself: once the clock has moved on by its 60 seconds, the same login
    // succeeds.
    ASSERT_TRUE(server.command("ban short 60"));
    EXPECT_EQ(player.logIn()["banned_type"], 2);
    play.wait(60);
    EXPECT_TRUE(player.logIn().has("user_id"));
    ASSERT_TRUE(server.command("ban frozen 60"));
    EXPECT_TRUE(player.logIn()["ban_black_status"].has("ban_login_ts"));

    // Unknown words, missing or surplus arguments and negative times must be refused, not half
    // obeyed.
    for (const char* text : {"", "dance", "cut", "cutbefore", "late", "delay -1", "delay 1 2", "day 2", "ban"})
        EXPECT_FALSE(server.command(text)) << text;
}

TEST(GameServerFiles, AKilledServerHasLostNothingAndKeepsNoCredential) {
    const TempFolder folder;
    GameServer killed({.folder = folder.path()});  // never gets to its end before the next one begins
    Play before(killed);
    Player player(before);
    player.logIn();
    player.ask("collect_rate_coins");

    // Opens the folder while the first server is still alive, so it finds just what was written by
    // the time the answers went out.
    GameServer next({.folder = folder.path()});
    Play after(next);
    Player same(after);
    same.credential = player.credential;
    EXPECT_EQ(same.logIn()["coins"], 120'000);
    // The answers are stored along with the coins: the old stamp brings the same reward from the
    // new server and no second booking.
    EXPECT_EQ(same.ask("collect_rate_coins", {}, player.stamp)["reward_coins"], 100'000);
    EXPECT_EQ(sumOf(same.account().ledger()), 120'000);

    // Looks through the raw bytes of each file in the folder, so a credential left in a journal or
    // a backup would be found too.
    for (const auto& file : std::filesystem::directory_iterator(folder.path()))
        EXPECT_EQ(readWhole(file.path()).value_or("").find(player.credential.text()), std::string::npos);
}

TEST(GameServerFiles, WhatCannotBeSavedIsRefused) {
    const TempFolder folder;
    GameServer server({.folder = folder.path()});
    Play play(server);
    Player player(play);
    player.logIn();

    // A full disk: no file may grow.
    const log::Capture lines;
    rlimit usual{};
    ::getrlimit(RLIMIT_FSIZE, &usual);
    // Lowers the soft limit alone. An ordinary process cannot raise its hard limit again, and the
    // disk has to have room later in this test.
    const rlimit full{0, usual.rlim_max};
    // By default this signal ends the process when a file would outgrow the limit. Ignored, it
    // leaves the write to fail with an error that the server can handle.
    const auto handler = std::signal(SIGXFSZ, SIG_IGN);
    ::setrlimit(RLIMIT_FSIZE, &full);
    // The limit holds for the whole process, so it is lifted before anything is checked or
    // printed.
    const Value refusal = player.ask("collect_rate_coins");
    ::setrlimit(RLIMIT_FSIZE, &usual);
    std::signal(SIGXFSZ, handler);

    EXPECT_EQ(refusal[1]["msg"], "not saved");
    // What was not saved must not stay in memory either. Once there is room, the same command
    // pays, and pays once.
    EXPECT_EQ(player.account().balance(), 20'000);
    EXPECT_EQ(player.ask("collect_rate_coins")["coins"], 120'000);
}

/// However one of the two files is spoilt, the player comes back to what he had last.
TEST(GameServerFiles, ASpoiltFileCostsThePlayerNothing) {
    const auto isGone = [](const std::string& file) { std::filesystem::remove(file); };
    const auto isNoDatabase = [](const std::string& file) { writeWhole(file, std::string(5000, 'x')); };
    // Changes the lowest bit of the letter before the last place where the text stands, which is
    // why the text lacks its own first letter: c, 0x63, becomes b, 0x62. The file keeps its length
    // and still looks like a database.
    const auto hasOneWrongLetter = [](const char* behind) {
        return [behind](const std::string& file) {
            std::string bytes = readWhole(file).value_or("");
            const size_t at = bytes.rfind(behind);
            ASSERT_NE(at, bytes.npos) << file;
            bytes[at - 1] ^= 1;
            writeWhole(file, bytes);
        };
    };
    // Each way of spoiling is tried on each of the two files in a folder of its own, eight rounds
    // in all. The other file is left whole.
    const std::function<void(const std::string&)> spoils[] = {isGone, isNoDatabase,
                                                              hasOneWrongLetter("ollect_rate_coins"),  // in an account
                                                              hasOneWrongLetter("00002")};             // in its name
    const log::Capture lines;
    for (const auto& spoil : spoils)
        for (const char* file : {"accounts.db", "accounts.db.bak"}) {
            const TempFolder folder;
            std::string device = "device";
            {
                // The block ends the server before its file is touched, so nothing is written over
                // the damage afterwards.
                GameServer server({.folder = folder.path()});
                Play play(server);
                Player player(play, device);
                player.logIn();
                player.ask("collect_rate_coins");
            }
            spoil(folder / file);
            // The second start shows that the first has left a store that can be read again, and
            // has not just helped itself once.
            for (int start = 1; start <= 2; ++start) {
                GameServer server({.folder = folder.path()});
                EXPECT_FALSE(server.accounts().wereLost());
                Play play(server);
                EXPECT_EQ(Player(play, device).logIn()["coins"], 120'000) << file << ", start " << start;
            }
        }
}

TEST(GameServerFiles, AreTheirOwnersAlone) {
    const TempFolder folder;
    const std::string file = folder / "accounts.db";
    // The file is there beforehand and readable by others, so the server has to narrow the rights
    // of an old file as well as of those it creates.
    writeWhole(file, "", 0644);
    GameServer server({.folder = folder.path()});
    Play play(server);
    Player(play).logIn();
    for (const auto& entry : std::filesystem::directory_iterator(folder.path()))
        EXPECT_EQ(entry.status().permissions(), std::filesystem::perms(0600)) << entry.path();
    // SQLite removes its write-ahead log when the last connection closes. Finding it while the
    // server lives proves that the loop above has looked at its rights too.
    EXPECT_TRUE(std::filesystem::exists(file + "-wal"));
}

TEST(GameServerFiles, NothingIsStoredThatCannotBeReadAgain) {
    const TempFolder folder;
    // The number 1 within 508 lists. It arrives in a request, but an account puts levels of its
    // own around what it stores, and the result must still be readable.
    Value nested = 1;
    for (int i = 0; i < 508; ++i) nested = Value::list({nested});
    const int item = offerItem(20053, 4.99);
    const Value receipt = Value::map({{"practice", 1}, {"order", "order 1"}, {"product", "games.ravo.client.499"}});
    for (int start = 1; start <= 2; ++start) {
        GameServer server({.folder = folder.path()});
        server.commands().add("keep", [](Request& request) {
            request.player().set("kept", request.data["anything"]);
            return Value::map();
        });
        Play play(server);
        Player player(play);
        EXPECT_EQ(player.logIn()["coins"], start == 1 ? 20'000 : 120'000);
        // The second start needs nothing but its login: 120'000 coins show that the whole account
        // could be read, with all that the first start put into it.
        if (start == 2) continue;
        player.ask("collect_rate_coins");
        player.ask("keep", Value::map({{"anything", nested}}));
        const Value reply = player.ask(
            "new_pay", Value::map({{"data", json::write(receipt)}, {"item_id", item}, {"anything", nested}}));
        EXPECT_EQ(reply["status"], 0);
        // The record of a purchase leaves out fields that the client added to its request.
        EXPECT_EQ(json::write(player.account().stored()["fields"]["purchases"]).find("anything"), std::string::npos);
    }
}

TEST(GameServerFiles, ABrokenStoreIsNoticedAndAFolderHasOneOwner) {
    const TempFolder folder;
    const log::Capture lines;
    writeWhole(folder / "accounts.db", std::string(5000, 'x'));
    // There is no backup to fall back on, so the loss is reported, once: the second opening finds
    // the new store that the first has made.
    EXPECT_TRUE(Accounts(folder.path()).wereLost());
    EXPECT_FALSE(Accounts(folder.path()).wereLost());

    // Held in an optional, so that the test can give it up midway. Even the same process cannot
    // lock the folder twice, and a path to a file is no folder.
    std::optional<FolderLock> first(folder.path());
    EXPECT_THROW(FolderLock{folder.path()}, std::runtime_error);
    first.reset();
    EXPECT_NO_THROW(FolderLock{folder.path()});
    EXPECT_THROW(FolderLock{folder / "accounts.db"}, std::runtime_error);
}

TEST(Account, ALongLedgerIsKeptShortAndStillAddsUp) {
    Account account(1);
    Random random;
    int64_t balance = 0;
    for (int i = 0; i < 5000; ++i) {
        const int64_t amount = random.whole(-1000, 1200);
        // A withdrawal that the purse cannot cover is not booked, so the sum kept here follows
        // just the amounts that were accepted.
        if (account.book(Money::Coins, amount, "spin", i)) balance += amount;
    }
    EXPECT_EQ(account.balance(), balance);
    EXPECT_EQ(sumOf(account.ledger()), balance);
    // Up to 5000 bookings have to fit into 400 entries without changing their sum.
    EXPECT_LE(account.ledger().size(), 400u);
    // Beyond 2 to the 53rd a double, which many JSON readers use for numbers, no longer holds
    // every whole number.
    EXPECT_FALSE(account.book(Money::Coins, int64_t{1} << 53, "spin", 1));

    const Value stored = json::parse(json::write(account.stored()));
    EXPECT_EQ(Account::read(1, stored)->balance(), balance);
    Value forged = stored;
    // The entry adds 5 but claims a balance that is 6 higher: after 1000 it would say 1006 instead
    // of 1005. An account whose ledger does not add up is not read at all.
    forged.edit("coins").push(Value::list({"gift", 5, balance + 6, 0}));
    EXPECT_FALSE(Account::read(1, forged));
}

/// Whatever comes in, in whatever order: no crash, no false balance, and the next player is served.
TEST_F(GameServerTest, SurvivesTenThousandHostileMessages) {
    const log::Capture log;
    log::setLevel(log::Level::Off);
    // A fixed seed, so a failure comes again on the next run.
    Random random(7);
    Player victim(play, "victim");
    victim.logIn();
    const int64_t coins = victim.account().balance();

    const std::vector<std::string> commands{"pre_login",
                                            "login",
                                            "reconnect",
                                            "get_thirdparty_id",
                                            "keepalive",
                                            "tick",
                                            "enter_lobby",
                                            "collect_rate_coins",
                                            "update_policy_info",
                                            "enter_theme",
                                            "batch_spin",
                                            "collect_coins",
                                            "collect_bonus_game_coins",
                                            "error",
                                            "",
                                            std::string(5000, 'x')};
    const std::vector<std::string> fields{
        "uuid",          "credential", "user_id", "policy_status", "thirdparty_plat", "thirdparty_other_info",
        "today_date_ts", "csid",       "from",    "coins",         "theme_id",        "bet",
        "type"};
    const auto pick = [&](const auto& list) { return list[random.whole(0, list.size() - 1)]; };
    // At depth 0 the draw ends at 5, which leaves out lists and maps, so the nesting ends. The
    // plain values include numbers far beyond 64 bits, text that is not UTF-8 and the victim's
    // real id.
    const std::function<Value(int)> anything = [&](int depth) -> Value {
        switch (random.whole(0, depth > 0 ? 7 : 5)) {
            case 0:
                return {};
            case 1:
                return random.whole(0, 1) == 1;
            case 2:
                return random.whole(-3, 3);
            case 3:
                return (random.real() - 0.5) * 1e300;
            case 4:
                return victim.account().id();
            case 5:
                return pick(std::vector<std::string>{"", "hostile 1", "fb", "google", "\xff\xfe", "1e99", "102", "100",
                                                     "' OR 1=1"});
            case 6: {
                Value list = Value::list();
                for (int64_t i = random.whole(0, 4); i > 0; --i) list.push(anything(depth - 1));
                return list;
            }
            default: {
                Value map = Value::map();
                for (int64_t i = random.whole(0, 4); i > 0; --i) map.set(pick(fields), anything(depth - 1));
                return map;
            }
        }
    };
    // Twenty devices and 51 stamps for ten thousand messages: accounts and stamps meet again and
    // again, so repeated and resent requests are tried as well.
    const auto request = [&] {
        Value data = anything(2);
        if (data.isMap()) data.set("uuid", "hostile " + std::to_string(random.whole(1, 20)));
        const Value meta = Value::map({{"_timestamp", random.whole(0, 50)}, {"resend", random.whole(0, 1)}});
        return Value::list({pick(commands), data, meta});
    };
    for (int i = 0; i < 10'000; ++i) {
        const auto session = static_cast<SessionId>(random.whole(1001, 1020));
        // About one message in 51 is not shaped like a request, and about as many are cut in half,
        // which breaks their JSON.
        std::string text = json::write(random.whole(0, 50) ? request() : anything(3));
        if (random.whole(0, 50) == 0) text.resize(text.size() / 2);
        // Lines open and close at random, so messages also come on lines that were never opened,
        // or are closed already.
        if (random.whole(0, 10) == 0) server.opened(session);
        if (random.whole(0, 100) == 0) server.closed(session);
        server.receive(session, std::move(text));
    }
    EXPECT_GT(server.accounts().all().size(), 5u);
    for (const Account* account : server.accounts().all()) {
        EXPECT_EQ(sumOf(account->ledger()), account->balance());
        // However often an account asked for it, the reward may have been booked once at most:
        // 20'000 from the first login, or 120'000 with it.
        int64_t given = 0;  // without a game
        for (const Value& entry : account->ledger().items())
            if (entry[0] == "login" || entry[0] == "collect_rate_coins") given += entry[1].asInt();
        EXPECT_TRUE(given == 20'000 || given == 120'000) << given;
    }
    // The others knew the victim's id but not his device name, and neither his purse in memory nor
    // his next login has changed.
    EXPECT_EQ(victim.account().balance(), coins);
    EXPECT_EQ(Player(play, "victim").logIn()["coins"], coins);
    EXPECT_TRUE(log.lines(log::Level::Error).empty());
}
