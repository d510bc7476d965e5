#pragma once
// Free games that a watched video brings: the slot stands still until the server has sent them.

#include "engine/base/Value.h"
#include "src/Hosts/Theme/SlotPart.h"

namespace ravo {

class SlotVideoGame : public SlotPart {
public:
    using SlotPart::SlotPart;

    void setThemeADFeatureTag(const Value& result);  ///< the player has one to come; none: he has not
    bool canTriggerADFeature() const;
    void requestADFeature();
    void playADSendFeature(const Value& reply);
    bool playGrantedFreeGames(const Value& free_game);  ///< false when the record holds none

    /// The last of what was left unfinished: while its game is asked for, the entry waits; the game then takes over.
    void resume(const Value& granted);
    bool checkIsDealADFeature() const { return _isResumed; }

private:
    void endADPause(bool plays);

    Value _granted;
    bool _isResumed = false;
};

}
