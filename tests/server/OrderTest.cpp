// An order keeps what was promised: whoever pays before midnight gets as much after it, when what he has bought from is
// over. The offers are those of the whole rotation, as the login tells of them.

#include "tests/server/Customer.h"

#include <set>

using namespace ravo;
using namespace ravo::server;

namespace {

constexpr int64_t kMinutesBeforeMidnight = 10 * 60;

/// Ten minutes before the midnight that ends this day of the rotation, and a returning player's welcome.
struct LateCustomer : Customer {
    explicit LateCustomer(int day) {
        const auto now = static_cast<int64_t>(server.now());
        const int64_t days = (day - now / kDay % Calendar::kRotationDays + Calendar::kRotationDays);
        const int64_t midnight = (now / kDay + days + 1) * kDay;
        order("on calendar");
        server.advanceClock(static_cast<double>(midnight - kMinutesBeforeMidnight - now));
        player.logIn();
        order("set comeback.returned_at " + std::to_string(midnight - 7 * kDay));
        login = player.logIn();
    }
    void passMidnight() { server.advanceClock(2 * kMinutesBeforeMidnight); }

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

}


struct Kept {
    int64_t coins, chips;
    Value fields;
};

Kept settle(LateCustomer& buyer) {
    for (int most = 20; most > 0; --most) {
        const Value gifts = buyer.comeBack()["gift_list"];
        if (gifts.empty()) break;
        for (const Value& gift : gifts.items())
            buyer.player.ask("collect_gift_coin", Value::map({{"gift_id", gift["gift_id"]}}));
    }
    const Account& account = buyer.player.account();
    return {account.balance(), account.balance(Money::Chips), account.stored()};
}

void diff(const std::string& path, const Value& a, const Value& b) {
    if (a == b) return;
    if (a.isMap() && b.isMap()) {
        std::set<std::string> keys;
        for (const auto& [k, v] : a.fields()) keys.insert(std::string(k));
        for (const auto& [k, v] : b.fields()) keys.insert(std::string(k));
        for (const auto& k : keys) diff(path + "." + k, a[k], b[k]);
        return;
    }
    printf("     %s: %s | %s\n", path.c_str(), json::write(a).substr(0, 150).c_str(), json::write(b).substr(0, 150).c_str());
}

TEST(OrderTest, Probe) {
    for (int day = 0; day < Calendar::kRotationDays; ++day) {
        LateCustomer watcher(day);
        const std::set<int64_t> before = itemsOf(watcher.login);
        watcher.passMidnight();
        const std::set<int64_t> after = itemsOf(watcher.comeBack());
        std::set<int64_t> items{7, 74};
        for (const int64_t item : before)
            if (!after.contains(item)) items.insert(item);
        for (const int64_t item : items) {
            LateCustomer inTime(day);
            inTime.collect(inTime.payItem(item));
            inTime.passMidnight();
            const Kept a = settle(inTime);
            for (const char* way : {"collected late", "confirmed late"}) {
                LateCustomer late(day);
                Value paid;
                if (way[2] == 'l') paid = late.payItem(item);
                late.passMidnight();
                late.ask("keepalive");
                if (way[2] != 'l') paid = late.payItem(item);
                late.collect(paid);
                const Kept b = settle(late);
                printf("day %d item %d %s: coins %ld %ld chips %ld %ld\n", day, static_cast<int>(item), way, a.coins, b.coins, a.chips, b.chips);
                diff("", a.fields, b.fields);
            }
        }
    }
}
