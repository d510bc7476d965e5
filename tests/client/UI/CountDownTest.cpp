/*
 * A CountDown is a set of options that turns seconds into text, and configCountDownLabel keeps
 * such a text current on a label. The label asks a function for the time left instead of counting
 * by itself, so the tests set `left` by hand and let the app play on.
 */
#include "src/UI/CountDown.h"

#include "src/UI/libUI.h"
#include "tests/client/UI/GameFixture.h"

namespace ravo {

struct CountDownTest : GameFixture {
    Label* label() { return stage().addChild(libUI::createFontTTF()); }
};

TEST_F(CountDownTest, TimeReadsAsTheScreenWantsIt) {
    constexpr double kDay = 86400;
    // Fractions are dropped and negative times read as zero. Without words for days the hours run
    // past 24, so three days are 72. With them the clock comes back below one day. The short clock
    // shows hours and minutes from 3725 seconds, but minutes and seconds from 125.
    const std::tuple<CountDown, double, const char*> texts[] = {
        {{}, 3725.9, "01:02:05"},
        {{}, 3 * kDay + 5, "72:00:05"},
        {{}, -4, "00:00:00"},
        {{.prefix = "Ends in ", .suffix = "!"}, 59, "Ends in 00:00:59!"},
        {{.day = " DAY", .days = " DAYS"}, kDay + 3600, "1 DAY"},
        {{.day = " DAY", .days = " DAYS"}, 2 * kDay, "2 DAYS"},
        {{.day = " DAY", .days = " DAYS"}, kDay - 1, "23:59:59"},
        {{.day = "D ", .days = "D ", .hours = "H"}, 2 * kDay + 5 * 3600 + 9, "2D 5H"},
        {{.shortClock = true}, 3725, "01:02"},
        {{.shortClock = true}, 125, "02:05"},
        {{.dayKey = "COMMON.x_day_uppercase", .daysKey = "COMMON.x_days_uppercase"}, kDay, "1 DAY"},
        {{.textKey = "COMMON.expires_in"}, 60, "Expires in: 00:01:00"}};
    for (const auto& [format, seconds, text] : texts) EXPECT_EQ(format.text(seconds), text);
}

TEST_F(CountDownTest, ALabelCountsDownAndTellsTheEndOnce) {
    Label* shown = label();
    int left = 3, asked = 0, ended = 0;
    const auto time = [&] { return ++asked, left; };
    configCountDownLabel(shown, time, [&] { ++ended; });
    EXPECT_EQ(shown->text(), "00:00:03");
    // Just over a second holds one tick, so together with the question at the start the function
    // was asked twice.
    left = 2, app.play(1.01);
    EXPECT_EQ(shown->text(), "00:00:02");
    EXPECT_EQ(asked, 2);
    // The time stays at zero for the rest of these five seconds, yet the end is told once.
    left = 0, app.play(5);
    EXPECT_EQ(shown->text(), "00:00:00");
    EXPECT_EQ(ended, 1);

    configCountDownLabel(shown, time, [&] { ++ended; });  // over before it began: told later, not from in here
    EXPECT_EQ(ended, 1);
    app.play(0.1);
    EXPECT_EQ(ended, 2);
    left = 9, configCountDownLabel(shown, time, [&] { ++ended; });
    // The countdown runs as an action of the label. Stopping the actions ends it without a call to
    // the end function.
    shown->stopActions(), left = 0, app.play(2);
    EXPECT_EQ(ended, 2);
}

}
