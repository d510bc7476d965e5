// What all offers bring follows the player's VIP tier, his level and the store's sale. When one of them changes while
// he plays, the next keep-alive tells him what a new login would.

#include "tests/server/Customer.h"

#include <map>

using namespace ravo;
using namespace ravo::server;

namespace {

/// By the block and the path in it.
using Amounts = std::map<std::string, int64_t>;

void addAmounts(const Value& value, const std::string& path, Amounts& amounts) {
    if (value.isNumber()) amounts[path] = value.asInt();
    for (const auto& [key, field] : value.fields()) addAmounts(field, path + "." + std::string(key), amounts);
    if (!value.isList()) return;
    for (size_t i = 0; i < value.size(); ++i) addAmounts(value[i], path + "." + std::to_string(i), amounts);
}

struct Riser : Customer {
    explicit Riser(int day) {
        const int64_t today = server.today() / kDay % Calendar::kRotationDays;
        order("on calendar");
        order("level 29");
        server.advanceClock(static_cast<double>((day - today + Calendar::kRotationDays) * kDay));
        player.logIn();
        ask(R"(enter_theme {"theme_id": 102})");
        levelUp();  // some offers come with a new level
        logIn();
        hearKeepAlive();
    }

    void levelUp() {
        order("slot levelup");
        take(ask(R"(batch_spin {"bet": 1000})")["list"][0]);
        takePushed();
    }

    void logIn() { take(player.logIn()); }
    void hearKeepAlive() {
        take(ask("keepalive"));
        takePushed();
    }

    Amounts known() const {
        Amounts amounts;
        for (const auto& [key, block] : _blocks.fields()) addAmounts(block, std::string(key), amounts);
        // Each login changes these, or the client counts them; it takes the rising offer from the store's blocks.
        for (const char* each :
             {"level", "gift_list.0.count", "login_count", "daily_login_count", "chips_at", "server_time"})
            amounts.erase(each);
        std::erase_if(amounts, [](const auto& each) {
            return each.first.starts_with("daily_slot.jp_data") || each.first.starts_with("rising_offer_info");
        });
        return amounts;
    }

private:
    /// A client keeps each block until it is told another.
    void take(const Value& reply) {
        for (const auto& [key, block] : reply.fields())
            if (key != "store_info") _blocks.set(key, block);
        for (const auto& [key, block] : reply["store_info"].fields())
            _blocks.set("store_info." + std::string(key), block);
    }

    void takePushed() {
        for (const Value& message : player.heard)
            if (message[0] == "status_sync") take(message[1]);
    }

    Value _blocks = Value::map();
};

}

/// Once he has heard the next keep-alive.
void expectToldAsAtALogin(Riser& player, const Amounts& before) {
    player.hearKeepAlive();
    Amounts told = player.known();
    EXPECT_NE(told, before);
    player.logIn();
    for (const auto& [path, amount] : player.known()) EXPECT_EQ(told[path], amount) << path;
}

TEST(TierTest, TheNextKeepAliveTellsWhatOffersBringNow) {
    for (const char* change :
         {"set vip_level 4", "activity on status_boost", "activity on super_saver store_bonus=60"}) {
        for (int day = 0; day < Calendar::kRotationDays; ++day) {
            SCOPED_TRACE(fmt::format("{} on day {}", change, day));
            Riser player(day);
            const Amounts before = player.known();
            player.order(change);
            expectToldAsAtALogin(player, before);
        }
    }
}

TEST(TierTest, SoDoesTheOneAfterALevelThatRaisesHisBets) {
    for (int day = 0; day < Calendar::kRotationDays; ++day) {
        SCOPED_TRACE(fmt::format("day {}", day));
        Riser player(day);
        player.order("level 59");
        player.logIn();
        const Amounts before = player.known();
        player.levelUp();
        expectToldAsAtALogin(player, before);
    }
}
