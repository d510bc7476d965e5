/*
 * Plays the season map in a running game and checks what its buttons, prizes and side activities
 * open, send and pay. A case typically logs in with orders that prepare the player's state, enters
 * the map from the footer, taps nodes by name and lets time run before it looks. Where the
 * server's state changes while the map is open, a server clock step and some play time usually
 * follow, so that the client can take it in. The checks read the open dialogs, the commands sent,
 * the season's model and the player's coins.
 */
#include "rig/PopupSteps.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/ACommon/ActivityComponent_ACommon.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/Map/GoodsDialogs.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

struct AtwMapTest : LiveGame {
    // The two basic orders go in front of the case's own, which can therefore build on a running
    // season and a player of level 20.
    void openMain(std::vector<std::string> orders) {
        orders.insert(orders.begin(), {"on atw", "level 20"});
        logIn(orders);
        step("atw download");
        play(2);
        enterFromFooter();
    }
    // The clock step and the play time let the open map notice the end, so a caller can check
    // right afterwards what has disappeared.
    void end(const std::string& activity) {
        order("activity off " + activity);
        step("server clock 1");
        play(3);
    }
    // Stands apart from openMain because some cases come back to the map after a relogin or after
    // leaving it, when the download is already done.
    void enterFromFooter() {
        tap("a_set.root.btn");
        play(0.5);
        tap("atw.root.btn");
        play(2);
    }
};

TEST_F(AtwMapTest, TheTutorialEndsBeyondTheFirstShop) {
    openMain({"atw collected 2"});
    EXPECT_TRUE(atwModel().isGuideEnd());
    EXPECT_EQ(sent("atw_guide").size(), 1u);
    EXPECT_FALSE(showsText("Welcome aboard"));
}

TEST_F(AtwMapTest, AnEmptyFieldExplainsAndSendsNothing) {
    // Guide 7 keeps the tutorial out of the way; the cases that are not about the tutorial start
    // like this.
    openMain({"set atw.guide 7"});
    tap("btn_open_all");
    play(1);
    EXPECT_TRUE(showsText("earn more bags"));
    EXPECT_TRUE(sent("open_all_atw_bag").empty());
    // The hint has no button to close it: it has to be gone by itself after this wait.
    play(4);
    EXPECT_FALSE(showsText("earn more bags"));
}

TEST_F(AtwMapTest, ClosingAsksWhileTheLastPrizesWait) {
    openMain({"set atw.guide 7", "atw collected 9"});
    // The goods are filled after the map has opened, so the prizes are waiting when the player
    // wants to leave, and going back brings the question instead of closing at once.
    step("server atw fill 10 0");
    step("server clock 1");
    play(1);
    step("back");
    play(1);
    EXPECT_TRUE(popups().getDialog(ATW_POPUP::FULL_SEASON));
    EXPECT_TRUE(showsText("SEASON PRIZE"));
}

TEST_F(AtwMapTest, AFullRoundOffersItsPrizesAndKeepsTheBags) {
    openMain({"set atw.guide 7", "atw collected 9", "atw bags 0 0 0 0 2", "atw wild 500"});
    step("server atw fill 10 0");
    step("server clock 1");
    // All three ways to open a bag must lead to the waiting prize. It is hidden after each round,
    // because a dialog left open would satisfy the next round's check without its button having
    // done anything.
    for (const char* bag : {"btn_open_all", "bag_5.btn_open", "wild_bag_node.btn_open"}) {
        tap(bag);
        play(1);
        Dialog* prize = popups().getDialog(ATW_POPUP::COMMODITY_PRIZE);
        ASSERT_TRUE(prize) << bag;
        prize->hide();
        play(1);
    }
    EXPECT_TRUE(sent("open_all_atw_bag").empty());
    EXPECT_TRUE(sent("open_atw_bag").empty());
}

TEST_F(AtwMapTest, InSeason7AFullRoundSendsThePlayerToItsShops) {
    openMain({"atw season 7", "set atw.guide 7", "atw fill", "atw bags 0 0 0 0 2", "atw wild 500"});
    // Season 7 answers the same situation with another dialog: the goods are collected by hand in
    // their shops, so the player is sent there and no bag is spent.
    for (const char* bag : {"btn_open_all", "wild_bag_node.btn_open"}) {
        tap(bag);
        play(1);
        ASSERT_TRUE(popups().getDialog(ATW_POPUP::FULL_SEASON)) << bag;
        tap("btn_go");
        play(1);
    }
    EXPECT_TRUE(sent("open_all_atw_bag").empty());
}

TEST_F(AtwMapTest, AShopsPrizeFollowsTheGoodsThatWereCollectedOnItsPage) {
    openMain({"atw season 7", "set atw.guide 7", "atw fill 1 0"});
    tap("shop_1.level_item.root.item_btn");
    play(2);
    for (const char* goods : {"goods_1", "goods_2", "goods_3"}) {
        // Checked before each tap, so the shop's prize may not show up after the first or the
        // second goods, only after the third.
        EXPECT_FALSE(popups().getDialog(ATW_POPUP::SHOP_PRIZE));
        tap(std::string(goods) + ".root.btn_collect");
        play(4);
    }
    EXPECT_TRUE(popups().getDialog(ATW_POPUP::SHOP_PRIZE));
}

TEST_F(AtwMapTest, AutomaticSpinsGoOnAfterPrizesThatOpenTheMap) {
    logIn({"on atw", "level 20", "set atw.guide 7", "atw fill 1 1"});
    step("atw download");
    tap("theme_102");
    step("wait node btn_spin");
    play(3);
    // Holding the button brings up the choice of how many spins to run; a plain tap would make a
    // single spin and leave nothing to resume.
    step("hold btn_spin");
    play(1);
    tap("btn_100");
    // Comes after the automatic spins have started, so that the prize interrupts them.
    step("server atw dashboard 1");
    step("wait node collect_btn within 40");
    step("wait node btn_open_all");  // below the prize
    // The map has to close without a tap, or the spins behind it could not go on.
    step("wait gone btn_open_all within 60");
    EXPECT_EQ(sent("collect_atw_product").size(), 1u);
    EXPECT_TRUE(themeCtl()->spinButton().isAutoSpin());
    step("expect ledger");
}

TEST_F(AtwMapTest, AGoodsThatAVideoCompletesPaysAtOnce) {
    openMain({"on ads", "set atw.guide 7", "set atw.bag_videos 1", "atw fill 0 0 10"});  // every second one pays points
    step("ads ready");
    step("server clock 1");
    play(1);
    tap("ad_btn");
    step("wait text \"Reward earned\"");
    tap("btn_leave");
    step("wait text \"YOUR GOODS\"");
    // The message about the video's points comes first; the prize of the goods they complete
    // follows later without another tap, hence the long wait below.
    EXPECT_FALSE(popups().getDialog(ATW_POPUP::COMMODITY_PRIZE));
    play(20);
    EXPECT_TRUE(popups().getDialog(ATW_POPUP::COMMODITY_PRIZE));
}

TEST_F(AtwMapTest, BothWildBagsOpenTheWildBagsPageOverTheMap) {
    openMain({"set atw.guide 7"});
    step("server atw wild 500");  // while the map is open
    step("server clock 1");
    play(1);
    for (const char* bag : {"bag_icon.btn_bag", "wild_bag_node.btn_open"}) {
        // The address is kept to prove that the page lies over the very same map; a map closed and
        // opened again would show the same things but be another dialog.
        const Dialog* map = popups().getDialog(ATW_POPUP::LEVEL);
        tap(bag);
        play(2);
        Dialog* page = popups().getDialog(ATW_POPUP::WILD_BAG);
        ASSERT_TRUE(page) << bag;
        EXPECT_EQ(popups().getDialog(ATW_POPUP::LEVEL), map) << bag;
        page->hide();
        play(2);
    }
}

TEST_F(AtwMapTest, AShopsPrizeLeadsToTheQuestionForARating) {
    logIn({"on atw gifts", "level 20", "set atw.guide 7", "atw collected 1", "set atw.shop_collected [0]"});
    step("atw download");
    tap("theme_102");
    play(5);
    // The shop's prize is collected before the map opens; the question for a rating then comes on
    // leaving the map.
    atw().sendCollectATWShop(1);
    atwOpeners().showLevelDialog();
    play(3);
    step("back");
    play(2);
    EXPECT_TRUE(popups().getDialog("rate_us"));
}

TEST_F(AtwMapTest, TheEarlySeasonsTutorialLeadsThroughTheFirstShop) {
    openMain({"atw season 1"});
    tap("guide_1.tip_node.guide_btn");
    play(1);
    tap("level_item.root.item_btn");
    play(2);
    ASSERT_TRUE(popups().getDialog(ATW_POPUP::SHOP));
    // The shop closes with the first of these taps, and the index must move up by one with each,
    // so a step that is skipped or shown twice fails at once.
    for (const int guide : {3, 4, 5, 6}) {
        EXPECT_EQ(atwModel().getGuideIndex(), guide);
        tap("guide_" + std::to_string(guide) + ".tip_node.guide_btn");
        play(2);
        EXPECT_FALSE(popups().getDialog(ATW_POPUP::SHOP));
    }
    EXPECT_TRUE(shown("shop_1.level_item")) << "back in its row";
    // The tutorial's last step is the real button: one tap both ends the guide and opens the bags.
    tap("btn_open_all");
    play(1);
    EXPECT_TRUE(atwModel().isGuideEnd());
    EXPECT_EQ(sent("open_all_atw_bag").size(), 1u);
}

TEST_F(AtwMapTest, TheFinalSetRaisesWhatAGoodsShowsAndPays) {
    openMain({"set atw.guide 7", "activity on atw_final_set"});
    tap("shop_1.level_item.root.item_btn");
    play(3);
    // The amount in the prize label already includes the raise, so the balance below must grow by
    // exactly 3,000 and not by a further half.
    EXPECT_EQ(textOf("goods_1.root.final_set.label"), "+50%");
    EXPECT_EQ(textOf("goods_1.root.prize.label_coins"), "3,000");
    step("server atw fill 1 1");
    step("server clock 1");
    step("wait node btn_collect");
    const double before = User::getInstance().getCoins();
    tap("btn_collect");
    play(6);
    EXPECT_EQ(User::getInstance().getCoins(), before + 3'000);
    EXPECT_FALSE(shown("goods_1.root.final_set"));
    step("expect ledger");
    // The second goods is still uncollected and keeps its label until the activity ends, while the
    // collected one has lost its label already.
    ASSERT_TRUE(shown("goods_2.root.final_set"));
    end("atw_final_set");
    EXPECT_FALSE(shown("goods_2.root.final_set"));
}

TEST_F(AtwMapTest, AGoodsThatWaitsAtTheFinalSetsEndKeepsItsRaise) {
    openMain({"set atw.guide 7", "activity on atw_final_set", "atw fill 1 1", "atw fill 1 2"});
    // The balance is read just before the tap, so each call measures one prize only.
    const auto collects = [this] {
        EXPECT_TRUE(showsText("3,000"));
        const double before = User::getInstance().getCoins();
        tap("collect_btn");
        play(6);
        EXPECT_EQ(User::getInstance().getCoins(), before + 3'000);
    };
    end("atw_final_set");
    collects();
    // The activity runs again while the second goods is still waiting. Its prize was raised
    // before, so a second raise would pay 4,500 instead of 3,000.
    order("activity on atw_final_set");
    step("relogin");
    enterFromFooter();
    play(2);
    collects();  // and no second raise
    step("expect ledger");
}

TEST_F(AtwMapTest, TheShopButtonOpensTheHotDealEachTime) {
    openMain({"on store", "set atw.guide 7"});
    // The second round proves that closing the deal leaves the button able to open it again.
    for (int round = 0; round < 2; ++round) {
        tap("btn_shop");
        play(2);
        EXPECT_TRUE(popups().getDialog("deal"));
        step("back");
        play(2);
    }
}

TEST_F(AtwMapTest, TheEntranceOpensItsActivityAndGoesWithIt) {
    openMain({"on store", "set atw.guide 7", "activity on atw_wild_bag_game"});
    tap("entrance_btn");
    play(2);
    EXPECT_TRUE(popups().getDialog("atw_wild_bag_game_popup"));
    step("back");
    play(2);
    // Visiting the activity must not use up its entrance; only the end of the activity takes it
    // away.
    ASSERT_TRUE(shown("entrance_btn"));
    end("atw_wild_bag_game");
    EXPECT_FALSE(shown("entrance_btn"));
}

TEST_F(AtwMapTest, AWildBagThatIsBoughtOnTheMapIsThereAtOnce) {
    openMain({"on store", "set atw.guide 7", "activity on atw_wild_bag_game"});
    tap("entrance_btn");
    play(2);
    // The collect button is tapped twice, since two pages in a row carry a button of that name.
    for (const char* button : {"line1.btn", "btn_pay", "btn_collect", "btn_collect"}) {
        tap(button);
        play(3);
    }
    step("back");  // what he has won
    play(2);
    EXPECT_TRUE(shown("btn_open_all"));
    EXPECT_EQ(atwModel().getWildBagCount(), 1);
    // Closing the map is the moment when a prize that was still noted as waiting would pop up
    // again.
    tap("btn_close");
    play(3);
    EXPECT_FALSE(frontDialog()) << "the same prize, once more";
    EXPECT_EQ(sent("collect_choose_one").size(), 1u);
}

TEST_F(AtwMapTest, TheSeasonsLastDealAddsBags) {
    openMain({"on store", "set atw.guide 7", "set purchases.count 1", "activity on atw_deal"});
    tap("entrance_btn");
    play(2);
    tap("btn_buy");
    play(1);
    tap("btn_pay");
    play(3);
    tap("btn_collect");
    play(6);
    // One count for each kind of bag: the deal brings two of the second kind and one of the
    // fourth.
    EXPECT_EQ(atwModel().getATWBagNum(), (AtwBagCounts{0, 2, 0, 1, 0}));
    step("expect ledger");
}

TEST_F(AtwMapTest, TheLastBankOfABagBlastAddsABagAndTakesTheEntrance) {
    openMain({"on store", "set atw.guide 7", "activity on atw_bag_blast", "set atw_bag_blast.banks 2"});
    tap("entrance_btn");
    play(2);
    tap("btn_bank");
    play(2);
    tap("btn_price");
    play(1);
    tap("btn_pay");
    play(3);
    tap("btn_collect");
    play(6);
    EXPECT_EQ(atwModel().getATWBagNum(), (AtwBagCounts{0, 0, 0, 0, 1}));
    EXPECT_TRUE(shown("btn_open_all"));
    // With the last bank bought nothing is left to offer, so the entrance goes although the
    // activity has not been switched off.
    EXPECT_FALSE(shown("entrance_btn"));
    step("expect ledger");
}

TEST_F(AtwMapTest, AnActivityWithNothingToOfferLeavesTheEntranceEmpty) {
    openMain({"set atw.guide 7", "activity on atw_bag_blast"});
    for (const int collected : {2, 3}) {
        // The map is left before the data changes, so that the entrance is judged anew on the next
        // entry: 2 of 3 collected shows it, 3 of 3 does not.
        step("back");
        play(2);
        const Value status = Value::map({{"collect_count", collected}, {"max_count", 3}});
        ActivityComponent_ACommon::getInstance().setData(Value::map({{"bank_discount_status", status}}), {});
        enterFromFooter();
        EXPECT_EQ(shown("entrance_btn") != nullptr, collected < 3);
    }
}

TEST_F(AtwMapTest, TheDetailNamesThePrizesThatTheLastGoodsSetsFree) {
    using Detail = ATW_Shop_Item_Detail_Dialog;
    const auto goods = [](int collected) { return Value::map({{"target", 10}, {"collected", collected}}); };
    // The goods asked about is the first of shop 1 and is itself uncollected. Its neighbour
    // decides whether it completes the shop, and the last goods of shop 2 whether it completes the
    // season as well.
    const auto variant = [&](int neighbour, int otherShop) {
        SeasonModel model;
        const Value shops =
            Value::list({Value::list({goods(0), goods(neighbour)}), Value::list({goods(1), goods(otherShop)})});
        model.store(Value::map({{"all_shop_goods", shops}}));
        return Detail::variantOf(model, {1, 1});
    };
    EXPECT_EQ(variant(0, 1), Detail::Variant::Normal);
    // The neighbour is collected but shop 2 still lacks one, so only the shop's prize comes free.
    EXPECT_EQ(variant(1, 0), Detail::Variant::Shop);
    EXPECT_EQ(variant(1, 1), Detail::Variant::Season);
}

}
}
