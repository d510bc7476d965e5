#pragma once
// What the player sees first in a slot, one greeting a visit, and who hears that he is there.

#include "src/Hosts/Theme/SlotPart.h"
#include "src/Hosts/Theme/Theme.h"
#include "src/Hosts/Theme/ThemeFooter.h"

#include <string>

namespace ravo {

class SlotGreeting : public SlotPart {
public:
    using SlotPart::SlotPart;

    void afterLoadingHide(bool isMasterTheme);
    void playEnterThemeDialogs();
    void finshHideEnterDialog();
    void setShowWelDialogState(bool showing) { _isShowWelDialog = showing; }
    bool checkIsShowEnterDialog() const { return _isShowWelDialog; }
    double hideLoadingViewTime() const { return 0.25; }
    double getCActivityShowDelay() const { return 0.5; }
    bool isNeedActivityDelay() const;
    bool isEnterThemeIgnoreWelcome() const;
    bool checkIsPreUnlockTheme() const;  ///< he bought the slot before it opened

    void pushSystemEnterTheme(double delay = 0);  ///< tells everybody that he has come in
    bool isFinishTryingEnter() const { return _isAnnounced; }
    void beginEntry() { _isAnnounced = false; }

private:
    void checkGmUserGuideShow(double delay);
    void checkSystemPopShow(double delay);
    std::string activityOfToday() const;
    double getEnterThemeDay() const;
    void setEnterThemeDay(double timestamp);

    bool _isShowWelDialog = false;
    bool _isAnnounced = false;
};

}
