// What the calendar sells on each of its days, held to the store's coin packs of that day.

#include "tests/server/Customer.h"

#include <map>

using namespace ravo;
using namespace ravo::server;

namespace {

/// What he gives for one item of an offer, and the coins that its record promises; 0 when it tells none.
struct Offered {
    double price = 0;
    int64_t coins = 0;
};

// Brings a player to one day of the calendar's rotation and keeps the login that shows what is
// sold there. offers() and coinsOfPack() read that stored login, while coins() reads the account
// as it is now.
struct Shopper : Customer {
    explicit Shopper(int day) {
        for (const char* each : {"on calendar", "level 29"}) order(each);
        const int64_t today = server.today() / kDay % Calendar::kRotationDays;
        // Adding a whole rotation keeps the number of days above 0 when the wanted day lies behind
        // today's: from day 5 to day 2 he waits a rotation less 3 days.
        comeBack(day - today + Calendar::kRotationDays);
        ask(R"(enter_theme {"theme_id": 102})");
        order("slot levelup");  // some offers come with a new level
        // The spin uses up the order for a new level, so it must come before the login that is
        // kept.
        ask(R"(batch_spin {"bet": 1000})");
        login = player.logIn();
    }

    std::map<int, Offered> offers() const {
        std::map<int, Offered> found;
        // An offer can stand at any depth of the reply, so all of it is searched. An item that
        // shows up more than once keeps the price and coins found first.
        const std::function<void(const Value&)> search = [&](const Value& value) {
            const int item = static_cast<int>(value["item_id"].asInt());
            if (item >= kFirstOfferItem)
                found.try_emplace(item, Offered{value["price"].asNumber(), value["coins"].asInt()});
            for (const Value& each : value.items()) search(each);
        };
        search(login);
        return found;
    }

    /// Of the largest pack that costs no more, at its rate.
    double coinsOfPack(double price) const {
        // The last pack that is cheap enough wins, so the packs must be listed by rising price.
        // The first one counts in any case, to give a rate for offers cheaper than every pack. A
        // pack of 1,000 coins at 9.99 makes 1,000 * 15 / 10 = 1,500 coins for an offer at 14.99.
        double coins = 0;
        for (const Value& pack : login["store_info"]["coin_items"].items())
            if (coins == 0 || pack["price"].asNumber() <= price)
                coins = pack["coins"].asNumber() * std::ceil(price) / std::ceil(pack["price"].asNumber());
        return coins;
    }

    /// With the prizes that wait for his tap.
    int64_t coins() {
        // A purchase may pay at once or leave a prize to be tapped; the sum covers both, so the
        // difference doesn't depend on which it is.
        int64_t sum = player.account().balance();
        for (const auto& [name, record] : player.account().stored()["fields"].fields())
            for (const Value& result : record["waiting"].items()) sum += result["prize"]["coins"].asInt();
        return sum;
    }

    static constexpr int kFirstOfferItem = 1'000'000;  // below are the store's own
    Value login;
};

}

TEST(OfferTest, GivesAtLeastTheCoinsOfTheStoresPack) {
    size_t bought = 0;
    for (int day = 0; day < Calendar::kRotationDays; ++day) {
        Shopper shopper(day);
        for (const auto& [item, offered] : shopper.offers()) {
            SCOPED_TRACE(fmt::format("day {}, item {} at ${}", day, item, offered.price));
            const double pack = shopper.coinsOfPack(offered.price);
            // The 1 makes up for rounding. Offers that promise no coins are skipped here, but what
            // they really bring is still checked below.
            if (offered.coins > 0) EXPECT_GE(offered.coins + 1, pack);
            const int64_t before = shopper.coins();
            shopper.collect(shopper.payItem(item));
            EXPECT_GE(shopper.coins() - before + 1, pack);
            ++bought;
        }
    }
    EXPECT_GT(bought, 100) << "it finds the offers";
}

TEST(OfferTest, APassCanBeFilledInADay) {
    for (const std::string pass : {"labor_day_mission", "halloween_pass", "thanksgiving_pass", "valentine_pass"}) {
        SCOPED_TRACE(pass);
        Customer buyer;  // on its last day
        // The coins last for the whole day: 200 lost spins of 1,000 cost 200,000.
        for (const std::string& each : {"activity on " + pass, std::string("coins 10000000")}) buyer.order(each);
        buyer.player.logIn();
        buyer.ask(R"(enter_theme {"theme_id": 101})");
        for (int spin = 0; spin < 200; ++spin) {
            buyer.order("slot lose");
            buyer.ask(R"(batch_spin {"bet": 1000})");
        }
        // He has collected nothing from the pass. Once it is off, the prizes he left must reach
        // him as a gift at his next login.
        buyer.order("activity off " + pass);
        const Value gift = buyer.comeBack(1)["gift_list"][0];
        EXPECT_EQ(gift["source"], pass);
        EXPECT_EQ(gift["prize"]["chips"], 1 + 2 + 3 + 4 + 5) << "the free prizes of all levels";
    }
}

TEST(OfferTest, WhatCostsLessTheFirstTimeBringsTheSameCoins) {
    constexpr int kPinball = 23035, kDeluxeTappingGame = 190'100;
    for (const auto& [offer, firstPrice, price] :
         {std::tuple{kPinball, 1.99, 3.99}, std::tuple{kDeluxeTappingGame, 2.99, 5.99}}) {
        SCOPED_TRACE(offer);
        Customer customer;
        customer.order("activity on pinball_madness");
        customer.comeBack();
        // Each call is a real purchase and changes what the next one brings, so the order of the
        // three below matters.
        const auto coinsFor = [&customer, offer](double paid) {
            const int64_t before = customer.player.account().balance();
            customer.buy(offer, paid);
            return customer.player.account().balance() - before;
        };
        const int64_t first = coinsFor(firstPrice);
        EXPECT_EQ(first, coinsFor(price));
        // The lower price has been used up by now, so paying it again brings fewer coins than the
        // first time.
        EXPECT_LT(coinsFor(firstPrice), first) << "only once";
    }
}
