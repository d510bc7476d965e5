/*
 * Decides whether this player may see ads now, and leaves showing them to the objects for videos,
 * interstitials and offers. Replies come in through onLogin(), onKeepAlive() and
 * onUpdateUserType(), which fill _player and _limits. The checks read these and build on each
 * other: isADUser() asks for permission and type, isLegalUser() adds the level, and canShowAds()
 * adds loaded ads and the limits. Without isLegalAdUser they all refuse, so the ad data must be in
 * before anything is asked.
 */
#include "src/Hosts/Ads/ADSControl.h"

#include "src/Absent/UserGuideControl.h"
#include "src/Common/GameScene.h"
#include "src/Common/Native.h"
#include "src/Common/Reports.h"
#include "src/Common/ServerClock.h"
#include "src/Common/SettingControl.h"
#include "src/Common/libMM.h"
#include "src/Common/tool.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivitySchedule.h"
#include "src/Hosts/Ads/AdAttribution.h"
#include "src/Hosts/Ads/AdService.h"
#include "src/Hosts/Ads/Interstitials.h"
#include "src/Hosts/Ads/RewardedVideos.h"
#include "src/Hosts/Ads/ThemeOffers.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"

#include <algorithm>

namespace ravo {

void ADSControl::reset() {
    _player = {};
    rewardedVideos().reset();
    themeOffers().reset();
    interstitials().reset();
    AdAttribution::getInstance().reset();
}

// ---- Whether an ad may be shown ----

bool ADSControl::isADUser(ADType type) const {
    if (!_player.isLegalAdUser) return false;
    // ONLY_RE admits rewarded videos alone; a type that is neither of the two admits nothing.
    return _player.usertype_v2 == ADUserType_v2::BOTH_AD ||
           (_player.usertype_v2 == ADUserType_v2::ONLY_RE && type == ADType::REWARDVIDEO);
}

bool ADSControl::isLegalUser(ADType type) const {
    // A BOTH_AD player at level 5 gets videos but no interstitials. Those also need a player
    // without a purchase who has finished the new user's tasks, which videos don't ask for.
    constexpr int kVideoLevel = 4, kInterstitialLevel = 6;
    if (!isADUser(type)) return false;
    const User& user = User::getInstance();
    if (type == ADType::REWARDVIDEO) return user.level >= kVideoLevel;
    return user.level >= kInterstitialLevel && user.last_purchase == 0 &&
           !UserGuideControl::getInstance().isNewUserTask();
}

bool ADSControl::canShowAds(ADType type, ADSource source) const {
    if (!isLegalUser(type)) return false;
    // Videos from the marquee are exempt from the count limit. The spacing of isTimeAvailable() is
    // asked for interstitials alone.
    if (type == ADType::REWARDVIDEO)
        return adService().isVideoAdsLoaded() && (source == ADSource::adMarquee || isNotReachedAdvTimesLimit());
    return isTimeAvailable(type) && adService().isInternalAdsLoaded() && isNotReachedAdvTimesLimit();
}

bool ADSControl::canShowAdsBySource(ADSource source) const {
    constexpr int kLeastCounter = 3;
    const std::string_view field = adSourceRow(source).limitField;
    // A source without a limit field, or whose field the server didn't send, is not limited.
    if (field.empty() || !_limits.has(field)) return true;
    const double limit = _limits[field].asNumber();
    // The field means two things. For Reward_3h it is a counter that must have reached 3; for the
    // others it is the time in seconds from which the ad is allowed, so 5000 opens once the
    // server's clock reads 5000000 ms.
    return source == ADSource::Reward_3h ? limit >= kLeastCounter : limit <= getServerTime() / 1000;
}

bool ADSControl::allowShowAd(ADSource source) const {
    return canShowAdsBySource(source) && canShowAds(ADType::REWARDVIDEO);
}

// For players outside the LL class each call draws anew, so two calls may differ. Ask once per
// decision and keep the answer.
bool ADSControl::canShowAdsByUserType() const { return isLLUserType() || app().random().real() >= 0.5; }

bool ADSControl::isTimeAvailable(ADType type) const {
    constexpr double kVideoSpacing = 120, kInterstitialSpacing = 180;
    const double now = app().clock().now();
    const double lastVideo = rewardedVideos().last_ads_time();
    if (type == ADType::REWARDVIDEO) return now - lastVideo > kVideoSpacing;
    // An interstitial keeps its distance from whichever ad came last: after an interstitial at 900
    // and a video at 1000, the next is possible just after 1180. A video looks only at the last
    // video.
    return now - std::max(lastVideo, interstitials().last_Internal_time()) > kInterstitialSpacing;
}

// The answers are fixed values, not a measured wait: none if the player may not see the ad, 100
// for interstitials, and for videos 0 when one can show now, else 10.
std::optional<double> ADSControl::getAvailableLeftTime(ADType type) const {
    if (!isLegalUser(type)) return {};
    if (type == ADType::INTERSTITIAL) return 100;
    return canShowAds(type) ? 0 : 10;
}

// ---- Showing ----

void ADSControl::showAds(ADType type, ADSource source, std::optional<int> adSourceType) {
    rewardedVideos().show(type, source, adSourceType);
}

void ADSControl::tryShowAdRewards() { rewardedVideos().claimSoon(); }

void ADSControl::recordADBtnShow(Value record) const {
    // An empty record means there is nothing to report.
    if (!record) return;
    record.set("pop_user_type", tool::getUIDAbTest(User::getInstance().user_id, 3, 359));
    record.set("in_theme", inTheme() ? 1 : 0);
    send_codeInfo(Splunk_Type::RECORD, std::move(record));
}

// Returns 0 the first time and 1 afterwards, the reverse of what the name suggests. Asking also
// records, and the mark is kept in the local settings, so a call just to look uses up the first
// show.
int ADSControl::isFirstShow() {
    if (libMM::getIntegerForKey("ad_have_shown") != 0) return 1;
    libMM::setIntegerForKey("ad_have_shown", 1);
    return 0;
}

// ---- The server's data ----

void ADSControl::updateAdData(const Value& data, std::string_view from) {
    if (data.has("usertype")) _player.usertype = data["usertype"].asInt();
    setAdUserType(data);
    // The permission comes before the events: their observers ask for it.
    _player.isLegalAdUser = !isFacebook() && !isWindows() && data.has("adData");
    if (_player.isLegalAdUser) {
        _player.adKey = data["adData"]["key"].asText();
        _player.adCoins = amount(data["adData"]["coin"]);
        // Only whether a key came is reported, not the key.
        send_codeInfo(Splunk_Type::ACTION,
                      Value::map({{"current", "updateAd"}, {"from", from}, {"signable", !_player.adKey.empty()}}));
    }
    setAdvCount(data);
    if (!data.has("ad_limit_info")) return;
    // The table is replaced as a whole, so a limit missing from the new one no longer holds. It is
    // stored before the events below, whose observers may ask for it.
    _limits = data["ad_limit_info"];
    if (getLotteryMachineData()) EventCenter::getInstance().pushEvent(EVENTNAMES::AD_SET::UPDATE_RED);
    if (getPushMapData()) EventCenter::getInstance().pushEvent(EVENTNAMES::AD_REWARD::UPDATE_RED);
}

void ADSControl::setAdUserType(const Value& data) {
    if (data.has("user_ad_type")) _player.usertype_v2 = static_cast<ADUserType_v2>(data["user_ad_type"].asInt());
    if (data.has("orghlo")) _player.orghlo = data["orghlo"].asInt();
}

void ADSControl::setAdvCount(const Value& data) {
    if (!data.has("adv_count")) return;
    _player.adv_count = data["adv_count"].asInt();
    // The event goes out with each reply that carries a count while the limit is reached, not just
    // once, so observers must bear repeats.
    if (!isNotReachedAdvTimesLimit()) EventCenter::getInstance().pushEvent(EVENTNAMES::ADVERTISE::UP_TO_COUNT_LIMIT);
}

void ADSControl::onLogin(const Value& reply) {
    // This comes first because it sets isLegalAdUser, which decides below whether packages and ads
    // are loaded.
    updateAdData(reply);
    if (reply.has("first_login")) adService().clearAdShowCount();
    if (const Value& group = reply["new_abtest"]["abtest_advertisement"]) _player.abTestTag = group.asInt();
    // The coins are taken before the permission check, so they are stored for players without ads
    // too.
    themeOffers().setOOCcoins(reply);
    if (!_player.isLegalAdUser) return;
    for (const char* package : {"ad_collect", "advert_pop2", "theme_ooc_pop"})
        downloads().forceEntranceDownload({DOWNLOAD_TYPE::SYSTEM, package});
    themeOffers().clearOfferTags();
    adService().startLoadAds();
    tryShowAdRewards();
}

void ADSControl::onKeepAlive(const Value& reply) {
    // updateAdData() withdraws the permission when "adData" is missing. An ordinary keepalive
    // lacks it, so only the type and the count are taken then; the full update here would switch
    // ads off.
    if (reply.has("adData")) {
        updateAdData(reply, "keepalive");  // the first one of a new day
    } else {
        setAdUserType(reply);
        setAdvCount(reply);
    }
    themeOffers().setOOCcoins(reply);
}

void ADSControl::onUpdateUserType(const Value& reply) {
    // Cleared first, so that a reply without "usertype" leaves the class at OO instead of the old
    // one. Unlike a keepalive, a reply without "adData" does end the permission here.
    _player.usertype = 0;
    updateAdData(reply, "updateuser");
    if (_player.isLegalAdUser) {
        const Package thanks{DOWNLOAD_TYPE::SYSTEM, "ad_collect"};
        if (downloads().needDownload(thanks)) downloads().downloadRes({.package = thanks});
        // The player may have gained the permission just now, after a login that loaded nothing.
        adService().startLoadAds();
    }
    // The bonus code and the footer's configuration don't depend on the ad permission.
    if (reply.has("affi_code")) SettingControl::getInstance().setBonusCode(reply["affi_code"].asText());
    if (reply.has("daily_config")) ActivitySchedule::updateFooterForLL(reply["daily_config"]);
}

Value ADSControl::getReelMultiple(std::string_view tag) const {
    // The factor travels in the same table as the limits. Other tags, and a first quest before any
    // table has come, get 1.
    return tag == "first_quest" && _limits ? _limits["ad_wheel_multi_fq"] : Value(1);
}

void ADSControl::setADGameMasterInfo(const Value& reply) {
    // Each number is taken on its own, so a reply with only one of them keeps the other as it was.
    if (const Value& limit = reply["theme_ad_game_master_limit_count"]) _gameMasterLimit = limit.asInt();
    if (const Value& count = reply["theme_ad_game_master_current_count"]) _gameMasterCount = count.asInt();
}

bool ADSControl::checkHasADGameMasterLeft() const {
    // Until both numbers have come the answer is no. With a limit of 3, a count of 2 leaves one
    // and a count of 3 leaves none.
    return _gameMasterLimit && _gameMasterCount && *_gameMasterCount < *_gameMasterLimit;
}

double ADSControl::getBigwinCoins() const { return themeOffers().coinsOf(ADSource::BigWin); }
double ADSControl::getOOCcoins() const { return themeOffers().coinsOf(ADSource::OutOfCoin); }
double ADSControl::getRestoreCoins() const { return themeOffers().coinsOf(ADSource::ThemeRestore); }

// ---- The player's class, and the device ----

void ADSControl::updateUserType() { AdAttribution::getInstance().start(); }

ADUserType ADSControl::getUserType() const {
    // Any number but 1 and 2 falls to OO, including the 0 that onUpdateUserType() sets.
    return _player.usertype == 1 ? ADUserType::HH : _player.usertype == 2 ? ADUserType::LL : ADUserType::OO;
}

// This compares `orghlo`, which is stored apart from the `usertype` behind getUserType(), so the
// two may name different classes.
bool ADSControl::isOriginalAdUser() const { return isADUser() && _player.orghlo == static_cast<int>(ADUserType::LL); }

int ADSControl::getUserCode() const { return static_cast<int>(adService().userCode()); }
bool ADSControl::isPrivacyOptionsRequired() const { return adService().isPrivacyOptionsRequired(); }

}
