/*
 * Connects the rating prompt to the rest of the game. SettingControl gets the function that asks
 * for the prompt, two replies are routed to NewRateUsControl, and the popup "rate_us" is given its
 * builder. The prompt's buttons lead back to the same control.
 */
#include "src/Controllers/RateUs/RateUs.h"

#include "src/Common/Fonts.h"
#include "src/Common/SettingControl.h"
#include "src/Controllers/RateUs/NewRateUsControl.h"
#include "src/UI/CommonPopController.h"

namespace ravo {

namespace {

void rateAndCollect() {
    NewRateUsControl& rating = NewRateUsControl::getInstance();
    rating.rateUs();
    // The reward is requested right after the store link opens, and only while it is due; once the
    // reply has closed it, another tap just opens the store.
    if (rating.isRewardDue()) rating.collectRewardCoins();
}

Own<Dialog> ratingPrompt(const Value&) {
    const std::string coins = COIN_PARSER(NewRateUsControl::getInstance().getRewardCoin());
    return makeCreatorNode<CommonPopDialog>(CommonPopDialog::Frame::Middle,
                                            CommonPop{.title = {"RATE_US.title"},
                                                      .content = {"RATE_US.content", {coins}},
                                                      .btnLabel = {"RATE_US.contact"},
                                                      .btnFunc = [] { NewRateUsControl::getInstance().contactUs(); },
                                                      .btnLabel2 = {"RATE_US.rate"},
                                                      .btnFunc2 = rateAndCollect});
}

}

void loadRateUs() {
    SettingControl::getInstance().setRateUsDialog(
        [](std::string_view from) { NewRateUsControl::getInstance().showRateUsDialog(from); });
    systems().addRoutes({{"login", reply(&NewRateUsControl::setRewardStatus)},
                         {"collect_rate_coins", reply(&NewRateUsControl::onCollectRateCoins)}});
    systems().listenToSlots<NewRateUsControl>();
    // The key must equal the name that showRateUsDialog() queues.
    popups().mergePopupConfig({{"rate_us", {ratingPrompt, {}}}});
}

}
