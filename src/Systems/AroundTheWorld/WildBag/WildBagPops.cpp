/*
 * Runs two popups around the allocation dialog. The prize popup locks its buttons for a moment,
 * then leads to the allocation if the bag can still be used; the other closes the allocation
 * dialog at once, or just itself.
 */
#include "src/Systems/AroundTheWorld/WildBag/WildBagPops.h"

#include "engine/base/Steps.h"
#include "src/Common/ServerClock.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/PrizeChain.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/CountDown.h"
#include "src/UI/libUI.h"

namespace ravo {

// Server time is in milliseconds here, so it is brought to whole seconds; the window ends 86400
// seconds, one day, after the popup is made.
ATW_Wild_Bag_Prize_Pop::ATW_Wild_Bag_Prize_Pop(const Value&)
    : AtwDialog("wild_bag_prize_pop", {.closesOnSeasonChange = false, .sound = "open_bag"}),
      _windowEnd(std::floor(getServerTime() / 1000) + 86400) {
    showDelay = 0.5;
}

double ATW_Wild_Bag_Prize_Pop::secondsLeft() const { return _windowEnd - std::floor(getServerTime() / 1000); }

void ATW_Wild_Bag_Prize_Pop::loadControls() {
    libUI::configLanguageCountDownLabel(&at("root.label_time"), "COMMON.expires_in", [this] { return secondsLeft(); });
    onTap("root.go_btn", [this] { onTouchGo(); });
    libUI::popupSuccessively(
        {&at("root.title_node"), &at("root.prize_node"), &at("root.go_btn"), &at("root.btn_close")}, 0.4f);
}

void ATW_Wild_Bag_Prize_Pop::onShown() {
    // Until this has run, go and close do nothing, so an early tap can't dismiss the popup.
    steps(this).wait(1.5).then([this] {
        atwRes().playMusic("receive_bag");
        _canClick = true;
    });
}

void ATW_Wild_Bag_Prize_Pop::onClose() {
    if (_canClick) hide();
}

bool ATW_Wild_Bag_Prize_Pop::canUseBag() const {
    const SeasonModel& model = atwModel();
    return secondsLeft() > 0 && model.getWildBagLeftTime() > 0 &&
           WildBagAllocation::getWildBagMinLevel() <= atw().wild().getWildBagMaxLevel() &&
           !atwPrizes().checkPrizeCollectable(true) && model.isGuideEnd() && !model.isSeasonCollected();
}

void ATW_Wild_Bag_Prize_Pop::onTouchGo() {
    if (!_canClick) return;
    // Checked at the tap, since the window may have run out while the popup stood open. The
    // callback is taken before hide() so that it goes on with the allocation dialog; if the bag
    // can't be used, the popup just hides.
    if (canUseBag()) atwOpeners().showWildBagDialog({}, takeCallback(), true);
    hide();
}

void ATW_Wild_Bag_Close_Pop::loadControls() {
    libUI::configCountDownLabelInTime(&at("root.label_time"), [] { return atwModel().getWildBagLeftTime(); });
    onTap("root.btn_later", [this] { hide(); });
    onTap("root.btn_now", [this] { onTouchNow(); });
}

void ATW_Wild_Bag_Close_Pop::onTouchNow() {
    atw().updateEvent("hide_wild_bag_dialog_instant");
    if (atwModel().getCurrentSeason() <= 7)
        atwOpeners().showAtwDialog({}, {}, {.overlap_level = true, .pop_main = true});
    hide();
}

}
