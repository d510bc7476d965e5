/*
 * Runs two offers in which the player picks extras for a purchase: a rising offer with one pick
 * per step, and a list of packs with several picks each. The records of both live in StoreControl;
 * replies are written there first, and the pages are filled from there. A prize that is still to
 * be collected takes precedence over a sale in both popups, and the lobby handlers bring it up
 * again on entry. SelectPack adds state of its own: the open pack, the picks in the order they
 * were made, and whether a prize has yet to be shown.
 */
#include "src/Systems/ActComps/Independence/PickListOffers.h"

#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActComps/Independence/OfferPages.h"

#include <algorithm>

namespace ravo {

namespace {

// Called with true, the store gives the record that holds `disconnection_prize`; called without,
// the item on sale.
const Value& risingOfferRecord() { return StoreControl::getInstance().getRisingOfferInfoData(true); }
const Value& selectPackItems() { return StoreControl::getInstance().getSelectPackStoreInfoData()["item_list"]; }

// Both are needed: a count above zero without a `current_prize` leaves nothing to show, and the
// pack then counts as on sale.
bool hasPrizeToCollect(const Value& item) {
    const Value& info = item["build_offer_info"];
    return info["has_prize"].asInt() > 0 && info.has("current_prize");
}

/// The order names its extras itself: it may arrive after a restart, after the last day of the offer, or after other
/// picks.
Value orderWith(const Value& picks) { return Value::map({{"pick_list", picks}}); }

bool isOnOffer(const Value& item) { return item && !hasPrizeToCollect(item); }

// Keeps the number within what can be picked, since the buy button waits for exactly that many. A
// `pick_count` of 5 with 3 options gives 3, and -1 gives 0.
size_t picksOfPack(const Value& info) {
    return static_cast<size_t>(std::clamp<int64_t>(info["pick_count"].asInt(), 0, std::ssize(info["options"])));
}

}

// ---- The rising offer ----

void RisingOffer::load() {
    catalogue::onReply("set_rising_offer_pick_list", [this](const Value& data) { onSetRisingOffer(data); });
    catalogue::onReply("collect_rising_offer", [this](const Value& data) { onCollectRisingOffer(data); });
    addPlainPopup({.key = "rising_offer_popup",
                   .fill = [this](PlainPage& page) { fillOffer(page); },
                   .refreshOn = {std::string(EVENTNAMES::RISING_OFFER::AFTER_SET_PRIZE),
                                 std::string(EVENTNAMES::RISING_OFFER::AFTER_COLLECT_PRIZE)}});
    addPlainPopup({.key = "rising_offer_prize_popup", .fill = [this](PlainPage& page) {
                       // Worked out at each fill, so the popup closes if there is no prize left to
                       // collect.
                       page.closed = !isRisingOfferUncollected();
                       fillPrize(page);
                   }});
    activities::addEnterHandler(
        "rising_offer", [this](const Value& data, Once<> next) { showRisingOfferPrize(data, std::move(next)); });
}

bool RisingOffer::isRisingOfferUncollected() const { return !risingOfferRecord()["disconnection_prize"].empty(); }

void RisingOffer::showRisingOfferPrize(const Value& data, Once<> callback) {
    // The callback runs on this path too, so the lobby goes on when there is nothing to show.
    if (!activities::canPlay("rising_offer") || !isRisingOfferUncollected()) return callback();
    activities::openPopup("rising_offer_prize_popup", true, catalogue::orEmpty(data), std::move(callback));
}

void RisingOffer::sendSetRisingOffer(const Value& data) {
    activities::send("set_rising_offer_pick_list", catalogue::orEmpty(data));
}

void RisingOffer::onSetRisingOffer(const Value& data) {
    StoreControl::getInstance().setRisingOfferInfoData(data["rising_offer_info"], true);
    activities::pushEvent(EVENTNAMES::RISING_OFFER::AFTER_SET_PRIZE);
}

void RisingOffer::sendCollectRisingOffer() { activities::send("collect_rising_offer"); }

void RisingOffer::onCollectRisingOffer(const Value& data) {
    if (const Value& item = data["rising_offer_item"]) StoreControl::getInstance().setRisingOfferInfoData(item);
    // The event follows the prize, so the offer popup moves to its next page only after the player
    // has seen what was collected.
    catalogue::showPrize(data["reward_res"],
                         [] { activities::pushEvent(EVENTNAMES::RISING_OFFER::AFTER_COLLECT_PRIZE); });
}

void RisingOffer::fillPrize(PlainPage& page) {
    page.headline = {"CATALOGUE.your_extra"};
    page.prize = risingOfferRecord()["disconnection_prize"];
    page.buttons = {plain::collect([this] { sendCollectRisingOffer(); })};
}

void RisingOffer::fillOffer(PlainPage& page) {
    // The same popup shows the waiting prize first; the next step is not sold before that is
    // collected.
    if (isRisingOfferUncollected()) return fillPrize(page);
    const Value& item = StoreControl::getInstance().getRisingOfferInfoData();
    if (!item) return;
    // An item without `item_id` means that the steps are used up; no item at all leaves the page
    // empty.
    if (!item.has("item_id")) return page.finish({"CATALOGUE.sold_out"});
    page.text = {"CATALOGUE.rising_about", {item["step"].asInt(), item["steps"].asInt()}};
    // Picks count from 0 and cells from 1, so a pick of 2 marks cell 3.
    page.choices = catalogue::prizeCells(item["options"], item["pick_list"][0].asInt() + 1);
    for (size_t i = 0; i < page.choices.size(); ++i) {
        const Value picks = Value::list({i});
        page.choices[i].tap = [this, picks] {
            StoreControl& store = StoreControl::getInstance();
            // The pick is written into the local item before it is sent, so a page filled before
            // the reply already marks it and puts it in the order. The item is changed as a copy
            // and handed back through the setter.
            store.setRisingOfferInfoData(Value(store.getRisingOfferInfoData()).set("pick_list", picks));
            sendSetRisingOffer(Value::map({{"pick_list", picks}}));
        };
    }
    page.sell(item, {.param = orderWith(item["pick_list"])});
}

// ---- The select pack ----

void SelectPack::load() {
    catalogue::onReply("collect_build_offer", [this](const Value& data) { onCollectSelectPack(data); });
    addPlainPopup({.key = "select_pack_popup",
                   .fill =
                       [this](PlainPage& page) {
                           // Checked at each fill: if the open pack has gone or now holds a prize,
                           // the page falls back to the list instead of selling it.
                           if (_openPack && isOnOffer(selectPackItems()[*_openPack])) return fillPack(page, *_openPack);
                           fillList(page);
                       },
                   .onOpen = [this] { _openPack.reset(); }});
    activities::addEnterHandler("select_pack",
                                [this](const Value& data, Once<> next) { onEnterLobby(data, std::move(next)); });
}

// More than a question: finding a prize also queues the lobby handler. The result is the place,
// from 1, of the first pack with a prize, so a prize in the third pack alone gives 3.
std::optional<int> SelectPack::isCollectSelectPack() {
    int place = 0;
    for (const Value& item : selectPackItems().items()) {
        ++place;
        if (!hasPrizeToCollect(item)) continue;
        activities::addEnterHandleData("select_pack");
        return place;
    }
    return std::nullopt;
}

// Opens nothing itself. It lowers _showCollect when a prize waits, and onEnterLobby takes that
// change as its sign to open the popup.
void SelectPack::showSelectPack(const Value&, Once<> callback) {
    if (activities::canPlay("select_pack") && isCollectSelectPack() && _showCollect) _showCollect = false;
    callback();
}

void SelectPack::onEnterLobby(const Value& data, Once<> next) {
    // The value from before the call is needed to see the change. Only true before and false after
    // opens the popup; if the flag was already down, or stayed up because no prize was found, the
    // lobby goes on.
    const bool wasUnseen = _showCollect;
    showSelectPack(data);
    activities::removeEnterHandleData("select_pack");  // asking has queued it again
    if (!wasUnseen || _showCollect) return next();
    activities::openPopup("select_pack_popup", true, {}, std::move(next));
}

void SelectPack::sendSelectPack(const Value& data) {
    // Raised with every order, so that its prize is shown at the next entry to the lobby even if
    // an earlier one has been seen.
    _showCollect = true;
    activities::send("set_build_offer_pick_list", catalogue::orEmpty(data));
}

void SelectPack::sendSelectPackCollect(const Value& data) {
    activities::send("collect_build_offer", catalogue::orEmpty(data));
}

void SelectPack::onCollectSelectPack(const Value& data) {
    // A reply without a status keeps the stored packs, and the reward is shown all the same.
    if (const Value& status = data["build_your_offer_status"])
        StoreControl::getInstance().setSelectPackStoreInfoData(status);
    catalogue::showPrize(data["reward_res"]);
}

// ---- Its popup: the packs, then the extras of one ----

void SelectPack::fillList(PlainPage& page) {
    page.text = {"CATALOGUE.select_about"};
    for (size_t index = 0; const Value& item : selectPackItems().items()) {
        const Value which = Value::map({{"index", index}});
        if (hasPrizeToCollect(item)) {
            page.lines.push_back({.text = {"CATALOGUE.your_extra"},
                                  .prize = item["build_offer_info"]["current_prize"],
                                  .button = plain::collect([this, which] { sendSelectPackCollect(which); }),
                                  .lit = true});
        } else {
            const std::string price = convertPriceNew(item["price"].asNumber());
            const auto open = [this, index] {
                // Picks are places within one pack's options, so those made in another pack must
                // not carry over.
                _openPack = index;
                _picks.clear();
            };
            page.lines.push_back({.text = {"CATALOGUE.pack_x", {index + 1}},
                                  .prize = catalogue::packWith(item, {}),
                                  .button = plain::button("btn", plain::words(price), open)});
        }
        ++index;
    }
}

void SelectPack::fillPack(PlainPage& page, size_t index) {
    const Value& item = selectPackItems()[index];
    const Value& info = item["build_offer_info"];
    const size_t count = picksOfPack(info);
    page.headline = {"CATALOGUE.pack_x", {index + 1}};
    page.text = {"CATALOGUE.select_extras", {count}};
    page.prize = catalogue::packWith(item, {});
    page.choices = catalogue::prizeCells(info["options"]);
    for (size_t i = 0; i < page.choices.size(); ++i) {
        // _picks holds places from 0, the same count as this loop.
        page.choices[i].lit = std::ranges::count(_picks, i) > 0;
        page.choices[i].tap = [this, i, count] { pick(i, count); };
    }
    // The picks are copied in the order they were made, and the same list goes into the order and
    // the purchase, so the two cannot differ.
    Value picks = Value::list();
    for (const size_t pick : _picks) picks.push(pick);
    const auto order = [this, index, picks] { sendSelectPack(Value::map({{"index", index}, {"pick_list", picks}})); };
    page.buttons = {plain::button("btn_packs", {"CATALOGUE.other_packs"}, [this] { _openPack.reset(); }),
                    plain::buy(item, {.param = orderWith(picks)}).after(order).onlyIf(_picks.size() == count)};
}

/// Beyond the pack's number the pick takes the place of the oldest.
void SelectPack::pick(size_t extra, size_t count) {
    // Tapping a picked extra takes it back and adds nothing.
    if (std::erase(_picks, extra) > 0) return;
    // The list runs from oldest to newest. With a count of 2 and picks 0 and 3, tapping 4 leaves 3
    // and 4. The check for an empty list matters at a count of 0, when there is no first pick to
    // erase.
    if (_picks.size() >= count && !_picks.empty()) _picks.erase(_picks.begin());
    _picks.push_back(extra);
}

}
