/*
 * Makes the buttons, lines and prizes that a row puts on its page, and keeps the rows by key. The
 * buttons are plain values: the helpers copy and alter them, and the popup acts on them when
 * tapped, first running `tap` and then following `then`. Registering a row also routes its payment
 * commands, so a reply to such a command pays out the prize found at the payment's field.
 * `PlainRows` holds the rows and the payments already routed.
 */
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"

#include "engine/base/Guard.h"
#include "src/Common/Fonts.h"
#include "src/Common/Prices.h"
#include "src/Common/Rooms.h"
#include "src/Common/ThemePause.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/ActivityCenter/ActivityWays.h"
#include "src/Model/Themes.h"
#include "src/Model/User.h"

#include <fmt/core.h>

#include <algorithm>

namespace ravo {

namespace {

// Walks a dotted path one key at a time: "a.b" reads "a", then "b" inside it. An empty path gives
// the record itself. Both `min` calls matter at the last key, where no dot is found: they keep the
// cut within the path, so the loop ends.
Value fieldAtPath(Value record, std::string_view path) {
    while (!path.empty()) {
        const size_t dot = std::min(path.find('.'), path.size());
        record = Value(record[path.substr(0, dot)]);
        path.remove_prefix(std::min(dot + 1, path.size()));
    }
    return record;
}

void payPlainPrize(const PlainPayment& payment, const Value& reply) {
    const Value prize = fieldAtPath(reply, payment.field);
    // A reply without a map at this field pays nothing, and `collected` isn't called either.
    if (!prize.isMap()) return;
    collectCommonReward(prize, {.update_chips = true}, [collected = payment.collected, reply] {
        if (collected) collected(reply);
    });
}

}

// ---- Buttons ----

PlainButton PlainButton::onlyIf(bool isEnabled) const {
    PlainButton changed = *this;
    // Can only switch a button off: one that `buy` has disabled stays disabled whatever the
    // condition.
    changed.enabled = enabled && isEnabled;
    return changed;
}

PlainButton PlainButton::closing() const {
    PlainButton changed = *this;
    changed.then = Then::Close;
    return changed;
}

PlainButton PlainButton::saying(LanguageText words) const {
    PlainButton changed = *this;
    changed.text = std::move(words);
    return changed;
}

// Replaces the button's tap rather than chaining to it. On a `buy` button the call runs before the
// purchase starts, since the popup runs the tap first.
PlainButton PlainButton::after(PlainCall first) const {
    PlainButton changed = *this;
    changed.tap = std::move(first);
    return changed;
}

namespace plain {

LanguageText words(std::string text) { return {.string_base = std::move(text)}; }

LanguageText moreTomorrow(std::string_view activity, LanguageText tomorrow, LanguageText lastDay) {
    return activityCenter().getActivityFinalDayByName(activity) ? lastDay : tomorrow;
}

// Gives the rules as they are when the activity has no slot or its slot is being played, comparing
// normal theme ids so that variants of a theme match. Otherwise the text names the slot to spin
// in.
LanguageText spinRules(std::string_view activity, LanguageText rules) {
    const std::optional<int> counted = activityCenter().getActivityThemeID(activity);
    const PausableTheme* played = playedTheme();
    if (!counted || (played && getNormalThemeId(played->getThemeId()) == getNormalThemeId(*counted))) return rules;
    return {"PLAIN_POPUP.spin_in_slot", {themeRow(*counted).name}};
}

PlainButton button(std::string name, LanguageText text, PlainCall tap) {
    return {.name = std::move(name), .text = std::move(text), .tap = std::move(tap)};
}

PlainButton collect(PlainCall tap) {
    PlainButton collect = button("btn_collect", {"COMMON_BUTTON.collect"}, std::move(tap));
    // The popup goes by this flag to tell a prize from an offer, and to press the button itself
    // when the player closes a page with nothing else to tap.
    collect.collects = true;
    return collect;
}

PlainButton ok() { return {.name = "btn_ok", .text = {"COMMON_BUTTON.ok"}, .then = PlainButton::Then::Close}; }

// A theme id of 0 reaches the popup as no theme at all.
PlainButton play(int themeId) {
    return {.name = "btn_play",
            .text = {"COMMON_BUTTON.theme_play_now"},
            .then = PlainButton::Then::Play,
            .number = themeId};
}

PlainButton store() {
    return {.name = "btn_store", .text = {"COMMON_BUTTON.get_coins"}, .then = PlainButton::Then::Store};
}

PlainButton bank() {
    return button("btn_bank", {"LINKED_ACTIVITY.money_bank"}, [](ActivityBaseDialog& popup) { popup.openPiggy(); });
}

PlainButton buy(const Value& offer, PlainPurchase purchase) {
    const int64_t storeId = offer["item_id"].asInt();
    // A purchase that repeats stays on sale however often it was paid for.
    const bool isPaidFor = !purchase.repeats && PurchaseControl::getInstance().isPaidFor(storeId);
    const double price = offer.has("price") ? offer["price"].asNumber() : getPurchasePrice(STORE_ITEMS(storeId));
    return {.name = "btn_buy",
            .text = storeId ? words(convertPriceNew(price)) : LanguageText{"COMMON_BUTTON.get_it_now"},
            .then = PlainButton::Then::Buy,
            .enabled = storeId != 0 && !isPaidFor,
            .paidFor = isPaidFor,
            .number = storeId,
            .purchase = std::move(purchase),
            .brings = Value::map({{"coins", offer["coins"]}, {"vip_point", offer["vip_point"]}})};
}

PlainCall spendEmeralds(const Value& price, PlainCall spend) {
    return [price, spend = std::move(spend)](ActivityBaseDialog& popup) {
        // The balance is read at the tap, not when the button is made. Having exactly the price is
        // enough: 50 pays for 50, while 49 opens the store.
        if (User::getInstance().getChips() >= price.asNumber()) return spend(popup);
        activityWays().openStore(Value::map({{"from", popup.activityID}, {"need_chips", price}, {"is_chips", true}}));
    };
}

PlainButton emeralds(std::string name, const Value& price, PlainCall spend) {
    return button(std::move(name), {"PLAIN_POPUP.x_chips", {price.asInt()}}, spendEmeralds(price, std::move(spend)));
}

PlainLine rank(int64_t place, std::string_view name, double score, bool isOwn) {
    return {.text = words(fmt::format("{}.  {}", place, name)), .lit = isOwn, .score = COIN_PARSER(score)};
}

// The filler runs at each refresh of the popup, so it copies `tap` instead of moving it out. With
// a tap the page gets a COLLECT that closes; without one, only an OK.
std::function<void(PlainPage&)> showPrize(std::string field, PlainCall tap) {
    return [field = std::move(field), tap = std::move(tap)](PlainPage& page) {
        page.headline = {"PLAIN_POPUP.you_won"};
        page.prize = fieldAtPath(page.data, field);
        page.buttons = {tap ? collect(tap).closing() : ok()};
    };
}

}

void PlainPage::sell(const Value& offer, PlainPurchase purchase) {
    // The first offer becomes the page's prize unless one is set already; later offers only add
    // their buttons.
    if (!prize) prize = offer;
    buttons.push_back(plain::buy(offer, std::move(purchase)));
}

void PlainPage::addDraw(const Value& prizes, const Value& won) {
    const auto all = prizes.items();
    // Without a winner `hit` stays at the end, so no choice is marked. If equal prizes occur
    // twice, only the first is marked.
    const auto hit = won ? std::ranges::find(all, won) : all.end();
    // A winner that isn't among the prizes adds no choices at all.
    if (won && hit == all.end()) return;
    for (auto prize = all.begin(); prize != all.end(); ++prize)
        choices.push_back({.prize = *prize, .won = prize == hit});
}

void PlainPage::finish(LanguageText words) {
    text = std::move(words);
    done = true;
}

bool PlainPage::hasAllDone() const {
    // The count keeps an empty page from passing as done, as `all_of` is true for an empty list.
    return lines.size() + choices.size() > 0 && std::ranges::all_of(lines, &PlainLine::done) &&
           std::ranges::all_of(choices, &PlainChoice::done);
}

// ---- Rows ----

void PlainRows::add(PlainRow row) {
    for (const PlainPayment& payment : row.pays) addPayment(payment);
    // Copied first, because the row is moved into the map on the next line. On a duplicate key the
    // earlier row stays and the fault is reported.
    const std::string key = row.key;
    if (!_rows.try_emplace(key, std::move(row)).second) reportFault("popup " + key, "has two rows");
}

// Routes each pair of command and field once. Skins that share a row bring the same payments, and
// a second route would pay the prize twice for one reply.
void PlainRows::addPayment(PlainPayment payment) {
    const std::pair paid(payment.command, payment.field);
    if (std::ranges::count(_paid, paid) > 0) return;
    _paid.push_back(paid);
    systems().addRoutes({{paid.first, [payment](const Value& reply) { payPlainPrize(payment, reply); }}});
}

const PlainRow* PlainRows::find(std::string_view key) const {
    const auto found = _rows.find(key);
    return found == _rows.end() ? nullptr : &found->second;
}

void addPlainPopup(PlainRow row) { PlainRows::getInstance().add(std::move(row)); }

// Registers one copy of the row under each key; the row's own key is overwritten.
void addPlainPopups(std::initializer_list<std::string_view> keys, const PlainRow& row) {
    for (const std::string_view key : keys) {
        PlainRow skin = row;
        skin.key = key;
        addPlainPopup(std::move(skin));
    }
}

void addPlainPayment(PlainPayment payment) { PlainRows::getInstance().addPayment(std::move(payment)); }

}
