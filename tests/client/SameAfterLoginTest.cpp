// A player who stays in the game sees what one sees who has just logged in: after each midnight, when an activity
// begins or ends, after purchases.

#include "engine/scene/Button.h"
#include "rig/Journey.h"
#include "server/GameServer.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/Login/Credential.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/Promotion/PromotionControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/CBO/ActivityComponent_CBO.h"
#include "src/Systems/EventAndOffer/EventHall.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

#include <functional>
#include <map>
#include <set>

namespace ravo {

namespace {

// Puts a logged-in client through changes that it must notice by itself, then compares it with a
// new login through the step "expect login-same". The shared fixture supplies the moves: order()
// changes the server's side, step() and tap() act on the client, and play() lets time pass between
// the two. settle() comes before the change under test, so that popups shown once and the comeback
// state don't show up as differences. The parameterised suites divide the rotation's days, the
// activities and the levels among their runs.
constexpr int64_t kDaySeconds = 86400;
constexpr int kRotationDays = server::Calendar::kRotationDays;

struct SameAfterLoginTest : LiveGame {
    SameAfterLoginTest() {
        order("on all");
        logIn({"level 30"});
    }

    void goToDay(int64_t day) {
        // The difference is taken forwards around the rotation. From day 5 to day 3 it is
        // kRotationDays - 2 days, and to the day it already is, 0. Adding kRotationDays before the
        // remainder keeps the number from going negative.
        const int64_t today = gameServer().today() / kDaySeconds % kRotationDays;
        order("clock " + std::to_string((day - today + kRotationDays) % kRotationDays * kDaySeconds));
        settle();
    }
    /// Nobody counts as having been away, and he has seen what comes only once.
    void settle() {
        order("set comeback {}");
        // The second round logs in with the popups and the store of the first already seen, so
        // what appears only after those is out of the way too.
        for (int i = 0; i < 2; ++i) {
            logIn();
            step("close popups");
            step("popup store");
            step("close popups");
        }
    }
    void enterSlot(int id) {
        LobbyThemeControl::getInstance().enterTheme(id, "lobby");
        for (const char* line : {"wait node btn_spin", "wait 4", "close popups"}) step(line);
    }
    void spin(const std::string& result = "lose") {
        // An open popup could cover the spin button, and the result has to be ordered before the
        // tap that asks for it.
        step("close popups");
        order("slot " + result);
        tap("btn_spin");
        play(6);
    }
    void goToLobby() {
        for (const char* line : {"wait 5", "close popups", "tap btn_lobby", "wait scene LobbyScene", "close popups"})
            step(line);
    }
    void toMidnight() {
        // today() is the start of the day in seconds, while now() can have a fraction. Rounding up
        // puts the clock at midnight or just past it, not before: with 10.3 seconds left it moves
        // by 11.
        const double left = static_cast<double>(gameServer().today() + kDaySeconds) - gameServer().now();
        order("clock " + std::to_string(std::ceil(left)));
        play(2);
    }
    /// The line is down at midnight, and he plays on afterwards.
    void loseLineAtMidnight() {
        constexpr double kUntilKeepAlive = 15;
        // The number of logins must be the same afterwards. A client that simply logged in again
        // when the line came back would match a new login without having caught up by itself.
        const size_t logins = sent("login").size();
        step("offline");
        toMidnight();
        step("online");
        // The line is back before this wait, which leaves time for a keep-alive to bring the news
        // of the new day.
        play(kUntilKeepAlive);
        EXPECT_EQ(sent("login").size(), logins);
    }
    void hearServer() {
        // Moving the clock by nothing changes no time. The tests use it after an order, so that
        // the client hears of the change now and not with some later keep-alive.
        step("server clock 0");
        play(1);
    }
};

}

// ---- Midnight ----

struct MidnightTest : SameAfterLoginTest, testing::WithParamInterface<int> {
    static constexpr int kDays = 7;
    // beforeLook runs after midnight and before the comparison. InASlot uses it to spin,
    // InTheLobby leaves it out.
    void passNights(const std::function<void()>& beforeLook = {}) {
        for (int night = 0; night < kDays; ++night) {
            SCOPED_TRACE("the night after day " + std::to_string(gameServer().today() / kDaySeconds % kRotationDays));
            // Whether beforeLook is given decides which nights lose the line: the even ones in the
            // lobby, the odd ones in a slot. Between the two tests each night is passed both with
            // and without a connection.
            night % 2 == (beforeLook ? 1 : 0) ? loseLineAtMidnight() : toMidnight();
            if (beforeLook) beforeLook();
            step("expect login-same");
            // Nights have gone by, so the comeback record is emptied again before the next one.
            // Otherwise he could count as having been away.
            order("set comeback {}");
        }
    }
};
TEST_P(MidnightTest, InTheLobby) {
    // The parameter is a week: 0 passes the nights after days 0 to 6, 1 those after days 7 to 13.
    goToDay(GetParam() * kDays);
    passNights();
}
TEST_P(MidnightTest, InASlot) {
    goToDay(GetParam() * kDays);
    order("activity off game_master_day");  // the list of slots, which marks them, comes with the lobby
    order("activity off repeat_win_plus");  // it opens when a slot is entered
    // The weeks take turns with the slots 101, 102 and 103; week 3 is back at 101.
    enterSlot(101 + GetParam() % 3);
    passNights([this] { spin(); });  // some offers after big wins open with the next spin
}
INSTANTIATE_TEST_SUITE_P(Week, MidnightTest, testing::Range(0, kRotationDays / MidnightTest::kDays));

TEST_F(SameAfterLoginTest, EachMidnightOffersTheDealOnce) {
    int ended = 0;  // an offer goes on when it is closed, and at once when there is none
    // True when a deal was opened. Without one the callback runs inside the call, so ended has
    // already grown at the return. With one it waits until "close popups", which is why the count
    // lives outside the lambda.
    const auto offers = [&ended] {
        const int before = ended;
        PromotionControl::getInstance().showAutoDisplayDealDialog([&ended] { ++ended; });
        return ended == before;
    };
    settle();
    for (int day = 0; day < 2; ++day) {
        EXPECT_TRUE(offers());
        step("close popups");
        EXPECT_FALSE(offers());
        toMidnight();
    }
}

// ---- Activities ----

struct ActivityChangeTest : SameAfterLoginTest, testing::WithParamInterface<int> {
    // 6 parts of 4 batches make 24. Part 1 takes the batches 4 to 7.
    static constexpr int kParts = 6, kBatchesOfAPart = 4, kBatches = kParts * kBatchesOfAPart;
    /// Skins of one activity are in different batches.
    std::vector<std::string> batch(int number) {
        std::vector<std::string> names;
        int place = 0;
        for (const auto& [first, activity] : gameServer().commands().activities()) {
            // The batch is (place + 7 * skin) % 24. The activity at place 20 has its first three
            // skins in 20, 3 and 10, and since 7 and 24 share no factor, a batch repeats only
            // after 24 skins. The skin is counted before the name is looked up in kNotSeen, so
            // leaving one out doesn't move the others.
            for (int skin = 0; const std::string& name : activity.skins)
                if ((place + 7 * skin++) % kBatches == number && !kNotSeen.contains(name)) names.push_back(name);
            ++place;
        }
        return names;
    }
    // Switches a whole batch on and compares, then switches it off and compares. The trace names
    // the batch and the direction, as a difference may come from any skin in it.
    void changeActivities() {
        for (int i = 0; i < kBatchesOfAPart; ++i) {
            const std::vector<std::string> names = batch(kBatchesOfAPart * GetParam() + i);
            SCOPED_TRACE(testing::PrintToString(names));
            for (const char* change : {"on", "off"}) {
                SCOPED_TRACE(change);
                // The second letter tells "on" from "off", and only "on" gets a tid. 102 is also
                // the slot that InASlot enters.
                for (const std::string& name : names)
                    order(fmt::format("activity {} {}", change, name) + (change[1] == 'n' ? " tid=102" : ""));
                hearServer();
                step("expect login-same");
            }
        }
    }
    // Not static, although it is named like a constant: InASlot adds to its own copy, and the
    // lobby test keeps the short list.
    std::set<std::string> kNotSeen = {
        "lounge_publicity"};  // its prize comes only with a login; the calendar leaves it out
};
TEST_P(ActivityChangeTest, InTheLobby) {
    order("off calendar");
    settle();
    changeActivities();
}
TEST_P(ActivityChangeTest, InASlot) {
    order("off calendar");
    settle();
    // Has to come before changeActivities(), whose batches are filtered by this set.
    kNotSeen.insert({"game_master_day",    // the list of slots comes with the lobby
                     "repeat_win_plus"});  // it opens when a slot is entered
    // Left out of the batches, it gets its own check here: it is on when the slot is entered and
    // ends while he is inside.
    order("activity on repeat_win_plus");
    enterSlot(102);
    order("activity off repeat_win_plus");
    hearServer();
    step("expect login-same");
    changeActivities();
}
INSTANTIATE_TEST_SUITE_P(Part, ActivityChangeTest, testing::Range(0, ActivityChangeTest::kParts));

TEST_F(SameAfterLoginTest, WhatAPurchaseAndABigWinHaveSetOff) {
    order("off calendar");
    for (const char* name : {"boosted_wins", "jackpot_again", "jackpot_again_wheel", "rocket_up", "balloon_challenge"})
        order(fmt::format("activity on {}", name));
    order(R"(set balloon_challenge {"spins": 73})");
    settle();
    enterSlot(101);
    for (const char* line : {"buy 99990004", "wait node btn_pay", "tap btn_pay", "wait 2", "close popups"}) step(line);
    // Some offers after a big win open only with the next spin, so a losing one follows before he
    // leaves the slot.
    spin("big");
    spin("lose");
    goToLobby();
    step("expect login-same");
}

TEST_F(SameAfterLoginTest, HisPlaceInASlotsRanking) {
    order("off calendar");
    order("activity on theme_limit_rank tid=101");
    settle();
    enterSlot(101);
    for (int i = 0; i < 6; ++i) spin();
    // Without this the comparison would also pass if neither side showed a place.
    EXPECT_TRUE(shown("theme_limit_rank.place"));
    step("expect login-same");
}

/// Between two heartbeats, too.
TEST_F(SameAfterLoginTest, AnActivityThatEndsLeavesTheScreenAtOnce) {
    order("off calendar");
    settle();
    // Lengths three seconds apart let the end fall at different moments between two heartbeats.
    // The card has 1.5 seconds to go, which leaves no room to wait for the server to tell.
    for (const int seconds : {21, 24, 27, 30}) {
        order(fmt::format("activity on store_coupon for {}", seconds));
        hearServer();
        EXPECT_TRUE(shown("card_store_coupon"));
        play(seconds + 1.5);
        EXPECT_FALSE(shown("card_store_coupon")) << seconds;
    }
}

TEST_F(SameAfterLoginTest, NewsThatWereLostWithAKeepAliveComeWithTheNext) {
    order("off calendar");
    settle();
    for (const char* fault : {"cut after", "nonsense", "late 3"}) {
        SCOPED_TRACE(fault);
        for (const char* change : {"on", "off"}) {
            order(fmt::format("activity {} store_coupon", change));
            // Ordered after the change and without hearServer(), so the keep-alive that is spoilt
            // is the one that would have brought the news. The 30 seconds have to cover that one
            // and a good one after it.
            order(fmt::format("{} keepalive", fault));
            play(30);
            EXPECT_EQ(shown("card_store_coupon") != nullptr, change == std::string("on"));
        }
    }
    // The loop looked at a single card. This last round compares the whole screen after such a
    // loss.
    order("activity on store_coupon");
    order("cut after keepalive");
    play(30);
    step("expect login-same");
}

/// The game goes on with an account that is bound elsewhere, and isn't started anew for it.
TEST_F(SameAfterLoginTest, NothingIsLeftOfAnotherPlayer) {
    // Read before the first "account new", as the way back to the first player.
    const std::string credential = loadCredentialFromCache();
    const int64_t player = User::getInstance().user_id;
    // Both rounds start from a new account, on different days. Level, purchase and big win give
    // the other player things that could stay behind on the screen.
    for (const int day : {3, 12}) {
        step("account new");
        EXPECT_NE(User::getInstance().user_id, player);
        order("level 60");
        goToDay(day);
        for (const char* line : {"buy 15", "wait node btn_pay", "tap btn_pay", "wait 2", "close popups"}) step(line);
        enterSlot(101);
        spin("big");
        spin("lose");
        order("level 30");
        // reLogin() goes by the cached credential, so the first player's must be in place before
        // the call.
        saveCredentialToCache(credential);
        LoginControl::getInstance().reLogin();
        for (const char* line : {"wait scene LobbyScene", "wait 2", "close popups"}) step(line);
        EXPECT_EQ(User::getInstance().user_id, player);
        step("expect login-same");
    }
}

// ---- Purchases ----

struct PurchasedTest : SameAfterLoginTest, testing::WithParamInterface<int> {
    using Items = std::map<std::string, int64_t>;  // by the path of the block that offers it
    // Walks the store's data and takes a block with both item_id and price for an offer. Keys are
    // joined with dots, so an offer at a, b gets the path ".a.b". The elements of a list share the
    // path of the list, and the last offer among them is the one that remains.
    static void findItems(const Value& value, const std::string& path, Items& items) {
        if (value.has("item_id") && value.has("price")) items[path] = value["item_id"].asInt();
        for (const auto& [key, field] : value.fields()) findItems(field, path + "." + std::string(key), items);
        if (!value.isList()) return;
        for (const Value& item : value.items()) findItems(item, path, items);
    }
};
TEST_P(PurchasedTest, Each) {
    goToDay(GetParam());
    Items items, always;
    findItems(StoreControl::getInstance().getStoreInfo(), "", items);
    // Day 0 buys whatever the store has. The other days drop the paths that are also there without
    // the calendar, so the standing offers aren't bought again on each of them. The logins fetch
    // the store's data after each switch, and the second brings the day's offers back.
    if (GetParam() > 0) {
        order("off calendar");
        logIn();
        findItems(StoreControl::getInstance().getStoreInfo(), "", always);
        order("on calendar");
        logIn();
        for (const auto& [path, item] : always) items.erase(path);
    }
    for (const auto& [path, item] : items) {
        // The second purchase meets the state that the first has left.
        for (int times = 1; times <= 2; ++times) {
            SCOPED_TRACE(fmt::format("{} {}, time {}", path, item, times));
            step("buy " + std::to_string(item));
            step("tap btn_pay");
            play(2);
            // The login shows what a full star bar pays, and who closes that takes it.
            step("close popups");
            activity<ActivityComponent_CBO>().stars.isAtwCboCollectFull(false, {});
            step("expect login-same");
        }
    }
}
INSTANTIATE_TEST_SUITE_P(Day, PurchasedTest, testing::Range(0, kRotationDays, 4));

/// All offers follow his VIP tier and his bets: the next keep-alive, which tells of them, does not wait for its turn.
struct OfferedNowTest : SameAfterLoginTest {
    // One amount of coins stands for the offers that follow tier and bets. The popup stays open,
    // so a test that wants to spin has to close it.
    std::string offered() {
        step("popup novice_fund_popup");
        return textOf("btn_buy.brings.icons.coin.count_label");
    }
    // Returns just after a keep-alive went out. The next regular one is then as far off as it can
    // be, and news that comes within seconds can't be owed to it.
    void waitForKeepAlive() {
        const size_t before = sent("keepalive").size();
        while (sent("keepalive").size() == before) play(0.1);
    }
};
TEST_F(OfferedNowTest, ANewTierShowsAtOnce) {
    settle();
    const std::string before = offered();
    waitForKeepAlive();
    order("vip points 1500");
    step("player vip 3");
    const std::string now = offered();
    EXPECT_NE(now, before);
    // New logins must show the same amount, or what he saw at once was not yet the final offer.
    settle();
    EXPECT_EQ(offered(), now);
}
TEST_F(OfferedNowTest, SoDoesALevelThatRaisesHisBets) {
    order("level 39");
    logIn();
    enterSlot(101);
    const std::string before = offered();
    step("close popups");
    order("slot levelup lose");
    // Placed after the other preparations and directly before the tap, so that little of the
    // interval has passed when the level is reached.
    waitForKeepAlive();
    tap("btn_spin");
    play(5);
    const std::string now = offered();
    EXPECT_NE(now, before);
    settle();
    EXPECT_EQ(offered(), now);
}

// ---- Collects, and a new level ----

struct CollectedTest : SameAfterLoginTest, testing::WithParamInterface<int> {
    // Twelve wins and a new level give the day's activities something to collect.
    void spinOften() {
        constexpr int kSpins = 12;
        enterSlot(102);
        for (int i = 0; i < kSpins; ++i) spin("win");
        order("slot levelup");
        spin("lose");
        step("close popups");
    }
    /// Taps what the player can collect on that page of the hall. False when nothing is due.
    bool collect(const std::string& activity) {
        step("popup event_and_offer");
        auto* hall = dynamic_cast<EventHall*>(popups().getDialog("event_and_offer"));
        if (!hall) return false;
        // The page gets a second to appear before its button is looked for.
        hall->select(activityCenter().getActivityID(activity));
        play(1);
        const auto* button = dynamic_cast<const Button*>(shown("plContent.btn_collect"));
        // When the hall did not go to the wanted page, the button found belongs to another
        // activity, so the selection is checked along with it.
        const bool isDue = hall->selected() == activityCenter().getActivityID(activity) && button && button->enabled();
        if (isDue) tap("plContent.btn_collect");
        play(2);
        step("close popups");
        return isDue;
    }
};
TEST_P(CollectedTest, Each) {
    goToDay(GetParam());
    spinOften();
    step("expect login-same");
    goToLobby();
    step("expect login-same");
    for (const ActivityCenterOrder& each : activityCenter().getActivityCenterOrderData()) {
        SCOPED_TRACE(each.activity_name);
        // Where nothing was due nothing has changed since the last comparison.
        if (!collect(each.activity_name)) continue;
        step("expect login-same");
    }
}
// Days 1, 5, 9 and so on, while PurchasedTest takes 0, 4, 8.
INSTANTIATE_TEST_SUITE_P(Day, CollectedTest, testing::Range(1, kRotationDays, 4));

/// The last spin's experience reaches him here when its reply was lost.
struct LevelTest : SameAfterLoginTest, testing::WithParamInterface<std::pair<int, int>> {};
TEST_P(LevelTest, ReachedInTheLobby) {
    const auto [first, last] = GetParam();
    // Settles one level below the first. For the pair (2, 4) he starts at 1 and then reaches 2, 3
    // and 4 without settling in between, so what one level leaves open is still there at the next.
    order("level " + std::to_string(first - 1));
    settle();
    for (int level = first; level <= last; ++level) {
        SCOPED_TRACE("level " + std::to_string(level));
        order("level " + std::to_string(level));
        order("nonsense jackpot_data");
        play(65);  // until it was asked for, and the balances were compared
        // Makes sure that the client has learned of the level by itself before it is compared.
        EXPECT_EQ(User::getInstance().getLevel(), level);
        step("expect login-same");
    }
}
INSTANTIATE_TEST_SUITE_P(Levels, LevelTest,
                         testing::Values(std::pair(2, 4), std::pair(5, 7), std::pair(8, 10), std::pair(12, 12),
                                         std::pair(15, 15), std::pair(25, 25)));

}
