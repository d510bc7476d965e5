#pragma once
// The daily slot, popup "wheel": a free spin on the normal machine, then the offer of one on the golden machine. The
// server has decided each result; this only shows it.

#include "src/Common/AudioControl.h"
#include "src/Systems/DailyBonus/Slot/LandscapeDialog.h"
#include "src/Systems/DailyBonus/Slot/WheelAwards.h"
#include "src/Systems/DailyBonus/Slot/WheelDeluxeOffer.h"
#include "src/Systems/DailyBonus/Slot/WheelReels.h"

namespace ravo {

class DailyBonusWheelDialog : public LandscapeDialog {
public:
    static constexpr int kBoughtSpin = 2;  ///< as `show_state`: it opens on the golden machine, paid

    /// Data: {show_state, is_after_login, is_click_reward, is_portrait, from}.
    explicit DailyBonusWheelDialog(const Value& data);
    void loadControls() override;
    void show(double delay) override;
    void onBackKey() override;

    void showGoldenWheelPlayState();  ///< a spin was paid for
    void showADFailBack();
    void showADSuccessBack() const;

protected:
    void onClosing() override;
    void leaveScene() override;
    void cleanedUp() override { _reels.stopSound(); }

private:
    enum class Spin { None, Starting, Waiting, Stopping };

    // The two machines.
    void enterMachine(bool isDeluxe);
    void showNormalWheel();
    void showGoldenWheel(bool isPaid);
    void onVideoPaid();

    // A spin.
    void onSpinButton();
    void spinWheel();
    void reelDataReady();
    void giveUp();
    void stopMachine();

    // Its win.
    Node& winPanel() const;
    bool hasHammers() const;
    void showCollectNode();
    void collect();
    void afterCollect();

    void restoreMusic() const;

    Value _data;
    WheelReels _reels{*this, [this] { stopMachine(); }};
    WheelAwards _awards{*this};
    WheelDeluxeOffer _offer{*this, _awards, [this] { spinWheel(); }};
    bool _isDeluxe = false;
    Spin _spin = Spin::None;
    dailySlotRules::SpinResult _result;
    std::optional<MusicParams> _lastMusic;
};

}
