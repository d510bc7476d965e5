#pragma once
// What a package's files are called on the resource server, without their ".zip" and ".md5".

#include "src/Controllers/Download/Catalogue.h"

namespace ravo {

/// One digest file serves every zip of a version.
std::string getDownloadMD5(const Package& package, const RES_CONFIG& config);
std::string getDownloadZip(const Package& package, const RES_CONFIG& config, const ZipKind& kind);
std::string getResFolderPath(const Package& package, const RES_CONFIG& config);  ///< the part before any version

}
