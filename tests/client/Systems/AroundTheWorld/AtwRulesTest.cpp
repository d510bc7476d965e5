/*
 * Checks the season's rules on models built in memory, without a running game. A short string of
 * letters is turned into the lists a server would send and stored in a model, which is then asked
 * for the next prize, for progress or for the tutorial's index. The wild bag's allocation works on
 * such a model too, while the bet tip needs nothing but numbers.
 */
#include "src/Systems/AroundTheWorld/AtwBetTip.h"
#include "src/Systems/AroundTheWorld/PrizeChain.h"
#include "src/Systems/AroundTheWorld/WildBagAllocation.h"

#include <gtest/gtest.h>

namespace ravo {
namespace {

/// A letter a goods, a blank between shops: o open (70 of 100), d due, c collected.
SeasonModel seasonOf(std::string_view goods, Value shopsCollected = Value::list(), int season = 15) {
    // Starts with one empty shop, so letters before the first blank have a place to go. Shops and
    // goods are counted from 1 in the ids but from 0 in these lists.
    Value shops = Value::list({Value::list()});
    for (const char state : goods) {
        if (state == ' ')
            shops.push(Value::list());
        else
            shops.edit(std::ssize(shops) - 1)
                .push(Value::map(
                    {{"current", state == 'o' ? 70 : 100}, {"target", 100}, {"collected", state == 'c' ? 1 : 0}}));
    }
    SeasonModel model;
    model.setCurrentSeason(season);
    model.store(Value::map({{"all_shop_goods", shops}, {"shop_collected", shopsCollected}}));
    return model;
}

// An index of 0 means the shop's own prize and an empty id the season's. In "cc d" shop 1 is
// complete, so {1, 0} comes before the goods due in shop 2; once it is collected, {2, 1} follows.
// In season 7 goods that are due are passed over unless the second argument is true.
TEST(AtwRules, PrizesComeShopByShopAndTheSeasonLast) {
    const struct {
        const char* goods;
        Value collected;
        int season;
        std::optional<AtwGoodsId> next;
    } cases[] = {
        {"odd d", {}, 15, AtwGoodsId{1, 2}},
        {"cc d", {}, 15, AtwGoodsId{1, 0}},
        {"cc d", Value::list({1, 0}), 15, AtwGoodsId{2, 1}},
        {"cc c", Value::list({1, 1}), 15, AtwGoodsId{}},
        {"co o", {}, 15, std::nullopt},
        {"cd c", {}, 7, AtwGoodsId{2, 0}},
        {"cd c", Value::list({0, 1}), 7, std::nullopt},
    };
    for (const auto& each : cases)
        EXPECT_TRUE(PrizeChain::nextPrize(seasonOf(each.goods, each.collected, each.season), false) == each.next)
            << each.goods;
    EXPECT_TRUE(PrizeChain::nextPrize(seasonOf("od", {}, 7), true));
}

TEST(AtwRules, ABagResultAddsBothListsAndLeavesTheSums) {
    SeasonModel model = seasonOf("oo");
    const Value result =
        json::parse(R"({"bags_list": [{"delta_exp": [[1, 2, 5], [9, 9, 5], [1, 2]]}], "target_list": [[1, 2, 10]]})");
    // Goods 2 gets 70 + 5 + 10 = 85. The entry for an unknown shop and the one without points are
    // skipped, and the shop's sum stays at 70 + 70 = 140.
    model.addPoints(result);
    EXPECT_EQ(model.getCommodityProgress(1, 2).current, 85);
    EXPECT_EQ(model.getPreCommodityCur(result, 1), 70);
    EXPECT_EQ(model.getLevelProgressData(1).current, 140);
    EXPECT_EQ(model.getLevelCount(), 1);
}

TEST(AtwRules, TheTutorialGoesBackOnlyWithAnotherSeason) {
    SeasonModel model = seasonOf("o");
    model.store(Value::map({{"guide", 4}}));
    // A stored 4 gives index 5. The later 0 changes only the last index, to 1, so a late or
    // outdated answer cannot replay the steps already done.
    model.store(Value::map({{"guide", 0}}));
    EXPECT_EQ(model.getGuideIndex(), 5);
    EXPECT_EQ(model.getLastGuideIndex(), 1);
    model.setCurrentSeason(16);
    EXPECT_EQ(model.getGuideIndex(), 1);
}

TEST(AtwRules, OnlyAWholeNumberIsASeason) {
    // Text is refused even when it spells a number, and so are zero, a fraction and 1000.
    for (const Value& wrong : {Value("../x"), Value("12"), Value(0), Value(1.5), Value(1000)})
        EXPECT_FALSE(SeasonModel::isSeasonNumber(wrong));
}

TEST(AtwRules, AWildBagGivesNoMoreThanItHoldsOrTheGoodsNeed) {
    SeasonModel model = seasonOf("oo");
    WildBagAllocation wild(model);
    // The allocation was made before this store and still sees the points, so it reads the model
    // itself, which must outlive it.
    model.store(json::parse(R"({"wild_bags": [{"points": 1000}]})"));
    // One step gives all that the goods lacks: 100 - 70 = 30, which leaves 970. The second step
    // has nothing to fill. Confirming is possible once both goods are full, though points remain.
    EXPECT_TRUE(wild.step({1, 2}, true));
    EXPECT_FALSE(wild.step({1, 2}, true));
    EXPECT_EQ(wild.getWildBagPoint(), 970);
    EXPECT_FALSE(wild.canConfirm());
    wild.step({1, 1}, true);
    EXPECT_TRUE(wild.canConfirm());
    wild.step({1, 2}, false);
    EXPECT_EQ(wild.getWildBagSendTbl(), json::parse(R"([{"lv": 1, "idx": 1, "exp": 30}])"));

    wild.clearWildBagSendTbl();
    model.store(json::parse(R"({"wild_bags": [{"points": 15}]})"));
    wild.step({1, 1}, true);
    // The first goods took all 15 points, so none are left here. After confirming, even taking
    // points back is refused.
    EXPECT_FALSE(wild.step({1, 2}, true));
    wild.confirm();
    EXPECT_FALSE(wild.step({1, 1}, false));
}

TEST(AtwRules, TheBetTipShowsBelowTheLowestBetAndOnCrossingIt) {
    using enum AtwBetTip::Tip;
    EXPECT_EQ(AtwBetTip::tipFor({}, 1000, 5000), Lock);
    EXPECT_EQ(AtwBetTip::tipFor({}, 6000, 5000), None);
    // Reaching the lowest bet exactly counts as crossing it. The first argument is the bet before,
    // empty if there was none.
    EXPECT_EQ(AtwBetTip::tipFor(1000, 5000, 5000), Unlock);
    EXPECT_EQ(AtwBetTip::tipFor(6000, 8000, 5000), None);
    EXPECT_EQ(AtwBetTip::tipFor(3000, 4000, 5000), Lock);
}

}
}
