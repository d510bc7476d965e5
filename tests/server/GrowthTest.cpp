// A player who grows: play raises the level that his bets follow, or a purchase his VIP tier.

#include "tests/server/Customer.h"

using namespace ravo;
using namespace ravo::server;

TEST(GrowthTest, ARazododSeasonPaysInHisBets) {
    Customer player;
    const auto firstReward = [&player] {
        return Value(player.comeBack()["razodod"]["rewards"][0][0]["details"]["coins"]).asInt();
    };
    const int64_t before = firstReward();
    player.order("level 60");
    EXPECT_GT(firstReward(), 7 * before);
}
