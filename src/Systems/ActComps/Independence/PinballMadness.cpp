/*
 * Keeps the state of a game in which a purchase drops balls onto prizes, and fills the popups of
 * its two variants. The setters store what the server sends, and a stored game raises
 * `isGameWaiting`. That flag decides whether a popup shows the landed balls with a collect button
 * or offers a purchase. The reply to collecting lowers the flag, stores the next board, pays out
 * and then has the popups refreshed. A game that was interrupted enters by the same setter as a
 * bought one and is queued for the lobby.
 */
#include "src/Systems/ActComps/Independence/PinballMadness.h"

#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Systems/ActComps/Independence/OfferPages.h"
#include "src/Systems/ActComps/Independence/PinballBoard.h"

#include <algorithm>

namespace ravo {

namespace {

// The refresh is pushed in either case; it carries an upgrade only when the record has both the
// changed positions and the new big prize.
void announceNewBoard(const Value& record) {
    Value upgrade;
    if (!record["updated_index"].empty() && record.has("updated_big_prize"))
        upgrade = Value::map({{"index_list", record["updated_index"]}, {"prize_data", record["updated_big_prize"]}});
    activities::pushEvent(EVENTNAMES::PINBALL_MADNESS::REFRESH_GAME, upgrade);
}

}

void PinballMadness::load() {
    catalogue::onReply("collect_pinball_madness", [this](const Value& data) { onCollectPinballMadness(data); });
    const std::vector<std::string> events{std::string(EVENTNAMES::PINBALL_MADNESS::REFRESH_GAME)};
    const auto board = [] { return std::make_unique<PinballBoard>(); };
    addPlainPopup({.key = "pinball_madness_popup",
                   .fill =
                       [this](PlainPage& page) {
                           fillBoard(page);
                           fillButtons(page);
                       },
                   .refreshOn = events,
                   .board = board});
    addPlainPopup({.key = "multi_madness_popup",
                   .fill =
                       [this](PlainPage& page) {
                           fillPockets(page);
                           fillButtons(page);
                       },
                   .refreshOn = events,
                   .board = board});
    // `next` has to be called on each path or the lobby's chain would stop here: at once when no
    // game waits, otherwise through `showGame`, which passes it on as the popup's closing
    // callback.
    activities::addEnterHandler("pinball_madness", [this](const Value&, Once<> next) {
        if (!_state.isGameWaiting) return next();
        showGame(std::move(next));
    });
}

// ---- The records ----

void PinballMadness::setPinballMadnessData(const Value& record) {
    keepBlocks(record, {{"reward_board", _state.board},
                        {"big_prize_pos", _state.bigPrizePositions},
                        {"season", _state.season},
                        {"big_prize", _state.bigPrize},
                        {"prize", _state.multiPrizes}});
    _state.isDisconnect = !record["disconnection"].empty();
    // Lowered before the disconnection block is read, because storing that block may raise it
    // again. In the other order a resumed game would be lost from view.
    _state.isGameWaiting = false;
    if (!_state.isDisconnect) return;
    setPinballMadnessCollectStoreData(record["disconnection"]);
    setPinballMadness();
}

void PinballMadness::setPinballMadness() { activities::addEnterHandleData("pinball_madness"); }

void PinballMadness::setPinballMadnessPurchaseData(const Value& store_item) {
    keepBlock(store_item["sale_list"], _state.saleList);
}

void PinballMadness::setPinballMadnessCollectStoreData(const Value& prize) {
    // With `|=`, a call that keeps nothing leaves a game that is already waiting as it is.
    _state.isGameWaiting |= keepBlocks(
        prize,
        {{"reward_list", _state.rewardList}, {"index_list", _state.indexList}, {"picked_list", _state.pickedList}});
}

Value PinballMadness::getPinballMadnessRewardShow() const { return catalogue::orEmpty(_state.bigPrize); }
Value PinballMadness::getPinballMadnessRewardList() const { return catalogue::orEmpty(_state.rewardList); }
Value PinballMadness::getPinballMadnessRewardIndex() const { return catalogue::orEmpty(_state.indexList); }
Value PinballMadness::getMultiMadnessPrizeData() const { return catalogue::orEmpty(_state.multiPrizes); }
Value PinballMadness::getMultiMadnessRewardList() const { return catalogue::orEmpty(_state.pickedList); }

// Adds up the balls per pocket: a `picked_list` of 2, 0, 1 gives 3.
int64_t PinballMadness::getMultiMadnessRewardNum() const {
    double balls = 0;
    for (const Value& count : _state.pickedList.items()) balls += count.asNumber();
    return Value(balls).asInt();
}

// ---- Collecting ----

void PinballMadness::sendCollectPinballMadness() { activities::send("collect_pinball_madness"); }

void PinballMadness::onCollectPinballMadness(const Value& data) {
    const Value& record = data["pinball_madness"];
    // A reply without the record changes nothing, so the game stays waiting and can be collected
    // again.
    if (!record) return;
    _state.isGameWaiting = false;
    keepBlocks(record, {{"reward_board", _state.board}, {"big_prize_pos", _state.bigPrizePositions}});
    // Stamps come first, then the prize, and only then the news of the new board, though that
    // board is already stored above. The lambda holds copies, as `record` is just a reference into
    // the reply.
    collectCommonReward(record["activity_stamps"], {}, [record, prize = BookedPrize(record["collected_reward"])] {
        prize.show([record] { announceNewBoard(record); });
    });
}

// ---- The popups ----

void PinballMadness::showGame(Once<> closed) const {
    // The variant's name plus `_popup` must match a key registered in `load`. With no playable
    // variant, `closed` is called at once so that the caller can go on.
    const std::string variant(activities::firstPlayable({"pinball_madness", "multi_madness"}));
    if (variant.empty()) return closed();
    activities::openPopup(variant + "_popup", true, Value::map({{"show_game", true}}), std::move(closed));
}

/// The pockets of the big prizes are lit.
void PinballMadness::fillBoard(PlainPage& page) const {
    page.choices = catalogue::prizeCells(_state.board);
    for (size_t i = 0; i < page.choices.size(); ++i) {
        // Positions count from 0: a list of 1 and 4 lights the second and the fifth pocket.
        page.choices[i].lit = std::ranges::count(_state.bigPrizePositions.items(), Value(i)) > 0;
        // `index_list` has one entry per ball, so the count is the number of balls in this pocket:
        // 2, 5, 2 gives pocket 2 two balls and pocket 5 one.
        if (_state.isGameWaiting) page.choices[i].won = std::ranges::count(_state.indexList.items(), Value(i));
    }
    if (_state.isGameWaiting) page.headline = {"CATALOGUE.balls_landed", {_state.rewardList.size()}};
}

void PinballMadness::fillPockets(PlainPage& page) const {
    page.choices = catalogue::prizeCells(_state.multiPrizes);
    if (!_state.isGameWaiting) return;
    page.headline = {"CATALOGUE.balls_landed", {getMultiMadnessRewardNum()}};
    // Unlike `index_list`, `picked_list` already holds a count for each pocket, in the order of
    // the pockets, and is read by index.
    for (size_t i = 0; i < page.choices.size(); ++i) page.choices[i].won = _state.pickedList[i].asInt();
}

void PinballMadness::fillButtons(PlainPage& page) {
    // A waiting game comes before the sale, so the next purchase is offered only after the last
    // game was collected.
    if (_state.isGameWaiting) {
        page.buttons = {plain::collect([this] { sendCollectPinballMadness(); })};
        return;
    }
    const Value& item = _state.saleList[0];
    if (!item) return;
    page.text = {"CATALOGUE.pinball_about", {item["ball_num"].asInt()}};
    // The check looks for `original_price` on this same first item, so the price read in the
    // headline is there.
    if (isPinballMadnessFirstPay())
        page.headline = {"CATALOGUE.first_game", {convertPriceNew(item["original_price"].asNumber())}};
    page.buttons = {plain::buy(item)};
}

}
