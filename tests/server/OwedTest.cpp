// What a player is owed when something ends. Each row of owed.tsv makes the server owe it twice over: one player
// collects it in time, the other stays away until it is over, comes back, and must find as much.

#include "engine/storage/WholeFile.h"
#include "tests/server/Play.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

using namespace ravo;
using namespace ravo::server;

namespace {

constexpr int64_t kRunSeconds = 3600, kDay = 86400, kDaysAway = 3;

std::vector<std::string> split(std::string_view text, std::string_view separator) {
    std::vector<std::string> parts;
    for (size_t start = 0; start <= text.size();) {
        const size_t end = std::min(text.find(separator, start), text.size());
        parts.emplace_back(text.substr(start, end - start));
        start = end + separator.size();
    }
    return parts;
}

struct Debt {
    std::string name;
    std::vector<std::string> activities, orders, bought, askedFirst, collected;
    int days = 0;
    std::string afterwards;
    std::string shownBy;  ///< a field of the login's reply; empty: the inbox offers it

    explicit Debt(const std::string& line) {
        std::vector<std::string> cells = split(line, "\t");
        cells.resize(9);
        const auto list = [&](size_t cell) {
            std::vector<std::string> parts = split(cells[cell], " ; ");
            std::erase(parts, "");
            return parts;
        };
        name = cells[0];
        activities = list(1);
        orders = list(2);
        bought = list(3);
        askedFirst = list(4);
        collected = list(5);
        days = std::max(1, std::atoi(cells[6].c_str()));
        afterwards = cells[7];
        if (afterwards != "expires" && afterwards != "as coins" && afterwards != "nothing") shownBy = afterwards;
    }
};

std::vector<Debt> readDebts() {
    std::vector<Debt> debts;
    const std::string text = readWhole("tests/server/owed.tsv").value_or("");
    for (const std::string& line : split(text, "\n"))
        if (!line.empty() && !line.starts_with('#') && !line.starts_with("name\t")) debts.emplace_back(line);
    return debts;
}

/// One player on a server of his own, whom it owes the thing.
struct Debtee {
    explicit Debtee(const Debt& debt) : debt(debt) {
        for (const char* order : {"on all", "off calendar", "level 20", "chips 1000"}) server.command(order);
        for (const std::string& activity : debt.activities)
            order("activity on " + activity + " for " + std::to_string(kRunSeconds));
        line.logIn();
        for (const std::string& each : debt.orders) order(each);
        line.logIn();
        for (const std::string& each : debt.bought) buy(each);
        for (const std::string& each : debt.askedFirst) ask(each);
        before = holds();
    }

    void order(const std::string& text) { EXPECT_TRUE(server.command(text)) << text; }

    /// "20020 at $1.99"
    void buy(const std::string& text) {
        const std::vector<std::string> words = split(text, " at $");
        const int number = std::atoi(words[0].c_str());
        const double price = std::atof(words[1].c_str());
        const int item = number < 100 ? number : offerItem(number, price, slotOf(number, price));
        const std::string order = "order" + std::to_string(++orders);
        const Value receipt =
            Value::map({{"practice", 1},
                        {"order", order},
                        {"product", "games.ravo.client." + storeItem(server.tables(), item)[1].asText()}});
        const Value paid = line.ask("new_pay", Value::map({{"item_id", item}, {"data", json::write(receipt)}}));
        EXPECT_EQ(paid["status"], 0) << text << json::write(paid);
        line.ask("collect_store", Value::map({{"p_identify", paid["p_identify"]}}));
    }

    /// Offers name their slots in their blocks; those that don't have one item a price.
    int slotOf(int offer, double price) {
        const Value info = line.ask("keepalive");
        int slot = 0;
        const std::function<bool(const Value&)> find = [&](const Value& value) {
            if (const int64_t item = value["item_id"].asInt();
                item / 10'000 == offer && std::abs(value["price"].asNumber() - price) < 0.005) {
                slot = static_cast<int>(item % 10'000 / 100);
                return true;
            }
            if (!value.isMap() && !value.isList()) return false;
            return std::ranges::any_of(value.items(), find);
        };
        find(info) || find(line.ask("login", Value::map({{"uuid", line.device}, {"credential", line.credential}})));
        return slot;
    }

    /// "collect_jar {"index": 1}"
    Value ask(std::string text) {
        if (const size_t id = text.find("{id}"); id != text.npos)
            text.replace(id, 4, std::to_string(server.tables().findActivity(debt.activities.front())->ids.front()));
        const size_t space = text.find(' ');
        const Value payload = space == text.npos ? Value::map() : json::parse(text.substr(space + 1));
        return line.ask(text.substr(0, space), payload);
    }

    Value holds() {
        const Account& account = line.account();
        int64_t bags = 0;
        for (const Value& count : account["atw"]["atw_bag_list"].items()) bags += count.asInt();
        return Value::map({{"coins", account.balance()}, {"chips", account.balance(Money::Chips)}, {"bags", bags}});
    }
    Value gained() {
        const Value now = holds();
        Value gain = Value::map();
        for (const auto& [kind, amount] : now.fields())
            if (amount != before[kind]) gain.set(kind, amount.asInt() - before[kind].asInt());
        return gain;
    }

    const Debt& debt;
    GameServer server;
    Play play{server};
    Player line{play};
    int orders = 0;
    Value before;
};

Value collectInTime(const Debt& debt) {
    Debtee player(debt);
    for (const std::string& each : debt.collected) player.ask(each);
    return player.gained();
}

/// The field of a login's reply that a path such as "lucky_winner.award_list" names.
const Value& fieldAt(const Value& reply, const std::string& path) {
    const Value* field = &reply;
    for (const std::string& key : split(path, ".")) field = &(*field)[key];
    return *field;
}

/// Takes what the login shows him and what his inbox offers, and nothing else.
void takeAllThatIsOffered(Debtee& player) {
    player.line.connect();
    const Value login = player.line.logIn();
    if (!player.debt.shownBy.empty() && fieldAt(login, player.debt.shownBy))
        for (const std::string& each : player.debt.collected) player.ask(each);
    for (int most = 20; most > 0; --most) {
        // A prize may hold tokens, whose activity is over too.
        const Value gifts = player.line.logIn()["gift_list"];
        if (gifts.empty()) return;
        for (const Value& gift : gifts.items())
            player.line.ask("collect_gift_coin", Value::map({{"gift_id", gift["gift_id"]}}));
    }
    ADD_FAILURE() << "the inbox is never empty";
}

void expectAtLeast(const Value& gained, const Value& inTime, bool onlyCoins) {
    EXPECT_FALSE(gained.empty()) << "he finds nothing";
    for (const auto& [kind, amount] : inTime.fields())
        if (!onlyCoins || kind == "coins") EXPECT_GE(gained[kind].asInt(), amount.asInt()) << kind;
}

}

TEST(OwedTest, WhatWasNotCollectedInTimeIsFoundAfterwardsAndPaidOnce) {
    for (const Debt& debt : readDebts()) {
        if (debt.afterwards == "nothing") continue;
        SCOPED_TRACE(debt.name);
        Debtee player(debt);
        player.server.advanceClock(static_cast<double>((debt.days + kDaysAway) * kDay));
        takeAllThatIsOffered(player);
        const Value gained = player.gained();
        if (debt.afterwards == "expires") {
            EXPECT_TRUE(gained.empty()) << json::write(gained);
            continue;
        }
        expectAtLeast(gained, collectInTime(debt), debt.afterwards == "as coins");
        if (!debt.shownBy.empty()) continue;
        for (const std::string& each : debt.collected) player.ask(each);
        EXPECT_EQ(json::write(player.gained()), json::write(gained)) << "paid twice";
    }
}

/// A feature that pays something when it is asked must say in the table what becomes of it.
TEST(OwedTest, EachCommandThatCollectsHasARow) {
    std::set<std::string> named;
    for (const Debt& debt : readDebts())
        for (const std::string& each : debt.collected) named.insert(each.substr(0, each.find(' ')));
    GameServer server;
    for (const std::string& command : server.commands().names())
        EXPECT_TRUE(command.find("collect") == command.npos || named.contains(command)) << command;
}
