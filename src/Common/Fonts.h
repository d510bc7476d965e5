#pragma once
// Numbers as the player reads them.

#include <string>

namespace ravo {

/// The coin text: the whole part, all its digits in groups of three. "1,234,567".
std::string COIN_PARSER(double number);

}
