/*
 * Follows gifts that come from outside the game, by link, login or pushed message, up to the popup
 * that shows them and the balance that grows. The fixture logs a player in with 1000 coins and
 * replaces one feature by a recorder. A test hands in a reply, lets time pass, and compares what
 * came up as one text. Later tests replace the sources of messages and tap the real buttons, to
 * see that a gift is paid once.
 */
#include "src/Controllers/DeepLink/DeepLinkControl.h"

#include "engine/platform/Device.h"
#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "src/Absent/WelcomeBackWeek.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Entrance/FeatureLists.h"
#include "src/Hosts/Gift/GiftControl.h"
#include "src/Hosts/Gift/GiftsFromOutside.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Model/HeldCoins.h"
#include "src/UI/PopupController.h"
#include "tests/client/Model/PlayerFixture.h"
#include "tests/client/UI/GameFixture.h"

#include <gmock/gmock.h>

namespace ravo {
namespace {

using testing::ElementsAre;
using enum RewardGiftType;

struct DeepLinkControlTest : GameFixture {
    DeepLinkControlTest() {
        loadGiftsFromOutside();
        loadPlayerReplies();
        // Answers at once that a package is there, so popups open without a download.
        popups().setPackageHook([](const PopupPackage&, const Once<bool>& there) { there(true); });
        user.header = &header;
        user.oncmd("login", Value::map({{"user_id", 7}, {"coins", 1000}, {"vip_level", 3}}));
        // The recorder writes into the fixture's own text, so its calls and the popups end up in
        // one answer.
        app.replace<WelcomeBack>().said = &said;
    }
    struct WelcomeBack : WelcomeBackWeek {
        std::string* said = nullptr;
        // Written without separators, so a test also sees that the record is set before the popup
        // is asked for.
        void setWelcomeBackData(const Value& record) override {
            *said += "setWelcomeBackData[" + json::write(record) + "]";
        }
        void showWelcomeBackPopup(const Value& gift) override {
            *said += "showWelcomeBackPopup[" + (gift ? json::write(gift) : "") + "]";
        }
    };
    /// What comes up: the layout of a popup, calls of other features, or nothing.
    std::string seen() {
        app.play(1);
        // Recorded calls come first and the layout's name after them. Emptying the text keeps one
        // case from leaking into the next.
        std::string all = std::exchange(said, {});
        if (Dialog* dialog = popups().getDialog("deep_link")) {
            // Keeps just the part behind the last slash, so the table can name layouts without
            // their folders.
            all += dialog->layout().substr(dialog->layout().rfind('/') + 1);
            dialog->hide();
            // Time for the dialog to close. Otherwise the next case could still find it and read
            // the wrong layout.
            app.play(2);
        }
        return all;
    }
    TestHeader header;
    User& user = User::getInstance();
    DeepLinkControl& links = DeepLinkControl::getInstance();
    std::string said;
};

TEST_F(DeepLinkControlTest, EachGiftHasItsPopup) {
    // For the types that look at invalid_type, 0 opens the gift, 1 says it was collected and 2
    // that it is too late; 3 shows nothing. A missing invalid_type is not read as 0: NORMAL with
    // 500 coins and no such field stays silent. Deeplink, VipDeeplink and INS show their coins
    // without that field. An empty text in the last column means that nothing may come up.
    const struct {
        RewardGiftType type;
        const char *reply, *shown;
    } cases[] = {
        {WelcomBackWeek, "{}", "showWelcomeBackPopup[]"},
        {WelcomBackWeek, R"({"old_user_welcome_back": {"day": 2}, "gift_coins": 5})",
         R"(setWelcomeBackData[{"day":2}]showWelcomeBackPopup[])"},
        {CALLBACK, R"({"invalid_type": 1, "prize": {"coins": 5}})", "reward_collected"},
        {CALLBACK, R"({"invalid_type": 2})", "reward_out_of_time"},
        {CALLBACK, R"({"invalid_type": 0, "prize": 3})",
         R"(showWelcomeBackPopup[{"invalid_type":0,"prize":3,"gift_type":2}])"},
        {CALLBACK, R"({"invalid_type": 0, "gift_coins": 5})", ""},
        {VipDeeplink, R"({"gift_coins": 500})", "deeplink_with_coins"},
        {VipDeeplink, R"({"invalid_type": 0})", ""},
        {INS, R"({"gift_coins": 500})", "deeplink_with_coins"},
        {INS, R"({"prize": {"chips": 5}})", ""},
        {Deeplink, R"({"gift_coins": 500})", "deeplink_with_coins"},
        {Deeplink, "{}", ""},
        {LUCKY, R"({"invalid_type": 0, "gift_coins": 500})", "deeplink_with_coins"},
        {LUCKY, R"({"invalid_type": 0, "prize": {"chips": 5}})", "deeplink_chip"},
        {LUCKY, R"({"invalid_type": 0, "prize": {"b_token": 5}})", "deeplink_btoken"},
        {LUCKY, R"({"invalid_type": 0, "prize": {"coupon": 1}})", "deeplink_coupon"},
        {LUCKY, R"({"invalid_type": 0, "prize": {"lounge_pass": 1}})", "deeplink_collect"},
        {LUCKY, R"({"invalid_type": 1})", "reward_collected"},
        {LUCKY, R"({"invalid_type": 3, "gift_coins": 500})", ""},
        {NORMAL, R"({"invalid_type": 0, "prize": {"double_xp": 3600}})", "deeplink_collect"},
        {NORMAL, R"({"invalid_type": 2})", "reward_out_of_time"},
        {NORMAL, R"({"gift_coins": 500})", ""},
        {RewardGiftType{}, R"({"invalid_type": 1, "gift_coins": 500})", ""},
    };
    for (const auto& [type, reply, shown] : cases) {
        Value data = json::parse(reply);
        // The type is added here and not in the replies, which is why the record handed to the
        // welcome popup ends with gift_type. The true asks for the gift to be shown now.
        links.onCollectRewardCoin(data.set("gift_type", type), true);
        // The message names type and reply, as one loop runs through the whole table.
        EXPECT_EQ(seen(), shown) << int(type) << " " << reply;
    }
    // Checked once after the loop, when the layouts named in the table have been opened and their
    // faults would be in the log.
    EXPECT_FALSE(log.has("/ui/")) << "a layout has faults";
}

TEST_F(DeepLinkControlTest, SomeGiftsWaitUntilTheyAreAskedFor) {
    for (const RewardGiftType type : {LUCKY, NORMAL}) {
        const Value reply = Value::map({{"gift_type", type}, {"invalid_type", 0}, {"gift_coins", 5}});
        // Without the second argument these two types are stored and not shown. The same LUCKY
        // reply with coins opens a popup in the table above, where true is passed.
        links.onCollectRewardCoin(reply);
        EXPECT_EQ(seen(), "");
        EXPECT_EQ(links.getLuckyRewardData(), reply);
    }
}

TEST_F(DeepLinkControlTest, ADesktopBuildShowsNone) {
    for (const Platform desktop : {Platform::Mac, Platform::Win32}) {
        app.device().setPlatform(desktop);
        // This reply shows deeplink_with_coins in the table above, so the platform alone makes the
        // difference.
        links.onCollectRewardCoin(Value::map({{"gift_type", Deeplink}, {"gift_coins", 500}}), true);
        EXPECT_EQ(seen(), "");
    }
}

TEST_F(DeepLinkControlTest, TheLobbyShowsTheGiftOfTheLoginOnce) {
    user.deeplink_data = Value::map({{"gift_type", Deeplink}, {"gift_coins", 500}});
    auto& lobby = LobbyThemeControl::getInstance();
    // The second visit queues the same step again but finds no gift, because the first one used it
    // up.
    for (const char* shown : {"deeplink_with_coins", ""}) {
        lobby.addEnterHandleData("deeplink_gift");
        lobby.handleEnterLobby();
        EXPECT_EQ(seen(), shown);
    }
}

TEST_F(DeepLinkControlTest, OnlyAMessageWithCoinsIsAGift) {
    popups().addAbsentPopups({"collect_user_email_popup"});
    LobbyControl::getInstance().initScene("LobbyScene");
    // Takes the place of the device's notification with a pair that the test chooses.
    struct Pushed : DeepLinkControl {
        Value pair;
        Value getSDKNotificationData() override { return pair; }
    };
    // Notes the ids it is asked to collect and pays nothing, so the order and number of requests
    // can be compared.
    struct Inbox : GiftControl {
        std::string collected;
        void collectBroadcastCoins(const Value& pair) override { collected += pair[0].asText() + " "; }
    };
    // A reference into the new instance, so that assigning to it changes what the next
    // notification brings. The fixture's links was bound before this replacement, which is why the
    // test asks getInstance again below.
    Value& brought = app.replace<Pushed>().pair;
    const Inbox& inbox = app.replace<Inbox>();
    const auto comeBack = [this] {
        LoginControl::getInstance().onEnterForeground();
        // The message is dealt with some time after the return to the foreground, so the test must
        // play on before it looks.
        app.play(4);
    };
    // Ids on both sides of the range that is not a gift: 10001 to 10007 bring no coins, their
    // neighbours 10000 and 10008 do.
    for (const char* id : {"10000", "10001", "10002", "10003", "10004", "10005", "10006", "10007", "10008"}) {
        brought = Value::list({id, "key"});
        comeBack();
    }
    DeepLinkControl::getInstance().getNotificationData(true);  // one is kept, and comes first
    comeBack();
    // The pair with 10008 was still in place for the extra round, yet it is listed once.
    EXPECT_EQ(inbox.collected, "10000 10008 ");
}

TEST_F(DeepLinkControlTest, AGiftIsTakenOnce) {
    // The gift is what the popup shows, booked is what gets paid. They are separate because the
    // two use different names for coins: gift_coins and win.
    const auto link = [](const Value& gift, const Value& booked) {
        const GiftFlight flight{
            [prize = BookedPrize(booked, {.update_chips = true})](const Node* from) { return prize.flyFrom(from); }};
        popups().popupDialogDirectly("deep_link", PopupData(gift).with(flight));
    };
    const auto push = [](const Value& gift) {
        // Here the coins travel as a held amount beside the data, and that amount is what the
        // balance gains.
        popups().popupDialogDirectly("broadcast", PopupData(gift).with(HeldCoins(500)));
    };
    const struct {
        const char *popup, *button;
        std::function<void()> give;
        // The cases share one player, so the balances add up: 1000 + 500 = 1500, then 7 chips,
        // then 2000 and 2500. The bonus of 50 in the third case adds nothing to its 500. In the
        // last one a tap on the mask, not on the button, pays as well.
        double coins, chips;  // the balances after it
    } cases[] = {{"deep_link", "btn_collect",
                  [&] {
                      link(Value::map({{"gift_coins", 500}}), Value::map({{"win", 500}}));
                  },
                  1500, 0},
                 {"deep_link", "btn_collect",
                  [&] {
                      link(Value::map({{"prize", Value::map({{"chips", 7}})}}), Value::map({{"chips", 7}}));
                  },
                  1500, 7},
                 {"broadcast", "btn_collect",
                  [&] {
                      push(Value::map({{"coins", 500}, {"vip_bonus", 50}}));
                  },
                  2000, 7},
                 {"broadcast", "mask",
                  [&] {
                      push(Value::map({{"coins", 500}}));
                  },
                  2500, 7}};
    for (const auto& [popup, name, give, coins, chips] : cases) {
        give();
        app.play(1);
        // Stops the test here, since the next line would follow a null pointer.
        ASSERT_TRUE(popups().getDialog(popup)) << popup;
        auto* button = popups().getDialog(popup)->root()->item<Button>(name);
        // No time passes between the two taps, so the second arrives while the dialog is still
        // closing. It must not pay again.
        for (int i = 0; i < 2; ++i) button->tap();
        app.play(3);
        EXPECT_EQ(user.coins, coins) << popup;
        EXPECT_EQ(user.getChips(), chips) << popup;
    }
}

TEST_F(DeepLinkControlTest, AMessagesCoinsComeWithTheBonusOfThePlayersTier) {
    popups().popupDialogDirectly("broadcast", Value::map({{"coins", 1234567}, {"vip_bonus", 50}}));
    app.play(1);
    const Node& root = *popups().getDialog("broadcast")->root();
    // The total is shown as it was sent: the bonus appears beside it as a percentage and is not
    // added to the number.
    EXPECT_EQ(root.item<Label>("coin_node.lb_total1")->text(), "1,234,567");
    EXPECT_EQ(root.item<Label>("percent_node.lb_mutipier")->text(), "50%");
}

}
}
