/*
 * Drives a wheel through a loop of getting spins, spinning and collecting. The three replies pass
 * their record to setZorlexFerrisData(), which stores it and pushes an event, and the popups
 * refill on that event. The page is thus worked out from the record alone: a waiting result comes
 * first, then spins that are left, then the ways to get more.
 */
#include "src/Systems/ActComps/Independence/FerrisWheel.h"

#include "src/Systems/ActComps/Independence/FerrisBoard.h"
#include "src/Systems/ActComps/Independence/OfferPages.h"

namespace ravo {

void FerrisWheel::load() {
    catalogue::onReply("zorlex_ferris_spin", [this](const Value& data) { onZorlexFerrisSpin(data); });
    catalogue::onReply("get_zorlex_ferris_free_spin", [this](const Value& data) { onGetZorlexFerrisFreeSpin(data); });
    catalogue::onReply("collect_zorlex_ferris_prize", [this](const Value& data) { onCollectZorlexFerrisPrize(data); });
    // Both popups are skins of one offer and share its state, page and board.
    addPlainPopups({"zorlex_ferris_popup", "zorlex_ferris_stamps_popup"},
                   {.fill = [this](PlainPage& page) { fill(page); },
                    .refreshOn = {std::string(EVENTNAMES::ZORLEX_FERRIS::REFRESH_DATA),
                                  std::string(EVENTNAMES::ZORLEX_FERRIS::COLLECT_DATA)},
                    .board = [] { return std::make_unique<FerrisBoard>(); }});
    activities::addEnterHandler("zorlex_ferris", [this](const Value&, Once<> next) {
        // The popup's key is built from the skin, as in `zorlex_ferris_stamps` with `_popup`
        // added, so the names must match those registered above. Without a playable skin or a
        // waiting result the chain goes on at once.
        const std::string skin(activities::firstPlayable({"zorlex_ferris", "zorlex_ferris_stamps"}));
        if (skin.empty() || !isResultWaiting()) return next();
        activities::openPopup(skin + "_popup", true, {}, std::move(next));
    });
}

void FerrisWheel::setZorlexFerrisData(const Value& record, const Value& refresh_ui, const Value& spin) {
    _state.record = record;
    keepBlock(record["total_prize"], _state.prizes);
    // Record and prizes are stored first, because the listeners read them when the event arrives.
    activities::pushEvent(EVENTNAMES::ZORLEX_FERRIS::REFRESH_DATA,
                          Value::map({{"refresh_ui", refresh_ui}, {"spin", spin}}));
}

void FerrisWheel::setZorlexFerrisUnhandleData() { activities::addEnterHandleData("zorlex_ferris"); }

void FerrisWheel::sendZorlexFerrisSpin() { activities::send("zorlex_ferris_spin"); }

void FerrisWheel::onZorlexFerrisSpin(const Value& data) {
    // Marked as a spin and not as a plain refresh, so that listeners can tell the two apart; the
    // other two replies do the opposite.
    if (const Value& record = data["zorlex_ferris"]) setZorlexFerrisData(record, {}, true);
}

void FerrisWheel::sendGetZorlexFerrisFreeSpin() { activities::send("get_zorlex_ferris_free_spin"); }

void FerrisWheel::onGetZorlexFerrisFreeSpin(const Value& data) {
    if (const Value& record = data["zorlex_ferris"]) setZorlexFerrisData(record, true);
}

void FerrisWheel::sendCollectZorlexFerrisPrize(Value ty) {
    // Remembered here because the event after the prize must name the kind that was asked for.
    _state.collectKind = std::move(ty);
    activities::send("collect_zorlex_ferris_prize");
}

void FerrisWheel::onCollectZorlexFerrisPrize(const Value& data) {
    if (const Value& record = data["zorlex_ferris"]) setZorlexFerrisData(record, true);
    // The kind is moved out as the callback is made, so it belongs to this prize alone and a later
    // reply cannot report it again.
    catalogue::showPrize(data, [ty = std::exchange(_state.collectKind, {})] {
        activities::pushEvent(EVENTNAMES::ZORLEX_FERRIS::COLLECT_DATA, Value::map({{"ty", ty}}));
    });
}

void FerrisWheel::fill(PlainPage& page) {
    const Value& record = _state.record;
    // Set before the branches, so the wheel has its prizes in each state of the page.
    page.choices = catalogue::prizeCells(_state.prizes, record["win_index"].asInt());
    // Comes before the count of spins: with spins left, the player still has to collect this
    // result first.
    if (isResultWaiting()) {
        page.headline = {"PLAIN_POPUP.you_won"};
        // The kind is read from the state at the tap, not from the local reference.
        page.buttons = {plain::collect([this] { sendCollectZorlexFerrisPrize(_state.record["spin_type"]); })};
        return;
    }
    page.text = {"CATALOGUE.ferris_about"};
    // Bought and free spins are shown as one number: 2 and 1 make 3.
    const int64_t spins = record["purchase_spin_times"].asInt() + record["free_spin_times"].asInt();
    if (spins > 0) {
        page.headline = {"CATALOGUE.spins_left", {spins}};
        page.buttons = {catalogue::spin([this] { sendZorlexFerrisSpin(); })};
        return;
    }
    // Reached only with no spins left. The free spin and the purchase do not exclude each other,
    // so the page can show both buttons.
    if (record["can_get_free_spin"].asInt() == 1)
        page.buttons.push_back(
            plain::button("btn_free", {"CATALOGUE.free_spin"}, [this] { sendGetZorlexFerrisFreeSpin(); }));
    if (_state.storeItem) page.buttons.push_back(catalogue::buySpins(_state.storeItem));
}

}
