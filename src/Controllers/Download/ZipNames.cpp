/*
 * Builds server names from one stem, the folder path, to which the digest and the zips add their
 * versions.
 */
#include "src/Controllers/Download/ZipNames.h"

#include "src/Controllers/Download/InstalledPackages.h"

#include <fmt/format.h>

namespace ravo {

std::string getResFolderPath(const Package& package, const RES_CONFIG& config) {
    const Package& source = config.publishedAs(package);
    const std::string prefix = getFolderPrefix(source.type);
    // Types without a prefix of their own go under "HotUpdate/" if they are HTTPRES or have a down
    // type; otherwise the bare key remains.
    const bool hasFolder =
        prefix.empty() && (source.type == DOWNLOAD_TYPE::HTTPRES || !getDownType(source.type).empty());
    return (hasFolder ? "HotUpdate/" : prefix) + source.key;
}

std::string getDownloadMD5(const Package& package, const RES_CONFIG& config) {
    const std::string name = getResFolderPath(package, config);
    // Without a proper version number the digest's name carries no version at all.
    if (!isVersionNumber(config.version)) return name;
    if (config.latest_version.empty()) return fmt::format("{}_{}", name, config.version);
    return fmt::format("{}_{}_{}", name, config.latest_version, config.version);
}

std::string getDownloadZip(const Package& package, const RES_CONFIG& config, const ZipKind& kind) {
    std::string name = getResFolderPath(package, config);
    // From "a1" to "b2" in version 7, the stem "x" becomes "x_a1_b2_7", and "x_a1_b2_7_etc2" for
    // ETC2 textures. ALL_VER leaves out "b2", ALL_NO_VER the 7.
    if (!kind.from.empty()) name += "_" + kind.from;
    if (kind.type != DOWN_ZIP_TYPE::ALL_VER && !config.latest_version.empty()) name += "_" + config.latest_version;
    if (kind.type != DOWN_ZIP_TYPE::ALL_NO_VER) name += fmt::format("_{}", config.version);
    const std::string_view textures = libTC::getResTCFormat(config);
    return textures == libTC::FORMAT::PNG ? name : name + "_" + std::string(textures);
}

}
