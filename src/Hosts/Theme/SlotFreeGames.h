#pragma once
// Free games: from the symbols that bring them, through the dialogs, to the win that the player collects at the end.
//
//   if (slot.freeGames().isInFG()) ...

#include "engine/base/Once.h"
#include "src/Hosts/Theme/BetControl.h"
#include "src/Hosts/Theme/SlotBoard.h"
#include "src/Hosts/Theme/SlotPart.h"
#include "src/Hosts/Theme/SlotRound.h"

#include <string>

namespace ravo {

class SlotFreeGames : public SlotPart {
public:
    SlotFreeGames(ThemeControl& slot, SlotRound& round, BetControl& bets, SlotBoard& board)
        : SlotPart(slot), _round(round), _bets(bets), _board(board) {}

    // --- What brings them
    bool isFreeSpinTriggered(const Value& result) const;
    void setCustomHandleName(std::string key) { _customHandleName = std::move(key); }  ///< a result's, beside the usual
    void free_spins(Value& result, Once<> next);                                       ///< the step of a result
    void startFreeSpins(int count, Once<> next);          ///< with their dialog; `next` when they may be played
    void updateFreeSpinCount(bool retrigger, int count);  ///< for slots that start them on their own
    void resume(const Value& free_game);                  ///< those that were left unfinished

    // --- While they run
    bool isInFG() const { return _win.has_value(); }  ///< until their win is collected
    std::optional<double> win() const { return _win; }
    int left() const { return _left.value_or(0); }
    std::optional<int> freeTimesLeft() const { return isInFG() ? _left : std::nullopt; }
    bool beginSpin();      ///< false: this spin is to be paid
    bool takeFirstFree();  ///< true once, before the first one
    void addWin(double coins);
    void syncWin();  ///< with all that the bet has won
    void adjustWithFreeSpin();
    void leave();  ///< their win stays with the server

    // --- Their scene
    void enterFreeSpinStage(bool isResume = false);
    void runFreeSpinStage();
    void runFreeCollectSpinStage();
    void outFreeSpinStage();
    void changeFreeBack(bool isFree);

    // --- Their win
    void collectFreeSpin(Once<> next = {});

    // --- Those that a watched video brings
    void setADFeatureState(bool on) { _isAdFeature = on; }
    bool isInAdFeature() const { return _isAdFeature; }

private:
    void setLeft(std::optional<int> left);
    void onFreeDialog();
    void openFreeSpins(int count, Once<> next);
    void openMoreFreeSpins(Theme::FreeSpinDialog dialog, Once<> next);
    void openFreeCollect(Once<> closed);
    void payFreeWin(double bet, Once<> next);

    SlotRound& _round;
    BetControl& _bets;
    SlotBoard& _board;

    std::optional<double> _win;
    std::optional<int> _left;
    int _total = 0;  ///< awarded, with those that came later
    int _played = 0;
    bool _isFirst = false;  ///< the first one is due
    bool _isAdFeature = false;
    std::string _customHandleName;
};

}
