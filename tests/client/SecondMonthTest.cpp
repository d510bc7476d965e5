// A day of the calendar four weeks later: the same popups come by themselves, and the same is on offer.

#include "rig/Journey.h"
#include "rig/ScreenRecord.h"
#include "server/GameServer.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "tests/client/LiveGame.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr int64_t kSecondsADay = 86400;
constexpr int kRotation = server::Calendar::kRotationDays;

/// Its parameter is a day of the rotation.
struct SecondMonthTest : LiveGame, testing::WithParamInterface<int> {
    SecondMonthTest() {
        order("on all");
        order("off razodod");  // its missions go on
        logIn({"level 30"});
        step("close popups");
        step("popup store");  // who has seen it gets the beginner's coupon
        step("close popups");
    }

    void goOn(int64_t days) { gameServer().advanceClock(static_cast<double>(days * kSecondsADay)); }

    /// Comes on that day, and had come the day before. Returns what he sees in the lobby and in a slot.
    ScreenRecord seeDay() {
        ScreenRecord seen;
        for (const int login : {0, 1, 2}) {
            if (login == 1) goOn(1);
            beAsBefore();
            logIn();
            // Its fault names those that came.
            const std::string popups = journey().step("close popups 0");
            if (login > 0) seen.insert(popups.substr(std::min(popups.find("came"), popups.size())));
        }
        seen.merge(recordScreens());
        std::erase_if(seen,
                      [](const std::string& line) { return line.find("inbox") != line.npos; });  // it has his prizes
        LobbyThemeControl::getInstance().enterTheme(101, "lobby");
        for (const char* each : {"wait node btn_spin", "wait 4", "close popups"}) step(each);
        seen.merge(recordScreens());
        return seen;
    }

    /// Without what he has gained meanwhile, and without what the next run goes on with.
    void beAsBefore() {
        for (const char* each : {"level 30", "coins 1000000000", "chips 1000", "set vip_points 0", "set vip_level 1",
                                 "set store {}", "set comeback {}"})
            order(each);
        for (const auto& [record, activity] : gameServer().commands().activities())
            for (const std::string& field : activity.lasting) order("set " + record + "." + field + " null");
    }

    /// Takes what the day's popups give for free.
    void collectAll() {
        logIn();
        step("close popups");
        for (const auto& [key, row] : gameServer().tables().calendar().fields()) {
            const std::string name = Value(key).asText();
            // A survey goes on with the next question.
            if (!row.has("days") || !activityCenter().canPlay(name) || name == "survey_time") continue;
            for (const std::string button : {"btn_collect", "btn_spin", "line1.btn"}) {
                activityPopups().showActivityDialog(name, 0, {}, true);
                play(1);
                if (shown(button) && !textOf(button + ".label").starts_with('$')) tap(button);
                play(1);
                step("close popups");
            }
        }
    }
};

}

TEST_P(SecondMonthTest, LooksLikeTheFirst) {
    const int64_t today = gameServer().today() / kSecondsADay % kRotation;
    goOn((GetParam() - today + kRotation) % kRotation + kRotation - 1);
    const ScreenRecord first = seeDay();
    collectAll();
    goOn(kRotation - 1);
    EXPECT_EQ(compareScreens(first, seeDay()), "");
}

INSTANTIATE_TEST_SUITE_P(Day, SecondMonthTest, testing::Range(0, kRotation));

}
