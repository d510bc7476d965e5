/*
 * Checks the popups of slot and store activities: where their skeletons are anchored, where their
 * buttons lead and which texts a deal shows. The anchor test is a plain table without a game,
 * while the others log in with an activity switched on and open its popup through the fixture or
 * build the dialog directly.
 */
#include "engine/scene/Skeleton.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActivityC/ArcherDealDialog.h"
#include "src/Systems/ActivityC/SlotPopupParts.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

// Each row gives a placement and a flag with the anchor names expected in the popup and in the
// hall. Placement 2 is there twice because the flag changes its result: without it, popup and hall
// both use spine_1.
TEST(ActivityCSkeletons, StandWhereTheirPlacementSays) {
    const struct {
        int placement;
        bool flag;
        std::string_view inPopup, inHall;
    } cases[] = {{0, false, "spine_0", "spine_0"}, {2, true, "", "spine_1"},        {3, true, "spine_2", ""},
                 {10, false, "btn_play", ""},      {11, false, "", "btn_play"},     {21, false, "spine_btn", ""},
                 {22, false, "", "spine_btn"},     {2, false, "spine_1", "spine_1"}};
    for (const auto& [placement, flag, inPopup, inHall] : cases) {
        const ADAnimSpineEntry entry{.placement = placement, .flag = flag};
        EXPECT_EQ(entry.newThemeAnchor(false), inPopup) << placement;
        EXPECT_EQ(entry.newThemeAnchor(true), inHall) << placement;
    }
}

struct ActivityCTest : LiveGame {
    // Logs in anew with the activity running and opens its popup, whose key is the activity's name
    // with _popup added. Passing fields replaces the default tid=102 and doesn't add to it.
    void open(const std::string& name, const std::string& fields = "tid=102") {
        logIn({"on store", "level 20", "activity on " + name + " " + fields});
        play(3);
        step("popup " + name + "_popup");
        play(1);
    }
};

TEST_F(ActivityCTest, PlayLeadsIntoTheSlot) {
    // Every round ends in the slot's scene, so the login inside open is what brings the next one
    // back to a fresh start.
    for (const std::string name :
         {"new_theme", "game_master", "game_upgrade", "super7", "new_theme2", "double_mega77"}) {
        SCOPED_TRACE(name);
        open(name);
        EXPECT_TRUE(shown("logo"));
        tap("btn_play");
        step("wait scene PlayScene");
    }
}

TEST_F(ActivityCTest, TheDealLeadsToTheStore) {
    open("game_master_deal");
    tap("btn_play");
    step("wait node pack2");
}

TEST_F(ActivityCTest, TheNewSlotOutlastsItsActivityAndWaitsForItsVideo) {
    open("new_theme", "for 60 tid=101 videoUrl=trailer");
    // The cast fails the test if the button's first child is some other kind of node than a
    // skeleton.
    auto* video = dynamic_cast<Skeleton*>(shown("btn_video.nd_spine")->children().at(0).get());
    ASSERT_TRUE(video);
    EXPECT_EQ(video->animation(), "animation3");
    // The activity runs for 60, so moving the clock by 100 puts it past its end. The popup must
    // nevertheless still be there.
    step("server clock 100");
    play(3);
    step("expect popup new_theme_popup");
}

// Goes through the three forms of the dialog with one store record. The first shows the spin token
// count, the other two fill prize_label instead.
TEST_F(ActivityCTest, ArcherDealsShowTheStoresRecordUntilTheTimeIsOver) {
    logIn({"level 20", "activity on oktoberfest for 600"});
    // The packages have to be loaded before the dialogs are built.
    for (const char* key : {"archer_deal1", "archer_deal2", "archer_deal3"})
        downloads().downloadRes({.package = {DOWNLOAD_TYPE::SYSTEM, key}});
    play(3);
    const Value deal = Value::map({{"id", 1},
                                   {"credits", 1234567},
                                   {"price", 4.99},
                                   {"arrow", 30},
                                   {"boosters", Value::list({600, 1800})},
                                   {"spin_token_booster", 2}});
    int closed = 0;
    for (const int number : {1, 2, 3}) {
        // Each time: a keep-alive brings the server's own store, which doesn't sell it.
        StoreControl::getInstance().updatePurchaseItems(Value::map({{"archer_deal", deal}}));
        openDialog(makeCreatorNode<ArcherDealDialog>(number, Value::map({{"activity_name", "oktoberfest"}})), 0,
                   [&] { ++closed; });
        play(1);
        EXPECT_EQ(textOf("coin_label"), "1,234,567");
        EXPECT_EQ(textOf("buy_label"), "ONLY $4.99");
        EXPECT_EQ(textOf("arrows_label"), "x30");
        EXPECT_EQ(textOf("prize_label"), number == 1 ? "" : "30");
        EXPECT_EQ(textOf("label_spin_token"), number == 1 ? "2" : "");
        if (number == 1) {
            tap("benefit_btn");
            step("wait text \"30 arrows\"");
            play(1);
            step("back");
            play(1);
        }
        // The first two dialogs are closed by the back key. The third is left open until the clock
        // passes the activity's 600 and has to close by itself. Each round adds one close, so the
        // counter equals the round's number.
        step(number == 3 ? "server clock 600" : "back");
        play(2);
        EXPECT_EQ(closed, number);
    }
}

}
}
