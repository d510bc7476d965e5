/*
 * Keeps two activities that give prizes for purchases in tiers: one by the total spent, one by
 * offers bought in turn. Replies are merged into their records, each tier has a state of locked,
 * due or collected, and the pages turn these states into lines with buttons. A prize is requested
 * through one shared function, which names the tier in one activity and numbers it in the other.
 * At login each also arms a timer that refreshes the lobby when its time is over.
 */
#include "src/Systems/ActComps/UserGuide/PurchaseTiers.h"

#include "src/Common/Prices.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"

#include <algorithm>

namespace ravo {

namespace {

// Index 0 is tier 1. The names serve both as keys of the tier states and as the prize type in
// requests.
constexpr std::string_view kTierNames[] = {"first", "second", "third"};

void rebuildBonanzaCard(std::string_view tag) {
    // The tag is set before the refresh that is meant to use it.
    LobbyThemeControl::getInstance().setLobbyViewRefreshTag(tag);
    LobbyThemeControl::getInstance().refreshLobbyThemeView();
}

void onTimeCoinBonanzaEnd() {
    rebuildBonanzaCard("coin_bonanza2");
    LobbyThemeControl::getInstance().refreshActivityView();
}

}

void sendCollectNewUserPurchasePrize(int tier, bool is_coin_bonanza) {
    // Tier 2 gives index 1, "second". A number other than 2 or 3 gives "first", so the table is
    // never read out of range. The bonanza sends the number itself, counted from 1.
    const std::string_view name = kTierNames[tier == 2 || tier == 3 ? tier - 1 : 0];
    activities::send(kCollectNewUserPurchasePrize,
                     is_coin_bonanza ? Value::map({{"prize_idx", tier}}) : Value::map({{"prize_type", name}}));
}

void PurchaseTiers::armEndTimer(const char* group, std::function<void()> onEnd) const {
    if (!isAvailable()) return;
    // Removes the timer of an earlier login, so the end is reported by the newest time left.
    timers().unscheduleFunc("end", group);
    timers().addCallFunc("end", static_cast<double>(leftTime()), std::move(onEnd), group);
}

// ---- Cumulative purchase ----

void CumulativePurchase::load() {
    const ActivityLook look{"PLAIN_POPUP.title_purchases", "purple", "stars", "chest"};
    // Closing the popup erases last_total, so the headline with the newly spent amount doesn't
    // come back at the next opening.
    addPlainPopup({.key = "cumulative_purchase",
                   .look = look,
                   .fill = [this](PlainPage& page) { fillTiers(page); },
                   .refreshOn = {std::string(EVENTNAMES::CUMULATIVE_PURCHASE::COLLECT_PRIZE_END)},
                   .timeLeft = [this] { return leftTime(); },
                   .onClose = [this] { _record.erase("last_total"); }});
    addPlainPopup({.key = "cumulative_purchase_win", .look = look, .fill = [this](PlainPage& page) {
                       // The tier arrives in the popup's data, put there by
                       // showCumulativePurchaseWinDialog(). It counts from 1 and the prizes from
                       // 0.
                       const auto tier = static_cast<int>(page.data["index"].asInt());
                       page.headline = {"PLAIN_POPUP.you_won"};
                       page.prize = _record["prize_config"][tier - 1];
                       page.buttons = {plain::collect([tier] { sendCollectNewUserPurchasePrize(tier); }).closing()};
                   }});
    // At login a due prize is shown first, and the popup with all tiers follows if the activity is
    // still running and unfinished. The callback is shared because the inner function either runs
    // it or passes it on.
    activities::addEnterHandler("cumulative_purchase", [this](const Value&, Once<> next) {
        if (!isCumulativePurchaseDisconnect()) return next();
        showCumulativePurchaseWinDialog([this, next = SharedCallback(std::move(next))] {
            if (!isAvailable() || isCumulativePurchaseEnd()) return next();
            activities::openPopup("cumulative_purchase", false, {}, next);
        });
    });
}

void CumulativePurchase::setCumulativePurchaseData(const Value& data, bool is_collect_store, bool is_login) {
    if (!data.has("new_user_43006")) return;
    // The old total must be saved before the merge brings in the new one, or the gain would always
    // come out as 0.
    if (is_collect_store) _record.set("last_total", getCumulativePurchaseTotal());
    mergeBlock(data["new_user_43006"], _record);
    if (!is_login) return;
    // Without a due prize nothing is queued, so a login passes quietly.
    if (isCumulativePurchaseDisconnect()) activities::addEnterHandleData("cumulative_purchase");
    armEndTimer("cumulative_purchase", [] { LobbyThemeControl::getInstance().refreshActivityView(); });
}

void CumulativePurchase::afterPurchase() const {
    if (showCumulativePurchaseSpine() && isCumulativePurchaseDisconnect())
        activities::addEnterHandleData("cumulative_purchase");
}

std::vector<double> CumulativePurchase::getCumulativePurchasePriceConfig() const {
    std::vector<double> prices;
    // Entries without a price are skipped, and the length of the result is the number of tiers
    // that the loops go through.
    for (const Value& entry : _record["price_table"].items())
        if (entry[0]) prices.push_back(entry[0].asNumber());
    return prices;
}

const Value& CumulativePurchase::stateOf(int tier) const {
    return _record["disconnect"][tier >= 1 && tier <= 3 ? kTierNames[tier - 1] : std::string_view()];
}

// Gives the lowest tier whose prize is due. Tiers count from 1, and an empty result means that
// none is due.
std::optional<int> CumulativePurchase::isCumulativePurchaseDisconnect() const {
    for (int tier = 1; tier <= std::ssize(getCumulativePurchasePriceConfig()); ++tier)
        if (stateOf(tier) == kDue) return tier;
    return std::nullopt;
}

// A tier without a state doesn't hold the activity open, so a record without any states counts as
// ended.
bool CumulativePurchase::isCumulativePurchaseEnd() const {
    for (const int tier : {1, 2, 3})
        if (stateOf(tier) && stateOf(tier) != kCollected) return false;
    return true;
}

void CumulativePurchase::showCumulativePurchaseWinDialog(Once<> callback) const {
    const std::optional<int> tier = isCumulativePurchaseDisconnect();
    if (!tier) return callback();
    activities::openPopup("cumulative_purchase_win", true, Value::map({{"index", *tier}}), std::move(callback));
}

void CumulativePurchase::fillTiers(PlainPage& page) const {
    // With 10 spent before and 30 now, the headline is +20. A negative earlier total counts as 0,
    // so the gain can't exceed what has been spent.
    const double total = getCumulativePurchaseTotal();
    if (const Value& before = showCumulativePurchaseSpine(); before && total > before.asNumber())
        page.headline = plain::words("+" + convertPrice(total - std::max(0.0, before.asNumber())));
    page.text = {"FUND.purchases_so_far", {convertPrice(std::max(0.0, total))}};
    int tier = 0;
    for (const double price : getCumulativePurchasePriceConfig()) {
        // Raised before the line is built; the button copies it, so each one keeps the number of
        // its own tier.
        ++tier;
        page.lines.push_back({.text = {"FUND.spend", {convertPrice(price)}},
                              .prize = _record["prize_config"][tier - 1],
                              .button = plain::collect([tier] { sendCollectNewUserPurchasePrize(tier); }),
                              .done = stateOf(tier) == kCollected,
                              .locked = stateOf(tier) == kLocked});
    }
    page.buttons = {plain::store()};
}

// ---- Coin bonanza ----

void CoinBonanza::load() {
    addPlainPopups({"coin_bonanza_popup", "coin_bonanza_levelup"},
                   {.fill = [this](PlainPage& page) { fillTiers(page); },
                    .refreshOn = {std::string(EVENTNAMES::CUMULATIVE_PURCHASE::COLLECT_PRIZE_END)}});
}

void CoinBonanza::setCoinBonanzaData(const Value& data, bool is_login) {
    // If mergeBlock() reports nothing taken over, the card and the timer stay as they are.
    if (!mergeBlock(data["new_user_43007"], _record)) return;
    if (isCoinBonanzaEnd()) rebuildBonanzaCard("coin_bonanza");
    if (is_login) armEndTimer("coin_bonanza", onTimeCoinBonanzaEnd);
}

// Positions count from 0 and tiers from 1, so a match at the front of the list gives 1.
std::optional<int> CoinBonanza::firstTierIn(TierState state) const {
    const Value& states = _record["prize_collect"];
    for (size_t i = 0; i < states.size(); ++i)
        if (states[i] == state) return static_cast<int>(i) + 1;
    return std::nullopt;
}

// True for an empty list as well, as there is no tier left to collect.
bool CoinBonanza::isCoinBonanzaEnd() const {
    for (const Value& state : _record["prize_collect"].items())
        if (state != kCollected) return false;
    return true;
}

// The next tier to buy is the first locked one. With none locked it is the last tier, or 0 if
// there is no list.
int CoinBonanza::getCoinBonanzaBuyIndex() const {
    return firstTierIn(kLocked).value_or(static_cast<int>(_record["prize_collect"].size()));
}

// Puts buying and collecting on one scale: tier 2 gives 2 while it is the next to buy and 3 while
// its free prize waits. When all is collected the result is 7.
int CoinBonanza::getCoinBonanzaIndex() const {
    if (const std::optional<int> tier = isCoinBonanzaDisconnect()) return 2 * *tier - 1;
    return isCoinBonanzaEnd() ? 7 : 2 * getCoinBonanzaBuyIndex() - 2;
}

void CoinBonanza::fillTiers(PlainPage& page) const {
    const auto freeButton = [this](int tier) {
        PlainButton button = plain::collect([tier] { sendCollectNewUserPurchasePrize(tier, true); });
        button.pink = !isCoinBonanzaFreeGreenBtn();
        return button;
    };
    page.text = {isCoinBonanzaLastDay() ? "FUND.bonanza_last_day" : "FUND.bonanza"};
    int tier = 0;
    for (const Value& state : _record["prize_collect"].items()) {
        ++tier;
        // A locked state means the tier has yet to be bought. Only the one whose turn it is can be
        // bought: while tier 1 waits for collection the index is 1, but tier 2 needs 2 * 2 - 2 =
        // 2, which comes once tier 1 is collected.
        const bool isForSale = state == kLocked;
        const Value& offer = _record["offers"][tier - 1];
        Value prize = _record["extra_prize_list"][tier - 1];
        // Before the purchase the line shows the offer's coins together with the extra prize;
        // afterwards only the extra prize is left to collect.
        if (isForSale) mergeCommonReward(Value::map({{"coins", offer["coins"]}}), prize);
        page.lines.push_back({.text = {"PLAIN_POPUP.step_x", {tier}},
                              .prize = prize,
                              .button = isForSale ? plain::buy(offer, {.stays = true}) : freeButton(tier),
                              .done = state == kCollected,
                              .locked = isForSale && getCoinBonanzaIndex() != 2 * tier - 2,
                              .lit = state == kDue});
    }
    if (page.hasAllDone()) page.finish();
}

}
