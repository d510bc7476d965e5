#pragma once
// Tells the player that the connection is lost, and goes away by itself once it is back.

#include "src/Network/RVSocket.h"
#include "src/UI/TipDialog.h"

namespace ravo {

class ConnectLostDialog : public TipDialog {
public:
    ConnectLostDialog() : TipDialog("commontips/connectlost/ui/connectlost") {}
    void loadControls() override;
    void resetDialog();  ///< it can be tried again
    void onBackKey() override {}

private:
    void retry();
};

class ConnectLost : public Single<ConnectLost>, public Tracked {
public:
    void show();  ///< as soon as a scene runs, unless the connection is back by then
    bool isShown() const { return _dialog.alive(); }
    void onStateChange(MessageType kind);
    void clearDialog() { _dialog = nullptr; }  ///< forgets it: its scene goes

private:
    Handle<ConnectLostDialog> _dialog;
};

}
