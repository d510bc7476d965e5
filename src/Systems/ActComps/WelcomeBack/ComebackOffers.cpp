/*
 * Sells two offers to a returning player and hands out what they bring. Server data reaches each
 * class through its setters, which announce changes by event so that the header's mark and open
 * popups read the state again. The bundle moves through the stages in its own record, while the
 * upgrade works out its state from the store, the offer and the player's level. Both register
 * popups and an out-of-coins source in load(), and their show methods pass the callback on so that
 * a chain of popups can continue.
 */
#include "src/Systems/ActComps/WelcomeBack/ComebackOffers.h"

#include "src/Absent/UserGuideControl.h"
#include "src/Common/Reports.h"
#include "src/Common/ServerClock.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/OutOfCoins/DialogControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"
#include "src/UI/CountDown.h"

namespace ravo {

namespace {

constexpr std::string_view kBundleName = "welcome_back_bundle";
// Also the device setting under which the day of the last login popup is noted.
constexpr std::string_view kUpgradeName = "welcome_back_upgrade";
constexpr const char* kCollectBundle = "collect_welcome_bundle_prize";
constexpr const char* kCollectDropCoins = "collect_welcome_upgrade_coins";
constexpr int kUpgradePageId = 30304;

// Serves as a stamp for the day: two equal values mean the same day, so no date arithmetic is
// needed.
int64_t startOfComebackDay() { return static_cast<int64_t>(User::getInstance().getLastDayTs()); }

void openComebackOffer(std::string_view key, const Value& config, const Value& data, Once<> callback) {
    // The front wins if a config has both keys. With neither, the queue argument is still Tail,
    // but the popup is asked to open without waiting.
    const bool waits = config.has("is_front") || config.has("is_tail");
    activities::openPopup(key, !waits, data, std::move(callback),
                          config.has("is_front") ? activities::Queue::Front : activities::Queue::Tail);
}

// The flag is a parameter because the two offers spell it differently: outOfCoins for the bundle,
// out_of_coins for the upgrade.
Value outOfCoinsOfferData(std::string_view flag) { return Value::map({{"delay", 0.5}, {flag, true}, {"from", "ooc"}}); }

void onCollectWelcomeUpgradeCoins(const Value& data) {
    // An empty reply changes nothing and sends no event, so open pages keep their present state.
    if (data.empty()) return;
    if (const Value& win = data["win"]) {
        User::getInstance().addCoins(win.asNumber(), 1);
        send_codeInfo(Splunk_Type::RECORD,
                      Value::map({{"pid", kUpgradePageId}, {"msg", "collect_coins_success"}, {"add_coins", win}}));
    }
    // The store must take the new state before the event goes out, because the popup and the
    // header's mark read the store when they refresh. This happens even when the reply has no win
    // to add.
    StoreControl::getInstance().updateWelcomeUpgradeCoins(data);
    activities::pushEvent(EVENTNAMES::WELCOME_UPGRADE::COLLECT);
}

}

bool takeDailyLoginTag(std::string_view setting) {
    // Asking uses up the day: the first call writes the stamp and returns true, and a second call
    // on that day returns false. Call it when the popup is really about to be shown.
    if (libMM::getIntegerForKey(setting) == startOfComebackDay()) return false;
    libMM::setIntegerForKey(setting, startOfComebackDay());
    return true;
}

// ---- The bundle ----

void WelcomeBackBundle::load() {
    const auto fillOffer = [this](PlainPage& page) {
        if (isIn(kBought) || isIn(kCollected)) {  // its page in the hall outlasts the purchase
            page.headline = {"WELCOME_HOME.bundle_is_yours"};
            return;
        }
        page.headline = {"PLAIN_POPUP.special_offer"};
        page.text = {"WELCOME_HOME.bundle"};
        page.sell(_offer);
    };
    addPlainPopup({.key = "welcome_back_bundle_popup",
                   .fill = fillOffer,
                   .refreshOn = {std::string(EVENTNAMES::WELCOME_BACK_BUNDLE::HALL_REFRESH_NODE)}});
    addPlainPopup({.key = "welcome_back_bundle_collect_popup",
                   .fill =
                       [this](PlainPage& page) {
                           page.headline = {"WELCOME_HOME.bundle_is_yours"};
                           page.prize = Value::map({{"coins", _offer["coins"]}});  // the points came with the purchase
                           page.buttons = {plain::collect([] { activities::send(kCollectBundle); }).closing()};
                       },
                   .pays = {{kCollectBundle, "", [this](const Value&) { setWelcomeBackBundleCollected(); }}}});
    // The source asks for the offered stage, which is narrower than
    // canShowWelcomeBackBundleDialog: a bundle that is bought but not collected is not put forward
    // here.
    DialogControl::getInstance().setSource(DialogControl::Offer::welcome_back_bundle,
                                           {[this] { return isWelcomeBackBundleAvailable(); },
                                            [this](Once<> next) {
                                                showWelcomeBackBundleDialog(Value::map({{"is_tail", true}}),
                                                                            outOfCoinsOfferData("outOfCoins"),
                                                                            std::move(next));
                                            }});
}

void WelcomeBackBundle::setWelcomeBackBundleData(const Value& record, bool is_login) {
    // When nothing was kept, neither the download nor the header's refresh is started.
    if (!keepBlock(record, _record)) return;
    if (is_login) downloads().forceEntranceDownload({DOWNLOAD_TYPE::SYSTEM, kBundleName});
    activities::pushEvent(EVENTNAMES::HEADER::BUY_BTN_REFRESH);
}

bool WelcomeBackBundle::canShowWelcomeBackBundleDialog() const {
    // A bought bundle still counts, since its prize has to be collected through the same entry.
    return (isIn(kOffered) || isIn(kBought)) && activities::canPlay(kBundleName) && canDisturbTheme();
}

void WelcomeBackBundle::showWelcomeBackBundleDialog(const Value& config, const Value& data, Once<> callback) const {
    // The callback has to run on refusal too, or the popups queued behind this one would wait for
    // it in vain.
    if (!canShowWelcomeBackBundleDialog()) return callback();
    // A bought bundle goes to the collect popup whatever the config says about the queue.
    if (isWelcomeBackBundleUncollected())
        return activities::openPopup("welcome_back_bundle_collect_popup", false, data, std::move(callback));
    openComebackOffer("welcome_back_bundle_popup", config, data, std::move(callback));
}

void WelcomeBackBundle::setWelcomeBackBundleCollected() {
    // This guard makes a repeated reply harmless: the first one moves the stage from 1 to 2, and
    // the next finds it no longer uncollected.
    if (!activities::canPlay(kBundleName) || !isWelcomeBackBundleUncollected()) return;
    LobbyThemeControl::getInstance().setLobbyViewRefreshTag(kBundleName);
    LobbyThemeControl::getInstance().refreshLobbyThemeView();
    activities::pushEvent(EVENTNAMES::WELCOME_BACK_BUNDLE::STAMP_REFRESH_NODE);
    activities::pushEvent(EVENTNAMES::WELCOME_BACK_BUNDLE::HALL_REFRESH_NODE);
    // The stage has to change before the header's event. The mark asks for the stage when it
    // refreshes, and with the old one it would go on showing the gift.
    _record.set("purchase_flag", kCollected);
    activities::pushEvent(EVENTNAMES::HEADER::BUY_BTN_REFRESH);
}

// ---- The upgrade ----

void WelcomeBackUpgrade::load() {
    systems().addRoutes({{kCollectDropCoins, onCollectWelcomeUpgradeCoins}});
    EventCenter::getInstance().registerEvent(EVENTNAMES::WELCOME_UPGRADE::COLLECT, "WelcomeBackUpgrade",
                                             [] { User::getInstance().refreshHeaderCoins(); });
    // The three keys share one page, and fillPage picks its content by state. The suffix in a show
    // config chooses among them.
    addPlainPopups({"welcome_back_upgrade_popup", "welcome_back_upgrade_prize", "welcome_back_upgrade_promotion"},
                   {.fill = [this](PlainPage& page) { fillPage(page); },
                    .refreshOn = {std::string(EVENTNAMES::WELCOME_UPGRADE::COLLECT)},
                    .timeLeft = [this] { return offerLeftTime(); },
                    .outlasts = true});

    DialogControl& outOfCoins = DialogControl::getInstance();
    outOfCoins.is30304ABtest = [this] { return is30304ABtest(); };
    outOfCoins.setSource(DialogControl::Offer::welcome_back_upgrade,
                         {[this] {
                              return StoreControl::getInstance().isWelcomeUpgradeBooster() &&
                                     getWelcomeUpgradeHeaderState() != State::TaskOpen;
                          },
                          [](Once<> next) {
                              showWelcomeBackUpgradeDialog(Value::map({{"is_tail", true}, {"suffix", "promotion"}}),
                                                           outOfCoinsOfferData("out_of_coins"), std::move(next));
                          }});
}

void WelcomeBackUpgrade::setData(const Value& data) {
    // The exchange runs just when the flag is 1, so the purchase is announced on the first such
    // data and not again. Data without the flag leaves an earlier purchase standing.
    if (data["collect_welcome_upgrade"] == 1 && !std::exchange(_isPurchased, true))
        activities::pushEvent(EVENTNAMES::WELCOME_UPGRADE::PURCHASE);
    // The old group is the default, so data without the test keeps it.
    _testGroup = data["new_abtest"]["abtest_30304_init"].asInt(_testGroup);
}

void WelcomeBackUpgrade::setWelcomeBackUpgradeStoreInfo(const Value& offer) {
    if (keepBlock(offer, _offer)) activities::pushEvent(EVENTNAMES::HEADER::BUY_BTN_REFRESH);
}

bool WelcomeBackUpgrade::isWelcomeBackUpgradePurchase() const {
    // Either source is enough: the flag from setData or the booster in the store.
    return _isPurchased || StoreControl::getInstance().isWelcomeUpgradeBooster();
}

bool WelcomeBackUpgrade::isWelcomeBackUpgradeAvailable() const {
    // At level 99 the offer still stands; at level 100 it is gone.
    return !_offer.empty() && !isWelcomeBackUpgradePurchase() && User::getInstance().getLevel() < kHighestLevel;
}

std::optional<WelcomeBackUpgrade::State> WelcomeBackUpgrade::getWelcomeUpgradeHeaderState() const {
    const StoreControl& store = StoreControl::getInstance();
    // The store alone tells whether drops have begun. When the purchase flag is set but the store
    // has no booster yet, the offer is no longer available and the result is nothing, which hides
    // the mark.
    if (!store.isWelcomeUpgradeBooster())
        return isWelcomeBackUpgradeAvailable() ? std::optional(State::Offered) : std::nullopt;
    // The countdown comes first: while time is left, the level and the coins state don't matter.
    // After it, CoinsDue needs state 1 and a level below 100, and anything else gives TaskOpen.
    if (store.getWelcomeUpgradeCoinsLeftTime() > 0) return State::CountingDown;
    const bool areTasksDone =
        User::getInstance().getLevel() < kHighestLevel && store.getWelcomeUpgradeCoinsState() == 1;
    return areTasksDone ? State::CoinsDue : State::TaskOpen;
}

int64_t WelcomeBackUpgrade::offerLeftTime() const {
    return isWelcomeBackUpgradeAvailable() ? activities::leftUntil(_offer["end_ts"]) : -1;
}

bool WelcomeBackUpgrade::canShowWelcomeBackUpgradeDialog(bool is_login) {
    // This only reads the stamp; showWelcomeBackUpgradeDialog writes it. A check that leads to no
    // popup therefore leaves the day unused, and a touch on the mark passes false and isn't
    // limited.
    if (is_login && libMM::getIntegerForKey(kUpgradeName) == startOfComebackDay()) return false;
    return canDisturbTheme() && !UserGuideControl::getInstance().isUserGuideStartGame();
}

void WelcomeBackUpgrade::showWelcomeBackUpgradeDialog(const Value& config, const Value& data, Once<> callback) {
    if (config.has("is_login")) libMM::setIntegerForKey(kUpgradeName, startOfComebackDay());
    // With the suffix promotion this opens welcome_back_upgrade_promotion; without one it opens
    // welcome_back_upgrade_popup. A new suffix needs its key in load().
    openComebackOffer("welcome_back_upgrade_" + config["suffix"].asText("popup"), config, data, std::move(callback));
}

void WelcomeBackUpgrade::fillPage(PlainPage& page) const {
    const StoreControl& store = StoreControl::getInstance();
    // No state at all is treated as Offered, so the page has content in that case too.
    const State now = getWelcomeUpgradeHeaderState().value_or(State::Offered);
    page.headline = {"WELCOME_HOME.free_coins"};
    if (now == State::Offered) {
        page.text = {"WELCOME_HOME.upgrade", {kHighestLevel}};
        return page.sell(_offer);
    }
    page.prize = Value::map({{"coins", store.getWelcomeUpgradeCoins()}});
    if (now == State::CountingDown)
        page.text = {"WELCOME_HOME.next_drop",
                     {clockText(static_cast<double>(store.getWelcomeUpgradeCoinsLeftTime()))}};
    if (now == State::TaskOpen) page.text = {"WELCOME_HOME.drop_tasks", {kHighestLevel}};
    // The button doesn't close the popup. The collect event refreshes the page, which then shows
    // the next state, such as the new countdown.
    if (now == State::CoinsDue) page.buttons = {plain::collect([] { activities::send(kCollectDropCoins, {}); })};
}

}
