/*
 * Turns server replies and video outcomes into AD_SET events for the wheel, and decides when a
 * prize or a reminder is offered. A free spin goes out as a request and comes back through its
 * route; a video comes back through the ad receiver. Either way _isCellDue is set before the event
 * goes out, so a won prize stays on offer even if no wheel is open to show it. The record is read
 * afresh from ADSControl at each use; the controller itself keeps just that flag and a token for
 * the queued reminder.
 */
#include "src/Systems/AdMarquee/AdMarqueeController.h"

#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Systems/AdMarquee/AdFooterEntry.h"
#include "src/Systems/AdMarquee/AdvertiseMarqueeDialog.h"
#include "src/Systems/AdReward/AdPrize.h"
#include "src/Systems/AdReward/AdRewardController.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr const char* kFreeSpin = "get_ad_lottery_machine_free_result";
constexpr const char* kCollectCell = "collect_ad_lottery_machine_prize";
// Names the prize both in the collect request and in its reply.
constexpr const char* kCellPrize = "ad_lottery_machine_prize";

void tellWheel(std::string_view event) { EventCenter::getInstance().pushEvent(event); }
const Value& wheelRecordOf(const Value& reply) { return reply["ad_limit_info"]["ad_lottery_machine_status"]; }

// The dialog is looked up when the callback runs, not when it is made, so a video that ends after
// the wheel was closed calls nothing.
std::function<void()> callOpenWheel(void (AdvertiseMarqueeDialog::*method)()) {
    return [method] {
        if (auto* wheel = dynamic_cast<AdvertiseMarqueeDialog*>(popups().getDialog("ad_marquee_dialog")))
            (wheel->*method)();
    };
}

}

void AdMarqueeController::load() {
    route("login", &AdMarqueeController::onLogin);
    route(kFreeSpin, &AdMarqueeController::onAdLotteryMachineFreeResult);
    route(kCollectCell, &AdMarqueeController::onCollectAdLotteryMachinePrize);
    // Failure and close matter to an open wheel alone and go straight to it. Success passes
    // through the controller, which must note the won cell in any case.
    setAdReceiver(ADSource::adMarquee, {.failure = callOpenWheel(&AdvertiseMarqueeDialog::showADFailBack),
                                        .close = callOpenWheel(&AdvertiseMarqueeDialog::showADClose),
                                        .success = [this](const Value& reply) { onAdsCompleted(reply); }});
    LobbyThemeControl::getInstance().addEnterHandler("ad_marquee", [this](const Value&, Once<> next) {
        // The reminder goes before a won cell. That prize is not lost: the wheel which the
        // reminder opens calls checkRewardShow() itself.
        if (adRewards().getPushMapDataLeftNums() > 0) return checkNeedShowAdReward(std::move(next));
        checkRewardShow(std::move(next));
    });
    addLobbyEntry(adFooterEntry(AdEntry::Combined));
    adRewards().showInFooter(adFooterEntry(AdEntry::Progress));
    EventCenter::getInstance().registerEvent(EVENTNAMES::AD_SET::UPDATE_RED, "AdMarqueeController",
                                             [this] { onRecordChanged(); });
    // May fire repeatedly; the token in checkNeedShowAdReward() keeps the queue to one reminder.
    EventCenter::getInstance().registerEvent(EVENTNAMES::AD_REWARD::UPDATE_RED, "AdMarqueeController",
                                             [this] { checkNeedShowAdReward(); });
}

bool AdMarqueeController::isAvailable() const { return adControl().isLegalUser(ADType::REWARDVIDEO); }

void AdMarqueeController::onLogin() {
    // After a login the flag is rebuilt from the record, which brings back a prize won in an
    // earlier session.
    _isCellDue = wonCell().has_value();
    if (_isCellDue || adRewards().getPushMapDataLeftNums() > 0)
        LobbyThemeControl::getInstance().addEnterHandleData("ad_marquee");
}

void AdMarqueeController::onRecordChanged() {
    if (isAvailable() && !getLobbyEntry()) LobbyFooterControl::getInstance().refreshFooter();
    refreshLobbyEntry();
}

// ---- The record ----

const Value& AdMarqueeController::getLotteryMachineData() const { return adControl().getLotteryMachineData(); }
bool AdMarqueeController::checkHadFree() const { return getLotteryMachineData()["free_left_times"].asInt() > 0; }

int AdMarqueeController::getLotteryMachineDataLeftNums() const {
    constexpr int64_t kMostShown = 999;
    // Clamped before the cast, so that a huge count cannot overflow int: 1200 becomes 999, and -1
    // becomes 0.
    return static_cast<int>(std::clamp<int64_t>(getLotteryMachineData()["ad_left_times"].asInt(), 0, kMostShown));
}

std::optional<int> AdMarqueeController::wonCell() const {
    // A missing index reads as -1 and counts as no win. The range is tested first, so prizeOf() is
    // not asked for a cell outside the wheel.
    const int64_t cell = getLotteryMachineData()["result_idx"].asInt(-1);
    if (cell < 0 || cell >= WheelCells::kCount || !prizeOf(static_cast<int>(cell))) return std::nullopt;
    return static_cast<int>(cell);
}

// ---- Spinning ----

void AdMarqueeController::sendAdLotteryMachineFreeResult() {
    // Only a failure is handled here, to give the wheel its buttons back; a good reply arrives at
    // onAdLotteryMachineFreeResult() through the route.
    sendRequest(kFreeSpin, Value::map(), {.resend = true}, {this, [](const Answer& answer) {
                                                                if (!answer)
                                                                    tellWheel(EVENTNAMES::AD_SET::TRA_AD_FAILED);
                                                            }});
}

void AdMarqueeController::onAdLotteryMachineFreeResult(const Value& reply) {
    // Must come first: wonCell() below reads the record that this call updates.
    adControl().updateAdData(reply, "freelotterymachine");
    if (!wheelRecordOf(reply)) return;
    _isCellDue = wonCell().has_value();
    tellWheel(EVENTNAMES::AD_SET::ON_FREE_RESULT);
}

void AdMarqueeController::tryShowMarqueeAds() {
    if (adControl().canShowAds(ADType::REWARDVIDEO, ADSource::adMarquee)) {
        adControl().showAds(ADType::REWARDVIDEO, ADSource::adMarquee);
        return adControl().recordADBtnClick(Value::map({{"pid", PID::ad_marquee_ad_click}}));
    }
    // No video can be shown: the notice opens at once over the wheel, and the event makes the
    // wheel redraw the buttons it has just hidden.
    open("ad_marquee_loading_dialog", {}, {}, true);
    tellWheel(EVENTNAMES::AD_SET::TRA_AD_FAILED);
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", PID::ad_marquee}, {"msg", "show_ad_failed"}}));
}

void AdMarqueeController::onAdsCompleted(const Value& reply) {
    // A video that ran to its end but brought no cell is told to the wheel as a failure.
    _isCellDue = wheelRecordOf(reply)["result_idx"].asInt(-1) >= 0;
    tellWheel(_isCellDue ? EVENTNAMES::AD_SET::ADSUCCESSFUL : EVENTNAMES::AD_SET::ADFAIL);
}

float AdMarqueeController::collectPrize(const Value& prize, Button& button) {
    return collectAdPrize(prize, button, {.command = kCollectCell, .prizeField = kCellPrize});
}

void AdMarqueeController::onCollectAdLotteryMachinePrize(const Value& reply) {
    if (!reply.has(kCellPrize)) return;
    // The wheel hears of the prize from the callback, not on the arrival of the reply, so its cell
    // darkens after the reward has been handled.
    collectCommonReward(reply[kCellPrize], {.update_chips = true, .tapped = true},
                        [] { tellWheel(EVENTNAMES::AD_SET::ON_AD_PRIZE); });
}

// ---- Dialogs ----

void AdMarqueeController::open(std::string_view key, PopupData data, Once<> callback, bool overlap) {
    if (!canPlay()) return callback();
    if (overlap)
        popups().popupDialogDirectly(key, std::move(data), std::move(callback));
    else
        popups().addDialogToPopupFront(key, std::move(data), std::move(callback));
}

void AdMarqueeController::showAdMarqueeDialog(PopupData data, Once<> callback, bool overlap) {
    open("ad_marquee_dialog", std::move(data), std::move(callback), overlap);
}

void AdMarqueeController::showAdMarqueeRewardDialog(PopupData data, Once<> callback, bool overlap) {
    open("ad_marquee_reward_dialog", std::move(data), std::move(callback), overlap);
}

void AdMarqueeController::checkRewardShow(Once<> callback, bool overlap) {
    const std::optional<int> cell = wonCell();
    // The record tells which cell was won, the flag whether it is still to be shown; both are
    // needed. The flag is not cleared here but when the dialog is built, so a popup that never
    // gets that far leaves the prize due.
    if (!cell || !_isCellDue) return callback();
    showAdMarqueeRewardDialog(prizeOf(*cell), std::move(callback), overlap);
}

void AdMarqueeController::checkNeedShowAdReward(Once<> callback) {
    // The token belongs to the popup's data. While it lives a reminder is already queued, and the
    // caller just goes on.
    if (adRewards().getPushMapDataLeftNums() == 0 || !_waitingReminder.expired()) return callback();
    // The call continues after starting the download, so the callback is passed on in this pass.
    // The repeat after the download has no callback of its own.
    if (isAvailable() && !hasDownloaded() && !isDownloading())  // he has never opened the wheel
        downloadResource([this] { checkNeedShowAdReward(); });
    auto reminder = std::make_shared<bool>();
    _waitingReminder = reminder;
    showAdMarqueeDialog(PopupData(Value::map({{"need_add_progress", true}})).with(std::move(reminder)),
                        std::move(callback));
}

}
