#pragma once
// The bubble over the challenge's entry in the lobby. A tap on it opens the challenge; any other touch closes it, and
// goes on to what lies below.

#include "src/Systems/Razodod/RazododRecords.h"
#include "src/UI/CreatorNode.h"

namespace ravo {

class BC_Lobby_Mission_Tip : public CreatorNode {
public:
    BC_Lobby_Mission_Tip();
    void loadControls() override;
    void show(double delay) override;

private:
    void onClosing() override {}  ///< without a sound
    void leaveScene() override;
    void fillText();
    void fillMissionCard();
    void growForDescription(float height);
    bool isLobbyCovered() const;
    void followAnchor();
    void keepInWindow();
    void openChallenge();

    const BCMissionTipData _tip;
    const std::string _look;  // the node of its text, or of its card
};

}
