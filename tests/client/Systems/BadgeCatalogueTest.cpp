/*
 * Checks the texts, icons and offsets of the badge tasks as the catalogue finally gives them out.
 * The catalogue is compared with two of its neighbours: the groups, whose entries it can replace,
 * and an older table with its own wording and icons. Tasks are found by theme and a number from 1,
 * while the tables hold them in a list from 0.
 */
#include "src/Systems/Badge/BadgeCatalogue.h"

#include "engine/App.h"
#include "src/Systems/Badge/BadgeTaskConfig.h"
#include "tests/client/NoFaults.h"

#include <gmock/gmock.h>

namespace ravo {
namespace {

// The order of the members matters: the fault watch is built first and destroyed last, so it spans
// the whole life of the game, and the game exists before the catalogue.
struct BadgeCatalogueTest : testing::Test {
    NoFaults faults;
    App game{{.draws = false}};
    BadgeCatalogue catalogue;
};

// The forms differ between tasks and must not be unified. Theme 322 cuts 99,999 down to 99K while
// 326 rounds it to 100K; 250 cuts to 1.99B while 263 rounds to 1.24B. A target of 0 is written as
// 0 in some lines and left out in others, which leaves two blanks. Some texts hold a fixed number,
// as theme 115 says 3 for a target of 99.
TEST_F(BadgeCatalogueTest, DescriptionsOfEveryForm) {
    const struct {
        int theme, task;
        double target;
        std::vector<std::string> lines;
    } cases[] = {
        {115, 1, 99, {"PLAY THE EPIC LINK 3 TIMES."}},
        {111, 6, 1234567, {"GAIN 1,234,567 COINS."}},
        {126, 6, 0, {"Gain 0 coins"}},
        {127, 2, 300, {"COLLECT A TOTAL OF 300", "FULL MR. TALMOR WILD SYMBOLS."}},
        {212, 6, 1500000, {"GAIN 1.5M COINS."}},
        {237, 4, 1234567890, {"WIN A TOTAL OF 1,234M ."}},
        {244, 1, 3, {"TRIGGER ULTRA RESPIN AND", "SUPER ULTRA RESPIN 3 TIME."}},
        {250, 6, 1999999999, {"WIN 1.99B COINS IN TOTAL."}},
        {262, 3, 5, {"CHOOSE ALL IN(100%) 150 TIMES", "IN WHEEL TORNADO."}},
        {263, 2, 7, {" WIN THE COINS ON THE REEL 5 7 TIMES."}},
        {263, 5, 1239999999, {"WIN 1.24B COINS."}},
        {267, 6, 1, {"WIN 1 JACKPOT WITHOUT", "TRIGGERING HYDE'S POTION FEATURE."}},
        {267, 6, 0, {"WIN 0 JACKPOTS WITHOUT", "TRIGGERING HYDE'S POTION FEATURE."}},
        {284, 6, 0, {"WIN  COINS IN TOTAL."}},
        {295, 6, 0, {"WIN  COINS", "IN TOTAL."}},
        {318, 4, 1500, {"LAND 1.5K PUMPKIN SYMBOLS", "IN BASE GAME AND FREE GAME."}},
        {322, 6, 99999, {"REACH 99K."}},
        {326, 6, 99999, {"REACH 100K."}},
        {326, 6, 0, {"REACH ."}},
        {346, 6, 1234567, {"WIN 1,234K COINS."}},
    };
    for (const auto& [theme, task, target, lines] : cases) {
        const BadgeTask* entry = catalogue.find(theme, task);
        // Ends the test here, because the next line would follow a null pointer.
        ASSERT_NE(entry, nullptr) << theme << "/" << task;
        EXPECT_EQ(entry->describe(target), lines) << theme << "/" << task;
    }
}

TEST_F(BadgeCatalogueTest, TheGroupsHoldTheirSlotsAndOursReplaceThem) {
    const BadgeThemes groups = readBadgeGroups();
    EXPECT_EQ(groups.size(), 197u);
    for (const int theme : {127, 141, 350, 390, 398}) EXPECT_NE(catalogue.find(theme, 6), nullptr) << theme;
    // These themes have no first task at all, and find answers that with null instead of an empty
    // entry.
    for (const int theme : {130, 351, 356, 359, 381, 395}) EXPECT_EQ(catalogue.find(theme, 1), nullptr) << theme;
    // Slot 0 of the group is task 1 of the catalogue; the two icons differ because the catalogue's
    // own entry has taken the group's place.
    EXPECT_EQ(groups.at(103).tasks[0].icon_path, "#theme103_s_11");
    EXPECT_NE(catalogue.find(103, 1)->icon_path, "#theme103_s_11");
}

// An empty name and a zero offset are values that were set, while nullopt means that nothing was.
// A caller that treats both alike would lose this difference; task 2 of theme 376 even has an
// offset for one argument and none for the other.
TEST_F(BadgeCatalogueTest, AnAbsentNameOrOffsetIsNotAnEmptyOne) {
    EXPECT_EQ(catalogue.find(125, 3)->name2, "");
    EXPECT_EQ(catalogue.find(126, 6)->name2, std::nullopt);
    EXPECT_EQ(catalogue.find(375, 1)->getTaskIconPos(false), (Vec2{0, 0}));
    EXPECT_EQ(catalogue.find(374, 5)->getTaskIconPos(true), (Vec2{0, -8}));
    EXPECT_EQ(catalogue.find(376, 2)->getTaskIconPos(true), (Vec2{2, -6}));
    EXPECT_EQ(catalogue.find(376, 2)->getTaskIconPos(false), std::nullopt);
}

TEST_F(BadgeCatalogueTest, TheOlderTableDiffersFromTheGroups) {
    const BadgeThemes older = makeBadgeTaskConfig();
    EXPECT_EQ(older.size(), 62u);
    int withSheet = 0;
    for (const auto& [id, theme] : older) {
        EXPECT_EQ(theme.symbol_plist, "") << id;
        // A true adds 1, so this counts the tasks that name an icon sheet.
        for (const BadgeTask& task : theme.tasks) withSheet += !task.icon_plist.empty();
    }
    EXPECT_EQ(withSheet, 72);
    // The older table writes the bare number, without the commas or short forms seen above.
    EXPECT_THAT(older.at(239).tasks[5].describe(1234567), testing::ElementsAre("WIN A TOTAL OF 1234567 COINS."));
    EXPECT_EQ(older.at(123).tasks[3].icon_path, "#theme123_s_j2");
    EXPECT_EQ(catalogue.find(123, 4)->icon_path, "#theme123_s_j");
}

}
}
