/*
 * Decides when the new player's fund is shown, and in which of its two forms. Login, purchase and
 * spin replies replace the record; the number of tracks in it then selects the popups, the icon
 * and the tests. At login one popup at most is chosen by showLoginPopup(), while a fund unlocked
 * by a spin waits in a flag for the end of that spin or for its package. What has been shown is
 * kept partly in flags that reset() clears and partly in stored integers that it leaves alone.
 */
#include "src/Systems/ActComps/UserGuide/NoviceFund.h"

#include "src/Common/GameScene.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/Activity/Poster.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/ActivityTheme/PlainSidebarIcon.h"
#include "src/Model/User.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

namespace FundEvent = EVENTNAMES::NEW_USER_FUND;

// Must be the same for addEnterHandler() and addEnterHandleData(), as it ties the login data to
// its handler.
constexpr std::string_view kNoviceLobbyEntry = "new_user_fund";
// These names are keys of stored integers, so renaming one would make its popup count as not yet
// shown.
constexpr std::string_view kFinalShown = "new_user_fund_final";
constexpr std::string_view kOverShown = "new_user_fund_over";
constexpr std::string_view kFundEntered = "novice_fund_entered";
constexpr std::string_view kHotPopDay = "first_enter_novice_fund_today";

int64_t startOfFundDay() { return static_cast<int64_t>(User::getInstance().getLastDayTs()); }

}

NoviceFund::NoviceFund()
    : FundActivity({Fund::Kind::Novice, "novice_fund_status", "newuser_fund_timer", "novice_fund_reward",
                    "collect_novice_fund_pay", FundEvent::ON_NOVICE_FUND_REWARD, FundEvent::ON_NEW_USER_FUND_END}) {}

void NoviceFund::load() {
    addRoutes();
    // Both sets are registered up front, since the number of tracks is known only from the record.
    addPopups("newuser_fund");
    addPopups("novice_fund");
    addPlainPopups({"newuser_fund_over_popup", "newuser_fund_final_popup", "newuser_fund_timeup_popup"},
                   {.fill = [this](PlainPage& page) { fillOffer(page); },
                    .timeLeft = [this] { return fund().leftTime(); },
                    .outlasts = true});
    LobbyThemeControl::getInstance().addEnterHandler(
        kNoviceLobbyEntry, [this](const Value&, Once<> next) { showLoginPopup(std::move(next)); }, EnterOrder::Offers);
}

void NoviceFund::reset() {
    // The base clears the record, and the flags must go with it, or an announcement for the old
    // record would still be waiting.
    FundActivity::reset();
    _isUnlockUntold = _isLoginPopupHeldBack = _isTimeUpUntold = false;
}

// ---- Replies ----

void NoviceFund::onLogin(const Value& data, bool isHeldBack) {
    if (!takeRecord(data, true)) return;
    // Either the popup is queued now or the flag leaves that to setNewUserFundShowStatus().
    _isLoginPopupHeldBack = isHeldBack;
    if (!isHeldBack) activities::addEnterHandleData(kNoviceLobbyEntry);
}

void NoviceFund::setNewUserFundShowStatus() {
    // Taking the flag makes a second call do nothing. It is cleared even if the time has run out
    // meanwhile, and then no popup is queued.
    if (std::exchange(_isLoginPopupHeldBack, false) && fund().leftTime() > 0)
        activities::addEnterHandleData(kNoviceLobbyEntry);
}

void NoviceFund::onPurchase(const Value& data) {
    if (!takeRecord(data)) return;
    LobbyThemeControl::getInstance().setLobbyViewRefreshTag("cs_novice_fund");
    LobbyThemeControl::getInstance().refreshLobbyThemeView();
    activities::pushEvent(EVENTNAMES::ACTIVITY_THEME::C_SIDE_UPDATE);
}

void NoviceFund::onBatchSpin(const Value& data) {
    // Has to be read before takeRecord(): an unlock is the change from no record to a record, and
    // afterwards the two can't be told apart.
    const bool wasUnlocked = static_cast<bool>(fund().record());
    if (!takeRecord(data)) return;
    if (wasUnlocked) return activities::pushEvent(FundEvent::UPDATE_NEW_USER_DATA);
    _isUnlockUntold = true;
    // If the package is there, nothing more is done here; the end of the spin shows the fund. Only
    // the two-track form needs a package.
    if (!needsPackage()) return;
    // The download may finish anywhere. In the lobby the flag stays set, so the unlock isn't lost.
    const auto show = [this] {
        if (isThemeScene()) showNewUserFundAfterSun();  // in the lobby it waits for the next spin
    };
    downloads().downloadRes({.package = {DOWNLOAD_TYPE::SYSTEM, "novice_fund"}, .onSuccess = show});
}

void NoviceFund::showNewUserFundAfterSun() {
    // The package is tested first. The other way round, a missing package would use up the flag
    // and the unlock would never be shown.
    if (needsPackage() || !std::exchange(_isUnlockUntold, false)) return;
    activities::pushEvent(FundEvent::UPDATE_ACTIVITY_SHOW);
    if (fund().hasTwoTracks()) return showNoviceFundDialog("open");
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", PID::new_user_fund_unlock}, {"pop_time", serverSeconds()}}));
    showNewUserFundDialog("open");
}

// ---- What shows ----

bool NoviceFund::isNewUserFundOffered() const {
    if (fund().hasTwoTracks() || fund().isAllCollected()) return false;
    return fund().isOffered() || canShowNewUserFundFirstLogin();
}

bool NoviceFund::canShowNewUserFundThemeIcon() const {
    // Once the popup about the end has been shown, the icon goes, unless the fund was bought and
    // may still have rewards.
    return fund().record() && !fund().hasTwoTracks() && activities::canPlay("newuser_fund") &&
           activities::isInstalled("newuser_fund") && (libMM::getIntegerForKey(kOverShown) != 1 || fund().isBought());
}

bool NoviceFund::canShowNewUserFundFirstLogin() const {
    return !fund().hasTwoTracks() && fund().isFirstLoginAfterEnd() && libMM::getIntegerForKey(kOverShown) == 0;
}

bool NoviceFund::canShowNewUserFundFinalLogin() const {
    return fund().isEndingUnsold() && libMM::getIntegerForKey(kFinalShown) == 0;
}

bool NoviceFund::canshowNoviceFundHotPop() const {
    if (!fund().hasTwoTracks()) return false;
    // A bought fund pops up once a day: the stored day start is smaller than the current one only
    // when a new day has begun. An unbought one pops up as long as time is left.
    return fund().isBought() ? libMM::getIntegerForKey(kHotPopDay) < startOfFundDay() : fund().leftTime() > 0;
}

// The name is fixed when the icon is made, so a tap opens the activity of that moment, while the
// count and the time follow the record. The activity must have an entry, as its look is read
// without a test.
Own<Node> NoviceFund::makeThemeIcon() {
    const std::string name = activityName();
    return std::make_unique<PlainSidebarIcon>(PlainIconSettings{
        .id = fund().hasTwoTracks() ? "novice_fund" : "new_user_fund",
        .picture = poster::motifImage(ActivityCenterControl::getEntry(name)->look),
        .count = [this] { return uncollectedCount(); },
        .timeLeft = [this] { return fund().timeToBuy(); },
        .onTap = [name] { activities::openPopup(name + "_popup", true); },
        .events = {FundEvent::ON_NOVICE_FUND_REWARD, FundEvent::UPDATE_NEW_USER_DATA, FundEvent::LAST_ONE_DAY}});
}

// ---- Popups ----

void NoviceFund::showNewUserFundDialog(std::string_view from, Once<> callback, bool force) const {
    // When nothing can be shown, the callback still runs so that its caller can go on. The force
    // flag skips the test for onEnd(), where a lapsed fund is no longer offered by its time.
    if (!force && !canShowNewUserFund()) return callback();
    activities::openPopup("newuser_fund_popup", false, Value::map({{"from", from}, {"delay", 0}}), std::move(callback),
                          activities::Queue::Front);
}

void NoviceFund::showNewUserFundOverPop(Once<> callback) {
    openIfPlayable("newuser_fund", "newuser_fund_over_popup", {}, std::move(callback));
}

void NoviceFund::showNewUserFundFinalPop(Once<> callback) {
    openIfPlayable("newuser_fund", "newuser_fund_final_popup", {}, std::move(callback));
}

void NoviceFund::showNewUserFundTimeUpPop() { openIfPlayable("newuser_fund", "newuser_fund_timeup_popup", {}, {}); }

void NoviceFund::showNoviceFundDialog(std::string_view from, Once<> callback) {
    const Value data = Value::map({{"auto_pop", from == "auto_pop"}, {"from", from}});
    openIfPlayable("novice_fund", "novice_fund_popup", data, std::move(callback));
}

void NoviceFund::showNoviceFundBuyPop(std::string_view from, Once<> callback) {
    // Runs the callback when the activity can't play, whereas showNoviceFundDialog() drops it.
    if (!activities::canPlay("novice_fund")) return callback();
    activities::openPopup("novice_fund_buy_popup", false, Value::map({{"from", from}}), std::move(callback),
                          activities::Queue::Front);
}

// The first case that fits wins, and next is handed on exactly once. A lapsed fund comes first,
// then the last day before the end, then the daily popup. If none fits, next runs at once so that
// the login goes on.
void NoviceFund::showLoginPopup(Once<> next) {
    if (!activities::canPlay(activityName()) || fund().isAllCollected()) return next();
    if (canShowNewUserFundFirstLogin() && fund().hasLapsed()) {
        // Stored before the popup opens, so it isn't offered again at the next login. The
        // two-track case below has no such key and relies on the record's own first-login field.
        libMM::setIntegerForKey(kOverShown, 1);
        showNewUserFundOverPop(std::move(next));
    } else if (canShowNoviceFundFirstLogin() && fund().hasLapsed()) {
        showNoviceFundBuyPop("login", std::move(next));
    } else if (canShowNewUserFundFinalLogin() && fund().leftTime() > 0) {
        libMM::setIntegerForKey(kFinalShown, 1);
        if (fund().hasTwoTracks()) return showNoviceFundDialog("login", std::move(next));
        showNewUserFundFinalPop(std::move(next));
    } else if (canshowNoviceFundHotPop()) {
        libMM::setIntegerForKey(kHotPopDay, startOfFundDay());
        showNoviceFundDialog("login", std::move(next));
    } else {
        next();
    }
}

void NoviceFund::onLastDayOrHour() {
    if (fund().hasTwoTracks()) showNoviceFundDialog("auto_pop");
    activities::pushEvent(FundEvent::LAST_ONE_DAY);
}

void NoviceFund::onEnd() {
    // Leaves out a fund that is bought, fully collected or already reset, because the tick runs
    // out for these as well.
    if (!fund().hasLapsed()) return;
    activities::pushEvent(FundEvent::ON_NEW_USER_FUND_END);
    if (fund().hasTwoTracks()) {
        activities::pushEvent(FundEvent::NEW_USER_FUND_OVER);
        return showNoviceFundBuyPop("end");
    }
    // The note about the end comes when the main popup closes. If that popup is already open, its
    // closing is enough; otherwise it is opened by force first.
    _isTimeUpUntold = true;
    if (!popups().getDialog("newuser_fund_popup")) showNewUserFundDialog("online", {}, true);
}

// Holds until the main popup is closed for the first time, so a refresh of the open popup keeps
// the rules.
bool NoviceFund::isFirstVisit() const { return libMM::getIntegerForKey(kFundEntered) == 0; }

void NoviceFund::onMainPopupClosed() {
    libMM::setIntegerForKey(kFundEntered, 1);
    // The fund is asked again, since it may have been bought while the popup was open.
    if (std::exchange(_isTimeUpUntold, false) && fund().hasLapsed()) showNewUserFundTimeUpPop();
}

void NoviceFund::showComplete() {
    const bool isSecondVersion = fund().record()["version"] == 2;
    activities::openPopup(isSecondVersion ? "novice_fund_complete_popup" : "newuser_fund_complete_popup", true);
}

}
