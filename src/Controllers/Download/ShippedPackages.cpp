/*
 * Takes from the install's list the rows under this build's version code; without the file, rows
 * keeps its default value.
 */
#include "src/Controllers/Download/ShippedPackages.h"

#include "engine/storage/Files.h"
#include "src/Common/Config.h"

namespace ravo {

ShippedPackages::ShippedPackages() {
    if (const auto text = app().files().read("config/res_version.json"))
        rows = json::parse(*text)[Config::getInstance().versionCode()];
}

}
