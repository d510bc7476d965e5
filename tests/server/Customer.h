#pragma once
// A player on a server of his own, where every feature is on and the calendar off, who can buy things.

#include "tests/server/Play.h"
#include "tests/server/Table.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <string>

namespace ravo::server {

class Customer {
public:
    Customer() {
        for (const char* each : {"on all", "off calendar", "level 20", "chips 1000"}) order(each);
    }

    void order(const std::string& text) { EXPECT_TRUE(server.command(text)) << text; }
    /// "collect_jar {"index": 1}"
    Value ask(const std::string& text) {
        const size_t space = std::min(text.find(' '), text.size());
        const Value payload = space == text.size() ? Value::map() : json::parse(text.substr(space));
        return player.ask(text.substr(0, space), payload);
    }
    /// After so many days, on a new connection. Returns the reply to the login.
    Value comeBack(int64_t days = 0) {
        server.advanceClock(static_cast<double>(days * kDay));
        player.connect();
        return player.logIn();
    }

    /// Pays for an offer, or for a row of the store when the number is below 100. Returns the reply.
    Value pay(int offer, double price) { return payItem(offer < 100 ? offer : itemOnSale(offer, price)); }
    /// "20020 at $1.99"
    Value payFor(const std::string& goods) {
        const std::vector<std::string> words = split(goods, " at $");
        return pay(std::atoi(words.at(0).c_str()), std::atof(words.at(1).c_str()));
    }
    /// The receipt may tell when he chose to buy it, and the order has fields of the buyer's own.
    Value payItem(int item, double time = 0, Value order = Value::map()) {
        const std::string product = "games.ravo.client." + storeItem(server.tables(), item)[1].asText();
        const std::string id = "order" + std::to_string(++_orders);
        const Value receipt = Value::map({{"practice", 1}, {"order", id}, {"product", product}, {"time", time}});
        const Value paid = player.ask("new_pay", order.set("item_id", item).set("data", json::write(receipt)));
        EXPECT_EQ(paid["status"], 0) << item << " " << json::write(paid);
        return paid;
    }
    Value collect(const Value& paid) {
        return player.ask("collect_store", Value::map({{"p_identify", paid["p_identify"]}}));
    }
    Value buy(int offer, double price) { return collect(pay(offer, price)); }

    static constexpr int64_t kDay = 86400;
    GameServer server;
    Play play{server};
    Player player{play};

private:
    /// As the login tells it, because only the offer knows its slots.
    int itemOnSale(int offer, double price) {
        int found = offerItem(offer, price);
        const std::function<bool(const Value&)> search = [&](const Value& value) {
            const int64_t item = value["item_id"].asInt();
            const bool isIt = item / 10'000 == offer && std::abs(value["price"].asNumber() - price) < 0.005;
            if (isIt) found = static_cast<int>(item);
            return isIt || std::ranges::any_of(value.items(), search);
        };
        search(player.logIn());
        return found;
    }

    int _orders = 0;
};

}
