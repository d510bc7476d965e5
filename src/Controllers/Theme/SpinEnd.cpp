// The last steps of a result, and what is due when the spin is over.

#include "src/Common/Fonts.h"
#include "src/Common/ServerClock.h"
#include "src/Controllers/CommonPopController.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Theme/ThemeControl.h"
#include "src/Model/Neighbours.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"

namespace ravo {

// At place 2 the footer receives next, so the following step waits until the footer calls it. At
// place 1 the tip is only queued for the header, and the result goes on at once, as it does for
// other values.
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
    // When the slot may not be disturbed, the popups stay held back, but next still runs so that
    // the result is not stuck.
    if (canDisturbTheme()) {
        popups().setThemeSpin(false);
        neighbours().ask("UserGuideControl.checkShowStampUnlock");
        popups().showPopupDialog();
    }
    next();
}

void ThemeControl::finish_actions(Value& result, Once<> next) {
    result.erase("finish_actions");
    // The actions get no callback, so the next step doesn't wait for them.
    _theme->showFinishActions();
    next();
}

void ThemeControl::spin_end() {
    User& user = User::getInstance();
    // toSpin returns early while spin_processing is set, so it has to be cleared before the
    // callback below can start another spin.
    spin_processing = user.is_Spining = false;
    if (noFeatureLeft()) changeSpinOrFeatureState(false);
    // With 900 coins and a bet of 1000 auto spin stops and the offer comes; exactly 1000 is still
    // enough.
    if (!isInFG() && !getVideRudiStatus() && user.coins < getCurTotalBet()) {
        enableAuto(false);
        _footer->enableOtherBtns(true);
        showOutOfCoins();
    }
    // The field is emptied before the call, so a callback that is set during it is not lost.
    std::exchange(_spinEndCallback, {})();
}

void ThemeControl::showOutOfCoins() {
    const std::optional<double> minBet = getMinBet();
    constexpr std::string_view kOffers = "DialogControl.outofcoins";
    if (neighbours().isOffered(kOffers)) {
        neighbours().ask(kOffers, {_theme->isPortrait, getCurTotalBet(), false,
                                   Value::map({{"isMinBet", checkIsMinBet()},
                                               {"minBet", minBet ? Value(*minBet) : Value()},
                                               {"isHigh", getHighRoom()}})});
        return;
    }
    // With a minimum bet of 100, 250 coins allow playing on and 50 don't. Without a minimum bet
    // the plain text is shown.
    const bool canPlayOn = minBet && User::getInstance().coins >= *minBet;
    // The popup may outlive the slot, hence the Handle. Whether he can play on is settled when the
    // popup opens, not when the button is pressed.
    const auto playOn = [slot = Handle<ThemeControl>(this), canPlayOn, minBet] {
        if (slot && canPlayOn) slot->setCurBet(*minBet);
    };
    CommonPopController::getInstance().showCommonSmallPop1(
        {.title = {"COMMON_POP.title_out_of_coins"},
         .content = canPlayOn ? LanguageText{"COMMON_POP.content_out_of_coins_bet", {COIN_PARSER(*minBet)}}
                              : LanguageText{"COMMON_POP.content_out_of_coins"},
         .btnFunc = playOn});
}

// Negative types give spin, 0 gives free_spin, 1 and 2 give bonus, and 3 or more give feature.
static std::string_view rateUsOrigin(std::optional<int> type) {
    if (!type) return "";
    if (*type < 0) return "spin";
    if (*type == 0) return "free_spin";
    return *type <= 2 ? "bonus" : "feature";
}

void ThemeControl::playRateUs(const Value& rate_us) {
    const bool wanted = needShowRateUs || rate_us.asInt() == 1;
    if (!wanted || !canDisturbTheme() || !neighbours().ask("SettingControl.isRateusSupported")) return;
    // Cleared only once the dialog really comes: a wish noted in needShowRateUs survives a call at
    // a bad moment, while a rate_us of 1 counts for this call alone.
    needShowRateUs = false;
    neighbours().ask("SettingControl.showRateUsDialog", {Value::map({{"from", rateUsOrigin(popRateUsType)}})});
}

}
