#pragma once
// Makes a failed expectation print a Value as JSON.

#include "engine/base/Value.h"

#include <ostream>

namespace ravo {

inline void PrintTo(const Value& value, std::ostream* out) { *out << json::write(value); }

}
