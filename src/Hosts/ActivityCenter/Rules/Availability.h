#pragma once
// What the centre's answers need of components and other features.

#include <cstdint>
#include <optional>
#include <string_view>

namespace ravo {

/// Whether one of the few activities with a rule of their own can play; nothing for any other.
std::optional<bool> isAvailableByOwnRule(std::string_view name);
std::optional<int64_t> missionStoreProgressEnd();

}
