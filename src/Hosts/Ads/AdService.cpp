/*
 * Stands between the game and the platform's ads: it judges the device, loads and shows ads, and
 * holds loading back until the consent form has been answered. One stored flag links these steps.
 * The form's callbacks set it and then call startLoadAds, which asks for consent instead of
 * loading while the flag is missing.
 */
#include "src/Hosts/Ads/AdService.h"

#include "engine/base/Log.h"
#include "engine/base/SharedCallback.h"
#include "engine/platform/Device.h"
#include "engine/storage/Files.h"
#include "src/Common/Config.h"
#include "src/Common/Native.h"
#include "src/Common/RavoState.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Model/User.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr std::string_view kAdShowCount = "ad_show_count", kConsentAsked = "ad_consent_asked";

Ads& deviceAds() { return *app().device().services().ads; }
bool hasConsentForm() { return Config::getInstance().versionCode() > 355; }

bool isListed(const Value& list, const std::string& text) {
    return std::ranges::any_of(list.items(), [&](const Value& each) { return each.text() == text; });
}

/// In the unit of the configured minimum.
double totalMemoryUnits() {
    // The number stands before the first '&'; 4,200,000 there gives 4. Text without '&' gives 0,
    // which fails any positive minimum.
    const std::string memory = getDeviceInfo(6);
    const size_t end = memory.find('&');
    return end == std::string::npos ? 0 : Value(memory.substr(0, end)).asNumber() / 1'050'000;
}

}

AdService::AdService() {
    // Preset for the case that the file cannot be read, as the parser then never runs to fill in
    // an error.
    std::string error = "no such file";
    if (const auto text = app().files().read("config/ads.json")) _settings = json::parse(*text, &error);
    if (!_settings.isMap()) log::error("config/ads.json: {}; no video can be claimed", error);
}

// The first reason that applies is returned, so a device that fails several checks reports the
// earliest. The memory and list checks are for Android alone.
ADUserCode AdService::userCode() const {
    if (!isIOS() && getMainVersion() < 7) return ADUserCode::LL_UnsupportedOS;
    if (isAndroid()) {
        if (isListed(_settings["UnsupportedWebviewVersionList"], deviceAds().webViewVersion()))
            return ADUserCode::LL_UnsupportedWebview;
        if (isListed(_settings["AndroidUnsupportedDevicesList"], getDeviceModel()))
            return ADUserCode::LL_UnsupportedDevice;
        if (totalMemoryUnits() < _settings["AndroidSupportedMemory"].asNumber())
            return ADUserCode::LL_UnsupportedMemory;
    }
    return isFacebook() || isWindows() ? ADUserCode::LL_UnsupportedPlatform : ADUserCode::NonLL;
}

bool AdService::isOlderBuild() { return Config::getInstance().versionCode() <= 240; }

void AdService::startLoadAds() {
    // Nothing is loaded on this path; the form's callback calls this method again once the flag is
    // set.
    if (isConsentDue()) return askForConsent();
    deviceAds().load(Ads::Kind::Rewarded);
    deviceAds().load(Ads::Kind::Interstitial);
}

bool AdService::isVideoAdsLoaded() const { return deviceAds().ready(Ads::Kind::Rewarded); }
bool AdService::isInternalAdsLoaded() const { return deviceAds().ready(Ads::Kind::Interstitial); }

void AdService::show(Ads::Kind kind, std::string_view placement, Closed closed) {
    deviceAds().show(kind, std::string(placement),
                     [kind, closed = std::move(closed)](Outcome outcome, const Ads::Shown& shown) {
                         // The next ad starts loading before the caller hears the outcome,
                         // whatever that outcome was.
                         deviceAds().load(kind);
                         closed(outcome, shown);
                     });
}

void AdService::saveAdShowCount() { libMM::setIntegerForKey(kAdShowCount, libMM::getIntegerForKey(kAdShowCount) + 1); }
void AdService::clearAdShowCount() { libMM::setIntegerForKey(kAdShowCount, 0); }

bool AdService::isPrivacyOptionsRequired() const { return hasConsentForm() && deviceAds().needsConsentOptions(); }

void AdService::showPrivacyOptionsForm() {
    if (!hasConsentForm()) return;
    deviceAds().showConsentForm([] {
        // Must precede startLoadAds, which would otherwise find the consent still due and load
        // nothing.
        libMM::setIntegerForKey(kConsentAsked, 1);  // the lobby need not ask again
        adService().startLoadAds();
    });
}

bool AdService::isConsentDue() const {
    return isPrivacyOptionsRequired() && libMM::getIntegerForKey(kConsentAsked) == 0;
}

void AdService::askForConsent() const {
    constexpr int kFirstVideoLevel = 4;  // a newer player is offered no video, and so is not asked
    if (isConsentDue() && User::getInstance().level >= kFirstVideoLevel)
        LobbyThemeControl::getInstance().addEnterHandleData("ad_consent");
}

void AdService::delayShowCmpAndLoadAds(Once<> closed) {
    // Without a form, closed runs at once and no loading is started here.
    if (!hasConsentForm()) return closed();
    // This lambda is copied into the timer's callback and handed on to the form, so the one-time
    // callback is wrapped for the copies to share.
    const auto onAnswered = [closed = SharedCallback(std::move(closed))] {
        libMM::setIntegerForKey(kConsentAsked, 1);
        adService().startLoadAds();
        closed();
    };
    timers().addCallFunc(
        "consent", 1, [onAnswered] { deviceAds().showConsentForm(onAnswered); }, "AdService");
}

// Both the service's consent and the stored flag are cleared; with the flag left at 1 the form
// would never become due again.
void AdService::resetCMP() {
    if (!hasConsentForm() || !state().appDebugMode) return;
    deviceAds().resetConsent();
    libMM::setIntegerForKey(kConsentAsked, 0);
}

}
