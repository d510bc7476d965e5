#pragma once
// The packages that came with this build of the install, as rows of config/res_version.json. They are read once a run.

#include "engine/App.h"
#include "engine/base/Value.h"

namespace ravo {

struct ShippedPackages : Single<ShippedPackages> {
    ShippedPackages();
    Value rows;
};

}
