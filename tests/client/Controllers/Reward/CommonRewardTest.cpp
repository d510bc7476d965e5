/*
 * Checks that a prize reaches the player once, whether its popup is tapped, hidden, removed or
 * never shown, and that rows of prizes are laid out, merged and explained correctly.
 * collectCommonReward opens the popup and later credits the User, who passes the change on to the
 * header. The header here only writes down what it is told, and the done callback writes into the
 * same string, so one comparison covers the amounts and the order of events. Every test starts
 * with 1000 coins and 30 chips.
 */
#include "src/Controllers/Reward/CommonReward.h"

#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "engine/storage/Files.h"
#include "src/Model/User.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/PopupController.h"
#include "src/UI/UIComponent.h"
#include "tests/client/UI/GameFixture.h"

namespace ravo {

namespace {

// The setters stay silent, so the string holds movements and no plain refreshes.
struct Header : HeaderWidget {
    void setCoins(double) override {}
    void addCoins(double, double delta) override { said += " rolls" + Value(delta).asText(); }
    void updateChipsCount() override { said += " chips"; }
    void setLevel(int) override {}
    void setVipLevel(int) override {}
    void setExp(const Exp&) override {}
    // Notes the start as well as the amount, since coins that fly from a wrong balance would end
    // in a wrong one.
    float flyCoins(Vec2, double before, double amount, Node*, Vec2) override {
        said += " coins" + Value(before).asText() + "+" + Value(amount).asText();
        return 0.5f;
    }
    float flyChips(Vec2, double before, double amount, Node*, Vec2) override {
        said += " chips" + Value(before).asText() + "+" + Value(amount).asText();
        return 1;
    }
    std::string said;
};

struct CommonRewardTest : GameFixture {
    CommonRewardTest() {
        header = stage().addChild(std::make_unique<Header>());
        user.setHeader(header);
        user.setCoins(1000, 1);
        user.setChips(Value::map({{"chips", 30}}));
        // Drops what setting up the balances has said.
        header->said.clear();
    }
    Once<> done() {
        return [this] { header->said += " done"; };
    }
    /// The popup that shows, or nullptr.
    Dialog* popup() {
        // A dialog that is closing is still a child of the scene, so it is passed over.
        for (const auto& each : scene()->children())
            if (auto* dialog = dynamic_cast<Dialog*>(each.get()); dialog && !dialog->isHiding()) return dialog;
        return nullptr;
    }
    User& user = User::getInstance();
    Header* header;
    // The chips are the new total and not an amount: from 30 to 42, a gain of 12.
    const Value prize = Value::map({{"win", 500}, {"chips", 42}, {"mission_star", 2}});
};

}

TEST_F(CommonRewardTest, CollectedCoinsAndChipsFlyIntoTheHeaderAndCountOnce) {
    collectCommonReward(prize, {.update_chips = true}, done());
    app.play(1);
    // Showing the popup credits nothing. The tap does, and a second tap adds nothing.
    EXPECT_EQ(user.getCoins(), 1000);
    popup()->root()->item<Button>("btn")->tap();
    popup()->root()->item<Button>("btn")->tap();
    EXPECT_EQ(header->said, " coins1000+500 chips30+12");
    EXPECT_EQ(user.getCoins(), 1500);
    EXPECT_EQ(user.getChips(), 42);
    // Longer than the 0.5 and 1 that the flights return; done is heard after them.
    app.play(2);
    EXPECT_EQ(header->said, " coins1000+500 chips30+12 done");
}

TEST_F(CommonRewardTest, APrizeIsCreditedWhateverBecomesOfItsPopup) {
    collectCommonReward(prize, {}, done());
    // Nobody has tapped, so there is no flight: the coins roll in the header by the next frame.
    popup()->removeFromParent();
    app.frame();
    EXPECT_EQ(header->said, " rolls500 done");
    EXPECT_EQ(user.getCoins(), 1500);
    EXPECT_EQ(user.getChips(), 30);  // not asked for

    header->said.clear();
    // Without a popup the credit and done come within the call, with no frame in between.
    collectCommonReward(prize, {.mute_dialog = true}, done());
    collectCommonReward(Value::map({{"unheard_of", 3}}), {}, done());  // nothing to show
    EXPECT_EQ(popup(), nullptr);
    EXPECT_EQ(header->said, " rolls500 done done");
}

// Chips are told as totals with a rising chips_at, and a total with an older stamp than the last
// is ignored. What waiting popups still have to give is held back from the balance.
TEST_F(CommonRewardTest, ChipsAddUpWhileTheirPopupsWait) {
    const auto told = [](int chips, int at) { return Value::map({{"chips", chips}, {"chips_at", at}}); };
    const auto collect = [&](Dialog* dialog) {
        dialog->root()->item<Button>("btn")->tap();
        app.play(3);
        return user.getChips();
    };
    // Holds back 42 - 30 = 12, and the next one 45 - 42 = 3.
    collectCommonReward(told(42, 1), {.update_chips = true});
    collectCommonReward(told(45, 2), {.update_chips = true});  // waits for the first
    user.addChips(100);                                        // bought
    // 125 less the 15 held back makes the 110 below. The 145 has the older stamp and changes
    // nothing. The two taps then release 12 and 3, giving 122 and 125.
    user.setChips(told(125, 4));                               // 20 spent
    user.setChips(told(145, 3));                               // late
    EXPECT_EQ(user.getChips(), 110) << "the prizes wait for their tap";
    EXPECT_EQ(collect(popup()), 122);
    EXPECT_EQ(collect(popup()), 125);
    // Its stamp of 2 is behind the 4 already seen, so its chips do not touch the balance.
    collectCommonReward(told(45, 2).set("win", 1), {.update_chips = true});  // kept from before
    EXPECT_EQ(collect(popup()), 125);
}

TEST_F(CommonRewardTest, CoinsThatTheCallerHasAddedOnlyShow) {
    // The caller's 500 make 1500. Closing the popup must not turn that into 2000.
    user.addCoins(500, 1);
    collectCommonReward(prize, {.coinsAdded = true});
    EXPECT_EQ(popup()->root()->item<Label>("node_coins.label")->text(), "500");
    popup()->hide();
    EXPECT_EQ(user.getCoins(), 1500);
}

TEST_F(CommonRewardTest, ATapOnAPrizeThatShowsIsEnough) {
    const Value coins = Value::map({{"win", 500}});
    // Announces that the player has already tapped for the prize to come. One prize uses this up,
    // and it flies without a popup if there is nothing but coins to tell.
    awaitTappedReward({});
    collectCommonReward(coins, {}, done());
    EXPECT_EQ(header->said, " coins1000+500 done");
    EXPECT_FALSE(popup());
    collectCommonReward(coins);
    ASSERT_TRUE(popup()) << "this one came without a tap";
    popup()->hide();
    awaitTappedReward({});
    collectCommonReward(prize);
    EXPECT_TRUE(popup()) << "its stars are told";
    popup()->hide();
    // Two ways to credit without a popup, which have to use up the tap as well. The plus turns
    // each lambda into a plain function pointer, so that the list has one type.
    for (const auto& credit : {+[](const Value& won) { collectCommonReward(won, {.mute_dialog = true}); },
                               +[](const Value& won) { BookedPrize(won).credit(); }}) {
        awaitTappedReward({});
        credit(prize);
        EXPECT_FALSE(popup());
        collectCommonReward(coins);
        ASSERT_TRUE(popup()) << "the tap was for the one before";
        popup()->hide();
    }
}

TEST_F(CommonRewardTest, ARowNamesItsItemsAndAnswersItsWidth) {
    Node* row = box({});
    const Value prize = Value::map({{"coins", 1250000}, {"vip_point", 20}, {"mission_star", 1}, {"speedy", 90 * 60}});
    // Three of the four prizes at the default width of 126. With the coins asked for and a width
    // of 100, four make 400.
    EXPECT_FLOAT_EQ(updateCommonReward(row, prize), 3 * 126);  // coins only where they are asked for
    EXPECT_FLOAT_EQ(updateCommonReward(row, prize, {.order = {"coin"}, .diffX = 100, .hideOne = true}), 400);
    EXPECT_EQ(row->children().size(), 4);
    // The middle of the first place, half of 100.
    EXPECT_FLOAT_EQ(row->childByName("coin")->position().x, 50);
    EXPECT_EQ(row->item<Label>("coin.count_label")->text(), "1,250,000");
    EXPECT_EQ(row->item<Label>("speedy.count_label")->text(), "90 MINS");
    // hideOne leaves out the number where it is 1.
    EXPECT_FALSE(row->item("mission_star.count_label")->visible());
    // An empty prize hides the icons from before and takes no width.
    EXPECT_FLOAT_EQ(updateCommonReward(row, {}), 0);
    EXPECT_FALSE(row->childByName("coin")->visible());
}

TEST_F(CommonRewardTest, AmountsStandApartAndAreShortInASmallRow) {
    Node* row = box({});
    const Value prize = Value::map({{"coins", 1250000}, {"double_xp", 600}, {"speedy", 600}});
    updateCommonReward(row, prize, {.order = {"coin"}, .scale = 0.6f});
    EXPECT_EQ(row->item<Label>("coin.count_label")->text(), "1.25M");
    const auto halfWidth = [&](const char* path) {
        const auto* label = row->item<Label>(path);
        // The size does not include the scale, so it is multiplied in.
        return label->size().width * label->scale().x / 2;
    };
    // From middle to middle. Less half of each label, what is left is the gap between the texts.
    const float between = row->childByName("speedy")->position().x - row->childByName("double_xp")->position().x;
    EXPECT_GT(between - halfWidth("double_xp.count_label") - halfWidth("speedy.count_label"), 10)
        << "they read as one line";
}

TEST_F(CommonRewardTest, PrizesAddUpByKind) {
    addRewardKinds({{.name = "atw"},
                    {.name = "stamp_list", .amount = RewardKind::Amount::Items},
                    {.name = "puzzle", .merges = false}});
    // Counts in a list add up by position, [0, 2, 1] and [1, 1] giving [1, 3, 1], and a missing
    // place counts as 0. Items are appended instead. "puzzle" does not merge, and "x" is no known
    // kind, so neither arrives.
    const Value from = json::parse(
        R"({"coins": 5, "vip_point": 1, "atw": [0, 2, 1], "stamp_list": [{"id": 9}], "puzzle": 1, "x": 1})");
    Value into = json::parse(R"({"coins": 7, "atw": [1, 1], "stamp_list": [{"id": 3}]})");
    mergeCommonReward(from, into);
    EXPECT_EQ(into,
              json::parse(R"({"coins": 12, "atw": [1, 3, 1], "stamp_list": [{"id": 3}, {"id": 9}], "vip_point": 1})"));
    // The source must stay as it was.
    EXPECT_EQ(from["atw"].size(), 3);
}

TEST_F(CommonRewardTest, EveryKindHasItsIconAndSaysWhatItIsGoodForInEachLanguage) {
    Value one;
    // One of each kind, under its field or, where that is empty, its name.
    for (const RewardKind& kind : rewardKinds()) one.set(kind.field.empty() ? kind.name : kind.field, Value::list({1}));
    const auto items = rewardItems(one, {"coin", "lounge_point"});
    // Fails if a kind gives no item, such as one that shows only when it is asked for and is not
    // named in the call above.
    EXPECT_EQ(items.size(), one.size());
    for (const std::string_view language : LANGUAGE::ALL) {
        LanguageController::getInstance().setLanguageKey(language);
        for (const auto& [kind, text] : items) {
            const Value info = getCommonRewardInfoConfig(kind->name);
            EXPECT_TRUE(app.files().exists(info["icon"].text())) << kind->name;
            EXPECT_NE(LanguageText({info["string_key"].asText(), {1}}).text(), "") << kind->name << " in " << language;
        }
    }
}

TEST_F(CommonRewardTest, ATapOnAnIconTellsWhatItIs) {
    loadCommonRewards();
    updateCommonReward(box({}, {300, 300}), prize, {.diffX = 100});
    // The coins are not asked for, so the chips come first, with their middle 50 to the right of
    // the row's 300.
    tap({350, 300});
    ASSERT_TRUE(popups().getDialog("common_reward_info"));
    EXPECT_EQ(popup()->root()->item<Label>("label_count")->text(), "42");
    app.play(1);
    // A tap beside the popup closes it.
    tap({10, 10});
    EXPECT_EQ(popup(), nullptr);
}

}
