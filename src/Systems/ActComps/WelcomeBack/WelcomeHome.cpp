/*
 * Keeps the record of the returning player's quest and turns server replies into popups, prizes
 * and events. Commands go out through the send methods, and load() routes each reply to its
 * handler; most of these merge it with setWHData before they announce it. Prizes are either shown
 * at once or put in a queue that playCollectCommonReward empties one by one. Listeners read the
 * record, so it has to be up to date before an event is pushed.
 */
#include "src/Systems/ActComps/WelcomeBack/WelcomeHome.h"

#include "src/Common/GameScene.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Model/User.h"
#include "src/Network/Requests.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/BActivityCtl.h"
#include "src/Systems/ActivityB/ChallengeGames.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

namespace HomeEvent = EVENTNAMES::WELCOME_HOME;

constexpr std::string_view kHomeDailyPrize = "collect_welcome_home_daily_prize";
constexpr std::string_view kHomeDailyCoin = "collect_welcome_home_daily_coin";
constexpr std::string_view kHomeMission = "collect_welcome_home_mission";
constexpr std::string_view kHomeBox = "collect_welcome_home_prize_list";
constexpr std::string_view kHomeThemeCoins = "welcome_home_theme_reward";
constexpr std::string_view kHomeCommodity = "collect_welcome_home_commodity";
constexpr std::string_view kHomeGuide = "welcome_home_guide";
constexpr int kDefaultTaskTheme = 122;
constexpr int kNewTaskThemeLevel = 40;

void showHomePrize(const Value& prize, Once<> callback) {
    collectCommonReward(prize, {.update_chips = true}, std::move(callback));
}

void reportIfCollectedTwice(const Value& reply, std::string_view command) {
    // This only reports; the handler still treats the reply as usual.
    if (reply.has("already_collect"))
        libDebug::reportClientError(REPORT_CLIENT_ERROR::DATA_ERROR, Value::map({{"msg", command}}));
}

}

void WelcomeHome::load() {
    const auto route = [this](std::string_view command, void (WelcomeHome::*method)(const Value&)) {
        // The inner function copies the method pointer, because replies arrive long after this
        // local helper is gone.
        systems().addRoutes({{std::string(command), [this, method](const Value& data) { (this->*method)(data); }}});
    };
    route(kHomeDailyPrize, &WelcomeHome::onCollectWelcomeHomeDailyPrize);
    route(kHomeMission, &WelcomeHome::onCollectWelcomeHomeMission);
    route(kHomeBox, &WelcomeHome::onCollectWelcomeHomePrizeList);
    route(kHomeThemeCoins, &WelcomeHome::onCollectWelcomeHomeThemeCoinsPrize);
    route(kHomeDailyCoin, &WelcomeHome::onCollectWelcomeHomeDailyCoin);
    route(kHomeCommodity, &WelcomeHome::onCollectWelcomeHomeCommodity);
    // The handlers of these two commands don't show a prize themselves; the payment is told which
    // block of the reply holds it.
    addPlainPayment({std::string(kHomeThemeCoins), "prize_result"});
    addPlainPayment({std::string(kHomeDailyCoin), "prize_result"});
}

// ---- Hooks ----

void WelcomeHome::setWHData(const Value& data, bool is_login, bool is_keepalive) {
    // Read before the merge, which may overwrite it. Say he has moved on to guide 2 and a reply
    // still carries 1: while the guide request is waiting, 2 is put back, so he isn't sent a step
    // backwards.
    const Value guide = _record["guide"];
    // A reply that merges nothing leaves the popups and the timer as they are.
    if (!_record.merge(data)) return;
    if (guide && requests().isWaiting(kHomeGuide)) _record.set("guide", guide);  // the server hasn't heard of the step
    activities::pushEvent(HomeEvent::REFRESH_DATA);
    if (is_login || is_keepalive) queueLobbyPopups(is_login);
    // The old timer goes first, so there is one end event for the latest time left, and none is
    // scheduled once the quest is no longer available.
    timers().unscheduleFunc("end", "welcome_home");
    if (!_record.isWHAvailable()) return;
    timers().addCallFunc(
        "end", static_cast<double>(_record.getWHLeftTime()), [] { activities::pushEvent(HomeEvent::END); },
        "welcome_home");
}

void WelcomeHome::queueLobbyPopups(bool is_login) {
    // The guide comes before the quest's own popup. While it is pending, a keepalive queues
    // neither.
    if (isFirstRegressionLogin()) {
        if (is_login) activities::addEnterHandleData("welcome_home_guide");
    } else if (_record.isWHV1() ? is_login : !inTheme() && _record.isWHDailyPrizeCanShow()) {
        activities::addEnterHandleData("welcome_home");
    }
    if (!is_login) return;
    // Taken out of the record, so that the same purchase isn't queued again by a later login.
    if (const Value item = _record.take("commodity_disconnection"))
        activities::addEnterHandleData("welcome_home_purchase", item);
}

void WelcomeHome::showBoughtItem() {
    if (!_boughtItem) return;
    // The item is cleared as it is handed over, so the next common reward finds nothing to show.
    popups().popupDialogInTurn("welcome_home_purchase", Value::map({{"prize", std::exchange(_boughtItem, {})}}));
}

void WelcomeHome::onEnterTheme() const {
    if (!activities::canPlay(activityName())) return;
    // With no theme coins to give there is no guide to open, and the event alone goes out.
    if (_record.getWHThemePirzeCoins() <= 0) return activities::pushEvent(HomeEvent::FIRST_THEME);
    activities::openPopup(_record.isWHV1() ? "welcome_home_theme_guide_dialog" : "welcome_home_v2_theme_guide_pop",
                          true);
}

void WelcomeHome::onFinishSpin() {
    const int due = _record.getWHMissionCollectCount();
    // The count is stored whether it rises or falls. From 1 to 2 is new, 2 again is not; after
    // collecting down to 0, the next 1 is new again. A rise that comes while the popup can't be
    // shown is noted too, and isn't tried again.
    const bool isNew = due > std::exchange(_shownDue, due);
    if (isNew && canShowWHFirstCollect())
        activityPopups().showActivityDialog(activityName(), 0, {}, true, Value::map({{"from", "spin_auto"}}));
}

// ---- The guide ----

void WelcomeHome::setWHGuideIndex(int step, bool quiet) {
    // Set here before the server answers; setWHData protects this value for as long as the request
    // is waiting. Step 3 is kept and sent as 2.
    _record.set("guide", step - 1);
    sendRequest(kHomeGuide, Value::map({{"index", step - 1}}), {.resend = true});  // he goes on at once
    if (step != kFirstPrize) activityCenter().updateEvent("guide_index", Value::list({quiet}));
}

int WelcomeHome::getWHTid() const {
    const int theme = _record.getWHNewThemeId();
    // At level 39 the task theme is 122 whatever the record says. From level 40 the record's theme
    // is used if it is set and already downloaded; otherwise it is 122 again, with a report when
    // the download is what was lacking.
    if (User::getInstance().getLevel() < kNewTaskThemeLevel || theme == 0) return kDefaultTaskTheme;
    if (!downloads().needDownload({DOWNLOAD_TYPE::THEME, std::to_string(theme)})) return theme;
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", PID::welcome_back_v2_task}, {"tid", theme}}));
    return kDefaultTaskTheme;
}

int WelcomeHome::getWHRedCount() const {
    // The yes-or-no parts add 1 each to the counts: a daily prize, two missions, one box and the
    // promotion coins make 5.
    return _record.isWHDailyPrizeCanShow() + _record.getWHMissionCollectCount() + _record.getWHBoxCanCollectCount() +
           isWHNewTripFirstShow() + _record.isWHPromotionCoinsCollect();
}

bool WelcomeHome::isWHNewTripFirstShow() const {
    const Value& loginsToday = User::getInstance().getDailyLoginCount();
    if (!loginsToday)
        libDebug::reportClientError(REPORT_CLIENT_ERROR::DATA_ERROR, Value::map({{"msg", "isWHNewTripFirstShow"}}));
    // Without a login count the answer is no, and each such call sends a report, also when it
    // comes from getWHRedCount.
    return loginsToday && loginsToday.asInt() <= 1 && _isNewTripUnseen;
}

void WelcomeHome::resetWHNewTripFirstShow() {
    // Cleared before the event, so a listener that counts again gets the lower number.
    _isNewTripUnseen = false;
    activities::pushEvent(HomeEvent::REFRESH_NT_UPDATE_RED);
}

// ---- Collecting ----

void WelcomeHome::sendCollectWelcomeHomeDailyPrize() { activities::send(kHomeDailyPrize); }
void WelcomeHome::sendCollectWelcomeHomeDailyCoin() { activities::send(kHomeDailyCoin); }
void WelcomeHome::sendCollectWelcomeHomePrizeList(int index) {
    activities::send(kHomeBox, Value::map({{"prize_index", index}}));
}
void WelcomeHome::sendCollectWelcomeHomeThemeCoinsPrize() { activities::send(kHomeThemeCoins); }
void WelcomeHome::sendCollectWelcomeHomeCommodity() { activities::send(kHomeCommodity); }

void WelcomeHome::sendCollectWelcomeHomeMission(int64_t index, int dayIndex) {
    // Both arguments are whole numbers, so swapping them would still compile: the mission's index
    // comes first, the day second.
    activities::send(kHomeMission, Value::map({{"day_index", dayIndex}, {"mission_idx", index}}));
}

void WelcomeHome::playCollectCommonReward(Once<> callback) {
    if (_heldPrizes.empty()) return callback();
    const Value prize = _heldPrizes.front();
    // Removed before it is shown, so the callback may call this method again for the next prize.
    // An empty queue runs the callback at once, which ends such a chain.
    _heldPrizes.pop_front();
    showHomePrize(prize, std::move(callback));
}

void WelcomeHome::hold(const Value& reply, std::string_view event) {
    // The event goes out even when there is no prize, so the page can refresh either way.
    if (reply.has("prize_result")) _heldPrizes.push_back(reply["prize_result"]);
    activities::pushEvent(event);
}

void WelcomeHome::showOrHold(const Value& reply, std::string_view event) {
    if (!reply.has("welcome_home_new")) return hold(reply, event);
    // Here the event waits until the prize has been shown, while a held prize is announced first
    // and played later. The captured view is valid that long because the callers pass event
    // constants.
    showHomePrize(reply["prize_result"], [event] { activities::pushEvent(event); });
}

void WelcomeHome::onCollectWelcomeHomeDailyPrize(const Value& data) {
    setWHData(data);
    showOrHold(data, HomeEvent::COLLECT_GIFT);
    reportIfCollectedTwice(data, kHomeDailyPrize);
}

void WelcomeHome::onCollectWelcomeHomeMission(const Value& data) {
    setWHData(data);
    // Set apart from the merge, so the points are stored even if setWHData kept nothing.
    if (data.has("trans_wh_points")) _record.set("trans_wh_points", data["trans_wh_points"]);
    hold(data, HomeEvent::COLLECT_MISSION);
}

void WelcomeHome::onCollectWelcomeHomePrizeList(const Value& data) {
    setWHData(data);
    showOrHold(data, HomeEvent::COLLECT_BOX);
}

void WelcomeHome::onCollectWelcomeHomeThemeCoinsPrize(const Value& data) {
    setWHData(data);
    activities::pushEvent(HomeEvent::FIRST_THEME);
}

void WelcomeHome::onCollectWelcomeHomeDailyCoin(const Value& data) {
    // The reply isn't merged here; the day's flag is set directly.
    _record.set("collect_daily_coin_today", 1);
    activities::pushEvent(HomeEvent::REFRESH_PROMOTION_RED);
    reportIfCollectedTwice(data, kHomeDailyCoin);
}

void WelcomeHome::onCollectWelcomeHomeCommodity(const Value& data) {
    // An adopted challenge game, if there is one, gets the reply before the prize is shown. The
    // whole reply is the prize here, not a prize_result block inside it.
    if (BActivityCtl* game = challengeHub().games().adopted()) game->onCollectStore(data);
    showHomePrize(data, [] { activities::pushEvent(HomeEvent::BUY_COLLECT); });
}

}
