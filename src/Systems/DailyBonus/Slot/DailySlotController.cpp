#include "src/Systems/DailyBonus/Slot/DailySlotController.h"

#include "engine/storage/Files.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Common/ServerClock.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Reward/TapCollect.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Store/PurchaseCollector.h"
#include "src/Systems/DailyBonus/DailyBonusController.h"
#include "src/Systems/DailyBonus/Slot/DailyBonusWheelDialog.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr const char* kCollectWin = "collect_soc";
constexpr std::string_view kResultEnded = "daily_slot_result";

DailyBonusWheelDialog* openWheel() { return dynamic_cast<DailyBonusWheelDialog*>(popups().getDialog("wheel")); }

bool isSlotOpen() {
    return openWheel() || popups().getDialog("wheel_loading") || popups().getDialog("soc_booster_sale");
}

}

void DailySlotController::load() {
    route("login", &DailySlotController::onLogin);
    for (const char* command :
         {"keepalive", "enter_lobby", "collect_store", "collect_daily_bonus", "get_soc_premium", kCollectWin})
        route(command, &DailySlotController::onReply);
    loadVideos();
    LobbyThemeControl::getInstance().addEnterHandler("uncollect_soc", [this](const Value&, Once<> next) {
        if (!owesPaidSpin()) return next();
        play(Value::map({{"from_login", true}}), std::move(next));
    });
}

void DailySlotController::onLogin(const Value& reply) {
    onReply(reply);
    // A purchase that was never collected comes again, and opens the slot by itself.
    if (owesPaidSpin() && reply["login_reward"]["type"] != "golden_wheel")
        LobbyThemeControl::getInstance().addEnterHandleData("uncollect_soc");
}

void DailySlotController::onReply(const Value& reply) {
    for (const bool isDeluxe : {false, true}) {
        const Value& record = reply[isDeluxe ? "soc_premium_data" : "soc_data"];
        if (!record.isMap()) continue;
        if (_state.collected.contains(record["win_info"]["id"].asInt())) return;  // overtaken by its own collect
        spin(isDeluxe) = {record};
        updateEvent(kResultEnded);
    }
    if (!reply["daily_slot"].has("ready_ts")) return;
    _state.block = reply["daily_slot"];
    _state.paidSpins = _state.block["paid_spins"].asInt();
    dailyBonus().refreshLobbyEntry();
}

// ---- The way in ----

/// Until the answer to COLLECT the record still tells of the spin that it has used up.
bool DailySlotController::isReady() const {
    return owesPaidSpin() || (_state.block && getTimeLeft() <= 0 && !requests().isWaiting(kCollectWin));
}

double DailySlotController::getTimeLeft() const {
    return std::max(0.0, _state.block["ready_ts"].asNumber() - getServerTime() / 1000);
}

void DailySlotController::play(Value data, Once<> closed) {
    if (!isReady() || isSlotOpen()) return closed();
    if (owesPaidSpin()) {
        data.set("from_uncollect_store", true);
        data.set("show_state", DailyBonusWheelDialog::kBoughtSpin);
    } else if (_state.block.has("sale") && getBoosterSale().has("item_id") &&
               dailyBonus().getTimeLeft(BonusBooster::SlotBlast) <= 0) {
        return popups().popupDialogDirectly("soc_booster_sale", data, std::move(closed));
    }
    showLoadingWheelDialog(data, std::move(closed));
}

void DailySlotController::showLoadingWheelDialog(const Value& data, Once<> closed) {
    popups().popupDialogDirectly("wheel_loading", data, std::move(closed));
}

bool DailySlotController::getSocGeSpecialLoading() const {
    return owesPaidSpin() || dailyBonus().getTimeLeft(BonusBooster::SlotBlast) > 0;
}

const Value& DailySlotController::getBoosterSale() const { return dailyBonus().getOffer(BonusBooster::SlotBlast); }

// ---- The machine ----

const Value& DailySlotController::machine() const {
    if (!_machine) _machine = json::parse(app().files().read("config/daily_slot.json").value_or(""));
    return _machine;
}

dailySlotRules::Factors DailySlotController::getFactors(bool isDeluxe) const {
    const Value& ofSpin = spin(isDeluxe).data["factors"];
    return dailySlotRules::Factors::read(ofSpin ? ofSpin : _state.block["factors"]);
}

double DailySlotController::getDeluxeWheelMul() const {
    const bool isForVideo = !owesPaidSpin() && isSocShowAdsUI();
    return std::max(1.0, _state.block[isForVideo ? "video_multiplier" : "deluxe_multiplier"].asNumber());
}

void DailySlotController::refreshJackpot() const { JackpotControl::getInstance().setJackpot(_state.block["jp_data"]); }

// ---- Results ----

void DailySlotController::collectDailyBonus() {
    constexpr int kDailySlotType = 8;
    requestResult(false, "collect_daily_bonus", Value::map({{"type", kDailySlotType}, {"collect_type", 0}}));
}

void DailySlotController::collectSocPurchase() {
    if (getSocWinInfo(true) || requests().isWaiting("get_soc_premium")) return;
    requestResult(true, "get_soc_premium", Value::map({{"collect_type", 0}}));
}

void DailySlotController::requestResult(bool isDeluxe, std::string_view command, Value payload) {
    spin(isDeluxe).hasFailed = false;
    const auto ended = [this, isDeluxe](const Answer&) {
        spin(isDeluxe).hasFailed = !getSocWinInfo(isDeluxe);
        updateEvent(kResultEnded);
    };
    sendRequest(command, std::move(payload), {.resend = true}, {this, ended});
}

std::optional<dailySlotRules::SpinResult> DailySlotController::getSocWinInfo(bool isDeluxe) const {
    return dailySlotRules::SpinResult::read(spin(isDeluxe).data["win_info"]);
}

void DailySlotController::listenDailyBonusWinInfo(const Tracked* view, std::function<void()> call) {
    listenEvent(kResultEnded, view, [call = std::move(call)](const Value&) { call(); });
}

// ---- Collecting ----

float DailySlotController::collectSOC(bool isDeluxe, const dailySlotRules::SpinResult& result, const Node* button) {
    if (result.row > 0 && tempLog["payValues"][dailySlotRules::kRows - result.row] != result.win)
        libDebug::reportClientWarn(REPORT_CLIENT_ERROR::DATA_ERROR, Value(tempLog).set("total_win", result.win));

    _state.collected.insert(result.id);
    if (isDeluxe) {
        _state.paid = {};
        _state.paidSpins = std::max<int64_t>(0, _state.paidSpins - 1);
    } else {
        _state.free.data.erase("win_info");
    }
    return collectAtTap({.command = kCollectWin,
                         .payload = Value::map({{"is_deluxe", isDeluxe ? 1 : 0}, {"id", result.id}}),
                         .coins = result.win,
                         .button = button,
                         .prizeField = "soc_prize"});
}

void DailySlotController::handleWheelCollect(bool isAfterLogin, bool isClickReward) const {
    send_codeInfo(
        Splunk_Type::RECORD,
        Value::map({{"pid", PID::soc}, {"is_after_login", isAfterLogin}, {"is_click_reward", isClickReward}}));
    dailyBonus().refreshDailyBonusCount();
}

// ---- The deluxe spin ----

bool DailySlotController::isCanPlayHeightSoc() const {
    return owesPaidSpin() || getSocData().has("item_id") || isSocShowAdsUI();
}

void DailySlotController::buySpin(const Value& offer) {
    PurchaseControl& purchases = PurchaseControl::getInstance();
    if (!offer.has("item_id") || purchases.isPurchaseState() || popups().getDialog("purchase_wait")) return;
    purchases.buy({.storeId = offer["item_id"].asInt(), .buyTag = TAG_BUY_WHEEL});
}

bool DailySlotController::onSpinBought(const Value& purchase) {
    PurchaseControl& purchases = PurchaseControl::getInstance();
    purchases.resumeDisconnectData(purchases.checkDisconnectData(purchase["order_id"].text()));
    purchaseCollector().giveVipPoints(purchase);
    _state.paidSpins = std::max<int64_t>(1, _state.paidSpins);
    if (DailyBonusWheelDialog* wheel = openWheel()) wheel->showGoldenWheelPlayState();
    return isSlotOpen();
}

void DailySlotController::loadVideos() {
    const auto brokenOff = [this] {
        endVideo();
        if (DailyBonusWheelDialog* wheel = openWheel()) wheel->showADFailBack();
    };
    setAdReceiver(ADSource::SlotOfCash, {.failure = brokenOff,
                                         .close = [this] { endVideo(); },
                                         .success = [this](const Value& reply) { onVideoPaid(reply); }});
    setAdReceiver(ADSource::WheelCollect, {.success = [](const Value&) {
                      if (DailyBonusWheelDialog* wheel = openWheel()) wheel->showADSuccessBack();
                  }});
}

bool DailySlotController::isSocShowAdsUI() const { return adControl().allowShowAd(ADSource::SlotOfCash); }

void DailySlotController::tryShowSOCAds(std::function<void()> ended) {
    if (!isSocShowAdsUI()) return ended();
    _state.videoEnded = std::move(ended);
    adControl().showAds(ADType::REWARDVIDEO, ADSource::SlotOfCash);
}

void DailySlotController::endVideo() {
    if (const auto ended = std::exchange(_state.videoEnded, {})) ended();
}

/// The reply's `soc_data` holds the deluxe result: it is never taken for that of a free spin.
void DailySlotController::onVideoPaid(const Value& reply) {
    onReply(Value::map({{"soc_premium_data", reply["soc_data"]}, {"daily_slot", reply["daily_slot"]}}));
    EventCenter::getInstance().pushEvent(EVENTNAMES::FREE_BONUS::SOC_ADSUCCESSFUL);
}

}
