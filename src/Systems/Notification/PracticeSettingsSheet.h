#pragma once
// Stands in for the system's settings page of the app, which a desktop does not have.

#include "src/UI/CreatorNode.h"

namespace ravo {

class PracticeSettingsSheet : public CreatorNode {
public:
    PracticeSettingsSheet();
    void loadControls() override;
    void onBackKey() override { hide(); }

private:
    void onClosing() override {}  ///< without a sound
    void leaveScene() override;   ///< the game returns to the foreground
    void answer(bool allowed);
};

}
