#pragma once
// What the sidebar asks of the slot that it stands beside.

#include "engine/base/Geometry.h"
#include "engine/base/Handle.h"

#include <optional>

namespace ravo {

class SidebarSlot : public Tracked {
public:
    virtual int getThemeId() const = 0;
    virtual bool isMasterTheme(int themeId) const = 0;
    virtual std::optional<Vec2> getActivesNodeBasePos() const = 0;  ///< where its portrait sidebar stands at first
    virtual bool needHideAdvertiseIcon() const = 0;
    virtual bool isSpinOrFeatureState() const = 0;  ///< the portrait sidebar is locked
};

}
