/*
 * Keeps the two box offers in step with the server and decides when their popups, lobby cards and
 * header mark change. setData sorts the incoming blocks by the occasion they came with, stores
 * them, and either asks for a popup or leaves an entry for the lobby. A purchase's reply only sets
 * wasBought; the prize popup follows when afterCollectCommonReward runs. Picks, collects and
 * refreshes go out as commands, and their replies come back through the routes set up in load.
 */
#include "src/Systems/ActComps/BlindBox/ActivityComponent_BlindBox.h"

#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/Systems/ActComps/BlindBox/BlindBoxViews.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

constexpr const char* kBlindBox = "blind_box_promotion";  // also its package, timer group and lobby entry
constexpr std::string_view kAfterSlotEntry = "blind_box_promotion_pop";
constexpr std::string_view kStandingProducts = "blind_box_promotion_store_info";
constexpr int64_t kLastMinutes = 1200, kAfterFirstMinutes = 6000;  // seconds left of an offer of two hours

void refreshStoreList() { activities::pushEvent(EVENTNAMES::STORE::REFRESH_STORE_ITEM_LIST); }
void refreshBuyButtonMark() { activities::pushEvent(EVENTNAMES::HEADER::BUY_BTN_REFRESH); }

void refreshBoxCards(std::string_view tag) {
    LobbyThemeControl::getInstance().setLobbyViewRefreshTag(tag);
    LobbyThemeControl::getInstance().refreshLobbyThemeView();
}

/// Returns false when it is there already.
bool fetchBoxPackage() {
    if (activities::isInstalled(kBlindBox)) return false;
    downloads().downloadRes({.package = {DOWNLOAD_TYPE::SYSTEM, kBlindBox}});
    return true;
}

// Calls back at once when nothing is owed or the popup is already open, so that a caller who
// counts the answers is not left waiting.
void showBoxPrize(const MysteryBox& box, Once<> callback) {
    if (!box.owesPrize() || popups().getDialog(box.collectPopupKey())) return callback();
    popups().popupDialogDirectly(box.collectPopupKey(), box.record, std::move(callback));
}

}

ActivityComponent& components::BlindBox() { return activity<ActivityComponent_BlindBox>(); }

void ActivityComponent_BlindBox::load() {
    HeaderFooterControl::getInstance().addHeaderPart(
        [](Node& header) { addBlindBoxMark(header.item("root.btn_buy")); });
    route("pick_blind_box", &ActivityComponent_BlindBox::setBlindBoxPromotionOpen);
    route("collect_blind_box_prize", &ActivityComponent_BlindBox::onCollectBlindBoxPromotionPrize);
    route("refresh_blind_box", &ActivityComponent_BlindBox::onRefreshBlindBoxPromotionData);
    // Both entries lead to the same handler; they differ only in the occasion that adds them, a
    // login or the return from a slot.
    for (const std::string_view entry : {std::string_view(kBlindBox), kAfterSlotEntry})
        activities::addEnterHandler(entry, [this](const Value&, Once<> next) { showInLobby(std::move(next)); });
    addMysteryBoxPopups(_standing, [this] { return getBlindBoxPromotionLeftTime(); });
    addMysteryBoxPopups(_halloween, [this] { return getHalloweenBoxPromotionLeftTime(); });
}

// wasBought survives this, as MysteryBox::reset leaves it alone. Clearing _state also forgets
// markShown, so the next offer on sale reports its mark as changed.
void ActivityComponent_BlindBox::reset() {
    _standing.reset();
    _halloween.reset();
    _state = {};
}

// ---- Records ----

void ActivityComponent_BlindBox::setData(const Value& data, std::string_view from) {
    if (const Value& record = data[_halloween.recordKey]) takeHalloweenBox(record, from);

    // The products are stored before the record, because takeStandingBox may ask for the popup,
    // and that closes itself when its box has no products. They lie at the top of the data after a
    // spin or a slot, but under store_info at login and keep-alive.
    Value products;
    if (from == FROM::BATCH_SPIN || from == FROM::OUT_OF_THEME) products = data[kStandingProducts];
    if (from == FROM::LOGIN || from == FROM::KEEP_ALIVE) products = data["store_info"][kStandingProducts];
    if (products) setBlindBoxPromotionStoreInfo(products);

    if (const Value& record = data[_standing.recordKey]) takeStandingBox(record, from);
}

void ActivityComponent_BlindBox::takeHalloweenBox(const Value& record, std::string_view from) {
    setHalloweenBoxPromotionData(record);
    if (from == FROM::COLLECT_STORE || from == FROM::KEEP_ALIVE) refreshStoreList();
    if (from == FROM::COLLECT_STORE && record["collect_flag"].asInt() == 1) _halloween.wasBought = true;
    // The entry is shared with the standing box: showInLobby looks after the prizes of both.
    if (from == FROM::LOGIN && _halloween.owesPrize()) activities::addEnterHandleData(kBlindBox);
}

// A spin puts the popup at the front of the queue, while a login and the return from a slot leave
// it to the lobby. After a slot the package is fetched right away, since
// showBlindBoxPromotionDialog skips the popup while it is missing.
void ActivityComponent_BlindBox::takeStandingBox(const Value& record, std::string_view from) {
    setBlindBoxPromotionData(record);
    if (from == FROM::BATCH_SPIN) {
        showBlindBoxPromotionDialog(Value::map({{"is_front", true}}), Value::map({{"from", "out_of_coin"}}));
    } else if (from == FROM::LOGIN) {
        activities::addEnterHandleData(kBlindBox);
    } else if (from == FROM::OUT_OF_THEME) {
        fetchBoxPackage();
        activities::addEnterHandleData(kAfterSlotEntry);
    } else if (from == FROM::COLLECT_STORE && record["collect_flag"].asInt() == 1) {
        _standing.wasBought = true;
    }
}

// Stores the record and arms the timer for the next refresh. When the timer fires, the server is
// asked again, and the reply comes back to this method, which can arm the next one.
void ActivityComponent_BlindBox::setBlindBoxPromotionData(const Value& record) {
    keepBlock(record, _standing.record);
    keepBlock(_standing.record["end_ts"], _state.end_ts);
    if (keepBlock(_standing.record["refresh_end_ts"], _state.refresh_end_ts) && _state.refresh_end_ts.asInt() != 0) {
        const auto delay = static_cast<double>(getBlindBoxPromotionLeftTimeTestB());
        // The old timer goes first, so that a new refresh time replaces it instead of adding a
        // second request.
        timers().unscheduleGroup(kBlindBox);
        timers().addCallFunc(
            "refresh", delay, [this] { sendRefreshBlindBoxPromotionData(); }, kBlindBox);
    }
    refreshStoreList();
    refreshBuyButtonMark();
}

void ActivityComponent_BlindBox::setBlindBoxPromotionStoreInfo(const Value& record) {
    keepBlock(record, _standing.products);
    refreshBuyButtonMark();
}

void ActivityComponent_BlindBox::setBlindBoxStoreInfo(const Value& store_info) {
    keepBlocks(store_info,
               {{kStandingProducts, _standing.products}, {"blind_box_activity_store_info", _halloween.products}});
}

bool ActivityComponent_BlindBox::isBlindBoxPromotionAvailable() const {
    return getBlindBoxPromotionLeftTime() > 0 && _standing.isOnSale() && isTriggered();
}

bool ActivityComponent_BlindBox::isHalloweenBoxPromotionAvailable() const {
    return getHalloweenBoxPromotionLeftTime() > 0 && _halloween.isOnSale();
}

// ---- The header's mark ----

bool ActivityComponent_BlindBox::isBlindBoxPromotionShowSpine() const {
    const int64_t left = getBlindBoxPromotionLeftTime();
    // With 6500 or 900 seconds left the mark shows, with 3000 it does not.
    return _standing.products && left > 0 && (left <= kLastMinutes || left > kAfterFirstMinutes);
}

// Asking changes the state: a change is reported to the first caller only, so a second regular
// caller would take it from the header. The first call for an offer on sale returns 1 even if the
// mark stays hidden, as nothing was told before. After that it returns 1 when the time left falls
// to 6000 and again at 1200.
int ActivityComponent_BlindBox::getBlindBoxPromotionState() {
    // What counts is whether markShown holds a value, not which one, so a finished offer is
    // reported once even if its mark was last hidden.
    if (_standing.isFinished()) return std::exchange(_state.markShown, std::nullopt) ? 1 : 0;
    if (!_standing.isOnSale() || !isTriggered()) return 0;
    const bool shows = isBlindBoxPromotionShowSpine();
    return std::exchange(_state.markShown, shows) != shows ? 1 : 0;
}

// ---- Popups ----

void ActivityComponent_BlindBox::showBlindBoxPromotionDialog(const Value& config, const Value& data, Once<> callback) {
    // Without the package the popup is given up for this time: the download starts and the
    // callback runs immediately, so a queue behind it moves on.
    if (fetchBoxPackage()) return callback();
    // Only the presence of the keys counts; is_front set to false would still make the popup wait.
    const bool waits = config.has("is_front") || config.has("is_tail");
    // Without a suffix the key is "blind_box_promotion_popup", the one that addMysteryBoxPopups
    // registers for the standing box.
    activities::openPopup("blind_box_promotion_" + config["suffix"].asText("popup"), !waits, data ? data : Value::map(),
                          std::move(callback),
                          config.has("is_front") ? activities::Queue::Front : activities::Queue::Tail);
}

void ActivityComponent_BlindBox::showBlindBoxPromotionCollect(Once<> callback) {
    // Both boxes share one counter on the heap, since the closure is copied for each call. If one
    // box owes its prize, the other takes the count from 2 to 1 at once, and the closing popup
    // takes it to 0.
    const auto closed = [left = std::make_shared<int>(2), done = SharedCallback(std::move(callback))] {
        if (--*left == 0) done();
    };
    showBoxPrize(_halloween, closed);
    showBoxPrize(_standing, closed);
}

void ActivityComponent_BlindBox::afterCollectCommonReward() {
    // Both flags are cleared before they are tested; exchanging them inside the condition would
    // skip the second when the first is set.
    const bool boughtStanding = std::exchange(_standing.wasBought, false);
    const bool boughtHalloween = std::exchange(_halloween.wasBought, false);
    if (boughtStanding || boughtHalloween) showBlindBoxPromotionCollect();
}

// Prizes come before the offer. Whether the offer is available is asked only after they have
// closed, because the record may have changed by then.
void ActivityComponent_BlindBox::showInLobby(Once<> next) {
    showBlindBoxPromotionCollect([this, next = std::move(next)]() mutable {
        if (!isBlindBoxPromotionAvailable()) return next();
        showBlindBoxPromotionDialog(Value::map({{"is_tail", true}}), {}, std::move(next));
    });
}

// ---- Commands ----

void ActivityComponent_BlindBox::sendPickBlindBox(const Value& payload) { activities::send("pick_blind_box", payload); }

// The reply goes into `open` and leaves the record alone; MysteryBox::chosen prefers it. The store
// list's event also redraws the box popups, which then light the picked box.
void ActivityComponent_BlindBox::setBlindBoxPromotionOpen(const Value& pickResult) {
    keepBlocks(pickResult, {{_standing.recordKey, _standing.open}, {_halloween.recordKey, _halloween.open}});
    refreshBoxCards("blind_box_promotion");
    refreshStoreList();
}

void ActivityComponent_BlindBox::sendCollectBlindBoxPromotionPrize(const Value& payload) {
    activities::send("collect_blind_box_prize", payload);
}

void ActivityComponent_BlindBox::onCollectBlindBoxPromotionPrize(const Value& data) {
    const Value& prize = data["prize_result"];
    if (!prize) return;
    if (const Value& record = data[_standing.recordKey]) {
        // The record is stored before the reward is shown. Its store-list event makes the prize
        // popup look again, and that closes once the box no longer owes its prize.
        setBlindBoxPromotionData(record);
        collectCommonReward(prize, {.update_chips = true}, [] {
            refreshBoxCards("blind_box_promotion_collect");
            activities::pushEvent(EVENTNAMES::USER::REFRESH_CHIPS, User::getInstance().getChips());
            refreshBuyButtonMark();
        });
    } else if (keepBlock(data[_halloween.recordKey], _halloween.record)) {
        collectCommonReward(prize, {.update_chips = true, .show_lounge_points = true},
                            [] { refreshBoxCards("blind_box_activity"); });
    }
}

void ActivityComponent_BlindBox::sendRefreshBlindBoxPromotionData() { activities::ask("refresh_blind_box"); }

void ActivityComponent_BlindBox::onRefreshBlindBoxPromotionData(const Value& data) {
    if (const Value& record = data[_standing.recordKey]) setBlindBoxPromotionData(record);
    if (const Value& products = data["store_info"][kStandingProducts]) setBlindBoxPromotionStoreInfo(products);
}

}
