/*
 * Runs the course of a fund from its record to its popups. takeRecord() replaces the record from a
 * reply, and at login it starts a tick each second that reports the last day, the last hour and
 * the end to the derived class. A tap on a step sends a request, and onCollect() books the coins,
 * takes the new record and pushes the event on which the popups refresh. The pages are filled from
 * the current record, so the record has to be replaced before that event goes out.
 */
#include "src/Systems/ActComps/UserGuide/FundActivity.h"

#include "src/Common/Fonts.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Model/User.h"

#include <algorithm>
#include <cmath>

namespace ravo {

void FundActivity::reset() {
    _fund = Fund(_names.kind);
    // From 0 no mark can be crossed, so the first tick after a reset only notes the time. A login
    // with two hours left therefore doesn't announce the last day.
    _leftAtLastTick = 0;
}

int FundActivity::uncollectedCount() const { return _fund.uncollectedCount(User::getInstance().getLevel()); }

// A reply without the record leaves the old one as it is. With it the record is replaced as a
// whole, not merged.
bool FundActivity::takeRecord(const Value& reply, bool is_login) {
    if (!reply.has(_names.status)) return false;
    _fund = Fund(_names.kind, reply[_names.status]);
    if (!is_login) return true;
    const std::string group(_names.timerGroup);
    // Stops the tick of an earlier login, also when the new record has no time left and no tick
    // follows.
    timers().unscheduleGroup(group);
    if (_fund.leftTime() > 0)
        timers().addLoopCallFunc(
            "tick", 1, [this] { tick(); }, group);
    return true;
}

void FundActivity::onKeepAlive(const Value& reply) {
    if (_fund.record()) takeRecord(reply);
}

void FundActivity::tick() {
    const int64_t left = _fund.leftTime();
    // Stores the new time and keeps the previous one, since a mark is found by comparing the two.
    const int64_t before = std::exchange(_leftAtLastTick, left);
    // Going from 86,405 to 86,398 seconds crosses the day mark even though no tick hit it exactly.
    // The next tick starts below the mark, so it isn't reported twice.
    const auto crosses = [&](int64_t mark) { return before > mark && left <= mark; };
    if (left <= 0) {
        // The tick stops before onEnd() runs, so the end is reported once for each start of the
        // tick.
        timers().unscheduleGroup(std::string(_names.timerGroup));
        onEnd();
    } else if (crosses(86'400) || crosses(3'600)) {
        onLastDayOrHour();
    }
}

// ---- Collecting ----

void FundActivity::addRoutes() {
    // Free and paid rewards share one handler, because it reads the win and the record the same
    // way for both.
    for (const std::string_view command : {_names.collectFree, _names.collectPaid})
        systems().addRoutes({{std::string(command), [this](const Value& reply) { onCollect(reply); }}});
}

// Steps count from 1 here and from 0 in the request: step 3 is sent as index 2.
void FundActivity::sendReward(int step, bool isPaid) const {
    activities::send(isPaid ? _names.collectPaid : _names.collectFree, Value::map({{"index", step - 1}}));
}

void FundActivity::onCollect(const Value& reply) {
    // The coins are booked first, and coinsAdded passes that on to the reward display. The header
    // is refreshed in the callback, which also asks the new record whether this was the last
    // reward.
    User::getInstance().addCoins(reply["win"].asNumber(), 1);
    if (takeRecord(reply)) activities::pushEvent(_names.collectedEvent);
    collectCommonReward(Value::map({{"win", reply["win"]}}), {.coinsAdded = true}, [this] {
        User::getInstance().refreshHeaderCoins();
        if (_fund.isAllCollected()) showComplete();
    });
}

// ---- Popups ----

void FundActivity::openIfPlayable(std::string_view activity, std::string_view key, const Value& data, Once<> callback) {
    if (!activities::canPlay(activity)) return callback.drop();
    activities::openPopup(key, false, data, std::move(callback), activities::Queue::Front);
}

void FundActivity::addPopups(const std::string& activity) {
    // The callbacks read _fund through this, so an open popup follows a record that is replaced
    // meanwhile.
    const auto add = [&](const char* ending, std::function<void(PlainPage&)> fill, PlainCall onClose = {}) {
        addPlainPopup({.key = activity + ending,
                       .fill = std::move(fill),
                       .refreshOn = {std::string(_names.collectedEvent), std::string(_names.endedEvent)},
                       .timeLeft = [this] { return _fund.timeToBuy(); },
                       .outlasts = true,
                       .onClose = std::move(onClose)});
    };
    // The buy button comes first and is left out once the fund is bought; the info button is there
    // either way.
    const auto fillMain = [this](PlainPage& page) {
        fillSteps(page);
        if (!_fund.isBought()) page.buttons = {plain::buy(_fund.record()["offer"], {.stays = true})};
        page.buttons.push_back(plain::button("btn_info", {"FUND.how_it_works"}, [key = page.activity + "_info_popup"] {
            activities::openPopup(key, true);
        }));
        page.closed = _fund.isAllCollected();
    };
    add("_popup", fillMain, [this] { onMainPopupClosed(); });
    add("_buy_popup", [this](PlainPage& page) { fillOffer(page); });
    add("_info_popup", [this](PlainPage& page) {
        page.text = rules();
        page.prize = Value::map({{"coins", _fund.allCoins(false)}});
    });
    add("_complete_popup", [this](PlainPage& page) {
        page.headline = {"PLAIN_POPUP.congratulations"};
        page.text = {"FUND.complete", {COIN_PARSER(static_cast<double>(_fund.allCoins(false)))}};
    });
}

LanguageText FundActivity::rules() const {
    return {_fund.hasTwoTracks() ? "FUND.rules_two_tracks" : "FUND.rules_one_track", {_fund.maxLevel()}};
}

void FundActivity::fillOffer(PlainPage& page) const {
    // The difference is what the paid track holds. With 300 free coins, 100 of them uncollected,
    // 500 paid and 50 in the offer, the prize is 100 + 500 + 50 = 650. With one track the paid
    // part is 0.
    const int64_t paidCoins = _fund.allCoins(false) - _fund.allCoins(true);
    page.headline = {"FUND.last_chance"};
    page.text = {"FUND.buy_to_keep"};
    const Value& offer = _fund.record()["offer"];
    page.prize = Value::map({{"coins", _fund.uncollectedCoins() + paidCoins + offer["coins"].asInt()}});
    // Most of what he buys lies on the fund's own page.
    const auto owePage = [key = page.activity + "_popup"] { activityCenter().rets.set("fund", key); };
    page.buttons = {plain::buy(offer, {.bought = owePage})};
    page.closed = _fund.isBought();
}

// The text is chosen in order: time ran out, first visit, last level reached, and otherwise the
// progress bar. The bar rounds down and shows a negative progress as 0, so a player below the
// first step sees an empty bar.
void FundActivity::fillSteps(PlainPage& page) const {
    const int level = User::getInstance().getLevel();
    if (_fund.hasLapsed())
        page.text = {"FUND.time_is_up"};
    else if (isFirstVisit() && !_fund.isBought())
        page.text = rules();
    else if (level >= _fund.maxLevel())
        page.text = {"FUND.all_reached"};
    else
        page.progress = {std::max(0.0, std::floor(_fund.progress(level))), 100, "FUND.next_reward"};
    // Steps before the first one worth showing are left out; all later ones are listed, reached or
    // not.
    for (int number = _fund.firstStepToShow(level); number <= _fund.stepCount(); ++number) {
        const Fund::Step step = _fund.step(number);
        // The button copies number and isPaid, because it is tapped long after the loop has moved
        // on. A paid line stays locked until the level is reached and the fund is bought.
        const auto addLine = [&](bool isPaid, int64_t coins, bool isCollected) {
            page.lines.push_back({.text = {isPaid ? "FUND.paid_level" : "PLAIN_POPUP.level_x", {step.level}},
                                  .prize = Value::map({{"coins", coins}}),
                                  .button = plain::collect([this, number, isPaid] { sendReward(number, isPaid); }),
                                  .done = isCollected,
                                  .locked = level < step.level || (isPaid && !_fund.isBought()),
                                  .lit = isPaid});
        };
        addLine(false, step.coins, step.isCollected);
        if (_fund.hasTwoTracks()) addLine(true, step.paidCoins, step.isPaidCollected);
    }
}

}
