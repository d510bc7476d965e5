#pragma once
// Moves one resource package from the server into its folder: a zip, and the digest file beside it. Which packages,
// when and in what order is DownloadController's business. docs/packages.md describes the files.

#include "engine/base/Function.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace ravo {

/// At the start: from here on installed packages are found, before what came with the app.
void loadPackages();
/// Packages are unpacked below it. Ends in "/".
std::string resourceRoot();

enum DownloadFault { Unreachable = 1, Unwritable = 2, CutOff = 3, WrongDigest = 6 };

struct ZipDownload {
    std::string dir;          ///< below resourceRoot()
    std::string zipFileName;  ///< on the server, without ".zip"
    std::string md5FileName;  ///< without ".md5"
    std::string server;       ///< base URL, ending in "/"; left out: the resource server
    bool triesOnce = false;   ///< makes one attempt, not three, unless somebody else waits for it too
    Function<void()> handleSuccess;
    Function<void(int percent, int64_t received, int64_t total)> handleProgress;
    Function<void(int errorCode)> handleError;  ///< after the last attempt
};

/// Succeeds with the digest file alone when that is what the folder holds. Who asks for a zip that is on its way gets
/// its outcome too, also in a folder of his own.
void downloadZip(ZipDownload request);

/// Compares the files of a package's folder with those that were installed, once a run. When they differ the package
/// counts as missing from then on. Who asks again gets the same answer at once.
void checkPackage(const std::string& dir, Function<void(bool isWhole)> done);

/// What the digest file said when the package was installed; none when it is not. `remotefile` lies on the resource
/// server; without ".md5".
std::optional<std::string> isDownloadSuc(std::string_view remotefile);
/// The settings key of that text. Emptied, the package counts as not installed.
std::string installedKey(std::string_view digestAddress);

}
