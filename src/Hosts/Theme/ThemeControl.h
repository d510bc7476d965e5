#pragma once
// The game that goes on in a slot. The slot machine itself is a Theme, and the server decides what comes; this one
// conducts its parts, each with a state and a page of its own:
//
//   if (ThemeControl* slot = themeCtl()) slot->bets().getCurBet();

#include "engine/base/Teardown.h"
#include "src/Common/ThemePause.h"
#include "src/Hosts/ActivityTheme/SidebarSlot.h"
#include "src/Hosts/Theme/SlotBars.h"
#include "src/Hosts/Theme/SlotCommands.h"
#include "src/Hosts/Theme/SlotEntry.h"
#include "src/Hosts/Theme/SlotFreeGames.h"
#include "src/Hosts/Theme/SlotGreeting.h"
#include "src/Hosts/Theme/SlotLevelUp.h"
#include "src/Hosts/Theme/SlotRating.h"
#include "src/Hosts/Theme/SlotReels.h"
#include "src/Hosts/Theme/SlotResult.h"
#include "src/Hosts/Theme/SlotResume.h"
#include "src/Hosts/Theme/SlotSpin.h"
#include "src/Hosts/Theme/SlotSpinButton.h"
#include "src/Hosts/Theme/SlotSpinEnd.h"
#include "src/Hosts/Theme/SlotVideoGame.h"
#include "src/Hosts/Theme/SlotWins.h"

namespace ravo {

class GameScene;

class ThemeControl : public SidebarSlot, public PausableTheme {
public:
    ThemeControl(Theme& theme, GameScene& scene);
    ~ThemeControl() override;

    // --- The way in
    SlotEntry& entry() { return _entry; }
    SlotGreeting& greeting() { return _greeting; }
    SlotResume& resume() { return _resume; }

    // --- A spin, from the bet to the last coin
    BetControl& bets() { return _bets; }
    const BetControl& bets() const { return _bets; }
    SlotSpinButton& spinButton() { return _spinButton; }
    const SlotSpinButton& spinButton() const { return _spinButton; }
    SlotSpin& spin() { return _spin; }
    SlotReels& reels() { return _reels; }
    SlotResult& result() { return _result; }
    SlotWins& wins() { return _wins; }
    SlotFreeGames& freeGames() { return _freeGames; }
    SlotLevelUp& levelUp() { return _levelUp; }
    SlotSpinEnd& spinEnd() { return _spinEnd; }
    SlotRound& round() { return _round; }

    // --- Around it
    SlotBoard& board() { return _board; }
    SlotBars& bars() { return _bars; }
    SlotCommands& commands() { return _commands; }
    SlotVideoGame& videoGame() { return _videoGame; }
    SlotRating& rating() { return _rating; }

    // --- The way out
    void onExit();  ///< back to the lobby

    // --- What others ask
    Theme* getCurTheme() const { return _theme.get(); }
    int getThemeId() const override;  ///< of this room; 0 when the player has left
    Node* curScene() override;
    bool isPaused() const override;  ///< with the scene: the waits of all parts stand still too
    bool isFinishTryingEnter() const override { return _greeting.isFinishTryingEnter(); }
    bool noFeatureLeft() const;  ///< nothing more will be won with this bet
    bool inSpinOrFeature() const { return _spin.inSpinProcessing() || !noFeatureLeft(); }
    bool isBusy() const override { return inSpinOrFeature() || _result.isProcessing(); }
    bool areReelsTurning() const override { return _reels.isSpinning(); }
    bool isAutoSpinning() const override { return _spinButton.isAutoSpin(); }
    bool isSpinOrFeatureState() const override { return _round.isSpinOrFeatureState(); }
    bool isMasterTheme(int themeId) const override;
    bool needHideAdvertiseIcon() const override;
    std::optional<Vec2> getActivesNodeBasePos() const override;
    std::optional<double> getJackpotResetData(std::string_view level) override;

private:
    friend class SlotPart;         // takes the handles
    std::optional<Teardown> _end;  // first: outlives the parts, some of which wait for each other
    Handle<Theme> _theme;
    Handle<GameScene> _scene;

    SlotRound _round;
    SlotBars _bars;
    BetControl _bets{_theme, _bars.getFooter(), _bars.getHeader()};
    SlotBoard _board;
    SlotFreeGames _freeGames{*this, _round, _bets, _board};
    SlotLevelUp _levelUp{*this, _bets};
    SlotRating _rating{_bars.getFooter()};
    SlotGreeting _greeting{*this};
    // These play a spin together, and reach each other through the slot.
    SlotSpinButton _spinButton{*this};
    SlotSpin _spin{*this};
    SlotReels _reels{*this};
    SlotResult _result{*this};
    SlotWins _wins{*this};
    SlotSpinEnd _spinEnd{*this};
    SlotEntry _entry{*this, _scene};
    SlotResume _resume{*this};
    SlotCommands _commands{*this};
    SlotVideoGame _videoGame{*this};
};

/// Of the slot that is played, or nullptr.
ThemeControl* themeCtl();

}
