/*
 * Sends the commands of five holiday components one by one, through tables handed to walkCommands.
 * Each row names the command, the server orders that make it valid, the call that sends it and,
 * where given, the fields it has to carry. Rows with the same record share a constant, and a
 * command that one method sends in several forms has a row for each form.
 */
#include "src/Systems/ActComps/Christmas/ActivityComponent_Christmas.h"
#include "src/Systems/ActComps/Halloween/ActivityComponent_Halloween.h"
#include "src/Systems/ActComps/LaborDay/ActivityComponent_LaborDay.h"
#include "src/Systems/ActComps/ThanksGiving/ActivityComponent_ThanksGiving.h"
#include "src/Systems/ActComps/VersionFestival/ActivityComponent_VersionFestival.h"
#include "tests/client/CommandWalk.h"

namespace ravo {

// No popup of the activity is open while these replies come: the prizes must be paid all the same.
struct HolidayCommandsTest : CommandWalk {
    /// The activity is on, and the player's record of it is this.
    static std::vector<std::string> with(const std::string& name, const std::string& record = "{}") {
        // Starts with chips because some rows send consume_chips and need chips to spend. The
        // record is set after the activity is on.
        return {"chips 100", "activity on " + name, "set " + name + " " + record};
    }
    // A prize that was won earlier and not yet collected. The collect commands for the delivery,
    // the lotteries and the promotion need such an entry, for without it they would have nothing
    // to pay.
    static constexpr char kWaiting[] = R"({"waiting": [{"prize": {"coins": 700}, "shown": {"coins": 700}}]})";
    // Enough points for several levels and the paid lane open, so that collects from either lane
    // have something to take.
    static constexpr char kBoughtPass[] = R"({"points": 200, "paid": true})";

    // These accessors fetch their component at each call. The senders in the tables run long after
    // the table was built, so they must not hold a reference taken before the login.
    static ActivityComponent_Christmas& christmas() { return activity<ActivityComponent_Christmas>(); }
    static ActivityComponent_Halloween& halloween() { return activity<ActivityComponent_Halloween>(); }
    static ActivityComponent_LaborDay& labor() { return activity<ActivityComponent_LaborDay>(); }
    static ActivityComponent_ThanksGiving& thanks() { return activity<ActivityComponent_ThanksGiving>(); }
    static ActivityComponent_VersionFestival& festival() { return activity<ActivityComponent_VersionFestival>(); }
};

TEST_F(HolidayCommandsTest, Christmas) {
    // The spins are set after the login and just before the command. Were they in the row's
    // orders, the mission would be complete at login and would be collected by itself, ahead of
    // the call under test.
    const auto collectMission = [this] {
        order("set christmas_mission.spins 10");
        christmas().sendCollectChristmasTask();
    };
    // One record for all rows of the tree: 5 tokens cover the spin with a multi of 2, and 300
    // points are there for the progress prize.
    const auto tree = with("xmas_tree", R"({"tokens": 5, "points": 300})");
    walkCommands({
        {"collect_christmas_countdown_sign", with("christmas_countdown"),
         [] { christmas().collectChristmasCountDownReward(); }},
        {"collect_christmas_delievry", with("christmas_delivery", kWaiting),
         [] { christmas().sendCollectChristmasDelievry(); }},
        {"collect_christmas_task", with("christmas_mission"), collectMission},
        {"christmas_get_ranking_list", tree, [] { christmas().tree.check60037Rank(); }},
        {"christmas_get_activity_list", tree, [] { christmas().tree.tryGetNewChristmasActivityList(); }},
        {"christmas_get_all_invitation_data", tree, [] { christmas().tree.sendChristmasGetAllInvitationData(); }},
        {"christmas_invite_companions",
         tree,
         [] { christmas().tree.sendChristmasInviteCompanions(9001, [] {}); },
         {"invited_id"}},
        {"christmas_reply_invitation",
         tree,
         [] {
             // The caller gives just the user, while the command has to carry agree as well, so
             // the method adds the answer itself.
             christmas().tree.sendChristmasReplyInvitation(Value::map({{"user_id", 9101}}));
         },
         {"agree", "user_id"}},
        {"christmas_tree_spin",
         tree,
         [] {
             // Both fields come from the caller's map: the number of tokens staked and the kind of
             // tree to spin for.
             christmas().tree.sendChristmasTreeSpin(Value::map({{"multi", 2}, {"spin_type", "single"}}));
         },
         {"multi", "spin_type"}},
        {"christmas_collect_progress_prize",
         tree,
         [] {
             christmas().tree.sendChristmasCollectProgressPrize(Value::map({{"type", 3}}));
         },
         {"type"}},
    });
}

TEST_F(HolidayCommandsTest, Halloween) {
    const auto lottery = with("halloween_lottery_draw", R"({"tokens": 1, "points": 30})");
    // One method sends both task commands, and its argument chooses between them. Both counts are
    // therefore filled, 30 for the normal tasks and 80 for the challenge.
    const auto tasks = with("halloween_spin_challenge", R"({"normal": 30, "challenge": 80})");
    // Shared by the collect of one level, where the lane and the index are sent, and by the
    // collect of all, which has no fields to name.
    const auto pass = with("halloween_pass", kBoughtPass);
    walkCommands({
        {"collect_halloween_sign", with("halloween_miss_shadow"),
         [] { halloween().signIn.sendCollectShadowChallengePrize(); }},
        {"halloween_lottery_spin", lottery, [] { halloween().lottery.sendHalloweenLotterySpin(); }},
        {"collect_halloween_lottery", with("halloween_lottery_draw", kWaiting),
         [] { halloween().lottery.sendHalloweenLotteryCollect(); }},
        {"collect_halloween_lottery_target",
         lottery,
         [] { halloween().lottery.sendCollectHalloweenLotteryTarget(6); },
         {"idx"}},
        {"collect_halloween_normal_task", tasks, [] { halloween().sendHalloweenSpinChallengeCollect("normal"); }},
        {"collect_halloween_challenge_task", tasks, [] { halloween().sendHalloweenSpinChallengeCollect("challenge"); }},
        {"collect_halloween_pass",
         pass,
         [] { halloween().pass.sendCollectHalloweenPass(PassLane::Paid, 4); },
         {"prize_type", "idx"}},
        {"collect_halloween_pass_all", pass, [] { halloween().pass.sendCollectHalloweenPassAll(); }},
        {"collect_halloween_promotion", with("halloween_coupon_blast", kWaiting),
         [] { halloween().sendCollectHalloweenPromotion(); }},
        {"consume_chips",
         with("halloween_coupon_blast"),
         [] {
             // The same command also buys the booster of the love tasks further down. It is the
             // type that tells the server what the chips are for.
             halloween().sendHalloweenPromotionSpin(Value::map({{"type", "halloween_promotion"}}));
         },
         {"type"}},
    });
}

TEST_F(HolidayCommandsTest, LaborDay) {
    // The same set-prize command appears twice below. The check-in prize sends its type alone,
    // while the prize of a finished building has to name the building too.
    const auto city = with("labor_day_collection", R"({"points": 90})");
    // Has tokens besides the points, since the last row collects two chests, which the levels of
    // the pass do not pay for.
    const auto pass = with("labor_day_mission", R"({"points": 200, "paid": true, "tokens": 60})");
    walkCommands({
        {"get_labor_day_building_progress", city, [] { labor().sendGetLaborDayBuildingProgress(); }, {}, false},
        {"collect_labor_day_set_prize",
         city,
         [] { labor().sendCollectLaborDaySetPrize("check_in_prize"); },
         {"collect_type"}},
        {"collect_labor_day_set_prize",
         city,
         [] { labor().sendCollectLaborDaySetPrize("building_finish_prize", 2); },
         {"collect_type", "building_idx"}},
        {"get_labor_day_ranking_list", city, [] { labor().checkLaborRank(1); }, {"building_idx"}},
        {"set_labor_day_guide", city, [] { labor().sendSetLaborDayGuide(1); }, {"guide"}},
        {"collect_labor_day_pass_prize", pass, [] { labor().pass.onCollectLaborDayPassPrize(true); }, {"collect_all"}},
        {"collect_labor_day_pass_chest_prize",
         pass,
         [] { labor().pass.onCollectLaborDayPassChestPrize(2); },
         {"chest_num"}},
    });
}

TEST_F(HolidayCommandsTest, Thanksgiving) {
    // One method serves the first two rows of the pass: with false it sends one level and its
    // lane, with true it collects all. The 40 spins of today are there for the row that collects
    // task 2.
    const auto pass = with("thanksgiving_pass", R"({"points": 240, "paid": true, "today": {"spins": 40}})");
    walkCommands({
        {"collect_thanks_challenge_prize",
         with("thanksgiving_theme_1", R"({"points": 5000})"),
         [] { thanks().sendCollectThanksChallengePrize(5); },
         {"index"}},
        {"free_gift_blast_spin", with("thanksgiving_lottery"), [] { thanks().sendThanksGivingLotterySpin(); }},
        {"collect_free_gift_blast", with("thanksgiving_lottery", kWaiting),
         [] { thanks().sendThanksGivingLotteryCollect(); }},
        {"collect_thanksgiving_pass",
         pass,
         [] { thanks().pass.onCollectThanksgivingPassPrize(false, 5); },
         {"idx", "prize_type"}},
        {"collect_thanksgiving_pass_all", pass, [] { thanks().pass.onCollectThanksgivingPassPrize(true); }},
        {"collect_thanksgiving_task", pass, [] { thanks().pass.onCollectThanksgivingPassTask(2); }, {"task_idx"}},
    });
}

TEST_F(HolidayCommandsTest, VersionFestivals) {
    const auto pass = with("valentine_pass", kBoughtPass);
    // Ten points today make a task collectable, and the booster row uses the same record.
    const auto tasks = with("love_task", R"({"today": {"points": 10}})");
    // The row for the rank prize sets a finished ranking without switching an activity on, because
    // that prize is collected after the run. The pass method takes a flag as at Thanksgiving:
    // false with a level for one prize, true for all.
    walkCommands({
        {"collect_independence_bonus", with("independence_day_collection", R"({"points": 50})"),
         [] { festival().reqCollectIndependenceGame([] {}); }},
        {"collect_valentine_pass",
         pass,
         [] { festival().pass.sendCollectValentinePassPrize(false, 5); },
         {"idx", "prize_type"}},
        {"collect_valentine_pass_all", pass, [] { festival().pass.sendCollectValentinePassPrize(true); }},
        {"collect_valentine_pass_puzzle", pass, [] { festival().pass.sendCollectValentinePassPuzzle(); }},
        {"get_valentine_pass_ranking", pass, [] { festival().pass.trySendGetValentinePassRankData(); }, {}, true},
        {"collect_valentine_minigame",
         with("road_of_love"),
         [] { festival().sendCollectValentineMinigame(1, PassLane::Free); },
         {"idx", "prize_type"}},
        {"guide_valentine_minigame",
         with("road_of_love"),
         [] { festival().sendGuideValentineMinigame(1); },
         {"guide", "guide_type"}},
        {"collect_valentines_daily_sign",
         with("daily_gift"),
         [] { festival().sendCollectValentinesDailyPrize(); },
         {"miss_booster"}},
        {"collect_valentine_task",
         tasks,
         [] {
             // Task type 0 is a valid task, so the field must be sent even though its value is
             // zero.
             festival().loveTask.collect60042Reward(Value::map({{"task_type", 0}}));
         },
         {"task_type"}},
        {"consume_chips",
         tasks,
         [] {
             // The type is passed through from the caller and makes this a purchase of the
             // booster.
             festival().loveTask.sendBuy60042Booster(Value::map({{"type", "valentine_task_booster"}}));
         },
         {"type"}},
        {"collect_rank_manager",
         {R"(set valentine_pass_rank {"run": 1, "score": 80})"},
         [] { festival().pass.sendCollectValentinePassRankPrize(); },
         {"rank_type"}},
    });
}

}
