/*
 * Drives the challenge page's widgets inside a running game that the fixture has logged in. Small
 * parts hang on a page node in the scene and are read back by node name; purchases, the plain
 * challenge and crazy_click go through typed steps, as a player would. Game time moves with play
 * and the wait steps, so checks between two of them fix the order in which things happen. The
 * prize table needs no game and is compared as text.
 */
#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "engine/storage/Settings.h"
#include "server/Account.h"
#include "src/Absent/BuildYourDreamController.h"
#include "src/Common/AudioControl.h"
#include "src/Common/GameScene.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"
#include "src/Systems/ChallengePage/BoosterExtraNode.h"
#include "src/Systems/ChallengePage/ChallengeMenu.h"
#include "src/Systems/ChallengePage/Entrances.h"
#include "src/Systems/ChallengePage/LuckyLootFlight.h"
#include "src/Systems/ChallengePage/PrizeTable.h"
#include "tests/client/LiveGame.h"

namespace ravo {

namespace {

struct ChallengeWidgets : LiveGame {
    ChallengeWidgets() {
        logIn({"on challenge", "level 20", "challenge guide 6", "challenge game bingo"});
        play(4);
        page = scene()->addChild(Node::create(), 5);
        page->setPosition({640, 400});
    }
    Node* page;
};

// Empty nodes stand in for the progress drawings, so the booster panel can be built without a real
// dream.
struct DrawnDream : BuildYourDreamController {
    Own<Node> getBydProgressNode(int) override { return Node::create(); }
    Own<Node> getGuruBydProgressNode() override { return Node::create(); }
};

/// "R|" is the round's row with a separator, "L1" a level's, "D1" a dash's; then its coins.
std::string describeRows(const Value& levels, std::string_view tag) {
    const Value dashes = Value::map({{"2", Value::map({{"coins", 9}})}});
    const Value total = Value::map(
        {{"total_level_prize", Value::map({{"byd", levels}})}, {"total_dash_prize", Value::map({{"byd", dashes}})}});
    std::string text;
    for (const ChallengePrizeRow& row : challengePrizeRows(total, tag, "byd")) {
        // kind indexes the letters, so the enum has to keep round, level and dash as 0, 1 and 2.
        // Adding a char to a std::string joins text here, not numbers.
        text += "RLD"[static_cast<int>(row.kind)] + std::to_string(row.number);
        if (row.prize) text += "=" + std::to_string(row.prize["coins"].asInt());
        text += row.hasLine ? "| " : " ";
    }
    return text;
}

}

TEST(ChallengePrizeTable, ListsRoundLevelsAndDashes) {
    const auto coins = [](int count) { return Value::map({{"coins", count}}); };
    const std::string twoLevels = "R0| L1=5 L2=6| D1 D2=9 D3 ";
    EXPECT_EQ(describeRows({}, "bingo"), "R0| D1 D2=9 D3 ");
    EXPECT_EQ(describeRows("nonsense", "bingo"), "R0| D1 D2=9 D3 ");
    EXPECT_EQ(describeRows(Value::list({coins(5), coins(6)}), "bingo"), twoLevels);
    EXPECT_EQ(describeRows(Value::map({{"1", coins(6)}, {"0", coins(5)}}), "bingo"), twoLevels);
    // Rows are numbered by their order, not by their key: with mow, keys 1 and 4 become L1 and L2,
    // and key 21 is left out. In the bingo map above, key 0 comes first although it is listed
    // second.
    EXPECT_EQ(describeRows(Value::map({{"1", coins(5)}, {"4", coins(6)}, {"21", coins(7)}}), "mow"), twoLevels);
    EXPECT_EQ(roundOrdinal(3) + roundOrdinal(21), "3RD21TH");
}

TEST_F(ChallengeWidgets, TheMenuGrowsWithItsButtonsAndFoldsByItself) {
    using Type = ChallengeMenuEntry::Type;
    int taps = 0;
    auto& menu = addCommonMenuButton(*page, {{Type::Rules, [&] { ++taps; }}, {Type::LevelMenu}, {.btn_color = 9}});
    EXPECT_NEAR(menu.item("root.menu_box.bg")->size().height, 310.9, 0.01);
    EXPECT_FALSE(shown("menu_box"));
    tap("menu_btn");
    play(1);
    tap("rules.button");
    // This entry has no action, so the tap must do nothing, and the menu is still open until it
    // has been left alone for a while.
    tap("level_menu.button");
    EXPECT_EQ(taps, 1);
    EXPECT_TRUE(shown("sp_open"));
    play(2.5);
    EXPECT_TRUE(shown("sp_close"));
    EXPECT_FALSE(shown("menu_box"));

    menu.updateMenuDisplayState(false, true, true);
    // A default config passed with true keeps the box open at height 116; the bare {} after it
    // hides the box.
    menu.updateMenuBoxNode(ChallengeMenuConfig{}, true);
    EXPECT_EQ(shown("menu_box.bg")->size().height, 116);
    menu.updateMenuBoxNode({});
    EXPECT_FALSE(shown("menu_box"));
}

TEST_F(ChallengeWidgets, TheStoreEntranceKeepsOneIconALanguage) {
    const Node& icons = *page->addChild(std::make_unique<BStoreEntranceBtn>())->children()[0]->item("spine_btn");
    step("language German");
    ASSERT_EQ(icons.children().size(), 2u);
    EXPECT_FALSE(icons.children()[0]->visible());
    // Back in English the count stays at 2: the first icon was hidden, not destroyed, and is shown
    // again.
    step("language English");
    ASSERT_EQ(icons.children().size(), 2u);
    EXPECT_TRUE(icons.children()[0]->visible());
    EXPECT_FALSE(icons.children()[1]->visible());
}

TEST_F(ChallengeWidgets, TheLootFlightLiftsTheShopAndPutsEverythingBack) {
    Node* container = page->addChild(Node::create(), 4);
    container->setPosition({300, -100});
    Node* start = page->addChild(Node::create());
    auto* flight = page->addChild(std::make_unique<CommonBLuckyLootFlyNode>(container->addChild(Node::create())));
    // The offset makes the flight's coordinates differ from the page's. The container moves into
    // the flight and back, so its place must be converted both ways, or x would not end at 300.
    flight->setPosition({-50, 20});
    int calls = 0;
    flight->updateBtokenAddNode({.count = 0, .callback = [&] { ++calls; }});
    EXPECT_EQ(calls, 1);

    flight->updateBtokenAddNode(
        {.count = 35, .callback = [&] { ++calls; }, .callbackDelay = 1, .startNode = start, .delayTime = 0});
    play(2.3);
    EXPECT_EQ(textOf("count_label"), "35");
    EXPECT_EQ(container->parent(), flight);
    EXPECT_EQ(start->children().size(), 1u);
    // At 3.3 seconds what was added to start is gone but the callback is still held back; by 3.6
    // it has run and the shop is back under page.
    play(1);
    EXPECT_TRUE(start->children().empty());
    EXPECT_EQ(calls, 1);
    play(0.3);
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(container->parent(), page);
    EXPECT_EQ(container->zOrder(), 4);
    EXPECT_NEAR(container->position().x, 300, 0.01);
}

TEST_F(ChallengeWidgets, TheBoosterPanelHasALookForACompletedDream) {
    app().replace<DrawnDream>();
    for (const int stage : {3, 10}) {
        StoreControl::getInstance().setCommonBoosterExtraData(
            Value::map({{"type", "byd"}, {"1", Value::list({stage, 1200})}}));
        // The old panel can have the same node names, so it must go before the new one is looked
        // up.
        page->removeAllChildren();
        page->addChild(std::make_unique<CommonBoosterExtraNode>());
        const std::string look = stage == 10 ? "node_h.byd_node.special_node" : "node_h.byd_node.normal_node";
        EXPECT_EQ(textOf(look + ".plus_1"), "+ 1,200 POINTS");
        EXPECT_EQ(shown(look + ".item_1")->position().y, stage == 10 ? -25 : 110);
        EXPECT_EQ(shown("node_h.lbl_one") != nullptr, stage == 10);
    }
}

TEST_F(ChallengeWidgets, EachBoosterSellsWhatItsNameSays) {
    const struct {
        std::string activity, price, time;
    } cases[] = {{"bingo_booster_deal1", "1.99", "1 HOUR"},
                 {"bingo_booster_deal2", "4.99", "3 HOURS"},
                 {"bingo_booster_deal3", "0.99", "1 HOUR"}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.activity);
        logIn({"on store", "activity on " + each.activity});
        step("popup " + each.activity + "_popup");
        EXPECT_TRUE(showsText(each.time));
        const double coins = StoreControl::getInstance().getStoreInfo()["b_booster_deal"]["coins"].asNumber();
        const int64_t before = account().balance();
        // A braced list needs one type throughout, and the first entry is already a std::string,
        // hence the spelled-out ones.
        for (const std::string& line : {"expect text " + each.price, std::string("tap btn_buy"), std::string("wait 1"),
                                        std::string("tap btn_pay"), std::string("wait node btn_collect"),
                                        std::string("wait 1"), std::string("tap btn_collect"), std::string("wait 4")})
            step(line);
        EXPECT_EQ(account().balance() - before, coins);
        // Each round switches its own booster off, so that the next login does not find two of
        // them.
        order("activity off " + each.activity);
    }
}

TEST_F(ChallengeWidgets, ThePageGivesTheMusicBackAsThePlayerHasSetIt) {
    app().settings().setReal("music_volume", 0.5);
    AudioControl& audio = AudioControl::getInstance();
    audio.refreshAllAudioVolume();
    step(R"(popup plain_challenge {"bTag": "bingo"})");
    EXPECT_NEAR(*audio.getVolume(), 0.1, 0.001);
    step("back");
    play(1);
    EXPECT_NEAR(*audio.getVolume(), 0.5, 0.001);
}

TEST_F(ChallengeWidgets, ARefusedPowerBarTakesItsCoinsBackAndCloses) {
    order("late 1 collect_power_bar");
    const double coins = User::getInstance().getCoins();
    for (const char* line : {"popup crazy_click", "wait node btn_ready", "tap btn_ready", "wait node btn_cannon",
                             "drum 20 5", "wait node collect_node", "wait 1", "tap collect_node.btn_collect"})
        step(line);
    // The coins are already added here, ahead of the refusal. Once the page has gone the ledger
    // must agree again, so they have to be taken back.
    EXPECT_GT(User::getInstance().getCoins(), coins);
    step("wait gone slime within 6");
    step("expect ledger");
}

}
