#pragma once
// One player as the server knows him. A copy is cheap: the server keeps one while a request is handled, and puts it
// back when the request fails.

#include "engine/base/Value.h"

#include <cstdint>
#include <optional>
#include <string_view>

namespace ravo::server {

enum class Money { Coins, Chips };

class Account {
public:
    explicit Account(int64_t id) : _id(id) {}
    static std::optional<Account> read(int64_t id, const Value& stored);  ///< none when it is broken
    int64_t id() const { return _id; }

    // Money moves only through its ledger, whose amounts add up to the balance.
    int64_t balance(Money money = Money::Coins) const;
    /// False, and nothing has moved, when it would leave less than nothing, or more than the client can count.
    bool book(Money money, int64_t amount, std::string_view command, int64_t stamp);
    /// Each entry [command, amount, balance after, stamp of the request], the oldest ones as one.
    const Value& ledger(Money money = Money::Coins) const { return _ledgers[static_cast<size_t>(money)]; }

    // Everything else: each feature keeps its records under names of its own.
    const Value& operator[](std::string_view key) const { return _fields[key]; }
    Value& edit(std::string_view key);
    void set(std::string_view key, Value value) { edit(key) = std::move(value); }
    static constexpr const char* kOwnName = "Master";  ///< on his own screens; to others he is a numbered guest
    /// The picture that everybody sees of him. Until he chooses one it goes by his id, as on his own screens.
    int64_t avatar() const { return _fields["user_icon_id"].asInt(_id % 120); }

    // Answers to requests that changed something: one that is sent again gets its first answer.
    std::optional<Value> answerTo(std::string_view command, int64_t stamp) const;
    void keepAnswer(std::string_view command, int64_t stamp, Value payload);

    bool isChanged() const { return _changed; }  ///< since it was saved
    void setSaved() { ++_revision, _changed = false; }
    int64_t revision() const { return _revision; }  ///< how often it was saved: the newer of two copies has more
    Value stored() const;                           ///< as its next revision

private:
    int64_t _id;
    int64_t _revision = 0;
    bool _changed = false;
    Value _ledgers[2]{Value::list(), Value::list()};
    Value _fields = Value::map(), _answers = Value::list();
};

}
