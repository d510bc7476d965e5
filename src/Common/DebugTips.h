#pragma once
// What a test build tells whoever plays it: in the log, and on the screen while the log level is DEBUG.

#include <string_view>

namespace ravo {

/// A line across the scene, only at the log level DEBUG.
void addTips(std::string_view text);

namespace libDebug {

void showErrorTip(std::string_view text);
/// Of two balances that should be equal: both, and what lies between them.
void showDifferTip(std::string_view both, std::string_view difference);
}

}
