#include "src/Entrance/FeatureLists.h"
#include "src/Hosts/Login/View/CommonDialogs.h"

#include "engine/platform/Device.h"
#include "engine/platform/ScriptedServices.h"
#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "src/Absent/Facebook.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/EmeraldsBank/EmeraldsBank.h"
#include "src/Hosts/EmeraldsBank/EmeraldsBankController.h"
#include "src/Hosts/Login/Credential.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/DailyShare/DailyShareController.h"
#include "src/Systems/DailyShare/DailyShareDialog.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/PopupController.h"
#include "tests/client/Model/PlayerFixture.h"
#include "tests/client/UI/GameFixture.h"

#include <gmock/gmock.h>

namespace ravo {
namespace {

using testing::ElementsAre;

struct CommonDialogsTest : GameFixture {
    CommonDialogsTest() {
        loadCommonDialogs();
        loadPlayerReplies();
        user.header = &header;
        user.oncmd("login", Value::map({{"user_id", 7}, {"coins", 1000}}));
    }
    template <class T = Dialog>
    T& open(std::string_view key, Value data = {}) {
        popups().popupDialogDirectly(key, std::move(data), [this] { said.emplace_back("handed on"); });
        app.play(1);
        return dynamic_cast<T&>(*popups().getDialog(key));
    }
    static std::string text(const Dialog& dialog, std::string_view path) {
        const auto* label = dialog.root()->item<Label>(path);
        return label && label->shown() ? label->text() : "";
    }
    TestHeader header;
    User& user = User::getInstance();
    std::vector<std::string> said;
};

TEST_F(CommonDialogsTest, ThanksForAVideoWithTheCoinsOfItsOffer) {
    struct Offers : ADSControl {
        double getRewardCoin() const override { return 100; }
        double getBigwinCoins() const override { return 2000; }
        double getOOCcoins() const override { return 30000; }
        double getRestoreCoins() const override { return 0; }
    };
    app.replace<Offers>();
    const struct {
        const char *from, *shown;
        double balance;
    } cases[] = {
        {"", "100", 1100}, {"bigwin_pop", "2,000", 3100}, {"ooc_pop", "30,000", 33100}, {"restore_pop", "", 33100}};
    for (const auto& [from, shown, balance] : cases) {
        Dialog& dialog = open("ad_collect", Value::map({{"from", from}}));
        EXPECT_EQ(text(dialog, "node_coin.label_coins"), shown);
        auto* collect = dialog.root()->item<Button>("btn_ok");
        collect->tap();
        collect->tap();
        EXPECT_EQ(user.coins, balance) << from;
        app.play(2);
        EXPECT_THAT(std::exchange(said, {}), ElementsAre("handed on")) << from;
    }
}

TEST_F(CommonDialogsTest, LeavingTheAccountElsewhereForgetsItOnThisDevice) {
    auto& signIn = dynamic_cast<ScriptedSignIn&>(*app.device().services().signIn);
    signIn.script = [](SignIn::Provider) { return Outcome::Done; };
    signIn.signIn(SignIn::Provider::Facebook, [](Outcome, const SignIn::Account&) {});
    app.play(1);
    saveCredentialToCache("secret");

    open("tips_facebooklogout").root()->item<Button>("btn_right")->tap();
    EXPECT_EQ(loadCredentialFromCache(), "secret");
    app.play(1);
    open("tips_facebooklogout").root()->item<Button>("btn_left")->tap();
    EXPECT_EQ(loadCredentialFromCache(), "");
    EXPECT_FALSE(signIn.account(SignIn::Provider::Facebook));
}

TEST_F(CommonDialogsTest, ASignInThatFailsCanBeTriedAgain) {
    auto& signIn = dynamic_cast<ScriptedSignIn&>(*app.device().services().signIn);
    int tries = 0;
    signIn.script = [&tries](SignIn::Provider) { return ++tries, Outcome::Failed; };
    open("facebooktips_sign").root()->item<Button>("btn_connect")->tap();
    for (int expected = 1; expected <= 2; ++expected) {
        app.play(1);
        EXPECT_EQ(tries, expected);
        Dialog* failed = popups().getDialog("tips_oopconnectionfacebook");
        ASSERT_TRUE(failed);
        failed->root()->item<Button>("btn_1")->tap();
    }
}

TEST_F(CommonDialogsTest, TheGuideSpeaksThePlayersLanguageAndConnects) {
    auto& signIn = dynamic_cast<ScriptedSignIn&>(*app.device().services().signIn);
    int tries = 0;
    signIn.script = [&tries](SignIn::Provider) { return ++tries, Outcome::Failed; };
    const struct {
        std::string_view language, line;
        float icon;
    } cases[] = {{LANGUAGE::GERMAN, "Speichere deinen Fortschritt ", -177.099f},
                 {LANGUAGE::JAPANESE, "ゲームの進み具合を保存できます", -194.66f}};
    for (const auto& [language, line, icon] : cases) {
        LanguageController::getInstance().setLanguageKey(language);
        Dialog& guide = open("userguide_facebook");
        EXPECT_EQ(text(guide, "des.1"), line);
        EXPECT_FLOAT_EQ(guide.root()->item("des.ad_img071")->position().x, icon);
        guide.root()->item<Button>("btn_close")->tap();
        app.play(1);
        EXPECT_FALSE(popups().getDialog("userguide_facebook"));
    }
    EXPECT_EQ(tries, 0);
    open("userguide_facebook").root()->item<Button>("btn_connect")->tap();
    app.play(1);
    EXPECT_EQ(tries, 1);
}

struct DailyShareTest : CommonDialogsTest {
    struct Sharing : DailyShareController {
        DailyShareTest* test = nullptr;
        Value getShareData(int kind) const override {
            const auto found = test->records.find(kind);
            return found == test->records.end() ? Value() : found->second;
        }
        void share(int kind) override { test->note("share", Value::list({kind})); }
    };
    DailyShareTest() {
        app.replace<Sharing>().test = this;
        loadDailyShare();
    }
    void note(const std::string& name, const Value& args) {
        said.push_back(name + json::write(args) + " " + std::to_string(int(user.coins)));
    }
    static Value record(int collected, int coins) { return Value::map({{"collected", collected}, {"coins", coins}}); }
    /// The rows that show, from the top, and what stands on their second line.
    static std::vector<std::string> rows(const Dialog& dialog) {
        std::map<float, std::string> found;
        for (int kind = 1; kind <= 5; ++kind) {
            const Node* row = dialog.root()->item("node_" + std::to_string(kind));
            if (!row->visible()) continue;
            std::string& line = found[-row->position().y] = std::to_string(kind);
            for (const char* name :
                 {"coins", "text_reward", "text_share", "text_thank", "btn_share", "node_gift.btn_gift"})
                if (row->item(name)->visible()) line += std::string(" ") + name;
        }
        std::vector<std::string> list;
        for (const auto& [y, line] : found) list.push_back(line);
        return list;
    }
    std::map<int64_t, Value> records{{2, record(0, 5000)}, {3, record(0, 0)}, {4, record(1, 700)}, {5, record(2, 900)}};
};

TEST_F(DailyShareTest, ARowShowsHowFarItsTaskIs) {
    auto& dialog = open<DailyShareDialog>("daily_share");
    EXPECT_THAT(rows(dialog),
                ElementsAre("2 coins btn_share node_gift.btn_gift", "3 text_share btn_share node_gift.btn_gift",
                            "4 text_reward node_gift.btn_gift", "5 text_thank"));
    dialog.root()->item<Button>("node_2.btn_share")->tap();
    EXPECT_THAT(std::exchange(said, {}), ElementsAre("share[2] 1000"));
    records = {{2, record(1, 5000)}};
    dialog.refresh();
    EXPECT_THAT(rows(dialog), ElementsAre("2 text_reward node_gift.btn_gift"));
}

TEST_F(DailyShareTest, ALanguageWithoutAWordOfItsOwnKeepsTheLayouts) {
    LanguageController::getInstance().setLanguageKey(LANGUAGE::GERMAN);
    const auto& dialog = open<DailyShareDialog>("daily_share");
    const auto name = app.frames().image("#daily_share/textures/daily_share/FX_lbl_3.png");
    EXPECT_EQ(dialog.root()->item<Sprite>("node_4.text_name")->frame(), name);
    EXPECT_FLOAT_EQ(dialog.root()->item("node_4.text_share")->position().x, 40.1f);
}

struct EmeraldsBankTest : CommonDialogsTest {
    EmeraldsBankTest() {
        user.oncmd("login", Value::map({{"user_id", 7}, {"chips", 30}}));
        app.replace<Bank>().said = &said;
    }
    struct Bank : EmeraldsBankController {
        std::vector<std::string>* said = nullptr;
        Value getBankData() const override { return Value::map({{"emeralds", 1200}, {"price", "$4.99"}}); }
        void buyBank() override { said->emplace_back("buy"); }
    };
    void buyingSucceeds(const char* receipt) {
        user.onIab_verify(Value::map({{"type", "emerald_bank"}, {"buy_coins", 1250}, {"p_identify", receipt}}));
        app.play(1);
    }
    static std::string shown(const Dialog& bank) {
        return text(bank, "title_node.node_num.label") + " " + text(bank, "title_node.node_buy.buy_btn.price") +
               text(bank, "open_btn.label");
    }
};

TEST_F(EmeraldsBankTest, OpensWhereItWasSoldAndPaysOnce) {
    EmeraldsBankController::getInstance().showEmeraldsBankDialog();
    app.play(1);
    Dialog& bank = *popups().getDialog("emeralds_dialog");
    EXPECT_EQ(shown(bank), "1,200 $4.99");
    bank.root()->item<Button>("title_node.node_buy.buy_btn")->tap();
    buyingSucceeds("a");
    EXPECT_EQ(popups().getDialog("emeralds_dialog"), &bank);
    EXPECT_EQ(shown(bank), "1,250 OPEN");
    for (int i = 0; i < 2; ++i) bank.root()->item<Button>("open_btn")->tap();
    app.play(3);
    EXPECT_THAT(said, ElementsAre("buy"));
    EXPECT_EQ(user.getChips(), 1280);
}

TEST_F(EmeraldsBankTest, WhoLeavesABankThatHeBoughtGetsItsEmeraldsToo) {
    buyingSucceeds("a");
    app.input().keyReleased(Key::Back);
    app.play(3);
    EXPECT_EQ(user.getChips(), 1280);
    buyingSucceeds("b");
    popups().getDialog("emeralds_dialog")->root()->item<Button>("btn_node.close_btn")->tap();
    app.play(3);
    EXPECT_EQ(user.getChips(), 2530);
    buyingSucceeds("c");
    popups().resetDialog("emeralds_dialog");  // as when another scene comes
    EXPECT_EQ(user.getChips(), 3780);
    EXPECT_FALSE(popups().getDialog("emeralds_dialog"));
}

TEST_F(EmeraldsBankTest, OneThatWaitsForItsPackageEndsWithALogin) {
    Once<bool> fetched;
    popups().setPackageHook([&](const PopupPackage&, Once<bool> done) { fetched = std::move(done); });
    buyingSucceeds("a");
    StoreControl::getInstance().reset();  // in the order of a login
    popups().reset();
    EXPECT_EQ(user.getChips(), 30) << "the login brings the purchase again, to its own player";
    fetched.drop();
}

}
}
