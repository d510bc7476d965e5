// A player who stays in the game sees what one sees who has just logged in: after each midnight, when an activity
// begins or ends, after purchases.

#include "rig/Journey.h"
#include "server/GameServer.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "tests/client/LiveGame.h"

#include <functional>
#include <map>
#include <set>

namespace ravo {

namespace {

constexpr int64_t kDaySeconds = 86400;
constexpr int kRotationDays = server::Calendar::kRotationDays;

struct SameAfterLoginTest : LiveGame, testing::WithParamInterface<int> {
    SameAfterLoginTest() {
        order("on all");
        logIn({"level 30"});
    }

    void goToDay(int64_t day) {
        const int64_t today = gameServer().today() / kDaySeconds % kRotationDays;
        order("clock " + std::to_string((day - today + kRotationDays) % kRotationDays * kDaySeconds));
        settle();
    }
    /// Nobody counts as having been away, and he has seen what comes only once.
    void settle() {
        order("set comeback {}");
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
    void spin() {
        step("close popups");
        order("slot lose");
        tap("btn_spin");
        play(6);
    }
    void hearServer() {
        step("server clock 0");
        play(1);
    }
};

}

// ---- Midnight ----

struct MidnightTest : SameAfterLoginTest {
    static constexpr int kDays = 7;
    void passNights(const std::function<void()>& beforeLook = {}) {
        for (int night = 0; night < kDays; ++night) {
            SCOPED_TRACE("the night after day " + std::to_string(gameServer().today() / kDaySeconds % kRotationDays));
            const double left = static_cast<double>(gameServer().today() + kDaySeconds) - gameServer().now();
            order("clock " + std::to_string(std::ceil(left)));
            play(2);
            if (beforeLook) beforeLook();
            step("expect login-same");
            order("set comeback {}");
        }
    }
};
TEST_P(MidnightTest, InTheLobby) {
    goToDay(GetParam() * kDays);
    passNights();
}
TEST_P(MidnightTest, InASlot) {
    goToDay(GetParam() * kDays);
    order("activity off game_master_day");  // the list of slots, which marks them, comes with the lobby
    order("activity off repeat_win_plus");  // it opens when a slot is entered
    enterSlot(101 + GetParam() % 2);
    passNights([this] { spin(); });  // some offers after big wins open with the next spin
}
INSTANTIATE_TEST_SUITE_P(Week, MidnightTest, testing::Range(0, kRotationDays / MidnightTest::kDays));

// ---- Activities ----

struct ActivityChangeTest : SameAfterLoginTest {
    static constexpr int kParts = 6, kBatchesOfAPart = 4, kBatches = kParts * kBatchesOfAPart;
    /// Skins of one activity are in different batches.
    std::vector<std::string> batch(int number) {
        std::vector<std::string> names;
        int place = 0;
        for (const auto& [first, activity] : gameServer().commands().activities()) {
            for (int skin = 0; const std::string& name : activity.skins)
                if ((place + 7 * skin++) % kBatches == number && !kNotSeen.contains(name)) names.push_back(name);
            ++place;
        }
        return names;
    }
    void changeActivities() {
        for (int i = 0; i < kBatchesOfAPart; ++i) {
            const std::vector<std::string> names = batch(kBatchesOfAPart * GetParam() + i);
            SCOPED_TRACE(testing::PrintToString(names));
            for (const char* change : {"on", "off"}) {
                SCOPED_TRACE(change);
                for (const std::string& name : names)
                    order(fmt::format("activity {} {}", change, name) + (change[1] == 'n' ? " tid=102" : ""));
                hearServer();
                step("expect login-same");
            }
        }
    }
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
    kNotSeen.insert({"game_master_day",    // the list of slots comes with the lobby
                     "repeat_win_plus"});  // it opens when a slot is entered
    enterSlot(102);
    changeActivities();
}
INSTANTIATE_TEST_SUITE_P(Part, ActivityChangeTest, testing::Range(0, ActivityChangeTest::kParts));

// ---- Purchases ----

struct PurchasedTest : SameAfterLoginTest {
    using Items = std::map<std::string, int64_t>;  // by the path of the block that offers it
    static void findItems(const Value& value, const std::string& path, Items& items) {
        if (value.has("item_id") && value.has("price")) items[path] = value["item_id"].asInt();
        for (const auto& [key, field] : value.fields()) findItems(field, path + "." + std::string(key), items);
        if (!value.isList()) return;
        for (const Value& item : value.items()) findItems(item, path, items);
    }
};
TEST_P(PurchasedTest, Each) {
    order("activity off lup_speed_race");  // its rivals run on
    goToDay(GetParam());
    Items items, always;
    findItems(StoreControl::getInstance().getStoreInfo(), "", items);
    if (GetParam() > 0) {
        order("off calendar");
        logIn();
        findItems(StoreControl::getInstance().getStoreInfo(), "", always);
        order("on calendar");
        logIn();
        for (const auto& [path, item] : always) items.erase(path);
    }
    for (const auto& [path, item] : items) {
        for (int times = 1; times <= 2; ++times) {
            SCOPED_TRACE(fmt::format("{} {}, time {}", path, item, times));
            step("buy " + std::to_string(item));
            step("tap btn_pay");
            play(2);
            step("expect login-same");
        }
    }
}
INSTANTIATE_TEST_SUITE_P(Day, PurchasedTest, testing::Range(0, kRotationDays, 4));

}
