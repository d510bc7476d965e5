#pragma once
#include "src/Hosts/Theme/Theme.h"
#include "src/Hosts/Theme/ThemeLoadingView.h"

namespace ravo {

/// The slot's own picture, once its package is there, and how far the loading has come.
class LoadingView : public ThemeLoadingView {
public:
    explicit LoadingView(Theme& theme);
    void startProcessUpAction() override { _runs = true; }
    double getEndTime() const override;
    void hideOnTime(double delay) override;
    void setBackLobbyBtnState(bool enabled, bool hidden) override;

private:
    void place();
    void update(double seconds);
    void showPicture();
    void showAdvice();
    Handle<Theme> _theme;
    double _shown = 0;  ///< percent
    bool _runs = false, _hasPicture = false, _finished = false;
};

}
