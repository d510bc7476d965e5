// An order keeps what was promised: whoever pays before midnight gets as much after it, when what he has bought from is
// over. The offers are those of the whole rotation, as the login tells of them.

#include "tests/server/Customer.h"

#include <map>
#include <set>

using namespace ravo;
using namespace ravo::server;

namespace {

constexpr int64_t kBeforeMidnight = 600;

constexpr const char* kTopTier = "set vip_level 7";  // no purchase lifts him, so that each is worth the same

/// Ten minutes before the midnight that ends this day of the rotation, and a returning player's welcome.
struct LateCustomer : Customer {
    explicit LateCustomer(int day) {
        const auto now = static_cast<int64_t>(server.now());
        const int64_t days = (day - now / kDay % Calendar::kRotationDays + Calendar::kRotationDays);
        const int64_t midnight = (now / kDay + days + 1) * kDay;
        order("on calendar");
        order(kTopTier);
        server.advanceClock(static_cast<double>(midnight - kBeforeMidnight - now));
        player.logIn();
        order("set comeback.returned_at " + std::to_string(midnight - 7 * kDay));
        login = player.logIn();
    }
    void passMidnight() { server.advanceClock(2 * kBeforeMidnight); }

    Value login;
};

void findItems(const Value& reply, std::set<int64_t>& items) {
    if (reply.has("item_id")) items.insert(reply["item_id"].asInt());
    for (const Value& each : reply.items()) findItems(each, items);
}

std::set<int64_t> itemsOf(const Value& reply) {
    std::set<int64_t> items;
    findItems(reply, items);
    return items;
}

/// The moments to come that a record names.
void findTimesAhead(const Value& record, double now, std::vector<int64_t>& times) {
    constexpr double kYear = 366 * 86400;
    if (record.isNumber() && record.asNumber() > now && record.asNumber() < now + kYear)
        times.push_back(record.asInt());
    for (const Value& each : record.items()) findTimesAhead(each, now, times);
}

/// What the player's features have, but for the purchases themselves and the runs that they belong to.
std::vector<int64_t> timesAhead(LateCustomer& customer) {
    std::vector<int64_t> times;
    Value records = customer.player.account().stored()["fields"];
    EXPECT_FALSE(records.empty());
    for (const char* each : {"purchases", "activity_runs", "ended_runs"}) records.erase(each);
    findTimesAhead(records, customer.server.now(), times);
    return times;
}

/// By the item of each offer.
void findPoints(const Value& reply, std::map<int, int64_t>& points) {
    if (reply.has("item_id")) points[static_cast<int>(reply["item_id"].asInt())] = reply["vip_point"].asInt();
    for (const Value& each : reply.items()) findPoints(each, points);
}

/// All that is not on sale any more when the day has ended, and goods of the store: what they bring changes each day.
std::set<int64_t> itemsThatEndWith(int day) {
    LateCustomer player(day);
    std::set<int64_t> items = itemsOf(player.login);
    player.passMidnight();
    for (const int64_t item : itemsOf(player.comeBack())) items.erase(item);
    constexpr int kCoins = 7, kDeal = 51, kMoneyBank = 74, kEmeralds = 203;
    items.insert({kCoins, kDeal, kMoneyBank, kEmeralds});
    return items;
}

/// Collects what waits for him. Returns what he has then, also in results that he has not looked at, and what the next
/// runs of the activities keep for him.
std::map<std::string, int64_t> belongings(LateCustomer& customer) {
    Value gifts, before;
    while ((gifts = customer.comeBack()["gift_list"]) != before) {  // a few stay: they open a game
        before = gifts;
        for (const Value& gift : gifts.items())
            customer.player.ask("collect_gift_coin", Value::map({{"gift_id", gift["gift_id"]}}));
    }
    const Account& account = customer.player.account();
    std::map<std::string, int64_t> all{{"coins", account.balance()}, {"chips", account.balance(Money::Chips)}};
    for (const auto& [record, activity] : customer.server.commands().activities())
        for (const std::string& field : activity.lasting) {
            const Value& kept = account[record][field];
            if (kept.isNumber()) all[record + "." + field] = kept.asInt();
            for (const Value& result : kept.items())
                for (const auto& [kind, amount] : result["prize"].fields()) all[std::string(kind)] += amount.asInt();
        }
    return all;
}

}

TEST(OrderTest, APurchaseBeforeMidnightIsWorthAsMuchAfterIt) {
    for (int day = 0; day < Calendar::kRotationDays; ++day) {
        const std::set<int64_t> items = itemsThatEndWith(day);
        const auto buyAll = [&](bool isConfirmedLate, bool isCollectedLate) {
            LateCustomer customer(day);
            const double time = customer.server.now();
            std::vector<Value> paid;
            if (isConfirmedLate) customer.passMidnight();
            for (const int64_t item : items) paid.push_back(customer.payItem(static_cast<int>(item), time));
            if (isCollectedLate && !isConfirmedLate) customer.passMidnight();
            customer.ask("keepalive");
            for (const Value& each : paid) customer.collect(each);
            if (!isCollectedLate) customer.passMidnight();
            return belongings(customer);
        };
        std::map<std::string, int64_t> collectedLate = buyAll(false, true), confirmedLate = buyAll(true, true);
        for (const auto& [kind, amount] : buyAll(false, false)) {
            EXPECT_GE(collectedLate[kind], amount) << kind << " on day " << day << ", collected late";
            EXPECT_GE(confirmedLate[kind], amount) << kind << " on day " << day << ", confirmed late";
        }
    }
}

/// The game may close in between, for hours or days.
TEST(OrderTest, NoClockRunsUntilAPurchaseIsCollected) {
    for (int day = 0; day < Calendar::kRotationDays; ++day) {
        LateCustomer customer(day);
        for (const int64_t item : itemsOf(customer.login)) {
            const std::vector<int64_t> before = timesAhead(customer);
            customer.payItem(static_cast<int>(item));
            EXPECT_EQ(timesAhead(customer), before) << item << " on day " << day;
        }
    }
}

/// Also when the offer is over by then.
TEST(OrderTest, TwoOrdersThatAreCollectedLateRunOneAfterTheOther) {
    Customer customer;
    customer.order("activity on lup_speed_race for 600");
    customer.order("activity on pay_to_sign_in for 600");
    customer.player.logIn();
    const Value boosters[] = {customer.pay(30601, 0.99), customer.pay(30601, 0.99)};
    const Value weeks[] = {customer.pay(21088, 4.99), customer.pay(21088, 4.99)};
    customer.comeBack(11);

    for (const Value& each : boosters) EXPECT_EQ(customer.collect(each)["double_xp"], 1800) << "he sees what he gets";
    const double left = customer.player.account()["double_xp_end"].asNumber() - customer.server.now();
    EXPECT_NEAR(left, 2 * 1800, 2);

    int prizes = 0;
    customer.collect(weeks[0]);
    for (int day = 0; day < 30; ++day) {
        if (day == 3) customer.collect(weeks[1]);
        if (customer.ask("collect_hour_promotion_prize").isMap()) ++prizes;
        customer.comeBack(1);
    }
    EXPECT_EQ(prizes, 2 * 7);
}

/// The receipt of another store may not tell when he paid.
TEST(OrderTest, AnOfferThatHasEndedGivesWhatItPromisedInItsLastRun) {
    Customer customer;
    customer.order("activity on atw_cbo for 3600");
    customer.player.logIn();
    customer.server.advanceClock(3 * Customer::kDay);
    EXPECT_EQ(customer.payItem(offerItem(23014, 19.99))["buy_coins"], 24'000'000);
}

TEST(OrderTest, ACouponOrASaleThatHasEndedCountsForWhoPaidInTime) {
    Customer customer;
    customer.order("activity on columbus_day_sale for 3600 store_bonus=100");
    customer.order("activity on store_coupon for 3600");
    customer.order(kTopTier);
    customer.player.logIn();
    const double time = customer.server.now();
    customer.server.advanceClock(7200);
    const auto coinsFor = [&](double time, const Value& order) {
        return customer.payItem(7, time, order)["buy_coins"].asInt();
    };
    const Value coupon = Value::map({{"coupon_id", 62}});
    const int64_t plain = coinsFor(customer.server.now(), coupon);
    EXPECT_EQ(coinsFor(time, {}), 2 * plain);
    EXPECT_EQ(coinsFor(time, coupon), 3 * plain);
    EXPECT_EQ(coinsFor(time, coupon), 2 * plain) << "the coupon is used";
}

TEST(OrderTest, EachOfferShowsTheVipPointsThatItBrings) {
    for (int day = 0; day < Calendar::kRotationDays; ++day) {
        LateCustomer customer(day);
        std::map<int, int64_t> shown;
        findPoints(customer.login, shown);
        EXPECT_GT(shown.size(), 20);
        for (const auto& [item, points] : shown)
            EXPECT_EQ(customer.payItem(item)["vip_level_up"][0]["vip_points_delta"], points)
                << item << " on day " << day;
    }
}

TEST(OrderTest, AnOrderIsWorthWhatTheTierBroughtWhenHePaid) {
    constexpr int kPack = 15;
    Customer customer;
    customer.order("set vip_points 149");
    const auto shown = [&] { return customer.player.logIn()["store_info"]["coin_items"][1]; };
    const Value asBronze = shown();
    ASSERT_EQ(asBronze["item_id"], kPack);
    EXPECT_EQ(customer.payItem(kPack)["buy_coins"], asBronze["coins"]) << "though it makes him a silver member";
    EXPECT_EQ(shown()["coins"].asInt(), asBronze["coins"].asInt() * 3 / 2);

    customer.order("activity on status_boost for 3600");
    const Value boosted = shown();
    const double time = customer.server.now();
    customer.server.advanceClock(7200);
    EXPECT_LT(shown()["coins"].asInt(), boosted["coins"].asInt());
    const Value late = customer.payItem(kPack, time);
    EXPECT_EQ(late["buy_coins"], boosted["coins"]);
    EXPECT_EQ(late["vip_level_up"][0]["vip_points_delta"], boosted["vip_point"]);
}

/// The page was open when the offer ended, or the first payment was still under way when he paid once more.
TEST(OrderTest, AnOrderBringsWhatItsButtonShowedWhenHeTappedIt) {
    constexpr int kPack = 7, kBundle = 24004, kPCDeal = 51003;
    Customer customer;
    customer.order(kTopTier);
    customer.order("activity on special_grade_bundle");
    customer.order("activity on cloud_deal");
    customer.order("activity on columbus_day_sale for 3600 store_bonus=100");
    customer.player.logIn();
    const auto coins = [&](int item, double time) { return customer.payItem(item, time)["buy_coins"].asInt(); };

    const double start = customer.server.now();
    const int bundle = offerItem(kBundle, 4.99);
    customer.order(R"(set special_grade_bundle.bundles {"20": {"level": 20, "end_time": )" +
                   std::to_string(static_cast<int64_t>(start) + 60) + "}}");
    customer.server.advanceClock(100);
    const int64_t onSale = coins(bundle, start + 50);
    EXPECT_GT(onSale, 2 * coins(bundle, start + 50)) << "the second finds it sold";

    const double now = customer.server.now();
    const int pcDeal = offerItem(kPCDeal, 9.99);
    const int64_t first = coins(pcDeal, now);
    EXPECT_EQ(coins(pcDeal, now), first);
    EXPECT_LT(coins(pcDeal, now + 60), first);

    customer.server.advanceClock(7200);
    EXPECT_EQ(coins(kPack, start + 3602), 2 * coins(kPack, start + 3610));
}

TEST(OrderTest, ABoxThatWaitsShowsWhatItPays) {
    Customer customer;
    customer.order("activity on christmas_delivery");
    customer.player.logIn();
    customer.buy(60034, 4.99);
    customer.order(kTopTier);
    const Value shown = customer.player.logIn()["christmas_delivery"]["prize"]["coins"];
    EXPECT_EQ(customer.ask("collect_christmas_delievry")["christmas_delievry"]["win"], shown);
}
