#pragma once
// Property lists (XML), for the app's configuration and sprite sheets.

#include "engine/base/Value.h"

namespace ravo::plist {

/// A fault gives none and one line in `error`.
Value parse(std::string_view text, std::string* error = nullptr);

}
