/*
 * Runs the new-year bonus from the pick to the payout. A bonus that still has a price opens the
 * pick popup; the reply to the pick brings a total_credit, which onPickOrSendInbox keeps and shows
 * in the result popup. Collecting there sends the request and clears the record. At a login, take
 * queues whatever is open, and showInLobby later chooses between the pick, the result and moving
 * on.
 */
#include "src/Systems/ActComps/Festival/CoinRush.h"

#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"

namespace ravo {

namespace {

constexpr const char* kCoinRush = "2020_bonus";
constexpr const char* kCollectCoinRush = "collect_bonus_2020";
constexpr std::string_view kCoinRushEntry = "newyear_bonus";
constexpr int kCoinRushGifts = 3;

void fillCoinRushPoster(PlainPage& page) {
    page.headline = {"FESTIVAL.rush_headline"};
    page.text = {"FESTIVAL.rush_about"};
    if (CoinRush::getBonusABTest()) page.buttons = {plain::store()};
}

void fillCoinRushPick(PlainPage& page) {
    // Both answers use one request and differ only in the field: "pick" carries the gift from 0 to
    // 2, while "send_inbox" carries 1 as a flag.
    const auto send = [](std::string_view field, int value, Once<> next = {}) {
        activityCenter().sendNewYearBonusPickOrSend(Value::map({{"activity", kCoinRush}, {field, value}}),
                                                    std::move(next));
    };
    page.headline = {"FESTIVAL.rush_headline"};
    page.text = {"PLAIN_POPUP.pick_one"};
    for (int gift = 0; gift < kCoinRushGifts; ++gift) {
        // What comes next waits until he has seen what he has picked.
        const auto pick = [=](ActivityBaseDialog& popup) { send("pick", gift, popup.takeCallback()); };
        page.choices.push_back({.text = plain::words("?"), .tap = pick, .closes = true});
    }
    PlainButton keep = plain::button("btn_inbox", {"FESTIVAL.keep_for_later"}, [=] { send("send_inbox", 1); });
    keep.collects = true;  // also when he closes the popup
    page.buttons = {keep.closing()};
}

}

void CoinRush::load() {
    activities::addEnterHandler(kCoinRushEntry,
                                [this](const Value& queued, Once<> next) { showInLobby(queued, std::move(next)); });
    addPlainPopup({.key = "2020_bonus_popup", .fill = fillCoinRushPoster});
    addPlainPopup({.key = "new_year_bonus_popup",
                   .activities = {kCoinRush},
                   .fill = fillCoinRushPick,
                   .closeOn = festival::events({EVENTNAMES::COIN_RUSH::COLLECT}),
                   .outlasts = true});
    addPlainPopup({.key = "new_year_bonus",
                   .activities = {kCoinRush},
                   .fill = [this](PlainPage& page) { fillResult(page); },
                   .pays = {{kCollectCoinRush, "prize"}},
                   .outlasts = true});
}

// Purchases only update the record, and other sources except a login are ignored. At a login an
// unpicked bonus is queued but not kept, since the queued data is enough to open the pick. An
// inbox bonus is looked for only when there is no direct one.
void CoinRush::take(const Value& data, std::string_view from) {
    const Value& bonus = data["bonus_2020"];
    if (from == FROM::COLLECT_STORE) keepBlock(bonus, _record);
    if (from != FROM::LOGIN) return;
    if (bonus) {
        if (!bonus.has("price")) setNewYearBonusData(bonus);
        activities::addEnterHandleData(kCoinRushEntry, bonus);
    } else if (keepBlock(data["coin_rush_inbox"], _record)) {
        activities::addEnterHandleData(kCoinRushEntry, Value::map({{"is_inbox", true}}));
    }
}

void CoinRush::onCollectGiftCoin(const Value& data) {
    // The mark is set on a copy, so the stored record stays as the server sent it.
    if (keepBlock(data["coin_rush_inbox"], _record)) showNewYearBonusDialog(Value(_record).set("is_inbox", true), true);
}

void CoinRush::onPickOrSendInbox(const Value& data) {
    // A reply without a total has no result to show, so the record and the popups stay as they
    // are.
    if (!data.has("total_credit")) return;
    setNewYearBonusData(data);
    showNewYearBonusDialog(data, true, activityCenter().pickOrSendInboxCallFunc);
    // Sent after the result popup has been requested, because this event closes the pick popup.
    activities::pushEvent(EVENTNAMES::COIN_RUSH::COLLECT);
}

void CoinRush::purchaseEndData(Once<> callback, const Value& data) {
    if (!data) return callback();
    activities::openPopup("new_year_bonus_popup", false, data, std::move(callback), activities::Queue::Front);
}

void CoinRush::showNewYearBonusDialog(const Value& data, bool overlap, Once<> callback) {
    // Data that is not a map becomes an empty one. It then has no total_credit, so fillResult
    // closes the popup.
    activities::openPopup("new_year_bonus", overlap, data.isMap() ? data : Value::map(), std::move(callback),
                          activities::Queue::Front);
}

void CoinRush::sendNewYearBonusCollectCoin(const Value& data) {
    activities::send(kCollectCoinRush, data);
    // Without a total_credit in the record, a later showInLobby goes straight to the next step and
    // does not offer the same coins again.
    _record = {};
}

void CoinRush::showInLobby(const Value& queued, Once<> next) const {
    // The price is looked for in the queued data, because take does not keep such a bonus in the
    // record.
    if (queued.has("price")) return purchaseEndData(std::move(next), queued);
    // The bonus may have been collected since it was queued; the lobby queue must still go on.
    if (!_record.has("total_credit")) return next();
    showNewYearBonusDialog(Value(_record).set("is_inbox", queued.has("is_inbox")), true, std::move(next));
}

void CoinRush::fillResult(PlainPage& page) {
    const Value payload = Value::map({{"is_inbox", page.data.has("is_inbox") ? 1 : 0}});
    page.closed = !page.data.has("total_credit");
    page.headline = {"PLAIN_POPUP.you_won"};
    page.prize = Value::map({{"coins", page.data["total_credit"]}});
    page.buttons = {plain::collect([this, payload] { sendNewYearBonusCollectCoin(payload); }).closing()};
}

}
