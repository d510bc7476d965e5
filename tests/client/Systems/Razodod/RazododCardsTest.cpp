/*
 * Logs in with chosen missions, opens the dashboard and checks what the mission cards show and
 * what a tap on them sends and credits. Missions are set up as text orders built by mission(), and
 * on() gives the path of a node inside the card of one slot. A test normally calls open(); those
 * that must change something before the cards are built call logInFor() and openDashboard() apart.
 * Several tests act while a collect is still running, so the seconds played between the steps are
 * part of what they check.
 */
#include "engine/scene/Input.h"
#include "src/Absent/MissionPassNewController.h"
#include "src/Model/Themes.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/Festival/ActivityComponent_Festival.h"
#include "src/Systems/Razodod/Cards/BCMissionHost.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "tests/client/LiveGame.h"

#include <fmt/format.h>

namespace ravo {
namespace {

struct RazododCardsTest : LiveGame {
    // Guide step 2 keeps the tutorial away. The tutorial's own test passes 1 to get it.
    void logInFor(std::vector<std::string> orders, int guideStep = 2) {
        // The common orders go in front, so the orders of a test come after them.
        orders.insert(orders.begin(), {"on razodod store", "level 20", "chips 13"});
        logIn(orders);
        razodod().setLocalGuideIndex(guideStep);
        play(8);
    }
    void open(std::vector<std::string> orders, int guideStep = 2) {
        logInFor(std::move(orders), guideStep);
        openDashboard();
    }
    void openDashboard() {
        step("popup dashboard");
        play(1);
    }
    // The doubled braces are literal ones for fmt. With the target fixed at 100 the progress reads
    // as a percentage, so 29 is shown as 29% and 100 is complete.
    static std::string mission(int index, int progress, double chips = 10, int type = 1) {
        return fmt::format(R"(razodod mission {} {{"type": {}, "theme_id": 101, "progress": {}, "target": 100, )"
                           R"("exp": 50, "equal_chip": {}}})",
                           index, type, progress, chips);
    }
    // For example on(3, "go_btn") gives "mission3.mission_item.go_btn".
    static std::string on(int index, std::string_view path) {
        return fmt::format("mission{}.mission_item.{}", index, path);
    }
    static constexpr std::string_view kChips = "chip_parent.chip_node.chip_btn";
};

TEST_F(RazododCardsTest, ButtonsFollowTheProgressAndChipsAreComparedExactly) {
    open({mission(1, 29, 12.2), mission(2, 99, 13.5), mission(3, 100)});
    step("swipe missionTableView 900 0");
    play(2);
    EXPECT_EQ(textOf(on(1, "progress_node.progress_label")), "29%");
    // 99 of 100 is not complete, so the card still offers to go and play.
    EXPECT_TRUE(shown(on(2, "go_btn")) && !shown(on(2, "collect_btn")));
    EXPECT_TRUE(shown(on(3, "collect_btn")) && !shown(on(3, "go_btn")) && !shown(on(3, kChips)));
    // The price of 12.2 is shown rounded up, and the 13 chips he has do cover it.
    EXPECT_EQ(textOf(on(1, kChips) + ".price.label_chip"), "13");

    // A drag of 21 that begins on the button is a swipe and must not open the purchase.
    step("swipe " + on(1, kChips) + " 0 21");
    play(1);
    EXPECT_FALSE(shown("btn_use"));
    tap(on(1, kChips));
    play(1);
    EXPECT_TRUE(shown("btn_use"));
    step("back");
    play(1);
    // 13.5 is more than his 13 chips, so the tap leads to the chip packs instead of btn_use.
    // Rounding the price down would let this one through.
    tap(on(2, kChips));
    play(1);
    EXPECT_FALSE(shown("btn_use"));
    EXPECT_TRUE(shown("pack1"));
}

TEST_F(RazododCardsTest, OneCollectRunsAtATimeAndEndsWithItsDialog) {
    open({mission(7, 100), mission(1, 100)});
    // The second card is fetched before the first tap, because it is asked to collect directly
    // while the first collect is running.
    auto* other = static_cast<BCMissionCard*>(shown("mission1.mission_item"));
    const double coins = User::getInstance().coins + razodod().get31006Data()->prize["coins"].asNumber();
    tap(on(7, "collect_btn"));
    other->dealFinishMission();
    play(1);
    // Closing the dashboard in the middle of the collect must not lose the prize: the coins of
    // mission 7 arrive, and nothing was sent for mission 1.
    step("dashboard close");
    play(5);
    EXPECT_TRUE(sent("bc_collect_mission").empty());
    EXPECT_EQ(User::getInstance().coins, coins);
    step("razodod settled 50");
    step("expect ledger");
}

TEST_F(RazododCardsTest, ACollectOutlivesTheCardThatTheWheelTakesAway) {
    open({mission(1, 100)});
    tap(on(1, "collect_btn"));
    // Jumping to mission 6 takes the card of mission 1 off the table while its collect is still
    // under way.
    static_cast<BCMissionHost*>(shown("bc_main"))->showMissionJumpTo(6, false);
    play(5);
    step("razodod settled 50");
    // The collect has to release the screen without its card, and the cards now in view must not
    // keep a scale that its animation left on them.
    EXPECT_FALSE(shown("page_swallow"));
    for (const int index : {3, 4, 5, 6}) EXPECT_EQ(shown(on(index, "exp_node"))->scale().x, 1) << index;
}

TEST_F(RazododCardsTest, TheLockedSlotUnlocksByItselfAndAReusedCardKeepsNothingOfIt) {
    // Mission 7 is complete but of the locked type, so it has no collect button. It sends
    // bc_collect_premium by itself within the three seconds.
    open({"activity on bc_mission", mission(7, 100, 10, 9005)});
    EXPECT_FALSE(shown(on(7, "collect_btn")));
    play(3);
    EXPECT_EQ(sent("bc_collect_premium").size(), 1u);
    EXPECT_FALSE(shown(on(7, "node_31006")));
    EXPECT_TRUE(shown(on(7, "reward_3.coin")));

    auto* card = static_cast<BCMissionCard*>(shown("mission7.mission_item"));
    // The same card object now serves slot 1. The opacity, the third reward and the button's scale
    // must all be set again, as slot 7 had changed them.
    card->updateNode(1);
    EXPECT_EQ(card->item("bg_blue.bg2")->opacity(), 255);
    EXPECT_FALSE(card->item("reward_3")->visible());
    EXPECT_EQ(card->item("go_btn")->scale().x, 1);
}

TEST_F(RazododCardsTest, ALockedPreSaleSlotOffersNoChipsAndGoLeavesTheDashboard) {
    open({mission(6, 0), "activity on theme_pre_sale tid=101"});
    tap("btn_backward");
    play(1);
    EXPECT_EQ(textOf(on(6, "double_node.label")), "1.5X");
    EXPECT_FALSE(shown(on(6, kChips)));
    tap(on(6, "go_btn"));
    play(3);
    EXPECT_FALSE(shown("bc_main"));
    // The theme is still on pre-sale, so the button closes the dashboard but enters no slot.
    EXPECT_TRUE(sent("enter_theme").empty());
}

TEST_F(RazododCardsTest, TheMissionPassGetsAColumnOfItsOwn) {
    struct ExpNode : MissionPassExpNode {
        void updateExp(std::string_view tier, int) override { setMark("tier", tier); }
        void setForceHide(bool hidden) override { setVisible(!hidden); }
        void flyNode(Node&, Vec2, float, float) override { setMark("flew", true); }
    };
    struct Pass : MissionPassNewController {
        Own<MissionPassExpNode> createExpNode() override { return std::make_unique<ExpNode>(); }
    };
    logInFor({mission(3, 100)});
    // The controller is replaced before the dashboard opens, since the cards ask it for their node
    // when they are built.
    app().replace<Pass>();
    openDashboard();
    const Node* exp = shown(on(3, "mp_parent.mp_node"));
    ASSERT_TRUE(exp);
    EXPECT_EQ(exp->mark("tier"), "legend");
    // The card's own exp_node moves left to make room for the second column.
    EXPECT_EQ(shown(on(3, "exp_node"))->position().x, -52);
    tap(on(3, "collect_btn"));
    play(5);
    EXPECT_TRUE(exp->mark("flew") && exp->visible());
}

TEST_F(RazododCardsTest, OnlyMissionSixPaysHalloweenTokensAndItsBadgeGoesWithThem) {
    open({"activity on halloween_store", mission(5, 100), mission(6, 100)});
    const HalloweenStore& store = activity<ActivityComponent_Festival>().halloweenStore;
    EXPECT_FALSE(shown(on(5, "halloween_store")));
    tap(on(5, "collect_btn"));
    play(5);
    EXPECT_EQ(store.getHalloweenStoreToken(), 0);

    EXPECT_EQ(textOf(on(6, "halloween_store.node_h.num")), "X50");
    // The late answer keeps the collect open for five seconds, so the badge and the tokens are
    // checked across the wait as well.
    order("late 5 bc_collect_mission");
    tap(on(6, "collect_btn"));
    play(8);
    EXPECT_EQ(store.getHalloweenStoreToken(), 50);
    // Without a slot in the path this looks at any card, so the badge may not turn up elsewhere
    // either.
    EXPECT_FALSE(shown("mission_item.halloween_store"));
    // After the new login the tokens come from the server's account, which must agree with the 50
    // counted here.
    step("relogin");
    EXPECT_EQ(activity<ActivityComponent_Festival>().halloweenStore.getHalloweenStoreToken(), 50);
}

TEST_F(RazododCardsTest, TheHighLimitMarkStaysWithItsSlot) {
    logInFor({"activity on 24020", mission(1, 0), R"(razodod mission 2 {"type": 1, "theme_id": 102, "target": 5})"});
    // The flag is set before the dashboard is opened, because the cards are built from it.
    Themes::getInstance().THEME_LIST[101].highLimit = true;
    openDashboard();
    ASSERT_TRUE(shown(on(1, "high_limit_icon")));
    EXPECT_FALSE(shown(on(2, "high_limit_icon")));
    // Slot 2 plays theme 102, which has no mark. The reused card must therefore hide the one it
    // showed for theme 101.
    static_cast<BCMissionCard*>(shown("mission1.mission_item"))->updateNode(2);
    EXPECT_FALSE(shown(on(1, "high_limit_icon")));
}

TEST_F(RazododCardsTest, TheTutorialGivesItsCardsBackAndCollectsTheOneThatIsTapped) {
    open({mission(3, 100)}, 1);
    EXPECT_FALSE(shown("mission3.mission_item"));  // it is lifted
    // Leaving in the middle puts the lifted card back and keeps step 1, so the tutorial begins
    // again at the next opening.
    step("back");
    play(1);
    EXPECT_FALSE(shown("bc_guide") || shown("mission_item"));
    EXPECT_EQ(razodod().getLocalGuideIndex(), 1);

    openDashboard();
    const Node* button = shown("collect_btn");
    ASSERT_TRUE(button);
    // The touch is given to the input at the middle of the lifted button, whose path no longer
    // runs through its slot.
    const Vec2 middle = button->worldPoint(button->size().center());
    app().input().touchBegan(middle);
    app().input().touchEnded(middle);
    play(6);
    EXPECT_FALSE(razodod().isGuideEnable());
    // Both slots show go_btn afterwards, so slot 3 has its next mission and its card is back in
    // place.
    EXPECT_TRUE(shown(on(3, "go_btn")) && shown(on(4, "go_btn")));
    step("razodod settled 50");
}

TEST_F(RazododCardsTest, TheOfferOfAnotherMissionClosesWhenItIsRefused) {
    logInFor({});
    step("popup razodod_uzederezu_mission_refresh");
    tap("btn_right");  // he has no video mission
    step("wait gone btn_right within 3");
    // The request goes out once, and the dialog closes although it is refused.
    EXPECT_EQ(sent("bc_replace_mission").size(), 1u);
}

}
}
