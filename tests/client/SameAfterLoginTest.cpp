// A player who stays in the game sees what one sees who has just logged in.

#include "rig/Journey.h"
#include "server/GameServer.h"
#include "src/Common/GameScene.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

constexpr int64_t kLoginDay = 86400;

struct SameAfterLoginTest : LiveGame, testing::WithParamInterface<int> {
    SameAfterLoginTest() { order("on all"); }

    /// He has seen what comes only once.
    void settle() {
        for (int i = 0; i < 2; ++i) {
            logIn();
            step("close popups");
            step("popup store");
            step("close popups");
        }
    }
    void goToDay(int64_t day) {
        order("clock " + std::to_string((day + 28 - gameServer().today() / kLoginDay % 28) % 28 * kLoginDay));
        order("set comeback {}");
    }
    void enterSlot(int id) {
        LobbyThemeControl::getInstance().enterTheme(id, "lobby");
        step("wait node btn_spin");
        step("wait 4");
        step("close popups");
    }
    void keepAlive() {
        step("server clock 0");
        play(1);
        step("close popups");
    }
};

struct MidnightTest : SameAfterLoginTest {
    void passMidnight() {
        logIn({"level 30"});
        goToDay(GetParam());
        settle();
    }
    void toMidnight() {
        const double left = static_cast<double>(gameServer().today() + kLoginDay) - gameServer().now();
        order("clock " + std::to_string(std::ceil(left)));
        play(12);
    }
};

TEST_P(MidnightTest, InTheLobby) {
    passMidnight();
    toMidnight();
    step("expect login-same");
}
TEST_P(MidnightTest, InASlot) {
    passMidnight();
    enterSlot(101 + GetParam() % 3);
    toMidnight();
    step("expect login-same");
}
INSTANTIATE_TEST_SUITE_P(Days, MidnightTest, testing::Range(0, 28));

struct ActivitiesBeginTest : SameAfterLoginTest {};
constexpr int kBatches = 24;
TEST_P(ActivitiesBeginTest, AndEnd) {
    const bool slot = GetParam() >= kBatches;
    const int batch = GetParam() % kBatches;
    order("off calendar");
    logIn({"level 30"});
    settle();
    std::vector<std::string> names;
    int number = 0;
    for (const auto& [first, activity] : gameServer().commands().activities()) {
        for (size_t i = 0; i < activity.skins.size(); ++i)
            if (static_cast<int>((number + 7 * i) % kBatches) == batch) names.push_back(activity.skins[i]);
        ++number;
    }
    if (slot) enterSlot(102);
    for (const auto& name : names) order("activity on " + name + " tid=102");
    keepAlive();
    { SCOPED_TRACE("begin"); step("expect login-same"); }
    for (const auto& name : names) order("activity off " + name);
    keepAlive();
    { SCOPED_TRACE("end"); step("expect login-same"); }
}
INSTANTIATE_TEST_SUITE_P(All, ActivitiesBeginTest, testing::Range(0, 2 * kBatches));

struct PurchasesTest2 : SameAfterLoginTest {};
void findItems(const Value& value, const std::string& path, std::map<int64_t, std::string>& items) {
    if (value.has("item_id") && value.has("price")) items[value["item_id"].asInt()] = path;
    for (const auto& [key, field] : value.fields()) findItems(field, path + "." + std::string(key), items);
    if (value.isList())
        for (const Value& item : value.items()) findItems(item, path, items);
}
TEST_P(PurchasesTest2, Each) {
    logIn({"level 30"});
    goToDay(GetParam());
    settle();
    std::map<int64_t, std::string> items;
    findItems(StoreControl::getInstance().getStoreInfo(), "", items);
    std::set<std::string> done;
    for (const auto& [item, path] : items) {
        if (!done.insert(path).second) continue;
        std::printf("ITEM %lld %s\n", (long long)item, path.c_str());
        SCOPED_TRACE("buy " + std::to_string(item) + " " + path);
        for (int again = 0; again < 2; ++again) {
        step("buy " + std::to_string(item));
        step("tap btn_pay");
        play(2);
        step("close popups");
        step("expect login-same");
        }
    }
}
INSTANTIATE_TEST_SUITE_P(Days, PurchasesTest2, testing::Range(0, 28, 5));

}
}
