#pragma once

#include <string_view>

namespace ravo {

/// An error of the program that the game survived: posts it, and in a debug build shows it.
void scriptError(std::string_view message);
/// One error record to the log collector.
void sendMsgToServer(std::string_view errorText);

}
