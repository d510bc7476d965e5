/*
 * Sends the commands of these activities one by one through walkCommands(), each from a small
 * table row. A row names the command, the orders that put the player's record into a state where
 * it applies, and a lambda that makes the component send it. Where the call carries fields of its
 * own, such as act_id or index, the row lists their names too. Commands that several activities
 * share appear once for each, so the orders and arguments of a row decide which activity is meant.
 */
#include "server/Account.h"
#include "src/Systems/ActComps/BlastDeluxe/ActivityComponent_BlastDeluxe.h"
#include "src/Systems/ActComps/BlindBox/ActivityComponent_BlindBox.h"
#include "src/Systems/ActComps/CBO/ActivityComponent_CBO.h"
#include "src/Systems/ActComps/EndlessDeal/ActivityComponent_EndlessDeal.h"
#include "src/Systems/ActComps/EndlessTrain/ActivityComponent_EndlessTrain.h"
#include "src/Systems/ActComps/HourPromotion/ActivityComponent_HourPromotion.h"
#include "tests/client/CommandWalk.h"

namespace ravo {

struct StoreDealsWalkTest : CommandWalk {
    /// The activity runs, and the player's record of it is this one.
    static std::vector<std::string> running(const std::string& activity, const std::string& record) {
        // The activity is switched on before its record is set. For example,
        // running("endless_deal", R"({"step": 2})") gives "activity on endless_deal" and then "set
        // endless_deal {"step": 2}".
        return {"activity on " + activity, "set " + activity + " " + record};
    }
    // A record that owes one prize of coins and chips. The extra text lands just before the
    // closing brace, so it has to start with its own comma to keep the JSON valid.
    static std::string waiting(const std::string& more = {}) {
        return R"({"waiting": [{"prize": {"coins": 700, "chips": 3}, "shown": {"segment": 0}}])" + more + "}";
    }
};

TEST_F(StoreDealsWalkTest, EndlessChains) {
    // Holds the address of the lookup function, not a component. The component is thus found when
    // a row's lambda runs, after that row's orders, and copying the pointer with [=] is enough.
    const auto deals = &activity<ActivityComponent_EndlessDeal>;
    const auto train = &activity<ActivityComponent_EndlessTrain>;
    // Three rows use this one call for three different chains; only the orders of the row tell
    // them apart.
    const auto collectStep = [=] { deals().sendCollectEndlessDeal(); };
    // Adds an order that switches off the chain an earlier row turned on, since otherwise the
    // shared collect could go to that one. The rows therefore depend on their order: the common
    // chain switches off the deluxe one, and the plain chain the common one. The list is taken by
    // value, so the result of running() can be extended in place.
    const auto alone = [](std::vector<std::string> orders, const char* other) {
        orders.push_back(std::string("activity off ") + other);
        return orders;
    };
    walkCommands({
        {"collect_endless_promotion", running("endless_deal_deluxe", "{}"), collectStep},
        {"collect_epd_star", running("endless_deal_deluxe", R"({"star_waiting": 1})"),
         [=] { deals().sendCollectEndlessDealDeluxeStar(); }},
        {"collect_epd_star_prize", running("endless_deal_deluxe", R"({"stars": 2})"),
         [=] { deals().sendCollectEndlessDealDeluxeStarPrize(); }},
        {"collect_endless_promotion", alone(running("endless_deluxe_common", "{}"), "endless_deal_deluxe"),
         collectStep},
        {"collect_endless_promotion", alone(running("endless_deal", R"({"step": 2})"), "endless_deluxe_common"),
         collectStep},
        {"collect_endless_sales", running("endless_sales", "{}"), [=] { deals().sendCollectEndlessSales(); }, {}, true},
        {"collect_endless_chest_list",
         running("endless_sales", R"({"chests": 2})"),
         [=] {
             // The act_id set here is the field the row lists after the lambda.
             deals().sendCollectEndlessChestList(Value::map({{"act_id", 24006}}));
         },
         {"act_id"},
         true},
        {"endless_train_normal_collect", running("endless_train", "{}"), [=] { train().sendCollectEndlessTrain(); }},
        {"endless_train_stage_collect",
         running("endless_train", R"({"points": 30})"),
         [=] { train().sendCollectEndlessTrainStagePrize(1); },
         {"index"}},
    });
}

TEST_F(StoreDealsWalkTest, CheckInsAndBoxes) {
    const auto checkIns = &activity<ActivityComponent_HourPromotion>;
    const auto boxes = &activity<ActivityComponent_BlindBox>;
    // Starts with a space because it is glued straight onto "set paid_pay_to_sign_in" and the
    // like.
    const std::string paid = R"( {"end": 9999999999, "egg": true})";
    // Both offers collect through the same method and command, so the act_id passed in is what
    // separates their rows. The pick row copies the map before adding index, which leaves this one
    // unchanged for the collect.
    const Value halloween = Value::map({{"act_id", 21105}}), standing = Value::map({{"act_id", 24012}});
    // The daily sign row first empties paid_pay_to_sign_in, which the two rows above it filled,
    // and only then sets the four-hour record; with both filled, the wrong check-in could be the
    // one that collects.
    walkCommands({
        {"collect_hour_promotion_prize",
         {"set paid_pay_to_sign_in" + paid},
         [=] { checkIns().hourPromotion.sendCollect(); }},
        {"collect_hour_promotion_egg",
         {"set paid_pay_to_sign_in" + paid},
         [=] { checkIns().sendCollectHourPromotionBonusCoins(); }},
        {"collect_daily_sign_prize",
         {"set paid_pay_to_sign_in {}", "set paid_four_hours_to_check_in" + paid},
         [=] { checkIns().dailySign.sendCollect(); }},
        {"pick_blind_box",
         running("halloween_box_promotion", "{}"),
         [=] { boxes().sendPickBlindBox(Value(halloween).set("index", 2)); },
         {"act_id", "index"}},
        {"collect_blind_box_prize",
         running("halloween_box_promotion", waiting()),
         [=] { boxes().sendCollectBlindBoxPromotionPrize(halloween); },
         {"act_id"}},
        {"collect_blind_box_prize",
         running("blind_box_promotion", waiting()),
         [=] { boxes().sendCollectBlindBoxPromotionPrize(standing); },
         {"act_id"}},
        {"refresh_blind_box",
         running("blind_box_promotion", R"({"end": 9999999999})"),
         [=] { boxes().sendRefreshBlindBoxPromotionData(); },
         {},
         false},
    });
}

TEST_F(StoreDealsWalkTest, CoinBoosters) {
    const auto boosters = &activity<ActivityComponent_CBO>;
    // The two star rows send the same command in different shapes: for generic_cbo, at 100 stars,
    // no field is listed, while for atw_cbo, at 130, the prize number 3 goes along as index.
    walkCommands({
        {"dreamy_deals_free_purchase", running("coin_booster_offer", R"({"index": 1})"),
         [=] { boosters().CboFreePurchaseSend(); }},
        {"dreamy_deals_chest_collect", running("coin_booster_offer", waiting()),
         [=] { boosters().sendNewCoinBoosterCollect(); }},
        {"dreamy_deals_new_free_purchase", running("atw_coin_boost_offer", R"({"index": 1})"),
         [=] { boosters().sendCBOCommonFreeRewardCollect(); }},
        {"dreamy_deals_new_chest_collect", running("atw_coin_boost_offer", waiting()),
         [=] { boosters().sendCBOCommonFinalRewardCollect(); }},
        {"collect_cbo_deluxe_star", running("generic_cbo", R"({"star": 100})"),
         [=] { boosters().stars.sendCollectAtwCboPrize(); }},
        {"collect_cbo_deluxe_star",
         running("atw_cbo", R"({"star": 130})"),
         [=] { boosters().stars.sendCollectNewAtwCboPrize(3); },
         {"index"}},
    });
}

TEST_F(StoreDealsWalkTest, Blasts) {
    const auto blasts = &activity<ActivityComponent_BlastDeluxe>;
    // An empty map serves the activities that need no act_id; the pick game is addressed by its
    // own. The pick adds index to a copy, so the later rows still send act_id alone.
    const Value none = Value::map(), game = Value::map({{"act_id", 23015}});
    // Mind the two store blast games, whose commands are crossed. For store_blast_deluxe a waiting
    // prize goes through collect_store_blast_deluxe and a full bar of 10 stars through
    // collect_store_blast_star. For store_blast_deluxe_atw the waiting prize uses the star command
    // and the 5 stars use the deluxe one.
    walkCommands({
        {"collect_store_blast", running("store_blast", waiting()), [=] { blasts().sendCollectStoreBlast(none); }},
        {"collect_store_blast_deluxe", running("store_blast_deluxe", waiting()),
         [=] { blasts().sendCollectStoreBlastDeluxe(none); }},
        {"collect_store_blast_star", running("store_blast_deluxe", R"({"star": 10})"),
         [=] { blasts().sendCollectStoreBlastStar(); }},
        {"store_blast_deluxe_pick",
         running("store_blast_deluxe_atw", R"({"picks": 1})"),
         [=] { blasts().sendStoreBlastDeluxePick(Value(game).set("index", 3)); },
         {"act_id", "index"}},
        {"collect_store_blast_star",
         running("store_blast_deluxe_atw", waiting()),
         [=] { blasts().sendCollectStoreBlastStar(game); },
         {"act_id"}},
        {"collect_store_blast_deluxe",
         running("store_blast_deluxe_atw", R"({"star": 5})"),
         [=] { blasts().sendCollectStoreBlastDeluxe(game); },
         {"act_id"}},
        {"collect_purchase_blast", running("purchase_blast_deluxe", waiting()),
         [=] { blasts().sendCollectPurchaseBlast(none); }},
        {"collect_purchase_blast_star", running("purchase_blast_deluxe", R"({"star": 10})"),
         [=] { blasts().sendCollectPurchaseBlastStar(); }},
        {"collect_big_winner", running("purchase_blast", waiting()), [=] { blasts().sendCollectBigWinner(); }},
    });
}

}
