/*
 * Checks how the controller hands server replies and slot events to several features, and that one
 * which throws doesn't keep the others from hearing them. Badges notes what it hears, while Broken
 * throws in its handlers and is registered first, so its failure comes before Badges has its turn.
 */
#include "src/Controllers/SystemController.h"

#include "engine/base/Log.h"

#include <gtest/gtest.h>

namespace ravo {

namespace {

struct Badges : Single<Badges>, SlotHooks {
    void onInfo(const Value& data) { said += "info" + data["id"].asText(); }
    void onSpin() { said += " spin"; }
    bool actionOnSpin(int themeId) override { return ++asked, themeId == 7; }
    void updateBet(double bet, double) override { said += " bet" + Value(bet).asText(); }
    std::string said;
    int asked = 0;
};
struct Broken : Single<Broken>, SlotHooks {
    void onSpin() { throw std::runtime_error("broken feature"); }
    bool actionOnSpin(int) override { throw std::runtime_error("broken feature"); }
};

}

TEST(SystemControllerTest, EveryFeatureHearsItsRepliesAlthoughOneFails) {
    App app({.draws = false});
    const log::Capture log;
    systems().addRoutes({{"get_theme_badge_info", reply(&Badges::onInfo)}, {"batch_spin", reply(&Broken::onSpin)}});
    systems().addRoutes({{"batch_spin", reply(&Badges::onSpin)}});
    EXPECT_TRUE(systems().oncmd("get_theme_badge_info", Value::map({{"id", 5}})));
    EXPECT_TRUE(systems().oncmd("batch_spin", {}));
    EXPECT_EQ(Badges::getInstance().said, "info5 spin");
    EXPECT_FALSE(systems().oncmd("nonsense", {}));
    // Commands are counted by name: batch_spin has two routes but counts once.
    EXPECT_EQ(systems().commands().size(), 2);
}

TEST(SystemControllerTest, SlotHooksReachTheFeaturesAndOneMayRefuseASpin) {
    App app({.draws = false});
    const log::Capture log;
    systems().listenToSlots<Broken>();
    systems().listenToSlots<Badges>();
    systems().listenToSlots<Badges>();
    systems().updateBet(500, 1);
    // Badges was registered twice and so hears the bet twice; registrations aren't merged.
    EXPECT_EQ(Badges::getInstance().said, " bet500 bet500");
    EXPECT_FALSE(systems().actionOnSpin(6));
    EXPECT_TRUE(systems().actionOnSpin(7));
    // Theme 6 is put to both registrations of Badges, theme 7 only to the first, whose true ends
    // the round: 2 + 1 = 3.
    EXPECT_EQ(Badges::getInstance().asked, 3);
}

}
