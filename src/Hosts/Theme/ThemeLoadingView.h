#pragma once
#include "engine/scene/Node.h"

namespace ravo {

/// What covers a slot while it loads. It follows the package's getDownloadResourcesRatio(), and calls
/// SlotEntry::setLoadingFinish() once all of it has been shown.
class ThemeLoadingView : public Node {
public:
    virtual void startProcessUpAction() = 0;
    virtual double getEndTime() const = 0;      ///< seconds that it still wants to show
    virtual void hideOnTime(double delay) = 0;  ///< goes, and removes itself
    virtual void setBackLobbyBtnState(bool /*enabled*/, bool /*hidden*/) {}
};

}
