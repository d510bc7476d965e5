/*
 * Tests the lobby from entering it to its header: the queue of things that come up on entry, the
 * server's list of slots and their cards, the footer's icons, and the header's balance, level
 * shows and notices. The base fixture records what the entry handlers show and can hold one open,
 * while the header fixture builds a lobby with a known balance. Most of it turns on order, so
 * tests move time on in small steps and look at what is on screen in between.
 */
#include "engine/render/View.h"
#include "rig/Journey.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/Fonts.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyFooterControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Lobby/View/Header.h"
#include "src/Entrance/FeatureLists.h"
#include "src/Model/Themes.h"
#include "src/Model/User.h"
#include "src/Network/Requests.h"
#include "src/UI/PopupController.h"
#include "tests/client/UI/GameFixture.h"

#include <gmock/gmock.h>

namespace ravo {

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct LobbyTest : GameFixture {
    LobbyTest() { loadPlayerReplies(); }
    LobbyThemeControl& themes = LobbyThemeControl::getInstance();
    User& user = User::getInstance();

    // What came up on entering the lobby, in order.
    std::vector<std::string> seen;
    // The callbacks of handlers that stay open. Calling one stands for the player closing what is
    // shown, and lets the queue go on.
    std::map<std::string, Once<>> open;
    // Registers a handler that notes its key with the data it was given, such as "gift2". With
    // stays it keeps the callback, and the queue stands still until the test calls it.
    void offer(const std::string& key, bool stays = false, EnterOrder order = EnterOrder::Gifts) {
        const auto show = [this, key, stays](const Value& data, Once<> next) {
            seen.push_back(key + data.asText());
            stays ? void(open[key] = std::move(next)) : next();
        };
        themes.addEnterHandler(key, show, order);
    }
    std::vector<std::string> enterLobby() {
        seen.clear();
        themes.handleEnterLobby();
        // Handlers run as frames pass, so what came up can be read after this and not before.
        app.play(0.5);
        return seen;
    }
};

}

TEST_F(LobbyTest, EnterHandlersComeInOrderAndOneAtATime) {
    offer("birthday"), offer("gift", true), offer("news");
    themes.addEnterHandleData("birthday");
    // Data without a handler must not hold up those behind it.
    themes.addEnterHandleData("nobody's");
    themes.addEnterHandleData("gift", 1);
    themes.addEnterHandleData("news");
    themes.addEnterHandleData("dropped");
    themes.addEnterHandleData("gift", 2);  // the newest data, at the first place
    themes.removeEnterHandleData("dropped");

    // News is missing because the gift is still open. The gift shows its newest data, 2, yet keeps
    // its place ahead of news.
    EXPECT_THAT(enterLobby(), ElementsAre("birthday", "gift2"));
    EXPECT_FALSE(themes.isFinishHandleProcess());
    open["gift"]();
    app.play(0.5);
    EXPECT_THAT(seen, ElementsAre("birthday", "gift2", "news"));
    EXPECT_TRUE(themes.isFinishHandleProcess());
    // What was shown is used up, so a second visit finds nothing.
    EXPECT_THAT(enterLobby(), IsEmpty());
}

TEST_F(LobbyTest, GiftsComeFirstAndWhatWasShownWaitsForTheNextVisit) {
    offer("hint", false, EnterOrder::Hints), offer("deal", true, EnterOrder::Offers), offer("gift", true);
    // Announced in the reverse of the expected order, so the result can come from the EnterOrder
    // alone.
    for (const char* key : {"hint", "deal", "gift"}) themes.addEnterHandleData(key);
    EXPECT_THAT(enterLobby(), ElementsAre("gift"));
    for (const char* key : {"gift", "deal"}) {
        // The first round adds the gift while it is open, the second after it was closed and the
        // deal has come up. Neither may bring it back during this visit; both together show it
        // once on the next.
        themes.addEnterHandleData("gift");  // a keep-alive: while he looks at it, and when he has closed it
        open[key]();
        app.play(0.5);
    }
    EXPECT_THAT(seen, ElementsAre("gift", "deal", "hint"));
    EXPECT_THAT(enterLobby(), ElementsAre("gift"));
    open["gift"]();
}

TEST_F(LobbyTest, AFaultyEnterHandlerStopsNobody) {
    faults.expect("lobby entry");
    themes.addEnterHandler("throws", [](const Value&, Once<>) { throw std::runtime_error("no data"); });
    // Drops its callback without calling it. The queue has to notice that and move on, leaving a
    // line in the log.
    themes.addEnterHandler("forgets", [](const Value&, Once<>) {});
    offer("news");
    for (const char* key : {"throws", "forgets", "news"}) themes.addEnterHandleData(key);
    EXPECT_THAT(enterLobby(), ElementsAre("news"));
    EXPECT_TRUE(log.has("never called"));
}

TEST_F(LobbyTest, EnterHandlersWaitForPopupsPurchasesAndTheLobby) {
    offer("news");
    themes.addEnterHandleData("news");
    Dialog* dialog = openDialog(makeCreatorNode<CreatorNode>());
    EXPECT_THAT(enterLobby(), IsEmpty());
    dialog->hide();
    app.play(1);
    // The lobby was not entered again: closing the dialog is enough for the waiting queue to go
    // on.
    EXPECT_THAT(seen, ElementsAre("news"));

    themes.addEnterHandleData("news");
    // The purchase counts as running for as long as this handle is held.
    auto purchase = requests().announce("collect_store");  // its coins fly
    EXPECT_THAT(enterLobby(), IsEmpty());
    purchase.reset();
    app.play(0.5);
    EXPECT_THAT(seen, ElementsAre("news"));

    themes.addEnterHandleData("news");
    enterScene(std::make_unique<GameScene>("PlayScene"));
    EXPECT_THAT(enterLobby(), IsEmpty());
    enterScene(std::make_unique<GameScene>("LobbyScene"));
    // Data kept through the visit to another scene comes up after the return.
    EXPECT_THAT(enterLobby(), ElementsAre("news"));

    themes.addEnterHandleData("news");  // another account logs in
    // The waiting news belonged to the earlier account and must not reach the next.
    themes.reset();
    EXPECT_THAT(enterLobby(), IsEmpty());
}

TEST_F(LobbyTest, TakesTheServersListOfSlots) {
    LobbyControl::getInstance().onEnterLobby(json::parse(
        R"({"theme_info": [{"theme_id": 102, "level": 3}, {"theme_id": "101", "level": -5}, {"theme_id": 102}, {"theme_id": 499}, 7, {}]})"));
    // The id given as text is accepted. The repeated 102, the 499, the bare number and the empty
    // entry are left out.
    EXPECT_THAT(themes.getThemeIds(), ElementsAre(102, 101));
    // Places count from 1, so 0 and 3 lie outside a list of two and give 0.
    EXPECT_EQ(themes.getThemeId(2), 101);
    EXPECT_EQ(themes.getThemeId(0) + themes.getThemeId(3), 0);

    user.level = 2;
    EXPECT_EQ(themes.getNeedLevel(602), 3) << "the lounge room of 102";
    EXPECT_FALSE(themes.canPlayByID(102));
    EXPECT_TRUE(themes.canPlayByID(101));
    // A slot that the server did not list stays closed whatever the player's level.
    EXPECT_FALSE(themes.canPlayByID(104));
    // An unlocked slot opens although level 2 is still below the 3 it needs.
    themes.updateThemeUnlockData(json::parse("[102]"));
    EXPECT_TRUE(themes.canPlayByID(102));
}

TEST_F(LobbyTest, OpensASlotOnceItsLevelIsReached) {
    LobbyControl::getInstance().initScene("FacebookLoginScene");
    themes.setThemeInfo(json::parse(R"([{"theme_id": 102, "level": 3}])"));
    app.play(1);
    std::vector<std::string> entered;
    // Takes the place of really entering a slot and notes the id with where the tap came from.
    const auto door = [&](int id, std::string_view source) {
        entered.push_back(std::to_string(id).append(source));
        return true;
    };
    const auto tapCard = [&] {
        // Looked up anew for each tap, since the card may have been rebuilt in the meantime.
        const Node& card = *findShown("theme_102");
        tap(card.worldPoint(card.size().center()));
        app.play(0.5);
    };
    themes.setThemeDoor(door);
    user.level = 2;
    tapCard();
    EXPECT_THAT(entered, IsEmpty());
    ASSERT_TRUE(findShown("btn_close")) << "a note says why";
    // The note has to go first, or the second tap would not reach the card.
    app.input().keyReleased(Key::Back);
    app.play(1);
    user.level = 3;
    tapCard();
    EXPECT_THAT(entered, ElementsAre("102lobby"));
}

TEST_F(LobbyTest, ATapCountsAlthoughTheCardsAreToBeBuiltAnew) {
    LobbyControl::getInstance().initScene("FacebookLoginScene");
    themes.setThemeInfo(json::parse(R"([{"theme_id": 101}])"));
    app.play(1);
    int entered = 0;
    // Stores the id and reports success in one go, as ids are above 0.
    themes.setThemeDoor([&](int id, std::string_view) { return (entered = id) > 0; });
    const Node& card = *findShown("theme_101");
    const Vec2 at = card.worldPoint(card.size().center());
    app.input().touchBegan(at);
    // Asks for new cards while the finger is down. Replacing the touched card right away would
    // lose the tap.
    themes.refreshActivityView();
    app.play(0.2);
    app.input().touchEnded(at);
    app.play(0.5);
    EXPECT_EQ(entered, 101);
}

TEST_F(LobbyTest, TheFirstPurchaseOfANewPlayerBringsTheCardsUpToDate) {
    LobbyControl::getInstance().initScene("FacebookLoginScene");
    themes.setThemeInfo(json::parse(R"([{"theme_id": 102, "level": 3}])"));
    app.play(1);
    struct Beginner : UserGuideControl {
        bool isNewUser() const override { return true; }
    };
    app.replace<Beginner>();
    user.level = 3;
    // Setting the level directly does not refresh the cards, so the lock is still there although
    // level 3 is reached.
    EXPECT_TRUE(findShown("theme_102.card.root.lock"));
    user.oncmd("iab_verify", json::parse(R"({"last_purchase": 2})"));
    app.frame();
    EXPECT_FALSE(findShown("theme_102.card.root.lock"));
    EXPECT_EQ(user.last_purchase_time, 1);
}

TEST_F(LobbyTest, TheFooterShowsWhatTheServerLists) {
    LobbyFooterControl& footer = LobbyFooterControl::getInstance();
    int opened = 0;
    footer.addEntry({.id = 3, .key = "missions", .open = [&] { ++opened; }, .count = [] { return 4; }, .level = 6});
    footer.addEntry({.id = 2, .key = "inbox", .open = [] {}});
    footer.addEntry({.id = 9, .key = "friends"});
    // Sets which icons appear and in what order: 3 before 2 puts missions left of inbox, against
    // their ids. Nothing is registered for 8, and it is passed over.
    footer.setList([] { return std::vector{8, 3, 2, 9}; });
    LobbyControl::getInstance().initScene("FacebookLoginScene");
    app.frame();
    ASSERT_TRUE(footer.isFooterIconExist("missions"));
    EXPECT_FALSE(footer.isFooterIconExist("friends")) << "nothing would open";
    EXPECT_LT(footer.getEntryNode("missions")->position().x, footer.getEntryNode("inbox")->position().x);
    EXPECT_THAT(shownTexts(), testing::Contains("4"));

    footer.open(3);
    // The icon is there below level 6, but it does not open yet.
    EXPECT_EQ(opened, 0);
    user.level = 6;
    footer.open(3);
    EXPECT_EQ(opened, 1);
}

// ---- The header ----

struct HeaderTest : LobbyTest {
    // The balance is set before the scene is built, so the header starts out at 1,000.
    HeaderTest() {
        user.user_id = 7;
        user.coins = 1000;
        LobbyControl::getInstance().initScene("FacebookLoginScene");
        app.frame();
        header = dynamic_cast<Header*>(getHeader());
    }
    std::string text(std::string_view path) const { return header->item<Label>(path)->text(); }
    std::string coins() const { return text("root.coins.label"); }
    Header* header;
};

TEST_F(HeaderTest, EndsAtTheBalanceWhateverFliesMeanwhile) {
    EXPECT_EQ(coins(), "1,000");
    // The flight needs the balance from before the win, so it starts ahead of addCoins.
    const auto win = [&](double amount) {
        header->flyCoins({640, 360}, user.coins, amount, scene(), {});
        user.addCoins(amount, 1);
    };
    win(500);
    EXPECT_EQ(coins(), "1,000") << "until the first one lands";
    app.play(0.4);
    win(20000);
    user.addCoins(-100);
    app.play(4);
    // 1,000 and 500 and 20,000 less the 100 spent on the way. Landing coins must not bring back a
    // balance from before the spending.
    EXPECT_EQ(coins(), "21,400");

    win(100);
    // The new balance is final: the 100 still in the air must not be added on top.
    user.setCoins(50000, 1), header->setCoins(50000);  // a reply comes while they fly
    app.play(4);
    EXPECT_EQ(coins(), "50,000");
}

TEST_F(HeaderTest, CoinsLandInSightAboveWhateverIsOpen) {
    // Writes its text when it is drawn, so the collected string gives the drawing order, with the
    // topmost node last.
    struct Probe : Node {
        Probe(std::string& drawn, const char* text) : drawn(drawn), text(text) {}
        void draw(Renderer&, const Affine&, Color) override { drawn += text; }
        std::string& drawn;
        const char* text;
    };
    std::string drawn;
    const auto drawFrame = [&] {
        drawn.clear();
        app.visitNextFrame();
        app.frame();
        return drawn;
    };
    header->item("root.coins.icon")->addChild(std::make_unique<Probe>(drawn, "counter "));
    Dialog* dialog = openDialog(makeCreatorNode<CreatorNode>());
    dialog->addChild(std::make_unique<Probe>(drawn, "dialog "));
    app.play(1);
    EXPECT_EQ(drawFrame(), "counter dialog ");
    header->flyCoins({640, 360}, user.coins, 500, dialog, {});
    // The counter is lifted above the dialog for the flight and goes back beneath it afterwards.
    EXPECT_EQ(drawFrame(), "dialog counter ");
    app.play(5);
    EXPECT_EQ(drawFrame(), "counter dialog ");
}

/// Home from an upright slot the window gets its size when the bars are on their way already.
TEST_F(HeaderTest, TheBarsArriveAtTheWindowsEdgesAlthoughItChangesMeanwhile) {
    // The fixture ran a single frame, so the bars are still moving when the size changes. They
    // must end at the new edges: the header's top at 720 and the footer in the middle of 960.
    app.view().setPixels(960, 720);
    app.play(1);
    const Node& footer = *scene()->layer().item("lobby.footer");
    EXPECT_NEAR(header->position().y + header->height(), 720, 0.01);
    EXPECT_EQ(footer.position(), (Vec2{480, 0}));
}

TEST_F(HeaderTest, ShowsEachLevelThatIsReached) {
    // Enough for two levels at once. One show covers both, with their rewards added up.
    user.addExp(2700, true);
    app.play(2);
    EXPECT_EQ(text("root.level.star.label"), "3");
    EXPECT_TRUE(header->getLevelUpDoing());
    const auto* reward = scene()->children().back()->item<Label>("root.reward.label");
    EXPECT_EQ(reward->text(), "+" + COIN_PARSER(user.levelUpCoins(2) + user.levelUpCoins(3)));
    int told = 0;
    header->playLevelUp(json::parse(R"([{"level": 2}, {"level": 3}])"), Once<int>([&](int level) { told = level; }));
    // A show asked for during another is not played. Its callback runs at once with the last level
    // of its list.
    EXPECT_EQ(told, 3) << "one show at a time, and nobody waits for ever";
    app.play(4);
    EXPECT_FALSE(header->getLevelUpDoing());
}

TEST_F(HeaderTest, ANoticeIsReadBeforeTheNextLevelShowsInItsPlace) {
    auto& notices = HeaderFooterControl::getInstance();
    notices.addHeaderTip("bag", [](const Value& name) {
        auto notice = Node::create();
        // The node is named after its data, so the test can look for it on screen.
        notice->setName(name.text());
        return notice;
    });
    const auto showsLevel = [&] { return findShown("root.reward.label") != nullptr; };
    notices.pushHeaderTipData("bag", "first");
    notices.pushHeaderTipData("bag", "second");
    app.play(1);
    int told = 0;
    header->playLevelUp(json::parse(R"([{"level": 2}])"), Once<int>([&](int level) { told = level; }));
    app.play(1);
    EXPECT_TRUE(findShown("first"));
    // Two seconds in, the first notice is still up and the level waits for it.
    EXPECT_FALSE(showsLevel());
    app.play(2.5);
    EXPECT_FALSE(findShown("first") || findShown("second"));
    // Now the first notice has gone, and the level takes its turn ahead of the second, which was
    // queued earlier.
    EXPECT_TRUE(showsLevel());
    app.play(4);
    EXPECT_EQ(told, 2);
    EXPECT_TRUE(findShown("second"));
}

TEST_F(HeaderTest, InAWindowThatIsDraggedUprightTheCardsStandInTwoRows) {
    themes.setThemeInfo(json::parse(R"([{"theme_id": 101}, {"theme_id": 102}, {"theme_id": 103}, {"theme_id": 104}])"));
    app.play(1);
    app.view().setPixels(720, 1280);
    app.play(1);
    const auto* first = findShown("theme_101");
    ASSERT_TRUE(first);
    // Heights grow upwards, so the first card stands in the row above the second.
    EXPECT_GT(first->worldPoint().y, findShown("theme_102")->worldPoint().y);
    EXPECT_LE(first->size().width, app.view().size().width / 2);
}

}
