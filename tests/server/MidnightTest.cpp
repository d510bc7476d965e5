// A player taps just before midnight, and the server hears of it just after.

#include "tests/server/Customer.h"

using namespace ravo;
using namespace ravo::server;

namespace {

/// He has logged in half a minute before the midnight that ends a week, which is over now.
struct LatePlayer : Customer {
    explicit LatePlayer(const std::string& orders = {}) {
        constexpr int64_t kWeek = 7 * kDay, kBefore = 30;
        // Goes on to 30 seconds before the next multiple of seven days. If 100,000 seconds of the
        // week have passed, that is 604,800 - 100,000 - 30 = 504,770 seconds.
        server.advanceClock(static_cast<double>(kWeek - static_cast<int64_t>(server.now()) % kWeek - kBefore));
        for (const std::string& each : listIn(orders)) order(each);
        player.logIn();
        // It is now midnight for the server, but the login was on the day before and nothing has
        // told the client of the new one.
        server.advanceClock(kBefore);
    }
    /// With the next keep-alive. Coins that fly then are still for the old one.
    void hearOfTheDay() {
        ask("keepalive");
        // These seconds let the time for flying coins run out, so that his next tap counts for the
        // new day.
        server.advanceClock(5);
    }
    /// The server has handled his keep-alive, but the line breaks before the answer comes.
    void loseNews() {
        player.today = server.today() - kDay;
        order("cut after keepalive");
        ask("keepalive");
        // The reconnect doesn't bring the news either, so he still doesn't know of the day when
        // this returns. Only another keep-alive can tell him.
        EXPECT_FALSE(player.reconnect().has("cross_day"));
    }
    /// Whether each of these commands, apart by " ; ", was answered with a gift.
    bool isGiven(const std::string& commands) {
        // Asking takes the gift, so a second call checks whether there is another one. The
        // commands run in order and stop at the first that gives nothing; the later ones are then
        // not sent.
        const std::vector<std::string> all = listIn(commands);
        return std::ranges::all_of(all, [this](const std::string& each) {
            const Value reply = ask(each);
            return reply.isMap() && !reply.has("already_collect") && reply["invalid_type"] != 1;
        });
    }
};

}

TEST(MidnightTest, TheGiftOfTheDayBeforeLeavesHimThatOfTheNewDay) {
    // The order that the gift needs, or nothing, and then its commands. Where there are two, the
    // second depends on the first, and both must be answered with a gift.
    const std::pair<const char*, const char*> gifts[] = {
        {"", "collect_daily_prize"},
        {"", "collect_week_reward"},
        {"", "get_ad_lottery_machine_free_result ; collect_ad_lottery_machine_prize"},
        {"", R"(online_get_deeplink_reward {"gift_id": "ins_photos"} ; collect_reward_coin)"},
        {"", R"(collect_solitaire {"type": 2, "step": 1} ; collect_solitaire {"type": 2, "step": 2})"},
        {"activity on halloween_miss_shadow", "collect_halloween_sign"},
        {"activity on zorlex_ferris", "get_zorlex_ferris_free_spin"},
        {"activity on halloween_store", "collect_halloween_store_free_token"},
        {"activity on thanksgiving_lottery", "free_gift_blast_spin ; collect_free_gift_blast"},
        {"activity on welcome_home_v2", "collect_welcome_home_daily_prize"},
    };
    for (const auto& [activity, commands] : gifts) {
        SCOPED_TRACE(commands);
        LatePlayer player(activity);
        // Midnight is past, but he hasn't heard of it, so this takes the old day's gift. Only then
        // can the call after comeBack() show that the new day has one of its own.
        EXPECT_TRUE(player.isGiven(commands));
        player.comeBack();
        EXPECT_TRUE(player.isGiven(commands)) << "the new day's";
        EXPECT_FALSE(player.isGiven(commands)) << "twice";

        LatePlayer regular(activity);
        regular.hearOfTheDay();
        // After the keep-alive the old day's gift is lost, and the one given here is the new
        // day's. That is why he gets one gift where the others get two.
        EXPECT_TRUE(regular.isGiven(commands));
        EXPECT_FALSE(regular.isGiven(commands)) << "he knows that the day before is over";

        LatePlayer untold(activity);
        untold.loseNews();
        // The server did answer his keep-alive, but the answer never reached him, so the old day
        // must stay open for him until the next one.
        EXPECT_TRUE(untold.isGiven(commands)) << "the news of the day was lost with the line";
        untold.hearOfTheDay();
        EXPECT_TRUE(untold.isGiven(commands)) << "the new day's";
        EXPECT_FALSE(untold.isGiven(commands)) << "twice";
    }
}

TEST(MidnightTest, TheLastDaysGiftIsHisThoughTheActivityHasJustEnded) {
    // Ordered 30 seconds before midnight, "for 30" ends an activity exactly at midnight. 172,830
    // is two days of 86,400 seconds and those 30, so the day just over is the last on which the
    // store gives.
    const std::pair<const char*, const char*> gifts[] = {
        {"halloween_miss_shadow for 30", "collect_halloween_sign"},
        {"christmas_countdown for 30", "collect_christmas_countdown_sign"},
        {"welcome_home_v2 for 30", "collect_welcome_home_daily_prize"},
        {"birthday_treasure for 30", R"(collect_birthday_eggs_daily_prize {"egg_idx": 0})"},
        {"zorlex_ferris for 30", "get_zorlex_ferris_free_spin"},
        {"halloween_store for 172830", "collect_halloween_store_free_token"},  // its last two days give none
    };
    for (const auto& [activity, command] : gifts) {
        SCOPED_TRACE(activity);
        const std::string untilMidnight = std::string("activity on ") + activity;
        LatePlayer silent(untilMidnight);
        EXPECT_TRUE(silent.isGiven(command));
        // A whole day without a keep-alive: the activity is over, and he must not be given another
        // gift just because nobody told him.
        silent.server.advanceClock(static_cast<double>(Customer::kDay));
        EXPECT_FALSE(silent.isGiven(command)) << "it never ends for a client without keep-alives";
        LatePlayer away(untilMidnight);
        // Back to two seconds before midnight, so that he pays while the activity still runs. The
        // reconnect, the spin and the collect then come after its end, and none of them may count
        // as his knowing of it.
        away.server.advanceClock(-2);
        const Value paid = away.pay(7, 19.99);
        away.server.advanceClock(2);
        away.player.reconnect();
        away.ask(R"(enter_theme {"theme_id": 101})");
        away.ask(R"(batch_spin {"bet": 100})");
        away.collect(paid);
        EXPECT_TRUE(away.isGiven(command)) << "what he did meanwhile has closed it";
        LatePlayer later(untilMidnight);
        // The keep-alive tells him of the end, and unlike the daily gifts above there is no new
        // day's gift to take its place.
        later.hearOfTheDay();
        EXPECT_FALSE(later.isGiven(command));
    }
}

TEST(MidnightTest, AMissionCountsForTheActivitiesThatHaveJustEnded) {
    const std::string activities = "activity on christmas_raffle for 30 ; activity on razodod_uzederezu_pve for 30";
    // Progress equals target, so both missions are complete and can be collected at once.
    const std::string mission = R"( {"type": 1, "theme_id": 101, "progress": 5, "target": 5, "exp": 100})";
    for (const bool knowsTheEnd : {false, true}) {
        LatePlayer player(activities + " ; razodod mission 2" + mission + " ; razodod mission 3" + mission);
        if (knowsTheEnd) player.hearOfTheDay();
        const auto tickets = [&player](const std::string& command) {
            return player.ask(command)["third_reward"]["christmas_token"].asInt();
        };
        // The first collect still counts for the old day if he doesn't know that it is over, and
        // brings a ticket. The second brings none in either case.
        EXPECT_EQ(tickets(R"(bc_collect_mission {"index": 2})"), knowsTheEnd ? 0 : 1);
        EXPECT_EQ(tickets(R"(bc_collect_mission {"index": 3})"), 0) << "the raffle has no new day";
        EXPECT_EQ(player.isGiven(R"(collect_bc_challenge {"index": 0})"), !knowsTheEnd);
    }
}

TEST(MidnightTest, TheDailySlotsFreeSpinOfTheDayBeforeLeavesHimThatOfTheNewDay) {
    LatePlayer player;
    // No keep-alive comes between these: the first spin is the old day's, the second the new
    // day's, and the third finds none left.
    for (const bool isDue : {true, true, false}) {
        const Value spin = player.ask(R"(collect_daily_bonus {"type": 8})")["soc_data"]["win_info"];
        EXPECT_EQ(spin.has("id"), isDue);
        // Each win is collected by its id before he asks for the next spin.
        player.player.ask("collect_soc", Value::map({{"id", spin["id"]}}));
    }
}

TEST(MidnightTest, TheStarGiftOfTheDayBeforeIsHisUntilHeCanKnowOfTheNewDay) {
    LatePlayer player;
    EXPECT_TRUE(player.isGiven(R"(collect_lucky_star_sign {"prize_index": 0})"));
    EXPECT_FALSE(player.isGiven(R"(collect_lucky_star_sign {"prize_index": 0})")) << "twice";
    // Index 0 is the day before and index 1 the new day. He can take both, as long as he takes the
    // old one before he hears of the midnight.
    EXPECT_TRUE(player.isGiven(R"(collect_lucky_star_sign {"prize_index": 1})"));
    LatePlayer regular;
    regular.hearOfTheDay();
    EXPECT_FALSE(regular.isGiven(R"(collect_lucky_star_sign {"prize_index": 0})"));
}

TEST(MidnightTest, ADaysFreeEggCostsNothingUntilHeCanKnowOfTheNextDay) {
    for (const int64_t cost : {0, 10}) {
        LatePlayer player;  // the activity's days begin with the new day
        // 600,000 seconds are a little less than seven days, so the activity is still on when he
        // taps for the egg of a day that has passed.
        player.order("activity on birthday_treasure for 600000");
        player.comeBack();
        player.server.advanceClock(static_cast<double>(Customer::kDay));
        // Knowing of the new day turns yesterday's free egg into a missed one, which costs 10
        // chips. The balance is read after this, so that only the egg is measured.
        if (cost > 0) player.hearOfTheDay();
        const int64_t before = player.player.account().balance(Money::Chips);
        EXPECT_TRUE(player.isGiven(R"(collect_birthday_eggs_daily_prize {"egg_idx": 0})"));
        EXPECT_EQ(before - player.player.account().balance(Money::Chips), cost);
    }
}

/// The line breaks in the last seconds of the day, with the tap or with its answer.
TEST(MidnightTest, ATapThatComesAgainAfterABreakTakesTheGiftThatHeSaw) {
    // Cut before, the server never sees the tap; cut after, it has handled the tap and only the
    // answer is lost. He can't tell the two apart, and both must end alike.
    for (const char* fault : {"cut before collect_daily_prize", "cut after collect_daily_prize"})
        for (const bool knowsTheDay : {false, true}) {
            SCOPED_TRACE(std::string(fault) + (knowsTheDay ? ", after a keep-alive" : ""));
            LatePlayer player;
            player.server.advanceClock(-2);
            // Set after the clock has gone back, so that the client holds the old day when he
            // taps.
            player.player.today = player.server.today();
            player.order(fault);
            EXPECT_FALSE(player.isGiven("collect_daily_prize"));
            // The stamp of the tap that got no answer. Sent again with it, the tap is known as the
            // same one and gets the old day's gift, even 58 seconds after midnight and after a
            // keep-alive.
            const int64_t lost = player.player.stamp;
            player.server.advanceClock(60);
            EXPECT_FALSE(player.player.reconnect().has("cross_day"));
            if (knowsTheDay) player.hearOfTheDay();
            EXPECT_TRUE(player.player.ask("collect_daily_prize", {}, lost).has("daily_prize_result"));
            // Both cases have heard of the new day from here on, so the next gift can only be the
            // new day's.
            if (!knowsTheDay) player.hearOfTheDay();
            EXPECT_TRUE(player.isGiven("collect_daily_prize")) << "the new day's";
            EXPECT_FALSE(player.isGiven("collect_daily_prize")) << "twice";
        }
}
