#pragma once
// The loading screen, from the first frame to the lobby: how far the login has come, and at its end the choice of an
// account. What the buttons do is LoginControl's.

#include "engine/scene/Node.h"

#include <functional>
#include <string_view>

namespace ravo {

class LoginView : public Node {
public:
    LoginView();
    void place();  ///< the picture covers the window, and the rest of it is seen whole

    /// Called when the bar has arrived at its end, and again until the lobby opens: something may still be in the way.
    void registerCall(std::function<void()> call) { _call = std::move(call); }
    void updateLoadingPercent(double percent) { _percent = percent; }
    void updateDownloadingPercent(double share);      ///< of the packages
    void showBytes(int64_t received, int64_t total);  ///< of the packages; the bar moves with them
    void addTotalByte(int64_t bytes) { _totalBytes += bytes; }
    void playLabelAction();  ///< the next piece of advice
    void showBtnView();
    void showProgressView();
    void exit();  ///< its scene is about to go: nothing more comes of it

private:
    void update(double seconds);
    void arrived();
    void showText(std::string_view key, int piece = 0);
    void bind(std::string_view button, std::function<void()> tap);
    void enter();

    std::function<void()> _call;
    double _percent = 0, _arrived = 0, _shown = 0, _nextAdvice = 0, _nextCall = 0;
    int64_t _totalBytes = 0;
    int _advice = 0;
    bool _loadEnd = false, _asks = false, _exited = false;
};

/// A fresh login scene with its loading screen.
LoginView* enterLoginScene();

}
