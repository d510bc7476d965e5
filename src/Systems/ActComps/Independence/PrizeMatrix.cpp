/*
 * Runs a game in which bought spins pick a prize from a grid. The server's record is the one
 * source for the page: `fill` derives from it whether a result is to be collected, spins are left
 * or packs are for sale. Replies to spinning and collecting replace the record and then push an
 * event on which the popup refreshes. Bought spins are noted apart and announced by
 * `checkZorlexMatrixAdd`.
 */
#include "src/Systems/ActComps/Independence/PrizeMatrix.h"

#include "src/Systems/ActComps/Independence/OfferPages.h"
#include "src/Systems/ActComps/Independence/ReelsBoard.h"

namespace ravo {

void PrizeMatrix::load() {
    catalogue::onReply("zorlex_matrix_spin_up", [this](const Value& data) { onZorlexMatrixSpin(data); });
    catalogue::onReply("collect_zorlex_matrix", [this](const Value& data) { onCollectZorlexMatrix(data); });
    addPlainPopup({.key = "zorlex_matrix_popup",
                   .fill = [this](PlainPage& page) { fill(page); },
                   .refreshOn = {std::string(EVENTNAMES::ZORLEX_MATRIX::REFRESH_DATA),
                                 std::string(EVENTNAMES::ZORLEX_MATRIX::COLLECT_ADD),
                                 std::string(EVENTNAMES::ZORLEX_MATRIX::SPIN_ADD)},
                   .pays = {{"collect_zorlex_matrix", "prize"}},
                   .board = [] { return std::make_unique<ReelsBoard>(); }});
    // A result that was not collected reopens the popup on entering the lobby; `next` then waits
    // until it is closed.
    activities::addEnterHandler("zorlex_matrix", [this](const Value&, Once<> next) {
        if (!isResultWaiting()) return next();
        activities::openPopup("zorlex_matrix_popup", true, {}, std::move(next));
    });
}

void PrizeMatrix::setZorlexMatrixData(const Value& record) {
    _state.record = record;
    // The loop reads from this copy while it edits the stored record.
    const Value entries = record["prize_normal"];
    if (!entries.isList()) return;
    for (int64_t i = 0; i < static_cast<int64_t>(entries.size()); ++i) {
        const Value& pair = entries[i][0];
        // An entry whose first element is the pair ("coins", 500) gets the map {"coins": 500} in
        // its place. Entries that are already maps, or lack a kind or an amount, are left as they
        // came.
        if (!pair.isList() || !pair[0] || !pair[1]) continue;
        _state.record.edit("prize_normal").edit(i).set(0, Value::map({{pair[0].asText(), pair[1]}}));
    }
}

void PrizeMatrix::setZorlexMatrixStoreData(const Value& item, bool is_normal) {
    (is_normal ? _state.normalPack : _state.largePack) = item;
}

Value PrizeMatrix::getZorlexMatrixStoreData(bool is_normal) const {
    return is_normal && _state.normalPack ? _state.normalPack : catalogue::orEmpty(_state.largePack);
}

void PrizeMatrix::checkZorlexMatrixAdd() {
    if (_state.addedSpins <= 0) return;
    // The count is set to zero before anything opens, so a second call does nothing. The popup is
    // opened before the event is pushed, because it is the one that listens for it.
    const int64_t spins = std::exchange(_state.addedSpins, 0);
    activities::openPopup("zorlex_matrix_popup", false);
    activities::pushEvent(EVENTNAMES::ZORLEX_MATRIX::SPIN_ADD, spins);
}

void PrizeMatrix::sendZorlexMatrixSpin() { activities::send("zorlex_matrix_spin_up"); }

void PrizeMatrix::onZorlexMatrixSpin(const Value& data) {
    if (const Value& record = data["zorlex_matrix24003"]) setZorlexMatrixData(record);
    // Pushed even when the reply had no record; the page is then filled from the old one.
    activities::pushEvent(EVENTNAMES::ZORLEX_MATRIX::REFRESH_DATA);
}

void PrizeMatrix::sendCollectZorlexMatrix() { activities::send("collect_zorlex_matrix"); }

void PrizeMatrix::onCollectZorlexMatrix(const Value& data) {
    if (const Value& record = data["zorlex_matrix24003"]) setZorlexMatrixData(record);
    activities::pushEvent(EVENTNAMES::ZORLEX_MATRIX::COLLECT_ADD, data);
}

PlainButton PrizeMatrix::buyButton(bool is_normal) {
    const Value pack = getZorlexMatrixStoreData(is_normal);
    PlainButton button =
        catalogue::buySpins(pack, {.bought = [this, spins = pack["spin_num"].asInt()] { setZorlexMatrixAdd(spins); }});
    // Both buttons can stand on one page, so the large one needs a name of its own.
    if (!is_normal) button.name = "btn_buy_large";
    return button;
}

void PrizeMatrix::fill(PlainPage& page) {
    const Value& record = _state.record;
    Value prizes = Value::list();
    // `entry[0]` is the prize map that `setZorlexMatrixData` made from the pair.
    for (const Value& entry : record["prize_normal"].items()) prizes.push(entry[0]);
    for (const Value& prize : record["prize_large"].items()) prizes.push(prize);
    // `win_idx` goes along with the joined list, so the normal prizes must stay ahead of the large
    // ones.
    page.choices = catalogue::prizeCells(prizes, record["disconnect"]["win_idx"].asInt());
    // The order of the cases matters: a result is collected before the next spin, and left spins
    // are used before packs are offered.
    if (isResultWaiting()) {
        page.headline = {"PLAIN_POPUP.you_won"};
        page.buttons = {plain::collect([this] { sendCollectZorlexMatrix(); })};
    } else if (const int64_t spins = record["spin_num"].asInt(); spins > 0) {
        page.headline = {"CATALOGUE.spins_left", {spins}};
        page.buttons = {catalogue::spin([this] { sendZorlexMatrixSpin(); })};
    } else if (_state.largePack) {
        page.text = {"CATALOGUE.matrix_about"};
        page.buttons = {buyButton(true), buyButton(false)};
    }
}

}
