#pragma once
// Settings that the operator makes for all slots.

#include "engine/base/Value.h"
#include "src/Absent/Absent.h"

#include <string_view>

namespace ravo {

class ThemePubControl : public Absent<ThemePubControl> {
public:
    virtual void setABTestData(const Value& /*tests*/) {}
    virtual void checkThemeSaveData(const Value& /*flag*/) {}
    /// Its lobby packages are split from its loading screen.
    virtual bool checkThemeNewDownType(std::string_view /*themeId*/) const { return false; }
    virtual bool isBTestAutoSpinFaster() const { return false; }
    virtual int getThemeAutoFastStopTag() const { return 1; }  ///< 0: automatic spins never stop early
};

}
