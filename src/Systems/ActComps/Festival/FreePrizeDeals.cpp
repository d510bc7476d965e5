/*
 * Runs two deals in which a purchase opens a row of prizes that are collected in order. Each deal
 * keeps a record whose `purchase_flag` tells whether it is bought and whose `collect_list` tells
 * how far the player has come; the shared functions turn these into a main page or a page for the
 * next prize. A collect sends a command, the reply updates the record and shows the prize, and
 * `afterPrize` then leads on to what is left. The first deal also carries the callback of whoever
 * waits for that whole chain, while the second gives callbacks to its popups alone.
 */
#include "src/Systems/ActComps/Festival/FreePrizeDeals.h"

#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Network/Requests.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"

namespace ravo {

namespace {

constexpr std::string_view kCollectOnePlusOne = "collect_one_plus_one_deal_prize";
constexpr std::string_view kOnePlusOneEntry = "one_plus_one_free";
constexpr std::string_view kCollectOnePlusTwo = "collect_labor_day_prize";
constexpr std::string_view kOnePlusTwoEntry = "one_plus_two_free";
constexpr std::string_view kOnePlusTwo = "c_21085";
constexpr int kOnePlusTwoId = 21085;

// One deal runs under either of two activity names, and the keys of its popups are built from the
// playable one. The result is empty when neither can be played.
std::string playableOnePlusOne() { return std::string(activities::firstPlayable({"c_21084", "one_plus_one_free_v2"})); }
Value afterPurchaseData() { return Value::map({{"after_purchase", true}}); }
// A record without an `activity_id` does not count as another deal's; callers that need the id
// test for it themselves.
bool namesAnotherDeal(const Value& record) {
    return record.has("activity_id") && record["activity_id"] != kOnePlusTwoId;
}

/// From 0; past the end when all are collected.
size_t nextDealPrize(const Value& record) {
    // Only the unbroken run of 1s at the front counts: [1, 0, 0] gives 1, and [1, 1] gives 2. The
    // loop ends there because an entry past the end does not equal 1.
    size_t place = 0;
    while (record["collect_list"][place] == 1) ++place;
    return place;
}

LanguageText nameOfDealPrize(size_t place) { return {place == 0 ? "FESTIVAL.your_prize" : "FESTIVAL.free_prize"}; }

void fillDeal(PlainPage& page, const Value& record, const Value& offer, const PlainButton& collect) {
    if (!record) return;
    const bool isBought = record["purchase_flag"] == 1;
    const size_t next = nextDealPrize(record);
    if (isBought) {
        page.text = {"FESTIVAL.deal_bought"};
    } else {
        page.sell(offer);
    }
    // For a bought deal with [1, 0, 0], `next` is 1: the first line is done, the second can be
    // collected and the third is locked. Before the purchase every line that is not done is
    // locked, whatever its place.
    for (size_t place = 0; place < record["collect_list"].size(); ++place)
        page.lines.push_back({.text = nameOfDealPrize(place),
                              .prize = record["prize_list"][place],
                              .button = collect,
                              .done = place < next,
                              .locked = !isBought || place > next,
                              .lit = place > 0});
    // Past this point no prize is left, and OK replaces the buttons that were set before.
    if (next < page.lines.size()) return;
    page.finish();
    page.buttons = {plain::ok()};
}

void fillDealPrize(PlainPage& page, const Value& record, PlainCall collect) {
    const size_t next = nextDealPrize(record);
    // The page has nothing to offer before the purchase or after the last prize, so it is marked
    // as closed instead of showing an entry that does not exist.
    page.closed = record["purchase_flag"] != 1 || next >= record["collect_list"].size();
    page.headline = nameOfDealPrize(next);
    page.prize = record["prize_list"][next];
    page.buttons = {plain::collect(std::move(collect)).closing()};
}

}

// ---- One plus one ----

void OnePlusOneFree::load() {
    festival::route(kCollectOnePlusOne, [this](const Value& reply) { onCollectOnePlusOneFreePrize(reply); });
    activities::addEnterHandler(kOnePlusOneEntry, [this](const Value& data, Once<> next) {
        // Tested again here, since the prize may have been collected after the popup was queued.
        // `next` must still run, or the lobby's queue would stop.
        if (!isPrizeWaiting()) return next();
        checkOnePlusOneFreeUncollectPrize(Value::map({{"showGuide", data["show_guide"]}}), std::move(next));
    });

    const auto fillMain = [this](PlainPage& page) {
        fillDeal(page, _state.record, getOnePlusOneFreeStoreInfo()["benefit"],
                 plain::collect([this] { sendCollectOnePlusOneFree(); }));
    };
    // The open and close hooks keep the shown flag, by which `afterPrize` chooses between
    // refreshing this popup and opening it.
    addPlainPopups({"c_21084_popup", "one_plus_one_free_v2_popup"},
                   {.fill = fillMain,
                    .refreshOn = festival::events({EVENTNAMES::ONE_PLUS_ONE_FREE::REFRESH}),
                    .onOpen = [this] { setOnePlusOneFreeShow(true); },
                    .onClose = [this] { setOnePlusOneFreeShow(false); }});

    // Whoever opened this popup goes on waiting, for the prize and for the free one after it.
    const auto collect = [this](ActivityBaseDialog& popup) {
        // The callback is stored before the request goes out, because a failed answer runs
        // whatever is waiting.
        setOnePlusOneFreeCollectCallback(popup.takeCallback());
        sendCollectOnePlusOneFree();
    };
    addPlainPopups({"c_21084_collect_popup", "one_plus_one_free_v2_collect_popup"},
                   {.fill = [this, collect](PlainPage& page) { fillDealPrize(page, _state.record, collect); }});
}

bool OnePlusOneFree::isPrizeWaiting() const {
    const Value& flags = _state.record["collect_list"];
    return _state.record["purchase_flag"] == 1 && (flags[0] == 0 || flags[1] == 0);
}

void OnePlusOneFree::queueLoginPopup() const {
    if (!isPrizeWaiting()) return;
    // The paid prize comes first in the list, so once its flag is set only the free one can be
    // waiting.
    const bool hasPaidPrize = _state.record["collect_list"][0] != 0;
    activities::addEnterHandleData(kOnePlusOneEntry, Value::map({{"show_guide", hasPaidPrize}}));
}

bool OnePlusOneFree::onePlusOneFreeAdCanShow() const {
    const Value& flags = _state.record["collect_list"];
    // Unlike `isPrizeWaiting` this does not ask for a purchase: the ad can show before the deal is
    // bought. Without a list it cannot.
    return flags && !(flags[0] == 1 && flags[1] == 1);
}

void OnePlusOneFree::setOnePlusOneFreeCollectCallback(Once<> callback) {
    _state.collectCallback = SharedCallback(std::move(callback));
}

void OnePlusOneFree::sendCollectOnePlusOneFree() {
    sendRequest(kCollectOnePlusOne, Value::map(), {.resend = true, .modalForTap = true},
                {this, [this](const Answer& answer) {
                     // Only a failure is settled here. After a success the routed reply shows the
                     // prize, and `afterPrize` runs the callback or passes it on.
                     if (!answer) runWaitingCallback();
                 }});
}

void OnePlusOneFree::onCollectOnePlusOneFreePrize(const Value& reply) {
    if (!keepBlock(reply["one_plus_one_deal"], _state.record)) return;
    // The record is captured by copy, as a reset or a newer record may replace the kept one while
    // the prize is on the screen.
    collectCommonReward(reply, {.update_chips = true}, [this, record = _state.record] { afterPrize(record); });
}

void OnePlusOneFree::afterPrize(const Value& record) {
    const Value& flags = record["collect_list"];
    const std::string skin = playableOnePlusOne();
    // An open main popup is refreshed and the callback runs. If it is closed and the flags are [1,
    // 0], it opens for the free prize and takes the callback along, so nothing runs yet. With [1,
    // 1], or when the deal can no longer be played, the chain ends and the callback runs.
    if (flags.size() >= 2 && !skin.empty()) {
        if (getOnePlusOneFreeShow())
            activities::pushEvent(EVENTNAMES::ONE_PLUS_ONE_FREE::REFRESH, record);
        else if (flags[0].asInt() > flags[1].asInt())
            return activities::openPopup(skin + "_popup", false, afterPurchaseData(), waitingCallback(),
                                         activities::Queue::Front);
    }
    runWaitingCallback();
}

const SharedCallback& OnePlusOneFree::waitingCallback() const {
    // The callback from the lobby's queue comes before the one that a collect popup left.
    return _state.enterCallback ? _state.enterCallback : _state.collectCallback;
}

void OnePlusOneFree::runWaitingCallback() {
    // This has to be a copy, since `waitingCallback` returns a reference into the state that is
    // cleared next. Clearing before the call lets the callback start a new chain without having
    // its own callbacks wiped.
    const SharedCallback callback = waitingCallback();
    _state.enterCallback = {};
    _state.collectCallback = {};
    callback();
}

void OnePlusOneFree::checkOnePlusOneFreeUncollectPrize(const Value& data, Once<> callback) {
    using activities::openPopup, activities::Queue;
    const std::string skin = playableOnePlusOne();
    if (skin.empty()) return callback();
    // The state and the popup share one callback, so the chain can go on from a collected prize as
    // well as from the popup.
    const SharedCallback next(std::move(callback));
    _state.enterCallback = next;
    if (data.has("showGuide")) return openPopup(skin + "_popup", false, afterPurchaseData(), next, Queue::Front);
    openPopup(skin + "_collect_popup", skin != "c_21084", Value::map({{"index", 1}}), next, Queue::Front);
}

// ---- One plus two ----

void OnePlusTwoFree::load() {
    festival::route(kCollectOnePlusTwo, [this](const Value& reply) { onCollectOnePlusTwoFreePrize(reply); });
    activities::addEnterHandler(
        kOnePlusTwoEntry, [this](const Value&, Once<> next) { showOnePlusTwoFreeCollect(true, std::move(next)); });

    // It closes at a collect: each prize is followed by this popup.
    const auto fillMain = [this](PlainPage& page) {
        fillDeal(page, _record, _offer, plain::collect(sendCollectOnePlusTwoFreePrize).closing());
    };
    addPlainPopup({.key = "c_21085_popup",
                   .fill = fillMain,
                   .refreshOn = festival::events({EVENTNAMES::ONE_PLUS_TWO_FREE::REFRESH})});
    addPlainPopup({.key = "c_21085_collect_popup",
                   .fill = [this](PlainPage& page) { fillDealPrize(page, _record, sendCollectOnePlusTwoFreePrize); }});
}

void OnePlusTwoFree::take(const Value& record, std::string_view from) {
    const bool isLogin = from == FROM::LOGIN;
    // A login record has to name its deal, while one from elsewhere may leave the id out. A record
    // that names the other activity is ignored in both cases.
    if (!record || namesAnotherDeal(record) || (isLogin && !record.has("activity_id"))) return;
    setOnePlusTwoFreeData(record);
    // Queued even if nothing is left to collect: the handler checks that in its turn and passes
    // straight on.
    if (isLogin) activities::addEnterHandleData(kOnePlusTwoEntry);
}

void OnePlusTwoFree::notePurchase(const Value& record) {
    // Stricter than `take`: a record without an id is ignored too. The purchase is only noted
    // here, and the popup waits for `afterPurchase`.
    if (record["activity_id"] != kOnePlusTwoId) return;
    setOnePlusTwoFreeData(record);
    _wasBought = true;
}

void OnePlusTwoFree::afterPurchase() {
    // Reading the flag also clears it, so a later purchase of something else does not open the
    // popup again.
    if (std::exchange(_wasBought, false)) showOnePlusTwoFreeCollect(true);
}

void OnePlusTwoFree::setOnePlusTwoFreeData(const Value& record) {
    // The index is derived from the list each time a record is stored: [1, 0, 0] gives 2, and
    // three collected prizes give 4, one past the end.
    _record = Value(record).set("collect_index", nextDealPrize(record) + 1);
}

bool OnePlusTwoFree::isOnePlusTwoFreeUncollected() const {
    // For three prizes the indexes 1 to 3 mean that something is left, and 4 that all are
    // collected.
    return _record["purchase_flag"] == 1 && _record["collect_index"].asInt() <= std::ssize(_record["collect_list"]);
}

void OnePlusTwoFree::showOnePlusTwoFreeCollect(bool overlap, Once<> callback) const {
    if (!isOnePlusTwoFreeUncollected()) return callback();
    activities::openPopup("c_21085_collect_popup", overlap, afterPurchaseData(), std::move(callback));
}

void OnePlusTwoFree::sendCollectOnePlusTwoFreePrize() { activities::send(kCollectOnePlusTwo); }

void OnePlusTwoFree::onCollectOnePlusTwoFreePrize(const Value& reply) {
    const Value& record = reply["labor_day"];
    // A reply that names the other activity is left alone. One without an id has its prize shown
    // but does not touch the record. For this deal the record is stored first, so that
    // `afterPrize` already sees the next prize.
    if (namesAnotherDeal(record)) return;
    if (!record.has("activity_id")) return collectCommonReward(reply, {.update_chips = true});
    setOnePlusTwoFreeData(record);
    collectCommonReward(reply, {.update_chips = true}, [this] { afterPrize(); });
}

void OnePlusTwoFree::afterPrize() const {
    // The deal may have ended while the prize was on the screen.
    if (!activities::canPlay(kOnePlusTwo)) return;
    activities::pushEvent(EVENTNAMES::ONE_PLUS_TWO_FREE::REFRESH);
    activities::openPopup("c_21085_popup", false, afterPurchaseData(), {}, activities::Queue::Front);
    // The lobby is rebuilt only after the last prize; until then the deal still has something to
    // show there.
    if (isOnePlusTwoFreeUncollected()) return;
    LobbyThemeControl::getInstance().setLobbyViewRefreshTag(kOnePlusTwo);
    LobbyThemeControl::getInstance().refreshLobbyThemeView();
}

}
