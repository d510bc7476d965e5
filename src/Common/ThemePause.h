#pragma once
// Freezes the game that runs below a popup: the slot, or one of the two large side games. A slot pauses itself or is
// paused by others; it goes on when neither holds it any more.
//
//   pauseTheme();            // a popup covers the slot
//   pauseTheme({themeId});   // the slot itself
//   resumeTheme();

#include "engine/App.h"

#include <functional>
#include <initializer_list>
#include <optional>
#include <string_view>

namespace ravo {

class Node;

/// A slot that can be paused: its controller derives from this.
class PausableTheme {
public:
    virtual ~PausableTheme() = default;
    virtual Node* curScene() = 0;  ///< the root of the slot's scene, or nullptr
    virtual int getThemeId() const = 0;
    virtual void resumeSocialFromPause() {}  ///< others let go, but the slot still holds itself
    virtual void delayJudgePlaySocial() {}   ///< others let go

    // What the rest of the game asks of it.
    virtual bool isFinishTryingEnter() const { return true; }  ///< the player has come in, or was sent back
    virtual bool isBusy() const { return false; }              ///< a spin or a feature runs, or its result is shown
    virtual bool areReelsTurning() const { return false; }
    virtual bool isAutoSpinning() const { return false; }  ///< nobody may be there to answer
    /// What a jackpot begins with again, where that changes while the slot is played.
    virtual std::optional<double> getJackpotResetData(std::string_view /*level*/) { return {}; }

    // Marks, no counters: one resume lifts any number of pauses.
    bool pauseFromTheme = false;
    bool pauseFromOther = false;
};

/// What can be paused now. Each game fills in its own line when it loads.
struct PausableGames : Single<PausableGames> {
    std::function<PausableTheme*()> curTheme;  ///< the slot that is played, or nullptr
    std::function<Node*()> dedaVe;             ///< the root of its view while the player is there
    std::function<Node*()> rodoVevev;
};

PausableTheme* playedTheme();  ///< the slot that is played, or nullptr

/// With the slot's own id, in whatever room, it is the slot that pauses or goes on; without it, somebody else.
void pauseTheme(std::initializer_list<int> themeIds = {});
void resumeTheme(std::initializer_list<int> themeIds = {});

/// The node and all below it. Lists go on scrolling, and dialogs that close, or carry the mark "isForbidPause", go on
/// with all that is in them.
void pauseAllActionsOnNode(Node* node);
void resumeAllActionsOnNode(Node* node);

}
