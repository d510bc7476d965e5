#pragma once
#include "engine/base/Value.h"

#include <string>

namespace ravo::tool {

/// The player's group in an A/B test, 0 to `groups` - 1. Tests are told apart by a prime number.
constexpr int64_t getUIDAbTest(int64_t userId, int64_t groups, int64_t test) { return userId % test % groups; }

/// Fields of the incoming block take the place of the stored ones; the others stay.
void mergeTable(Value& stored, const Value& incoming);
inline Value tableClone(const Value& table) { return table; }  ///< a copy is its own value
inline std::string table_to_json(const Value& table) { return json::write(table); }

}
