#pragma once
#include "engine/base/Value.h"

#include <span>
#include <string>
#include <string_view>

namespace ravo {

/// Fills the placeholders of a text that comes from data, from left to right: "%s" takes a value as text, "%d" as a
/// whole number, "%%" is a percent sign. Spare values are left over; a placeholder without a value stays as it is.
std::string formatText(std::string_view format, std::span<const Value> values);

}
