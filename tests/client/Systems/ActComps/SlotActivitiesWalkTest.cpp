/*
 * Sends the commands of the slot activities and of their neighbours one by one, and finally checks
 * that a new login drops what the last one held. Each walkCommands entry names a command, gives
 * the orders that put the account in a state where it can succeed, and holds a function that sends
 * it, in some cases followed by field names and a flag. The records are chosen so that there is
 * something to collect. Some functions call a component directly, others tap the button of a popup
 * that the lobby opens by itself. The last test leaves the walk aside and compares the components'
 * records before and after a change of account.
 */
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActComps/ACommon/ActivityComponent_ACommon.h"
#include "src/Systems/ActComps/ATW/ActivityComponent_ATW.h"
#include "src/Systems/ActComps/BC/ActivityComponent_BC.h"
#include "src/Systems/ActComps/BYD/ActivityComponent_BYD.h"
#include "src/Systems/ActComps/Badge/ActivityComponent_Badge.h"
#include "src/Systems/ActComps/CActivityInB/ActivityComponent_CActivityInB.h"
#include "src/Systems/ActComps/FiveThree/ActivityComponent_FiveThree.h"
#include "src/Systems/ActComps/GameMaster/ActivityComponent_GameMaster.h"
#include "src/Systems/ActComps/Lounge/ActivityComponent_Lounge.h"
#include "src/Systems/ActComps/LupSpeed/ActivityComponent_LupSpeed.h"
#include "src/Systems/ActComps/MB/ActivityComponent_MB.h"
#include "src/Systems/ActComps/MiniGame/ActivityComponent_MiniGame.h"
#include "src/Systems/ActComps/MissionPass/ActivityComponent_MissionPass.h"
#include "src/Systems/ActComps/RC/ActivityComponent_RC.h"
#include "src/Systems/ActComps/RepeatWin/ActivityComponent_RepeatWin.h"
#include "src/Systems/ActComps/Theme/ActivityComponent_Theme.h"
#include "src/Systems/ActComps/Win/ActivityComponent_Win.h"
#include "tests/client/CommandWalk.h"

namespace ravo {

struct SlotActivitiesWalkTest : CommandWalk {
    /// The activity runs, and the player's record of it is this one.
    static std::vector<std::string> running(const std::string& activity, const std::string& record = "{}") {
        return {"activity on " + activity, "set " + activity + " " + record};
    }
    // One prize of 700 coins that is still waiting and has not been shown. Commands that collect
    // such a prize use it in place of playing until one is won.
    static constexpr const char* kWaiting = R"({"waiting": [{"prize": {"coins": 700}, "shown": 0}]})";

    /// For a command that is sent by a popup which the lobby brings up.
    std::function<void()> collecting() {
        // The popup may take a while to come up, so the button is awaited first. The pause after
        // it lets the popup settle before the tap. The function keeps a pointer to the fixture and
        // so may only run while the test does.
        return [this] {
            step("wait node btn_collect within 10");
            play(1.5);
            tap("btn_collect");
        };
    }
};

// Covers the ranking, raffle, mission store, game master day, five-three grid and ultimate quest.
TEST_F(SlotActivitiesWalkTest, TheSlotsOwnActivities) {
    // A pointer to the accessor and not the component itself, so the component is looked up when a
    // command is sent and not when the table is built.
    const auto slots = &activity<ActivityComponent_Theme>;
    // Shared by the two gift commands, which need points to have something to collect. The request
    // for the board uses an empty record instead.
    const auto ranking = running("theme_limit_rank", R"({"score": 3000, "points": 3000})");
    // In the five-three entry, cells 1, 6 and 11 are skipped. In a grid five cells wide they form
    // the first column, and that is what silver chest 1 asks for. The ranking prize only sets
    // rank_result and switches no activity on, as it is paid for a ranking that is already over.
    walkCommands({
        {"get_theme_limit_rank_info",
         running("theme_limit_rank", "{}"),  // with a place, the login has asked already
         [=] { slots().ranking().sendGetThemeLimitRankInfo(); },
         {},
         true},
        {"collect_theme_limit_rank_gift",
         ranking,
         [=] { slots().ranking().sendThemeLimitRankGift(1); },
         {"index"},
         true},
        {"collect_theme_limit_rank_gift_all",
         ranking,
         [=] { slots().ranking().sendThemeLimitRankGiftAll(); },
         {},
         true},
        {"collect_theme_limit_ranking_prize",
         {R"(set rank_result {"rank_tag": 1, "placing": 2, "prize": {"coins": 900}})"},
         collecting(),
         {"rank_tag"},
         true},
        {"collect_jp_raffle_store_prize",
         running("raffle_winner_new_extend", R"({"tokens": 20})"),
         [=] { slots().raffle(true).sendCollectJpRaffleStorePrize(1); },
         {"prize_index", "activity_id"},
         false},
        {"collect_theme_challenge_store",
         running("mission_store", R"({"tokens": 20})"),
         [] { MissionStore::sendCollectMissionStoreChallenge(1, 2); },
         {"prize_index", "prize_num"},
         false},
        {"collect_gm_prize",
         running("game_master_day", R"({"points": 20})"),
         ActivityComponent_GameMaster::sendCollectGmPrize,
         {},
         false},
        {"collect_five_times_three",
         running("five_three_challenge", R"({"skipped": {"1": true, "6": true, "11": true}})"),
         [] { activity<ActivityComponent_FiveThree>().challenge().sendFiveThreeCollectPrize("silver", 1); },
         {"type", "index"}},
        {"collect_theme_ultimate_challenge",
         running("ultimate_quest", R"({"points": 30})"),
         collecting(),
         {"prize_index", "activity_id"},
         false},
    });
}

TEST_F(SlotActivitiesWalkTest, WhatWinsSetOff) {
    // The wheel, the wild bag and the deluxe pick all start from kWaiting, since their commands
    // collect a prize won earlier. The boosted wins flag needs no orders at all: it only reports
    // that a big win is being shown.
    walkCommands({
        {"collect_jackpot_wheel", running("jackpot_again_wheel", kWaiting),
         ActivityComponent_Win::sendCollectJackpotWheel},
        {"set_boosted_win_flag",
         {},
         [] { activity<ActivityComponent_Win>().sendBoostedWinsBigWinFlag(true); },
         {"flag"},
         false},
        {"collect_activity20108", running("balloon_challenge", R"({"spins": 50})"),
         ActivityComponent_Win::sendBalloonChallengeCollect},
        {"update_atw_boost_day", running("atw_boost_day"), ActivityComponent_ATW::sendCollectAtwBoostDayFreeProgress},
        {"collect_choose_one", running("atw_wild_bag_game", kWaiting),
         [] { activity<ActivityComponent_ACommon>().sendCollectWildBagPrize(); }},
        {"repeat_win_deluxe_collect", running("repeat_win_deluxe", kWaiting),
         [] { activity<ActivityComponent_RepeatWin>().sendRepeatWinDeluxePickCollect(); }},
    });
}

// These activities run beside the challenge games, and their records hold just the progress that
// the collected prize asks for, such as 30 points for the second archer task. The endless deal
// starts from an empty record, because its free item can be taken at once.
TEST_F(SlotActivitiesWalkTest, BesideTheChallengeGames) {
    const auto games = &activity<ActivityComponent_CActivityInB>;
    walkCommands({
        {"collect_archer_task",
         running("archer_spin", R"({"points": 30})"),
         [=] { games().sendCollectActivity17018(2); },
         {"task_id"}},
        {"collect_bingo_task", running("bingo_olivia_challenge", R"({"points": 100})"),
         [=] { games().sendCollectOliviaChallengePrize(); }},
        {"mow_wheel_collect", running("mow_spin", R"({"spins": 10})"), MowMagicWheel::sendMowWheelCollect},
        {"mow_wheel_extra_collect", running("mow_spin", R"({"points": 50})"), MowMagicWheel::sendMowWheelExtraCollect},
        {"collect_free_endless_deal", running("archer_endless"), [=] { games().sendCollectFreeEndlessDeal(); }},
    });
}

TEST_F(SlotActivitiesWalkTest, BesideOtherFeatures) {
    // Two entries each use these accessors for the restaurant and the race. As above, they are
    // called only when a command is sent.
    const auto dream = &activity<ActivityComponent_BYD>;
    const auto race = &activity<ActivityComponent_LupSpeed>;
    // The money bank and mini game prizes are collected through the popup that the lobby opens,
    // the rest by a direct call. The christmas challenge is switched on with a plain "on" order
    // and so cannot use running(). The race status is asked without a record, while ending the
    // race needs levels and a place.
    walkCommands({
        {"change_building_idx", running("byd_spin_restaurant"), [=] { dream().sendChangeBuildingIdx(2); }, {"index"}},
        {"collect_byd_spin_mission", running("byd_spin_restaurant", R"({"points": 50})"),
         [=] { dream().sendCollectBydSpinMission(); }},
        {"collect_bc_challenge",
         running("razodod_uzederezu_pve", R"({"flames": 600})"),
         [] { activity<ActivityComponent_BC>().sendCollectBCChallenge(3); },
         {"index"}},
        {"collect_multiplier_close_prize", running("spin_multiplier_change"),
         [] { activity<ActivityComponent_RC>().sendCollectMultiplierClosePrize(); }},
        {"collect_lounge_upgrade_free_prize", running("lounge_publicity"),
         [] { activity<ActivityComponent_Lounge>().collectLoungeUpgradeFreePrize(); }},
        {"money_bank_challenge_collect", running("mb_challenge_normal", R"({"points": 2})"), collecting(), {"index"}},
        {"pick_or_send_inbox", running("mini_game_mania", R"({"points": 100})"), collecting(), {"activity"}},
        {"collect_mission_pass_christmas_challenge",
         {"on christmas_challenge", R"(set christmas_challenge {"points": 200})"},
         [] { activity<ActivityComponent_MissionPass>().sendCollectMissionPassChristmasChallenge(1); },
         {"type"}},
        {"get_knight_race_status", {"activity on lup_speed_race"}, [=] { race().sendKnightRaceStatu(); }, {}, false},
        {"end_knight_race", running("lup_speed_race", R"({"levels": 3, "place": 2})"),
         [=] { race().sendEndKnightRaceStatu(); }},
    });
}

// All four badge prizes are collected by tapping the popup's button, so this also shows that the
// lobby offers each of them by itself once the record has enough points.
TEST_F(SlotActivitiesWalkTest, BadgePrizes) {
    walkCommands({
        {"collect_badge_winner", running("badge_winner", R"({"points": 3})"), collecting(), {"index"}},
        {"collect_badge_challenge", running("badge_challenge", R"({"points": 1})"), collecting(), {"index"}},
        {"collect_new_game_badge_challenge",
         running("badge_challenge_new_game", R"({"points": 1})"),
         collecting(),
         {"index"}},
        {"collect_new_game_badge_challenge_another",
         running("badge_challenge_new_game_extend", R"({"points": 8})"),
         collecting(),
         {"index"}},
    });
}

// Components outlive a login, so each must drop its own record when another account comes in.
// Otherwise the next player would see the progress of the one before.
TEST_F(SlotActivitiesWalkTest, AnotherAccountSeesNothingOfTheFirst) {
    // The order matters: heldRecords gives one answer for each name in the same order, and the
    // comparisons take their length from this list. A new name needs its line at the same position
    // there.
    const std::vector<std::string> names = {
        "theme_limit_rank",     "raffle_winner_new", "ultimate_quest",      "mission_store",  "game_master_day",
        "five_three_challenge", "repeat_win_deluxe", "byd_spin_restaurant", "byd_final_set",  "mow_spin",
        "archer_spin",          "archer_endless",    "badge_challenge",     "mini_game_mania"};
    // Asks each component in its own way whether it holds a record, be it by data that is not
    // empty, a target above 0 or a test group other than 0.
    const auto heldRecords = [] {
        auto& slots = activity<ActivityComponent_Theme>();
        auto& games = activity<ActivityComponent_CActivityInB>();
        return std::vector<bool>{!slots.getThemeLimitRankData().empty(),
                                 !slots.raffle().getRaffleWinnerNewData().empty(),
                                 !slots.quest().getUltimateQuestData().empty(),
                                 !slots.missionStore().getMissionStoreData().empty(),
                                 !activity<ActivityComponent_GameMaster>().getGMDay41005Info().empty(),
                                 activity<ActivityComponent_FiveThree>().challenge().grid().getTarget(1) > 0,
                                 activity<ActivityComponent_RepeatWin>().isRepeatWinDeluxeEnabled(),
                                 !activity<ActivityComponent_BYD>().getActivity22227Data().empty(),
                                 activity<ActivityComponent_BYD>().getBydFinalSetRatio() > 0,
                                 games.mowWheel().isMowMagicWheelShow(),
                                 !games.getActivity17018Data().empty(),
                                 !StoreControl::getInstance().getEndlessDeal().empty(),
                                 !activity<ActivityComponent_Badge>().getBadgeChallengeData().empty(),
                                 activity<ActivityComponent_MiniGame>().getMiniGameManiaABtest() != 0};
    };
    for (const std::string& name : names) order("activity on " + name);
    logIn();
    // Every record must be there first, or finding them gone at the end would prove nothing.
    EXPECT_EQ(heldRecords(), std::vector<bool>(names.size(), true));
    // With the activities off, the next login brings no data that could overwrite the old records.
    // What is gone afterwards was cleared by the components themselves.
    for (const std::string& name : names) order("activity off " + name);
    // The same run of the game logs in anew, as it does after a change of account.
    order("day");
    // The connection is cut and the clock moved on, so that the client has to log in again while
    // the same components stay in memory.
    order("cut before");
    step("server clock 900");  // right after midnight he would play on
    play(20);
    step("login");
    // A single true here means that a component kept its record, and its position in the list
    // tells which activity it belongs to.
    EXPECT_EQ(heldRecords(), std::vector<bool>(names.size(), false));
}

}
