#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/Map/GoodsDialogs.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

struct AtwMapTest : LiveGame {
    void openMain(std::vector<std::string> orders) {
        orders.insert(orders.begin(), {"on atw", "level 20"});
        logIn(orders);
        step("atw download");
        play(2);
        tap("atw");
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
    openMain({"set atw.guide 7"});
    tap("btn_open_all");
    play(1);
    EXPECT_TRUE(showsText("earn more bags"));
    EXPECT_TRUE(sent("open_all_atw_bag").empty());
    play(4);
    EXPECT_FALSE(showsText("earn more bags"));
}

TEST_F(AtwMapTest, ClosingAsksWhileTheLastPrizesWait) {
    openMain({"set atw.guide 7", "atw collected 9"});
    step("server atw fill 10 0");
    step("server clock 1");
    play(1);
    step("back");
    play(1);
    EXPECT_TRUE(popups().getDialog(ATW_POPUP::FULL_SEASON));
    EXPECT_TRUE(showsText("SEASON PRIZE"));
}

TEST_F(AtwMapTest, TheDetailNamesThePrizesThatTheLastGoodsSetsFree) {
    using Detail = ATW_Shop_Item_Detail_Dialog;
    const auto goods = [](int collected) { return Value::map({{"target", 10}, {"collected", collected}}); };
    const auto variant = [&](int neighbour, int otherShop) {
        SeasonModel model;
        const Value shops =
            Value::list({Value::list({goods(0), goods(neighbour)}), Value::list({goods(1), goods(otherShop)})});
        model.store(Value::map({{"all_shop_goods", shops}}));
        return Detail::variantOf(model, {1, 1});
    };
    EXPECT_EQ(variant(0, 1), Detail::Variant::Normal);
    EXPECT_EQ(variant(1, 0), Detail::Variant::Shop);
    EXPECT_EQ(variant(1, 1), Detail::Variant::Season);
}

}
}
