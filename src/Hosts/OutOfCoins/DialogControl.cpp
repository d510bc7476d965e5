/*
 * Leads a player who ran out of coins through a chain of offers, one at a time. outofcoins notes
 * in `_due` which offers apply; each pass of runHandleAction moves some of them to `_rets`, and
 * handleOutOfCoins shows the first in order of rank. When that offer is done, its callback starts
 * the next pass, until nothing is marked or the scene has changed.
 */
#include "src/Hosts/OutOfCoins/DialogControl.h"

#include "src/Absent/VideRudiController.h"
#include "src/Common/GameScene.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Hosts/Promotion/PromotionControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"

namespace ravo {

void DialogControl::reset() {
    stopHandleAction();
    // Only a full reset puts the rotation back to its start. stopHandleAction leaves it, so the
    // next chain goes on with the next popup.
    _flag = 0;
}

void DialogControl::outofcoins(bool, const LowestFreeData& bet) {
    using enum Offer;
    if (VideRudiController::getInstance().isInVideRudiTheme()) return;
    _lowestFreeData = bet;
    _oocData = StoreControl::getInstance().outOfCoinsData();
    _oocIndex = 0;
    _showOoc = true;
    _due.clear();
    for (const Offer offer : {turn_on_notification, promotion, welcome_back_bundle, welcome_back_upgrade,
                              special_grade_bundle, show_reward_ad})
        if (applies(offer)) _due.insert(offer);
    runHandleAction();
}

void DialogControl::runHandleAction() {
    using enum Offer;
    _rets.erase(lowest_free);
    markIfDue(welcome_back_bundle);
    markIfDue(welcome_back_upgrade);
    // The store's list moves on only when neither the free coins nor a promotion takes this pass,
    // and then by a single entry.
    if (isLowestFreeSpin())
        _rets.insert(lowest_free);
    else if (!markIfDue(promotion))
        takeStoreEntry();
    markIfDue(show_reward_ad);
    // Only the first pass of a chain adds the rotating popup.
    if (std::exchange(_showOoc, false)) markRotatingPopup();
    if (!isLowestFreeSpin()) markIfDue(turn_on_notification);
    handleOutOfCoins();
}

void DialogControl::stopHandleAction() {
    _rets.clear();
    _due.clear();
    _oocData = {};
    _oocIndex = 0;
}

bool DialogControl::isLowestFreeSpin() const {
    return _lowestFreeData.isMinBet && !_lowestFreeData.isHigh &&
           PromotionControl::getInstance().isLowestFreeSpinCoinsEnable();
}

bool DialogControl::applies(Offer offer) const {
    const auto source = _sources.find(offer);
    return source != _sources.end() && source->second.applies && source->second.applies();
}

bool DialogControl::markIfDue(Offer offer) {
    // Taking the offer out of `_due` is what limits it to one showing by this way.
    if (!_due.erase(offer)) return false;
    _rets.insert(offer);
    return true;
}

void DialogControl::takeStoreEntry() {
    if (_oocIndex >= _oocData.size()) return;
    const Value type = _oocData[_oocIndex++]["type"];
    if (type == "piggy") {
        // A piggy that doesn't apply gives its place to the store, so the entry isn't lost.
        _rets.insert(applies(Offer::piggy) ? Offer::piggy : Offer::store);
        markIfDue(Offer::special_grade_bundle);
    } else if (type == "store") {
        _rets.insert(Offer::store);
    } else if (type.isNumber()) {
        _rets.insert(Offer::promotion);
    }
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"current", PID::Theme_out_of_coins}, {"ot", type}}));
}

void DialogControl::markRotatingPopup() {
    using enum Offer;
    std::vector<Offer> candidates{multi_share_invite_popup};
    // The offer leaves `_due` even if the rotation picks another popup, so it won't come later in
    // this chain. With the free coins on, it stays due for a later pass.
    if (!isLowestFreeSpin() && _due.erase(turn_on_notification)) candidates.push_back(turn_on_notification);
    if (applies(collect_user_email)) candidates.push_back(collect_user_email);
    // The list may be shorter than last time. With three candidates the index runs 0, 1, 2 and
    // begins again; if it stands at 2 and only one is left, it returns to 0.
    if (_flag >= candidates.size()) _flag = 0;
    _rets.insert(candidates[_flag++]);
    _rets.insert(open_rwc);
}

std::vector<DialogControl::Offer> DialogControl::getHandleProcess() const {
    using enum Offer;
    std::vector<Offer> order{lowest_free, welcome_back_bundle};
    // The test changes one thing: the welcome back upgrade comes after the promotion instead of
    // before the piggy.
    if (is30304ABtest && is30304ABtest())
        order.insert(order.end(), {piggy, special_grade_bundle, promotion, welcome_back_upgrade});
    else
        order.insert(order.end(), {welcome_back_upgrade, piggy, special_grade_bundle, promotion});
    order.insert(order.end(),
                 {store, turn_on_notification, collect_user_email, multi_share_invite_popup, show_reward_ad, open_rwc});
    return order;
}

void DialogControl::handleOutOfCoins() {
    const bool onlyPurchases = User::getInstance().isOOCPopTest();
    for (const Offer offer : getHandleProcess()) {
        if (onlyPurchases && (offer == Offer::multi_share_invite_popup || offer == Offer::open_rwc)) continue;
        // Erased before it is shown, so the pass that follows doesn't find the same offer again
        // unless it is marked anew.
        if (!_rets.erase(offer)) continue;
        // Collected or declined, the free coins are offered once a chain.
        if (offer == Offer::lowest_free) clearLowestFreeSpinCoinsData();
        const auto source = _sources.find(offer);
        // Nothing can be shown for an offer without a source, so the chain moves on to its next
        // pass.
        if (source == _sources.end()) return runHandleAction();
        return source->second.show([this, where = NodeHandle(scene())] {
            if (where.get() == scene()) runHandleAction();  // the offers don't follow him out of the slot
        });
    }
}

}
