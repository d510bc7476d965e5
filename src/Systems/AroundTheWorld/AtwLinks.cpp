/*
 * Carries data between the feature and its neighbours: server replies feed the linked activities
 * and the store, a finished video turns into bags, and the inbox gains a letter row. Two things
 * wait here between calls. A reply raises the flag for a due wild-bag game and showing the game
 * lowers it, while tryShowAtwAds parks one callback that tryCallback later runs.
 */
#include "src/Systems/AroundTheWorld/AtwLinks.h"

#include "engine/scene/Label.h"
#include "src/Common/Fonts.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwActivities.h"
#include "src/Systems/AroundTheWorld/AtwLocalKeys.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/AtwRewards.h"

namespace ravo {

// ---- Linked activities ----

void AtwLinks::refreshCActivityData(const Value& reply) {
    atwActivities().onAtwResult(reply);
    if (const Value& extras = reply["promotion_atw"]) StoreControl::getInstance().setCommonBoosterExtraData(extras);
    EventCenter::getInstance().pushEvent(EVENTNAMES::ATW::FEFRESH_C_ACTIVITY);
    // A game already pending stays pending, even if a later reply would say it is not due. With no
    // dialog counted by the hand-over, the flag is not raised at all.
    if (!_wildBagGamePending && atwOpeners().handOver().getDialogCount() > 0)
        _wildBagGamePending = atwActivities().isWildBagGameDue();
}

void AtwLinks::showPendingWildBagGame() {
    constexpr int kWildBagGameId = 23009;
    // The flag drops before the dialog opens, so a second call does nothing until another reply
    // raises it.
    if (!std::exchange(_wildBagGamePending, false)) return;
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", PID::atw}, {"next", kWildBagGameId}, {"force", true}}));
    activityPopups().showActivityDialog("atw_wild_bag_game", 0, {}, true, Value::map({{"from", "atw"}}));
}

double AtwLinks::getAtwFinalSetRatio() const {
    return activityCenter().canPlay("atw_final_set") ? atwActivities().getAtwFinalSetRatio() : 0;
}

double AtwLinks::shownGoodsPrize(AtwGoodsId goods) const {
    const double kept = atwModel().getCommodityData(goods.level, goods.index)["raise"].asNumber();
    const double coins = atwModel().getCommodityRewardData(goods.level, goods.index);
    // The larger percent counts, not the sum: 2000 coins with 10 kept and a ratio of 25 show 2000
    // * 125 / 100 = 2500.
    return coins * (100 + std::max(kept, getAtwFinalSetRatio())) / 100;  // in this order no coin is lost
}

void AtwLinks::sendAtwFinalSetLabel(Node* label, Node* line) {
    // If either node is missing, the pair from an earlier call stays in use.
    if (!label || !line) return;
    _finalSetLabel = label;
    _finalSetLine = line;
}

void AtwLinks::setAtwFinalSetLabel(double coins) {
    auto* label = dynamic_cast<Label*>(_finalSetLabel.get());
    if (!label) return;
    label->setText(COIN_PARSER(coins));
    // Measured after the text is set, so the line spans the new number.
    if (_finalSetLine) _finalSetLine->setSize({label->size().width, 4});
}

// ---- The video ----

void AtwLinks::tryShowAtwAds(std::function<void()> callback) {
    ADSControl& ads = ADSControl::getInstance();
    if (ads.canShowAds(ADType::REWARDVIDEO)) {
        // Stored before the video starts, so it is in place when the result arrives. A second
        // video would replace a callback still waiting.
        _adCallback = std::move(callback);
        ads.showAds(ADType::REWARDVIDEO, ADSource::AtwBags);
    } else if (callback) {
        callback();
    }
}

void AtwLinks::onAdsCompleted(const Value& reply) {
    // Without a prize the callback runs now; with one it is handed on to run when the prize is
    // collected.
    if (!reply.has("atw_ad_prize")) return tryCallback();
    collectAtwReward(reply["atw_ad_prize"], [this] { tryCallback(); });
}

void AtwLinks::tryCallback() {
    atw().updateEvent("after_ad");
    // Emptied before the call, so the callback may start another video without its new callback
    // being wiped, and a repeated call runs nothing.
    if (const auto callback = std::exchange(_adCallback, nullptr)) callback();
}

// ---- The inbox ----

void AtwLinks::updateGiftList(int display_type, Value& gift_list) const {
    if (display_type != 1 || !atwKeys::isShowLetterTwiceInInBox()) return;
    gift_list.push(Value::map({{"gift_type", 202},
                               {"name", "Around The World"},
                               {"gift_info", Value::map({{"over_time", atwModel().getAtwSeasonEndTs()}})},
                               {"atw_letter", 1},
                               {"type", 1},
                               {"pic_id", 10}}));
}

}
