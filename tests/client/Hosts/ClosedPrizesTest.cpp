// Prizes that the player closes instead of collecting them. Each comes once, and no card leads back to it.

#include "server/Account.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

// One row of the table at the end: the popup, what the server is told so that it comes, and the
// taps before and after it. The popup's name also becomes the name of the test.
struct ClosedPrize {
    std::string popup;
    std::vector<std::string> orders;
    std::vector<std::string> way = {};      ///< from the lobby to an offer's payment sheet; none: it comes at the login
    std::vector<std::string> inInbox = {};  ///< what he taps to have it from there; none: it is paid as he closes it
};

struct ClosedPrizesTest : LiveGame, testing::WithParamInterface<ClosedPrize> {
    void steps(const std::vector<std::string>& lines) {
        for (const std::string& line : lines) {
            // Two seconds follow each line, so that a popup or an answer it brings is there before
            // the next line looks for its button.
            step(line);
            play(2);
        }
    }
    /// Coins, and the bags of Around the World.
    int64_t holds() {
        // The bags are counted by what they hold, so a prize that is paid as a bag raises the
        // total just as coins do.
        int64_t held = account().balance();
        for (const Value& bags : account()["atw"]["atw_bag_list"].items()) held += bags.asInt();
        for (const Value& bag : account()["atw"]["wild_bags"].items()) held += bag["points"].asInt();
        return held;
    }
};

TEST_P(ClosedPrizesTest, IsPaidOnce) {
    const ClosedPrize& prize = GetParam();
    logIn({"on store", "on inbox", "on atw", "on anniversary", "level 30"});
    play(2);
    step("close popups");
    // The orders reach the server between two logins: the first login sets the account up and has
    // its popups closed, the second finds the prize or its offer waiting.
    for (const std::string& each : prize.orders) order(each);
    logIn();
    play(3);
    if (!prize.way.empty()) {
        step("close popups");
        steps(prize.way);
        // A way ends at the payment sheet, so paying and taking the purchase's own goods are the
        // same for each row that has one.
        steps({"tap btn_pay", "tap btn_collect"});
        play(3);
    }
    step("expect popup " + prize.popup);
    // Taken after the purchase has been collected, so that only the prize can raise the total from
    // here on.
    const int64_t before = holds();
    // With answers held back for a second, the keep-alive leaves, the popup is closed at 0.5 and
    // the old answer lands before 1.3. It was asked for while the prize was still open, and must
    // not bring it back.
    order("delay 1");
    JackpotControl::getInstance().keepAliveFunc();
    play(0.5);
    step("back");
    play(0.8);
    order("delay 0");
    play(3);
    EXPECT_FALSE(popups().getDialog(prize.popup)) << "a keep-alive that was on its way offers it again";
    steps(prize.inInbox);
    step("close popups");
    const int64_t after = holds();
    // Prizes differ from row to row, so a rise is enough here; the exact amount matters at the
    // next login, where the total must not move.
    EXPECT_GT(after, before);
    step("expect ledger");

    logIn();
    play(3);
    EXPECT_FALSE(popups().getDialog(prize.popup));
    step("close popups");
    EXPECT_EQ(holds(), after);
    step("expect ledger");
}

// GoogleTest wants test names that are unique and made of letters, digits and underscores. The
// popup names serve as such, so a second row for the same popup would need another naming
// function.
INSTANTIATE_TEST_SUITE_P(
    Popups, ClosedPrizesTest,
    testing::Values(ClosedPrize{"blind_box_promotion_collect_popup",
                                {"activity on blind_box_promotion", R"(set blind_box_promotion {"end": 1800003600})"},
                                {"popup blind_box_promotion_popup", "tap choice1", "tap btn_buy"}},
                    ClosedPrize{"halloween_box_promotion_collect_popup",
                                {"activity on halloween_box_promotion"},
                                {"popup halloween_box_promotion_popup", "tap choice1", "tap btn_buy"}},
                    ClosedPrize{"halloween_store_last_chance",
                                {"activity off halloween_store", R"(set halloween_store {"tokens": 300})"}},
                    ClosedPrize{"welcome_home_purchase",
                                {"activity on welcome_home_v2"},
                                {"popup welcome_home_v2_promotion_popup", "tap btn_buy"}},
                    ClosedPrize{"atw_wild_bag_game_collect_popup",
                                {"activity on atw_wild_bag_game"},
                                {"popup atw_wild_bag_game_popup", "tap line1.btn"}},
                    ClosedPrize{"gold_card_prize", {"activity on 20048 for 3600"}, {"buy 11"}},
                    ClosedPrize{"anniversary_gift", {"set register_time 1740000000"}},
                    ClosedPrize{"theme_limit_rank_collect_popup",
                                {"activity on theme_limit_rank",
                                 R"(set rank_result {"rank_tag": 1, "placing": 1, "prize": {"coins": 700}})"}},
                    ClosedPrize{"new_year_bonus_popup",
                                {"activity on 2020_bonus"},
                                {"buy 15"},
                                {"tap inbox.root.btn", "tap line1.btn", "tap btn_collect"}},
                    ClosedPrize{
                        "repeat_win_deluxe_theme",
                        {"activity on repeat_win_deluxe",
                         R"(set repeat_win_deluxe {"waiting": [{"prize": {"coins": 700}, "shown": {"coins": 700}}]})"},
                        {},
                        {"tap inbox.root.btn", "tap line1.btn"}}),
    [](const auto& row) { return row.param.popup; });

}
}
