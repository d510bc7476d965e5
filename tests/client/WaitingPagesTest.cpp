// An open page that waits for an answer gets it, also when the line breaks before or after the request.

#include "engine/scene/Node.h"
#include "server/GameServer.h"
#include "server/Misbehaviour.h"
#include "src/Common/Tables.h"
#include "tests/client/LiveGame.h"

#include <ostream>

namespace ravo {

namespace {

/// Orders and steps are separated by "; ".
struct WaitingPage {
    // Also names the request in the cut order, in the check that the cut was used and in the
    // test's name. It must therefore be unique in the table and hold only letters, digits and
    // underscores, as googletest demands of names.
    const char* command;  ///< its answer is what the page waits for
    const char* orders;   ///< to the server, before the login
    const char* way;      ///< the steps that lead to the page
    // May hold several steps when the request follows only after more than one, as for
    // get_soc_premium, where the payment is confirmed and the wheel is then spun.
    const char* tap;      ///< the request goes out
    const char* answer;   ///< what shows then, and not before: "text ...", "node ..." or "gone ..."

    // googletest finds this function by argument lookup and prints the command when a case fails,
    // instead of the raw bytes of the struct.
    friend void PrintTo(const WaitingPage& page, std::ostream* out) { *out << page.command; }
};

// A new row needs an answer that is not yet on screen when its way ends, because the test checks
// this before it sends the request. For bc_collect_mission the go_btn qualifies, as the finished
// mission shows a collect_btn in its place. Where opening the page already sends the request, as
// for christmas_get_all_invitation_data, the way is empty and the popup step stands as the tap.
// Short waits within a way let a page settle before the next tap.
const WaitingPage kWaitingPages[] = {
    {"enter_theme", "", "wait 1", "tap theme_101", "node btn_spin"},
    {"batch_spin", "", "tap theme_102; wait node btn_spin; wait 4; server slot bonus", "tap btn_spin",
     "node lucky_drums"},
    {"get_theme_limit_rank_info", "activity on theme_limit_rank tid=102", "tap theme_102; wait node btn_spin; wait 4",
     "tap theme_limit_rank", R"(text "1.  Ava")"},
    {"new_pay", "on store", "buy 17; wait 1", "tap btn_pay", "node btn_collect"},
    {"collect_store", "on store; activity on zorlex_ferris",
     R"(popup zorlex_ferris_popup; wait 1; tap btn_buy; wait 1; tap btn_pay; wait text "THANK YOU!"; wait 1)",
     "tap btn_collect", R"(text "SPINS: 3")"},
    {"collect_gift_coin",
     R"(on inbox; set select_pack {"waiting": [{"prize": {"coins": 700}, "shown": {"segment": 0, "aid": 0}}]})",
     "tap inbox.root.btn; wait 2", "tap line1.btn", R"(text "inbox is empty")"},
    {"update_invite_prize", "activity on multi_share_invite",
     "popup multi_share_invite_popup; wait 1; tap btn_code; wait 2; type field 12345", "tap btn_confirm", "node line1"},
    {"set_user_extra_info", "activity on collect_user_email",
     "popup collect_user_email_popup; wait 1; type field player@example.org", "tap btn_send", "node btn_collect"},
    {"send_verification_code", "activity on bind_phone_number_common",
     "popup bind_phone_number_common_popup; wait 1; type field 5550100", "tap btn_send", "text code"},
    {"is_sure_verification_code", "activity on bind_phone_number_common",
     "popup bind_phone_number_common_popup; wait 1; type field 5550100; tap btn_send; wait 2; server set phone.code "
     "123456; type field 123456",
     "tap btn_send", "node btn_collect"},
    {"get_ad_lottery_machine_free_result", "on ads ad_wheel", "tap ad.root.btn; wait node free_spin.btn_spin; wait 3",
     "tap free_spin.btn_spin", R"(text "YOU WON")"},
    {"collect_daily_bonus", "on daily; daily win 5", "tap wheel; wait 1",
     "tap rewards_node_1.content_root.btn_collect; wait node top_normal.spin_spine; tap top_normal.spin_btn",
     "node win_normal.btn_collect"},
    {"get_soc_premium", "on daily; daily win 5; daily win 1; set daily_slot.count 1",
     "tap wheel; wait 1; tap rewards_node_1.content_root.btn_collect; wait node top_normal.spin_spine; tap "
     "top_normal.spin_btn; wait node win_normal.btn_collect; wait 1.5; tap win_normal.btn_collect; wait node "
     "deluxe_mul_node; wait 3; tap deluxe_btn_node.spin_btn; wait node btn_pay; wait 1",
     "tap btn_pay; wait node spin_sp; wait 1.2; tap deluxe_btn_node.spin_btn", "node win_gold.btn_collect"},
    {"collect_daily_prize", "on daily daily_prize", "wait 2; tap btn_mask; wait 1", "tap collect_1.root.zx.btn_bling",
     "node desc_bg"},
    {"get_theme_badge_info", "on badge; level 6", "tap btn_head; wait 1; tap tab_badge; wait 1", "tap item1.btn_play",
     "node item_node"},
    {"pick_badge_bonus_game", "on badge; level 6; badge picks 2", "popup badge_pick; wait 1", "tap box1.btn_pick",
     R"(text "1/8 PICKS")"},
    {"open_atw_bag", "on atw; set atw.guide 7",
     "atw download; wait 2; server atw season 15; server atw bags 1; server clock 1; wait 1", "atw open common",
     "node btn_collect_all"},
    {"bc_collect_mission",
     R"(on razodod; razodod mission 1 {"type": 1, "theme_id": 101, "progress": 5, "target": 5, "exp": 10})",
     "razodod guide 2; tap razodod; wait 2", "tap mission1.mission_item.collect_btn",
     "node mission1.mission_item.go_btn"},
    {"consume_chips",
     R"(on razodod; chips 100; razodod mission 1 {"type": 1, "theme_id": 101, "progress": 1, "target": 5, "exp": 10, "equal_chip": 5})",
     "razodod guide 2; tap razodod; wait 2; tap mission1.mission_item.chip_parent.chip_node.chip_btn; wait node "
     "btn_use; wait 1",
     "tap btn_use", "node mission1.mission_item.collect_btn"},
    {"bc_replace_mission", "on razodod", "razodod guide 2; popup razodod_uzederezu_mission_refresh; wait 1",
     "tap btn_right", "gone btn_right"},
    {"bc_ranking", "on razodod", "razodod guide 2", "tap razodod; wait 2; tap btn_node.leaderboard_node.btn",
     R"(text "Guest 2311")"},
    {"select_b_activity", "on challenge; challenge guide 6",
     "tap activity_b.root.btn; wait 3; tap b_list.bingo.btn_choose; wait 3", "tap btn_play",
     R"(text "ROUND 1 - LEVEL 1")"},
    {"challenge_play", "on challenge; challenge guide 6; challenge game bingo; challenge tokens 1",
     R"(popup plain_challenge {"bTag": "bingo"}; wait 2)", "tap btn_step", R"(text "Spin in any slot")"},
    {"collect_power_bar", "on challenge; challenge power_bar",
     "wait node btn_ready; tap btn_ready; wait node btn_cannon; tap btn_cannon; wait node collect_node; wait 1",
     "tap collect_node.btn_collect", "node buy_node.btn_close"},
    {"consume_b_store_point", "on challenge; challenge guide 6; challenge game bingo; challenge points 100",
     "popup b_store; wait 2; tap good1.btn; wait 2", "tap btn_confirm", R"(text "YOU WON")"},
    {"get_b_ranking", "on challenge; challenge guide 6; challenge game bingo; challenge place 36",
     "tap activity_b.root.btn; wait 3", "tap btn_rank", R"(text "Hana T.")"},
    {"christmas_get_ranking_list", "activity on xmas_tree", "popup xmas_tree_main_popup; wait 1", "tap btn_rank",
     R"(text ".  You")"},
    {"christmas_get_all_invitation_data", "activity on xmas_tree", "", "popup xmas_tree_main_popup",
     R"(text "New invitations: 2")"},
    {"christmas_get_activity_list", "activity on xmas_tree", "popup xmas_tree_main_popup; wait 1", "tap line2.btn",
     "text Ivy"},
    {"christmas_invite_companions", "activity on xmas_tree",
     "popup xmas_tree_main_popup; wait 1; tap line2.btn; wait 2", "tap line4.btn", "gone line4.btn"},
    {"christmas_reply_invitation", "activity on xmas_tree; set xmas_tree.tokens 2",
     "popup xmas_tree_main_popup; wait 1; tap line2.btn; wait 2", "tap line1.btn", "node btn_spin_shared"},
    {"get_labor_day_ranking_list", "activity on labor_day_collection; set labor_day_collection.guide 1",
     "popup labor_day_main_popup; wait 1", "tap line3.btn", R"(text ".  You")"},
    {"set_labor_day_guide", "activity on labor_day_collection", "popup labor_day_main_popup; wait 1", "tap btn_guide",
     "node line3.btn"},
    {"guide_valentine_minigame", "activity on road_of_love", "popup road_of_love_popup; wait 1", "tap btn_guide",
     "node line1.btn"},
    {"theme_pk_select_tid", "activity on slot_pk", "popup slot_pk_popup; wait 1", "tap line2.btn", "node btn_play"},
    {"lucky_draw_spin", "activity on live_lottery_tickets", "popup live_lottery_tickets_popup; wait 1", "tap btn_spin",
     "node btn_collect"},
    {"christmas_tree_spin", "activity on xmas_tree; set xmas_tree.tokens 1", "popup xmas_tree_main_popup; wait 1",
     "tap btn_spin", R"(text "Spin the slots for stars")"},
    {"collect_christmas_countdown_sign", "activity on christmas_countdown", "popup christmas_countdown_popup; wait 1",
     "tap btn_collect", R"(text "Come back tomorrow")"},
    {"free_gift_blast_spin", "activity on thanksgiving_lottery", "popup thanksgiving_lottery_popup; wait 1",
     "tap btn_spin", R"(text "YOU WON!")"},
    {"halloween_lottery_spin", "activity on halloween_lottery_draw; set halloween_lottery_draw.tokens 1",
     "popup halloween_lottery_draw_popup; wait 1", "tap btn_open", "node btn_collect"},
    {"collect_valentines_daily_sign", "activity on daily_gift", "popup daily_gift_popup; wait 1", "tap btn_collect",
     "node node_coins"},
    {"mow_wheel_collect", "activity on mow_spin; set mow_spin.spins 10", "popup mow_spin_popup; wait 1", "tap btn_spin",
     R"(text "YOU WON!")"},
    {"christmas_lottery_spin", "activity on christmas_raffle; set christmas_raffle.token 1",
     "popup christmas_raffle_popup; wait 1; tap btn_play; wait node btn_draw1; wait 2", "tap btn_draw1",
     "node btn_collect"},
    {"change_building_idx", "activity on byd_spin_restaurant", "popup byd_spin_restaurant_popup; wait 1", "tap choice2",
     "node choice2.lit"},
    {"get_valentine_pass_ranking", "activity on valentine_pass; set valentine_pass.points 80",
     "popup valentine_pass_popup; wait 1", "tap btn_rank", "text You"},
    {"endless_train_normal_collect", "activity on endless_train", "popup endless_train_popup; wait 1", "tap line1.btn",
     R"(text "YOU WON!")"},
};

// LiveGame supplies the fixture, so only the parameter interface is added here. The parameter
// pairs a row of the table with "before" or "after".
struct WaitingPagesTest : LiveGame, testing::WithParamInterface<std::tuple<WaitingPage, const char*>> {
    void take(const char* steps) {
        // Splits at a semicolon followed by a space, so a JSON argument inside a step must not
        // contain that pair. The steps run strictly in order, each finding the page as the one
        // before left it.
        for (const std::string& line : splitStr(steps, "; ")) step(line);
    }
};

}

// Leads the game to the page, arms a single break of the line for the row's command, sends the
// request and waits for the answer to show. The order matters: the absence of the answer is
// checked before the break is armed, and the break is armed before the tap.
TEST_P(WaitingPagesTest, GetTheirAnswerWhereverTheLineBreaks) {
    const auto& [page, when] = GetParam();
    // Copied into a std::string because the field is a plain pointer, which has neither
    // starts_with nor a joining operator.
    const std::string answer = page.answer;
    order("level 20");
    // The orders must be given with the login, since they prepare the account and the activities
    // the game is to find when it starts.
    logIn(splitStr(page.orders, "; "));
    play(2);
    take(page.way);
    // Makes sure that the later wait cannot be met by something already visible. "node btn_spin"
    // becomes "expect no node btn_spin", while "gone btn_right" turns round into "expect node
    // btn_right": what is to vanish must be there first. The 5 is the length of "gone " with its
    // space.
    step(answer.starts_with("gone ") ? "expect node " + answer.substr(5) : "expect no " + answer);
    // Armed only now, so that the login and the way run over an unbroken line and cannot use up
    // the break. For the first row this gives "cut before enter_theme".
    order(std::string("cut ") + when + " " + page.command);
    take(page.tap);
    // The limit of 25 leaves room for the game to notice the break, connect again and still get
    // its answer.
    step("wait " + answer + " within 25");
    // Takes the order back from the server's list: a true result means it was still waiting there.
    // Without this check a row whose command is misspelt or never sent would pass without testing
    // a break.
    EXPECT_FALSE(gameServer().misbehave().take(page.command)) << "the line never broke";
    step("close popups");
    // The ledger is compared last, when the answer has arrived and no popup is open any more. A
    // page that shows the right thing can still fail here.
    step("expect ledger");
}
// Combine runs each row twice, once with each moment of the break. A row added to the table needs
// no further registration.
INSTANTIATE_TEST_SUITE_P(Cut, WaitingPagesTest,
                         testing::Combine(testing::ValuesIn(kWaitingPages), testing::Values("before", "after")),
                         [](const auto& cut) {
                             // Gives names such as before_enter_theme. With the moment in front, a
                             // test filter can pick one kind of break, or one command, for a run.
                             return std::string(std::get<1>(cut.param)) + "_" + std::get<0>(cut.param).command;
                         });

// Fixture for players who tap again before an answer has come. Its tests slow the server down or
// cut the line, then count what was sent or spent.
struct ImpatientTapTest : LiveGame {
    void take(const char* steps) {
        for (const std::string& line : splitStr(steps, "; ")) step(line);
    }
    // Any child of the app's overlay counts as the cover that tells the player to wait.
    bool isCovered() { return !app().overlay().children().empty(); }
};

TEST_F(ImpatientTapTest, WhoTapsAgainWhileTheServerIsSlowSpendsOnceAndSeesThatHeWaits) {
    // The three pages differ in command and preparation but share the name of the button,
    // line1.btn, so one loop can tap them all.
    const struct {
        const char *command, *orders, *way;
    } kPages[] = {
        {"consume_chips", "chips 100; activity on game_master_deal tid=102",
         R"(popup game_master_add_time_popup {"theme_id": 102}; wait 1)"},
        {"collect_jp_raffle_store_prize", "activity on raffle_winner_new tid=102; set raffle_winner_new.tokens 20",
         "popup raffle_winner_new_popup; wait 1"},
        {"collect_theme_challenge_store", "activity on mission_store tid=102; set mission_store.tokens 20",
         "popup mission_store_popup; wait 1"}};
    for (const auto& page : kPages) {
        // All pages run inside one test, so a failure needs the command in its message to show
        // which page it belongs to.
        SCOPED_TRACE(page.command);
        order("level 20");
        logIn(splitStr(page.orders, "; "));
        play(2);
        step("close popups");
        take(page.way);
        // Only the increase is compared later, so requests sent while logging in or opening the
        // page do no harm.
        const size_t before = sent(page.command).size();
        // Slowed down only after the page is open; otherwise the steps of the way would have to
        // wait for their answers too.
        order("delay 4");
        tap("line1.btn");
        // At 2.5 the answer, delayed by 4, is still on its way. The cover must be up by now, and
        // the second tap falls into this gap.
        play(2.5);
        EXPECT_TRUE(isCovered());
        tap("line1.btn");
        // Long enough for both taps: a second request sent at 2.5 would be answered at about 6.5,
        // well before the count is taken at 14.5.
        play(12);
        EXPECT_EQ(sent(page.command).size(), before + 1);
        EXPECT_FALSE(isCovered());
        // The next page logs in again and needs a server that answers at once.
        order("delay 0");
        play(5);
        step("close popups");
        step("expect ledger");
    }
}

// The counterpart of the test before: a request the page makes to fill itself spends nothing, so
// it must not block the player. The state is read at 2, while the answer delayed by 4 is still
// out. The count of one proves that a request was really pending, without which an absent cover
// would mean nothing.
TEST_F(ImpatientTapTest, WhatThePageAsksByItselfLeavesItOpenToTaps) {
    logIn({"level 20", "activity on theme_limit_rank tid=102"});
    take("tap theme_102; wait node btn_spin; wait 4");
    order("delay 4");
    tap("theme_limit_rank");
    play(2);
    EXPECT_EQ(sent("get_theme_limit_rank_info").size(), 1u);
    EXPECT_FALSE(isCovered());
    order("delay 0");
}

TEST_F(ImpatientTapTest, WhoTapsAgainWhileTheLineIsDownSpendsOnce) {
    // Five tokens for five taps: if each tap were carried out, none would be left, so the expected
    // 4 shows that one spin was paid.
    logIn({"level 20", "activity on xmas_tree", "set xmas_tree.tokens 5"});
    step("popup xmas_tree_main_popup");
    // The cut catches the first spin on its way; the offline step then keeps the line down, so the
    // game cannot recover between the taps that follow.
    order("cut before christmas_tree_spin");
    tap("btn_spin");
    step("offline");
    // The taps are spread over 10, so they meet the page at different moments of its attempts to
    // connect, not all in one frame.
    for (int i = 0; i < 4; ++i) {
        play(2.5);
        tap("btn_spin");
    }
    step("online");
    // Gives the game time to connect and deliver what it held back before the tokens are read.
    play(12);
    EXPECT_EQ(account()["xmas_tree"]["tokens"].asInt(), 4);
    step("close popups");
}

}
