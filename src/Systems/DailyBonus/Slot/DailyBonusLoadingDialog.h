#pragma once
// Stands before the daily slot until its package and the spin's result are there, then opens the popup "wheel".

#include "src/Systems/DailyBonus/Slot/DailyLoadingScreen.h"

namespace ravo {

class Skeleton;

class DailyBonusLoadingDialog : public DailyLoadingScreen {
public:
    explicit DailyBonusLoadingDialog(const Value& data);
    void loadControls() override;
    void show(double delay) override;
    static void preload();  ///< the slot's largest pictures, one a frame

private:
    bool hasDownloadedGame() const override;
    void update() override;
    void requestResult();
    void download();
    void onClosing() override;   ///< the slot opens, unless the player gives up
    void leaveScene() override;  ///< lies over the slot for a while yet
    Value wheelData() const;

    Value _data;
    bool _waitsForResult = false;
    bool _isSpecial;
    bool _isDownloading = false;
    bool _isReady = false;
    Handle<Skeleton> _skeleton;
};

}
