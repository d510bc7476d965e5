#pragma once
// A paid bet with all that it triggers: where it is played, what it has won, and how much of that the player has.

namespace ravo {

enum class Stage { BaseGame, FreeGame, BonusGame, PickGame, WheelGame };

class SlotRound {
public:
    Stage stage() const { return _stage; }
    void enter(Stage stage) { _stage = stage; }
    void enterBaseGameStage() { enter(Stage::BaseGame); }

    /// From the start of its spin until nothing more can follow.
    bool isSpinOrFeatureState() const { return _isPlayed; }
    void changeSpinOrFeatureState(bool played);

    double totalWin() const { return _totalWin; }
    double due() const { return _totalWin - _paid; }  ///< of totalWin: what the player has not been given yet
    void setTotalWin(double coins = 0, bool isAdd = false);
    void pay(double coins);  ///< to the player
    void payDue();

private:
    Stage _stage = Stage::BaseGame;
    bool _isPlayed = false;
    double _totalWin = 0, _paid = 0;
};

}
