/*
 * Runs the rewarded video for tokens, checks the token deal and notes for the purchase record
 * which page led there. tryShowTokenAds keeps the caller's callback until onAdsCompleted brings
 * the reply; it then runs after the prize has been collected, or at once without a prize.
 */
#include "src/Systems/ActivityB/ChallengeAds.h"

#include "src/Common/PageIds.h"
#include "src/Controllers/Record/RecordControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Ads/Interstitials.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActivityB/ActivityBController.h"

namespace ravo {

bool ChallengeAds::allowShowAd() const {
    ADSControl& ads = ADSControl::getInstance();
    if (!ads.allowShowAd(ADSource::BToken)) return false;
    ads.recordADBtnShow(Value::map({{"pid", "activity_b_ad_show"}}));
    return true;
}

void ChallengeAds::tryShowTokenAds(Once<bool> callback) {
    ADSControl& ads = ADSControl::getInstance();
    if (!ads.canShowAds(ADType::REWARDVIDEO)) return callback(false);
    // Stored before the video starts, so that its completion finds it. A callback left from an
    // earlier video is dropped.
    std::exchange(_afterVideo, std::move(callback)).drop();
    ads.showAds(ADType::REWARDVIDEO, ADSource::BToken);
    ads.recordADBtnClick(Value::map({{"pid", PID::activity_b_ad_click}}));
}

void ChallengeAds::onAdsCompleted(const Value& reply) {
    const Value& prize = reply["b_token_ad_prize"];
    if (!prize) return tryAdCallback();
    collectCommonReward(prize, {}, {&challengeHub(), [this] { tryAdCallback(); }});
}

// The member is emptied before the call, so the callback may itself start another video and store
// a new one.
void ChallengeAds::tryAdCallback() { std::exchange(_afterVideo, {})(true); }

void ChallengeAds::showInternalAfterClose(std::string_view adSourceName, std::string_view adSettingName) const {
    interstitials().showInternalInLobby(adSettingName, adSourceName);
}

bool ChallengeAds::canShowTokenDealPopup() const {
    const Value& deal = StoreControl::getInstance().getBTokenDealData();
    // Without either number there is no limit. With a maximum of 3, a current 2 passes and 3 does
    // not.
    return !deal.has("current") || !deal.has("maximum") || deal["current"].asInt() < deal["maximum"].asInt();
}

void ChallengeAds::setBoosterSplunk(const Value& data) {
    // An explicit "from" beats both flags, and no_token beats b_main.
    const char* page = data.has("no_token") ? "out_of_token" : data.has("b_main") ? "b_main" : "normal_ad";
    RecordControl::getInstance().setRecordFpageData(Value::map({{"from", data["from"].asText(page)}}));
}

void ChallengeAds::clearBoosterSplunk() { RecordControl::getInstance().setRecordFpageData({}); }

}
