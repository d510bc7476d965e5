#pragma once
// The part of the plain game's page that shows its round, its steps, its tokens and PLAY.

#include "src/Systems/ActivityB/PlainChallenge.h"
#include "src/Systems/ChallengePage/BridgeNode.h"

namespace ravo {

/// It sends its page "play", and redraws on the message "redraw" {playing}.
class ChallengeProgressPanel : public ComponentComNode {
public:
    ChallengeProgressPanel() : ComponentComNode("b_system_common/ui/plain_challenge_panel") {}
    void loadControls() override;

protected:
    void onMessage(ViewMessage& message) override;

private:
    void redraw(bool playing);
    void showDoubleTokens();
    void celebrate(const ChallengeProgress& before, const ChallengeProgress& now);

    std::optional<ChallengeProgress> _celebrated;
};

}
