#include "src/Common/Fonts.h"

#include <fmt/core.h>

#include <cmath>

namespace ravo {

std::string COIN_PARSER(double number) {
    std::string text = fmt::format("{:.0f}", std::floor(number));
    const size_t first = number < 0 ? 1 : 0;
    for (size_t place = text.size(); place > first + 3;) text.insert(place -= 3, ",");
    return text;
}

}
