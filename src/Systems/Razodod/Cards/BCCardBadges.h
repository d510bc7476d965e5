#pragma once
// What activities pin on a mission card: the high-limit mark, and on mission 6 the Halloween store's tokens.

#include "engine/scene/Node.h"

namespace ravo {

class BCMissionHost;

class BCCardBadges {
public:
    /// The tokens stand at `tokenPlace`, or below it while the flame booster's multiplier is there.
    BCCardBadges(Node& card, BCMissionHost& dialog, Vec2 tokenPlace, bool isPortrait)
        : _card(card), _dialog(dialog), _tokenPlace(tokenPlace), _isPortrait(isPortrait) {}

    void updateHighLimit(int themeId);
    void updata21086Token(int index, bool flips);
    void playTokenCollect();

private:
    void buildTokenBadge();
    Node& tokenBody() const;

    Node& _card;
    BCMissionHost& _dialog;
    const Vec2 _tokenPlace;
    const bool _isPortrait;
    NodeHandle _highLimit, _tokens, _flyingCount;
};

}
