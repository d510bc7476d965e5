#pragma once
// Full-screen ads that pay nothing, and the moments at which one may come.

#include "engine/App.h"
#include "src/Hosts/Ads/AdSources.h"

#include <string>

namespace ravo {

class Interstitials : public Single<Interstitials> {
public:
    void reset() { _last_Internal_time = _bigWinInternalLastPlay = 0; }
    double last_Internal_time() const { return _last_Internal_time; }  ///< device seconds

    void showAfterPopup();      ///< an offer was declined
    void showAdsAfterBigWin();  ///< three a day; then a video is offered in its place
    /// A feature of the lobby has closed: ("AROUNDTHEWORLD", "Internal_AROUNDTHEWORLD").
    void showInternalInLobby(std::string_view adSettingName, std::string_view adSourceName);
    void onEnterBackground();
    void onEnterForeground();

    bool showRewardToLobby() const;  ///< the way back to the lobby has not had its offer today
    void setRewardKey();             ///< now it has

    void showInternalAds(ADSource source);  ///< checks nothing
    void onReportReply(const Value& reply);

    static bool canShowInternalBySetting(std::string_view name);
    static bool canShowInternalByGoogle();

private:
    double _last_Internal_time = 0, _bigWinInternalLastPlay = 0, _lastBackGroundTs = 0;
};

inline Interstitials& interstitials() { return Interstitials::getInstance(); }

}
