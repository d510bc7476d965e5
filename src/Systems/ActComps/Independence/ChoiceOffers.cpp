/*
 * Fills the pages of three offers from what the server last sent. The choose-one deal is the only
 * one with stages: its record's `disconnection` block stands for a deal still to be finished, and
 * its presence and type decide between the shop lines, the mystery boxes and the prize. The same
 * block is queued for the next entry to the lobby, so the deal can be resumed there. The pick-one
 * sale merely shows and sells, and the theme duel sends a choice and redraws itself through an
 * event.
 */
#include "src/Systems/ActComps/Independence/ChoiceOffers.h"

#include "src/Common/Fonts.h"
#include "src/Model/Themes.h"
#include "src/Systems/ActComps/Independence/OfferPages.h"

namespace ravo {

namespace {

// The entry name ties the handler in load() to the data that is queued and removed later, so all
// three must use the same one. A deal of the open type has no boxes and goes straight to its
// prize.
constexpr std::string_view kChooseOneEntry = "choose_one_deal_game", kOpenDealType = "choose_one_deal_a";
constexpr std::string_view kChooseOnePopup = "new_two_choose_one_deal_popup",
                           kChooseOneCollectPopup = "new_two_choose_one_deal_collect_popup";
constexpr size_t kMysteryBoxes = 3;

void queueChooseOnePopup(std::string_view key, const Value& data, Once<> callback, activities::Queue queue) {
    if (!activities::canPlay("new_two_choose_one_deal")) return callback();
    // From here the callback is given up, so a caller must not wait for it to carry on.
    callback.drop();
    activities::openPopup(key, false, data, {}, queue);
}

}

// ---- The choose-one deal ----

void ChooseOneDeal::load() {
    catalogue::onReply("collect_choose_one_deal_prize",
                       [this](const Value& data) { onCollectNewTwoChooseOneDealPrize(data); });
    addPlainPopup({.key = std::string(kChooseOnePopup), .fill = [this](PlainPage& page) { fillOffer(page); }});
    addPlainPopup({.key = std::string(kChooseOneCollectPopup), .fill = [this](PlainPage& page) {
                       // Once a collect reply has brought a record without `disconnection`, there
                       // is nothing left to collect and the popup closes.
                       page.closed = !_record.has("disconnection");
                       fillCollect(page);
                   }});
    activities::addEnterHandler(kChooseOneEntry, [this](const Value&, Once<> next) {
        // Reads the kept record and not the data handed in, so a deal that has been finished since
        // then opens nothing. `next` runs in either case, and the lobby does not wait for the
        // popup.
        if (const Value& deal = _record["disconnection"]) onChooseOneDealGameEnterLobby(deal);
        next();
    });
}

void ChooseOneDeal::setChooseOneDealData(const Value& record) {
    // A record without a pending deal does not take back an entry queued earlier; finishDeal()
    // does that.
    if (const Value& deal = record["disconnection"]) setChooseOneDealGameCallback(deal);
    _record = record;
}

Value ChooseOneDeal::getChooseOneDealData() const { return catalogue::orEmpty(_record); }

void ChooseOneDeal::setChooseOneDealGameCallback(const Value& disconnection) {
    activities::addEnterHandleData(kChooseOneEntry, disconnection);
}

void ChooseOneDeal::resetChooseOneDealGameCallback() { activities::removeEnterHandleData(kChooseOneEntry); }

void ChooseOneDeal::onChooseOneDealGameEnterLobby(const Value& data) {
    // The open type leads to the prize, any other type to the boxes.
    if (data["type"].text() == kOpenDealType)
        addNewTwoChooseOneDealCollectDialog(data);
    else
        addNewTwoChooseOneDealDialog(data);
}

void ChooseOneDeal::addNewTwoChooseOneDealCollectDialog(const Value& data, Once<> callback) {
    queueChooseOnePopup(kChooseOneCollectPopup, data, std::move(callback), activities::Queue::Tail);
}

void ChooseOneDeal::addNewTwoChooseOneDealCollectDialogToPopupFront(const Value& data, Once<> callback) {
    // Goes to the front so that the prize follows the tapped box before other waiting popups.
    queueChooseOnePopup(kChooseOneCollectPopup, data, std::move(callback), activities::Queue::Front);
}

void ChooseOneDeal::addNewTwoChooseOneDealDialog(const Value& data, Once<> callback) {
    queueChooseOnePopup(kChooseOnePopup, data, std::move(callback), activities::Queue::Tail);
}

void ChooseOneDeal::sendCollectNewTwoChooseOneDealPrize() { activities::send("collect_choose_one_deal_prize"); }

void ChooseOneDeal::onCollectNewTwoChooseOneDealPrize(const Value& data) {
    // A reply without the block leaves the kept record, and with it the pending deal, as it was.
    if (const Value& record = data["choose_one_deal"]) setChooseOneDealData(record);
    catalogue::showPrize(data);
}

// The lobby entry is removed before the command is sent, so it is already gone while the reply is
// under way.
void ChooseOneDeal::finishDeal() {
    resetChooseOneDealGameCallback();
    sendCollectNewTwoChooseOneDealPrize();
}

void ChooseOneDeal::fillCollect(PlainPage& page) {
    page.headline = {"CATALOGUE.your_extra"};
    page.prize = _record["disconnection"]["prize"];
    page.buttons = {plain::collect([this] { finishDeal(); })};
}

void ChooseOneDeal::fillOffer(PlainPage& page) {
    const Value& deal = _record["disconnection"];
    // The order of the tests matters: an open deal shows its prize, another pending deal shows
    // boxes, and only without a pending deal do the shop lines follow.
    if (deal["type"].text() == kOpenDealType) return fillCollect(page);
    if (deal) {
        page.headline = {"PLAIN_POPUP.pick_one"};
        const auto open = [this] { addNewTwoChooseOneDealCollectDialogToPopupFront(_record["disconnection"]); };
        // The boxes share one action and the prize is already in the record, so which box is
        // tapped does not change it.
        page.choices.assign(kMysteryBoxes, {.text = plain::words("?"), .tap = open, .closes = true});
        return;
    }
    page.text = {"CATALOGUE.choose_about"};
    // An item that carries its prize is listed as the sure deal; one without it is the mystery
    // deal and shows its `most_coins` instead.
    for (const Value& item : _record["item_list"].items())
        page.lines.push_back({.text = item.has("prize") ? LanguageText{"CATALOGUE.sure_deal"}
                                                        : LanguageText{"CATALOGUE.mystery_deal",
                                                                       {COIN_PARSER(item["most_coins"].asNumber())}},
                              .prize = catalogue::packWith(item, item["prize"]),
                              .button = plain::buy(item)});
}

// ---- The pick-one sale ----

void PickOneSale::load() {
    addPlainPopup({.key = "pick_one_popup", .fill = [this](PlainPage& page) { fill(page); }});
}

Value PickOneSale::getPickOneSalesData() const { return catalogue::orEmpty(_items); }
Value PickOneSale::getPickOneSalessShowInfo() const { return catalogue::orEmpty(_showInfo); }

void PickOneSale::fill(PlainPage& page) const {
    // The default of 1 makes a missing record count as sold out; the sale is open only on an
    // explicit 0.
    if (_showInfo["purchase_flag"].asInt(1) != 0) return page.finish({"CATALOGUE.sold_out"});
    page.text = {"CATALOGUE.pick_one_about"};
    // The number is taken before the line is added, so the first pack is 1.
    for (const Value& item : _items.items())
        page.lines.push_back({.text = {"CATALOGUE.pack_x", {page.lines.size() + 1}},
                              .prize = catalogue::packWith(item, item["pick_one_prize"]),
                              .button = plain::buy(item)});
}

// ---- The theme duel ----

void ThemeDuel::load() {
    catalogue::onReply("theme_pk_select_tid", [this](const Value& data) { onSlotPKSelect(data); });
    addPlainPopup({.key = "slot_pk_popup",
                   .fill = [this](PlainPage& page) { fill(page); },
                   .refreshOn = {std::string(EVENTNAMES::SLOT_PK::SELECT_SUCCESS)}});
}

// The class has no field of its own: fill() reads the status back from the centre under the same
// key.
void ThemeDuel::setStatus(const Value& status) { activityCenter().setActivityDataById(kActivityId, "data", status); }

void ThemeDuel::sendSlotPKSelect(int64_t day, int64_t tid) {
    activities::send("theme_pk_select_tid", Value::map({{"day_idx", day}, {"tid", tid}}));
}

void ThemeDuel::onSlotPKSelect(const Value& data) {
    if (const Value& status = data["theme_pk_status"]) setStatus(status);
    // Pushed even when the reply has no status, so the popup is redrawn from what is kept.
    activities::pushEvent(EVENTNAMES::SLOT_PK::SELECT_SUCCESS);
}

void ThemeDuel::fill(PlainPage& page) {
    const Value status = activityCenter().getActivityDataById(kActivityId, "data");
    const int64_t day = status["day_idx"].asInt();
    // 0 stands for no choice yet.
    const auto chosen = static_cast<int>(status["selected_tid"].asInt());
    page.headline = {"PLAIN_POPUP.day_x", {day + 1}};
    page.text = {"CATALOGUE.duel_about"};
    if (chosen) page.finish(plain::moreTomorrow(page.activity, {"CATALOGUE.duel_chosen"}));
    for (const Value& slot : status["tid_list"].items()) {
        const auto tid = static_cast<int>(slot.asInt());
        // The day is captured by value, so the command names the day the page showed, even if the
        // status changes before the tap. It counts from 0, while the headline adds 1.
        const auto choose = [this, day, tid] { sendSlotPKSelect(day, tid); };
        page.lines.push_back({.text = plain::words(std::string(themeRow(tid).name)),
                              .button = plain::button("btn", {"CATALOGUE.choose"}, choose).onlyIf(!chosen),
                              .done = tid == chosen,
                              .lit = tid == chosen});
    }
    // Comes after finish(), so that the way into the chosen slot is the button that remains.
    if (chosen) page.buttons = {plain::play(chosen)};
}

}
