/*
 * Carries a purchase from the tap to the booked goods. buy notes the item in the purchase records
 * and calls the store; paymentCallback ties the payment to its item and sends the receipt or lets
 * it wait in _recoverData; oncmd takes the server's answer and closes the order or keeps it open.
 * Unanswered receipts are resent by timer, while failed validations make the store report its open
 * orders again. _paidFor holds the goods in between, first under the order and then under the
 * identity the server gave.
 */
#include "src/Controllers/Purchase/PurchaseControl.h"

#include "engine/base/Guard.h"
#include "src/Common/Config.h"
#include "src/Common/Native.h"
#include "src/Common/Prices.h"
#include "src/Common/Reports.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Purchase/Products.h"
#include "src/Controllers/Purchase/PurchaseEvents.h"
#include "src/Controllers/Purchase/PurchaseNotice.h"
#include "src/Controllers/Purchase/StoreWrapper.h"
#include "src/Controllers/Record/RecordControl.h"
#include "src/Event/EventCenter.h"
#include "src/Model/User.h"
#include "src/Network/Protocols.h"
#include "src/Network/Socket.h"
#include "src/UI/PopupController.h"

#include <fmt/core.h>

#include <algorithm>

namespace ravo {

namespace {

constexpr std::string_view PAYTAG = "pay_tag";
constexpr std::string_view ALL_UNRESUMED_PURCHASE = "all_unresumed_purchase";
constexpr std::string_view kOrderItems = "order_items";  // {<order>: {storeId, buyer, further fields}}
constexpr std::string_view kBuyer = "buyer";
constexpr const char* kResendTimer = "resendUnresumedPurchase";
constexpr double kResendSeconds = 15;
constexpr int kMostSends = 5;
constexpr double kQuerySeconds = 10;
constexpr int kMostQueries = 3;

enum VerifyStatus { kVerified = 0, kRejected = 1, kValidationFailed = 100 };

void logPurchaseStep(std::string_view current, Value fields = {}) {
    send_codeInfo(Splunk_Type::ACTION, fields.set("action", "store_buy").set("current", current));
}

Value loadPurchaseRecord(std::string_view key) { return purchaseRecords().get(key); }
void savePurchaseRecord(std::string_view key, const Value& record) { purchaseRecords().set(key, record); }

/// Older builds stored the bare id.
Value storeIdIn(const Value& buyRecord) { return buyRecord.isMap() ? buyRecord["storeId"] : buyRecord; }

// The play points rows are tried first. Only when they have no match is the general lookup used,
// and that case is logged since its result may be the last resort.
int64_t fallbackStoreId(std::string_view productId) {
    if (const auto storeId = getPlayPointsIdByItemIdStr(productId)) return *storeId;
    const int64_t storeId = getStoreIdByItemIdStr(productId);
    send_codeInfo(Splunk_Type::ACTION, Value::map({{"action", "store_default_id"}, {"storeId", storeId}}));
    return storeId;
}

/// What led the player to the purchase.
void addPurchaseSource(Value& payload) {
    RecordControl& records = RecordControl::getInstance();
    const Value source = Value::map({{"fpage", records.getRecordFpageData()["from"]},
                                     {"faid", records.getRecordFpageData()["from_supply"]},
                                     {"fpid", records.getRecordFpidData()},
                                     {"f_abtest_name", records.getFAbtestName()},
                                     {"f_coupon_scene", records.getCouponScene()}});
    // Fields without a value are left out, so the payload names only sources that are known.
    for (const auto& [name, field] : source.fields())
        if (field) payload.set(name, field);
    // The scene is cleared once read, so it goes with one payload and does not stick to the next.
    records.setCouponScene({});
}

/// Older versions did not note the buyer.
bool isBuyerHere(const Value& item) { return !item.has(kBuyer) || item[kBuyer] == User::getInstance().user_id; }

/// While a login is under way, nobody can tell whom the server would credit.
bool canSendReceipts() { return User::getInstance().getIsReady() && potp().hasLoginBefore(); }

void endPurchaseNotice(PurchaseEnd how) { purchaseNotice().showBuyFailedDialog(2, how); }

void runPurchaseCallback(std::function<void()>& callback) {
    // The member is emptied before the call. A callback therefore runs once at most, and may
    // itself start a new purchase that replaces _order while it is running.
    if (const auto call = std::exchange(callback, {})) guard("purchase callback", call);
}

std::string wheelIndexKey() { return fmt::format("spinup_wheel_index{}", User::getInstance().user_id); }

}

PurchaseControl::PurchaseControl()
    : _iap(std::make_unique<StoreWrapper>([this](const Payment& payment) { paymentCallback(payment); })) {}

PurchaseControl::~PurchaseControl() = default;

// Payments waiting in _recoverData and the identities in _verified outlast a reset; so does the
// latest order.
void PurchaseControl::reset() {
    _resendCount = 0;
    _isVerifying = false;
    _paidFor.clear();
}

void PurchaseControl::onLogin(const Value&) {
    stopResending();  // the store reports what is still open
    restorePurchase();
    _iap->onLogin();
}

// ---- From the tap to the receipt ----

void PurchaseControl::buy(PurchaseOrder order) {
    const std::string productId = getProductId(order.storeId);
    // Left before _order is replaced: an item without a product does not cost an earlier order its
    // callbacks.
    if (productId.empty()) return endPurchaseNotice(PurchaseEnd::Failed);
    _order = std::move(order);
    PurchaseEvents::buyTapped(_order.storeId);
    purchaseNotice().onPurchaseStarted();
    purchaseNotice().showBuyFailedDialog(1);

    // Read before the new record overwrites it, for the log entry below, which shows both values
    // if the item read back is not the one just saved.
    const Value before = storeIdIn(loadPurchaseRecord(productId));
    const int64_t buyer = User::getInstance().user_id;
    // Must be stored before the store is called, as boughtAs finds the item of a payment through
    // this record. The item and the buyer are set last and so win over optional fields of the same
    // name.
    savePurchaseRecord(productId, Value(_order.optArgs).set("storeId", _order.storeId).set(kBuyer, buyer));
    const Value readBack = storeIdIn(loadPurchaseRecord(productId));
    Value fields = Value::map({{"t", _order.storeId}});
    if (readBack.asInt() != _order.storeId)
        fields.set("_storeId_1", before).set("_storeId_2", readBack).set("itemIdStr", productId);
    logPurchaseStep("buy", fields);
    _iap->buy(productId);
}

// Takes payments from the store wrapper, new or reported again, and those that recoverPurchase
// brings back. The same payment can therefore pass here several times, and each step has to bear
// that.
void PurchaseControl::paymentCallback(const Payment& payment) {
    if (payment.result != Payment::Result::Paid) {
        dropCallbacks();
        return endPurchaseNotice(payment.result == Payment::Result::Cancelled ? PurchaseEnd::Cancelled
                                                                              : PurchaseEnd::Failed);
    }
    // Comes before the item is looked up, so that a later tap on the same product cannot change
    // what this order stands for.
    keepOrder(payment);
    const Value item = itemOf(payment);
    // Another player's order goes no further: its goods are not held and its receipt is not sent
    // under the wrong login.
    if (!isBuyerHere(item)) return _iap->leaveOpen(payment.orderId);
    // Keyed by order, so a payment that is reported twice replaces its entry and its coupon is not
    // counted twice.
    _paidFor[{.order = payment.orderId}] = item;
    EventCenter::getInstance().pushEvent(EVENTNAMES::PURCHASE::SALES_CHANGED);
    if (canSendReceipts()) {
        sendReceipt(payment);
    } else {
        // The store reports an open order with each login.
        if (std::ranges::find(_recoverData, payment.receipt, &Payment::receipt) == _recoverData.end())
            _recoverData.push_back(payment);
        // Entering the lobby then runs the handler from loadPurchase, which calls
        // recoverPurchases.
        LobbyThemeControl::getInstance().addEnterHandleData("buy_msg");
    }
    downloadSpinUpInfoRes(true);
}

Value PurchaseControl::boughtAs(std::string_view productId) const {
    const Value buyRecord = loadPurchaseRecord(productId);
    const Value storeId = storeIdIn(buyRecord);
    // A record that is a map is taken whole. A bare id from an older build has no further fields,
    // so those of the latest order stand in; without a record there are none.
    Value bought = buyRecord.isMap() ? buyRecord : storeId ? _order.optArgs : Value();
    return bought.set("storeId", storeId ? storeId.asInt() : fallbackStoreId(productId));
}

/// Many items share a product, and its record is that of the last tap. An order may stay open for days, so it keeps its
/// own from its first report on. Stores without order ids report the product's.
void PurchaseControl::keepOrder(const Payment& payment) {
    Value orders = loadPurchaseRecord(kOrderItems);
    if (payment.orderId == payment.productId || orders.has(payment.orderId)) return;
    savePurchaseRecord(kOrderItems, orders.set(payment.orderId, boughtAs(payment.productId)));
}

std::string PurchaseControl::finishOrder(std::string_view orderId) {
    std::string finished = _iap->finish(orderId);
    Value orders = loadPurchaseRecord(kOrderItems);
    // Looked up by the id the store returns, not by the one passed in, because keepOrder filed the
    // item under the store's id.
    if (orders.has(finished)) {
        orders.erase(finished);
        savePurchaseRecord(kOrderItems, orders);
    }
    return finished;
}

Value PurchaseControl::itemOf(const Payment& payment) const {
    // Finds nothing for stores without order ids, since keepOrder skips them; the product's record
    // answers then.
    const Value kept = loadPurchaseRecord(kOrderItems)[payment.orderId];
    return kept ? kept : boughtAs(payment.productId);
}

Value PurchaseControl::newPayPayload(const Payment& payment) const {
    Value payload = itemOf(payment);
    const Value storeId = payload["storeId"];
    // The item leaves as "item_id", and the buyer is a note for this device alone, so neither name
    // goes to the server.
    payload.erase("storeId");
    payload.erase(kBuyer);
    payload.set("cmd", _iap->verifyCommand()).set("data", payment.receipt);
    // The first send counts as 1; resendUnresumedPurchase raises this number with each repeat.
    payload.set("buy_status", User::getInstance().buy_status).set("item_id", storeId).set("count", 1);
    addPurchaseSource(payload);
    payload.set("where", _order.whereTag);
    if (!_order.buyTag.empty()) payload.set(PAYTAG, _order.buyTag);
    return payload;
}

void PurchaseControl::sendReceipt(const Payment& payment) {
    const Value payload = newPayPayload(payment);
    EventCenter::getInstance().pushEvent(EVENTNAMES::PURCHASE::RECEIPT_LEAVES,
                                         Value::map({{"coupon_id", payload["coupon_id"]}}));
    _isVerifying = true;
    popups().clearPopupList();

    potp().send(NEW_PAY, payload);
    logPurchaseStep("send_newPay", Value::map({{"storeId", payload["item_id"]}}));
    // One slot holds the receipt under way, so a newer receipt takes the place of an older one. It
    // keeps the finished payload, and a resend differs from the first send in its count alone.
    savePurchaseRecord(ALL_UNRESUMED_PURCHASE, payload);
    startResendTimer();
}

void PurchaseControl::dropCallbacks() {
    _order.callback = {};
    _order.buy_no_dialog_callback = {};
}

// ---- The server's answer ----

void PurchaseControl::oncmd(std::string_view cmd, const Value& data) {
    if (cmd == NEW_PAY || cmd == _iap->verifyCommand())
        onVerifyReply(data);
    else
        _iap->onTokenReply(cmd, data);
}

void PurchaseControl::onVerifyReply(const Value& reply) {
    if (reply.has("adjust")) RecordControl::getInstance().record_NEW_PAY(reply["adjust"]);
    if (reply.has("fb_purchase_tag")) RecordControl::getInstance().record_FACEBOOK(reply["fb_purchase_tag"]);

    // A reply without a status becomes -1 and matches no known case. It ends as Kept, and the
    // resend timer is left running.
    const int64_t status = reply["status"].asInt(-1);
    if (status == kVerified) {
        onVerified(reply);
    } else if (status == kValidationFailed) {
        onValidationFailed();
    } else {
        logPurchaseStep("newpay_failed", Value::map({{"status", reply["status"]}}));
        if (status == kRejected) onRejected(reply);
        endPurchaseNotice(status == kRejected ? PurchaseEnd::Rejected : PurchaseEnd::Kept);
    }

    _isVerifying = false;
}

void PurchaseControl::onVerified(const Value& reply) {
    User& user = User::getInstance();
    // Counts failed validations in a row, so a success starts the count afresh.
    _resendCount = 0;
    const std::string order = finishOrder(reply["order_id"].text());
    if (!reply.has("buy_coins")) {
        releaseGoods({.order = order});  // it was collected before
    } else if (auto goods = _paidFor.extract({.order = order})) {
        // The entry moves from its order to the server's identity and stays held until onBooked
        // releases it under that name. If holdGoods has already filed that identity, insert leaves
        // the existing entry and drops this one.
        goods.key() = {.identity = json::write(reply["p_identify"])};
        _paidFor.insert(std::move(goods));
    }

    // Resends and replays bring further replies to one purchase, perhaps while the next is under way.
    const std::string identity = json::write(Value::list({user.user_id, reply["p_identify"]}));
    // insert reports whether this player had the identity before. Replies without one cannot be
    // compared and all count as new.
    const bool isNew = !reply.has("p_identify") || _verified.insert(identity).second;
    const bool isRevenue = isNew && reply.has("last_purchase");
    // A reply that names no item is taken as the latest order's. If the latest order is item 17
    // and the reply is for item 15, the callbacks stay for 17.
    const bool isLatestOrder = isNew && reply["item_id"].asInt(_order.storeId) == _order.storeId;

    // Asked before user.oncmd passes this reply to the player model, so that the answer cannot
    // already include this purchase.
    if (isRevenue && user.isFirstPurchase()) PurchaseEvents::firstPurchase();
    if (isNew) endPurchaseNotice(PurchaseEnd::Verified);
    if (isLatestOrder) runPurchaseCallback(_order.buy_no_dialog_callback);
    user.oncmd("iab_verify", reply);
    if (isLatestOrder && _order.callback) {
        // The prize is asked for before the callback runs; the answer to that request releases the
        // goods through onBooked.
        if (reply["type"] == "megaball")
            sendCollectStore(
                Value::map({{"type", "megaball"}, {"collect_type", 0}, {"p_identify", reply["p_identify"]}}));
        runPurchaseCallback(_order.callback);
    }
    logPurchaseStep("newPay_success", Value::map({{"purchase_type", reply["type"].asText("unknow")}}));
    if (isNew) stopResending();  // else it is the next purchase that waits
    if (isRevenue) PurchaseEvents::revenue(reply);
}

/// The order stays open at the store: after the last query, the next login reports it again.
void PurchaseControl::onValidationFailed() {
    logPurchaseStep("valid_failed");
    // The same receipt is not sent again. The store is asked instead, and what it reports goes
    // through paymentCallback as a payment of its own.
    stopResending();
    // Failures 1 to 3 each plan a query after 10 seconds, under the names "queryPurchases1" to
    // "queryPurchases3". A fourth in a row plans none.
    if (++_resendCount <= kMostQueries)
        timers().addCallFunc(
            fmt::format("queryPurchases{}", _resendCount), kQuerySeconds, [this] { queryPurchases(); }, this);
    endPurchaseNotice(PurchaseEnd::Kept);
}

void PurchaseControl::onRejected(const Value& reply) {
    _resendCount = 0;
    // A rejected order must not leave its callbacks behind, or a later verified reply for the same
    // item would run them.
    dropCallbacks();
    releaseGoods({.order = finishOrder(reply["order_id"].text())});
    stopResending();
    // Has to follow stopResending: the payment it takes up may save a new receipt and start the
    // timer, which would otherwise be wiped at once.
    recoverPurchase();
}

void PurchaseControl::sendCollectStore(const Value& data) {
    // The answer handler is tied to the identity, so the right goods are released even if other
    // purchases have come in between.
    requests().send("collect_store", data, {.resend = true}, {}, {.answered = onBooked(data["p_identify"])});
}

// ---- What is paid for ----

bool PurchaseControl::isPaidFor(int64_t storeId) const {
    // Looks at the items and not at the keys, so goods count alike before and after verification.
    return std::ranges::any_of(_paidFor, [=](const auto& paid) { return paid.second["storeId"].asInt() == storeId; });
}

int64_t PurchaseControl::spentCoupons(const Value& couponId) const {
    return std::ranges::count_if(_paidFor, [&](const auto& paid) { return paid.second["coupon_id"] == couponId; });
}

void PurchaseControl::holdGoods(const Value& purchase) {
    const Value item = Value::map({{"storeId", purchase["item_id"]}});
    // An identity that is already held keeps its entry, with fields such as its coupon that this
    // short item lacks. Listeners hear only of a new one.
    if (_paidFor.try_emplace({.identity = json::write(purchase["p_identify"])}, item).second)
        EventCenter::getInstance().pushEvent(EVENTNAMES::PURCHASE::SALES_CHANGED);
}

/// The goods are released one frame later, when the reply's records say what he has.
std::function<void(const Answer&)> PurchaseControl::onBooked(const Value& identity) {
    // The identity is written out now, in the same form as the keys in onVerified and holdGoods,
    // and the copy travels with the handler.
    return [this, purchase = PurchaseName{.identity = json::write(identity)}](const Answer&) {
        app().scheduler().once(this, 0, [this, purchase] { releaseGoods(purchase); });
    };
}

void PurchaseControl::releaseGoods(const PurchaseName& purchase) {
    // Releasing an unknown or already released purchase erases nothing and sends no event, so
    // repeated replies do no harm here.
    if (_paidFor.erase(purchase)) EventCenter::getInstance().pushEvent(EVENTNAMES::PURCHASE::SALES_CHANGED);
}

// ---- Purchases that were paid and never verified ----

void PurchaseControl::startResendTimer() {
    timers().addCallFunc(
        kResendTimer, kResendSeconds, [this] { resendUnresumedPurchase(); }, this);
}

void PurchaseControl::stopResending() {
    // With the slot empty, resendUnresumedPurchase finds no map and returns, even if it were still
    // called.
    savePurchaseRecord(ALL_UNRESUMED_PURCHASE, {});
    timers().unscheduleFunc(kResendTimer, this);
}

void PurchaseControl::resendUnresumedPurchase() {
    Value payload = loadPurchaseRecord(ALL_UNRESUMED_PURCHASE);
    if (!payload.isMap()) return;
    logPurchaseStep("resend_newPay");
    const int64_t count = payload["count"].asInt(1) + 1;
    // The first send has count 1 and the repeats 2 to 5, so a receipt goes out five times, 15
    // seconds apart. At 6, or while receipts cannot be sent, the chain ends because the timer is
    // not started again.
    if (count > kMostSends || !canSendReceipts()) return;
    savePurchaseRecord(ALL_UNRESUMED_PURCHASE, payload.set("count", count));
    potp().send(NEW_PAY, payload);
    startResendTimer();
    endPurchaseNotice(PurchaseEnd::Kept);
}

void PurchaseControl::restorePurchase() { _iap->reportUnfinished(); }

void PurchaseControl::queryPurchases() { _iap->reportUnfinished(); }

void PurchaseControl::recoverPurchase() {
    if (_recoverData.empty()) return;
    const Payment payment = std::move(_recoverData.back());
    // Removed before paymentCallback, which may put the payment back if receipts still cannot be
    // sent. Taking from the end means the latest report goes first.
    _recoverData.pop_back();
    if (!_recoverData.empty()) LobbyThemeControl::getInstance().addEnterHandleData("buy_msg");
    // A payment without a receipt or product has nothing to verify and is dropped here.
    if (!payment.receipt.empty() && !payment.productId.empty()) paymentCallback(payment);
}

void PurchaseControl::recoverPurchases() {
    // The number of rounds is fixed at the start: a payment that still cannot be sent returns to
    // the list, and looping until it is empty would not end.
    for (size_t count = _recoverData.size(); count > 0; --count) recoverPurchase();
}

std::optional<size_t> PurchaseControl::checkDisconnectData(std::string_view orderId) const {
    const auto found = std::ranges::find(_recoverData, orderId, &Payment::orderId);
    // An empty id is refused, as it would otherwise match a waiting payment that has no order id.
    // The place returned holds only until the list changes.
    if (orderId.empty() || found == _recoverData.end()) return {};
    return found - _recoverData.begin();
}

void PurchaseControl::resumeDisconnectData(std::optional<size_t> place) {
    if (!place || *place >= _recoverData.size()) return;
    // Copied, since the erase below ends the life of the element.
    const Payment payment = _recoverData[*place];
    _recoverData.erase(_recoverData.begin() + static_cast<ptrdiff_t>(*place));
    if (payment.productId.empty()) return;
    send_codeInfo(Splunk_Type::ACTION, Value::map({{"action", "store_buy_resume"}, {"msg", payment.productId}}));
    releaseGoods({.order = finishOrder(payment.orderId)});
}

// ---- Small services ----

void PurchaseControl::sendConsumeChips(const Value& data) {
    sendRequest("consume_chips", data, {.resend = true, .modalForTap = true});
}

void PurchaseControl::onConsumeChips(const Value& data) {
    User::getInstance().setChips(data, true);
    // The handle is cleared first, so a later reply does not touch this node again. If it yields
    // no node, both branches below are passed over.
    Node* node = std::exchange(_chipsUseUI, {}).get();
    if (auto* dialog = dynamic_cast<Dialog*>(node))
        dialog->hide();
    else if (node)
        node->setVisible(false);
}

void PurchaseControl::downloadSpinUpInfoRes(bool force) {
    constexpr int kSpinUpLevel = 5;
    const Package package{DOWNLOAD_TYPE::SYSTEM, "store_plus"};
    // Until the package versions are merged, the entrance download is used whatever the level or
    // `force`.
    if (!downloads().isPackageVersionMerged()) return downloads().forceEntranceDownload(package);
    // `force` lifts the level limit, as after a payment, but not the check that the package is
    // needed.
    if ((force || User::getInstance().level >= kSpinUpLevel) && downloads().needDownload(package))
        downloads().downloadRes({.package = package});
}

int PurchaseControl::getCurrentWheelIndex() const {
    // The key ends in the player's id, so players who share a device keep separate wheels. Without
    // a stored value it is wheel 1.
    return static_cast<int>(libMM::getIntegerForKey(wheelIndexKey(), 1));
}

void PurchaseControl::setCurrentWheelIndex(int index) { libMM::setIntegerForKey(wheelIndexKey(), index); }

std::string PurchaseControl::getLocalizationPriceNew(double price, bool ignore) const {
    constexpr int kFirstBuildWithStorePrices = 276;
    const bool canAsk = !ignore && (isAndroid() || isIOS()) && isCompatible(kFirstBuildWithStorePrices);
    const std::string sku = Config::getInstance().package() + "." + productTag(price);
    const std::string stores = canAsk ? _iap->priceText(sku) : std::string();
    // Reached by builds that cannot ask as well as by stores with no text for the product; both
    // show the plain dollar price.
    if (stores.empty()) return getLocalizationPrice(price);
    if (isAndroid()) return stores;
    const auto parts = getSubPrice(stores);
    return fmt::format("{}{}", parts && !parts->prefix.empty() ? parts->prefix : "$", price);
}

}
