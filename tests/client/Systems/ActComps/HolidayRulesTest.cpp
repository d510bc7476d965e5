/*
 * Checks the rules by which the holiday components turn server records into prizes, red dots,
 * events and popups. Some tests play the game against the steered server, with taps and played
 * seconds. Others feed replies or records straight into the client and read the result at once.
 * Events are gathered by listeners and taken out with each look, so the order of feeding, waiting
 * and looking is part of each test. The last test checks that records kept over a login stay with
 * their player.
 */
#include "src/Common/TimerCallFunc.h"
#include "src/Common/libMM.h"
#include "src/Controllers/SystemController.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/Christmas/ActivityComponent_Christmas.h"
#include "src/Systems/ActComps/Halloween/ActivityComponent_Halloween.h"
#include "src/Systems/ActComps/LaborDay/ActivityComponent_LaborDay.h"
#include "src/Systems/ActComps/ThanksGiving/ActivityComponent_ThanksGiving.h"
#include "src/Systems/ActComps/VersionFestival/ActivityComponent_VersionFestival.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

#include <gmock/gmock.h>

namespace ravo {

struct HolidayRulesTest : LiveGame {
    using Heard = std::vector<std::string>;

    // Lets the client handle a reply as if it had come over the line. The server's account does
    // not change, so a later real reply can overwrite what was told here.
    static void hear(std::string_view command, std::string_view reply) { systems().oncmd(command, json::parse(reply)); }
    /// Notes each of these events by its last name, with its payload.
    void listen(std::initializer_list<std::string_view> events) {
        // The closures hold the name as a view, so the events have to be constants that outlive
        // the test.
        for (const std::string_view event : events)
            EventCenter::getInstance().registerEvent(event, "test", [this, event](const Value& data) {
                // Drops the group in front of the first point and separates the payload with a
                // space: "SHOW_TIP true" with data, plain "SHOW_TIP" without.
                _heard.push_back(std::string(event.substr(event.find('.') + 1)) +
                                 (data ? " " + json::write(data) : ""));
            });
    }
    // Returns what was heard since the last call and leaves the list empty, so two looks in a row
    // do not count an event twice.
    Heard heard() { return std::exchange(_heard, {}); }
    // Waits for a prize that is on its way, closes its popup if there is one, and checks the
    // ledger after the coins have had time to land.
    void collectPrize() {
        play(1);
        if (shown("node_prize")) step("back");  // only a prize of other items still asks
        play(5);
        step("expect ledger");
    }

    static ActivityComponent_Christmas& christmas() { return activity<ActivityComponent_Christmas>(); }
    static ActivityComponent_Halloween& halloween() { return activity<ActivityComponent_Halloween>(); }
    static ActivityComponent_LaborDay& labor() { return activity<ActivityComponent_LaborDay>(); }
    static ActivityComponent_ThanksGiving& thanks() { return activity<ActivityComponent_ThanksGiving>(); }
    static ActivityComponent_VersionFestival& festival() { return activity<ActivityComponent_VersionFestival>(); }

private:
    // Written by the closures of listen, which hold a pointer to this fixture.
    Heard _heard;
};

// ---- Christmas ----

TEST_F(HolidayRulesTest, AMissionTipsOnceAndAsksWithEveryCompleteStatus) {
    logIn();
    listen({EVENTNAMES::ChristmasMission::SHOW_TIP});
    // Five statuses against a target of 10: the tip comes once for the whole run, while the two
    // that stand at 10 of 10 each send a request. A request that was lost is so made again with
    // the next status.
    for (const int progress : {7, 8, 9, 10, 10})
        christmas().setChristmasMissionData(Value::map({{"task_info", Value::list({0, progress, 10})}}));
    // An empty record must neither tip nor ask, which the two counts below confirm.
    christmas().setChristmasMissionData({});
    play(1);
    EXPECT_EQ(heard(), Heard{"SHOW_TIP"});
    EXPECT_EQ(sent("collect_christmas_task").size(), 2u);

    // Here a complete mission arrives as the reply to the collect. It tips with the payload true
    // but sends no request, so the count stays at 2 and replies cannot set off a loop of collects.
    hear("collect_christmas_task", R"({"christmas_task_status": {"task_info": [0, 5, 5]}})");
    play(1);
    EXPECT_EQ(heard(), Heard{"SHOW_TIP true"});
    // The tip's mark in local storage is back at 0, so the next mission can tip again.
    EXPECT_EQ(libMM::getIntegerForKey("christmas_mission_80"), 0);
    EXPECT_EQ(sent("collect_christmas_task").size(), 2u);
}

TEST_F(HolidayRulesTest, AMissionThatIsCompleteAtLoginPaysByItself) {
    logIn({"activity on christmas_mission", "set christmas_mission.spins 10"});
    collectPrize();
    // The third number is the target. It was 10 and has become 20, so the first mission was paid
    // and the next one has begun, without a tap.
    EXPECT_EQ(christmas().getChristmasMissionData()[2], 20);
}

TEST_F(HolidayRulesTest, TheCountdownPaysMoneyAtOnceAndItemsAfterTheyShowed) {
    logIn({"activity on christmas_countdown"});
    listen({EVENTNAMES::CHRISTMAS_COUNTDOWN::SIGN_SUCCESS});
    // The number beside each count of signed days tells how many events are due right after the
    // collect: one for days whose prize is money, none where items are shown first.
    for (const auto& [days, atOnce] : {std::pair("1", 1u), {"2", 0u}, {"6", 1u}}) {
        order(std::string(R"(set christmas_countdown {"signed_days": )") + days + "}");
        christmas().collectChristmasCountDownReward();
        play(1);
        // Looking empties the list, so the second look sees only what came after the prize was
        // shown. Together they make one event a day: 1 + 0 for money, 0 + 1 for items.
        EXPECT_EQ(heard().size(), atOnce) << days;
        if (!atOnce) collectPrize();
        EXPECT_EQ(heard().size(), 1 - atOnce) << days;
        step("expect ledger");
    }
}

TEST_F(HolidayRulesTest, ASignInShowsTheDaysThatHeCanStillReach) {
    const std::string names[] = {"christmas_countdown", "daily_gift", "halloween_miss_shadow"};
    for (const std::string& name : names) order("activity on " + name + " for 200000");  // today and two days more
    // The end stays fixed while the clock moves on a day per round, so the reachable days shrink
    // from 3 to 1. 200000 seconds are a little more than two days of 86400.
    for (const int days : {3, 2, 1}) {
        logIn();
        for (const std::string& name : names) {
            SCOPED_TRACE(name);
            step("popup " + name + "_popup");
            EXPECT_TRUE(showsText("Day " + std::to_string(days)));
            // The day after the last reachable one must be missing, or the calendar would promise
            // a prize that he cannot get.
            EXPECT_FALSE(showsText("Day " + std::to_string(days + 1)));
            step("close popups");
            order("set " + name + ".signed_days 0");  // closing it has signed the day
        }
        // Moves on after all three popups were looked at, so they are compared on the same day.
        order("clock 86400");
    }
}

TEST_F(HolidayRulesTest, TheGiftBoostersBuyerIsLedToEachDaysGift) {
    order("activity on daily_gift");
    // The first round has no booster and must show nothing, and the second has it. The order
    // matters because the booster stays on the account once it is set.
    for (const bool isBought : {false, true}) {
        if (isBought) order("set daily_gift.booster true");
        logIn();
        EXPECT_EQ(showsText("Open a gift every day!"), isBought);
        step("close popups");  // takes it
        // A second login on the same day, after the gift was taken with the closing of the popup.
        logIn();
        EXPECT_FALSE(showsText("Open a gift every day!")) << "once a day";
    }
    // The day changes without a login, so the popup has to come from the running client.
    step("server clock 86400");
    play(2);
    EXPECT_TRUE(showsText("Open a gift every day!")) << "also when the day begins while he plays";
}

TEST_F(HolidayRulesTest, ThePunchInsFinalPrizeShowsWhileHeCanReachIt) {
    order("activity on labor_day_collection for 200000");
    order("set labor_day_collection.guide 1");
    // One login a day, without punching in. On the third day too few days are left for the final
    // prize, so its counter goes, while today's punch-in is still offered.
    for (const bool isInReach : {true, true, false}) {
        logIn();
        step("popup labor_day_main_popup");
        EXPECT_TRUE(showsText("Today's punch-in"));
        EXPECT_EQ(showsText("Days punched in"), isInReach);
        order("clock 86400");
    }
}

TEST_F(HolidayRulesTest, MissShadowSaysWhenItsChestsOpen) {
    logIn({"activity on halloween_miss_shadow for 200000"});
    step("popup halloween_miss_shadow_popup");
    tap("btn_collect");
    collectPrize();
    EXPECT_TRUE(showsText("Come back later this Halloween!"));
    // The chests belong to the lottery, another activity. While that is off the popup can only ask
    // him to come back, and once it is on it can name today.
    logIn({"activity on halloween_lottery_draw"});
    step("popup halloween_miss_shadow_popup");
    EXPECT_TRUE(showsText("Your chests open today"));
}

TEST_F(HolidayRulesTest, ALostLineFreesTheScreenFromTheModalRequests) {
    logIn({"activity on christmas_countdown"});
    // The line breaks before the server takes the command, so the request has to be sent again on
    // a new line. Were the screen still locked by the lost one, the prize could not be collected
    // below.
    order("cut before collect_christmas_countdown_sign");
    step("popup christmas_countdown_popup");
    tap("btn_collect");
    play(8);  // it was sent again
    collectPrize();
    // A countdown that was signed no longer comes up by itself, which shows that the repeated
    // request did reach the account.
    EXPECT_FALSE(christmas().canPopupChristmasCountDown());
}

TEST_F(HolidayRulesTest, OffersAreBoughtFromTheirPopups) {
    logIn({"level 20", "activity on christmas_delivery", "activity on pick_one_promotion",
           "activity on halloween_token_hotdeal", "activity on halloween_lottery_draw"});
    // Buys from a named popup: the button, the payment and the collect of the purchase, with time
    // for each popup to arrive. What the offer itself then gives is left for the caller to
    // collect.
    const auto buy = [this](const std::string& popup, const std::string& button) {
        step("popup " + popup);
        tap(button);
        play(1);
        tap("btn_pay");
        play(3);
        tap("btn_collect");
        play(6);
    };
    buy("christmas_delivery_popup", "btn_buy");
    // The delivery has a button of its own for the prize, after the one that closed the purchase.
    tap("btn_collect");
    collectPrize();
    EXPECT_TRUE(showsText("2 LEFT"));
    tap("btn_close");
    play(1);

    buy("pick_one_promotion_popup", "line2.btn");
    collectPrize();
    EXPECT_TRUE(festival().getActivity60033HavePurchased());

    buy("halloween_token_hotdeal_popup", "btn_buy");
    collectPrize();
    EXPECT_EQ(halloween().getHalloweenTokenHotdealData()["purchase_num"], 1);
    // The hot deal's tokens have to arrive in the lottery's record, which another part of the
    // component keeps: 25 after one purchase.
    EXPECT_EQ(halloween().lottery.getHalloweenLotteryNum(), 25);
    play(2);
    EXPECT_TRUE(shown("btn_open")) << "the lottery, where his chests open";
}

TEST_F(HolidayRulesTest, TheTreeAnnouncesTokensAndPartnersOnlyWhenTheyChange) {
    using namespace EVENTNAMES::XMAS_TREE;
    logIn();
    // Registered after the login, so that the list starts with the first status fed in below.
    listen({UPDATE_TOKEN, UPDATE_OUT_RED, SUCCESS_COO});
    const struct {
        // Each case has the command that brings the status, the status itself and the events due
        // from it. The cases build on each other and must keep their order.
        std::string command, status;
        Heard events;
    } cases[] = {{"keepalive", R"({"token": 10, "cooperate_user_id": 5})", {}},
                 {"status_sync", R"({"token": 12})", {"UPDATE_TOKEN", "UPDATE_OUT_RED"}},
                 {"status_sync", R"({"cooperate_user_id": 5})", {}},
                 {"status_sync", R"({"cooperate_user_id": 0})", {"SUCCESS_COO"}}};
    // The keep-alive sets 10 tokens and partner 5 without an event. Then 12 tokens announce the
    // tokens and the red dot, the same partner is no news, and the change from 5 to 0 is
    // announced.
    for (const auto& [command, status, events] : cases) {
        hear(command, R"({"christmas_tree_status": )" + status + "}");
        EXPECT_EQ(heard(), events) << status;
    }
    // The last two statuses left the tokens out, and the 12 from before must survive them.
    EXPECT_EQ(christmas().tree.get60037TokenCount(), 12);

    // A ranking that was just asked for is not asked for again after 9 seconds, but it is after a
    // little more than 11, so the request is held back for a time between the two.
    EXPECT_TRUE(christmas().tree.check60037Rank());
    play(9);
    EXPECT_FALSE(christmas().tree.check60037Rank());
    play(2.1);
    EXPECT_TRUE(christmas().tree.check60037Rank());
}

TEST_F(HolidayRulesTest, InvitationsFailAtTheLimitAndWithATakenPartner) {
    logIn({"activity on xmas_tree"});
    ChristmasTree& tree = christmas().tree;
    int wentOut = 0;
    // Three invitations go out and the fourth fails, so its callback does not run and the count
    // stays at 3.
    for (const int id : {9002, 9003, 9004, 9001}) {
        tree.sendChristmasInviteCompanions(id, [&] { ++wentOut; });
        play(1);
    }
    EXPECT_EQ(wentOut, 3);
    EXPECT_TRUE(showsText("try again tomorrow"));
    tap("btn");
    play(1);
    // Leaves an hour of the activity. There is no tomorrow for it then, so the notice has to name
    // today's limit without asking him to try again.
    order("activity on xmas_tree for 3600");
    // Moves the clock by a second so that the client learns of the new end before the next
    // invitation.
    order("clock 1");
    tree.sendChristmasInviteCompanions(9005);
    play(1);
    EXPECT_TRUE(showsText("today's limit"));
    EXPECT_FALSE(showsText("tomorrow"));
    tap("btn");
    play(1);

    tree.sendChristmasGetAllInvitationData();
    play(1);
    // Writes player 9101 into the saved list of answered invitations. The red dot then has to pass
    // him over, and the first one waiting is 9102.
    libMM::setStringForKey("respond_list_60037", "[9101]");
    EXPECT_EQ(tree.get60037InviteRedCount().first["user_id"], 9102);
    step("popup xmas_tree_partner_popup");
    tap("btn_refuse");
    play(1);
    // After the refusal the first line holds the next invitation. Its sender has found a partner
    // meanwhile, so accepting fails and no partner may be set.
    tap("line1.btn");
    play(1);
    EXPECT_TRUE(showsText("This player has a partner already."));
    EXPECT_EQ(tree.partnerId(), 0);
}

TEST_F(HolidayRulesTest, AFinishedSharedTreeTakesNoMoreStars) {
    // The shared tree stands at 380 points, near enough to its end for one spin to finish it. The
    // second token is there to show that it is not spent.
    logIn({"activity on xmas_tree", R"(set xmas_tree {"tokens": 2, "partner": 9001, "shared": {"points": 380}})"});
    step("popup xmas_tree_main_popup");
    tap("btn_spin_shared");
    play(2);
    EXPECT_TRUE(shown("btn_spin"));
    EXPECT_FALSE(shown("btn_spin_shared"));

    // Calls the command past the hidden button. The first spin took one token of 2, and the
    // refused one must take none, so 1 is left.
    christmas().tree.sendChristmasTreeSpin(Value::map({{"multi", 1}, {"spin_type", "cooperate"}}));
    play(2);
    EXPECT_EQ(account()["xmas_tree"]["tokens"], 1);
}

// ---- Halloween ----

TEST_F(HolidayRulesTest, TheHalloweenPassFindsItsSpanAndCountsWhatWaits) {
    logIn();
    HalloweenPass& pass = halloween().pass;
    // Three levels at 100, 300 and 600. The lists of collected prizes are shorter than the levels,
    // so a missing entry has to read as not collected.
    Value status = json::parse(R"({"target_list": [100, 300, 600], "free_reward": [1, 2, 3], "pay": 0,
                                   "free_collected": [1, 0], "haunt_collected": [0, 0]})");
    const struct {
        // With 700 points all three stages are reached, so the next stays 3 and the bar shows 700
        // - 300 = 400 of 600 - 300 = 300. With exactly 300 stage 2 is reached and the bar to stage
        // 3 starts at 0.
        int thriller, stage, next, progress, span;
    } cases[] = {{0, 0, 1, 0, 100}, {700, 3, 3, 400, 300}, {300, 2, 3, 0, 300}};
    for (const auto& each : cases) {
        pass.setHalloweenPassData(status.set("thriller", each.thriller));
        const auto next = pass.getHalloweenPassNextInfo().value();
        EXPECT_THAT(
            (std::vector<double>{1.0 * pass.span().stage, 1.0 * next.stage, next.cur_progress, next.max_progress}),
            testing::ElementsAre(each.stage, each.next, each.progress, each.span));
    }
    // At 300 points two levels are reached. The free prize of the first is collected, which leaves
    // 1. Payment opens two prizes of the other lane and makes it 3.
    EXPECT_EQ(pass.getHalloweenPassUncollectCount(), 1);
    pass.setHalloweenPassData(status.set("pay", 1));
    EXPECT_EQ(pass.getHalloweenPassUncollectCount(), 3);
    // An update with the points alone: the third level adds one prize in each lane, 3 + 2 = 5, and
    // the payment from before still counts.
    pass.updateHalloweenPassThriller(Value::map({{"thriller", 600}}));
    EXPECT_EQ(pass.getHalloweenPassUncollectCount(), 5);
    // Keeps the value from before the payment, which the update of the points must not overwrite.
    EXPECT_EQ(pass.getHalloweenPassData()["last_pay"], 0);
}

TEST_F(HolidayRulesTest, HalloweenRecordsKeepWhatAnUpdateLeavesOut) {
    logIn();
    // The first record sets the base, and the replies after it each bring a part. What they leave
    // out has to stay as it was.
    hear("keepalive", R"({"halloween_sign": {"day": 2, "collected": 0}, "halloween_lottery_status": {"lottery": 3},
                          "halloween_task_status": {"normal_task": [1, 5, 5], "challenge_task": [2, 7, 5]}})");
    hear("keepalive", R"({"halloween_lottery_status": {"lottery": 5, "disconnect": {"spin": [{"chips": 1}]}}})");
    hear("keepalive", R"({"halloween_lottery_status": {}})");
    hear("collect_halloween_sign", R"({"halloween_sign": {"day": 4, "last_day_collected": 1}})");
    EXPECT_TRUE(halloween().signIn.shouldShadowItemShowLightByIndex(3));
    EXPECT_FALSE(halloween().signIn.shouldShadowItemShowCollectedBoardByIndex(3));
    EXPECT_FALSE(halloween().signIn.isLastDayCollectShadowPrize());
    // The change is 5 - 3 = 2. The empty status that came last must not reset it, nor drop the one
    // spin that waits in the reward list below.
    EXPECT_EQ(halloween().lottery.getHalloweenLotteryNumChage(), 2);
    EXPECT_EQ(halloween().lottery.getHalloweenLotterRewardList().size(), 1u);
    EXPECT_EQ(halloween().getHalloweenTaskCompleteNum(), 1);
}

TEST_F(HolidayRulesTest, WhatWasLeftBehindComesUpAlsoAfterTheHoliday) {
    // One token for the lottery and points for the ranking of the pass, so that both activities
    // leave something unclaimed.
    logIn({"activity on halloween_lottery_draw", "activity on valentine_pass", "set halloween_lottery_draw.tokens 1",
           "set valentine_pass.points 70"});
    tap("theme_101");
    step("wait node btn_spin");
    play(3);
    // Lets the slot spin lose, so that no win popup gets in the way of what follows.
    order("slot lose");
    tap("btn_spin");
    play(5);
    // Draws a chest without collecting it, so it waits on the account when the player leaves.
    halloween().lottery.sendHalloweenLotterySpin();
    play(1);

    logIn({"activity off halloween_lottery_draw", "activity off valentine_pass"});
    // Both popups come although their activities are off, in this order, and each has to be
    // answered before the next is expected.
    for (const std::string key : {"valentine_pass_rank_prize", "halloween_lottery_open_chest_animation"}) {
        play(2);
        step("expect popup " + key);
        tap("btn_collect");
        collectPrize();
    }
    // A third login finds nothing more to offer, so what was collected is not offered twice.
    logIn();
    play(3);
    EXPECT_TRUE(popups().isFree());
}

// ---- Labor day ----

TEST_F(HolidayRulesTest, AStaleRankingLeavesTheRightOnePending) {
    logIn({"activity on labor_day_collection"});
    // Two requests follow each other before a reply is in. The reply for building 1 comes while 2
    // is wanted, so it has to be dropped, and the popup opens for building 2.
    labor().checkLaborRank(1);
    labor().checkLaborRank(2);
    play(1);
    EXPECT_FALSE(labor().getLaborRankData(1));
    EXPECT_TRUE(showsText("BUILDING 2"));
    // The second look, about 8 seconds after the request, still uses the ranking at hand and
    // leaves 2 requests. About 4 seconds later it is too old and a third one goes out. The popup
    // opens both times.
    for (const auto& [wait, requests] : {std::pair(7, 2u), {3, 3u}}) {
        step("back");
        play(wait);
        labor().checkLaborRank(2);
        play(1);
        EXPECT_EQ(sent("get_labor_day_ranking_list").size(), requests);
        step("expect popup labor_day_rank_popup");
    }
}

TEST_F(HolidayRulesTest, LaborDayPollsWhileItsPopupIsOpenAndTellsOfANewPassPrize) {
    // Five points are just short of a prize in the pass. The punch-in made below is what brings it
    // over the line.
    logIn({"activity on labor_day_collection", "activity on labor_day_mission", "set labor_day_mission.points 5"});
    step("popup labor_day_collection_popup");
    tap("btn_go");
    play(2);
    tap("btn_guide");
    play(1);
    tap("line1.btn");
    play(2);
    EXPECT_FALSE(popups().getDialog("labor_day_mission_popup")) << "it covers the punch-in's prize";
    collectPrize();
    step("expect popup labor_day_mission_popup");
    step("back");
    play(1);
    // One red dot in all remains, since the popup of the pass was closed without collecting.
    EXPECT_EQ(labor().getLaborMainRedCfg().sum(), 1);
    // Half an hour with the popup open. Two requests for the building progress in all show that
    // the poll goes on, but at long intervals.
    play(1800);
    EXPECT_EQ(sent("get_labor_day_building_progress").size(), 2u);
    tap("btn_close");
    play(2);
    // The timer has to go with its popup, or it would go on sending requests from the lobby.
    EXPECT_FALSE(timers().pending("poll", ActivityComponent_LaborDay::kPollGroup));
}

// ---- Thanksgiving and Valentine's ----

TEST_F(HolidayRulesTest, TheChallengeCountsStagesAndASyncMovesOnlyTheNextValues) {
    logIn();
    // Feeds one record and returns the state after it. With isSync false the values shown are set
    // at once, with true they wait as the next ones.
    const auto update = [](std::string_view record, bool isSync) {
        thanks().setThanksGivingThemeChallengeData(json::parse(record), isSync);
        return thanks().getThanksGivingThemeChallengeData();
    };
    update(R"({"prize_map": [{"target_point": 100}, {"target_point": 300}, {"target_point": 600}],
               "endless_index": [0], "bet_to_ratio": [[1000, 2], [5000, 3]]})",
           false);
    // A stage begins when its target is reached: 599 is still in stage 3 and 600 is the first of
    // stage 4. Past the last target the endless stages go on, so 3600 gives 5. The last pair
    // leaves progress 100 for the checks below.
    for (const auto& [progress, stage] : {std::pair(0, 1), {599, 3}, {600, 4}, {3600, 5}, {100, 2}})
        EXPECT_EQ(update(R"({"progress": )" + std::to_string(progress) + "}", false)["curr_idx"], stage) << progress;

    // Past the last target the progress counts from there: 700 - 600 = 100.
    EXPECT_EQ(update(R"({"progress": 700, "symbol_type": 2})", true)["next_progress"], 100);
    const Value synced = update(R"({"progress": 350})", true);
    // The shown values stay at 100 in stage 2, while 350 in stage 3 waits, so the slot can animate
    // from one to the other.
    EXPECT_EQ(Value::list({synced["progress"], synced["curr_idx"], synced["next_progress"], synced["next_idx"]}),
              Value::list({100, 2, 350, 3}));
    // Moves the waiting values over to the shown ones, after which the stage is 3.
    thanks().showNextChallengeProgress();
    EXPECT_EQ(thanks().getThanksGivingThemeChallengeData()["curr_idx"], 3);

    // The highest bet that is reached decides: 5000 gives 3 and 1000 gives 2. A bet below the
    // first row has no bonus, so 999 gives 1.
    for (const auto& [bet, multiplier] : {std::pair(5000, 3), {1000, 2}, {999, 1}}) {
        thanks().updateThanksGivingChallengeMul(bet);
        EXPECT_EQ(thanks().getThanksGivingThemeChallengeData()["multiplier"], multiplier);
    }
}

TEST_F(HolidayRulesTest, ThePassWalkFindsWaitingPrizesAndTheFirstLevel) {
    logIn();
    ThanksgivingPass& pass = thanks().pass;
    const PassWalk& walk = pass.levels();
    const Value status = json::parse(R"({"target_list": [100, 250, 500], "token": 260, "pay": 0,
        "free_reward": [{"coins": 1}, {"coins": 2}, {"coins": 4}], "haunt_pass": [{"coins": 10}, {"coins": 20}, {}],
        "haunt_reward": [{}, {}, {}], "free_collected": [1, 0, 0], "haunt_collected": [0, 0, 0]})");
    pass.setThanksgivingPassData(status);
    // Percent is measured over each level's own span and may pass 100: level 1 has 260 of 100,
    // level 3 has (260 - 250) / (500 - 250) = 4.
    EXPECT_EQ(walk.passData[0].percent, 260);
    EXPECT_EQ(walk.passData[2].percent, 4);
    EXPECT_EQ(walk.highPrizeData[0].state, PassPrizeState::Ready);
    // Without payment the free prize of level 2 is the one that waits, so 2 is also the level to
    // show first.
    EXPECT_EQ(walk.all_collect_prize_num, 1);
    EXPECT_EQ(walk.show_pass_number, 2);
    pass.setThanksgivingPassData(Value::map({{"pay", 1}}));
    // Paying adds both levels of the paid lane: 2 + 10 + 20 = 32. As the paid prize of level 1 now
    // waits, the list starts at 1.
    EXPECT_EQ(walk.all_collect_prize["coins"], 32);
    EXPECT_EQ(walk.show_pass_number, 1);
    // Two equal targets leave level 2 a span of 0. It has to count as full, with 100 percent, and
    // not divide by zero. With all targets reached, the next level stays at the last, 3.
    pass.setThanksgivingPassData(json::parse(R"({"token": 600, "target_list": [100, 100, 500]})"));
    EXPECT_EQ(walk.nextLevel, 3);
    EXPECT_EQ(walk.passData[1].percent, 100);

    // For Valentine's a free prize of one field is none, and each level is a piece of the puzzle.
    festival().pass.setValentinePassData(status);
    EXPECT_EQ(festival().pass.levels().all_collect_prize_num, 0);
    // With 260 tokens the levels at 100 and 250 are reached, so 2 pieces are there. The update to
    // 500 brings the third.
    EXPECT_EQ(festival().pass.getValentinePuzzle(), 2);
    festival().pass.setValentinePassData(Value::map({{"token", 500}}));
    EXPECT_EQ(festival().pass.getValentinePuzzle(), 3);
    EXPECT_TRUE(festival().pass.needShowValentinePassRed());
}

TEST_F(HolidayRulesTest, APassNamesTheNextLevelUntilTheLastIsReached) {
    for (const std::string pass : {"halloween_pass", "thanksgiving_pass", "valentine_pass"}) {
        // 29 points fall short of the last level and 500 go past it, where there is no next level
        // left to name.
        for (const int points : {29, 500}) {
            logIn({"activity on " + pass, "set " + pass + ".points " + std::to_string(points)});
            step("popup " + pass + "_popup");
            EXPECT_EQ(showsText("On the way to level"), points == 29) << pass << " " << points;
            // The hint at the missions belongs to the Thanksgiving pass alone, and goes when there
            // are no more levels to win tokens for.
            const bool needsMissions = pass == "thanksgiving_pass" && points == 29;
            EXPECT_EQ(showsText("Missions for tokens"), needsMissions) << pass << " " << points;
        }
    }
}

TEST_F(HolidayRulesTest, ThanksgivingTellsWhatWaitsToBeCollected) {
    logIn({"activity on thanksgiving_pass", "activity on thanksgiving_theme_1 tid=101",
           R"(set thanksgiving_pass {"today": {"spins": 20}})", "set thanksgiving_theme_1.points 3000"});
    step("popup thanksgiving_pass_missions");
    // Twenty spins finish one of the day's three missions.
    EXPECT_TRUE(showsText("done today: 1 of 3"));
    step("close popups");
    tap("theme_101");
    step("wait node btn_spin");
    play(3);
    // The label in the slot changes from progress to a call to collect, because 3000 points have
    // already reached a stage whose prize was not taken.
    EXPECT_EQ(textOf("label_pro"), "COLLECT");
}

TEST_F(HolidayRulesTest, ThanksgivingMissionsAreCountedByEachUpdateAlone) {
    logIn();
    listen({EVENTNAMES::ThanksgivingPass::NEW_MISSION_COLLECT});
    const ThanksgivingPass& pass = thanks().pass;
    // Mission 0 stands at 5 of 10, mission 1 is complete and not collected, mission 2 is
    // collected, and the last entry is too short to be a mission. The event therefore names
    // mission 1, and 3 missions are counted.
    hear("status_sync", R"({"thanksgiving_pass_status": {"new": 0,
        "task_info": [[0, 5, 10, 20, 0], [1, 10, 10, 30, 0], [2, 3, 3, 10, 1], [3, 1, 1]]}})");
    EXPECT_THAT(heard(), testing::ElementsAre(testing::HasSubstr(R"("id":"1")")));
    EXPECT_EQ(pass.missionCounts().all_mission_num, 3);
    EXPECT_EQ(pass.missionCounts().all_collect_mission_num, 1);
    EXPECT_EQ(pass.getThanksgivingPassThemeProgress()["id"], "2");
    // An update without missions does not keep the old ones: the count falls to 0. The event is
    // still sent, marked as coming from a keep-alive.
    hear("keepalive", R"({"thanksgiving_pass_status": {"token": 1}})");
    EXPECT_THAT(heard(), testing::ElementsAre(testing::HasSubstr("keep_alive")));
    EXPECT_EQ(pass.missionCounts().all_mission_num, 0);
}

TEST_F(HolidayRulesTest, RedDotsComeBackWithANewLevelAndAtTheBoostersEnd) {
    logIn({"activity on love_task", "activity on road_of_love"});
    play(2);
    // Showing the dialog is what clears the red dot. The record of day 1 then brings it back, for
    // there is something new to see.
    festival().show60040Dialog({}, true);
    EXPECT_FALSE(festival().canShow60040RedDot());
    festival().setActivity60040Data(Value::map({{"day", 1}}));
    EXPECT_TRUE(festival().canShow60040RedDot());

    LoveTask& tasks = festival().loveTask;
    EXPECT_TRUE(tasks.hasRedNode60042());
    step("popup love_task_popup");
    // Two ends in a row: the later has to replace the earlier. After 3 seconds the first end has
    // passed and the dot must still be off, and after 6 the second has passed and it comes back.
    tasks.set60042Data(Value::map({{"booster", serverSeconds() + 2}}));
    tasks.set60042Data(Value::map({{"booster", serverSeconds() + 5}}));
    play(3);
    EXPECT_FALSE(tasks.hasRedNode60042());
    play(3);
    EXPECT_TRUE(tasks.hasRedNode60042());
}

TEST_F(HolidayRulesTest, TheLoveTasksSellTheirBoosterForTheMinutesThatItWillCount) {
    logIn({"activity on love_task for 7200"});
    play(2);
    step("popup love_task_popup");
    step("expect text \"30 minutes\"");
    // Of 7200 seconds about 700 are left, less the few that were played, so the popup counts 11
    // full minutes and no longer the booster's usual 30.
    step("server clock 6500");
    play(2);
    step("expect text \"11 minutes\"");
    EXPECT_TRUE(shown("btn_booster"));
    // About half a minute remains, so a booster would not count for even one minute and its button
    // goes.
    step("server clock 660");
    play(2);
    EXPECT_FALSE(shown("btn_booster")) << "less than a minute is left";

    // Switches the activity on again without an end, so that the missing button below can come
    // only from the day's points.
    order("activity on love_task");
    order("set love_task.today.points 100");
    step("server clock 1");
    play(2);
    EXPECT_FALSE(shown("btn_booster")) << "the day's tasks are done";
}

TEST_F(HolidayRulesTest, RecordsThatOutlastALoginDoNotReachAnotherPlayer) {
    logIn({"activity on halloween_spin_challenge", "activity on halloween_token_hotdeal",
           "activity on thanksgiving_pass", "activity on halloween_lottery_draw", "activity on daily_gift",
           "activity on love_task"});
    // Puts in the user id, resets the components and lets them hear an empty login. Each flag then
    // tells whether one of the six records outlived it, which rests on the id alone.
    const auto keptAfterLogin = [](int64_t userId) {
        User::getInstance().user_id = userId;
        activityCenter().reset();
        hear("login", "{}");
        return std::vector<bool>{static_cast<bool>(halloween().getHalloweenSpinChallengeData()),
                                 halloween().isHalloweenTokenSaleNotOver(),
                                 halloween().lottery.getHalloweenLotteryNum().has_value(),
                                 !thanks().getThanksgivingPassBenefitData().empty(),
                                 festival().isValentinesDailyNotCollected(),
                                 !festival().loveTask.get60042Data().empty()};
    };
    const int64_t first = User::getInstance().getUserId();
    // The player himself is checked first, since the other one's login clears the records and
    // would leave nothing to find.
    EXPECT_THAT(keptAfterLogin(first), testing::Each(true));
    EXPECT_THAT(keptAfterLogin(first + 1), testing::Each(false));
    EXPECT_TRUE(festival().getActivity60033HavePurchased()) << "it counts as bought until the server tells";
}

}
