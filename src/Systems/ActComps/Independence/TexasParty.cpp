/*
 * Keeps one status record of the Texas party and turns it into a popup, commands to the server and
 * a few values on the device. A draw that still waits lies in the record under `disconnection`; it
 * decides what the popup offers and is what the enter handler shows. Replies pass through
 * takeCards(), which renews the card lists and the waiting draw together, and events are pushed
 * only after that, so a popup that refills on them reads the new record. load() must run before a
 * command is sent, since it registers the reply handlers.
 */
#include "src/Systems/ActComps/Independence/TexasParty.h"

#include "src/Common/libMM.h"
#include "src/Systems/ActComps/Independence/CardsBoard.h"
#include "src/Systems/ActComps/Independence/OfferPages.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr std::string_view kTexasCardKey = "texas_party_card", kTexasIndexKey = "texas_party_card_index",
                           kTexasFreeTipKey = "texas_party_card_free_tip";
constexpr int kTexasSuits = 4;

}

void TexasParty::load() {
    catalogue::onReply("collect_texas_party_prize", [this](const Value& data) { onCollectTexasParty(data); });
    catalogue::onReply("texas_free_spin", [this](const Value& data) { onCollectTexasPartyFree(data); });
    catalogue::onReply("collect_special_card_prize", [this](const Value& data) { onCollectTexasPartyCoin(data); });
    addPlainPopup({.key = "texas_party_popup",
                   .fill = [this](PlainPage& page) { fill(page); },
                   .refreshOn = {std::string(EVENTNAMES::TEXASPARTY::TEXASPARTY_REWARD),
                                 std::string(EVENTNAMES::PURCHASE::COLLECT_STORE)},
                   .pays = {{"collect_special_card_prize", "special_card_prize"}},
                   .onOpen =
                       [this] {
                           if (const Value& draw = _state.record["disconnection"]) rememberDraw(draw);
                       },
                   .board =
                       [this] {
                           // The suit is read from the record at each call, not captured, because
                           // a free draw can change it while the popup is open.
                           return std::make_unique<CardsBoard>(
                               [this] { return _state.record["disconnection"]["special_card"].asInt(); });
                       }});
    activities::addEnterHandler(
        "texas_party", [this](const Value&, Once<> next) { showTexasPartyRes(_state.record, std::move(next)); });
}

// ---- The record ----

Value TexasParty::getTexasPartyData() const { return catalogue::orEmpty(_state.record); }

// Needs a record from setTexasPartyData() first: a draw that arrives before it is dropped and not
// remembered on the device either.
void TexasParty::setTexasPartyReData(const Value& status) {
    const Value& draw = status["disconnection"];
    if (!draw || !_state.record || _state.record.has("disconnection")) return;
    _state.record.set("disconnection", draw);
    rememberDraw(draw);
}

/// Returns false when the reply has no status or no record is kept.
bool TexasParty::takeCards(const Value& status, const Value& draw) {
    if (!status || !_state.record) return false;
    for (const char* list : {"collected_list", "special_card_list", "special_card_collected"})
        _state.record.set(list, status[list]);
    // The caller picks the draw: an empty value once the prize is collected, or the one in the
    // status after a free draw.
    _state.record.set("disconnection", draw);
    return true;
}

void TexasParty::rememberDraw(const Value& draw) {
    setTexasPartyCard(draw["special_card"].asInt());
    setTexasPartyCardIndex(draw["win_idx"].asInt());
}

int64_t TexasParty::getTexasPartyCard() const { return libMM::getIntegerForKey(kTexasCardKey); }
int64_t TexasParty::getTexasPartyCardIndex() const { return libMM::getIntegerForKey(kTexasIndexKey); }
int64_t TexasParty::getTexasPartyCardFreeTip() const { return libMM::getIntegerForKey(kTexasFreeTipKey); }
void TexasParty::setTexasPartyCard(int64_t suit) { libMM::setIntegerForKey(kTexasCardKey, suit); }
void TexasParty::setTexasPartyCardIndex(int64_t index) { libMM::setIntegerForKey(kTexasIndexKey, index); }
void TexasParty::setTexasPartyCardFreeTip(int64_t shown) { libMM::setIntegerForKey(kTexasFreeTipKey, shown); }

void TexasParty::setTexasPartyNode(Node* node) {
    if (node) _state.view = node;
}

// ---- Commands ----

void TexasParty::sendCollectPurchaseTexasParty(const Value& data) {
    activities::send("collect_texas_party_prize", catalogue::orEmpty(data));
}

void TexasParty::onCollectTexasParty(const Value& data) {
    // The empty draw takes the place of the one just collected. The event is left to the callback
    // of showPrize() rather than pushed here.
    takeCards(data["texas_party_status"], {});
    catalogue::showPrize(data["texas_prize"], [] { activities::pushEvent(EVENTNAMES::TEXASPARTY::TEXASPARTY_REWARD); });
}

void TexasParty::sendFreeTexasParty(const Value& data) {
    activities::send("texas_free_spin", catalogue::orEmpty(data));
}

void TexasParty::onCollectTexasPartyFree(const Value& data) {
    const Value& status = data["texas_party_status"];
    // Stops before the flag and the event when nothing was stored, so the popup is not told of a
    // draw the record lacks.
    if (!takeCards(status, status["disconnection"])) return;
    // The count goes to zero before the event on which the popup refills; otherwise fill() could
    // offer the free draw again once this draw is collected.
    _state.record.set("free_spin_times", 0);
    setTexasPartyCardFreeTip(1);
    activities::pushEvent(EVENTNAMES::PURCHASE::COLLECT_STORE, Value::map({{"collect_data", data}}));
}

void TexasParty::sendTexasPartyCoins(const Value& data) {
    activities::send("collect_special_card_prize", catalogue::orEmpty(data));
}

void TexasParty::onCollectTexasPartyCoin(const Value& data) {
    const Value& status = data["texas_party_status"];
    if (takeCards(status, status["disconnection"])) _state.record.set("free_spin_times", 0);
}

// ---- The popup ----

void TexasParty::showTexasPartyRes(const Value& data, Once<> callback) {
    if (!activities::canPlay("texas_party") || !data.has("disconnection")) return callback();
    rememberDraw(data["disconnection"]);
    activities::openPopup("texas_party_popup", true, data, std::move(callback));
}

void TexasParty::fill(PlainPage& page) {
    const Value& record = _state.record;
    if (!record) return;
    const Value& draw = record["disconnection"];
    page.choices = catalogue::prizeCells(record["prize_list"], draw["win_idx"].asInt());

    // A list of 1, 1, 0, 1 gives 3 of 4, so the collect button is withheld; 1, 1, 1, 1 gives 4 and
    // releases it as long as `special_card_collected` is 0.
    const auto suits = std::ranges::count(record["special_card_list"].items(), Value(1));
    const bool isSpecialDue = suits >= kTexasSuits && record["special_card_collected"].asInt() == 0;
    page.lines = {{.text = {"CATALOGUE.texas_suits"},
                   .progress = {static_cast<double>(suits), kTexasSuits},
                   .prize = record["special_prize"],
                   .button = plain::collect([this] { sendTexasPartyCoins(); }).onlyIf(isSpecialDue),
                   .done = record["special_card_collected"].asInt() == 1}};
    // A waiting draw comes first: the return keeps the free and paid buttons off the page until it
    // is collected.
    if (draw) {
        // The suit is forced into 1 to 4 for the text, so 0 reads as 1 and 6 as 4.
        page.headline = {"CATALOGUE.texas_drawn", {std::clamp<int64_t>(draw["special_card"].asInt(), 1, kTexasSuits)}};
        page.buttons = {plain::collect([this] { sendCollectPurchaseTexasParty(); })};
        return;
    }
    page.text = {getTexasPartyCardFreeTip() == 1 ? "CATALOGUE.texas_tip" : "CATALOGUE.texas_about"};
    if (record["free_spin_times"].asInt() > 0)
        page.buttons = {plain::button("btn_free", {"CATALOGUE.free_draw"}, [this] { sendFreeTexasParty(); })};
    else
        page.buttons = {plain::buy(record["item"])};
}

}
