#pragma once
// The device's ad service, as the game uses it. It loads the next ad after each show.

#include "engine/App.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "engine/platform/Services.h"

namespace ravo {

/// Why a device should get no ads.
enum class ADUserCode {
    NonLL = 0,  ///< no reason
    LL_UnsupportedOS = 101,
    LL_UnsupportedWebview = 102,
    LL_UnsupportedDevice = 103,
    LL_UnsupportedMemory = 104,
    LL_UnsupportedPlatform = 105,
};

class AdService : public Single<AdService> {
public:
    using Closed = Function<void(Outcome, const Ads::Shown&)>;

    AdService();
    /// res/config/ads.json: the string that signs claims, and the devices that get no ads.
    const Value& settings() const { return _settings; }
    ADUserCode userCode() const;
    /// Older builds know no placements for videos, and report less of an impression.
    static bool isOlderBuild();

    void startLoadAds();  ///< after the consent, which the lobby asks for when it is due
    bool isVideoAdsLoaded() const;
    bool isInternalAdsLoaded() const;
    void show(Ads::Kind kind, std::string_view placement, Closed closed);

    void saveAdShowCount();
    void clearAdShowCount();

    // Consent. Builds up to 355 have no form.
    bool isPrivacyOptionsRequired() const;
    void showPrivacyOptionsForm();
    void askForConsent() const;  ///< in the lobby, when it is due
    bool isConsentDue() const;   ///< the form has not been shown on this device: no ad is loaded before that
    void delayShowCmpAndLoadAds(Once<> closed);
    void resetCMP();  ///< debug builds only

private:
    Value _settings;
};

inline AdService& adService() { return AdService::getInstance(); }

}
