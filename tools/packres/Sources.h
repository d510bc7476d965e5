#pragma once
// Which folder of the resources is which package, and what goes into it.

#include "src/Common/DownloadTypes.h"

#include <filesystem>
#include <map>
#include <string>
#include <vector>

struct SourcePackage {
    ravo::Package name;
    std::string folder;                                  ///< where it is unpacked too; ends in "/"
    std::map<std::string, std::filesystem::path> files;  ///< by their path in the package
    bool isInstalled = true;                             ///< comes with the install
    bool isForced = false;                               ///< the lobby waits for it
};

struct Sources {
    std::vector<SourcePackage> packages;
    std::vector<std::filesystem::path> read;  ///< every file and folder that was looked at
    std::vector<std::string> faults;          ///< one line each
};

/// `roots`: what people wrote, then what the build made of it; the later one counts.
Sources findPackages(const std::vector<std::filesystem::path>& roots);
