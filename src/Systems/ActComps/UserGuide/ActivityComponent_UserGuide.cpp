/*
 * Runs the offers for new players: two funds, the cumulative purchase, the coin bonanza, a picked
 * slot and a starter booster. setData hands each reply to these parts according to where it came
 * from, and on login it also queues the popups to show on entering. The collect replies are routed
 * to handlers here, which update the records and then pay out the reward. `load` registers popups
 * and routes once, while `reset` clears only the data.
 */
#include "src/Systems/ActComps/UserGuide/ActivityComponent_UserGuide.h"

#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/Activity/Poster.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Login/View/FacebookGuide.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/Systems/ActComps/WelcomeBack/ActivityComponent_WelcomeBack.h"
#include "src/Systems/DailyBonus/DailyBonusController.h"

namespace ravo {

namespace {

constexpr std::string_view kCollectNewUserBooster = "collect_new_user_booster";
constexpr const char* kNewUserThemeAc = "new_user_theme_ac";  // its package, popup, lobby entry and setting
// Both ends are included: levels 5 and 24 still get the popup.
constexpr int kNewUserThemeMinLevel = 5, kNewUserThemeMaxLevel = 24;

}

ActivityComponent& components::UserGuide() { return activity<ActivityComponent_UserGuide>(); }

void ActivityComponent_UserGuide::load() {
    route(kCollectNewUserPurchasePrize, &ActivityComponent_UserGuide::onCollectNewUserPurchasePrize);
    noviceFund.load();
    veteranFund.load();
    cumulativePurchase.load();
    coinBonanza.load();
    loadThemeActivity();
    loadBooster();
}

void ActivityComponent_UserGuide::reset() {
    noviceFund.reset();
    veteranFund.reset();
    cumulativePurchase = {};
    coinBonanza = {};
    _newUserThemes = {};
}

void ActivityComponent_UserGuide::setData(const Value& data, std::string_view from) {
    const bool isPurchase = from == FROM::COLLECT_STORE;
    // Only a login or a keep-alive may start timers; after a purchase or another source the data
    // is taken without them.
    const bool armsTimers = from == FROM::LOGIN || from == FROM::KEEP_ALIVE;
    // Must come before the login branch, which tests the first of these slots.
    keepBlock(data["new_user_theme_activity"], _newUserThemes);
    coinBonanza.setCoinBonanzaData(data, armsTimers);
    if (isPurchase) {
        noviceFund.onPurchase(data);
        veteranFund.onPurchase(data);
    } else if (from == FROM::LOGIN) {
        noviceFund.onLogin(data, activity<ActivityComponent_WelcomeBack>().isFirstRegressionLoginV2());
        veteranFund.onLogin(data);
        // The prize travels as popup data: queued here, passed on by the enter handler in
        // loadBooster and read there as `prize`.
        if (data.has("newuser_booster"))
            activities::addEnterHandleData("newuser_booster", Value::map({{"prize", data["newuser_booster"]}}));
        if (_newUserThemes[0]) activities::addEnterHandleData(kNewUserThemeAc);
    } else if (from == FROM::KEEP_ALIVE) {
        noviceFund.onKeepAlive(data);
        veteranFund.onKeepAlive(data);
    }
    // Runs for every source, unlike the funds above, and learns from the flag whether this was a
    // purchase.
    cumulativePurchase.setCumulativePurchaseData(data, isPurchase, armsTimers);
}

void ActivityComponent_UserGuide::onBatchSpin(const Value& data) {
    noviceFund.onBatchSpin(data);
    veteranFund.onBatchSpin(data);
}

void ActivityComponent_UserGuide::afterCollectCommonReward() {
    offerFacebookGuide();
    cumulativePurchase.afterPurchase();
}

// True only if neither of the two activities can play.
bool ActivityComponent_UserGuide::notPlayLobbyStyleActivities() const {
    return activities::firstPlayable({"lobby_style", "lobby_style_v2"}).empty();
}

// Both records are brought up to date before the reward is shown, and the end event is sent from
// the reward's callback.
void ActivityComponent_UserGuide::onCollectNewUserPurchasePrize(const Value& data) {
    cumulativePurchase.setCumulativePurchaseData(data);
    coinBonanza.setCoinBonanzaData(data);
    collectCommonReward(data["prize_info"], {.update_chips = true},
                        [] { activities::pushEvent(EVENTNAMES::CUMULATIVE_PURCHASE::COLLECT_PRIZE_END); });
}

// ---- His slot ----

void ActivityComponent_UserGuide::loadThemeActivity() {
    // The callbacks hold `this` and read the slot when the popup is filled or drawn, because the
    // list arrives with later replies. The component therefore has to outlive the registered
    // popup.
    addPlainPopup({.key = kNewUserThemeAc,
                   .look = ActivityLook{"PLAIN_POPUP.title_picked", "purple", "rays", "slot"},
                   .fill =
                       [this](PlainPage& page) {
                           page.text = {"FUND.picked_slot"};
                           page.buttons = {
                               plain::ok().saying({"FUND.show_slot"}).after([this] { slideViewByThemeId(); })};
                       },
                   .motif =
                       [this](ActivityBaseDialog&) {
                           const ActivityLook look{.palette = "purple", .motif = "slot"};
                           return poster::makeMotif(look, 330, static_cast<int>(_newUserThemes[0].asInt()));
                       }});
    const auto show = [](const Value&, Once<> next) {
        const int level = User::getInstance().getLevel();
        const bool isForHim = level >= kNewUserThemeMinLevel && level <= kNewUserThemeMaxLevel;
        // The order matters: the daily tag is asked for last, so a player outside the levels or
        // without the package never reaches that call. Every refusal calls `next`, or the lobby's
        // chain of handlers would stop here.
        if (!isForHim || !activities::isInstalled(kNewUserThemeAc) || !takeDailyLoginTag(kNewUserThemeAc))
            return next();
        activities::openPopup(kNewUserThemeAc, false, {}, std::move(next));
    };
    LobbyThemeControl::getInstance().addEnterHandler(kNewUserThemeAc, show, EnterOrder::Hints);
}

void ActivityComponent_UserGuide::slideViewByThemeId() const {
    // Without a picked slot the lobby stays where it is.
    if (const Value& first = _newUserThemes[0])
        LobbyThemeControl::getInstance().jumpToTargetTheme(static_cast<int>(first.asInt()));
}

// ---- The booster ----

void ActivityComponent_UserGuide::loadBooster() {
    route(kCollectNewUserBooster, &ActivityComponent_UserGuide::onCollectNewUserBooster);
    addPlainPopup({.key = "newuser_booster",
                   .look = ActivityLook{"PLAIN_POPUP.title_starter", "green", "rays", "booster"},
                   .fill = [](PlainPage& page) {
                       page.text = {"FUND.booster"};
                       page.prize = page.data["prize"];
                       // The button only sends the request and closes the popup; the prize is paid
                       // when the reply reaches onCollectNewUserBooster.
                       page.buttons = {plain::collect([] { activities::send(kCollectNewUserBooster); }).closing()};
                   }});
    activities::addEnterHandler("newuser_booster", [](const Value& data, Once<> next) {
        activities::openPopup("newuser_booster", false, data, std::move(next));
    });
}

// After the reward, the same reply updates the store's booster info, and the daily bonus count is
// refreshed as well.
void ActivityComponent_UserGuide::onCollectNewUserBooster(const Value& data) {
    collectCommonReward(data["prize_info"]);  // starts the booster's clock
    StoreControl::getInstance().updateBoosterTypeInfo(data);
    DailyBonusController::getInstance().refreshDailyBonusCount();
}

}
