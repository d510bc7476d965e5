/*
 * Billing, ads and sign-in ask their script during the call, change their own state at once and
 * hand the answer to _post. The callback therefore sees a state that is already up to date, but
 * later calls may have changed it again before it runs. When a script gives no answer, nothing is
 * posted and the callback is dropped.
 */
#include "engine/platform/ScriptedServices.h"

#include "engine/base/Value.h"

#include <algorithm>

namespace ravo {

Services scriptedServices(const Post& post) {
    return {std::make_unique<ScriptedBilling>(post), std::make_unique<ScriptedAds>(post),
            std::make_unique<ScriptedPush>(), std::make_unique<ScriptedSignIn>(post),
            std::make_unique<ScriptedAudioSession>()};
}

void ScriptedBilling::buy(const std::string& product, Function<void(Outcome, const Purchase&)> done) {
    const auto outcome = script ? script(product) : Outcome::Failed;
    if (!outcome) return;
    Purchase purchase{product};
    if (outcome == Outcome::Done) {
        purchase.order = "order-" + std::to_string(++_orders);
        purchase.receipt = json::write(Value::map({{"productId", product}, {"orderId", purchase.order}}));
        open.push_back(purchase);
    }
    _post([done = std::move(done), outcome = *outcome, purchase = std::move(purchase)] { done(outcome, purchase); });
}

void ScriptedBilling::unfinished(Function<void(const std::vector<Purchase>&)> found) {
    // The list is copied now: a purchase finished before the callback runs is still in it.
    _post([found = std::move(found), open = open] { found(open); });
}

void ScriptedBilling::finish(const Purchase& purchase) {
    // Matched by order, so two purchases of one product are finished separately.
    std::erase_if(open, [&](const Purchase& one) { return one.order == purchase.order; });
}

std::string ScriptedBilling::price(const std::string& product) const {
    const auto found = prices.find(product);
    return found == prices.end() ? "" : found->second;
}

void ScriptedAds::load(Kind kind) {
    // show calls the script of a loaded kind without testing it, so the script must stay set until
    // then.
    if (script) _loaded.insert(kind);
}

void ScriptedAds::show(Kind kind, const std::string& placement, Function<void(Outcome, const Shown&)> closed) {
    // The load is used up whatever the script answers; a second show without a new load gives
    // Failed.
    const auto outcome = _loaded.erase(kind) ? script(kind, placement) : Outcome::Failed;
    if (!outcome) return;
    _post([closed = std::move(closed), outcome = *outcome, shown = outcome == Outcome::Done ? shown : Shown()] {
        closed(outcome, shown);
    });
}

void ScriptedSignIn::signIn(Provider provider, Function<void(Outcome, const Account&)> done) {
    const auto outcome = script ? script(provider) : Outcome::Failed;
    if (!outcome) return;
    if (outcome == Outcome::Done) _signedIn.insert(provider);
    // Looked up after the insert above. A cancelled attempt by somebody already signed in still
    // passes that account.
    _post([done = std::move(done), outcome = *outcome, who = account(provider).value_or(Account())] {
        done(outcome, who);
    });
}

std::optional<SignIn::Account> ScriptedSignIn::account(Provider provider) const {
    if (!_signedIn.count(provider)) return {};
    const auto found = accounts.find(provider);
    // Signed in without an entry gives an empty account, which differs from nobody being signed
    // in.
    return found == accounts.end() ? Account() : found->second;
}

}
