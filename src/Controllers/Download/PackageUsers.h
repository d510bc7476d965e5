#pragma once
// What the downloads ask of those for whom packages are fetched. The activities answer.

#include "src/Common/DownloadTypes.h"
#include "src/Common/Hook.h"

#include <string_view>
#include <vector>

namespace ravo {

class PackageUsers : public Hook<PackageUsers> {
public:
    /// One of the activities that use the package is on, or none uses it.
    virtual bool isAnyOn(std::string_view /*key*/) const { return true; }
    /// What today's activities and the loading screen have of their own, in the order in which it is fetched.
    virtual std::vector<Package> packagesOfToday() const { return {}; }
    /// The folder is that of a slot's activity of today or tomorrow, in any language.
    virtual bool checkHasThemeACRecent(std::string_view /*folder*/) const { return false; }
};

inline PackageUsers& packageUsers() { return PackageUsers::current(); }

}
