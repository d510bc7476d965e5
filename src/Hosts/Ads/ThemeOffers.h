#pragma once
// The videos offered inside a slot: more coins for a big win, some coins back after a losing streak, and coins for who
// has run out. An offer that is closed unwatched stays in the sidebar for half a minute.

#include "engine/App.h"
#include "engine/scene/Node.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/Ads/AdSources.h"

namespace ravo {

class Dialog;

class ThemeOffers : public Single<ThemeOffers>, public SlotHooks {
public:
    static constexpr std::string_view kSidebarId = "sidebar_ad";

    void reset() { _offers = {}; }
    void clearOfferTags();
    void onBatchSpin(const Value& result);
    void actionOnFinishSpin(int themeId, const Value& result) override;
    void setOOCcoins(const Value& reply);

    double coinsOf(ADSource source) const;
    double getBigWinRatio() const { return _offers.big_win_ratio; }
    bool getBigwinAdFlag() const { return _offers.canShowBigWinAdFlag; }
    /// Uses up the big-win offer that is due. Returns null when there is none, or its package is missing.
    Own<Dialog> showBigWinAdNode();
    bool isNewTestB() const { return _offers.isTestB; }  ///< the out-of-coins offer has its own dialog and coins
    void setNewTestB(bool on) { _offers.isTestB = on; }

    void keepInSidebar(ADSource source);
    void addNodeToThemeFooterList(ADSource source);
    void returnToSidebar();  ///< a new one lacks the offer that the last one held
    void removeNodeToThemeFooterList();
    ADSource adSourceInSideBar() const { return _adSourceInSideBar; }
    double sidebarSecondsLeft() const;
    void withdraw(ADSource source);  ///< its video was watched
    void onPaid(ADSource source);

private:
    void decideBigWinOffer(const Value& result);

    struct Offers {
        double bigWinCoins = 0, restoreCoins = 0, oocCoins = 0, big_win_ratio = 0;
        double sidebarCountDown = 0;  // device seconds
        bool canShowBigWinAdFlag = false, isTestB = false;
    } _offers;
    ADSource _adSourceInSideBar = ADSource::None;
};

inline ThemeOffers& themeOffers() { return ThemeOffers::getInstance(); }

}
