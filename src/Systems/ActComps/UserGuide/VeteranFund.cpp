/*
 * Feeds the server's records from login, purchases and batch spins into the shared fund logic and,
 * when a record is taken, refreshes the fund's entries or shows a popup. Login opens nothing by
 * itself: it queues data under the fund's key, and the lobby enter handler registered in load
 * picks the popup later.
 */
#include "src/Systems/ActComps/UserGuide/VeteranFund.h"

#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"

namespace ravo {

namespace {

constexpr std::string_view kVeteranFund = "veteran_fund";

void refreshVeteranEntries(std::string_view lobbyTag) {
    sideIcons().refresh(kVeteranFund);
    LobbyThemeControl::getInstance().setLobbyViewRefreshTag(lobbyTag);
    LobbyThemeControl::getInstance().refreshLobbyThemeView();
}

}

VeteranFund::VeteranFund()
    : FundActivity({Fund::Kind::Veteran, "veteran_fund_status", "veteran_fund_timer", "collect_veteran_fund_reward",
                    "collect_veteran_fund_pay", EVENTNAMES::VETERAN_FUND::ON_VETERAN_FUND_REWARD,
                    EVENTNAMES::VETERAN_FUND::VETERAN_FUND_OVER}) {}

void VeteranFund::load() {
    addRoutes();
    addPopups("veteran_fund");
    sideIcons().add({.activity = "veteran_fund",
                     .shows = [this] { return canShowVeteranFund(); },
                     .count = [this] { return uncollectedCount(); },
                     .timeLeft = [this] { return fund().timeToBuy(); },
                     .events = {EVENTNAMES::VETERAN_FUND::ON_VETERAN_FUND_REWARD}});
    LobbyThemeControl::getInstance().addEnterHandler(
        kVeteranFund, [this](const Value&, Once<> next) { showLoginPopup(std::move(next)); }, EnterOrder::Offers);
}

void VeteranFund::onLogin(const Value& data) {
    if (takeRecord(data, true)) activities::addEnterHandleData(kVeteranFund);
}

void VeteranFund::onPurchase(const Value& data) {
    if (takeRecord(data)) refreshVeteranEntries("cs_veteran_fund");
}

void VeteranFund::onBatchSpin(const Value& data) {
    if (!takeRecord(data)) return;
    // Captures nothing, so it can still run after this call has returned, when the download is
    // done. If the download fails, neither the icon nor the popup follows from here.
    const auto announce = [] {
        sideIcons().refresh(kVeteranFund);
        showVeteranFundDialog("open");
    };
    if (activities::isInstalled(kVeteranFund)) return announce();
    downloads().downloadRes(
        {.package = {DOWNLOAD_TYPE::SYSTEM, kVeteranFund}, .onSuccess = announce, .cbKey = "login"});
}

void VeteranFund::onEnd() {
    // The entries are refreshed whether or not the fund has lapsed; the event and the popup need a
    // lapse. The popup's callback then refreshes them again under a second tag.
    refreshVeteranEntries("veteran_fund_timer");
    if (!fund().hasLapsed()) return;
    activities::pushEvent(EVENTNAMES::VETERAN_FUND::VETERAN_FUND_OVER);
    showVeteranFundDialog("end", [] { refreshVeteranEntries("veteran_fund_timer2"); });
}

// Each path passes next on once, by calling it or by moving it into a popup; dropping it would
// stop the chain of lobby popups. A fund on offer with 2 uncollected prizes opens its popup, while
// one with 0 that is not ending unsold goes straight on.
void VeteranFund::showLoginPopup(Once<> next) {
    if (!activities::canPlay(kVeteranFund)) return next();
    if (fund().isFirstLoginAfterEnd() && fund().hasLapsed())
        return openIfPlayable(kVeteranFund, "veteran_fund_buy_popup", {}, std::move(next));
    if (fund().isOffered() && (fund().isEndingUnsold() || uncollectedCount() > 0))
        return showVeteranFundDialog("login", std::move(next));
    next();
}

void VeteranFund::showVeteranFundDialog(std::string_view from, Once<> callback) {
    openIfPlayable(kVeteranFund, "veteran_fund_popup", Value::map({{"from", from}}), std::move(callback));
}

}
