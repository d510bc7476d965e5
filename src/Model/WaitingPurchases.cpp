/*
 * Keeps purchases in one stored list whose entries pair a purchase with a user id, so that several
 * players can share a device. Nothing is cached here: each call reads the whole list, and a change
 * writes it back whole. Adding removes the same purchase first, so a newer copy replaces the older
 * and moves to the end.
 */
#include "src/Model/WaitingPurchases.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr const char* kKey = "finish_buy_iab_verify";  // [{user_id, purchase}]

bool isSame(const Value& a, const Value& b) {
    // Two login rewards count as the same even if their receipts differ.
    if (a.has("isLoginReward") && b.has("isLoginReward")) return true;
    return a.has("p_identify") ? a["p_identify"] == b["p_identify"] : a == b;
}

bool isOf(const Value& entry, int64_t userId) { return entry["user_id"].asInt() == userId; }

}

void WaitingPurchases::add(int64_t userId, const Value& purchase) {
    remove(userId, purchase);
    std::vector<Value> all = read(userId);
    all.push_back(Value::map({{"user_id", userId}, {"purchase", purchase}}));
    write(all);
}

void WaitingPurchases::remove(int64_t userId, const Value& purchase) {
    std::vector<Value> all = read(userId);
    // Other players' entries stay, and without a match nothing is written.
    if (std::erase_if(all, [&](const Value& e) { return isOf(e, userId) && isSame(e["purchase"], purchase); }))
        write(all);
}

std::vector<Value> WaitingPurchases::of(int64_t userId) const {
    std::vector<Value> purchases;
    for (const Value& entry : read(userId))
        if (isOf(entry, userId)) purchases.push_back(entry["purchase"]);
    return purchases;
}

std::vector<Value> WaitingPurchases::read(int64_t userId) const {
    const Value stored = _store.get(kKey);
    // Older installs kept one bare purchase, of whoever played last.
    if (stored.isMap()) return {Value::map({{"user_id", userId}, {"purchase", stored}})};
    const auto items = stored.items();
    return {items.begin(), items.end()};
}

void WaitingPurchases::write(const std::vector<Value>& entries) {
    Value list = Value::list();
    for (const Value& entry : entries) list.push(entry);
    _store.set(kKey, list);
}

}
