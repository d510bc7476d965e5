#include "rig/ScreenRecord.h"
#include "server/GameServer.h"
#include "src/Common/GameScene.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Journey/Journey.h"
#include "tests/client/LiveGame.h"

#include <chrono>

namespace ravo {
namespace {

struct SameAfterLoginTest : LiveGame {
    SameAfterLoginTest() { order("on all"); }

    ScreenRecord look() {
        journey().waitFor(40, "rest", [] { return !inTheme() || (sidebar().tips().isIdle() && !sidebar().notices().isThemeATipPop()); });
        return recordScreens();
    }
    void toSlot(int id) {
        LobbyThemeControl::getInstance().enterTheme(id, "lobby");
        step("wait node btn_spin");
        step("wait 4");
        step("close popups");
    }
    void compare(const std::string& what) {
        const bool inSlot = !isInLobby();
        const ScreenRecord before = look();
        logIn();
        step("close popups");
        if (inSlot) toSlot(101);
        const ScreenRecord after = look();
        const std::string difference = compareScreens(before, after);
        if (!difference.empty()) ADD_FAILURE() << what << difference;
    }
};

TEST_F(SameAfterLoginTest, Nothing) {
    logIn({"level 30"});
    step("close popups");
    logIn();
    step("close popups");
    auto t = std::chrono::steady_clock::now();
    const auto lap = [&](const char* what) { auto n = std::chrono::steady_clock::now(); std::printf("%s %.2f\n", what, std::chrono::duration<double>(n - t).count()); t = n; };
    const ScreenRecord before = look();
    lap("look");
    for (const auto& line : before) std::printf("%s\n", line.c_str());
    logIn();
    lap("login");
    step("close popups");
    lap("close");
    compare("lobby");
    lap("compare");
    toSlot(101);
    lap("slot");
    for (const auto& line : look()) std::printf("%s\n", line.c_str());
    compare("slot");
    lap("compare");
}

struct MidnightTest : SameAfterLoginTest, testing::WithParamInterface<int> {};

TEST_P(MidnightTest, Lobby) {
    logIn({"level 30"});
    order("clock " + std::to_string((GetParam() + 28 - gameServer().today() / 86400 % 28) % 28 * 86400));
    logIn();
    step("close popups");
    logIn();
    step("close popups");
    if (std::getenv("SLOT")) toSlot(101);
    order("clock " + std::to_string(gameServer().today() + 86400 - gameServer().now() + 1));
    play(12);
    step("close popups");
    compare("midnight after day " + std::to_string(GetParam()));
}
INSTANTIATE_TEST_SUITE_P(Days, MidnightTest, testing::Range(0, 28));

}
}
#include "src/Controllers/SystemController.h"
namespace ravo {
void diffValue(const std::string& path, const Value& a, const Value& b, std::set<std::string>& out) {
    if (a == b) return;
    if (a.isMap() && b.isMap()) {
        std::set<std::string> keys;
        for (const auto& [k, v] : a.fields()) keys.insert(std::string(k));
        for (const auto& [k, v] : b.fields()) keys.insert(std::string(k));
        for (auto& k : keys) diffValue(path + "." + k, a[k], b[k], out);
        return;
    }
    out.insert(path + " " + json::write(a).substr(0, 40) + " -> " + json::write(b).substr(0, 40));
}
struct KeepTest : SameAfterLoginTest, testing::WithParamInterface<int> {};
TEST_P(KeepTest, What) {
    logIn({"level 30"});
    order("clock " + std::to_string((GetParam() + 28 - gameServer().today() / 86400 % 28) % 28 * 86400));
    logIn();
    step("close popups");
    Value last;
    std::set<std::string> out;
    systems().addRoutes({{"keepalive", [&](const Value& d) {
        if (last) diffValue("K", last, d, out);
        last = d;
    }}});
    play(45);
    for (auto& l : out) std::printf("%s\n", l.c_str());
    EXPECT_TRUE(out.empty());
}
INSTANTIATE_TEST_SUITE_P(Days, KeepTest, testing::Range(0, 28, 3));
}
