#pragma once
// The way into a slot. The player comes in when the server has answered, the pictures are there, and the loading view
// has shown its progress; or, with the pictures there, after ten seconds.

#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "src/Hosts/Theme/SlotPart.h"
#include "src/Hosts/Theme/ThemePackage.h"

namespace ravo {

class GameScene;
class ThemeLoadingView;

class SlotEntry : public SlotPart {
public:
    SlotEntry(ThemeControl& slot, const Handle<GameScene>& scene) : SlotPart(slot), _scene(scene) {}

    void onLoading(Once<> next);  ///< `next` when the slot's own pictures are there
    void setLoadingFinish() { _locks.view = false; }
    void onEnter(const Value& reply);     ///< of "enter_theme"
    void giveUpLoading(const char* why);  ///< tells the player, who is back in the lobby

private:
    void readPackage(ThemePackage::Resources got, Once<> next);
    void showLoadingView();
    double hideLoadingView();  ///< the seconds until it has gone
    void begCheckEnterTheme(const Value& reply);
    void pollEntry(const Value& reply);
    bool hurryEntry();
    void onEnterTheme(Value reply);
    void showEntry();

    const Handle<GameScene>& _scene;
    Handle<ThemeLoadingView> _view;

    struct Locks {
        bool reply = true, pictures = true, view = true;
    } _locks;
    bool _isBegCheckEnterTheme = false, _isEnteredInboxFs = false;
    double _waited = 0;
    int _retries = 0;
};

}
