#pragma once
// The digests of an installed package's files, kept beside them: so it is noticed when the disk has spoilt one.

#include "engine/base/Value.h"

#include <stop_token>
#include <string>

namespace ravo {

/// Path -> digest of all files below the folder, without the markers of versions.
Value sumsOf(const std::string& folder);
/// Adds what has been moved into the folder to the sums that it has. False: they could not be written.
bool noteSums(const std::string& folder, const Value& sums);
/// Compares all files of the folder with its sums. Those that don't fit are forgotten: what the next package brings has
/// sums of its own, and what it lacks is not used any more.
bool isFolderWhole(const std::string& folder, const std::stop_token& stop);

}
