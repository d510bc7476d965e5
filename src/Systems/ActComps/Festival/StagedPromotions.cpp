/*
 * Drives two promotions whose steps open one after another, each from its own `_record`. The
 * ladder reads its position from `idx`, and each collect reply replaces that state before the
 * waiting callback hears of it. The combination promotion counts purchases in `purchase_times` and
 * keeps bundles with uncollected prizes under `disconnect`. Those prizes are shown after a
 * purchase or on entering the lobby, and a collect reply refreshes the bundle page.
 */
#include "src/Systems/ActComps/Festival/StagedPromotions.h"

#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"

namespace ravo {

namespace {

// Also stands in for a missing `idx`: every step then counts as collected and none as current.
constexpr int kLadderSteps = 6;
constexpr const char* kCollectLadderPrize = "collect_three_buy_three_free_prize";
constexpr const char* kCollectBundlePrize = "collect_black_friday_promotion";
constexpr std::string_view kCombinationEntry = "new_year_combination";
constexpr std::string_view kNewYearCombination = "new_year_combination_promotion";

bool isPaidLadderStep(int64_t step) { return step % 2 == 1; }

// New Year is asked first, so it wins when both skins can be played. The result is empty when
// neither can, and callers must check for that.
std::string_view playableCombination() {
    return activities::firstPlayable({kNewYearCombination, "black_five_combination_promotion"});
}

void showBundlePrize(std::string_view skin, const Value& bundle, Once<> callback = {}) {
    // The collect popup reads its prize from `item_data.prize`, so the bundle is wrapped under
    // that key. A missing bundle becomes an empty map.
    const Value data = Value::map({{"delay", 0}, {"item_data", bundle ? bundle : Value::map()}});
    activities::openPopup(std::string(skin) + "_collect_popup", true, data, std::move(callback));
}

}

// ---- Buy three, get three free ----

void ThreeBuyThreeFree::load() {
    festival::route(kCollectLadderPrize, [this](const Value& reply) { onThreeBuyThreeFreePrize(reply); });
    addPlainPopup({.key = "three_stage_promotion_popup",
                   .fill = [this](PlainPage& page) { fillLadder(page); },
                   .pays = {{kCollectLadderPrize, "prize"}}});
    addPlainPopup(
        {.key = "three_stage_promotion_prize_popup", .fill = [this](PlainPage& page) { fillFreePrize(page); }});
}

const Value& ThreeBuyThreeFree::getThreeBuyThreeFreeRewardByIndex(int step) const {
    // Each list holds every second step, so a pair of steps shares one index: steps 3 and 4 both
    // give 1, the second purchase and the second free prize.
    return _record[isPaidLadderStep(step) ? "purchase_item_list" : "free_prize"][(step + 1) / 2 - 1];
}

bool ThreeBuyThreeFree::isThreeBuyThreeFreeRewardCollectByIndex(int step) const {
    // `idx` is the number of finished steps. With 2, steps 1 and 2 are collected and step 3 is the
    // current one.
    return _record && step <= _record["idx"].asInt(kLadderSteps);
}

bool ThreeBuyThreeFree::isThreeBuyThreeFreeCurrendIndex(int step) const {
    return _record && step - 1 == _record["idx"].asInt(kLadderSteps);
}

void ThreeBuyThreeFree::sendThreeBuyThreeFreePrize(ReplyCall callback) {
    // A call without a callback leaves the earlier one in place. The collect buttons on both pages
    // call it that way.
    if (callback) _prizeCallback = std::move(callback);
    activities::send(kCollectLadderPrize);
}

void ThreeBuyThreeFree::onThreeBuyThreeFreePrize(const Value& reply) {
    if (!keepBlock(reply["three_buy_three_free_status"], _record)) return;
    // The callback is run from a copy, because it may itself send again with a new callback and so
    // replace `_prizeCallback` while it is running.
    if (const ReplyCall callback = _prizeCallback) callback(reply);
}

void ThreeBuyThreeFree::fillLadder(PlainPage& page) {
    if (!_record) return;
    page.text = {"FESTIVAL.ladder_about"};
    for (int step = 1; step <= kLadderSteps; ++step) {
        const Value& reward = getThreeBuyThreeFreeRewardByIndex(step);
        const bool isPaid = isPaidLadderStep(step);
        // Only the current step is unlocked. Paid steps go through the store, while free ones send
        // the collect command, which names no step.
        page.lines.push_back({.text = {isPaid ? "PLAIN_POPUP.step_x" : "FESTIVAL.step_x_free", {step}},
                              .prize = reward,
                              .button = isPaid ? plain::buy(reward, {.stays = true})
                                               : plain::collect([this] { sendThreeBuyThreeFreePrize(); }),
                              .done = isThreeBuyThreeFreeRewardCollectByIndex(step),
                              .locked = !isThreeBuyThreeFreeCurrendIndex(step),
                              .lit = !isPaid});
    }
    if (page.hasAllDone()) page.finish();
}

void ThreeBuyThreeFree::fillFreePrize(PlainPage& page) {
    const int step = static_cast<int>(page.data["index"].asInt());
    // The page closes itself for a paid step, and for a free one that is not current, such as one
    // that has just been collected and moved `idx` on.
    page.closed = isPaidLadderStep(step) || !isThreeBuyThreeFreeCurrendIndex(step);
    page.headline = {"FESTIVAL.free_prize"};
    page.prize = getThreeBuyThreeFreeRewardByIndex(step);
    page.buttons = {plain::collect([this] { sendThreeBuyThreeFreePrize(); }).closing()};
}

// ---- The combination promotion ----

void CombinationPromotion::load() {
    festival::route(kCollectBundlePrize, [this](const Value& reply) { onCollectBlackFridayPromotionPrize(reply); });
    // `next` is handed on to showUncollected(), which must run it or pass it to the popup, so that
    // the lobby can go on with its other entries.
    activities::addEnterHandler(kCombinationEntry,
                                [this](const Value&, Once<> next) { showUncollected(std::move(next)); });
    addPlainPopups({"new_year_combination_promotion_popup", "black_five_combination_promotion_popup"},
                   {.fill = [this](PlainPage& page) { fillBundles(page); },
                    .refreshOn = festival::events({EVENTNAMES::BLACK_FRIDAY_PROMOTION::COLLECT})});
    addPlainPopups({"new_year_combination_promotion_collect_popup", "black_five_combination_promotion_collect_popup"},
                   {.fill = plain::showPrize("item_data.prize", sendCollectBlackFridayPromotionPrize),
                    .pays = {{kCollectBundlePrize, "prize"}}});
}

void CombinationPromotion::take(const Value& record, std::string_view from) {
    if (!record) return;
    // A purchase only shows its prize, and this record is not stored here. `purchase_times`
    // already includes the purchase, so after the second one the bundle at index 1 is shown.
    if (from == FROM::COLLECT_STORE) {  // the player model has stored it
        const std::string_view skin = playableCombination();
        if (skin.empty()) return showUncollected({});  // bought at the last moment
        const Value& bundles = StoreControl::getInstance().getBlackFridayPromotion();
        showBundlePrize(skin, bundles[record["purchase_times"].asInt() - 1]);
        return;
    }
    setBlackFridayPromotionInfoData(record);
    // Prizes left from an earlier session are not shown at login itself. They are queued for the
    // enter handler that load() has added.
    if (from == FROM::LOGIN && !record["disconnect"].empty()) setNewYearCombination();
}

void CombinationPromotion::setNewYearCombination() { activities::addEnterHandleData(kCombinationEntry); }
void CombinationPromotion::sendCollectBlackFridayPromotionPrize() { activities::send(kCollectBundlePrize); }

void CombinationPromotion::onCollectBlackFridayPromotionPrize(const Value& reply) {
    // The event refreshes the bundle page, so it is pushed only after the new record is kept.
    if (keepBlock(reply["black_friday_promotion_info"], _record))
        activities::pushEvent(EVENTNAMES::BLACK_FRIDAY_PROMOTION::COLLECT, reply);
}

Value CombinationPromotion::uncollectedPrize() const {
    Value prize = Value::map();
    // All bundles left behind are merged into one prize, since one collect command without
    // arguments serves them together.
    for (const Value& bundle : _record["disconnect"].items()) mergeCommonReward(bundle["prize"], prize);
    return prize;
}

void CombinationPromotion::showUncollected(Once<> callback) const {
    // With nothing to show, the callback runs at once, so whoever waits for the popup is not held
    // up.
    if (_record["disconnect"].empty()) return callback();
    const std::string_view skin = playableCombination();
    // Prizes can outlast the promotion. When no skin can be played any more, the New Year popup
    // shows them.
    showBundlePrize(skin.empty() ? kNewYearCombination : skin, Value::map({{"prize", uncollectedPrize()}}),
                    std::move(callback));
}

void CombinationPromotion::fillBundles(PlainPage& page) const {
    const int64_t bought = _record["purchase_times"].asInt();
    page.text = {"FESTIVAL.bundles_about"};
    for (const Value& bundle : StoreControl::getInstance().getBlackFridayPromotion().items()) {
        // The place is the number of lines added so far, from 0. With one bundle bought, place 0
        // is done, place 1 can be bought and place 2 is locked.
        const int64_t place = std::ssize(page.lines);
        Value prize = bundle;
        // The line shows what the bundle holds together with its extra prize. The buy button gets
        // the bundle itself, without the merge.
        mergeCommonReward(bundle["prize"], prize);
        page.lines.push_back({.text = {"FESTIVAL.bundle_x", {place + 1}},
                              .prize = prize,
                              .button = plain::buy(bundle, {.stays = true}),
                              .done = bought > place,
                              .locked = place > bought});
    }
    if (!_record["disconnect"].empty()) page.buttons = {plain::collect(sendCollectBlackFridayPromotionPrize)};
}

}
