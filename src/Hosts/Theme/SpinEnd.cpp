// The last steps of a result, and what is due when the spin is over.

#include "src/Absent/UserGuideControl.h"
#include "src/Common/Fonts.h"
#include "src/Common/ServerClock.h"
#include "src/Common/SettingControl.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Hosts/OutOfCoins/DialogControl.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/UI/CommonPopController.h"

namespace ravo {

// Carries out the closing steps of a spin result and the work that is due once it is over. A step
// takes its key off the result and hands on through next, either itself or by giving next to the
// footer or the slot. spin_end then lowers the flags that hold back another spin, looks at the
// balance, and runs the stored end callback last.
void ThemeControl::booster_tips(Value& result, Once<> next) {
    const int64_t place = take(result, "booster_tips").asInt();
    if (place == 2) return _footer->showBoosterTips(std::move(next));
    if (place == 1)
        HeaderFooterControl::getInstance().pushHeaderTipData("booster",
                                                             Value::map({{"is_play", true}, {"is_show", true}}));
    next();
}

/// Lets out the popups that waited for the end of the spin; nobody waits for them.
void ThemeControl::system_popup(Value& result, Once<> next) {
    result.erase("system_popup");
    if (canDisturbTheme()) {
        popups().setThemeSpin(false);
        UserGuideControl::getInstance().checkShowStampUnlock();
        popups().showPopupDialog();
    }
    next();
}

void ThemeControl::compensateReward(Value& result, Once<> next) {
    result.erase("bet_compensate");
    _theme->playBetCompensateDialog(result, std::move(next));
}

void ThemeControl::finish_actions(Value& result, Once<> next) {
    result.erase("finish_actions");
    _theme->showFinishActions();
    next();
}

void ThemeControl::spin_end() {
    User& user = User::getInstance();
    spin_processing = user.is_Spining = false;
    if (noFeatureLeft()) changeSpinOrFeatureState(false);
    // Free games and the getVideRudiStatus mode take no coins for a spin, so the balance matters
    // only outside both. With a total bet of 1000, a balance of 999 opens the dialog and 1000 does
    // not.
    if (!_freeGames.isInFG() && !getVideRudiStatus() && user.coins < _bets.getCurTotalBet()) {
        enableAuto(false);
        _footer->enableOtherBtns(true);
        showOutOfCoins();
    }
    // The field is emptied before the call, so the callback serves one spin only and may itself
    // store a new one.
    std::exchange(_spinEndCallback, {})();
}

void ThemeControl::showOutOfCoins() {
    DialogControl::getInstance().outofcoins(
        _theme->isPortrait, {.isMinBet = _bets.checkIsMinBet(), .minBet = _bets.getMinBet(), .isHigh = getHighRoom()});
}

// No type gives an empty origin, -1 gives spin, 0 free_spin, 1 and 2 bonus, 3 and above feature.
static std::string_view rateUsOrigin(std::optional<int> type) {
    if (!type) return "";
    if (*type < 0) return "spin";
    if (*type == 0) return "free_spin";
    return *type <= 2 ? "bonus" : "feature";
}

void ThemeControl::playRateUs(const Value& rate_us) {
    const bool wanted = needShowRateUs || rate_us.asInt() == 1;
    // A refusal leaves needShowRateUs set, so a later call can still show the dialog, until a spin
    // outside the free games clears it.
    if (!wanted || !canDisturbTheme() || !SettingControl::getInstance().isRateusSupported()) return;
    needShowRateUs = false;
    SettingControl::getInstance().showRateUsDialog(rateUsOrigin(popRateUsType));
}

}
