#pragma once
// The ad wheel's screen: ten cells round the spin button, and the day's progress beside them.

#include "src/Systems/AdMarquee/AdProgressPanel.h"
#include "src/Systems/AdMarquee/WheelSpin.h"
#include "src/UI/CreatorNode.h"

namespace ravo {

class GuideOverlay;

class AdvertiseMarqueeDialog : public CreatorNode {
public:
    /// With "need_add_progress" it opens by adding the last video to the bar.
    explicit AdvertiseMarqueeDialog(const Value& data);
    void loadControls() override;
    void show(double delay) override;

    void showADFailBack();  ///< the video gave no spin
    void showADClose();     ///< the video was watched; the spin follows the server's reply

private:
    void onClosing() override;
    void listenEvent();
    void updateRootNode();
    void updateButtons();
    Node& cell(int index) const;

    // The spin.
    void requestSpin(bool isFree);
    void hideButtons();
    void light(std::optional<int> lit);
    void setWheelRotateSlow(size_t step);
    void showADSuccess();
    void showWin(int won, const Value& prize);
    void onCellCollected();
    void changeIconToDark(int index);

    // The progress bar.
    void addProgress();
    bool collectProgressReward();  ///< false when no stage is reached

    // The mask, above which one panel is lifted.
    void liftAboveMask(Node& panel, bool closesOnTap);
    void closeMask();
    void toggleProgressTip();

    WheelCells _cells;  // as drawn
    std::optional<AdProgressPanel> _progress;
    Handle<GuideOverlay> _mask;
    bool _needAddProgress;
    bool _isFree = false;
    std::optional<int> _won;  // of the last spin here, until it is collected
};

}
