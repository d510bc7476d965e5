// What a slot asks of the server beside its spins, and the reward for a shared jackpot.

#include "src/Common/GameScene.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/Theme/JackpotShares.h"
#include "src/Hosts/Theme/ThemeStoreDialog.h"
#include "src/UI/PopupController.h"
#include "tests/client/Hosts/Theme/SlotRig.h"

namespace ravo {
namespace {

using testing::ElementsAre;

struct CommandsTest : SlotRig {};

// It has to be both a node, to be opened as a popup, and a store dialog, to be handed the reply.
struct Store : CreatorNode, ThemeStoreDialog {
    std::vector<Value> bought;
    void showBuyResult(const Value& reply) override { bought.push_back(reply); }
};

// Each feature is given a route that logs its name, so the notes show who received a reply and in
// which order.
TEST_F(CommandsTest, AReplyGoesToTheSlotAndToTheFeatures) {
    faults.expect("route theme_pick");
    open();
    for (const std::string_view cmd : {THEME_MAP, THEME_PICK, THEME_STORE})
        systems().addRoutes({{std::string(cmd), [this, cmd](const Value&) { said("systems " + std::string(cmd)); }}});
    theme->game_store_version = 2;
    popups().mergePopupConfig({{"theme_store_game2", {popup<Store>, {}}}});

    // The second reply is the same as the first and must have no effect: one request takes one
    // answer. Otherwise the words returned here would come twice.
    const auto ask = [&](std::string_view cmd, auto request) {
        request();
        frames();
        EXPECT_EQ(server.takeCommands(), std::vector{std::string(cmd)});
        reply(cmd, Value::map({{"item", 3}}));
        reply(cmd, Value::map({{"item", 3}}));  // a repeated answer
        return said.take();
    };
    EXPECT_THAT(ask(THEME_MAP, [&] { ctl->commands().themeBuySpecial(); }),
                ElementsAre("map item", "systems theme_map"));
    // This reply stops at the slot, although a route was added for it above.
    EXPECT_THAT(ask(THEME_PICK, [&] { ctl->commands().themeSelectSpecial(); }), ElementsAre("selection"));
    EXPECT_THAT(ask(THEME_STORE, [&] { ctl->commands().themeStorePurchase(); }), ElementsAre("systems theme_store"));
    // Now that the store is open, the reply must reach it too. It is recorded once in spite of
    // being sent twice.
    popups().popupDialogDirectly("theme_store_game2");
    ask(THEME_STORE, [&] { ctl->commands().themeStorePurchase(); });
    const auto* store = dynamic_cast<Store*>(popups().getDialog("theme_store_game2"));
    ASSERT_TRUE(store);
    EXPECT_THAT(store->bought, ElementsAre(Value::map({{"item", 3}})));
}

// Registering the commands is not enough: replies count only after the request status is set, and
// no longer once the commands are unregistered.
TEST_F(CommandsTest, NothingIsTakenBeforeTheSlotIsEnteredOrAfterItIsLeft) {
    ctl->commands().initPotpCmd();
    const auto collects = [&] {
        ctl->commands().collectCoins(1);
        frames();
        reply(COLLECT_COINS, Value::map({{"type", 1}, {"coins", 500}}));
        // Resetting the coins keeps one round's success from passing as the next one's.
        return std::exchange(user.serverCoins, 0) == 500;
    };
    EXPECT_FALSE(collects());
    ctl->commands().setRequestStatus(true);
    EXPECT_TRUE(collects());
    ctl->commands().unregisterPotpCmds();
    EXPECT_FALSE(collects());
}

TEST_F(CommandsTest, TheRewardForASharedJackpotFliesOnceItIsCollected) {
    // Stands in for the stored record and for the sending, so the test sets the share's state and
    // sees the step that is sent.
    struct Sharing : JackpotShares {
        Value share = Value::map({{"coins", 700}});
        std::vector<int> sent;
        Value record() const override { return share; }
        void sendCollect(int step) override { sent.push_back(step); }
    };
    Sharing sharing;
    sharing.signIn();
    Value& share = sharing.share;
    const auto& sent = sharing.sent;
    const auto collected = [] { EventCenter::getInstance().pushEvent(EVENTNAMES::DAILY_SHARE::COLLECT_SOLITAIRE); };

    Node* dialog = scene()->layer().addChild(Node::create());
    // The listener is tied to the dialog and goes with it, which is why the last event changes
    // nothing.
    JackpotShares::listenShareJpEvent(*dialog, [&] { sharing.collectDailyShareJpReward({}, ctl->curScene()); });
    // The share is not marked as collected yet, so the event pays nothing. With the mark set,
    // 10000 becomes 10700 in both the account and the header, and step 2 is sent once.
    collected();
    EXPECT_EQ(user.coins, 10000);
    share.set("collected", 1);
    collected();
    EXPECT_EQ(user.coins, 10700);
    EXPECT_EQ(header->coins, 10700);
    EXPECT_THAT(sent, ElementsAre(2));

    dialog->removeFromParent();
    collected();
    EXPECT_EQ(user.coins, 10700);
}

}
}
