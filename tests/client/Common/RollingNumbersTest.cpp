/*
 * Follows labels whose numbers count up or roll, and jackpot meters that grow from a shared
 * record. The LABEL functions run a list of steps, LabelNumRoll moves towards a target that may
 * change on the way, and JackpotUpdateClass ticks sixteen times a second. The tests let frames
 * pass, then read the label, either at one moment or through watch(), which collects its
 * successive texts.
 */
#include "src/Common/RollingNumbers.h"

#include "src/Common/Fonts.h"
#include "src/HControllers/JackpotUpdateClass.h"
#include "src/HControllers/LabelNumRoll.h"
#include "src/UI/UIComponent/Attach.h"
#include "tests/client/UI/GameFixture.h"

#include <gmock/gmock.h>

namespace ravo {
namespace {

using testing::ElementsAre;

class RollingNumbersTest : public GameFixture {
protected:
    Label* makeLabel() { return stage().addChild(Label::system("")); }
    /// Each new text of the label, until half a second brings none.
    std::vector<std::string> watch() {
        std::vector<std::string> texts{label->text()};
        // 30 frames of a sixtieth each make the half second; a new text starts the count again.
        for (int still = 0; still < 30; ++still) {
            app.frame();
            if (label->text() != texts.back()) texts.push_back(label->text()), still = 0;
        }
        // The text from before the first frame is no change, so it is dropped.
        texts.erase(texts.begin());
        return texts;
    }

    Label* label = makeLabel();
};

TEST_F(RollingNumbersTest, CountsUpByDigits) {
    LABEL::update(*label, 10, 7);
    EXPECT_THAT(watch(), ElementsAre("11", "12", "13", "14", "15", "16", "17"));

    LABEL::update(*label, 0, 250);
    const auto texts = watch();
    // 250 units take 31 texts: 11 to reach 100, 11 more to 200 and 9 to the end.
    ASSERT_EQ(texts.size(), 31);
    EXPECT_EQ(texts[10], "100");
    EXPECT_EQ(texts[11], "101");
    EXPECT_EQ(texts[21], "200");
    EXPECT_EQ(texts[29], "234");
    EXPECT_EQ(texts[30], "250");

    LABEL::update(*label, 5, 0);
    EXPECT_THAT(watch(), ElementsAre("5"));
    // At 1e18 neighbouring doubles are 128 apart, so adding 1 changes nothing there; 0.5 is less
    // than a single step. The last text must be right all the same.
    for (const double off : {1e15 - 1, 1e18 + 1024, 0.5}) {
        LABEL::update(*label, 0, off);
        EXPECT_EQ(watch().back(), int2String(off));
    }
}

TEST_F(RollingNumbersTest, CountsUpInTime) {
    LABEL::update(*label, 0, 50, {.fmt = "+%s", .duration = 5});
    app.play(1);
    LABEL::update(*label, 1000, 100, {.duration = 1.1});
    app.play(0.55);
    // Half the time has brought 8 of the 100 and not 50, because the early steps are smaller.
    EXPECT_EQ(label->text(), "1008") << "a new one takes the old one's place";
    app.play(0.56);
    EXPECT_EQ(label->text(), "1100");

    // Steps that are given replace the computed ones, and each is added to the start.
    LABEL::update(*label, 0, 0, {.fmt = "+%s", .duration = 0, .steps = {4, 9}});
    EXPECT_THAT(watch(), ElementsAre("+4", "+9"));
}

TEST_F(RollingNumbersTest, AStrictOneEndsInTimeOnSlowFramesToo) {
    // Frames of 0.1 seconds leave about three for ten steps, so some are skipped to end on time.
    for (const double frame : {1.0 / 60, 0.1}) {
        int ended = 0;
        LABEL::update_strict(*label, 100, {.duration = 0.25, .steps = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10}},
                             [&] { ++ended; });
        double passed = 0;
        for (; !ended && passed < 1; passed += frame) app.frame(frame);
        EXPECT_NEAR(passed, 0.25, frame);
        EXPECT_EQ(label->text(), "110");
        // Runs on after the end, to see that the callback is not called a second time.
        app.play(1);
        EXPECT_EQ(ended, 1);
    }
}

TEST_F(RollingNumbersTest, ALongOneSetsFewTexts) {
    LABEL::updateLongTime(*label, 1000, 100, 30, 2);
    auto texts = watch();
    // 30 texts a second for 2 seconds, and one more, where single steps would need 100.
    EXPECT_EQ(texts.size(), 61);
    texts.resize(7);
    EXPECT_THAT(texts, ElementsAre("1,001", "1,002", "1,004", "1,005", "1,007", "1,009", "1,010"));
    EXPECT_EQ(label->text(), "1,100");

    // There is time for 120 texts but only 50 units to show, so every number appears once.
    LABEL::updateLongTime(*label, 0, 50, 60, 2);
    EXPECT_EQ(watch().size(), 50);

    LABEL::updateLongTime(*label, 0, 5, 4, 0.1);  // not even one step in its time
    EXPECT_THAT(watch(), ElementsAre("1", "2", "3", "5"));
}

TEST_F(RollingNumbersTest, ARollReachesItsTarget) {
    auto& roll = ctorUIComponent<LabelNumRoll>(label);
    double last = 0;
    roll.nrInit();
    roll.nrStartRoll(0, 1000, 1, {}, {.nrValueFunc = [&](double value) {
                         // The values come 32 to 48 apart, so the second brings some 21 to 31 of
                         // them; only the last may be closer. The hook isn't called for the start
                         // value, as a difference of 0 would fail here.
                         EXPECT_GE(value - last, value == 1000 ? 0 : 32);
                         EXPECT_LE(value - last, 48);
                         last = value;
                     }});
    EXPECT_EQ(label->text(), "0");
    app.play(0.5);
    // Steps are 40 on average and up to 8 off. After half a second that allows 12 * 8, plus one
    // whole step.
    EXPECT_NEAR(roll.nrCurValue(), 500, 12 * 8 + 40);
    app.play(1);
    EXPECT_EQ(label->text(), "1,000");
    EXPECT_EQ(label->actionCount(), 0);

    // Without a start value the roll goes on from the current one, here downwards.
    roll.nrStartRoll({}, 990, 1);
    EXPECT_THAT(watch(), ElementsAre("999", "998", "997", "996", "995", "994", "993", "992", "991", "990"));
}

TEST_F(RollingNumbersTest, ARollTakesANewTargetOnItsWay) {
    auto& roll = ctorUIComponent<LabelNumRoll>(label);
    roll.nrInit(0, 25, parseValueWithoutKB);
    roll.nrStartRoll({}, 1e6, 1);
    app.play(0.5);
    const std::string halfWay = label->text();
    roll.nrStartRoll({}, 100, 1);
    // The new target must not make the number jump; it turns round from where it stands.
    EXPECT_EQ(label->text(), halfWay);
    app.play(1.5);
    EXPECT_EQ(label->text(), "100");

    roll.nrStartRoll({}, 5000, 1);
    app.play(0.1);
    // Ends the roll at once on its target instead of leaving it halfway.
    roll.nrOverRoll();
    EXPECT_EQ(label->text(), "5,000");
    roll.nrStartRoll({}, 9000, 1);
    cleanLabelNumRoll(label);
    cleanLabelNumRoll(nullptr);
    EXPECT_EQ(label->actionCount(), 0);
}

TEST_F(RollingNumbersTest, ARollsHookMayStartTheNextRoll) {
    auto& roll = ctorUIComponent<LabelNumRoll>(label);
    roll.nrStartRoll(0, 3, 1, {}, {.nrValueFunc = [&roll, big = std::string(100, ' ')](double value) {
                         if (value != 3) return;
                         roll.nrStopRoll();
                         roll.nrStartRoll({}, 6, 1);
                         // Read after the next roll has been started: the hook and what it
                         // captured must outlive its own replacement. The string is long so that
                         // it owns memory of its own.
                         EXPECT_EQ(big.size(), 100);
                     }});
    EXPECT_EQ(watch().back(), "6");
}

struct JackpotTest : RollingNumbersTest {
    JackpotTest() { record->resetValue = 1'000'000, record->increaseRate = 10; }
    // Asking again for the same label gives the meter it already has, so the tests call this
    // freely.
    JackpotUpdateClass& meter(Label* on) { return ctorUIComponent<JackpotUpdateClass>(on); }
    void ticks(int count) { app.play(count / 16.0); }
    std::shared_ptr<JackpotPoolRecord> record = std::make_shared<JackpotPoolRecord>();
};

TEST_F(JackpotTest, GrowsSixteenTimesASecond) {
    meter(label).initial();
    meter(label).startRoll(record);
    EXPECT_EQ(label->text(), "1,000,000");
    ticks(16);
    // 16 ticks of 10 each.
    EXPECT_EQ(label->text(), "1,000,160");
    meter(label).pauseRoll();
    ticks(16);
    meter(label).resumeRoll();
    EXPECT_EQ(label->text(), "1,000,160");
    ticks(1);
    EXPECT_EQ(label->text(), "1,000,170");
    meter(label).initial(true);
    ticks(1);
    // The switch to the short form happens while the meter runs; the thousands are cut, not
    // rounded.
    EXPECT_EQ(label->text(), "1,000K");
}

TEST_F(JackpotTest, FollowsTheServer) {
    meter(label).startRoll(record);
    ticks(1);
    record->increment = 0, record->aimIncrement = 4810, record->isUpdated = true;
    ticks(1);
    // The tick first adds the old rate of 10. The remaining 4800 then set the new rate: at 20 a
    // tick they take 240 ticks, or 15 seconds.
    EXPECT_EQ(*record->increment, 10);
    EXPECT_EQ(record->increaseRate, 20);
    record->aimIncrement = 5, record->isUpdated = true;
    ticks(1);
    // The label was set from 10 + 20 before the lower report took effect on the record.
    EXPECT_EQ(label->text(), "1,000,030");
    EXPECT_EQ(*record->increment, 5) << "a lower report counts at once";
    EXPECT_EQ(record->increaseRate, 10);
}

TEST_F(JackpotTest, ManyMetersDoNotHurryARecord) {
    Label* others[] = {makeLabel(), makeLabel()};
    meter(label).startRoll(record);
    // Started 0.02 seconds apart, so the ticks of the three meters do not fall together.
    for (Label* each : others) app.play(0.02), meter(each).startRoll(record);
    ticks(160);
    // 160 ticks of 10; if each meter moved the record on its own, it would be about 4800.
    EXPECT_NEAR(*record->increment, 1600, 20);
    // 10 seconds in frames longer than a tick of 0.0625 seconds, so a frame may owe more than one
    // tick.
    for (int slow = 0; slow < 100; ++slow) app.frame(0.1);
    EXPECT_NEAR(*record->increment, 3200, 40);
    // Skips "1,003," and compares the last three digits, which may differ by one tick.
    EXPECT_NEAR(std::stod(label->text().substr(6)), std::stod(others[0]->text().substr(6)), 10);

    // Whichever is left goes on.
    label->removeFromParent();
    // One meter is gone and one is paused, so the third alone must keep the record growing at the
    // same pace.
    meter(others[0]).pauseRoll();
    const double before = *record->increment;
    ticks(160);
    EXPECT_NEAR(*record->increment - before, 1600, 20);
}

TEST_F(JackpotTest, StaysInsideItsPlace) {
    auto& it = meter(label);
    it.maxWidth = 60, it.baseScale = 0.9f;
    record->resetValue = 900;
    it.startRoll(record);
    EXPECT_FLOAT_EQ(label->scale().x, 0.9f);
    record->increaseRate = 1e9;
    ticks(2);
    EXPECT_LT(label->scale().x, 0.9f);
    // The scale is chosen so that the drawn width is just maxWidth, instead of the baseScale used
    // while the number was short.
    EXPECT_NEAR(label->size().width * label->scale().x, 60, 0.01);
}

}
}
