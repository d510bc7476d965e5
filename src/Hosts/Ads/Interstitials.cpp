/*
 * Picks the moments for full-screen ads that pay nothing: after a declined offer, after a big win,
 * in the lobby and on return to the app. Each of these methods makes its own checks and then calls
 * showInternalAds, which notes the time, plays the ad and reports it to the server. The times of
 * the last shows live in this object and start again with reset, while the daily marks are kept in
 * the device's settings.
 */
#include "src/Hosts/Ads/Interstitials.h"

#include "src/Common/GameScene.h"
#include "src/Common/Native.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Ads/AdService.h"
#include "src/Hosts/Ads/DailyAdCount.h"
#include "src/Network/Socket.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

constexpr std::string_view kLobbyRewardDay = "ads_tolobby_reward";

// Clears a count of an earlier day before handing it out, so that a caller reads today's. Clearing
// stores today's date too, so it happens once a day.
DailyAdCount bigWinInterstitialsToday() {
    const DailyAdCount count{"bigwin_internal_ads_play_count", "bigwin_internal_ads_ts"};
    count.clearEarlierDay();
    return count;
}

bool mayInterrupt() { return adControl().canShowAds(ADType::INTERSTITIAL); }

}

// A name the settings don't mention counts as allowed. Only an explicit 0 turns it off.
bool Interstitials::canShowInternalBySetting(std::string_view name) {
    return adService().settings()["InternalSetting"][name].asInt(1) != 0;
}

// Off Android this is true at any time. On Android it turns false after the end date, which stops
// the ads after popups and big wins but not those in the lobby.
bool Interstitials::canShowInternalByGoogle() {
    constexpr double kAndroidEnd = 1664467200;  // 2022-09-29 16:00 UTC
    return !isAndroid() || app().clock().now() <= kAndroidEnd;
}

void Interstitials::showAfterPopup() {
    if (mayInterrupt() && canShowInternalByGoogle()) showInternalAds(ADSource::Internal_POPUP);
}

void Interstitials::showAdsAfterBigWin() {
    constexpr int bigWinInternalPlayLimit = 3;
    constexpr double kSpacing = 300;
    if (!adControl().isADUser()) return;
    // The setting and the count choose the branch, the spacing doesn't: a second big win 200
    // seconds after an interstitial brings neither ad nor video. Once three have been counted
    // today, the video branch takes over.
    if (canShowInternalBySetting("BIGWIN") && bigWinInterstitialsToday().get() < bigWinInternalPlayLimit) {
        if (app().clock().now() - _bigWinInternalLastPlay > kSpacing && mayInterrupt() && canShowInternalByGoogle())
            showInternalAds(ADSource::Internal_BIGWIN);
    } else if (adControl().canShowAds(ADType::REWARDVIDEO) && adControl().getBigwinCoins() > 0) {
        adControl().recordADBtnShow(Value::map({{"pid", PID::ad_bigwin_show}}));
        popups().addDialogToPopupTail("ad_login_pop",
                                      Value::map({{"delay", 0}, {"adSource", toValue(ADSource::BigWin)}}));
    }
}

void Interstitials::showInternalInLobby(std::string_view adSettingName, std::string_view adSourceName) {
    if (!inTheme() && canShowInternalBySetting(adSettingName) && mayInterrupt())
        showInternalAds(adSourceRow(adSourceName).source);
}

void Interstitials::onEnterBackground() { _lastBackGroundTs = app().clock().now(); }

void Interstitials::onEnterForeground() {
    // Exactly 30 seconds away is still too short. On iOS nothing is shown on return.
    constexpr double kLeastAway = 30;
    if (isIOS() || app().clock().now() - _lastBackGroundTs <= kLeastAway) return;
    if (mayInterrupt() && canShowInternalBySetting("FOREGROUND")) showInternalAds(ADSource::Internal_FOREGROUND);
}

// With the setting off the video may be offered at each return. With it on, the first return of
// the day gets the video and later ones the interstitial.
bool Interstitials::showRewardToLobby() const {
    return !canShowInternalBySetting("TOLOBBY") || libMM::getIntegerForKey(kLobbyRewardDay) != DailyAdCount::today();
}

void Interstitials::setRewardKey() { libMM::setIntegerForKey(kLobbyRewardDay, DailyAdCount::today()); }

// Time and count are noted when the show starts, not when it closes.
void Interstitials::showInternalAds(ADSource source) {
    _last_Internal_time = app().clock().now();
    if (source == ADSource::Internal_BIGWIN) {
        _bigWinInternalLastPlay = _last_Internal_time;
        bigWinInterstitialsToday().add();
    }
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", PID::ad_try_Internal}, {"source_id", toValue(source)}}));
    adService().show(Ads::Kind::Interstitial, getPlacementIdByADSource(source), [](Outcome outcome, const Ads::Shown&) {
        // An ad that was closed early is reported as well. Only a failed one is not.
        if (outcome != Outcome::Failed) potp().send(COLLECT_FREE_AD_REWARD);
    });
}

void Interstitials::onReportReply(const Value& reply) {
    if (reply.has("error"))
        send_codeInfo(Splunk_Type::ACTION,
                      Value::map({{"current", "internal_ad_collect_error"}, {"sendkey", reply["error"]}}));
    adControl().updateAdData(reply, "collect_free");
}

}
