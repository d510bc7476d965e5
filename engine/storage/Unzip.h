#pragma once
// Zips come from outside: nothing that one of them says leads out of its folder or fills the disk.

#include "engine/base/Budget.h"

#include <stop_token>
#include <string>

namespace ravo {

constexpr Budget kZipBudget{.bytes = Budget::kPackage, .entries = 100'000};  ///< unpacked, all files together

/// Unpacks into a folder that nobody else writes to. False: one line in the log says why, and what is there is not
/// whole. Refused as a whole: absolute paths, "..", backslashes, links, encrypted files, and a name that comes twice.
bool unzip(const std::string& zip, const std::string& folder, Budget budget = kZipBudget,
           const std::stop_token& stop = {});

}
