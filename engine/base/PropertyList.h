#pragma once

#include "engine/base/Value.h"

namespace ravo::plist {

/// Reads an XML property list: sprite sheets, particles, app settings. A dict becomes a map, an array a list, a real or
/// integer a number. On a fault the answer is none and `error`, when given, says what and where in one line.
Value parse(std::string_view text, std::string* error = nullptr);

}
