#pragma once
// Either variant's icon in a slot. Its bubble greets the player, and tells him what his play has finished.

#include "engine/base/SharedCallback.h"
#include "src/Hosts/ActivityTheme/PlainSidebarIcon.h"

namespace ravo {

class FiveThreeChallenge;
class ScaleBubble;
struct LanguageText;

class FiveThreeThemeIconNode : public PlainSidebarIcon {
public:
    FiveThreeThemeIconNode(const PlainIconSettings& settings, FiveThreeChallenge& challenge);

private:
    void greet(Once<> done) override;
    void addBubble();
    void turnBubble(bool isLeft);
    void tellMissionDone();
    void showBubble(const LanguageText& text, Once<> done);

    FiveThreeChallenge& _challenge;
    ScaleBubble* _bubble = nullptr;  // a component of a child
    SharedCallback _endTurn;
    bool _isMissionDone = false;  // told when the spin is over, which may still hide the win
};

}
