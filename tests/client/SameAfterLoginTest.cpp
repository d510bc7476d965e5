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
    look();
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
namespace ravo {
struct ActivitiesTest : SameAfterLoginTest, testing::WithParamInterface<int> {};
constexpr int kBatches = 24;
TEST_P(ActivitiesTest, BeginAndEnd) {
    order("off calendar");
    logIn({"level 30"});
    step("close popups");
    look();
    logIn();
    step("close popups");
    std::vector<std::string> names;
    int number = 0;
    for (const auto& skins : gameServer().commands().activities())
        for (size_t i = 0; i < skins.size(); ++i)
            if (static_cast<int>((number + 7 * i) % kBatches) == GetParam()) names.push_back(skins[i]); else if (i + 1 == skins.size()) ++number;
    ++number;
    std::string all;
    for (const auto& name : names) { all += name + " "; order("activity on " + name + " tid=102"); }
    std::printf("BATCH %s\n", all.c_str());
    step("server clock 0");
    play(1);
    step("close popups");
    compare("begin");
    logIn();
    step("close popups");
    for (const auto& name : names) order("activity off " + name);
    step("server clock 0");
    play(1);
    step("close popups");
    compare("end");
}
INSTANTIATE_TEST_SUITE_P(All, ActivitiesTest, testing::Range(0, kBatches));
}
