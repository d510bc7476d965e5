/*
 * Keeps a player's coins and chips as ledgers in which every entry carries the balance after it,
 * along with fields and recent answers. book() checks an amount, shortens a full ledger and
 * appends the entry. stored() and read() turn the account into one value and back, and read()
 * gives nothing when the entries don't add up.
 */
#include "server/Account.h"

namespace ravo::server {

namespace {

constexpr int64_t kMostMoney = int64_t{1} << 53;  // above it a double, the client's number, skips some
constexpr size_t kMostEntries = 400, kMostAnswers = 16;
constexpr const char* kLedgers[] = {"coins", "chips"};

// Positions within an entry. The lists built in shortened() and book() must keep this order.
enum Entry { kCommand, kAmount, kBalance, kStamp };

/// The older half becomes one entry.
Value shortened(const Value& ledger) {
    const auto size = static_cast<int64_t>(ledger.size()), first = size / 2;
    // Of 400 entries the first 200 become one and 201 remain. Its amount equals its balance
    // because it now starts the ledger, so addsUp() still holds. Needs at least two entries.
    const int64_t earlier = ledger[first - 1][kBalance].asInt();
    Value kept = Value::list({Value::list({"earlier", earlier, earlier, 0})});
    for (int64_t i = first; i < size; ++i) kept.push(ledger[i]);
    return kept;
}

bool addsUp(const Value& ledger) {
    if (!ledger.isList()) return false;
    int64_t balance = 0;
    for (const Value& entry : ledger.items()) {
        const int64_t amount = entry[kAmount].asInt();
        // Checked before adding, so the sum of two numbers within 2^53 can't overflow.
        if (amount < -kMostMoney || amount > kMostMoney) return false;
        balance += amount;
        // The default of -1 can't equal a balance, which is at least 0 here.
        if (balance < 0 || balance > kMostMoney || entry[kBalance].asInt(-1) != balance) return false;
    }
    return true;
}

}

std::optional<Account> Account::read(int64_t id, const Value& stored) {
    Account account(id);
    for (int i = 0; i < 2; ++i) account._ledgers[i] = stored[kLedgers[i]];
    account._fields = stored["fields"];
    account._answers = stored["answers"];
    account._revision = stored["revision"].asInt();
    const bool whole = addsUp(account._ledgers[0]) && addsUp(account._ledgers[1]) && account._fields.isMap() &&
                       account._answers.isList();
    return whole ? std::optional(account) : std::nullopt;
}

Value Account::stored() const {
    // Writes the next revision, while the one in memory stays as it was.
    return Value::map({{kLedgers[0], _ledgers[0]},
                       {kLedgers[1], _ledgers[1]},
                       {"fields", _fields},
                       {"answers", _answers},
                       {"revision", _revision + 1}});
}

int64_t Account::balance(Money money) const {
    const Value& entries = ledger(money);
    return entries.at(static_cast<int64_t>(entries.size()) - 1)[kBalance].asInt();
}

bool Account::book(Money money, int64_t amount, std::string_view command, int64_t stamp) {
    const int64_t before = balance(money);
    // Compares with the room that is left instead of adding first, so a huge amount can't
    // overflow. With 100 booked, -100 passes and -101 is refused.
    if (amount < -before || amount > kMostMoney - before) return false;
    // Nothing to book is a success, but leaves no entry and no change.
    if (amount == 0) return true;
    Value& ledger = _ledgers[static_cast<size_t>(money)];
    // Shortening keeps the last balance, so `before` is still right.
    if (ledger.size() >= kMostEntries) ledger = shortened(ledger);
    ledger.push(Value::list({command, amount, before + amount, stamp}));
    return _changed = true;
}

Value& Account::edit(std::string_view key) {
    // Set as soon as the reference is handed out, whether or not the caller writes to it.
    _changed = true;
    return _fields.edit(key);
}

std::optional<Value> Account::answerTo(std::string_view command, int64_t stamp) const {
    // Both must match: the same command with another stamp is a new request.
    for (const Value& answer : _answers.items())
        if (answer[0].asInt() == stamp && answer[1].text() == command) return answer[2];
    return {};
}

void Account::keepAnswer(std::string_view command, int64_t stamp, Value payload) {
    // The oldest answer makes room, so at most 16 are kept.
    if (_answers.size() >= kMostAnswers) _answers.erase(0);
    _answers.push(Value::list({stamp, command, std::move(payload)}));
}

}
