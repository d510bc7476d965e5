/*
 * Checks the season game of shops, goods and bags against a live server, by way of its controllers
 * as well as its dialogs and footer entries. A test sets up the season with orders, acts as the
 * player or calls a controller, and often forces a keep-alive to see whether the client's own
 * state survives the server's. Several tests break or delay the line, since prizes must be paid
 * once and the chain of prize windows must go on all the same. The model is what most results are
 * read from, while controllers change it and the entries and dialogs show it.
 */
#include "engine/audio/Audio.h"
#include "engine/scene/Sprite.h"
#include "src/Common/GameScene.h"
#include "src/Common/ServerClock.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwDialog.h"
#include "src/Systems/AroundTheWorld/AtwEntries.h"
#include "src/Systems/AroundTheWorld/AtwLinks.h"
#include "src/Systems/AroundTheWorld/AtwLocalKeys.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/AtwStore.h"
#include "src/Systems/AroundTheWorld/GoodsIcon.h"
#include "src/Systems/AroundTheWorld/PrizeChain.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/ScreenControl.h"
#include "tests/client/CommandWalk.h"

namespace ravo {
namespace {

struct AtwControllerTest : CommandWalk {
    // The two basic orders are put in front, so a test's own orders run after them and can change
    // what they set. The season's resources are loaded before canPlay is asked.
    void start(std::vector<std::string> orders = {}) {
        orders.insert(orders.begin(), {"on atw", "level 20"});
        logIn(orders);
        step("atw download");
        play(2);
        ASSERT_TRUE(atw().canPlay());
    }
    // Moving the server's clock on makes a keep-alive come, which overwrites the client's data
    // with the server's. Tests call this to see what remains of a local change.
    void keepAlive() {
        step("server clock 1");
        play(1);
    }
};

TEST_F(AtwControllerTest, EachPrizeIsPaidOnceOnABadLine) {
    const auto showBalance = [] { atw().showBalance(); };
    walkCommands({{.command = "collect_atw_product",
                   .orders = {"on atw", "atw season 15", "atw fill 1 2"},
                   .send = [] { EXPECT_TRUE(atw().sendCollectATWProduct(1, 2) && !atw().sendCollectATWProduct(1, 2)); },
                   .fields = {"product_idx", "shop_idx"},
                   .finish = showBalance},
                  {.command = "collect_atw_all_shop",
                   .orders = {"on atw", "atw season 15", "atw collected 10"},
                   .send = [] { atw().sendCollectATWAllShop(); },
                   .finish = showBalance}});
}

TEST_F(AtwControllerTest, TheSeasonsPrizeFollowsTheLastShopsAlsoOnALostLine) {
    for (const std::string fault : {"cut before", "cut after", "offline"}) {
        SCOPED_TRACE(fault);
        // Nine of the ten shops have had their prize paid. The last one is therefore due first,
        // and the season's prize has to follow it.
        start({"set atw.guide 7", "atw season 15", "atw collected 10",
               "set atw.shop_collected [1, 1, 1, 1, 1, 1, 1, 1, 1, 0]"});
        bool hasEnded = false;
        atwPrizes().checkPrizeCollectable(false, SharedCallback([&] { hasEnded = true; }));
        play(3);
        ASSERT_TRUE(popups().getDialog(ATW_POPUP::SHOP_PRIZE));
        // For the offline case the answer is made late as well, so that the line is down before it
        // can arrive.
        order((fault == "offline" ? "late 1" : fault) + " collect_atw_shop");
        if (fault == "offline") step("offline");
        tap("collect_btn");
        play(15);  // so the answer comes when the first time-out is over
        if (fault == "offline") step("online");
        play(25);
        EXPECT_TRUE(popups().getDialog(ATW_POPUP::SEASON_PRIZE));
        // The season's prize is still waiting to be collected, so the chain must not have reported
        // its end.
        EXPECT_FALSE(hasEnded);
    }
}

TEST_F(AtwControllerTest, AfterSeason7sPrizeTheWildBagsPageStaysOpen) {
    start({"atw season 7 2", "set atw.guide 7", "atw collected 10", "atw wild 500"});
    atwKeys::setHasShowPlusDialog();  // he has seen the intro
    atwPrizes().checkPrizeCollectable();
    play(8);
    ASSERT_TRUE(popups().getDialog(ATW_POPUP::SEASON_PRIZE));
    tap("collect_btn");
    play(8);
    EXPECT_TRUE(popups().getDialog(ATW_POPUP::WILD_BAG));
}

TEST_F(AtwControllerTest, OpenedBagsLeaveTheGoodsAsTheServerHasThem) {
    start({"atw bags 2 0 1 0 1"});
    atw().sendOpenBagOneType(3);
    play(1);
    // Of the bags 2, 0, 1, 0, 1 the only one of the third type has been opened, which leaves 2 + 1
    // = 3.
    EXPECT_EQ(atwEntries().getLobbyCount(), 3);
    atw().sendOpenBagOneAll();
    play(1);
    // The client adds the opened goods itself. This copy is compared with what the keep-alive
    // brings, so any difference between the two calculations shows up.
    const Value added = atwModel().getAllCommodityData();
    keepAlive();
    EXPECT_EQ(added, atwModel().getAllCommodityData());
    // The two bags of the first type give 60 points each, the other two 300 and 1200, which makes
    // 1620.
    EXPECT_EQ(atwModel().getSeasonProgressData().current, 2 * 60 + 300 + 1200);

    atw().sendOpenBagOneAll();  // refused: none is left
    play(1);
    EXPECT_FALSE(atw().getBagFieldBtn());
}

TEST_F(AtwControllerTest, TheTutorialGrantsItsBagsOnce) {
    start();
    for (int i = 0; i < 4; ++i) atw().nextGuide();
    play(1);
    EXPECT_TRUE(atwModel().isGuideEnd());
    EXPECT_EQ(sent("atw_guide").front()["index"], 4);
    EXPECT_EQ(atwModel().getATWBagNum(), (AtwBagCounts{1, 1, 0, 0, 0}));
}

TEST_F(AtwControllerTest, AnAllocationOutlastsAKeepAlive) {
    start({"atw wild 15"});
    // Places the bag's points on the goods without sending them yet. All 15 are used, so the
    // keep-alive must leave 0 to place, although the server still counts the bag as full.
    atw().stepWildBag({2, 1}, true);
    keepAlive();
    EXPECT_EQ(atw().wild().getWildBagPoint(), 0);
    bool chainEnded = false;
    // Has to be set before the bag is consumed, because the reply to that is what ends the chain.
    atw().setPrizeCollectCallback([&] { chainEnded = true; });
    atw().ConsumeAtwWildBag();
    play(1);
    EXPECT_TRUE(chainEnded);
    EXPECT_EQ(atwModel().getCommodityProgress(2, 1).current, 15);
    EXPECT_EQ(atwModel().getWildBagCount(), 0);
}

TEST_F(AtwControllerTest, AnAllocationOutlastsTheExactEndOfItsBagButNotAnotherBag) {
    start({"atw wild 15"});
    // Hands the same bag back with a shifted end, as a server's update would.
    const auto moveEnd = [](double seconds) {
        Value bag = atwModel().getWildBagInfo(1);
        bag.set("end_ts", bag["end_ts"].asNumber() + seconds);
        atw().setWildBagInfo(Value::list().push(bag));
    };
    atw().stepWildBag({2, 1}, true);
    // A shift of 4 seconds still counts as the same bag, so what was placed stays placed. The
    // shift of an hour below makes it another bag, and all 15 points are free again.
    moveEnd(-4);
    EXPECT_EQ(atw().wild().getWildBagPoint(), 0);
    moveEnd(3600);
    EXPECT_EQ(atw().wild().getWildBagPoint(), 15);
}

TEST_F(AtwControllerTest, AWildBagThatHasEndedGivesWayToTheNextAtOnce) {
    start({"atw wild 15", "atw wild 40"});
    Value bags = atwModel().getWildBags();
    // The server's time is in milliseconds and end_ts in seconds, hence the division. The first
    // bag has 2 seconds left, and the play(3) below carries it past its end without any word from
    // the server.
    bags.edit(0).set("end_ts", getServerTime() / 1000 + 2);
    atw().setWildBagInfo(bags);
    EXPECT_EQ(atw().wild().getWildBagTotalPoint(), 15);
    play(3);
    EXPECT_EQ(atw().wild().getWildBagTotalPoint(), 40);
    atw().stepWildBag({2, 1}, true);
    // The second bag now moves to the front of the list. Its allocation must follow the bag and
    // not the position: 2 of its 40 points are placed, so 38 remain.
    atw().setWildBagInfo(Value::list().push(bags[1]));
    EXPECT_EQ(atw().wild().getWildBagPoint(), 38) << "what he placed is lost when the server drops the ended bag";
}

TEST_F(AtwControllerTest, APrizePopupThatDiesUnclosedGivesTheMusicBack) {
    start({"atw fill 1 2"});
    const float volume = app().audio().musicVolume();
    atwPrizes().checkPrizeCollectable();
    play(1);
    ASSERT_LT(app().audio().musicVolume(), volume);
    // Takes the popup out of the scene without closing it, so no closing step runs. The lowered
    // music must come back all the same.
    popups().getDialog(ATW_POPUP::COMMODITY_PRIZE)->removeFromParent();
    play(0.1);
    EXPECT_EQ(app().audio().musicVolume(), volume);
}

TEST_F(AtwControllerTest, TheRoundFullQuestionKeepsOrClosesTheMainDialog) {
    start({"set atw.guide 7"});
    atwOpeners().showAtwDialog();
    play(4);
    order("atw collected 9");
    order("atw fill 10 0");
    keepAlive();
    // The order of the choices matters: btn_go keeps the main dialog open, so the question can be
    // asked again, while btn_quit closes it.
    for (const auto& [choice, dialogs] : {std::pair{"btn_go", 1}, std::pair{"btn_quit", 0}}) {
        step("back");
        play(1);
        step(std::string("tap ") + choice);
        play(1);
        EXPECT_EQ(atwOpeners().handOver().getDialogCount(), dialogs) << choice;
    }
}

TEST_F(AtwControllerTest, ACountedDialogTurnsTheScreenUntilTheSeasonChanges) {
    start({"atw season 12"});
    ScreenControl::getInstance().setScreenOrientation(true);
    const std::string music = AudioControl::getInstance().getCurMusicParams()->audioFile;
    int seasonAtClose = 0;
    // The callback reads the season at the moment of closing. It must still be 12, which shows
    // that the dialog closes before the new season's data takes over.
    openDialog(makeCreatorNode<AtwDialog>("shop_item_single", AtwFrame{.counted = true, .playsMusic = true}), 0,
               [&] { seasonAtClose = atwModel().getCurrentSeason(); });
    play(1);
    EXPECT_FALSE(ScreenControl::getInstance().isPortrait);
    EXPECT_TRUE(AudioControl::getInstance().getCurMusicParams()->audioFile.starts_with("around_the_world_season_12"));
    order("atw season 15");
    keepAlive();
    EXPECT_EQ(seasonAtClose, 12);
    // The dialog was counted, and with the count back at 0 the earlier orientation and the earlier
    // music have to return.
    EXPECT_EQ(atwOpeners().handOver().getDialogCount(), 0);
    EXPECT_TRUE(ScreenControl::getInstance().isPortrait);
    EXPECT_EQ(AudioControl::getInstance().getCurMusicParams()->audioFile, music);
}

TEST_F(AtwControllerTest, TheGoodsIconShowsTheSeasonsGoods) {
    start({"atw collected 9", "atw fill 10 7 300"});
    scene()->addChild(getAtwSingleShopItem({.goods = {10, 7}, .point = 1200}), 5)->setPosition({640, 360});
    play(0.1);
    // The 1,200 points to be added appear only in their own label; the progress shows what the
    // player has now.
    EXPECT_EQ(textOf("progress_label"), "1000/1300");
    EXPECT_EQ(textOf("add_points"), "+1,200");
    EXPECT_TRUE(showsText("Grand Diamond"));
    EXPECT_EQ(shown("star_sp_5")->position().x, 50);
    // Compares the frames and not the paths, which proves that the picture was taken from the
    // folder of the running season.
    EXPECT_EQ(static_cast<Sprite*>(shown("icon_sp"))->frame(),
              Sprite::create("#around_the_world_season_15/textures/goods/10_7.png")->frame());
    // This skeleton is shared by the seasons, so its path names none.
    EXPECT_EQ(atwRes().getSpinePath("shop_item_tag"), "around_the_world/spines/shop_item_tag/spine");
}

TEST_F(AtwControllerTest, TheExchangePaysOnce) {
    start({"set atw.store_point 40", "set atw.need_exchange 1"});
    EXPECT_EQ(atwStore().getStoreItempriceLabel("bag_deluxe"), 500);
    atwStore().sendCollectAtwStorePointPrize();
    play(2);
    step("back");
    play(4);
    EXPECT_FALSE(atwModel().isNeedExchange());
    step("expect ledger");
}

TEST_F(AtwControllerTest, ANewlyUnlockedEntryShowsADotUntilItIsTapped) {
    // Logs in directly because start would add level 20, and the entry has to be locked at first.
    logIn({"on atw", "atw bags 2"});
    play(1);
    EXPECT_FALSE(shown("a_set.root.red_dot"));
    order("level 20");
    step("relogin");
    step("atw download");
    play(2);
    EXPECT_TRUE(shown("a_set.root.red_dot"));
    tap("a_set.root.btn");
    play(0.5);
    EXPECT_TRUE(shown("atw.root.red_dot"));
    // The red dot takes the place of the badge until the entry has been tapped.
    EXPECT_FALSE(shown("atw.root.badge"));
    tap("atw.root.btn");
    EXPECT_FALSE(shown("a_set.tip_node"));
    EXPECT_FALSE(shown("a_set.root.red_dot"));
    EXPECT_TRUE(shown("a_set.root.badge"));
}

TEST_F(AtwControllerTest, TheFooterBubbleOutlastsAKeepAliveAndClosesAtAnyOtherTouch) {
    start();
    // The first round touches the button that opened the bubble, the second another entry. Both
    // must close it, and the check at the head of the loop sees the result of the round before.
    for (const char* elsewhere : {"a_set.root.btn", "inbox.root.btn"}) {
        EXPECT_FALSE(shown("atw"));
        tap("a_set.root.btn");
        keepAlive();
        EXPECT_TRUE(shown("atw"));
        tap(elsewhere);
        play(0.5);
    }
    EXPECT_FALSE(shown("atw"));
}

TEST_F(AtwControllerTest, ABagsReplyHandsTheBoostersExtrasToTheStore) {
    start({"on challenge", "atw bags 2"});
    StoreControl& store = StoreControl::getInstance();
    // Emptied first, so that what is read later can only come from the reply to the opened bags.
    store.setCommonBoosterExtraData({});
    atw().sendOpenBagOneAll();
    play(1);
    const Value extras = store.getCommonBoosterExtraData();
    EXPECT_EQ(extras["type"].text(), "atw");
    EXPECT_EQ(extras["1"].size(), 3u);

    // A refresh that brings nothing must leave the extras as they are.
    atwLinks().refreshCActivityData(Value::map());
    EXPECT_EQ(store.getCommonBoosterExtraData(), extras);
}

TEST_F(AtwControllerTest, TheRedDotLightsForNewBagsOnly) {
    start({"set atw.red_dot 1", "atw bags 2"});
    EXPECT_EQ(atwEntries().getLobbyCount(true), 1);
    atwEntries().setClickedNewRed();
    // Without the second argument the bags are only counted anew, so the dot he has tapped away
    // stays off. With true they are new bags and light it again.
    atw().setATWBagNum(Value::list({0, 2}));
    EXPECT_EQ(atwEntries().getLobbyCount(true), 0);
    atw().setATWBagNum(Value::list({1}), true);
    EXPECT_EQ(atwEntries().getLobbyCount(true), 1);
}

}
}
