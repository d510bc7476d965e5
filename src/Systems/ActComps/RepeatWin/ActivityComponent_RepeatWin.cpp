/*
 * Keeps the amounts and offers that a big win brings, fills the popups that show them, and decides
 * when these open. Data enters through setData() and, with the coins reply, through
 * onCollectCoins(); the end of the big win's show enters through onStopBigWin(). Whichever of
 * these two comes second opens the plus offer and the deluxe pick: bigWinStopFlag remembers a show
 * that ended first, and the records waiting in _state remember a reply that came first. The plain
 * repeat win offer opens from actionOnFinishSpin().
 */
#include "src/Systems/ActComps/RepeatWin/ActivityComponent_RepeatWin.h"

#include "src/Common/Fonts.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/Systems/ActComps/Win/ActivityComponent_Win.h"

namespace ravo {

namespace {

// A pick needs both fields. A record with only one of them still counts as deluxe data, but opens
// no dialog.
bool isPickWaiting(const Value& deluxe) { return deluxe.has("pick_game") && deluxe.has("win_type"); }

std::string_view deluxeActivity() { return activities::firstPlayable({"repeat_win_deluxe", "repeat_win_deluxe_1"}); }

void showDeluxePick(const Value& record) {
    if (deluxeActivity().empty()) return;
    activityPopups().showActivityThemeDialog(deluxeActivity(), record);
}

/// Returns the popup for an offer of one or two items; else an empty key.
std::string bigWinOfferKey(const std::string& activity, const Value& offer) {
    // The count picks the layout: for "repeat_win", one item gives "repeat_win_theme_big_win_one"
    // and two give "repeat_win_theme_big_win". With 0 or 3 items the key stays empty, which
    // callers take as nothing to open. The keys have to match those registered in addPopups().
    const size_t items = offer["item_list"].size();
    if (!activities::isInstalled(activity) || items < 1 || items > 2) return {};
    return activity + (items == 1 ? "_theme_big_win_one" : "_theme_big_win");
}

void fillBigWinOffer(PlainPage& page, const Value& offer) {
    page.text = {"SLOT_ACTIVITY.win_again", {COIN_PARSER(offer["win"].asNumber())}};
    for (const Value& item : offer["item_list"].items())
        page.lines.push_back(
            {.prize = item, .button = plain::buy(item, {.tag = std::string(ACTIVITY_CENTER_PURCHASE)})});
}

/// The offer for the last big win until it is bought. An amount without an offer shows against the most that can be won
/// again.
void fillRepeatAmount(PlainPage& page, LanguageText rules, double coins, double limit, const Value& offer) {
    // An offer wins over the rules text only while there is an amount. With 0 coins the page shows
    // just the rules, without a prize or a bar.
    if (coins > 0 && !offer["item_list"].empty()) return fillBigWinOffer(page, offer);
    page.text = std::move(rules);
    if (coins <= 0) return;
    page.prize = Value::map({{"coins", coins}});
    page.progress = {coins, limit, "PLAIN_POPUP.bar_coins"};
}

}

ActivityComponent& components::RepeatWin() { return activity<ActivityComponent_RepeatWin>(); }

void ActivityComponent_RepeatWin::load() {
    route("repeat_win_deluxe_collect", &ActivityComponent_RepeatWin::onRepeatWinDeluxeCollect);
    // Runs for the entry that setData() adds at login. The step has to go on in either case, so
    // next is run at once when there is nothing to show and is otherwise handed to the dialog.
    activities::addEnterHandler("repeat_win_deluxe", [this](const Value&, Once<> next) {
        if (!isPickWaiting(_state.repeatWinDeluxe) || deluxeActivity().empty()) return next();
        const Value record = std::exchange(_state.repeatWinDeluxe, {});  // who closes it finds the prize in his inbox
        activityPopups().showActivityThemeDialog(deluxeActivity(), record, std::move(next), true);
    });
    sideIcons().add({.activity = "repeat_win"});
    addPopups();
}

void ActivityComponent_RepeatWin::addPopups() {
    addPlainPopup({.key = "repeat_win_popup", .fill = [this](PlainPage& page) {
                       fillRepeatAmount(page, {"SLOT_ACTIVITY.repeat_win_rules", {getrepeatWinMuti()}}, getRepeatWin(),
                                        getRepeatWinLimit(), getRepeatWinDealInfo());
                   }});
    // The same filler serves three looks of the plus page. It reads the state each time it runs,
    // so the amount, limit and offer are those of that moment.
    const auto fillPlus = [this](PlainPage& page) {
        const double limit = getRepeatWinPlusLimit();
        fillRepeatAmount(page, {"SLOT_ACTIVITY.repeat_win_plus_rules", {COIN_PARSER(limit)}}, getRepeatWinPlus(), limit,
                         _state.plusOffer);
    };
    addPlainPopups({"repeat_win_plus_popup", "repeat_win_plus_theme", "repeat_win_plus_birthday_popup"},
                   {.fill = fillPlus});
    addPlainPopup({.key = "repeat_win_deluxe_popup",
                   .fill = [](PlainPage& page) { page.text = {"SLOT_ACTIVITY.repeat_win_deluxe_rules"}; }});
    addPlainPopups({"repeat_win_theme_big_win_one", "repeat_win_theme_big_win"},
                   {.fill = [this](PlainPage& page) { fillBigWinOffer(page, getRepeatWinDealInfo()); }});
    // These take the offer from the page's own data, because showRepeatWinPlusBigWinDialog() has
    // already emptied the stored one by the time the popup is filled. The plain popups above read
    // theirs from the state instead.
    addPlainPopups({"repeat_win_plus_theme_big_win_one", "repeat_win_plus_theme_big_win"},
                   {.fill = [](PlainPage& page) { fillBigWinOffer(page, page.data); }});
    const auto fillPick = [this](PlainPage& page) {
        page.text = {"PLAIN_POPUP.pick_one"};
        // One chest is drawn per entry of "pick_game", but the box number is not sent: whichever
        // chest is tapped, the same request goes out.
        for (size_t box = 0; box < page.data["pick_game"].size(); ++box)
            page.choices.push_back(
                {.icon = "chest", .tap = [this] { sendRepeatWinDeluxePickCollect(); }, .closes = true});
    };
    addPlainPopups({"repeat_win_deluxe_theme", "repeat_win_deluxe_1_theme"},
                   {.fill = fillPick, .pays = {{"repeat_win_deluxe_collect", "prize"}}, .outlasts = true});
}

void ActivityComponent_RepeatWin::setData(const Value& data, std::string_view from) {
    // A new spin must not inherit the ended show of an earlier one; otherwise its coins reply
    // would open the offers before its own show is over.
    if (from == FROM::BATCH_SPIN) _state.bigWinStopFlag = false;
    if (data.has("repeat_win")) {
        _state.repeatWin = data["repeat_win"].asNumber();
        // The multiplier falls back to 100 when the field is absent. updateRepeatWinLimit() builds
        // on it: a bet of 2000 then gives a limit of 200000.
        repeatWinMuiti = data["repeat_win_max_multi"].asNumber(100);
        activities::pushEvent(EVENTNAMES::ACTIVITY_THEME::C_UPDATE_REPEAT_WIN);
    }
    if (data.has("repeat_win_plus")) setRepeatWinPlus(data["repeat_win_plus"].asNumber());
    if (data.has("repeat_win_plus_limit")) {
        _state.repeatWinPlusLimit = data["repeat_win_plus_limit"].asNumber();
        const bool runs = !activities::firstPlayable({"repeat_win_plus", "repeat_win_plus_birthday"}).empty();
        // After a store purchase the data may bring a limit but no amount. Setting 0 gives the
        // optional a value, so isRepeatWinPlusEnabled() turns true; an amount that is already
        // there is left alone.
        if (from == FROM::COLLECT_STORE && runs && !isRepeatWinPlusEnabled()) setRepeatWinPlus(0);
    }
    keepBlock(data["repeat_win_deal_info"], _state.repeat_win_deal_info);
    // Goes only to the copy that the plus page sells from. The copy that waits for the big win is
    // filled by onCollectCoins() alone, so this data opens no popup.
    keepBlock(data["repeat_win_plus_deal_info"], _state.plusOffer);
    if (const Value& deluxe = data["repeat_win_deluxe"]) {
        setRepeatWinPlusDeluxe(deluxe);
        // Only a login queues the pick for the lobby; in play it waits in the state for the end of
        // the big win.
        if (from == FROM::LOGIN && isPickWaiting(deluxe)) activities::addEnterHandleData("repeat_win_deluxe");
    }
}

void ActivityComponent_RepeatWin::setRepeatWinPlus(double amount) {
    _state.repeatWinPlus = amount;
    activities::pushEvent(EVENTNAMES::ACTIVITY_THEME::C_UPDATE_REPEAT_WIN_PLUS);
}

void ActivityComponent_RepeatWin::setRepeatWinPlusDeluxe(Value record) {
    _state.repeatWinDeluxe = std::move(record);
    activities::pushEvent(EVENTNAMES::ACTIVITY_THEME::C_UPDATE_REPEAT_WIN_DELUXE);
}

// ---- The big win ----

void ActivityComponent_RepeatWin::onStopBigWin() {
    // The flag is set before anything is shown and stays until the coins reply takes it, so a
    // reply that comes later knows it need not wait.
    _state.bigWinStopFlag = true;
    showWhatBigWinBrings();
}

void ActivityComponent_RepeatWin::actionOnFinishSpin(const Value& data) {
    showWhatBigWinBrings();  // a win that is big only together with its bonus game has had no show
    const std::string key = bigWinOfferKey("repeat_win", data["repeat_win_deal_info"]);
    if (!key.empty()) activities::openPopup(key, false);
}

// May run twice for one win, at the end of the show and at the end of the spin. What has been
// shown is taken out of the state, so the second call finds neither the plus offer nor the pick
// again.
void ActivityComponent_RepeatWin::showWhatBigWinBrings() {
    if (_state.repeat_win_plus_deal_info) showRepeatWinPlusBigWinDialog();
    if (isPickWaiting(_state.repeatWinDeluxe)) {  // goes to the front of the queue, too: it opens before the offer
        showDeluxePick(_state.repeatWinDeluxe);
        setRepeatWinPlusDeluxe({});
    }
    activity<ActivityComponent_Win>().showBoostedWinsBigWin();
}

void ActivityComponent_RepeatWin::onCollectCoins(const Value& data) {
    if (!data) return;
    // Reads and clears the flag in one step, so one ended show serves one reply. An empty reply
    // has returned before this and leaves the flag for the next.
    const bool showEnded = std::exchange(_state.bigWinStopFlag, false);
    if (data.has("repeat_win_plus")) setRepeatWinPlus(data["repeat_win_plus"].asNumber());
    keepBlock(data["repeat_win_plus_deal_info"], _state.plusOffer);
    // The same block is kept a second time, as the one waiting for its popup. If the show is over
    // it opens now; if not, onStopBigWin() or actionOnFinishSpin() opens it later.
    if (keepBlock(data["repeat_win_plus_deal_info"], _state.repeat_win_plus_deal_info) && showEnded)
        showRepeatWinPlusBigWinDialog();
    const Value& deluxe = data["repeat_win_deluxe"];
    if (!isPickWaiting(deluxe)) return;
    if (showEnded)
        showDeluxePick(deluxe);
    else
        setRepeatWinPlusDeluxe(deluxe);
}

void ActivityComponent_RepeatWin::showRepeatWinPlusBigWinDialog() {
    // The offer is taken out before the checks, so it is tried once even if no popup can open. The
    // copy in plusOffer stays for the plus page.
    const Value offer = std::exchange(_state.repeat_win_plus_deal_info, {});
    const std::string key = bigWinOfferKey("repeat_win_plus", offer);
    if (activities::canPlay("repeat_win_plus") && !key.empty())
        activities::openPopup(key, false, offer, {}, activities::Queue::Front);
}

void ActivityComponent_RepeatWin::sendRepeatWinDeluxePickCollect(std::function<void()> callback) {
    // Stored before sending, so the reply finds it. A call without a callback, as from the chests,
    // clears an earlier one.
    repeatWinDeluxeCallback = std::move(callback);
    activities::send("repeat_win_deluxe_collect");
}

void ActivityComponent_RepeatWin::onRepeatWinDeluxeCollect(const Value& data) {
    if (!data.has("repeat_win_deluxe")) return;
    setRepeatWinPlusDeluxe(data["repeat_win_deluxe"]);
    // Calls a copy, since the callback may itself send another pick and so replace the member
    // while it runs.
    if (const auto callback = repeatWinDeluxeCallback) callback();
}

}
