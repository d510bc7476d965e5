/*
 * Turns the token store's record into four popups and a side icon. One call at start registers
 * them all with fill functions, which read the store when a page is built and write its texts,
 * lines and buttons; the listed events have a page built again. The store is only read here: a
 * button sends a request through the store's static methods, and the new state shows once the
 * record has changed and a listed event arrives. The callbacks hold the store by reference, so it
 * has to outlive the popups and the icon.
 */
#include "src/Common/Fonts.h"
#include "src/Common/Views.h"
#include "src/Common/libMM.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Systems/ActComps/Festival/ActivityComponent_Festival.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"

namespace ravo {

namespace tokenStoreScreens {
namespace {

using namespace EVENTNAMES::HALLOWEEN_STORE;
using Store = HalloweenStore;

// Shared by the registration and by the button on the store's page, which have to agree on the
// key.
constexpr const char* kExtrasPopup = "halloween_store_info";

void openStore() { activityPopups().showActivityDialog(Store::kActivity, 0, {}, true); }
Value tokenPrize(const Value& tokens) { return Value::map({{"halloween_token", tokens}}); }
LanguageText tokensHeld(const Store& store) { return {"FESTIVAL.x_tokens", {store.getHalloweenStoreToken()}}; }
// The words change with the period, like the clock beside them: first about earning, then about
// spending what is left.
LanguageText whatTheClockTells(const Store& store) {
    return {store.isHalloweenStoreAvailable() ? "FESTIVAL.tokens_about" : "FESTIVAL.tokens_reminder"};
}

// The text gives the price and the stock left, so 5 at most with 2 redeemed shows 3. The bar sets
// the tokens held against the price: 30 tokens for a price of 50 stand at 30 of 50.
PlainLine itemLine(const Store& store, const HalloweenStoreItem& item) {
    // The button gets its own copy of the order, because the item belongs to a temporary list that
    // is gone once fillItems has run.
    const Value order = Value::map({{"item_id", item.id}, {"count", 1}});
    // An item that is both special and on sale is worded as special.
    const char* words = item.isSpecial      ? "FESTIVAL.item_special"
                        : item.isDoubleSale ? "FESTIVAL.item_sale"
                                            : "FESTIVAL.item";
    const PlainButton redeem =
        plain::button("btn", {"COMMON_BUTTON.redeem"}, [order] { Store::sendCollectHalloweenStore(order); });
    // The lock looks at the floor alone: an item of floor 3 is locked while the store stands at
    // floor 2. Whether the button works is left to canRedeem.
    return {.text = {words, {item.price, item.most - item.redeemed}},
            .progress = {static_cast<double>(store.getHalloweenStoreToken()), static_cast<double>(item.price)},
            .prize = item.prize,
            .button = redeem.onlyIf(store.canRedeem(item)),
            .done = item.isSoldOut(),
            .locked = item.floor > store.getHalloweenStoreFloor(),
            .lit = item.isSpecial};
}

// Before a card is drawn the line offers the draw, locked unless game_start is 0. Afterwards the
// same line switches the card on and off.
PlainLine discountLine(const Store& store) {
    if (!store.getHalloweenHasRatioActive())
        return {.text = {"FESTIVAL.discount_card"},
                .button = plain::button("btn", {"FESTIVAL.draw"}, Store::sendCollectHalloweenStoreChooseRatio),
                .locked = !store.getHalloweenGameStart()};
    const bool isOn = store.getHalloweenRatioActive();
    // The button sends the opposite of the state seen when the page was filled, so the page must
    // be filled again after each switch; the popup listens to ACTIVE_RATIO for that.
    return {.text = {"FESTIVAL.discount_x", {store.getHalloweenRatioList()[0]}},
            .button = plain::button("btn", {isOn ? "FESTIVAL.put_away" : "FESTIVAL.use"},
                                    [isOn] { Store::sendCollectHalloweenStoreActiveRatio(!isOn); }),
            .lit = isOn};
}

/// The daily box, the discount card, and the tokens for tokens earned. On the last days only what he can still have.
std::vector<PlainLine> extrasOf(const Store& store) {
    // A record without free_box_collected counts as collected, so the box is not offered on
    // missing data.
    std::vector<PlainLine> lines{{.text = {"FESTIVAL.daily_box"},
                                  .prize = tokenPrize(store.getHalloweenFreeBoxInfo()["token"]),
                                  .button = plain::collect(Store::sendCollectHalloweenStoreFreeToken),
                                  .done = store.getHalloweenFreeBoxCollected()},
                                 discountLine(store)};
    // Steps are measured by all_token and not by the balance in the headline, which is token.
    const auto earned = static_cast<double>(store.getHalloweenStoreAllToken());
    // Steps and their collected flags are two parallel lists, and i moves on in the last field
    // below. A step skipped before that point would shift the flags of the steps after it.
    for (size_t i = 0; const Value& step : store.getHalloweenPushGraph().items()) {
        const double target = step["target"].asNumber();
        lines.push_back({.text = {"FESTIVAL.earn_x_tokens", {COIN_PARSER(target)}},
                         .progress = {earned, target},
                         .prize = tokenPrize(step["token"]),
                         .button = plain::collect(Store::sendCollectHalloweenStorePushGraph).onlyIf(earned >= target),
                         .done = store.getHalloweenPushGraphCollected()[i++] == 1});
    }
    // The button is read without a test for its presence, so a line added above needs one unless
    // it is done or locked. With 300 earned, an open step at 500 goes, as its button is not
    // enabled.
    const auto isGone = [](const PlainLine& line) { return line.done || line.locked || !line.button->enabled; };
    if (!store.isHalloweenStoreAvailable()) std::erase_if(lines, isGone);
    return lines;
}

// Without a record the page stays as it came, since token counts and items would mean nothing yet.
void fillItems(const Store& store, PlainPage& page) {
    if (!store.getHalloweenStoreData()) return;
    page.headline = tokensHeld(store);
    page.text = whatTheClockTells(store);
    for (const HalloweenStoreItem& item : store.getHalloweenStoreInfo()) page.lines.push_back(itemLine(store, item));
    if (page.hasAllDone()) page.finish();
    // This can be empty only after the earning period, because until then the box and the card
    // lines stay in whatever their state.
    if (extrasOf(store).empty()) return;
    const char* words = store.hasUnseenSource() ? "FESTIVAL.extras_new" : "FESTIVAL.extras";
    page.buttons = {plain::button("btn_extras", {words}, [] { activities::openPopup(kExtrasPopup, true); })};
}

void fillExtras(const Store& store, PlainPage& page) {
    if (!store.getHalloweenStoreData()) return;
    page.headline = tokensHeld(store);
    page.text = whatTheClockTells(store);
    page.lines = extrasOf(store);
}

void fillReminder(const Store& store, PlainPage& page) {
    page.headline = {"FESTIVAL.last_days"};
    page.text = {"FESTIVAL.tokens_reminder"};
    page.prize = tokenPrize(store.getHalloweenStoreToken());
    page.buttons = {plain::button("btn_redeem", {"COMMON_BUTTON.redeem_now"}, openStore).closing()};
}

// The page closes itself once the end is recorded, as the tokens can then no longer be turned in
// from here. The coins shown are worked out by the store, not by this page.
void fillLastChance(const Store& store, PlainPage& page) {
    page.closed = store.isHalloweenStoreEnd();
    page.headline = {"FESTIVAL.last_chance"};
    page.text = {"FESTIVAL.tokens_to_coins", {store.getHalloweenStoreToken()}};
    page.prize = Value::map({{"coins", store.getHalloweenStoreCoins()}});
    page.buttons = {plain::collect(Store::sendEndHalloweenStore).closing()};
}

/// Its badge counts what can be redeemed.
Own<Node> makeIcon(const Value&) {
    const Store& store = activity<ActivityComponent_Festival>().halloweenStore;
    // The items are counted afresh at each call, so the badge needs no counter of its own, only
    // the events below to make it look again.
    const auto count = [&store] { return std::ssize(store.getHalloweenStoreInfo(true)); };
    return festival::makeSideIcon(Store::kActivity, festival::kTokenPicture, count, openStore,
                                  {UPDATE_DATA, COLLECT_TOKEN, AFTER_REDEEM, THEME_BET_CHANGE},
                                  [&store] { return store.shownTimeLeft(); });
}

constexpr ViewClass kViews[] = {{Store::kActivity, "HalloweenStoreThemeIcon", makeIcon}};

void load(const Store& store) {
    // Binds a plain fill function to the store, so that the fill functions need no captures and
    // share one signature.
    const auto pageOf = [&store](void (*fill)(const Store&, PlainPage&)) {
        return [&store, fill](PlainPage& page) { fill(store, page); };
    };
    // Sent only while something is unseen, so opening the extras again costs no further request.
    const auto markSeen = [&store] {
        if (store.hasUnseenSource()) Store::sendCollectHalloweenStoreFirstFlag();
    };
    const auto timeLeft = [&store] { return store.shownTimeLeft(); };
    Views::getInstance().add(kViews);
    addPlainPopup({.key = "halloween_store_popup",
                   .fill = pageOf(fillItems),
                   .refreshOn = festival::events({UPDATE_DATA, AFTER_REDEEM, HIDE_NEW}),
                   .closeOn = festival::events({HIDE_ALL}),
                   .timeLeft = timeLeft});
    addPlainPopup({.key = kExtrasPopup,
                   .fill = pageOf(fillExtras),
                   .refreshOn = festival::events({COLLECT_FREE_TOKEN, COLLECT_PUSH_GRAPH, COLLECT_RATIO, ACTIVE_RATIO}),
                   .closeOn = festival::events({HIDE_ALL}),
                   .timeLeft = timeLeft,
                   .onOpen = markSeen});
    // The time is stored on opening, so the reminder counts as shown however it is left.
    addPlainPopup({.key = "halloween_store_reminder", .fill = pageOf(fillReminder), .onOpen = [] {
                       libMM::setIntegerForKey(Store::kReminderSetting, serverSeconds());
                   }});
    addPlainPopup({.key = "halloween_store_last_chance", .fill = pageOf(fillLastChance), .outlasts = true});
}

}
}

void loadHalloweenStoreScreens(HalloweenStore& store) { tokenStoreScreens::load(store); }

}
