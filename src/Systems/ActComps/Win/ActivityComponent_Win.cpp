/*
 * Keeps what the server says about several win features in one shared state, tells their icons by
 * events, and opens their popups. setData takes the blocks of general replies, while the routes
 * set up in load take the answers to direct requests. Both go through the same helpers, which
 * store a block first and announce or show it afterwards. The wheel's popups are filled from that
 * stored state, so the order matters.
 */
#include "src/Systems/ActComps/Win/ActivityComponent_Win.h"

#include "src/Common/libMM.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActComps/ActivityComponents.h"

namespace ravo {

namespace {

constexpr std::string_view kBoostLimitReachedKey = "boosted_win_reached_limit";

}

ActivityComponent& components::Win() { return activity<ActivityComponent_Win>(); }

void ActivityComponent_Win::load() {
    // The block is kept before the popup opens, because showWonWheel uses its argument only to
    // choose the popup, which then reads the stored wheel.
    addRoute("collect_jackpot_wheel", [this](const Value& data) {
        keepJackpotWheel(data["jackpot_wheel"]);
        showWonWheel(data["jackpot_wheel"]);
    });
    addRoute("collect_activity20108",
             [this](const Value& data) { updateBalloonChallengeThemeNode(data["activity20108"]); });
    sideIcons().add({.activity = "rocket_up"});
    loadWinPopups();
}

// Blocks that are not in the reply are mostly passed over, so one reply can update a single
// feature. Where the reply comes from decides what may pop up and when.
void ActivityComponent_Win::setData(const Value& data, std::string_view from) {
    if (const Value& match = data["jackpot_match"]) {
        _state.jackpotAgain = match["total_win"];
        _state.jackpotAgain_limit = match["limit_times"];
        activities::pushEvent(EVENTNAMES::ACTIVITY_THEME::C_UPDATE_JACKPOT_AGAIN);
    }
    setBoostedWins(data["boosted_wins"]);
    // The amount is only noted here, and only from these two sources. It waits in the state until
    // showBoostedWinsBigWin is called.
    if ((from == FROM::COLLECT_COINS || from == FROM::BATCH_SPIN) && data["boosted_wins_pop"]["pop"] == 1)
        _state.first_boosted_win = data["boosted_wins_pop"]["first_boosted_win"].asNumber();
    if (keepBlock(data["cashback_rocketup"], _state.rocketUp))
        activities::pushEvent(EVENTNAMES::ACTIVITY_THEME::C_UPDATE_ROCKET_UP);
    keepJackpotWheel(data["jackpot_wheel"]);
    // In the lobby its page offers the spin.
    if (from != FROM::LOGIN && from != FROM::KEEP_ALIVE) showWonWheel(data["jackpot_wheel"]);
    keepBlock(data["jackpot_again_flag"], _state.jackpotAgainData);
    // No event goes out on this path, so the icon does not give away the spin's result early.
    if (from == FROM::BATCH_SPIN)
        keepBlock(data["activity20108"], _state.activity20108);  // the icon follows when the spin has ended
    else
        updateBalloonChallengeThemeNode(data["activity20108"]);
}

// ---- Jackpot again ----

std::pair<double, double> ActivityComponent_Win::getJackpotAgainLimit() const {
    // The limit is given twice, as coins and as a multiple of the bet: a bet of 200 with 50 times
    // gives 10,000 and 50.
    const double times = _state.jackpotAgain_limit.asNumber();
    return {activityCenter().curBet * times, times};
}

void ActivityComponent_Win::keepJackpotWheel(const Value& record) {
    Value& wheel = _state.jackpotWheelData;
    takeFields(record, wheel, {"wheel_list", "limit_times"});
    // Listeners are told only when the limit itself came, not when just the result of a spin did.
    if (record.has("limit_times")) activities::pushEvent(EVENTNAMES::ACTIVITY_THEME::C_UPDATE_JACKPOT_AGAIN_WHEEL);
    takeFields(record, wheel, {"total_win", "max_times", "display_list", "max_bet", "first_play", "win_index"});
}

// A missing win_index reads as -1 and shows nothing, while 0 is a real win. A missing first_play
// reads as 1 and opens the game; only a value below 1 goes straight to the reward.
void ActivityComponent_Win::showWonWheel(const Value& record) {
    if (record["win_index"].asInt(-1) < 0) return;
    if (record["first_play"].asInt(1) < 1)
        showJackpotWheelRewardDialog();
    else
        showJackpotWheelGameDialog();
}

// Empty when the server has not said, which a caller can tell apart from a stored 0.
std::optional<int> ActivityComponent_Win::getJackpotWheelFirstPlay() const {
    const Value& played = _state.jackpotWheelData["first_play"];
    return played ? std::optional(static_cast<int>(played.asInt())) : std::nullopt;
}

// What the caller passes goes before the stored wheel, field by field. So an empty data shows the
// wheel as last kept, with the multiple taken from limit_times and the time left from the
// activity.
Value ActivityComponent_Win::wheelPopupData(const Value& data, std::initializer_list<const char*> fields) const {
    Value shown = Value::map({{"multi_bet", _state.jackpotWheelData["limit_times"]},
                              {"left_time", activityCenter().getActivityLeftTime("jackpot_again_wheel")}});
    takeFields(data, shown, {"multi_bet", "left_time"});
    for (const char* field : fields) shown.set(field, data.has(field) ? data[field] : _state.jackpotWheelData[field]);
    return shown;
}

void ActivityComponent_Win::showJackpotWheelGameDialog(bool overlap, const Value& data, Once<> callback) {
    activities::openPopup(
        "jackpot_again_wheel_game", overlap,
        wheelPopupData(data, {"wheel_list", "win_index", "limit_times", "max_times", "display_list", "max_bet"}),
        std::move(callback), activities::Queue::Front);
}

void ActivityComponent_Win::showJackpotWheelRewardDialog(bool overlap, const Value& data, Once<> callback) {
    Value shown = wheelPopupData(data, {"total_win", "max_times", "max_bet"});
    // These two have one source each: the bet comes only from the caller and first_play only from
    // the stored wheel, whatever the data says.
    shown.set("current_bet", data["current_bet"].asNumber()).set("first_play", _state.jackpotWheelData["first_play"]);
    activities::openPopup("jackpot_again_wheel_reward", overlap, shown, std::move(callback), activities::Queue::Front);
}

void ActivityComponent_Win::showJackpotWheelMaxDialog(const Value& data, Once<> callback) {
    activities::openPopup("jackpot_again_wheel_max", true, data, std::move(callback));
}

void ActivityComponent_Win::showJackpotWheelInfoDialog(const Value& data, Once<> callback) {
    activities::openPopup("jackpot_again_wheel_info", true, data, std::move(callback));
}

// ---- Boosted wins ----

void ActivityComponent_Win::setBoostedWins(const Value& record) {
    if (!keepBlock(record, _state.boostedWins)) return;
    activities::pushEvent(EVENTNAMES::ACTIVITY_THEME::C_UPDATE_BOOSTED_WINS);
    if (!record.has("win") || record["win"].asNumber() < StoreControl::getInstance().getBoostedWinsLimit()) return;
    if (libMM::getIntegerForKey(kBoostLimitReachedKey) != 0) return;
    libMM::setIntegerForKey(kBoostLimitReachedKey, 1);
    activityPopups().showActivityDialog("boosted_wins", 0);
}

// Compares only the first offer of each of the store's two lists. The 0.0 is the floor when
// neither names a benefit; 0.2 and 0.5 give 0.5.
double ActivityComponent_Win::getBoostedWinsMaxRatio() {
    const StoreControl& store = StoreControl::getInstance();
    return std::max({0.0, store.getPurchaseItems()[0]["boosted_win_benefit"].asNumber(),
                     store.getChipsItemsInfo()[0][0]["boosted_win_benefit"].asNumber()});
}

void ActivityComponent_Win::showBoostedWinsBigWin() {
    // The amount is cleared as it is read, so a second call shows nothing until a reply brings a
    // new one.
    if (const std::optional<double> coins = std::exchange(_state.first_boosted_win, {}))
        activities::openPopup("boosted_wins_big_win_popup", false, Value::map({{"coins", *coins}}));
}

// Turning off a flag that was not on is not sent. Going from on to off sends 0, and turning it on
// is sent each time, even when it was on already.
void ActivityComponent_Win::sendBoostedWinsBigWinFlag(bool flag) {
    const bool wasSet = std::exchange(_state.boosted_win_flag, flag);
    if (flag || wasSet) activities::ask("set_boosted_win_flag", Value::map({{"flag", flag ? 1 : 0}}));
}

// ---- The balloon challenge ----

void ActivityComponent_Win::updateBalloonChallengeThemeNode(const Value& record) {
    if (keepBlock(record, _state.activity20108))
        activities::pushEvent(EVENTNAMES::ACTIVITY_THEME::C_UPDATE_BALLOON_CHALLENGE);
}

// When the sale is not on offer the callback runs at once, so whoever waits for the popup to close
// can still go on.
void ActivityComponent_Win::showBalloonChallengeOverLap(bool overlap, Once<> callback) {
    if (_state.activity20108["purchase"] != 1) return callback();
    activities::openPopup("balloon_challenge_sale_popup", overlap, {}, std::move(callback));
}

// Opens only while balloons can still be added; at 0 or without the field the callback runs
// straight away, as for the sale.
void ActivityComponent_Win::showBalloonChallengeBuy(bool overlap, Once<> callback) {
    if (_state.activity20108["add_balloon_limit_num"].asNumber() <= 0) return callback();
    activities::openPopup("balloon_challenge_buy_popup", overlap, {}, std::move(callback));
}

}
