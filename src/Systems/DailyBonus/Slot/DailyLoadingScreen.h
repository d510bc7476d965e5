#pragma once
// What the loading screens of the daily games share: a bar that ramps up, three dots, and a way out.

#include "src/Systems/DailyBonus/Slot/LandscapeDialog.h"

namespace ravo {

class ProgressBar;

class DailyLoadingScreen : public LandscapeDialog {
public:
    using LandscapeDialog::LandscapeDialog;

protected:
    static constexpr double kFull = 100;
    static constexpr float kTick = 0.2f;

    virtual bool hasDownloadedGame() const = 0;
    virtual void update() = 0;  ///< after each tick of the ramp

    void startRamp(std::string_view barImage);
    void setDownloadProgress(int percent);
    void giveUp();  ///< says so, puts music and orientation back, and closes

    double _shown = 0;  ///< percent
    Handle<ProgressBar> _bar;
    bool _isFinished = false;

private:
    void tick();
    void blinkDots();

    double _downloadPercent = 0;
    double _waited = 0;  // seconds since the download last moved
    int _dots = 0;
};

}
