#pragma once
// The lock over the premium mission's card, and the bands that the card wears meanwhile.

#include "engine/scene/Node.h"

namespace ravo {

class BCMissionHost;

class BCPremiumLock {
public:
    BCPremiumLock(Node& layout, BCMissionHost& dialog, bool isPortrait)
        : _layout(layout), _dialog(dialog), _isPortrait(isPortrait) {}

    void setLocked(bool locked);  ///< at once
    void open();                  ///< the lock springs open; a second later the overlay fades away

private:
    void buildOverlay();
    void btnInfo() const;

    Node& _layout;
    BCMissionHost& _dialog;
    const bool _isPortrait;
    NodeHandle _overlay;
};

}
