/*
 * Carries a purchase from the device's billing to the report callback, and back to the store once
 * the server has settled it. One row of kStoreBuilds, picked at construction, gives the verify
 * command, the query at the start and the token for this platform. buy() and reportUnfinished()
 * both lead to onPaid(), which remembers the purchase in _reported before it reports it.
 * Afterwards finish() closes it at the store by its id, while leaveOpen() forgets it only here.
 * The two builds with a token pass it to the billing SDK in onTokenReply().
 */
#include "src/Controllers/Purchase/StoreWrapper.h"

#include "engine/platform/Device.h"
#include "src/Common/Native.h"
#include "src/Common/RavoState.h"
#include "src/Network/Protocols.h"
#include "src/Network/Socket.h"

#include <algorithm>

namespace ravo {

struct StoreWrapper::Build {
    enum class Token { None, Windows, Xsolla };
    bool (*isThis)();
    std::string_view verifyCommand;
    int queriesFromBuild = kNever;  ///< from this version on it asks for unfinished purchases at the start
    Token token = Token::None;

    static constexpr int kNever = -1;
};

namespace {

using StoreBuild = StoreWrapper::Build;

// The first row whose test passes wins, so the order matters. The last row accepts every platform
// and has to stay last: thisStoreBuild() dereferences the search result without checking it.
constexpr StoreBuild kStoreBuilds[] = {
    {isAmazon, "iab_verify", 0},
    {isHuawei, "iab_verify", 0},
    {isFacebook, "facebook_verify", 0},
    {isIOS, "ios_verify", 165},
    {isWinRT, "microsoft_verify", StoreBuild::kNever, StoreBuild::Token::Windows},
    {isMac, "mac_verify"},
    {isWin32, "xsolla_verify", StoreBuild::kNever, StoreBuild::Token::Xsolla},
    {[] { return true; }, "iab_verify"},
};

const StoreBuild& thisStoreBuild() {
    return *std::ranges::find_if(kStoreBuilds, [](const StoreBuild& build) { return build.isThis(); });
}

Billing& billing() { return *app().device().services().billing; }

/// Some stores give no order ids.
const std::string& idOf(const Billing::Purchase& purchase) {
    return purchase.order.empty() ? purchase.product : purchase.order;
}

}

StoreWrapper::StoreWrapper(std::function<void(const Payment&)> report)
    : _build(thisStoreBuild()), _report(std::move(report)) {
    if (_build.queriesFromBuild != Build::kNever && isCompatible(_build.queriesFromBuild)) reportUnfinished();
    if (_build.token == Build::Token::Windows) potp().send(GET_WINDOWS_TOKEN, Value::map());
}

std::string_view StoreWrapper::verifyCommand() const { return _build.verifyCommand; }

void StoreWrapper::buy(const std::string& productId) {
    // The store may answer after this wrapper has gone, hence the handle and its check.
    billing().buy(productId, [self = Handle<StoreWrapper>(this)](Outcome outcome, const Billing::Purchase& purchase) {
        if (!self) return;
        if (outcome == Outcome::Done) return self->onPaid(purchase);
        self->_report({.result = outcome == Outcome::Cancelled ? Payment::Result::Cancelled : Payment::Result::Failed});
    });
}

void StoreWrapper::reportUnfinished() {
    billing().unfinished([self = Handle<StoreWrapper>(this)](const std::vector<Billing::Purchase>& purchases) {
        // The handle is tested again for each purchase, because the report made for one may end
        // this wrapper before the next.
        for (const Billing::Purchase& purchase : purchases)
            if (self) self->onPaid(purchase);
    });
}

void StoreWrapper::onPaid(const Billing::Purchase& purchase) {
    // A purchase that is reported again replaces its earlier entry and moves to the end, so
    // finish() without an id takes it as the latest.
    std::erase_if(_reported, [&](const Billing::Purchase& known) { return idOf(known) == idOf(purchase); });
    _reported.push_back(purchase);
    _report({.receipt = purchase.receipt, .productId = purchase.product, .orderId = idOf(purchase)});
}

void StoreWrapper::leaveOpen(std::string_view orderId) {
    std::erase_if(_reported, [=](const Billing::Purchase& each) { return idOf(each) == orderId; });
}

std::string StoreWrapper::finish(std::string_view orderId) {
    if (_reported.empty()) return {};
    // Taking the last entry needs a list that isn't empty, which the check above ensures.
    const auto found = orderId.empty() ? _reported.end() - 1 : std::ranges::find(_reported, orderId, idOf);
    if (found == _reported.end()) return {};
    // Copied first, since erasing the entry invalidates what `found` points to.
    const Billing::Purchase finished = *found;
    _reported.erase(found);
    billing().finish(finished);
    return idOf(finished);
}

std::string StoreWrapper::priceText(const std::string& sku) const { return billing().price(sku); }

void StoreWrapper::onLogin() {
    if (_build.token == Build::Token::Xsolla) potp().send(CREATE_XSOLLA_PAYMENT, Value::map());
}

void StoreWrapper::onTokenReply(std::string_view cmd, const Value& reply) {
    if (_build.token == Build::Token::Windows && cmd == GET_WINDOWS_TOKEN && reply.has("windows_token")) {
        billing().initSDK({{"access_token", reply["windows_token"].asText()}, {"user_id", "unused"}});
    } else if (_build.token == Build::Token::Windows && cmd == SEARCH_ALL_WINDOWS_PRODUCT_IDS) {
        // The query for unfinished purchases waits for this reply on Windows, whose row has none
        // at the start.
        if (!reply["product_ids"].empty()) reportUnfinished();
    } else if (_build.token == Build::Token::Xsolla && cmd == CREATE_XSOLLA_PAYMENT) {
        const Value& token = reply["payment_token"];
        billing().initSDK({{"access_token", token["token"].asText()},
                           {"user_id", token["role_id"].asText()},
                           {"project_id", token["product_id"].asText()},
                           {"is_sandbox", state().appDebugMode ? "1" : "0"}});
    }
}

}
