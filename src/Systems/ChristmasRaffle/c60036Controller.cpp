/*
 * Keeps the raffle's record in step with the server and sends its commands. Statuses from login,
 * keepalive, sync and replies all pass through handleActivityData(), which stores them and counts
 * the held draws from the start again. Replies store their status first and only then tell the
 * draw or push an event, so that listeners read the new record. The draws shown so far are counted
 * in the record itself, by takeHeldDraw(). What a player is still owed at login is queued and
 * opened by showOwed() on entering.
 */
#include "src/Systems/ChristmasRaffle/c60036Controller.h"

#include "src/Common/libMM.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/Dashboard/DashboardMissions.h"
#include "src/Network/Requests.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

constexpr std::string_view kRaffleStatus = "christmas_lottery_status";
constexpr std::string_view kRaffleSpin = "christmas_lottery_spin";
constexpr std::string_view kRaffleCollect = "christmas_lottery_collect";
constexpr std::string_view kPuzzleCollect = "christmas_puzzle_collect";
constexpr std::string_view kGraphCollect = "christmas_lottery_push_graph_collect";
constexpr std::string_view kSkipSetting = "c60036_skip_spin_select";
// Written into the enter queue by handleActivityData() and read back by showOwed().
constexpr int kOwedAtMachine = 1, kOwedAtJigsaw = 2;

Value& editRaffleRecord() { return activityCenter().editActivityDataById(c60036Controller::kId, "data"); }

void sendRaffleCollect(std::string_view command, Value payload = Value::map()) {
    // The check goes by command, not by payload, so repeated taps send one request.
    if (!requests().isWaiting(command)) sendRequest(command, std::move(payload), {.resend = true, .modalForTap = true});
}

}

c60036Controller::c60036Controller() : FeatureController({DOWNLOAD_TYPE::SYSTEM, kName}) {}

void c60036Controller::load() {
    route("login", &c60036Controller::onLogin);
    route("keepalive", &c60036Controller::onStatus);
    route("status_sync", &c60036Controller::onStatus);
    route(kRaffleSpin, &c60036Controller::onChristmasLotterySpin);
    route(kRaffleCollect, &c60036Controller::onChristmasLotteryCollect);
    route(kPuzzleCollect, &c60036Controller::onChristmasPuzzleCollect);
    route(kGraphCollect, &c60036Controller::onChristmasLotteryPushGraphCollect);
    activities::addEnterHandler(kName, [this](const Value& entry, Once<> next) { showOwed(entry, std::move(next)); });
}

bool c60036Controller::isAvailable() const { return activityCenter().getActivityLeftTime(kName) > 0; }

void c60036Controller::showScreen(std::string_view key, const Value& data, Once<> callback) const {
    // The callback must run even when nothing opens: the enter queue and the machine's dialog both
    // wait for it to go on.
    if (!canPlay()) return callback();
    popups().popupDialogDirectly(key, data, std::move(callback));
}

void c60036Controller::showOwed(const Value& entry, Once<> next) const {
    const bool isJigsaw = entry["type"].asInt() == kOwedAtJigsaw;
    showScreen(isJigsaw ? RAFFLE_SCREEN::JIGSAW : RAFFLE_SCREEN::MACHINE, {}, std::move(next));
}

// ---- The record ----

Value c60036Controller::record() const { return activityCenter().getActivityDataById(kId, "data"); }

// Counts the kinds of piece held, not the copies: 2, 0, 1 gives 2.
int c60036Controller::countPieces(std::string_view jigsaw) const {
    const Value pieces = record()[jigsaw];
    int held = 0;
    for (const Value& piece : pieces.items()) held += piece.asNumber() > 0;
    return held;
}

bool c60036Controller::isJigsawComplete(std::string_view jigsaw) const {
    const auto size = static_cast<int>(record()[jigsaw].size());
    // Without the size check, a record that has no such jigsaw would count as complete, with 0 of
    // 0 pieces.
    return size > 0 && countPieces(jigsaw) == size;
}

bool c60036Controller::canCollectPushGraph() const {
    // Both fields must be present, so that a record without them is not taken for a reached
    // target.
    const Value status = record();
    return status.has("push_graph") && status.has("push_graph_target") &&
           status["push_graph"].asNumber() >= status["push_graph_target"].asNumber();
}

Value c60036Controller::getRazododUzederezuTokenByIndex(int index) const {
    const Value tokens = record()["razodod_uzederezu"];
    // The index only decides whether there is a token; the amount is the same for each mission
    // that has one.
    if (!tokens || dashboardMissions().isExtraMission(index)) return {};
    return Value::map({{"christmas_token", tokens[0]}});
}

void c60036Controller::setBCCollcetData(Value status) {
    activityCenter().clearActivityDataById(kId, "bc_data");
    // Stored apart from "data", so record() does not show this status while it waits.
    activityCenter().setActivityDataById(kId, "bc_data", std::move(status));
}

Value c60036Controller::getBCCollcetData() const { return activityCenter().getActivityDataById(kId, "bc_data"); }

void c60036Controller::handleActivityData(const Value& status, bool isLogin) {
    // A reply without a status leaves the record as it is.
    if (!status.isMap()) return;
    // Must be compared before the new status is stored, because record() returns the new one
    // afterwards.
    const bool isNewForMissions = status["razodod_uzederezu"] != record()["razodod_uzederezu"];
    activityCenter().setActivityDataById(kId, "data", status);
    // Held draws are shown from the first again after each status that brings them.
    if (getDisconnectSpin()) editRaffleRecord().edit("disconnect").set("spin_idx", 0);
    // The reply with the token comes before the status that takes it off the other missions.
    if (isNewForMissions) activities::pushEvent(EVENTNAMES::CHRISTMAS_RAFFLE::COLLECT_TOKEN);
    if (!isLogin) return;
    // At most one screen is queued. The machine goes first, so a complete jigsaw is queued only
    // when no draws or graph prize are waiting.
    if (getDisconnectSpin() || canCollectPushGraph())
        activities::addEnterHandleData(kName, Value::map({{"type", kOwedAtMachine}}));
    else if (isJigsawComplete("gold") || isJigsawComplete("silver"))
        activities::addEnterHandleData(kName, Value::map({{"type", kOwedAtJigsaw}}));
}

void c60036Controller::collectToken(const Value& data) {
    // A field is copied only if the record already has it, so this never begins a record before
    // the first status. The event goes out either way.
    for (const char* field : {"token", "christmas_lottery_pay_item", "one_dollar"})
        if (record().has(field) && data.has(field)) editRaffleRecord().set(field, data[field]);
    activities::pushEvent(EVENTNAMES::CHRISTMAS_RAFFLE::COLLECT_TOKEN);
}

bool c60036Controller::canSkipSpin() const { return libMM::getIntegerForKey(kSkipSetting) == 1; }
void c60036Controller::setSkipSpinSelect(bool status) { libMM::setIntegerForKey(kSkipSetting, status ? 1 : 0); }

// ---- Held draws ----

size_t c60036Controller::getDisconnectSpinIdx() const {
    return static_cast<size_t>(record()["disconnect"]["spin_idx"].asInt());
}

// Needs a draw that is still unshown and does not check for one; callers look at the count or have
// just received a fresh list. The server's places start at 0 and the reel's at 1: with 2 shown and
// draws 4, 0, 7, it returns idx 3 and reward_idx 8 and leaves the count at 3.
RaffleResult c60036Controller::takeHeldDraw() {
    const size_t shown = getDisconnectSpinIdx();
    editRaffleRecord().edit("disconnect").set("spin_idx", shown + 1);
    return {.idx = static_cast<int>(shown + 1), .reward_idx = static_cast<int>(getDisconnectSpin()[shown].asInt() + 1)};
}

Value c60036Controller::getSpinReward() const {
    const Value rewards = getAllReward(), held = getDisconnectSpin();
    Value sum = Value::map();
    // Adds up all held draws, shown or not, and a reward drawn twice counts twice. The drawn
    // numbers index the list directly, from 0.
    for (const Value& drawn : held.items()) mergeCommonReward(rewards[drawn.asInt()], sum);
    return sum;
}

// ---- Commands ----

void c60036Controller::sendChristmasLotterySpin(int num) {
    // A real reply arrives through the route set in load(). This covers the case without an
    // answer, where the draw would otherwise stay busy and the reel keep running.
    const auto endIfRefused = [this](const Answer& answer) {
        if (!answer) draw.onError("refused");
    };
    requests().send(kRaffleSpin, Value::map({{"num", num}}), {.resend = true}, {}, {.answered = endIfRefused});
}

void c60036Controller::sendChristmasLotteryCollect() { sendRaffleCollect(kRaffleCollect); }
void c60036Controller::sendChristmasLotteryPushGraphCollect() { sendRaffleCollect(kGraphCollect); }
// Looks at the draws' collect alone; a graph or jigsaw collect does not hold up the machine.
bool c60036Controller::isCollecting() const { return requests().isWaiting(kRaffleCollect); }

void c60036Controller::sendChristmasPuzzleCollect(std::string_view puzzle_type) {
    if (!puzzle_type.empty()) sendRaffleCollect(kPuzzleCollect, Value::map({{"puzzle_type", puzzle_type}}));
}

// ---- Replies ----

void c60036Controller::onLogin(const Value& data) { handleActivityData(data[kRaffleStatus], true); }
void c60036Controller::onStatus(const Value& data) { handleActivityData(data[kRaffleStatus], false); }

void c60036Controller::onChristmasLotterySpin(const Value& data) {
    // After a reset() no request is on record, so a late reply is dropped together with its
    // status.
    if (!draw.hasRequested()) return;
    // Has to come first, since the check below and onDrawn() both read the held draws from the
    // record.
    onStatus(data);
    if (data.has("err_code") || getDisconnectSpin().empty())
        draw.onError(data["err_code"].asText("no draws"));
    else
        draw.onDrawn();
}

void c60036Controller::onChristmasLotteryCollect(const Value& data) {
    onCollected(data, EVENTNAMES::CHRISTMAS_RAFFLE::RECV_LOTTERY_COLLECT);
}

void c60036Controller::onChristmasPuzzleCollect(const Value& data) {
    onCollected(data, EVENTNAMES::CHRISTMAS_RAFFLE::RECV_PUZZLE_COLLECT);
}

void c60036Controller::onChristmasLotteryPushGraphCollect(const Value& data) {
    onCollected(data, EVENTNAMES::CHRISTMAS_RAFFLE::RECV_GRAPH_COLLECT);
}

void c60036Controller::onCollected(const Value& data, std::string_view event) {
    onStatus(data);
    // Draws and jigsaws show their prize before it is asked for.
    const bool wasShown = event != EVENTNAMES::CHRISTMAS_RAFFLE::RECV_GRAPH_COLLECT;
    // Only the graph's prize gets a dialog here. Without a prize in the reply nothing is credited,
    // but the event still goes out.
    if (data["prize"].isMap()) collectCommonReward(data["prize"], {.update_chips = true, .mute_dialog = wasShown});
    activities::pushEvent(event);
}

}
