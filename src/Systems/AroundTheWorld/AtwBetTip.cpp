/*
 * Shows a short bubble at a slot's bet when a bet change matters for earning bags. updateBet()
 * compares the new bet with the one before and with the season's lowest bet, tipFor() picks the
 * text, and refreshBetCoin() builds the bubble. The last bet is remembered between calls, so an
 * unchanged bet shows nothing.
 */
#include "src/Systems/AroundTheWorld/AtwBetTip.h"

#include "engine/scene/Action.h"
#include "src/Absent/BuildYourDreamController.h"
#include "src/Event/EventNames.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/SeasonLook.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

namespace ravo {

// With a lowest bet of 100, going from 50 to 100 gives Unlock, 100 to 200 gives None, and any
// change to 50 gives Lock. A first bet of 200 gives None, as nothing was locked before.
AtwBetTip::Tip AtwBetTip::tipFor(std::optional<double> lastBet, double bet, double lowestBet) {
    if (bet < lowestBet) return Tip::Lock;
    return lastBet && *lastBet < lowestBet ? Tip::Unlock : Tip::None;
}

void AtwBetTip::actionOnEnterTheme(int /*themeId*/) {
    EventCenter::getInstance().pushEvent(EVENTNAMES::ATW::UPDATE_RED);
}

void AtwBetTip::updateBet(double bet, double /*baseBet*/) {
    if (!seasonLook(atwModel().getCurrentSeason()).betTip || !atw().canPlay() || _lastBet == bet) return;
    const Tip tip = tipFor(std::exchange(_lastBet, bet), bet, atwModel().getAtwMinBetValue());
    // Before the early return, so that an outdated bubble goes even when no new one follows.
    libUI::removeNode(_bubble.get());
    if (tip == Tip::None || ActivityCenterControl::getInstance().getThemeFooterFlag()) return;
    BuildYourDreamController::getInstance().setAtwThemeBetTipsFlag();
    refreshBetCoin(tip == Tip::Unlock);
}

void AtwBetTip::refreshBetCoin(bool earnsBags) {
    constexpr float kSecondsShown = 3;
    Node* tips = themeCtl() ? themeCtl()->bars().betTips() : nullptr;
    if (!tips) return;
    _bubble = libUI::createCreatorNode(*tips, atwRes().getUIPath("theme_bet_tip"));
    if (!_bubble) return;
    ctorUIComponent<LanguageLabel>(_bubble->item("root.label_tip"))
        .setStringConfig({earnsBags ? "ATW.bet_tip_unlock" : "ATW.bet_tip_lock"});
    libUI::nodePopupAction(_bubble.get());
    _bubble->run(action::sequence(action::wait(kSecondsShown), action::removeSelf()));
}

}
