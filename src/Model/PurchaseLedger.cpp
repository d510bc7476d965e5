#include "src/Model/PurchaseLedger.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr const char* kWaiting = "finish_buy_iab_verify";  // [{user_id, purchase}]; older installs: one bare purchase
constexpr const char* kPaid = "paid_iab_verify";           // [{user_id, p_identify}], newest last
constexpr size_t kMostPaid = 200;

std::vector<Value> entries(const Value& list) { return {list.items().begin(), list.items().end()}; }

Value listOf(const std::vector<Value>& entries) {
    Value list = Value::list();
    for (const Value& entry : entries) list.push(entry);
    return list;
}

std::vector<Value> waiting(const JsonStore& store, int64_t userId) {
    const Value stored = store.get(kWaiting);
    if (stored.isMap()) return {Value::map({{"user_id", userId}, {"purchase", stored}})};
    return entries(stored);
}

bool isReward(const Value& purchase) { return purchase.has("isLoginReward"); }

bool isSame(const Value& a, const Value& b) {
    if (isReward(a) && isReward(b)) return true;
    return a.has("p_identify") ? a["p_identify"] == b["p_identify"] : a == b;
}

Value receipt(int64_t userId, const Value& purchase) {
    return Value::map({{"user_id", userId}, {"p_identify", purchase["p_identify"]}});
}

}

void PurchaseLedger::wait(int64_t userId, const Value& purchase) {
    std::vector<Value> all = waiting(_store, userId);
    std::erase_if(all, [&](const Value& entry) {
        return entry["user_id"].asInt() == userId && isSame(entry["purchase"], purchase);
    });
    all.push_back(Value::map({{"user_id", userId}, {"purchase", purchase}}));
    _store.set(kWaiting, listOf(all));
}

std::vector<Value> PurchaseLedger::takeWaiting(int64_t userId) {
    std::vector<Value> others, mine;
    for (const Value& entry : waiting(_store, userId)) {
        if (entry["user_id"].asInt() == userId)
            mine.push_back(entry["purchase"]);
        else
            others.push_back(entry);
    }
    if (!mine.empty()) _store.set(kWaiting, listOf(others));
    return mine;
}

bool PurchaseLedger::isPaid(int64_t userId, const Value& purchase) const {
    if (!purchase.has("p_identify")) return false;
    const auto paid = _store.get(kPaid).items();
    return std::find(paid.begin(), paid.end(), receipt(userId, purchase)) != paid.end();
}

void PurchaseLedger::setPaid(int64_t userId, const Value& purchase) {
    if (!purchase.has("p_identify") || isPaid(userId, purchase)) return;
    std::vector<Value> paid = entries(_store.get(kPaid));
    paid.push_back(receipt(userId, purchase));
    if (paid.size() > kMostPaid) paid.erase(paid.begin());
    _store.set(kPaid, listOf(paid));
}

}
