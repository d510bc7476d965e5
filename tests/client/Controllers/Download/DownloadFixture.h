#pragma once
// A catalogue that a test writes, and packages that lie on the device without a transfer.

#include "engine/storage/Settings.h"
#include "src/Common/Config.h"
#include "src/Common/PackageFetch.h"
#include "src/Common/RavoState.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Download/ZipNames.h"
#include "tests/client/UI/PackageFixture.h"

#include <gmock/gmock.h>

namespace ravo {

struct DownloadFixture : PackageFixture {
    DownloadFixture() {
        state().resourceServer = "http://server/";
        loadPackages();
    }

    /// What the server offers. Before the first question about packages.
    void offer(std::string_view catalogue, const std::string& language = "English") {
        write("config/packages/" + language, catalogue);
    }
    void touch(const std::string& file) { app.files().write(resourceRoot() + file, ""); }
    /// As a finished transfer leaves it.
    void install(const std::string& marker, const std::string& digestName) {
        touch(marker);
        app.settings().setText(recordKey(digestName), "digest");
    }
    std::string record(const std::string& digestName) { return app.settings().text(recordKey(digestName)); }
    static std::string recordKey(const std::string& digestName) {
        return installedKey("http://server/" + digestName + ".md5");
    }
    bool has(const std::string& folder) { return app.files().isFolder(resourceRoot() + folder); }
};

}
