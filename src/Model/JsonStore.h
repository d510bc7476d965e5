#pragma once
// Any value under a text key, kept across runs. Two stores exist: "slots.db" for the player's settings, "spinindex.db"
// for the resume data of games and purchases.

#include "engine/base/Value.h"

#include <string>
#include <string_view>

namespace ravo {

class Database;

class JsonStore {
public:
    explicit JsonStore(std::string name);
    const std::string dbName;

    /// The fallback answers for a key never written. A none that was stored is there: it reads back as none.
    Value get(std::string_view key, Value fallback = {}) const;
    void set(std::string_view key, const Value& value);

private:
    Database& _table;
};

}
