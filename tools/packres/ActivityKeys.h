#pragma once
// The packages that the activity registry names. Few have a folder; the others are offered without files, so that their
// activities have a root and show the plain popup.

#include "src/Common/DownloadTypes.h"

#include <filesystem>
#include <set>

/// Every key for each slot that can be played, each festival skin and each season of its game.
std::set<ravo::Package> activityPackages(const std::filesystem::path& sources);
