#pragma once
// The spin button of a slot, and auto spin, which presses it for the player.
//
//   slot.spinButton().enableAuto(true);

#include "src/Hosts/Theme/SlotPart.h"

#include <optional>

namespace ravo {

class SlotSpinButton : public SlotPart {
public:
    using SlotPart::SlotPart;

    // --- The touch
    bool touchSpinCheckDealAutoSpin();  ///< the touch ended auto spin, and is used up
    void touchSpinBtnBegan();
    void touchSpinBtnEnded();
    void touchSpinBtnCanceled();

    // --- Auto spin
    void enableAuto(bool enable);
    bool isAutoSpin() const { return _autoSpin; }
    bool isAutoSpinFast() const { return _autoSpinFast || _clickFastStop; }
    void setAutoSpinClickFastStop(bool state) { _clickFastStop = state; }
    void resetStatesBySpin() { _clickFastStop = false; }
    void setAutoSpinCount(std::optional<int> count);
    void setAutoSpinEndless();  ///< fast, until it is turned off
    void addAutoSpinCount(int more);
    void countAutoSpin();                                 ///< a spin begins: the last of a series ends it
    bool needAutoSpinFaster(bool forStop = false) const;  ///< stops, or rolls up, by itself and quickly
    void leave() { _autoSpin = false; }

    // --- Nothing to pay with
    void holdForOffer();  ///< ends auto spin; the press that is under way starts nothing
    bool isHeldForOffer() const { return _isHeld; }

private:
    void openAutoSpinChoice();

    bool _autoSpin = false, _autoSpinFast = false, _clickFastStop = false;
    std::optional<int> _autoSpinCount;  ///< none: without end
    bool _touched = false, _longPress = false;
    int _presses = 0;
    bool _isHeld = false;
};

}
