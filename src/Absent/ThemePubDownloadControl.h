#pragma once
// Packages that several slots share.

#include "src/Absent/Absent.h"

namespace ravo {

class ThemePubDownloadControl : public Absent<ThemePubDownloadControl> {
public:
    virtual bool hadDownloadedThemePreRelativeRes() const { return true; }  ///< there is nothing to fetch
    virtual bool isNeedDownloadThemeSkin() const { return false; }
    virtual void downloadThemeSkin() {}
};

}
