#pragma once
// What activities pin on a mission card: the high-limit mark, and on mission 6 the Halloween store's tokens.

#include "engine/scene/Node.h"

namespace ravo {

class BCMissionHost;

class BCCardBadges {
public:
    /// The tokens stand in the place of the card's multiplier, or below it while that shows.
    BCCardBadges(Node& card, BCMissionHost& dialog, const Node& multiplier, bool isPortrait)
        : _card(card), _dialog(dialog), _multiplier(multiplier), _isPortrait(isPortrait) {}

    void updateHighLimit(int themeId);
    void updata21086Token(int index, bool flips);
    void playTokenCollect();

private:
    void buildTokenBadge();
    Node& tokenBody() const;

    Node& _card;
    BCMissionHost& _dialog;
    const Node& _multiplier;
    const bool _isPortrait;
    NodeHandle _highLimit, _tokens, _flyingCount;
};

}
