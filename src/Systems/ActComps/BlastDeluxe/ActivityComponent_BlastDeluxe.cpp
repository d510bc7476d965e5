/*
 * Keeps the records of the wheels that follow a purchase, collects their prizes and chooses the
 * popup that comes next. Records enter from the login, from other data blocks or from the inbox,
 * and lie in `_state`, except the pick game's, which is in the centre's store. A popup's tap goes
 * through a send method to `request`, the routed handler takes the reply, and `showPrize` runs the
 * follow-up. That follow-up refreshes the open popup by an event, opens the next popup with the
 * parked callback, or runs the callback. `isCollecting` spans the whole turn, and the pages read
 * it.
 */
#include "src/Systems/ActComps/BlastDeluxe/ActivityComponent_BlastDeluxe.h"

#include "src/Controllers/Reward/CommonReward.h"
#include "src/Model/User.h"
#include "src/Network/Protocols.h"
#include "src/Network/Requests.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/Systems/ActComps/BlastDeluxe/BlastPages.h"
#include "src/Systems/ActComps/BlastDeluxe/BlastRules.h"
#include "src/Systems/ActComps/BlastDeluxe/BlastSkins.h"

namespace ravo {

namespace {

using Self = ActivityComponent_BlastDeluxe;

// Records in a reply. Each is also its lobby entry.
constexpr const char *kDeluxeKey = "store_blast_deluxe", *kPickGameKey = "new_store_blast_deluxe",
                     *kSingleKey = "purchase_blast_deluxe", *kMultiKey = "purchase_blast_deluxe_multi",
                     *kBigWinnerKey = "purchase_blast";

// The `aid` lets `skinToOpen` find the skin that sent the prize, even when that activity can't be
// played any more.
Value inboxData(const Value& record) { return Value::map({{"is_inbox", true}, {"aid", record["aid"]}}); }

// Passed for the plain store blast; the other families use the default check, which doesn't ask
// whether the skin is installed.
bool isPlayableAndInstalled(std::string_view skin) {
    return activities::canPlay(skin) && activities::isInstalled(skin);
}

/// Empty when none qualifies.
std::string_view skinToOpen(const blast::Family& family, const Value& data,
                            bool (*isPlayable)(std::string_view) = activities::canPlay) {
    // Outside the inbox the sender stays empty, so the choice rests on `isPlayable`.
    const std::string sender =
        data.has("is_inbox") ? activityCenter().getActivityName(static_cast<int>(data["aid"].asInt())) : "";
    // The family's order decides: if the first skin is playable and the second is the sender, the
    // first one opens.
    for (const std::string_view skin : family.skins)
        if (isPlayable(skin) || skin == sender) return skin;
    return {};
}

void openBlastPopup(const blast::Family& family, std::string_view skin, const Value& data, Once<> callback,
                    bool overlap = true) {
    // Calling back at once keeps whatever waits for this popup moving, such as the lobby's queue
    // or a parked callback.
    if (skin.empty()) return callback();
    // The page keeps its own marks in this data, such as `is_spun`, so a value that isn't a map is
    // replaced by an empty map.
    activities::openPopup(family.popupKey(skin), overlap, data.isMap() ? data : Value::map(), std::move(callback),
                          activities::Queue::Front);
}

// The closure holds a view of the event's name, not a copy, so the name must outlive it. The
// callers here pass constants.
std::function<void()> pushing(std::string_view event, Value payload = {}) {
    return [event, payload] { activities::pushEvent(event, payload); };
}

}

ActivityComponent& components::BlastDeluxe() { return activity<ActivityComponent_BlastDeluxe>(); }

void ActivityComponent_BlastDeluxe::load() {
    route(PROTOCOLS::Collect_Store_Blast, &Self::onCollectStoreBlast);
    route("collect_store_blast_star", &Self::onCollectStoreBlastStar);
    route("collect_store_blast_deluxe", &Self::onCollectStoreBlastDeluxe);
    route("store_blast_deluxe_pick", &Self::onStoreBlastDeluxePick);
    route("collect_purchase_blast", &Self::onCollectPurchaseBlast);
    route("collect_purchase_blast_star", &Self::onCollectPurchaseBlastDeluxe);
    route("collect_big_winner", &Self::onCollectBigWinner);
    addBlastPopups();
    addEnterHandlers();
}

/// A popup whose record owes nothing any more has no page, and calls back at once.
void ActivityComponent_BlastDeluxe::addEnterHandlers() {
    using activities::addEnterHandler;
    addEnterHandler("store_blast",
                    [this](const Value& data, Once<> next) { showStoreBlastWheel(data, std::move(next)); });
    addEnterHandler(kDeluxeKey,
                    [this](const Value& data, Once<> next) { showStoreBlasDeluxetWheel(data, std::move(next)); });
    // One popup serves both entries: its page plays the single results first and then those of the
    // multi record.
    for (const char* entry : {kSingleKey, kMultiKey})
        addEnterHandler(entry,
                        [this](const Value& data, Once<> next) { showPurchaseBlasDeluxetRes(data, std::move(next)); });
    addEnterHandler(kPickGameKey, [this](const Value& data, Once<> next) {
        // The entry may have been queued at login and settled since, so the prize is checked again
        // when its turn comes.
        if (!blast::isBigPrizeDue(getCommonStoreBlastDeluxeData())) return next();
        openBlastPopup(blast::kPickGame, skinToOpen(blast::kPickGame, {}), data, std::move(next));
    });
    addEnterHandler(kBigWinnerKey, [this](const Value&, Once<> next) { showBigWinnerRes(std::move(next)); });
}

// ---- Records ----

void ActivityComponent_BlastDeluxe::setData(const Value& data, std::string_view from) {
    const bool isLogin = from == FROM::LOGIN;
    // The plain wheel's record comes as `store_blast_new`, while its lobby entry is `store_blast`
    // and its inbox form `store_blast_inbox`. The other wheels use one name for the record and the
    // entry.
    takeWheel(data, isLogin, "store_blast_new", "store_blast", &Self::setStoreBlastData);
    takeWheel(data, isLogin, kDeluxeKey, kDeluxeKey, &Self::setStoreBlastDeluxeData);

    const Value pickGame = setCommonStoreBlastDeluxeData(data[kPickGameKey]);
    if (isLogin && blast::isBigPrizeDue(pickGame))
        activities::addEnterHandleData(kPickGameKey, Value::map({{"from", "login"}}));

    takeWheel(data, isLogin, kSingleKey, kSingleKey, &Self::setPurchaseBlastDeluxeData);
    takeWheel(data, isLogin, kMultiKey, kMultiKey, &Self::setPurchaseBlastDeluxeMultiData);
    // A star prize can be due when no result is left. `takeWheel` queues on results, so this case
    // needs its own entry.
    if (isLogin && blast::isStarPrizeDue(data[kMultiKey])) activities::addEnterHandleData(kMultiKey);

    keepBlock(data["purchase_blast_reward_table"], _state.purchase_blast_reward_table);
    keepBlock(data[kBigWinnerKey], _state.purchase_blast);
    // The inbox form is tried only when no big win is stored, so it can't replace a live one.
    if (isLogin && (_state.purchase_blast || keepBlock(data["purchase_blast_inbox"], _state.purchase_blast)))
        activities::addEnterHandleData(kBigWinnerKey);
}

/// Only the login queues a result for the lobby, and takes the inbox form where the live record is absent.
void ActivityComponent_BlastDeluxe::takeWheel(const Value& data, bool isLogin, std::string_view key,
                                              const std::string& entry, Keep keep) {
    // `keep` is the wheel's own setter, so what goes with a new record, such as clearing the bar's
    // flag, happens here too.
    if (const Value& record = data[key]) {
        (this->*keep)(record);
        // A single record carries `win_idx`, a multi record `win_idx_list`. With neither, the
        // record is kept for its bar and prizes but opens nothing.
        if (isLogin && (record.has("win_idx") || record.has("win_idx_list"))) activities::addEnterHandleData(entry);
    } else if (const Value& inbox = data[entry + "_inbox"]; inbox && isLogin) {
        (this->*keep)(inbox);
        activities::addEnterHandleData(entry, inboxData(inbox));
    }
}

// One reply opens one popup: the first inbox block found in this order is taken. The record is
// stored before the popup opens, because the page reads it from here and not from its data.
void ActivityComponent_BlastDeluxe::onCollectGiftCoin(const Value& reply) {
    if (const Value& single = reply["purchase_blast_deluxe_inbox"]) {
        setPurchaseBlastDeluxeData(single);
        showPurchaseBlasDeluxetRes(inboxData(single));
    } else if (const Value& multi = reply["purchase_blast_deluxe_multi_inbox"]) {
        setPurchaseBlastDeluxeMultiData(multi);
        showPurchaseBlasDeluxetRes(inboxData(multi));
    } else if (const Value& wheel = reply["store_blast_inbox"]) {
        setStoreBlastData(wheel);
        showStoreBlastWheel(inboxData(wheel));
    } else if (const Value& deluxe = reply["store_blast_deluxe_inbox"]) {
        setStoreBlastDeluxeData(deluxe);
        showStoreBlasDeluxetWheel(inboxData(deluxe));
    } else if (keepBlock(reply["purchase_blast_inbox"], _state.purchase_blast)) {
        showBigWinnerRes();
    }
}

void ActivityComponent_BlastDeluxe::setStoreBlastDeluxeData(const Value& record) {
    _state.store_blast_deluxe = record;
    // The flag belongs to the previous record. If it stayed on, the page would not offer the bar's
    // prize of the new one.
    setStarRewardIsCollectedData(false);
}

void ActivityComponent_BlastDeluxe::setPurchaseBlastDeluxeData(const Value& record) {
    _state.purchase_blast_deluxe = record;
    setPSBStarRewardIsCollectedData(false);
}

void ActivityComponent_BlastDeluxe::setPurchaseBlastDeluxeMultiData(const Value& record) {
    // What is stored is the result of `withResultsFromOne`, not the record as it came, so the
    // events below send the getter's value instead of the reply's block.
    _state.purchase_blast_deluxe_multi = blast::withResultsFromOne(record);
}

Value ActivityComponent_BlastDeluxe::setCommonStoreBlastDeluxeData(Value record) {
    // Derived only when both numbers are there: a target of 30 with 12 stars gives 18 left.
    // `record` is a parameter by value, and the caller gets the completed one back.
    if (record.has("star_target") && record.has("star"))
        record.set("star_left", record["star_target"].asNumber() - record["star"].asNumber());
    // Fields are written one by one, so a field that the reply lacks causes no write. This record
    // is outside `_state`, and `reset()` here doesn't touch it.
    for (const auto& [name, field] : record.fields()) activityCenter().setActivityDataById(kPickGameId, name, field);
    return record;
}

Value ActivityComponent_BlastDeluxe::getStoreBlastDeluxeLobbyData() const {
    const double stars = _state.store_blast_deluxe["star"].asNumber();
    // `percent` is a fraction: half of `kBarStars` gives 0.5, not 50.
    return Value::map({{"current", stars},
                       {"target", blast::kBarStars},
                       {"percent", stars / blast::kBarStars},
                       {"isCollected", _state.store_blast_deluxe["collected"].asInt() == 1}});
}

bool ActivityComponent_BlastDeluxe::getStoreBlastABTest() const {
    // Who can't play the store blast is in group B. For the others the remainder by 199 decides by
    // its parity: id 400 leaves 2, which is even, so B; id 200 leaves 1, so A.
    return !activities::canPlay("store_blast") || User::getInstance().getUserId() % 199 % 2 == 0;
}

// ---- Popups ----

void ActivityComponent_BlastDeluxe::showStoreBlastWheel(const Value& data, Once<> callback) {
    openBlastPopup(blast::kStore, skinToOpen(blast::kStore, data, isPlayableAndInstalled), data, std::move(callback));
}

void ActivityComponent_BlastDeluxe::showStoreBlasDeluxetWheel(const Value& data, Once<> callback) {
    openBlastPopup(blast::kStoreDeluxe, skinToOpen(blast::kStoreDeluxe, data), data, std::move(callback));
}

void ActivityComponent_BlastDeluxe::showPurchaseBlasDeluxetRes(const Value& data, Once<> callback, bool is_front) {
    const std::string_view skin = skinToOpen(blast::kPurchaseDeluxe, data);
    // A popup that follows a star prize is opened without overlap, unless its skin is
    // `purchase_blast_deluxe`. With an empty skin this has no effect, since the callback runs at
    // once.
    const bool waits = is_front && skin != "purchase_blast_deluxe";
    openBlastPopup(blast::kPurchaseDeluxe, skin, data, std::move(callback), !waits);
}

void ActivityComponent_BlastDeluxe::showBigWinnerRes(Once<> callback) {
    // This also ends a chain of big wins: after the last one is collected the record is empty, and
    // the callback runs here.
    if (!_state.purchase_blast) return callback();
    openBlastPopup(blast::kBigWinner, skinToOpen(blast::kBigWinner, {}), {}, std::move(callback));
}

// ---- A wheel's turn ----

void ActivityComponent_BlastDeluxe::request(std::string_view command, const Value& payload) {
    // Set before the request goes out, so a page filled from now on doesn't offer another collect.
    _state.isCollecting = true;
    sendRequest(command, payload ? payload : Value::map(), {.resend = true, .modalForTap = true},
                {this, [this](const Answer& answer) {
                     // After a good answer the routed handler carries on and ends the turn. After
                     // a failed one no prize will be shown, so the flag is cleared here and the
                     // parked callback runs; otherwise whoever waits for the closed popup would be
                     // stuck.
                     if (answer) return;
                     _state.isCollecting = false;
                     _state.afterTurn.run();
                 }});
}

void ActivityComponent_BlastDeluxe::showPrize(const Value& prize, std::function<void()> shown) {
    collectCommonReward(prize, {.update_chips = true}, [this, shown = std::move(shown)] {
        // Cleared before `shown`, because `shown` opens or refreshes pages, and they offer their
        // buttons only while nothing is being collected.
        _state.isCollecting = false;
        shown();
    });
}

// ---- The store blasts ----

void ActivityComponent_BlastDeluxe::sendCollectStoreBlast(const Value& payload) {
    request(PROTOCOLS::Collect_Store_Blast, payload);
}

void ActivityComponent_BlastDeluxe::onCollectStoreBlast(const Value& reply) {
    // A reply with a new record replaces the old one; without it the result just played is
    // settled. Either must come before `nextResult` below, or the same result would open again.
    if (!keepBlock(reply["store_blast_new"], _state.store_blast)) blast::settleResult(_state.store_blast);
    showPrize(reply["store_blast_prize"], [this] {
        // `take` moves the parked callback into the next popup, so it runs once, after the last
        // popup of the chain.
        if (blast::nextResult(_state.store_blast) > 0) return showStoreBlastWheel({}, _state.afterTurn.take());
        if (!blast::willFillBar(_state.store_blast_deluxe)) return _state.afterTurn.run();
        // No more results, but the stars won here fill the deluxe wheel's bar. `popup` tells that
        // page to show the star prize straight away.
        showStoreBlasDeluxetWheel(Value::map({{"popup", "star_reward"}}), _state.afterTurn.take());
    });
}

void ActivityComponent_BlastDeluxe::sendCollectStoreBlastDeluxe(const Value& payload) {
    request("collect_store_blast_deluxe", payload);
}

void ActivityComponent_BlastDeluxe::onCollectStoreBlastDeluxe(const Value& reply) {
    // With neither block `showPrize` isn't reached, and the flag would stay on.
    if (!reply.has(kDeluxeKey) && !reply.has(kPickGameKey)) _state.isCollecting = false;
    if (const Value& record = reply[kDeluxeKey]) {
        setStoreBlastDeluxeData(record);
        // The page is refreshed twice. This event shows the new record while the prize is still on
        // its way, with the buttons withheld; `SHOW_FLY_STAR` comes after the prize and either
        // brings them back or lets a played-out popup close.
        activities::pushEvent(EVENTNAMES::STORE_BLAST_DELUXE::AFTER_COLLECT);
        showPrize(reply["store_blast_prize"], pushing(EVENTNAMES::STORE_BLAST_DELUXE::SHOW_FLY_STAR));
    }
    // The pick game shares this command. Its prize is read from the reply itself, not from
    // `store_blast_prize`.
    if (const Value record = setCommonStoreBlastDeluxeData(reply[kPickGameKey]))
        showPrize(reply, pushing(EVENTNAMES::SBD_COMMON::COLLECT_PRIZE_FINISH, record));
}

void ActivityComponent_BlastDeluxe::sendCollectStoreBlastStar(const Value& payload) {
    request("collect_store_blast_star", payload);
}

void ActivityComponent_BlastDeluxe::onCollectStoreBlastStar(const Value& reply) {
    const Value& prize = reply["store_blast_lucky_prize"];
    // For the pick game this was the token prize. Its popup is still open, so an event refreshes
    // it and no parked callback is involved.
    if (const Value record = setCommonStoreBlastDeluxeData(reply[kPickGameKey]))
        return showPrize(prize, pushing(EVENTNAMES::SBD_COMMON::COLLECT_TOKEN_FINISH, record));
    if (const Value& record = reply[kDeluxeKey]) {
        setStoreBlastDeluxeData(record);
        activities::pushEvent(EVENTNAMES::STORE_BLAST_DELUXE::AFTER_COLLECT);
    }
    // The deluxe wheel's popup closed when its star prize was tapped, so its callback is run from
    // here.
    showPrize(prize, [this] { _state.afterTurn.run(); });
}

void ActivityComponent_BlastDeluxe::sendStoreBlastDeluxePick(const Value& payload) {
    request("store_blast_deluxe_pick", payload);
}

void ActivityComponent_BlastDeluxe::onStoreBlastDeluxePick(const Value& reply) {
    // A pick shows no prize, so the flag is cleared here, before the event refills the page.
    _state.isCollecting = false;
    if (const Value record = setCommonStoreBlastDeluxeData(reply[kPickGameKey]))
        activities::pushEvent(EVENTNAMES::SBD_COMMON::CLICK_BRICK_FINISH, record);
}

// ---- The purchase blasts. Their records change only when the prize has been shown. ----

void ActivityComponent_BlastDeluxe::sendCollectPurchaseBlast(const Value& payload) {
    request("collect_purchase_blast", payload);
}

void ActivityComponent_BlastDeluxe::onCollectPurchaseBlast(const Value& reply) {
    // The reply is copied into the closure, which runs only after the prize has been shown.
    showPrize(reply["purchase_blast_prize"], [this, reply] {
        Value stored = Value::map();
        if (reply[kSingleKey].has("win_idx")) {
            setPurchaseBlastDeluxeData(reply[kSingleKey]);
            stored = getPurchaseBlastDeluxeData();
        } else if (!reply.has(kMultiKey)) {
            blast::settleResult(_state.purchase_blast_deluxe);
        }
        if (reply.has(kMultiKey)) {
            setPurchaseBlastDeluxeMultiData(reply[kMultiKey]);
            stored = getPurchaseBlastDeluxeMultiData();
        }
        // Sent even with an empty map: the popup has stayed open and needs this refill to show the
        // next result or to close.
        activities::pushEvent(EVENTNAMES::PURCHASE_BLAST_DELUXE::SHOW_FLY_STAR, stored);
    });
}

void ActivityComponent_BlastDeluxe::sendCollectPurchaseBlastStar(const Value& payload) {
    request("collect_purchase_blast_star", payload);
}

void ActivityComponent_BlastDeluxe::onCollectPurchaseBlastDeluxe(const Value& reply) {
    showPrize(reply["purchase_blast_lucky_prize"], [this, reply] { afterPurchaseStarPrize(reply); });
}

void ActivityComponent_BlastDeluxe::afterPurchaseStarPrize(const Value& reply) {
    const auto showNextResult = [this] { showPurchaseBlasDeluxetRes({}, _state.afterTurn.take(), true); };
    const Value& multi = reply[kMultiKey];
    // The popup closed for the bar's prize while single results were left, so they are opened
    // again with its callback.
    if (reply[kSingleKey].has("win_idx")) {
        setPurchaseBlastDeluxeData(reply[kSingleKey]);
        // The record has to be stored first, since the popup opened here reads it.
        showNextResult();
    } else if (multi && (multi.has("win_idx_list") || reply.has("purchase_blast_lucky_prize"))) {
        setPurchaseBlastDeluxeMultiData(multi);
        activities::pushEvent(EVENTNAMES::PURCHASE_BLAST_DELUXE::COLLECT_STAR_REWARD,
                              getPurchaseBlastDeluxeMultiData());
        // With no star target left but results remaining, the page had handed its callback over
        // and closed, so it is reopened. While targets remain the popup has stayed open, and the
        // event above is enough.
        if (!blast::nextStarTarget(multi) && multi.has("win_idx_list")) showNextResult();
    } else {
        _state.afterTurn.run();
    }
}

void ActivityComponent_BlastDeluxe::sendCollectBigWinner(const Value& payload) {
    request("collect_big_winner", payload);
}

void ActivityComponent_BlastDeluxe::onCollectBigWinner(const Value& reply) {
    // Replaced before the prize is shown: the popup that offered it hands its callback over and
    // closes on the tap, and the follow-up below needs to know what waits next.
    _state.purchase_blast = reply[kBigWinnerKey];  // none when nothing else waits
    showPrize(reply["purchase_blast_prize"], [this] {
        activities::pushEvent(EVENTNAMES::PURCHASE_BLAST::COLLECT_PRIZE_FINISH,
                              Value::map({{"data", _state.purchase_blast}}));
        showBigWinnerRes(_state.afterTurn.take());
    });
}

}
