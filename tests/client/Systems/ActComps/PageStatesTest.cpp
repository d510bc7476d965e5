// Pages say what is so: also when something is bought, full, waiting, lost or not begun.

#include "server/GameServer.h"
#include "tests/client/LiveGame.h"

namespace ravo {

struct PageStatesTest : LiveGame {
    PageStatesTest() {
        order("on all");
        order("off calendar");
    }
};

TEST_F(PageStatesTest, Words) {
    struct Page {
        const char *activity, *record, *popup, *says;
    };
    const Page pages[] = {
        {"endless_sales", R"(endless_sales {"step": 7, "chests": 1})", "endless_sales_popup", "YOUR CHEST IS READY!"},
        {"boosted_wins", R"(win_backs {"20104": {"coins": 999999999999}})", "boosted_wins_popup", "THE BAR IS FULL!"},
        {"boosted_wins", R"(win_backs {"20104": {"coins": 5}})", "boosted_wins_popup", "Every win is boosted"},
        {"balloon_challenge", R"(balloon_challenge {"spins": 50})", "balloon_challenge_popup", "Your balloon is full!"},
        {"jackpot_again", R"(win_backs {"20105": {"paid": true}})", "jackpot_again_popup", "when the event ends!"},
        {"jackpot_again", "win_backs {}", "jackpot_again_popup", "Make any purchase"},
        {"mow_spin", "mow_spin {}", "mow_spin_popup", "Spin in any slot"},
        {"mow_spin", R"(mow_spin {"spins": 10})", "mow_spin_popup", "Your turn at the wheel!"},
        {"mow_spin", R"(mow_spin {"spins": 10, "points": 50})", "mow_spin_popup", "YOU WON!"},
        {"raffle_winner_new", "raffle_winner_new {}", "raffle_winner_new_popup", "Every win in this slot"},
        {"theme_limit_rank", "theme_limit_rank {}", "theme_limit_rank_popup", "Every spin in this slot"},
        {"halloween_pass", "halloween_pass {}", "halloween_pass_popup", "Every spin earns a token!"},
        {"halloween_pass", R"(halloween_pass {"points": 10})", "halloween_pass_popup", "On the way to level 2"},
        {"valentine_pass", "valentine_pass {}", "valentine_pass_popup", "Every spin earns a token!"},
        {"store_coupon", "store_coupon {}", "store_coupon_popup", "Redeem it for"},
        {"slot_blast", "slot_blast {}", "slot_blast_popup", "right after your purchase!"},
    };
    for (const Page& page : pages) {
        SCOPED_TRACE(std::string(page.popup) + " " + page.says);
        logIn({std::string("activity on ") + page.activity, std::string("set ") + page.record, "level 30"});
        step("close popups");
        step(std::string("popup ") + page.popup);
        EXPECT_TRUE(showsText(page.says));
        order(std::string("activity off ") + page.activity);
    }
}

}
