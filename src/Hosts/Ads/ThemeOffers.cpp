/*
 * Turns fields of spin replies into video offers and holds the coins they promise, with separate
 * amounts for a big win, a losing streak and an empty purse. onBatchSpin arms the big-win offer,
 * which showBigWinAdNode uses up later, while actionOnFinishSpin queues its popup at once. The
 * sidebar runs on a deadline in device seconds: keepInSidebar sets it, sidebarSecondsLeft measures
 * it and withdraw ends it early. A reset drops the amounts, the flags and the deadline, but the
 * sidebar's source stays.
 */
#include "src/Hosts/Ads/ThemeOffers.h"

#include "src/Common/PageIds.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Ads/AdService.h"
#include "src/Hosts/Ads/DailyAdCount.h"
#include "src/Hosts/Ads/OfferViews.h"
#include "src/Model/ReplyFields.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

namespace {

struct WinType {
    const char* name;
    double ratio;   ///< the extra coins, as a part of the win
    double chance;  ///< that the offer is made

    // Both keys derive from the name: BigWin is counted under BigWintag and BigWintime.
    DailyAdCount count() const { return {std::string(name) + "tag", std::string(name) + "time"}; }
};
constexpr WinType kWinTypes[] = {
    {"BigWin", 1, 0.3}, {"HugeWin", 0.75, 0.6}, {"MassiveWin", 0.5, 1}, {"LegendaryWin", 0.25, 1}};
constexpr int kBigWinOffersPerTier = 5, kRestoreOffers = 3;
constexpr double kSidebarSeconds = 30;

DailyAdCount restoreAdTag() { return {"restore_ad_tag", "restore_ad_time"}; }
bool hasOfferViews() { return !downloads().needDownload({DOWNLOAD_TYPE::SYSTEM, "theme_ooc_pop"}); }

}

void ThemeOffers::clearOfferTags() {
    restoreAdTag().clearEarlierDay();
    for (const WinType& tier : kWinTypes) tier.count().clearEarlierDay();
}

void ThemeOffers::onBatchSpin(const Value& result) {
    if (result.has("big_win_adv") && !result.has("pop_rate_us")) decideBigWinOffer(result);
    setOOCcoins(result);
}

void ThemeOffers::decideBigWinOffer(const Value& result) {
    _offers.bigWinCoins = amount(result["big_win_adv"]);
    if (result.has("big_win_adv_ratio")) _offers.big_win_ratio = result["big_win_adv_ratio"].asNumber() / 100;
    // The exact comparison works because 1, 0.75, 0.5 and 0.25 have exact binary forms: a reply's
    // 75 becomes 0.75 and finds HugeWin, while 60 finds no tier and makes no offer.
    const auto tier = std::ranges::find(kWinTypes, _offers.big_win_ratio, &WinType::ratio);
    if (tier == std::end(kWinTypes) || !adService().isVideoAdsLoaded()) return;
    if (app().random().real() > tier->chance || tier->count().get() >= kBigWinOffersPerTier) return;
    // Counted when the offer is decided, so one that never gets shown still uses up one of the
    // tier's five.
    tier->count().add();
    _offers.canShowBigWinAdFlag = true;
}

void ThemeOffers::actionOnFinishSpin(int, const Value& result) {
    // A refused offer leaves the earlier restoreCoins and the day's count as they were.
    if (!result.has("restore_adv") || !adService().isVideoAdsLoaded() || restoreAdTag().get() >= kRestoreOffers) return;
    _offers.restoreCoins = amount(result["restore_adv"]);
    restoreAdTag().add();
    popups().addDialogToPopupTail(
        "restore_popup", Value::map({{"delay", 0.5}, {"adSource", toValue(ADSource::ThemeRestore)}, {"from", "spin"}}));
}

void ThemeOffers::setOOCcoins(const Value& reply) {
    if (reply.has("ooc_adv_coins")) _offers.oocCoins = amount(reply["ooc_adv_coins"]);
}

double ThemeOffers::coinsOf(ADSource source) const {
    if (source == ADSource::BigWin) return _offers.bigWinCoins;
    if (source == ADSource::ThemeRestore) return _offers.restoreCoins;
    return source == ADSource::OutOfCoin ? _offers.oocCoins : 0;
}

Own<Dialog> ThemeOffers::showBigWinAdNode() {
    // The flag falls before the package is checked, so without the package the offer is lost, not
    // delayed.
    if (!std::exchange(_offers.canShowBigWinAdFlag, false) || !hasOfferViews()) return nullptr;
    return makeCreatorNode<BigWinDialog>();
}

// ---- The sidebar's entry ----

void ThemeOffers::keepInSidebar(ADSource source) {
    _offers.sidebarCountDown = app().clock().now() + kSidebarSeconds;
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::SIDEBAR_AD, Value::map({{"adSource", toValue(source)}}));
}

double ThemeOffers::sidebarSecondsLeft() const { return std::max(0.0, _offers.sidebarCountDown - app().clock().now()); }

void ThemeOffers::addNodeToThemeFooterList(ADSource source) {
    if (source != ADSource::None) _adSourceInSideBar = source;
    if (sidebarSecondsLeft() <= 0) return;
    auto* entry = dynamic_cast<SidebarDialog*>(sidebar().getThemeBNodeByName(kSidebarId));
    if (entry)
        entry->onThemeListShow();
    else
        returnToSidebar();
    // The sidebar is asked again for from3, since returnToSidebar may have added nothing: with no
    // entry and half a second left it makes none, and from3 is 0.
    adControl().recordADBtnShow(Value::map({{"ad_pop_type", kSidebarId},
                                            {"pid", PID::ad_sidebar_show},
                                            {"from", entry ? "refresh_show" : "new_create_show"},
                                            {"from2", getPlacementIdByADSource(_adSourceInSideBar)},
                                            {"from3", sidebar().getThemeBNodeByName(kSidebarId) ? 1 : 0}}));
}

void ThemeOffers::returnToSidebar() {
    if (sidebarSecondsLeft() >= 1 && !sidebar().getThemeBNodeByName(kSidebarId) && hasOfferViews())
        sidebar().addToBList(kSidebarId, std::make_unique<SidebarDialog>());
}

void ThemeOffers::removeNodeToThemeFooterList() { sidebar().removeFromBList(kSidebarId); }

void ThemeOffers::withdraw(ADSource source) {
    if (source != _adSourceInSideBar) return;
    // With the deadline at zero no seconds are left, so neither addNodeToThemeFooterList nor
    // returnToSidebar brings the entry back.
    _offers.sidebarCountDown = 0;
    removeNodeToThemeFooterList();
}

void ThemeOffers::onPaid(ADSource source) {
    (source == ADSource::BigWin ? _offers.bigWinCoins : _offers.restoreCoins) = 0;
}

}
