#pragma once
// Zips come from outside: nothing that one of them says leads out of its folder or fills the disk.

#include <cstdint>
#include <stop_token>
#include <string>

namespace ravo {

struct ZipLimits {
    int64_t bytes = int64_t{2} << 30;  ///< unpacked, all files together
    int64_t entries = 100'000;
};

/// Unpacks into a folder that nobody else writes to. False: one line in the log says why, and what is there is not
/// whole. Refused as a whole: absolute paths, "..", backslashes, links, encrypted files, and a name that comes twice.
bool unzip(const std::string& zip, const std::string& folder, const ZipLimits& limits = {},
           const std::stop_token& stop = {});

}
