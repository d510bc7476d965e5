// Fetching: requests, and what becomes of them.

#include "src/Common/PackageFetch.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Download/ZipNames.h"
#include "src/Network/HttpRequest.h"

namespace ravo {

void DownloadController::reset() { _languageFetched.clear(); }

void DownloadController::downloadRes(DOWNLOAD_RES_PARAM request) {
    const Package package = getRealDownTypeEnum(request.package);
    RES_CONFIG* config = _catalogue.find(package);
    if (!config) return;
    const std::string name = getUniqueName(package);
    downloadZip({.dir = getDownloadPath(config->unpacksAs(package)),
                 .zipFileName = getDownloadZip(package, *config, _installed.chooseZip(package, *config, true)),
                 .md5FileName = getDownloadMD5(package, *config),
                 .server = getResDownloadServer(config->version),
                 .handleSuccess =
                     [this, package, config, name, success = std::move(request.onSuccess)] {
                         _installed.store(package, *config);
                         _present.insert(package);
                         if (success) success(name);
                     },
                 .handleProgress = std::move(request.onProgress),
                 .handleError =
                     [name, error = std::move(request.onError)](int) {
                         if (error) error(name);
                     }});
}

void DownloadController::preloadRes(DOWNLOAD_RES_PARAM request) { downloadRes(std::move(request)); }

void DownloadController::cleanWaitingResAll() {}

void DownloadController::cleanWaitingResPriority(DOWNLOAD_PRIORITY, std::string_view) {}

void DownloadController::forgetTask(const Package&) {}

void DownloadController::clearErrorRes(const Value& packages) {
    for (const Value& each : packages.items())
        if (each[0] && each[1]) clearMD5({static_cast<int>(each[0].asInt()), each[1].asText()});
}

}
