/*
 * Checks that a big win and a shop's prize share one waiting time before the player is asked again
 * for a rating.
 */
#include "tests/server/Customer.h"

using namespace ravo;
using namespace ravo::server;

namespace {

struct RatingTest : testing::Test, Customer {
    RatingTest() {
        for (const char* each : {"coins 1000000", "atw collected 10", "set atw.shop_collected [0,0,0,0,0,0,0,0,0,0]"})
            order(each);
        player.logIn();
    }
    bool asksAfterBigWin() {
        order("slot big");
        return ask(R"(batch_spin {"bet": 1000})")["list"][0].has("rate_us");
    }
    bool asksAfterShop(int shop) {
        const Value reply = player.ask("collect_atw_shop", Value::map({{"shop_idx", shop}}));
        EXPECT_TRUE(reply.has("win")) << json::write(reply);
        return reply.has("pop_rate_us");
    }
};

}

TEST_F(RatingTest, HeIsAskedOnceInTwoWeeksWhateverIsTheReason) {
    ask(R"(enter_theme {"theme_id": 101})");
    EXPECT_TRUE(asksAfterBigWin());
    EXPECT_FALSE(asksAfterShop(1));
    // Day 13 is still too early for both reasons. One more day makes 14, and the shop then uses up
    // the next question, so the big win after it brings none.
    comeBack(13);
    EXPECT_FALSE(asksAfterBigWin());
    EXPECT_FALSE(asksAfterShop(2));
    comeBack(1);
    EXPECT_TRUE(asksAfterShop(3));
    EXPECT_FALSE(asksAfterBigWin());
}
